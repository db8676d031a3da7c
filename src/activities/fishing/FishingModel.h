#pragma once

#include "engine/physics/Layers.h"
#include "engine/scene/Component.h"

namespace Game
{
class FishingZone;
}

namespace Game::Models
{
// Connects the parts of fishing: the controllers that decide its course, the rod, float and line that show it, and the
// views. Each part reports to this model and listens to the others through it. An attempt goes
//     Throw, ThrowInited, ThrowShowLine, ThrowAnimationEnd, Fishing(true), Biting, TryHook, HookResult(true),
//     SetTension, FisingSuccessful, FishingEnd
// or ends early by Fishing(false), HookResult(false), FailEscape or FailTorn.
class FishingModel : public Component
{
public:
    NAMED_ENUM_IN_CLASS(FishingState, none, biting, pulling, reciveFish)

    void Throw() { OnThrowStart(); }
    void ThrowInited(const Vector3& point);
    void ThrowShowLine(const Vector3& from) { OnThrowLineShow(from); }
    void ThrowAnimationEnd() { OnThrowAnimationEnd(); }
    void Fishing(bool isOk, const Vector3& fishPos, Ref<FishingZone> zone);
    void SetState(FishingState state);
    void Biting(bool isBiting) { OnBiting(isBiting); }
    void TryHook() { OnTryHook(); }
    void HookResult(bool isOk);
    void Pull(bool isHeld) { OnPull(isHeld); }
    void SetTension(float tension) { OnTension(tension); }
    void FailEscape();
    void FailTorn();
    void FisingSuccessful(); // takes one fish from the zone
    void FishingEnd();

    Event<> OnThrowStart;                  // the player wants to cast
    Event<> OnThrowStarted;                // the cast is aimed
    Event<const Vector3&> OnThrowLineShow; // where the line leaves the rod
    Event<> OnThrowAnimationEnd;
    Event<bool> OnStartFishing; // whether there are fish where the float lies
    Event<bool> OnBiting;       // whether a fish is biting
    Event<> OnTryHook;
    Event<bool> OnHookResult;
    Event<bool> OnPull;     // whether the player pulls
    Event<float> OnTension; // of the line: 0 is slack, 1 breaks it
    Event<> OnFishingFailEscape;
    Event<> OnFishingFailTorn;
    Event<> OnFisingSuccessful;
    Event<> OnEndOfFishing; // the catch has been shown
    Event<> OnStateChange;

    // From the cast until a fish is hooked the state is "biting", even while no fish bites.
    FishingState State() const { return _state; }
    const Vector3& FishingPoint() const { return _fishingPoint; }
    const Ref<FishingZone>& Zone() const { return _fishingZone; }
    const std::string& FishKey() const { return _fishKey; }
    bool IsFishGiven() const { return GivenItem == _fishKey; }

    std::string GivenItem; // the item of the last catch

    // Settings for designers. Distances are in metres, times in seconds.
    float startFishingDistance = 10;
    float FishingMinDepth = 0.8f;
    LayerMask FishingLayerMask;  // the layers that a cast can hit
    LayerMask FishingBottomMask; // the layers that count as the bottom of the water
    float biteMinimalWaitTime = 5;
    float biteMaximalWaitTime = 30;
    float biteTime = 1;
    float initPosition = 0.5f;     // of the tension
    float initAcceleration = 0.3f; // a second, each second
    float initAccelerationAcceleration = 0;
    float throwTime = 1.5f;

    void Describe(Fields& fields) override;

private:
    std::string _fishKey = "food_fish_raw";
    FishingState _state = FishingState::none;
    Vector3 _fishingPoint;
    Ref<FishingZone> _fishingZone;
};
} // namespace Game::Models
