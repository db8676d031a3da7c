/*
 * Holds two separate parts for creatures: a respawning spawner that sets up each new creature, and
 * a counter that turns a spawner off once enough of its creatures have died. The counter learns of
 * a spawn through OnSpawned, hooks the health of the living creatures found under the spawner and
 * adds their deaths to a saved record. It compares the limit in OnEnable alone, so reaching it
 * leaves a running spawner as it is.
 */
#include "core/IHealth.h"
#include "creatures/spawning/SpawnedCreature.h"
#include "creatures/spawning/SpawnPlace.h"
#include "world/spawners/RespawningSpawner.h"

namespace Game
{
// Keeps a creature at its post: some time after its death a new one appears.
class WorldEnemyObjectSpawner : public RespawningSpawner
{
public:
    class Data : public RespawningSpawner::Data
    {
    };
    void Describe(Fields& fields) override
    {
        RespawningSpawner::Describe(fields);
        fields("_data", _data);
        fields("_targetBase", _targetBase);
        fields("_comesUnseen", _comesUnseen);
    }

private:
    std::shared_ptr<RespawningSpawner::Data> Record() const override { return _data; }
    // With _comesUnseen off, the sight test is skipped and the creature may appear in full view.
    bool IsSeen() const override { return _comesUnseen && IsSeenToCome(GetTransform().Position()); }
    WorldObjectModel& CreateInstance() override
    {
        WorldObjectModel& instance = RespawningSpawner::CreateInstance();
        // The target base is set before the creature is switched on, so that it is already there
        // when the creature becomes active.
        SetTargetBase(instance.GetGameObject(), _targetBase);
        instance.GetGameObject().SetActive(true);
        return instance;
    }

    std::shared_ptr<Data> _data = Share<Data>();
    Ref<Transform> _targetBase;
    bool _comesUnseen = false;
};
REGISTER_TYPE(WorldEnemyObjectSpawner)
REGISTER_TYPE_AS("WorldEnemyObjectSpawner.Data", WorldEnemyObjectSpawner::Data)

// Switches a spawner of creatures off for good after a number of deaths, from the next load of the scene on.
class LimitedLifesSpawner : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        int _deathCount = 0;
        void Describe(Fields& fields) override
        {
            DataBase::Describe(fields);
            fields("_deathCount", _deathCount);
        }
    };

    void OnEnable() override
    {
        if (const auto spawner = _spawner ? _spawner->GetComponent<ISpawner>() : nullptr)
            Listen(spawner->OnSpawned, &LimitedLifesSpawner::RegisterSpawnedEntity);
        Core::Storage::LoadRecord(_data);
        // With the default limit of 1, the first death is saved as 1, and the spawner goes off
        // when this next runs.
        if (_data->_deathCount >= maxDeathCount && _spawner)
            _spawner->SetActive(false);
    }
    void RegisterSpawnedEntity()
    {
        // Each spawn runs this again and meets the earlier creatures too. The search in _living
        // keeps them from being hooked twice.
        for (const Ref<IHealth>& health : _spawner->GetComponentsInChildren<IHealth>())
            if (!health->IsDead() && std::ranges::find(_living, health) == _living.end())
            {
                health->OnDeath.Add(this, &LimitedLifesSpawner::OnDeath);
                _living.push_back(health);
            }
    }
    void Describe(Fields& fields) override
    {
        fields("_data", _data);
        fields("maxDeathCount", maxDeathCount);
        fields("_spawner", _spawner);
    }

private:
    void OnDeath()
    {
        // The event doesn't say who died, so the whole list is checked. If two are dead by then,
        // one pass counts both, and leaving the list keeps them from being counted again.
        std::erase_if(
            _living,
            [this](const Ref<IHealth>& health)
            {
                if (health && !health->IsDead())
                    return false;
                // An entry whose creature no longer exists is dropped without counting as a death.
                if (health)
                {
                    health->OnDeath.Remove(this, &LimitedLifesSpawner::OnDeath);
                    _data->WriteData([this] { ++_data->_deathCount; });
                }
                return true;
            });
    }

    std::shared_ptr<Data> _data = Share<Data>();
    int maxDeathCount = 1;
    Ref<GameObject> _spawner;
    std::vector<Ref<IHealth>> _living; // the creatures whose death will count
};
REGISTER_TYPE(LimitedLifesSpawner)
REGISTER_TYPE_AS("LimitedLifesSpawner.Data", LimitedLifesSpawner::Data)
} // namespace Game
