/*
 * Finds out what a thing stands on, keeps the answer in its saved record, and destroys the thing
 * once that support is gone. OnDataLoaded links the two halves: loading or PlaceAnew raises it,
 * and Settle then fills in an answer that is still None. Later events end in RequestCheck, which
 * for things on a construction starts one delayed Check. Check measures the surroundings again and
 * deals damage if neither a construction nor the ground holds the thing.
 */
#include "base/building/DemolitionProcess.h"

#include "base/building/ReplaceBuildingModel.h"
#include "base/framework/BuildManager.h"
#include "control/combat/IDamageable.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "creatures/Target.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "persistence/StorageModel.h"
#include "world/objects/RestingThings.h"
#include "world/objects/WorldObjectModel.h"

namespace Game
{
using Framewright::Runtimes::EventHandlers;
using PlaceType = DemolitionProcessModel::PlaceType;

REGISTER_TYPE(DemolitionProcessModel)
REGISTER_TYPE_AS("DemolitionProcessModel.Data", DemolitionProcessModel::Data)
REGISTER_TYPE(DemolitionProcessController)

void DemolitionProcessModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("PlacedOn", PlacedOn);
}

void DemolitionProcessModel::SetPlacedOn(PlaceType place)
{
    _data->WriteData([&] { _data->PlacedOn = place; });
}

void DemolitionProcessModel::PlaceAnew()
{
    // None has to be written before the event, as Settle leaves any other answer alone.
    SetPlacedOn(PlaceType::None);
    OnDataLoaded();
}

void DemolitionProcessModel::OnEnable()
{
    // With a WorldObjectModel nothing is loaded here; UUIDInitialize does it.
    if (!GetComponent<WorldObjectModel>())
        Load();
}

void DemolitionProcessModel::UUIDInitialize()
{
    Load();
    OnDataInitialize();
}

void DemolitionProcessModel::Load()
{
    Core::Storage::LoadRecord(_data);
    OnDataLoaded();
}

void DemolitionProcessController::OnEnable()
{
    // A flag left over from an unfinished routine would make RequestCheck refuse from then on.
    _isChecking = false;
    Listen(_demolitionProcessModel->OnDataLoaded, &DemolitionProcessController::Settle);
    Listen(EventHandlers::OnDestroyedPart, &DemolitionProcessController::OnDestroyedPart);
    Listen(OnHouseGone, &DemolitionProcessController::RequestCheck);
    Listen(Core::Model<Models::PlayerScenesModel>()->OnEnvironmentLoaded, &DemolitionProcessController::RequestCheck);
    RequestCheck(); // a part below may have been destroyed while this was disabled
}

void DemolitionProcessController::Settle()
{
    if (_demolitionProcessModel->PlacedOn() == PlaceType::None)
        _demolitionProcessModel->SetPlacedOn(StandsOnConstruction() ? PlaceType::OnConstruction : PlaceType::OnGround);
}

void DemolitionProcessController::RequestCheck()
{
    // The exchange sets the flag and yields its old value, so several events during one wait start
    // a single routine.
    if (_demolitionProcessModel->PlacedOn() == PlaceType::OnConstruction && !std::exchange(_isChecking, true))
        StartRoutine(Check());
}

Routine DemolitionProcessController::Check()
{
    do
        co_await Seconds(0.5f);
    while (Core::Model<Models::ReplaceBuildingModel>()->ConstructionReplaceActive()); // the house may come back
    // Lowered before the damage, so that events from here on can start another check.
    _isChecking = false;
    if (_demolitionProcessModel->PlacedOn() == PlaceType::OnConstruction && !StandsOnConstruction() &&
        !StandsOnGround())
        GetComponent<IDamageable>()->Damage(GetComponent<IHealth>()->HealthMax(), nullptr);
}

bool DemolitionProcessController::StandsOnConstruction() const
{
    const Transform& transform = GetTransform();
    // Only the first count entries are filled in; the rest must not be dereferenced.
    std::array<Ref<Collider>, 5> touched;
    const std::size_t count = Physics::OverlapBox(
        transform.Position() + _overlapBoxPosition, _overlapBoxSize, transform.Rotation(), touched, _overlapMask,
        Triggers::Ignore);
    // The thing's own collider is left out, or it could hold itself up.
    return std::any_of(
        touched.begin(), touched.begin() + std::ptrdiff_t(count),
        [&](const Ref<Collider>& collider)
        { return &collider->GetGameObject() != &GetGameObject() && IsBuilt(collider->GetGameObject()); });
}

// A thing on the ground can touch the wall or the doorstep beside it, and is taken for one that stands on it.
bool DemolitionProcessController::StandsOnGround() const
{
    // The search starts half a unit higher, so ground slightly above the origin is found too. At
    // height 2.00, ground at 1.97 counts (0.03), ground at 1.90 doesn't (0.10).
    constexpr float step = 0.5f, gap = 0.05f;
    const Vector3 place = GetTransform().Position();
    const std::optional<float> ground = GroundBelow(place + Math::Up * step, 1 << Layers::Terrain);
    return ground && place.y - *ground < gap;
}

void DemolitionProcessController::Describe(Fields& fields)
{
    fields("_demolitionProcessModel", _demolitionProcessModel);
    fields("_overlapMask", _overlapMask);
    fields("_overlapBoxPosition", _overlapBoxPosition);
    fields("_overlapBoxSize", _overlapBoxSize);
}
} // namespace Game
