/*
 * Swings the camera along its own viewing axis and fades a grayscale effect from 0 to 1. Both use
 * unscaled frame time, so they go on while the game's time is stopped. Update drives the movement,
 * and the fade is a routine that OnEnable starts and OnDisable stops.
 */
#include "engine/math/Math.h"
#include "engine/scene/GameObject.h"
#include "engine/time/Time.h"
#include "ui/effects/GrayscalePostEffect.h"

namespace Game
{
// Moves the camera to and fro before the tomb while the colours fade. Time stands still meanwhile.
class TombCameraController : public Component
{
public:
    void Awake() override
    {
        _targetPosition = _startPosition = GetTransform().Position();
        _speedDirection = -GetTransform().Forward();
    }
    void OnEnable() override { BeginFadeGrayscaleProcess(); }
    void OnDisable() override { EndFadeGrayscaleProcess(); }
    void Update() override;
    void Describe(Fields& fields) override;

private:
    void BeginFadeGrayscaleProcess() { _fadeGrayscale = StartRoutine(FadeGrayscale()); }
    void EndFadeGrayscaleProcess() { StopRoutine(std::exchange(_fadeGrayscale, 0)); }
    Routine FadeGrayscale();

    float _speedMove = 0.25f; // metres in a second
    float _speedSmooth = 0.05f;
    float _distanceMove = 1.5f;   // metres back from its start
    float _durationGrayscale = 2; // seconds
    Ref<GrayscalePostEffect> _grayscalePostEffect;
    Vector3 _startPosition, _targetPosition, _speedDirection;
    float _delta = 0; // smoothed frame time
    RoutineId _fadeGrayscale = 0;
};
REGISTER_TYPE(TombCameraController)

void TombCameraController::Update()
{
    Transform& transform = GetTransform();
    // This position was worked out in the frame before, so the camera follows one step behind
    // _targetPosition.
    transform.SetPosition(_targetPosition);
    _targetPosition += _speedDirection * _speedMove * _delta;
    // Goes a twentieth of the way to the real frame time, so the movement starts softly and one
    // long frame hardly jerks it. With steady frames of 0.02 s, _delta runs 0, 0.001, 0.00195.
    _delta += (Time::CappedUnscaledDeltaTime() - _delta) * std::clamp(_speedSmooth, 0.0f, 1.0f);

    const float distance = glm::distance(_startPosition, transform.Position());
    // Turns forward beyond 1.5 m, and back once the point one unit ahead of the start is nearer
    // than the start itself, which is more than half a unit in front. At 0.6 in front, 0.4 is less
    // than 0.6, so it turns back; at 0.4 it goes on.
    if (distance > _distanceMove)
        _speedDirection = transform.Forward();
    else if (glm::distance(_startPosition + transform.Forward(), transform.Position()) < distance)
        _speedDirection = -transform.Forward();
}

Routine TombCameraController::FadeGrayscale()
{
    _grayscalePostEffect->SetBlend(0);
    co_await NextFrame();
    // The blend stays below 1 in the loop, so the end value is set after it. A duration of 0 skips
    // the loop and with it the division.
    for (float passed = 0; passed < _durationGrayscale; passed += Time::CappedUnscaledDeltaTime())
    {
        _grayscalePostEffect->SetBlend(passed / _durationGrayscale);
        co_await NextFrame();
    }
    _grayscalePostEffect->SetBlend(1);
}

void TombCameraController::Describe(Fields& fields)
{
    fields("_speedMove", _speedMove);
    fields("_speedSmooth", _speedSmooth);
    fields("_distanceMove", _distanceMove);
    fields("_durationGrayscale", _durationGrayscale);
    fields("_grayscalePostEffect", _grayscalePostEffect);
}
} // namespace Game
