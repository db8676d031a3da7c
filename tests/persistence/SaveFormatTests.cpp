/*
 * Holds the format of saves steady from one release to the next. A record's own Describe supplies
 * the facts: Members poses as a reader and turns each visited member into text, and Records() does
 * this for a fresh object of each registered record type. The text is compared with
 * docs/save-format.md, and the enumerations met on the way must appear in a table of checksums.
 * The other tests load real data, namely lists with null entries and the files of the first
 * version.
 */
#include "persistence/Saves.h"

#include "activities/treasure_hunt/TreasureHuntModel.h"
#include "base/building/DemolitionProcess.h"
#include "base/shelter/ShelterModel.h"
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerMovementModel.h"
#include "crafting/craft/CraftViewModel.h"
#include "engine/files/Json.h"
#include "engine/log/Log.h"
#include "items/definitions/ItemProperty.h"
#include "ProjectFolder.h"
#include "services/offers/StarterPackModel.h"
#include "story/objectives/ObjectiveData.h"
#include "story/quests/save/QuestsSaveModels.h"
#include "ui/quality/QualityConfig.h"
#include "vitals/health/PlayerHealthModel.h"
#include "vitals/status/StatBarViewModels.h"
#include "world/progress/IProgressable.h"

using namespace Game;
using namespace Game::Models;
using namespace Core::Storage;

namespace
{
// Lists the members of a record with their types, including those of list entries.
class Members : public Fields
{
public:
    std::string text;
    std::map<const EnumNames*, std::string> lists; // the enumerations in the record, each with a member

    bool IsReading() const override { return true; } // so that lists can be given an entry
    void Fail(const std::string&) override {}
    bool BeginMap(const char* name, std::vector<std::string>& keys) override
    {
        // One made-up key gives the map an entry to describe, as the size of 1 does for lists.
        keys = {"*"};
        return Begin(name);
    }
    void End() override
    {
        // Must follow a Begin that returned true. When Open refuses, it stores no bracket, and
        // taking one from an empty string would be undefined.
        text += _closing.back();
        _closing.pop_back();
    }

protected:
    void Value(const char* name, bool&) override { Add(name, "bool"); }
    void Value(const char* name, std::int64_t&, const Whole& kind) override
    {
        // An enumeration comes here as a whole number that has names. Its name list is noted once,
        // under the first member that uses it, because emplace keeps an existing entry.
        Add(name, kind.names ? "enum" : "int");
        if (kind.names)
            lists.emplace(kind.names, name ? name : "a list");
    }
    void Value(const char* name, std::uint64_t&) override { Add(name, "int"); }
    void Value(const char* name, Constant&) override { Add(name, "any"); }
    void Value(const char* name, float&) override { Add(name, "float"); }
    void Value(const char* name, double&) override { Add(name, "float"); }
    void Value(const char* name, std::string&) override { Add(name, "text"); }
    void Value(const char* name, std::span<float>, const char* letters) override { Add(name, letters); }
    bool Begin(const char* name) override { return Open(name, "{}"); }
    bool BeginList(const char* name, std::size_t& size) override
    {
        // An empty list would show only its brackets, so one entry is asked for to bring out the
        // type of the entries.
        size = 1;
        return Open(name, "[]");
    }
    bool Reference(const char* name, Ref<Object>&, TypeId) override
    {
        Add(name, "reference");
        return false;
    }

private:
    void Add(const char* name, const std::string& kind)
    {
        // A comma is due unless the text is empty or a bracket has just been opened. A number
        // "coins" followed by a list "items" of numbers gives "coins: int", then ", items: [",
        // then "int" without a name, and End adds "]".
        if (!text.empty() && text.back() != '{' && text.back() != '[')
            text += ", ";
        text += name ? std::string(name) + ": " + kind : kind;
    }
    bool Open(const char* name, const char* brackets)
    {
        // Since each list gets an entry, a type that holds a list of its own kind would be
        // described without end. At eight open brackets the member is left out altogether: no text
        // is added and no closing bracket is owed.
        if (_closing.size() == 8)
            return false;
        Add(name, {brackets[0]});
        _closing += brackets[1];
        return true;
    }
    // The brackets still to be closed, innermost last. Its length is the present depth.
    std::string _closing;
};

struct SavedRecord
{
    std::string name;
    std::string timing;
    Members members;
};
// Makes one object of each named type and describes those that are records. The order is that of
// Types::Named(), and the document has to list them in the same order.
std::vector<SavedRecord> Records()
{
    std::vector<SavedRecord> records;
    for (const TypeInfo* type : Types::Named())
    {
        // A type without a make function gives null here, which the cast below passes on, so it is
        // skipped just like an object that is no record.
        const std::unique_ptr<Object> object = type->make ? type->make() : nullptr;
        auto* const record = dynamic_cast<DataBase*>(object.get());
        if (!record || type->name.starts_with("Test.") || type->name.starts_with("Lantern") ||
            type->name.starts_with("Beacon")) // a type from docs/hello.md or window.md
            continue;
        records.push_back(
            {type->name,
             std::string(NameOf(record->TimeSave())) + (dynamic_cast<IImmortal*>(record) ? ", immortal" : ""),
             {}});
        // Describes into the element already stored in the vector. The reference is used before
        // the next push_back could move it.
        record->Describe(records.back().members);
    }
    return records;
}

// Cuts the text into one piece for each heading. Every piece starts with its own "\n### ".
std::set<std::string> RecordsIn(std::string_view list)
{
    std::set<std::string> records;
    while (!list.empty())
    {
        // The search starts at 1 to pass over the heading that the rest begins with. In "\n###
        // A\nx\n### B\ny" it finds 8, so the first piece is "\n### A\nx". For the last piece find
        // returns npos, and min turns that into the end of the text.
        const std::size_t end = std::min(list.find("\n### ", 1), list.size());
        records.emplace(list.substr(0, end));
        list.remove_prefix(end);
    }
    return records;
}
} // namespace

