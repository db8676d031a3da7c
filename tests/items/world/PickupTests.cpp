/*
 * Checks how items and coins get from the world to the player: in flying bags, by a tap, by the E
 * key, by a long look, from plants, and out of boxes. A test puts something into a scene, lets
 * simulated time pass, and compares item counts, coin balances and the objects left in the scene.
 * The PickupTest fixture listens to the pick-up event and to the gathered message from its
 * constructor on, and turns both into short texts. Tests fetch these with Take, which also clears
 * them, so an expectation covers what happened since the last fetch. The WorldTest cases run on
 * the island instead, and one of them saves and restarts the game.
 */
#include "control/ControlTest.h"
#include "control/WorldTest.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/camera/VirtualCamera.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Terrain.h"
#include "engine/render/SpriteRenderer.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/containers/InventoryViewModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/Currencies.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/windows/ItemPopups.h"
#include "items/world/CoinObjectsModel.h"
#include "items/world/DropModels.h"
#include "items/world/ItemPickup.h"
#include "items/world/ItemPickUpTimeDelay.h"
#include "items/world/LootObject.h"
#include "items/world/PickUpsModel.h"
#include "persistence/StorageModel.h"
#include "services/statistics/StatisticsModel.h"
#include "ui/hud/ActionsLogModel.h"
#include "ui/Refusals.h"
#include "world/mineables/MineableObject.h"
#include "world/objects/WorldObjectModel.h"

using namespace Game;
using namespace Game::Models;
using testing::ElementsAre;
using testing::IsEmpty;

namespace
{
// The fixture hands itself to both events as the listener, with Object as a base, as the struct
// that counts saves further down also has.
class PickupTest : public ControlTest, public Object
{
protected:
    PickupTest()
    {
        // Both listeners write into one list, so a test sees their order too. Three gathered
        // pieces of wood give "told 3 Wood" and then "picked up 3 Wood".
        Find<PickUpsModel>()->OnPickUp.Add(this, &PickupTest::OnPickUp);
        Find<ActionsLogModel>()->AddListener<MessageInventoryGatheredData>(this, &PickupTest::OnGathered);
    }
    // Covers the inventory and the hot bar together: 47 Wood in one and 35 in the other count as
    // 82.
    int Count(std::string_view name) const { return Find<InventoryOperationsModel>()->GetItemCount(name); }
    // Gives a new item object at each call, so tests can compare pointers to learn whether the
    // very same item arrived.
    static std::shared_ptr<SavableItem> Make(std::string_view name, int count)
    {
        return Share<SavableItem>(ItemsDB::Instance().GetItem(name), count);
    }
    void FillTheContainers()
    {
        // Only the inventory is emptied. The hot bar keeps what it has, such as the hand in its
        // first cell, and just its free cells get Stone. The loop ends when GetEmptyCell finds
        // nothing, so SetItem has to make the cell count as occupied.
        Find<InventoryModel>()->ItemsContainer().RemoveAllItems();
        for (ItemsContainer* const container :
             {&Find<InventoryModel>()->ItemsContainer(), &Find<HotBarModel>()->ItemsContainer()})
            while (const Ref<CellModel> cell = container->GetEmptyCell())
                cell->SetItem(Make("Stone", 50));
    }
    // Looks for a record by the end of its file name, directly in the save folder and not in
    // folders below it. It tells whether a dropped bag is on disk, so it only means something
    // after a save.
    bool IsBagSaved() const
    {
        return std::ranges::any_of(
            std::filesystem::directory_iterator(saveFolder), [](const auto& file)
            { return file.path().filename().string().ends_with("2754714f871b44a7920af44532dc3743"); });
    }
    // Puts an item into the middle of the view, where the player notices it.
    Ref<ItemPickup> PutBeforePlayer(const std::shared_ptr<SavableItem>& item)
    {
        // With both flags false the bag doesn't fly to the player but waits to be taken. The
        // position is then set outright, so that the bag is where the view points whatever the
        // drop did to it. The 0.1 seconds run here already count as looking at the bag. The
        // returned reference turns false once the bag is destroyed, which tests use as the sign
        // that it was taken.
        const Ref<GameObject> bag = Find<DropItemModel>()->DropItemFloating(item, InView(1.2f), false, false);
        bag->GetTransform().SetPosition(InView(1.2f));
        application.Run(0.1);
        return bag->GetComponent<ItemPickup>();
    }
    std::vector<std::string> Take() { return std::exchange(_notes, {}); }
    // The most sounds of this name that are heard at once.
    int LoudestMoment(std::string_view sound, double seconds)
    {
        // Counts after each frame and keeps the highest count, since a total over the whole time
        // would say nothing about overlap. Names are compared by their end, so "PickUp" doesn't
        // also match a clip called "PickUpCoin".
        std::ptrdiff_t most = 0;
        for (double end = Time::Now() + seconds; Time::Now() < end;)
        {
            application.RunFrame();
            most = std::max(
                most, std::ranges::count_if(
                          Audio::Current().Sounds(), [&](const PlayedSound& played)
                          { return played.isPlaying && played.clip->Name().ends_with(sound); }));
        }
        return static_cast<int>(most);
    }

private:
    void OnPickUp(const std::string& name, int count) { Note("picked up", name, count); }
    void OnGathered(const MessageInventoryGatheredData& data) { Note("told", data.ItemData->Name, data.CountItems); }
    void Note(const char* what, const std::string& name, int count)
    {
        _notes.push_back(std::string(what) + " " + std::to_string(count) + " " + name);
    }

