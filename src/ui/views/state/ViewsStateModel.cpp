/*
 * Keeps the counts of open windows and popups and works out from them whether the HUD is blocked.
 * A setter stores its count, raises that count's event, and then lets UpdateIsHUDBlocked compare
 * the old state with the new. TopView doesn't use the counts but searches the active views of
 * ViewsSystem.
 */
#include "ui/views/state/ViewsStateModel.h"

#include "core/ids/LayerID.h"
#include "core/Order.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Models
{
REGISTER_TYPE(ViewsStateModel, Order::Model)

void ViewsStateModel::SetOpenWindowsCount(int count)
{
    _openedWindowsCount = count;
    OnOpenWindowsChanged();
    UpdateIsHUDBlocked();
}

void ViewsStateModel::SetOpenPopupsCount(int count)
{
    _openedPopupsCount = count;
    OnOpenPopupsChanged();
    UpdateIsHUDBlocked();
}

Ref<Views::IView> ViewsStateModel::TopView() const
{
    const Ref<Views::ViewsSystem> system = Views::ViewsSystem::Instance();
    Ref<Views::IView> top;
    // Pairs compare the layer first, so the sibling index decides only within a layer: of two
    // popups at 1 and 3, the one at 3 wins.
    std::pair highest{LayerID::None, -1};
    for (const auto& [id, views] : system->ActiveViews())
        for (const Ref<Views::IView>& view : views)
        {
            const Views::ViewConfigData& config = system->Config(view);
            const auto isOneOf = [&](const auto& ids) { return std::ranges::count(ids, config.ViewID) > 0; };
            if ((config.LayerID != LayerID::Window && config.LayerID != LayerID::Popup) || isOneOf(_shades) ||
                (isOneOf(_canShowOverViews) && !dynamic_cast<const Views::IBackView*>(view.Get())))
                continue;
            const std::pair place{config.LayerID, dynamic_cast<Component&>(*view).GetTransform().SiblingIndex()};
            if (place > highest)
            {
                highest = place;
                top = view;
            }
        }
    return top;
}

void ViewsStateModel::Describe(Fields& fields)
{
    fields("_canShowOverViews", _canShowOverViews);
    fields("_shades", _shades);
}

void ViewsStateModel::UpdateIsHUDBlocked()
{
    // Stores the new state and compares the old one with it. With no popups, going from 0 to 1
    // windows raises the event, but going from 1 to 2 doesn't.
    if (std::exchange(_oldIsHUDBlocked, IsHUDBlocked()) != IsHUDBlocked())
        OnIsHUDBlockedChanged();
}
} // namespace Game::Models
