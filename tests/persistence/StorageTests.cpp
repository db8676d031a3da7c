/*
 * Checks when the storage writes records, how it deals with those that are replaced, cleared or
 * impossible to write, and what it makes of damaged files. Most tests change a Sack with SetCoins,
 * run a pass such as SaveChanged or SaveAll, and then look at the folder. Saved() reads the file
 * directly, past the storage, so it shows what a restart would find. Start() performs such a
 * restart on the same folder. The last test does all this with the whole game.
 */
#include "persistence/Saves.h"

#include "core/CoreScene.h"
#include "engine/files/Json.h"
#include "engine/log/Log.h"
#include "engine/net/HttpClient.h"
#include "persistence/InitableModel.h"

#include <sys/stat.h>

namespace fs = std::filesystem;
using namespace Core::Storage;
using testing::ElementsAre;
using testing::IsEmpty;

namespace
{
using SaveTime = DataBase::SaveTime;

class Sack : public DataBase
{
public:
    int coins = 0;
    std::vector<int> items;
    // Chosen for each object, so that one type serves to test every timing.
    SaveTime timing = SaveTime::Deffered;

    SaveTime TimeSave() const override { return timing; }
    void Describe(Fields& fields) override
    {
        DataBase::Describe(fields);
        fields("coins", coins);
        fields("items", items);
    }
    void SetCoins(int value)
    {
        // WriteData is what lets the storage hear of the change. Tests that assign coins directly
        // do so to have a change that nobody announced.
        WriteData([&] { coins = value; });
    }
};
REGISTER_TYPE_AS("Test.Sack", Sack)

class Medal : public Sack, public IImmortal
{
};
REGISTER_TYPE_AS("Test.Medal", Medal)

template <class T = Sack>
std::shared_ptr<T> Make(const std::string& id, SaveTime timing = SaveTime::Deffered)
{
    // The record is not tracked yet, so its changes go unheard until it is passed to
    // TryProcessing.
    auto record = Share<T>();
    record->SetUUID(id);
    record->timing = timing;
    return record;
}

class StorageTest : public Saves
{
protected:
    template <class T = Sack>
    std::shared_ptr<T> Track(const std::string& id, SaveTime timing = SaveTime::Deffered)
    {
        auto record = Make<T>(id, timing);
        // The result is dropped here. Tests that check it call TryProcessing themselves.
        storage->TryProcessing(record);
        return record;
    }
    // The value that the next start of the game would find, or -1 if there is none.
    int Saved(const std::string& id) const
    {
        // Keeps a missing file apart from a saved value of 0.
        if (!Files::Exists(folder / id))
            return -1;
        const auto record = Make(id);
        std::string problem;
        Json::Read(Files::Read(folder / id), *record, problem);
        // Any complaint from the reader means that the file is incomplete or wrong, even if the
        // coins could be read.
        EXPECT_EQ(problem, "");
        return record->coins;
    }
    std::vector<std::string> FileNames() const
    {
        // Waits for work on the folder that is still under way, so that the listing doesn't race
        // with it.
        static_cast<StorageFiles&>(storage->Storage()).Folder().Wait();
        std::vector<std::string> names;
        for (const fs::path& file : Files::List(folder))
            names.push_back(file.filename());
        return names;
    }
    // Made after the base class, whose constructor has already started the game, so that first
    // start isn't captured.
    LogCapture log;
};

// Notes the coins at each OnInited, which shows both how often it was called and what the record
// held by then.
class Chest : public InitableModel
{
public:
    std::shared_ptr<Sack> data = Make("chest");
    std::vector<int> seen;

protected:
    // The type needs its full name because this method is called DataBase as well and hides it.
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return data; }
    void OnInited() override { seen.push_back(data->coins); }
};
} // namespace

