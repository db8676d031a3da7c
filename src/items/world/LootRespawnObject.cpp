#include "items/world/LootRespawnObject.h"

#include "core/ModelsSystem.h"
#include "items/definitions/ItemsDB.h"
#include "world/time/GameTimeModel.h"

namespace Game
{
using Models::GameTimeModel;

REGISTER_TYPE(LootRespawnObject)
REGISTER_TYPE_AS("LootRespawnObject.Data", LootRespawnObject::Data)

void LootRespawnObject::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_intervalRespawn", _intervalRespawn);
    fields("_lootObject", _lootObject);
}

void LootRespawnObject::OnEnable()
{
    Listen(_lootObject->OnOpen, &LootRespawnObject::OnOpen);
    Listen(_lootObject->OnClose, &LootRespawnObject::OnClose);
    Listen(_lootObject->IsRefilled, &LootRespawnObject::IsRefilled);
}

// Whether the player would find something that has come back while it was shut.
bool LootRespawnObject::IsRefilled()
{
    Load();
    const std::int64_t now = Core::Model<GameTimeModel>()->RealTimeNowTick();
    const auto& times = GetRespawnTimes();
    return times.size() < _lootObject->CellsSettings().size() ||
           std::ranges::any_of(times, [now](std::int64_t time) { return time <= now; });
}

void LootRespawnObject::Load()
{
    if (!std::exchange(_isLoaded, true)) // by now the record has its final name
        Core::Storage::LoadRecord(_data);
}

void LootRespawnObject::Restock()
{
    Load();
    _data->WriteData([&] { _data->RespawnTimes.clear(); });
}

void LootRespawnObject::OnOpen()
{
    Load();
    ItemsContainer& container = _lootObject->ItemsContainer();
    for (const auto& cell : std::vector(container.Cells()))
        if (cell->IsEmpty())
            Wait(*cell);
    container.OnChangeCell.Add(this, &LootRespawnObject::OnChangeCell);
    container.OnAddCell.Add(this, &LootRespawnObject::OnAddCell);
}

void LootRespawnObject::OnClose()
{
    ItemsContainer& container = _lootObject->ItemsContainer();
    container.OnChangeCell.Remove(this, &LootRespawnObject::OnChangeCell);
    container.OnAddCell.Remove(this, &LootRespawnObject::OnAddCell);
    StopWaits();
}

void LootRespawnObject::OnChangeCell(CellModel& cell)
{
    if (!cell.IsEmpty())
        return;
    SetInterval(cell);
    Wait(cell);
}

void LootRespawnObject::OnAddCell(CellModel& cell)
{
    if (cell.IsEmpty())
        Refill(cell);
}

void LootRespawnObject::SetRespawnTime(const CellModel& cell, std::int64_t ticks)
{
    const auto place = static_cast<std::size_t>(cell.Id);
    _data->WriteData(
        [&]
        {
            _data->RespawnTimes.resize(std::max(_data->RespawnTimes.size(), place + 1));
            _data->RespawnTimes[place] = ticks;
        });
}

void LootRespawnObject::SetInterval(const CellModel& cell)
{
    SetRespawnTime(cell, Core::Model<GameTimeModel>()->EndOfWait(IntervalRespawn()));
}

void LootRespawnObject::Refill(CellModel& cell)
{
    const auto place = static_cast<std::size_t>(cell.Id);
    if (!cell.IsEmpty() || place >= _lootObject->CellsSettings().size())
        return;
    CellSpawnSettings::Items present;
    for (const auto& other : _lootObject->ItemsContainer().Cells())
        if (other->IsHasItem())
            present.push_back(other->Item()->ItemData);
    const auto item =
        _lootObject->CellsSettings()[place].GenerateItem(Models::ItemsDB::Instance().ItemDatabase(), present);
    if (!item || item->Count() <= 0)
        return SetInterval(cell); // or it would hold something as soon as he shuts it and opens it again
    cell.SetItem(item);
    SetInterval(cell);
}

void LootRespawnObject::Wait(CellModel& cell)
{
    StopRoutine(Coroutines[cell.Id]);
    Coroutines[cell.Id] = StartRoutine(WaitAndRefill(cell));
}

Routine LootRespawnObject::WaitAndRefill(Ref<CellModel> cell)
{
    const auto time = Core::Model<GameTimeModel>();
    const auto place = static_cast<std::size_t>(cell->Id);
    const std::int64_t saved = place < GetRespawnTimes().size() ? GetRespawnTimes()[place] : 0;
    const std::int64_t end = time->LimitWait(saved, IntervalRespawn());
    if (end != saved)
        SetRespawnTime(*cell, end);
    if (const std::int64_t left = end - time->RealTimeNowTick(); left > 0)
        co_await RealSeconds(GameTimeModel::GetSecondsTotal(left));
    if (cell)
        Refill(*cell);
}

void LootRespawnObject::StopWaits()
{
    for (const auto& [cell, routine] : std::exchange(Coroutines, {}))
        StopRoutine(routine);
}
} // namespace Game
