/*
 * Shows a dungeon's entrance as locked or open, and reports to the dungeon's progress when the
 * player leaves through an exit. Both components keep only a scene id and look the progress model
 * up by it when they need it, so the lock is never stored here and can't go stale. The entrance
 * sets its doors on Start and after each reset; the exit acts before the next environment loads.
 */
#include "world/dungeons/DungeonGates.h"

#include "control/scenes/EnvironmentSceneLoader.h"
#include "core/ids/EnvironmentSceneID.h"
#include "core/ModelsSystem.h"
#include "engine/scene/GameObject.h"
#include "world/progress/DungeonProgressModel.h"

namespace Game
{
namespace
{
Ref<Models::DungeonProgressModel> FindDungeon(EnvironmentSceneID sceneID)
{
    return Core::Model<Models::DungeonsProgressModel>()->GetDungeonProgressModel(sceneID);
}
} // namespace

REGISTER_TYPE(DungeonEnter)

Ref<Models::DungeonProgressModel> DungeonEnter::DungeonProgressModel() const
{
    return FindDungeon(_sceneID);
}

bool DungeonEnter::IsLocked() const
{
    const auto dungeon = DungeonProgressModel();
    // Only the wait after a completed run locks the entrance. A run in progress leaves it open,
    // and so does a scene without a dungeon.
    return dungeon && dungeon->ProgressStatus() == ProgressStatus::WaitForResetProgress;
}

void DungeonEnter::OnEnable()
{
    // Lets a door that is already in the scene open when the wait ends, without loading the scene
    // again.
    if (const auto dungeon = DungeonProgressModel())
        Listen(dungeon->OnProgressResetted, &DungeonEnter::UpdateState);
}

void DungeonEnter::UpdateState()
{
    SetDoorActive(IsLocked());
    SetDoorLocked(IsLocked());
}

void DungeonEnter::SetDoorLocked(bool isLocked)
{
    _solidDoor->SetActive(isLocked);
    // The opposite value keeps exactly one of the two looks visible. The blocking _doorObject
    // isn't touched.
    _brokenDoor->SetActive(!isLocked);
}

void DungeonEnter::SetDoorActive(bool isActive) const
{
    _doorObject->SetActive(isActive);
}

void DungeonEnter::Describe(Fields& fields)
{
    fields("_sceneID", _sceneID);
    fields("_doorObject", _doorObject);
    fields("_solidDoor", _solidDoor);
    fields("_brokenDoor", _brokenDoor);
}

// Stands beside the gate that leads out of a dungeon: a player who leaves through it has completed the run.
class DungeonExitController : public Component
{
public:
    void OnEnable() override
    {
        // The loader has to be on the same object, and is fetched first because Listen needs its
        // event.
        _environmentSceneLoader = GetComponent<EnvironmentSceneLoader>();
        Listen(_environmentSceneLoader->OnPreLoadNextEnvironment, &DungeonExitController::OnLeave);
    }
    void Describe(Fields& fields) override
    {
        fields("_sceneID", _sceneID);
        fields("_passLocation", _passLocation);
        fields("_resetSavePoint", _resetSavePoint);
    }

private:
    void OnLeave()
    {
        const auto dungeon = FindDungeon(_sceneID);
        // The two flags are independent. With the defaults, leaving completes the run and keeps
        // the save point.
        if (_passLocation)
            dungeon->PassLocation();
        if (_resetSavePoint)
            dungeon->ResetSavePoint();
    }

    EnvironmentSceneID _sceneID = EnvironmentSceneID::None;
    bool _passLocation = true;
    bool _resetSavePoint = false;
    Ref<EnvironmentSceneLoader> _environmentSceneLoader;
};
REGISTER_TYPE(DungeonExitController)
} // namespace Game
