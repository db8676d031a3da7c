/*
 * Moves a thrown thing through its life: it flies out in an arc, floats, and flies to its
 * collector. CoinObject picks the landing place and drives a CoinBodyAnimator, which moves a
 * separate body object and reports the end of a flight through a callback. Those callbacks set
 * canBeCollected and isCollected, which the owner polls. Place has to come first, and it also
 * prepares an object that was used before.
 */
#include "items/world/CoinObject.h"

#include "engine/log/Log.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/time/Time.h"
#include "world/objects/RestingThings.h"

namespace Game
{
REGISTER_TYPE(CoinObject)
REGISTER_TYPE(BlueprintObject)

void CoinBodyAnimator::Initialize(const Vector3& attachedPosition)
{
    // One random number per throw varies the spin, the bobbing, the height of the arc and the
    // length of both flights.
    mRandomAnimationOffset = Application::Current().GetRandom().Value();
    mAttachedPosition = attachedPosition;
    mAngularInertia = 0;
    // Cleared before the state changes, or a callback left from an earlier use would be called
    // now.
    mOnAnimationCompleteCallback = {};
    // Going through the floating state makes the following AnimateSpawn a real change, so its time
    // starts at 0 even if the last flight out was cut short.
    SetAnimationState(DefaultAnimationState);
}

void CoinBodyAnimator::SetAnimationState(AnimationState state)
{
    // Asking for the present state keeps both the elapsed time and the waiting callback.
    if (state == mAnimationState)
        return;
    mAnimationState = state;
    mStateTime = 0;
    // The member is emptied before the call, so the callback runs once, and one that starts a new
    // animation doesn't lose the callback it stores.
    if (const Callback onComplete = std::exchange(mOnAnimationCompleteCallback, {}))
        onComplete();
}

void CoinBodyAnimator::AnimateSpawn(const Vector3& from, Callback onComplete)
{
    SetAnimationState(AnimationState::Spawning);
    // Stored after the state change, because the change calls and clears whatever is stored.
    mOnAnimationCompleteCallback = std::move(onComplete);
    mSpawnAnimationPosition = from;
    // After Initialize the inertia is 10. With a drag of 10 per second it sinks to its resting
    // value of 1 in 0.9 seconds, so the thing spins fast at first.
    mAngularInertia += 10;
}

void CoinBodyAnimator::AnimateCollect(const Ref<Transform>& collector, Callback onComplete)
{
    SetAnimationState(AnimationState::Collected);
    mOnAnimationCompleteCallback = std::move(onComplete);
    mCollectAnimationCollectorTarget = collector;
    // Repeated calls move the start but not the clock. With a linear curve and a collector at
    // rest, progress 0.2 covers 0.2 of the way, then 0.4 covers 0.4 of the remaining 0.8, which
    // makes 0.52. Progress 1 still arrives at the collector.
    mCollectAnimationInitialPosition = Body().Position();
}

void CoinBodyAnimator::Update(float deltaTime)
{
    mStateTime += deltaTime;
    Spin(deltaTime);
    bool isComplete = false;
    switch (mAnimationState)
    {
    case AnimationState::Spawning:
        isComplete = FlyOut();
        break;
    case AnimationState::Floating:
        Bob(deltaTime);
        break;
    case AnimationState::Collected:
        isComplete = FlyToCollector();
        break;
    case AnimationState::None:
        isComplete = true;
        break;
    }
    if (isComplete)
        SetAnimationState(DefaultAnimationState);
}

void CoinBodyAnimator::Spin(float deltaTime)
{
    mAngularInertia = Math::MoveTowards(mAngularInertia, 1, AngularDrag * deltaTime);
    Body().Rotate(Math::Up, deltaTime * (100 * mAngularInertia + 60 * mRandomAnimationOffset));
}

void CoinBodyAnimator::Bob(float deltaTime)
{
    const auto phase = static_cast<float>(std::fmod((Time::Now() + mRandomAnimationOffset) * 3, 2.0 * Math::Pi));
    // The height follows the sine by at most 0.1 per second, so a body that comes from elsewhere
    // eases into the movement instead of jumping.
    const float height = Math::MoveTowards(Body().LocalPosition().y, std::sin(phase) * 0.04f, 0.1f * deltaTime);
    Body().SetLocalPosition({0, height, 0});
}

bool CoinBodyAnimator::FlyOut()
{
    const float progress = mStateTime / (SpawnAnimationDuration + 0.3f * mRandomAnimationOffset);
    const float arc = SpawnAnimationY.Evaluate(progress) * (1 + 0.3f * mRandomAnimationOffset);
    // Both ends are read in each frame, so a new attached position during the flight bends the
    // path towards it.
    Body().SetPosition(Math::Lerp(mSpawnAnimationPosition, mAttachedPosition, progress) + Math::Up * arc);
    return progress >= 1;
}

bool CoinBodyAnimator::FlyToCollector()
{
    if (!mCollectAnimationCollectorTarget)
    {
        Log::Error(
            "CoinBodyAnimator: mCollectAnimationTarget is missing during collect animation. This should not happen.");
        // The flight counts as complete, so the callback still runs and the thing is collected
        // rather than left hanging.
        return true;
    }
    const float progress = mStateTime / (CollectAnimationDuration + 0.1f * mRandomAnimationOffset);
    const Vector3 target = mCollectAnimationCollectorTarget->Position() + Math::Up * CollectionPointYAddition;
    Body().SetPosition(Math::Lerp(mCollectAnimationInitialPosition, target, CollectAnimationLerp.Evaluate(progress)));
    return progress >= 1;
}

Transform& CoinBodyAnimator::Body() const
{
    return AnimationTargetGO->GetTransform();
}

void CoinBodyAnimator::Describe(Fields& fields)
{
    fields("AnimationTargetGO", AnimationTargetGO);
    fields("SpawnAnimationDuration", SpawnAnimationDuration);
    fields("CollectAnimationDuration", CollectAnimationDuration);
    fields("AngularDrag", AngularDrag);
    fields("SpawnAnimationY", SpawnAnimationY);
    fields("CollectAnimationLerp", CollectAnimationLerp);
    fields("CollectionPointYAddition", CollectionPointYAddition);
}

Vector3 BoundedDestination(const Vector3& from, const Vector3& to, int layerMask, float radius)
{
    RaycastHit hit;
    const Ray way{from, Math::Normalize(to - from)};
    if (!Physics::Raycast(way, hit, Math::Distance(from, to), layerMask, Triggers::Ignore))
        return to;
    // Steps back from the wall by the radius, along x and z separately: from x = 0 with a hit at x
    // = 3 and a radius of 0.125, the result is x = 2.875.
    return hit.point + Vector3(from.x < hit.point.x ? -radius : radius, 0, from.z < hit.point.z ? -radius : radius);
}

Vector3 RandomDestination(const Vector3& from, float reach, int layerMask, float radius)
{
    Random& random = Application::Current().GetRandom();
    const float x = random.Range(-1.0f, 1.0f);
    const float z = random.Range(-1.0f, 1.0f);
    return BoundedDestination(from, from + Vector3(x, 0, z) * reach, layerMask, radius);
}

void CoinObject::Place(const Vector3& animateFromPosition, float randomizePosition, std::string_view fromName)
{
    isCollected = false;
    canBeCollected = false;
    FromName = fromName;
    constexpr int tries = 12;
    Vector3 landing;
    // The first place is always drawn, and another one only while the last is blocked. The twelfth
    // is taken without a further check, so the search ends even in a narrow spot.
    for (int i = 0; i < tries && (i == 0 || IsBlocked(landing)); ++i)
    {
        landing = RandomDestination(animateFromPosition, randomizePosition, SampleLayerMask, objectRadius);
        // The search for ground starts one unit higher, in case the place lies slightly below the
        // surface. Ground at 3 gives 3.5; with none found, the drawn height is raised by 0.5.
        landing.y = GroundBelow(landing + Math::Up, SampleLayerMask).value_or(landing.y) + 0.5f;
    }
    SetAttachedPosition(landing);
    Animator.Initialize(mAttachedPosition);
    // Must follow Initialize, which would drop this callback.
    Animator.AnimateSpawn(animateFromPosition, [this] { canBeCollected = true; });
    // Puts the body at the start of its arc at once, so that it isn't seen at the landing place
    // first.
    Update();
}

// Whether it would float in a wall or a rock, where nobody could look at it.
bool CoinObject::IsBlocked(const Vector3& place) const
{
    // Half the radius is tested, so a thing that merely brushes an obstacle with its edge is
    // accepted.
    const auto touched = Physics::OverlapSphere(place, objectRadius / 2, SampleLayerMask, Triggers::Ignore);
    return std::ranges::any_of(touched, [](const Ref<Collider>& collider) { return Carries(*collider); });
}

void CoinObject::StartCollect(const Ref<Transform>& collector)
{
    Animator.AnimateCollect(collector, [this] { isCollected = true; });
}

void CoinObject::SetAttachedPosition(const Vector3& position)
{
    // The place is held three times, here, in the animator and in the transform, and they have to
    // agree.
    mAttachedPosition = position;
    Animator.SetAttachedPosition(position);
    GetTransform().SetPosition(position);
}

void CoinObject::OnEnable()
{
    if (const auto resting = GetComponent<Resting>())
        Listen(resting->OnMoved, &CoinObject::OnMoved);
}

void CoinObject::Update()
{
    Animator.Update(Time::SmoothDeltaTime());
}

void CoinObject::Describe(Fields& fields)
{
    fields("SampleLayerMask", SampleLayerMask);
    fields("Animator", Animator);
    fields("objectRadius", objectRadius);
}
} // namespace Game
