#pragma once

#include "control/combat/Lunge.h"

// What the blows of all creatures have in common.
namespace Game
{
class Target;

// Whom the target holds responsible for a blow. Only the player is told: creatures would turn on each other.
Ref<GameObject> StrikerFor(const Target& target, const Component& blow);

// Where a creature's blow at the target lands; none if that is too large to be missed. `reach`: how far the blow gets
// by itself.
std::optional<BlowAim> AimAt(const Ref<Target>& target, float reach);

// Whether the blow touches the target. Whoever steps aside or back in time escapes it.
bool IsTouched(const Target& target, const Transform& creature, float reach);
} // namespace Game
