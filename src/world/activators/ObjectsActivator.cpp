/*
 * Runs a list of activatables on request and, when progress is saved, once more after a load.
 * Enabling loads the saved record, the routine begun at start replays the activation if that
 * record is in progress, and disabling releases the record.
 */
#include "world/activators/ObjectsActivator.h"

#include "core/ModelsSystem.h"
#include "engine/animation/Animator.h"
#include "persistence/StorageModel.h"

namespace Game
{
using Core::Storage::StorageModel;

REGISTER_TYPE(Activatable)
REGISTER_TYPE(ObjectsActivator)
REGISTER_TYPE_AS("ObjectsActivator.Data", ObjectsActivator::Data)

void ObjectsActivator::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_shouldSaveProgress", _shouldSaveProgress);
    fields("_activatables", _activatables);
    fields("useReactivate", useReactivate);
    fields("_reActivatables", _reActivatables);
    fields("_animator", _animator);
    fields("_triggerName", _triggerName);
    fields("_objestsToDisable", _objestsToDisable);
}

void ObjectsActivator::Methods(MethodList& list)
{
    Component::Methods(list);
    list("Activate", &ObjectsActivator::Activate);
}

void ObjectsActivator::OnEnable()
{
    Core::Storage::LoadRecord(_data);
}

void ObjectsActivator::OnDisable()
{
    Core::Model<StorageModel>()->Release(*_data);
}

Routine ObjectsActivator::Replay()
{
    co_await NextFrame(); // a dungeon's resetter acts first
    if (_shouldSaveProgress && ProgressStatus() == ProgressStatus::InProgress)
        Activate(true);
}

void ObjectsActivator::Activate(bool reactivate)
{
    // The status is set before the activatables run; a replay sets the same status again.
    if (_shouldSaveProgress)
        SetProgressStatus(ProgressStatus::InProgress);
    // The second list needs both flags. With useReactivate off, a replay runs the main list again.
    for (const Ref<Activatable>& activatable : reactivate&& useReactivate ? _reActivatables : _activatables)
        activatable->OnActivate();
    // The animation and the disabling below happen on a replay too, whichever list was used.
    if (_animator)
        _animator->SetTrigger(_triggerName);
    for (const Ref<GameObject>& object : _objestsToDisable)
        object->SetActive(false);
}
} // namespace Game
