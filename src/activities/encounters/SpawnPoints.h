#pragma once

#include "core/ids/Ids.h"
#include "engine/scene/Component.h"

namespace Game::Encounters
{
class ISpawnPointProvider
{
public:
    virtual ~ISpawnPointProvider() = default;
    virtual std::optional<Vector3> TryGetValidSpawnPoint() = 0;
};

// Finds a place under the open sky near its own, from which one can walk to the target if it has one.
class SpawnPointProvider : public Component, public ISpawnPointProvider
{
public:
    std::optional<Vector3> TryGetValidSpawnPoint() override;
    float Radius() const { return _radius; }
    bool PathValidation() const { return _pathValidation; }
    void TestSpawn(); // for designers

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    std::optional<Vector3> RandomPoint(const Vector3& center, float range);
    bool CanWalkToTarget(const Vector3& from) const;

    static constexpr int k_randomPointAttemptsCount = 30;
    float _radius = 5;
    float _leastDistance = 0; // nearer to the middle nobody comes out of nothing
    bool _pathValidation = true;
    Ref<GameObject> _pathValidationTraget;
    enum EnemyID _enemyID = {};
};

// The places where special encounters stand. Saves hold their numbers, so new ones go last.
class SpecialEncounterSpawnPointProvider : public Component
{
public:
    struct Socket
    {
        Ref<ISpawnPointProvider> provider;
        int index = 0;
    };
    std::optional<Socket> TryGetSoket();                          // a free one at random that has a point
    Ref<ISpawnPointProvider> TryGetSoketByIndex(int index) const; // none if it is taken
    std::vector<Ref<ISpawnPointProvider>> GetFreeSokets() const;
    void SetBusy(const Ref<ISpawnPointProvider>& provider) { busy.push_back(provider); }
    void UnSetBusy(const Ref<ISpawnPointProvider>& provider);
    int Count() const { return static_cast<int>(sokets.size()); }

    void Awake() override;

private:
    std::vector<Ref<ISpawnPointProvider>> sokets;
    std::vector<Ref<ISpawnPointProvider>> busy;
};

// Stands where one region passes into the next. Who passes may meet somebody on the other side.
class EncounterPortal : public Component
{
public:
    void OnPlayerEnterZone();
    Ref<SpawnPointProvider> GetMostDistantSoket() const;

    void OnTriggerEnter(Collider&) override { OnPlayerEnterZone(); } // its layer meets the player alone
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<SpawnPointProvider> soketA, soketB;
};

// Between what the walking boars walk.
class BoarWaypontsProvider : public Component
{
public:
    const std::vector<Ref<GameObject>>& WayPoints() const { return wayPoints; }
    void Describe(Fields& fields) override { fields("wayPoints", wayPoints); }

private:
    std::vector<Ref<GameObject>> wayPoints;
};
} // namespace Game::Encounters