TEST_F(StorageTest, AChangeIsWrittenWhenItsTimingSays)
{
    const auto slow = Track("slow");
    const auto quick = Track("quick", SaveTime::Instantly);
    const auto late = Track("late", SaveTime::ChangeContext);
    // Tracking alone writes nothing.
    EXPECT_THAT(FileNames(), IsEmpty());

    quick->SetCoins(1);
    EXPECT_EQ(Saved("quick"), 1);
    // Three changes before a pass make one entry in Changed(), and only the last value, 3, reaches
    // the disk.
    for (const int coins : {1, 2, 3})
        slow->SetCoins(coins);
    // A change with this timing isn't among the Changed(), so SaveChanged passes over it. It waits
    // for SaveLateSavable.
    late->SetCoins(1);
    EXPECT_THAT(storage->Changed(), ElementsAre(slow));
    EXPECT_THAT(FileNames(), ElementsAre("quick"));

    storage->SaveChanged();
    // Compares the exact text, so the order of the members and the lack of spaces count, too.
    EXPECT_EQ(Files::Read(folder / "slow"), R"({"_uuid":"slow","coins":3,"items":[]})");
    EXPECT_THAT(storage->Changed(), IsEmpty());
    EXPECT_THAT(FileNames(), ElementsAre("quick", "slow"));
    slow->SetCoins(4); // the storage listens to the record again
    EXPECT_THAT(storage->Changed(), ElementsAre(slow));

    storage->SaveLateSavable();
    EXPECT_EQ(Saved("late"), 1);
    late->SetCoins(2);
    storage->ClearLateSavable();
    storage->SaveLateSavable();
    EXPECT_EQ(Saved("late"), 1) << "that change was dropped";

    const auto never = Track("never", SaveTime::None);
    // A record with the timing None must not be changed at all: the attempt throws.
    EXPECT_ANY_THROW(never->SetCoins(1));
}

TEST_F(StorageTest, ARecordTrackedTwiceIsHeardOnceAndKeepsItsChanges)
{
    const auto sack = Track("sack");
    sack->SetCoins(7);
    EXPECT_TRUE(storage->TryProcessing(sack)); // as when its object is switched off and on
    EXPECT_EQ(sack->coins, 7);
    EXPECT_EQ(storage->Tracked().size(), 1u);
    storage->SaveChanged();

    storage->Untracking(*sack);
    sack->SetCoins(8); // a second listener would save it again
    EXPECT_THAT(storage->Changed(), IsEmpty());
    // SaveAll leaves out a record that is no longer tracked, so the file keeps 7 and not 8.
    storage->SaveAll();
    EXPECT_EQ(Saved("sack"), 7);
}

TEST_F(StorageTest, AnIdThatChangesIsFollowed)
{
    const auto sack = Track("old");
    // The id changes after tracking has begun. The file must get the new name, and Untracking must
    // still find the record, or it would stay in the list.
    sack->SetUUID("new");
    sack->SetCoins(3);
    storage->SaveChanged();
    EXPECT_EQ(Saved("new"), 3);
    storage->Untracking(*sack);
    EXPECT_THAT(storage->Tracked(), IsEmpty());
}

TEST_F(StorageTest, APassIsAnnouncedOnceItIsOnDisk)
{
    Start(false); // in real time the game goes on while it saves
    // Checks for the file at the very moment of the announcement. An empty isOnDisk means that
    // nothing was heard yet. The folder is copied in, as a local struct can't reach the members of
    // the fixture.
    struct Ear : Object
    {
        void Hear() { isOnDisk = Files::Exists(folder / "sack"); }
        std::filesystem::path folder;
        std::optional<bool> isOnDisk;
    } ear;
    ear.folder = folder;
    storage->OnSaveChanged.Add(&ear, &Ear::Hear);
    const auto sack = Track("sack");
    sack->SetCoins(1);
    storage->SaveChanged();
    // SaveChanged returns before its pass is announced.
    EXPECT_FALSE(ear.isOnDisk);
    sack->SetCoins(2); // while the first pass is written
    storage->SaveChanged();
    // The announcement arrives while frames run. By then the second pass has left its 2 on the
    // disk as well.
    while (!ear.isOnDisk)
        application->RunFrame();
    EXPECT_EQ(ear.isOnDisk, true);
    EXPECT_EQ(Saved("sack"), 2);
}

TEST_F(StorageTest, ARecordWhoseSceneIsGoneNeverOverwritesNewerProgress)
{
    auto old = Track("tree");
    old->SetCoins(1);
    // Lets go of the record while its change is still unwritten, as when a scene is unloaded.
    old = nullptr;

    const auto tree = Track("tree");
    // The 1 was never saved by a pass, yet the next record with this id must receive it.
    EXPECT_EQ(tree->coins, 1);
    tree->SetCoins(2);
    storage->SaveChanged();
    // If the old record were still tracked, this second pass could put its 1 over the 2.
    storage->SaveAll();
    EXPECT_EQ(Saved("tree"), 2);
}

