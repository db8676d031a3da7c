/*
 * Turns the states of triggers into doors that slide. A mechanism listens to its triggers while
 * UpdateMechanismState decides whether it is activated and UpdateMechanismView shows it. The plain
 * door follows its triggers both ways, while the door with a chest keeps its activation in a saved
 * record and gives out its reward on the change from shut to open.
 */
#include "quests/puzzles/Mechanisms.h"

#include "core/ModelsSystem.h"
#include "engine/tween/Tween.h"
#include "items/definitions/ItemDatabase.h"
#include "items/definitions/ItemsDB.h"
#include "items/world/DropModels.h"
#include "items/world/LootObject.h"
#include "persistence/StorageModel.h"
#include "story/quests/PuzzlesModel.h"
#include "world/environment/ClosedRoom.h"
#include "world/objects/WorldObjectModel.h"

namespace Game::Puzzles
{
using Models::PuzzlesModel;

void TriggeredMechanismBase::TriggerSetting::Describe(Fields& fields)
{
    fields("trigger", trigger);
    fields("neededActiveState", neededActiveState);
}

// A trigger can also be required to be off: with needed states true and false, only on and off
// together pass. An empty list passes too, so a mechanism without triggers is active at once.
bool TriggeredMechanismBase::CheckIsActive() const
{
    return std::ranges::all_of(
        triggerSettings,
        [](const TriggerSetting& setting) { return setting.trigger->IsActive() == setting.neededActiveState; });
}

void TriggeredMechanismBase::OnEnable()
{
    for (const TriggerSetting& setting : triggerSettings)
        Listen(setting.trigger->OnIsActiveChanged, &TriggeredMechanismBase::UpdateMechanismState);
    // Sets the state from the triggers as they are now, without waiting for the first change.
    UpdateMechanismState();
}

void TriggeredMechanismBase::UpdateMechanismState()
{
    SetActivated(CheckIsActive());
    UpdateMechanismView();
}

void DoorLeaf::Show(bool isOpen) const
{
    // Ends a move still under way, or two tweens would pull the leaf to different places when the
    // state flips within animationTime.
    Tween::KillAll(*doorTransform);
    Tween::LocalMove(*doorTransform, isOpen ? doorOpenedPosition : doorClosedPosition, animationTime);
    if (room)
        room->SetOpen(isOpen);
    if (lock)
        lock->SetActive(!isOpen);
}

void DoorLeaf::Describe(Fields& fields)
{
    fields("doorTransform", doorTransform);
    fields("doorOpenedPosition", doorOpenedPosition);
    fields("doorClosedPosition", doorClosedPosition);
    fields("animationTime", animationTime);
    fields("room", room);
    fields("lock", lock);
}

// A door that is open while all its triggers are in the right state.
class TriggeredDoor : public TriggeredMechanismBase
{
public:
    bool Activated() const override { return activated; }
    void SetActivated(bool value) override { activated = value; }
    void Describe(Fields& fields) override
    {
        TriggeredMechanismBase::Describe(fields);
        // Writes into the same set of fields, so the leaf's settings stand beside those of the
        // door and their names must not clash.
        _door.Describe(fields);
    }

protected:
    void UpdateMechanismView() override { _door.Show(activated); }

private:
    DoorLeaf _door;
    bool activated = false;
};
REGISTER_TYPE(TriggeredDoor)

REGISTER_TYPE(TriggeredDoorWithChest)
REGISTER_TYPE_AS("TriggeredDoorWithChest.Data", TriggeredDoorWithChest::Data)

void TriggeredDoorWithChest::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("activated", activated);
    fields("chestWorldObjectId", chestWorldObjectId);
}

void TriggeredDoorWithChest::SetActivated(bool value)
{
    data->WriteData([&] { data->activated = value; });
}

void TriggeredDoorWithChest::Awake()
{
    Core::Model<PuzzlesModel>()->AddActivePuzzle(this);
}

void TriggeredDoorWithChest::OnEnable()
{
    // The record has to be loaded before the base class runs, because that calls
    // UpdateMechanismState at once. Otherwise a door opened earlier would look unopened there and
    // could drop its chest again.
    Core::Storage::LoadRecord(data);
    TriggeredMechanismBase::OnEnable();
}

void TriggeredDoorWithChest::OnDisable()
{
    if (const auto storage = Core::Model<Core::Storage::StorageModel>()) // there is none when the game closes
        storage->Release(*data);
}

void TriggeredDoorWithChest::OnDestroy()
{
    if (const auto puzzles = Core::Model<PuzzlesModel>())
        puzzles->RemoveActivePuzzle(this);
}

void TriggeredDoorWithChest::UpdateMechanismState()
{
    // Activation goes one way: once it is set, later trigger changes only refresh the view. It is
    // set before the chest and the events, so a trigger changed by one of their listeners can't
    // start the reward a second time.
    if (!Activated() && CheckIsActive())
    {
        SetActivated(true);
        DropChest();
        Core::Model<PuzzlesModel>()->PuzzleActivated(puzzleName);
        OnActivated();
    }
    UpdateMechanismView();
}

void TriggeredDoorWithChest::DropChest()
{
    if (!dropChest)
        return;
    std::vector<std::shared_ptr<SavableItem>> items;
    // Cells that yield nothing or a count of zero are left out. If no item remains, no chest
    // appears and the saved id stays as it was.
    for (const CellSpawnSettings& cell : _cellsSettings)
        if (const auto item = cell.GenerateItem(Models::ItemsDB::Instance().ItemDatabase()); item && item->Count() > 0)
            items.push_back(item);
    if (items.empty())
        return;
    const auto chests =
        Core::Model<Models::DropContainerModel>()->DropContainer(chestDropPoint->Position(), 0.1f, items, false);
    if (chests.empty())
        return;
    // This reference isn't part of the record, unlike the id below, which is stored for later
    // visits.
    _droppedChest = chests.front()->GetComponentInChildren<LootObject>();
    if (const auto object = chests.front()->GetComponentInParent<WorldObjectModel>())
        data->WriteData([&] { data->chestWorldObjectId = object->ID; });
}

void TriggeredDoorWithChest::Describe(Fields& fields)
{
    TriggeredMechanismBase::Describe(fields);
    fields("data", data);
    fields("puzzleName", puzzleName);
    _door.Describe(fields);
    fields("dropChest", dropChest);
    fields("chestDropPoint", chestDropPoint);
    fields("_cellsSettings", _cellsSettings);
    fields("OnActivated", OnActivated);
}
} // namespace Game::Puzzles
