#pragma once

#include "activities/fishing/FishingShow.h"
#include "engine/math/Curve.h"

class AudioClip;
class ParticleSystem;

namespace Game
{
// The float flies out, lies on the water, dips when a fish bites, and then moves to and fro with the fish. It is a
// child of the rod, but stays where it fell.
class FishingFloat : public FishingShow
{
public:
    const Ref<Transform>& FishHealthPivot() const { return dragEffect; }

    void OnEnable() override;
    void LateUpdate() override;
    void Describe(Fields& fields) override;

protected:
    void Subscribe() override;

private:
    void Show();
    void Hide();
    void Splash();
    void SoundOfWater();
    void OnReceived();
    void OnTorn();
    void Play(const Ref<AudioClip>& clip) const;
    void OnThrowLineShow(const Vector3& from);
    void OnStartFishing(bool isOk);
    void OnBiting(bool isBiting);
    void OnHookResult(bool isOk);
    void MoveTo(const Vector3& target, const Curve& curve, float seconds);
    Routine FlyOut(Vector3 from);
    Routine Bob(Vector3 target, const Curve* curve, float seconds);
    Routine Drag();

    static constexpr float FlyTime = 0.9f;
    Ref<Transform> visualObject;
    Curve biteOn, biteOff;
    Vector3 divePosition;
    float animationTimeBite = 0.3f;
    float animationTimeRelease = 3;
    Ref<ParticleSystem> startFishingEffect;
    Ref<Transform> dragEffect;
    Ref<AudioClip> bite, tornLine; // their sounds
};
} // namespace Game
