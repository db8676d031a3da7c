/*
 * Checks reading, writing, listing and deleting files, above all what remains when something
 * fails. Each test works in a folder named after the process, which the fixture makes and removes.
 * ErrorOf turns a FileError into its text so that the wording can be compared, and FullDisk makes
 * large writes fail without a disk that is really full.
 */
#include "engine/files/Files.h"
#include "engine/log/Log.h"
#include "engine/text/DateTime.h"

#include <csignal>
#include <gmock/gmock.h>
#include <sys/resource.h>
#include <unistd.h>

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::HasSubstr;

namespace
{
// Limits the size of files while it exists: larger ones fail as on a full disk.
class FullDisk
{
public:
    explicit FullDisk(rlim_t bytes)
    {
        getrlimit(RLIMIT_FSIZE, &_old);
        // Lowers just the soft limit. The hard one stays as it was, since an ordinary process
        // couldn't raise it again.
        const rlimit limit{bytes, _old.rlim_max};
        setrlimit(RLIMIT_FSIZE, &limit);
    }
    ~FullDisk()
    {
        // The limit goes back first, while the signal is still ignored.
        setrlimit(RLIMIT_FSIZE, &_old);
        std::signal(SIGXFSZ, _oldSignal);
    }

private:
    rlimit _old{};
    // Without this the signal would end the process, whereas now the write fails with an error. As
    // an initializer it runs before the constructor sets the limit.
    void (*_oldSignal)(int) = std::signal(SIGXFSZ, SIG_IGN);
};

class FilesTest : public testing::Test
{
protected:
    FilesTest() { fs::create_directories(folder); }
    ~FilesTest() override { fs::remove_all(folder); }

    // Catches FileError alone, so an exception of another type leaves this function and fails the
    // test.
    static std::string ErrorOf(const std::function<void()>& call)
    {
        try
        {
            call();
        }
        catch (const FileError& error)
        {
            return error.what();
        }
        return "no error";
    }

    const fs::path folder = fs::path(testing::TempDir()) / ("files " + std::to_string(getpid()));
    const fs::path file = folder / "3141e40c";
};
} // namespace

TEST_F(FilesTest, AWriteReplacesTheWholeFileAndDeletingTwiceIsNoError)
{
    // The length has to be given, or the text would stop at the zero: 13 characters, the zero and
    // 11 more make 25.
    const std::string text("a longer text\0with a zero", 25);
    Files::Write(file, text);
    EXPECT_EQ(Files::Read(file), text);
    Files::Write(file, "short");
    EXPECT_EQ(Files::Read(file), "short");

    // A folder among the files, which List must leave out.
    fs::create_directory(folder / "SaveArchive");
    Files::Write(folder / "[Logs] 14ч05м.txt", "");
    EXPECT_THAT(Files::List(folder), ElementsAre(file, folder / "[Logs] 14ч05м.txt"));

    Files::Delete(file);
    // Deleting what isn't there is no error.
    Files::Delete(file);
    EXPECT_FALSE(Files::Exists(file));
}

TEST_F(FilesTest, AFailedWriteKeepsTheOldFileAndLeavesNothingBehind)
{
    Files::Write(file, "old");
    for (const std::size_t size : {200u, 200'000u}) // fails at the close, and while writing
    {
        std::string error;
        {
            // The limit holds for the whole process, so it lives in a block of its own and is
            // lifted before the checks.
            const FullDisk full(100);
            error = ErrorOf([&] { Files::Write(file, std::string(size, 'x')); });
        }
        EXPECT_THAT(error, HasSubstr("3141e40c\": File too large"));
        EXPECT_EQ(Files::Read(file), "old");
        // A half-written file under another name would show up here.
        EXPECT_THAT(Files::List(folder), ElementsAre(file));
    }
}

TEST_F(FilesTest, ErrorsNameTheFileAndTheReason)
{
    EXPECT_THAT(ErrorOf([&] { Files::Read(file); }), HasSubstr("read \"" + file.string() + "\": No such file"));
    EXPECT_THAT(ErrorOf([&] { Files::Read(folder); }), HasSubstr("Is a directory"));
    EXPECT_THAT(ErrorOf([&] { Files::Write(folder / "gone" / "a", "x"); }), HasSubstr("No such file"));
    // Joining an empty name leaves a path that ends in a separator and so has no file name.
    EXPECT_THAT(ErrorOf([&] { Files::Write(folder / "", "x"); }), HasSubstr("names a folder"));
    EXPECT_THAT(ErrorOf([&] { Files::List(folder / "gone"); }), HasSubstr("No such file"));
    EXPECT_THAT(ErrorOf([&] { Files::Delete(folder); }), HasSubstr("it is a folder"));
    EXPECT_TRUE(fs::exists(folder));
}

TEST_F(FilesTest, DeferredFilesWriteTheNewestContentAndKeepWhatFailed)
{
    const fs::path logs = folder / "Logs";
    DeferredFiles deferred;
    deferred.Add(file, "first");
    // Replaces the content waiting for the same path, so "first" is never written.
    deferred.Add(file, "second");
    // The folder for this day doesn't exist yet, which makes the first Write fail for this file.
    deferred.Add(logs / "20.12.26" / "late", "later");
    EXPECT_FALSE(Files::Exists(file));

    LogCapture log;
    EXPECT_FALSE(deferred.Write());
    EXPECT_TRUE(log.Contains("late\": No such file"));
    EXPECT_EQ(Files::Read(file), "second");
    // The written file has left the queue, and the failed one waits for another try.
    EXPECT_EQ(deferred.Count(), 1u);

    // Gives Logs/20.12.26 for this date and makes the folder, so the waiting file can now be
    // written.
    const fs::path day = Files::DateFolder(logs, *DateTime::From(2026, 12, 20, 14));
    EXPECT_TRUE(deferred.Write());
    EXPECT_EQ(Files::Read(day / "late"), "later");
}
