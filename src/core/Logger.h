#pragma once

#include "engine/object/Enumeration.h"
#include "engine/text/Format.h"

// Logs a value and returns it, so that a call can enclose any expression: `return Logger::Log(damage, "Damage ")`
// writes "[iLoggeri]Damage [2.5]".
class Logger
{
public:
    static constexpr std::string_view Label = "[iLoggeri]";

    template <class T>
    static T Log(T value, std::string_view prompt = {})
    {
        WriteInfo(prompt, TextOf(value));
        return value;
    }
    // Logs what the accessor returns for the value.
    template <class T, class Accessor>
    static T Log(T value, Accessor&& accessor, std::string_view prompt)
    {
        WriteInfo(prompt, TextOf(accessor(value)));
        return value;
    }
    template <class T>
    static T Error(T value, std::string_view prompt = {})
    {
        WriteError(prompt, TextOf(value));
        return value;
    }
    // Logs the exception that is being handled.
    static void Exception(std::string_view prompt);

    template <class... Args>
    static void LogFormat(std::string_view format, const Args&... args)
    {
        WriteLine(Text::Format(format, args...));
    }

private:
    template <class T>
    static std::string TextOf(const T& value)
    {
        if constexpr (NamedEnum<T>)
            return std::string(NameOf(value));
        else
            return Text::ToString(value);
    }
    static void WriteInfo(std::string_view prompt, std::string_view value);
    static void WriteError(std::string_view prompt, std::string_view value);
    static void WriteLine(std::string_view text);
};
