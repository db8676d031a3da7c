/*
 * Tests that saved records survive a killed process, a folder that vanishes or is swapped, and a
 * second game that wants the same folder. Most tests open the folder, change records, disturb the
 * disk, then open it afresh and compare what is there. Where the moment matters, the action runs
 * in a child process that is stopped before each change on the disk, and a loop moves the
 * disturbance one change further until the action gets through undisturbed. A SaveFolder has to be
 * released before the next Open, since an open one keeps others out.
 */
#include "engine/files/KilledAt.h"
#include "engine/files/SaveFolder.h"

#include <fcntl.h>
#include <gmock/gmock.h>
#include <sys/file.h>
#include <sys/mman.h>
#include <sys/stat.h>

namespace fs = std::filesystem;
using testing::AnyOf;
using testing::ElementsAre;
using testing::HasSubstr;

namespace
{
// Nothing is escaped, so names and values must not contain quotes or backslashes. ValueOf relies
// on the value standing last, followed by two characters.
std::string Record(const std::string& name, const std::string& value)
{
    return R"({"_uuid":")" + name + R"(","value":")" + value + "\"}";
}

// The same, for several records; "none" deletes one.
SaveFolder::Changes Records(const std::map<std::string, std::string>& values)
{
    SaveFolder::Changes changes;
    for (const auto& [name, value] : values)
        changes[name] = value == "none" ? std::nullopt : std::optional(Record(name, value));
    return changes;
}

class SaveFolderTest : public testing::Test
{
protected:
    // Child processes leave through _exit or are killed, so this runs in the test process alone
    // and the folder outlives them.
    ~SaveFolderTest() override { fs::remove_all(folder); }

    std::shared_ptr<SaveFolder> Open() const { return SaveFolder::Open(folder, false); }
    static std::string ValueOf(SaveFolder& saves, const std::string& name)
    {
        const std::string* const content = saves.Find(name);
        // The length of all but the value, whose start lies two characters before that. For bag
        // with the value 2 the content has 27 characters and this is 26, so one character is taken
        // from position 24.
        const std::size_t others = Record(name, "").size();
        return content ? content->substr(others - 2, content->size() - others) : "none";
    }
    std::string ErrorOfOpening() const
    {
        try
        {
            // The opened folder is dropped at once, so a success leaves nothing locked.
            Open();
            return "none";
        }
        catch (const std::exception& error)
        {
            return error.what();
        }
    }

    // Things that aren't the game's, with the names that its own have during a save.
    void AddForeignThings() const
    {
        for (const char* inner : {"begun.new/drafts", "single.new", "whole.new/letters", "whole.new.new"})
            fs::create_directories(folder / inner);
        for (const char* file :
             {"notes", "notes.new", "coins.new", "begun.new/coins", "single.new/coins", "whole.new/notes",
              "whole.new/bag", "whole.new.new/bag.txt"})
            Files::WriteNew(folder / file, std::string("his ") + file);
        Files::WriteNew(folder / "empty.new", "");
        Files::WriteNew(folder / "film", "begins");
        // One tebibyte without real content: any code that read or copied the whole file would
        // never get done in time.
        fs::resize_file(folder / "film", std::uintmax_t(1) << 40);
        fs::create_symlink("notes", folder / "link");
        // A link whose target does not exist, so following it fails although the name is there.
        fs::create_symlink("gone", folder / "link.new");
        // Opening a pipe to read it blocks until somebody writes, so a start that opens every file
        // it finds would hang here.
        mkfifo((folder / "pipe").c_str(), 0600);
    }
    // Everything in the folder but the records, with the beginnings of files.
    std::map<std::string, std::string> ForeignThings() const
    {
        std::map<std::string, std::string> things;
        for (const fs::path& path : fs::recursive_directory_iterator(folder))
            if (!SaveFolder::IsRecord(path))
                things[path.lexically_relative(folder)] = Files::Exists(path) ? Files::Read(path, 100) : "no file";
        return things;
    }

