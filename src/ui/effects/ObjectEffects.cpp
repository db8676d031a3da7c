/*
 * Holds three independent components: one scrolls a texture, one faces the camera, and one plays a
 * particle effect and returns its object to the pool. None of them calls another.
 */
#include "core/ModelsSystem.h"
#include "core/pools/Cachepool.h"
#include "core/update/UpdateModels.h"
#include "engine/camera/Camera.h"
#include "engine/physics/Collider.h"
#include "engine/render/ParticleSystem.h"
#include "engine/time/Time.h"

// Small effects for single objects.
namespace Game
{
// Makes the texture of a surface flow.
class AnimatedUVs : public Component
{
public:
    void Awake() override { _rend = GetComponent<Renderer>(); }
    void Update() override
    {
        // Scaled by frame time, so the speed is in units per second: 0.5 gives an offset of 1
        // after 2 s at any frame rate.
        _offset += Vector2(_speedx, _speedY) * Time::DeltaTime();
        for (const Ref<Material>& material : _rend->OwnMaterials())
            if (material)
                material->values.SetVector("_MainTex", {_offset, 0, 0});
    }
    void Describe(Fields& fields) override
    {
        fields("speedY", _speedY);
        fields("speedx", _speedx);
    }

private:
    float _speedY = 0.5f, _speedx = 0;
    Vector2 _offset{0, 0};
    Ref<Renderer> _rend;
};
REGISTER_TYPE(AnimatedUVs)

// Turns its object towards the camera.
class BillBoard : public Component
{
public:
    void Update() override
    {
        if (const Ref<Camera> camera = Camera::Main())
            GetTransform().SetRotation(camera->GetTransform().Rotation());
    }
};
REGISTER_TYPE(BillBoard)

// Plays a pooled effect, and sends it back to its pool after a while.
class PooledEffect : public Component
{
public:
    void OnEnable() override
    {
        // A pooled object may be used again, so each enabling starts the effect and the wait from
        // the beginning.
        _myParticleSystem->Restart();
        StartRoutine(ReturnLater());
    }
    // Without this, an object disabled early could be returned by its old timer, in the midst of
    // its next use.
    void OnDisable() override { StopAllRoutines(); }
    void Describe(Fields& fields) override
    {
        fields("myParticleSystem", _myParticleSystem);
        fields("lifeTime", _lifeTime);
    }

private:
    Routine ReturnLater()
    {
        co_await Seconds(_lifeTime);
        Core::Pools::Cachepool::Instance()->ReturnObjectToPool(GetGameObject());
    }

    Ref<ParticleSystem> _myParticleSystem;
    float _lifeTime = 5; // seconds
};
REGISTER_TYPE(PooledEffect)
} // namespace Game
