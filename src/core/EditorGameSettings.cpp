/*
 * Finds the shared settings asset, ties its fields to names and decides in which builds a switch
 * counts. Instance hands out one cached asset. Getters in the class pass their raw flags through
 * InDevelopment, while EmulateSceneLight asks for the editor instead.
 */
#include "core/EditorGameSettings.h"

#include "engine/device/Device.h"

REGISTER_TYPE(EditorGameSettings)

Ref<EditorGameSettings> EditorGameSettings::Instance()
{
    static Ref<EditorGameSettings> instance;
    // A failed search is not remembered: null is returned, and the next call searches again.
    if (!instance)
        instance = Assets::Current().Find<EditorGameSettings>("SO_Settings_Editor");
    return instance;
}

void EditorGameSettings::Describe(Fields& fields)
{
    fields("debugControllersSettings", debugControllersSettings);
    fields("enableAnalitics", enableAnalitics);
    fields("godModeOnStart", godModeOnStart);
    fields("startInSelectedEnvironment", startInSelectedEnvironment);
    fields("debugStartEnvironment", debugStartEnvironment);
    fields("skipsTutorial", skipsTutorial);
    fields("_addDebugItemsOnGameStart", _addDebugItemsOnGameStart);
    fields("_emulateSceneLight", _emulateSceneLight);
    fields("_showQuestTriggers", _showQuestTriggers);
    fields("_showControllersInitLogs", _showControllersInitLogs);
    fields("_blockPopupsOnStart", _blockPopupsOnStart);
    fields("_showNullCoordinatesSpawnPopup", _showNullCoordinatesSpawnPopup);
    // This name and the next three lack the underscore of their members, so a name cannot be
    // derived from its member.
    fields("resetKrakenOnStart", _resetKrakenOnStart);
    fields("ignoreItemsPrice", _ignoreItemsPrice);
    fields("breakWeaponImmediately", _breakWeaponImmediately);
    fields("useDebugEnemiesForBaseProtection", _useDebugEnemiesForBaseProtection);
    fields("_isPerformanceTest", _isPerformanceTest);
    // The names follow the order of Part, whose values are the indices into _enabled: Part::Trees
    // is 4, and so is the index of "_enableTrees". A new part needs its name at the same position.
    // If the array grew without one, the loop would read past the names.
    static constexpr const char* partNames[] = {
        "_enableGrass",     "_enableNature",  "_enableSpawners",  "_enableResources",   "_enableTrees",
        "_enableBushes",    "_enableFlowers", "_enableMonsteras", "_enableIvys",        "_enableLODs",
        "_enableFPWeapons", "_enableTerrain", "_enableProps",     "_enableTerrainEdge", "_enablePlayer"};
    for (std::size_t i = 0; i < _enabled.size(); ++i)
        fields(partNames[i], _enabled[i]);
    fields("_spawnMethod", _spawnMethod);
    fields("_spawnPerFrame", _spawnPerFrame);
    fields("saveProgress", saveProgress);
    fields("autoSelectQuestStageInEditor", autoSelectQuestStageInEditor);
    fields("googlePlayGamesServicesAreUsed", googlePlayGamesServicesAreUsed);
    fields("multiScenePlayMode", multiScenePlayMode);
    fields("customePlayMode", customePlayMode);
    fields("unloadedScenesBeforeStartPlayMode", unloadedScenesBeforeStartPlayMode);
    fields("activeSceneBefourePlayMode", activeSceneBefourePlayMode);
    fields("settings", settings);
    fields("scenesProfile_Default", scenesProfile_Default);
    fields("playModeStartPoint", playModeStartPoint);
}

void EditorGameSettings::SetShowQuestTriggers(bool value)
{
    // Stored first, so that a listener that calls ShowQuestTriggers gets the new state. The event
    // is raised even if the value has not changed.
    _showQuestTriggers = value;
    OnShowQuestTriggers(value);
}

bool EditorGameSettings::EmulateSceneLight() const
{
    return _emulateSceneLight && Device::Current().isEditor;
}

bool EditorGameSettings::InDevelopment(bool flag)
{
    // An unset flag gives false in every build; a set one gives true in development builds alone.
    return flag && Device::Current().isDevelopmentBuild;
}
