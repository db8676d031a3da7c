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

namespace Game
{
namespace
{
// Whether something that a task wants stands ahead of him, if still too far away.
bool IsTaskAhead(const Transform& player)
{
    constexpr float far = 5.5f, about = 30; // metres, degrees
    return bool(UsableThings(IsUsedForTask).FindAhead(player, AimRay(player), far, about, Layers::MaskOf({"Default"})));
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

bool LooksAcrossHouse(const Transform& player, const Collider& thing)
{
    return UsableThings::IsHouse(thing) && (IsTaskAhead(player) || FindHouseBeyond(player, thing));
}
} // namespace Game
