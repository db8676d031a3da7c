/*
 * Judges how dangerous creatures are to a player, a place or a door. Most questions go over
 * EnemyHealthModel::All() and combine small tests of distance, anger, ability to strike and a way
 * to the player. Creatures are driven in two ways, by a state machine with TargetDetection or by a
 * BehaviourTree with variables, and the tests read whichever they find. Nothing is kept between
 * calls, so each answer holds only for the moment.
 */
#include "creatures/enemies/Dangers.h"

#include "creatures/enemies/EnemyContext.h"
#include "creatures/health/EnemyHealthModel.h"
#include "creatures/states/Hit.h"
#include "creatures/states/Slumber.h"
#include "creatures/states/Targets.h"
#include "creatures/Target.h"
#include "creatures/trees/Attacks.h"
#include "engine/behaviour_tree/BehaviourTree.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/scene/GameObject.h"
#include "engine/time/Time.h"
#include "world/interactables/Doors.h"

namespace Game
{
using Models::EnemyHealthModel;

// A Hit state or an attack node anywhere in the object or its children is enough. This is what
// keeps harmless animals out of the questions about enemies.
bool CanStrike(const EnemyHealthModel& creature)
{
    const GameObject& object = creature.GetGameObject();
    return object.GetComponentInChildren<StateMachine::Hit>() ||
           object.GetComponentInChildren<AI::Arborix::AttackBase>();
}

namespace
{
constexpr float near = 8; // metres

// Also true for a moment after its death.
bool IsNear(const EnemyHealthModel& creature, const Vector3& place, float distance)
{
    constexpr float habit = 3; // seconds in which the player may still strike
    // A creature dead for 2 seconds still counts, one dead for 4 doesn't. Callers that want only
    // living ones must check IsDead themselves.
    const bool isOver = creature.IsDead() && Time::Now() - creature.DeathTime() > habit;
    return !isOver && Math::Distance(creature.GetTransform().Position(), place) < distance;
}

// Whether it has noticed the player, or whatever else it attacks. Always true for those that don't remember it.
bool IsAngry(const EnemyHealthModel& creature)
{
    // If there is a TargetDetection, it alone decides, and the tree isn't asked.
    if (const auto target = creature.GetGameObject().GetComponentInChildren<StateMachine::TargetDetection>())
        return bool(target->Target());
    const auto tree = creature.GetComponent<BehaviourTree>();
    const auto isAngry = tree ? tree->GetVariable<bool>("IsAngry") : nullptr;
    // No tree, or a tree without this variable, counts as angry.
    return !isAngry || isAngry->value;
}

// Whether the way is done in a moment, as that round the corner of a tent.
bool IsShort(const NavMeshPath& path)
{
    constexpr float longest = 5; // metres
    float length = 0;
    for (std::size_t i = 1; i < path.corners.size(); ++i)
        length += Math::Distance(path.corners[i - 1], path.corners[i]);
    // Corners 2 and 2 metres apart add up to 4, which is short; exactly 5 isn't. An incomplete
    // path is refused however short it is, since it doesn't arrive.
    return path.status == NavMeshPath::Status::Complete && length < longest;
}

// A low wall hides nobody, but it holds up whoever has to come close.
bool CanGetAt(const Target& player, const EnemyHealthModel& enemy)
{
    constexpr float toSpare = 0.3f; // metres; agents come a little closer than they must
    const auto agent = enemy.GetComponent<NavMeshAgent>();
    const Vector3 place = player.GetTransform().Position();
    NavMeshPath path;
    // Where the player isn't exposed, the enemy counts only if it can walk round to him soon. One
    // without an agent can't.
    if (!IsExposed(player, enemy.GetTransform().Position()))
        return agent && agent->CalculatePath(place, path) && IsShort(path);
    // Where he is exposed, the doubt goes against him: an enemy without an agent, without a reach
    // or without any path counts as able to get at him. A path that ends early must end close
    // enough: with a reach of 1.5, at most 1.8 metres away. The corners are read last, after
    // CalculatePath has succeeded.
    return !agent || agent->reach <= 0 || !agent->CalculatePath(place, path) ||
           path.status == NavMeshPath::Status::Complete ||
           Math::Distance(path.corners.back(), place) <= agent->reach + toSpare;
}

bool IsAhead(const Transform& player, const EnemyHealthModel& creature)
{
    constexpr float farthest = 6; // metres; hares and foxes keep that far from those who chase them
    constexpr float widest = 60;  // degrees
    const Vector3 way = creature.GetTransform().Position() - player.Position();
    // The angle counts to either side, so the view is 120 degrees wide in all. Through IsNear, a
    // creature that has just died is still ahead.
    return IsNear(creature, player.Position(), farthest) && Math::Angle(player.Forward(), way) < widest;
}

template <class Condition>
bool IsAnyoneAfter(const Target& player, const Condition& isMeant)
{
    return std::ranges::any_of(
        EnemyHealthModel::All(),
        [&](const Ref<EnemyHealthModel>& enemy)
        {
            // The cheap tests come first and the path search last, as this runs over all
            // creatures. One that has just died needs neither to be meant nor to have a way to the
            // player, so the answer doesn't flip at the moment of the kill.
            return IsNear(*enemy, player.GetTransform().Position(), near) && CanStrike(*enemy) &&
                   (enemy->IsDead() || (isMeant(*enemy) && CanGetAt(player, *enemy)));
        });
}
} // namespace

bool IsHunting(const EnemyHealthModel& enemy, const Target& player)
{
    if (enemy.IsDead() || !player.IsEnabled() || !CanStrike(enemy))
        return false;
    if (const auto target = enemy.GetGameObject().GetComponentInChildren<StateMachine::TargetDetection>())
        return target->Target().Get() == &player;
    const auto tree = enemy.GetComponent<BehaviourTree>();
    const auto target = tree ? tree->GetVariable<Ref<GameObject>>(AI::Arborix::SkeletonParams::Target) : nullptr;
    // The tree may hold a target before the creature is angry, so both are required. Without a
    // target variable the answer is false, although IsAngry alone would say true.
    return target && target->value == player.GetGameObject() && IsAngry(enemy);
}

// Wider than IsHunting: it can also be true of an enemy that hasn't noticed the player yet.
bool Threatens(const EnemyHealthModel& enemy, const Target& player)
{
    if (enemy.IsDead() || !CanStrike(enemy))
        return false;
    const GameObject& object = enemy.GetGameObject();
    // An EnemyContext settles the matter alone, whatever the creature is doing now.
    if (const auto context = object.GetComponentInChildren<AI::Arborix::EnemyContext>())
        return context->HaveRightToAttackPlayer() && !context->AfraidPlayer();
    const auto sleeps = object.GetComponentInChildren<StateMachine::Conditions::SleepsCondition>();
    // Without a context, a creature with TargetDetection threatens unless it sleeps, while one
    // with only a tree must already be hunting him.
    return IsHunting(enemy, player) ||
           (object.GetComponentInChildren<StateMachine::TargetDetection>() && !(sleeps && sleeps->IsTrue()));
}

bool IsPursued(const Target& player)
{
    constexpr float farthest = 22; // metres
    const auto isAfterHim = [&](const Ref<EnemyHealthModel>& enemy)
    {
        // Neither walls nor the way to him matter here, only the distance and the target. The
        // distance is tested first because it spares the search through components.
        return Math::Distance(enemy->GetTransform().Position(), player.GetTransform().Position()) < farthest &&
               IsHunting(*enemy, player);
    };
    return std::ranges::any_of(EnemyHealthModel::All(), isAfterHim);
}

// Counts calm enemies as well as angry ones, and those behind walls.
bool IsAnEnemyNear(const Vector3& place)
{
    return std::ranges::any_of(
        EnemyHealthModel::All(),
        [&](const Ref<EnemyHealthModel>& enemy) { return IsNear(*enemy, place, near) && CanStrike(*enemy); });
}

bool IsInDanger(const Target& player)
{
    // A calm creature that can strike is a danger as soon as he faces it within 6 metres. Behind
    // his back, it must be angry to count.
    return IsAnyoneAfter(
        player, [&](const EnemyHealthModel& enemy) { return IsAngry(enemy) || IsAhead(player.GetTransform(), enemy); });
}

bool IsAttacked(const Target& player)
{
    // Unlike IsInDanger, this leaves out calm creatures, even right before him.
    return IsAnyoneAfter(player, IsAngry);
}

bool IsBeset(const ManualDoorOpener& door, const Transform& player)
{
    constexpr float close = 4; // metres
    const auto besets = [&](const Ref<EnemyHealthModel>& enemy)
    {
        // Distance is measured from the door, not from the player. The two sides must differ: an
        // enemy in front of the door besets a player behind it, but not one who stands in front,
        // too.
        return IsNear(*enemy, door.GetTransform().Position(), close) && CanStrike(*enemy) &&
               (enemy->IsDead() || IsAngry(*enemy)) && door.IsInFront(enemy->GetTransform()) != door.IsInFront(player);
    };
    return std::ranges::any_of(EnemyHealthModel::All(), besets);
}

// Doesn't ask CanStrike, so harmless creatures count as well.
bool IsCreatureAhead(const Transform& player)
{
    return std::ranges::any_of(
        EnemyHealthModel::All(), [&](const Ref<EnemyHealthModel>& creature) { return IsAhead(player, *creature); });
}
} // namespace Game
