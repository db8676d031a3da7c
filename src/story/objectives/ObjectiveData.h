#pragma once

#include "core/ids/Ids.h"
#include "core/providers/Provider.h"

// The kinds of conditions an objective can have. Save files contain their numbers.
NAMED_ENUM(
    ConditionID, None, AnimalKill, BreakWorldObject, BuildItem, ConsumeItem, CookItem, CraftItem, EnemyKill, KeepFood,
    KeepHealth, KeepWater, LoginLeaderboard, PickupItem, ReachPlaceLB, ReachScoreLB, RepairItem, ResourceCollect,
    SubscribeDiscord, UpgradeShelter, RepairAnyItem = 20, PickupCoin, PickupBlueprint, RaiseHealth, RaiseFood,
    RaiseWater, EnemyKillAny, BuyShelter, BuildItemAny, TombInteract, KillKraken, BuildDock, BuildHouseFoundation,
    BuildHouseWalls, BuildHouseRoof, BuildHouseDoor)
// The form of a condition's progress: a count, or done or not.
NAMED_ENUM(ConditionDataTypeID, None, Int, Bool)
// The kinds of actions that run when an objective begins or ends, or when its reward is taken.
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

// The base of an objective's conditions. Conditions that count derive from IProgress<int>, which holds their target.
class ConditionBaseData : public Object
{
public:
    std::uint16_t Id() const { return _id; } // unique; the saved marks of completed objectives refer to it
    virtual enum ConditionID ConditionID() const = 0;
    virtual void Describe(Fields& fields) { fields("_id", _id); }

private:
    std::uint16_t _id = 0;
};

// The base of the actions that run for an objective, such as giving a reward. Several objectives can share one.
class ActionBaseData : public Asset
{
public:
    std::uint16_t Id() const { return _id; }
    virtual enum ActionID ActionID() const = 0;
    void Describe(Fields& fields) override { fields("_id", _id); }

private:
    std::uint16_t _id = 0;
};

// A task for the player, and its reward.
class ObjectiveData : public Asset
{
public:
    using Actions = std::vector<Ref<ActionBaseData>>;

    LocalizationKeyID DescriptionKeyID() const { return _descriptionKeyID; }
    // The description of the completed objective, or the ordinary one if there is no other.
    LocalizationKeyID DescriptionCompleteKeyID() const
    {
        return _descriptionCompleteKeyID == LocalizationKeyID() ? _descriptionKeyID : _descriptionCompleteKeyID;
    }
    // All of them must be met. Save files refer to them by their order.
    const std::vector<std::unique_ptr<ConditionBaseData>>& Conditions() const { return _conditions; }
    const Actions& BeginActions() const { return _beginActions; }
    const Actions& EndActions() const { return _endActions; }
    const Actions& Rewards() const { return _rewards; }

    bool Done = false; // its reward was taken; set at run time

    void Describe(Fields& fields) override;

private:
    LocalizationKeyID _descriptionKeyID = {};
    LocalizationKeyID _descriptionCompleteKeyID = {};
    std::vector<std::unique_ptr<ConditionBaseData>> _conditions;
    Actions _beginActions, _endActions, _rewards;
};

// Finds an objective by its id: the asset of the same name in Objectives.json.
class ObjectivesProvider : public Core::Providers::ProviderScriptable<ObjectiveID, Ref<ObjectiveData>>
{
public:
    void OnEnable() override;
    const std::vector<Ref<ObjectiveData>>& All() const { return _data.values; }
    // None for an unknown id; use it for ids from save files.
    Ref<ObjectiveData> Find(ObjectiveID id) const { return _data.Contains(id) ? _data[id] : Ref<ObjectiveData>(); }
};

// Finds the id of an objective.
class ObjectiveIDProvider : public Object
{
public:
    explicit ObjectiveIDProvider(Ref<ObjectivesProvider> provider);
    void Reset();
    ObjectiveID GetID(const Ref<ObjectiveData>& data) const; // throws std::out_of_range if it has none

private:
    Ref<ObjectivesProvider> _objectivesProvider;
    std::unordered_map<Ref<ObjectiveData>, ObjectiveID, ByIdentity, ByIdentity> objectiveIdByData;
};
} // namespace Game::Objectives
