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

    // The highest popup, or else the highest window, or none. Shades don't count, as they only darken other views.
    // Views that leave the player in the world count only if the player can close them.
    Ref<Views::IView> TopView() const;

    // Templates on the window and popup layers that leave the player in the world.
    const std::vector<ViewID>& CanShowOverViews() const { return _canShowOverViews; }

    Event<> OnOpenWindowsChanged;
    Event<> OnOpenPopupsChanged;
    Event<> OnIsHUDBlockedChanged; // raised after the event of the count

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
