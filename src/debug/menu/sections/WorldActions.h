/*
 * Declares the menu actions that hide and show parts of the world through EditorGameSettings. One
 * action flips a single part, and the other runs a timed routine over several parts. The static
 * setters change the same settings without needing an action object.
 */
#pragma once

#include "core/EditorGameSettings.h"
#include "debug/menu/sections/NamedAction.h"

class Routine;

namespace Game::Models
{
class CoroutineModel;
}

namespace DebugActions
{
// Switches a part of the world off or on. While a part is off, this is a performance test: the player doesn't fall.
class WorldObjectsSwitchAction : public NamedAction
{
public:
    WorldObjectsSwitchAction(std::string name, EditorGameSettings::Part part)
        : NamedAction(std::move(name)),
          _part(part)
    {
    }
    void DoAction() override;

private:
    EditorGameSettings::Part _part;
};

// Hides the world and brings it back part by part.
class WorldObjectsSwitchLayers : public Object,
                                 public ActionsCollections::ActionBase,
                                 public std::enable_shared_from_this<WorldObjectsSwitchLayers>
{
public:
    WorldObjectsSwitchLayers();
    // The object must already be owned by a shared_ptr, because the routine is given
    // shared_from_this(), which throws std::bad_weak_ptr otherwise.
    void DoAction() override;
    std::string OperationName() const override { return "Test layers"; }

    static void SetTerrainActive(bool isActive) { Set(EditorGameSettings::Part::Terrain, isActive); }
    static void SetPropsActive(bool isActive) { Set(EditorGameSettings::Part::Props, isActive); }
    static void SetNatureActive(bool isActive) { Set(EditorGameSettings::Part::Nature, isActive); }
    // The name says AI, but the part that is switched is Spawners.
    static void SetAIActive(bool isActive) { Set(EditorGameSettings::Part::Spawners, isActive); }
    static void SetResourcesActive(bool isActive) { Set(EditorGameSettings::Part::Resources, isActive); }
    static void SetTreesActive(bool isActive) { Set(EditorGameSettings::Part::Trees, isActive); }
    static void SetTerrainEdgeActive(bool isActive) { Set(EditorGameSettings::Part::TerrainEdge, isActive); }
    static void SetPlayerActive(bool isActive) { Set(EditorGameSettings::Part::Player, isActive); }

    // Stays -1 until the first DoAction(), and then holds the id of the latest run.
    int coroutineId = -1;

private:
    // Changes only the part itself. The performance-test flag is left as it was, unlike in
    // WorldObjectsSwitchAction::DoAction().
    static void Set(EditorGameSettings::Part part, bool isActive)
    {
        EditorGameSettings::Instance()->SetEnabled(part, isActive);
    }
    static constexpr float _delay = 0.5f; // seconds between the parts
    Routine Test(std::shared_ptr<WorldObjectsSwitchLayers>);

    Ref<Game::Models::CoroutineModel> _coroutineModel;
};
} // namespace DebugActions
