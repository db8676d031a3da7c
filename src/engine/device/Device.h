#pragma once

#include "engine/Application.h"
#include "engine/text/Format.h"

#include <filesystem>

NAMED_ENUM(Platform, Desktop, Android, IPhone)

// The machine the game runs on: its clock, storage, language and small services. Plain members may be changed by tests
// and launch options. A stepped application begins with fixed values, so that it runs the same everywhere.
class Device : public System
{
public:
    static Device& Current() { return Application::Current().Get<Device>(); }
    Device();

    Platform platform = Platform::Desktop;
    std::string appVersion = "1.0";
    bool isEditor = false;
    bool isDevelopmentBuild = false;
    std::string systemLanguage = "English"; // its English name
    Text::NumberFormat numberFormat;

    static constexpr int NeverSleep = -1;
    static constexpr int SystemSleep = -2;
    int sleepTimeout = SystemSleep; // for the screen; seconds, or one of these

    std::filesystem::path persistentDataFolder; // where saves belong; may be empty
    std::filesystem::path filesFolder;          // always set: used when the other is empty
    std::optional<int> freeMegabytes;           // none: the disk's real free space
    int FreeStorageMegabytes() const;

    bool IsNetworkReachable() const { return _isNetworkReachable; }
    void SetNetworkReachable(bool isReachable);
    Event<bool> OnNetworkReachableChanged;

    DateTime UtcNow() const;
    void SetUtcNow(DateTime now); // the clock goes on from there
    DateTime LocalNow() const { return ToLocal(UtcNow()); }
    DateTime ToLocal(DateTime utc) const;
    TimeSpan StandardUtcOffset() const; // of the zone, without daylight saving
    std::optional<TimeSpan> utcOffset;  // none: the machine's zone

    std::string Clipboard() const;
    void SetClipboard(const std::string& text);
    // Opens a web page or a mail ("mailto:…") with the device's program for it.
    void OpenLink(const std::string& link);
    const std::vector<std::string>& OpenedLinks() const { return _openedLinks; }

    // Returns the window's picture as PNG within this size. The renderer sets it; without it screenshots are empty.
    std::function<std::string(int maxWidth, int maxHeight)> screenshots;
    std::string TakeScreenshot(int maxWidth, int maxHeight) const;

private:
    std::int64_t ClockTicks() const;

    std::int64_t _clockShift = 0; // from the clock of the machine, or of a stepped application
    bool _isNetworkReachable = true;
    std::string _clipboard;
    std::vector<std::string> _openedLinks;
};
