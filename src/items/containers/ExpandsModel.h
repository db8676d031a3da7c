#pragma once

#include "core/ids/Ids.h"
#include "engine/scene/Component.h"
#include "persistence/DataBase.h"

namespace Game
{
// How many extra cells were bought for the containers of one group.
class ExpandModel : public Object
{
public:
    int ExpandLevel() const { return _expandLevel; }
    int ExpandLevelMax() const { return _expandLevelMax; }
    bool IsMaxLevel() const { return _expandLevel == _expandLevelMax; }
    // Adds one cell after a purchase. Does nothing at the highest level.
    void ExpandCells();
    void Initialization(int level, int max);
    void Describe(Fields& fields);

    Event<int> OnExpand; // the new level

private:
    int _expandLevel = 0;
    int _expandLevelMax = 0;
};

struct ExpandModelInfo
{
    int ExpandGroupID = 0;
    std::shared_ptr<Game::ExpandModel> ExpandModel = Share<Game::ExpandModel>();
    void Describe(Fields& fields);
};
} // namespace Game

namespace Game::Models
{
// The expansion of all groups: a cell that was bought for one basic chest opens in every basic chest.
class ExpandsModel : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        std::vector<ExpandModelInfo> Expands; // in the order of the groups
        void Describe(Fields& fields) override;
    };

    // For None, returns a model that can't be expanded.
    std::shared_ptr<ExpandModel> Get(ExpandGroup group) const;
    const std::vector<ExpandModelInfo>& Expands() const { return _data->Expands; }

    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    void OnExpand(int) { _data->ChangeData(); }

    std::shared_ptr<Data> _data = Share<Data>();
};
} // namespace Game::Models
