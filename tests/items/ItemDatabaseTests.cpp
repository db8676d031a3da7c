/*
 * Checks the item definitions, the single items made from them and the typed values of their
 * properties. A database is examined when it becomes an asset, and its mistakes go to the log, so
 * the first two tests start a LogCapture before they load or add one and then read its lines. The
 * first uses the game's real data folder, the second small databases built from JSON text. The
 * other tests check copies, limits and number ranges.
 */
#include "core/ids/ItemIDs.h"
#include "engine/files/Files.h"
#include "engine/files/Json.h"
#include "engine/log/Log.h"
#include "items/definitions/ItemDatabase.h"
#include "items/definitions/SavableItem.h"
#include "ProjectFolder.h"

#include <gtest/gtest.h>

using namespace Game;

namespace
{
// The name must be known to the database, since the result of Find is dereferenced at once.
std::shared_ptr<SavableItem> Make(const ItemDatabase& items, std::string_view name, int count = 1)
{
    return Share<SavableItem>(*items.Find(name), count);
}
} // namespace

TEST(ItemDatabase, TheGamesOwnItemsHaveNoMistakes)
{
    Application application({.dataFolder = PROJECT_FOLDER "/data", .isStepped = true});
    LogCapture log;
    const Ref<ItemDatabase> items = Assets::Current().Find<ItemDatabase>("ItemDatabase");
    // Each logged line becomes a failure of its own, so one run shows all mistakes in the data.
    for (const LogLine& line : log.Lines())
        ADD_FAILURE() << line.text;
    ASSERT_TRUE(items);
    EXPECT_EQ(items->Find("food_banane")->Id, 55);
    EXPECT_EQ(items->Find(2)->Name, "coins");
    EXPECT_EQ(items->Find(2)->Category, "Currency");
    EXPECT_FALSE(items->Find("Wooden"));
    EXPECT_FALSE(items->Find(0));
    for (const Ref<ItemCategory>& category : items->Categories)
        for (const auto& item : category->Items)
            if (const ItemProperty::Value* const seconds = item->GetProperty("PoisonTime"))
            {
                EXPECT_LE(seconds->Float.Default, 60) << item->Name << " poisons for so long";
            }
}

TEST(ItemDatabase, EveryMistakeIsNamed)
{
    Application application({.isStepped = true});
    struct Case
    {
        const char* fields;
        const char* mistake; // empty if the item is right
    };
    // The fields are read over the second item, an axe with Id 5; the first is Wood with Id 9.
    // Names are compared with their case, so "wood" is unknown. Two Durability rows build on each
    // other: a Current of 5 without a Default is refused, and with a Default of 5 the check gets
    // as far as the missing "Repair count".
    const Case cases[] = {
        {R"("StackSize": 5)", nullptr},
        {R"("Id": 0)", "Id must be above 0"},
        {R"("Id": 9)", "another item has this Id"},
        {R"("Name": "Wood")", "another item has this Name"},
        {R"("StackSize": 0)", "StackSize must be at least 1"},
        {R"("IsCraftable": true)", "craftable without a Recipe"},
        {R"("Recipe": {"RequiredItems": [{"Name": "wood", "Amount": 1}]})", "unknown item \"wood\""},
        {R"("UnlockablesItems": [{"Name": "Wood"}])", "asks for no \"Wood\""},
        {R"("PropertyValues": [{"Name": "durability"}])", "there is no property \"durability\""},
        {R"("PropertyValues": [{"Name": "Durability", "Type": "Int"}])", "must be of the type Float"},
        {R"("PropertyValues": [{"Name": "Durability", "Type": "Float", "Float": {"Current": 5}}])", "must be above 0"},
        {R"("PropertyValues": [{"Name": "Durability", "Type": "Float", "Float": {"Current": 5, "Default": 5}}])",
         "\"Durability\" needs \"Repair count\""},
        {R"("PropertyValues": [{"Name": "Health Change", "Type": "Int"}])", "\"Health Change\" needs \"ConsumeTime\""},
        {R"("PropertyValues": [{"Name": "Consume Sound", "Type": "AudioID"}])", "\"Consume Sound\" names nothing"},
        {R"("StackSize": 3, "PropertyValues": [{"Name": "Sips", "Type": "Int", "Int": {"Default": 3}}])",
         "can't be stacked"},
        {R"("Category": "Currency")", "no balance for this currency"},
    };
    for (const Case& test : cases)
    {
        SCOPED_TRACE(test.fields);
        ItemCategory& category = static_cast<ItemCategory&>(Assets::Current().Add("Things", Create<ItemCategory>()));
        category.Items = {Share<ItemData>(), Share<ItemData>()};
        std::string error;
        const std::string common = R"("DisplayNameKeyID": 1, "Icon": "x", )";
        Json::Read("{" + common + R"("Id": 9, "Name": "Wood"})", *category.Items[0], error);
        Json::Read("{" + common + R"("Id": 5, "Name": "Axe"})", *category.Items[1], error);
        // Reading into a filled object changes the fields that the text names and keeps the
        // others, so a case overrides just its own part of a valid item.
        Json::Read(std::string("{") + test.fields + "}", *category.Items[1], error);
        EXPECT_EQ(error, "");
        auto items = Create<ItemDatabase>();
        Json::Read(
            R"({"Properties": [{"Name": "Durability", "Type": "Float"}, {"Name": "Health Change", "Type": "Int"},
                {"Name": "Consume Sound", "Type": "AudioID"}, {"Name": "Sips", "Type": "Int"}]})",
            *items, error);
        items->Categories = {category};
        // Opened right before the database is added, so the lines come from that step and not from
        // the setup.
        LogCapture log;
        Assets::Current().Add("TestItems", std::move(items));
        if (test.mistake)
            EXPECT_TRUE(log.Contains(test.mistake)) << (log.Lines().empty() ? "" : log.Lines().front().text);
        else
            EXPECT_TRUE(log.Lines().empty()) << log.Lines().front().text;
    }
}

