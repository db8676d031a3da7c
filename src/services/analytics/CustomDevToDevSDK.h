#pragma once

#include "engine/device/Device.h"
#include "engine/scene/Component.h"

// Starts the second analytics service, once for the whole run of the program.
class CustomDevToDevSDK : public Component
{
public:
    struct Credentials
    {
        enum Platform Platform = Platform::Android;
        std::string key; // of the game's account with the service
        void Describe(Fields& fields);
    };
    static constexpr const char* ENABLE_ONLY_IN_CERTAIN_REGIONS = "_enableOnlyInCertainRegions";

    static bool Initialized();

    void Awake() override;
    void Start() override;
    void Describe(Fields& fields) override;

private:
    bool IsKeptOut() const;

    int _logLevel = 0;
    std::vector<Credentials> _credentials;
    // If set, the service isn't started where both the language and the time zone are in the lists.
    bool _enableOnlyInCertainRegions = false;
    std::vector<std::string> _enabledForLanguages;
    std::vector<double> _enabledForUtcOffset; // hours
};
