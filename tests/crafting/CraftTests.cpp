/*
 * Plays through crafting: items are queued, finished, cancelled, studied and saved, and results go
 * to the inventory or, when it is full, wait for an answer or fall to the ground. The fixture
 * empties the inventory, reports the environment as loaded and offers helpers that read the model,
 * the open views and the pickups. Tests either call CraftModel, whose TryAddItem asks no price, or
 * click through CraftView, where the price counts. Crafts advance only while the application runs,
 * so filling, crafting and running must come in that order.
 */
#include "base/shelter/SheltersModel.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/controllers/ControllersSystem.h"
#include "core/ids/ControllerID.h"
#include "core/ids/ItemIDs.h"
#include "core/ids/LocalizationLanguageID.h"
#include "core/ids/ViewConfigID.h"
#include "crafting/craft/CraftModel.h"
#include "crafting/craft/CraftViewModel.h"
#include "crafting/craft/CraftViews.h"
#include "engine/device/ServiceStandIns.h"
#include "engine/files/KilledAt.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "items/containers/InventoryEquipmentModel.h"
#include "items/containers/InventoryViewModel.h"
#include "items/definitions/ItemDatabase.h"
#include "items/PlayerItems.h"
#include "items/service/Currencies.h"
#include "items/windows/ItemPopups.h"
#include "items/world/ItemPickup.h"
#include "services/settings/RemoteSettingsModel.h"
#include "services/standins/StandInCard.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewsSystem.h"

using namespace Game;
using namespace Game::Models;
using namespace Game::Views;
using testing::ElementsAre;

namespace
{
class Crafting : public PlayerItems
{
protected:
    Crafting()
    {
        inventory->RemoveAllItems();
        Find<PlayerScenesModel>()->EnvironmentLoaded();
        application.Run(0.3);
    }

    static const ItemData& Item(std::string_view name) { return ItemsDB::Instance().GetItem(name); }
    static Ref<CraftModel> Model() { return Find<CraftModel>(); }
    static std::vector<Ref<IView>> Shown(ViewConfigID id)
    {
        const auto& views = ViewsSystem::Instance()->ActiveViews();
        const auto found = views.find(id);
        // The map has no entry for an ID without active views, which becomes an empty list here.
        return found == views.end() ? std::vector<Ref<IView>>() : found->second;
    }
    Ref<CraftView> OpenWindow()
    {
        const auto window = ViewsSystem::Instance()->Show<CraftView>(ViewConfigID::Craft);
        application.Run(0.5);
        return window;
    }
    static int CountOnGround()
    {
        int count = 0;
        for (const auto& pickup : SceneManager::Current().FindObjectsOfType<ItemPickup>())
            count += pickup->ItemToAdd()->Count();
        return count;
    }
    // The crafts with their remaining seconds, then those that wait: "tool_hatchet_stone 6, component_nails".
    static std::string Running()
    {
        std::string text;
        // The time is rounded, so that the small surplus in the run times doesn't show: after 5.05
        // s of 10 s, the 4.95 s left are written as 5.
        for (const CraftModel::CraftInfo& craft : Model()->Craft())
            text +=
                craft.ItemData->Name + " " + std::to_string(static_cast<int>(std::round(craft.RemainingTime))) + ", ";
        for (const auto& item : Model()->Queue())
            text += item->Name + ", ";
        // Cuts the comma and space behind the last item.
        return text.empty() ? text : text.substr(0, text.size() - 2);
    }
};
} // namespace

