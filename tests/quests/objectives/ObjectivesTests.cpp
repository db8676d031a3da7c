/*
 * Drives quest objectives inside a running game scene and checks the game's own objective data.
 * Conditions are read from JSON, wrapped in a model that holds their progress, and handed to the
 * controller that the mapper gives for their id; the tests then fire game events through the
 * models and read the progress back. Actions take a similar path, from a type name and JSON to a
 * controller whose effect is measured as a difference. Further tests cover restoring saved
 * objectives, the reminder that opens the tasks, and the stacks that offer objectives. The models
 * are found in one shared game, so within a test the order of events matters.
 */
#include "base/building/BuildingHotBarModel.h"
#include "base/placement/PlacementModel.h"
#include "base/shelter/SheltersModel.h"
#include "base/village/dock/ConstructionDockModel.h"
#include "core/controllers/ControllersModel.h"
#include "core/CoreScene.h"
#include "core/ids/ControllerID.h"
#include "core/ids/ControllersStateID.h"
#include "core/ids/EnemyID.h"
#include "core/ids/ObjectiveID.h"
#include "core/ids/PurchaseID.h"
#include "core/ids/ViewConfigID.h"
#include "core/ids/WorldObjectID.h"
#include "core/injection/InjectionSystem.h"
#include "crafting/craft/CraftModel.h"
#include "crafting/stations/Stations.h"
#include "creatures/AnimalsModel.h"
#include "creatures/enemies/EnemiesModel.h"
#include "creatures/kraken/FirstKrakenModel.h"
#include "creatures/Target.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/repair/RepairingItemsModel.h"
#include "items/service/Currencies.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/service/ItemsOwnership.h"
#include "items/world/PickUpsModel.h"
#include "quests/objectives/actions/ActionControllers.h"
#include "quests/objectives/conditions/ConditionKinds.h"
#include "quests/objectives/conditions/ConditionMappers.h"
#include "quests/objectives/conditions/ObjectiveConditionsController.h"
#include "services/notifications/LocalNotificationsModel.h"
#include "services/purchases/PurchasesModel.h"
#include "services/statistics/StatisticsModel.h"
#include "story/objectives/ObjectivesModel.h"
#include "story/objectives/ObjectivesStack.h"
#include "story/objectives/ObjectivesWindow.h"
#include "story/tutorial/OutLineModels.h"
#include "story/tutorial/TutorialHouseModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/death/tomb/TombModel.h"
#include "vitals/death/tomb/TombPopupView.h"
#include "vitals/food/PlayerFoodModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "vitals/water/PlayerWaterModel.h"
#include "world/markers/TokensModel.h"

using namespace Game;
using namespace Game::Models;
using namespace Game::Objectives;
using Part = TutorialHouseModel::TutorialHousePart;

namespace
{
// Runs the game for half a second before each test body, so that the models and controllers are
// used in a scene that has already played some frames.
class ObjectivesTest : public CoreScene
{
protected:
    ObjectivesTest() { application.Run(0.5f); }

    // An objective with these conditions.
    static std::unique_ptr<ObjectiveData> Make(const std::string& conditions)
    {
        // The text is placed inside the array, so it may hold one condition object or several
        // separated by commas. A read error is reported with EXPECT, because ASSERT can't be used
        // in a function that returns a value.
        auto data = Create<ObjectiveData>();
        std::string error;
        EXPECT_TRUE(Json::Read("{\"_conditions\": [" + conditions + "]}", *data, error)) << error;
        return data;
    }
    // Makes the progress model of the first condition, so the data must have at least one. The
    // condition's id selects the kind of data model through the mapper, and that decides whether
    // progress is counted in steps.
    static std::shared_ptr<ConditionModel> Run(const ObjectiveData& data)
    {
        const auto& condition = data.Conditions().front();
        return Share<ConditionModel>(
            condition->ConditionID(), MakeConditionDataModel((*Find<ConditionDataMapper>())[condition->ConditionID()]),
            condition);
    }
    // Item ids are looked up by name in the database, so the tests don't depend on the numbers.
    static int ItemId(const char* name) { return Find<ItemsDB>()->GetItem(name).Id; }
};
} // namespace

