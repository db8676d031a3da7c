#pragma once

#include "engine/scene/GameObject.h"

#include <deque>

// Pools and spawners for test scenes that compare ways to fill a world with plants.
namespace Test::ObjectPooling
{
NAMED_ENUM(
    PoolID, Grass, BlueFlower, RedFlower, WhiteFlower, BushOleander, BushFernGreen, BushFernRed, Monstera, Banana1,
    IvyPlantLine01, IvyPlantLine02, IvyPlantPart01, IvyPlantPart02, IvyPlantPart03, IvyPlantWall01, IvyPlantWall02,
    IvyPlantBlock)

struct ObjectPoolerSettings
{
    PoolID id = PoolID::Grass;
    Ref<GameObject> prefab;
    int initSize = 0;
    int currentSize = 0; // number of objects made so far
    void Describe(Fields& fields);
};

// Copies of one template. The copy that has been unused for longest is taken first.
class ObjectPooler
{
public:
    enum PoolID PoolID() const { return _settings.id; }
    const ObjectPoolerSettings& Settings() const { return _settings; }
    void Init(const Ref<Transform>& home);
    Ref<GameObject> Rent(const Vector3& position, const Quaternion& rotation, const Vector3& scale);
    void Return(const Ref<GameObject>& instance);
    Ref<GameObject> AddNewObjectToPool();
    void Describe(Fields& fields) { fields("_settings", _settings); }

private:
    ObjectPoolerSettings _settings;
    std::deque<Ref<GameObject>> _avaliableInstances;
    Ref<Transform> _home;
};

// The first instance stays for the whole run of the game.
class PoolManager : public Component
{
public:
    static Ref<PoolManager> Instance();
    bool TryGetPooler(PoolID id, ObjectPooler*& pooler);
    void Awake() override;
    void Describe(Fields& fields) override { fields("_poolers", _poolers); }

private:
    std::vector<ObjectPooler> _poolers;
    std::map<PoolID, ObjectPooler*> _poolersDict;
};
} // namespace Test::ObjectPooling

namespace TestSpawners
{
struct PositionData
{
    Vector3 Position{0, 0, 0};
    Quaternion Rotation{1, 0, 0, 0};
    Vector3 Scale{1, 1, 1};
    void Describe(Fields& fields);
};

// Fills a list of places from a pool while it is enabled.
class Spawner : public Component
{
public:
    std::vector<PositionData> Positions() const { return _positions; }
    const Ref<GameObject>& Prefab() const { return _prefab; }
    bool ShowsPoolID() const; // the id matters only for one spawn method

    // Tools for people who build a scene: they take the places from the children, or add children for the places.
    void CopyPositions();
    void AddPositions();
    void SpawnGOs();
    void DeleteGOs();

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    Ref<GameObject> _prefab;
    Test::ObjectPooling::PoolID _poolID{};
    std::vector<PositionData> _positions;
    std::vector<Ref<GameObject>> _rentObjects;
};
} // namespace TestSpawners