TEST_F(StorageTest, AnUnwrittenRecordIsKeptUntilItsSceneComesBack)
{
    auto old = Track("tree");
    old->SetCoins(7);
    old = nullptr;
    // A folder in the file's place makes writing fail, so the 7 can only come from memory.
    fs::create_directory(folder / "tree");
    const auto tree = Make("tree");
    EXPECT_TRUE(storage->TryProcessing(tree));
    EXPECT_EQ(tree->coins, 7);
    fs::remove(folder / "tree");
    // Nothing has changed since, so the record must have stayed among those waiting to be written.
    storage->SaveChanged();
    EXPECT_EQ(Saved("tree"), 7);
}

TEST_F(StorageTest, EachPassWritesAndDeletesWhatWaitsFromAPlaceThatWasLeft)
{
    // Both kinds of pass must finish the work left by records that are no longer tracked: delete
    // the barrel and write the tree.
    for (const auto pass : {&StorageModel::SaveChanged, &StorageModel::SaveAll})
    {
        const auto barrel = Track("barrel", SaveTime::Instantly);
        barrel->SetCoins(1);
        storage->Clear(*barrel);
        storage->Untracking(*barrel);
        auto tree = Track("tree");
        // The tree continues from its save: the first round writes 1, the second loads that and
        // writes 2. A fixed number would let the second round pass on the file of the first.
        const int coins = tree->coins + 1;
        tree->SetCoins(coins);
        storage->Release(*tree);
        tree = nullptr;
        (*storage.*pass)();
        Start(); // the game was killed
        EXPECT_EQ(Saved("tree"), coins);
        EXPECT_EQ(Saved("barrel"), -1);
    }
}

TEST_F(StorageTest, AClearedIdIsUnsavedAndItsNextRecordKeepsItsFile)
{
    const auto zombie = Track("zombie", SaveTime::Instantly);
    zombie->SetCoins(1);
    storage->Clear(*zombie);
    storage->Untracking(*zombie);
    EXPECT_THAT(FileNames(), ElementsAre("zombie")); // is deleted with the next pass

    const auto next = Make("zombie");
    // The file is still there, but a cleared id counts as unsaved, so the new record starts at 0.
    EXPECT_FALSE(storage->TryProcessing(next));
    EXPECT_EQ(next->coins, 0);
    next->SetCoins(2);
    // The deletion that was waiting must not hit the file which this pass writes for the new
    // record.
    storage->SaveChanged();
    EXPECT_EQ(Saved("zombie"), 2);

    storage->Clear(*next);
    // A change after Clear doesn't bring the record back.
    next->SetCoins(3);
    storage->SaveChanged();
    EXPECT_THAT(FileNames(), IsEmpty()); // a record that was changed and then cleared is deleted
}

TEST_F(StorageTest, ARecordThatCantBeWrittenHoldsUpNoOther)
{
    const auto before = Track("a"), stuck = Track("b"), after = Track("c"), nameless = Track("../d");
    // This folder blocks the file of b, while the id "../d" is refused for its form. Both records
    // sit among others that must still be saved.
    fs::create_directory(folder / "b");
    // First with records that are written at once: the failure of b must not be blamed on c or
    // keep it from the disk.
    for (const char* id : {"b", "c"})
        Track(id, SaveTime::Instantly)->SetCoins(2);
    EXPECT_EQ(Saved("c"), 2);
    EXPECT_FALSE(log.Contains("Can`t save Test.Sack c"));
    for (const auto& record : {before, stuck, after, nameless})
        record->SetCoins(1);
    storage->SaveChanged();
    EXPECT_THAT(FileNames(), ElementsAre("a", "c"));
    EXPECT_TRUE(log.Contains("Can`t save b: "));
    EXPECT_TRUE(log.Contains("Can`t save Test.Sack ../d, "));

    fs::remove(folder / "b");
    // The failed record is tried again in the next pass, without another change.
    storage->SaveChanged();
    EXPECT_EQ(Saved("b"), 1);
}

