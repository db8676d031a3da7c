#pragma once

#include "engine/files/Files.h"

#include <future>
#include <memory>
#include <mutex>
#include <optional>

// A folder of small files that must never be lost, the records. All are read when it is opened and kept in memory, so
// looking them up can't fail. A single one is written at once; several are changed together by another thread:
//     folder->Write("coins", R"({"_uuid":"coins","Coins":7})");
//     folder->Change({{"bag", R"({"_uuid":"bag","Wood":3})"}, {"wood_17", std::nullopt}});
// If the process is killed or the machine loses power, such a change is either complete or not made at all. Files that
// can't be written stay in memory and are tried again with the next change.
//
// The folder may hold anything else, too, which stays as it is.
class SaveFolder
{
public:
    using Changes = std::map<std::string, std::optional<std::string>>; // contents by file name; none deletes the file

    // Opens the folder for this process alone, or returns it if it is open already. Throws FileError if another process
    // keeps it for longer than some seconds, if a file can't be read, or if nothing can be written. `syncs`: changes
    // must survive a loss of power.
    static std::shared_ptr<SaveFolder> Open(const std::filesystem::path& folder, bool syncs);
    ~SaveFolder(); // waits until all is written
    SaveFolder(const SaveFolder&) = delete;
    SaveFolder& operator=(const SaveFolder&) = delete;

    // Whether this is a record: a regular file that begins with its own name, {"_uuid":"NAME". Nothing else may be
    // deleted, replaced or packed.
    static bool IsRecord(const std::filesystem::path& file);

    const std::filesystem::path& Path() const { return _folder; }
    // These also know files that aren't records, as they may be damaged ones.
    bool Has(const std::string& name) const { return _files.contains(name); }
    const std::string* Find(const std::string& name) const;
    std::vector<std::string> Names() const; // only of records

    void Write(const std::string& name, std::string content);
    void Delete(const std::string& name);
    // Later changes of the same files win, including those by Write and Delete.
    void Change(const Changes& changes);
    bool IsChanging() const;
    void Wait();
    std::string Failure() const; // why the last change failed; empty if it didn't
    // Single files that were left out, since something in their place can't be replaced.
    std::vector<std::string> TakeProblems();

    // These put files into the sub-folder "damaged", for repair by hand, and return their new place.
    std::filesystem::path SetAside(const std::string& name);
    std::filesystem::path KeepCopy(const std::string& name);
    std::filesystem::path KeepCopies(const std::string& name); // of all records, in a folder of this name

private:
    SaveFolder(std::filesystem::path folder, bool syncs);

    void Lock();
    bool IsReplaced() const;
    void ChoosePlaces();
    void TryWriting() const;
    void ReadAll();
    std::filesystem::path PlaceAside(const std::string& name, const std::string* content) const;
    void WriteNow(const std::string& name, const std::optional<std::string>& content);
    std::unique_lock<std::mutex> Turn() const;
    void Work(bool isReplaced);
    std::vector<std::string> TakeWaiting();
    void WriteWhole(const std::vector<std::string>& names);
    void FinishWhole();
    void PutInPlace(const std::string& name);
    bool MakeRoom(const std::string& name);

    const std::filesystem::path _folder;
    const bool _syncs;
    int _handle = -1; // of the folder; it holds the lock
    // By name. Files that aren't records have no content until somebody asks for it.
    mutable std::map<std::string, std::optional<std::string>> _files;

    // These are shared with the thread.
    mutable std::mutex _next, _access;
    std::filesystem::path _opened;        // the folder by its handle, which leads there even while it is moved away
    std::filesystem::path _begun, _whole; // in it
    Changes _waiting;
    Changes _current; // being written, and not replaced by newer ones
    Changes _leftOut;
    bool _isChanging = false;
    std::string _failure;
    std::vector<std::string> _problems;

    std::future<void> _worker; // the last member, so that the thread ends before the others are destroyed
};
