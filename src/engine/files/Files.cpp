/*
 * Moves small files between disk and memory as a whole. WriteAs does the writing for both Write,
 * which goes through a temporary file and a rename, and WriteNew, which writes in place. Failures
 * are passed to Fail, which throws FileError, while DeferredFiles::Write catches these errors and
 * keeps the content for another try.
 */
#include "engine/files/Files.h"

#include "engine/log/Log.h"
#include "engine/text/DateTime.h"

#include <cerrno>
#include <cstdio>
#include <cstring>
#include <unistd.h>

namespace fs = std::filesystem;

namespace
{
[[noreturn]] void Fail(const char* what, const fs::path& path, const std::string& reason)
{
    throw FileError(std::string("Can't ") + what + " \"" + path.string() + "\": " + reason);
}

// Takes the reason from errno, so it must be called before anything else can change that.
[[noreturn]] void Fail(const char* what, const fs::path& path)
{
    Fail(what, path, std::strerror(errno));
}

struct Closer
{
    void operator()(std::FILE* file) const { std::fclose(file); }
};
using File = std::unique_ptr<std::FILE, Closer>;

// Errors name the file that this one is to become.
void WriteAs(const fs::path& name, const fs::path& path, std::string_view content)
{
    File file(std::fopen(path.c_str(), "wb"));
    if (!file)
        Fail("write", name);
    const bool isWritten = std::fwrite(content.data(), 1, content.size(), file.get()) == content.size();
    // A full disk may show only when the last bytes are written.
    const int writeError = isWritten ? 0 : errno;
    // Closing by hand, not through Closer, tells whether the last bytes got out. This may change
    // errno, so the error of fwrite is saved before it.
    if (std::fclose(file.release()) == 0 && isWritten)
        return;
    const int error = writeError ? writeError : errno;
    std::remove(path.c_str());
    Fail("write", name, std::strerror(error));
}
} // namespace

bool Files::Exists(const fs::path& file)
{
    std::error_code error;
    return fs::is_regular_file(file, error);
}

std::string Files::Read(const fs::path& path, std::size_t mostBytes)
{
    const File file(std::fopen(path.c_str(), "rb"));
    if (!file)
        Fail("read", path);
    std::string content;
    char block[16384];
    // With a limit of 20000 this asks for 16384 bytes, then 3616, then none, which ends the loop.
    // The content never exceeds the limit, so the subtraction can't wrap. The end of the file and
    // an error both give 0 too; ferror tells them apart.
    while (const std::size_t size =
               std::fread(block, 1, std::min(sizeof block, mostBytes - content.size()), file.get()))
        content.append(block, size);
    if (std::ferror(file.get()))
        Fail("read", path);
    return content;
}

void Files::WriteNew(const fs::path& path, std::string_view content)
{
    WriteAs(path, path, content);
}

void Files::Write(const fs::path& path, std::string_view content)
{
    // A path that ends in a folder, such as one made from an empty name, would otherwise write beside that folder.
    std::error_code ignored;
    if (!path.has_filename() || fs::is_directory(path, ignored))
        Fail("write", path, "it names a folder");
    // The temporary file lies beside the target, as "a.json.new" for "a.json", because a rename
    // works only within one file system.
    fs::path temporary = path;
    temporary += UnfinishedEnding;
    WriteAs(path, temporary, content);
    if (std::rename(temporary.c_str(), path.c_str()) == 0)
        return;
    const int error = errno;
    std::remove(temporary.c_str());
    Fail("write", path, std::strerror(error));
}

void Files::Delete(const fs::path& path)
{
    std::error_code error;
    if (fs::is_directory(path, error))
        Fail("delete", path, "it is a folder");
    // This would also remove an empty folder, hence the check above. A missing file is no error to
    // it.
    fs::remove(path, error);
    if (error)
        Fail("delete", path, error.message());
}

void Files::MakeFolder(const fs::path& folder)
{
    std::error_code error;
    fs::create_directories(folder, error);
    if (error)
        Fail("make the folder", folder, error.message());
}

std::vector<fs::path> Files::List(const fs::path& folder)
{
    std::vector<fs::path> files;
    std::error_code error;
    for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error))
        if (!entry->is_directory(error))
            files.push_back(entry->path());
    if (error)
        Fail("list", folder, error.message());
    // The file system hands out entries in no fixed order.
    std::sort(files.begin(), files.end());
    return files;
}

fs::path Files::DateFolder(const fs::path& folder, DateTime day)
{
    fs::path result = folder / day.ToString("dd.MM.yy");
    MakeFolder(result);
    return result;
}

std::uint64_t Files::FreeBytes(const fs::path& folder)
{
    std::error_code error;
    const fs::space_info space = fs::space(folder, error);
    if (error)
        Fail("ask for the free space of", folder, error.message());
    // Not `free`, which may include space reserved for privileged users.
    return space.available;
}

TemporaryFolder::TemporaryFolder(const std::string& name)
{
    // The call overwrites the six X with characters that make the name unique, so it needs a text
    // it can change.
    std::string path = fs::temp_directory_path() / (name + " XXXXXX");
    if (!mkdtemp(path.data()))
        Fail("make the folder", path);
    _path = path;
}

TemporaryFolder::~TemporaryFolder()
{
    std::error_code ignored;
    std::filesystem::remove_all(_path, ignored);
}

bool DeferredFiles::Write()
{
    // An entry leaves the map only when its file is written. One failure doesn't keep the others
    // from being tried.
    std::erase_if(
        _waiting,
        [](const auto& entry)
        {
            try
            {
                Files::Write(entry.first, entry.second);
                return true;
            }
            catch (const FileError& error)
            {
                Log::Error(error.what());
                return false;
            }
        });
    return _waiting.empty();
}