    std::vector<std::string> _notes;
};
} // namespace

// A blow leaves the count as it was, and the wood arrives during the two seconds after it. Each
// round checks both sides of that delay.
TEST_F(PickupTest, TheWoodOfATreeFliesIntoTheInventory)
{
    const auto tree = AddObjects(R"([{"name": "Tree", "position": [0, 0, 3], "MineableTree": {
        "_root": ".", "m_Loot": {"m_ItemName": "Wood"}, "_amountResources": 10}}])")
                          .front()
                          ->GetComponent<Sundrift::MineableObject>();
    const int before = Count("Wood");
    // The blows bring the gain to 3, 6, 9 and 12. The tree is set up with 10, so the fourth blow
    // still gives its full 3 and isn't cut down to the 1 that would be left.
    for (int blow = 1; blow <= 4; ++blow)
    {
        tree->OnToolHit({}, {}, {{Sundrift::ToolPurpose::CutWood, 3}});
        EXPECT_EQ(Count("Wood"), before + 3 * (blow - 1));
        application.Run(2);
        EXPECT_EQ(Count("Wood"), before + 3 * blow);
        EXPECT_THAT(Take(), ElementsAre("told 3 Wood", "picked up 3 Wood"));
    }
    EXPECT_FALSE(application.Scenes().FindObjectOfType<ItemPickup>());
    EXPECT_EQ(Find<StatisticsModel>()->GatheredResources(), 12u);
}

TEST_F(PickupTest, WhatFliesToThePlayerIsHeardAndNotAllAtOnce)
{
    // The twelve bags start in the same frame from the same place, so without a limit their sounds
    // would fall together.
    for (int i = 0; i < 12; ++i)
        Find<DropItemModel>()->DropItemFloating(Make("Wood", 1), {0, 1, 2}, true, true);
    const int most = LoudestMoment("PickUp", 3);
    // The lower bound matters as much as the upper one: silence would satisfy "at most 3" as well.
    EXPECT_GE(most, 1);
    EXPECT_LE(most, 3);
}

// Items in a flying bag already belong to the player, even in saves.
TEST_F(PickupTest, AGameSavedWhileABagFliesHasItsItemsOnce)
{
    const auto axe = Make("tool_hatchet_stone", 1);
    // A worn value, 17 of 80, marks this axe, so that it can be told from another one after
    // loading.
    axe->GetProperty(ItemProperty::Name::Durability)->SetValue(ItemProperty::Float{17, 80});
    const int before = Count("tool_hatchet_stone");
    Find<DropItemModel>()->DropItemFloating(axe, {0, 1, 2}, true, true);
    // The first save comes before any frame has run, while the items still belong to the bag, so
    // the bag must be on disk.
    Find<Core::Storage::StorageModel>()->SaveChanged();
    EXPECT_TRUE(IsBagSaved());
    // Goes on frame by frame to stop right when the count rises. A longer run could pass the
    // moment in which the player owns the axe and the bag is still in the scene, which the next
    // assertion demands.
    while (Count("tool_hatchet_stone") == before)
        application.RunFrame();
    ASSERT_TRUE(application.Scenes().FindObjectOfType<ItemPickup>());
    // From here the player's containers hold the axe. If the bag were still saved, loading would
    // bring the axe back twice.
    Find<Core::Storage::StorageModel>()->SaveChanged();
    EXPECT_FALSE(IsBagSaved());

    LoadCoreScene();
    application.Run(0.5);
    ASSERT_EQ(Count("tool_hatchet_stone"), before + 1);
    std::vector<float> durabilities;
    for (const auto& cell : Find<HotBarModel>()->ItemsContainer().Cells())
        if (cell->IsHasItem() && cell->Item()->Name() == "tool_hatchet_stone")
            durabilities.push_back(cell->Item()->GetProperty(ItemProperty::Name::Durability)->Float.Current);
    // The player may have owned such an axe before, so the list can hold other values too. One of
    // them has to be the 17.
    EXPECT_THAT(durabilities, testing::Contains(17));
}

