/*
 * Works out where creatures' blows land and whom they touch. In all three functions the player is
 * the special case: he learns who struck him, gets an aim point and can dodge.
 */
#include "creatures/Blows.h"

#include "creatures/Target.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"

namespace Game
{
Ref<GameObject> StrikerFor(const Target& target, const Component& blow)
{
    return target.ID() == TargetID::Player ? Ref(blow.GetGameObject()) : nullptr;
}

std::optional<BlowAim> AimAt(const Ref<Target>& target, float reach)
{
    constexpr float chest = 1.1f; // metres
    if (!target || target->ID() != TargetID::Player)
        return {};
    return BlowAim{target->GetTransform().Position() + Math::Up * chest, reach};
}

bool IsTouched(const Target& target, const Transform& creature, float reach)
{
    // The way to the target in the creature's own axes: z is ahead, x is sideways.
    const Vector3 way = creature.InverseTransformDirection(target.GetTransform().Position() - creature.Position());
    if (target.ID() != TargetID::Player)
        return Math::Angle(way * Vector3(1, 0, 1), Math::Forward) < 100;
    // With a reach of 2 and a capsule radius of 0.5, the player is touched less than 2.7 ahead and
    // 0.8 to either side.
    constexpr float body = 0.3f, step = 0.7f;
    const Ref<CapsuleCollider> own = creature.GetComponent<CapsuleCollider>();
    return way.z > 0 && way.z < reach + step && std::abs(way.x) < body + (own ? own->Radius() : body);
}
} // namespace Game
