#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace Infrastructure::SmartLogger
{
// Collects lines for a file of their own, beside the log: "[Logs] 14ч05м.txt" in a folder for each day. There is one
// for everybody, Global(), and anybody can have one under a name.
//     LogWriter writer("Quests");
//     writer.Warning("no stage"); // "[Warning] [Quests] no stage"
//     writer.WriteToFile();
class LogWriter
{
public:
    explicit LogWriter(std::string_view header);
    static LogWriter& Global();

    void Log(std::string_view text);
    void Warning(std::string_view text);
    void Error(std::string_view text);
    void WriteToBuilder(std::string_view text) { _builder += text; } // not into the log
    // Nothing if there are no lines. They are kept if it fails, which throws FileError.
    void WriteToFile();
    const std::filesystem::path& PathToFile() const { return _pathToFile; } // the last one written

    static std::filesystem::path GetPathToLogsDirectory(); // that of today; it is made if it is missing

private:
    LogWriter() = default;
    std::string Append(const char* kind, std::string_view text);

    std::string _header; // "[Quests] "
    std::string _builder;
    std::filesystem::path _pathToFile;
};
} // namespace Infrastructure::SmartLogger
