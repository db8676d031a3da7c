/*
 * Moves a floating item through two phases. Entering a water trigger turns on drag and a steady
 * upward push; leaving it fixes the item at that height, where FixedUpdate moves it up and down
 * along a sine wave instead of using physics.
 */
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/time/Time.h"
#include "world/objects/DroppedThings.h"

namespace Game
{
// Lets a dropped thing rise through water, and then bob on it for good.
class ItemSwim : public Component
{
public:
    void OnTriggerEnter(Collider& other) override
    {
        if (_isOnTopWater || other.GetGameObject().Layer() != waterLayerNum)
            return;
        // Otherwise the delay could run out under water and make the body kinematic before it
        // surfaces.
        if (_disablePhysicsAfterTime)
            _disablePhysicsAfterTime->SetEnabled(false);
        _isInWater = true;
        _rb->SetDrag(5);
    }
    void OnTriggerExit(Collider& other) override
    {
        if (_isOnTopWater || other.GetGameObject().Layer() != waterLayerNum)
            return;
        _isInWater = false;
        // Nothing here clears this flag, so bobbing in and out of the trigger later has no effect.
        _isOnTopWater = true;
        _rb->SetKinematic(true);
        _topWaterY = GetTransform().Position().y;
    }
    void FixedUpdate() override
    {
        // An acceleration, so mass does not matter: against a gravity of 9.81, 12.72 leaves 2.91
        // upwards before drag.
        if (_isInWater)
            _rb->AddForce({0, _upwardForce, 0}, ForceMode::Acceleration);
        if (!_isOnTopWater)
            return;
        Vector3 position = GetTransform().Position();
        // The sine starts at 0, so there is no jump at the surface. At speed 1 and amplitude 0.5,
        // the item swings half a unit either way in about 6.3 seconds.
        position.y = _topWaterY + std::sin(_degrees) * _waveringAmplitude;
        GetTransform().SetPosition(position);
        _degrees += Time::DeltaTime() * _waveringSpeed;
    }
    void Describe(Fields& fields) override
    {
        fields("upwardForce", _upwardForce);
        fields("rb", _rb);
        fields("disablePhysicsAfterTime", _disablePhysicsAfterTime);
        fields("waveringAmplitude", _waveringAmplitude);
        fields("waveringSpeed", _waveringSpeed);
    }

private:
    static constexpr int waterLayerNum = 4;

    float _upwardForce = 12.72f; // metres a second²
    Ref<Rigidbody> _rb;
    Ref<DisablePhysicsAfterTime> _disablePhysicsAfterTime; // may be none
    float _waveringAmplitude = 0.5f;
    float _waveringSpeed = 1;

    bool _isInWater = false;
    bool _isOnTopWater = false;
    float _degrees = 0; // radians
    float _topWaterY = 0;
};
REGISTER_TYPE(ItemSwim)
} // namespace Game
