/*
 * Runs one breakable piece as a small state machine: whole, flying under physics, resting,
 * disappearing, hidden. SetState handles each change and calls OnStateChange, which sets up
 * renderer, rigidbody and pose for the new state, while Update moves a broken piece on once its
 * time in a state is up. Components and the initial pose are gathered at the first change of
 * state, so Raycast finds nothing on a piece that was never given one.
 */
#include "world/mineables/fracture/FracturePieceBehaviour.h"

#include "engine/log/Log.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/time/Time.h"

namespace Game
{
REGISTER_TYPE(FracturePieceBehaviour)

void FracturePieceBehaviour::Describe(Fields& fields)
{
    fields("mMaxSimulationDuration", mMaxSimulationDuration);
    fields("mDisappearanceDuration", mDisappearanceDuration);
    fields("mDisappearanceBehaviour", mDisappearanceBehaviour);
    fields("mPushForce", mPushForce);
    fields("mRandomAngularForce", mRandomAngularForce);
    fields("mFadeMaterialVariant", mFadeMaterialVariant);
}

void FracturePieceBehaviour::Initialize()
{
    mRenderer = GetComponent<MeshRenderer>();
    const Ref<Mesh> mesh = mRenderer ? mRenderer->GetMesh() : nullptr;
    // Without a mesh, mInitialized stays false: Break, Reset and OnStateChange then skip the
    // physics and rendering, and the next change of state tries again.
    if (!mesh)
        return Log::Error("FracturePieceBehaviour: Unable to locate mesh.");
    mCollider = GetComponent<MeshCollider>();
    if (!mCollider)
        mCollider = GetGameObject().AddComponent<MeshCollider>();
    mCollider->SetConvex(true);
    mCollider->SetMesh(mesh);
    mRigidbody = GetComponent<Rigidbody>();
    if (!mRigidbody)
        mRigidbody = GetGameObject().AddComponent<Rigidbody>();
    mRigidbody->SetMaxDepenetrationVelocity(2.01f);
    // Recorded before the first flight, so this is the pose that Undisturbed and Hidden go back
    // to.
    mInitialScale = GetTransform().LocalScale();
    mInitialRotation = GetTransform().LocalEulerAngles();
    mInitialPosition = GetTransform().LocalPosition();
    mInitialMaterials = mRenderer->SharedMaterials();
    mInitialized = true;
}

bool FracturePieceBehaviour::Raycast(const Ray& ray, RaycastHit& hit) const
{
    static constexpr float reach = 100;
    hit = {};
    return mState == State::Undisturbed && mInitialized && mCollider->Raycast(ray, hit, reach);
}

void FracturePieceBehaviour::Break(const Ray& ray)
{
    // The state must change before the impulses are given, because OnStateChange sets both
    // velocities to zero.
    SetState(State::BrokenSimulating);
    if (!mInitialized)
        return;
    if (mPushForce != 0)
        mRigidbody->AddForce(ray.direction * mPushForce, ForceMode::Impulse);
    if (mRandomAngularForce == 0)
        return;
    Random& random = Application::Current().GetRandom();
    const float x = random.Range(-1.0f, 1.0f), y = random.Range(-1.0f, 1.0f), z = random.Range(-1.0f, 1.0f);
    mRigidbody->AddTorque(Vector3(x, y, z) * mRandomAngularForce, ForceMode::Impulse);
}

void FracturePieceBehaviour::Reset()
{
    SetState(State::Undisturbed);
    if (!mInitialized)
        return;
    mRigidbody->SetMaxDepenetrationVelocity(0.01f);
    mRigidbody->SetInterpolated(true);
}

void FracturePieceBehaviour::SetState(enum State state)
{
    if (state == mState)
        return;
    // OnStateChange already sees the new mState, while mStateTime still belongs to the old one.
    // The start position is read afterwards, so for Undisturbed and Hidden it is the restored
    // place.
    OnStateChange(std::exchange(mState, state));
    mStateTime = 0;
    mStateStartPosition = GetTransform().Position();
}

void FracturePieceBehaviour::OnStateChange(enum State before)
{
    if (!mInitialized)
        Initialize();
    if (mInitialized)
    {
        mRenderer->SetEnabled(mState != State::Hidden);
        const bool isFlying = mState == State::BrokenSimulating;
        mRigidbody->SetDetectCollisions(isFlying);
        mRigidbody->SetUseGravity(isFlying);
        mRigidbody->SetVelocity({});
        mRigidbody->SetAngularVelocity({});
        GetTransform().SetLocalScale(mInitialScale);
        // The other broken states keep the position, so a piece rests and disappears where it came
        // down.
        if (mState == State::Undisturbed || mState == State::Hidden)
        {
            GetTransform().SetLocalPosition(mInitialPosition);
            GetTransform().SetLocalEulerAngles(mInitialRotation);
        }
        // Every state but a fading BrokenDisappearing switches the fade off, which puts the
        // initial materials back.
        SetFadeMode(mState == State::BrokenDisappearing && mDisappearanceBehaviour == DisappearanceBehaviour::Fade);
    }
    // A random rest of up to a second keeps pieces that stop together from vanishing together.
    if (mState == State::BrokenSleeping)
        mSleepDuration = Application::Current().GetRandom().Range(0.0f, 1.0f);
    // Raised only when the piece crosses between whole and broken: Undisturbed to Hidden sends
    // true, BrokenSimulating to BrokenSleeping sends nothing. None counts as not broken.
    if (const bool wasBroken = before > State::Undisturbed; wasBroken != IsBroken())
        BrokenStateChange(IsBroken());
}

void FracturePieceBehaviour::SetFadeMode(bool isOn)
{
    if (std::exchange(mMaterialFadeMode, isOn) == isOn)
        return;
    if (isOn && !mFadeMaterialVariant)
        return Log::Error("FracturePieceBehaviour: Fade behaviour require mFadeMaterialVariant to be assigned.");
    mRenderer->SetSharedMaterials(isOn ? Renderer::Materials{mFadeMaterialVariant} : mInitialMaterials);
    // Gives the new material full opacity at once, without waiting for the next Update.
    if (isOn)
        Disappear(0);
}

void FracturePieceBehaviour::Update()
{
    // Real time, so a changed time scale does not stretch the states.
    mStateTime += Time::UnscaledDeltaTime();
    switch (mState)
    {
    case State::BrokenSimulating:
        // The time limit catches pieces that keep rolling and never fall asleep.
        if (mStateTime >= mMaxSimulationDuration || mRigidbody->IsSleeping())
            SetState(State::BrokenSleeping);
        break;
    case State::BrokenSleeping:
        if (mStateTime >= mSleepDuration)
            SetState(State::BrokenDisappearing);
        break;
    case State::BrokenDisappearing:
        Disappear(mStateTime / mDisappearanceDuration);
        if (mStateTime >= mDisappearanceDuration)
            SetState(State::Hidden);
        break;
    default:
        break;
    }
}

void FracturePieceBehaviour::Disappear(float progress)
{
    // Squaring makes the end faster than the start: at half time done is 0.25, so a fading piece
    // has alpha 0.75 and a shrinking one has 0.775 of its scale.
    const float done = std::min(progress * progress, 1.0f);
    if (mDisappearanceBehaviour == DisappearanceBehaviour::Fade)
    {
        if (mFadeMaterialVariant)
            mRenderer->OwnMaterials().front()->color = {1, 1, 1, 1 - done};
        return;
    }
    static constexpr float endSize = 0.1f;
    GetTransform().SetLocalScale(mInitialScale * std::lerp(1.0f, endSize, done));
    // The piece sinks to one unit below its parent. From height 3 with the parent at 0, it is at 3
    // - 4 * 0.25 = 2 at half time.
    const float ground = GetTransform().Parent()->Position().y - 1;
    const Vector3& from = mStateStartPosition;
    GetTransform().SetPosition({from.x, std::lerp(from.y, ground, done), from.z});
}
} // namespace Game
