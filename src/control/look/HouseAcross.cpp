#include "control/look/HouseAcross.h"

#include "base/village/HouseBuilding.h"
#include "control/cursors/ThingCursor.h"
#include "control/look/AimRay.h"
#include "control/look/UsableThings.h"
#include "creatures/health/EnemyHealthModel.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/SpriteRenderer.h"
#include "world/markers/TokenTarget.h"

namespace Game
{
namespace
{
// Whether something that a task wants stands ahead of him, if still too far away, or beside his view past a house.
bool IsTaskAhead(const Transform& player, const Collider& house)
{
    constexpr float far = 5.5f, ahead = 30, beside = 75; // metres, degrees
    const auto isSeen = [&](float aside)
    {
        return bool(
            UsableThings(IsUsedForTask).FindAhead(player, AimRay(player), far, aside, Layers::MaskOf({"Default"})));
    };
    return isSeen(beside) && (isSeen(ahead) || !LooksAtHouse(player, house));
}

// The finished house that he looks at across the building site of another one, or none.
Ref<Collider> FindHouseBeyond(const Transform& player, const Collider& site)
{
    constexpr float farthest = 20; // metres
    constexpr float about = 15;    // degrees
    const auto plot = site.GetGameObject().GetComponentInParent<HouseBuilding>();
    const auto board =
        plot && plot->Level() == 0 ? plot->GetGameObject().GetComponentInChildren<SpriteRenderer>() : nullptr;
    if (!board)
        return {};
    const Ray sight = AimRay(player);
    constexpr Vector3 flat(1, 0, 1);
    for (const Vector3& place : {board->GetTransform().Position(), plot->GetTransform().Position()})
        if (Math::Angle(sight.direction * flat, (place - player.Position()) * flat) < about)
            return {}; // he looks at its board or its middle
    // The dot may be on its doorstep.
    const Ray level{player.Position() + Math::Up, Math::Normalize(sight.direction * flat)};
    for (const Ray& ray : {sight, level})
    {
        RaycastHit hit;
        const auto house = Physics::Raycast(ray, hit, farthest, Layers::Visible, Triggers::Ignore)
                               ? hit.collider->GetGameObject().GetComponentInParent<HouseBuilding>()
                               : nullptr;
        if (house)
            return house != plot && house->Level() > 0 ? hit.collider : nullptr;
    }
    return {};
}
} // namespace

bool IsForTask(GameObject& thing)
{
    const auto part = thing.GetComponent<Collider>();
    return part && UsableThings::IsMarked(*part) && !UsableThings::IsHouse(*part) &&
           !thing.GetComponentInParent<Models::EnemyHealthModel>();
}

bool IsUsedForTask(GameObject& thing)
{
    return IsForTask(thing) && OffersItself(thing);
}

bool LooksAtHouse(const Transform& player, const Collider& part, bool isSomebodyBefore)
{
    constexpr float far = 10, atFeet = 3; // metres; farther off he looks across the site
    const auto house = part.GetGameObject().GetComponentInParent<HouseBuilding>();
    const auto marker = house ? house->GetGameObject().GetComponentInChildren<TokenTarget>() : nullptr;
    if (!house || (marker && marker->IsEnabled()))
        return bool(house);
    const Bounds site = part.GetBounds();
    RaycastHit hit;
    return !(isSomebodyBefore && house->Level() == 0) &&
           Physics::Raycast(AimRay(player), hit, far, Layers::Visible, Triggers::Ignore) &&
           (hit.collider->GetTransform().IsChildOf(house->GetTransform()) ||
            (hit.distance < atFeet && glm::clamp(hit.point, site.Min(), site.Max()) == hit.point));
}

bool LooksAcrossHouse(const Transform& player, const Collider& thing)
{
    return UsableThings::IsHouse(thing) && (IsTaskAhead(player, thing) || FindHouseBeyond(player, thing));
}
} // namespace Game
