#pragma once

#include "engine/math/Math.h"

class Transform;

namespace Game
{
class ManualDoorOpener;
class Target;
namespace Models
{
class EnemyHealthModel;
}

bool CanStrike(const Models::EnemyHealthModel& creature); // prey can't
// Whether an enemy is near that could strike, or that has just died, as the player may still strike then. Not for prey.
bool IsAnEnemyNear(const Vector3& place);
// The same, but only for enemies that can get at the player, as those behind walls can't, and that have noticed
// somebody or are ahead of him. It looks for a way for each of them, so ask when something happens, not in every frame.
bool IsInDanger(const Target& player);
// The same, but only for enemies that have noticed somebody.
bool IsAttacked(const Target& player);
// Whether an enemy that has noticed somebody is right before a door, on the side where the player isn't.
bool IsBeset(const ManualDoorOpener& door, const Transform& player);
// Whether the enemy has noticed the player and comes for him, or shoots at him.
bool IsHunting(const Models::EnemyHealthModel& enemy, const Target& player);
// The same, or whether it will when the player comes near. Sleepers don't, nor do those that are afraid or peaceful.
bool Threatens(const Models::EnemyHealthModel& enemy, const Target& player);
// Whether any enemy near the player has noticed him and comes for him.
bool IsPursued(const Target& player);
// Whether any creature, prey too, runs before the player, or has just died there.
bool IsCreatureAhead(const Transform& player);
} // namespace Game
