#pragma once

class btCollisionWorld;
class btVector3;
class CharacterController;

// Where a character gets free that reaches into something solid, as a wall was built or a door shut over it: a place
// close by, and never beyond the ground or another wall. Positions are those of its capsule's centre.
btVector3 PushOut(const btVector3& start, const CharacterController& character, btCollisionWorld& world);
