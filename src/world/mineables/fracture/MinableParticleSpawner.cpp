/*
 * Spawns particle effects on a mined object in answer to its Hit and Depleted events. A hit spawns
 * one by chance, depletion whenever a prefab is set, and both go through Spawn, which also
 * arranges the removal.
 */
#include "engine/render/ParticleSystem.h"
#include "engine/scene/Template.h"
#include "world/mineables/MinebleFractureObject.h"

namespace Game
{
// Lets chips fly when a resource is hit, and more when it is used up.
class MinableParticleSpawner : public Component
{
public:
    void OnEnable() override
    {
        // An object assigned in the fields wins; otherwise it must be on the same GameObject.
        if (!mMinebleObject)
            mMinebleObject = GetComponent<MinebleFractureObject>();
        Listen(mMinebleObject->Hit, &MinableParticleSpawner::OnHit);
        Listen(mMinebleObject->Depleted, &MinableParticleSpawner::OnDepleted);
    }
    void Describe(Fields& fields) override
    {
        fields("mOnHitPrefab", mOnHitPrefab);
        fields("mOnHitLocalPosition", mOnHitLocalPosition);
        fields("mOnHitChance", mOnHitChance);
        fields("mOnDepletionPrefab", mOnDepletionPrefab);
        fields("mOnDepletedLocalPosition", mOnDepletedLocalPosition);
        fields("mMinebleObject", mMinebleObject);
    }

private:
    void OnHit(const RaycastHit&, const Ray&)
    {
        // The roll lies between 0 and 100, so a chance of 25 lets about one hit in four spawn
        // chips, and 100 lets every hit do so.
        if (mOnHitPrefab && mOnHitChance >= Application::Current().GetRandom().Range(0.0f, 100.0f))
            Spawn(mOnHitPrefab, mOnHitLocalPosition);
    }
    void OnDepleted(const RaycastHit&, const Ray&)
    {
        if (mOnDepletionPrefab)
            Spawn(mOnDepletionPrefab, mOnDepletedLocalPosition);
    }
    void Spawn(const Ref<ParticleSystem>& prefab, const Vector3& position) const
    {
        ParticleSystem& particles = Instantiate(prefab, mMinebleObject->GetTransform());
        particles.GetTransform().SetLocalPosition(position);
        // A particle emitted at the very end still lives its full lifetime: with a duration of 2
        // and a lifetime of 1.5, removal comes after 3.5 seconds.
        Destroy(particles.GetGameObject(), particles.duration + particles.lifetime);
    }

    Ref<ParticleSystem> mOnHitPrefab;
    Vector3 mOnHitLocalPosition;
    float mOnHitChance = 0; // percent
    Ref<ParticleSystem> mOnDepletionPrefab;
    Vector3 mOnDepletedLocalPosition;
    Ref<MinebleFractureObject> mMinebleObject;
};
REGISTER_TYPE(MinableParticleSpawner)
} // namespace Game
