#include "engine/scene/Asset.h"

#include "engine/log/Log.h"

Assets::~Assets()
{
    for (const auto& [name, asset] : _assets)
        asset->OnDisable();
}

Asset& Assets::Add(std::string_view name, std::unique_ptr<Asset> asset)
{
    asset->_name = name;
    Asset& added = *asset;
    auto& place = _assets[std::string(name)];
    if (place)
        Bury(std::move(place));
    place = std::move(asset);
    added.OnEnable();
    return added;
}

Ref<Asset> Assets::FindLoaded(std::string_view name) const
{
    const auto found = _assets.find(name);
    return found == _assets.end() ? Ref<Asset>() : Ref<Asset>(found->second);
}

Ref<Asset> Assets::Load(std::string_view name)
{
    Ref<Asset> found = FindLoaded(name);
    if (!found)
        Log::Error("There is no asset \"" + std::string(name) + "\"");
    return found;
}

Ref<Object> Assets::Resolve(std::string_view name, TypeId type)
{
    const Ref<Asset> asset = FindLoaded(name);
    if (!asset || !Types::Cast(asset.Get(), type))
        throw std::runtime_error("there is no asset \"" + std::string(name) + "\"");
    return asset;
}
