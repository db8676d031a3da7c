/*
 * Checks that the shared debug settings start switched off and that, once JSON has switched them
 * on, most of them count only on a development build. The one test changes a single settings
 * object step by step: defaults, JSON, device flag, performance mode. The order matters, because
 * each step builds on the state that the one before has left.
 */
#include "core/EditorGameSettings.h"

#include "core/CoreScene.h"
#include "engine/device/Device.h"

TEST_F(CoreScene, TheShippedSettingsOfDevelopersAreOffAndAPlayersBuildIgnoresMostOfThem)
{
    const Ref<EditorGameSettings> settings = EditorGameSettings::Instance();
    EXPECT_FALSE(
        settings->debugControllersSettings || settings->godModeOnStart || settings->startInSelectedEnvironment ||
        settings->IsPerformanceTest());

    std::string error;
    ASSERT_TRUE(Json::Read(
        R"({"_addDebugItemsOnGameStart": true, "_emulateSceneLight": true, "_showQuestTriggers": true,
            "_showControllersInitLogs": true, "_blockPopupsOnStart": true, "_showNullCoordinatesSpawnPopup": true,
            "resetKrakenOnStart": true, "ignoreItemsPrice": true, "breakWeaponImmediately": true,
            "useDebugEnemiesForBaseProtection": true, "_enableTrees": false,
            "debugControllersSettings": true, "godModeOnStart": true})",
        *settings, error));
    const auto working = [&]
    {
        // Each getter adds 0 or 1, so the sum tells how many of these twelve settings are in
        // force.
        return settings->AddDebugItemsOnGameStart() + settings->EmulateSceneLight() + settings->ShowQuestTriggers() +
               settings->ShowControllersSystemLogs() + settings->BlockPopupsOnStart() +
               settings->ShowNullCoordinatesSpawnPopup() + settings->ResetKrakenOnStart() +
               settings->IgnoreItemsPrice() + settings->BreakWeaponImmediately() +
               settings->UseDebugEnemiesForBaseProtection() + settings->DebugControllersSettings() +
               settings->GodModeOnStart();
    };
    EXPECT_EQ(working(), 0);
    Device::Current().isDevelopmentBuild = true;
    EXPECT_EQ(working(), 11) << "all but the light, which is the editor's";

    using enum EditorGameSettings::Part;
    // The JSON's false for the trees takes effect only in a performance test. The grass, which the
    // JSON doesn't mention, stays on even there.
    EXPECT_TRUE(settings->IsEnabled(Trees));
    settings->SetIsPerformanceTest(true);
    EXPECT_FALSE(settings->IsEnabled(Trees));
    EXPECT_TRUE(settings->IsEnabled(Grass));
}