// Each case goes through the same steps: register the condition, fire an event that must leave
// progress at 0, fire the matching one until the condition is complete, then fire it once more to
// see that progress stays at 1.
TEST_F(ObjectivesTest, EachConditionHearsItsEventAndNoOther)
{
    struct Case
    {
        // JSON of a single condition, which also labels the case in failure messages.
        const char* condition;
        std::function<void()> other; // an event that doesn't count for the condition
        std::function<void()> event; // one that does; it is needed twice, or once if the condition is met at once
    };
    // These helpers return a closure instead of acting at once, because the table is built before
    // any condition is registered. An event fired while building it would be heard by nobody.
    const auto kill = [](AnimalID animal) { return [animal] { Find<AnimalsModel>()->TargetKillAnimal({}, animal); }; };
    const auto killEnemy = [](EnemyID enemy) { return [enemy] { Find<EnemiesModel>()->TargetKillAnimal({}, enemy); }; };
    // Takes who breaks the object as well as what is broken, since the campfire case uses the same
    // object twice: broken by an enemy it must not count, broken by the player it must.
    const auto smash = [](TargetID by, WorldObjectID object)
    { return [=] { Find<StatisticWorldObjectsNodel>()->Kill(by, object); }; };
    const auto place = [](const char* item) { return [=] { Find<PlacementModel>()->PlaceItem(ItemId(item)); }; };
    // Cooks five pieces at a time, so that a goal of 10 is half met after one event. Picking up
    // and owning below use the same amount.
    const auto cook = [](const char* item) { return [=] { Find<CampFiresModel>()->CookItem(item, 5); }; };
    const auto craft = [](const char* item) { return [=] { Find<CraftModel>()->OnCraftedItem(ItemId(item)); }; };
    const auto pickUp = [](const char* item) { return [=] { Find<PickUpsModel>()->PickUp(item, 5); }; };
    // Takes an id rather than a name, so that a case can pass a raw number such as -7 beside the
    // id of a real item.
    const auto own = [](int item) { return [=] { Find<ItemsOwnershipModel>()->ItemOwnedByPlayer(item, 5); }; };
    const auto repair = [](const char* item) {
        return [=]
        { Find<RepairingItemsModel>()->OnRepairedItem(Share<SavableItem>(Find<ItemsDB>()->GetItem(item), 1)); };
    };
    const auto build = [](Part part) { return [=] { Find<TutorialHouseModel>()->BuildPart(part); }; };
    const auto buy = [](PurchaseID id) { return [=] { Find<PurchasesModel>()->OnPurchaseSuccessfully(id); }; };
    // Shows the popup for a detached tomb and hides it straight away, so no popup is left open
    // when the event is fired again or the next case starts.
    const auto openTomb = [&]
    {
        const auto object = GameObject::MakeDetached("Tomb");
        const auto tomb = Share<Views::TombPopupData>(object->AddComponent<TombModel>());
        Views::ViewsSystem::Instance()->Hide(Views::ViewsSystem::Instance()->Show(ViewConfigID::TombPopup, tomb));
    };
    // Shared by the buying and upgrading cases. Each of them uses the other's event as the one
    // that must not count, on the same ship.
    const Ref<ShelterModel> ship = Find<SheltersModel>()->Find(ShelterModelID::Ship);
    // For conditions that have no near miss in the table. The check for zero progress then still
    // shows that registering alone doesn't advance them.
    const std::function<void()> nothing = [] {};

    // Counted goals are twice what one event brings: 2 where an event counts once, 10 where it
    // brings 5. The cases that accept several ids or names fire the last one listed, so a match on
    // the first entry alone would not pass.
    const Case cases[] = {
        {R"({"type": "AnimalKillConditionData", "_animalID": "Wolf", "_killCount": 2})", kill(AnimalID::Boar),
         kill(AnimalID::Wolf)},
        {R"({"type": "EnemyKillConditionData", "_enemyID": "zombie_base", "_killCount": 2})",
         killEnemy(EnemyID::skeleton_lite), killEnemy(EnemyID::zombie_base)},
        {R"({"type": "EnemyKillAnyConditionData", "_enemyIDs": ["skeleton_lite", "boar"], "_killCount": 2})",
         killEnemy(EnemyID::zombie_base), killEnemy(EnemyID::boar)},
        {R"({"type": "BreakWorldObjectConditionData", "_worldObjectID": "CampFire", "_breakCount": 2})",
         smash(TargetID::Enemy, WorldObjectID::CampFire), smash(TargetID::Player, WorldObjectID::CampFire)},
        {R"({"type": "BuildItemConditionData", "_itemName": "items_loom", "_buildCount": 2})", place("items_furnace"),
         place("items_loom")},
        {R"({"type": "BuildItemAnyConditionData", "_itemNames": ["items_loom", "trap_bear"], "_buildCount": 2})",
         place("items_furnace"), place("trap_bear")},
        {R"({"type": "CookItemConditionData", "_itemName": "food_fish_coocked", "_cookCount": 10})",
         cook("food_fish_raw"), cook("food_fish_coocked")},
        {R"({"type": "CraftItemConditionData", "_itemName": "Wood", "_craftCount": 2})", craft("Stone"), craft("Wood")},
        {R"({"type": "PickupItemConditionData", "_itemName": "Wood", "_pickupCount": 10})", pickUp("Stone"),
         pickUp("Wood")},
        {R"({"type": "ResourceCollectConditionData", "_resourceName": "Wood", "_collectCount": 10})", own(-7),
         own(ItemId("Wood"))},
        {R"({"type": "RepairItemConditionData", "_itemName": "tool_hatchet", "_repairCount": 2})",
         repair("tool_pickaxe"), repair("tool_hatchet")},
        {R"({"type": "RepairAnyItemConditionData", "_repairCount": 2})", nothing, repair("tool_hatchet")},
        {R"({"type": "PickupBlueprintConditionData", "_blueprintCount": 10})",
         [] { Find<BluePrintsModel>()->Adjust(-1); }, [] { Find<BluePrintsModel>()->Adjust(5); }},
        {R"({"type": "PickupCoinConditionData", "_coinCount": 2})", buy(PurchaseID::CraftBoostGold),
         buy(PurchaseID::CoinOne)},
        {R"({"type": "BuyShelterConditionData", "_shelterModelID": "Ship"})",
         [=] { Find<SheltersModel>()->OnUpgrade(ship); }, [=] { Find<SheltersModel>()->OnBuy(ship); }},
        {R"({"type": "UpgradeShelterConditionData", "_shelterModelID": "Ship"})",
         [=] { Find<SheltersModel>()->OnBuy(ship); }, [=] { Find<SheltersModel>()->OnUpgrade(ship); }},
        {R"({"type": "RaiseFoodConditionData", "_targetFood": 90})",
         []
         {
             // Food falls and then rises a little, which is a real gain but not enough. Counting
             // from 100, it goes to 50 and then 55, short of the 90 wanted; the 40 of the matching
             // event brings it to 95.
             Find<PlayerFoodModel>()->AdjustFood(-50);
             Find<PlayerFoodModel>()->AdjustFood(5);
         },
         [] { Find<PlayerFoodModel>()->AdjustFood(40); }},
        {R"({"type": "TombInteractConditionData"})", nothing, openTomb},
        {R"({"type": "BuildDockConditionData"})", nothing, [] { Find<ConstructionDockModel>()->BuildDock(); }},
        {R"({"type": "BuildHouseFoundationConditionData"})", build(Part::Walls), build(Part::Foundation)},
        {R"({"type": "BuildHouseWallsConditionData"})", build(Part::Foundation), build(Part::Walls)},
        {R"({"type": "BuildHouseRoofConditionData"})", build(Part::Door), build(Part::Roof)},
        {R"({"type": "BuildHouseDoorConditionData"})", build(Part::Roof), build(Part::Door)},
    };
    for (const Case& each : cases)
    {
        SCOPED_TRACE(each.condition);
        const auto data = Make(each.condition);
        const auto condition = Run(*data);
        // The controller is made anew for each case and lives until the end of the loop body, so
        // it is still there for the last event. The cast to a reference throws if the mapper names
        // a type that isn't a condition controller.
        const auto made = (*Find<ConditionControllersMapper>())[condition->ConditionID()]->make();
        auto& controller = dynamic_cast<IConditionController&>(*made);
        controller.Register(condition);
        each.other();
        EXPECT_EQ(condition->Progress(), 0);
        each.event();
        // Counting conditions must stand exactly halfway here, as 1 of 2 or 5 of 10. Others have
        // no steps and must be complete after this single event, so they skip the block.
        if (dynamic_cast<CountConditionDataModel*>(&condition->ConditionDataModel()))
        {
            EXPECT_EQ(condition->Progress(), 0.5f);
            each.event();
        }
        EXPECT_TRUE(condition->IsComplete());
        each.event(); // the condition must have stopped listening
        EXPECT_EQ(condition->Progress(), 1);
    }
}

