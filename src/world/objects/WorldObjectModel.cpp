/*
 * Keeps the saved place of a world object and signals its removal. The setters change only the
 * record, through WriteData, while MoveTo changes the transform as well. Components added later
 * get record ids built from the object's own id.
 */
#include "world/objects/WorldObjectModel.h"

namespace Game
{
REGISTER_TYPE(WorldObjectModel)
REGISTER_TYPE_AS("WorldObjectModel.WorldObjectData", WorldObjectModel::WorldObjectData)

void WorldObjectModel::WorldObjectData::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("Position", Position);
    fields("Scale", Scale);
    fields("Rotation", Rotation);
}

void WorldObjectModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_worldObjectID", _worldObjectID);
}

void WorldObjectModel::SetPosition(const Vector3& position)
{
    _data->WriteData([&] { _data->Position = position; });
}

void WorldObjectModel::SetRotation(const Quaternion& rotation)
{
    _data->WriteData([&] { _data->Rotation = rotation; });
}

void WorldObjectModel::SetScale(const Vector3& scale)
{
    _data->WriteData([&] { _data->Scale = scale; });
}

void WorldObjectModel::MoveTo(const Vector3& position, const Quaternion& rotation)
{
    GetTransform().SetPositionAndRotation(position, rotation);
    SetPosition(position);
    SetRotation(rotation);
}

// Swaps the 32 characters before the first dot of the object's id, or its last 32 if it has no
// dot, for the record's id. If the own id is 2 characters, then 32, then ".5", the dot is at 34
// and begin is 2, so the record gets those 2 characters, its former id and ".5". At least 32
// characters must come before the dot.
void WorldObjectModel::Adopt(const Game::Uniques& records) const
{
    constexpr std::size_t idLength = 32; // of an id in a template; the object adds the rest
    const std::string& own = _data->UUID();
    const std::size_t begin = own.find('.') == std::string::npos ? own.size() - idLength : own.find('.') - idLength;
    for (const auto& record : records)
    {
        record->SetUUID(own.substr(0, begin) + record->UUID() + own.substr(begin + idLength));
        record->SetUUIDPrefix(_data->UUIDPrefix());
    }
}

Uniques WorldObjectModel::AllRecords() const
{
    Game::Uniques all;
    for (const Ref<IData>& data : GetGameObject().GetComponentsInChildren<IData>(true))
        std::ranges::move(data->Uniques(), std::back_inserter(all));
    return all;
}

// Only raises the two events, in this order; the forgetting is done by whoever listens.
void WorldObjectModel::Delete()
{
    OnPreDelete();
    OnDelete();
}
} // namespace Game
