/*
 * Sends each logged line to the common log and also gathers it in memory, until WriteToFile puts
 * the gathered lines into a file named by the header and the time. Append builds the line once for
 * both places.
 */
#include "ui/logging/LogWriter.h"

#include "engine/Application.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/log/Log.h"
#include "engine/text/DateTime.h"

namespace Infrastructure::SmartLogger
{
LogWriter::LogWriter(std::string_view header) : _header("[" + std::string(header) + "] ") {}

LogWriter& LogWriter::Global()
{
    static LogWriter writer;
    return writer;
}

std::string LogWriter::Append(const char* kind, std::string_view text)
{
    std::string line = kind + _header + std::string(text);
    _builder += line + "\n";
    return line;
}
void LogWriter::Log(std::string_view text)
{
    ::Log::Info(Append("[Log] ", text));
}
void LogWriter::Warning(std::string_view text)
{
    ::Log::Warning(Append("[Warning] ", text));
}
void LogWriter::Error(std::string_view text)
{
    ::Log::Error(Append("[Error] ", text));
}

std::filesystem::path LogWriter::GetPathToLogsDirectory()
{
    return Files::DateFolder(Application::Current().Settings().saveFolder / "Logs", Device::Current().LocalNow());
}

void LogWriter::WriteToFile()
{
    if (_builder.empty())
        return;
    std::string name = "[Logs] " + _header;
    // Bytes of letters beyond ASCII are negative where char is signed; the check for above zero
    // keeps them from being taken for control characters.
    for (char& letter : name) // the header may contain any character, but must not name a folder
        if (std::string_view("/\\:*?\"<>|").find(letter) != std::string_view::npos || (letter > 0 && letter < ' '))
            letter = '_';
    name += Device::Current().LocalNow().ToString("HH'ч'mm'м'") + ".txt";
    // The name is UTF-8, and the u8string makes the path read it so on every platform.
    _pathToFile = GetPathToLogsDirectory() / std::filesystem::path(std::u8string(name.begin(), name.end()));
    Files::Write(_pathToFile, _builder);
    _builder.clear();
}
} // namespace Infrastructure::SmartLogger
