#include "engine/files/KilledAt.h"
#include "engine/files/SaveFolder.h"

#include <gmock/gmock.h>
#include <sys/mman.h>

namespace fs = std::filesystem;
using testing::AnyOf;
using testing::ElementsAre;
using testing::HasSubstr;

namespace
{
class SaveFolderTest : public testing::Test
{
protected:
    ~SaveFolderTest() override { fs::remove_all(folder); }

    std::shared_ptr<SaveFolder> Open() const { return SaveFolder::Open(folder, false); }
    static std::string ContentOf(const SaveFolder& saves, const std::string& name)
    {
        const std::string* const content = saves.Find(name);
        return content ? *content : "none";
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

    const fs::path folder = fs::path(testing::TempDir()) / ("save folder " + std::to_string(getpid()));
};
} // namespace

// One change moves wood from the ground into the bag, while a coin is written on its own.
TEST_F(SaveFolderTest, AChangeIsWholeWheneverItsProcessIsKilled)
{
    auto& isCoinWritten =
        *static_cast<bool*>(mmap(nullptr, sizeof(bool), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    int kept = 0, done = 0;
    for (bool isKilled = true; isKilled;)
    {
        const int n = kept + done + 1;
        SCOPED_TRACE("killed at " + std::to_string(n));
        fs::remove_all(folder);
        Open()->Change({{"bag", "empty"}, {"coins", "0"}, {"wood_1", "lies"}, {"wood_2", "lies"}});
        isCoinWritten = false;
        isKilled = KilledAt(
            n, DiskChange::Any,
            [&](const auto& watch)
            {
                watch();
                const auto saves = Open();
                saves->Change(
                    {{"bag", "2 wood"},
                     {"coins", "1"},
                     {"log", "new"},
                     {"wood_1", std::nullopt},
                     {"wood_2", std::nullopt}});
                saves->Write("coins", "2");
                isCoinWritten = true;
            });
        const auto start = [&](const auto& watch)
        {
            watch();
            Open();
        };
        KilledAt(n % 5 + 1, DiskChange::Any, start); // the next start may be killed, too

        const auto saves = Open();
        const bool isDone = ContentOf(*saves, "bag") == "2 wood";
        ++(isDone ? done : kept);
        EXPECT_EQ(ContentOf(*saves, "bag"), isDone ? "2 wood" : "empty");
        EXPECT_EQ(ContentOf(*saves, "log"), isDone ? "new" : "none");
        for (const char* wood : {"wood_1", "wood_2"})
            EXPECT_EQ(ContentOf(*saves, wood), isDone ? "none" : "lies");
        EXPECT_THAT(ContentOf(*saves, "coins"), AnyOf("2", isCoinWritten ? "2" : isDone ? "1" : "0"));
        for (const auto& entry : fs::directory_iterator(folder))
            EXPECT_FALSE(entry.path().string().ends_with(".new")) << entry;
        if (HasFailure())
            break;
    }
    EXPECT_GT(kept, 5);
    EXPECT_GT(done, 5);
    munmap(&isCoinWritten, sizeof(bool));
}

TEST_F(SaveFolderTest, AFailedWriteStaysKnownAndIsTriedAgain)
{
    auto saves = Open();
    saves->Write("coins", "1");
    fs::rename(folder, folder.string() + " away");
    saves->Change({{"bag", "wood"}, {"coins", std::nullopt}});
    saves->Wait();
    EXPECT_THAT(saves->Failure(), HasSubstr("No such file"));
    EXPECT_THROW(saves->Write("place", "here"), FileError);
    EXPECT_THAT(saves->Names(), ElementsAre("bag", "place"));

    fs::rename(folder.string() + " away", folder);
    EXPECT_TRUE(Files::Exists(folder / "coins"));
    saves->Change({{"bag", "stone"}});
    saves->Wait();
    EXPECT_EQ(saves->Failure(), "");
    saves = nullptr;
    saves = Open();
    EXPECT_THAT(saves->Names(), ElementsAre("bag", "place"));
    EXPECT_EQ(ContentOf(*saves, "bag"), "stone");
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
