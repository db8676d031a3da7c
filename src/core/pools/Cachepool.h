#pragma once

#include "engine/scene/GameObject.h"
#include "engine/scene/SceneEvent.h"

// Pools of ready-made objects that are needed often and for a short time: creatures, effects.
namespace Core::Pools
{
// A component of every pooled copy.
class PoolObject : public Component
{
public:
    std::string poolName;
    bool isPooled = false; // resting in its pool
};

struct PoolInfo
{
    std::string poolName;
    Ref<GameObject> prefab;
    int poolSize = 0;       // copies made at the start
    bool fixedSize = false; // never has more copies; a destroyed one is replaced
    void Describe(Fields& fields);
};

// The scene's pools, by name. The copy that came back last goes out first.
class Cachepool : public Component
{
public:
    static Ref<Cachepool> Instance(); // none until it has started

    void Start() override;
    void Describe(Fields& fields) override;

    // Returns an active copy at this place in the world. None if the pool is unknown, or of fixed size and empty.
    Ref<GameObject> GetObjectFromPool(
        std::string_view poolName, const Vector3& position, const Quaternion& rotation, Ref<Transform> parent);
    void ReturnObjectToPool(GameObject& object);
    // All copies that the pool has made so far; 0 for an unknown one.
    int PoolSize(std::string_view poolName) const;

private:
    struct Pool
    {
        PoolInfo info;
        std::vector<Ref<GameObject>> available;
        std::vector<Ref<GameObject>> copies; // all, for a pool of fixed size
    };
    void CheckForDuplicatePoolNames() const;
    GameObject& NewObjectInstance(Pool& pool);
    static void AddObjectToPool(Pool& pool, GameObject& object);

    std::vector<PoolInfo> _poolInfo;
    std::map<std::string, Pool, std::less<>> _pools;
};

// A part of a pooled object that must be reset each time the object is used again.
class IResettable
{
public:
    virtual ~IResettable() = default;
    virtual void ResetObject() = 0;
};

// Resets all resettable parts of its object and children each time it is enabled.
class ObjectResetter : public Component
{
public:
    void Awake() override;
    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    std::vector<Ref<IResettable>> _resettables;
    SceneEvent _onReset;
};
} // namespace Core::Pools
