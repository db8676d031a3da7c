/*
 * Limits how long dropped things cost anything. One component counts down a stored time and then
 * deletes its world object, unless it was removed to keep the object; the other makes the
 * rigidbody kinematic after a delay, and starts that delay again when the thing falls anew.
 */
#include "world/objects/DroppedThings.h"

#include "core/ModelsSystem.h"
#include "core/update/UpdateModels.h"
#include "engine/physics/Rigidbody.h"
#include "engine/time/Time.h"
#include "world/objects/RestingThings.h"

namespace Game
{
using Models::GameUpdateModel;

REGISTER_TYPE(DestroyItemTimeDelay)
REGISTER_TYPE_AS("DestroyItemTimeDelay.Data", DestroyItemTimeDelay::Data)
REGISTER_TYPE(DisablePhysicsAfterTime)

void DestroyItemTimeDelay::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("WaitingTime", WaitingTime);
    fields("ComponentRemoved", ComponentRemoved);
}

void DestroyItemTimeDelay::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_worldObjectModel", _worldObjectModel);
    fields("_destroyTime", _destroyTime);
}

void DestroyItemTimeDelay::SetWaitingTime(float seconds)
{
    _data->WriteData([&] { _data->WaitingTime = seconds; });
}

void DestroyItemTimeDelay::UUIDInitialize()
{
    Core::Storage::LoadRecord(_data);
    // The template brings this component along on every load, so the loaded flag has to remove it
    // again.
    if (ComponentRemoved())
        RemoveComponent();
    OnDataInitialize();
}

void DestroyItemTimeDelay::RemoveComponentAndSaveIt()
{
    // The flag goes into the record before the component goes, or the countdown would be back
    // after the next load.
    SetComponentRemoved(true);
    _data->ChangeData();
    RemoveComponent();
}

void DestroyItemTimeDelay::RemoveComponent()
{
    SetEnabled(false); // its time may run out later in this very frame
    Destroy(this);
}

void DestroyItemTimeDelay::OnEnable()
{
    Listen(Core::Model<GameUpdateModel>()->OnUpdate, &DestroyItemTimeDelay::OnUpdate);
}

void DestroyItemTimeDelay::OnUpdate()
{
    // WaitingTime must be set or loaded before the first update: its default of 0 would run out at
    // once.
    SetWaitingTime(WaitingTime() - Time::DeltaTime());
    if (WaitingTime() > 0)
        return;
    // Stops further updates, so the deletion below runs once.
    SetEnabled(false);
    _worldObjectModel->Delete();
    Destroy(GetGameObject());
}

void DisablePhysicsAfterTime::Describe(Fields& fields)
{
    fields("_disableDelay", _disableDelay);
    fields("_rigidbody", _rigidbody);
}

void DisablePhysicsAfterTime::OnEnable()
{
    if (const auto resting = GetComponent<Resting>())
        Listen(resting->OnFall, &DisablePhysicsAfterTime::Begin);
    Begin();
}

void DisablePhysicsAfterTime::Begin()
{
    // A restart gets the full delay: with 5 seconds and a new fall after 3, physics ends at 8, not
    // at 5.
    StopAllRoutines();
    StartRoutine(Disable());
}

Routine DisablePhysicsAfterTime::Disable()
{
    co_await Seconds(_disableDelay);
    _rigidbody->SetKinematic(true);
    if (const auto things = Core::Model<Models::RestingThingsModel>())
        things->LookAfterThem(); // it may have been thrown into the air a moment ago
}
} // namespace Game
