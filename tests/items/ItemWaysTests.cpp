/*
 * Works out from the data files how a player can come by each item, and holds the documentation
 * and the in-game hints to it. Ways starts from what the world, the creatures and the loot give,
 * then keeps adding what can be made of the items known so far, and writes a table on the way. One
 * test compares that table with docs/item-ways.md and names the items without a way. The other
 * takes the documented line of each ingredient and checks that the source told to the player
 * agrees with it.
 */
#include "core/CoreScene.h"
#include "engine/files/Files.h"
#include "items/definitions/ItemDatabase.h"
#include "items/definitions/ItemsDB.h"
#include "items/info/Sources.h"
#include "ProjectFolder.h"

#include <gtest/gtest.h>
#include <set>

using namespace Game;

namespace
{
using Names = std::map<std::string, std::string, std::less<>>; // the names of items, and how each is obtained

std::set<std::filesystem::path> TemplatesIn(const char* folder)
{
    std::set<std::filesystem::path> files; // in the same order everywhere
    for (const auto& file :
         std::filesystem::directory_iterator(std::string(PROJECT_FOLDER "/data/templates/") + folder))
        if (file.is_regular_file())
            files.insert(file.path());
    return files;
}

// Finds a way to each item: what the island gives, what can be made of that, what can be made with these …
class Ways
{
public:
    // Order matters: _items comes first because the searches go through it, and of the Add calls
    // at the end the earliest wins. An item that both grows and lies in chests is listed as
    // growing.
    explicit Ways(const ItemDatabase& database)
    {
        for (const Ref<ItemCategory>& category : database.Categories)
            for (const auto& item : category->Items)
                _items.push_back(item.get());
        const std::string start = Files::Read(PROJECT_FOLDER "/data/items/StartingItems.json");
        Names grown{{"hand", "always there"}}, looted;
        // The search begins at "Flotsam", so names earlier in the file don't count. Without that
        // key find gives npos and substr throws.
        FindNames(start.substr(start.find("\"Flotsam\": {")), "a new game", grown, {"Name"});
        for (const std::filesystem::path& file : TemplatesIn("world"))
        {
            const std::string text = Files::Read(file);
            // One loot mark puts all the names in the file under loot.
            const bool isLoot = text.find("_generatorType") != text.npos || text.find("\"item\":") != text.npos;
            FindNames(text, file.stem(), isLoot ? looted : grown);
        }
        Names given{
            {"blueprints", "enemies, animals, chests"},
            {"bottle_with_treasure", "fishing"},
            {"coins", "enemies, animals, barrels, treasure, the ship"},
            {"food_fish_raw", "fishing"},
        };
        // Creature files add to the ways written above: a file named wolf that gives coins would
        // append ", wolf" to their text.
        for (const std::filesystem::path& file : TemplatesIn("creatures"))
            FindNames(Files::Read(file), file.stem(), given);
        Add("Lies or grows on the island", grown);
        Add("Comes from others", given);
        Add("Is found in chests, in barrels and in the ground", looted);
    }

    std::string Missing() const
    {
        std::string names;
        for (const ItemData* const item : _items)
            if (!_known.contains(item->Name))
                names += item->Name + " ";
        return names;
    }

    std::string table; // the table of docs/item-ways.md

private:
    void FindNames(
        const std::string& text, const std::string& place, Names& names,
        const std::vector<std::string>& fields = {"item", "_itemName", "m_ItemName"}) const
    {
        // This is a plain text search: a field counts if it is written like "item": "Wood", with
        // one space after the colon. The closing quote keeps Wood from matching a longer name, and
        // a place is added once however often it names the item.
        for (const ItemData* const item : _items)
            if (std::ranges::any_of(
                    fields, [&](const std::string& field)
                    { return text.find("\"" + field + "\": \"" + item->Name + "\"") != text.npos; }))
            {
                std::string& places = names[item->Name];
                places += (places.empty() ? "" : ", ") + place;
            }
    }

    // Adds these items, and everything that can then be made.
    void Add(const std::string& title, const Names& found)
    {
        List(title, found);
        // Each round collects what can be made of the items known so far, and List makes those
        // known for the next round. The number of items is finite, and a round that adds nothing
        // ends the loop.
        while (true)
        {
            Names made;
            for (const ItemData* const item : _items)
            {
                // The station must be known as well as the item: melting needs items_furnace. The
                // text of the property names the product.
                for (const auto& [work, station] :
                     {std::pair("Cooking", "items_campfire"), std::pair("Melting", "items_furnace"),
                      std::pair("Weaving", "items_loom")})
                    if (const auto* const result = item->GetProperty(work + std::string(" result"));
                        result && Has(item->Name) && Has(station))
                        made[result->String] = work + std::string(" of `") + item->Name + "`";
                // An empty list of parts passes all_of, so such an item can be made in the first
                // round. For each product, made keeps the last way written.
                if ((item->IsCraftable || IsBuilt(*item)) &&
                    std::ranges::all_of(
                        item->Recipe.RequiredItems, [this](const RequiredItem& part) { return Has(part.Name); }))
                    made[item->Name] = TextOf(*item);
            }
            if (!List("Made of these", made))
                return;
        }
    }

