#pragma once

#include "engine/object/Event.h"
#include "items/world/CoinObject.h"

namespace Game::Models
{
// Objects that are thrown out, collected and used again. Those in use belong to the present scene, and are destroyed
// with it; the others stay in the pool.
class CoinProvider
{
public:
    CoinProvider(const char* poolName, const char* environmentName)
        : _poolName(poolName),
          _environmentName(environmentName)
    {
    }
    CoinObject& Get(const Ref<CoinObject>& prefab);
    void Return(CoinObject& object, const Ref<Transform>& owner);

private:
    const char* _poolName;
    const char* _environmentName;
    Ref<GameObject> _pool;
    Ref<GameObject> _environment;
    std::vector<Ref<CoinObject>> _resting;
};

// Scatters valuable things on the ground, and makes them fly to the player who comes near.
class CollectablesModel : public Component
{
public:
    void Update() override;
    void Describe(Fields& fields) override;

protected:
    CollectablesModel(const char* poolName, const char* environmentName) : _provider(poolName, environmentName) {}
    void Spawn(int count, const Vector3& from, float randomizePosition, std::string_view fromName);
    virtual void Collect(const CoinObject& object) = 0;
    virtual void OnCountChanged(int /*count*/) {} // of the things that aren't collected yet
    void PlaySound() const;

private:
    Ref<Transform> Player();

    Ref<CoinObject> _prefab;
    float PickSqrDistance = 4; // on the ground; heights don't matter
    Ref<Transform> _player;
    CoinProvider _provider;
    std::vector<Ref<CoinObject>> _active;
};

class CoinObjectsModel : public CollectablesModel
{
public:
    CoinObjectsModel() : CollectablesModel("Coin Pool", "Coins") {}
    // The things fly out from the second position. The name tells what has dropped them.
    void SpawnAtPosition(
        int count, const Vector3& position, const Vector3& animateSpawnFromPosition, float randomizePosition,
        std::string_view fromName);

    Event<const std::string&> OnCollectCoin; // the source of the coin

private:
    void Collect(const CoinObject& coin) override;
    void OnCountChanged(int count) override;
};

class BlueprintObjectsModel : public CollectablesModel
{
public:
    BlueprintObjectsModel() : CollectablesModel("Blueprint Pool", "Bleuprints") {}
    void SpawnAtPosition(
        int count, const Vector3& position, const Vector3& animateSpawnFromPosition, float randomizePosition);
    int CountToDrop() const { return _countToDrop; } // number that a creature drops

    void Describe(Fields& fields) override;

private:
    void Collect(const CoinObject& blueprint) override;

    int _adjustValue = 1; // blueprints that one object is worth
    int _countToDrop = 1;
};
} // namespace Game::Models
