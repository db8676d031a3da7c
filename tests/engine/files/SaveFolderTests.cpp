#include "engine/files/KilledAt.h"
#include "engine/files/SaveFolder.h"

#include <fcntl.h>
#include <gmock/gmock.h>
#include <sys/file.h>
#include <sys/mman.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <sys/un.h>

namespace fs = std::filesystem;
using testing::AnyOf;
using testing::ElementsAre;
using testing::HasSubstr;

namespace
{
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
    ~SaveFolderTest() override { fs::remove_all(folder); }

    std::shared_ptr<SaveFolder> Open() const { return SaveFolder::Open(folder, false); }
    static std::string ValueOf(const SaveFolder& saves, const std::string& name)
    {
        const std::string* const content = saves.Find(name);
        if (!content)
            return "none";
        const std::string before = Record(name, "");
        EXPECT_TRUE(content->starts_with(before.substr(0, before.size() - 2))) << *content;
        return content->substr(before.size() - 2, content->size() - before.size());
    }
    std::string ErrorOfOpening() const
    {
        try
        {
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
        for (const char* inner : {"begun.new/drafts", "whole.new/letters", "whole.new/bag.new", "whole.new.new"})
            fs::create_directories(folder / inner);
        for (const char* file :
             {"notes", "notes.new", "coins.new", "bag.new.new", "trial.new", "begun.new/coins", "whole.new/notes",
              "whole.new/bag", "whole.new.new/bag.txt"})
            Files::WriteNew(folder / file, std::string("his ") + file);
        Files::WriteNew(folder / "empty.new", "");
        Files::WriteNew(folder / "film", "begins");
        fs::resize_file(folder / "film", std::uintmax_t(1) << 40);
        fs::create_symlink("notes", folder / "link");
        fs::create_symlink("gone", folder / "link.new");
        fs::create_directory_symlink(".", folder / "round");
        mkfifo((folder / "pipe").c_str(), 0600);
        mkfifo((folder / "pipe.new").c_str(), 0600);
        const int end = socket(AF_UNIX, SOCK_STREAM, 0);
        sockaddr_un address{.sun_family = AF_UNIX, .sun_path = {}};
        fs::current_path(folder); // such an address is short
        std::strcpy(address.sun_path, "socket");
        bind(end, reinterpret_cast<const sockaddr*>(&address), sizeof address);
        close(end);
        fs::current_path("/");
    }
    // Everything in the folder but the records.
    std::map<std::string, std::string> ForeignThings() const
    {
        std::map<std::string, std::string> things;
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder))
        {
            const fs::path& path = entry.path();
            const auto type = entry.symlink_status().type();
            if (!SaveFolder::IsRecord(path))
                things[path.lexically_relative(folder)] =
                    std::to_string(static_cast<int>(type)) +
                    (type == fs::file_type::symlink   ? fs::read_symlink(path).string()
                     : type == fs::file_type::regular ? std::to_string(fs::file_size(path)) + Files::Read(path, 100)
                                                      : "");
        }
        return things;
    }

    const fs::path folder = fs::path(testing::TempDir()) / ("save folder " + std::to_string(getpid()));
    const fs::path away = folder.string() + " away";
};
} // namespace

