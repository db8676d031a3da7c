/*
 * Writes labelled lines to the log, with values in brackets, and can report the exception being
 * handled.
 */
#include "core/Logger.h"

#include "engine/log/Log.h"

namespace
{
std::string Line(std::string_view prompt, std::string_view value)
{
    // A prompt "Load" with the value "ok" gives the label followed by "Load[ok]".
    std::string line(Logger::Label);
    return line.append(prompt).append("[").append(value).append("]");
}
} // namespace

void Logger::WriteInfo(std::string_view prompt, std::string_view value)
{
    Log::Info(Line(prompt, value));
}

void Logger::WriteError(std::string_view prompt, std::string_view value)
{
    Log::Error(Line(prompt, value));
}

void Logger::WriteLine(std::string_view text)
{
    Log::Info(std::string(Label).append(text));
}

void Logger::Exception(std::string_view prompt)
{
    try
    {
        // Rethrows the current exception to learn its type, so call this from a catch block; with
        // none active, it ends the program through std::terminate.
        throw;
    }
    catch (const std::exception& error)
    {
        WriteError(prompt, error.what());
    }
    catch (...)
    {
        WriteError(prompt, "unknown exception");
    }
}
