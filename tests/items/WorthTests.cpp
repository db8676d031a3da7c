/*
 * Checks the balance of the item definitions: a thing that takes more work must offer something
 * for it, and the numbers on an item must match those its tool works with. WorkFor turns an item
 * into one number by following recipes down to gathered things. AllWares joins that number to the
 * merits a test picks, and ExpectReasons compares the wares with each other. The later tests use
 * WorkFor or the recipes directly for boxes and building costs. A changed recipe or tool can
 * therefore fail a test here without any change in code.
 */
#include "base/shelter/ShelterModel.h"
#include "base/village/HouseBuildingInfo.h"
#include "base/village/VillageBuildingModel.h"
#include "control/combat/ThirdPersonToolsProvider.h"
#include "core/CoreScene.h"
#include "crafting/craft/CraftModel.h"
#include "items/definitions/ItemDatabase.h"
#include "items/definitions/ItemsDB.h"
#include "items/world/LootObject.h"

using namespace Game;
using namespace Game::Models;

namespace
{
// What things cost, compared with what they are good for.
class Worth : public CoreScene
{
protected:
    struct Ware
    {
        std::string name;
        double work; // roughly seconds
        // More is better in each place, and wares that are compared need the same merits in the
        // same order.
        std::vector<double> merits;
    };

    // The work that goes into an item, down to what the island gives.
    static double WorkFor(const std::string& name)
    {
        // The recursion ends at these names. A thing listed here counts with its number even if it
        // has a recipe; anything else needs a recipe whose parts lead back to this table.
        const std::map<std::string, double> found{
            {"Wood", 1},
            {"Stone", 1},
            {"resource_sugarcane", 2},
            {"resource_cotton", 4},
            {"resource_rope", 6},
            {"resource_cloth", 8},
            {"resource_bones", 10},
            {"resource_leather", 15},
            {"blueprints", 10},
            {"food_coconut", 5},
            {"food_mushroom", 5},
            {"resource_metal_fragment", 8},
            {"resource_powder", 20},
            {"resource_bottle_empty", 20},
            {"resource_metal_rusted", 4}};
        if (const auto known = found.find(name); known != found.end())
            return known->second;
        const ItemData& item = ItemsDB::Instance().GetItem(name);
        // The function returns a value, so a fatal assertion can't be used here. The failure is
        // noted with the name, and the calculation goes on.
        EXPECT_TRUE(item.HasRecipe()) << name;
        double work = item.Recipe.Duration;
        for (const RequiredItem& part : item.Recipe.RequiredItems)
            work += part.Amount * WorkFor(part.Name);
        // The price of unlocking is charged in full to one crafting and then shared among its
        // pieces. A recipe of 10 seconds with 2 wood and a rope, unlocked for one blueprint and
        // yielding 2 pieces, costs (10 + 2 + 6 + 10) / 2 = 14 for each.
        for (const RequiredItem& price : item.UnlockablesItems)
            work += price.Amount * WorkFor(price.Name);
        return work / item.Recipe.CraftCount;
    }
    // meritsOf both chooses and rates: an empty list leaves the item out. Things that can't be
    // crafted are passed over before it is asked.
    template <class Merits>
    static std::vector<Ware> AllWares(const Merits& meritsOf)
    {
        std::vector<Ware> wares;
        for (const Ref<ItemCategory>& category : ItemsDB::Instance().ItemDatabase().Categories)
            for (const auto& item : category->Items)
                if (item->IsCraftable)
                    if (const std::vector<double> merits = meritsOf(*item); !merits.empty())
                        wares.push_back({item->Name, WorkFor(item->Name), merits});
        // Without enough wares ExpectReasons would pass with hardly anything compared, for example
        // after a category was renamed.
        EXPECT_GT(wares.size(), 2u);
        return wares;
    }
    // Each thing must have something that no cheaper one has.
    static void ExpectReasons(const std::vector<Ware>& wares)
    {
        for (const Ware& dear : wares)
            for (const Ware& cheap : wares)
                if (cheap.work < dear.work)
                {
                    // True if the dear ware is at most equal in every merit, so a tie doesn't
                    // count as a reason. {5, 2} against a cheaper {5, 1} passes because of the 2,
                    // while {5, 1} against {5, 1} fails. Lists of different lengths are never
                    // equal, so they would pass unnoticed.
                    EXPECT_FALSE(std::ranges::equal(dear.merits, cheap.merits, std::less_equal()))
                        << dear.name << " is no better than " << cheap.name;
                }
    }
    // A missing property counts as 0. The value read is the default, which belongs to the kind and
    // not to a single worn piece.
    static double Number(const ItemData& item, const char* property)
    {
        const ItemProperty::Value* const value = item.GetProperty(property);
        return !value ? 0 : value->Type == ItemProperty::Type::Int ? value->Int.Default : value->Float.Default;
    }
};
} // namespace

