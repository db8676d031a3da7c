#pragma once

#include "core/ids/Ids.h"
#include "core/providers/Provider.h"
#include "engine/math/Vectors.h"
#include "persistence/InitableModel.h"

class GameEvent;

NAMED_ENUM(ShelterModelID, None, Ship)

namespace Game
{
struct ShelterCost
{
    std::string Name; // of an item
    int Count = 0;
    void Describe(Fields& fields);
};

// One price.
struct ShelterCosts
{
    std::vector<ShelterCost> Costs;
    void Describe(Fields& fields) { fields("Costs", Costs); }
};
} // namespace Game

namespace Game::Models
{
// One shelter that the player can buy and raise level by level. ShelterUpgradeController does both.
class ShelterModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        int Level = 0;
        std::uint64_t StartAliveTimeTicks = 0;
        std::uint64_t StartAliveEnviroTicks = 0;
        int AttacksOver = 0;
        SaveTime TimeSave() const override { return SaveTime::Instantly; }
        void Describe(Fields& fields) override;
    };

    Event<> OnBuy;
    Event<> OnActivate;
    Event<> OnPreUpgrade; // the level is raised, but not yet on disk
    Event<> OnUpgrade;
    Event<> OnDeath; // it stands again at once, at the same level

    const std::shared_ptr<Data>& GetData() const { return _data; }
    ShelterModelID ShelterID() const { return _shelterID; }
    enum LocalizationKeyID NameKeyID() const { return _nameKeyID; }
    const ShelterCosts& CostBuy() const { return _costBuy; }
    const std::vector<ShelterCosts>& CostUpgrades() const { return _costUpgrades; } // from each level to the next
    const std::vector<int>& CoinsReward() const { return _coinsReward; }            // a day, at each level
    bool SpawnConins() const { return _spawnConins; }
    const Ref<Transform>& CoinsDropPosition() const { return _coinsDropPosition; }

    int Level() const { return _data->Level; }
    void SetLevel(int level);
    int LevelMax() const { return static_cast<int>(_costUpgrades.size()); }
    bool IsMaxLevel() const { return Level() == LevelMax(); }
    const ShelterCosts& CostUpgradeCurrent() const { return _costUpgrades.at(static_cast<std::size_t>(Level())); }
    int CoinsCurrent() const { return _coinsReward.at(static_cast<std::size_t>(Level())); }

    // When it was bought, on both clocks. The environment clock, which stops elsewhere, counts the nights.
    std::uint64_t StartAliveTimeTicks() const { return _data->StartAliveTimeTicks; }
    std::uint64_t StartAliveEnviroTicks() const { return _data->StartAliveEnviroTicks; }

    // The attacks of this many nights after its purchase are over, held or lost.
    int AttacksOver() const { return _data->AttacksOver; }
    void SetAttacksOver(int count);

    // The point that enemies want to reach. The shelter's object in the world sets it.
    const Vector3& CorePosition() const { return _corePosition; }
    void SetLevelData(const Vector3& corePosition) { _corePosition = corePosition; }

    void Buy(std::uint64_t timeTicks);
    void Activate() { OnActivate(); }
    void Upgrade();
    void Temp_SetLevel(int level); // without work and price
    void Death() { OnDeath(); }

    // True while an upgrade waits to be saved. The autosave announces the upgrade afterwards.
    bool IsChangeLevel() const { return _isChangeLevel; }
    void SetIsChangeLevel(bool value) { _isChangeLevel = value; }
    void Upgraded();

    void RaiseCraftLevel() const; // some recipes need a shelter of a certain level

    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }
    void RaiseLevelChanged() const;

    std::shared_ptr<Data> _data = Share<Data>();
    ShelterModelID _shelterID = ShelterModelID::None;
    enum LocalizationKeyID _nameKeyID = {};
    ShelterCosts _costBuy;
    std::vector<ShelterCosts> _costUpgrades;
    std::vector<int> _coinsReward;
    bool _spawnConins = false;
    Ref<Transform> _coinsDropPosition;
    Ref<GameEvent> _gameEventShelterLevelChanged;
    Vector3 _corePosition;
    bool _isChangeLevel = false;
};

class ShelterModelsProvider : public Core::Providers::Provider<ShelterModelID, Ref<ShelterModel>>
{
};
} // namespace Game::Models
