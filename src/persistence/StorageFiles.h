#pragma once

#include "engine/files/SaveFolder.h"
#include "persistence/DataBase.h"

namespace Core::Storage
{
// The place where saved records are kept. Errors are logged and then thrown.
class IStorage
{
public:
    virtual ~IStorage() = default;
    virtual bool IsHasSave(const IUnique& record) const = 0;
    virtual void Save(const IUnique& record) = 0;
    // Fills the record with the saved data, but keeps its id. If that fails, the record is unchanged.
    virtual void Load(IUnique& record) = 0;
    virtual void Clear(const IUnique& record) = 0;
    virtual void ClearByUUID(const std::string& uuid) = 0;
    virtual void ClearAll() = 0;
};

using Record = std::shared_ptr<IUnique>;

// One JSON file a record, named by its id, all in one folder. A file that can't be understood is moved to the
// sub-folder "damaged".
class StorageFiles : public IStorage
{
public:
    virtual std::filesystem::path RootPath() const = 0;

    bool IsHasSave(const IUnique& record) const override;
    void Save(const IUnique& record) override;
    void Load(IUnique& record) override;
    void Clear(const IUnique& record) override;
    void ClearByUUID(const std::string& uuid) override;
    void ClearAll() override;

    // Writes and deletes files together, soon after the call: the next start finds all of the changes or none. If that
    // fails, it is tried again with the next change; a single record that can never be written is logged and left out.
    void Change(const std::vector<Record>& records, const std::vector<std::string>& cleared);
    // Copies a file before some of its data is lost. If that fails, it is only logged.
    void KeepCopy(const std::string& uuid);
    SaveFolder& Folder() const;

private:
    mutable std::shared_ptr<SaveFolder> _folder;
};

// The storage of the running game: the device's folder for saves.
class StorageMobile : public StorageFiles
{
public:
    std::filesystem::path RootPath() const override { return GetAndroidFriendlyFilesPath(); }

private:
    static std::filesystem::path GetAndroidFriendlyFilesPath();
};

// Saves of a developer's own, beside the game's data.
class StorageEditor : public StorageFiles
{
public:
    std::filesystem::path RootPath() const override;

private:
    mutable std::filesystem::path _path;
};
} // namespace Core::Storage
