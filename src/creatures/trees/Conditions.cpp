/*
 * Answers the questions that the trees of enemies ask about targets, paths, obstacles, health and
 * the time of day. A condition reads its settings and the models in OnUpdate and returns Success
 * or Failure. The two that look for a target, GetClosestTarget and ObstacleWithinDistance, also
 * write it to returnedObject for other tasks to use. Those that need a NavMeshAgent fetch it in
 * OnStart, before OnUpdate can use it.
 */
#include "base/building/BuildingHealthModel.h"
#include "base/village/HouseViews.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "creatures/states/Targets.h"
#include "creatures/Target.h"
#include "creatures/trees/Attacks.h"
#include "engine/behaviour_tree/BehaviourTree.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/environment/EnvironmentTime.h"

// Conditions in the trees of enemies.
namespace Game::AI::Arborix
{
namespace
{
TaskStatus Answer(bool isTrue)
{
    return isTrue ? TaskStatus::Success : TaskStatus::Failure;
}

// Keeps the nearest target; if several are equally near, the first.
class Nearest
{
public:
    explicit Nearest(const Vector3& from) : _from(from) {}
    // Compares strictly, so an equal distance does not replace the earlier target. The order of
    // the offers therefore matters.
    void Offer(const Ref<Target>& target, const Vector3& place)
    {
        const float distance = Math::Distance(place, _from);
        if (distance >= _distance)
            return;
        _distance = distance;
        _target = target;
    }
    // Passes over empty entries and buildings that are already destroyed, so callers can hand in
    // the lists of the model as they are.
    void Offer(const std::vector<Ref<DestroyableBuilding>>& buildings)
    {
        for (const Ref<DestroyableBuilding>& building : buildings)
            if (building && !building->BuildingHealthModel()->IsDead())
                Offer(building->Target(), building->Target()->GetTransform().Position());
    }
    const Ref<Target>& Found() const { return _target; }

private:
    Vector3 _from;
    // Infinity lets the first offer win whatever its distance.
    float _distance = std::numeric_limits<float>::infinity();
    Ref<Target> _target;
};
} // namespace

// Finds the target for an attack on the village: the nearest part of the town hall, or a tower nearer than that. If
// there is no way to it, it takes the wall nearest to the end of the way, be it the village's or the player's own. It
// also breaks through the village's wall if that saves a long way round.
class GetClosestTarget : public ConditionTask
{
public:
    void OnStart() override { _agent = GetComponent<NavMeshAgent>(); }
    // Writes the result even when nothing was found, so that no target from an earlier search
    // remains in returnedObject.
    TaskStatus OnUpdate() override
    {
        const Ref<GameObject> object = self.Get();
        const Ref<Target> found = object ? Search(object->GetTransform().Position()) : nullptr;
        returnedObject.Set(found ? Ref<GameObject>(found->GetGameObject()) : nullptr);
        return Answer(found != nullptr);
    }
    std::optional<bool> IsOpen() override { return std::nullopt; } // needs a search for a path
    void Describe(Fields& fields) override
    {
        fields("self", self);
        fields("returnedObject", returnedObject);
        fields("targetID", targetID);
    }

private:
    // Chooses the goal by straight distance first and looks for a path only to that one, which
    // keeps it to one path search before any wall is considered. The path then decides whether the
    // goal itself or a wall on the way to it is attacked.
    Ref<Target> Search(const Vector3& from) const
    {
        const Ref<Models::TargetsModel> targets = Core::Model<Models::TargetsModel>();
        Nearest best(from);
        for (const Ref<Target>& part : targets->TownHallPartTargets())
            best.Offer(part, part->GetTransform().Position());
        // Without a part of the town hall there is no attack on the village, even if towers stand.
        if (!best.Found())
            return {};
        // Towers compete with the part already found: with a part at 20 metres, a tower at 15
        // takes its place, but one at 20 does not.
        best.Offer(targets->Towers);
        NavMeshPath path;
        if (_agent)
            _agent->CalculatePath(best.Found()->GetTransform().Position(), path);
        if (path.status == NavMeshPath::Status::Complete)
        {
            const Ref<Target> wall = ShortCut(from, *best.Found(), path);
            return wall ? wall : best.Found();
        }
        // A path that doesn't reach the goal ends where something blocks it. If there are no
        // corners at all, the creature's own place serves as the end.
        const Vector3 end = path.corners.empty() ? GetTransform().Position() : path.corners.back();
        // What is still missing between the end of the path and the goal. With 12 metres left, a
        // defence 8 metres from the end is considered and one 15 metres from it is not.
        const float left = Math::Distance(end, best.Found()->GetTransform().Position());
        Nearest wall(end);
        wall.Offer(targets->Walls);
        for (const Ref<Target>& defence : targets->DefenceTargets)
            if (defence && Math::Distance(end, defence->GetTransform().Position()) < left) // else not in the way
                wall.Offer(defence, defence->GetTransform().Position());
        // With no wall to break, the goal is still returned, although the path doesn't lead all
        // the way to it.
        return wall.Found() ? wall.Found() : best.Found();
    }
    // Adds the stretch from the start to the first corner and then those between corners: from
    // (0,0,0) over (3,0,0) to (3,0,4) gives 3 + 4 = 7. A path without corners has length 0.
    static float Length(const Vector3& from, const NavMeshPath& path)
    {
        float length = 0;
        for (std::size_t i = 0; i < path.corners.size(); ++i)
            length += Math::Distance(i == 0 ? from : path.corners[i - 1], path.corners[i]);
        return length;
    }
    // The wall through which the way is shortest, if it is much shorter than the path.
    Ref<Target> ShortCut(const Vector3& from, const Target& goal, const NavMeshPath& path) const
    {
        constexpr float longestDetour = 25; // metres
        // The length that a way through a wall must stay below. A path of 60 metres leaves 35; one
        // of 25 or less leaves nothing that a wall could beat, so short paths are never given up
        // for a wall.
        float least = Length(from, path) - longestDetour;
        Ref<Target> found;
        for (const Ref<DestroyableBuilding>& wall : Core::Model<Models::TargetsModel>()->Walls)
        {
            if (!wall || wall->BuildingHealthModel()->IsDead())
                continue;
            const Vector3 place = wall->Target()->GetTransform().Position();
            const float behind = Math::Distance(place, goal.GetTransform().Position());
            // A cheap test before the search for a path: if even the straight lines to the wall
            // and on to the goal are too long, a real path to it would be no better. With a limit
            // of 35, a wall 10 metres away and 20 from the goal passes with 30.
            if (Math::Distance(from, place) + behind >= least)
                continue;
            NavMeshPath before; // a wall on the far side is no help
            _agent->CalculatePath(place, before);
            // The way is the path to the wall plus the straight line behind it. If that path
            // measures 12 and 20 metres lie behind, the way is 32, which becomes the limit for the
            // walls that follow. No corners means that no path was found, and the length of 0 must
            // not count as a short way.
            if (const float way = Length(from, before) + behind; !before.corners.empty() && way < least)
            {
                least = way;
                found = wall->Target();
            }
        }
        return found;
    }

