#include "engine/files/SaveFolder.h"

#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <sys/file.h>
#include <thread>
#include <unistd.h>

namespace fs = std::filesystem;

namespace
{
// A change is written into its own folder, which is renamed once the change is complete. In this folder, an empty
// folder stands for a file to be deleted.
constexpr const char* begun = "begun.new";
constexpr const char* whole = "whole.new";

// A game whose window was just closed still writes its last changes.
constexpr auto patience = std::chrono::seconds(5);

constexpr std::uintmax_t mostBytes = 64u << 20; // far more than any save; reading it would stop the game

// Tries again, since a disk may fail once and then work.
std::string ReadPatiently(const fs::path& file)
{
    for (int attempt = 1;; ++attempt)
        try
        {
            return Files::Read(file);
        }
        catch (const FileError&)
        {
            if (attempt == 3)
                throw;
            std::this_thread::sleep_for(std::chrono::milliseconds(100));
        }
}

[[noreturn]] void ThrowSystemError(const std::string& what, int error)
{
    throw FileError(what + ": " + std::strerror(error));
}
} // namespace

std::shared_ptr<SaveFolder> SaveFolder::Open(const fs::path& folder, bool syncs)
{
    static std::weak_ptr<SaveFolder> latest;
    std::shared_ptr<SaveFolder> opened = latest.lock();
    if (!opened || opened->Path() != folder)
        latest = opened = std::shared_ptr<SaveFolder>(new SaveFolder(folder, syncs));
    return opened;
}

SaveFolder::SaveFolder(fs::path folder, bool syncs)
    : _folder(std::move(folder)),
      _begun(_folder / begun),
      _whole(_folder / whole),
      _syncs(syncs)
{
    Files::MakeFolder(_folder);
    Lock();
    try
    {
        TryWriting();
        fs::remove_all(_begun);
        _isWhole = fs::exists(_whole);
        if (_isWhole)
            FinishWhole();
        ReadAll();
    }
    catch (...)
    {
        close(_handle);
        throw;
    }
}

SaveFolder::~SaveFolder()
{
    Wait();
    close(_handle);
}

