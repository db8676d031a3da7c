/*
 * Checks what the program learns from its device: language, clock, free space and a storage for
 * secrets. The fixture holds the application in an optional, so a test can end it and start
 * another one on the same save folder, as a restart of the program would.
 */
#include "engine/device/Device.h"
#include "engine/device/SecureStorage.h"
#include "engine/files/Files.h"

#include <gmock/gmock.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace
{
class DeviceTest : public testing::Test
{
protected:
    // Runs before the members are destroyed, so the application still exists while its folder is
    // removed.
    ~DeviceTest() override { fs::remove_all(folder); }

    // Must stand before the application, whose initializer uses it.
    const fs::path folder = fs::path(testing::TempDir()) / ("device " + std::to_string(getpid()));
    std::optional<Application> application{std::in_place, ApplicationSettings{.saveFolder = folder, .isStepped = true}};
};
} // namespace

TEST_F(DeviceTest, KnowsTheLanguageOfItsComputer)
{
    application.reset();
    const char* const usual = std::getenv("LC_ALL");
    // Copied, because the pointer from getenv may no longer be valid after setenv.
    const std::string before = usual ? usual : "";
    for (const auto& [variable, language] : {
             std::pair("el_GR.UTF-8", "Greek"),
             std::pair("ro_RO.UTF-8", "Romanian"),
             std::pair("pt_BR", "Portuguese"),
             std::pair("C", "English"),
         })
    {
        // Set before the application is made, since that is when the language is determined.
        setenv("LC_ALL", variable, 1);
        const Application real({.saveFolder = folder});
        EXPECT_EQ(Device::Current().systemLanguage, language);
    }
    usual ? setenv("LC_ALL", before.c_str(), 1) : unsetenv("LC_ALL");
}

TEST_F(DeviceTest, TheClockGoesOnWithTheFramesFromWhereItWasSet)
{
    Device& device = Device::Current();
    const DateTime evening = *DateTime::From(2024, 12, 31, 22, 30);
    device.SetUtcNow(evening);
    device.utcOffset = TimeSpan::FromSeconds(2 * 3600);
    // The clock must go on even while game time stands still.
    Time::SetTimeScale(0);
    application->Run(10, 0.5);
    EXPECT_EQ(device.UtcNow() - evening, TimeSpan::FromSeconds(10));
    // 22:30 plus the offset of 2 hours is 00:30 on the next day, here also in the next year, and
    // the frames add 10 seconds.
    EXPECT_EQ(device.LocalNow().ToString("dd.MM.yy HH:mm:ss"), "01.01.25 00:30:10");
}

TEST_F(DeviceTest, FreeSpaceIsAskedOfTheDiskAlsoBeforeTheFolderIsMade)
{
    Device& device = Device::Current();
    device.freeMegabytes = 12;
    EXPECT_EQ(device.FreeStorageMegabytes(), 12);
    // Without a value set by hand the disk itself is asked.
    device.freeMegabytes.reset();
    EXPECT_FALSE(fs::exists(folder));
    // Other programs use the disk at the same time, so only its size is certain.
    EXPECT_GT(device.FreeStorageMegabytes(), 0);
    EXPECT_LE(device.FreeStorageMegabytes(), fs::space(testing::TempDir()).capacity / (1024 * 1024));
}

TEST_F(DeviceTest, SecretsOutliveTheProgramApartFromTheSaves)
{
    SecureStorage::Current().Set("password", "päss wörd");
    // The secrets lie in a subfolder, which the list of files leaves out.
    EXPECT_TRUE(Files::List(folder).empty());
    EXPECT_EQ(fs::status(folder / "Secure").permissions(), fs::perms::owner_all);

    // The first application has to be gone before the second begins, and the value must then come
    // from the disk.
    application.reset();
    application.emplace(ApplicationSettings{.saveFolder = folder, .isStepped = true});
    SecureStorage& storage = SecureStorage::Current();
    EXPECT_EQ(storage.Get("password"), "päss wörd");
    // A key must not lead out of the storage's folder.
    EXPECT_THROW(storage.Get("../password"), std::invalid_argument);
    storage.Set("password", "");
    EXPECT_EQ(storage.Get("password"), "");
}
