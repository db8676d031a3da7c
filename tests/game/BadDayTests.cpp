/*
 * Runs the whole game through mishaps such as deaths, broken things, lost files and sudden ends,
 * and checks that nothing is lost, doubled or stuck afterwards. A test puts objects into the
 * loaded world, lets game time pass with application.Run, then ends the game and loads it again
 * from the same save. CloseWindowAndComeBack ends it through the quit event, while a bare Restart
 * stands for a crash. World objects are looked up again after a restart, since the loaded world
 * has new ones.
 */
#include "activities/encounters/EncountersModel.h"
#include "base/building/BuildingHealthModel.h"
#include "base/building/BuildingModeModel.h"
#include "base/building/ReplaceBuildingModel.h"
#include "base/framework/PartBehaviour.h"
#include "base/village/HouseBuilding.h"
#include "base/village/HouseViews.h"
#include "control/combat/IDamageable.h"
#include "control/scenes/SceneTransitionsModel.h"
#include "control/WorldTest.h"
#include "core/ids/ViewConfigID.h"
#include "core/ids/WorldObjectID.h"
#include "crafting/craft/CraftModel.h"
#include "creatures/health/EnemyHealthModel.h"
#include "creatures/spawning/RangeSpawner.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Terrain.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemsDB.h"
#include "items/repair/RepairingItemsModel.h"
#include "items/service/Currencies.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/world/ItemPickup.h"
#include "items/world/LootObject.h"
#include "persistence/StorageModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/death/tomb/TombModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/objects/WorldObjectCreator.h"
#include "world/objects/WorldObjectsModel.h"
#include "world/time/GameTimeModel.h"

using namespace Game;
using namespace Game::Models;
using namespace Game::Views;
using Framewright::Runtimes::PartBehaviour;

namespace
{
// Everything that can go wrong on the island. Each game ends as it does for players, who close the window.
class BadDay : public WorldTest
{
protected:
    BadDay() { Find<TutorialModel>()->CompleteTutorial(); }

    void CloseWindowAndComeBack()
    {
        Push({.kind = WindowEvent::Kind::Quit});
        application.RunFrame();
        ASSERT_TRUE(application.IsQuitRequested());
        Restart();
        WaitUntilLoaded();
    }
    // Keeps x and z and replaces y. SampleHeight counts from the terrain's own position, so that
    // is added to it.
    Vector3 OnGround(Vector3 place) const
    {
        const Ref<Terrain> ground = application.Scenes().FindObjectOfType<Terrain>();
        place.y = ground->GetTransform().Position().y + ground->SampleHeight(place);
        return place;
    }
    GameObject& Put(WorldObjectID kind, const Vector3& place, float heading = 0)
    {
        GameObject& object =
            Find<WorldObjectCreator>()->Create(kind, place, Math::FromEuler(0, heading, 0)).GetGameObject();
        // Gives the new object one frame in the world before the test uses it.
        application.RunFrame();
        return object;
    }
    // Counts what the model of saveable objects holds, so after a restart it tells what the save
    // brought back.
    static std::size_t Standing(WorldObjectID kind)
    {
        return Find<WorldObjectsModel>()->SaveableObjectModels[kind].size();
    }
    static int Count(const char* item) { return Find<InventoryOperationsModel>()->GetItemCount(item); }
    void Travel(EnvironmentSceneID scene)
    {
        scenes->TransitionToEnvironment(scene, true);
        WaitUntilLoaded();
        application.Run(0.5);
    }

    // This initialiser runs after WorldTest's constructor but before the body of BadDay's.
    // OnGround searches the scenes for the terrain, so the world has to be loaded by then.
    const Vector3 home = OnGround({-10, 0, -75});
};
} // namespace