// The system releases the lock when the process ends, even in a crash.
void SaveFolder::Lock()
{
    _handle = open(_folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (_handle < 0)
        ThrowSystemError("Can't open the folder \"" + _folder.string() + "\"", errno);
    for (const auto end = std::chrono::steady_clock::now() + patience; std::chrono::steady_clock::now() < end;
         std::this_thread::sleep_for(std::chrono::milliseconds(50)))
        if (flock(_handle, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) // some file systems have no locks
            return;
    close(_handle);
    throw FileError("The game is running already, with the saves in \"" + _folder.string() + "\"");
}

// Rather than lose the player's progress, the game doesn't start.
void SaveFolder::TryWriting() const
{
    const fs::path trial = _folder / (std::string("trial") + std::string(Files::UnfinishedEnding));
    Files::Write(trial, "");
    Files::Delete(trial);
}

void SaveFolder::ReadAll()
{
    for (const fs::path& file : Files::List(_folder))
    {
        if (file.native().ends_with(Files::UnfinishedEnding))
            Files::Delete(file);
        else if (Files::Exists(file))
            _files[file.filename()] = fs::file_size(file) > mostBytes ? std::string() : ReadPatiently(file);
    }
}

const std::string* SaveFolder::Find(const std::string& name) const
{
    const auto found = _files.find(name);
    return found == _files.end() ? nullptr : &found->second;
}

std::vector<std::string> SaveFolder::Names() const
{
    std::vector<std::string> names;
    for (const auto& [name, content] : _files)
        names.push_back(name);
    return names;
}

void SaveFolder::Write(const std::string& name, std::string content)
{
    const std::string& known = _files[name] = std::move(content);
    WriteNow(name, known);
}

void SaveFolder::Delete(const std::string& name)
{
    _files.erase(name);
    WriteNow(name, std::nullopt);
}

void SaveFolder::WriteNow(const std::string& name, const std::optional<std::string>& content)
{
    const auto turn = Turn();
    try
    {
        if (content)
            Files::Write(_folder / name, *content);
        else
            Files::Delete(_folder / name);
        _current.erase(name);
        if (_isChanging || _isWhole)
            for (const fs::path& older : {_begun / name, _whole / name})
                fs::remove(older);
    }
    catch (const std::exception&)
    {
        _waiting[name] = content;
        throw;
    }
    _waiting.erase(name);
    _leftOut.erase(name);
}

void SaveFolder::Change(const Changes& changes)
{
    for (const auto& [name, content] : changes)
        if (content)
            _files[name] = *content;
        else
            _files.erase(name);
    const auto turn = Turn();
    _waiting.merge(_leftOut);
    _leftOut.clear();
    for (const auto& [name, content] : changes)
        _waiting[name] = content;
    if (_isChanging)
        return; // the thread writes these, too
    _failure.clear();
    if (_waiting.empty() && !_isWhole)
        return;
    _worker = std::async(std::launch::async, &SaveFolder::Work, this);
    _isChanging = true;
}

bool SaveFolder::IsChanging() const
{
    const auto turn = Turn();
    return _isChanging;
}

void SaveFolder::Wait()
{
    if (_worker.valid())
        _worker.wait();
}

std::string SaveFolder::Failure() const
{
    const auto turn = Turn();
    return _failure;
}

std::vector<std::string> SaveFolder::TakeProblems()
{
    const auto turn = Turn();
    return std::exchange(_problems, {});
}

// Callers take turns in order, so the game never waits for more than one file of the thread.
std::unique_lock<std::mutex> SaveFolder::Turn() const
{
    const std::lock_guard next(_next);
    return std::unique_lock(_access);
}

void SaveFolder::Work()
{
    try
    {
        if (_isWhole) // an error interrupted an earlier change half-way
            FinishWhole();
        for (auto names = TakeWaiting(); !names.empty(); names = TakeWaiting())
            WriteWhole(names);
    }
    catch (const std::exception& error)
    {
        const auto turn = Turn();
        if (!_isWhole)
            _waiting.merge(_current); // newer contents win
        _current.clear();
        _failure = error.what();
        _isChanging = false;
    }
}

std::vector<std::string> SaveFolder::TakeWaiting()
{
    const auto turn = Turn();
    _current = std::exchange(_waiting, {});
    _isChanging = !_current.empty();
    std::vector<std::string> names;
    for (const auto& [name, content] : _current)
        names.push_back(name);
    return names;
}

void SaveFolder::WriteWhole(const std::vector<std::string>& names)
{
    fs::remove_all(_begun);
    fs::create_directory(_begun); // fails if the save folder itself is gone, since its other files would be missing
    for (const std::string& name : names)
    {
        const auto turn = Turn();
        if (const auto file = _current.find(name); file == _current.end())
            continue;
        else if (file->second)
            Files::WriteNew(_begun / name, *file->second);
        else
            fs::create_directory(_begun / name);
    }
    if (_syncs && syncfs(_handle) != 0)
        ThrowSystemError("Can't save in \"" + _folder.string() + "\"", errno);
    {
        const auto turn = Turn();
        fs::rename(_begun, _whole);
        _isWhole = true;
    }
    FinishWhole();
}

void SaveFolder::FinishWhole()
{
    std::vector<std::string> names;
    for (const auto& entry : fs::directory_iterator(_whole))
        names.push_back(entry.path().filename());
    for (const std::string& name : names)
    {
        const auto turn = Turn();
        PutInPlace(name);
    }
    const auto turn = Turn();
    fs::remove(_whole);
    _isWhole = false;
    _current.clear();
}

void SaveFolder::PutInPlace(const std::string& name)
{
    const fs::path source = _whole / name, target = _folder / name;
    std::error_code ignored;
    const fs::file_type type = fs::symlink_status(source, ignored).type();
    if (type == fs::file_type::not_found)
        return; // a newer version was written directly
    const bool goes = type == fs::file_type::directory;
    if ((goes ? unlink(target.c_str()) : std::rename(source.c_str(), target.c_str())) != 0)
    {
        const int error = errno;
        if (error == EISDIR || error == EPERM) // these errors may come back each time
        {
            _problems.push_back(name + ": " + std::strerror(error));
            _leftOut.insert(_current.extract(name));
        }
        else if (!goes || error != ENOENT)
            ThrowSystemError("Can't save \"" + target.string() + "\"", error);
    }
    fs::remove(source);
}

fs::path SaveFolder::SetAside(const std::string& name)
{
    const fs::path place = PlaceAside(name, nullptr);
    fs::rename(_folder / name, place);
    _files.erase(name);
    return place;
}

fs::path SaveFolder::KeepCopy(const std::string& name)
{
    const std::string& content = _files.at(name);
    const fs::path place = PlaceAside(name, &content);
    if (!Files::Exists(place))
        Files::Write(place, content);
    return place;
}

// A place that is free, or that already holds this content.
fs::path SaveFolder::PlaceAside(const std::string& name, const std::string* content) const
{
    const fs::path folder = _folder / "damaged";
    Files::MakeFolder(folder);
    fs::path place = folder / name;
    for (int i = 2; fs::exists(place) && !(content && Files::Read(place) == *content); ++i)
        place = folder / (name + "." + std::to_string(i));
    return place;
}
