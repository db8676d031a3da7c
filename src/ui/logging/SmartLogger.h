#pragma once

#include "engine/log/Log.h"
#include "engine/text/Format.h"

class GameObject;

// A log that can be limited to parts of the game or to important messages. Players' builds write only errors.
namespace Infrastructure::SmartLogger
{
// Flags that can be combined.
enum class Subsystem
{
    None = 0,
    Player = 1,
    Enemy = 2,
    Quest = 4,
    Controller = 8,
    Model = 16,
    View = 32,
    UI = 64,
    Store = 128,
    Subscription = 256,
    Ads = 512,
    All = -1,
};
constexpr Subsystem operator|(Subsystem a, Subsystem b)
{
    return static_cast<Subsystem>(static_cast<int>(a) | static_cast<int>(b));
}

// Messages are Lowest, Low, Middle, High or Highest. The other values are levels that let several of them pass.
enum class Priority
{
    None = 0,
    Lowest = 1,
    Low = 3,
    LowAndHigher = 4,
    Middle = 5,
    MiddleAndHigher = 6,
    High = 7,
    HighAndHigher = 8,
    Highest = 9,
    All = 10,
};

namespace LogColor
{
inline constexpr const char* AQUA = "aqua";
inline constexpr const char* BLUE = "blue";
inline constexpr const char* BROWN = "brown";
inline constexpr const char* CYAN = "cyan";
inline constexpr const char* GREEN = "green";
inline constexpr const char* LIGHTBLUE = "lightblue";
inline constexpr const char* LIME = "lime";
inline constexpr const char* MAGENTA = "magenta";
inline constexpr const char* MAROON = "maroon";
inline constexpr const char* NAVY = "navy";
inline constexpr const char* OLIVE = "olive";
inline constexpr const char* ORANGE = "orange";
inline constexpr const char* PURPLE = "purple";
inline constexpr const char* SILVER = "silver";
inline constexpr const char* RED = "red";
inline constexpr const char* TEAL = "teal";
inline constexpr const char* YELLOW = "yellow";

std::string SetColor(std::string_view color, std::string_view message);
// Uses the colour of the subsystem; returns an empty text for several subsystems at once.
std::string InsertColor(std::string_view message, Subsystem subsystem);
} // namespace LogColor

class PriorityLogic
{
public:
    Priority level = Priority::None;
    bool SkipLog(Priority priority) const;
};

class SubsystemLogic
{
public:
    Subsystem mask = Subsystem::None;
    bool SkipLog(Subsystem subsystem) const { return (static_cast<int>(subsystem) & ~static_cast<int>(mask)) != 0; }
};

// Lets errors pass by their priority.
class PriorityLogger
{
public:
    void SetPriority(Priority level) { _logic.level = level; }
    void Log(std::string_view, Priority) const {} // only errors are written
    void LogWarning(std::string_view, Priority) const {}
    void LogError(std::string_view message, const GameObject& context, Priority priority) const;
    void LogError(std::string_view message, Priority priority) const;
    void LogError(const std::exception& exception, Priority priority) const;
    void LogException(const std::exception& exception, Priority priority) const;

private:
    PriorityLogic _logic;
};

// Lets errors pass by their subsystem, each in its colour.
class SubsystemLogger
{
public:
    void SetSubsystem(Subsystem mask) { _logic.mask = mask; }
    std::string SetColor(std::string_view message, Subsystem subsystem) const; // empty if the subsystem doesn't pass
    void Log(std::string_view, Subsystem) const {}                             // only errors are written
    void LogWarning(std::string_view, Subsystem) const {}
    void LogError(std::string_view message, const GameObject&, Subsystem subsystem) const
    {
        LogError(message, subsystem);
    }
    void LogError(std::string_view message, Subsystem subsystem) const;
    void LogError(const std::exception& exception, Subsystem subsystem) const { LogError(exception.what(), subsystem); }
    void LogException(const std::exception& exception, Subsystem subsystem) const
    {
        LogError(exception.what(), subsystem);
    }

private:
    SubsystemLogic _logic;
};

// For both criteria together. It is silent in every build.
class CombineLogger
{
public:
    static bool SkipLog(std::string_view colorMessage) { return colorMessage.empty(); }
    void Log(std::string_view, Subsystem, Priority) const {}
    void LogWarning(std::string_view, Subsystem, Priority) const {}
    void LogError(std::string_view, Subsystem, Priority) const {}
    void LogError(std::string_view, const GameObject&, Subsystem, Priority) const {}
    void LogError(const std::exception&, Subsystem, Priority) const {}
    void LogException(const std::exception&, Subsystem, Priority) const {}
};

class IBeep
{
public:
    virtual ~IBeep() = default;
    virtual void Beep() = 0;
};
class SoundEmitter : public IBeep
{
public:
    void Beep() override;
};
class EditorSoundEmitter : public IBeep
{
public:
    void Beep() override {} // the editor has no audio
};

// For people who watch the game and not the log: each message makes a sound.
class BeepLogger
{
public:
    explicit BeepLogger(std::unique_ptr<IBeep> beep) : _beep(std::move(beep)) {}
    void Log(std::string_view) const { _beep->Beep(); }
    void LogWarning(std::string_view) const { _beep->Beep(); }
    void LogError(std::string_view message) const;
    void LogError(std::string_view message, const GameObject& context) const;
    void LogError(const std::exception& exception) const;
    void LogException(const std::exception& exception) const;

private:
    std::unique_ptr<IBeep> _beep;
};

class Logger
{
public:
    static void Init(Priority priority, Subsystem subsystem);

    // Empty messages write nothing.
    static void Log(std::string_view message);
    static void LogWarning(std::string_view message);
    static void LogError(std::string_view message);
    static void LogError(std::string_view message, const GameObject& context); // also logs the object's name
    static void LogError(const std::exception& exception) { LogError(exception.what()); }
    static void LogException(const std::exception& exception) { ::Log::Exception({}, exception); }

    static PriorityLogger& ByPriority();
    static SubsystemLogger& BySubsystem();
    static CombineLogger& Combined();
    static BeepLogger& WithBeep();
};

// Returns the logged value, so that a call can enclose any expression.
namespace FluentLogger
{
inline constexpr const char* LABEL = "[iLoggeri]";
inline constexpr const char* SPACE = " ";
inline constexpr const char* WORD_BEFORE_FILE_PATH = "in";

// These log nothing.
template <class T>
T Log(T value, std::string_view = {})
{
    return value;
}
template <class T, class Accessor>
T Log(T value, Accessor&&, std::string_view)
{
    return value;
}
template <class T>
T Warning(T value, std::string_view = {})
{
    return value;
}
template <class... Args>
void LogFormat(std::string_view format, const Args&... args)
{
    Logger::Log(Text::Format(format, args...));
}
inline std::string AddHyperLinks(std::string message)
{
    return message; // consoles have no links
}

template <class T>
T Error(T value, std::string_view prompt = {})
{
    Logger::LogError(LABEL + std::string(prompt) + "[" + Text::ToString(value) + "]");
    return value;
}
// Reports an error in the data. It may be only a warning for developers who play with the debug controllers.
void ValidationError(std::string_view text, bool suppressInDebugBuild);
void DataBaseValidationError(std::string_view text);
void AssetValidationError(std::string_view text);
} // namespace FluentLogger
} // namespace Infrastructure::SmartLogger
