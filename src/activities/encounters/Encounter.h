#pragma once

#include "activities/encounters/EncounterActivities.h"
#include "activities/encounters/EncounterAnalytics.h"
#include "activities/encounters/EncounterStorage.h"

namespace Game::Encounters
{
// An event that can happen to the player: it begins somewhere, ends when they win or otherwise, and then cools down.
class IEncounter : public Object
{
public:
    using Action = std::function<void()>;

    virtual void Init(const Vector3& spawnPoint) = 0; // throws if nobody can be spawned; then it hasn't begun
    virtual bool CanOccure() const = 0;
    virtual float chanceWeight() const = 0;
    virtual float cooldown() const = 0; // in units of 0.864 seconds, like its config
    virtual bool IsActive() const = 0;
    virtual bool isCooldown() const = 0;
    virtual bool IsUnlocked() const = 0;
    virtual void AddActionOnDeactivate(Action action) = 0; // runs once, however the encounter ends
    virtual void DeInit() = 0;                             // ended by the game
    virtual void Compleate() = 0;                          // won by the player
};

// The rules that all encounters share.
class EncounterBase : public IEncounter
{
public:
    static constexpr std::int64_t k_ticksPerSecond = 8'640'000;

    void Init(const Vector3&) override { _isActive = true; }
    float cooldown() const override;
    bool IsActive() const override { return _isActive; }
    bool isCooldown() const override { return cooldown() > 0; }
    bool IsUnlocked() const override;
    void AddActionOnDeactivate(Action action) override { _deactivateActions.push_back(std::move(action)); }
    void DeInit() override;
    void DeActivate();
    void Compleate() override;
    void Unload(); // ends it without a cooldown

protected:
    virtual IEncounterStorage& model() const = 0;
    virtual float resetTimeSeconds() const = 0;
    virtual int neededStoryChapter() const = 0;

private:
    void End(std::string_view how);
    void SaveEndTime() const;

    std::vector<Action> _deactivateActions;
    bool _isActive = false;
};

class Encounter : public EncounterBase
{
public:
    Encounter(Ref<EncounterConfig> config, Ref<IEncounterStorage> storage)
        : _config(std::move(config)),
          _storage(std::move(storage))
    {
    }
    bool CanOccure() const override; // false until the tutorial is complete
    float chanceWeight() const override { return _config->chanceWeight(); }

protected:
    IEncounterStorage& model() const override { return *_storage; }
    float resetTimeSeconds() const override { return _config->resetTime(); }
    int neededStoryChapter() const override { return _config->requiaredStoryChapter(); }

private:
    Ref<EncounterConfig> _config;
    Ref<IEncounterStorage> _storage;
};

// Leaves the conditions and the cooldown to another encounter.
template <class Interface>
class EncounterAround : public Interface
{
public:
    bool CanOccure() const override { return _base->CanOccure(); }
    float chanceWeight() const override { return _base->chanceWeight(); }
    float cooldown() const override { return _base->cooldown(); }
    bool IsActive() const override { return _base->IsActive(); }
    bool isCooldown() const override { return _base->isCooldown(); }
    bool IsUnlocked() const override { return _base->IsUnlocked(); }
    void AddActionOnDeactivate(IEncounter::Action action) override { _base->AddActionOnDeactivate(std::move(action)); }

protected:
    explicit EncounterAround(std::shared_ptr<EncounterBase> base) : _base(std::move(base)) {}
    EncounterBase& Base() const { return *_base; }

private:
    std::shared_ptr<EncounterBase> _base;
};

using ActivityFactoryPtr = std::shared_ptr<ISceneActivityFactory>;
using AnalyticsPtr = std::shared_ptr<Analytics::IEncounterAnaliticsDataProvider>;

// Enemies that come close to the player.
class EnemyEncounter : public EncounterAround<IEncounter>
{
public:
    EnemyEncounter(std::shared_ptr<EncounterBase> base, ActivityFactoryPtr factory, AnalyticsPtr analytics)
        : EncounterAround(std::move(base)),
          sceneActivityFactory(std::move(factory)),
          analiticsDataProvider(std::move(analytics))
    {
    }
    void Init(const Vector3& spawnPoint) override;
    void DeInit() override;
    void Compleate() override;

private:
    void OnFarAway();

    ActivityFactoryPtr sceneActivityFactory;
    AnalyticsPtr analiticsDataProvider;
    std::shared_ptr<ISceneActivity> sceneActivity; // of the present run
};
} // namespace Game::Encounters
