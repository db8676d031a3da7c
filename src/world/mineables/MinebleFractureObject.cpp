/*
 * Wears a resource down blow by blow and brings it back later. A hit lowers the amount, drops loot
 * by whole units and breaks pieces off the structure to match; at zero the rest breaks and remains
 * are left. Every decrease restarts a single waiting routine, which restores amount and pieces
 * once the time is over and, for a used-up resource, the place is free. Init comes first: it sets
 * the amount and finds the structure that the other methods use unchecked.
 */
#include "world/mineables/MinebleFractureObject.h"

#include "base/placement/MakeRoom.h"
#include "control/player/PlayerEventHandler.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/ids/AudioID.h"
#include "core/ids/WorldObjectID.h"
#include "core/ModelsSystem.h"
#include "creatures/Target.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Mesh.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "ui/audio/AudioSystem.h"
#include "world/mineables/fracture/FracturedStructureBehaviour.h"
#include "world/objects/WorldObjectCreator.h"
#include "world/time/GameTimeModel.h"

namespace Game
{
using Core::ModelsSystem;
using Models::GameTimeModel;

REGISTER_TYPE(MinebleFractureObject)

namespace
{
// The boxes that a mesh fills, from its lowest layer to its highest: a crown is wider than its trunk.
std::map<int, Bounds> LayersOf(const Render::MeshData& mesh)
{
    // Height of a layer in the mesh's own units. A triangle from y 0.2 to 1.1 touches layers 0, 1
    // and 2 and adds the slices 0.2 to 0.5, 0.5 to 1.0 and 1.0 to 1.1, each with the triangle's
    // full width and depth.
    constexpr float thickness = 0.5f;
    std::map<int, Bounds> layers;
    for (std::size_t i = 0; i + 2 < mesh.indices.size(); i += 3)
    {
        const auto corner = [&](std::size_t k) { return mesh.positions[mesh.indices[i + k]]; };
        const Vector3 min = glm::min(glm::min(corner(0), corner(1)), corner(2));
        const Vector3 max = glm::max(glm::max(corner(0), corner(1)), corner(2));
        for (int layer = Math::Floor(min.y / thickness); static_cast<float>(layer) * thickness < max.y; ++layer)
        {
            const float bottom = static_cast<float>(layer) * thickness;
            const Bounds part = Bounds::FromMinMax(
                {min.x, std::max(min.y, bottom), min.z}, {max.x, std::min(max.y, bottom + thickness), max.z});
            // An existing box isn't replaced by try_emplace, so it has to be widened to take in
            // the new part.
            const auto [place, isNew] = layers.try_emplace(layer, part);
            if (!isNew)
                place->second.Encapsulate(part);
        }
    }
    return layers;
}

// Whether something that the player has built reaches into this box, or the player stands in it.
bool IsTaken(const Vector3& center, const Vector3& halfExtents, const Quaternion& rotation)
{
    const GameObject& player = Core::Model<Sundrift::PlayerEventHandler>()->GetGameObject();
    const auto isPlayer = [&](const Ref<Collider>& body) // and not an invisible wall, which is on the same layer
    { return body->GetTransform().IsChildOf(player.GetTransform()); };
    return IsBuiltIn(center, halfExtents, rotation) ||
           std::ranges::any_of(
               Physics::OverlapBox(center, halfExtents, rotation, 1 << player.Layer(), Triggers::Ignore), isPlayer);
}
} // namespace

void MinebleFractureObject::Describe(Fields& fields)
{
    MineableObject::Describe(fields);
    fields("_durationRespawn", _durationRespawn);
    fields("_completeGatherBonus", _completeGatherBonus);
    fields("_fractureRate", _fractureRate);
    fields("_audioID", _audioID);
    fields("mWallCollider", mWallCollider);
    fields("_spawnObjectID", _spawnObjectID);
    fields("_targetingShift", _targetingShift);
    fields("_fracturedStructure", _fracturedStructure);
    fields("_autoInit", _autoInit);
    fields("onResourceValueDecreased", onResourceValueDecreased);
    fields("onResourceDepleted", onResourceDepleted);
    fields("mCollider", mCollider);
}

void MinebleFractureObject::OnEnable()
{
    if (_autoInit && ModelsSystem::Instance()) // no game runs where a place serves as mere scenery
        Init(InitialResourceValue(), 0);
}

void MinebleFractureObject::OnDisable()
{
    // The id is cleared as well, so that a later SpawnProcess doesn't try to stop a routine that
    // has already been stopped. The moment of respawn is kept.
    StopRoutine(std::exchange(spawnProcessCoroutine, 0));
}

void MinebleFractureObject::OnToolHit(
    const Ray& cameraRay, const RaycastHit& hitInfo, const std::vector<Sundrift::ExtractionSetting>& toolSettings)
{
    const std::optional<float> extraction = Extraction(toolSettings);
    if (!extraction)
        return;
    const float before = ResourceValue();
    // The clamp keeps the amount between 0 and its former value, so a blow can neither overdraw
    // the resource nor add to it.
    SetResourceValue(before - std::clamp(*extraction, 0.0f, before));

    const float left = ResourceValue();
    // Counts the whole units that were crossed: 5 to 4.4 gives 5 - 5 = 0, and the next blow to 3.8
    // gives 5 - 4 = 1. A blow that crosses none still lowers the amount, but brings no loot, no
    // fracture and no event of a hit.
    const int units = Math::Ceil(before) - Math::Ceil(left);
    if (units < 1)
        return;
    const bool isUsedUp = left <= CompleteGatherBonus() || left <= 0;
    // With 3 left, a blow of 1 and a bonus limit of 2, the last blow drops 1 + 2 = 3 units, so
    // nothing of the rest is lost.
    DropLoot(isUsedUp ? units + Math::Ceil(left) : units, isUsedUp);
    if (isUsedUp)
        SetResourceValue(0);
    UpdateFracture(cameraRay); // before the events, so that marks are left on pieces that still stand
    if (isUsedUp)
    {
        Depleted(hitInfo, cameraRay);
        onResourceDepleted();
    }
    else
        Hit(hitInfo, cameraRay);
}

void MinebleFractureObject::SetResourceValue(float value)
{
    // A raise, as in OnRespawn, must not start another wait. Listeners are called before the new
    // amount is stored, so ResourceValue still gives them the old one.
    if (value < mResourceValue)
    {
        StartRespawn();
        onResourceValueDecreased();
    }
    mResourceValue = value;
    UpdateColliders();
}

void MinebleFractureObject::UpdateColliders()
{
    // With nothing left, both colliders are off, so the used-up resource no longer blocks the way.
    // Either may be absent.
    for (const Ref<Collider>& collider : {mWallCollider, mCollider})
        if (collider)
            collider->SetEnabled(mResourceValue > 0);
}

// The number of pieces that break off before the resource is used up.
int MinebleFractureObject::PiecesToBreakOneByOne() const
{
    // Rounded down: a rate of 0.8 with 12 pieces gives 9, and the other 3 fall only in
    // BreakCompletely.
    return static_cast<int>(_fractureRate * static_cast<float>(_fracturedStructure->totalPieces()));
}

void MinebleFractureObject::UpdateFracture(const Ray& ray)
{
    if (ResourceValue() <= 0)
        return BreakCompletely(ray);
    const int pieces = PiecesToBreakOneByOne();
    const float share = ResourceValue() / InitialResourceValue();
    // Breaks one piece at most per blow, and only if the pieces lag behind the amount. With 8
    // pieces and half the amount left, 4 should stand: after 3 breaks 4 < 5 holds and one more
    // falls, after 4 breaks it doesn't.
    if (share * static_cast<float>(pieces) < static_cast<float>(pieces - _fracturedStructure->totalBrokenPieces()))
        _fracturedStructure->FracturePiece(ray);
}

void MinebleFractureObject::BreakCompletely(const Ray& ray)
{
    _fracturedStructure->FractureAll(ray);
    if (_audioID != AudioID::None)
        AudioSystem::Instance()->PlayOnce(_audioID);
    LeaveRemains();
    if (_spawnObjectID == WorldObjectID::None)
        return;
    // Added after the transformation, so the shift follows the world's axes, however the resource
    // is turned.
    static constexpr Vector3 beside(-2, 0, -2);
    Core::Model<WorldObjectCreator>()->Create(
        _spawnObjectID, GetTransform().TransformPoint(OffsetObjectDestroyed()) + beside, glm::identity<Quaternion>());
}

void MinebleFractureObject::Init(float resourceValue, std::int64_t timeSpawnTicks)
{
    if (!_fracturedStructure)
        _fracturedStructure = GetComponent<FracturedStructureBehaviour>();
    if (!mCollider)
        mCollider = GetComponent<Collider>();
    const auto time = Core::Model<GameTimeModel>();
    mResourceValue = resourceValue;
    _timeSpawnTicks = time->LimitWait(timeSpawnTicks, _durationRespawn);
    // An amount of 0 with a recorded moment means used up, and goes through the waiting routine
    // even if the moment has passed, because only that routine checks the place. An amount of 0
    // with moment 0, as in an empty SavedResource, isn't treated as used up.
    const bool wasUsedUp = resourceValue <= 0 && timeSpawnTicks != 0; // something may have been built there
    if (!wasUsedUp && time->RealTimeNowTick() >= _timeSpawnTicks)
        return OnRespawn();
    UpdateColliders();
    // Shows the damage without playing it again: half the amount lost with 8 single pieces gives 4
    // broken ones. The small addition keeps a product such as 2.9999998 from being cut down to 2.
    const float lost = 1 - resourceValue / InitialResourceValue();
    _fracturedStructure->UpdateDisaplayModeAtStart(
        resourceValue <= 0 ? _fracturedStructure->totalPieces()
                           : static_cast<int>(lost * static_cast<float>(PiecesToBreakOneByOne()) + 0.001f));
    // Waits for the restored moment; StartRespawn would begin the full duration anew.
    SpawnProcess();
}

void MinebleFractureObject::StartRespawn()
{
    _timeSpawnTicks = Core::Model<GameTimeModel>()->EndOfWait(_durationRespawn);
    SpawnProcess();
}

void MinebleFractureObject::SpawnProcess()
{
    // Only one wait may run, or an earlier one would restore the resource too soon after a later
    // blow.
    StopRoutine(spawnProcessCoroutine);
    spawnProcessCoroutine = StartRoutine(WaitForRespawn());
}

Routine MinebleFractureObject::WaitForRespawn()
{
    const std::int64_t now = Core::Model<GameTimeModel>()->RealTimeNowTick();
    co_await RealSeconds(GameTimeModel::GetSecondsTotal(_timeSpawnTicks - now));
    while (Core::Model<Models::PlayerScenesModel>()->SceneLoading()) // built things load later
        co_await NextFrame();
    constexpr float untilItLooksAgain = 60; // seconds
    // A resource that is only partly used still stands in its place, so it skips this check and is
    // filled up at once.
    while (mResourceValue <= 0 && IsPlaceTaken())
        co_await RealSeconds(untilItLooksAgain);
    OnRespawn();
    MakeRoomFor(GetGameObject(), GetTransform().Forward());
}

// Whether the player stands, or has built something, where it would stand.
bool MinebleFractureObject::IsPlaceTaken() const
{
    const Ref<MeshRenderer> look = _fracturedStructure->WholeLook();
    // Without a mesh the collider's bounds must do, and then only buildings count, not the player.
    // With no collider either, the place counts as free.
    if (!look || !look->GetMesh())
        return mCollider && IsBuiltIn(mCollider->GetBounds());
    constexpr Vector3 round(0.8f, 1, 0.8f); // as the corners of the boxes are empty
    const Transform& place = look->GetTransform();
    // Testing layer by layer leaves the space beside a trunk free, even under a wide crown; one
    // box around the whole mesh would count it as taken.
    for (const auto& [layer, box] : LayersOf(look->GetMesh()->Data()))
        if (IsTaken(place.TransformPoint(box.center), box.extents * round * place.LossyScale(), place.Rotation()))
            return true;
    return false;
}

void MinebleFractureObject::OnRespawn()
{
    // Raising the amount also switches the colliders on again; Reset then makes the structure
    // match.
    SetResourceValue(InitialResourceValue());
    _fracturedStructure->Reset();
}

const std::vector<Ref<Renderer>>& MinebleFractureObject::GetRenderers()
{
    // The renderers arrive through a callback and are kept from then on. If it runs only later,
    // this call returns an empty list, and OnUpdateRendererList tells when the list has changed.
    if (_renderers.empty())
        _fracturedStructure->GetRenderersList([this](auto renderers) { SetNewRenderersList(std::move(renderers)); });
    return _renderers;
}

void MinebleFractureObject::SetNewRenderersList(std::vector<Ref<Renderer>> renderers)
{
    _renderers = std::move(renderers);
    OnUpdateRendererList(this);
}
} // namespace Game
