/*
 * Plays the container windows as a player would: events of a finger, the mouse or a key go in,
 * frames are run, and the contents of the bag, hot bar, worn clothes or a chest are compared as
 * text. The fixture opens windows, finds views by ID and turns an element's place into one on the
 * screen. Helpers that open a window run some time, so that its view is there afterwards. In the
 * text an empty cell before a filled one is "-", empty cells at the end are left out, and a single
 * item has no number.
 */
#include "core/ids/ItemIDs.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "core/injection/InjectionMapper.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollRect.h"
#include "items/containers/ContainersModel.h"
#include "items/containers/ExpandsModel.h"
#include "items/containers/InventoryEquipmentModel.h"
#include "items/containers/InventoryViewModel.h"
#include "items/info/InfoPanelViews.h"
#include "items/PlayerItems.h"
#include "items/service/Currencies.h"
#include "items/windows/ContainerViews.h"
#include "items/windows/ExpandInventory.h"
#include "items/windows/InventoryButton.h"
#include "items/windows/ItemPopups.h"
#include "items/windows/PurchaseButton.h"
#include "items/world/DropModels.h"
#include "items/world/LootObject.h"
#include "story/tutorial/TutorialHilight.h"
#include "ui/hud/CommonViews.h"
#include "ui/popups/PopupViews.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/consumption/PlayerBleedingDamagerModel.h"
#include "vitals/consumption/PlayerConsumeModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "vitals/water/PlayerWaterModel.h"

using namespace Game;
using namespace Game::Models;
using namespace Game::Views;

namespace
{
// The windows with containers, used with the mouse and with fingers.
class ItemWindows : public PlayerItems
{
protected:
    ItemWindows()
    {
        // The tests name cells by number, so the bag must start empty. The hot bar keeps the bare
        // hand in its cell 0.
        inventory->RemoveAllItems();
        application.Run(0.3);
    }

    // Takes the last view in the list of this ID, or gives an empty Ref if none is open, which
    // tests use to say that nothing is shown. The cast is to a reference, so a view of another
    // type throws std::bad_cast instead of looking like a closed window.
    template <class T>
    static Ref<T> Shown(ViewConfigID id)
    {
        const auto& views = ViewsSystem::Instance()->ActiveViews();
        const auto found = views.find(id);
        return found == views.end() || found->second.empty()
                   ? Ref<T>()
                   : Ref<T>(&dynamic_cast<T&>(*found->second.back()), found->second.back().Identity());
    }
    Ref<InventoryPlayerView> OpenInventory()
    {
        Click(Shown<InventoryInteractView>(ViewConfigID::InventoryInteract));
        application.Run(0.5);
        return Shown<InventoryPlayerView>(ViewConfigID::InventoryPlayer);
    }
    Ref<InventoryLootView> OpenLoot(LootObject& loot)
    {
        loot.Open();
        application.Run(0.5);
        return Shown<InventoryLootView>(ViewConfigID::InventoryLoot);
    }
    // The values are a whole JSON object with its braces. The reference is good as long as the
    // game object lives, so don't use it after destroying that.
    static LootObject& MakeLoot(const char* values)
    {
        const auto objects = AddObjects(std::string(R"([{"name": "Loot", "LootObject": )") + values + "}]");
        return *objects.front()->GetComponent<LootObject>();
    }