    Setting<Ref<GameObject>> self;
    Setting<Ref<GameObject>> returnedObject;
    TargetID targetID = TargetID::Obstacle;
    Ref<NavMeshAgent> _agent;
};
REGISTER_TYPE(GetClosestTarget)

// Whether something that the player has built, and that can be broken, is near, and perhaps in view.
class ObstacleWithinDistance : public ConditionTask
{
public:
    // Takes the nearest obstacle among the colliders in the sphere. If there is none,
    // returnedObject keeps its former value, so only the status tells whether it is fresh.
    TaskStatus OnUpdate() override
    {
        const Vector3 from = GetTransform().Position();
        const std::size_t count = Physics::OverlapSphere(from, magnitude.Get(), _colliders, objectLayerMask);
        Ref<Target> nearest;
        // Starting at the radius also drops colliders that merely reach into the sphere: with a
        // radius of 5, a wide one whose own position is 6 metres away is left out.
        float least = magnitude.Get();
        for (const Ref<Collider>& collider : std::span(_colliders).first(count))
        {
            const float distance = Math::Distance(from + offset.Get(), collider->GetTransform().Position());
            const Ref<Target> target = collider->GetGameObject().GetComponentInParent<Target>();
            // The view is tested last because it needs a raycast, which is wasted on anything that
            // is too far or no obstacle.
            if (distance >= least || !target || target->ID() != TargetID::Obstacle ||
                (lineOfSight.Get() && !Sees(collider->GetGameObject())))
                continue;
            least = distance;
            nearest = target;
        }
        if (nearest)
            returnedObject.Set(nearest->GetGameObject());
        return Answer(nearest != nullptr);
    }
    void OnReset() override
    {
        objectLayerMask = 0;
        lineOfSight = true;
        offset = targetOffset = Vector3();
    }
    void Describe(Fields& fields) override
    {
        fields("objectLayerMask", objectLayerMask);
        fields("magnitude", magnitude);
        fields("lineOfSight", lineOfSight);
        fields("ignoreLayerMask", ignoreLayerMask);
        fields("offset", offset);
        fields("targetOffset", targetOffset);
        fields("returnedObject", returnedObject);
    }

private:
    // The view is free if the ray meets nothing, or meets something above or below the object in
    // the hierarchy, since a building may carry its colliders on several objects.
    bool Sees(const GameObject& object) const
    {
        const Vector3 from = GetTransform().Position() + offset.Get();
        const Vector3 way = object.GetTransform().Position() + targetOffset.Get() - from;
        RaycastHit hit;
        return !Physics::Raycast({from, way}, hit, glm::length(way), ~ignoreLayerMask) ||
               hit.collider->GetTransform().IsChildOf(object.GetTransform()) ||
               object.GetTransform().IsChildOf(hit.collider->GetTransform());
    }

