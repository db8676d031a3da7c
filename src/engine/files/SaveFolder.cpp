#include "engine/files/SaveFolder.h"

#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <thread>
#include <unistd.h>

namespace fs = std::filesystem;

namespace
{
// A game whose window was just closed still writes its last changes.
constexpr auto patience = std::chrono::seconds(5);

constexpr std::uintmax_t mostBytes = 64u << 20; // far more than any save; reading it would stop the game
constexpr std::size_t beginning = 16384;        // the part of a file in which a record names itself

// Tries again, since a disk may fail once and then work.
std::string ReadPatiently(const fs::path& file, std::size_t most)
{
    for (int attempt = 1;; ++attempt)
        try
        {
            return Files::Read(file, most);
        }
        catch (const FileError&)
        {
            if (attempt == 3)
                throw;
            std::this_thread::sleep_for(std::chrono::milliseconds(100));
        }
}

std::string ReadWhole(const fs::path& file)
{
    return fs::file_size(file) > mostBytes ? std::string() : ReadPatiently(file, mostBytes);
}

// Also finds a link that leads nowhere.
bool IsThere(const fs::path& path)
{
    return fs::exists(fs::symlink_status(path));
}

// Whether a record may be replaced. One that can't be read any more may still be repaired by hand.
bool IsReadableRecord(const fs::path& file)
{
    try
    {
        return SaveFolder::IsRecord(file);
    }
    catch (const FileError&)
    {
        return false;
    }
}

// A part of a change is a record's new file, or an empty folder if the record is to be deleted.
void WritePart(const fs::path& part, const std::optional<std::string>& content)
{
    fs::remove(part); // of an earlier change
    if (content)
        Files::WriteNew(part, *content);
    else
        fs::create_directory(part);
}

// Whether this is a folder that holds a change, and nothing else. Until it is whole, files may be empty.
bool HoldsChange(const fs::path& folder, bool isWhole)
{
    const auto isPart = [=](const fs::path& path)
    {
        std::error_code none;
        return SaveFolder::IsRecord(path) || ((!isWhole || fs::is_directory(path)) && fs::is_empty(path, none));
    };
    return fs::is_directory(folder) && std::ranges::all_of(fs::directory_iterator(folder), isPart);
}

[[noreturn]] void ThrowSystemError(const std::string& what, const fs::path& path)
{
    throw FileError("Can't " + what + " \"" + path.string() + "\": " + std::strerror(errno));
}
} // namespace

std::shared_ptr<SaveFolder> SaveFolder::Open(const fs::path& folder, bool syncs)
{
    static std::weak_ptr<SaveFolder> latest;
    std::shared_ptr<SaveFolder> opened = latest.lock();
    if (opened && opened->Path() == folder)
        return opened;
    Files::MakeFolder(folder);
    opened.reset(new SaveFolder(folder, syncs));
    opened->Enter();
    for (const fs::path& file : Files::List(folder))
        if (IsRecord(file))
            opened->_files[file.filename()] = ReadWhole(file);
    latest = opened;
    return opened;
}

SaveFolder::~SaveFolder()
{
    Wait();
    close(_handle);
}

bool SaveFolder::IsRecord(const fs::path& file)
{
    if (!Files::Exists(file)) // a pipe may never end
        return false;
    std::string found = ReadPatiently(file, beginning);
    std::erase_if(found, [](unsigned char letter) { return std::isspace(letter); });
    return found.find(R"("_uuid":")" + file.filename().string() + '"') != found.npos;
}

// Done again after a failure: a stick that was pulled out comes back as another folder to the system.
void SaveFolder::Enter()
{
    Lock();
    {
        const auto turn = Turn();
        for (fs::path* place : {&_single, &_begun, &_whole})
            while (IsThere(*place) && !HoldsChange(*place, place == &_whole))
                *place += Files::UnfinishedEnding; // this one is the player's own
        fs::remove_all(_single);
        fs::remove_all(_begun);
    }
    // Rather than lose the player's progress, the game doesn't start. On a full disk it does, and says so.
    if (mkdir(_begun.c_str(), 0777) != 0 && errno != ENOSPC)
        ThrowSystemError("write in", _folder);
    fs::remove(_begun);
    if (fs::exists(_whole))
        FinishWhole();
}

