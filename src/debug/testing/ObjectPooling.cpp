/*
 * Keeps pools of ready-made objects and lets spawners borrow from them. PoolManager builds its
 * poolers in Awake() and finds them by id, and a Spawner rents one object for each recorded place
 * when enabled and returns them when disabled. Pooled objects are inactive while they wait in the
 * queue.
 */
#include "debug/testing/ObjectPooling.h"

#include "core/EditorGameSettings.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"

namespace Test::ObjectPooling
{
REGISTER_TYPE_AS("Test.PoolManager", PoolManager)

void ObjectPoolerSettings::Describe(Fields& fields)
{
    fields("id", id);
    fields("prefab", prefab);
    fields("initSize", initSize);
}

void ObjectPooler::Init(const Ref<Transform>& home)
{
    _home = home;
    for (int i = 0; i < _settings.initSize; ++i)
        AddNewObjectToPool();
}

// A new object enters the queue through Return(), which also deactivates it. currentSize counts
// every object made, whether it is rented or waiting.
Ref<GameObject> ObjectPooler::AddNewObjectToPool()
{
    GameObject& instance = Instantiate(_settings.prefab, _home);
    Return(instance);
    ++_settings.currentSize;
    return instance;
}

Ref<GameObject> ObjectPooler::Rent(const Vector3& position, const Quaternion& rotation, const Vector3& scale)
{
    // An empty pool grows by one object, so initSize is a starting size and not a limit.
    if (_avaliableInstances.empty())
        AddNewObjectToPool();
    const Ref<GameObject> instance = _avaliableInstances.front();
    _avaliableInstances.pop_front();
    // The object is placed before it is activated, so it doesn't appear for a moment where it was
    // last used.
    instance->GetTransform().SetPositionAndRotation(position, rotation);
    instance->GetTransform().SetLocalScale(scale);
    instance->SetActive(true);
    return instance;
}

void ObjectPooler::Return(const Ref<GameObject>& instance)
{
    if (!instance)
        return;
    instance->SetActive(false);
    // Return an object once per rental: a second call would queue it twice, and two renters could
    // then hold the same object.
    _avaliableInstances.push_back(instance);
}

namespace
{
Ref<PoolManager>& First()
{
    static Ref<PoolManager> first;
    return first;
}
} // namespace

Ref<PoolManager> PoolManager::Instance()
{
    return First();
}

void PoolManager::Awake()
{
    if (First())
        Destroy(*this);
    else
    {
        First() = *this;
        SceneManager::Current().KeepOverLoads(GetGameObject());
    }
    for (ObjectPooler& pooler : _poolers)
    {
        // The map points into _poolers, so that container must not change afterwards. If two
        // poolers share an id, the later one is found.
        _poolersDict[pooler.PoolID()] = &pooler;
        pooler.Init(GetTransform());
    }
}

bool PoolManager::TryGetPooler(PoolID id, ObjectPooler*& pooler)
{
    const auto found = _poolersDict.find(id);
    // On a miss the output is set to null, so callers never keep an old pointer.
    pooler = found == _poolersDict.end() ? nullptr : found->second;
    return pooler;
}
} // namespace Test::ObjectPooling

namespace TestSpawners
{
using Test::ObjectPooling::ObjectPooler;
using Test::ObjectPooling::PoolManager;

REGISTER_TYPE_AS("TestSpawners.Spawner", Spawner)

void PositionData::Describe(Fields& fields)
{
    fields("Position", Position);
    fields("Rotation", Rotation);
    fields("Scale", Scale);
}

bool Spawner::ShowsPoolID() const
{
    return EditorGameSettings::Instance()->SpawnMethod() == SpawnMethod::FromPool;
}

void Spawner::OnEnable()
{
    ObjectPooler* pooler = nullptr;
    // Without a manager or a pooler for this id, nothing is spawned.
    if (const Ref<PoolManager> pools = PoolManager::Instance(); pools && pools->TryGetPooler(_poolID, pooler))
        for (const PositionData& place : _positions)
            _rentObjects.push_back(pooler->Rent(place.Position, place.Rotation, place.Scale));
}

void Spawner::OnDisable()
{
    ObjectPooler* pooler = nullptr;
    if (const Ref<PoolManager> pools = PoolManager::Instance(); !pools || !pools->TryGetPooler(_poolID, pooler))
        return;
    // The list is emptied as it is handed over, so the next OnEnable() starts from none and no
    // object is returned twice.
    for (const Ref<GameObject>& rented : std::exchange(_rentObjects, {}))
        pooler->Return(rented);
}

void Spawner::CopyPositions()
{
    // Without this, copying again would record each child a second time, as AddPositions() only
    // appends.
    _positions.clear();
    AddPositions();
}

void Spawner::AddPositions()
{
    for (int i = 0; i < GetTransform().ChildCount(); ++i)
    {
        const Ref<Transform> child = GetTransform().Child(i);
        _positions.push_back({child->Position(), child->Rotation(), child->LocalScale()});
    }
}

void Spawner::SpawnGOs()
{
    for (const PositionData& place : _positions)
        Instantiate(_prefab, place.Position, place.Rotation, GetTransform()).GetTransform().SetLocalScale(place.Scale);
}

void Spawner::DeleteGOs()
{
    // The children must be destroyed at once, because the loop ends only when the count falls to
    // zero. With no recorded places nothing is deleted, so children that were never copied are
    // kept.
    while (!_positions.empty() && GetTransform().ChildCount() > 0)
        DestroyNow(GetTransform().Child(0)->GetGameObject());
}

void Spawner::Describe(Fields& fields)
{
    fields("_prefab", _prefab);
    fields("_poolID", _poolID);
    fields("_positions", _positions);
}
} // namespace TestSpawners
