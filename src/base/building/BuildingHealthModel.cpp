/*
 * Keeps the saved health of a breakable thing and raises events as it changes. The record is
 * loaded once, by OnEnable or by UUIDInitialize, whichever is first allowed to do so. Later, each
 * change goes through SetHealth, which writes the record, reports the change and then deals with
 * death.
 */
#include "base/building/BuildingHealthModel.h"

#include "core/ModelsSystem.h"
#include "persistence/StorageModel.h"
#include "world/objects/WorldObjectModel.h"

namespace Game
{
using Core::Storage::StorageModel;

REGISTER_TYPE(BuildingHealthModel)
REGISTER_TYPE_AS("BuildingHealthModel.Data", BuildingHealthModel::Data)

void BuildingHealthModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("Health", Health);
}

void BuildingHealthModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_healthMax", _healthMax);
    fields("_deleteDataAdterDeath", _deleteDataAdterDeath);
}

void BuildingHealthModel::OnEnable()
{
    const Ref<WorldObjectModel> worldObject = GetGameObject().GetComponentInParent<WorldObjectModel>();
    if (worldObject && worldObject->WorldObjectCreationType() == WorldObjectCreationType::None)
        return; // the object is still being created, and the record gets another name first
    if (worldObject && !dataProcessed)
        worldObject->Adopt(Uniques());
    Load();
}

void BuildingHealthModel::UUIDInitialize()
{
    Load();
    OnDataInitialize();
}

void BuildingHealthModel::Load()
{
    // The flag is set before loading, so enabling the component again can't replace the current
    // health.
    if (!std::exchange(dataProcessed, true))
        Core::Storage::LoadRecord(_data);
}

void BuildingHealthModel::SetHealthMax(float healthMax)
{
    _healthMax = healthMax;
    OnChangeHealth();
}

void BuildingHealthModel::SetHealth(float health)
{
    // A health of 30 adjusted by -50 is stored as -20, which counts as dead.
    _data->WriteData([&] { _data->Health = health; });
    OnChangeHealth();
    if (!IsDead())
        return;
    // Listeners of OnDeath run while the record is still stored and tracked.
    OnDeath();
    if (!_deleteDataAdterDeath)
        return;
    const auto storage = Core::Model<StorageModel>();
    storage->Clear(*_data);
    storage->Untracking(*_data);
}
} // namespace Game