// Builds the list of records anew and compares it, character for character, with everything from
// the first heading on. The introduction above that heading is free text.
TEST(SaveFormat, TheListOfRecordsMatchesTheSaves)
{
    const std::string document = Files::Read(PROJECT_FOLDER "/docs/save-format.md");
    std::string expected;
    for (const SavedRecord& record : Records())
        expected += "\n### " + record.name + "\n" + record.timing + "\n`" + record.members.text + "`\n";
    // If the document has no such heading, substr throws and the test fails.
    const std::size_t begin = document.find("\n### ");
    const std::string written = document.substr(begin);
    if (written == expected)
        return;
    // The whole document is written, with its introduction, so that it can replace the old one as
    // it is.
    const auto file = std::filesystem::temp_directory_path() / "save-format.md";
    Files::Write(file, document.substr(0, begin) + expected);
    // Whole sections are compared, so a record with one changed member shows up twice: as "gone"
    // with its old text and as "new" with its present text. If only the order differs, the test
    // fails with no changes listed.
    const auto before = RecordsIn(written), now = RecordsIn(expected);
    std::string changes;
    for (const auto& [from, others, mark] : {std::tuple(&before, &now, "gone"), std::tuple(&now, &before, "new")})
        for (const std::string& record : *from)
            if (!others->contains(record))
                changes += std::string("\n") + mark + ":" + record;
    FAIL() << "docs/save-format.md doesn't fit what the game saves. Copy it from " << file << changes;
}

// Saves hold the numbers of names, so a name that is inserted or removed changes the meaning of existing saves. The
// table holds the number of names in each list at the last release, and their checksum. Before the next release, write
// 0, 0 to have the test print the present values.
TEST(SaveFormat, NamesKeepTheNumbersThatSavesHold)
{
    struct List
    {
        const char* name;
        // A reference, because its address is what identifies the list among those that Members
        // has collected.
        const EnumNames& names;
        std::size_t count;
        std::uint32_t checksum;
    };
    const List lists[] = {
        {"AbilityID", NamesOf(AbilityID()), 21, 2170906002},
        {"AudioID", NamesOf(AudioID()), 104, 1801960911},
        {"ConditionID", NamesOf(ConditionID()), 35, 3170589900},
        {"ConstructionCategoryID", NamesOf(ConstructionCategoryID()), 6, 3765098820},
        {"CraftViewModel::CategoryID", NamesOf(CraftViewModel::CategoryID()), 6, 3478448729},
        {"DemolitionProcessModel::PlaceType", NamesOf(DemolitionProcessModel::PlaceType()), 3, 256602240},
        {"EnvironmentSceneID", NamesOf(EnvironmentSceneID()), 10, 1249085329},
        {"EquipmentCategory", NamesOf(EquipmentCategory()), 4, 1852053802},
        {"EquipmentSet", NamesOf(EquipmentSet()), 3, 1467024013},
        {"ExpandGroup", NamesOf(ExpandGroup()), 8, 1065822916},
        {"ItemCategoryID", NamesOf(ItemCategoryID()), 7, 199362392},
        {"ItemProperty::Type", NamesOf(ItemProperty::Type()), 19, 4023199649},
        {"ItemRarity", NamesOf(ItemRarity()), 4, 1450685692},
        {"LocalizationKeyID", NamesOf(LocalizationKeyID()), 767, 4001314732},
        {"LocalizationLanguageID", NamesOf(LocalizationLanguageID()), 12, 2375180008},
        {"ObjectiveID", NamesOf(ObjectiveID()), 173, 3539917455},
        {"PlayerMovementID", NamesOf(PlayerMovementID()), 3, 3162827418},
        {"PlayerWeaponID", NamesOf(PlayerWeaponID()), 33, 3768064827},
        {"PrefabID", NamesOf(PrefabID()), 18, 798153054},
        {"ProgressStatus", NamesOf(ProgressStatus()), 3, 859129663},
        {"QualityID", NamesOf(QualityID()), 4, 3998115688},
        {"ShelterModelID", NamesOf(ShelterModelID()), 2, 366438682},
        {"SideQuestsSaveModel::SideQuestState", NamesOf(SideQuestsSaveModel::SideQuestState()), 3, 2140839991},
        {"StarterPackModel::OfferStatus", NamesOf(StarterPackModel::OfferStatus()), 4, 4018240381},
        {"StatBarViewModel::ButtonAddonID", NamesOf(StatBarViewModel::ButtonAddonID()), 3, 1120255068},
        {"TreasureHuntState", NamesOf(TreasureHuntState()), 4, 3376120865},
        {"WorldObjectID", NamesOf(WorldObjectID()), 62, 1174376492},
    };
    // Starts with each enumeration found in a record. The table's rows take out their own, and
    // what remains at the end has no row and fails the test. A row for a list that no record uses
    // does no harm.
    std::map<const EnumNames*, std::string> unknown;
    for (const SavedRecord& record : Records())
        for (const auto& [names, member] : record.members.lists)
            unknown.emplace(names, member + " in " + record.name);
    for (const List& list : lists)
    {
        unknown.erase(&list.names);
        const auto entries = list.names.Entries();
        // An FNV-1a hash of the first count entries, each as its number followed by its name, such
        // as "7Axe". Names added behind them don't alter it, while a renamed, moved or renumbered
        // one does. If fewer than count names are left, min keeps first() within the list. With a
        // count of 0 the sum is the starting value, which is not 0, so a row of 0, 0 fails and
        // prints the values to write.
        const auto checksum = [&](std::size_t count)
        {
            std::uint32_t sum = 2166136261u;
            for (const auto& [number, name] : entries.first(std::min(count, entries.size())))
                for (const char letter : std::to_string(number) + std::string(name))
                    sum = (sum ^ static_cast<std::uint8_t>(letter)) * 16777619u;
            return sum;
        };
        EXPECT_EQ(checksum(list.count), list.checksum)
            << list.name << " has changed among its first " << list.count
            << " names or their numbers, which saves hold. "
            << "Put new names last, and leave those that are no longer used. If it is only another name for an old "
               "number, "
            << "write " << entries.size() << ", " << checksum(entries.size()) << " here.";
    }
    for (const auto& [names, member] : unknown)
        ADD_FAILURE() << "saves hold the numbers of another list, too: " << member;
}