// For these conditions the controller has to write a message to the log when the objective is
// added and leave the progress at 0, rather than complete them or fail.
TEST_F(ObjectivesTest, UndecidableConditionsAreReportedAndStayOpen)
{
    const char* const conditions[] = {
        R"({"type": "KeepFoodConditionData", "_targetFood": 50, "_days": 2})",
        R"({"type": "KeepHealthConditionData", "_targetHealth": 50, "_days": 2})",
        R"({"type": "KeepWaterConditionData", "_targetWater": 50, "_days": 2})",
        R"({"type": "ReachPlaceLeaderboardConditionData", "_targetUpPlace": 2})",
        R"({"type": "ReachScoreLeadboardConditionData", "_targetScore": 2})",
        R"({"type": "LoginLeaderboardConditionData"})",
        R"({"type": "SubscribeDiscordConditionData"})",
    };
    // Made by hand instead of found in the game, so its dependencies have to be injected before a
    // handler is called.
    const auto controller = Create<ObjectiveConditionsController>();
    Find<Core::InjectionSystem>()->Inject(*controller);
    for (const char* const text : conditions)
    {
        SCOPED_TRACE(text);
        const auto data = Make(text);
        const auto condition = Run(*data);
        // The five conditions with a goal end in ": 2}" and must get a counting model; the two
        // login and subscription conditions have no number and must not.
        const auto* const count = dynamic_cast<CountConditionDataModel*>(&condition->ConditionDataModel());
        EXPECT_EQ(count != nullptr, std::string_view(text).find(": 2}") != std::string_view::npos);
        // The objective id is merely borrowed to build a model. What is tested is the condition
        // passed in the list.
        const auto objective =
            Share<ObjectiveModel>(ObjectiveID::Kill3Zombie, *data, ObjectiveModel::ConditionModels{condition}, false);
        controller->OnAddObjectiveHandler(*objective);
        // The message contains the name of the condition, so a line logged for an earlier one
        // doesn't satisfy this check.
        EXPECT_TRUE(log.Contains("Nothing can meet the condition " + std::string(NameOf(condition->ConditionID()))));
        EXPECT_EQ(condition->Progress(), 0);
        // Taken off again before the objective and its data go out of scope at the end of the loop
        // body.
        controller->OnRemoveObjectiveHandler(*objective);
    }
}

