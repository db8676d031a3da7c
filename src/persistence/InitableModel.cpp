/*
 * Loads a model's record once, at the first enabling or an earlier Init, and calls OnInited at
 * each enabling.
 */
#include "persistence/InitableModel.h"

#include "core/ModelsSystem.h"
#include "persistence/StorageModel.h"

namespace Core::Storage
{
void InitableModel::OnEnable()
{
    Init();
    OnInited();
}

void InitableModel::Init()
{
    // Set before loading, so a nested call returns at once.
    if (std::exchange(_inited, true))
        return;
    if (const auto record = DataBase())
        LoadRecord(record);
}

void InitableModel::SaveData()
{
    if (const auto record = DataBase())
        Core::Model<StorageModel>()->SaveIfChanged(*record);
}
} // namespace Core::Storage
