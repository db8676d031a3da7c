/*
 * Puts objects into a dungeon for a run and takes them away after it. ProgressResetter sets its
 * parts back to NotInProgress when a run starts, and Spawn waits at least a frame before it asks
 * CanSpawn, so it sees the new status. When the run is passed, the resetter calls ClearProgress on
 * its parts, and a spawner then deletes its instance. The two kinds of spawner differ in when
 * their status becomes WaitForResetProgress: at once, or when the object is deleted.
 */
#include "world/progress/ProgressSpawners.h"

#include "control/scenes/PlayerScenesModel.h"
#include "core/ids/EnvironmentSceneID.h"
#include "core/ModelsSystem.h"
#include "persistence/StorageModel.h"
#include "world/objects/WorldObjectCreator.h"
#include "world/progress/DungeonProgressModel.h"

namespace Game
{
using Core::Storage::StorageModel;

REGISTER_TYPE(IProgressable)
REGISTER_TYPE_AS("ProgressSpawner.Data", ProgressSpawner::Data)
REGISTER_TYPE(SavableProgressSpawner)
REGISTER_TYPE(NonSavableProgressSpawner)

void ProgressSpawner::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_id", _id);
    fields("_worldObjectID", _worldObjectID);
}

void ProgressSpawner::OnEnable()
{
    Core::Storage::LoadRecord(_data);
}

// The counterpart of the LoadRecord in OnEnable: the record is held only while the spawner is
// enabled.
void ProgressSpawner::OnDisable()
{
    Core::Model<StorageModel>()->Release(*_data);
}

// Waits a frame, as the ProgressResetter of the place acts first. It also waits until the scene has loaded, because
// only then do new objects belong to it.
Routine ProgressSpawner::Spawn()
{
    const auto scenes = Core::Model<Models::PlayerScenesModel>();
    do
        co_await NextFrame();
    while (scenes->SceneLoading());
    if (CanSpawn())
        _instance = CreateInstance();
}

// Does nothing if no object was spawned. For a NonSavableProgressSpawner, Delete also raises the
// OnDelete that leads to OnInstanceDelete, and so changes the status.
void ProgressSpawner::ClearProgress()
{
    if (_instance)
        _instance->Delete();
}

WorldObjectModel& SavableProgressSpawner::CreateInstance()
{
    WorldObjectModel& instance = Core::Model<WorldObjectCreator>()->Create(
        WorldObjectID(), GetTransform().Position(), GetTransform().Rotation());
    // The spawner's part is over as soon as the object exists; what becomes of the object later
    // doesn't change this status.
    SetProgressStatus(ProgressStatus::WaitForResetProgress);
    return instance;
}

WorldObjectModel& NonSavableProgressSpawner::CreateInstance()
{
    WorldObjectModel& instance = Core::Model<WorldObjectCreator>()->CreateAsSpawnable(
        WorldObjectID(), GetTransform().Position(), GetTransform().Rotation(), GetTransform().LocalScale(),
        WorldObjectCreator::SpawnedBy(Id()), GetTransform());
    // The status stays InProgress for as long as the object isn't deleted, and this listener is
    // what ends it.
    instance.OnDelete.Add(this, &NonSavableProgressSpawner::OnInstanceDelete);
    SetProgressStatus(ProgressStatus::InProgress);
    return instance;
}

// Relies on Instance being set, which Spawn does once CreateInstance has returned. The listener is
// removed first, so a second Delete of the same object doesn't change the status again.
void NonSavableProgressSpawner::OnInstanceDelete()
{
    Instance()->OnDelete.Remove(this, &NonSavableProgressSpawner::OnInstanceDelete);
    SetProgressStatus(ProgressStatus::WaitForResetProgress);
}

// Resets everything in a dungeon at the start of each run, and clears up after it.
class ProgressResetter : public Component
{
public:
    void OnEnable() override
    {
        if (const auto model = DungeonProgressModel())
            Listen(model->OnPassedLocation, &ProgressResetter::OnPassedLocation);
    }
    void Start() override
    {
        const auto model = DungeonProgressModel();
        // Only a model at NotInProgress begins a new run. If the place is entered again during a
        // run, or after it was passed but not yet reset, the parts keep their status.
        if (!model || model->ProgressStatus() != ProgressStatus::NotInProgress)
            return;
        ForEach([](IProgressable& part) { part.SetProgressStatus(ProgressStatus::NotInProgress); });
        // Makes the model InProgress, which is what keeps the next Start from resetting the parts
        // in the middle of the run.
        model->EnterLocation();
    }
    void Describe(Fields& fields) override
    {
        fields("_sceneID", _sceneID);
        fields("progressables", progressables);
    }

private:
    // Null if no dungeon has this scene; the component then neither listens nor resets anything.
    Ref<Models::DungeonProgressModel> DungeonProgressModel() const
    {
        const auto dungeons = Core::Model<Models::DungeonsProgressModel>();
        return dungeons->GetDungeonProgressModel(_sceneID);
    }
    void OnPassedLocation(Ref<Models::DungeonProgressModel>)
    {
        // Takes away the objects but doesn't set the parts to NotInProgress; that waits for the
        // Start of the next run.
        ForEach([](IProgressable& part) { part.ClearProgress(); });
    }
    template <class Call>
    void ForEach(Call call) const
    {
        // Empty entries in the list are skipped.
        for (const Ref<IProgressable>& part : progressables)
            if (part)
                call(*part);
    }

    EnvironmentSceneID _sceneID = EnvironmentSceneID::None;
    std::vector<Ref<IProgressable>> progressables;
};
REGISTER_TYPE(ProgressResetter)
} // namespace Game
