#pragma once

#include "control/look/RaycastData.h"
#include "items/containers/ContainerData.h"
#include "items/containers/ContainersModel.h"
#include "world/objects/IData.h"

namespace Game
{
// A barrel, box or chest of the world with items in it.
class LootObject : public InteractableObject, public IData, public IContainerOwner
{
public:
    class Data : public ContainerData
    {
    };

    Game::ItemsContainer& ItemsContainer() override { return _data->ItemsContainer; }
    int CountOpenStart() const { return _countOpenStart; } // cells that can be used from the start
    bool IsEmpty() const { return _isEmpty; }              // when it was last closed

    // Brings the saved items into memory.
    void LoadData();
    // The player has done with it.
    void Close();
    Event<> OnClose;

    Game::Uniques Uniques() const override { return {_data}; }
    void UUIDInitialize() override { OnDataInitialize(); }
    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Data> _data = Share<Data>();
    int _countOpenStart = 0;
    bool _isLoaded = false;
    bool _isEmpty = false;
};
} // namespace Game