TEST_F(Crafting, TwoSlotsWorkAtOnceAndTheRestWaits)
{
    const auto craft = Model();
    EXPECT_TRUE(craft->TryAddItem(Item("tool_hatchet_stone")));
    EXPECT_TRUE(craft->TryAddItem(Item("resource_fuel_wood")));
    application.Run(5.05);
    // Both started together. The wood needed 5 s and is in the inventory, the hatchet needs 10 s.
    EXPECT_EQ(Running(), "tool_hatchet_stone 5");
    EXPECT_EQ(Show(*inventory), "resource_fuel_wood");

    // The hatchet still runs, so these four fill the five places: the bandage gets the free slot
    // and the other three wait.
    for (const char* const name : {"medical_bandage", "weapon_knife_stone", "items_campfire", "component_nails"})
        EXPECT_TRUE(craft->TryAddItem(Item(name)));
    EXPECT_FALSE(craft->TryAddItem(Item("component_nails"))); // the queue has five places
    // The 999 must not count: the nails run for their usual 10 s, as the last check shows with 2 s
    // left.
    craft->Queue().back()->Recipe.Duration = 999;             // in a save of an older version
    application.Run(5);
    EXPECT_EQ(Running(), "weapon_knife_stone 8, items_campfire 10, component_nails");
    EXPECT_EQ(Show(*hotBar), "hand, tool_hatchet_stone, medical_bandage");

    for (int i = 0; i < 5; ++i)
        craft->Upgrade(); // upgrades beyond the last one are refused
    EXPECT_EQ(craft->CountCraftCellsAtLevel(), 5);
    // The places are the working slots and three for waiting: 2 + 3 at the start, 5 + 3 now.
    EXPECT_EQ(craft->CountAllQueueCells(), 8);
    // The boost doubles the speed, so 4 s take 8 s off each craft. The knife had 8 s left and is
    // finished, the campfire goes from 10 to 2, and so do the nails, which got a slot through the
    // upgrades.
    craft->Boost();
    application.Run(4);
    EXPECT_EQ(Running(), "items_campfire 2, component_nails 2");
}

TEST_F(Crafting, WhatIsToldOfARecipeEndsAboveItsPrice)
{
    const auto window = OpenWindow();
    const Transform& details = *window->GetTransform().Find("Panel/Content/Details");
    const auto place = [](const Component& part) { return part.GetComponent<RectTransform>()->WorldRect(); };
    std::vector<const ItemData*> recipes;
    for (const auto& category : ItemsDB::Instance().ItemDatabase().Categories)
        for (const auto& item : category->Items)
            if (item->IsCraftable)
                recipes.push_back(item.get());
    // With an empty list the loops below would check nothing and still pass.
    EXPECT_GT(recipes.size(), 50u);
    for (const auto& [language, name] : NamesOf(LocalizationLanguageID()))
    {
        if (language == 0)
            continue;
        Find<LocalizationModel>()->SetLanguage(static_cast<LocalizationLanguageID>(language));
        for (const ItemData* const item : recipes)
        {
            Find<CraftViewModel>()->SelectCell(CraftViewModel::ContainerID::Craft, 0, item->Id);
            application.RunFrame();
            const float price = place(*details.Find("Resources")).Max().y;
            // Here y grows upwards. The top of a label minus the height of its text is where the
            // text ends, and that must not lie below the top of the price. The rectangle of the
            // label alone wouldn't tell, as text can be taller than it.
            for (const auto& text : details.Find("Info")->GetGameObject().GetComponentsInChildren<Label>())
                EXPECT_GE(place(*text).Max().y - text->TextSize().y, price) << item->Name << ", " << name;
        }
    }
}

TEST_F(Crafting, PlacesInTheStripLookBoughtOnceNoneIsLeftToBuy)
{
    const auto window = OpenWindow();
    const auto countBought = [&]
    {
        application.RunFrame();
        const auto& cells = window->QueueCells();
        // The second place belongs to the player from the start, so its colour is the sample for a
        // bought one.
        const Color bought = cells[1]->GetComponent<Image>()->GetColor();
        return std::ranges::count_if(
            cells,
            [&](const auto& cell) {
                return cell->GetGameObject().IsActiveSelf() &&
                       cell->template GetComponent<Image>()->GetColor() == bought;
            });
    };
    EXPECT_EQ(countBought(), 2);
    while (!Model()->IsMaxLevelUpgrade())
        Model()->Upgrade();
    // With the last upgrade the places for waiting must look bought too, not just the working
    // slots.
    EXPECT_EQ(countBought(), Model()->CountAllQueueCells());
}

