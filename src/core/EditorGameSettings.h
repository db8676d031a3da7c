/*
 * Holds developers' switches and settles at each read whether they take effect. Flags keep the raw
 * value that the asset or a setter gave them, and getters such as IgnoreItemsPrice combine it with
 * the kind of build. Parts of the world follow another rule: a part that is switched off is left
 * out only while the performance test is on.
 */
#pragma once

#include "core/DebugAssets.h"
#include "core/ids/Ids.h"

NAMED_ENUM(SpawnMethod, NoSpawn, InOneFrame, SeveralInAFrame, FromPool)

// The switches of developers, in the asset "SO_Settings_Editor". All but the first few only work in a development
// build, so a player's build plays normally whatever the asset holds.
class EditorGameSettings : public Asset
{
public:
    // The array has no initializer of its own, so without this its values would be indeterminate.
    // Parts are thus on unless the asset or SetEnabled turns them off.
    EditorGameSettings() { _enabled.fill(true); }
    static Ref<EditorGameSettings> Instance();
    void Describe(Fields& fields) override;

    bool DebugControllersSettings() const { return InDevelopment(debugControllersSettings); }
    bool GodModeOnStart() const { return InDevelopment(godModeOnStart); }
    // This flag and the next are raw values. Read them through the getters above, which add the
    // test of the build.
    bool debugControllersSettings = false;
    bool godModeOnStart = false;

    // These are read in every build.
    bool enableAnalitics = false;
    bool startInSelectedEnvironment = false;
    // A game begins after the tutorial, without lessons or questions. The option --skip-tutorial sets it.
    bool skipsTutorial = false;
    EnvironmentSceneID debugStartEnvironment = {};

    bool FixSectorPerfomance() const { return false; }
    bool PauseGameOnRefocus() const { return true; }
    // Needs the editor, whereas its neighbours need a development build.
    bool EmulateSceneLight() const;
    bool AddDebugItemsOnGameStart() const { return InDevelopment(_addDebugItemsOnGameStart); }
    bool ShowControllersSystemLogs() const { return InDevelopment(_showControllersInitLogs); }
    bool ShowNullCoordinatesSpawnPopup() const { return InDevelopment(_showNullCoordinatesSpawnPopup); }
    bool BlockPopupsOnStart() const { return InDevelopment(_blockPopupsOnStart); }
    bool ResetKrakenOnStart() const { return InDevelopment(_resetKrakenOnStart); }
    bool UseDebugEnemiesForBaseProtection() const { return InDevelopment(_useDebugEnemiesForBaseProtection); }
    bool BreakWeaponImmediately() const { return InDevelopment(_breakWeaponImmediately); }
    bool IgnoreItemsPrice() const { return InDevelopment(_ignoreItemsPrice); }
    // Sets the raw flag, so outside a development build the getter still returns false after a
    // call with true.
    void SetIgnoreItemsPrice(bool value) { _ignoreItemsPrice = value; }
    bool ShowQuestTriggers() const { return InDevelopment(_showQuestTriggers); }
    void SetShowQuestTriggers(bool value);
    Event<bool> OnShowQuestTriggers;

    // Parts of the world that a performance test can leave out.
    enum class Part
    {
        // The order matters: the values index _enabled and the list of names in Describe, so
        // insert or move a part in both.
        Grass,
        Nature,
        Spawners,
        Resources,
        Trees,
        Bushes,
        Flowers,
        Monsteras,
        Ivys,
        LODs,
        FPWeapons,
        Terrain,
        Props,
        TerrainEdge,
        Player,
    };
    bool IsPerformanceTest() const { return _isPerformanceTest; }
    void SetIsPerformanceTest(bool value) { _isPerformanceTest = value; }
    // Outside a performance test the switch is ignored: with Trees set to false, this still
    // returns true until SetIsPerformanceTest(true).
    bool IsEnabled(Part part) const { return !_isPerformanceTest || _enabled[static_cast<int>(part)]; }
    void SetEnabled(Part part, bool value) { _enabled[static_cast<int>(part)] = value; }
    bool LacksPart() const { return std::ranges::count(_enabled, false) > 0; } // only in a performance test

    // The getter has the same name as the enum and hides it within the class, so the type has to
    // be written with "enum" here and below.
    enum SpawnMethod SpawnMethod() const { return _spawnMethod; }
    void SetSpawnMethod(enum SpawnMethod value) { _spawnMethod = value; }
    int SpawnPerFrame() const { return _spawnPerFrame; }
    // Keeps the count at 1 or more, so that a call with 0 or -3 stores 1.
    void SetSpawnPerFrame(int value) { _spawnPerFrame = std::max(value, 1); }

    // For tools that edit and build the game. Nothing reads them while it runs.
    bool saveProgress = true;
    bool autoSelectQuestStageInEditor = false;
    bool googlePlayGamesServicesAreUsed = false;
    bool multiScenePlayMode = false;
    bool customePlayMode = false;
    std::vector<std::string> unloadedScenesBeforeStartPlayMode;
    std::string activeSceneBefourePlayMode;
    // This call and the next differ in the flag they pass. ManagePackages has an empty body, so
    // neither changes anything here.
    void ImportDebugPackages() const { settings.ManagePackages(false); }
    void ExcludeDebugPackages() const { settings.ManagePackages(true); }

    BuildSettings settings;
    ScenesProfile scenesProfile_Default;
    CustomePlayModeStartPoint playModeStartPoint = CustomePlayModeStartPoint::CoreScene;

private:
    static bool InDevelopment(bool flag);

    bool _addDebugItemsOnGameStart = false;
    bool _emulateSceneLight = false;
    bool _showQuestTriggers = false;
    bool _showControllersInitLogs = false;
    bool _blockPopupsOnStart = false;
    // Unlike the other private flags here, this one starts as true, so a development build shows
    // the popup unless the asset turns it off.
    bool _showNullCoordinatesSpawnPopup = true;
    bool _resetKrakenOnStart = false;
    bool _ignoreItemsPrice = false;
    bool _breakWeaponImmediately = false;
    bool _useDebugEnemiesForBaseProtection = false;
    bool _isPerformanceTest = false;
    // The size must equal the number of values in Part, now 15, because they are used as indices
    // without a range check.
    std::array<bool, 15> _enabled;
    enum SpawnMethod _spawnMethod = SpawnMethod::NoSpawn;
    int _spawnPerFrame = 0;
};
