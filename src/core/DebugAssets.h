#pragma once

#include "engine/scene/Asset.h"

class GameObject;

// A template that only developers use. It may be missing if it is in a package.
struct DebugAsset
{
    struct Settings
    {
        std::string packageName;
        bool isLocatedInPackage = false;
        std::string prefabPath;
        Ref<Asset> packageAsset;
        std::string packageRootFolder;
        void Describe(Fields& fields);
    };

    std::string debugAssetName;
    Ref<GameObject> prefab;
    Settings settings;

    // Throws std::runtime_error if there is no template.
    const Ref<GameObject>& Prefab() const;
    bool IsLocataedInPackage() const { return settings.isLocatedInPackage; }
    const std::string& PackageName() const { return settings.packageName; }
    bool PackageExist() const { return static_cast<bool>(settings.packageAsset); }
    void ImportPackage() const {} // packages come with the build here
    void DeletePackage() const {}
    void Describe(Fields& fields);
};

// All developers' templates by name.
class DebugAssets : public Asset
{
public:
    // Throws std::runtime_error if there is none of this name.
    const Ref<GameObject>& GetPrefab(std::string_view name) const;
    const Ref<GameObject>& DevChest() const { return GetPrefab("devChest"); }
    const Ref<GameObject>& ProjectView() const { return GetPrefab("projectView"); }
    const std::vector<DebugAsset>& List() const { return _debugAssets; }
    std::vector<DebugAsset> AssetsInPackages() const;
    void Describe(Fields& fields) override;

private:
    std::vector<DebugAsset> _debugAssets;
};

// The scenes that a developer starts the game with, by name.
struct ScenesProfile
{
    std::string coreScene;
    std::string loadingScene;
    std::vector<std::string> environmentScenes;
    void Describe(Fields& fields);
};

NAMED_ENUM(CustomePlayModeStartPoint, CoreScene, LoadingScene)

// Tells where the developers' tools are.
struct BuildSettings
{
    const Ref<class DebugAssets>& DebugAssets() const { return _debugAssets; }
    void RemoveDebugReferences();
    void ManageDevFolders(bool) const {} // this and the next function only do something in the editor
    void ManagePackages(bool) const {}
    void Describe(Fields& fields);

    std::string debugAssetsPath;

private:
    Ref<class DebugAssets> _debugAssets;
};
