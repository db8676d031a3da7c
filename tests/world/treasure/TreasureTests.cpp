/*
 * Opens the coast chest as a player would and checks the popup, the coins, the controls and the
 * saved items afterwards. The fixture puts a chest in view, so a test opens it with one click,
 * lets game time run and then compares the popup with the filling held by CoastLootChestModel.
 * Popup and filling are looked up anew at each call, since closing the popup or restarting the
 * game changes what is there. A wait of 6 seconds comes before the Gold, Take or Again button is
 * expected to work, because they do nothing while a wheel still rolls.
 */
#include "base/building/BuildingModeModel.h"
#include "control/combat/IDamageable.h"
#include "control/ControlTest.h"
#include "core/ids/ViewConfigID.h"
#include "engine/scene/Template.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/Currencies.h"
#include "items/world/LootObject.h"
#include "persistence/StorageModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/treasure/CoastChests.h"
#include "world/treasure/TreasureLootPopup.h"

using namespace Game;
using namespace Game::Models;
using namespace Game::Views;

namespace
{
// Never has another item to offer.
class EmptySea : public Object
{
public:
    TreasureLootModel::Item Answer(TreasureID, int, const std::vector<std::string>&) { return nullptr; }
};

class TreasureTest : public ControlTest
{
protected:
    TreasureTest()
    {
        TakeAdvertsAway();
        Look();
    }
    // Adds a chest that the player looks at.
    void Look()
    {
        AddObjects(R"([{"name": "Chest", "template": "CoastChest", "SphereCollider": {"radius": 0.5}}])")
            .front()
            ->GetTransform()
            .SetPosition(InView(1.5f));
        application.Run(0.1);
    }
    void Open()
    {
        Click();
        application.Run(0.1);
    }
    // Gives null unless the views system reports the popup as shown, so a popup object that is
    // still in the scene after closing counts as closed.
    static Ref<TreasureLootPopupView> Popup()
    {
        const auto popup = SceneManager::Current().FindObjectOfType<TreasureLootPopupView>();
        return ViewsSystem::Instance()->IsShow(ViewConfigID::CoastLootPopup) ? popup : nullptr;
    }
    static TreasureFilling& Filling() { return *Find<CoastLootChestModel>()->Filling(); }
    // Called before Open, this decides what the wheels will show, in the order of the calls.
    static void Put(const std::string& name, int count)
    {
        Filling().AddLootItem(Share<SavableItem>(Find<ItemsDB>()->GetItem(name), count));
    }
    static bool IsRolling(const Ref<RouletteSlotView>& slot)
    {
        return slot->State() != RouletteSlotView::RollState::NOT_MOVING;
    }
};
} // namespace

TEST_F(TreasureTest, TheWheelsStopInTurnAndTheirItemsCanBeTaken)
{
    Open();
    ASSERT_TRUE(Popup());
    const auto slots = Popup()->Slots();
    ASSERT_EQ(slots.size(), 4u);
    EXPECT_FALSE(input->HaveControl());
    // The popup has taken the controls, so the building key must not reach the game behind it.
    Press(Key::B);
    application.RunFrame();
    EXPECT_FALSE(Find<BuildingModeModel>()->BuildingActive());
    std::vector<std::size_t> stopped;
    // The limit of 600 frames makes a wheel that never stops fail the comparison below instead of
    // hanging the test. An index is added once, in the first frame that finds its wheel still.
    for (int frame = 0; frame < 600 && stopped.size() < slots.size(); ++frame)
    {
        application.RunFrame();
        for (std::size_t i = 0; i < slots.size(); ++i)
            if (!IsRolling(slots[i]) && std::ranges::find(stopped, i) == stopped.end())
                stopped.push_back(i);
    }
    EXPECT_THAT(stopped, testing::ElementsAre(0, 1, 2, 3));
    EXPECT_EQ(Heard("WindowOpen"), 1);
    EXPECT_EQ(Heard("Count"), 4) << "each wheel clicks into place";
    // A copy, to be compared by Id with what the restarted game has loaded.
    const auto items = Filling().LootItems;

    // After a restart the window has the same items, and its wheels stand still.
    Find<Core::Storage::StorageModel>()->SaveChanged();
    Restart();
    application.Run(0.1);
    ASSERT_EQ(Filling().LootItems.size(), items.size());
    for (std::size_t i = 0; i < items.size(); ++i)
        EXPECT_EQ(Filling().LootItems[i]->Id, items[i]->Id);
    EXPECT_TRUE(Filling().Spined);
}

TEST_F(TreasureTest, EscapeClosesTheChestAndItsItemsStay)
{
    Open();
    ASSERT_TRUE(Popup());
    const auto items = Filling().LootItems;
    application.Run(1);
    Tap(Key::Escape);
    application.Run(0.5);
    EXPECT_FALSE(Popup());
    // One press of Escape must close the popup and go no further; it must not open the settings as
    // well.
    EXPECT_FALSE(ViewsSystem::Instance()->IsShow(ViewConfigID::Settings));
    EXPECT_TRUE(input->HaveControl());
    Open();
    EXPECT_TRUE(Popup());
    EXPECT_EQ(Filling().LootItems, items);
}

