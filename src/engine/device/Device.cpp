/*
 * Tells the game about its machine, or gives fixed answers when the application is stepped. Time
 * is a base clock from ClockTicks plus _clockShift, so SetUtcNow moves the clock without stopping
 * it, and local time adds the zone's offset to that. A stepped run starts at a set date with a set
 * offset and disk space, keeps English and never opens links. The clipboard uses SDL while its
 * video part runs, and otherwise a string kept here.
 */
#include "engine/device/Device.h"

#include "engine/files/Files.h"
#include "engine/log/Log.h"

#include <ctime>
#include <SDL.h>

namespace
{
constexpr int steppedFreeMegabytes = 10'000;

std::string LanguageOfEnvironment()
{
    static constexpr std::pair<std::string_view, const char*> names[] = {
        {"ar", "Arabic"},  {"cs", "Czech"},     {"da", "Danish"},     {"de", "German"},     {"es", "Spanish"},
        {"fi", "Finnish"}, {"fr", "French"},    {"id", "Indonesian"}, {"it", "Italian"},    {"ja", "Japanese"},
        {"ko", "Korean"},  {"nl", "Dutch"},     {"pl", "Polish"},     {"pt", "Portuguese"}, {"ru", "Russian"},
        {"sv", "Swedish"}, {"th", "Thai"},      {"tr", "Turkish"},    {"uk", "Ukrainian"},  {"vi", "Vietnamese"},
        {"zh", "Chinese"}, {"hu", "Hungarian"}, {"el", "Greek"},      {"ro", "Romanian"}};
    // The first variable that isn't empty decides, even if its language is unknown: LC_ALL=C gives
    // English although LANG is de_DE.
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* const value = std::getenv(variable); value && *value)
        {
            for (const auto& [code, name] : names)
                if (std::string_view(value).substr(0, 2) == code)
                    return name;
            break;
        }
    return "English";
}

std::tm LocalTime(DateTime utc)
{
    const auto seconds = static_cast<std::time_t>((utc.ticks - DateTime::UnixEpochTicks) / TimeSpan::TicksPerSecond);
    std::tm result{};
    localtime_r(&seconds, &result);
    return result;
}

bool HasWindow()
{
    return SDL_WasInit(SDL_INIT_VIDEO) != 0;
}
} // namespace

Device::Device()
{
    const ApplicationSettings& settings = Application::Current().Settings();
    persistentDataFolder = settings.saveFolder;
    filesFolder = settings.saveFolder;
    if (settings.isStepped)
    {
        freeMegabytes = steppedFreeMegabytes;
        utcOffset = TimeSpan();
        SetUtcNow(*DateTime::From(2024, 6, 1, 12));
    }
    else
        systemLanguage = LanguageOfEnvironment();
}

int Device::FreeStorageMegabytes() const
{
    if (freeMegabytes)
        return *freeMegabytes;
    // The save folder may not exist yet.
    std::filesystem::path folder = std::filesystem::absolute(filesFolder);
    // Climbs to the nearest folder that exists, to have one whose disk can be asked; the root has
    // no relative path and ends the loop.
    while (!std::filesystem::exists(folder) && folder.has_relative_path())
        folder = folder.parent_path();
    const std::uint64_t megabytes = Files::FreeBytes(folder) / (1024 * 1024);
    return static_cast<int>(std::min<std::uint64_t>(megabytes, std::numeric_limits<int>::max()));
}

void Device::SetNetworkReachable(bool isReachable)
{
    // Listeners hear only of a change, and the new value is already in place when they do.
    if (std::exchange(_isNetworkReachable, isReachable) != isReachable)
        OnNetworkReachableChanged(isReachable);
}

std::int64_t Device::ClockTicks() const
{
    const Application& application = Application::Current();
    if (application.Settings().isStepped)
        return std::llround(application.RealtimeSinceStartup() * TimeSpan::TicksPerSecond);
    const auto sinceEpoch = std::chrono::system_clock::now().time_since_epoch();
    // A tick is 100 nanoseconds.
    return DateTime::UnixEpochTicks + std::chrono::duration_cast<std::chrono::nanoseconds>(sinceEpoch).count() / 100;
}

DateTime Device::UtcNow() const
{
    return {ClockTicks() + _clockShift};
}

void Device::SetUtcNow(DateTime now)
{
    // With the base clock at 1000, setting 1500 keeps a shift of 500; 200 ticks later UtcNow gives
    // 1700.
    _clockShift = now.ticks - ClockTicks();
}

DateTime Device::ToLocal(DateTime utc) const
{
    // tm_gmtoff holds the offset at that very time, daylight saving included.
    return utc + (utcOffset ? *utcOffset : TimeSpan{LocalTime(utc).tm_gmtoff * TimeSpan::TicksPerSecond});
}

TimeSpan Device::StandardUtcOffset() const
{
    if (utcOffset)
        return *utcOffset;
    // timezone, which tzset fills, counts seconds west of UTC, so an hour east is -3600 and the
    // sign is turned.
    tzset();
    return {-timezone * TimeSpan::TicksPerSecond};
}

std::string Device::Clipboard() const
{
    if (!HasWindow())
        return _clipboard;
    const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

void Device::SetClipboard(const std::string& text)
{
    _clipboard = text;
    if (HasWindow())
        SDL_SetClipboardText(text.c_str());
}

void Device::OpenLink(const std::string& link)
{
    _openedLinks.push_back(link);
    Log::Info("Opens " + link);
    if (!Application::Current().Settings().isStepped && HasWindow() && SDL_OpenURL(link.c_str()) != 0)
        throw std::runtime_error("Can't open " + link + ": " + SDL_GetError());
}

std::string Device::TakeScreenshot(int maxWidth, int maxHeight) const
{
    return screenshots ? screenshots(maxWidth, maxHeight) : std::string();
}
