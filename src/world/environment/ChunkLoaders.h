#pragma once

#include "core/ids/Ids.h"
#include "core/providers/Provider.h"
#include "engine/math/Vectors.h"
#include "engine/object/Event.h"

class RegionLoader;

// How much of a large scene is loaded around the player.
namespace Game
{
namespace Providers
{
class ChunkLoadersConfig : public Asset
{
public:
    const Vector3& LoadSize() const { return _loadSize; } // metres from side to side
    void Describe(Fields& fields) override { fields("_loadSize", _loadSize); }

private:
    Vector3 _loadSize{200, 200, 200};
};

// Holds a config that several users share.
class ChunkLoadersConfigVariable : public Asset
{
public:
    const Ref<ChunkLoadersConfig>& Value() const { return _value; }
    void SetValue(Ref<ChunkLoadersConfig> config) { _value = std::move(config); }
    void ResetValue() { _value = nullptr; }
    void Describe(Fields& fields) override { fields("value", _value); }

private:
    Ref<ChunkLoadersConfig> _value;
};

class ChunkLoadersConfigProvider
    : public Core::Providers::ProviderScriptable<EnvironmentSceneID, Ref<ChunkLoadersConfig>>
{
public:
    // The default config for a scene that isn't in the table.
    Ref<ChunkLoadersConfig> Item(EnvironmentSceneID id) const override;
    void Describe(Fields& fields) override;

private:
    Ref<ChunkLoadersConfig> _defaultConfig;
};

// Gives access to the player's region loader.
class ChunkLoadersProvider : public Component
{
public:
    const Ref<class RegionLoader>& RegionLoader() const { return _regionLoader; }
    void Describe(Fields& fields) override { fields("_regionLoader", _regionLoader); }

private:
    Ref<class RegionLoader> _regionLoader;
};
} // namespace Providers

namespace Models
{
// Announces that another table of sizes applies.
class ChunksLoadersModel : public Component
{
public:
    Event<> OnChunkLoadersConfigChanged;
    void ChangeChunkLoaderConfig() { OnChunkLoadersConfigChanged(); }
};
} // namespace Models
} // namespace Game
