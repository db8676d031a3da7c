/*
 * Keeps the found medallions as entries of an id and a flag in a saved record, which the count,
 * the lookup and the marking each search from the start. Marking changes the record before
 * OnCollect is raised, so its listeners already read the new state. An id without an entry counts
 * as not collected.
 */
#include "story/quests/MedallionsModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(MedallionsModel, Order::Model)
REGISTER_TYPE_AS("MedallionsModel.Data", MedallionsModel::Data)

void MedallionsModel::CollectableData::Describe(Fields& fields)
{
    fields("id", id);
    fields("collected", collected);
}

void MedallionsModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("collectables", collectables);
}

void MedallionsModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_totalCount", _totalCount);
    fields("_icon", _icon);
}

int MedallionsModel::Collected() const
{
    return static_cast<int>(std::ranges::count(_data->collectables, true, &CollectableData::collected));
}

bool MedallionsModel::IsCollected(std::string_view id) const
{
    const auto found = std::ranges::find(_data->collectables, id, &CollectableData::id);
    return found != _data->collectables.end() && found->collected;
}

void MedallionsModel::SetCollected(std::string_view id)
{
    auto found = std::ranges::find(_data->collectables, id, &CollectableData::id);
    // Here found is the end, so the insertion appends and returns the new entry. A known id reuses
    // its entry, which keeps ids unique.
    if (found == _data->collectables.end())
        found = _data->collectables.insert(found, {.id = std::string(id)});
    found->collected = true;
    _data->ChangeData();
    OnCollect();
}

void MedallionsModel::Clear()
{
    _data->WriteData([this] { _data->collectables.clear(); });
}
} // namespace Game::Models
