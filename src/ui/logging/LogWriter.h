#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace Infrastructure::SmartLogger
{
// Collects lines for a separate file beside the log: "[Logs] 14ч05м.txt" in a folder for each day. Global() is shared
// by all code, and any code can create its own writer with a name.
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
    void WriteToBuilder(std::string_view text) { _builder += text; } // doesn't write into the log
    // Does nothing if there are no lines. If it fails, it throws FileError and keeps the lines.
    void WriteToFile();
    const std::filesystem::path& PathToFile() const { return _pathToFile; } // the last one written

    static std::filesystem::path GetPathToLogsDirectory(); // today's folder, which is created if necessary

private:
    LogWriter() = default;
    std::string Append(const char* kind, std::string_view text);

    std::string _header; // "[Quests] "
    std::string _builder;
    std::filesystem::path _pathToFile;
};
} // namespace Infrastructure::SmartLogger
