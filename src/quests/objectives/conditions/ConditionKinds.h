/*
 * Builds the data of each kind of condition from two parts: a form, which is either a count to
 * reach or a deed, and a subject, which says what the condition is about. The forms inherit the
 * subject, so rules can ask the data itself for Subject(). Describe passes on the common fields,
 * then the subject, then the count if there is one. The data holds only the goal, and the progress
 * made is kept elsewhere, in the condition's data model.
 */
#pragma once

#include "base/shelter/ShelterModel.h"
#include "core/ids/EnemyID.h"
#include "core/ids/WorldObjectID.h"
#include "creatures/AnimalsModel.h"
#include "creatures/Target.h"
#include "quests/objectives/FieldName.h"
#include "story/objectives/ObjectiveData.h"

// All kinds of conditions that an objective can have. Each has a form, a count or a single deed, and a subject.
namespace Game::Objectives::Conditions
{
// ---- Subjects ----

struct Anything
{
    // Empty, so the forms can call DescribeSubject without asking whether there is a subject.
    void DescribeSubject(Fields&) {}
};

// One value, or a list of which any value matches.
template <FieldName name, class T>
class About
{
public:
    const T& Subject() const { return _subject; }
    // The stored name is part of the type, so AboutItem reads "_itemName" wherever it is used.
    void DescribeSubject(Fields& fields) { fields(name.text, _subject); }

private:
    // The braces give numbers and enums the value 0 and leave strings and lists empty until
    // Describe fills them.
    T _subject{};
};

// Needs a second value besides the object, so it extends About instead of being an alias.
class AboutWorldObject : public About<"_worldObjectID", WorldObjectID>
{
public:
    enum TargetID TargetID() const { return _targetID; } // the attacker that counts
    // Hides the version in About rather than overriding it, as that one isn't virtual. This works
    // because the forms call it on the exact subject type they inherit.
    void DescribeSubject(Fields& fields);

private:
    // Unless the description says otherwise, only what the player breaks counts.
    enum TargetID _targetID = TargetID::Player;
};

// ---- The two forms ----

template <ConditionID id, FieldName countName, class Subject = Anything>
class CountConditionData : public ConditionBaseData, public Subject, public IProgress<int>
{
public:
    // Controllers take their own Kind from here, so a condition and its controller are matched by
    // the same constant.
    static constexpr enum ConditionID Kind = id;
    enum ConditionID ConditionID() const override { return id; }
    // Implements IProgress<int>, through which the controllers compare a total with the goal
    // without knowing the kind.
    int Value() const override { return _count; } // the count to reach
    void Describe(Fields& fields) override
    {
        ConditionBaseData::Describe(fields);
        // The subject is a template parameter, so its method is found only through "this->"; the
        // bare name wouldn't compile.
        this->DescribeSubject(fields);
        // The name of the count differs between kinds, such as "_killCount" and "_days", and so is
        // a parameter of the template.
        fields(countName.text, _count);
    }

private:
    // Stays 0 if it isn't described, and then the first event that counts meets the condition, as
    // 1 is at least 0.
    int _count = 0;
};

// Leaves out IProgress<int> on purpose: with no count to reach, a rule for this form must return
// bool, and an int wouldn't lead to a counted total.
template <ConditionID id, class Subject = Anything>
class DoneConditionData : public ConditionBaseData, public Subject
{
public:
    static constexpr enum ConditionID Kind = id;
    enum ConditionID ConditionID() const override { return id; }
    void Describe(Fields& fields) override
    {
        // Called by its qualified name to run the base version; an unqualified call would end up
        // here again without end.
        ConditionBaseData::Describe(fields);
        this->DescribeSubject(fields);
    }
};

// ---- The kinds ----

using enum ConditionID;
using AboutItem = About<"_itemName", std::string>;
using AboutShelter = About<"_shelterModelID", ShelterModelID>;

using AnimalKillConditionData = CountConditionData<AnimalKill, "_killCount", About<"_animalID", AnimalID>>;
using BreakWorldObjectConditionData = CountConditionData<BreakWorldObject, "_breakCount", AboutWorldObject>;
using BuildItemConditionData = CountConditionData<BuildItem, "_buildCount", AboutItem>;
using ConsumeItemConditionData = CountConditionData<ConsumeItem, "_consumeCount", AboutItem>;
using CookItemConditionData = CountConditionData<CookItem, "_cookCount", AboutItem>;
using CraftItemConditionData = CountConditionData<CraftItem, "_craftCount", AboutItem>;
using EnemyKillConditionData = CountConditionData<EnemyKill, "_killCount", About<"_enemyID", EnemyID>>;
using KeepFoodConditionData = CountConditionData<KeepFood, "_days", About<"_targetFood", int>>;
using KeepHealthConditionData = CountConditionData<KeepHealth, "_days", About<"_targetHealth", int>>;
using KeepWaterConditionData = CountConditionData<KeepWater, "_days", About<"_targetWater", int>>;
using LoginLeaderboardConditionData = DoneConditionData<LoginLeaderboard>;
using PickupItemConditionData = CountConditionData<PickupItem, "_pickupCount", AboutItem>;
using ReachPlaceLeaderboardConditionData = CountConditionData<ReachPlaceLB, "_targetUpPlace">;
using ReachScoreLeadboardConditionData = CountConditionData<ReachScoreLB, "_targetScore">;
using RepairItemConditionData = CountConditionData<RepairItem, "_repairCount", AboutItem>;
using ResourceCollectConditionData =
    CountConditionData<ResourceCollect, "_collectCount", About<"_resourceName", std::string>>;
using SubscribeDiscordConditionData = DoneConditionData<SubscribeDiscord>;
using UpgradeShelterConditionData = DoneConditionData<UpgradeShelter, AboutShelter>;
using RepairAnyItemConditionData = CountConditionData<RepairAnyItem, "_repairCount">;
using PickupCoinConditionData = CountConditionData<PickupCoin, "_coinCount">;
using PickupBlueprintConditionData = CountConditionData<PickupBlueprint, "_blueprintCount">;
using RaiseHealthConditionData = DoneConditionData<RaiseHealth, About<"_targetHealth", int>>;
using RaiseFoodConditionData = DoneConditionData<RaiseFood, About<"_targetFood", int>>;
using RaiseWaterConditionData = DoneConditionData<RaiseWater, About<"_targetWater", int>>;
using EnemyKillAnyConditionData =
    CountConditionData<EnemyKillAny, "_killCount", About<"_enemyIDs", std::vector<EnemyID>>>;
using BuyShelterConditionData = DoneConditionData<BuyShelter, AboutShelter>;
using BuildItemAnyConditionData =
    CountConditionData<BuildItemAny, "_buildCount", About<"_itemNames", std::vector<std::string>>>;
using TombInteractConditionData = DoneConditionData<TombInteract>;
using KillKrakenConditionData = CountConditionData<KillKraken, "_health">;
using BuildDockConditionData = DoneConditionData<BuildDock>;
using BuildHouseFoundationConditionData = DoneConditionData<BuildHouseFoundation>;
using BuildHouseWallsConditionData = DoneConditionData<BuildHouseWalls>;
using BuildHouseRoofConditionData = DoneConditionData<BuildHouseRoof>;
using BuildHouseDoorConditionData = DoneConditionData<BuildHouseDoor>;
} // namespace Game::Objectives::Conditions