    bool List(const std::string& title, const Names& ways)
    {
        std::string text;
        std::set<std::string, std::less<>> added;
        // Going by _items and not by ways keeps the table in the order of the database. Known
        // items are passed over, so an item stays under its earliest heading.
        for (const ItemData* const item : _items)
            if (const auto way = ways.find(item->Name); way != ways.end() && !Has(item->Name))
            {
                text += "- `" + item->Name + "`: " + way->second + "\n";
                added.insert(item->Name);
            }
        _known.merge(added);
        if (!text.empty())
            table += "\n### " + title + "\n\n" + text;
        return !text.empty();
    }

    static std::string TextOf(const ItemData& item)
    {
        std::string text = IsBuilt(item) ? "built" : std::to_string(item.Recipe.Duration) + " s";
        if (item.Recipe.CraftCount > 1)
            text += " for " + std::to_string(item.Recipe.CraftCount);
        for (const RequiredItem& part : item.Recipe.RequiredItems)
            text += ", " + std::to_string(part.Amount) + " `" + part.Name + "`";
        // Just the first unlocking cost is told, so an unlockable item must have at least one.
        if (item.IsUnlockable)
            text += "; to be studied for " + std::to_string(item.UnlockablesItems.front().Amount) + " blueprints";
        if (const auto* const level = item.GetProperty(ItemProperty::Name::RequiredShelterLevel))
            text += " with a ship of level " + std::to_string(level->Int.Current + 1); // players count levels from 1
        return text;
    }
    static bool IsBuilt(const ItemData& item) { return item.IsHasProperty("BuildingIdx"); }
    bool Has(std::string_view name) const { return _known.contains(name); }

    // Plain pointers into the database, which must outlive this object.
    std::vector<const ItemData*> _items;
    // With std::less<>, Has can look up a string_view without making a string of it.
    std::set<std::string, std::less<>> _known;
};
} // namespace

TEST(ItemWays, LeadToEveryItemAsTheTableTells)
{
    Application application({.dataFolder = PROJECT_FOLDER "/data", .isStepped = true});
    const Ways ways(*Assets::Current().Find<ItemDatabase>("ItemDatabase"));
    // Missing puts a space after each name, hence the one at the end. The test fails when another
    // item loses its way, and also when the arrow gets one.
    EXPECT_EQ(ways.Missing(), "weapon_arrow ") << "some still have these";
    const std::string document = Files::Read(PROJECT_FOLDER "/docs/item-ways.md");
    EXPECT_EQ(document.substr(document.find("\n### ")), ways.table) << "put this at the end of docs/item-ways.md";
}

class Ingredients : public CoreScene
{
};

TEST_F(Ingredients, AllSayWhereToGetThem)
{
    // Holds the parts of recipes and the things that are melted or woven, each name once however
    // many recipes ask for it.
    std::map<std::string, Ref<const ItemData>> ingredients;
    const auto& database = Models::ItemsDB::Instance();
    for (const Ref<ItemCategory>& category : database.ItemDatabase().Categories)
        for (const auto& item : category->Items)
        {
            for (const RequiredItem& part : item->Recipe.RequiredItems)
                ingredients[part.Name] = database.GetItem(part.Name);
            if (item->IsHasProperty("Melting result") || item->IsHasProperty("Weaving result"))
                ingredients[item->Name] = *item;
        }
    const std::string document = Files::Read(PROJECT_FOLDER "/docs/item-ways.md");
    for (const auto& [name, item] : ingredients)
    {
        const std::string told = SourceOf(*item);
        EXPECT_NE(told, "") << name;
        const std::size_t line = document.find("\n- `" + name + "`");
        // Cuts out the item's own line of the table. For an ingredient without a line, line is
        // npos and substr throws.
        const std::string way = document.substr(line, document.find('\n', line + 1) - line);
        EXPECT_TRUE(item->IsCraftable || told.find("Craft") == told.npos) << name;
        // Checked one way: a source that speaks of "wolves" needs "wolf" in the table's line, but
        // a word that the source leaves out proves nothing.
        for (const auto& [word, proof] :
             {std::pair("Weave", "Weaving"), std::pair("Melt", "Melting"), std::pair("wolves", "wolf"),
              std::pair("bears", "bear"), std::pair("skeletons", "skeleton"), std::pair("palms", "Coconut"),
              std::pair("It's in", "OreRock"), std::pair("bushes", "Bush")})
            EXPECT_TRUE(told.find(word) == told.npos || way.find(proof) != way.npos) << told << way;
    }
}
