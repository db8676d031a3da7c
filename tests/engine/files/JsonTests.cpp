/*
 * Checks that data types which list their members in a Describe method can be written as JSON and
 * read back through the same method. The tests cover the exact text, the limit on nesting, the
 * messages for values that do not fit, and the record that is left after a bad read. The last test
 * damages a text at random and compares two ways of parsing it, by flattening each parsed tree
 * into one string with Write and AllIn.
 */
#include "engine/files/Json.h"
#include "engine/log/Log.h"
#include "engine/math/Random.h"
#include "engine/scene/Asset.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace
{
NAMED_ENUM(JsonMood, Calm, Angry = 4)

struct Item : Object
{
    int id = 0;
    // The text must say 0.1, the shortest form that gives this float again, and not the digits of
    // its double value, 0.10000000149.
    float wear = 0.1f;
    void Describe(Fields& fields)
    {
        fields("id", id);
        fields("wear", wear);
    }
};

class JsonSprite : public Asset
{
};
REGISTER_TYPE(JsonSprite)

struct Record
{
    std::string _uuid = "Player";
    // Above 2^53 a double cannot hold each whole number, and here its steps are 128 wide. The
    // final 1 survives only if the number never passes through a double. The mask below is 2^64 -
    // 2, which does not fit a signed 64-bit number either.
    std::int64_t ticks = 638'000'000'000'000'001;
    std::uint64_t mask = 0xffff'ffff'ffff'fffe;
    std::int8_t small = -5;
    bool isOn = true;
    JsonMood mood = JsonMood::Angry;
    double exact = 0.1;
    Vector3 place{1, 2.5f, -3};
    Quaternion turn = glm::identity<Quaternion>();
    std::vector<std::shared_ptr<Item>> items;
    std::vector<bool> flags{true, false};
    std::array<int, 2> pair{7, 8};
    Ref<JsonSprite> icon;
    std::shared_ptr<Item> none;

    void Describe(Fields& fields)
    {
        fields("_uuid", _uuid);
        fields("ticks", ticks);
        fields("mask", mask);
        fields("small", small);
        fields("isOn", isOn);
        fields("mood", mood);
        fields("exact", exact);
        fields("place", place);
        fields("turn", turn);
        fields("items", items);
        fields("flags", flags);
        fields("pair", pair);
        fields("icon", icon);
        fields("none", none);
    }
};

struct Chain : Object
{
    Vector3 place{1, 2, 3};
    Constant look = Ref<Object>();
    std::shared_ptr<Chain> next; // an empty one is written as a default object, which has an empty one itself
    void Describe(Fields& fields)
    {
        fields("place", place);
        fields("look", look);
        fields("next", next);
    }
};

// Flattens a node and, in parentheses, its children, so that two trees can be compared as strings.
// Each getter is called on each node whatever its kind, so their answers for an unfit kind are
// compared too. Hexfloat shows every bit of a number, where the default six digits would hide
// small differences.
void Write(std::ostream& all, JsonValue node)
{
    all << node.Key() << ' ' << static_cast<int>(node.GetKind()) << ' ' << node.Text() << node.Bool(false) << ' '
        << node.Unsigned() << ' ' << std::hexfloat << node.Number() << '(';
    for (JsonValue inner = node.First(); inner != JsonValue(); inner = inner.Next())
        Write(all, inner);
    all << ')';
}

// Any parse error gives the same words, because two parsers may describe one fault differently and
// only have to agree that there is one.
std::string AllIn(const std::string& text)
{
    std::ostringstream all;
    try
    {
        const JsonDocument document(text);
        Write(all, document.Root());
    }
    catch (const JsonError&)
    {
        return "a fault";
    }
    return all.str();
}
} // namespace

