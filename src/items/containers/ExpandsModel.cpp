/*
 * Holds how far the containers of each group are expanded and keeps the levels in a stored record.
 * OnEnable loads the record, completes its list from the defaults and subscribes to the model of
 * each group. From then on ExpandCells raises a level, and its event leads to ChangeData on the
 * record.
 */
#include "items/containers/ExpandsModel.h"

#include "core/ids/ItemIDs.h"
#include "core/Order.h"

namespace Game
{
void ExpandModel::Initialization(int level, int max)
{
    _expandLevel = level;
    _expandLevelMax = max;
}

void ExpandModel::ExpandCells()
{
    if (!IsMaxLevel())
        OnExpand(++_expandLevel);
}

void ExpandModel::Describe(Fields& fields)
{
    fields("_expandLevel", _expandLevel);
    fields("_expandLevelMax", _expandLevelMax);
    // IsMaxLevel tests for equality, so a level of 9 with a maximum of 4 would never count as the
    // highest; here it becomes 4.
    if (fields.IsReading())
        _expandLevel = std::min(_expandLevel, _expandLevelMax); // a damaged save may hold any number
}

void ExpandModelInfo::Describe(Fields& fields)
{
    fields("ExpandGroupID", ExpandGroupID);
    fields("ExpandModel", ExpandModel);
}
} // namespace Game

namespace Game::Models
{
REGISTER_TYPE(ExpandsModel, Order::Model)
REGISTER_TYPE_AS("ExpandsModel.Data", ExpandsModel::Data)

void ExpandsModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("Expands", Expands);
}

void ExpandsModel::OnEnable()
{
    const std::vector<ExpandModelInfo> defaults = _data->Expands;
    Core::Storage::LoadRecord(_data);
    // Adds the groups that a damaged or old save lacks.
    std::vector<ExpandModelInfo>& expands = _data->Expands;
    for (std::size_t i = 0; i < defaults.size(); ++i)
        if (i >= expands.size())
            expands.push_back(defaults[i]);
        else if (!expands[i].ExpandModel)
            expands[i] = defaults[i];
    for (const ExpandModelInfo& info : expands)
    {
        // Removed first so that a second OnEnable doesn't subscribe twice.
        info.ExpandModel->OnExpand.Remove(this, &ExpandsModel::OnExpand);
        info.ExpandModel->OnExpand.Add(this, &ExpandsModel::OnExpand);
    }
}

std::shared_ptr<ExpandModel> ExpandsModel::Get(ExpandGroup group) const
{
    if (group == ExpandGroup::None)
        return Share<ExpandModel>();
    // The index is the group's value less one, so value 1 is at index 0; at() throws for a group
    // beyond the list.
    return _data->Expands.at(static_cast<std::size_t>(group) - 1).ExpandModel;
}

void ExpandsModel::Describe(Fields& fields)
{
    fields("_data", _data);
}
} // namespace Game::Models