TEST_F(Crafting, TheWindowLeadsFromTheRecipeToTheItem)
{
    const auto window = OpenWindow();
    const auto recipe = window->ListContainer()->GetGameObject().GetComponentInChildren<CraftCellView>();
    const auto needed = [&]
    { return window->ResourceCells()[0]->GetGameObject().GetComponentInChildren<Label>()->GetText(); };
    Click(recipe); // the stone hatchet: six wood, four stones
    EXPECT_EQ(needed(), "<color=bad-text>0/6</color>");
    inventory->AddItems(IdOf("Wood"), 4);
    // Both containers count towards the price: 4 in the inventory and 3 here give the 7 of "7/6"
    // below.
    hotBar->AddItems(IdOf("Wood"), 3);
    Click(window->CraftButton()->GetTransform());
    EXPECT_EQ(Running(), ""); // the stones are missing
    application.Run(0.6);     // a double click wouldn't reach the button that is active then
    inventory->AddItems(IdOf("Stone"), 4);
    EXPECT_EQ(needed(), "7/6");
    Click(window->CraftButton()->GetTransform());
    EXPECT_EQ(Running(), "tool_hatchet_stone 10");
    // The price is taken when the craft starts: 7 - 6 leaves 1.
    EXPECT_EQ(operations->GetItemCount("Wood"), 1);

    // One second is left of ten, so the craft can still be cancelled, and the whole price comes
    // back: 1 + 6 wood and 4 stones.
    application.Run(9);
    Click(window->QueueCells()[1]);
    Click(window, "Panel/Content/Details/Buttons/Cancel");
    EXPECT_EQ(Running(), "");
    EXPECT_EQ(operations->GetItemCount("Wood"), 7);
    EXPECT_EQ(operations->GetItemCount("Stone"), 4);
}

TEST_F(Crafting, WhatIsCancelledIsPaidBackAndNotWhatStoodThereBefore)
{
    const auto window = OpenWindow();
    Model()->TryAddItem(Item("resource_fuel_wood")); // 5 s
    Model()->TryAddItem(Item("weapon_knife_stone")); // 8 s, 2 wood and 5 stones
    application.RunFrame();
    Click(window->QueueCells()[1]);
    ViewsSystem::Instance()->Hide(window);
    // The fuel wood is finished after 5 s, while the window is closed, and the knife is then the
    // only craft left. The selection must still mean the knife, or Cancel would act on something
    // else.
    application.Run(6);
    EXPECT_EQ(Running(), "weapon_knife_stone 2");
    const auto again = OpenWindow();
    EXPECT_EQ(Find<CraftViewModel>()->SelectedCell().itemId, IdOf("weapon_knife_stone"));
    Click(again, "Panel/Content/Details/Buttons/Cancel");
    EXPECT_EQ(Running(), "");
    // TryAddItem took no payment, so the price of the knife appears in addition to the finished
    // fuel wood.
    EXPECT_EQ(Show(*inventory), "resource_fuel_wood, Wood 2, Stone 5");
}

TEST_F(Crafting, ARecipeTellsOfItsSetWithoutCountingWhatIsWorn)
{
    const auto worn = Share<SavableItem>(Item("equipment_sailor_head"), 1);
    Find<InventoryEquipmentModel>()->ItemsContainer().SetItem(0, worn);
    const auto window = OpenWindow();
    Find<CraftViewModel>()->SelectCell(CraftViewModel::ContainerID::Craft, 0, Item("equipment_sailor_chest").Id);
    application.Run(0.5);
    std::string texts;
    for (const Ref<Label>& label : window->GetGameObject().GetComponentsInChildren<Label>())
        texts += label->PlainText() + "; ";
    // One piece of the set is worn and another one is selected, and still the text has to say 0 of
    // 3.
    EXPECT_THAT(texts, testing::HasSubstr("More health (0/3)"));
}

