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
constexpr std::size_t spaces = 16;              // that an editor may add to the beginning of a record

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

fs::file_type TypeOf(const fs::path& path)
{
    return fs::symlink_status(path).type();
}

// Whether a file begins like the record of this name, which is with that name, or, if it may be cut off, ends before.
bool BeginsLike(const std::string& record, const fs::path& file, bool mayBeCutOff)
{
    if (TypeOf(file) != fs::file_type::regular) // a pipe may never end, and a link may lead anywhere
        return false;
    const std::string expected = R"({"_uuid":")" + record + '"';
    std::string found = ReadPatiently(file, expected.size() + spaces);
    std::erase_if(found, [](unsigned char letter) { return std::isspace(letter); });
    return found.starts_with(expected) || (mayBeCutOff && expected.starts_with(found));
}

// Whether this is a folder that holds a change, and nothing else.
bool IsChange(const fs::path& folder, bool mayBeCutOff)
{
    const auto isPart = [=](const fs::path& part)
    {
        return TypeOf(part) == fs::file_type::directory ? fs::is_empty(part)
                                                        : BeginsLike(part.filename(), part, mayBeCutOff);
    };
    return TypeOf(folder) == fs::file_type::directory && std::ranges::all_of(fs::directory_iterator(folder), isPart);
}

