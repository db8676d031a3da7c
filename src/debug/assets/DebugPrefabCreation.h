#pragma once

#include "engine/scene/Component.h"
#include "persistence/DataBase.h"

namespace Game::Models
{
struct DebugAssetConfig
{
    std::string debugAssetsName;
    bool spawnOnStart = false;
    void Describe(Fields& fields);
};

// The developers' templates, and which of them are created when the game starts.
class DebugPrefabCreationModel : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        std::vector<DebugAssetConfig> configs;
        SaveTime TimeSave() const override { return SaveTime::Instantly; }
        void Describe(Fields& fields) override;
    };

    const std::shared_ptr<Data>& GetData() const { return _data; }
    const std::vector<DebugAssetConfig>& Configs() const { return _data->configs; }
    void SetConfig(const DebugAssetConfig& config); // for a template that is in the list
    void Describe(Fields& fields) override { fields("_data", _data); }

private:
    std::shared_ptr<Data> _data = Share<Data>();
};
} // namespace Game::Models
