#pragma once

#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"

class MeshCollider;

namespace Game
{
// A piece of something that breaks. When it breaks off, it falls, rests for a moment and vanishes.
class FracturePieceBehaviour : public Component
{
public:
    NAMED_ENUM_IN_CLASS(State, None, Undisturbed, BrokenSimulating, BrokenSleeping, BrokenDisappearing, Hidden)
    NAMED_ENUM_IN_CLASS(DisappearanceBehaviour, ScaleOut, Fade)

    enum State State() const { return mState; }
    void SetState(enum State state);
    bool IsBroken() const { return mState > State::Undisturbed; }

    virtual void Break(const Ray& ray);
    void Reset();                                                // makes it whole again, at its place
    virtual bool Raycast(const Ray& ray, RaycastHit& hit) const; // only while it is whole

    Event<bool> BrokenStateChange; // true: it broke

    void Update() override;
    void Describe(Fields& fields) override;

protected:
    float StateTime() const { return mStateTime; } // since the state began
    const Vector3& StateStartPosition() const { return mStateStartPosition; }

private:
    void Initialize();
    void OnStateChange(enum State before);
    void SetFadeMode(bool isOn);
    void Disappear(float progress);

    float mMaxSimulationDuration = 3; // seconds
    float mDisappearanceDuration = 4;
    DisappearanceBehaviour mDisappearanceBehaviour{};
    float mPushForce = 0;
    float mRandomAngularForce = 0;
    Ref<Material> mFadeMaterialVariant;

    bool mInitialized = false;
    Ref<MeshCollider> mCollider;
    Ref<Rigidbody> mRigidbody;
    Ref<MeshRenderer> mRenderer;
    Vector3 mInitialScale;
    Vector3 mInitialRotation;
    Vector3 mInitialPosition;
    Renderer::Materials mInitialMaterials;

    enum State mState = {};
    float mStateTime = 0;
    Vector3 mStateStartPosition;
    bool mMaterialFadeMode = false;
    float mSleepDuration = 0;
};
} // namespace Game
