/*
 * Works out what the player means to aim at, even if the dot is slightly off. FindMeantTarget
 * takes what lies exactly on the sight if it can be hurt, then the creature nearest to the dot,
 * and otherwise the spot seen or a point beyond a near wall. The result remembers where its thing
 * stood, so that Position can follow it later.
 */
#include "control/combat/ranged/SeenTarget.h"

#include "control/combat/DamageReceivers.h"
#include "control/combat/ranged/LineOfFire.h"
#include "control/look/AimRay.h"
#include "control/look/HitZoneManager.h"
#include "creatures/enemies/Dangers.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

namespace
{
constexpr float farthest = 60; // metres

SeenTarget On(const Component& thing, const Vector3& place)
{
    return {place, thing.GetTransform(), thing.GetTransform().Position()};
}

// Whether nothing solid is between them. The creature's own body doesn't count.
bool IsFree(const Vector3& eye, const Vector3& place, const Transform& creature)
{
    RaycastHit hit;
    const Vector3 way = place - eye;
    // The ray may meet the creature's own collider before it reaches the place, which still counts
    // as free.
    return !Physics::Raycast({eye, Math::Normalize(way)}, hit, glm::length(way), Layers::Visible, Triggers::Ignore) ||
           hit.collider->GetTransform().IsChildOf(creature);
}

std::optional<SeenTarget> FindCreatureNearDot(const Ray& sight)
{
    constexpr float aside = 7, above = 15; // degrees; the view of a walking player is bent to the ground
    std::optional<SeenTarget> nearest;
    // Serves as the limit, too: at 1 a creature is on the edge of the ellipse and no longer
    // counts.
    float smallest = 1;
    const Vector3 eye = Camera::Main()->GetTransform().Position();
    for (const Ref<IHitReciver>& receiver : HitZoneManager::AllSpectateObjects())
    {
        const auto* const creature = dynamic_cast<const Component*>(receiver.Get());
        if (!creature || !(Game::IsFoe(*creature) || Game::IsPrey(*creature)))
            continue;
        const Vector3 place = receiver->GetPosition(), way = place - eye;
        if (glm::dot(place - sight.origin, sight.direction) < 0 || Math::Distance(place, sight.origin) > farthest)
            continue;
        const Vector3 turn =
            Math::ToEuler(Math::LookRotation(way)) - Math::ToEuler(Math::LookRotation(sight.direction));
        // 3.5 degrees aside and 7.5 above give 0.5 each, together about 0.71, which is near
        // enough. DeltaAngle keeps 359 and 1 degrees only 2 apart.
        const float off = std::hypot(Math::DeltaAngle(0, turn.y) / aside, Math::DeltaAngle(0, turn.x) / above);
        if (off < smallest && IsFree(sight.origin, place, creature->GetTransform()))
        {
            smallest = off;
            nearest = On(*creature, place);
        }
    }
    return nearest;
}
} // namespace

Vector3 SeenTarget::Position() const
{
    // Adds how far the thing has moved since it was seen; its turning is not followed.
    return thing ? place + thing->Position() - thingPlace : place;
}

SeenTarget FindOnSight(const Ray& sight)
{
    RaycastHit hit;
    return FindInLineOfFire(sight, farthest, hit) ? On(*hit.collider, hit.point) : SeenTarget{sight.At(farthest)};
}

SeenTarget FindMeantTarget(const Transform& player)
{
    if (!Camera::Main())
        return {player.Position() + player.Forward() * farthest};
    const Ray sight = AimRay(player);
    const SeenTarget seen = FindOnSight(sight);
    if (seen.thing && seen.thing->GetComponent<IDamageable>() && !IsPlayersOwn(seen.thing->GetGameObject()))
        return seen;
    // Whoever has a wall right before him means that way, not this spot of it.
    constexpr float closest = 8, low = 0.3f; // metres
    // A wall hit 5 m away and 1 m above the player's position gives way to the point 8 m along the
    // sight. Ground at his feet stays the target.
    const bool isAtWall =
        seen.place.y > player.Position().y + low && Math::Distance(seen.place, sight.origin) < closest;
    return FindCreatureNearDot(sight).value_or(isAtWall ? SeenTarget{sight.At(closest)} : seen);
}
