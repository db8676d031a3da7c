/*
 * Finds places where encounters can appear. A SpawnPointProvider tries random positions around
 * itself until one is on the navigation mesh, far enough from the middle, under the open sky and,
 * if required, connected to a target. SpecialEncounterSpawnPointProvider chooses among several
 * such places and keeps track of the taken ones. EncounterPortal reports a crossing player
 * together with the socket farther from them.
 */
#include "activities/encounters/SpawnPoints.h"

#include "activities/encounters/EncounterEnemies.h"
#include "activities/encounters/EncounterEvents.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "creatures/spawning/SpawnPlace.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/navigation/Navigation.h"

namespace Game::Encounters
{
REGISTER_TYPE(SpawnPointProvider)
REGISTER_TYPE(SpecialEncounterSpawnPointProvider)
REGISTER_TYPE(EncounterPortal)
REGISTER_TYPE(BoarWaypontsProvider)

std::optional<Vector3> SpawnPointProvider::TryGetValidSpawnPoint()
{
    const std::optional<Vector3> point = RandomPoint(GetTransform().Position(), _radius);
    if (!point)
        Log::Error("Can't find spawn point");
    return point;
}

std::optional<Vector3> SpawnPointProvider::RandomPoint(const Vector3& center, float range)
{
    for (int i = 0; i < k_randomPointAttemptsCount; ++i)
    {
        // The offset is also vertical, so the wanted position may be in the air or under the
        // ground. SamplePosition brings it to the navigation mesh.
        const Vector3 wanted = center + Application::Current().GetRandom().InsideUnitSphere() * range;
        const std::optional<Vector3> point = Navigation::Current().SamplePosition(wanted, _radius * 1.2f);
        // The missing point is tested first, since the other checks read it. The path check comes
        // last, after the simpler ones have thrown out what they can.
        if (!point || Math::Distance(*point, center) < _leastDistance || !IsUnderOpenSky(*point))
            continue;
        if (CanWalkToTarget(*point))
            return point;
        Log::Info("Partial path");
    }
    return {};
}

bool SpawnPointProvider::CanWalkToTarget(const Vector3& from) const
{
    if (!_pathValidation || !_pathValidationTraget)
        return true;
    NavMeshPath path;
    // A path may be found that ends short of the target, so success alone isn't enough and the
    // status must be Complete.
    return Navigation::Current().CalculatePath(from, _pathValidationTraget->GetTransform().Position(), path) &&
           path.status == NavMeshPath::Status::Complete;
}

void SpawnPointProvider::TestSpawn()
{
    if (const std::optional<Vector3> point = RandomPoint(GetTransform().Position(), _radius))
        EnemyFactory::GetEnemy(*point, GetTransform(), EnemyConfig(_enemyID), true, {})->Init();
    else
        Log::Error("Can`t get position");
}

void SpawnPointProvider::Describe(Fields& fields)
{
    fields("_radius", _radius);
    fields("_leastDistance", _leastDistance);
    fields("_pathValidation", _pathValidation);
    fields("_pathValidationTraget", _pathValidationTraget);
    fields("_enemyID", _enemyID);
}

void SpawnPointProvider::Methods(MethodList& list)
{
    Component::Methods(list);
    list("TestSpawn", &SpawnPointProvider::TestSpawn);
}

void SpecialEncounterSpawnPointProvider::Awake()
{
    // Filled once, on Awake. Before that Count is 0 and a lookup by index finds nothing.
    sokets = GetGameObject().GetComponentsInChildren<ISpawnPointProvider>(true);
}

std::vector<Ref<ISpawnPointProvider>> SpecialEncounterSpawnPointProvider::GetFreeSokets() const
{
    std::vector<Ref<ISpawnPointProvider>> free;
    std::ranges::copy_if(
        sokets, std::back_inserter(free),
        [this](const Ref<ISpawnPointProvider>& socket) { return std::ranges::count(busy, socket) == 0; });
    return free;
}

// Doesn't mark the socket as taken; the caller does that with SetBusy. The tested point isn't
// returned either, so the caller has to ask the provider for one again.
std::optional<SpecialEncounterSpawnPointProvider::Socket> SpecialEncounterSpawnPointProvider::TryGetSoket()
{
    std::vector<Ref<ISpawnPointProvider>> free = GetFreeSokets();
    // With 5 free sockets the sizes at the checks are 5, 4, 3 and 2, so at most three are tried.
    // An empty result can come while untried ones remain.
    for (std::size_t i = 0; i < free.size(); ++i) // free shrinks, so this tries half of them
    {
        const int chosen = Application::Current().GetRandom().Range(0, static_cast<int>(free.size()));
        const Ref<ISpawnPointProvider> socket = free[static_cast<std::size_t>(chosen)];
        // The index is that in the full list, not in the shrinking one, because it has to mean the
        // same place later.
        if (socket->TryGetValidSpawnPoint())
            return Socket{socket, static_cast<int>(std::ranges::find(sokets, socket) - sokets.begin())};
        free.erase(free.begin() + chosen);
    }
    return {};
}

Ref<ISpawnPointProvider> SpecialEncounterSpawnPointProvider::TryGetSoketByIndex(int index) const
{
    // A saved index may not fit the present list, so it is checked before use.
    if (index < 0 || index >= Count())
        return {};
    const Ref<ISpawnPointProvider>& socket = sokets[static_cast<std::size_t>(index)];
    return std::ranges::count(busy, socket) > 0 ? nullptr : socket;
}

void SpecialEncounterSpawnPointProvider::UnSetBusy(const Ref<ISpawnPointProvider>& provider)
{
    // Removes one entry. SetBusy doesn't look for duplicates, so a provider that was set twice
    // must also be freed twice.
    if (const auto found = std::ranges::find(busy, provider); found != busy.end())
        busy.erase(found);
}

Ref<SpawnPointProvider> EncounterPortal::GetMostDistantSoket() const
{
    const Vector3 player = Core::Model<Sundrift::PlayerEventHandler>()->GetTransform().Position();
    const auto distance = [&](const Ref<SpawnPointProvider>& socket)
    { return Math::SqrMagnitude(socket->GetTransform().Position() - player); };
    // Squared distances compare the same way as real ones and need no root. If both are equal,
    // soketB is chosen.
    return distance(soketA) > distance(soketB) ? soketA : soketB;
}

void EncounterPortal::OnPlayerEnterZone()
{
    // GetMostDistantSoket uses the player without a check, so it may be called only when there is
    // one.
    if (Core::Model<Sundrift::PlayerEventHandler>())
        EncounterEvents::Instance()->PlayerEnterZone(GetMostDistantSoket());
}

void EncounterPortal::Describe(Fields& fields)
{
    fields("soketA", soketA);
    fields("soketB", soketB);
}

void EncounterPortal::Methods(MethodList& list)
{
    Component::Methods(list);
    list("OnPlayerEnterZone", &EncounterPortal::OnPlayerEnterZone);
}
} // namespace Game::Encounters
