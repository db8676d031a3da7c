#pragma once

#include "base/shelter/ShelterModel.h"
#include "control/look/RaycastData.h"
#include "world/objects/IData.h"

namespace Game
{
class SavableItem;

// Marks the place where a life ended, and keeps the player's things until they are fetched.
class TombModel : public Component, public IData
{
public:
    using Item = std::shared_ptr<SavableItem>;

    class Data : public Core::Storage::DataBase
    {
    public:
        std::uint64_t PlayerLifeTime = 0; // ticks of the game clock
        std::uint32_t PlayerKilled = 0;
        std::string PlayerName;
        int PlayerImageIndex = 0;
        ShelterModelID ShelterID = ShelterModelID::None;
        int ShelterLevel = 0;
        std::vector<Item> Items; // the most important first
        void Describe(Fields& fields) override;
    };

    // Fills a new tomb with copies of the items.
    void Initialize(std::vector<Item> items, Data life);
    const Data& Life() const { return *_data; }
    const std::vector<Item>& Items() const { return _data->Items; }
    void RemoveTombItem(const Item& item);
    void ClearTombItems();
    void ChangeItems() { _data->ChangeData(); } // call it after changing an item in place

    // Removes the tomb from the world for good.
    void DestroyTomb() { OnDestroyTomb(); }
    Event<> OnDestroyTomb;

    Game::Uniques Uniques() const override { return {_data}; }
    void UUIDInitialize() override;
    void Describe(Fields& fields) override { fields("_data", _data); }

private:
    std::shared_ptr<Data> _data = Share<Data>();
};

// Finds the definitions of the loaded items, and removes the tomb on request.
class TombController : public Component
{
public:
    void Start() override { LoadTombItems(); }
    void OnEnable() override { Listen(_tombModel->OnDestroyTomb, &TombController::ReleaseObject); }
    void LoadTombItems();
    void Describe(Fields& fields) override { fields("_tombModel", _tombModel); }

private:
    void ReleaseObject();

    Ref<TombModel> _tombModel;
};

// Lets the player open the tomb that they look at.
class TombInteractable : public OutlineTarget
{
};
} // namespace Game
