#include "ui/views/state/ViewsStateModel.h"

#include "core/Order.h"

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

void ViewsStateModel::UpdateIsHUDBlocked()
{
    if (std::exchange(_oldIsHUDBlocked, IsHUDBlocked()) != IsHUDBlocked())
        OnIsHUDBlockedChanged();
}
} // namespace Game::Models
