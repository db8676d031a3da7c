#include "control/player/PlayerRunModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerRunModel, Order::Model)

void PlayerRunModel::SetRun(bool isRun)
{
    if (std::exchange(_isRun, isRun) != isRun)
        OnChangeIsRun();
}

void PlayerRunModel::SetRunToggle(bool isRunToggle)
{
    _isRunToggle = isRunToggle;
    OnChangeIsRunToggle();
}
} // namespace Game::Models
