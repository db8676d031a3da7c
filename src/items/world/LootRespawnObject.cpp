/*
 * Gives the emptied cells of a LootObject new items after an interval. OnOpen starts a routine for
 * each empty cell, which waits until the time in the record and then calls Refill; a cell emptied
 * while the container is open gets a new time and routine. OnClose stops the routines but keeps
 * the times, so a wait that has run out in the meantime is made good at the next opening.
 */
#include "core/ModelsSystem.h"
#include "items/definitions/ItemsDB.h"
#include "items/world/LootObject.h"
#include "world/time/GameTimeModel.h"

namespace Game
{
using Models::GameTimeModel;

// Refills a container: a cell that was emptied gets a new item some time later, also while the game is closed. The
// player sees the item appear, or finds it when the container is next opened.
class LootRespawnObject : public Component, public IData
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        // May be shorter than the list of cells; a missing entry is read as 0.
        std::vector<std::int64_t> RespawnTimes; // UTC ticks, for each cell
        void Describe(Fields& fields) override
        {
            DataBase::Describe(fields);
            fields("RespawnTimes", RespawnTimes);
        }
    };

    const Ref<class LootObject>& LootObject() const { return _lootObject; }
    float IntervalRespawn() const { return static_cast<float>(_intervalRespawn); }
    const std::vector<std::int64_t>& GetRespawnTimes() const { return _data->RespawnTimes; }

    Game::Uniques Uniques() const override { return {_data}; }
    void UUIDInitialize() override { OnDataInitialize(); }
    void OnEnable() override;
    void OnDisable() override { StopWaits(); }
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    void Load();
    void Restock();
    void OnOpen();
    void OnClose();
    void OnChangeCell(CellModel& cell);
    void OnAddCell(CellModel& cell);
    void SetRespawnTime(const CellModel& cell, std::int64_t ticks);
    void SetInterval(const CellModel& cell);
    void Refill(CellModel& cell);
    void Wait(CellModel& cell);
    Routine WaitAndRefill(Ref<CellModel> cell);
    void StopWaits();

    std::shared_ptr<Data> _data = Share<Data>();
    std::int64_t _intervalRespawn = 0; // seconds
    Ref<class LootObject> _lootObject;
    bool _isLoaded = false;
    std::map<int, RoutineId> Coroutines; // by the index of the cell
};
REGISTER_TYPE(LootRespawnObject)
REGISTER_TYPE_AS("LootRespawnObject.Data", LootRespawnObject::Data)

void LootRespawnObject::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_intervalRespawn", _intervalRespawn);
    fields("_lootObject", _lootObject);
}

void LootRespawnObject::Methods(MethodList& list)
{
    Component::Methods(list);
    // Restock is private, so it is listed here to be found by its name.
    list("Restock", &LootRespawnObject::Restock);
}

void LootRespawnObject::OnEnable()
{
    Listen(_lootObject->OnOpen, &LootRespawnObject::OnOpen);
    Listen(_lootObject->OnClose, &LootRespawnObject::OnClose);
}

void LootRespawnObject::Load()
{
    if (!std::exchange(_isLoaded, true)) // by now the record has its final name
        Core::Storage::LoadRecord(_data);
}

// All empty cells get new items when the container is next opened.
void LootRespawnObject::Restock()
{
    Load();
    // With the list empty, WaitAndRefill reads 0 as the saved time of each cell.
    _data->WriteData([&] { _data->RespawnTimes.clear(); });
}

void LootRespawnObject::OnOpen()
{
    Load();
    ItemsContainer& container = _lootObject->ItemsContainer();
    // The loop runs over a copy, so it stays valid even if something that Wait sets off adds a
    // cell.
    for (const auto& cell : std::vector(container.Cells()))
        if (cell->IsEmpty())
            Wait(*cell);
    container.OnChangeCell.Add(this, &LootRespawnObject::OnChangeCell);
    container.OnAddCell.Add(this, &LootRespawnObject::OnAddCell);
}

