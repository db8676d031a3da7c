#pragma once

#include "engine/object/Object.h"

class Collider;
class Transform;

// For presses of the key that uses things while the player looks at nothing that can be used, as at a tree.
namespace Game
{
// Finds what he meant, and tells him why nothing comes of it: too far away, empty, only for blows, or no use at all.
// Whatever the picture shows that he can use comes before all that: the figure goes there. Only if the dot is right on
// something else, that is answered for once; the caller keeps what it was. Returns false if nothing is ahead of him.
bool TellWhyNothingIsUsed(const Transform& player, Ref<GameObject>& answered);
// The same for a finger on the place. Blows answer for themselves, so this says nothing about trees and barrels.
bool TellWhyTouchIsVain(const Transform& player, const Vector3& place);
// Lets the figure take the last steps to what the player means and use it, or tells him that he has to. He may not mean
// what is far aside of his view, in degrees, though he sees it.
void UseOrTellTooFar(const Collider& thing, float aside);
// For blows at an empty chest. Returns false if there is none before him.
bool TellOfNothingToTake(const Transform& player);
} // namespace Game