// A goal of 25 met in steps of 10 gives 10, 20 and 30, so the third step completes it by
// overshooting. The listener has to be there before each step and gone after the last.
TEST_F(ObjectivesTest, AMetConditionStopsListening)
{
    const auto data = Make(R"({"type": "ResourceCollectConditionData", "_resourceName": "Wood", "_collectCount": 25})");
    const auto condition = Run(*data);
    const auto made = (*Find<ConditionControllersMapper>())[ConditionID::ResourceCollect]->make();
    const auto ownership = Find<ItemsOwnershipModel>();
    // Nobody else may listen to this event, or the check for an empty event at the end would say
    // nothing about the condition. That is why the test stops here if it fails.
    ASSERT_TRUE(ownership->OnItemOwnedByPlayer.IsEmpty());
    dynamic_cast<IConditionController&>(*made).Register(condition);
    for (int i = 1; i <= 3; ++i)
    {
        EXPECT_FALSE(ownership->OnItemOwnedByPlayer.IsEmpty());
        // Goes through the inventory instead of calling the ownership model directly, so it also
        // shows that items added to the player are announced as owned.
        Find<InventoryOperationsModel>()->AddItemToPlayer("Wood", 10);
        EXPECT_EQ(condition->IsComplete(), i == 3);
    }
    EXPECT_TRUE(ownership->OnItemOwnedByPlayer.IsEmpty());
}

