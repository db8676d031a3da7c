/*
 * Keeps the player's movement state and water offset in the save, and tracks who is blocking
 * movement.
 */
#include "control/player/PlayerMovementModel.h"

#include "control/input/PlayerInput.h"
#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerMovementModel, Order::Model)
REGISTER_TYPE_AS("PlayerMovementModel.Data", PlayerMovementModel::Data)

void PlayerMovementModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("PlayerMovementID", PlayerMovementID);
    fields("WaterOffset", WaterOffset);
}

void PlayerMovementModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_waterLevel", _waterLevel);
}

void PlayerMovementModel::OnInited()
{
    constexpr float highestTide = 10;
    // Written as a negation so that NaN, for which the comparison is false, is reset as well. It
    // comes before the events, so that their listeners see the corrected offset.
    if (!(std::abs(_data->WaterOffset) <= highestTide)) // the save file may hold anything
        _data->WaterOffset = 0;
    OnInitializeData();
    OnChangeMovementID();
}

void PlayerMovementModel::SetMevementID(PlayerMovementID id)
{
    _data->WriteData([&] { _data->PlayerMovementID = id; });
    OnChangeMovementID();
}

void PlayerMovementModel::ChangeWaterOffset(float offset)
{
    _data->WriteData([&] { _data->WaterOffset = offset; });
}

void PlayerMovementModel::SetBlockPlayerMovement(const Ref<Object>& who, bool block)
{
    _blockers.Set(who, block);
    // Read back after the change: when one of two blockers lets go, the result is still true and
    // the input stays blocked.
    const bool isBlocked = BlockPlayerMovement();
    if (const Ref<PlayerInput> input = PlayerInput::Instance())
        input->PlayerControllerInputBlocked = isBlocked;
    OnBlockPlayerMovement(isBlocked);
}
} // namespace Game::Models