TEST_F(Crafting, NothingCanBeMadeWhileTheQueueIsFull)
{
    const auto window = OpenWindow();
    Click(window->ListContainer()->GetGameObject().GetComponentInChildren<CraftCellView>());
    inventory->AddItems(IdOf("Wood"), 6);
    inventory->AddItems(IdOf("Stone"), 4);
    // The button has a separate child for the state in which it can be used, so its visibility
    // tells whether crafting is offered.
    const auto canMake = [&]
    { return window->CraftButton()->GetTransform().Find("Active")->GetGameObject().IsActiveInHierarchy(); };
    EXPECT_TRUE(canMake());
    // These calls leave the wood and stones where they are, so only the full queue can turn the
    // button off.
    for (int i = 0; i < Model()->CountAllQueueCells(); ++i)
        Model()->TryAddItem(Item("resource_fuel_wood"));
    EXPECT_FALSE(canMake());
    // One free place is enough. No frame is run in between, so the window has to follow the model
    // at once.
    Model()->RemoveItemFromQueue(0);
    EXPECT_TRUE(canMake());
}

TEST_F(Crafting, AMastersWorkIsOnlyStudiedWithAShipThatIsFarEnough)
{
    Find<BluePrintsModel>()->Adjust(20);
    const ItemData& pistol = Item("weapon_pistol_epic_01");
    const auto window = OpenWindow();
    // Selects the pistol and clicks only if the button shows its active form, as a player could.
    // The result tells whether the recipe is unlocked afterwards.
    const auto study = [&]
    {
        Find<CraftViewModel>()->SelectCell(CraftViewModel::ContainerID::Craft, 0, pistol.Id);
        application.RunFrame();
        const auto active = window->GetTransform().Find("Panel/Content/Details/Buttons/Study/Active");
        if (active->GetGameObject().IsActiveInHierarchy())
            Click(active);
        return Model()->IsUnlocked(pistol);
    };
    const int level = pistol.GetProperty("RequiredShelterLevel")->Int.Current;
    // One level short of what the recipe asks for, with blueprints at hand, so only the ship can
    // be the reason for the refusal.
    Find<CraftViewModel>()->SetShelterMax(level - 1);
    EXPECT_FALSE(study());
    const auto pipes = [&]
    { return window->ResourceCells()[0]->GetGameObject().GetComponentInChildren<Label>()->GetText(); };
    EXPECT_EQ(pipes(), "<color=bad-text/0.5>0/2</color>"); // half transparent until it is studied
    const auto needs = window->GetTransform().Find("Panel/Content/Details/Buttons/Study/Passive/Needs");
    EXPECT_EQ(needs->GetComponent<Label>()->GetText(), "Ship: Level " + std::to_string(level + 1)); // as players count
    ViewsSystem::Instance()->Hide(window);
    const auto ship = Find<SheltersModel>()->Find(ShelterModelID::Ship);
    Find<SheltersModel>()->SetShelter(ship);
    ship->SetLevel(level); // as a game that was killed before it had saved what the ship's new level opens
    // SetShelterMax isn't called again, so opening the window has to take over the level of the
    // ship.
    OpenWindow();
    EXPECT_TRUE(study());
    EXPECT_EQ(pipes(), "<color=bad-text>0/2</color>");
}

TEST_F(Crafting, ItemsWithoutRoomWaitForThePlayersAnswer)
{
    Fill(*inventory);
    Fill(*hotBar);
    // A stack holds 50 nails, so there is room for just 3 more.
    inventory->SetItem(0, Make("component_nails", 47));
    Model()->TryAddItem(Item("component_nails")); // five of them
    Model()->TryAddItem(Item("component_nails"));
    application.Run(10.5);
    EXPECT_EQ(inventory->GetItem(0)->Count(), 50);
    // Of the first five nails 3 went into the stack and 2 wait; the five of the second craft wait
    // as a whole. Both wait behind a single popup.
    EXPECT_EQ(Model()->CraftCompleted().size(), 2u);
    const auto popups = Shown(ViewConfigID::InventoryIsFillPopup);
    ASSERT_EQ(popups.size(), 1u);

    Model()->TryAddItem(Item("component_nails"));
    application.Run(10.5); // another item is finished while the popup is open
    dynamic_cast<InventoryIsFillPopupView&>(*popups[0]).Back();
    application.Run(1);
    EXPECT_TRUE(Model()->CraftCompleted().empty());
    // The 2 and 5 that waited and the 5 finished meanwhile make 12. Leaving the popup drops them
    // all, not only those it was opened for.
    EXPECT_EQ(CountOnGround(), 12);
    EXPECT_THAT(Shown(ViewConfigID::InventoryIsFillPopup), testing::IsEmpty()) << "nothing waits any more";
}

