#pragma once

#include "engine/Application.h"
#include "engine/text/Format.h"

#include <filesystem>

NAMED_ENUM(Platform, Desktop, Android, IPhone)

// The machine the game runs on: its clock, storage, language and small services. What a test or a launch option may
// change stands as plain data. A stepped application begins with fixed values, so that it plays alike everywhere.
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
    int sleepTimeout = SystemSleep; // of the screen; seconds, or one of these

    std::filesystem::path persistentDataFolder; // where saves belong; may be empty
    std::filesystem::path filesFolder;          // always there: to be used when the other is empty
    std::optional<int> freeMegabytes;           // none: as the disk says
    int FreeStorageMegabytes() const;

    bool IsNetworkReachable() const { return _isNetworkReachable; }
    void SetNetworkReachable(bool isReachable);
    Event<bool> OnNetworkReachableChanged;

    DateTime UtcNow() const;
    void SetUtcNow(DateTime now); // it goes on from there
    DateTime LocalNow() const { return ToLocal(UtcNow()); }
    DateTime ToLocal(DateTime utc) const;
    TimeSpan StandardUtcOffset() const; // of the zone, without daylight saving
    std::optional<TimeSpan> utcOffset;  // none: the machine's zone

    std::string Clipboard() const;
    void SetClipboard(const std::string& text);
    // A web page or a mail ("mailto:…"), shown by whatever the device has for it.
    void OpenLink(const std::string& link);
    const std::vector<std::string>& OpenedLinks() const { return _openedLinks; }

    // What the window shows, as PNG within this size. Set by whoever draws; without it pictures are empty.
    std::function<std::string(int maxWidth, int maxHeight)> screenshots;
    std::string TakeScreenshot(int maxWidth, int maxHeight) const;

private:
    std::int64_t ClockTicks() const;

    std::int64_t _clockShift = 0; // from the machine's clock, or a stepped application's
    bool _isNetworkReachable = true;
    std::string _clipboard;
    std::vector<std::string> _openedLinks;
};