// Whenever the game is saved and killed, the items exist exactly once.
TEST_F(WorldTest, ABagLeavesTheWorldAsItsItemsReachThePlayer)
{
    std::string whereabouts;
    // Samples the flight at five moments. At 0 and 0.3 seconds the wood must still be in the bag,
    // at 2 seconds it must be in the player's hands, and for 0.9 and 1.0 either is right as long
    // as the sum is 3.
    for (const double seconds : {0.0, 0.3, 0.9, 1.0, 2.0})
    {
        // Measured anew in each round, because the wood of earlier rounds stays with the player: 3
        // more after the first round, 6 more after the second.
        const auto had = Find<InventoryOperationsModel>()->GetItemCount("Wood");
        const auto wood = Share<SavableItem>(ItemsDB::Instance().GetItem("Wood"), 3);
        Find<DropItemModel>()->DropItemFloating(wood, Place() + Vector3(0, 1, 2), true, true);
        application.Run(seconds);
        Find<Core::Storage::StorageModel>()->SaveChanged();
        Restart();
        WaitUntilLoaded();
        const int inHand = Find<InventoryOperationsModel>()->GetItemCount("Wood") - had;
        int lying = 0;
        for (const Ref<ItemPickup>& bag : application.Scenes().FindObjectsOfType<ItemPickup>())
        {
            if (bag->ItemToAdd()->Name() != "Wood") // one of the island's own finds
                continue;
            lying += bag->ItemToAdd()->Count();
            // Clears the ground for the next round, where this wood would otherwise be counted a
            // second time.
            bag->PickUp();
        }
        EXPECT_EQ(inHand + lying, 3) << seconds;
        whereabouts += inHand > 0 ? "hand " : "ground ";
    }
    EXPECT_THAT(whereabouts, testing::StartsWith("ground ground "));
    EXPECT_THAT(whereabouts, testing::EndsWith(" hand "));
}

TEST_F(WorldTest, TheApplesOfTheIslandCanBePicked)
{
    application.Run(2);                                                      // until the loading view has closed
    application.Scenes().FindObjectOfType<FreeLookCamera>()->y.value = 0.7f; // looks down at the plants
    const Ref<Terrain> ground = application.Scenes().FindObjectOfType<Terrain>();
    int picked = 0;
    for (const auto& bush : application.Scenes().FindObjectsOfType<ItemPickUpTimeDelayModel>())
    {
        // Stops picking after four bushes. The rest are passed over, so the test doesn't depend on
        // how many the island has beyond that.
        if (bush->ItemName() != "food_apple" || picked == 4)
            continue;
        // The player is moved and not turned. Flattening the view direction and stepping back 1.3
        // m along it from the bush puts the bush straight ahead of him. The height comes from the
        // terrain, since the bush may stand on a slope.
        Vector3 way = Camera::Main()->GetTransform().Forward();
        way.y = 0;
        const Vector3 before = bush->GetTransform().Position() - glm::normalize(way) * 1.3f;
        player->SetPosition({before.x, ground->GetTransform().Position().y + ground->SampleHeight(before), before.z});
        application.Run(0.3);
        Click();
        EXPECT_FALSE(bush->IsHasItem()) << bush->Name();
        // A bush gives 3 apples, so the totals are 3, 6, 9 and 12. The counter goes up inside the
        // expectation itself.
        EXPECT_EQ(Find<InventoryOperationsModel>()->GetItemCount("food_apple"), 3 * ++picked);
    }
    // Without this, an island with no apples to pick would pass.
    EXPECT_EQ(picked, 4);
}