// Progress is the share of the 400 health that is gone, and it follows the health both ways: after
// 100 left (0.75) a return to 400 brings it back to 0.
TEST_F(ObjectivesTest, AKrakensTaskIsDoneWhenItIsDead)
{
    const auto data = Make(R"({"type": "KillKrakenConditionData", "_health": 400})");
    const auto condition = Run(*data);
    const auto made = (*Find<ConditionControllersMapper>())[ConditionID::KillKraken]->make();
    dynamic_cast<IConditionController&>(*made).Register(condition);
    // Half a point of health counts as a whole one: 0.5 left gives 399 / 400 = 0.9975, not
    // 0.99875. The task therefore can't look finished while the kraken still has a little health.
    const std::pair<float, float> cases[] = {{400, 0}, {100, 0.75f}, {400, 0}, {0.5f, 0.9975f}, {0, 1}};
    for (const auto& [health, progress] : cases)
    {
        Find<FirstKrakenModel>()->OnKrakenHealthChanged(health);
        // Compared with a tolerance, as 0.9975 has no exact binary form. The health is printed to
        // tell which pair failed.
        EXPECT_FLOAT_EQ(condition->Progress(), progress) << health;
    }
}

// Loads a save that doesn't match the present objectives. An unknown objective is dropped, while a
// known one with a missing or unusable counter is kept and starts from 0.
TEST_F(ObjectivesTest, SavedObjectivesSurviveOtherData)
{
    const auto objectives = Find<ObjectivesModel>();
    Objectives::Data::ObjectivesData saved;
    // The number beside each condition id is an index into IntDatas. The entry with the unknown id
    // 9999 uses index 0, the wood uses index 1, and 77 lies far beyond the two values stored.
    saved.ObjectivesDatas = {
        {0, static_cast<ObjectiveID>(9999), {{0, ConditionID::ResourceCollect}}},
        {1, ObjectiveID::Collect250Wood, {{1, ConditionID::ResourceCollect}}},
        {2, ObjectiveID::Kill3Zombie, {}},                                       // its condition is newer
        {3, ObjectiveID::Collect4Banana, {{77, ConditionID::ResourceCollect}}}}; // a damaged file
    // The 5 belongs to the dropped objective. If it were handed to the next one, the wood would
    // show 5 instead of 100.
    saved.IntDatas = {5, 100};
    // The save is put into the model's data first, because UnpackData builds the objectives from
    // there.
    objectives->Data()->ObjectivesData = saved;
    objectives->UnpackData();
    // Three of the four entries remain, so each later objective moves one place up. The test stops
    // if the count differs, since the lines below reach for these places.
    ASSERT_EQ(objectives->ObjectiveModels().size(), 3u);
    EXPECT_EQ(objectives->Get(0)->GetCurrentInt(), 100);
    EXPECT_EQ(objectives->Get(1)->GetCurrentInt(), 0);
    EXPECT_EQ(objectives->Get(2)->GetCurrentInt(), 0);

    // A round trip through the saved form. The indices are written afresh from the three remaining
    // objectives, and reading them back must give the same objectives and counts.
    objectives->PackData();
    objectives->UnpackData();
    // 100 of 250 wood is 0.4, so the count has kept its link to the right objective.
    EXPECT_EQ(objectives->Get(0)->Progress(), 0.4f);
    EXPECT_EQ(objectives->Get(2)->ObjectiveID(), ObjectiveID::Collect4Banana);
}

