#pragma once

#include "core/ids/Ids.h"
#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Views
{
class IView;
}

namespace Game::Models
{
// Whether the player looks at a window or a popup rather than at the world. ViewsStateController counts them.
class ViewsStateModel : public Component
{
public:
    int OpenedWindowsCount() const { return _openedWindowsCount; }
    int OpenedPopupsCount() const { return _openedPopupsCount; }
    void SetOpenWindowsCount(int count);
    void SetOpenPopupsCount(int count);

    bool WindowOpened() const { return _openedWindowsCount > 0; }
    bool PopupOpened() const { return _openedPopupsCount > 0; }
    bool WindowOrPopupOpened() const { return WindowOpened() || PopupOpened(); }
    bool IsHUDBlocked() const { return WindowOrPopupOpened(); }
    bool IsHUDBlocked_ByWindows() const { return WindowOpened(); }
    bool IsHUDBlocked_ByPopups() const { return PopupOpened(); }

    // The popup or else the window that lies above all others, or none. Shades don't count: what they darken can still
    // be left. Of the views below only those count that can be left themselves.
    Ref<Views::IView> TopView() const;

    // Templates on the window and popup layers that don't take the player out of the world.
    const std::vector<ViewID>& CanShowOverViews() const { return _canShowOverViews; }

    Event<> OnOpenWindowsChanged;
    Event<> OnOpenPopupsChanged;
    Event<> OnIsHUDBlockedChanged; // after the count's own event

    void Describe(Fields& fields) override;

private:
    void UpdateIsHUDBlocked();

    std::vector<ViewID> _canShowOverViews;
    std::vector<ViewID> _shades;
    int _openedWindowsCount = 0;
    int _openedPopupsCount = 0;
    bool _oldIsHUDBlocked = false;
};
} // namespace Game::Models
