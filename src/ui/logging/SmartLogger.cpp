/*
 * Filters error messages by priority or by subsystem, or adds a sound to them, before they reach
 * the log. PriorityLogger and BeepLogger pass their messages on to Logger, which drops empty ones,
 * while SubsystemLogger colours the text and writes to the log itself. The loggers are shared
 * objects behind Logger's static methods. Init sets the level and the mask that the filters
 * compare with; until then the priority filter lets nothing pass.
 */
#include "ui/logging/SmartLogger.h"

#include "core/EditorGameSettings.h"
#include "core/ids/AudioID.h"
#include "engine/scene/GameObject.h"
#include "ui/audio/AudioSystem.h"

namespace Infrastructure::SmartLogger
{
std::string LogColor::SetColor(std::string_view color, std::string_view message)
{
    return "<color=" + std::string(color) + ">" + std::string(message) + "</color>";
}

std::string LogColor::InsertColor(std::string_view message, Subsystem subsystem)
{
    switch (subsystem)
    {
    case Subsystem::None:
    case Subsystem::All:
        return std::string(message);
    case Subsystem::Player:
        return SetColor(AQUA, message);
    case Subsystem::Enemy:
        return SetColor(CYAN, message);
    case Subsystem::Quest:
        return SetColor(BLUE, message);
    case Subsystem::Controller:
        return SetColor(BROWN, message);
    case Subsystem::Model:
        return SetColor(GREEN, message);
    case Subsystem::View:
        return SetColor(LIGHTBLUE, message);
    case Subsystem::UI:
        return SetColor(LIME, message);
    case Subsystem::Store:
        return SetColor(MAGENTA, message);
    case Subsystem::Subscription:
        return SetColor(MAROON, message);
    case Subsystem::Ads:
        return SetColor(NAVY, message);
    }
    // A combination such as Player | Quest is 5 and matches no case, so it gets here, while All
    // has a case of its own.
    return {};
}

bool PriorityLogic::SkipLog(Priority priority) const
{
    switch (level)
    {
    case Priority::None:
        return true;
    case Priority::Lowest:
    case Priority::Low:
    case Priority::Middle:
    case Priority::High:
    case Priority::Highest:
        // A plain level passes only its own priority: with Middle (5), even Highest (9) is
        // skipped.
        return priority != level;
    case Priority::LowAndHigher:
    case Priority::MiddleAndHigher:
    case Priority::HighAndHigher:
        return priority < level;
    case Priority::All:
        break;
    }
    return false;
}

void PriorityLogger::LogError(std::string_view message, Priority priority) const
{
    if (!_logic.SkipLog(priority))
        Logger::LogError(message);
}
void PriorityLogger::LogError(const std::exception& exception, Priority priority) const
{
    // The check is left to the overload for text, which also writes the message.
    LogError(exception.what(), priority);
}
void PriorityLogger::LogError(std::string_view message, const GameObject& context, Priority priority) const
{
    if (!_logic.SkipLog(priority))
        Logger::LogError(message, context);
}
void PriorityLogger::LogException(const std::exception& exception, Priority priority) const
{
    if (!_logic.SkipLog(priority))
        Logger::LogException(exception);
}

std::string SubsystemLogger::SetColor(std::string_view message, Subsystem subsystem) const
{
    // A subsystem passes if the mask holds all its bits: with the mask Player | Quest (5), Quest
    // (4) leaves no bit outside and passes, but Enemy (2) does and comes back as an empty text.
    return _logic.SkipLog(subsystem) ? std::string() : LogColor::InsertColor(message, subsystem);
}
void SubsystemLogger::LogError(std::string_view message, Subsystem subsystem) const
{
    if (!message.empty() && !_logic.SkipLog(subsystem))
        Log::Error(SetColor(message, subsystem));
}

void SoundEmitter::Beep()
{
    Game::AudioSystem::Instance()->PlayOnce(AudioID::Explosion);
}
void BeepLogger::LogError(std::string_view message) const
{
    // The sound comes first and doesn't depend on the text, so an empty message beeps although
    // Logger writes nothing for it.
    _beep->Beep();
    Logger::LogError(message);
}
void BeepLogger::LogError(std::string_view message, const GameObject& context) const
{
    _beep->Beep();
    Logger::LogError(message, context);
}
void BeepLogger::LogError(const std::exception& exception) const
{
    // Doesn't beep here, as the overload for text does; otherwise one exception would sound twice.
    LogError(exception.what());
}
void BeepLogger::LogException(const std::exception& exception) const
{
    _beep->Beep();
    Logger::LogException(exception);
}

void Logger::Init(Priority priority, Subsystem subsystem)
{
    ByPriority().SetPriority(priority);
    BySubsystem().SetSubsystem(subsystem);
}
void Logger::Log(std::string_view message)
{
    if (!message.empty())
        ::Log::Info(message);
}
void Logger::LogWarning(std::string_view message)
{
    if (!message.empty())
        ::Log::Warning(message);
}
void Logger::LogError(std::string_view message)
{
    if (!message.empty())
        ::Log::Error(message);
}
void Logger::LogError(std::string_view message, const GameObject& context)
{
    if (!message.empty())
        ::Log::Error(std::string(message) + " (" + context.Name() + ")");
}

PriorityLogger& Logger::ByPriority()
{
    // Created at the first call and then kept, so a level set by Init holds for every later
    // caller.
    static PriorityLogger logger;
    return logger;
}
SubsystemLogger& Logger::BySubsystem()
{
    static SubsystemLogger logger;
    return logger;
}
CombineLogger& Logger::Combined()
{
    static CombineLogger logger;
    return logger;
}
BeepLogger& Logger::WithBeep()
{
    static BeepLogger logger(std::make_unique<SoundEmitter>());
    return logger;
}

void FluentLogger::ValidationError(std::string_view text, bool suppressInDebugBuild)
{
    // Both conditions are needed to soften the error to a warning; the settings aren't asked at
    // all when suppressInDebugBuild is false.
    if (suppressInDebugBuild && EditorGameSettings::Instance()->DebugControllersSettings())
        Logger::LogWarning(text);
    else
        Logger::LogError(text);
}
void FluentLogger::DataBaseValidationError(std::string_view text)
{
    ValidationError(text, false);
}
void FluentLogger::AssetValidationError(std::string_view text)
{
    ValidationError(text, true);
}
} // namespace Infrastructure::SmartLogger