    // The process number keeps test runs at the same time apart. The path is built before any
    // fork, so a child works in the folder of its parent. The next member is built from this one
    // and must stay below it.
    const fs::path folder = fs::path(testing::TempDir()) / ("save folder " + std::to_string(getpid()));
    const fs::path away = folder.string() + " away";
};
} // namespace

// Two changes move wood from the ground into the bag, while a coin is written on its own.
TEST_F(SaveFolderTest, AChangeIsWholeWheneverItsProcessIsKilled)
{
    // A fork copies ordinary memory, so the child could not report through a plain variable. This
    // page is shared by both and outlasts the child's death.
    auto& isCoinWritten =
        *static_cast<bool*>(mmap(nullptr, sizeof(bool), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    for (const bool isShared : {false, true})
    {
        int kept = 0, done = 0;
        for (bool isKilled = true; isKilled;)
        {
            // Each round adds one to either kept or done, so the kill moves through changes 1, 2,
            // 3 and so on, until a round ends before its nth change.
            const int n = kept + done + 1;
            SCOPED_TRACE("killed at " + std::to_string(n) + (isShared ? ", among foreign files" : ""));
            fs::remove_all(folder);
            fs::create_directories(folder);
            if (isShared)
                AddForeignThings();
            const auto foreign = ForeignThings();
            // The temporary SaveFolder ends with this statement, so the folder is free again when
            // the child opens it.
            Open()->Change(
                Records({{"bag", "0"}, {"coins", "0"}, {"wood_1", "lies"}, {"wood_2", "lies"}, {"wood_3", "lies"}}));
            isCoinWritten = false;
            isKilled = KilledAt(
                n, DiskChange::Any,
                [&](const auto& watch)
                {
                    // Called before Open, so that the changes made by opening are killed at as
                    // well.
                    watch();
                    const auto saves = Open();
                    saves->Change(Records(
                        {{"bag", "2"}, {"coins", "1"}, {"log", "new"}, {"wood_1", "none"}, {"wood_2", "none"}}));
                    saves->Change(Records({{"bag", "3"}, {"wood_3", "none"}}));
                    saves->Write("coins", Record("coins", "2"));
                    // Set only after Write has returned; from then on the coin must be found on
                    // the disk.
                    isCoinWritten = true;
                });
            const auto start = [&](const auto& watch)
            {
                watch();
                Open();
            };
            // The number runs through 1 to 5, so cleaning up is itself interrupted at different
            // places. A start with fewer changes simply ends by itself.
            KilledAt(n % 5 + 1, DiskChange::Any, start); // the next start may be killed, too

            const auto saves = Open();
            const int inBag = std::stoi(ValueOf(*saves, "bag"));
            ++(inBag > 0 ? done : kept);
            int onGround = 0;
            for (const char* wood : {"wood_1", "wood_2", "wood_3"})
                onGround += ValueOf(*saves, wood) == "lies";
            // The valid states are 0 + 3, 2 + 1 and 3 + 0. Any other sum means that only a part of
            // a change was applied.
            EXPECT_EQ(inBag + onGround, 3);
            EXPECT_EQ(ValueOf(*saves, "log"), inBag > 0 ? "new" : "none");
            // A 2 is allowed even without the flag, as the process may die between the writing and
            // the setting of it. Otherwise the coin must match the first change: 1 if that was
            // applied, 0 if not.
            EXPECT_THAT(ValueOf(*saves, "coins"), AnyOf("2", isCoinWritten ? "2" : inBag > 0 ? "1" : "0"));
            EXPECT_EQ(ForeignThings(), foreign);
            if (HasFailure())
                return;
        }
        // Makes sure that the kills really fell on both sides of the first change, and not all on
        // one.
        EXPECT_GT(kept, 5);
        EXPECT_GT(done, 5);
    }
    munmap(&isCoinWritten, sizeof(bool));
}

// As it was left by a game that was killed.
TEST_F(SaveFolderTest, WhatAnInterruptedSaveHasLeftIsFinishedOrDeleted)
{
    // A folder with a record's name stands for its deletion: the one in whole.new must remove
    // wood_1, while the one in begun.new must not touch wood_2.
    for (const char* inner : {"begun.new/wood_2", "whole.new/wood_1"})
        fs::create_directories(folder / inner);
    const std::pair<const char*, std::string> files[] = {
        {"bag", Record("bag", "empty")},
        {"wood_1", Record("wood_1", "lies")},
        {"wood_2", Record("wood_2", "lies")},
        {"begun.new/bag", Record("bag", "full")},
        {"begun.new/coins", ""},
        {"whole.new/bag", Record("bag", "1 wood")},
    };
    for (const auto& [name, content] : files)
        Files::WriteNew(folder / name, content);
    const auto saves = Open();
    EXPECT_THAT(saves->Names(), ElementsAre("bag", "wood_2"));
    EXPECT_EQ(ValueOf(*saves, "bag"), "1 wood");
    EXPECT_THAT(ForeignThings(), testing::IsEmpty());
}

// The folder is taken away before the nth change that the process makes on the disk, and comes back some changes later.
TEST_F(SaveFolderTest, AFolderThatIsAwayForAMomentLosesNothing)
{
    // After 2 changes the folder returns in the middle of the saving. With 1000 the count is meant
    // to be out of reach, so that the player's own rename brings it back.
    for (const int missed : {2, 1000})
        for (int n = 1, taken = 0; taken == n - 1; ++n)
        {
            SCOPED_TRACE("away at " + std::to_string(n) + " for " + std::to_string(missed));
            fs::remove_all(folder);
            Open()->Change(Records({{"bag", "empty"}, {"coins", "0"}, {"wood_1", "lies"}, {"wood_2", "lies"}}));
            std::error_code ignored;
            // Runs in the test process while the child stands still before its system call, so the
            // folder vanishes exactly between two changes. It always returns true, so nothing is
            // killed.
            const auto takeAway = [&](int i)
            {
                if (i == n)
                    fs::rename(folder, away), taken = n;
                // The child may have brought the folder back already, and then there is nothing to
                // rename.
                if (i == n + missed)
                    fs::rename(away, folder, ignored);
                return true;
            };
            const auto play = [&](const auto& watch)
            {
                // Opened before watch, so only the changes of the saving itself are counted.
                const auto saves = Open();
                watch();
                saves->Change(Records({{"bag", "2 wood"}, {"coins", "1"}, {"wood_1", "none"}, {"wood_2", "none"}}));
                try
                {
                    saves->Write("coins", Record("coins", "2"));
                }
                catch (const std::exception&) // it waits for the next change
                {
                }
                do
                {
                    saves->Wait();
                    fs::rename(away, folder, ignored);
                    // An empty change adds nothing new but makes the folder try again what has
                    // failed. The failure is looked at after another Wait, when that attempt is
                    // over.
                    saves->Change({});
                    saves->Wait();
                } while (!saves->Failure().empty());
            };
            KilledWhen(takeAway, DiskChange::Any, play);
            const auto saves = Open();
            EXPECT_THAT(saves->Names(), ElementsAre("bag", "coins"));
            EXPECT_EQ(ValueOf(*saves, "bag"), "2 wood");
            EXPECT_EQ(ValueOf(*saves, "coins"), "2");
            EXPECT_THAT(ForeignThings(), testing::IsEmpty());
            if (HasFailure())
                return;
        }
}

TEST_F(SaveFolderTest, AFailedWriteStaysKnownAndIsTriedAgain)
{
    auto saves = Open();
    saves->Write("coins", Record("coins", "1"));
    fs::rename(folder, away);
    saves->Change(Records({{"bag", "wood"}, {"coins", "none"}}));
    saves->Wait();
    EXPECT_THAT(saves->Failure(), HasSubstr("No such file"));
    // Change reports its failure later, through Failure, but Write throws at once. Its record is
    // kept all the same: place is among the names below and reaches the disk with the next change.
    EXPECT_THROW(saves->Write("place", Record("place", "here")), std::exception);
    EXPECT_THAT(saves->Names(), ElementsAre("bag", "place"));

    fs::rename(away, folder);
    // The deletion has not reached the disk yet, so coins can only be missing at the end if it was
    // tried again.
    EXPECT_TRUE(Files::Exists(folder / "coins"));
    saves->Change(Records({{"bag", "stone"}}));
    saves->Wait();
    EXPECT_EQ(saves->Failure(), "");
    // Released first, because a plain assignment would call Open while the old one still holds the
    // folder.
    saves = nullptr;
    saves = Open();
    EXPECT_THAT(saves->Names(), ElementsAre("bag", "place"));
    EXPECT_EQ(ValueOf(*saves, "bag"), "stone");
}

// As a stick does that was pulled out before everything was on it.
TEST_F(SaveFolderTest, AFolderThatComesBackWithoutTheLatestChangesGetsThemAgain)
{
    auto saves = Open();
    saves->Write("bag", Record("bag", "empty"));
    // An older state with only the empty bag. It later takes the place of the folder, so even
    // changes that were written successfully have to be written again.
    fs::copy(folder, away);
    saves->Change(Records({{"bag", "wood"}, {"place", "here"}}));
    saves->Wait();
    fs::remove_all(folder);
    EXPECT_THROW(saves->Write("coins", Record("coins", "1")), std::exception);
    fs::rename(away, folder);
    saves->Change({});
    saves->Wait();
    EXPECT_EQ(saves->Failure(), "");
    const int other = open(folder.c_str(), O_RDONLY);
    // A flock belongs to one opening of the folder, so this attempt fails even within the same
    // process if the folder that came back has been locked.
    EXPECT_NE(flock(other, LOCK_EX | LOCK_NB), 0) << "another game could open it, too";
    close(other);
    saves = nullptr;
    saves = Open();
    EXPECT_THAT(saves->Names(), ElementsAre("bag", "coins", "place"));
    EXPECT_EQ(ValueOf(*saves, "bag"), "wood");
}

// As when a network drive drops out, and the empty folder on which it was mounted takes what is saved meanwhile.
TEST_F(SaveFolderTest, WhatWentIntoAnotherFolderInItsPlaceIsWrittenAgain)
{
    for (const bool isSingle : {false, true})
    {
        auto saves = Open();
        fs::rename(folder, away);
        fs::create_directory(folder);
        // The two ways of saving are tried in turn, and each must notice that its records went
        // into the wrong folder.
        if (isSingle)
            saves->Write("coins", Record("coins", "1"));
        else
            saves->Change(Records({{"bag", "wood"}}));
        saves->Wait();
        fs::remove_all(folder);
        fs::rename(away, folder);
        saves->Change({});
        saves->Wait();
    }
    EXPECT_THAT(Open()->Names(), ElementsAre("bag", "coins"));
}

TEST_F(SaveFolderTest, OnlyOneGameAtATimeCanOpenItAndTheNextWaitsForItsEnd)
{
    int isReady[2], isOver[2];
    // The call gives 0 or -1, so the sum is 0 only if both pipes were made.
    ASSERT_EQ(pipe(isReady) + pipe(isOver), 0);
    const pid_t first = fork();
    if (first == 0)
    {
        const auto saves = Open();
        char byte = 0;
        const bool isTold = write(isReady[1], &byte, 1) == 1 && read(isOver[0], &byte, 1) == 1;
        usleep(300'000); // as if it still wrote its last changes
        _exit(isTold ? 0 : 1);
    }
    char byte = 0;
    ASSERT_EQ(read(isReady[0], &byte, 1), 1);
    // The byte has arrived, so the child surely holds the folder now.
    EXPECT_THAT(ErrorOfOpening(), HasSubstr("is running already"));
    ASSERT_EQ(write(isOver[1], &byte, 1), 1);
    // The child still sleeps for 300 ms with the folder open, so Open must wait for its end
    // instead of refusing.
    EXPECT_EQ(ErrorOfOpening(), "none");
    waitpid(first, nullptr, 0);
    for (const int end : {isReady[0], isReady[1], isOver[0], isOver[1]})
        close(end);
}
