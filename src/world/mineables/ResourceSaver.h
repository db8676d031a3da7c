#pragma once

#include "core/ModelsSystem.h"
#include "persistence/StorageModel.h"

namespace Game
{
// The amount left of one resource, and when it is whole again (UTC).
struct SavedResource
{
    float resourceValue = 0;
    std::int64_t timeSpawnTicks = 0;
    bool operator==(const SavedResource&) const = default;
    void Describe(Fields& fields)
    {
        fields("resourceValue", resourceValue);
        fields("timeSpawnTicks", timeSpawnTicks);
    }
};

// Keeps the state of all resources of one kind below its object in one record. They are told apart by their order:
// add new ones at the end.
template <class Resource>
class ResourceSaver : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        std::vector<SavedResource> dataList;
        void Describe(Fields& fields) override
        {
            DataBase::Describe(fields);
            fields("dataList", dataList);
        }
    };

    void Awake() override
    {
        _resources = GetGameObject().template GetComponentsInChildren<Resource>(true);
        for (const Ref<Resource>& resource : _resources)
            Adopt(*resource);
    }
    void OnEnable() override
    {
        const auto storage = Core::Model<Core::Storage::StorageModel>();
        storage->TryProcessing(data);
        for (std::size_t i = 0; i < _resources.size(); ++i)
            Load(*_resources[i], i < data->dataList.size() ? data->dataList[i] : SavedResource());
        Listen(storage->OnPackData, &ResourceSaver::CopyState);
    }
    void OnDisable() override { CopyState(); }
    void Describe(Fields& fields) override { fields("data", data); }

protected:
    virtual void Adopt(Resource&) const {} // called before any of them is enabled
    virtual SavedResource StateOf(const Resource& resource) const = 0;
    virtual void Load(Resource& resource, const SavedResource& saved) const = 0; // made whole if its moment has passed

private:
    void CopyState()
    {
        std::vector<SavedResource> now;
        for (const Ref<Resource>& resource : _resources)
            if (resource)
                now.push_back(StateOf(*resource));
        if (now.size() == _resources.size() && now != data->dataList)
            data->WriteData([&] { data->dataList = std::move(now); });
    }

    std::shared_ptr<Data> data = Share<Data>();
    std::vector<Ref<Resource>> _resources;
};
} // namespace Game
