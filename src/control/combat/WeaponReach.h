#pragma once

#include "control/combat/Lunge.h"
#include "engine/math/Shapes.h"
#include "engine/physics/Layers.h"

class Collider;

// How far the weapon in the player's hand reaches, and what is there to be hurt.
class WeaponReach
{
public:
    explicit WeaponReach(const Component& player) : _player(player) {}

    float length = 2, radius = 1; // metres
    Vector3 shift{0, 1, 0};       // from the player to where it begins; it doesn't turn with him
    LayerMask layers;

    void FindAhead(); // all that is in front of him
    // What a blow at `aimed` hurts: that, if it is in reach, and whatever else the blade passes on so many degrees to
    // each side. Without an aim the blow goes straight ahead.
    void FindStruck(const Ref<Collider>& aimed, const std::optional<BlowAim>& aim, float width);
    // What was found last. Some may be gone by now.
    std::span<const Ref<Collider>> Found() const { return {_found.data(), _count}; }

private:
    Vector3 Ahead() const;
    void Find(const Vector3& direction, float farthest, float wide);
    void Drop(const std::function<bool(const Collider&)>& isOut); // from what was found
    bool IsSwept(const Collider& foe, const Ray& swing, float width) const;

    const Component& _player;
    std::array<Ref<Collider>, 50> _found; // with all the loot that may lie there
    std::size_t _count = 0;
};