// Reads a number from the game before and after each action and compares the difference, so the
// cases don't need to know the starting value of coins or items.
TEST_F(ObjectivesTest, ActionsDoWhatTheySay)
{
    const auto coins = [] { return Find<CoinsModel>()->Coins(); };
    // Gives a flag as 0 or 1, so that switching it on shows up as a difference of 1.
    const auto house = [](Part part)
    { return [part] { return int(Find<TutorialHouseModel>()->GetNeedBuildPart(part)); }; };
    // Generic, since it takes whichever outline model it is given and reads its selection as 0 or
    // 1.
    const auto outline = [](auto model) { return [model] { return int(model->IsSelect()); }; };
    // Whether the cursor controller is among the active ones. The modificator case expects it to
    // be running at first and stopped afterwards, a difference of -1.
    const auto runs = [] {
        return Find<Core::Controllers::ControllersModel>()->ActiveControllerIDs.Contains(
            ControllerID::CursorController);
    };
    struct Case
    {
        // Looked up in the type registry, so it has to match the registered name of the action's
        // data letter for letter.
        const char* type;
        const char* data;
        std::function<int()> value;
        // The expected difference, not the final value. It is negative where the action takes
        // something away or switches it off.
        int added;
    };
    // The cases run in this order in one game and later ones see what earlier ones did. The
    // outline is switched on by one case and off by the next, which gives 1 and then -1; swapped,
    // both would fail. The last case expects the state to go from Default to 0, hence minus
    // Default.
    const Case cases[] = {
        {"RewardGoldActionData", R"({"_goldReward": 50})", coins, 50},
        {"RewardBluePrintsActionData", R"({"_bluePrintsReward": 2})",
         [] { return Find<BluePrintsModel>()->BluePrints(); }, 2},
        {"RewardItemActionData", R"({"_itemName": "food_apple", "_itemCount": 3})",
         [] { return Find<InventoryOperationsModel>()->GetItemCount("food_apple"); }, 3},
        {"ChoiseItemActionData", R"({"_itemName": "tool_hook"})", [] { return Find<HotBarModel>()->EquipCellId(); }, 1},
        {"OutLineMineableStoneActionData", R"({"_outLineTarget": "Banana", "_isSelection": true})",
         outline(Find<OutLineBanana>()), 1},
        {"OutLineMineableStoneActionData", R"({"_outLineTarget": "Banana", "_isSelection": false})",
         outline(Find<OutLineBanana>()), -1},
        {"ActivateTokenActionData", R"({"_tokenName": "Grave", "_isOn": true})",
         [] { return Find<TokensModel>()->TokensCount(); }, 0}, // there is none
        {"ShowGhostDockActionData", R"({"_show": true})",
         [] { return int(Find<ConstructionDockModel>()->NeedBuildDock()); }, 1},
        {"ShowGhostFoundationActionData", R"({"_show": true})", house(Part::Foundation), 1},
        {"ShowGhostWallsActionData", R"({"_show": true})", house(Part::Walls), 1},
        {"ShowGhostRoofActionData", R"({"_show": true})", house(Part::Roof), 1},
        {"ShowGhostDoorActionData", R"({"_show": true})", house(Part::Door), 1},
        {"DisableBuildingCategoriesActionData", R"({"_categories": [1, 2]})",
         [] { return int(Find<BuildingHotBarModel>()->DisabledCategories().size()); }, 2},
        {"ApplyModificatorActionData", R"({"_modificator": "Modificators/Fishing"})", [&] { return int(runs()); }, -1},
        {"ChangeControllersStateActionData", R"({"_controllersStateID": "None"})",
         [] { return int(Find<Core::Controllers::ControllersModel>()->ControllersStateID()); },
         -int(ControllersStateID::Default)},
    };
    // Starts from cell 0, so that choosing the hook, which is expected in cell 1, gives a
    // difference of 1.
    Find<HotBarModel>()->Equp(0);
    for (const Case& each : cases)
    {
        SCOPED_TRACE(each.type);
        const auto made = Types::Find(each.type)->make();
        auto& action = dynamic_cast<ActionBaseData&>(*made);
        std::string error;
        // An action that can't be read ends the whole test, as running it half filled would spoil
        // the state for the cases after it.
        ASSERT_TRUE(Json::Read(each.data, action, error)) << error;
        // The controller is chosen by the id that the action itself reports, so this also checks
        // that type and controller belong together.
        const auto controller = (*Find<ActionControllersMapper>())[action.ActionID()]->make();
        const int before = each.value();
        dynamic_cast<IActionController&>(*controller).Action(action);
        EXPECT_EQ(each.value() - before, each.added);
    }
}

