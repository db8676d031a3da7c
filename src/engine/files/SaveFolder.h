#pragma once

#include "engine/files/Files.h"

#include <future>
#include <memory>
#include <mutex>
#include <optional>

// A folder of small files that must never be lost. All are read when it is opened and known from then on, so nothing
// can fail while they are looked up. One file is written at once; many change as a whole, by a thread of its own:
//     folder->Write("coins", "7");
//     folder->Change({{"bag", "3 wood"}, {"wood_17", std::nullopt}});
// A process that is killed, or a machine that loses power, leaves such a whole done or not done at all, never in part.
// What can't be written stays known and is tried again with the next change.
class SaveFolder
{
public:
    using Changes = std::map<std::string, std::optional<std::string>>; // contents by file name; none: the file goes

    // Opens it for this process alone, or gives the one that is open already. Throws FileError if another process has
    // it, if a file can't be read, or if nothing can be written. What is to outlive a loss of power is synced.
    static std::shared_ptr<SaveFolder> Open(const std::filesystem::path& folder, bool syncs);
    ~SaveFolder(); // waits until all is written
    SaveFolder(const SaveFolder&) = delete;
    SaveFolder& operator=(const SaveFolder&) = delete;

    const std::filesystem::path& Path() const { return _folder; }
    const std::string* Find(const std::string& name) const;
    std::vector<std::string> Names() const;

    void Write(const std::string& name, std::string content);
    void Delete(const std::string& name);
    // Later changes of the same files win, also those by Write and Delete.
    void Change(const Changes& changes);
    bool IsChanging() const;
    void Wait();
    std::string Failure() const; // why the last change isn't done; empty if it is
    // Single files that were left out, since something stands in their place that can't be replaced.
    std::vector<std::string> TakeProblems();

    // For somebody to mend by hand, into the sub-folder "damaged"; tells where. A copy is made only once.
    std::filesystem::path SetAside(const std::string& name);
    std::filesystem::path KeepCopy(const std::string& name);

private:
    SaveFolder(std::filesystem::path folder, bool syncs);

    void Lock();
    void TryWriting() const;
    void ReadAll();
    std::filesystem::path PlaceAside(const std::string& name, const std::string* content) const;
    void WriteNow(const std::string& name, const std::optional<std::string>& content);
    std::unique_lock<std::mutex> Turn() const;
    void Work();
    std::vector<std::string> TakeWaiting();
    void WriteWhole(const std::vector<std::string>& names);
    void FinishWhole();
    void PutInPlace(const std::string& name);

    const std::filesystem::path _folder, _begun, _whole;
    const bool _syncs;
    int _handle = -1; // of the folder; it holds the lock
    std::map<std::string, std::string> _files;

    // Shared with the thread.
    mutable std::mutex _next, _access;
    Changes _waiting;
    Changes _current; // those being written that nothing newer has replaced
    Changes _leftOut;
    bool _isWhole = false; // the folder with the whole is there
    bool _isChanging = false;
    std::string _failure;
    std::vector<std::string> _problems;

    std::future<void> _worker; // the last member: it ends first
};
