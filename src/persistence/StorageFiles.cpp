#include "persistence/StorageFiles.h"

#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/files/Json.h"
#include "engine/log/Log.h"

namespace fs = std::filesystem;

namespace Core::Storage
{
namespace
{
constexpr std::uintmax_t maxBytes = 64u << 20; // far more than any record; reading it would stop the game

bool CanBeFileName(const std::string& uuid)
{
    return !uuid.empty() && uuid != "." && uuid != ".." &&
           uuid.find_first_of(std::string_view("/\\\0", 3)) == uuid.npos && !uuid.ends_with(Files::UnfinishedEnding);
}

std::string ClassOf(const IUnique& record)
{
    return Types::Of(dynamic_cast<const Object&>(record)).name;
}

// Runs it; what it throws is logged and goes on to the caller.
template <class Call>
void Try(const char* format, const std::string& what, const std::string& uuid, Call call)
{
    try
    {
        call();
    }
    catch (...)
    {
        Log::Exception(Text::Format(format, what, uuid));
        throw;
    }
}
constexpr const char* cantClear = "Can`t clear  {0} {1}, ";
} // namespace

fs::path StorageFiles::PathOf(const std::string& uuid) const
{
    if (!CanBeFileName(uuid))
        throw FileError("\"" + uuid + "\" can't be the id of a record");
    return RootPath() / uuid;
}

void StorageFiles::Open()
{
    const fs::path root = RootPath();
    Files::MakeFolder(root);
    for (const fs::path& file : Files::List(root))
        if (file.native().ends_with(Files::UnfinishedEnding))
            Files::Delete(file);
}

bool StorageFiles::IsHasSave(const IUnique& record) const
{
    return CanBeFileName(record.UUID()) && Files::Exists(RootPath() / record.UUID());
}

void StorageFiles::Save(const IUnique& record)
{
    Try("Can`t save {0} {1}, ", ClassOf(record), record.UUID(),
        [&] { Files::Write(PathOf(record.UUID()), Json::Write(record)); });
}

void StorageFiles::Load(IUnique& record)
{
    const std::string uuid = record.UUID();
    const auto load = [&]
    {
        const fs::path path = PathOf(uuid);
        std::error_code error;
        if (fs::file_size(path, error) > maxBytes && !error)
            throw FileError("it is too large");
        const std::string text = Files::Read(path);
        bool isRead = false;
        std::string problem;
        Json::Read(
            text,
            [&](Fields& fields)
            {
                std::string owner;
                fields("_uuid", owner);
                if (!owner.empty() && owner != uuid)
                    throw JsonError("it is the save of \"" + owner + "\"");
                isRead = true;
                record.Describe(fields);
                record.SetUUID(uuid);
            },
            problem);
        if (!isRead)
            throw JsonError(problem);
        if (!problem.empty())
            Log::Warning(Text::Format("{0} {1} is loaded but for this: {2}", ClassOf(record), uuid, problem));
    };
    Try("Can`t load {0} {1}, ", ClassOf(record), uuid,
        [&]
        {
            try
            {
                load();
            }
            catch (...)
            {
                SetAside(uuid);
                throw;
            }
        });
}

// The next save would overwrite what may still be mended by hand.
void StorageFiles::SetAside(const std::string& uuid) const
{
    try
    {
        const fs::path path = PathOf(uuid);
        if (!Files::Exists(path))
            return;
        const fs::path folder = RootPath() / "damaged";
        Files::MakeFolder(folder);
        fs::path target = folder / uuid;
        for (int i = 2; Files::Exists(target); ++i)
            target = folder / (uuid + "." + std::to_string(i));
        fs::rename(path, target);
        Log::Warning("The damaged save is kept as " + target.string());
    }
    catch (const std::exception& error)
    {
        Log::Exception("Can't set a damaged save aside: ", error);
    }
}

void StorageFiles::Clear(const IUnique& record)
{
    Try(cantClear, ClassOf(record), record.UUID(), [&] { Files::Delete(PathOf(record.UUID())); });
}

void StorageFiles::ClearByUUID(const std::string& uuid)
{
    Try(cantClear, uuid, uuid.empty() ? "no id" : uuid, [&] { Files::Delete(PathOf(uuid)); });
}

void StorageFiles::ClearAll()
{
    for (const fs::path& file : Files::List(RootPath()))
        try
        {
            Files::Delete(file);
        }
        catch (const std::exception& error)
        {
            Log::Exception("Can`t clear all: ", error);
        }
}

fs::path StorageMobile::GetAndroidFriendlyFilesPath()
{
    const Device& device = Device::Current();
    if (!device.persistentDataFolder.empty())
        return device.persistentDataFolder;
    const fs::path folder = fs::weakly_canonical(device.filesFolder);
    Log::Error("The persistent data folder is null or empty, " + folder.string() + " is used");
    return folder;
}

fs::path StorageEditor::RootPath() const
{
    if (_path.empty())
        _path = fs::absolute(Application::Current().Settings().dataFolder).parent_path() / "EditorSaves/_LocalSaves";
    return _path;
}
} // namespace Core::Storage