TEST_F(BadDay, ABrokenBoxLeavesItsContent)
{
    GameObject& box = Put(WorldObjectID::items_box_wooden_small, home);
    const Ref<LootObject> content = box.GetComponent<LootObject>();
    content->Open();
    for (const char* const item : {"Wood", "Stone"})
        content->ItemsContainer().AddItems(ItemsDB::Instance().GetItem(item).Id, 5);
    ViewsSystem::Instance()->HideAll();
    // The box that gets broken below is thus one that came from the save, with its content, and
    // not the one that was just filled.
    CloseWindowAndComeBack();

    Find<WorldObjectsModel>()
        ->SaveableObjectModels[WorldObjectID::items_box_wooden_small]
        .front()
        ->GetComponent<IDamageable>()
        ->Damage(1000, nullptr);
    application.Run(2);
    EXPECT_EQ(Standing(WorldObjectID::items_box_wooden_small), 0u);
    // The second return checks that the dropped items are saved too, now that the box which held
    // them is gone.
    CloseWindowAndComeBack();
    int found = 0;
    // Only pickups near the box count, and only those that still hold an item. Their counts are
    // added up, so it doesn't matter how the content was split.
    for (const auto& pickup : application.Scenes().FindObjectsOfType<ItemPickup>())
        if (glm::distance(pickup->GetTransform().Position(), home) < 3 && pickup->IsHasItem())
            found += pickup->ItemToAdd()->Count();
    // 5 wood and 5 stone. A smaller sum means that something was lost, a larger one that it was
    // doubled.
    EXPECT_EQ(found, 10);
}

TEST_F(BadDay, CoinsAndBlueprintsTakenBeforeACrashArentDoubled)
{
    const auto coins = Find<CoinsModel>();
    const auto blueprints = Find<BluePrintsModel>();
    const int before = coins->Coins(), blueprintsBefore = blueprints->BluePrints();
    LootObject& box = *Put(WorldObjectID::items_box_wooden_small, home).GetComponent<LootObject>();
    box.Open();
    for (const char* const currency : {"coins", "blueprints"})
        box.ItemsContainer().AddItems(ItemsDB::Instance().GetItem(currency).Id, 5);
    // Saves while the currencies still lie in the box. They are taken only after this, so the save
    // and the running game differ when the game breaks off.
    Find<Core::Storage::StorageModel>()->SaveChanged();
    application.Run(1);
    Click(application.Scenes().FindByName("TakeAll")->GetComponent<RectTransform>());
    EXPECT_EQ(coins->Coins(), before + 5);
    EXPECT_EQ(blueprints->BluePrints(), blueprintsBefore + 5);

    Restart(); // without having left the game
    WaitUntilLoaded();
    LootObject& again = *Find<WorldObjectsModel>()
                             ->SaveableObjectModels[WorldObjectID::items_box_wooden_small]
                             .front()
                             ->GetComponent<LootObject>();
    // Nobody opens the box in this run, so its content is loaded by hand before it is counted.
    again.LoadData();
    const auto inBox = [&](const char* item)
    { return again.ItemsContainer().GetItemsCount(ItemsDB::Instance().GetItem(item).Id); };
    // The crash may leave the 5 coins in the box or in the purse, and both are right: before + 5
    // or (before + 5) + 0. If the purse had been saved without the box, the sum would be before +
    // 10.
    EXPECT_EQ(Find<CoinsModel>()->Coins() + inBox("coins"), before + 5);
    EXPECT_EQ(Find<BluePrintsModel>()->BluePrints() + inBox("blueprints"), blueprintsBefore + 5);
}

