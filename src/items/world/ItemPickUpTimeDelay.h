#pragma once

#include "control/look/RaycastData.h"
#include "persistence/DataBase.h"
#include "world/objects/IData.h"

namespace Game
{
// A place where items grow again: fruit of a tree, stones of a beach. After the player has taken them, they grow back
// while the player is near.
class ItemPickUpTimeDelayModel : public InteractableObject, public IData
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        float RemainingTime = 0;
        void Describe(Fields& fields) override;
    };

    const std::string& ItemName() const { return _itemName; }
    int ItemCount() const { return _itemCount; }
    float SpawnTime() const { return _spawnTime; }
    float RemainingTime() const { return _data->RemainingTime; } // seconds until the item is there again
    void SetRemainingTime(float seconds);
    bool IsHasItem() const { return RemainingTime() == 0; }

    void StartSpawn(); // after the item was taken
    void UpdateTimeRemaining(float deltaTime);
    Event<> OnBeginSpawn;

    // Only used for places that the player has put down: then the record gets its name here.
    Game::Uniques Uniques() const override { return {_data}; }
    void UUIDInitialize() override;

    void Awake() override;
    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Data> _data = Share<Data>();
    std::string _itemName;
    int _itemCount = 1;
    float _spawnTime = 0;
};

// Makes the items of such a place grow back, and shows whether they have.
class ItemPickUpTimeDelayController : public InteractableObject, public IOutlineTarget
{
public:
    int GetColor() const override { return 1; }
    bool IsUseWeaponRange() const override { return false; }
    const std::vector<Ref<Renderer>>& GetRenderers() override { return _renderers; }

    void Update() override;
    void Describe(Fields& fields) override;

private:
    Ref<ItemPickUpTimeDelayModel> _model;
    std::vector<Ref<Component>> _crop; // disabled while there is nothing to take
    std::vector<Ref<Renderer>> _renderers;
};
} // namespace Game
