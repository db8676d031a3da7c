#pragma once

#include "engine/math/Vectors.h"
#include "engine/scene/SceneEvent.h"
#include "items/world/CellSpawnSettings.h"
#include "persistence/DataBase.h"
#include "quests/puzzles/Triggers.h"

namespace Game
{
class ClosedRoom;
class LootObject;
} // namespace Game

namespace Game::Puzzles
{
class TriggeredMechanismBase : public Component
{
public:
    struct TriggerSetting
    {
        Ref<TriggerBase> trigger;
        bool neededActiveState = true;
        void Describe(Fields& fields);
    };

    virtual bool Activated() const = 0;
    virtual void SetActivated(bool value) = 0;
    const std::vector<TriggerSetting>& TriggerSettings() const { return triggerSettings; }
    bool CheckIsActive() const; // true if all triggers are in the right state

    void OnEnable() override;
    void Describe(Fields& fields) override { fields("triggerSettings", triggerSettings); }

protected:
    virtual void UpdateMechanismState();
    virtual void UpdateMechanismView() = 0;

private:
    std::vector<TriggerSetting> triggerSettings;
};

// A part that slides to open a way.
class DoorLeaf
{
public:
    void Show(bool isOpen) const;
    void Describe(Fields& fields);

private:
    Ref<Transform> doorTransform;
    Vector3 doorOpenedPosition, doorClosedPosition;
    float animationTime = 0.5f;
    Ref<ClosedRoom> room; // the room behind the door, or none
    Ref<GameObject> lock; // tells why the door is shut, or none
};

// A door that drops a chest when it first opens, and then stays open for good.
class TriggeredDoorWithChest : public TriggeredMechanismBase
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        bool activated = false;
        std::uint32_t chestWorldObjectId = 0;
        void Describe(Fields& fields) override;
    };

    bool Activated() const override { return data->activated; }
    void SetActivated(bool value) override;
    const std::string& PuzzleName() const { return puzzleName; }
    std::uint32_t ChestWorldObjectId() const { return data->chestWorldObjectId; } // 0: there was none
    const Ref<LootObject>& DroppedChest() const { return _droppedChest; }         // if it was dropped on this visit
    SceneEvent OnActivated;

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void Describe(Fields& fields) override;

protected:
    void UpdateMechanismState() override;
    void UpdateMechanismView() override { _door.Show(Activated()); }

private:
    void DropChest();

    std::shared_ptr<Data> data = Share<Data>();
    std::string puzzleName = "Puzzle";
    DoorLeaf _door;
    bool dropChest = true;
    Ref<Transform> chestDropPoint;
    std::vector<CellSpawnSettings> _cellsSettings; // one item for each
    Ref<LootObject> _droppedChest;
};
} // namespace Game::Puzzles
