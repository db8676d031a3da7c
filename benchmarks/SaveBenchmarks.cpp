/*
 * Compares the game's storage with plain file streams on the same 500 records. SetUp builds the
 * chests, keeps each one's JSON text and file path, and saves them all once, so that the reading
 * benchmarks find files. The saving benchmarks mark the chests as changed, call SaveChanged and
 * wait for the disk, inside or outside the timing. The stream benchmarks write the kept texts to
 * the same paths or read the files back.
 */
#include "engine/Application.h"
#include "engine/files/Json.h"
#include "engine/log/Log.h"
#include "persistence/StorageModel.h"

#include <benchmark/benchmark.h>
#include <fstream>
#include <unistd.h>

// The game saves and loads 500 records of about 500 bytes; for comparison, the standard library writes and reads the
// same bytes.
namespace
{
using namespace Core::Storage;

class Item : public DataBase
{
public:
    int kind = 0;
    std::string name;
    float durability = 0;
    Vector3 position;
    // The base class describes its own fields first; without that call they would be missing from
    // the record.
    void Describe(Fields& fields) override
    {
        DataBase::Describe(fields);
        fields("kind", kind);
        fields("name", name);
        fields("durability", durability);
        fields("position", position);
    }
};

class Chest : public DataBase
{
public:
    std::vector<std::shared_ptr<Item>> items;
    void Describe(Fields& fields) override
    {
        DataBase::Describe(fields);
        fields("items", items);
    }
};
REGISTER_TYPE_AS("Benchmark.Chest", Chest)

class Saves : public benchmark::Fixture
{
public:
    // Runs before each run of a benchmark, also the short ones that find the number of passes, so
    // each starts with a new application and new files.
    void SetUp(benchmark::State&) override
    {
        application.emplace(ApplicationSettings{.saveFolder = folder});
        storage = application->Scenes().Add(GameObject::MakeDetached("Core")).AddComponent<StorageModel>();
        for (int i = 0; i < 500; ++i)
        {
            auto chest = Share<Chest>();
            chest->SetUUID("chest_" + std::to_string(i));
            for (int k = 0; k < 4; ++k)
            {
                auto item = Share<Item>();
                item->kind = i * k;
                item->name = "Stone hatchet";
                item->durability = 0.37f * static_cast<float>(i + k);
                item->position = {1.5f * static_cast<float>(i), 12.25f, -3.125f};
                chest->items.push_back(item);
            }
            chests.push_back(chest);
            // Taken once here, so that the stream benchmarks do not pay for making the text.
            texts.push_back(Json::Write(*chest));
            paths.push_back(folder / chest->UUID());
        }
        storage->TryProcessing(chests);
        Change();
        // Waiting after this save matters: the files have to be complete before a benchmark reads
        // or replaces them.
        storage->SaveChanged();
        Wait();
    }
    void TearDown(benchmark::State&) override
    {
        chests.clear();
        texts.clear();
        paths.clear();
        // The application goes before the folder, so that its storage is gone when the files are
        // removed.
        application.reset();
        std::filesystem::remove_all(folder);
    }
    // SaveChanged may return before the files are written; this blocks until they are. The cast
    // holds only while the storage is a StorageFiles.
    void Wait() const { static_cast<StorageFiles&>(storage->Storage()).Folder().Wait(); }
    // SaveChanged passes over records that have not changed, so without this a second pass would
    // save nothing.
    void Change()
    {
        for (const auto& chest : chests)
            chest->ChangeData();
    }

    // The process id keeps two runs at the same time out of each other's files.
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("save benchmark " + std::to_string(getpid()));
    // Optional, because the fixture object outlives a single run, while the application is made in
    // SetUp and ended in TearDown.
    std::optional<Application> application;
    Ref<StorageModel> storage;
    std::vector<std::shared_ptr<Chest>> chests;
    std::vector<std::string> texts;
    std::vector<std::filesystem::path> paths;
};

BENCHMARK_F(Saves, Save)(benchmark::State& state) // synced to the disk
{
    for (auto _ : state)
    {
        Change();
        storage->SaveChanged();
        Wait();
    }
}
BENCHMARK_F(Saves, SaveWithinAFrame)(benchmark::State& state) // the part that the game has to wait for
{
    for (auto _ : state)
    {
        Change();
        storage->SaveChanged();
        // The wait is still needed, though untimed: otherwise writes would pile up from pass to
        // pass and slow the next save.
        state.PauseTiming();
        Wait();
        state.ResumeTiming();
    }
}
BENCHMARK_F(Saves, WriteSameBytesInPlace)(benchmark::State& state)
{
    // The stream is a temporary, so each file is closed before the next is opened. Nothing here
    // syncs to the disk.
    for (auto _ : state)
        for (std::size_t i = 0; i < texts.size(); ++i)
            std::ofstream(paths[i], std::ios::binary) << texts[i];
}
// As safe as the game's way: a killed process leaves the old file or the new.
BENCHMARK_F(Saves, WriteSameBytesAndRename)(benchmark::State& state)
{
    for (auto _ : state)
        for (std::size_t i = 0; i < texts.size(); ++i)
        {
            // The temporary stream closes at the end of this statement, so the text has left its
            // buffer before the rename.
            std::ofstream(paths[i].native() + ".new", std::ios::binary) << texts[i];
            std::filesystem::rename(paths[i].native() + ".new", paths[i]);
        }
}
BENCHMARK_F(Saves, Load)(benchmark::State& state)
{
    for (auto _ : state)
        for (const auto& chest : chests)
            storage->TryLoad(*chest);
}
BENCHMARK_F(Saves, ReadSameBytes)(benchmark::State& state)
{
    std::string text;
    for (auto _ : state)
        for (std::size_t i = 0; i < texts.size(); ++i)
        {
            // The kept text gives the size, so the file's length need not be asked for, and the
            // string's memory serves again.
            text.resize(texts[i].size());
            std::ifstream(paths[i], std::ios::binary).read(text.data(), static_cast<std::streamsize>(text.size()));
            benchmark::DoNotOptimize(text.data());
        }
}
} // namespace
