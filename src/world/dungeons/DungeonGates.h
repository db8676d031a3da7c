#pragma once

#include "core/ids/Ids.h"
#include "engine/scene/Component.h"

namespace Game
{
namespace Models
{
class DungeonProgressModel;
}

// The entrance of a dungeon: a solid door while it is locked after a run, else a broken door that the player can pass.
class DungeonEnter : public Component
{
public:
    EnvironmentSceneID SceneID() const { return _sceneID; }
    Ref<Models::DungeonProgressModel> DungeonProgressModel() const; // may be none
    bool IsLocked() const;

    void UpdateState();
    void ManualOpen() { SetDoorLocked(false); }
    void SetDoorLocked(bool isLocked);       // changes only the look
    void SetDoorActive(bool isActive) const; // blocks or clears the way

    void OnEnable() override;
    void Start() override { UpdateState(); }
    void Describe(Fields& fields) override;

private:
    EnvironmentSceneID _sceneID = {};
    Ref<GameObject> _doorObject;
    Ref<GameObject> _solidDoor;
    Ref<GameObject> _brokenDoor;
};
} // namespace Game
