/*
 * Looks up developers' templates by name and lists the fields of the types involved. GetPrefab
 * finds the entry and leaves it to that entry's Prefab to return the template or throw, so a
 * caller gets either a template that is set or an exception.
 */
#include "core/DebugAssets.h"

#include "engine/log/Log.h"
#include "engine/scene/GameObject.h"

REGISTER_TYPE(DebugAssets)

void DebugAsset::Settings::Describe(Fields& fields)
{
    fields("packageName", packageName);
    fields("isLocatedInPackage", isLocatedInPackage);
    fields("prefabPath", prefabPath);
    fields("packageAsset", packageAsset);
    fields("packageRootFolder", packageRootFolder);
}

void DebugAsset::Describe(Fields& fields)
{
    fields("debugAssetName", debugAssetName);
    fields("prefab", prefab);
    fields("settings", settings);
}

const Ref<GameObject>& DebugAsset::Prefab() const
{
    if (prefab)
        return prefab;
    // For a packaged asset the text also tells whether its package is there; "True" means that
    // only the template is missing.
    throw std::runtime_error(
        IsLocataedInPackage()
            ? std::string("Cant load debug asset from package.  PackageExist: ") + (PackageExist() ? "True" : "False")
            : "Debug asset is not assigned");
}

const Ref<GameObject>& DebugAssets::GetPrefab(std::string_view name) const
{
    // Names must match exactly, and among duplicates the first entry wins.
    const auto found = std::ranges::find(_debugAssets, name, &DebugAsset::debugAssetName);
    if (found == _debugAssets.end())
        throw std::runtime_error("debug asset not exist");
    return found->Prefab();
}

std::vector<DebugAsset> DebugAssets::AssetsInPackages() const
{
    // Holds copies, so changes to them do not reach the list.
    std::vector<DebugAsset> assets;
    std::ranges::copy_if(_debugAssets, std::back_inserter(assets), &DebugAsset::IsLocataedInPackage);
    return assets;
}

void DebugAssets::Describe(Fields& fields)
{
    fields("_debugAssets", _debugAssets);
}

void BuildSettings::RemoveDebugReferences()
{
    // From here on DebugAssets() returns null, so callers must check it before they look up a
    // template.
    _debugAssets = nullptr;
    Log::Info("debug assets removed");
}

void ScenesProfile::Describe(Fields& fields)
{
    fields("coreScene", coreScene);
    fields("loadingScene", loadingScene);
    fields("environmentScenes", environmentScenes);
}

void BuildSettings::Describe(Fields& fields)
{
    fields("debugAssetsPath", debugAssetsPath);
    fields("_debugAssets", _debugAssets);
}
