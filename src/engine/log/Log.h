#pragma once

#include <exception>
#include <string>
#include <string_view>
#include <vector>

enum class LogLevel
{
    Info,
    Warning,
    Error,
    Exception,
};

struct LogLine
{
    LogLevel level;
    std::string text;
};

// The program's log. Lines go to the console, to a file if one is set, and to every LogCapture.
namespace Log
{
void Info(std::string_view text);
void Warning(std::string_view text);
void Error(std::string_view text);
// Logs the text, then the exception being handled. Call it inside a catch.
void Exception(std::string_view text = {});
void Exception(std::string_view text, const std::exception& error);
// Also writes to this file from now on; an empty path stops that.
void SetFile(const std::string& path);
// Lines below this level don't reach the console.
void SetConsoleLevel(LogLevel level);
} // namespace Log

// Collects the log's lines while it exists, and keeps them off the console: for tests, and for views that show the log.
class LogCapture
{
public:
    LogCapture();
    ~LogCapture();
    LogCapture(const LogCapture&) = delete;
    LogCapture& operator=(const LogCapture&) = delete;

    const std::vector<LogLine>& Lines() const { return _lines; }
    bool Contains(std::string_view text) const;
    int Count(LogLevel level) const;
    void Clear() { _lines.clear(); }

private:
    friend struct LogWriter;
    std::vector<LogLine> _lines;
};