// As in a backup that was restored in part.
TEST_F(BadDay, ThingsWhosePlaceWasLostStandBesideOneAnotherWhereTravellersArrive)
{
    // 23 things in all, each put at the same spot, so they can't simply fall back to places that
    // were free.
    constexpr std::pair<WorldObjectID, std::size_t> kinds[] = {
        {WorldObjectID::items_box_wooden_small, 8},
        {WorldObjectID::items_box_wooden_large, 8},
        {WorldObjectID::Furnance, 4},
        {WorldObjectID::defense_wall_wood_high, 2},
        {WorldObjectID::construction_building_house, 1},
    };
    std::vector<std::string> places;
    // The UUID of an object's data is also the name of its file in the save folder, which is what
    // gets removed below.
    for (const auto& [kind, count] : kinds)
        for (std::size_t i = 0; i < count; ++i)
            places.push_back(Put(kind, home).GetComponent<WorldObjectModel>()->Data()->UUID());
    Find<Core::Storage::StorageModel>()->SaveChanged();
    // The files are removed while the game is closed. A running game still has the places in
    // memory and could write them again.
    Close();
    for (const std::string& place : places)
        EXPECT_TRUE(std::filesystem::remove(saveFolder / place));
    // The second start shows that the places found in the first one hold, and that nothing is
    // moved or counted twice.
    for (int start = 0; start < 2; ++start)
    {
        Restart();
        WaitUntilLoaded();
        application.Run(2);
        const Vector3 arrival = SceneTransitionsModel::DefaultPoint()->Position();
        for (const auto& [kind, count] : kinds)
        {
            SCOPED_TRACE(NameOf(kind));
            EXPECT_EQ(Standing(kind), count);
            for (const Ref<WorldObjectModel>& thing : Find<WorldObjectsModel>()->SaveableObjectModels[kind])
            {
                const Vector3 place = thing->GetTransform().Position();
                EXPECT_LT(glm::distance(place, arrival), 20);
                EXPECT_NEAR(place.y, OnGround(place).y, 0.2f);
                // The terrain goes on below the water, so being on the ground isn't enough.
                EXPECT_GT(place.y, 0) << "in the sea";
                const Bounds room = Physics::BoundsOf(thing->GetGameObject());
                // Raising the box by 0.2 keeps its lower side clear of a low plot under the thing.
                const Vector3 middle = room.center + Math::Up * 0.2f; // it may stand on a building plot
                // The bounds are aligned with the world's axes, hence the rotation of identity.
                // The query also finds the thing's own colliders and may touch the terrain on a
                // slope; anything else means that two things stand in each other.
                for (const auto& other : Physics::OverlapBox(
                         middle, room.extents, glm::identity<Quaternion>(), Layers::Visible, Triggers::Ignore))
                    EXPECT_TRUE(
                        other->GetTransform().IsChildOf(thing->GetTransform()) ||
                        dynamic_cast<TerrainCollider*>(other.Get()))
                        << other->Name();
            }
        }
    }
}

TEST_F(BadDay, ASleeperUpstairsWakesThereAndNewPartsStand)
{
    Put(WorldObjectID::construction_wood_foundation_square, home);
    // Two walls face each other, 1.5 to either side of the middle, and the one at the back is
    // turned by 180 degrees. They carry the roof at 3.1.
    for (const float side : {-1.0f, 1.0f})
        Put(WorldObjectID::construction_wood_wall_solid, home + Vector3(0, 0.3f, 1.5f * side), side > 0 ? 0 : 180);
    Put(WorldObjectID::construction_wood_roof_square, home + Vector3(0, 3.1f, 0));
    player->SetPosition(home + Vector3(0, 3.6f, 0));
    application.Run(12); // until the player's place has been saved
    const float height = Place().y;
    // Makes sure that he stands on the roof before the game ends. Had he fallen through, the
    // comparison after the return would prove nothing.
    EXPECT_GT(height, home.y + 3);
    // Put after the wait for the save, so only the closing of the game can still store it. With
    // the first one that makes the 2 foundations expected below.
    Put(WorldObjectID::construction_wood_foundation_square, home + Vector3(3, 0, 0));

    CloseWindowAndComeBack();
    application.Run(2);
    EXPECT_NEAR(Place().y, height, 0.1);
    EXPECT_EQ(Standing(WorldObjectID::construction_wood_foundation_square), 2u);
    EXPECT_EQ(Standing(WorldObjectID::construction_wood_wall_solid), 2u);
}

TEST_F(BadDay, ASleeperInAHutOnAWolfsPostWakesAlone)
{
    const Transform& post = application.Scenes().FindByName("Wolf in the north")->GetTransform();
    const Vector3 bed = post.Position();
    Put(WorldObjectID::construction_wood_foundation_square, bed);
    // Turns one offset around the bed to close all four sides: heading 0 gives (0, 0.3, 1.5) and
    // heading 180 gives (0, 0.3, -1.5). Each wall is turned by the same heading.
    for (const float heading : {0.0f, 90.0f, 180.0f, 270.0f})
        Put(WorldObjectID::construction_wood_wall_solid, bed + Math::FromEuler(0, heading, 0) * Vector3(0, 0.3f, 1.5f),
            heading);
    Put(WorldObjectID::construction_wood_roof_square, bed + Vector3(0, 3.1f, 0));
    player->SetPosition(bed + Vector3(0, 0.4f, 0));
    application.Run(1);
    CloseWindowAndComeBack();
    // Looks after each frame and not just at the end, so a creature that appears beside the bed
    // and is moved or walks off at once is still noticed.
    for (int frame = 0; frame < 120; ++frame)
    {
        application.RunFrame();
        // 1.5 is the distance from the bed to the middle of each wall.
        for (const auto& creature : application.Scenes().FindObjectsOfType<EnemyHealthModel>())
            ASSERT_GT(Math::Distance(creature->GetTransform().Position(), bed), 1.5f) << "after " << frame << " frames";
    }
}