TEST_F(PickupTest, TheKeyTakesABagWhereverItLiesAboutThePlayer)
{
    // The pine stands straight ahead and draws the player's look, so the key has to find bags that
    // he isn't looking at.
    const Ref<GameObject> tree = AddObjects(R"([{"template": "Pine", "position": [0, 0, 1.4]}])").front();
    const auto wallBehind = R"([{"layer": "Scenery", "BoxCollider": {"center": [0, 1, -1], "size": [4, 2, 0.2]}}])";
    // Puts a rope at an angle and a distance from the player, presses E and returns how many ropes
    // he gained. With 180 degrees and 1.6 m the rope lies at z = -1.6, right behind him.
    const auto take = [this](float side, float distance)
    {
        const Vector3 place = Math::FromEuler(0, side, 0) * Vector3(0, 0, distance);
        const ItemPickup& bag = PutIntoWorld(Make("resource_rope", 1), place);
        // Fetched before the key is pressed, because the bag may be gone afterwards. If it is
        // still there, it is destroyed below, or the next call could take it and count it as its
        // own.
        const Ref<GameObject> root = bag.Root()->GetGameObject();
        const int before = Count("resource_rope");
        application.Run(0.3);
        Tap(Key::E);
        application.Run(0.1);
        if (root)
            DestroyNow(root);
        return Count("resource_rope") - before;
    };
    for (const float side : {75.0f, 130.0f, 180.0f, 250.0f})
        for (const float distance : {0.5f, 1.2f, 2.2f})
            EXPECT_EQ(take(side, distance), 1) << side << " degrees aside, " << distance << " m away";
    // The reach ends somewhere between the 2.2 m that worked above and these 3.5 m.
    EXPECT_EQ(take(180, 3.5f), 0) << "too far away";
    // The wall is 0.2 thick around z = -1, so it fills -1.1 to -0.9. The rope at -1.6 is within
    // reach but behind it. The wall is added last because it would block the earlier rounds too.
    AddObjects(wallBehind);
    EXPECT_EQ(take(180, 1.6f), 0) << "behind a wall";
    EXPECT_EQ(player->RaycastData.Value()->HitObject(), tree) << "a blow is still for the tree";
}

TEST_F(PickupTest, ABagThatDoesNotFitWaitsWhereItLanded)
{
    FillTheContainers();
    // Frees a single cell, which is room for just one stack of 50. The first bag fills it, and the
    // second finds nothing.
    Find<InventoryModel>()->ItemsContainer().ClearCell(3);
    Find<DropItemModel>()->DropItemFloating(Make("Wood", 50), {0, 1, 2}, true, true);
    application.Run(2);
    Find<DropItemModel>()->DropItemFloating(Make("Wood", 10), {0, 1, 2}, true, true);
    application.Run(2);
    // Only the bag that fitted is reported. The one that stays behind raises neither notification.
    EXPECT_THAT(Take(), ElementsAre("told 50 Wood", "picked up 50 Wood"));
    const Ref<ItemPickup> left = application.Scenes().FindObjectOfType<ItemPickup>();
    ASSERT_TRUE(left);
    EXPECT_EQ(left->ItemToAdd()->Count(), 10);
    RaycastHit hit;
    // A ray from above must meet the bag's own collider, so the waiting bag can still be aimed at.
    // The position in its model must equal the one in the scene, and not the place from which it
    // was thrown.
    const Vector3 place = left->GetTransform().Position();
    EXPECT_TRUE(Physics::Raycast({{place.x, 5, place.z}, {0, -1, 0}}, hit));
    EXPECT_EQ(hit.collider->GetComponent<ItemPickup>(), left);
    EXPECT_EQ(left->GetComponent<WorldObjectModel>()->Position(), place);
}

TEST_F(PickupTest, ATapTakesTheSeenItemWithItsValues)
{
    const auto axe = Make("tool_hatchet_stone", 1);
    axe->GetProperty(ItemProperty::Name::Durability)->SetValue(ItemProperty::Float{17, 80});
    const Ref<ItemPickup> bag = PutBeforePlayer(axe);
    EXPECT_FALSE(player->CanUseWeapon); // the tap doesn't strike
    Click();
    EXPECT_FALSE(bag);
    // Compares pointers: the item itself moves over, and its durability with it. It lands in cell
    // 1 because cell 0 holds the hand.
    EXPECT_EQ(Find<HotBarModel>()->ItemsContainer().GetItem(1), axe);
    EXPECT_THAT(Take(), ElementsAre("told 1 tool_hatchet_stone", "picked up 1 tool_hatchet_stone"));

    PutBeforePlayer(Make("Wood", 4));
    // Together with the 0.1 seconds in PutBeforePlayer this makes 0.8 seconds of looking, just
    // under the second that is needed. The next 0.5 bring it to 1.3.
    application.Run(0.7);
    EXPECT_THAT(Take(), IsEmpty());
    application.Run(0.5); // looking at an item for a second is enough, without a tap
    EXPECT_THAT(Take(), ElementsAre("told 4 Wood", "picked up 4 Wood"));
}

