/*
 * Collects requests for templates and carries them out at the start of the next frame. Ask puts
 * each handle both in _asked, which BeforeFrame empties, and in _used, which UseCount looks
 * through. A load stays in use until it is released, a copy until its object is gone.
 */
#include "engine/scene/AssetLoader.h"

#include "engine/log/Log.h"
#include "engine/object/Fields.h"
#include "engine/scene/Asset.h"
#include "engine/scene/Template.h"

REGISTER_TYPE(AssetReference)

void AssetReference::Describe(Fields& fields)
{
    fields("address", _address);
}

std::shared_ptr<AssetHandle> AssetLoader::Ask(const AssetReference& reference)
{
    auto handle = Share<AssetHandle>(reference.Address());
    _asked.push_back(handle);
    _used.push_back(handle);
    return handle;
}

std::shared_ptr<AssetHandle> AssetLoader::Load(const AssetReference& reference)
{
    return Ask(reference);
}

std::shared_ptr<AssetHandle> AssetLoader::Instantiate(const AssetReference& reference, Ref<Transform> parent)
{
    const auto handle = Ask(reference);
    handle->_isCopy = true;
    handle->_parent = std::move(parent);
    return handle;
}

void AssetLoader::Release(const std::shared_ptr<AssetHandle>& load)
{
    std::erase(_used, load);
}

void AssetLoader::ReleaseInstance(const Ref<GameObject>& instance)
{
    if (!instance)
        return;
    // Only copies match, so plain loads of the template keep their use.
    std::erase_if(_used, [&](const auto& handle) { return handle->_isCopy && handle->_result == instance; });
    Destroy(instance);
}

int AssetLoader::UseCount(std::string_view address) const
{
    // A copy counts while it is pending or its object lives. Two loads, one pending copy and one
    // destroyed copy make 3.
    return static_cast<int>(std::ranges::count_if(
        _used, [&](const auto& handle)
        { return handle->_address == address && (!handle->_isCopy || !handle->IsDone() || handle->_result); }));
}

void AssetLoader::BeforeFrame()
{
    if (_asked.empty())
        return;
    // Drops copies whose object was destroyed elsewhere or never made.
    std::erase_if(_used, [](const auto& handle) { return handle->_isCopy && handle->IsDone() && !handle->_result; });
    // The list is taken out first, so a listener may ask for more; that waits for the next frame.
    for (const auto& handle : std::exchange(_asked, {}))
        try
        {
            Finish(*handle);
            handle->Complete();
        }
        catch (...)
        {
            Log::Exception("A listener to the loading of \"" + handle->_address + "\" failed: ");
        }
}

void AssetLoader::Finish(AssetHandle& handle)
{
    // A failure leaves the result empty, but BeforeFrame still completes the handle, so whoever
    // waits for it goes on.
    try
    {
        const Ref<GameObject> found = Assets::Current().FindTemplate(handle._address);
        if (!handle._isCopy)
            handle._result = found;
        else if (handle._parent || !handle._parent.Identity())
            handle._result = ::Instantiate(found, handle._parent);
    }
    catch (...)
    {
        Log::Exception("Can't load \"" + handle._address + "\": ");
    }
}
