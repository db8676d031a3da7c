#pragma once

#include "engine/files/Files.h"

#include <future>
#include <memory>
#include <mutex>
#include <optional>

// A folder of small files that must never be lost, the records. All are read when it is opened and kept in memory. A
// single one is written at once; several are changed together by another thread:
//     folder->Write("coins", R"({"_uuid":"coins","Coins":7})");
//     folder->Change({{"bag", R"({"_uuid":"bag","Wood":3})"}, {"wood_17", std::nullopt}});
// If the process is killed or the machine loses power, such a change is either complete or not made at all. What can't
// be written stays in memory and is tried again with the next change.
//
// The folder may hold anything else, too, which stays as it is. Only a file in the place of a record that is to be
// written or deleted is moved to the sub-folder "damaged".
class SaveFolder
{
public:
    using Changes = std::map<std::string, std::optional<std::string>>; // contents by file name; none deletes the file

    // Opens the folder for this process alone, or returns it if it is open already. Throws if another process keeps it
    // for longer than some seconds, if a file can't be read, or if nothing can be written. `syncs`: changes must
    // survive a loss of power.
    static std::shared_ptr<SaveFolder> Open(const std::filesystem::path& folder, bool syncs);
    ~SaveFolder(); // waits until all is written
    SaveFolder(const SaveFolder&) = delete;
    SaveFolder& operator=(const SaveFolder&) = delete;

    // Whether this is a record: a file that names itself, "_uuid":"NAME". Nothing else may be deleted, replaced or
    // packed.
    static bool IsRecord(const std::filesystem::path& file);

    const std::filesystem::path& Path() const { return _folder; }
    // Also finds a record that is damaged, and looks like any other file.
    const std::string* Find(const std::string& name);
    std::vector<std::string> Names() const;

    void Write(const std::string& name, const std::optional<std::string>& content);
    // Later changes of the same files win, including those by Write.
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
    SaveFolder(std::filesystem::path folder, bool syncs) : _folder(std::move(folder)), _syncs(syncs) {}

    void Enter();
    void Lock();
    bool IsElsewhere() const;
    std::unique_lock<std::mutex> Turn() const;
    void Work(bool isBehind);
    void WriteWaiting();
    void FinishWhole();
    void PutInPlace(const std::filesystem::path& part);
    std::filesystem::path PlaceAside(const std::string& name, const std::string* content = nullptr) const;

    const std::filesystem::path _folder;
    const bool _syncs;
    int _handle = -1; // of the folder; it holds the lock
    Changes _files;   // what was read, written and deleted

    // These are shared with the thread. A change is written into a folder, which is renamed once it is whole.
    mutable std::mutex _next, _access;
    std::filesystem::path _begun = _folder / "begun.new", _whole = _folder / "whole.new";
    std::filesystem::path _single = _folder / "single.new"; // the same for a file that is written at once
    Changes _waiting;
    bool _isChanging = false;
    bool _isBehind = false; // the folder may lack anything that is in memory
    std::string _failure;
    std::vector<std::string> _problems;

    std::future<void> _worker; // the last member, so that the thread ends before the others are destroyed
};
