/*
 * Answers what creatures ask about targets: whether something is built, what health it has,
 * whether it can be struck or reached, and how much a hit hurts it. The kind of target decides
 * most answers. CanReach builds on the same sight test as blows, and that test uses HealthOf to
 * recognise the target's own colliders.
 */
#include "creatures/Target.h"

#include "control/combat/ranged/Loopholes.h"
#include "core/ModelsSystem.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/GameObject.h"
#include "vitals/health/PlayerHealthModel.h"

namespace Game
{
REGISTER_TYPE(Target)
REGISTER_TYPE(HitInfo)

bool Target::TakesPlace() const
{
    return _targetID == TargetID::Obstacle || _targetID == TargetID::None;
}

// Runs both when the target is enabled and when it is disabled. The event carries only the target,
// not which of the two happened.
void Target::TellIfBuilt() const
{
    if (TakesPlace())
        OnBuiltChanged(*this);
}

void HitInfo::Describe(Fields& fields)
{
    fields("_hitPoint", _hitPoint);
    fields("_hitDirection", _hitDirection);
    fields("_kickback", _kickback);
}

// Narrower than IsBuiltIn: this accepts obstacles only, while TakesPlace also counts targets of
// the kind None.
bool IsBuilt(const GameObject& object)
{
    const Ref<Target> target = object.GetComponentInParent<Target>();
    return target && target->ID() == TargetID::Obstacle;
}

bool IsBuiltIn(const Vector3& center, const Vector3& halfExtents, const Quaternion& rotation)
{
    const auto found =
        Physics::OverlapBox(center, halfExtents, rotation, Layers::MaskOf({"Default", "Scenery"}), Triggers::Ignore);
    return std::ranges::any_of(
        found,
        [](const Ref<Collider>& collider)
        {
            const Ref<Target> target = collider->GetGameObject().GetComponentInParent<Target>();
            return target && target->TakesPlace();
        });
}

bool IsBuiltIn(const Bounds& box)
{
    return IsBuiltIn(box.center, box.extents, glm::identity<Quaternion>());
}

Ref<IHealth> HealthOf(const Target& target)
{
    if (target.ID() == TargetID::Player)
        return Core::Model<Models::PlayerHealthModel>();
    return target.GetGameObject().GetComponentInParent<IHealth>();
}

static bool IsExposed(const Target& target, const Vector3& from, bool toShots)
{
    if (target.ID() == TargetID::Obstacle)
        return true;
    constexpr Vector3 shoulders(0, 1.4f, 0);
    // The ray starts at the target: an object that the target stands in, like the player's own tomb, doesn't hide it.
    const Vector3 place = target.GetTransform().Position();
    // The ray starts at the shoulders but keeps the direction from the target's position to
    // `from`, so it ends 1.4 above `from`. On level ground it stays 1.4 high throughout, and a
    // wall of 1.2 hides nobody.
    const Vector3 way = from - place;
    const Ray sight{place + shoulders, way};
    std::array<RaycastHit, 16> hits;
    const std::size_t count = Physics::RaycastAll(
        sight, hits, glm::length(way), Layers::MaskOf({"Default", "Scenery", "Terrain"}), Triggers::Ignore);
    const Ref<IHealth> health = HealthOf(target);
    const auto isInTheWay = [&](const RaycastHit& hit)
    {
        if (toShots && Loopholes::LetPass(*hit.collider, sight))
            return false;
        const GameObject& object = hit.collider->GetGameObject();
        const Ref<Target> other = object.GetComponentInParent<Target>();
        const bool isCreature = other && other->ID() == TargetID::Enemy;
        // Colliders that share the target's health are parts of it. Without this, its own body
        // could count as cover.
        const bool isItself = health && object.GetComponentInParent<IHealth>() == health;
        return !isCreature && !isItself && object.Tag() != "Tree"; // trees hide nobody
    };
    return std::ranges::none_of(std::span(hits).first(count), isInTheWay);
}

bool IsExposed(const Target& target, const Vector3& from)
{
    return IsExposed(target, from, false);
}

bool IsExposedToShots(const Target& target, const Vector3& from)
{
    return IsExposed(target, from, true);
}

// A complete path is enough by itself. A partial one must end within reach, with nothing in
// between: with a reach of 2, an end 1.5 from the goal counts, unless a wall shields the target
// there.
bool CanReach(const NavMeshAgent& agent, const GameObject& object, float reach)
{
    const Vector3 goal = object.GetTransform().Position();
    NavMeshPath path;
    agent.CalculatePath(goal, path);
    if (path.status != NavMeshPath::Status::Partial)
        return path.status == NavMeshPath::Status::Complete;
    const Ref<Target> target = object.GetComponent<Target>();
    const Vector3& end = path.corners.back();
    return Math::Distance(end, goal) <= reach && (!target || IsExposed(*target, end));
}

// A hit of 20 does 60 to an obstacle and 0 to an enemy; the kind None takes it unchanged.
float EnemiesAttackModificators::GetDamageForTarget(TargetID target, float damage)
{
    switch (target)
    {
    case TargetID::Player:
        return damage * PlayerMultiplayer;
    case TargetID::Main:
        return damage * MainMultiplayer;
    case TargetID::Obstacle:
        return damage * ObstacleMultiplayer;
    case TargetID::Enemy:
        return damage * EnemyMultiplayer;
    default:
        return damage;
    }
}
} // namespace Game
