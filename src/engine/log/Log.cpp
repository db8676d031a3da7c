/*
 * Every log call ends in one writer, which hands the line to each live capture, then to the file
 * if one is open, and prints it to stderr only while no capture exists. The level set for the
 * console filters nothing else. The captures, the file and that level are globals without a lock,
 * so calls must not overlap between threads.
 */
#include "engine/log/Log.h"

#include <algorithm>
#include <cstdio>
#include <fstream>

namespace
{
std::vector<LogCapture*> captures;
std::ofstream file;
LogLevel consoleLevel = LogLevel::Info;

// Rethrows the exception in flight to learn its type. Outside a catch there is none, and a bare
// throw would end the program, so that case gives an empty text.
std::string WhatIsHandled()
{
    try
    {
        if (std::current_exception())
            throw;
    }
    catch (const std::exception& error)
    {
        return error.what();
    }
    catch (...)
    {
        return "unknown exception";
    }
    return {};
}
} // namespace

struct LogWriter
{
    static void Write(LogLevel level, std::string_view text)
    {
        // Indexed by the level's number, so the order must match LogLevel.
        static constexpr const char* names[] = {"", "warning: ", "error: ", "exception: "};
        const char* const name = names[static_cast<int>(level)];
        for (LogCapture* capture : captures)
            capture->_lines.push_back({level, std::string(text)});
        // std::endl flushes after each line, so that lines don't wait in the stream's buffer if
        // the program dies.
        if (file.is_open())
            file << name << text << std::endl;
        // The length is passed along because a string_view need not end in a zero.
        if (captures.empty() && level >= consoleLevel)
            std::fprintf(stderr, "%s%.*s\n", name, static_cast<int>(text.size()), text.data());
    }
};

void Log::Info(std::string_view text)
{
    LogWriter::Write(LogLevel::Info, text);
}

void Log::Warning(std::string_view text)
{
    LogWriter::Write(LogLevel::Warning, text);
}

void Log::Error(std::string_view text)
{
    LogWriter::Write(LogLevel::Error, text);
}

void Log::Exception(std::string_view text)
{
    LogWriter::Write(LogLevel::Exception, std::string(text) + WhatIsHandled());
}

void Log::Exception(std::string_view text, const std::exception& error)
{
    LogWriter::Write(LogLevel::Exception, std::string(text) + error.what());
}

void Log::SetFile(const std::string& path)
{
    file.close();
    if (!path.empty())
        file.open(path, std::ios::app);
}

void Log::SetConsoleLevel(LogLevel level)
{
    consoleLevel = level;
}

LogCapture::LogCapture()
{
    captures.push_back(this);
}

LogCapture::~LogCapture()
{
    std::erase(captures, this);
}

bool LogCapture::Contains(std::string_view text) const
{
    return std::any_of(_lines.begin(), _lines.end(), [&](const LogLine& line) { return line.text.find(text) != std::string::npos; });
}

int LogCapture::Count(LogLevel level) const
{
    return static_cast<int>(std::count_if(_lines.begin(), _lines.end(), [&](const LogLine& line) { return line.level == level; }));
}