void LootRespawnObject::OnClose()
{
    ItemsContainer& container = _lootObject->ItemsContainer();
    // OnOpen adds these two handlers each time, so they must be removed here, or they would pile
    // up.
    container.OnChangeCell.Remove(this, &LootRespawnObject::OnChangeCell);
    container.OnAddCell.Remove(this, &LootRespawnObject::OnAddCell);
    StopWaits();
}

void LootRespawnObject::OnChangeCell(CellModel& cell)
{
    // Refill also changes cells, but leaves them with an item, so its own change ends here and
    // starts no wait.
    if (!cell.IsEmpty())
        return;
    // The time must be stored before Wait, as the routine reads it from the record; otherwise it
    // would go by the old one.
    SetInterval(cell);
    Wait(cell);
}

void LootRespawnObject::OnAddCell(CellModel& cell)
{
    // A cell added while the container is open is filled at once, without a wait.
    if (cell.IsEmpty())
        Refill(cell);
}

void LootRespawnObject::SetRespawnTime(const CellModel& cell, std::int64_t ticks)
{
    const auto place = static_cast<std::size_t>(cell.Id);
    _data->WriteData(
        [&]
        {
            // The list grows if needed and never shrinks: with 2 entries and cell 4 it gets max(2,
            // 5) = 5, and entries 2 and 3 are 0.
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
    // The cell may have been filled during the wait, for example by the player. A cell without a
    // rule of its own stays empty.
    if (!cell.IsEmpty() || place >= _lootObject->CellsSettings().size())
        return;
    // The kinds in the other cells are excluded, as in the first draw, so that no item comes
    // twice.
    CellSpawnSettings::Items present;
    for (const auto& other : _lootObject->ItemsContainer().Cells())
        if (other->IsHasItem())
            present.push_back(other->Item()->ItemData);
    const auto item =
        _lootObject->CellsSettings()[place].GenerateItem(Models::ItemsDB::Instance().ItemDatabase(), present);
    // No item leaves the stored time as it is. An item with a count of 0 is a draw of none: the
    // cell stays empty, but a new interval begins.
    if (!item)
        return;
    if (item->Count() > 0)
        cell.SetItem(item);
    SetInterval(cell); // also after a draw of none, or whoever shuts the chest and opens it draws again
}

void LootRespawnObject::Wait(CellModel& cell)
{
    // A cell has one routine at most. For its first wait the map supplies a default id here.
    StopRoutine(Coroutines[cell.Id]);
    Coroutines[cell.Id] = StartRoutine(WaitAndRefill(cell));
}

Routine LootRespawnObject::WaitAndRefill(Ref<CellModel> cell)
{
    const auto time = Core::Model<GameTimeModel>();
    const auto place = static_cast<std::size_t>(cell->Id);
    const std::int64_t saved = place < GetRespawnTimes().size() ? GetRespawnTimes()[place] : 0;
    const std::int64_t end = time->LimitWait(saved, IntervalRespawn());
    // A time that LimitWait has changed is written back, so that the next opening goes on from the
    // same end.
    if (end != saved)
        SetRespawnTime(*cell, end);
    // If the end has passed, left is 0 or less and the refill follows without a wait. This is how
    // time with the container shut or the game closed counts.
    if (const std::int64_t left = end - time->RealTimeNowTick(); left > 0)
        co_await RealSeconds(GameTimeModel::GetSecondsTotal(left));
    // The cell may be gone after the wait, so the reference is tested again.
    if (cell)
        Refill(*cell);
}

void LootRespawnObject::StopWaits()
{
    // The map is emptied before the first routine is stopped; the loop runs over the old contents,
    // which live until it ends.
    for (const auto& [cell, routine] : std::exchange(Coroutines, {}))
        StopRoutine(routine);
}
} // namespace Game
