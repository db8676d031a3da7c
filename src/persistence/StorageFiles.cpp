/*
 * Turns records into JSON and back, and keeps each as a file of a SaveFolder under the record's
 * id. Ids are checked before they become file names. Single operations log an error and throw it
 * on, while Change logs a record that can't be turned into JSON and goes on with the others. Load
 * also decides what happens to a file that can't be read or only in part.
 */
#include "persistence/StorageFiles.h"

#include "engine/device/Device.h"
#include "engine/files/Json.h"
#include "engine/log/Log.h"

namespace fs = std::filesystem;

namespace Core::Storage
{
namespace
{
bool CanBeFileName(const std::string& uuid)
{
    // The view has an explicit length because its last character is a zero, at which a plain
    // literal would end.
    return !uuid.empty() && uuid.size() <= 250 && uuid != "." && uuid != ".." &&
           uuid.find_first_of(std::string_view("/\\\0", 3)) == uuid.npos && !uuid.ends_with(Files::UnfinishedEnding);
}

// Throws a FileError, which Load takes as a sign that there is no damaged file to set aside.
const std::string& Checked(const std::string& uuid)
{
    if (!CanBeFileName(uuid))
        throw FileError("\"" + uuid + "\" can't be the id of a record");
    return uuid;
}

std::string ClassOf(const IUnique& record)
{
    return Types::Of(dynamic_cast<const Object&>(record)).name;
}

// Calls a function. Exceptions are logged and passed on to the caller.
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
constexpr const char* cantSave = "Can`t save {0} {1}, ";
constexpr const char* cantClear = "Can`t clear  {0} {1}, ";
} // namespace

SaveFolder& StorageFiles::Folder() const
{
    // The root is asked for at each call, so the folder is opened at first use and again whenever
    // the path changes.
    if (const fs::path root = RootPath(); !_folder || _folder->Path() != root)
        _folder = SaveFolder::Open(root, !Application::Current().Settings().isStepped);
    return *_folder;
}

bool StorageFiles::IsHasSave(const IUnique& record) const
{
    return CanBeFileName(record.UUID()) && Folder().Find(record.UUID());
}

void StorageFiles::Save(const IUnique& record)
{
    Try(cantSave, ClassOf(record), record.UUID(), [&] { Folder().Write(Checked(record.UUID()), Json::Write(record)); });
}

// The JSON is made before this returns, so the records may change while the folder is still
// writing.
void StorageFiles::Change(const std::vector<Record>& records, const std::vector<std::string>& cleared)
{
    SaveFolder::Changes changes;
    for (const Record& record : records)
        try
        {
            changes[Checked(record->UUID())] = Json::Write(*record);
        }
        catch (...)
        {
            Log::Exception(Text::Format(cantSave, ClassOf(*record), record->UUID()));
        }
    // Comes after the records, so an id in both lists ends up deleted; the caller must take out
    // the ids that it writes anew.
    for (const std::string& uuid : cleared)
        if (CanBeFileName(uuid))
            changes[uuid] = std::nullopt;
    Folder().Change(changes);
}

void StorageFiles::Load(IUnique& record)
{
    // A copy, because Describe overwrites the record's own id with the one in the file.
    const std::string uuid = record.UUID();
    const auto load = [&]
    {
        const std::string* const text = Folder().Find(Checked(uuid));
        if (!text)
            throw FileError("there is no such file");
        bool isRead = false;
        std::string problem;
        Json::Read(
            *text,
            [&](Fields& fields)
            {
                std::string owner;
                fields("_uuid", owner);
                // Checked before Describe, so a file of another record changes nothing here. A
                // file without an id is accepted.
                if (!owner.empty() && owner != uuid)
                    throw JsonError("it is the save of \"" + owner + "\"");
                isRead = true;
                record.Describe(fields);
                record.SetUUID(uuid);
            },
            problem);
        // The function above didn't run to its end, so the file counts as damaged. If it did, a
        // remaining problem means that only some data was lost: the record is used, and a copy of
        // the file is kept.
        if (!isRead)
            throw JsonError(problem);
        if (problem.empty())
            return;
        Log::Warning(Text::Format("{0} {1} is loaded but for this: {2}", ClassOf(record), uuid, problem));
        KeepCopy(uuid);
    };
    Try("Can`t load {0} {1}, ", ClassOf(record), uuid,
        [&]
        {
            // A FileError leaves the folder as it is. After other errors the file is set aside,
            // and both kinds go on to Try, which logs them.
            try
            {
                load();
            }
            catch (const FileError&)
            {
                throw;
            }
            catch (...)
            {
                // The next save would overwrite a file that may still be repaired by hand.
                Log::Warning("The damaged save is kept as " + Folder().SetAside(uuid).string());
                throw;
            }
        });
}

void StorageFiles::KeepCopy(const std::string& uuid)
{
    try
    {
        Log::Warning("Kept as " + Folder().KeepCopy(uuid).string());
    }
    catch (const std::exception&)
    {
        Log::Exception("Can't copy it: ");
    }
}

void StorageFiles::Clear(const IUnique& record)
{
    Try(cantClear, ClassOf(record), record.UUID(), [&] { Folder().Write(Checked(record.UUID()), std::nullopt); });
}

void StorageFiles::ClearByUUID(const std::string& uuid)
{
    Try(cantClear, uuid, uuid.empty() ? "no id" : uuid, [&] { Folder().Write(Checked(uuid), std::nullopt); });
}

void StorageFiles::ClearAll()
{
    SaveFolder::Changes changes;
    for (const std::string& name : Folder().Names())
        changes[name] = std::nullopt;
    Folder().Change(changes);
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
    // Worked out once, so a later change of the working directory doesn't move the saves. A data
    // folder /work/Data gives /work/EditorSaves/_LocalSaves.
    if (_path.empty())
        _path = fs::absolute(Application::Current().Settings().dataFolder).parent_path() / "EditorSaves/_LocalSaves";
    return _path;
}
} // namespace Core::Storage
