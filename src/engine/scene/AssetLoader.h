#pragma once

#include "engine/Application.h"

// The address of a template that is loaded only when it is needed. Fields for the same template can share a reference.
class AssetReference : public Object
{
public:
    explicit AssetReference(std::string address = {}) : _address(std::move(address)) {}
    const std::string& Address() const { return _address; }
    void Describe(Fields& fields);

private:
    std::string _address; // the template's name
};

// A request for a template, or for a copy of one.
class AssetHandle : public AsyncOperation
{
public:
    explicit AssetHandle(std::string address) : _address(std::move(address)) {}
    const std::string& Address() const { return _address; }
    // None until the request is complete, and if there is no such template.
    const Ref<GameObject>& Result() const { return _result; }

private:
    friend class AssetLoader;
    std::string _address;
    Ref<GameObject> _result;
    Ref<Transform> _parent;
    bool _isCopy = false;
};

// Loads templates by address and counts their uses. Requests are complete in the next frame.
class AssetLoader : public System
{
public:
    static AssetLoader& Current() { return Application::Current().Get<AssetLoader>(); }

    std::shared_ptr<AssetHandle> Load(const AssetReference& reference);
    // A copy, placed under the parent as in the template. None is made if the parent is gone by then.
    std::shared_ptr<AssetHandle> Instantiate(const AssetReference& reference, Ref<Transform> parent = {});
    // Ends one use. Releasing the same load again does nothing.
    void Release(const std::shared_ptr<AssetHandle>& load);
    void ReleaseInstance(const Ref<GameObject>& instance); // destroys it
    // The number of unreleased loads and living copies.
    int UseCount(std::string_view address) const;

    void BeforeFrame() override;

private:
    std::shared_ptr<AssetHandle> Ask(const AssetReference& reference);
    static void Finish(AssetHandle& handle);

    std::vector<std::shared_ptr<AssetHandle>> _asked;
    std::vector<std::shared_ptr<AssetHandle>> _used;
};
