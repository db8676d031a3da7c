/*
 * Starts the second analytics service from a scene object that outlives scene loads. Awake settles
 * which copy of the object stays, and Start then sets up the service unless analytics are off, it
 * has already started or the region is kept out. Both work on the flag in AnalyticsModel, which
 * Initialized reports to the rest of the program.
 */
#include "services/analytics/CustomDevToDevSDK.h"

#include "engine/device/Analytics.h"
#include "engine/device/Services.h"
#include "engine/scene/GameObject.h"
#include "engine/scene/Scene.h"
#include "services/analytics/AnalyticsModel.h"

REGISTER_TYPE(CustomDevToDevSDK)

using Game::Models::AnalyticsModel;

bool CustomDevToDevSDK::Initialized()
{
    return AnalyticsModel::DevToDevAnalyticsInited;
}

void CustomDevToDevSDK::Awake()
{
    // Each new game loads another copy of this object; only the first stays.
    static Ref<CustomDevToDevSDK> first;
    // A later copy leaves before the flag is reset below, so a service that is running stays
    // marked as started.
    if (first)
        return Destroy(GetGameObject());
    AnalyticsModel::DevToDevAnalyticsInited = false;
    if (!AnalyticsModel::EnableAnalytics())
        return;
    first = *this;
    SceneManager::Current().KeepOverLoads(GetGameObject());
}

void CustomDevToDevSDK::Start()
{
    if (!AnalyticsModel::EnableAnalytics() || Initialized())
        return;
    AnalyticsB& service = *Services::Current().analyticsB;
    service.SetLogLevel(_logLevel);
    // Leaves the flag false, so Initialized tells callers that the service isn't there.
    if (_enableOnlyInCertainRegions && IsKeptOut())
        return;
    const auto own = std::ranges::find(_credentials, Platform::Android, &Credentials::Platform);
    if (own != _credentials.end())
        service.Start(own->key);
    AnalyticsModel::DevToDevAnalyticsInited = true;
}

bool CustomDevToDevSDK::IsKeptOut() const
{
    const Device& device = Device::Current();
    // Both lists must match: with "German" and 1 listed, a German device at offset 1 is kept out,
    // but one at offset 0 isn't. An empty list keeps nobody out. Offsets are compared exactly, so
    // 5.5 needs its own entry.
    return std::ranges::count(_enabledForLanguages, device.systemLanguage) > 0 &&
           std::ranges::count(_enabledForUtcOffset, device.StandardUtcOffset().TotalHours()) > 0;
}

void CustomDevToDevSDK::Credentials::Describe(Fields& fields)
{
    fields("platform", Platform);
    fields("key", key);
}

void CustomDevToDevSDK::Describe(Fields& fields)
{
    fields("_logLevel", _logLevel);
    fields("_credentials", _credentials);
    fields(ENABLE_ONLY_IN_CERTAIN_REGIONS, _enableOnlyInCertainRegions);
    fields("_enabledForLanguages", _enabledForLanguages);
    fields("_enabledForUtcOffset", _enabledForUtcOffset);
}
