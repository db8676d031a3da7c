/*
 * Places the tutorial's barrel, coins and loot box, each governed by a stored record that
 * remembers what the player has already used up. Each spawner loads its record when enabled,
 * before it reads a flag from it. Barrel and coins then appear by themselves if the tutorial is
 * still at an early step. The loot box waits for a call of TrySpawnLootBox, unless items were left
 * in it earlier. Deleting the barrel, scattering the coins or emptying the box updates the record.
 */
#include "tutorial/spawners/TutorialSpawners.h"

#include "control/scenes/PlayerScenesModel.h"
#include "core/ids/WorldObjectID.h"
#include "core/ModelsSystem.h"
#include "items/world/CoinObjectsModel.h"
#include "items/world/DropContainerObject.h"
#include "items/world/LootObject.h"
#include "persistence/StorageModel.h"
#include "story/tutorial/TutorialModel.h"
#include "world/objects/WorldObjectCreator.h"

namespace Game
{
using Core::Storage::LoadRecord;

REGISTER_TYPE(TutorialBarrelSpawner)
REGISTER_TYPE_AS("TutorialBarrelSpawner.Data", TutorialBarrelSpawner::Data)
REGISTER_TYPE(TutorialBarrelCoinsSpawner)
REGISTER_TYPE_AS("TutorialBarrelCoinsSpawner.Data", TutorialBarrelCoinsSpawner::Data)
REGISTER_TYPE(TutorialLootBoxSpawner)
REGISTER_TYPE_AS("TutorialLootBoxSpawner.Data", TutorialLootBoxSpawner::Data)

void TutorialBarrelSpawner::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("IsHasObject", IsHasObject);
}

void TutorialBarrelSpawner::SetIsHasObject(bool isHasObject)
{
    _data->WriteData([&] { _data->IsHasObject = isHasObject; });
}

void TutorialBarrelSpawner::OnEnable()
{
    Listen(
        Core::Model<Models::PlayerScenesModel>()->OnPreEnvironmentChange,
        &TutorialBarrelSpawner::OnPreEnvironmentChange);
    // Loading and creating happen only at the first enabling, while the subscription above is made
    // each time.
    if (std::exchange(_inited, true))
        return;
    LoadRecord(_data);
    // The record starts as true, so a new player gets the barrel at steps 0 and 1. From step 2 on
    // it isn't created, even if it was never destroyed.
    if (IsHasObject() && Core::Model<Models::TutorialModel>()->Step() <= 1)
        CreateObject();
}

void TutorialBarrelSpawner::CreateObject()
{
    Transform& place = GetTransform();
    Instance = Core::Model<WorldObjectCreator>()->CreateAsSpawnable(
        _worldObjectID, place.Position(), place.Rotation(), place.LocalScale(), WorldObjectCreator::SpawnedBy(_id),
        place);
    Instance->OnDelete.Add(this, &TutorialBarrelSpawner::OnDelete);
}

void TutorialBarrelSpawner::OnDelete()
{
    Instance.Remove(&WorldObjectModel::OnDelete, this, &TutorialBarrelSpawner::OnDelete);
    SetIsHasObject(false);
}

// Removes the barrel with its scene, but doesn't count it as destroyed, so that it comes back with the scene.
void TutorialBarrelSpawner::OnPreEnvironmentChange()
{
    if (!Instance)
        return;
    // Has to come before Delete, or OnDelete would record the barrel as gone for good.
    Instance->OnDelete.Remove(this, &TutorialBarrelSpawner::OnDelete);
    Instance->Delete();
}

void TutorialBarrelSpawner::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_id", _id);
    fields("_worldObjectID", _worldObjectID);
}

void TutorialBarrelCoinsSpawner::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("NeedSpawnCoins", NeedSpawnCoins);
}

void TutorialBarrelCoinsSpawner::SetNeedSpawnCoins(bool isNeeded)
{
    _data->WriteData([&] { _data->NeedSpawnCoins = isNeeded; });
}

void TutorialBarrelCoinsSpawner::OnEnable()
{
    LoadRecord(_data);
    // Unlike the barrel, the coins need exactly step 0.
    if (!NeedSpawnCoins() || Core::Model<Models::TutorialModel>()->Step() != 0)
        return;
    const Vector3 place = GetTransform().Position();
    Core::Model<Models::CoinObjectsModel>()->SpawnAtPosition(
        _coinsCount, place, place + _dropShiftPosition, 2, "TutorialBarrel");
    // This flag is what keeps a later enabling from scattering the coins again.
    SetNeedSpawnCoins(false);
}

void TutorialBarrelCoinsSpawner::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_coinsCount", _coinsCount);
    fields("_dropShiftPosition", _dropShiftPosition);
}

void TutorialLootBoxSpawner::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("isLootBoxCollected", isLootBoxCollected);
}

void TutorialLootBoxSpawner::SetIsLootBoxCollected(bool isCollected)
{
    _data->WriteData([&] { _data->isLootBoxCollected = isCollected; });
}

void TutorialLootBoxSpawner::Awake()
{
    // The first spawner to wake stays the shared one; later ones don't replace it.
    if (!Instance)
        Instance = this;
}

void TutorialLootBoxSpawner::OnEnable()
{
    if (_inited)
        return;
    LoadRecord(_data);
    // Set before the event, so that its listeners already find Inited true and the record loaded.
    _inited = true;
    OnInit();
    if (HasLeftovers())
        TrySpawnLootBox();
}

bool TutorialLootBoxSpawner::HasLeftovers() const
{
    if (IsLootBoxCollected())
        return false;
    // The contents have to be loaded before the cells are counted. Of 8 cells, 6 empty ones mean
    // leftovers (6 < 8); 8 empty ones mean none.
    Loot()->LoadData();
    return Loot()->ItemsContainer().GetEmptyCellsCount() < Loot()->ItemsContainer().CountCells();
}

Ref<LootObject> TutorialLootBoxSpawner::Loot() const
{
    // Looked up at each call. The box may still be inactive when HasLeftovers asks.
    return _lootBoxObject->GetComponentInChildren<LootObject>(true);
}

void TutorialLootBoxSpawner::TrySpawnLootBox()
{
    // Also hides the box if it has been collected already.
    _lootBoxObject->SetActive(!IsLootBoxCollected());
    if (IsLootBoxCollected())
        return;
    _lootBoxObject->GetComponentInChildren<Sundrift::DropContainerObject>(true)->Place(GetTransform().Position(), 0.1f);
    StopListening(); // this method may be called again
    Listen(Loot()->ItemsContainer().OnChangeCell, &TutorialLootBoxSpawner::OnChangeCell);
}

void TutorialLootBoxSpawner::OnChangeCell(CellModel&)
{
    // Taking one item isn't enough: with three filled cells, only the change that empties the last
    // one gets past this check.
    if (!std::ranges::all_of(Loot()->ItemsContainer().Cells(), [](const auto& cell) { return cell->IsEmpty(); }))
        return;
    StopListening();
    // Recorded before the event, so that listeners already see the box as collected.
    SetIsLootBoxCollected(true);
    OnLootBoxCollected();
}

bool TutorialLootBoxSpawner::IsSpawnedLootObject(const Ref<LootObject>& loot) const
{
    // The first test keeps an empty reference from matching when no loot object is found.
    return loot && loot == Loot();
}

void TutorialLootBoxSpawner::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_lootBoxObject", _lootBoxObject);
    fields("_lootBoxIcon", _lootBoxIcon);
}
} // namespace Game
