#include "control/combat/ranged/LineOfFire.h"

#include "control/combat/ranged/Loopholes.h"
#include "control/look/HitZoneManager.h"
#include "creatures/Outfit.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

namespace
{
bool FindSolid(const Ray& way, float reach, RaycastHit& hit)
{
    std::array<RaycastHit, 16> hits;
    const auto found = std::span(hits).first(Physics::RaycastAll(way, hits, reach, Layers::Visible, Triggers::Ignore));
    const auto stop =
        std::ranges::find_if(found, [&](const RaycastHit& thing) { return !Loopholes::LetPass(*thing.collider, way); });
    if (stop == found.end())
        return false;
    hit = *stop;
    return true;
}

bool IsNear(const Vector3& place, const Ray& way, float reach)
{
    constexpr float largest = 5; // metres that a creature reaches from the point to aim at
    const float ahead = std::clamp(glm::dot(place - way.origin, way.direction), 0.0f, reach);
    return Math::Distance(way.At(ahead), place) < largest;
}

// Whether the creature carries this thing, as a barrel on its back.
bool Carries(const Component& creature, const Collider& thing)
{
    return !thing.GetComponent<IHitReciver>() && thing.GetTransform().IsChildOf(creature.GetTransform());
}
} // namespace

bool FindInLineOfFire(const Ray& way, float reach, RaycastHit& hit)
{
    constexpr float depth = 1; // metres from a creature's skins to what it carries, which may be beyond the reach
    const Ref<Collider> solid = FindSolid(way, reach + depth, hit) ? hit.collider : nullptr;
    bool isFound = solid && hit.distance <= reach;
    for (const Ref<IHitReciver>& creature : HitZoneManager::AllSpectateObjects())
    {
        const auto* const part = dynamic_cast<const Component*>(creature.Get());
        if (!part || !IsNear(creature->GetPosition(), way, reach) || !HitZoneManager::IsAlive(*part))
            continue;
        if (solid && Carries(*part, *solid))
            continue; // the boxes around its skins may cover what one sees beside them
        const auto figure = part->GetGameObject().GetComponentInChildren<Game::FigureOutfit>();
        const auto touch = figure ? figure->Raycast(way) : std::nullopt;
        if (!touch || touch->distance > (isFound ? hit.distance : reach))
            continue;
        isFound = true;
        hit.distance = touch->distance;
        hit.point = way.At(touch->distance);
        hit.collider = part->GetComponent<Collider>();
    }
    return isFound;
}
