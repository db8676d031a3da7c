#pragma once

#include "engine/math/Math.h"
#include "engine/object/Object.h"

class Component;
class Transform;

namespace Game
{
class ManualDoorOpener;
class Target;
namespace Models
{
class EnemyHealthModel;
}

// Whether an enemy is near that could strike, or that has just died, as the player may still strike then. Not for prey.
bool IsAnEnemyNear(const Vector3& place);
// The same, but only for enemies that can get at the player, as those behind walls can't, and that have noticed
// somebody or are ahead of him. It looks for a way for each of them, so ask when something happens, not in every frame.
bool IsInDanger(const Target& player);
// Whether an enemy that has noticed somebody is right before a door, on the side where the player isn't.
bool IsBeset(const ManualDoorOpener& door, const Transform& player);
// Whether the enemy has noticed the player and comes for him, or shoots at him.
bool IsHunting(const Models::EnemyHealthModel& enemy, const Target& player);
// The same, or whether it will when the player comes near. Sleepers don't, nor do those that are afraid or peaceful.
bool Threatens(const Models::EnemyHealthModel& enemy, const Target& player);
// The same for any enemy near the player.
bool IsPursued(const Target& player);
bool IsThreatened(const Target& player);
// Whether the player's picture shows where the body stands. Whatever is in front of it doesn't count.
bool IsInPicture(const Transform& body);
// The same, but not if a hill or a house hides it.
bool IsInSight(const Transform& body);
// Whether the creature could strike.
bool IsFoe(const Component& creature);
// Whether it lives and couldn't.
bool IsPrey(const Component& creature);
// Whether a foe also has noticed somebody, or is on its way.
bool IsStirring(const Component& creature);
// Whether it is a foe that runs from the player, though others of its kind attack him.
bool IsAfraid(const Component& creature);
// Whether a foe that is on its way also comes into reach by itself, as archers and the timid don't.
bool ComesCloser(const Component& creature);
// The same if it also can get at the player, as those behind walls can't. It looks for a way, so don't ask in each
// frame.
bool ComesFor(const Target& player, const Component& creature);
// Whether it lives and has a marker, as a thief has who rests on his flight.
bool IsMarkedAlive(const Component& creature);
// Whether it is prey to which a task leads.
bool IsHunted(const Component& creature);
// Whether it soon gets slower as it runs from the player.
bool Tires(const Component& creature);
// Whether it has run until it is out of breath, and sits still.
bool IsSpent(const Component& creature);
// Whether there is somebody to fight: a foe that can be seen and has noticed somebody, or any creature that a task
// marks, also behind a house.
bool IsAnyoneToFight(const Transform& player);
// Whether the creature stands where the middle of the view is, however far away, and can be seen.
bool IsAtDot(const Transform& creature);
bool IsFoeAtDot();
bool IsPreyAtDot();
// Whether any creature, prey too, runs before the player, or has just died there.
bool IsCreatureAhead(const Transform& player);
} // namespace Game