// A reminder that arrives during the tutorial is kept rather than lost: it opens the window soon
// after the tutorial is done. A second reminder in the same game opens nothing.
TEST_F(ObjectivesTest, TheDevicesReminderOpensTheTasksOnce)
{
    const auto isShown = [] { return Views::ViewsSystem::Instance()->IsShow(ViewConfigID::Objectives); };
    Find<LocalNotificationsModel>()->GameStartedFromNotification(LocalNotificationID::Objective);
    application.Run(3);
    EXPECT_FALSE(isShown()) << "there is the tutorial first";
    // No new notification is sent here, so the window seen below must come from the one sent
    // before.
    Find<TutorialModel>()->SetIsPostTutorialCompleted(true);
    application.Run(2.5f);
    EXPECT_TRUE(isShown());
    // Closes the window first, otherwise the last check would see the old one still open.
    Views::ViewsSystem::Instance()->HideAll();
    Find<LocalNotificationsModel>()->GameStartedFromNotification(LocalNotificationID::Objective);
    application.Run(3);
    EXPECT_FALSE(isShown());
}

// ---- The data ----

// Whether the island has everything that the condition needs.
static bool CanBeDone(const ConditionBaseData& condition)
{
    using namespace Conditions;
    // Asks the live models and the item database, so the answer follows the game's data.
    // Conditions of several kinds are told apart by casts that are tried in order.
    const auto items = Core::Model<ItemsDB>();
    const auto exists = [&](const std::string& name) { return items->TryGetItem(name) != nullptr; };
    // A goal equal to the maximum can be reached: 100 of 100 fits, 101 does not.
    const auto fits = [](int wanted, float max) { return static_cast<float>(wanted) <= max; };
    // Stands before the general item check, because here it isn't enough that the item exists; it
    // must be craftable too. GetItem is reached only for a name that was found.
    if (const auto* const data = dynamic_cast<const CraftItemConditionData*>(&condition))
        return exists(data->Subject()) && items->GetItem(data->Subject()).IsCraftable;
    if (const auto* const data = dynamic_cast<const AboutItem*>(&condition))
        return exists(data->Subject());
    if (const auto* const data = dynamic_cast<const ResourceCollectConditionData*>(&condition))
        return exists(data->Subject());
    // For food, health and water the goal is compared with the player's current maximum, so a goal
    // above it counts as impossible.
    if (const auto* const data = dynamic_cast<const RaiseFoodConditionData*>(&condition))
        return fits(data->Subject(), Core::Model<PlayerFoodModel>()->FoodCurrentMax());
    if (const auto* const data = dynamic_cast<const RaiseHealthConditionData*>(&condition))
        return fits(data->Subject(), Core::Model<PlayerHealthModel>()->HealthCurrentMax());
    if (const auto* const data = dynamic_cast<const RaiseWaterConditionData*>(&condition))
        return fits(data->Subject(), Core::Model<PlayerWaterModel>()->WaterCurrentMax());
    // Kinds without a check above count as doable. A new kind that depends on items or limits
    // needs its own branch, or its objectives will be expected in a stack regardless.
    return true;
}