// The system releases the lock when the process ends, even in a crash.
void SaveFolder::Lock()
{
    {
        const auto turn = Turn();
        close(_handle);
        _handle = open(_folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
        if (_handle < 0)
            ThrowSystemError("open", _folder);
    }
    for (const auto end = std::chrono::steady_clock::now() + patience; std::chrono::steady_clock::now() < end;
         std::this_thread::sleep_for(std::chrono::milliseconds(50)))
        if (flock(_handle, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) // some file systems have no locks
            return;
    throw FileError("The game is running already, with the saves in \"" + _folder.string() + "\"");
}

// Whether another folder is at its path, such as the empty one that a network drive leaves there when it drops out.
bool SaveFolder::IsElsewhere() const
{
    struct stat opened, there;
    return fstat(_handle, &opened) != 0 || stat(_folder.c_str(), &there) != 0 || opened.st_dev != there.st_dev ||
           opened.st_ino != there.st_ino;
}

const std::string* SaveFolder::Find(const std::string& name)
{
    if (!_files.contains(name) && Files::Exists(_folder / name))
        _files[name] = ReadWhole(_folder / name);
    const auto found = _files.find(name);
    return found != _files.end() && found->second ? &*found->second : nullptr;
}

std::vector<std::string> SaveFolder::Names() const
{
    std::vector<std::string> names;
    for (const auto& [name, content] : _files)
        if (content)
            names.push_back(name);
    return names;
}

void SaveFolder::Write(const std::string& name, const std::optional<std::string>& content)
{
    const auto turn = Turn();
    _files[name] = content;
    const bool wasBehind = std::exchange(_isBehind, true); // stays so if this fails
    fs::create_directory(_single);
    WritePart(_single / name, content);
    PutInPlace(_single / name);
    fs::remove_all(_single);
    for (const fs::path& older : {_begun / name, _whole / name})
        fs::remove(older);
    _waiting.erase(name);
    _isBehind = wasBehind || IsElsewhere();
}

void SaveFolder::Change(const Changes& changes)
{
    const auto turn = Turn();
    for (const auto& [name, content] : changes)
        _files[name] = _waiting[name] = content;
    if (_isChanging)
        return; // the thread writes these, too
    _failure.clear();
    const bool isBehind = std::exchange(_isBehind, false) || IsElsewhere();
    if (isBehind)
        _waiting = _files;
    if (_waiting.empty())
        return;
    _worker = std::async(std::launch::async, &SaveFolder::Work, this, isBehind);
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

void SaveFolder::Work(bool isBehind)
{
    try
    {
        if (isBehind)
            Enter();
        for (bool isChanging = true; isChanging;)
        {
            WriteWaiting();
            if (_syncs && syncfs(_handle) != 0)
                ThrowSystemError("save in", _folder);
            fs::rename(_begun, _whole);
            FinishWhole();
            const auto turn = Turn();
            isChanging = _isChanging = !_waiting.empty();
        }
    }
    catch (const std::exception& error)
    {
        const auto turn = Turn();
        _failure = error.what();
        _isBehind = true;
        _isChanging = false;
    }
}

void SaveFolder::WriteWaiting()
{
    fs::create_directory(_begun); // fails if the save folder is away
    for (;;)
    {
        const auto turn = Turn();
        if (_waiting.empty())
            return;
        const auto part = _waiting.extract(_waiting.begin());
        WritePart(_begun / part.key(), part.mapped());
    }
}

void SaveFolder::FinishWhole()
{
    const std::vector<fs::directory_entry> parts(fs::directory_iterator(_whole), {});
    for (const fs::path& part : parts)
    {
        const auto turn = Turn();
        try
        {
            if (fs::exists(part)) // else a newer version was written directly
                PutInPlace(part);
        }
        catch (const fs::filesystem_error& error)
        {
            using enum std::errc; // these may come back each time
            const std::error_code code = error.code();
            if (code != is_a_directory && code != file_exists && code != operation_not_permitted)
                throw;
            _problems.push_back(part.filename().string() + ": " + code.message());
            _isBehind = true;
            fs::remove(part);
        }
    }
    if (rmdir(_whole.c_str()) != 0) // the folder may be away
        ThrowSystemError("save in", _folder);
}

// Moves a part of a change to its place. A file there that is no record may be the player's own.
void SaveFolder::PutInPlace(const fs::path& part)
{
    const std::string name = part.filename();
    const fs::path place = _folder / name;
    if (IsThere(place) && !fs::is_directory(place) && !IsReadableRecord(place))
        fs::rename(place, PlaceAside(name));
    if (!fs::is_directory(part))
        return fs::rename(part, place);
    if (!fs::is_directory(place))
        fs::remove(place);
    fs::remove(part);
}

fs::path SaveFolder::SetAside(const std::string& name)
{
    const fs::path place = PlaceAside(name);
    fs::rename(_folder / name, place);
    _files.erase(name);
    return place;
}

fs::path SaveFolder::KeepCopy(const std::string& name)
{
    const std::string& content = *Find(name);
    const fs::path place = PlaceAside(name, &content);
    if (!Files::Exists(place))
        Files::WriteNew(place, content);
    return place;
}

fs::path SaveFolder::KeepCopies(const std::string& name)
{
    const fs::path folder = PlaceAside(name);
    try
    {
        fs::create_directory(folder);
        for (const std::string& record : Names())
            Files::WriteNew(folder / record, *Find(record));
    }
    catch (const std::exception&)
    {
        fs::remove_all(folder); // the disk may be full
        throw;
    }
    return folder;
}

// A place that is free, or that already holds this content.
fs::path SaveFolder::PlaceAside(const std::string& name, const std::string* content) const
{
    const fs::path folder = _folder / "damaged";
    fs::create_directory(folder);
    fs::path place = folder / name;
    const auto isSame = [&]
    { return content && Files::Exists(place) && Files::Read(place, content->size() + 1) == *content; };
    for (int i = 2; IsThere(place) && !isSame(); ++i)
        place = folder / (name + "." + std::to_string(i));
    return place;
}