    LayerMask objectLayerMask = 0;
    Setting<float> magnitude{5};
    Setting<bool> lineOfSight{true};
    // Sees() inverts this mask, so the default lets the ray hit only the Visible layer.
    LayerMask ignoreLayerMask = ~Layers::Visible;
    Setting<Vector3> offset;
    Setting<Vector3> targetOffset;
    Setting<Ref<GameObject>> returnedObject;
    // Filled again in each update; only the first count entries belong to the current query. Its
    // size limits how many colliders one query can consider.
    std::array<Ref<Collider>, 10> _colliders;
};
REGISTER_TYPE(ObstacleWithinDistance)

// Whether creatures can notice the object: its Target, if it has one, must be switched on.
class TargetIsThere : public ConditionTask
{
public:
    // An object without a Target counts as there; no object at all doesn't. Only the lookup is
    // kept between frames: whether the Target is switched on is asked each time, as that can
    // change while the object stays the same.
    TaskStatus OnUpdate() override
    {
        const Ref<GameObject> object = targetObject.Get();
        if (object != _object) // every creature asks in each frame, mostly for the same one
        {
            _object = object;
            _target = object ? object->GetComponent<Target>() : nullptr;
        }
        return Answer(object && (!_target || _target->IsActiveAndEnabled()));
    }
    void Describe(Fields& fields) override { fields("targetObject", targetObject); }

private:
    Setting<Ref<GameObject>> targetObject;
    Ref<GameObject> _object; // the one that the target was last looked up for
    Ref<Target> _target;
};
REGISTER_TYPE(TargetIsThere)

// Whether a blow, or an archer's shot, would reach the target.
class TargetExposed : public ConditionTask
{
public:
    // Settled once on waking: a creature with an AttackRange on itself or below it is judged by
    // the rules for shots, any other by those for blows.
    void OnAwake() override { _shoots = bool(GetGameObject().GetComponentInChildren<AttackRange>()); }
    TaskStatus OnUpdate() override
    {
        const Ref<GameObject> object = targetObject.Get();
        const Ref<Target> target = object ? object->GetComponent<Target>() : nullptr;
        const Vector3 place = GetTransform().Position();
        return Answer(target && (_shoots ? IsExposedToShots(*target, place) : IsExposed(*target, place)));
    }
    void Describe(Fields& fields) override { fields("targetObject", targetObject); }

private:
    Setting<Ref<GameObject>> targetObject;
    bool _shoots = false;
};
REGISTER_TYPE(TargetExposed)

// Whether there is a path to the target, or one that ends near enough for a blow.
class CanReachTarget : public ConditionTask
{
public:
    void OnStart() override { _agent = GetComponent<NavMeshAgent>(); }
    // Without an agent or a target there is nothing to search with or for, so the answer is
    // Failure.
    TaskStatus OnUpdate() override
    {
        const Ref<GameObject> object = targetObject.Get();
        if (!_agent || !object)
            return TaskStatus::Failure;
        return Answer(CanReach(*_agent, *object, reachDistance.Get()));
    }
    std::optional<bool> IsOpen() override { return std::nullopt; } // needs a search for a path
    void OnReset() override
    {
        targetObject = Ref<GameObject>();
        reachDistance = 1;
    }
    void Describe(Fields& fields) override
    {
        fields("targetObject", targetObject);
        fields("reachDistance", reachDistance);
    }

private:
    Setting<Ref<GameObject>> targetObject;
    Setting<float> reachDistance{1};
    Ref<NavMeshAgent> _agent;
};
REGISTER_TYPE(CanReachTarget)

class IsNightTask : public ConditionTask
{
public:
    TaskStatus OnUpdate() override { return Answer(Core::Model<Models::EnvironmentTimeModel>()->IsNight()); }
};
// Registered under another name than that of the class; the trees must use "IsNight".
REGISTER_TYPE_AS("IsNight", IsNightTask)

class IsPlayerAlive : public ConditionTask
{
public:
    TaskStatus OnUpdate() override { return Answer(Core::Model<Models::PlayerHealthModel>()->Health() > 0); }
};
REGISTER_TYPE(IsPlayerAlive)

class IsTargetAlive : public ConditionTask
{
public:
    // Looks for the health upwards too, so a part of a creature or building answers for the whole.
    // Something without any health counts as not alive.
    TaskStatus OnUpdate() override
    {
        const Ref<GameObject> object = objectToCheck.Get();
        const Ref<IHealth> health = object ? object->GetComponentInParent<IHealth>() : nullptr;
        return Answer(health && !health->IsDead());
    }
    void Describe(Fields& fields) override { fields("objectToCheck", objectToCheck); }

private:
    Setting<Ref<GameObject>> objectToCheck;
};
REGISTER_TYPE(IsTargetAlive)

class ListNotNullOrEmpty : public ConditionTask
{
public:
    // The list itself may be unset, so that is tested before its contents.
    TaskStatus OnUpdate() override { return Answer(list.Get() && !list.Get()->empty()); }
    void OnReset() override { list = {}; }
    void Describe(Fields& fields) override { fields("list", list); }

private:
    Setting<SharedList<Ref<GameObject>>> list;
};
REGISTER_TYPE(ListNotNullOrEmpty)

// Whether the player has built anything that can be attacked.
class TargetExist : public ConditionTask
{
public:
    TaskStatus OnUpdate() override { return Answer(Core::Model<Models::TargetsModel>()->HasTargetsForAttack()); }
};
REGISTER_TYPE(TargetExist)

class ObjectIsNull : public ConditionTask
{
public:
    // An object that still exists but is switched off, itself or through a parent, counts as null
    // too.
    TaskStatus OnUpdate() override
    {
        const Ref<GameObject> object = objectToCheck.Get();
        return Answer(!object || !object->IsActiveInHierarchy());
    }
    void Describe(Fields& fields) override { fields("objectToCheck", objectToCheck); }

private:
    Setting<Ref<GameObject>> objectToCheck;
};
REGISTER_TYPE(ObjectIsNull)
} // namespace Game::AI::Arborix