    static Vector2 PlaceOf(const Ref<Component>& element)
    {
        const Vector2 center = element->GetComponent<RectTransform>()->WorldRect().Center();
        // The interface counts y upward and the events count it downward from the top edge: on a
        // screen 1080 high a centre at 200 becomes 880. A smaller result is therefore higher on
        // the screen.
        return {center.x, Screen::Current().Size().y - center.y};
    }
    void Finger(WindowEvent::Kind kind, Vector2 position, int finger = 1)
    {
        Push({.kind = kind, .finger = finger, .position = position});
        application.RunFrame();
    }
    // Drags with a finger that rests for a while before it moves.
    void Drag(const Ref<Component>& from, const Ref<Component>& to, float rest = 0.15f)
    {
        using enum WindowEvent::Kind;
        Finger(FingerDown, PlaceOf(from));
        // The rest decides what the movement means: after 0.15 seconds the item is taken along,
        // and with 0 the list scrolls instead.
        application.Run(rest);
        // The way is done in quarters: from 100 to 300 the finger passes 150, 200 and 250. Both
        // places are asked for again at each step, so the finger follows its target if the list
        // has moved meanwhile.
        for (int i = 1; i <= 4; ++i)
            Finger(FingerMove, PlaceOf(from) + (PlaceOf(to) - PlaceOf(from)) * (static_cast<float>(i) / 4));
        Finger(FingerUp, PlaceOf(to));
    }
    static const Ref<CellView>& Cell(const Ref<ContainerWindowView>& window, int cell)
    {
        return window->InventoryMain()->InventoryCells()[static_cast<std::size_t>(cell)];
    }
    static const Ref<CellView>& HotBarCell(const Ref<ContainerWindowView>& window, int cell)
    {
        return window->InventoryHotBar()->HotBarCells()[static_cast<std::size_t>(cell)];
    }
    void ClickAction(const Ref<ContainerWindowView>& window, const char* name)
    {
        // The path picks the child Active, so the action must be possible at this moment. The half
        // second lets a popup open that the action may bring.
        Click(window->InventoryMain(), std::string("Actions/") + name + "/Active");
        application.Run(0.5);
    }
    // Presses a button that is passive, and returns what the player is told.
    std::string WhyNot(const Ref<Component>& part, const std::string& button)
    {
        Click(part, button + "/Passive");
        return Told();
    }
    std::string Told()
    {
        // The text is copied before the long wait, because the card may be gone after it. With no
        // card the result is an empty text.
        application.Run(0.1);
        const auto card = Shown<Component>(ViewConfigID::RefusalConfig);
        const std::string text =
            card ? card->GetTransform().Find("Card/Texts/Upper")->GetComponent<Label>()->GetText() : "";
        application.Run(6); // until it can be told again
        return text;
    }
    static bool IsActive(const Ref<DisablableButtonView>& button)
    {
        return button->GetTransform().Find("Active")->GetGameObject().IsActiveInHierarchy();
    }
};
} // namespace

TEST_F(ItemWindows, StacksMergeAsFarAsTheyFitAndElseChangePlaces)
{
    // Apples in the first two cells, and the cells after the first was dragged onto the second. Ten apples are a stack.
    const struct
    {
        // The second cell ends with as many as a stack holds and the first keeps the rest: 3 + 8 =
        // 11 gives 1 and 10, and 3 + 7 = 10 empties the first. With 10 and 4 or 4 and 10 the sum
        // is 14, so both end as 4 and 10.
        int first, second;
        const char* result;
    } cases[] = {
        {3, 8, "food_apple, food_apple 10"},
        {3, 7, "-, food_apple 10"},
        {10, 4, "food_apple 4, food_apple 10"},
        {4, 10, "food_apple 4, food_apple 10"},
    };
    const auto window = OpenInventory();
    for (const auto& test : cases)
    {
        inventory->SetItem(0, Make("food_apple", test.first));
        inventory->SetItem(1, Make("food_apple", test.second));
        Drag(Cell(window, 0), Cell(window, 1));
        EXPECT_EQ(Show(*inventory), test.result);
        inventory->RemoveAllItems();
    }
}

TEST_F(ItemWindows, EquipmentGoesOnlyIntoItsOwnSlot)
{
    ItemsContainer& worn = Find<InventoryEquipmentModel>()->ItemsContainer();
    inventory->SetItem(0, Make("equipment_sailor_head"));
    inventory->SetItem(1, Make("weapon_sword_saber"));
    const auto window = OpenInventory();
    const auto& slots = window->InventoryEquipmentView()->EquipmentCells();

    // Slot 0 is the head and slot 1 the chest. A refused drag leaves the hat in the bag, so the
    // next one can start from the same cell.
    Drag(Cell(window, 0), slots[1]); // into the chest
    EXPECT_EQ(Show(worn), "");
    Drag(Cell(window, 0), slots[0]);
    EXPECT_EQ(Show(worn), "equipment_sailor_head");
    // Changing places would put the sword on the head, whichever of the two is dragged, so both
    // tries are refused and the hat stays on.
    Drag(slots[0], Cell(window, 1)); // a sword isn't a hat
    Drag(Cell(window, 1), slots[0]);
    EXPECT_EQ(Show(worn), "equipment_sailor_head");
    Drag(slots[0], Cell(window, 2));
    EXPECT_EQ(Show(*inventory), "-, weapon_sword_saber, equipment_sailor_head");

    // The bare hand can't be moved.
    Drag(HotBarCell(window, 0), Cell(window, 0));
    Drag(Cell(window, 1), HotBarCell(window, 0));
    EXPECT_EQ(Show(*hotBar), "hand");
    Drag(Cell(window, 1), HotBarCell(window, 1));
    EXPECT_EQ(Show(*hotBar), "hand, weapon_sword_saber");
}

