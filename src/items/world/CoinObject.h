#pragma once

#include "engine/math/Curve.h"
#include "engine/physics/Layers.h"
#include "engine/scene/Component.h"

#include <functional>

namespace Game
{
// The animation of small valuable things: they fly out of their source in an arc, float and spin above the ground, and
// fly to the player who collects them. It is a member of the thing's component, which calls Update in each frame.
class CoinBodyAnimator
{
public:
    NAMED_ENUM_IN_CLASS(AnimationState, None, Spawning, Floating, Collected)
    using Callback = std::function<void()>;

    void Initialize(const Vector3& attachedPosition);                                   // the place where it floats
    void SetAttachedPosition(const Vector3& position) { mAttachedPosition = position; } // also during the flight
    // The callbacks are called when the flight has ended, or another animation replaces it.
    void AnimateSpawn(const Vector3& from, Callback onComplete = {});
    // Called again during the flight, it continues from the present place in the time that is left.
    void AnimateCollect(const Ref<Transform>& collector, Callback onComplete = {});
    void Update(float deltaTime);

    AnimationState animationState() const { return mAnimationState; }
    void SetAnimationState(AnimationState state);
    void Describe(Fields& fields);

private:
    static constexpr AnimationState DefaultAnimationState = AnimationState::Floating;

    void Spin(float deltaTime);
    void Bob(float deltaTime);
    // Return true when the flight has ended.
    bool FlyOut();
    bool FlyToCollector();
    Transform& Body() const;

    Ref<GameObject> AnimationTargetGO;
    float SpawnAnimationDuration = 0.5f;
    float CollectAnimationDuration = 0.5f;
    float AngularDrag = 10;
    Curve SpawnAnimationY;
    Curve CollectAnimationLerp = Curve::Linear({{0, 0}, {1, 1}});
    float CollectionPointYAddition = 1;

    AnimationState mAnimationState = AnimationState::None;
    float mRandomAnimationOffset = 0; // so that several of them don't move in step
    float mStateTime = 0;
    Vector3 mSpawnAnimationPosition;
    Vector3 mAttachedPosition;
    float mAngularInertia = 1;
    Callback mOnAnimationCompleteCallback;
    Ref<Transform> mCollectAnimationCollectorTarget;
    Vector3 mCollectAnimationInitialPosition;
};

// Where a thrown thing of this radius comes to rest: it stops in front of a wall in its way.
Vector3 BoundedDestination(const Vector3& from, const Vector3& to, int layerMask, float radius);
// The same for a random direction. The distance along x and z is at most `reach`.
Vector3 RandomDestination(const Vector3& from, float reach, int layerMask, float radius);

// A coin or another valuable thing that was thrown out and can be collected once it has landed. Its owner has to ask.
class CoinObject : public Component
{
public:
    // Lands at most randomizePosition metres from the start, along x and z.
    void Place(const Vector3& animateFromPosition, float randomizePosition, std::string_view fromName);
    void StartCollect(const Ref<Transform>& collector);

    bool isCollected = false;    // it has reached the collector
    bool canBeCollected = false; // it has landed
    std::string FromName;        // the source of the coin
    const Vector3& attachedPosition() const { return mAttachedPosition; }
    void SetAttachedPosition(const Vector3& position);

    void OnEnable() override;
    void Update() override;
    void Describe(Fields& fields) override;

private:
    bool IsBlocked(const Vector3& place) const;
    void OnMoved() { SetAttachedPosition(GetTransform().Position()); }

    LayerMask SampleLayerMask;
    CoinBodyAnimator Animator;
    float objectRadius = 0.125f;
    Vector3 mAttachedPosition;
};

class BlueprintObject : public CoinObject
{
};
} // namespace Game
