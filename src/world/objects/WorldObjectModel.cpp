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

Uniques WorldObjectModel::AllRecords() const
{
    Game::Uniques all;
    for (const Ref<IData>& data : GetGameObject().GetComponentsInChildren<IData>(true))
        std::ranges::move(data->Uniques(), std::back_inserter(all));
    return all;
}

void WorldObjectModel::Delete()
{
    OnPreDelete();
    OnDelete();
}
} // namespace Game