TEST(SavableItem, KeepsItsOwnValuesAndItsLimits)
{
    Application application({.dataFolder = PROJECT_FOLDER "/data", .isStepped = true});
    const ItemDatabase& items = *Assets::Current().Find<ItemDatabase>("ItemDatabase");
    // The constructor keeps the count between 1 and the stack size, here 10.
    EXPECT_EQ(Make(items, "food_apple", -3)->Count(), 1);
    EXPECT_EQ(Make(items, "food_apple", 99)->Count(), 10);
    const auto apples = Make(items, "food_apple", 8);
    struct Case
    {
        int delta, left, rest;
    };
    // AdjustCount returns what went past the limits: 8 + 5 is 13, so 10 stay and 3 are over; 8 -
    // 11 leaves 0 and returns -3, the part that couldn't be taken.
    for (const auto& [delta, left, rest] : {Case{5, 10, 3}, Case{-11, 0, -3}, Case{-8, 0, 0}, Case{2, 10, 0}})
    {
        apples->SetCount(8);
        EXPECT_EQ(apples->AdjustCount(delta), rest);
        EXPECT_EQ(apples->Count(), left);
    }

    const auto axe = Make(items, "tool_hatchet");
    // A copy has property values of its own, so breaking it must leave both the axe and later
    // hatchets whole.
    const auto worn = Share<SavableItem>(*axe);
    ItemProperty::Value& durability = *worn->GetProperty(ItemProperty::Name::Durability);
    durability.Float.Current = 0;
    EXPECT_TRUE(worn->IsBroken());
    EXPECT_FALSE(axe->IsBroken());
    EXPECT_FALSE(Make(items, "tool_hatchet")->IsBroken());
    EXPECT_FALSE(apples->IsBroken());

    SavableItem loaded;
    std::string error;
    EXPECT_TRUE(Json::Read(Json::Write(*worn), loaded, error)) << error;
    EXPECT_TRUE(loaded.IsBroken());
    EXPECT_EQ(Json::Write(loaded), Json::Write(*worn));
}

TEST(ItemProperty, NumbersTellThemselvesAndStayInTheirRange)
{
    Application application({.isStepped = true});
    using namespace ItemProperty;
    Value value("Speed", Type::IntRange);
    value.IntRange.Min = 2;
    value.IntRange.Max = 10;
    // SetCurrent keeps the value between Min and Max: 1 becomes 2, and 12 becomes 10.
    for (const auto& [set, text] : {std::pair(1, "2 / 10"), std::pair(3, "3 / 10"), std::pair(12, "10 / 10")})
    {
        value.IntRange.SetCurrent(set);
        EXPECT_EQ(value.ToString(), text);
    }
    value.Type = Type::RandomInt;
    value.SetValue(RandomInt{1, 4});
    EXPECT_EQ(value.ToString(), "1 - 4");
    std::set<int> drawn;
    // The upper end, 4, is left out of the draw. With even draws, the chance that a given one of
    // the three numbers is missing after 100 is (2/3)^100, so the check is practically steady.
    for (int i = 0; i < 100; ++i)
        drawn.insert(value.RandomInt.RandomValue());
    EXPECT_EQ(drawn, (std::set{1, 2, 3}));
    EXPECT_EQ((Int{5, 10}.Ratio()), 0.5f);
    // The value has the type RandomInt by now, and SetValue refuses a value of another type.
    EXPECT_THROW(value.SetValue(ConstructionCategoryID::Wall), std::invalid_argument);
}