TEST_F(Crafting, NoPopupOpensWhenNoMoreRoomCanBeBought)
{
    const auto size = Find<InventoryViewModel>();
    // With every expansion already bought the question would have nothing to offer, so the nails
    // fall to the ground unasked.
    size->SetForeverExpandedCountLevel(size->MaxExpandLevels());
    Fill(*inventory);
    Fill(*hotBar);
    Model()->TryAddItem(Item("component_nails"));
    application.Run(12);
    EXPECT_EQ(CountOnGround(), 5);
    EXPECT_THAT(Shown(ViewConfigID::InventoryIsFillPopup), testing::IsEmpty());

    // Asked for directly, the popup does open, but its text mustn't speak of buying room.
    Find<FullInventoryModel>()->ShowFullPopup(); // as "Take all" does
    const auto popup = Shown(ViewConfigID::InventoryIsFillPopup);
    ASSERT_EQ(popup.size(), 1u);
    const auto text = dynamic_cast<InventoryIsFillPopupView&>(*popup[0]).GetTransform().Find("Panel/Description");
    EXPECT_EQ(text->GetComponent<Label>()->GetText(), "Your inventory is full. Delete something, or keep it in a box.");
}

TEST_F(Crafting, BoughtRoomTakesTheWaitingItems)
{
    Fill(*inventory);
    Fill(*hotBar);
    Find<CoinsModel>()->SetCoins(20);
    Find<RemoteSettingsModel>()
        ->Get<RemoteSettings::InventoryRemoteSettings>(RemoteSettingID::Inventory)
        .IsBuySlotsGold = true;
    Model()->TryAddItem(Item("tool_hatchet_stone"));
    application.Run(10.5);
    const auto popups = Shown(ViewConfigID::InventoryIsFillPopup);
    ASSERT_EQ(popups.size(), 1u);
    // The expansion costs all 20 coins, and the waiting hatchet moves in without a further step.
    dynamic_cast<InventoryIsFillPopupView&>(*popups[0]).Expand();
    EXPECT_EQ(Find<CoinsModel>()->Coins(), 0);
    EXPECT_TRUE(operations->PlayerHasItem("tool_hatchet_stone"));
    EXPECT_TRUE(Model()->CraftCompleted().empty());
}

TEST_F(Crafting, NobodyIsAskedAgainOnceThereIsRoom)
{
    ServiceStandIns::Current().showCard = Game::ShowStandInCard;
    for (const auto id : {ControllerID::AdvertisementsAdmobController, ControllerID::AdvertisementsUAdsController})
        Find<Core::Controllers::ControllersSystem>()->Activation(id);
    Fill(*inventory);
    Fill(*hotBar);
    const auto craft = [&](const char* name)
    {
        Model()->TryAddItem(Item(name));
        // Half a second more than the recipe takes, so the result has been handed out or is
        // waiting when this returns.
        application.Run(Item(name).Recipe.Duration + 0.5);
    };
    craft("tool_hatchet_stone");
    const auto popups = Shown(ViewConfigID::InventoryIsFillPopup);
    ASSERT_EQ(popups.size(), 1u);
    craft("tool_pickaxe_stone"); // while he reads the question
    dynamic_cast<InventoryIsFillPopupView&>(*popups[0]).Expand();
    bool isAskedAgain = false;
    // Looks every 0.1 s for 7 s, because a popup that opens and closes again would escape a single
    // look at the end.
    for (int i = 0; i < 70; ++i)
    {
        application.Run(0.1);
        isAskedAgain |= !Shown(ViewConfigID::InventoryIsFillPopup).empty();
    }
    EXPECT_FALSE(isAskedAgain);
    EXPECT_TRUE(operations->PlayerHasItem("tool_hatchet_stone"));
    EXPECT_TRUE(operations->PlayerHasItem("tool_pickaxe_stone"));

    Fill(*inventory);
    // While this popup is open the question about the nails isn't put, and they stay in the list
    // of completed crafts.
    const Ref<IView> other = ViewsSystem::Instance()->Show(ViewConfigID::QuestionPopupConfig);
    craft("component_nails");
    EXPECT_EQ(Model()->CraftCompleted().size(), 1u);
    // Room appears before the question could be put. Once the other popup is closed, the nails
    // must go to the player and no question may follow.
    inventory->ClearCell(3);
    ViewsSystem::Instance()->Hide(other);
    application.Run(0.5);
    EXPECT_THAT(Shown(ViewConfigID::InventoryIsFillPopup), testing::IsEmpty());
    EXPECT_TRUE(operations->PlayerHasItem("component_nails"));
}

