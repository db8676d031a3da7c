/*
 * Holds the kraken's persistent state apart from its settings: Data carries the flags and health
 * numbers, while KrakenConfig supplies the starting values and thresholds. Callers change the
 * state through the Set methods, and others can follow it through the events. A second class holds
 * the settings of the cutscene: its trigger layers, its scene and its storage.
 */
#pragma once

#include "creatures/kraken/KrakenConfig.h"
#include "engine/physics/Layers.h"
#include "persistence/DataBase.h"

class GameEvent;

namespace Core::Storage
{
class StorageModel;
}

namespace Game::Models
{
// The kraken that appears once. After a restart it is there again, with the health that it had.
class FirstKrakenModel : public Component
{
public:
    // The flags differ after a kill: Active is false again, while WasInited stays true until
    // ResetData.
    class Data : public Core::Storage::DataBase
    {
    public:
        bool Active = false;    // woken and not killed
        bool WasInited = false; // woken at least once
        float Health = 0;
        float MaxHealth = 0;
        void Describe(Fields& fields) override;
    };
    using KrakenConfig = AI::Behaviours::Kraken::KrakenConfig;

    const std::shared_ptr<Data>& FirstKrakenData() const { return _data; }
    bool Active() const { return _data->Active; }
    bool WasInited() const { return _data->WasInited; }
    float Health() const { return _data->Health; }
    float MaxHealth() const { return _data->MaxHealth; }
    const Ref<KrakenConfig>& Config() const { return _krakenConfig; }
    void SetConfig(const Ref<KrakenConfig>& config) { _krakenConfig = config; }
    // This and the two getters below read through _krakenConfig, so a config must be set before
    // they are called, and thus before SetKrakenActive when FirstKrakenController is listening.
    float HealthOnStart() const { return _krakenConfig->HealthOnStart(); }
    bool RunAway() const { return _krakenConfig->RunAway(); }
    float HealthToRunAway() const { return _krakenConfig->HealthToRunAway(); }

    void SetKrakenActive();
    void SetKrakenKilled();
    // Only announces the spawn; nothing is written to the data.
    void SetKrakenSpawned() { OnKrakenSpawned(); }
    void SetKrakenHealth(float health);
    void SetKrakenMaxHealth(float health);
    void ResetData();

    Event<> OnKrakenPreActivate;
    Event<> OnKrakenActivate;
    Event<> OnKrakenWasKilled;
    Event<> OnKrakenSpawned;
    // Carries the new health, which is already stored when the listeners run.
    Event<float> OnKrakenHealthChanged;

    void Describe(Fields& fields) override;

private:
    Ref<KrakenConfig> _krakenConfig;
    std::shared_ptr<Data> _data = Share<Data>();
};

// The cutscene that shows the kraken for the first time.
class CutsceneKrakenModel : public Component
{
public:
    LayerMask ActivatorLayer() const { return _activatorLayer; } // layers that start the cutscene
    const std::string& SceneName() const { return _sceneName; }
    Ref<Core::Storage::StorageModel> StorageModel() const { return _storageModel; }
    void SetShown(bool isShown);
    Event<> OnCutsceneEnded;

    void Describe(Fields& fields) override;

private:
    LayerMask _activatorLayer;
    std::string _sceneName;
    Ref<GameEvent> _gameEventSceneShown;
    Ref<Core::Storage::StorageModel> _storageModel;
};
} // namespace Game::Models
