#pragma once

#include "engine/scene/AssetLoader.h"

#include <functional>

namespace Core::Pools
{
// The actions that wait for assets to be loaded, in the order in which they were added.
class ActionsPerAssetQueue
{
public:
    using Action = std::function<void()>;

    void QueueActionOnAssetLoaded(const Ref<AssetReference>& assetReference, Action action); // may be empty
    // If an action throws, the actions after it are dropped.
    void ExecuteAllActionsForAssetAndClearQueue(const Ref<AssetReference>& assetReference);
    // True while the asset is being loaded.
    bool ActionsAreQueuedForAset(const Ref<AssetReference>& assetReference) const;

private:
    struct ActionsPerAsset
    {
        Ref<AssetReference> assetReference;
        std::vector<Action> actions;
    };
    std::vector<ActionsPerAsset> assetsInLoadingProcess;
};

// Things that are too large to be part of the scenes, such as the weapons in the player's hand: each is loaded once for
// all callers, and released when it is no longer wanted and its last copy is gone.
class AddressablePool : public Object
{
public:
    using OnInstanced = std::function<void(const Ref<GameObject>&)>;

    void LoadAsset(const Ref<AssetReference>& assetReference, std::function<void()> onAssetLoaded);
    // Calls onAssetInstanced with none if there is no such asset.
    void InstantiateAsync(
        const Ref<AssetReference>& assetReference, Ref<Transform> parent, OnInstanced onAssetInstanced);
    void ReleaseInstance(const Ref<GameObject>& instance);
    // Unloads the asset at once, or with its last copy.
    void UnloadAsset(const Ref<AssetReference>& assetReference);
    bool ContainsInstance(const Ref<GameObject>& instance) const;
    // Forgets copies that were destroyed elsewhere. It unloads nothing.
    void Refresh();

private:
    struct Data
    {
        Ref<AssetReference> assetReference;
        std::shared_ptr<AssetHandle> assetInMemory;
        std::vector<Ref<GameObject>> instances;
    };
    struct Instancing
    {
        Ref<AssetReference> assetReference;
        std::shared_ptr<AssetHandle> handle;
        OnInstanced onInstanced;
    };
    Data* Find(const Ref<AssetReference>& assetReference);
    bool IsInUse(const Data& data) const; // also by a copy that is still being made
    void UnloadIfWaiting(const Ref<AssetReference>& assetReference);
    void HandleAssetLoaded(AsyncOperation& operation);
    void HandleInstanced(AsyncOperation& operation);

    std::vector<Data> loadedAssetByAssetRef; // in the order they were loaded
    ActionsPerAssetQueue actionsQueue;
    std::vector<Ref<AssetReference>> assetQueueToRelease; // to be unloaded when their last copies are gone
    std::vector<Data> _loading;
    std::vector<Instancing> _instancing;
};
} // namespace Core::Pools