TEST_F(Crafting, AStudiedRecipeIsSavedWithItsPrice)
{
    Find<BluePrintsModel>()->SetBluePrints(3);
    // The three blueprints must be on disk before the first kill, or the game that starts again
    // wouldn't have them.
    Find<Core::Storage::StorageModel>()->SaveChanged();
    int change = 1;
    bool isKilled = true, isStudied = false;
    // Studies again and again, killed one disk change later each time, until a run gets through. A
    // failed check ends the loop too, which could otherwise go on without end.
    for (; isKilled && !HasFailure(); ++change)
    {
        SCOPED_TRACE("killed at change " + std::to_string(change));
        isKilled = KilledAt(
            change, DiskChange::Name,
            [&](const auto& watch)
            {
                const auto window = OpenWindow();
                Find<CraftViewModel>()->SelectCell(CraftViewModel::ContainerID::Craft, 0, IdOf("items_furnace"));
                watch();
                window->ActionStudy();
            });
        Kill();
        isStudied = Model()->IsUnlocked(IdOf("items_furnace"));
        // The recipe costs 2 blueprints. Either it is unlocked and 1 is left, or it is locked and
        // all 3 are there; a kill must not leave a payment without its recipe or the reverse.
        EXPECT_EQ(Find<BluePrintsModel>()->BluePrints(), isStudied ? 1 : 3);
    }
    EXPECT_TRUE(isStudied);
}

TEST_F(Crafting, StudiedRecipesOutliveAReset)
{
    const ItemData& furnace = Item("items_furnace");
    const auto window = OpenWindow();
    Find<BluePrintsModel>()->SetBluePrints(1);
    Find<CraftViewModel>()->SelectCell(CraftViewModel::ContainerID::Craft, 0, furnace.Id);
    // One blueprint is too few, and that must hold even when the action is called without the
    // button.
    window->ActionStudy();
    EXPECT_FALSE(Model()->IsUnlocked(furnace));
    Find<BluePrintsModel>()->Adjust(2);
    application.RunFrame();
    // With all ingredients at hand a second click could really start a craft. Without them the
    // check for an empty queue would prove nothing.
    for (const RequiredItem& needed : furnace.Recipe.RequiredItems)
        inventory->AddItems(IdOf(needed.Name), needed.Amount);
    const Ref<Component> study = window->GetTransform().Find("Panel/Content/Details/Buttons/Study/Active");
    Click(study);
    EXPECT_TRUE(Model()->IsUnlocked(furnace));
    Click(study); // the second half of a double click must not start crafting
    EXPECT_EQ(Running(), "");
    Kill(); // a paid unlock is saved at once
    // 1 + 2 - 2 leaves 1, and no test code has saved since the click.
    EXPECT_EQ(Find<BluePrintsModel>()->BluePrints(), 1);
    EXPECT_TRUE(Model()->IsUnlocked(IdOf("items_furnace")));

    Model()->TryAddItem(Item("items_furnace"));
    // The running craft is saved first, so that the reset has something to remove. After it the
    // craft is gone, but the studied recipe stays.
    Find<Core::Storage::StorageModel>()->SaveChanged();
    Find<Core::Storage::StorageModel>()->ClearForNewGame();
    Kill();
    EXPECT_TRUE(Model()->IsUnlocked(IdOf("items_furnace")));
    EXPECT_EQ(Running(), "");
}
