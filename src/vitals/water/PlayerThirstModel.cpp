/*
 * Keeps the thirst flag and raises the change event only when its value really changes.
 */
#include "vitals/water/PlayerThirstModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerThirstModel, Order::Model)

void PlayerThirstModel::Set(bool isThirstProcess)
{
    if (std::exchange(_isThirstProcess, isThirstProcess) != isThirstProcess)
        OnChangeThirstProcess();
}
} // namespace Game::Models
