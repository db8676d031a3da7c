#pragma once

#include "core/player/HubValues.h"
#include "engine/render/ParticleSystem.h"

// Simple pools for the traces of weapons: cases, sparks, marks. Creatures and effects use Core::Pools::Cachepool.
namespace Sundrift
{
// A component of a copy that is told when the copy is taken, put back or thrown away.
class PoolableObject : public Component
{
public:
    virtual void OnSpawn() {}
    virtual void OnDespawn() {}
    virtual void OnPoolableDestroy() {}
};

// Copies of one template, all made at the start.
class Pool
{
public:
    const std::string& PoolName() const { return m_PoolName; }
    Ref<GameObject> Prefab() const { return m_Prefab; }
    int Amount() const { return m_Amount; }
    const std::vector<Ref<GameObject>>& PooledObjects() const { return m_PooledObjects; }

    void Spawn(const Vector3& position, const Quaternion& rotation);
    // Takes out a copy for each position, up to the size of the pool.
    void SpawnAll(std::span<const Vector3> positions, std::span<const Quaternion> rotations);
    void Despawn(); // puts back one copy that is in use
    void DespawnSpecificObject(const Ref<GameObject>& object);
    void DespawnAll();
    void DestroyObjects(bool activeOnes);
    void DestroyAll();

    void Fill(Ref<Transform> parent);
    void Describe(Fields& fields);

private:
    Ref<GameObject> Find(bool active) const;

    std::string m_PoolName;
    Ref<GameObject> m_Prefab;
    int m_Amount = 0;
    std::vector<Ref<GameObject>> m_PooledObjects;
};

// Fills the pools that designers have set up, and finds them by name.
class PoolManager : public Component
{
public:
    void Awake() override;
    void Describe(Fields& fields) override { fields("_pools", _pools); }
    // None, and an error in the log, if there is no pool of this name.
    Pool* GetPool(std::string_view name);

private:
    std::vector<Pool> _pools;
};

// An object that is used for a short while and reports when it is free again.
class PooledObject : public Component
{
public:
    Message<Ref<PooledObject>> Released;

    void Start() override;
    virtual void OnUse(const Vector3& position, const Quaternion& rotation, Ref<Transform> parent);
    virtual void OnRelease();
    void Describe(Fields& fields) override;

private:
    Routine ReleaseLater();

    bool m_ReleaseOnTimer = true;
    float m_ReleaseTimer = 2;
    std::vector<Ref<ParticleSystem>> m_ToResetParticles;
};
} // namespace Sundrift
