/*
 * Checks the texts and bars that the info panel shows for an item, either a new one from its
 * definition or a particular worn one. The fixture gives the panel a container; UpdateItemInfo()
 * fills it, and Shown() reads the result back from the labels and images below it. Several tests
 * go through all items of the database with a given property, so items added later are checked
 * too.
 */
#include "core/CoreScene.h"
#include "core/ids/ItemIDs.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "items/containers/InventoryEquipmentModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemDatabase.h"
#include "items/definitions/ItemsDB.h"
#include "items/definitions/SavableItem.h"
#include "items/info/InfoPanelModel.h"
#include "items/info/InfoPanelViews.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewsSystem.h"

using namespace Game;
using namespace Game::Models;
using testing::ElementsAre;

namespace
{
class InfoPanelTest : public CoreScene
{
protected:
    // The container must be handed to the model before an item is shown, because Shown() looks
    // only below it.
    InfoPanelTest()
    {
        application.RunFrame();
        container = GameObject::Make("Container", Views::ViewsSystem::Instance()->GetTransform()).GetTransform();
        container->GetGameObject().AddComponent<RectTransform>();
        Find<InfoPanelModel>()->SetViewContainer(container);
    }
    std::vector<std::string> Shown(const char* item)
    {
        Find<InfoPanelModel>()->UpdateItemInfo(ItemsDB::Instance().GetItem(item));
        return Shown();
    }
    // All visible texts, and how far the bars are filled.
    std::vector<std::string> Shown() const
    {
        // Labels come first and bars last, whatever their places on the screen. Tests rely on this
        // when they pick an entry by its index.
        std::vector<std::string> shown;
        for (const Ref<Label>& label : container->GetGameObject().GetComponentsInChildren<Label>())
            if (!label->GetText().empty())
                shown.push_back(label->GetText());
        // Only images named "Fill" are bars. Their share is cut to a whole percent, not rounded.
        for (const Ref<Image>& image : container->GetGameObject().GetComponentsInChildren<Image>())
            if (image->GetGameObject().Name() == "Fill")
                shown.push_back(std::to_string(static_cast<int>(image->FillAmount() * 100)) + "%");
        return shown;
    }

    static std::vector<Ref<const ItemData>> AllWith(std::string_view property)
    {
        std::vector<Ref<const ItemData>> items;
        for (const Ref<ItemCategory>& category : Find<ItemsDB>()->ItemDatabase().Categories)
            for (const auto& item : category->Items)
                if (item->IsHasProperty(property))
                    items.emplace_back(item);
        // A misspelled property would give no items, and the loops of the tests would then pass
        // without checking anything.
        EXPECT_FALSE(items.empty());
        return items;
    }

    Ref<Transform> container;
};
} // namespace

TEST_F(InfoPanelTest, ShowsTheValuesThatMatterForEachKind)
{
    // ElementsAre wants exactly these entries in this order, while Contains allows others beside
    // them.
    EXPECT_THAT(Shown("food_banane"), ElementsAre("Banana", "+10", "+6"));
    EXPECT_THAT(Shown("tool_hatchet_stone"), ElementsAre("Stone hatchet", "50%", "50%"));
    EXPECT_THAT(Shown("tool_fishing_rod"), testing::Contains("0%"));
    EXPECT_THAT(Shown("defense_wall_wood_middle"), testing::Contains("300"));
    EXPECT_THAT(Shown("medical_bandage"), testing::Contains("+20"));
    EXPECT_EQ(Shown("Wood").size(), 2u); // its name and a description
}

TEST_F(InfoPanelTest, WhatHelpsOrHarmsSaysSo)
{
    // The keys are compared as pointers, so this map is only good for walking through, not for
    // finding a property by its text.
    const std::map<const char*, const char*> words{
        {"StopBleeding", "Stops bleeding"}, {"PoisonDamage", "Poisons you"}, {"SpeedPercentageBonus", "More speed"}};
    for (const auto& [property, text] : words)
        for (const auto& item : AllWith(property))
            EXPECT_THAT(Shown(item->Name.c_str()), testing::Contains(text)) << item->Name;
}

// A tool that mines wood or stone shows no description; another tool must show its own exactly
// once.
TEST_F(InfoPanelTest, AToolThatGathersNothingSaysWhatItIsFor)
{
    for (const auto& item : AllWith("ItemCategory"))
        if (item->GetProperty("ItemCategory")->ItemCategoryID == ItemCategoryID::Tool)
        {
            const bool gathers = item->IsHasProperty("MiningWood") || item->IsHasProperty("MiningStone");
            const std::string words = Find<LocalizationModel>()->GetString(item->DescriptionKeyID);
            EXPECT_EQ(std::ranges::count(Shown(item->Name.c_str()), words), gathers ? 0 : 1) << item->Name;
        }
}

