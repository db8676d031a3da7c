/*
 * Keeps the state of a fishing attempt and turns each reported step into events. A method that
 * changes the state stores it first and raises its own event last, so a listener that reads
 * State() finds the new value, and OnStateChange comes before the more specific event. The order
 * of the steps is up to the callers: the methods don't check which state they start from.
 */
#include "activities/fishing/FishingModel.h"

#include "activities/fishing/FishingZone.h"
#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(FishingModel, Order::Model)

void FishingModel::SetState(FishingState state)
{
    // Setting the state it already has raises nothing, so Fishing(true) is silent here if the
    // state was set to biting at the cast.
    if (std::exchange(_state, state) != state)
        OnStateChange();
}

void FishingModel::ThrowInited(const Vector3& point)
{
    _fishingPoint = point;
    OnThrowStarted();
}

void FishingModel::Fishing(bool isOk, const Vector3& fishPos, Ref<FishingZone> zone)
{
    // The zone is replaced even when the cast fails, but the point then stays where ThrowInited
    // put it.
    _fishingZone = std::move(zone);
    if (isOk)
        _fishingPoint = fishPos;
    SetState(isOk ? FishingState::biting : FishingState::none);
    OnStartFishing(isOk);
}

void FishingModel::HookResult(bool isOk)
{
    SetState(isOk ? FishingState::pulling : FishingState::none);
    OnHookResult(isOk);
}

void FishingModel::FailEscape()
{
    SetState(FishingState::none);
    OnFishingFailEscape();
}

void FishingModel::FailTorn()
{
    SetState(FishingState::none);
    OnFishingFailTorn();
}

void FishingModel::FisingSuccessful()
{
    SetState(FishingState::reciveFish);
    OnFisingSuccessful();
    // Listeners have heard of the catch by now, so during OnFisingSuccessful the zone still counts
    // this fish. Without a zone there is nothing to count down.
    if (_fishingZone)
        _fishingZone->SetFishCount(_fishingZone->FishCount() - 1);
}

void FishingModel::FishingEnd()
{
    SetState(FishingState::none);
    OnEndOfFishing();
}

void FishingModel::Describe(Fields& fields)
{
    fields("startFishingDistance", startFishingDistance);
    fields("FishingMinDepth", FishingMinDepth);
    fields("FishingLayerMask", FishingLayerMask);
    fields("FishingBottomMask", FishingBottomMask);
    fields("biteMinimalWaitTime", biteMinimalWaitTime);
    fields("biteMaximalWaitTime", biteMaximalWaitTime);
    fields("biteTime", biteTime);
    fields("initPosition", initPosition);
    fields("initAcceleration", initAcceleration);
    fields("initAccelerationAcceleration", initAccelerationAcceleration);
    fields("throwTime", throwTime);
    fields("fishKey", _fishKey);
}
} // namespace Game::Models