TEST_F(StorageTest, WhatElseLiesInARecordsPlaceIsSetAside)
{
    // Things that the storage didn't put there. Writing through the link to "a" would overwrite
    // another record, and opening the pipe to read it would normally wait for a writer.
    const std::function<void(const fs::path&)> things[] = {
        [](const fs::path& place) { Files::Write(place, "the player's own"); },
        [](const fs::path& place) { fs::create_symlink("a", place); },
        [](const fs::path& place) { mkfifo(place.c_str(), 0600); },
        [](const fs::path& place) { fs::create_symlink("/proc/self/mem", place); }, // reading its beginning fails
    };
    Track("a", SaveTime::Instantly)->SetCoins(1);
    // Two records cover both ways of writing: at once in SetCoins, and later in SaveChanged.
    for (const auto& record : {Track("quick", SaveTime::Instantly), Track("slow")})
        for (const auto& put : things)
        {
            const fs::path place = folder / record->UUID();
            fs::remove(place);
            put(place);
            // symlink_status describes the link and not its target. The type is noted before
            // saving, to show afterwards that the thing itself was moved to "damaged".
            const fs::file_type type = fs::symlink_status(place).type();
            record->SetCoins(2);
            storage->SaveChanged();
            EXPECT_EQ(Saved(record->UUID()), 2);
            // A write that followed the link would have left 2 here.
            EXPECT_EQ(Saved("a"), 1);
            EXPECT_EQ(fs::symlink_status(folder / "damaged" / place.filename()).type(), type);
            fs::remove_all(folder / "damaged");
        }
}

TEST_F(StorageTest, ARecordMayBeALinkToAFileElsewhere)
{
    Track("sack", SaveTime::Instantly)->SetCoins(3);
    const fs::path elsewhere = folder / "elsewhere";
    fs::create_directory(elsewhere);
    fs::rename(folder / "sack", elsewhere / "sack");
    // Unlike the link to "a" in the test above, this one leads to the record's own file, so it
    // must be read and nothing may be set aside.
    fs::create_symlink(elsewhere / "sack", folder / "sack");
    Start();
    const auto sack = Track("sack", SaveTime::Instantly);
    EXPECT_EQ(sack->coins, 3);
    sack->SetCoins(4);
    Start();
    EXPECT_EQ(Track("sack")->coins, 4);
    EXPECT_TRUE(Files::Exists(elsewhere / "sack"));
    EXPECT_FALSE(fs::exists(folder / "damaged"));
}

TEST_F(StorageTest, AResetKeepsImmortalRecordsAndThoseItNeverSaw)
{
    // Saved before the restart and not tracked after it, so the reset doesn't know of this record.
    Track("far", SaveTime::Instantly)->SetCoins(1);
    Start();
    const auto sack = Track("sack", SaveTime::Instantly), undeletable = Track("a");
    const auto medal = Track<Medal>("medal", SaveTime::Instantly);
    sack->SetCoins(1);
    medal->SetCoins(1);
    // A folder in the place of "a" can't be replaced by a file, and this must not stop the pass
    // from dealing with the others.
    fs::create_directory(folder / "a");

    storage->SaveAll();
    storage->ClearTracked();
    storage->ClearChanged();
    // Set without an announcement, so the 2 reaches the disk only if the medal is still tracked
    // and SaveAll writes unchanged records, too.
    medal->coins = 2;
    storage->SaveAll();
    EXPECT_THAT(FileNames(), ElementsAre("far", "medal"));
    EXPECT_EQ(Saved("medal"), 2);

    // ClearAll goes further than ClearTracked: it removes immortal records and those that were
    // never tracked.
    storage->ClearAll();
    EXPECT_THAT(FileNames(), IsEmpty());
}