TEST_F(InfoPanelTest, AWornWeaponShowsWhatIsLeftOfIt)
{
    for (const auto& [item, whole] : {std::pair("weapon_spear_stone", "70"), {"weapon_shield_wood", "120"}})
    {
        const auto worn = Share<SavableItem>(ItemsDB::Instance().GetItem(item), 1);
        worn->GetProperty("Durability")->Float.Current = 7;
        Find<InfoPanelModel>()->UpdateItemInfo(*worn);
        // Contains compares whole entries, so the "70" of a new spear would not pass for "7".
        EXPECT_THAT(Shown(), testing::Contains("7")) << item;
        // Showing the definition after the worn item must bring back the full value, with nothing
        // left over from the item before.
        EXPECT_THAT(Shown(item), testing::Contains(whole)) << "a new one, beside its recipe";
    }
}

// The second bar is the durability: it alone falls to 0% when the hatchet breaks.
TEST_F(InfoPanelTest, ABrokenToolHasNothingLeft)
{
    const auto hatchet = Share<SavableItem>(ItemsDB::Instance().GetItem("tool_hatchet_stone"), 1);
    EXPECT_THAT(Shown("tool_hatchet_stone"), ElementsAre("Stone hatchet", "50%", "50%"));
    hatchet->GetProperty("Durability")->Float.Current = 0;
    Find<InfoPanelModel>()->UpdateItemInfo(*hatchet);
    EXPECT_THAT(Shown(), ElementsAre("Stone hatchet", "50%", "0%"));
}

TEST_F(InfoPanelTest, AStrongerWeaponShowsMore)
{
    // Sorted by damage, so the loop below meets the weapons from weak to strong. Weapons of equal
    // damage share one entry.
    std::map<int, std::pair<std::string, int>> shownByDamage; // the number, and how full the bar is
    for (const auto& item : AllWith("Damage"))
    {
        if (item->GetProperty("ItemCategory")->ItemCategoryID != ItemCategoryID::Weapon)
            continue;
        const auto shown = Shown(item->Name.c_str());
        // The damage follows the name, and its bar is the last but one entry. std::stoi stops at
        // the percent sign, so "50%" gives 50.
        shownByDamage[item->GetProperty("Damage")->Int.Current] = {shown.at(1), std::stoi(shown.at(shown.size() - 2))};
    }
    std::map<int, int> weaponsByBar;
    int last = 0;
    for (const auto& [damage, shown] : shownByDamage)
    {
        EXPECT_EQ(shown.first, std::to_string(damage));
        // A stronger weapon may share the bar of a weaker one but must not fall below it.
        EXPECT_GE(shown.second, last);
        last = shown.second;
        ++weaponsByBar[shown.second];
    }
    // At least three different damage values must fall on each of the four levels, so the bar
    // really tells weapons apart. A level that was not met reads as zero here and fails.
    for (const int bar : {25, 50, 75, 100})
        EXPECT_GT(weaponsByBar[bar], 2) << bar;
}

// The shirt in the panel is only looked at, so it does not count itself. Wearing the head piece in
// slot 0 turns 0/3 into 1/3.
TEST_F(InfoPanelTest, CountsThePiecesOfASetThatAreWorn)
{
    EXPECT_THAT(
        Shown("equipment_sailor_chest"),
        ElementsAre("Sailor's shirt", "More health", "+10", "More health (0/3)", "+20"));
    const auto worn = Share<SavableItem>(ItemsDB::Instance().GetItem("equipment_sailor_head"), 1);
    Find<InventoryEquipmentModel>()->ItemsContainer().SetItem(0, worn);
    EXPECT_EQ(Shown("equipment_sailor_chest").at(3), "More health (1/3)");
}

// Values below zero are in group 0, and those from 0 up to the first threshold in group 1. A value
// equal to a threshold belongs to the group above, so 5 gives 2. The last group has no upper end:
// 40 and 99 both give 4.
TEST(InfoPanelGroups, AValueBelongsToTheRangeThatHoldsIt)
{
    const std::vector<float> thresholds{5, 10, 20, 40};
    for (const auto& [value, group] : std::map<float, int>{{-1, 0}, {0, 1}, {5, 2}, {12, 3}, {40, 4}, {99, 4}})
        EXPECT_EQ(Views::InfoPanelStrengthView::GetGroup(value, thresholds), group) << value;
}
