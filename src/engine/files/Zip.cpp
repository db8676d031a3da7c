/*
 * Builds a zip archive with libzip, turning its failures into a FileError that names the archive
 * and the reason.
 */
#include "engine/files/Zip.h"

#include "engine/files/Files.h"

#include <zip.h>

namespace
{
[[noreturn]] void GiveUp(const std::filesystem::path& archive, const std::string& reason)
{
    throw FileError("Can't pack \"" + archive.string() + "\": " + reason);
}
} // namespace

void WriteZip(const std::filesystem::path& archive, std::span<const std::filesystem::path> files)
{
    int code = 0;
    // Until the release at the end, leaving by an exception discards the pending archive, so an
    // older one stays untouched.
    std::unique_ptr<zip_t, void (*)(zip_t*)> zip(
        zip_open(archive.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &code), zip_discard);
    if (!zip)
    {
        zip_error_t error;
        zip_error_init_with_code(&error, code);
        const std::string reason = zip_error_strerror(&error);
        zip_error_fini(&error);
        GiveUp(archive, reason);
    }
    for (const std::filesystem::path& file : files)
    {
        zip_source_t* const source = zip_source_file(zip.get(), file.c_str(), 0, -1);
        if (!source || zip_file_add(zip.get(), file.filename().c_str(), source, ZIP_FL_ENC_UTF_8) < 0)
        {
            // A source belongs to the archive only once zip_file_add succeeds; null is fine here.
            zip_source_free(source);
            GiveUp(archive, file.string() + ": " + zip_strerror(zip.get()));
        }
    }
    if (zip_close(zip.get()) != 0) // writes a new file, which then replaces the old archive
        GiveUp(archive, zip_strerror(zip.get()));
    // A successful zip_close has freed the handle, so zip_discard mustn't run on it.
    zip.release();
}
