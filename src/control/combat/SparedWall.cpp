/*
 * Tells which building part a blow would meet, whether it is damaged, and whether the blow has to
 * wait. The public Warn lets battered walls and things that aren't built pass at once, and looks
 * for work beside the player. The private one then counts warnings per wall, across calls, and
 * holds the blow back until there have been enough.
 */
#include "control/combat/SparedWall.h"

#include "control/combat/BlowTarget.h"
#include "control/combat/DamageReceivers.h"
#include "control/input/PressDispatcher.h"
#include "control/look/AimRay.h"
#include "control/look/UsableThings.h"
#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "creatures/Target.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/time/Time.h"
#include "world/mineables/MineableObject.h"
#include "world/mineables/RestorableObject.h"

using Game::Models::PressDispatcher;
using Sundrift::MineableObject;

bool IsBattered(const GameObject& thing)
{
    const Ref<IHealth> health = Game::IsBuilt(thing) ? thing.GetComponentInParent<IHealth>() : nullptr;
    return health && health->Health() < health->HealthMax();
}

bool ShowsHealth(const Collider& part)
{
    const auto whole = part.GetGameObject().GetComponentInParent<RestorableObject>(); // stairs have slopes below them
    // A part of a restorable whole goes by the health of the whole alone, without falling back to
    // its own.
    const Ref<IHealth> health = whole ? whole->GetComponent<IHealth>() : part.GetComponent<IHealth>();
    return health && !health->IsDead() && IsBattered(part.GetGameObject()) &&
           Core::Model<PressDispatcher>()->OnPlace.IsEmpty();
}

Ref<GameObject> FindStruckBuilding(const Transform& player, float tool)
{
    RaycastHit hit;
    if (!Physics::Raycast(AimRay(player), hit, overheadReach, Layers::MaskOf({"Scenery"}), Triggers::Ignore) ||
        !ReachesBuilding(hit, player, tool))
        return {};
    GameObject& part = hit.collider->GetGameObject();
    const bool isMeant = part.GetComponentInParent<IDamageable>() && !part.GetComponentInParent<DamageReceiver>() &&
                         Core::Model<PressDispatcher>()->IsMeantForTheView();
    return isMeant ? Ref(part) : nullptr;
}

bool SparedWall::Warn(const Transform& player, const BlowTarget& target, const Ref<GameObject>& wall)
{
    constexpr float near = 3, allRound = 180; // metres, degrees
    if (!wall || !Game::IsBuilt(*wall) || IsBattered(*wall) || !Core::Model<PressDispatcher>()->IsMeantForTheView())
        return false;
    const Ref<Collider> beside =
        UsableThings([](GameObject& thing) { return bool(thing.GetComponent<MineableObject>()); })
            .FindAhead(player, AimRay(player), near, allRound, Layers::MaskOf({"Default"}));
    // Work that the tool doesn't fit earns no second warning.
    return Warn(wall, beside && target.IsFitting(*beside->GetComponent<MineableObject>()));
}

bool SparedWall::Warn(const Ref<GameObject>& wall, bool isBesideWork)
{
    constexpr double recent = 10; // seconds since a warning
    const double readable = isBesideWork ? 3 : 1;
    const int enough = isBesideWork ? 2 : 1;
    const int press = Core::Model<PressDispatcher>()->PressCount();
    const double since = Time::Now() - _warnedAt;
    if (std::exchange(_wall, wall) != wall || since > recent)
        _warnings = 0;
    // A press counts once, and again whenever it is held for the readable time. Without work
    // nearby, the first call makes the count 1 and the blow waits; another press, or the same one
    // after 1 second, makes it 2, which exceeds 1, and the blow falls. Beside work, a held button
    // needs 3 + 3 seconds.
    if (std::exchange(_warnedPress, press) != press || since >= readable)
    {
        ++_warnings;
        _warnedAt = Time::Now();
    }
    return _warnings <= enough;
}