TEST_F(PickupTest, TheHotBarIsForWhatTheHandCanUse)
{
    // Empties the inventory so that the list below holds only what the loop adds. The hot bar
    // keeps its hand, which therefore comes first there.
    Find<InventoryModel>()->ItemsContainer().RemoveAllItems();
    for (const std::string name :
         {"resource_bones", "equipment_sailor_shoes", "component_gear", "weapon_spear_wooden", "medical_bandage",
          "items_campfire", "weapon_bomb_small"})
    {
        PutBeforePlayer(Make(name, 1));
        Click();
    }
    // Lists the items in the order of the cells and skips empty ones, so the expectations check
    // the order of filling as well.
    const auto names = [](const ItemsContainer& container)
    {
        std::vector<std::string> found;
        for (const auto& cell : container.Cells())
            if (cell->IsHasItem())
                found.push_back(cell->Item()->Name());
        return found;
    };
    EXPECT_THAT(
        names(Find<InventoryModel>()->ItemsContainer()),
        ElementsAre("resource_bones", "equipment_sailor_shoes", "component_gear"));
    EXPECT_THAT(
        names(Find<HotBarModel>()->ItemsContainer()),
        ElementsAre("hand", "weapon_spear_wooden", "medical_bandage", "items_campfire", "weapon_bomb_small"));
}

TEST_F(PickupTest, ItemsWithoutRoomStayInTheBag)
{
    FillTheContainers();
    // A stack of Wood ends at 50, so these two have room for 15 and 3. Of the 20 in the bag 18 fit
    // and 2 stay, and the player has 35 + 47 + 18 = 100.
    Find<HotBarModel>()->ItemsContainer().SetItem(2, Make("Wood", 35));
    Find<InventoryModel>()->ItemsContainer().SetItem(4, Make("Wood", 47));
    const Ref<ItemPickup> bag = PutBeforePlayer(Make("Wood", 20));
    Click();
    ASSERT_TRUE(bag);
    EXPECT_EQ(bag->ItemToAdd()->Count(), 2);
    EXPECT_EQ(Count("Wood"), 100);
    EXPECT_THAT(Take(), ElementsAre("told 18 Wood", "picked up 18 Wood"));

    // A popup offers to buy more room.
    Find<CoinsModel>()->Adjust(1000);
    // The popup was asked for by the tap above. The coins are there to pay for the new cells,
    // after which a second tap takes the 2 that were left.
    application.Run(0.5);
    const auto popup = SceneManager::Current().FindObjectOfType<Game::Views::InventoryIsFillPopupView>();
    ASSERT_TRUE(popup);
    popup->Expand();
    application.Run(0.5);
    Click();
    EXPECT_FALSE(bag);
    EXPECT_EQ(Count("Wood"), 102);
}

TEST_F(PickupTest, WhoeverCanBuyNoMoreRoomIsToldThatHeHasNone)
{
    while (!Find<InventoryViewModel>()->IsMaxExpandLevel())
        Find<InventoryViewModel>()->ExpandCellsForever();
    // Has to come after the expansion, which would otherwise add empty cells and make room for the
    // wood.
    FillTheContainers();
    const Ref<ItemPickup> bag = PutBeforePlayer(Make("Wood", 1));
    // Created before the tap so that it is there when the refusal is given.
    RefusalReader refusals;
    Click();
    EXPECT_EQ(refusals.Last(), "Inventory is full");
    EXPECT_TRUE(bag);
}

TEST_F(PickupTest, ABlowInAFightAsksForNoMoreRoom)
{
    FillTheContainers();
    const auto bag = PutBeforePlayer(Make("Wood", 1));
    // The wolf stands 4 m behind the player, out of his sight. The same tap on the same bag is
    // made with the wolf there and again without it, so the wolf alone makes the difference.
    const auto enemy = AddObjects(R"([{"template": "animal_wolf", "position": [0, 0, -4]}])").front();
    const auto isAsked = []
    { return static_cast<bool>(SceneManager::Current().FindObjectOfType<Game::Views::InventoryIsFillPopupView>()); };
    Click();
    EXPECT_FALSE(isAsked());
    DestroyNow(enemy);
    Click();
    EXPECT_TRUE(isAsked());
    EXPECT_TRUE(bag);
}

