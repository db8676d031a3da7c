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

// Finds a point nearby under the open sky. If a target is set, there must be a path from the point to it.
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
    float _leastDistance = 0; // from the middle, so that nobody appears right beside the player
    bool _pathValidation = true;
    Ref<GameObject> _pathValidationTraget;
    enum EnemyID _enemyID = {};
};

// The places of special encounters. Save files contain their indices, so add new ones at the end.
class SpecialEncounterSpawnPointProvider : public Component
{
public:
    struct Socket
    {
        Ref<ISpawnPointProvider> provider;
        int index = 0;
    };
    std::optional<Socket> TryGetSoket();                          // a random free one that has a valid point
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

// Sits on the border between two regions. A player who crosses it may meet somebody on the other side.
class EncounterPortal : public Component
{
public:
    void OnPlayerEnterZone();
    Ref<SpawnPointProvider> GetMostDistantSoket() const;

    void OnTriggerEnter(Collider&) override { OnPlayerEnterZone(); } // its layer only collides with the player
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<SpawnPointProvider> soketA, soketB;
};

// The points between which the encounter's boars walk.
class BoarWaypontsProvider : public Component
{
public:
    const std::vector<Ref<GameObject>>& WayPoints() const { return wayPoints; }
    void Describe(Fields& fields) override { fields("wayPoints", wayPoints); }

private:
    std::vector<Ref<GameObject>> wayPoints;
};
} // namespace Game::Encounters
