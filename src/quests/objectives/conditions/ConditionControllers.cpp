/*
 * Turns events of the game's models into progress of objective conditions. A controller subscribes
 * to its event while it has conditions. When the event comes, a rule judges it for each condition,
 * the type of the rule's result decides how the condition's data model advances, and the
 * conditions that are met are completed at the end. Most kinds are just an alias naming data,
 * event and rule, while opening a tomb has its own class. The list All feeds the mapper that finds
 * a controller's type by the kind of condition.
 */
#include "base/placement/PlacementModel.h"
#include "base/shelter/SheltersModel.h"
#include "base/village/dock/ConstructionDockModel.h"
#include "core/ids/ViewConfigID.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "crafting/craft/CraftModel.h"
#include "crafting/stations/Stations.h"
#include "creatures/enemies/EnemiesModel.h"
#include "creatures/kraken/FirstKrakenModel.h"
#include "items/definitions/ItemsDB.h"
#include "items/repair/RepairingItemsModel.h"
#include "items/service/Currencies.h"
#include "items/service/ItemsOwnership.h"
#include "items/world/PickUpsModel.h"
#include "quests/objectives/conditions/ConditionKinds.h"
#include "quests/objectives/conditions/ConditionMappers.h"
#include "services/purchases/PurchasesModel.h"
#include "services/statistics/StatisticsModel.h"
#include "story/tutorial/TutorialHouseModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/consumption/PlayerConsumeModel.h"
#include "vitals/food/PlayerFoodModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "vitals/water/PlayerWaterModel.h"

namespace Game::Objectives::Conditions
{
using namespace Models;

namespace
{
// Listens to the game while there are conditions of its kind.
class BaseConditionController : public Object, public IConditionController
{
public:
    // The first condition starts the subscription, and the last one to leave ends it in
    // Unregister.
    void Register(std::shared_ptr<ConditionModel> condition) override
    {
        if (_conditionModels.empty())
            Subscribe();
        // A condition listed twice would be advanced twice by a single event.
        if (std::ranges::find(_conditionModels, condition) == _conditionModels.end())
            _conditionModels.push_back(std::move(condition));
    }
    void Unregister(const std::shared_ptr<ConditionModel>& condition) override
    {
        // The number erased is tested too, so that removing an unknown condition from an empty
        // list doesn't unsubscribe a second time.
        if (std::erase(_conditionModels, condition) > 0 && _conditionModels.empty())
            Unsubscribe();
    }

protected:
    // Called when the list goes from empty to filled, and Unsubscribe when it becomes empty again,
    // so the two alternate and needn't guard against repeats.
    virtual void Subscribe() = 0;
    virtual void Unsubscribe() = 0;