TEST_F(ItemWindows, AFingerThatDoesntRestScrollsAndASecondOneChangesNothing)
{
    using enum WindowEvent::Kind;
    inventory->SetItem(0, Make("Wood", 5));
    inventory->SetItem(10, Make("Stone", 5));
    hotBar->SetItem(1, Make("tool_hook"));
    const auto window = OpenInventory();
    const InventoryCellsViewModelBase& cells = *Find<InventoryPlayerViewModel>();

    // The scroll is seen by how far cell 10 moves: its y must fall by more than 50, while the
    // items stay in their cells.
    const float before = PlaceOf(Cell(window, 10)).y;
    Drag(Cell(window, 10), Cell(window, 0), 0);
    EXPECT_LT(PlaceOf(Cell(window, 10)).y, before - 50);
    EXPECT_TRUE(cells.SelectedCell.Reseted()); // dragging doesn't select
    EXPECT_EQ(Show(*inventory), "Wood 5, -, -, -, -, -, -, -, -, -, Stone 5");
    window->InventoryMain()->ScrollRect()->SetNormalizedPosition(1, 1);

    Finger(FingerDown, PlaceOf(Cell(window, 0)));
    application.Run(0.15);
    Finger(FingerMove, PlaceOf(Cell(window, 3)));
    EXPECT_TRUE(cells.IsHasDrag());
    EXPECT_FALSE(
        Cell(window, 0)->GetTransform().Find("Icon")->GetGameObject().IsActiveInHierarchy()); // it is at the finger
    // The second finger does what would move the hook from hot bar cell 1 to 2. The first drag
    // goes on, and the hook is still in cell 1 at the end.
    Finger(FingerDown, PlaceOf(HotBarCell(window, 1)), 2);
    application.Run(0.15);
    Finger(FingerMove, PlaceOf(HotBarCell(window, 2)), 2);
    Finger(FingerUp, PlaceOf(HotBarCell(window, 2)), 2);
    EXPECT_EQ(cells.SelectedCell, (CellInfo{ContainerID::Inventory, 0}));
    Finger(FingerUp, PlaceOf(Cell(window, 3)));
    EXPECT_EQ(Show(*inventory), "-, -, -, Wood 5, -, -, -, -, -, -, Stone 5");
    EXPECT_EQ(Show(*hotBar), "hand, tool_hook");

    // The window closes while an item is dragged.
    Finger(FingerDown, PlaceOf(Cell(window, 3)));
    application.Run(0.15);
    Finger(FingerMove, PlaceOf(Cell(window, 4)));
    // A frame must run between the press and the release of the key, so that the window sees it
    // and closes. Lifting the finger afterwards must not drop the wood into cell 4.
    Press(Key::Escape);
    application.RunFrame();
    Release(Key::Escape);
    Finger(FingerUp, PlaceOf(Cell(window, 4)));
    EXPECT_FALSE(cells.IsHasDrag());
    EXPECT_EQ(Show(*inventory), "-, -, -, Wood 5, -, -, -, -, -, -, Stone 5");
}

TEST_F(ItemWindows, TheMouseDragsAnItemAtOnceAndScrollsByAnEmptyCell)
{
    using enum WindowEvent::Kind;
    inventory->SetItem(10, Make("Stone", 5));
    inventory->SetItem(11, Make("Wood", 5));
    const auto window = OpenInventory();
    const auto drag = [&](int from, int to)
    {
        const Vector2 begin = PlaceOf(Cell(window, from)), end = PlaceOf(Cell(window, to));
        // The press and the first move, at 0.3 of the way, reach the same frame, so the mouse has
        // no time to rest before the drag begins.
        Push({.kind = MouseDown, .position = begin});
        for (const float way : {0.3f, 1.0f})
        {
            Push({.kind = MouseMove, .position = begin + (end - begin) * way});
            application.RunFrame();
        }
        Push({.kind = MouseUp, .position = end});
        application.RunFrame();
    };
    const float before = PlaceOf(Cell(window, 10)).y;
    drag(10, 0);
    drag(11, 10); // though the other one is still selected
    EXPECT_EQ(Show(*inventory), "Stone 5, -, -, -, -, -, -, -, -, -, Wood 5");
    EXPECT_EQ(PlaceOf(Cell(window, 10)).y, before);
    drag(12, 2);
    EXPECT_LT(PlaceOf(Cell(window, 10)).y, before - 50);
}

