/*
 * Keeps the last verdict on the game's version in a saved record, and searches a list of versions
 * for the running one.
 */
#include "services/version/VersionModel.h"

#include "core/Order.h"
#include "engine/device/Device.h"

namespace Game::Models
{
REGISTER_TYPE(VersionModel, Order::Model)
REGISTER_TYPE_AS("VersionModel.Data", VersionModel::Data)

void VersionModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("IsLegal", IsLegal);
    fields("VersionLast", VersionLast);
}

void VersionModel::SetIsLegal(bool isLegal)
{
    _data->IsLegal = isLegal;
    // Ties the refusal to this version: VersionController compares it with the running one, so an
    // updated game isn't blocked by the old verdict.
    if (!isLegal)
        _data->VersionLast = Device::Current().appVersion;
    _data->ChangeData();
}

bool VersionModel::IsListed(std::string_view list)
{
    while (!list.empty())
    {
        const auto end = std::min(list.find_first_of("\r\n"), list.size());
        if (list.substr(0, end) == Device::Current().appVersion)
            return true;
        // The last line may lack a line break, and end + 1 would then exceed the size.
        list.remove_prefix(std::min(end + 1, list.size()));
    }
    return false;
}

void VersionModel::OnEnable()
{
    Core::Storage::LoadRecord(_data);
}

void VersionModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_pathAndroid", _pathAndroid);
    fields("_pathIPhone", _pathIPhone);
    fields("_pathStoreAndroid", _pathStoreAndroid);
    fields("_pathStoreIOs", _pathStoreIOs);
    fields("requestSeconds", _requestSeconds);
}
} // namespace Game::Models