TEST_F(TreasureTest, ThePlayerIsSafeWhileWatchingTheWheels)
{
    const Ref<ViewsSystem> views = ViewsSystem::Instance();
    const auto health = Find<PlayerHealthModel>();
    const Ref<GameObject> zombie = Instantiate(
        Assets::Current().FindTemplate("zombie_base"), Place() + Vector3(1, 0, 0), glm::identity<Quaternion>());
    // Three popups, each closed with and without taking the items, make six rounds with the same
    // zombie.
    for (const ViewConfigID id :
         {ViewConfigID::CoastLootPopup, ViewConfigID::DeadManLootPopup, ViewConfigID::TreasureHuntLootPopup})
        for (const bool takesIt : {true, false})
        {
            SCOPED_TRACE(testing::Message() << NameOf(id) << ", takes it: " << takesIt);
            zombie->GetComponent<IDamageable>()->Damage(0, player->GetGameObject());
            // Full health at the start of each round undoes harm from the time between popups, so
            // the check for 100 after 6 + 2 seconds speaks only for the time with this popup.
            health->SetHealth(100);
            const Ref<IView> popup = views->Show(id);
            application.Run(6);
            views->Hide(views->Show(ViewConfigID::Settings)); // as when the settings were opened over it
            application.Run(2);
            EXPECT_EQ(health->Health(), 100);
            if (takesIt)
                dynamic_cast<TreasureLootPopupView&>(*popup).OnTakeAll();
            application.Run(0.5);
            views->HideAll();
            application.Run(0.5);
            // Whichever way the popup was closed, time must run at its normal speed and the player
            // must have the controls back.
            EXPECT_EQ(Time::TimeScale(), 1);
            EXPECT_TRUE(input->HaveControl());
            if (const auto rest = application.Scenes().FindObjectOfType<LootObject>()) // it lies before the chest
                DestroyNow(rest->GetGameObject());
            application.Run(0.1);
        }
}

TEST_F(TreasureTest, DoubledStacksMayBeLargerThanOthers)
{
    Find<CoinsModel>()->SetCoins(30);
    Put("resource_rope", 15);
    Put("Stone", 4);
    Put("food_apple", 1);
    Put("medical_bandage", 2); // in the special place
    Open();
    application.Run(6);
    Click(Popup(), "Panel/Content/Buttons/Gold");
    application.Run(0.2);
    // Doubling costs 25 coins: 30 - 25 = 5.
    EXPECT_EQ(Find<CoinsModel>()->Coins(), 5);
    EXPECT_FALSE(Popup());
    EXPECT_TRUE(input->HaveControl());
    const auto loot = SceneManager::Current().FindObjectOfType<LootObject>();
    ASSERT_TRUE(loot);
    std::vector<int> counts;
    for (const auto& cell : loot->ItemsContainer().Cells())
        if (cell->IsHasItem())
            counts.push_back(cell->Item()->Count());
    // The first three stacks are doubled, 15 to 30, 4 to 8 and 1 to 2, while the 2 bandages in the
    // special place stay 2.
    EXPECT_THAT(counts, testing::ElementsAre(30, 8, 2, 2));
    // Once the loot is handed over, the chest keeps neither the items nor the mark that they were
    // doubled.
    EXPECT_TRUE(Filling().LootItems.empty());
    EXPECT_FALSE(Filling().DoubleUsed);
}

// What still rolls past the middle looks like what was drawn.
TEST_F(TreasureTest, NothingIsTakenOrPaidForBeforeAllWheelsStandStill)
{
    Find<CoinsModel>()->SetCoins(30);
    Open();
    const auto slots = Popup()->Slots();
    while (IsRolling(slots[0]))
        application.RunFrame();
    // Makes sure that the clicks below fall into the time when one wheel stands and another still
    // rolls.
    ASSERT_TRUE(IsRolling(slots[3]));
    for (const char* const button : {"Gold", "Take"})
        Click(Popup(), std::string("Panel/Content/Buttons/") + button);
    // This wheel already stands still, but it too has to wait for the others.
    Click(slots[0], "Again");
    application.Run(0.2);
    EXPECT_EQ(Find<CoinsModel>()->Coins(), 30);
    ASSERT_TRUE(Popup());
    application.Run(6);
    // The same button works now, so the earlier click was refused for its moment and not because
    // the button was not found.
    Click(Popup(), "Panel/Content/Buttons/Take");
    application.Run(0.2);
    EXPECT_FALSE(Popup());
}

TEST_F(TreasureTest, AWheelIsTurnedAgainOnlyForAnotherItem)
{
    Find<CoinsModel>()->SetCoins(30);
    Open();
    application.Run(6);
    const auto before = Filling().LootItems;
    Click(Popup()->Slots()[0], "Again");
    application.Run(5);
    EXPECT_EQ(Find<CoinsModel>()->Coins(), 20);
    // The new item must differ from all the items drawn before, not just from the one that it
    // replaces. Turning the wheel cost 10 of the 30 coins.
    for (const auto& item : before)
        EXPECT_NE(Filling().LootItems[0]->Id, item->Id);
    EXPECT_FALSE(IsRolling(Popup()->Slots()[0]));

    EmptySea sea;
    // The handler is added by address, so sea has to live until the click below has been dealt
    // with.
    Find<TreasureLootModel>()->OnGetCellRespinLootItem.Add(&sea, &EmptySea::Answer);
    Click(Popup()->Slots()[1], "Again");
    application.Run(1);
    // Without another item the wheel costs nothing: the coins stay at 20 instead of falling to 10,
    // and the old item stays in its place.
    EXPECT_EQ(Find<CoinsModel>()->Coins(), 20);
    EXPECT_EQ(Filling().LootItems[1], before[1]);
}