// Goes through every objective of the game and compares its name, goal, rewards and place in the
// stacks. An objective meant for tasks must be offered exactly once if it can be done, and not at
// all otherwise.
TEST_F(ObjectivesTest, StacksOfferAchievableObjectives)
{
    std::map<std::string, int> offers; // the number of stacks by objective
    for (const auto& [id, stack] : Find<Stacks::StacksProvider>()->Map())
        for (const auto& objective : stack->Objectives())
            ++offers[objective->Name()];
    // Ids of the first conditions seen so far. insert reports false for a repeated one, which is
    // how duplicates are found.
    std::set<int> ids;
    for (const auto& objective : Find<ObjectivesProvider>()->All())
    {
        const std::string& name = objective->Name();
        SCOPED_TRACE(name);
        // Stops the test, because front() on an empty list below would be undefined.
        ASSERT_FALSE(objective->Conditions().empty());
        EXPECT_TRUE(ids.insert(objective->Conditions().front()->Id()).second) << "another one has this _id";
        // Null when the condition has no whole-number goal; such objectives skip the comparison
        // with the name.
        const auto* const target = dynamic_cast<const IProgress<int>*>(objective->Conditions().front().get());
        const auto digits = name.find_first_of("0123456789");
        // The excepted name has a digit that isn't compared with the goal.
        if (target && digits != std::string::npos && name != "CraftMuscet3Barrel")
        {
            // atoi stops at the first character that isn't a digit, so "Collect250Wood" gives 250,
            // which must equal the goal.
            EXPECT_EQ(std::atoi(name.c_str() + digits), target->Value());
        }

        // Tutorial objectives, names that begin with two underscores and the tomb's objective must
        // not be in a stack, and they may go without rewards.
        const bool isForTasks = !name.starts_with("Tutorial") && !name.starts_with("__") && name != "TombInteract";
        const bool canBeDone =
            std::ranges::all_of(objective->Conditions(), [](const auto& each) { return CanBeDone(*each); });
        // The bool becomes 0 or 1, so being in two stacks fails just as being in none does. A name
        // that no stack has offered is read as 0 by the map.
        EXPECT_EQ(offers[name], isForTasks && canBeDone)
            << (canBeDone ? "put it into one stack of data/objectives/Stacks.json" : "nobody can do it yet");
        EXPECT_TRUE(!isForTasks || !objective->Rewards().empty());
    }
}

// Checks both sides of the limit: one level below the highest the condition still holds, at the
// highest it doesn't.
TEST_F(ObjectivesTest, TheShipIsToGrowUntilItsLastLevel)
{
    const auto canGrow = Assets::Current().Find<Stacks::Conditions::StackObjectiveCondition>("Stacks/NotTheLargest");
    const auto ship = Find<SheltersModel>()->Find(ShelterModelID::Ship);
    ship->SetLevel(ship->LevelMax() - 1);
    EXPECT_TRUE(canGrow->CheckCondition());
    ship->SetLevel(ship->LevelMax());
    EXPECT_FALSE(canGrow->CheckCondition());
}

TEST_F(ObjectivesTest, ATurnWithoutTiersDoesntBeginThem)
{
    // A new window instead of the game's own, so it has none of the tiers configured there. A turn
    // must then leave the first start of the tiers still pending.
    const auto window = Create<Stacks::ObjectivesWindow>();
    window->Reset();
    window->NextTurn();
    EXPECT_TRUE(window->RequiredObjectives().FirstInit());
}

// Collects the stacks that the window can reach, directly, by priority, through tiers and as
// substacks, and compares them with the numbered ones. Each needs a number above 0, and the totals
// must agree.
TEST_F(ObjectivesTest, EveryStackOfTheWindowHasANumber)
{
    const auto numbers = Find<Stacks::StacksProvider>();
    const auto window = Find<Stacks::ObjectivesWindow>();
    // A copy, since the list is extended below and the window's own must stay as it is.
    std::vector<Ref<Stacks::ObjectivesStack>> used = window->Staks();
    EXPECT_GE(used.size(), 8u);
    used.insert(used.end(), window->HighPriorityStacks().begin(), window->HighPriorityStacks().end());
    for (int i = 0; i < window->RequiredTiersCount(); ++i)
    {
        const auto& tier = window->RequiredObjectives().Tiers()[static_cast<std::size_t>(i)];
        // A tier has to fill the window exactly, with one stack for each objective displayed.
        EXPECT_EQ(static_cast<int>(tier->Stacks().size()), window->ObjectivesToDisplay());
        for (const auto& extended : tier->Stacks())
            used.push_back(extended.stack);
    }
    // The list grows while it is walked, so substacks of substacks are visited as well. The size
    // is read again on each pass, and an index is used because inserting can invalidate iterators.
    // Stacks that contained each other would keep this loop from ending.
    for (std::size_t i = 0; i < used.size(); ++i)
    {
        // Held by value, because the insertion below may move the elements and leave a reference
        // dangling.
        const auto stack = used[i];
        EXPECT_GT(numbers->GetID(stack), 0) << stack->Name();
        used.insert(used.end(), stack->SubStacks().begin(), stack->SubStacks().end());
    }
    EXPECT_EQ(static_cast<int>(used.size()), numbers->ElementsCount()) << "some are never offered";
}