TEST_F(PickupTest, FruitThatDoesNotFitWaitsForRoomOrLiesOnTheGround)
{
    FillTheContainers();
    Find<CoinsModel>()->Adjust(1000);
    const Ref<GameObject> tree = AddObjects(R"([{"name": "Tree", "components": [
        {"type": "ItemPickUpTimeDelayModel", "_data": {"_uuid": "tree"}, "_itemName": "food_apple", "_itemCount": 5, "_spawnTime": 300},
        {"type": "ItemPickUpTimeDelayController", "_model": "."},
        {"type": "CursorIdentifier", "_cursorID": "PickupTimeDelayCursor"},
        {"type": "SphereCollider", "radius": 0.2}]}])")
                                     .front();
    tree->GetTransform().SetPosition(InView(1.2f));
    const auto spot = tree->GetComponent<ItemPickUpTimeDelayModel>();
    application.Run(0.1);
    Click();
    // Nothing fits, so the whole crop stays on the tree and no bag is made of it.
    EXPECT_TRUE(spot->IsHasItem());
    SceneManager::Current().FindObjectOfType<Game::Views::InventoryIsFillPopupView>()->Expand();
    application.Run(0.5);
    EXPECT_FALSE(spot->IsHasItem()); // taken as soon as there was room
    EXPECT_EQ(Count("food_apple"), 5);

    FillTheContainers();
    Find<InventoryModel>()->ItemsContainer().RemoveItems(Make("food_apple", 1)->Id, 5);
    FillTheContainers();
    // Seven apples leave room for 3 of the 5 that the tree gives. Now that a part fits, the tree
    // is emptied: 7 + 3 = 10 are with the player, and the other 2 lie in a bag.
    Find<InventoryModel>()->ItemsContainer().SetItem(3, Make("food_apple", 7)); // of 10
    // Ripens the fruit at once, where the tree would take 300 seconds.
    spot->SetRemainingTime(0);
    application.Run(0.1);
    Click();
    EXPECT_FALSE(spot->IsHasItem());
    EXPECT_EQ(Count("food_apple"), 10);
    const Ref<ItemPickup> rest = application.Scenes().FindObjectOfType<ItemPickup>();
    ASSERT_TRUE(rest);
    EXPECT_EQ(rest->ItemToAdd()->Count(), 2);
}

TEST_F(PickupTest, AToolThatComesBackAtItsPlaceIsTakenWhole)
{
    // No count is given for this place, and a single tool is what must come of it.
    const Ref<GameObject> place = AddObjects(R"([{"name": "Place", "components": [
        {"type": "ItemPickUpTimeDelayModel", "_data": {"_uuid": "place"}, "_itemName": "tool_hook", "_spawnTime": 300},
        {"type": "ItemPickUpTimeDelayController", "_model": "."},
        {"type": "CursorIdentifier", "_cursorID": "PickupTimeDelayCursor"},
        {"type": "SphereCollider", "radius": 0.2}]}])")
                                      .front();
    place->GetTransform().SetPosition(InView(1.2f));
    application.Run(0.1);
    Click();
    EXPECT_FALSE(place->GetComponent<ItemPickUpTimeDelayModel>()->IsHasItem());
    EXPECT_EQ(Count("tool_hook"), 1);
}

TEST_F(PickupTest, CoinsTakenByHandNeedNoRoom)
{
    // With every cell taken, the coins can only get through because they go to the balance and not
    // into a cell.
    FillTheContainers();
    const int coins = Find<CoinsModel>()->Coins();
    const Ref<ItemPickup> bag = PutBeforePlayer(Make("coins", 7));
    Click();
    EXPECT_FALSE(bag);
    EXPECT_EQ(Find<CoinsModel>()->Coins(), coins + 7);
}