TEST_F(Worth, NoWeaponIsWorseThanACheaperOne)
{
    const Ref<ThirdPersonToolsProvider> tools = Assets::Current().Find<ThirdPersonToolsProvider>("ThirdPersonTools");
    // Ranged and other weapons are compared only among themselves. Reach is set to 0 for all
    // ranged ones, so it can't be a reason there.
    for (const bool isRanged : {false, true})
        ExpectReasons(AllWares(
            [&](const ItemData& item) -> std::vector<double>
            {
                const ItemProperty::Value* const kind = item.GetProperty("PlayerWeaponID");
                if (!kind || item.Category != "Weapons")
                    return {};
                const ToolData& tool = tools->Find(kind->PlayerWeaponID);
                if (tool.isRanged != isRanged)
                    return {};
                // Damage by itself, by time and over the whole durability are separate merits, so
                // a slow but lasting weapon may cost more than a quick one.
                return {
                    tool.damage, tool.damage / tool.cooldown, tool.damage * Number(item, "Durability"),
                    isRanged ? 0 : tool.hitZoneLength, Number(item, "BlockedDamage")};
            }));
}

TEST_F(Worth, ToolsAndWeaponsDoWhatTheirPanelsPromise)
{
    using enum Sundrift::ToolPurpose;
    const Ref<ThirdPersonToolsProvider> tools = Assets::Current().Find<ThirdPersonToolsProvider>("ThirdPersonTools");
    int compared = 0;
    for (const Ref<ItemCategory>& category : ItemsDB::Instance().ItemDatabase().Categories)
        for (const auto& item : category->Items)
            if (const ItemProperty::Value* const kind = item->GetProperty("PlayerWeaponID"))
            {
                SCOPED_TRACE(item->Name);
                ++compared;
                const ToolData& tool = tools->Find(kind->PlayerWeaponID);
                // Gives 0 if the tool has no setting for the purpose. Number does the same for a
                // missing property, so a tool that can't cut wood agrees with an item that says
                // nothing about it.
                const auto taken = [&](Sundrift::ToolPurpose purpose)
                {
                    const auto setting =
                        std::ranges::find(tool.extractionSettings, purpose, &Sundrift::ExtractionSetting::ToolID);
                    return setting == tool.extractionSettings.end() ? 0 : setting->ExtractionRate;
                };
                EXPECT_EQ(tool.damage, Number(*item, "Damage"));
                EXPECT_EQ(taken(CutWood), Number(*item, "MiningWood"));
                EXPECT_EQ(taken(BreakRocks), Number(*item, "MiningStone"));
            }
    // Guards against a loop that finds no tools and so checks nothing.
    EXPECT_GT(compared, 30);
}

TEST_F(Worth, NoMedicineIsWorseThanACheaperOne)
{
    ExpectReasons(AllWares(
        [](const ItemData& item) -> std::vector<double>
        {
            if (item.Category != "Medicine")
                return {};
            // Speed of healing counts, not the amount: 20 health in 4 seconds gives 5. An antidote
            // may heal more slowly than a cheaper medicine, since its second merit is a reason of
            // its own.
            const double health = Number(item, "Health Change");
            return {health / Number(item, "ConsumeTime"), item.IsHasProperty("Antidote") ? 1.0 : 0.0};
        }));
}

TEST_F(Worth, ALargerBoxCostsLessForEachOfItsCells)
{
    // Only a starting limit for the first box. After that each box must stay below the one before
    // it, so the order of the names matters.
    double before = 1000;
    for (const char* const box : {"items_box_wooden_small", "items_box_wooden_middle", "items_box_wooden_large"})
    {
        const auto made = AddObjects(std::string(R"([{"template": ")") + box + R"("}])").front();
        double materials = 0;
        // Only the materials count here. The box's own crafting time and unlocking price are left
        // out, though WorkFor includes those of its parts.
        for (const RequiredItem& part : ItemsDB::Instance().GetItem(box).Recipe.RequiredItems)
            materials += part.Amount * WorkFor(part.Name);
        // The number of cells comes from the object made from the template, not from the item's
        // definition. 40 work for 8 cells is 5 for each, and the next box would have to stay below
        // 5.
        const double each = materials / made->GetComponent<LootObject>()->CountOpenStart();
        EXPECT_LT(each, before) << box;
        before = each;
    }
}

TEST_F(Worth, OneVisitToAWorkshopIsEnoughForALevel)
{
    // The most that can be queued at one time. With 4 places and a recipe that yields 2 pieces, a
    // level may ask for up to 8; things that can't be crafted have no such limit.
    const int places = Find<CraftModel>()->CountAllQueueCells();
    const auto expectFew = [&](const std::string& name, int amount, const std::string& purpose)
    {
        const ItemData& item = ItemsDB::Instance().GetItem(name);
        if (item.IsCraftable)
        {
            EXPECT_LE(amount, places * item.Recipe.CraftCount) << name << " for " << purpose;
        }
    };
    for (const ShelterCosts& price : Find<ShelterModel>()->CostUpgrades())
        for (const ShelterCost& cost : price.Costs)
            expectFew(cost.Name, cost.Count, "the ship");
    // The empty HouseBuildingType only tells NamesOf which enum to list. Each number it gives is
    // cast back to look up the house.
    for (const auto& [type, name] : NamesOf(HouseBuildingType()))
        for (const HouseLevelInfo& level :
             Find<VillageBuildingModel>()->GetHouseBuildingInfo(static_cast<HouseBuildingType>(type))->houseLevelInfos)
            for (const RequiredItem& item : level.requiredItems)
                expectFew(item.Name, item.Amount, std::string(name));
}