TEST_F(ItemWindows, DrinkingWorksWhileTimeStandsAndTheButtonReturns)
{
    inventory->SetItem(2, Make("food_bottle_middle"));
    const Ref<PlayerWaterModel> water = Find<PlayerWaterModel>();
    water->SetWater(50);
    const auto window = OpenInventory();
    const Ref<InventoryInteractView> button = Shown<InventoryInteractView>(ViewConfigID::InventoryInteract);
    EXPECT_FALSE(button->GetComponent<Button>()->IsInteractable());
    EXPECT_FALSE(IsActive(window->InventoryMain()->ApplyButtonView()));

    Click(Cell(window, 2));
    ClickAction(window, "Apply");
    EXPECT_TRUE(Find<PlayerConsumeModel>()->IsInProgress());
    EXPECT_FALSE(IsActive(window->InventoryMain()->ApplyButtonView())); // only one item is used at a time
    const auto tellsWhatItIs = [&]
    { return static_cast<bool>(window->GetGameObject().GetComponentInChildren<InfoPanelFoodView>()); };
    EXPECT_TRUE(tellsWhatItIs()); // that was the last item
    // The time scale is 0 under the open window, as checked below, yet the drink has to end in
    // these ten seconds. Its progress therefore can't depend on scaled time.
    application.Run(10);
    EXPECT_FALSE(tellsWhatItIs());
    EXPECT_EQ(Time::TimeScale(), 0);
    EXPECT_GT(water->WaterCurrent(), 60);
    EXPECT_EQ(Show(*inventory), "");

    Click(window, "Panel/CloseButton");
    EXPECT_TRUE(button->GetComponent<Button>()->IsInteractable());
    EXPECT_EQ(Time::TimeScale(), 1);
}

TEST_F(ItemWindows, AStackIsSplitAndThrownAwayOnlyIfItIsStillTheSame)
{
    inventory->SetItem(0, Make("Wood", 9));
    const auto window = OpenInventory();
    Click(Cell(window, 0));
    ClickAction(window, "Divide");
    const auto divide = Shown<DividePopupView>(ViewConfigID::DividePopup);
    // An odd stack is halved with the smaller part on the left: 9 gives 4 and 5. The left part
    // stays in cell 0 and the right one goes into the free cell 1.
    EXPECT_EQ(divide->ValueLeft(), 4);
    EXPECT_EQ(divide->ValueRigth(), 5);
    Click(divide, "Panel/Apply");
    EXPECT_EQ(Show(*inventory), "Wood 4, Wood 5");

    Click(Cell(window, 0));
    ClickAction(window, "Divide");
    inventory->SetItem(0, Make("Stone", 9)); // changed while the popup is open
    // The popup was opened for the wood. Applying it now must split nothing, so the stone stays 9
    // and no further wood appears.
    Click(Shown<DividePopupView>(ViewConfigID::DividePopup), "Panel/Apply");
    EXPECT_EQ(Show(*inventory), "Stone 9, Wood 5");

    // The order of the rounds matters. The first asks about 9 stones, puts 2 apples in their place
    // and expects them to be kept; the second throws those same apples away.
    for (const bool isChanged : {true, false})
    {
        Click(Cell(window, 0));
        ClickAction(window, "Trash");
        window->InventoryMain()->ActionDivideItems(); // pressed by another finger
        EXPECT_FALSE(Shown<DividePopupView>(ViewConfigID::DividePopup));
        const auto question = Shown<QuestionPopupView>(ViewConfigID::QuestionPopupConfig);
        EXPECT_THAT(
            question->GetTransform().Find("Panel/Description")->GetComponent<Label>()->GetText(),
            testing::HasSubstr(isChanged ? "Stone x9" : "Apple x2"));
        if (isChanged)
            inventory->SetItem(0, Make("food_apple", 2));
        Click(question, "Panel/Buttons/OkButton");
        EXPECT_EQ(Show(*inventory), isChanged ? "food_apple 2, Wood 5" : "-, Wood 5");
    }
}