TEST_F(PickupTest, FruitGrowsBackWhileTheGameRuns)
{
    // Builds the same tree at both calls. The equal _uuid ties the second one to what was saved
    // for the first. The renderer is listed as the crop, so it shows whether there is fruit.
    const auto add = [&]
    {
        const Ref<GameObject> tree = AddObjects(R"([{"name": "Tree", "components": [
            {"type": "ItemPickUpTimeDelayModel", "_data": {"_uuid": "tree"}, "_itemName": "food_apple", "_itemCount": 3, "_spawnTime": 30},
            {"type": "ItemPickUpTimeDelayController", "_model": ".", "_crop": [{"object": ".", "component": "MeshRenderer"}]},
            {"type": "MeshRenderer"},
            {"type": "CursorIdentifier", "_cursorID": "PickupTimeDelayCursor"},
            {"type": "SphereCollider", "radius": 0.2}]}])")
                                         .front();
        tree->GetTransform().SetPosition(InView(1.2f));
        application.Run(0.1);
        return tree->GetComponent<ItemPickUpTimeDelayModel>();
    };
    const Ref<ItemPickUpTimeDelayModel> tree = add();
    EXPECT_TRUE(tree->GetComponent<Renderer>()->IsEnabled());
    Click();
    // The second tap finds the tree already empty, so the count stays at 3.
    Click();
    EXPECT_EQ(Count("food_apple"), 3);
    application.Run(10);
    EXPECT_NEAR(tree->RemainingTime(), 20, 0.1);
    // The remaining time has to be on disk before the tree is destroyed, since the next tree reads
    // it from there.
    Find<Core::Storage::StorageModel>()->SaveChanged();
    DestroyNow(tree->GetGameObject());

    const Ref<ItemPickUpTimeDelayModel> again = add();
    // About 30 - 10 = 20 seconds are left. The tolerance is wider than above because building the
    // tree runs another 0.1 seconds.
    EXPECT_NEAR(again->RemainingTime(), 20, 0.2);
    EXPECT_FALSE(again->GetComponent<Renderer>()->IsEnabled());
    application.Run(20);
    EXPECT_TRUE(again->IsHasItem());
    EXPECT_TRUE(again->GetComponent<Renderer>()->IsEnabled());
    Click();
    EXPECT_EQ(Count("food_apple"), 6);
}

TEST_F(PickupTest, DroppedItemsFallBeforeThePlayerAndNotIntoWalls)
{
    const auto wood = Make("Wood", 7);
    const Ref<GameObject> bag = Find<DropItemModel>()->DropItem(wood);
    // Without an obstacle the bag starts one metre ahead of the player and one metre up.
    EXPECT_NEAR(Math::Distance(bag->GetTransform().Position(), Place() + Vector3(0, 1, 1)), 0, 0.01);
    EXPECT_EQ(bag->GetComponent<ItemPickup>()->ItemToAdd(), wood);
    application.Run(0.8); // after a full second of looking the player would take it back
    EXPECT_NEAR(bag->GetTransform().Position().y, 0, 0.03);

    // The wall is 1 deep around z = 1.1 and so reaches from 0.6 to 1.6. The usual spot at z = 1
    // would be inside it, so the bag has to start nearer to the player.
    AddObjects(R"([{"name": "Wall", "position": [0, 1, 1.1], "BoxCollider": {"size": [4, 2, 1]}}])");
    EXPECT_LT(Find<DropItemModel>()->DropItem(wood)->GetTransform().Position().z, 0.5f);

    const auto nails = Find<DropItemModel>()->DropItem(Make("component_nails", 2));
    EXPECT_EQ(nails->GetComponentInChildren<SpriteRenderer>()->Sprite(), "component_nails"); // what the bag holds
}

TEST_F(PickupTest, ManyItemsLieInBoxesAndCoinsGoToThePlayer)
{
    std::vector<std::shared_ptr<SavableItem>> items{Make("coins", 30)};
    for (int i = 1; i <= 7; ++i)
        items.push_back(Make("Wood", i));
    const int coins = Find<CoinsModel>()->Coins();
    const auto boxes = Find<DropContainerModel>()->DropContainer({0, 0, 5}, 1, items, false);
    // The coins are paid at once, without the player opening anything, and don't use up a cell in
    // the boxes.
    EXPECT_EQ(Find<CoinsModel>()->Coins(), coins + 30);
    // Writes one character for each cell, the count or a dot. Seven stacks need two boxes of five
    // cells: the first is full, and the second has 6 in its first cell and 7 in its last.
    std::vector<std::string> contents;
    for (const Ref<GameObject>& box : boxes)
    {
        std::string& text = contents.emplace_back();
        for (const auto& cell : box->GetComponent<LootObject>()->ItemsContainer().Cells())
            text += cell->IsHasItem() ? std::to_string(cell->Item()->Count()) : ".";
    }
    EXPECT_THAT(contents, ElementsAre("12345", "6...7"));

    // A box goes away only when it is closed while empty. The first closing finds items in it, and
    // emptying it alone doesn't remove it, so it takes the second closing.
    const Ref<LootObject> loot = boxes.back()->GetComponent<LootObject>();
    loot->Close();
    loot->ItemsContainer().RemoveAllItems();
    application.RunFrame();
    EXPECT_TRUE(loot);
    loot->Close();
    application.RunFrame();
    EXPECT_FALSE(loot);
}