TEST_F(StorageTest, ANewGameIsOnDiskBeforeItBegins)
{
    Track("edited", SaveTime::Instantly)->SetCoins(1);
    // Has other spacing and another order of members than the storage writes. It must vanish with
    // the rest.
    Files::Write(folder / "edited", R"({ "coins": 2, "_uuid": "edited" })"); // by hand
    // In real time saving goes on beside the game, so the checks right after ClearForNewGame show
    // that it returns only when the disk is up to date.
    Start(false);
    const auto sack = Track("sack", SaveTime::Instantly);
    const auto medal = Track<Medal>("medal");
    sack->SetCoins(1);
    medal->SetCoins(1);
    storage->ClearForNewGame();
    EXPECT_FALSE(Files::Exists(folder / "sack"));
    EXPECT_EQ(Saved("medal"), 1);

    // The records of the old game still exist, but their changes must no longer reach the disk:
    // the medal stays at 1 and the sack doesn't return.
    for (const auto& old : {sack, std::shared_ptr<Sack>(medal)}) // comes too late
        old->SetCoins(2);
    storage->SaveAll();
    EXPECT_THAT(FileNames(), ElementsAre("medal"));
    EXPECT_EQ(Saved("medal"), 1);
}

TEST_F(StorageTest, AnIdIsNoPath)
{
    // Lies beside the save folder, where the id "../outside" would lead if ids were used as paths.
    Files::Write(folder.parent_path() / "outside", "{}");
    for (const char* id : {"", ".", "..", "../outside", "/etc/passwd", "a\\b", "a.new"})
    {
        const auto record = Track(id);
        // Saving, loading and deleting must each refuse such an id. Tracking a record with it
        // doesn't throw.
        EXPECT_THROW(storage->Save(*record), FileError) << id;
        EXPECT_THROW(storage->Storage().Load(*record), FileError) << id;
        EXPECT_THROW(storage->Storage().ClearByUUID(id), FileError) << id;
    }
    EXPECT_TRUE(Files::Exists(folder.parent_path() / "outside"));
    Files::Delete(folder.parent_path() / "outside");
}

TEST_F(StorageTest, ADamagedFileIsSetAsideAndNothingElseIsLost)
{
    std::string noise(5000, 0);
    for (char& c : noise)
        c = static_cast<char>(application->GetRandom().Range(0, 256));
    const struct
    {
        const char* what;
        std::string content;
        // If it isn't 0, the file is stretched to this length after writing. The enormous case has
        // 2 to the power of 40 bytes, far too many to read into memory.
        std::uintmax_t size = 0;
    } cases[] = {
        {"cut off", R"({"_uuid":"b","coins":7,"items":[1,2)"},
        {"empty", ""},
        {"random bytes", noise},
        {"enormous", "{", std::uintmax_t(1) << 40},
        {"of another record", R"({"_uuid":"a","coins":7,"items":[1]})"},
        {"no record", "[1, 2]"},
        {"nested without end", std::string(1'000'000, '[')},
    };
    for (const auto& damaged : cases)
    {
        SCOPED_TRACE(damaged.what);
        // The damaged record lies between two sound ones, which must both keep their 5.
        for (const char* id : {"a", "b", "c"})
            Track(id, SaveTime::Instantly)->SetCoins(5);
        Files::Write(folder / "b", damaged.content);
        if (damaged.size)
            fs::resize_file(folder / "b", damaged.size);
        const std::uintmax_t size = fs::file_size(folder / "b");

        log.Clear();
        Start();
        const auto b = Make("b");
        // A value that is in none of the files. Some cases break off only after coins and items
        // were readable, so the 9 and the 0 coins show that a failed load leaves nothing half-read
        // in the record.
        b->items = {9};
        EXPECT_FALSE(storage->TryProcessing(b));
        EXPECT_EQ(b->coins, 0);
        EXPECT_THAT(b->items, ElementsAre(9));
        EXPECT_TRUE(log.Contains("Can`t load Test.Sack b, "));
        // Comparing sizes is enough to see that the file was moved whole, and it also works for
        // the enormous one.
        EXPECT_EQ(fs::file_size(folder / "damaged/b"), size);
        EXPECT_EQ(Track("a")->coins, 5);
        EXPECT_EQ(Track("c")->coins, 5);
        fs::remove_all(folder / "damaged");
    }
}

