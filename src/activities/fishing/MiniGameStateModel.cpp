/*
 * Holds the minigame flag; setting the value it already has signals nothing.
 */
#include "activities/fishing/MiniGameStateModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(MiniGameStateModel, Order::Model)

void MiniGameStateModel::SetIsMinigame(bool isMinigame)
{
    if (std::exchange(_isMinigame, isMinigame) != isMinigame)
        OnStateChange(isMinigame);
}
} // namespace Game::Models
