#include "persistence/Saves.h"

#include "control/player/PlayerEventHandler.h"
#include "engine/files/Json.h"
#include "engine/log/Log.h"
#include "ProjectFolder.h"
#include "vitals/health/PlayerHealthModel.h"

using namespace Core::Storage;

namespace
{
// Writes down the members of a record with their kinds, those of list entries too.
class Members : public Fields
{
public:
    std::string text;

    bool IsReading() const override { return true; } // so that lists can be given an entry
    void Fail(const std::string&) override {}
    bool BeginMap(const char* name, std::vector<std::string>& keys) override
    {
        keys = {"*"};
        return Begin(name);
    }
    void End() override
    {
        text += _closing.back();
        _closing.pop_back();
    }

protected:
    void Value(const char* name, bool&) override { Add(name, "bool"); }
    void Value(const char* name, std::int64_t&, const Whole& kind) override { Add(name, kind.names ? "enum" : "int"); }
    void Value(const char* name, std::uint64_t&) override { Add(name, "int"); }
    void Value(const char* name, Constant&) override { Add(name, "any"); }
    void Value(const char* name, float&) override { Add(name, "float"); }
    void Value(const char* name, double&) override { Add(name, "float"); }
    void Value(const char* name, std::string&) override { Add(name, "text"); }
    void Value(const char* name, std::span<float>, const char* letters) override { Add(name, letters); }
    bool Begin(const char* name) override { return Open(name, "{}"); }
    bool BeginList(const char* name, std::size_t& size) override
    {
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
        if (!text.empty() && text.back() != '{' && text.back() != '[')
            text += ", ";
        text += name ? std::string(name) + ": " + kind : kind;
    }
    bool Open(const char* name, const char* brackets)
    {
        if (_closing.size() == 8)
            return false;
        Add(name, {brackets[0]});
        _closing += brackets[1];
        return true;
    }
    std::string _closing;
};

std::set<std::string> RecordsIn(std::string_view list)
{
    std::set<std::string> records;
    while (!list.empty())
    {
        const std::size_t end = std::min(list.find("\n### ", 1), list.size());
        records.emplace(list.substr(0, end));
        list.remove_prefix(end);
    }
    return records;
}
} // namespace

TEST(SaveFormat, TheListOfRecordsIsWhatTheGameSaves)
{
    const std::string document = Files::Read(PROJECT_FOLDER "/docs/save-format.md");
    std::string expected;
    for (const TypeInfo* type : Types::Named())
    {
        const std::unique_ptr<Object> object = type->make ? type->make() : nullptr;
        auto* const record = dynamic_cast<DataBase*>(object.get());
        if (!record || type->name.starts_with("Test.") || type->name.starts_with("Lantern") ||
            type->name.starts_with("Beacon")) // docs/hello.md and window.md
            continue;
        Members members;
        record->Describe(members);
        expected += "\n### " + type->name + "\n" + std::string(NameOf(record->TimeSave())) +
                    (dynamic_cast<IImmortal*>(record) ? ", immortal" : "") + "\n`" + members.text + "`\n";
    }
    const std::size_t begin = document.find("\n### ");
    const std::string written = document.substr(begin);
    if (written == expected)
        return;
    const auto file = std::filesystem::temp_directory_path() / "save-format.md";
    Files::Write(file, document.substr(0, begin) + expected);
    const auto before = RecordsIn(written), now = RecordsIn(expected);
    std::string changes;
    for (const auto& [from, others, mark] : {std::tuple(&before, &now, "gone"), std::tuple(&now, &before, "new")})
        for (const std::string& record : *from)
            if (!others->contains(record))
                changes += std::string("\n") + mark + ":" + record;
    FAIL() << "docs/save-format.md doesn't fit what the game saves. Copy it from " << file << changes;
}

// Written by the first version that saved. Whatever changes, players of that version keep their progress.
TEST_F(Saves, OfTheFirstVersionStillLoad)
{
    LogCapture log;
    std::filesystem::copy(PROJECT_FOLDER "/tests/persistence/fixtures/first", folder);
    const auto load = [&]<class T>(std::type_identity<T>, const char* id)
    {
        auto record = Share<T>();
        record->SetUUID(id);
        EXPECT_TRUE(storage->TryProcessing(record)) << id;
        return record;
    };
    const auto player = load(std::type_identity<Sundrift::PlayerEventHandler::Data>(), "player");
    EXPECT_EQ(player->MovementSpeedFactor, 1.5f);
    EXPECT_EQ(player->SpawnPosition, Vector3(1, 2, 3));
    EXPECT_EQ(player->Position, Vector3(-120.25f, 14.5f, 88));
    EXPECT_EQ(player->Rotation, Quaternion(0.5f, 0.5f, 0.5f, 0.5f));
    const auto health = load(std::type_identity<Game::Models::PlayerHealthModel::Data>(), "player_health");
    EXPECT_EQ(health->Base, 62.5f);
    EXPECT_EQ(health->Addon, 10);
    EXPECT_EQ(health->AddonLevel, 2);
    EXPECT_TRUE(log.Lines().empty());
}
