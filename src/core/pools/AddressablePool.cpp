/*
 * Loads each asset once for all callers, makes copies of it on request, and unloads it when that
 * is asked for and no copy needs it. The first request for an asset starts a load; later ones join
 * its queue until HandleAssetLoaded moves the entry from _loading to loadedAssetByAssetRef and
 * runs the queued actions. An unload asked for while copies exist or are being made is noted in
 * assetQueueToRelease, and tried again when a copy is released or could not be made.
 */
#include "core/pools/AddressablePool.h"

#include "engine/log/Log.h"

namespace Core::Pools
{
namespace
{
// Works on each list whose entries have an assetReference, const or not, and returns the list's
// end if nothing matches.
template <class List>
auto FindFor(List& list, const Ref<AssetReference>& assetReference)
{
    return std::ranges::find_if(
        list, [&](const auto& entry) { return entry.assetReference.Identity() == assetReference.Identity(); });
}

// Removes and returns the entry whose handle has just completed.
template <class Entry, class Handle>
Entry TakeFor(std::vector<Entry>& list, Handle handle, const AsyncOperation& operation)
{
    // Data and Instancing name their handles differently, so the caller passes the member to
    // compare. The operation must belong to an entry of the list.
    const auto found =
        std::ranges::find_if(list, [&](const Entry& entry) { return (entry.*handle).get() == &operation; });
    Entry entry = std::move(*found);
    list.erase(found);
    return entry;
}
} // namespace

void ActionsPerAssetQueue::QueueActionOnAssetLoaded(const Ref<AssetReference>& assetReference, Action action)
{
    auto entry = FindFor(assetsInLoadingProcess, assetReference);
    // The iterator is replaced by the one that insert returns, since growing the vector can
    // invalidate the old one.
    if (entry == assetsInLoadingProcess.end())
        entry = assetsInLoadingProcess.insert(entry, {assetReference, {}});
    // An empty action is stored too: the entry is what marks the asset as being loaded.
    entry->actions.push_back(std::move(action));
}

void ActionsPerAssetQueue::ExecuteAllActionsForAssetAndClearQueue(const Ref<AssetReference>& assetReference)
{
    const auto entry = FindFor(assetsInLoadingProcess, assetReference);
    if (entry == assetsInLoadingProcess.end())
        return Log::Error(
            "cant find actions for this asset ref: " + (assetReference ? assetReference->Address() : std::string()));
    const std::vector<Action> actions = std::move(entry->actions);
    assetsInLoadingProcess.erase(entry); // before the calls: an action may ask for other assets, or throw
    for (const Action& action : actions)
        if (action)
            action();
}

bool ActionsPerAssetQueue::ActionsAreQueuedForAset(const Ref<AssetReference>& assetReference) const
{
    return FindFor(assetsInLoadingProcess, assetReference) != assetsInLoadingProcess.end();
}

// The result points into the vector, so it holds only until an asset is added to or erased from
// the loaded ones.
AddressablePool::Data* AddressablePool::Find(const Ref<AssetReference>& assetReference)
{
    const auto found = FindFor(loadedAssetByAssetRef, assetReference);
    return found == loadedAssetByAssetRef.end() ? nullptr : &*found;
}

void AddressablePool::LoadAsset(const Ref<AssetReference>& assetReference, std::function<void()> onAssetLoaded)
{
    if (Find(assetReference))
    {
        if (onAssetLoaded)
            onAssetLoaded();
        return;
    }
    // Two requests during one load give a single load and two queued actions.
    if (!actionsQueue.ActionsAreQueuedForAset(assetReference))
    {
        const auto handle = AssetLoader::Current().Load(*assetReference);
        handle->OnCompleted.Add(this, &AddressablePool::HandleAssetLoaded);
        _loading.push_back({assetReference, handle, {}});
    }
    actionsQueue.QueueActionOnAssetLoaded(assetReference, std::move(onAssetLoaded));
}

void AddressablePool::HandleAssetLoaded(AsyncOperation& operation)
{
    // The entry joins the loaded ones before the actions run, because the action queued by
    // InstantiateAsync looks for it there. The reference is copied, as an action may unload the
    // asset and erase the entry.
    const Ref<AssetReference> assetReference =
        loadedAssetByAssetRef.emplace_back(TakeFor(_loading, &Data::assetInMemory, operation)).assetReference;
    actionsQueue.ExecuteAllActionsForAssetAndClearQueue(assetReference);
}

void AddressablePool::InstantiateAsync(
    const Ref<AssetReference>& assetReference, Ref<Transform> parent, OnInstanced onAssetInstanced)
{
    if (!Find(assetReference))
        return LoadAsset(
            assetReference,
            [=, this]
            {
                // An earlier action of the same queue may have unloaded the asset again; without
                // this test the request would start another load.
                if (Find(assetReference))
                    InstantiateAsync(assetReference, parent, onAssetInstanced);
            });
    const auto handle = AssetLoader::Current().Instantiate(*assetReference, std::move(parent));
    handle->OnCompleted.Add(this, &AddressablePool::HandleInstanced);
    // While the entry is in this list, IsInUse counts it, so an unload is put off until the copy
    // is finished.
    _instancing.push_back({assetReference, handle, std::move(onAssetInstanced)});
}

void AddressablePool::HandleInstanced(AsyncOperation& operation)
{
    const Instancing made = TakeFor(_instancing, &Instancing::handle, operation);
    const Ref<GameObject>& instance = made.handle->Result();
    // A copy that failed may have been the last thing that held up an unload, so the waiting list
    // is checked here as well.
    if (Data* const data = Find(made.assetReference); data && instance)
        data->instances.push_back(instance);
    else
        UnloadIfWaiting(made.assetReference);
    if (made.onInstanced)
        made.onInstanced(instance);
}

void AddressablePool::ReleaseInstance(const Ref<GameObject>& instance)
{
    for (Data& data : loadedAssetByAssetRef)
    {
        const auto found = std::ranges::find(data.instances, instance);
        if (!instance || found == data.instances.end())
            continue;
        data.instances.erase(found);
        AssetLoader::Current().ReleaseInstance(instance);
        // The reference is copied because unloading erases data, and the original with it.
        // Returning also ends the loop over the vector that may just have changed.
        return UnloadIfWaiting(Ref(data.assetReference));
    }
    Log::Error("Cant remove instance. Its not in pool");
}

void AddressablePool::UnloadIfWaiting(const Ref<AssetReference>& assetReference)
{
    const Data* const data = Find(assetReference);
    const auto waiting = std::ranges::find(assetQueueToRelease, assetReference);
    // Releasing the last copy doesn't unload an asset by itself; an unload must have been asked
    // for. With two copies out and an unload waiting, the first release stops here and the second
    // one goes on.
    if (!data || IsInUse(*data) || waiting == assetQueueToRelease.end())
        return;
    assetQueueToRelease.erase(waiting);
    UnloadAsset(assetReference);
}

bool AddressablePool::IsInUse(const Data& data) const
{
    return !data.instances.empty() || FindFor(_instancing, data.assetReference) != _instancing.end();
}

void AddressablePool::UnloadAsset(const Ref<AssetReference>& assetReference)
{
    const auto found = FindFor(loadedAssetByAssetRef, assetReference);
    if (found == loadedAssetByAssetRef.end())
        return;
    if (IsInUse(*found))
        return assetQueueToRelease.push_back(assetReference);
    AssetLoader::Current().Release(found->assetInMemory);
    loadedAssetByAssetRef.erase(found);
}

bool AddressablePool::ContainsInstance(const Ref<GameObject>& instance) const
{
    return instance && std::ranges::any_of(
                           loadedAssetByAssetRef, [&](const Data& data)
                           { return std::ranges::find(data.instances, instance) != data.instances.end(); });
}

void AddressablePool::Refresh()
{
    for (Data& data : loadedAssetByAssetRef)
        std::erase_if(data.instances, [](const Ref<GameObject>& instance) { return !instance; });
}
} // namespace Core::Pools