TEST_F(StorageTest, AMemberThatIsMissingUnknownOrWrongLeavesTheOthers)
{
    fs::create_directories(folder);
    // One member is unknown, one has the wrong type and one is right.
    const std::string damaged = R"({"_uuid":"sack","gone":{"x":1},"coins":"many","items":[3]})";
    Files::Write(folder / "sack", damaged);
    // Stands where the folder for copies belongs, so the first start can't make its copy and must
    // say so. From the second start on the way is free.
    Files::Write(folder / "damaged", "a file in its place");
    for (int start = 0; start < 3; ++start)
    {
        if (start == 1)
            fs::remove(folder / "damaged");
        log.Clear();
        Start();
        const auto sack = Make("sack");
        // The value before loading. As "many" is no number, the 4 must remain, while the items are
        // read from the file.
        sack->coins = 4;
        EXPECT_TRUE(storage->TryProcessing(sack));
        EXPECT_EQ(sack->coins, 4);
        EXPECT_THAT(sack->items, ElementsAre(3));
        EXPECT_TRUE(log.Contains("coins"));
        EXPECT_EQ(log.Contains("Can't copy it: "), start == 0);
    }
    // The second and third start both load the same damaged file, but only one copy is kept.
    EXPECT_THAT(Files::List(folder / "damaged"), ElementsAre(folder / "damaged" / "sack"));
    EXPECT_EQ(Files::Read(folder / "damaged" / "sack"), damaged);
}

TEST_F(StorageTest, AModelLoadsItsRecordOnce)
{
    Track("chest", SaveTime::Instantly)->SetCoins(5);
    auto object = GameObject::MakeDetached("Chest");
    Chest& chest = object->AddComponent<Chest>();
    GameObject& added = application->Scenes().Add(std::move(object));
    // Switching the object off and on initialises the model twice. A second load would bring back
    // the 5 from the file, so the 6 proves that the record was read only once.
    added.SetActive(false);
    chest.data->coins = 6; // without a call of ChangeData nothing is saved
    added.SetActive(true);
    EXPECT_THAT(chest.seen, ElementsAre(5, 6));
}

// Damages every record of the game in each way.
TEST_F(CoreScene, TheGameStartsHoweverItsSavesAreDamaged)
{
    // Runs the game, saves everything and returns the list of files. Without answers from the
    // network the rounds don't depend on any server.
    const auto save = [&]
    {
        HttpClient::Current().standIn = [](const HttpRequest&) { return std::optional<HttpReply>(); }; // no answer
        application.Run(1);
        Find<StorageModel>()->SaveAll();
        return Files::List(saveFolder);
    };
    const std::vector<fs::path> files = save();
    // With only a few files the rounds below would prove little.
    ASSERT_GT(files.size(), 20u);
    // Cut in half, emptied, overwritten, stretched to an enormous size, and replaced by another
    // record's file. For the last, the comparison serves as an index: the first file gets the
    // second, and all others get the first, so none is copied onto itself.
    const std::function<void(const fs::path&)> damages[] = {
        [](const fs::path& file) { fs::resize_file(file, fs::file_size(file) / 2); },
        [](const fs::path& file) { fs::resize_file(file, 0); },
        [](const fs::path& file) { Files::Write(file, "\xff\x00{\x17\"_u}"); },
        [](const fs::path& file) { fs::resize_file(file, std::uintmax_t(1) << 40); },
        [&](const fs::path& file)
        { fs::copy_file(files[file == files[0]], file, fs::copy_options::overwrite_existing); },
    };
    std::size_t round = 0;
    for (const auto& damage : damages)
    {
        Close();                                       // the files that it saves on closing count, too
        // The files with even numbers are damaged in the first, third and fifth round, those with
        // odd numbers in the second and fourth.
        for (std::size_t i = 0; i < files.size(); ++i) // the others must be untouched
            if (i % 2 == round % 2)
                damage(files[i]);
        log.Clear();
        Restart();
        // The game must create each damaged record anew and add or lose none.
        EXPECT_EQ(save(), files);
        // Exactly the damaged files were set aside. A sound one in that folder would fail as well.
        for (std::size_t i = 0; i < files.size(); ++i)
            EXPECT_EQ(Files::Exists(saveFolder / "damaged" / files[i].filename()), i % 2 == round % 2) << files[i];
        // The only errors allowed are those about loading.
        for (const auto& line : log.Lines())
            EXPECT_TRUE(line.level < LogLevel::Error || line.text.starts_with("Can`t load ")) << line.text;
        // The next round damages the other half, so files set aside in this one would spoil its
        // check.
        fs::remove_all(saveFolder / "damaged");
        ++round;
    }
}
