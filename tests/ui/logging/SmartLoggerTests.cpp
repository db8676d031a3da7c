/*
 * Checks which messages two loggers let through and how a log writer stores its lines. The logger
 * tests capture the log and compare what arrived with a short pattern. The writer test sets the
 * clock and a temporary save folder, writes, and reads the file back.
 */
#include "engine/Application.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/text/DateTime.h"
#include "ui/logging/LogWriter.h"
#include "ui/logging/SmartLogger.h"

#include <gtest/gtest.h>
#include <unistd.h>

using namespace Infrastructure::SmartLogger;

TEST(SmartLogger, LetsMessagesPassByPriority)
{
    const Priority messages[] = {Priority::Lowest, Priority::Low, Priority::Middle, Priority::High, Priority::Highest};
    // The place of each sign matches the place of the message above. LowAndHigher gives "--xxx",
    // so the priority it names stays out itself and the next one is the first to pass.
    const struct
    {
        Priority level;
        const char* passed; // according to the list above
    } cases[] = {
        {Priority::None, "-----"},          {Priority::Low, "-x---"},
        {Priority::LowAndHigher, "--xxx"},  {Priority::MiddleAndHigher, "---xx"},
        {Priority::HighAndHigher, "----x"}, {Priority::All, "xxxxx"},
    };
    for (const auto& [level, passed] : cases)
    {
        PriorityLogger logger;
        logger.SetPriority(level);
        std::string result;
        for (const Priority priority : messages)
        {
            // A new capture for each message, so that an earlier one can't be mistaken for it.
            const LogCapture log;
            logger.LogError("Something", priority);
            result += log.Contains("Something") ? 'x' : '-';
        }
        EXPECT_EQ(result, passed) << static_cast<int>(level);
    }
}

TEST(SmartLogger, LetsPassTheWantedPartsOfTheGameInTheirColours)
{
    SubsystemLogger logger;
    const LogCapture log;
    // With nothing chosen yet, only a message of no subsystem passes, and it gets no colour.
    logger.LogError("a", Subsystem::Player);
    logger.LogError("b", Subsystem::None);
    logger.SetSubsystem(Subsystem::Player | Subsystem::Enemy);
    // Player is wanted but Quest isn't, and sharing one part isn't enough to pass.
    logger.LogError("c", Subsystem::Player | Subsystem::Quest);
    logger.LogError("d", Subsystem::Enemy);
    std::string lines;
    for (const LogLine& line : log.Lines())
        lines += line.text + "|";
    EXPECT_EQ(lines, "b|<color=cyan>d</color>|");
}

TEST(LogWriter, WritesItsLinesIntoTheFolderOfTheDayWhateverItIsCalled)
{
    const auto folder = std::filesystem::path(testing::TempDir()) / ("logs " + std::to_string(getpid()));
    {
        Application application({.saveFolder = folder, .isStepped = true});
        Device::Current().SetUtcNow(*DateTime::From(2026, 12, 20, 14, 5));
        // Folder and file are named by local time, so the expected names are made from it too and
        // fit any time zone.
        const std::string today = Device::Current().LocalNow().ToString("dd.MM.yy");
        // The letters in single quotes are put into the name as they are.
        const std::string minute = Device::Current().LocalNow().ToString("HH'ч'mm'м'");
        const LogCapture log;
        // The slashes and the colon become underscores in the file's name, but the lines inside
        // keep the name as given.
        LogWriter writer("../Quests: 1/2");
        writer.Log("begun");
        writer.Error("lost");
        writer.WriteToFile();
        EXPECT_EQ(writer.PathToFile(), folder / "Logs" / today / ("[Logs] [.._Quests_ 1_2] " + minute + ".txt"));
        EXPECT_EQ(Files::Read(writer.PathToFile()), "[Log] [../Quests: 1/2] begun\n[Error] [../Quests: 1/2] lost\n");
        EXPECT_TRUE(log.Contains("[Error] [../Quests: 1/2] lost"));
        // With the file gone, a second write that still held the old lines would bring it back.
        Files::Delete(writer.PathToFile());
        writer.WriteToFile(); // there is nothing new to write
        EXPECT_FALSE(Files::Exists(writer.PathToFile()));
    }
    std::filesystem::remove_all(folder);
}