TEST_F(PickupTest, ItemsThatAFullBoxCannotHoldLieBesideIt)
{
    // Replaces the template by a box that starts with no open cells, so that nothing fits into it.
    const JsonDocument box(R"([{"template": "drop_container_big", "LootObject": {"_countOpenStart": 0}}])");
    Assets::Current().AddTemplate("drop_container_big", std::move(ObjectReader("test").Read(box.Root()).front()));
    EXPECT_THAT(
        Find<DropContainerModel>()->DropContainer({0, 0, 5}, 1, {Make("Wood", 4), Make("Stone", 6)}, true), IsEmpty());
    application.Run(2);
    std::vector<std::string> lying;
    for (const Ref<ItemPickup>& bag : application.Scenes().FindObjectsOfType<ItemPickup>())
        lying.push_back(bag->ItemToAdd()->Name() + " " + std::to_string(bag->ItemToAdd()->Count()));
    // The order in which the scene lists the bags doesn't matter here.
    EXPECT_THAT(lying, testing::UnorderedElementsAre("Wood 4", "Stone 6"));
    EXPECT_FALSE(application.Scenes().FindObjectOfType<LootObject>());
}

TEST_F(PickupTest, CoinsLandBeforeWallsAndFlyToANearbyPlayer)
{
    AddObjects(R"([{"name": "Wall", "position": [11, 1, 0], "BoxCollider": {"size": [1, 4, 8]}}])");
    const int coins = Find<CoinsModel>()->Coins();
    // One coin flies towards a wall half a metre away, and stops there.
    application.GetRandom().Script({1.0, 0.5});
    Find<CoinObjectsModel>()->SpawnAtPosition(3, {10, 0, 0}, {10, 1, 0}, 2, "Boar");
    const Ref<CoinObject> coin = application.Scenes().FindObjectOfType<CoinObject>();
    // The wall's near side is at x = 11 - 0.5 = 10.5, and the coin stops 0.125 before it, at
    // 10.375.
    EXPECT_NEAR(Math::Distance(coin->attachedPosition(), {10.375f, 0.5f, 0.125f}), 0, 0.01);
    // The player is still about 10 m away, so the coin lies there and the balance stays. It flies
    // only after he is moved to within a metre of it.
    application.Run(3);
    EXPECT_EQ(Find<CoinsModel>()->Coins(), coins);
    player->SetPosition({9.5f, 0.05f, 0});
    // Counts the saves that happen while the coin is collected. One coin object brings all 3
    // coins, and collecting it must not cause a save by itself.
    struct : Object
    {
        int count = 0;
        void Hear() { ++count; }
    } saves;
    Find<Core::Storage::StorageModel>()->OnSaveChanged.Add(&saves, &decltype(saves)::Hear);
    application.Run(2);
    EXPECT_EQ(Find<CoinsModel>()->Coins(), coins + 3);
    EXPECT_FALSE(application.Scenes().FindObjectOfType<CoinObject>());
    EXPECT_EQ(saves.count, 0) << "they wait for the next save";
}

TEST_F(PickupTest, AHandfulOfCoinsDoesNotSoundAllAtOnce)
{
    const int coins = Find<CoinsModel>()->Coins();
    Find<CoinObjectsModel>()->SpawnAtPosition(40, {10, 0, 0}, {10, 1, 0}, 1, "Chest");
    // Lets the coins come to rest while the player is far off. Moving him among them then starts
    // them all at the same time, which is the loudest case.
    application.Run(3);
    player->SetPosition({10, 0.05f, 0});
    const int most = LoudestMoment("PickUpCoin", 1);
    // All 40 must have arrived within the one second that was listened to, so the limit on sounds
    // doesn't hold back the coins themselves.
    EXPECT_EQ(Find<CoinsModel>()->Coins(), coins + 40);
    EXPECT_GE(most, 2);
    EXPECT_LE(most, 5);
}