TEST_F(ItemWindows, ASplitEndsWithTheWindowItWasBegunIn)
{
    LootObject& loot = MakeLoot(R"({"_countOpenStart": 2, "_isStorage": true})");
    loot.ItemsContainer().AddCells(2);
    inventory->SetItem(0, Make("Wood", 9));
    const auto chest = OpenLoot(loot);
    const auto begin = [&](const Ref<ContainerWindowView>& window)
    {
        Click(Cell(window, 0));
        ClickAction(window, "Divide");
        return Shown<DividePopupView>(ViewConfigID::DividePopup);
    };
    ASSERT_TRUE(begin(chest));
    // The container goes while its window and the popup are open. Both have to close with it, and
    // the wood stays one stack.
    Destroy(loot.GetGameObject()); // as a fire that is put out by force
    application.Run(0.5);
    EXPECT_FALSE(Shown<InventoryLootView>(ViewConfigID::InventoryLoot));
    EXPECT_FALSE(Shown<DividePopupView>(ViewConfigID::DividePopup));
    EXPECT_EQ(Show(*inventory), "Wood 9");

    const auto popup = begin(OpenInventory());
    ASSERT_TRUE(popup);
    Click(popup, "Panel/Apply");
    EXPECT_EQ(Show(*inventory), "Wood 4, Wood 5");
}

TEST_F(ItemWindows, OnlyInTheBagASplitIsHeard)
{
    LootObject& loot = MakeLoot(R"({"_countOpenStart": 2, "_isStorage": true})");
    loot.ItemsContainer().AddCells(2);
    const auto soundsOfSplit = [&](const Ref<ContainerWindowView>& window)
    {
        inventory->SetItem(0, Make("Wood", 9));
        Click(Cell(window, 0));
        ClickAction(window, "Divide");
        // Counted when the popup is already open, so that the clicks before it don't matter; the
        // difference is what applying the split adds.
        const auto before = Heard("Button");
        Click(Shown<DividePopupView>(ViewConfigID::DividePopup), "Panel/Apply");
        application.Run(0.5);
        // Checks that the split took place, 9 becoming 4 and 5; else silence could also mean that
        // nothing happened.
        EXPECT_EQ(inventory->GetItem(0)->Count(), 4);
        const auto sounds = Heard("Button") - before;
        Click(window, "Panel/CloseButton");
        application.Run(0.5);
        return sounds;
    };
    EXPECT_EQ(soundsOfSplit(OpenLoot(loot)), 0);
    EXPECT_EQ(soundsOfSplit(OpenInventory()), 1);
}

TEST_F(ItemWindows, ASplitWithoutRoomOffersMoreAndBoughtCellsStay)
{
    inventory->SetItem(0, Make("Wood", 9));
    // Fill leaves the wood in cell 0. With bag and hot bar full, the other half has no place, and
    // Divide brings the offer of more room instead of the split.
    Fill(*inventory);
    Fill(*hotBar);
    TakeAdvertsAway();
    Find<CoinsModel>()->SetCoins(25);
    const auto window = OpenInventory();
    Click(Cell(window, 0));
    ClickAction(window, "Divide");
    const auto popup = Shown<InventoryIsFillPopupView>(ViewConfigID::InventoryIsFillPopup);
    Click(popup, "Panel/Buttons/Gold"); // 20 coins
    EXPECT_EQ(inventory->CountCells(), 20);
    EXPECT_EQ(Find<CoinsModel>()->Coins(), 5);
    Drag(Cell(window, 0), Cell(window, 17)); // the new row can be used at once
    EXPECT_EQ(inventory->GetItem(17)->Name(), "Wood");

    // The player has too few coins for another row, and there is no store yet.
    Click(window->InventoryMain()->ContainersUnlockSlots()[1], "UnlockSlotsGoldView/Once");
    EXPECT_EQ(Heard("BoostButton"), 1);
    EXPECT_EQ(inventory->CountCells(), 20);
}

TEST_F(ItemWindows, ABlowTooManyBuysNothingInTheWindowThatTheFirstOneHasOpened)
{
    TakeAdvertsAway();
    Find<CoinsModel>()->SetCoins(1000);
    const auto window = OpenInventory();
    // Kept before the first click, because buy returns the growth since then and not that of one
    // click.
    const int slots = inventory->CountCells();
    const auto buy = [&]
    {
        Click(window->InventoryMain()->ContainersUnlockSlots()[0], "UnlockSlotsGoldView/Forever");
        return inventory->CountCells() - slots;
    };
    // OpenInventory has run for half a second, which is still too early: the click changes
    // nothing. After one more second the same click buys five cells.
    EXPECT_EQ(buy(), 0);
    application.Run(1);
    EXPECT_EQ(buy(), 5);
}

