#pragma once

class btCollisionWorld;
class btVector3;
class CharacterController;

// Finds the place where a character gets free of something solid that it reaches into, such as a wall that was built
// over it. It is close by, and never beyond the ground or another wall. Positions are those of its capsule's centre.
btVector3 PushOut(const btVector3& start, const CharacterController& character, btCollisionWorld& world);