TEST_F(BadDay, TheDeadFindWhatTheyPaidFor)
{
    PutToolsAway();
    ItemsContainer& inventory = Find<InventoryModel>()->ItemsContainer();
    inventory.RemoveAllItems();
    const auto axe = Share<SavableItem>(ItemsDB::Instance().GetItem("tool_hatchet_stone"), 1);
    // The axe is broken when its repair begins. It also lies in the inventory, at index 3, so it
    // belongs to the things that the dead leave behind.
    axe->GetProperty(ItemProperty::Name::Durability)->Float.Current = 0;
    inventory.SetItem(3, axe);
    // Longer than the 25 seconds that run before the window is closed, so the repair can't just
    // have run its course by then.
    axe->GetProperty(ItemProperty::Name::RepairTime)->Float.Default = 100;
    Find<RepairingItemsModel>()->AddItem(axe);
    // A copy, so the shorter duration doesn't change the entry in the items' database.
    ItemData spear = ItemsDB::Instance().GetItem("weapon_spear_stone");
    spear.Recipe.Duration = 20;
    Find<CraftModel>()->TryAddItem(spear);

    Find<PlayerHealthModel>()->KillPlayer();
    // The spear takes 20 seconds. After 15 it must still be in the making, and after 10 more, at
    // 25, it must be done: crafting goes on while the player is dead.
    application.Run(15);
    ASSERT_EQ(Standing(WorldObjectID::Tomb), 1u);
    EXPECT_FALSE(Find<CraftModel>()->Craft().empty());
    application.Run(10);
    EXPECT_TRUE(Find<CraftModel>()->Craft().empty());
    CloseWindowAndComeBack();
    application.Run(2);

    const auto tomb =
        Find<WorldObjectsModel>()->SaveableObjectModels[WorldObjectID::Tomb].front()->GetComponent<TombModel>();
    // Only the axe lies in the tomb, and it is whole because its repair was paid for. The spear
    // was finished after the death and isn't among the tomb's items.
    ASSERT_EQ(tomb->Items().size(), 1u);
    EXPECT_FALSE(tomb->Items()[0]->IsBroken());
    // The view is open in the new run as well: whoever closes the window while dead comes back
    // dead. The call to at throws if there is no such view.
    const auto lose = ViewsSystem::Instance()->ActiveViews().at(ViewConfigID::Lose).back();
    // The list holds views by another type than Component, so the cast finds the component behind
    // it, and the reference keeps the view's identity. Click then takes the button by its path
    // below the view.
    Click(Ref<Component>(&dynamic_cast<Component&>(*lose), lose.Identity()), "Panel/PlayAgain");
    application.Run(1);
    // Back in life, he has the spear with him, while the axe waits in the tomb.
    EXPECT_EQ(Count("weapon_spear_stone"), 1);
    EXPECT_EQ(Count("tool_hatchet_stone"), 0);
}