TEST(Json, ARecordIsWrittenCompactAndComesBackExactly)
{
    Application application({.isStepped = true});
    Record record;
    // A quote, a backslash, a line break, a control character, a valid two-byte letter, and the
    // byte ff, which is never valid in UTF-8. That last one is expected as ef bf bd, the
    // replacement character.
    record._uuid = "a\"\\\n\x01 \xd1\x8f \xff";
    record.items = {Share<Item>(), nullptr};
    record.items[0]->id = 3;
    record.icon = static_cast<JsonSprite&>(Assets::Current().Add("Coin", std::make_unique<JsonSprite>()));
    const std::string text = Json::Write(record);
    EXPECT_EQ(
        text, "{\"_uuid\":\"a\\\"\\\\\\n\\u0001 \xd1\x8f \xef\xbf\xbd\",\"ticks\":638000000000000001,"
              "\"mask\":18446744073709551614,\"small\":-5,\"isOn\":true,\"mood\":4,\"exact\":0.1,"
              "\"place\":{\"x\":1.0,\"y\":2.5,\"z\":-3.0},\"turn\":{\"x\":0.0,\"y\":0.0,\"z\":0.0,\"w\":1.0},"
              "\"items\":[{\"id\":3,\"wear\":0.1},{\"id\":0,\"wear\":0.1}],\"flags\":[true,false],\"pair\":[7,8],"
              "\"icon\":\"Coin\",\"none\":{\"id\":0,\"wear\":0.1}}");

    Record read;
    // These members are moved off their defaults first, so the comparison fails if reading skips
    // them. The list starts with five entries and must shrink to the two in the text.
    read.ticks = 0;
    read.mask = 0;
    read.mood = JsonMood::Calm;
    read.items.resize(5);
    std::string error;
    EXPECT_TRUE(Json::Read(text, read, error));
    EXPECT_THAT(error, IsEmpty());
    EXPECT_EQ(Json::Write(read), text);
    EXPECT_TRUE(read.icon == record.icon);
}

TEST(Json, CyclicDataIsWrittenOnlyAsDeepAsItCanBeRead)
{
    Application application({.isStepped = true});
    // Writing out the default objects would never end by itself, so the writer has to cut the
    // chain at a depth which the reader still accepts.
    Chain chain, read;
    read.place = {};
    std::string error;
    EXPECT_TRUE(Json::Read(Json::Write(chain), read, error)) << error;
    EXPECT_EQ(read.place, chain.place);
}

TEST(Json, ColoursMayBeWrittenAsInPictures)
{
    struct
    {
        Color tint;
        void Describe(Fields& fields) { fields("tint", tint); }
    } lamp;
    std::string error;
    EXPECT_TRUE(Json::Read("{\"tint\":\"#ff003380\"}", lamp, error));
    // Two hex digits for each channel: ff is 1, 00 is 0, 33 is 51 / 255 = 0.2, and the last pair,
    // 80, is an opacity of 128 / 255.
    EXPECT_EQ(lamp.tint, (Color{1, 0, 0.2f, 128 / 255.0f}));
    EXPECT_TRUE(Json::Read("{\"tint\":\"#ff00zz\"}", lamp, error));
    EXPECT_EQ(error, "tint: there is no colour \"#ff00zz\"");
}

