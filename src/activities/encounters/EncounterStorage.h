#pragma once

#include "core/ids/Ids.h"
#include "engine/scene/Asset.h"
#include "persistence/InitableModel.h"

namespace Game::Encounters
{
// The saved state of an encounter: when it last ended, and how often the player won it.
class IEncounterStorage
{
public:
    virtual ~IEncounterStorage() = default;
    virtual std::int64_t LastSpawnTimeTicks() const = 0; // UTC; 0: never
    virtual void SetLastSpawnTimeTicks(std::int64_t ticks) = 0;
    virtual int CompletionCounter() const = 0;
    virtual void SetCompletionCounter(int count) = 0;
    virtual void Reset() = 0;
};

class EncounterBaseModel : public Core::Storage::InitableModel, public IEncounterStorage
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        std::int64_t lastSpawnTimeTicks = 0;
        int counter = 0;
        void Describe(Fields& fields) override;
    };

    EncounterBaseModel() : EncounterBaseModel(Share<Data>()) {}
    std::int64_t LastSpawnTimeTicks() const override { return _data->lastSpawnTimeTicks; }
    void SetLastSpawnTimeTicks(std::int64_t ticks) override;
    int CompletionCounter() const override { return _data->counter; }
    void SetCompletionCounter(int count) override;
    void Reset() override;
    void Describe(Fields& fields) override { fields("_data", _data); }

protected:
    explicit EncounterBaseModel(std::shared_ptr<Data> data) : _data(std::move(data)) {}

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const final { return _data; }
    std::shared_ptr<Data> _data;
};

// Also saves whether the encounter waits in the world, and where.
class SpecialEncounterModel : public EncounterBaseModel
{
public:
    class Data : public EncounterBaseModel::Data
    {
    public:
        bool isActivated = false; // begun, but not won yet
        int spawnPointIndex = 0;  // the index of its place
        bool isNews = false;      // the player hasn't been told of it yet
        void Describe(Fields& fields) override;
    };

    SpecialEncounterModel() : SpecialEncounterModel(Share<Data>()) {}
    bool IsActivated() const { return _special->isActivated; }
    void SetIsActivated(bool isActivated);
    bool TakeNews(); // whether it is to be announced, which is only once
    int SpawnPointIndex() const { return _special->spawnPointIndex; }
    void SetSpawnPointIndex(int index);
    void Reset() override;
    void Describe(Fields& fields) override { fields("_data", _special); }

private:
    explicit SpecialEncounterModel(const std::shared_ptr<Data>& data) : EncounterBaseModel(data), _special(data) {}
    std::shared_ptr<Data> _special; // the same object as the base's _data
};

// The settings of an encounter, for designers.
class EncounterConfig : public Asset
{
public:
    float resetTime() const { return _resetTime; } // in units of 0.864 seconds
    float chanceWeight() const { return _chanceWeight; }
    int requiaredStoryChapter() const { return _requiaredStoryChapter; }
    void PrintTimeToConsole() const;
    void Describe(Fields& fields) override;

private:
    float _resetTime = 0;
    float _chanceWeight = 0;
    int _requiaredStoryChapter = 0;
};

class LocationEncountersConfig : public Asset
{
public:
    float baseChance() const { return _baseChance; }
    float chanceStep() const { return _chanceStep; }
    void Describe(Fields& fields) override;

private:
    float _baseChance = 0;
    float _chanceStep = 0;
};

class TimeEncounterConfig : public Asset
{
public:
    float firstDiceRollTime() const { return _firstDiceRollTime; } // seconds
    float diceRerollTime() const { return _diceRerollTime; }
    float baseChance() const { return _baseChance; }
    float chanceStep() const { return _chanceStep; }
    void PrintTimeToConsole() const;
    void Describe(Fields& fields) override;

private:
    float _firstDiceRollTime = 60;
    float _diceRerollTime = 120;
    float _baseChance = 0.5f;
    float _chanceStep = 0.25f;
};
} // namespace Game::Encounters
