/*
 * Packs files with WriteZip and reads them back with libzip itself, so the writer is not checked
 * by its own code. The same archive is written twice, then two writes are made to fail, and the
 * old content must still be there.
 */
#include "engine/files/Files.h"
#include "engine/files/Zip.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <zip.h>

namespace fs = std::filesystem;

namespace
{
// Gives an empty string if the archive or the entry cannot be opened, and at most 1000 bytes. The
// flag ZIP_CHECKCONS also makes libzip reject an archive whose directories disagree.
std::string Unpack(const fs::path& archive, const char* name)
{
    zip_t* const zip = zip_open(archive.c_str(), ZIP_RDONLY | ZIP_CHECKCONS, nullptr);
    std::string content(1000, 0);
    zip_file_t* const file = zip ? zip_fopen(zip, name, 0) : nullptr;
    content.resize(file ? static_cast<std::size_t>(zip_fread(file, content.data(), content.size())) : 0);
    if (file)
        zip_fclose(file);
    zip_discard(zip);
    return content;
}
} // namespace

TEST(ZipTest, FilesLieAtTheTopAndAFailureKeepsTheOldArchive)
{
    const fs::path folder = fs::path(testing::TempDir()) / ("zip " + std::to_string(getpid()));
    fs::create_directories(folder / "SaveArchive");
    const fs::path record = folder / "SaveArchive" / "3141e40c", empty = folder / "SaveArchive" / "пусто";
    const fs::path archive = folder / "saves.zip";
    Files::Write(record, R"({"_uuid":"3141e40c"})");
    Files::Write(empty, "");

    for (int i = 0; i < 2; ++i) // the second replaces the first
        WriteZip(archive, std::vector{record, empty});
    EXPECT_EQ(Unpack(archive, "3141e40c"), R"({"_uuid":"3141e40c"})");

    // The first file is fine and the second is missing, so the failure comes with work already
    // begun.
    EXPECT_THROW(WriteZip(archive, std::vector{empty, folder / "gone"}), FileError);
    EXPECT_THROW(WriteZip(folder / "gone" / "a.zip", std::vector{record}), FileError);
    EXPECT_EQ(Unpack(archive, "3141e40c"), R"({"_uuid":"3141e40c"})");
    // One entry is expected, so the failed calls may leave no additional file beside the archive.
    EXPECT_EQ(Files::List(folder).size(), 1u);
    fs::remove_all(folder);
}
