#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

struct DateTime;

struct FileError : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

// Small files, read and written as a whole. Failures throw FileError, whose text names the file and the reason.
namespace Files
{
bool Exists(const std::filesystem::path& file);
std::string Read(const std::filesystem::path& file, std::size_t mostBytes = std::string::npos);
// The ending of a file that is still being written. If such a file stays behind, it is of no use.
inline constexpr std::string_view UnfinishedEnding = ".new";
// Replaces the whole file, or leaves the old one as it was if anything fails. The folder must be there.
void Write(const std::filesystem::path& file, std::string_view content);
// Writes directly, for files that may be lost if the process is killed meanwhile.
void WriteNew(const std::filesystem::path& file, std::string_view content);
// Does nothing if the file doesn't exist.
void Delete(const std::filesystem::path& file);
void MakeFolder(const std::filesystem::path& folder); // including missing parent folders
// The files of a folder by name, without its sub-folders.
std::vector<std::filesystem::path> List(const std::filesystem::path& folder);
// The sub-folder of this day, "20.12.26", made if it is missing.
std::filesystem::path DateFolder(const std::filesystem::path& folder, DateTime day);
// How much the game may still write to the disk that holds this folder.
std::uint64_t FreeBytes(const std::filesystem::path& folder);
} // namespace Files

// An empty folder for a program that leaves no files behind. It must exist longer than anything that writes there.
class TemporaryFolder
{
public:
    explicit TemporaryFolder(const std::string& name); // how its own name begins
    ~TemporaryFolder();
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;
    const std::filesystem::path& Path() const { return _path; }

private:
    std::filesystem::path _path;
};

// Files to be written at a better moment. Only the newest content of each file is kept.
class DeferredFiles
{
public:
    void Add(const std::filesystem::path& file, std::string content) { _waiting[file] = std::move(content); }
    std::size_t Count() const { return _waiting.size(); }
    // Writes all files. Those that fail are logged and wait for the next call; true if none failed.
    bool Write();

private:
    std::map<std::filesystem::path, std::string> _waiting;
};