TEST_F(BadDay, GravesAndChestsWhereAHouseIsBuiltStandOutsideItsWallsAfterwards)
{
    struct
    {
        const char* name;
        float side; // of its middle, where the things are put
    } constexpr houses[] = {
        {"Village/House 1", 0}, {"Village/Fence south", 0}, {"Village/Alchemy", 0}, {"Village/Gate", 2.8f}};
    constexpr std::array kinds{WorldObjectID::Tomb, WorldObjectID::items_box_wooden_small, WorldObjectID::Furnance};
    // Each thing must have been moved out of the walls, but not far: within 10 of the middle of
    // one of the houses.
    const auto expectOutside = [&]
    {
        for (const WorldObjectID kind : kinds)
            for (const auto& thing : Find<WorldObjectsModel>()->SaveableObjectModels[kind])
            {
                const Vector3 place = thing->GetTransform().Position();
                const auto isNear = [&](const auto& house)
                {
                    const Vector3 middle = application.Scenes().FindByName(house.name)->GetTransform().Position();
                    return Math::Distance(middle, place) < 10;
                };
                EXPECT_TRUE(std::ranges::any_of(houses, isNear)) << thing->Name();
                // A small sphere half a unit above the thing's place, so that the floor it stands
                // on isn't taken for a wall. The colliders belong to parts of a house, hence the
                // search through their parents.
                for (const Ref<Collider>& wall :
                     Physics::OverlapSphere(place + Vector3(0, 0.5f, 0), 0.2f, Layers::Visible, Triggers::Ignore))
                    EXPECT_FALSE(wall->GetGameObject().GetComponentInParent<HouseBuilding>())
                        << thing->Name() << " at " << place.x << ", " << place.z;
            }
    };
    // Adds 4 x 3 = 12 things with each call. Those from earlier calls stay, so later checks cover
    // them as well.
    const auto putIn = [&]
    {
        for (const auto& house : houses)
            for (const WorldObjectID kind : kinds)
                Put(kind,
                    application.Scenes().FindByName(house.name)->GetTransform().TransformPoint({house.side, 0, 0}));
    };
    // The second after the acts lets their effects take place before the caller checks.
    const auto forAll = [&](const auto& act)
    {
        for (const auto& house : houses)
            act(*application.Scenes().FindByName(house.name)->GetComponent<HouseBuilding>());
        application.Run(1);
    };
    putIn();
    // First case: the things were there before the building began. They are checked at the start
    // of the work and again when it is complete, since the walls may differ between the two.
    forAll([](HouseBuilding& house) { house.StartBuildingProcess(false); });
    expectOutside();
    forAll([](HouseBuilding& house) { house.CompleteBuildingProcess(); });
    expectOutside();
    // Second case: the things stand inside finished houses, and loading has to move them out. The
    // return after that checks that their new places were saved.
    putIn(); // as in old saves
    CloseWindowAndComeBack();
    application.Run(1);
    expectOutside();
    CloseWindowAndComeBack();
    expectOutside();

    // Third case: the houses are destroyed, things are put where they stood, and the repair brings
    // the walls back around them.
    forAll([](HouseBuilding& house) { house.GetComponent<BuildingHealthModel>()->SetHealth(0); });
    putIn();
    forAll([](HouseBuilding& house) { GetCurrentLevelDestroyableBuilding(house)->RestoreBuilding(); });
    expectOutside();
}

// The counterpart to the test above: what stands in the open space under a roof isn't inside a
// wall, so loading must leave it alone.
TEST_F(BadDay, ABoxBelowTheForgesRoofStaysThere)
{
    const auto forge = application.Scenes().FindByName("Village/Forge")->GetComponent<HouseBuilding>();
    forge->StartBuildingProcess(false);
    forge->CompleteBuildingProcess();
    application.Run(6); // until it has risen
    // In the forge's own space, so the spot stays below the roof whichever way the forge is
    // turned.
    const Vector3 place = forge->GetTransform().TransformPoint({0.7f, 0.1f, -0.6f});
    Put(WorldObjectID::items_box_wooden_small, place);
    CloseWindowAndComeBack();
    application.Run(1);
    const auto& boxes = Find<WorldObjectsModel>()->SaveableObjectModels[WorldObjectID::items_box_wooden_small];
    EXPECT_LT(Math::Distance(boxes.front()->GetTransform().Position(), place), 0.5f);
}

TEST_F(BadDay, TheDeadStayWhereTheyFellHoweverOftenThePlayerComesBack)
{
    player->SetPosition(home);
    application.Run(1);
    Find<PlayerHealthModel>()->KillPlayer();
    application.Run(1);
    // Measured a second after the death, when the body has come to rest.
    const float height = Place().y;
    // Each return starts from what the last one saved. A body that sinks or rises a little with
    // each load would add that up, and leave the margin of 0.1 after a few rounds.
    for (int i = 0; i < 3; ++i)
    {
        CloseWindowAndComeBack();
        application.Run(1);
        EXPECT_NEAR(player->Position().y, height, 0.1);
    }
}

