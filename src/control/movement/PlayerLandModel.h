#pragma once

#include "engine/math/Curve.h"
#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// How the player comes down: how long they were in the air, how fast they landed, and what that costs.
class PlayerLandModel : public Component
{
public:
    Vector3 Velocity;          // of the last landing
    float NotGroundedTime = 0; // seconds in the air, slow motion or not

    void OnPlayerLand(const Vector3& velocity);
    Event<> OnLand;

    void UpdateNotGroundedTime(); // once a frame in the air
    void SetLanded() { NotGroundedTime = 0; }
    bool CanTakeLandedDamage() const { return NotGroundedTime > _fallTimeWithoutDamage; }
    // From the speed of a landing to the share of the whole health that it takes.
    const Curve& DamageCurve() const { return _damageCurve; }
    float LandingDamageMultiplier() const { return _landingDamageMultiplier; } // the curve already has it

    void Describe(Fields& fields) override;

private:
    float _landingDamageMultiplier = 1;
    Curve _damageCurve;
    float _fallTimeWithoutDamage = 0.5f;
};
} // namespace Game::Models