TEST_F(ItemWindows, ACellThatIsBoughtOpensInEveryChestOfItsKind)
{
    const char* const chest =
        R"({"_countOpenStart": 4, "_expandGroup": "loot_container_chest_basic", "_cellsSettings": [
            {"_generatorType": "ConcreteItem", "_itemName": "Wood"}, {}, {}, {},
            {"_generatorType": "ConcreteItem", "_itemName": "Stone"}, {}]})";
    LootObject& loot = MakeLoot(chest);
    LootObject& other = MakeLoot(chest);
    TakeAdvertsAway();
    Find<CoinsModel>()->SetCoins(10);
    auto window = OpenLoot(loot);
    // The views aren't numbered like the container's cells: view 1 shows cell 0 with the wood, and
    // view 5 shows cell 4 with the stone, the first beyond the four open ones.
    const auto& cells = window->InventoryLootSection()->LootCells();
    EXPECT_EQ(cells[5]->ContainerId, 0); // locked
    inventory->SetItem(0, Make("food_apple"));
    Drag(Cell(window, 0), cells[2]); // this container takes no items
    EXPECT_EQ(Show(*inventory), "food_apple");
    Drag(cells[1], Cell(window, 0)); // except in exchange for its own
    EXPECT_EQ(Show(*inventory), "Wood");
    // The apple went into the wood's cell. The stone is in the container though its cell is still
    // locked, so buying opens what is already there.
    EXPECT_EQ(Show(loot.ItemsContainer()), "food_apple, -, -, -, Stone");
    Drag(cells[1], Cell(window, 0));

    Drag(cells[1], Cell(window, 2));
    Click(window->InventoryLootSection()->ContainerExpandLootCell());
    EXPECT_EQ(Find<CoinsModel>()->Coins(), 0);
    EXPECT_EQ(cells[5]->ContainerId, static_cast<int>(ContainerID::Loot));
    // The four open cells are empty by now, so the button can be active only because of the stone
    // in the new cell.
    EXPECT_TRUE(IsActive(window->InventoryLootSection()->TakeAllButtonView()));
    Drag(cells[5], Cell(window, 1));
    EXPECT_EQ(Show(*inventory), "food_apple, Stone, Wood");
    Click(window, "Panel/CloseButton");

    window = OpenLoot(other);
    // The coins are used up, yet the other chest shows the cell too: the purchase counts for the
    // expand group that both name, not for one container.
    EXPECT_EQ(window->InventoryLootSection()->LootCells()[5]->Id, 4);
    Destroy(other.GetGameObject());
    application.Run(0.1);
    EXPECT_FALSE(Shown<InventoryLootView>(ViewConfigID::InventoryLoot));
}

TEST_F(ItemWindows, NoPlaceThatIsBoughtIsEmpty)
{
    for (const std::string chest : {"ChestBasic", "ChestFood", "MilitaryBox"})
        for (int i = 0; i < 20; ++i)
        {
            const auto objects = AddObjects(
                R"([{"template": ")" + chest + R"(", "LootObject": {"enabled": false, "isSavable": false}}])");
            LootObject& loot = *objects.front()->GetComponent<LootObject>();
            loot.Open();
            // Each level stands for one more cell: with 4 open cells and 2 levels a chest must
            // have 6, and cells 4 and 5 must hold something.
            const int all = loot.CountOpenStart() + Find<ExpandsModel>()->Get(loot.ExpandGroup())->ExpandLevelMax();
            ASSERT_EQ(loot.ItemsContainer().CountCells(), all) << chest;
            for (int cell = loot.CountOpenStart(); cell < all; ++cell)
                EXPECT_TRUE(loot.ItemsContainer().IsHasItemInCell(cell)) << chest << " " << cell;
            DestroyNow(objects.front());
        }
}