// One change moves wood from the ground into the bag, while a coin is written on its own.
TEST_F(SaveFolderTest, AChangeIsWholeWheneverItsProcessIsKilled)
{
    auto& isCoinWritten =
        *static_cast<bool*>(mmap(nullptr, sizeof(bool), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    for (const bool isShared : {false, true})
    {
        int kept = 0, done = 0;
        for (bool isKilled = true; isKilled;)
        {
            const int n = kept + done + 1;
            SCOPED_TRACE("killed at " + std::to_string(n) + (isShared ? ", among foreign files" : ""));
            fs::remove_all(folder);
            fs::create_directories(folder);
            if (isShared)
                AddForeignThings();
            const auto foreign = ForeignThings();
            Open()->Change(Records({{"bag", "empty"}, {"coins", "0"}, {"wood_1", "lies"}, {"wood_2", "lies"}}));
            isCoinWritten = false;
            isKilled = KilledAt(
                n, DiskChange::Any,
                [&](const auto& watch)
                {
                    watch();
                    const auto saves = Open();
                    saves->Change(Records(
                        {{"bag", "2 wood"}, {"coins", "1"}, {"log", "new"}, {"wood_1", "none"}, {"wood_2", "none"}}));
                    saves->Write("coins", Record("coins", "2"));
                    isCoinWritten = true;
                });
            const auto start = [&](const auto& watch)
            {
                watch();
                Open();
            };
            KilledAt(n % 5 + 1, DiskChange::Any, start); // the next start may be killed, too

            const auto saves = Open();
            const bool isDone = ValueOf(*saves, "bag") == "2 wood";
            ++(isDone ? done : kept);
            EXPECT_EQ(ValueOf(*saves, "bag"), isDone ? "2 wood" : "empty");
            EXPECT_EQ(ValueOf(*saves, "log"), isDone ? "new" : "none");
            for (const char* wood : {"wood_1", "wood_2"})
                EXPECT_EQ(ValueOf(*saves, wood), isDone ? "none" : "lies");
            EXPECT_THAT(ValueOf(*saves, "coins"), AnyOf("2", isCoinWritten ? "2" : isDone ? "1" : "0"));
            EXPECT_EQ(ForeignThings(), foreign);
            if (HasFailure())
                return;
        }
        EXPECT_GT(kept, 5);
        EXPECT_GT(done, 5);
    }
    munmap(&isCoinWritten, sizeof(bool));
}

// As it was left by a game that was killed.
TEST_F(SaveFolderTest, WhatAnInterruptedSaveHasLeftIsFinishedOrDeleted)
{
    for (const char* inner : {"begun.new/wood_2", "whole.new/wood_1"})
        fs::create_directories(folder / inner);
    const std::pair<const char*, std::string> files[] = {
        {"bag", Record("bag", "empty")},
        {"bag.new", ""},
        {"coins.new", R"({"_uu)"},
        {"place.new", Record("place", "here").substr(0, 20)},
        {"wood_1", Record("wood_1", "lies")},
        {"wood_2", Record("wood_2", "lies")},
        {"begun.new/bag", Record("bag", "full")},
        {"begun.new/place", R"({"_uuid":"pl)"},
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
    auto& isBack =
        *static_cast<bool*>(mmap(nullptr, sizeof(bool), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    for (const int missed : {1, 2, 5, 1000})
        for (int n = 1, changes = n; changes >= n; ++n)
        {
            SCOPED_TRACE("away at " + std::to_string(n) + " for " + std::to_string(missed));
            fs::remove_all(folder);
            Open()->Change(Records({{"bag", "empty"}, {"coins", "0"}, {"wood_1", "lies"}, {"wood_2", "lies"}}));
            isBack = false;
            std::error_code ignored;
            const auto takeAway = [&](int i)
            {
                if (!isBack)
                    changes = i;
                if (!isBack && i == n)
                    fs::rename(folder, away);
                if (i == n + missed)
                    fs::rename(away, folder, ignored);
                return true;
            };
            const auto play = [&](const auto& watch)
            {
                const auto saves = Open();
                watch();
                saves->Change(Records({{"bag", "2 wood"}, {"coins", "1"}, {"wood_1", "none"}, {"wood_2", "none"}}));
                try
                {
                    saves->Write("coins", Record("coins", "2"));
                }
                catch (const FileError&) // it waits for the next change
                {
                }
                saves->Wait();
                isBack = true;
                fs::rename(away, folder, ignored);
                saves->Change(Records({{"log", "new"}}));
                saves->Wait();
                if (const std::string failure = saves->Failure(); !failure.empty())
                {
                    std::fprintf(stderr, "%s\n", failure.c_str());
                    _exit(1);
                }
            };
            changes = 0;
            KilledWhen(takeAway, DiskChange::Any, play);
            const auto saves = Open();
            EXPECT_THAT(saves->Names(), ElementsAre("bag", "coins", "log"));
            EXPECT_EQ(ValueOf(*saves, "bag"), "2 wood");
            EXPECT_EQ(ValueOf(*saves, "coins"), "2");
            EXPECT_THAT(ForeignThings(), testing::IsEmpty());
            if (HasFailure())
                return;
        }
    munmap(&isBack, sizeof(bool));
}

TEST_F(SaveFolderTest, AFailedWriteStaysKnownAndIsTriedAgain)
{
    auto saves = Open();
    saves->Write("coins", Record("coins", "1"));
    fs::rename(folder, away);
    saves->Change(Records({{"bag", "wood"}, {"coins", "none"}}));
    saves->Wait();
    EXPECT_THAT(saves->Failure(), HasSubstr("No such file"));
    EXPECT_THROW(saves->Write("place", Record("place", "here")), FileError);
    EXPECT_THAT(saves->Names(), ElementsAre("bag", "place"));

    fs::rename(away, folder);
    EXPECT_TRUE(Files::Exists(folder / "coins"));
    saves->Change(Records({{"bag", "stone"}}));
    saves->Wait();
    EXPECT_EQ(saves->Failure(), "");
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
    fs::copy(folder, away);
    saves->Change(Records({{"bag", "wood"}, {"place", "here"}}));
    saves->Wait();
    fs::remove_all(folder);
    fs::rename(away, folder);
    saves->Write("coins", Record("coins", "1"));
    saves->Wait();
    EXPECT_EQ(saves->Failure(), "");
    const int other = open(folder.c_str(), O_RDONLY);
    EXPECT_NE(flock(other, LOCK_EX | LOCK_NB), 0) << "another game could open it, too";
    close(other);
    saves = nullptr;
    saves = Open();
    EXPECT_THAT(saves->Names(), ElementsAre("bag", "coins", "place"));
    EXPECT_EQ(ValueOf(*saves, "bag"), "wood");
}

TEST_F(SaveFolderTest, OnlyOneGameAtATimeCanOpenItAndTheNextWaitsForItsEnd)
{
    int isReady[2], isOver[2];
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
    EXPECT_THAT(ErrorOfOpening(), HasSubstr("is running already"));
    ASSERT_EQ(write(isOver[1], &byte, 1), 1);
    EXPECT_EQ(ErrorOfOpening(), "none");
    waitpid(first, nullptr, 0);
    for (const int end : {isReady[0], isReady[1], isOver[0], isOver[1]})
        close(end);
}