TEST(Json, ReadingKeepsAbsentMembersAndForgivesUnfitValues)
{
    struct Case
    {
        const char* text;
        bool isRead;
        const char* error;
    };
    const std::string deep = std::string(100'000, '[');
    // The brackets are closed here, so the depth is the only thing wrong with this text. Both
    // strings must outlive the cases, which keep bare pointers into them.
    const std::string deepObject = "{\"items\":" + std::string(100'000, '[') + std::string(100'000, ']') + "}";
    // A value that does not fit still counts as read and only leaves a message. False is for text
    // that cannot be parsed or holds no object at the top.
    const Case cases[] = {
        {"{}", true, ""},
        {"{\"unknown\":{\"a\":[1]},\"small\":null}", true, ""},
        {"{\"mood\":\"Angry\",\"place\":[1,2.5,-3],\"small\":-5.0}", true, ""},
        {"{\"mood\":\"Sad\"}", true, "mood: there is no value \"Sad\""},
        {"{\"small\":300}", true, "small: the number is out of range"},
        {"{\"small\":1.5}", true, "small: expected a whole number"},
        {"{\"ticks\":1e300,\"place\":{\"x\":1e300}}", true, "ticks: expected a whole"},
        {"{\"place\":{\"x\":1e300}}", true, "place.x: the number is out of range"},
        {"{\"place\":[1,2]}", true, "place: expected 3 numbers"},
        {"{\"mask\":-1}", true, "mask: expected"},
        {"{\"items\":7}", true, "items: expected a list, found a whole number"},
        {"{\"none\":{\"id\":{}}}", true, "none.id: expected a number, found an object"},
        {"{\"icon\":\"Gone\"}", true, "icon: there is no \"Gone\" of class JsonSprite"},
        {"{\"small\":1", false, "line 1"},
        {"{\"exact\":1e999}", false, "overflow"},
        {"{\"small\":NaN}", false, "line 1"},
        {"[1]", false, "no object"},
        {"", false, "line 1"},
        {deep.c_str(), false, "too deep"},
        {deepObject.c_str(), false, "too deep"},
    };
    Application application({.isStepped = true});
    // Each case must leave the record as it was by default. The third one gives values in other
    // forms, but they equal the defaults: Angry by name, the place as a list, and -5.0 for a whole
    // number.
    const std::string before = Json::Write(Record());
    for (const Case& test : cases)
    {
        SCOPED_TRACE(std::string_view(test.text).substr(0, 60));
        Record record;
        std::string error;
        EXPECT_EQ(Json::Read(test.text, record, error), test.isRead);
        EXPECT_THAT(error, *test.error ? HasSubstr(test.error) : testing::Matcher<std::string>(IsEmpty()));
        EXPECT_EQ(Json::Write(record), before);
    }
}

TEST(Json, WhatIsReadQuicklyIsTheSameAsFromTheLibrary)
{
    const std::string forLibrary = "/**/"; // such comments are only known there
    const std::string plain = R"({"a": [1, -20, 0, 123456789012345678], "b": {"c": 0.5, "d": -1.25e-3, "e": 3E+2}, // é
        "text": "Ünder \"/", "words": [true, false, null, [], {}], "a": ""} // end)";
    // Were the undamaged text faulty already, the loop below would mostly compare one fault with
    // another and prove little.
    ASSERT_NE(AllIn(plain), "a fault");
    const std::string_view pieces[] = {
        "{",
        "}",
        "[",
        "]",
        "\"",
        ":",
        ",",
        "/",
        "//",
        "*",
        "-",
        "+",
        ".",
        "e",
        "E99",
        "e999",
        "0",
        "9",
        " ",
        "\n",
        "\r",
        "\t",
        "\\",
        "\\n",
        "\x7f",
        "\x01",
        "\xc3",
        "\xa9",
        "1e400",
        "t",
        "null",
        "1e-400",
        "99999999999999999999",
        std::string_view("\0", 1)};
    // The fixed seed gives the same damage in each run, so a failure can be repeated.
    Random random(1);
    for (int i = 0; i < 20'000; ++i)
    {
        std::string damaged = plain;
        for (int faults = random.Range(1, 4); faults > 0; --faults)
        {
            const auto at = static_cast<std::size_t>(random.Range(0, static_cast<int>(damaged.size())));
            // The upper end of a whole-number Range is excluded, so zero to two characters are
            // replaced, and zero means a pure insertion. An empty text gives position 0, which
            // replace accepts.
            damaged.replace(at, static_cast<std::size_t>(random.Range(0, 3)), random.Element(pieces));
        }
        if (random.Value() < 0.1f)
            damaged.resize(static_cast<std::size_t>(random.Range(0, static_cast<int>(damaged.size()))));
        ASSERT_EQ(AllIn(damaged), AllIn(forLibrary + damaged)) << damaged;
    }
}
