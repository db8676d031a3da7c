#pragma once

#include "control/look/RaycastData.h"
#include "persistence/DataBase.h"
#include "world/objects/IData.h"

namespace Game
{
// A place where there is always something to take: fruit of a tree, stones of a beach. Once taken, it grows back after
// a time of play near it.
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
    float RemainingTime() const { return _data->RemainingTime; } // seconds until it is there again
    void SetRemainingTime(float seconds);
    bool IsHasItem() const { return RemainingTime() == 0; }

    void StartSpawn(); // it was taken
    void UpdateTimeRemaining(float deltaTime);
    Event<> OnBeginSpawn;

    // Only where the player put it down: its record has its name by then.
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

// Lets such a place grow back, and shows whether it has.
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
    std::vector<Ref<Component>> _crop; // switched off while there is nothing to take
    std::vector<Ref<Renderer>> _renderers;
};
} // namespace Game