// Whether an interrupted write has left this file. An empty one says so only beside its record.
bool IsUnfinished(const fs::path& file)
{
    fs::path record = file;
    while (record.extension() == Files::UnfinishedEnding)
        record.replace_extension();
    return record != file && BeginsLike(record.filename(), file, true) &&
           (!fs::is_empty(file) || SaveFolder::IsRecord(record));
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

SaveFolder::SaveFolder(fs::path folder, bool syncs) : _folder(std::move(folder)), _syncs(syncs)
{
    Files::MakeFolder(_folder);
    Lock();
    try
    {
        ChoosePlaces();
        TryWriting();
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

bool SaveFolder::IsRecord(const fs::path& file)
{
    return BeginsLike(file.filename(), file, false);
}

// The system releases the lock when the process ends, even in a crash.
void SaveFolder::Lock()
{
    close(_handle); // of the folder that this one replaces, if any
    _handle = open(_folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (_handle < 0)
        ThrowSystemError("Can't open the folder \"" + _folder.string() + "\"", errno);
    _opened = "/proc/self/fd/" + std::to_string(_handle);
    for (const auto end = std::chrono::steady_clock::now() + patience; std::chrono::steady_clock::now() < end;
         std::this_thread::sleep_for(std::chrono::milliseconds(50)))
        if (flock(_handle, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) // some file systems have no locks
            return;
    close(std::exchange(_handle, -1));
    throw FileError("The game is running already, with the saves in \"" + _folder.string() + "\"");
}

// A disk that was pulled out comes back as another folder to the system.
bool SaveFolder::IsReplaced() const
{
    std::error_code ignored;
    return fs::exists(_folder, ignored) && !fs::equivalent(_folder, _opened, ignored);
}

// The player's own folders may have the names that are usual here.
void SaveFolder::ChoosePlaces()
{
    const auto choose = [this](const char* name, bool mayBeCutOff)
    {
        fs::path place = _opened / name;
        while (TypeOf(place) != fs::file_type::not_found && !IsChange(place, mayBeCutOff))
            place += Files::UnfinishedEnding;
        return place;
    };
    _begun = choose(begun, true);
    _whole = choose(whole, false);
}

// Rather than lose the player's progress, the game doesn't start. On a full disk it does, and says so.
void SaveFolder::TryWriting() const
{
    std::error_code error;
    fs::remove_all(_begun, error);
    if (!error)
        fs::create_directory(_begun, error);
    if (error && error != std::errc::no_space_on_device)
        throw FileError("Can't write in \"" + _folder.string() + "\": " + error.message());
    fs::remove(_begun, error);
}

void SaveFolder::ReadAll()
{
    for (const fs::path& file : Files::List(_folder))
        if (IsUnfinished(file))
            Files::Delete(file);
        else if (IsRecord(file))
            _files[file.filename()] = ReadWhole(file);
        else if (TypeOf(file) == fs::file_type::regular)
            _files[file.filename()] = std::nullopt;
}

const std::string* SaveFolder::Find(const std::string& name) const
{
    const auto found = _files.find(name);
    if (found == _files.end())
        return nullptr;
    if (!found->second)
        found->second = ReadWhole(_folder / name);
    return &*found->second;
}

std::vector<std::string> SaveFolder::Names() const
{
    std::vector<std::string> names;
    for (const auto& [name, content] : _files)
        if (content)
            names.push_back(name);
    return names;
}

void SaveFolder::Write(const std::string& name, std::string content)
{
    _files[name] = std::move(content);
    WriteNow(name, _files[name]);
}

void SaveFolder::Delete(const std::string& name)
{
    _files.erase(name);
    WriteNow(name, std::nullopt);
}

void SaveFolder::WriteNow(const std::string& name, const std::optional<std::string>& content)
{
    auto turn = Turn();
    if (IsReplaced())
    {
        turn.unlock();
        return Change({{name, content}});
    }
    try
    {
        if (content && !MakeRoom(name))
            throw FileError("Can't write \"" + (_folder / name).string() + "\": something else is there");
        if (content)
            Files::Write(_folder / name, *content);
        else if (IsRecord(_opened / name))
            Files::Delete(_opened / name);
        _current.erase(name);
        if (_isChanging || !_failure.empty())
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
    const bool isReplaced = IsReplaced();
    if (isReplaced) // it may lack the latest changes
        for (const auto& [name, content] : _files)
            if (content)
                _waiting.emplace(name, content);
    if (_waiting.empty())
        return;
    _worker = std::async(std::launch::async, &SaveFolder::Work, this, isReplaced);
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

void SaveFolder::Work(bool isReplaced)
{
    try
    {
        {
            const auto turn = Turn();
            if (isReplaced)
                Lock();
            ChoosePlaces();
        }
        FinishWhole(); // an error may have interrupted an earlier change half-way
        for (auto names = TakeWaiting(); !names.empty(); names = TakeWaiting())
            WriteWhole(names);
    }
    catch (const std::exception& error)
    {
        const auto turn = Turn();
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
    const fs::path place = _folder / _begun.filename();
    fs::create_directory(place); // fails if the save folder is away
    for (const std::string& name : names)
    {
        const auto turn = Turn();
        if (const auto file = _current.find(name); file == _current.end())
            continue;
        else if (file->second)
            Files::WriteNew(place / name, *file->second);
        else
            fs::create_directory(place / name);
    }
    if (_syncs && syncfs(_handle) != 0)
        ThrowSystemError("Can't save in \"" + _folder.string() + "\"", errno);
    {
        const auto turn = Turn();
        fs::rename(_begun, _whole);
    }
    FinishWhole();
}

void SaveFolder::FinishWhole()
{
    if (TypeOf(_whole) == fs::file_type::not_found)
        return;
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
    _current.clear();
}

void SaveFolder::PutInPlace(const std::string& name)
{
    const fs::path source = _whole / name, target = _opened / name;
    const fs::file_type type = TypeOf(source);
    if (type == fs::file_type::not_found)
        return; // a newer version was written directly
    std::error_code error;
    if (type != fs::file_type::directory && !MakeRoom(name))
        error = std::make_error_code(std::errc::file_exists);
    else if (type != fs::file_type::directory)
        fs::rename(source, target, error);
    else if (IsRecord(target))
        fs::remove(target, error);
    if (error == std::errc::file_exists || error == std::errc::operation_not_permitted) // these may come back each time
    {
        _problems.push_back(name + ": " + error.message());
        _leftOut.insert(_current.extract(name));
    }
    else if (error)
        throw FileError("Can't save \"" + (_folder / name).string() + "\": " + error.message());
    fs::remove(source);
}

// Whether a record can be written to its place. A file that is there and is none is set aside first.
bool SaveFolder::MakeRoom(const std::string& name)
{
    const fs::path place = _opened / name;
    const fs::file_type type = TypeOf(place);
    if (type == fs::file_type::not_found || IsRecord(place))
        return true;
    if (type != fs::file_type::regular)
        return false;
    std::error_code error;
    fs::rename(place, PlaceAside(name, nullptr), error);
    return !error;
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
    const std::string& content = *Find(name);
    const fs::path place = PlaceAside(name, &content);
    if (!Files::Exists(place))
        Files::Write(place, content);
    return place;
}

fs::path SaveFolder::KeepCopies(const std::string& name)
{
    const fs::path folder = PlaceAside(name, nullptr);
    try
    {
        Files::MakeFolder(folder);
        for (const std::string& record : Names())
            Files::WriteNew(folder / record, *Find(record));
    }
    catch (const FileError&)
    {
        std::error_code ignored;
        fs::remove_all(folder, ignored); // a disk may be full
        throw;
    }
    return folder;
}

// A place that is free, or that already holds this content.
fs::path SaveFolder::PlaceAside(const std::string& name, const std::string* content) const
{
    const fs::path folder = _folder / "damaged";
    std::error_code ignored; // nothing can be put there then, which says more
    fs::create_directory(folder, ignored);
    fs::path place = folder / name;
    const auto isSame = [&]
    { return content && Files::Exists(place) && Files::Read(place, content->size() + 1) == *content; };
    for (int i = 2; TypeOf(place) != fs::file_type::not_found && !isSame(); ++i)
        place = folder / (name + "." + std::to_string(i));
    return place;
}