TEST_F(ItemWindows, TakenItemsGoIntoTheHotBarWhenTheBagIsFull)
{
    LootObject& loot = MakeLoot(R"({"_countOpenStart": 2})");
    for (int i = 0; i < 2; ++i)
        loot.ItemsContainer().AddCell(Make("weapon_sword_saber"));
    loot.ItemsContainer().OnLoad();
    Fill(*inventory);
    Fill(*hotBar);
    hotBar->ClearCell(3);
    const auto window = OpenLoot(loot);
    const auto take = [&](std::size_t cell)
    {
        Click(window->InventoryLootSection()->LootCells()[cell]);
        Click(window->InventoryLootSection(), "Buttons/Take/Active");
        application.Run(0.5);
        // Counts the pick-up sounds since the beginning, not those of this call, so a second
        // result of 1 means that none was added.
        return std::ranges::count_if(
            Audio::Current().Sounds(), [](const PlayedSound& sound) { return sound.clip->Name().ends_with("PickUp"); });
    };
    EXPECT_EQ(take(0), 1);
    EXPECT_EQ(hotBar->GetItem(3)->Name(), "weapon_sword_saber");
    EXPECT_FALSE(Shown<InventoryIsFillPopupView>(ViewConfigID::InventoryIsFillPopup));
    EXPECT_EQ(take(1), 1) << "nothing was taken, so nothing sounds like it";
    EXPECT_EQ(loot.ItemsContainer().GetItemsCount(IdOf("weapon_sword_saber")), 1);
    EXPECT_TRUE(Shown<InventoryIsFillPopupView>(ViewConfigID::InventoryIsFillPopup));
}

TEST_F(ItemWindows, TakingAllTakesWhatFitsBehindWhatDoesNot)
{
    LootObject& loot = MakeLoot(R"({"_countOpenStart": 2, "_isStorage": true})");
    loot.ItemsContainer().AddCell(Make("resource_rope", 3));
    loot.ItemsContainer().AddCell(Make("medical_bandage", 2));
    loot.ItemsContainer().OnLoad();
    // The rope in the first cell has no room, but the 2 bandages behind it fit on these 3 and make
    // 5. Taking must therefore go on after an item that doesn't fit.
    hotBar->SetItem(1, Make("medical_bandage", 3));
    Fill(*inventory);
    Fill(*hotBar);
    Click(OpenLoot(loot)->InventoryLootSection(), "Buttons/TakeAll/Active");
    EXPECT_EQ(Show(loot.ItemsContainer()), "resource_rope 3");
    EXPECT_EQ(hotBar->GetItem(1)->Count(), 5);
    EXPECT_TRUE(Shown<InventoryIsFillPopupView>(ViewConfigID::InventoryIsFillPopup));
}

TEST_F(ItemWindows, TakingAllLeavesWhatFindsNoRoom)
{
    LootObject& loot = MakeLoot(R"({"_countOpenStart": 2, "_isStorage": true})");
    loot.ItemsContainer().AddCell(Make("Wood", 30));
    loot.ItemsContainer().AddCell(Make("food_apple", 2));
    loot.ItemsContainer().OnLoad();
    const int stack = ItemsDB::Instance().GetItem("Wood").StackSize;
    // Room is left for 10 in the bag and 5 in the hot bar. Of the 30 pieces of wood 15 are taken
    // and 15 remain, while the apples find no place.
    inventory->SetItem(0, Make("Wood", stack - 10));
    hotBar->SetItem(1, Make("Wood", stack - 5));
    Fill(*inventory);
    Fill(*hotBar);
    Find<InventoryLootViewModel>()->SetTakeAllButtonHilight(true); // as a lesson may do before the window opens
    const auto window = OpenLoot(loot);
    const auto isLit = [&]
    {
        const auto light =
            window->InventoryLootSection()->TakeAllButtonView()->GetComponent<TutorialHilightAndAnimation>();
        return light && light->IsEnabled();
    };
    EXPECT_TRUE(isLit());
    Find<InventoryLootViewModel>()->SetTakeAllButtonHilight(false);
    EXPECT_FALSE(isLit());
    Click(window->InventoryLootSection(), "Buttons/TakeAll/Active");
    EXPECT_EQ(Show(loot.ItemsContainer()), "Wood 15, food_apple 2");
    application.Run(0.5);
    EXPECT_TRUE(Shown<InventoryIsFillPopupView>(ViewConfigID::InventoryIsFillPopup));
    Click(Shown<InventoryIsFillPopupView>(ViewConfigID::InventoryIsFillPopup), "Panel/Buttons/Back");

    // The player can put things back into a storage. Both of its cells are shown.
    inventory->ClearCell(1);
    const auto& cells = window->InventoryLootSection()->LootCells();
    // View 0 shows the container's second cell, so the apples are dragged and not the wood. The
    // cell this frees then takes the hook from bag cell 2.
    Drag(cells[0], Cell(window, 1));
    EXPECT_EQ(inventory->GetItem(1)->Name(), "food_apple");
    Drag(Cell(window, 2), cells[0]);
    EXPECT_EQ(Show(loot.ItemsContainer()), "Wood 15, tool_hook");

    const int coins = Find<CoinsModel>()->Coins(); // coins need no cell
    loot.ItemsContainer().SetItem(1, Make("coins", 9));
    Drag(cells[0], Cell(window, 1));
    EXPECT_EQ(Find<CoinsModel>()->Coins(), coins + 9);
    EXPECT_EQ(inventory->GetItem(1)->Name(), "food_apple");
}

