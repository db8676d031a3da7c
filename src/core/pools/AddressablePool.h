#pragma once

#include "engine/scene/AssetLoader.h"

#include <functional>

namespace Core::Pools
{
// Who waits for which asset to be loaded, in the order they asked.
class ActionsPerAssetQueue
{
public:
    using Action = std::function<void()>;

    void QueueActionOnAssetLoaded(const Ref<AssetReference>& assetReference, Action action); // may be empty
    // An action that throws ends it; nobody waits any more then.
    void ExecuteAllActionsForAssetAndClearQueue(const Ref<AssetReference>& assetReference);
    // It is being loaded.
    bool ActionsAreQueuedForAset(const Ref<AssetReference>& assetReference) const;

private:
    struct ActionsPerAsset
    {
        Ref<AssetReference> assetReference;
        std::vector<Action> actions;
    };
    std::vector<ActionsPerAsset> assetsInLoadingProcess;
};

// Things that are too large to stand in the scenes, such as the weapons in the player's hand: each is loaded once for
// all who ask, and let go when it is no longer wanted and its last copy is gone.
class AddressablePool : public Object
{
public:
    using OnInstanced = std::function<void(const Ref<GameObject>&)>;

    void LoadAsset(const Ref<AssetReference>& assetReference, std::function<void()> onAssetLoaded);
    // The copy is none if there is no such asset.
    void InstantiateAsync(
        const Ref<AssetReference>& assetReference, Ref<Transform> parent, OnInstanced onAssetInstanced);
    void ReleaseInstance(const Ref<GameObject>& instance);
    // Now, or with its last copy.
    void UnloadAsset(const Ref<AssetReference>& assetReference);
    bool ContainsInstance(const Ref<GameObject>& instance) const;
    // Forgets copies that were destroyed elsewhere. Unloads nothing.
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
    std::vector<Ref<AssetReference>> assetQueueToRelease; // wanted gone while copies of them live
    std::vector<Data> _loading;
    std::vector<Instancing> _instancing;
};
} // namespace Core::Pools