    // The action advances a condition and returns whether it is met. All of them advance before any is completed.
    template <class Action>
    void EventProcessing(const Action& action)
    {
        const auto conditions = _conditionModels; // a reward may raise the same event again
        // Holds shared pointers, so a condition stays alive here even if completing another one
        // releases it elsewhere.
        std::vector<std::shared_ptr<ConditionModel>> completed;
        for (const auto& condition : conditions)
            if (action(*condition))
                completed.push_back(condition);
        for (const auto& condition : completed)
        {
            // Taken off the list before Complete, so an event raised during completion no longer
            // advances this condition. If it was the last one, the controller has also
            // unsubscribed by then and a follow-up condition subscribes anew.
            Unregister(condition);
            condition->Complete();
        }
    }

private:
    std::vector<std::shared_ptr<ConditionModel>> _conditionModels;
};

// The new value of a condition that doesn't add up single events.
struct Total
{
    // Replaces the stored count, whereas a plain int is added to it.
    int count;
    // True even for a count of 0. Hear drops results that convert to false, and a kraken that has
    // healed completely must still set its condition back to 0.
    explicit operator bool() const { return true; }
};

// Advances conditions of the class Data when a model raises an event. The rule returns the amount by which the event
// counts for a condition (0 if it doesn't concern it), or whether it meets the condition.
template <class Data, auto event, auto rule>
class ConditionController;

// Takes the model and the argument types apart from the pointer to the event, so an alias needs to
// name only data, event and rule. The rule must accept the data followed by the event's arguments.
template <class Data, class Model, class... Args, Event<Args...> Model::*event, auto rule>
class ConditionController<Data, event, rule> : public BaseConditionController
{
public:
    static constexpr ConditionID Kind = Data::Kind;

private:
    // Subscribe and Unsubscribe must name the same event and handler, or the controller would go
    // on hearing the event with no conditions left.
    void Subscribe() override { ((*Core::Model<Model>()).*event).Add(this, &ConditionController::Hear); }
    void Unsubscribe() override { Core::Model<Model>().Remove(event, this, &ConditionController::Hear); }
    void Hear(Args... args)
    {
        EventProcessing(
            [&](ConditionModel& condition)
            {
                // Throws std::bad_cast if a condition of another kind was registered here.
                const auto& data = dynamic_cast<const Data&>(*condition.ConditionBaseData());
                const auto result = rule(data, args...);
                // A result of 0 or false ends here and leaves the stored progress untouched.
                // Otherwise the type of the result picks the overload: int adds, Total replaces,
                // and bool marks a deed as done.
                return result && Advance(condition.ConditionDataModel(), data, result);
            });
    }
    // With 3 stored and a count of 2, this passes on a total of 5, which meets a target of 5.
    static bool Advance(IConditionDataModel& model, const IProgress<int>& target, int count)
    {
        return Advance(model, target, Total{dynamic_cast<CountConditionDataModel&>(model).Value() + count});
    }
    static bool Advance(IConditionDataModel& model, const IProgress<int>& target, Total total)
    {
        // The total isn't cut to the target: 4 plus 3 stores 7 for a target of 5, and the
        // condition is met.
        dynamic_cast<CountConditionDataModel&>(model).SetCount(total.count);
        return total.count >= target.Value();
    }
    // Hear has already filtered out false, so this receives true. The data parameter only serves
    // to select the overload, since conditions without a count are no IProgress<int>.
    static bool Advance(IConditionDataModel& model, const ConditionBaseData&, bool isDone)
    {
        dynamic_cast<DoneConditionDataModel&>(model).Progress(isDone);
        return isDone;
    }
};

// ---- Rules ----

template <class Value>
bool IsAbout(const Value& subject, const Value& value)
{
    return subject == value;
}
// Lets a rule serve both single subjects and lists: CountItem works for BuildItem and for
// BuildItemAny. A value listed twice still counts once, as the result is only yes or no.
template <class Value>
bool IsAbout(const std::vector<Value>& subjects, const Value& value)
{
    return std::ranges::count(subjects, value) > 0;
}

// The return type int matters in the counting rules. A bool would choose the overload for deeds,
// which casts to DoneConditionDataModel and would throw for a counted condition. The creature is
// auto, so animals and enemies share the rule.
constexpr auto CountKill = [](const auto& data, const Ref<Target>&, auto creature) -> int
{ return IsAbout(data.Subject(), creature); };
// Both the object and the one who broke it must match; a tree broken by someone other than the
// wanted target adds 0.
constexpr auto CountBroken = [](const auto& data, TargetID by, WorldObjectID object) -> int
{ return data.Subject() == object && data.TargetID() == by; };
// Events identify an item by its id, conditions by its name. Unknown ids match no condition.
constexpr auto CountItem = [](const auto& data, int itemId) -> int
{
    const auto item = Core::Model<ItemsDB>()->TryGetItem(itemId);
    return item && IsAbout(data.Subject(), item->Name);
};
// The match is 1 or 0, so gaining 5 of the wanted item adds 5 and gaining 5 of another adds 0.
constexpr auto CountItems = [](const auto& data, int itemId, int count) { return CountItem(data, itemId) * count; };
// One craft can yield several pieces: a recipe with a CraftCount of 4 adds 4. GetItem is reached
// only after CountItem has found the id.
constexpr auto CountCrafted = [](const auto& data, int itemId)
{ return CountItem(data, itemId) ? Core::Model<ItemsDB>()->GetItem(itemId).Recipe.CraftCount : 0; };
// These events already carry the item's name, so no lookup in ItemsDB is needed.
constexpr auto CountNamed = [](const auto& data, const std::string& itemName, int count)
{ return data.Subject() == itemName ? count : 0; };
// The event has no arguments, so the item is read from the model that raised it. This relies on
// Item() being set when consumption starts.
constexpr auto CountConsumed = [](const auto& data) -> int
{ return data.Subject() == Core::Model<PlayerConsumeModel>()->Item()->Name(); };
constexpr auto CountRepaired = [](const auto& data, const std::shared_ptr<SavableItem>& item) -> int
{ return data.Subject() == item->Name(); };
// Ignores both the condition and the item, so each repair adds 1.
constexpr auto CountAnyRepaired = [](const auto&, const std::shared_ptr<SavableItem>&) { return 1; };
constexpr auto CountAll = [](const auto&, int count) { return count; };
// Counts coins, not purchases: a purchase that gives 500 coins adds 500, and one without a coin
// reward adds 0.
constexpr auto CountBoughtCoins = [](const auto&, PurchaseID purchase)
{
    const auto reward = Core::Model<PurchasesModel>()->GetInfo<Purchases::ICoinRewardInfo>(purchase);
    return reward ? reward->CoinsAdd() : 0;
};
// Counts the damage the kraken has at the moment, because it may heal.
constexpr auto HurtKraken = [](const auto& data, float health)
{
    // For a target of 100, a health of 40.2 rounds up to 41 and gives 59. Rounding up means that a
    // health of 0.5 gives 99, so the target is reached only when health is down to 0. A health of
    // 130 gives 0 rather than -30. The target must be at least 1, because std::clamp requires its
    // lower bound not to exceed the upper.
    const int target = data.Value();
    return Total{health <= 0 ? target : std::clamp(target - static_cast<int>(std::ceil(health)), 0, target - 1)};
};

constexpr auto IsShelter = [](const auto& data, const Ref<ShelterModel>& shelter)
{ return data.Subject() == shelter->ShelterID(); };
// Judges the level, not the amount added: with a goal of 80, a level of 80 is enough however
// little was eaten. The event only prompts the check, so a level that is already high counts at
// the next addition.
constexpr auto HasFood = [](const auto& data)
{ return Core::Model<PlayerFoodModel>()->FoodCurrent() >= static_cast<float>(data.Subject()); };
constexpr auto HasHealth = [](const auto& data)
{ return Core::Model<PlayerHealthModel>()->HealthCurrent() >= static_cast<float>(data.Subject()); };
constexpr auto HasWater = [](const auto& data)
{ return Core::Model<PlayerWaterModel>()->WaterCurrent() >= static_cast<float>(data.Subject()); };
// For events that are the deed themselves, with nothing left to compare.
constexpr auto Always = [](const auto&) { return true; };
// One event reports every part of the house, so each part gets its own rule. The wanted part is a
// template argument because a rule has to be a compile-time constant.
template <TutorialHouseModel::TutorialHousePart wanted>
constexpr auto IsPart = [](const auto&, TutorialHouseModel::TutorialHousePart part) { return part == wanted; };

// ---- The controllers, by their event and rule ----

template <class Data, auto event, auto rule>
using On = ConditionController<Data, event, rule>;
using Part = TutorialHouseModel::TutorialHousePart;

using AnimalKillConditionController = On<AnimalKillConditionData, &AnimalsModel::OnTargetKillAnimal, CountKill>;
using BreakWorldObjectConditionController =
    On<BreakWorldObjectConditionData, &StatisticWorldObjectsNodel::OnKill, CountBroken>;
using BuildItemConditionController = On<BuildItemConditionData, &PlacementModel::OnPlaceItem, CountItem>;
using BuildItemAnyConditionController = On<BuildItemAnyConditionData, &PlacementModel::OnPlaceItem, CountItem>;
using ItemConsumeConditionController =
    On<ConsumeItemConditionData, &PlayerConsumeModel::OnStartConsumeProcess, CountConsumed>;
using CookItemConditionController = On<CookItemConditionData, &CampFiresModel::OnCookItem, CountNamed>;
using CraftItemConditionController = On<CraftItemConditionData, &CraftModel::OnCraftedItem, CountCrafted>;
using EnemyKillConditionController = On<EnemyKillConditionData, &EnemiesModel::OnTargetKillEnemy, CountKill>;
using EnemyKillAnyConditionController = On<EnemyKillAnyConditionData, &EnemiesModel::OnTargetKillEnemy, CountKill>;
using ItemPickUpConditionController = On<PickupItemConditionData, &PickUpsModel::OnPickUp, CountNamed>;
using RepairItemConditionController = On<RepairItemConditionData, &RepairingItemsModel::OnRepairedItem, CountRepaired>;
using RepairAnyItemConditionController =
    On<RepairAnyItemConditionData, &RepairingItemsModel::OnRepairedItem, CountAnyRepaired>;
using ResourceCollectConditionController =
    On<ResourceCollectConditionData, &ItemsOwnershipModel::OnItemOwnedByPlayer, CountItems>;
using PickupCoinConditionController =
    On<PickupCoinConditionData, &PurchasesModel::OnPurchaseSuccessfully, CountBoughtCoins>;
using PickupBlueprintConditionController = On<PickupBlueprintConditionData, &BluePrintsModel::OnAdd, CountAll>;
using KillKrakenConditionController = On<KillKrakenConditionData, &FirstKrakenModel::OnKrakenHealthChanged, HurtKraken>;
using BuyShelterConditionController = On<BuyShelterConditionData, &SheltersModel::OnBuy, IsShelter>;
using UpgradeShelterConditionController = On<UpgradeShelterConditionData, &SheltersModel::OnUpgrade, IsShelter>;
using RaiseFoodConditionController = On<RaiseFoodConditionData, &PlayerFoodModel::OnAddFood, HasFood>;
using RaiseHealthConditionController = On<RaiseHealthConditionData, &PlayerHealthModel::OnAddHealth, HasHealth>;
using RaiseWaterConditionController = On<RaiseWaterConditionData, &PlayerWaterModel::OnAddWater, HasWater>;
using BuildDockConditionController = On<BuildDockConditionData, &ConstructionDockModel::OnDockBuilded, Always>;
// The controllers for parts of the house share one event but subscribe separately, and each
// ignores the other parts.
template <class Data, Part part>
using OnHousePart = On<Data, &TutorialHouseModel::OnPartBuilded, IsPart<part>>;
using BuildHouseFoundationConditionController = OnHousePart<BuildHouseFoundationConditionData, Part::Foundation>;
using BuildHouseWallsConditionController = OnHousePart<BuildHouseWallsConditionData, Part::Walls>;
using BuildHouseRoofConditionController = OnHousePart<BuildHouseRoofConditionData, Part::Roof>;
using BuildHouseDoorConditionController = OnHousePart<BuildHouseDoorConditionData, Part::Door>;

// Opening a grave raises no event in the grave itself, so this listens to its window.
class TombInteractConditionController : public BaseConditionController
{
public:
    // Written out here because the class isn't built from a data type that would supply it.
    static constexpr ConditionID Kind = TombInteract;

private:
    using Self = TombInteractConditionController;
    // Hears the opening of TombPopup alone, as listeners are kept by view id. The id here and in
    // Unsubscribe must be the same.
    void Subscribe() override { Opening().AddListener(ViewConfigID::TombPopup, this, &Self::OnOpen); }
    void Unsubscribe() override { Opening().RemoveListener(ViewConfigID::TombPopup, this, &Self::OnOpen); }
    static Core::IUniqueEvent<ViewConfigID>& Opening() { return Views::ViewsSystem::Instance()->OnBeginShow; }
    void OnOpen()
    {
        // The condition names no particular tomb, so one opening meets all conditions registered
        // at that moment.
        EventProcessing(
            [](ConditionModel& condition)
            {
                // Records the deed before completion, in the same way as the bool overload of
                // Advance, which is private to the other controllers.
                dynamic_cast<DoneConditionDataModel&>(condition.ConditionDataModel()).Progress(true);
                return true;
            });
    }
};

// Carries types only. It is complete so that an empty object of it can be passed to a function
// that deduces the controllers from it.
template <class... Controllers>
struct List
{
};
using All = List<
    AnimalKillConditionController, BreakWorldObjectConditionController, BuildItemConditionController,
    BuildItemAnyConditionController, ItemConsumeConditionController, CookItemConditionController,
    CraftItemConditionController, EnemyKillConditionController, EnemyKillAnyConditionController,
    ItemPickUpConditionController, RepairItemConditionController, RepairAnyItemConditionController,
    ResourceCollectConditionController, PickupCoinConditionController, PickupBlueprintConditionController,
    KillKrakenConditionController, BuyShelterConditionController, UpgradeShelterConditionController,
    RaiseFoodConditionController, RaiseHealthConditionController, RaiseWaterConditionController,
    BuildDockConditionController, BuildHouseFoundationConditionController, BuildHouseWallsConditionController,
    BuildHouseRoofConditionController, BuildHouseDoorConditionController, TombInteractConditionController>;
} // namespace
} // namespace Game::Objectives::Conditions

namespace Game::Objectives
{
REGISTER_TYPE(ConditionControllersMapper, Order::Model)

ConditionControllersMapper::ConditionControllersMapper()
{
    // The object Conditions::All() lets the lambda deduce the controllers, and the fold calls Map
    // once for each, from first to last. A new controller must be added to All, or its kind gets
    // no entry here.
    [this]<class... Controllers>(Conditions::List<Controllers...>)
    { (Map(Controllers::Kind, &Types::Of<Controllers>()), ...); }(Conditions::All());
}
} // namespace Game::Objectives
