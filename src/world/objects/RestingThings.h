#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

class Collider;

namespace Game
{
// On everything that lies on something or hovers above it: bags, coins, boxes, tombs. RestingThingsModel tells it to
// look below when something has changed there.
class Resting : public Component
{
public:
    Event<> OnMoved; // up or down
    Event<> OnFall;  // its Rigidbody moves it again

    // True if its Rigidbody begins to fall.
    bool LookBelow();
    // Moves it for so many seconds. False once it is at rest.
    bool ComeDown(float seconds);
    // The place on which it rests, or above which it hovers.
    Vector3 Foot() const;
    // Moves it to another place, where it comes down, and where it is found after a restart.
    void PutAside(const Vector3& place);

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override { fields("_height", _height); }

private:
    bool IsOther(const Collider& collider) const;
    bool IsCarried(const Vector3& foot) const;
    void SetHeight(float height);

    float _height = 0;          // of its origin above what it rests on
    std::optional<float> _goal; // the height at which it comes to rest; none while it does
    float _speed = 0;
};

// Whether things can lie on it. Creatures carry nothing, as they walk away.
bool Carries(const Collider& collider);

// The height of the first thing straight below the point that carries others.
std::optional<float> GroundBelow(const Vector3& point, int mask);

// The free place nearest to `from` where a thing of this radius can lie on the ground, with nothing solid between it
// and `from`, or the container that it comes from. Where everything is full, that is `from`.
Vector3 RoomToLie(const Vector3& from, float radius, const GameObject* container = nullptr);
} // namespace Game

namespace Game::Models
{
// Sees to it that nothing hangs in the air or lies below the ground. It looks after all resting things at once when one
// of them is new or gone, or something solid has changed; else it does nothing.
class RestingThingsModel : public Component
{
public:
    void Add(const Ref<Resting>& thing);
    void Remove(const Ref<Resting>& thing);
    void LookAfterThem();

    void OnEnable() override;

private:
    void OnStandingChanged(Collider& collider);
    Routine Watch();
    Routine LookAgain();

    std::vector<Ref<Resting>> _things;
    bool _isAsked = false, _isWatching = false;
};
} // namespace Game::Models
