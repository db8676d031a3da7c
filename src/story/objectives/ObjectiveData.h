#pragma once

#include "core/ids/Ids.h"
#include "core/providers/Provider.h"

// What an objective can ask for. Save files hold the numbers.
NAMED_ENUM(
    ConditionID, None, AnimalKill, BreakWorldObject, BuildItem, ConsumeItem, CookItem, CraftItem, EnemyKill, KeepFood,
    KeepHealth, KeepWater, LoginLeaderboard, PickupItem, ReachPlaceLB, ReachScoreLB, RepairItem, ResourceCollect,
    SubscribeDiscord, UpgradeShelter, RepairAnyItem = 20, PickupCoin, PickupBlueprint, RaiseHealth, RaiseFood,
    RaiseWater, EnemyKillAny, BuyShelter, BuildItemAny, TombInteract, KillKraken, BuildDock, BuildHouseFoundation,
    BuildHouseWalls, BuildHouseRoof, BuildHouseDoor)
// What is known of how far a condition is: a count, or whether it is done.
NAMED_ENUM(ConditionDataTypeID, None, Int, Bool)
// What can happen when an objective begins or ends, or when its reward is taken.
NAMED_ENUM(
    ActionID, None, RewardGold, RewardItem, BluePrintsReward, ChangeControllersState, ChoiseItem, OutLineMineableStone,
    ActivateToken, ApplyModificator, ShowGhostDock, ShowGhostFoundation, DisableBuildingCategories, ShowGhostWalls,
    ShowGhostRoof, ShowGhostDoor)

namespace Game::Objectives
{
template <class T>
class IProgress
{
public:
    virtual ~IProgress() = default;
    virtual T Value() const = 0;
};

// The base of what an objective asks for. Kinds that count are IProgress<int>: their target.
class ConditionBaseData : public Object
{
public:
    std::uint16_t Id() const { return _id; } // its own; the saved marks of done objectives go by it
    virtual enum ConditionID ConditionID() const = 0;
    virtual void Describe(Fields& fields) { fields("_id", _id); }

private:
    std::uint16_t _id = 0;
};

// The base of what an objective does or gives. Several objectives can share one.
class ActionBaseData : public Asset
{
public:
    std::uint16_t Id() const { return _id; }
    virtual enum ActionID ActionID() const = 0;
    void Describe(Fields& fields) override { fields("_id", _id); }

private:
    std::uint16_t _id = 0;
};

// What the player is to do, and what he gets for it.
class ObjectiveData : public Asset
{
public:
    using Actions = std::vector<Ref<ActionBaseData>>;

    LocalizationKeyID DescriptionKeyID() const { return _descriptionKeyID; }
    // The same if there is no other text for it.
    LocalizationKeyID DescriptionCompleteKeyID() const
    {
        return _descriptionCompleteKeyID == LocalizationKeyID() ? _descriptionKeyID : _descriptionCompleteKeyID;
    }
    // All must be met. Saves know them by their order.
    const std::vector<std::unique_ptr<ConditionBaseData>>& Conditions() const { return _conditions; }
    const Actions& BeginActions() const { return _beginActions; }
    const Actions& EndActions() const { return _endActions; }
    const Actions& Rewards() const { return _rewards; }

    bool Done = false; // its reward was taken; not data

    void Describe(Fields& fields) override;

private:
    LocalizationKeyID _descriptionKeyID = {};
    LocalizationKeyID _descriptionCompleteKeyID = {};
    std::vector<std::unique_ptr<ConditionBaseData>> _conditions;
    Actions _beginActions, _endActions, _rewards;
};

// The objective of each id: the asset of the same name in Objectives.json.
class ObjectivesProvider : public Core::Providers::ProviderScriptable<ObjectiveID, Ref<ObjectiveData>>
{
public:
    void OnEnable() override;
    const std::vector<Ref<ObjectiveData>>& All() const { return _data.values; }
    // None for an id that the data doesn't know; for what comes from save files.
    Ref<ObjectiveData> Find(ObjectiveID id) const { return _data.Contains(id) ? _data[id] : Ref<ObjectiveData>(); }
};

// The id of each objective.
class ObjectiveIDProvider : public Object
{
public:
    explicit ObjectiveIDProvider(Ref<ObjectivesProvider> provider);
    void Reset();
    ObjectiveID GetID(const Ref<ObjectiveData>& data) const; // throws std::out_of_range for one that has none

private:
    Ref<ObjectivesProvider> _objectivesProvider;
    std::unordered_map<Ref<ObjectiveData>, ObjectiveID, ByIdentity, ByIdentity> objectiveIdByData;
};
} // namespace Game::Objectives
