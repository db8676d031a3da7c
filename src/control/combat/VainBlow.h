#pragma once

#include "engine/scene/GameObject.h"

class Collider;
namespace Sundrift
{
class MineableObject;
}

// A blow that reached nothing. Whoever strikes at a sleeper, a tree, a rock, a barrel or his own wall from too far
// away, or beside it, learns why nothing comes out of it. Those who run after an animal know.
struct VainBlow
{
    const Transform& player;
    Vector3 ahead;  // along the ground
    float reach;    // metres
    bool isAtThing; // he looked at something within his reach
    // The nearest such creature to which he would have turned as he struck.
    std::function<Ref<Collider>(bool (*isMeant)(const Component& creature), float reach)> findBeside;
    std::function<bool(const Sundrift::MineableObject& place)> isFitting; // his tool

    void TellWhy() const;

private:
    Ref<Collider> FindAhead(bool (*isMeant)(const GameObject& thing), float distance) const;
    Ref<Collider> FindMissed(float distance) const;
};
