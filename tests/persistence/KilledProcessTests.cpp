#include "persistence/Saves.h"

#include <atomic>
#include <csignal>
#include <random>
#include <sys/mman.h>
#include <sys/wait.h>

using namespace Core::Storage;

namespace
{
constexpr int recordCount = 8;

// A record that holds one number in many places.
class Ledger : public DataBase
{
public:
    std::vector<int> entries;
    SaveTime TimeSave() const override { return SaveTime::Instantly; }
    void Describe(Fields& fields) override
    {
        DataBase::Describe(fields);
        fields("entries", entries);
    }
};
REGISTER_TYPE_AS("Test.Ledger", Ledger)

// Shared with the process that is killed, to know afterwards what it was doing.
struct Progress
{
    std::atomic<int> begun[recordCount];
    std::atomic<int> done[recordCount];
    std::atomic<int> total;
};

std::shared_ptr<Ledger> Load(SavedGame& game, int i)
{
    auto record = Share<Ledger>();
    record->SetUUID(std::to_string(i));
    game.storage->TryProcessing(record);
    return record;
}

[[noreturn]] void Play(SavedGame& game, Progress& progress)
{
    game.Start();
    std::vector<std::shared_ptr<Ledger>> records;
    for (int i = 0; i < recordCount; ++i)
        records.push_back(Load(game, i));
    for (int i = 0;; i = (i + 1) % recordCount)
    {
        const int next = ++progress.begun[i];
        records[i]->entries.assign(std::size_t(20) << i, next); // from 60 bytes to more than one block of the disk
        records[i]->ChangeData();
        progress.done[i] = next;
        ++progress.total;
    }
}
} // namespace

TEST(KilledProcess, LeavesEachRecordWithItsOldOrNewValue)
{
    SavedGame game;
    // In memory, ten thousand saves take a second. A killed process leaves the same files there as on a disk.
    if (std::filesystem::is_directory("/dev/shm"))
        game.folder = "/dev/shm" / game.folder.filename();
    std::filesystem::remove_all(game.folder);
    void* const shared = mmap(nullptr, sizeof(Progress), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    ASSERT_NE(shared, MAP_FAILED);
    auto& progress = *new (shared) Progress();

    std::minstd_rand random(1);
    int killedWhileSaving = 0;
    while (progress.total < 10'000 && !HasFailure())
    {
        const int before = progress.total;
        const pid_t process = fork();
        ASSERT_GE(process, 0);
        if (process == 0)
            Play(game, progress);
        while (progress.total < before + 100 && waitpid(process, nullptr, WNOHANG) == 0)
            usleep(100);
        usleep(random() % 20'000);
        kill(process, SIGKILL);
        int status = 0;
        waitpid(process, &status, 0);
        ASSERT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL);

        game.Start();
        for (int i = 0; i < recordCount; ++i)
        {
            const int begun = progress.begun[i], done = progress.done[i];
            killedWhileSaving += begun != done;
            const auto record = Load(game, i);
            ASSERT_EQ(record->entries.size(), std::size_t(20) << i);
            EXPECT_TRUE(record->entries[0] == done || record->entries[0] == begun) << record->entries[0];
            EXPECT_THAT(record->entries, testing::Each(record->entries[0]));
            progress.begun[i] = progress.done[i] = record->entries[0];
        }
        EXPECT_EQ(Files::List(game.folder).size(), std::size_t(recordCount)); // no half-written files are left
        game.application.reset();                                             // the next process makes another
    }
    EXPECT_GT(killedWhileSaving, 10);
    munmap(shared, sizeof(Progress));
    std::filesystem::remove_all(game.folder);
}
