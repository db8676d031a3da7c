/*
 * Connects a chest to its saved filling. Loading uses the object's own _data, while reading the
 * time and drawing items go through Filling(), which a derived chest can redirect.
 */
#include "world/treasure/TreasureLootObject.h"

#include "core/ModelsSystem.h"

namespace Game
{
REGISTER_TYPE(TreasureLootObject)
REGISTER_TYPE_AS("TreasureLootObject.Data", TreasureLootObject::Data)

std::int64_t TreasureLootObject::TimeSpawnTicks() const
{
    const std::shared_ptr<TreasureFilling> filling = Filling();
    // Reading the time can therefore change the record, if the stored wait is too long.
    filling->LimitWait(RespawnSec());
    return filling->TimeSpawnTicks;
}

void TreasureLootObject::GenerateItems()
{
    const std::shared_ptr<TreasureFilling> filling = Filling();
    // Cleared first, so that the new items replace the old ones instead of joining them.
    filling->ClearLootItems();
    for (const auto& item : Core::Model<Models::TreasureLootModel>()->GetLootItems(_treasureID))
        filling->AddLootItem(item);
}

void TreasureLootObject::UUIDInitialize()
{
    // The record must be loaded before OnDataInitialize is told of it.
    InitializeData();
    OnDataInitialize();
}

void TreasureLootObject::InitializeData()
{
    Core::Storage::LoadRecord(_data);
    _data->OnLoad(_respawnSec);
}

void TreasureLootObject::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_treasureID", _treasureID);
    fields("_renderers", _renderers);
    fields("_respawnSec", _respawnSec);
}
} // namespace Game