TEST(SaveFormat, AGapInAListOfThingsIsLeftOut)
{
    const std::pair<const char*, const char*> lists[] = {
        {"TombModel.Data", "Items"},
        {"TreasureLootObject.Data", "LootItems"},
        {"CraftModel.Data", "Queue"},
        {"CraftModel.Data", "CraftCompleted"},
    };
    for (const auto& [type, list] : lists)
    {
        // Each type in the table must be registered, as the result of Find is used unchecked.
        const std::unique_ptr<Object> object = Types::Find(type)->make();
        auto& record = dynamic_cast<DataBase&>(*object);
        std::string problem;
        // Reads, for example, {"Items":[null,{"Id":7},null]}. Writing the record again must give a
        // list with the single entry 7, without nulls before or after it.
        Json::Read(std::string("{\"") + list + R"(":[null,{"Id":7},null]})", record, problem);
        const JsonDocument saved(Json::Write(record));
        const JsonValue things = saved.Root()[list];
        EXPECT_EQ(things.First()["Id"].Whole(), 7) << type << ", " << list;
        // After the only entry, Next() gives an empty value.
        EXPECT_EQ(things.First().Next(), JsonValue()) << type << ", " << list;
    }
}

// These files were written by the first version that saved. Its players must keep their progress in all later ones.
TEST_F(Saves, OfTheFirstVersionStillLoad)
{
    LogCapture log;
    // The fixture has emptied the folder, so the records loaded below can only come from these
    // files.
    std::filesystem::copy(PROJECT_FOLDER "/tests/persistence/fixtures/first", folder);
    // The type is passed as an argument because a lambda's template parameter can't be named in a
    // plain call.
    const auto load = [&]<class T>(std::type_identity<T>, const char* id)
    {
        auto record = Share<T>();
        record->SetUUID(id);
        EXPECT_TRUE(storage->TryProcessing(record)) << id;
        return record;
    };
    const auto player = load(std::type_identity<Sundrift::PlayerEventHandler::Data>(), "player");
    // The fractions here, such as -120.25, are exact in binary, so comparing for equality is
    // sound.
    EXPECT_EQ(player->MovementSpeedFactor, 1.5f);
    EXPECT_EQ(player->SpawnPosition, Vector3(1, 2, 3));
    EXPECT_EQ(player->Position, Vector3(-120.25f, 14.5f, 88));
    EXPECT_EQ(player->Rotation, Quaternion(0.5f, 0.5f, 0.5f, 0.5f));
    const auto health = load(std::type_identity<Game::Models::PlayerHealthModel::Data>(), "player_health");
    EXPECT_EQ(health->Base, 62.5f);
    EXPECT_EQ(health->Addon, 10);
    EXPECT_EQ(health->AddonLevel, 2);
    // Old files must load without a word in the log, not even about a single member.
    EXPECT_TRUE(log.Lines().empty());
}
