/*
 * Lets a use through once its quest event has occurred and its saved record isn't marked as used,
 * then marks the record and fires the scene event. The record is loaded when the object is enabled
 * and released when it is disabled.
 */
#include "world/interactables/QuestDependantInteractable.h"

#include "core/ModelsSystem.h"
#include "persistence/StorageModel.h"

namespace Game::QuestSystem::Map::Extra::Environment
{
REGISTER_TYPE(QuestDependantInteractable)
REGISTER_TYPE_AS("QuestDependantInteractable.Data", QuestDependantInteractable::Data)

void QuestDependantInteractable::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("used", used);
}

bool QuestDependantInteractable::EventOccured() const
{
    return Core::Model<Models::QuestsLifecycleModel>()->EventOccured(_questEvent);
}

void QuestDependantInteractable::Use()
{
    // Asked here too, so a call that comes before the quest event, or after the first use, changes
    // nothing.
    if (!CanUse())
        return;
    // Marked before the event is fired.
    _data->WriteData([this] { _data->used = true; });
    _onUse();
}

void QuestDependantInteractable::OnEnable()
{
    Core::Storage::LoadRecord(_data);
}

void QuestDependantInteractable::OnDisable()
{
    if (const auto storage = Core::Model<Core::Storage::StorageModel>()) // there is none when the game closes
        storage->Release(*_data);
}

void QuestDependantInteractable::Describe(Fields& fields)
{
    ClosedThing::Describe(fields);
    fields("_data", _data);
    fields("_questEvent", _questEvent);
    fields("_onUse", _onUse);
}
} // namespace Game::QuestSystem::Map::Extra::Environment