TEST_F(BadDay, KillersDontWaitForThePlayerAtHome)
{
    const auto clock = Find<GameTimeModel>();
    // It has to be night for the encounter and the wolves.
    clock->SetTicks(clock->GetHourTicks(22));
    Find<Encounters::EncountersModel>()->LocationEncounters().back()->Init(home); // two captains
    for (int i = 0; i < 3; ++i)
        application.Scenes().FindByName("Creatures/Wolf at the road")->GetComponent<RangeSpawner>()->SpawnAfterTime(0);
    application.Run(2);
    const Vector3 start = application.Scenes().FindByName("Arrival/Start")->GetTransform().Position();
    player->SetPosition(start);
    // Names what stands within 25 of the place where the player starts again. Chickens are left
    // out, as they do no harm.
    const auto near = [&]
    {
        std::vector<std::string> names;
        for (const auto& creature : application.Scenes().FindObjectsOfType<EnemyHealthModel>())
            if (!creature->GetGameObject().Name().starts_with("animal_chicken") &&
                glm::distance(creature->GetTransform().Position(), start) < 25)
                names.push_back(creature->GetGameObject().Name());
        return names;
    };
    // These two belong to posts elsewhere and are carried to the start, to cover creatures that
    // have a home to return to. The next loop does the same for the besiegers and the night's
    // wolves, which have none there.
    for (const char* const post : {"Creatures/Wolf in the north", "Creatures/Crab at the wreck"})
        application.Scenes().FindByName(post)->GetComponentInChildren<EnemyHealthModel>()->GetTransform().SetPosition(
            OnGround(start + Vector3(3, 0, 3)));
    for (const auto& creature : application.Scenes().FindObjectsOfType<EnemyHealthModel>())
        if (creature->GetGameObject().Name() == "CaptainBesieger" || creature->GetGameObject().Name() == "NightWolf")
            creature->GetTransform().SetPosition(OnGround(start + Vector3(-3, 0, 3)));
    application.Run(3);
    // Proves that the place was really crowded, with the two from the posts and at least three
    // others. Without this the check for an empty place below could pass for the wrong reason.
    EXPECT_GE(near().size(), 5u);

    Find<PlayerHealthModel>()->KillPlayer();
    application.Run(15);
    const auto lose = ViewsSystem::Instance()->ActiveViews().at(ViewConfigID::Lose).back();
    Click(Ref<Component>(&dynamic_cast<Component&>(*lose), lose.Identity()), "Panel/PlayAgain");
    application.Run(1);
    EXPECT_THAT(near(), testing::IsEmpty());
    // A minute of standing there gives anything that was only sent a short way off the time to
    // come back.
    application.Run(60);
    EXPECT_EQ(Find<PlayerHealthModel>()->Health(), Find<PlayerHealthModel>()->HealthMax());
}

TEST_F(BadDay, AJourneyEndsTheMovingOfAHouse)
{
    Put(WorldObjectID::construction_building_house, home);
    Find<CoinsModel>()->SetCoins(20);
    // Finds the house anew with each call, because a journey or a restart replaces the object.
    const auto house = []
    {
        return Find<WorldObjectsModel>()
            ->SaveableObjectModels[WorldObjectID::construction_building_house]
            .front()
            ->GetComponent<PartBehaviour>();
    };
    // Pays the price by hand, 20 - 5 = 15 coins, and takes the house up, which hides the real one.
    // Each caller then breaks the move off before the house is set down.
    const auto move = [&]
    {
        Find<CoinsModel>()->Pay(5);
        Find<ReplaceBuildingModel>()->ReplaceConstruction(house());
        EXPECT_FALSE(house()->GetGameObject().IsActiveSelf());
        application.Run(0.2);
    };
    // The move must be undone as a whole: the coins are 20 again, the house is visible at its old
    // place, and the building mode is off. Pressing the key then shows that the mode can still be
    // entered and isn't stuck.
    const auto isBack = [&]
    {
        EXPECT_EQ(Find<CoinsModel>()->Coins(), 20);
        EXPECT_TRUE(house()->GetGameObject().IsActiveSelf());
        EXPECT_LT(glm::distance(house()->GetTransform().Position(), home), 0.1);
        EXPECT_FALSE(Find<BuildingModeModel>()->BuildingActive());
        Press(Key::B);
        application.Run(0.1);
        Release(Key::B);
        application.Run(0.1);
        EXPECT_TRUE(Find<BuildingModeModel>()->BuildingActive());
    };
    // The same move is broken off twice, first by a journey to another scene and back, then by
    // closing the game.
    move();
    Travel(EnvironmentSceneID::Church);
    Travel(EnvironmentSceneID::MainIsland);
    isBack();
    move();
    CloseWindowAndComeBack();
    isBack();
}
