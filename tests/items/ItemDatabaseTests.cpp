#include "engine/files/Json.h"
#include "engine/log/Log.h"
#include "items/definitions/ItemDatabase.h"

#include <gtest/gtest.h>

using namespace Game;

TEST(ItemDatabase, EveryMistakeIsNamed)
{
    Application application({.isStepped = true});
    struct Case
    {
        const char* fields;
        const char* mistake; // none: the item is right
    };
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
        {R"("PropertyValues": [{"Name": "Health Change", "Type": "Int"}])", "\"Health Change\" needs \"ConsumeTime\""},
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
        Json::Read(std::string("{") + test.fields + "}", *category.Items[1], error);
        EXPECT_EQ(error, "");
        auto items = Create<ItemDatabase>();
        Json::Read(
            R"({"Properties": [{"Name": "Durability", "Type": "Float"}, {"Name": "Health Change", "Type": "Int"}]})",
            *items, error);
        items->Categories = {category};
        LogCapture log;
        Assets::Current().Add("TestItems", std::move(items));
        if (test.mistake)
            EXPECT_TRUE(log.Contains(test.mistake)) << (log.Lines().empty() ? "" : log.Lines().front().text);
        else
            EXPECT_TRUE(log.Lines().empty()) << log.Lines().front().text;
    }
}

TEST(ItemProperty, NumbersTellThemselvesAndStayInTheirRange)
{
    Application application({.isStepped = true});
    using namespace ItemProperty;
    Value value("Speed", Type::IntRange);
    value.IntRange.Min = 2;
    value.IntRange.Max = 10;
    for (const auto& [set, text] : {std::pair(1, "2 / 10"), std::pair(3, "3 / 10"), std::pair(12, "10 / 10")})
    {
        value.IntRange.SetCurrent(set);
        EXPECT_EQ(value.ToString(), text);
    }
    value.Type = Type::RandomInt;
    value.SetValue(RandomInt{1, 4});
    EXPECT_EQ(value.ToString(), "1 - 4");
    std::set<int> drawn;
    for (int i = 0; i < 100; ++i)
        drawn.insert(value.RandomInt.RandomValue());
    EXPECT_EQ(drawn, (std::set{1, 2, 3}));
    EXPECT_EQ((Int{5, 10}.Ratio()), 0.5f);
    EXPECT_THROW(value.SetValue(ConstructionCategoryID::Wall), std::invalid_argument);
}
