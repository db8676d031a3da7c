/*
 * Fills three sections of the debug menu with buttons that change the running game. Each section's
 * Actions() builds a fresh list, and the work happens later, when an action's DoAction() runs. The
 * world switches go through the shared EditorGameSettings, so single switches and the timed layer
 * test act on the same state and both recompute the performance-test flag from it. The dock and
 * waterfall actions look up their models at the moment of the press, while the object toggles
 * search the loaded scenes by name and keep what they find.
 */
#include "debug/menu/sections/WorldActions.h"

#include "base/shelter/SheltersModel.h"
#include "base/shelter/ShelterUpgradeModel.h"
#include "core/update/CoroutineModel.h"
#include "engine/log/Log.h"
#include "engine/scene/Scene.h"
#include "engine/time/Routine.h"
#include "world/progress/DungeonProgressModel.h"

namespace DebugActions
{
using Part = EditorGameSettings::Part;

void WorldObjectsSwitchAction::DoAction()
{
    // The flag is computed after the toggle, because LacksPart() has to see the new state. With
    // two parts hidden, bringing one back leaves the performance test on, and bringing back the
    // second ends it.
    EditorGameSettings& settings = *EditorGameSettings::Instance();
    settings.SetEnabled(_part, !settings.IsEnabled(_part));
    settings.SetIsPerformanceTest(settings.LacksPart());
}

WorldObjectsSwitchLayers::WorldObjectsSwitchLayers() : _coroutineModel(Core::Model<Game::Models::CoroutineModel>()) {}

// A second press starts another routine beside the first and overwrites coroutineId, so the id
// belongs to the latest run.
void WorldObjectsSwitchLayers::DoAction()
{
    coroutineId = _coroutineModel->InitCoroutine(Test(shared_from_this()));
}

// The argument keeps this action alive, so that the world comes back even if the page with the button is closed.
Routine WorldObjectsSwitchLayers::Test(std::shared_ptr<WorldObjectsSwitchLayers>)
{
    // The order here is the order in which the parts return. Player, TerrainEdge and Props have no
    // switch of their own in this menu, while Bushes, Flowers and LODs have one but are not
    // touched by this test.
    static constexpr Part steps[] = {Part::Terrain, Part::Player, Part::TerrainEdge, Part::Resources,
                                     Part::Trees,   Part::Props,  Part::Nature,      Part::Spawners};
    const Ref<EditorGameSettings> settings = EditorGameSettings::Instance();
    settings->SetIsPerformanceTest(true);
    // Everything is hidden in one go before the first wait, so that each later step adds exactly
    // one part to an otherwise empty set.
    for (const Part part : steps)
        settings->SetEnabled(part, false);
    for (const Part part : steps)
    {
        // The wait comes before the part, so Terrain returns after 0.5 seconds, Player after 1
        // second, and Spawners, the eighth, after 4 seconds.
        co_await Seconds(_delay);
        settings->SetEnabled(part, true);
    }
    settings->SetIsPerformanceTest(settings->LacksPart()); // another test may still be running
}

ActionsList WorldObjectsSection::Actions() const
{
    ActionsList list;
    list.push_back(Share<WorldObjectsSwitchLayers>());
    Add<WorldObjectsSwitchAction>(list, "Switch Terrain", Part::Terrain);
    Add<WorldObjectsSwitchAction>(list, "Switch nature", Part::Nature);
    Add<WorldObjectsSwitchAction>(list, "Switch spawners", Part::Spawners);
    Add<WorldObjectsSwitchAction>(list, "Switch resources", Part::Resources);
    Add<WorldObjectsSwitchAction>(list, "Switch tree", Part::Trees);
    Add<WorldObjectsSwitchAction>(list, "Switch bushes", Part::Bushes);
    Add<WorldObjectsSwitchAction>(list, "Switch flowers", Part::Flowers);
    Add<WorldObjectsSwitchAction>(list, "Switch LODs", Part::LODs);
    return list;
}

namespace
{
class DockActionUpgrade : public NamedAction
{
public:
    using NamedAction::NamedAction;
    void DoAction() override { Core::Model<Game::Models::ShelterUpgradeModel>()->CompleteUpgrad(); }
};

// Sets the level below, and then completes the upgrade to the wanted level.
class DockActionSetShipLevel : public NamedAction
{
public:
    DockActionSetShipLevel(std::string name, int level) : NamedAction(std::move(name)), _level(level) {}
    void DoAction() override
    {
        const auto shelters = Core::Model<Game::Models::SheltersModel>();
        // For "level 3" this stores 2, and CompleteUpgrad() then makes the last step. The order
        // matters, since the upgrade starts from the level stored here.
        shelters->ShelterModel()->Temp_SetLevel(_level - 1);
        Core::Model<Game::Models::ShelterUpgradeModel>()->CompleteUpgrad();
    }

private:
    int _level;
};

class WaterfallActionGeneric : public NamedAction
{
public:
    using NamedAction::NamedAction;
    void DoAction() override { Core::Model<Game::Models::WaterfallProgressModel>()->ResetProgress(); }
};

// Also finds objects that were switched off with an earlier button.
class ToggleObjectAction : public NamedAction
{
public:
    // The name serves both as the button's label and as the search key, so changing the label
    // would also change which object is found.
    explicit ToggleObjectAction(const std::string& name) : NamedAction(name), _objectName(name) {}
    void DoAction() override
    {
        // The search runs on the first press and again after a miss. Once an object is found,
        // later presses reuse it, which also lets a hidden object be switched back on without a
        // new search.
        if (!_inSceneObject)
            _inSceneObject = Find();
        if (_inSceneObject)
            _inSceneObject->SetActive(!_inSceneObject->IsActiveSelf());
        else
            Log::Warning("Nothing here is called " + _objectName);
    }

private:
    // The lookup by name goes first, and the walk through the roots looks deeper only if that gave
    // nothing. The callback returns false as soon as there is a result, which ends the walk.
    Ref<GameObject> Find() const
    {
        const SceneManager& scenes = SceneManager::Current();
        Ref<GameObject> found = scenes.FindByName(_objectName);
        scenes.ForEachRoot(
            {},
            [&](GameObject& root)
            {
                if (!found)
                    found = FindBelow(root);
                return !found;
            });
        return found;
    }
    // Searches depth first, the object itself before its children. If several objects share the
    // name, the first one on that path wins, and a null result means that the whole branch has no
    // match.
    Ref<GameObject> FindBelow(GameObject& object) const
    {
        if (object.Name() == _objectName)
            return object;
        Ref<GameObject> found;
        for (int i = 0; !found && i < object.GetTransform().ChildCount(); ++i)
            found = FindBelow(object.GetTransform().Child(i)->GetGameObject());
        return found;
    }

    std::string _objectName;
    Ref<GameObject> _inSceneObject;
};
} // namespace

ActionsList DockSection::Actions() const
{
    ActionsList list;
    Add<DockActionUpgrade>(list, "Upgrade");
    // Both ends are included, so this adds eleven buttons, from "level 0" to "level 10".
    for (int level = 0; level <= 10; ++level)
        Add<DockActionSetShipLevel>(list, "level " + std::to_string(level), level);
    return list;
}

ActionsList WaterfallSection::Actions() const
{
    ActionsList list;
    Add<WaterfallActionGeneric>(list, "Reset Waterfall");
    return list;
}

ActionsList ToggleObjectsSection::Actions() const
{
    ActionsList list;
    // These must match the names of scene objects exactly, including odd spellings, because
    // FindBelow compares them with ==. A name without an object still gets a button, which then
    // only logs a warning.
    for (const char* name :
         {"GLight", "WorldObjects", "GEnvironment", "Spawners", "Terrain_Island", "Trees", "GRocks", "Other", "Grass",
          "Butterflies", "Monuments", "Loot", "Debris", "FishingPlaces", "TrasurePlaces", "Transitions_Island"})
        Add<ToggleObjectAction>(list, name);
    return list;
}
} // namespace DebugActions