TEST_F(ItemWindows, GreyButtonsSayWhy)
{
    const struct
    {
        const char *item, *button, *why;
    } cases[] = {
        {"", "Trash", "NOTHING SELECTED"},
        {"tool_hatchet_stone", "Repair", "NOTHING TO REPAIR"},
        {"tool_hatchet_stone", "Apply", "IT BELONGS IN YOUR HAND"},
        {"items_campfire", "Apply", "YOU HAVE TO SET IT UP"},
        {"Wood", "Apply", "NO USE FOR IT HERE"},
        {"Wood", "Divide", "THERE'S ONLY ONE"},
    };
    const auto window = OpenInventory();
    // NOTHING SELECTED can be told before a cell has been clicked, so its row has to stand first.
    // The later rows leave cell 0 selected.
    for (const auto& [item, button, why] : cases)
    {
        if (*item)
        {
            inventory->SetItem(0, Make(item));
            Click(Cell(window, 0));
        }
        EXPECT_EQ(WhyNot(window->InventoryMain(), std::string("Actions/") + button), why) << item;
    }
}

TEST_F(ItemWindows, ClothesArePutOnByAClickAndChangePlacesWithThoseHeWears)
{
    const ItemsContainer& worn = Find<InventoryEquipmentModel>()->ItemsContainer();
    inventory->SetItem(3, Make("Shoes2"));
    inventory->SetItem(4, Make("equipment_doctor_shoes"));
    const auto window = OpenInventory();
    Click(Cell(window, 3));
    ClickAction(window, "Apply");
    EXPECT_EQ(Show(worn), "-, -, Shoes2");
    // The slot is taken, so the shoes change places: the worn pair lands in cell 4, where the new
    // one came from, and not in the free cell 3.
    Click(Cell(window, 4));
    ClickAction(window, "Apply");
    EXPECT_EQ(Show(worn), "-, -, equipment_doctor_shoes");
    EXPECT_EQ(Show(*inventory), "-, -, -, -, Shoes2");
    // No cell was clicked since, so the selection has gone with the shoes into their slot.
    EXPECT_EQ(WhyNot(window->InventoryMain(), "Actions/Apply"), "YOU'RE WEARING IT");
}

TEST_F(ItemWindows, OnlyMedicineThatWouldChangeNothingIsKept)
{
    inventory->SetItem(0, Make("medical_bandage", 5)); // 20 health each, and it stops bleeding
    inventory->SetItem(1, Make("food_bottle_middle"));
    Find<PlayerHealthModel>()->SetHealth(65);
    const auto window = OpenInventory();
    Click(Cell(window, 0));
    // Health is 65. The first bandage promises 85 and the second 105, so a third has nothing left
    // to heal and the count stays at 3. Healing that is still to come must be reckoned in.
    for (const int left : {4, 3, 3}) // time stands, so what he has taken still works
    {
        ClickAction(window, "Apply");
        application.Run(5); // until he can take the next
        EXPECT_EQ(inventory->GetItem(0)->Count(), left);
    }
    Find<PlayerBleedingDamagerModel>()->SetBleeding(true);
    ClickAction(window, "Apply");
    application.Run(5);
    EXPECT_EQ(inventory->GetItem(0)->Count(), 2);
    Click(Cell(window, 1));
    // Just the half second in ClickAction passes here, so the bottle leaves its cell when the
    // drink begins, not when it ends. An empty cell gives a null pointer.
    ClickAction(window, "Apply");
    EXPECT_EQ(inventory->GetItem(1), nullptr) << "he drinks, though he isn't thirsty";
}
