#pragma once

#include "control/look/RaycastData.h"
#include "items/definitions/SavableItem.h"
#include "persistence/DataBase.h"
#include "world/objects/IData.h"

class SpriteRenderer;

namespace Game
{
class ItemsContainer;

// A stack of items in the world. Code that drops an item creates the object and calls SetItemToAdd; code that picks it
// up first puts the item into the player's containers, and then calls PickUp.
class ItemPickup : public InteractableObject, public IData, public IOutlineTarget
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        std::shared_ptr<SavableItem> ItemToAdd;
        bool IsHasItem = false;
        void Describe(Fields& fields) override;
    };

    const std::shared_ptr<SavableItem>& ItemToAdd() const { return _data->ItemToAdd; }
    void SetItemToAdd(std::shared_ptr<SavableItem> item);
    bool IsHasItem() const { return _data->IsHasItem; }
    void SetIsHasItem(bool isHasItem);

    // Destroys the object and its saved records.
    void PickUp();
    // Deletes only the saved records, as the item belongs to another owner from now on.
    void Forget();
    const Ref<Transform>& Root() const { return root; }

    void SetOutlineRenderers(std::vector<Ref<Renderer>> renderers);
    int GetColor() const override { return 1; }
    bool IsUseWeaponRange() const override { return false; }
    const std::vector<Ref<Renderer>>& GetRenderers() override { return _renderers; }

    Game::Uniques Uniques() const override { return {_data}; }
    void UUIDInitialize() override;
    void Describe(Fields& fields) override;

private:
    void Listen();
    void UpdateSpriteIcon();
    void OnStackChanged() { _data->ChangeData(); }
    void OnPropertyChanged(ItemProperty::Value&) { _data->ChangeData(); }

    std::shared_ptr<Data> _data = Share<Data>();
    std::string m_DefaultItem; // the item that is there from the start, if any
    int m_DefaultAmount = 1;
    Ref<Transform> root;       // of the world object
    Ref<SpriteRenderer> _icon; // shows the contents of a bag; may be none
    std::vector<Ref<Renderer>> _renderers;
};

inline constexpr float bagRadius = 0.25f; // the room that an item needs on the ground

// Drops an item as an object of its own kind, which vanishes after a while. It lies on the ground where there is room
// near the place; the container that it comes from doesn't take any.
ItemPickup& PutIntoWorld(
    const std::shared_ptr<SavableItem>& item, const Vector3& place, const GameObject* container = nullptr);
// The same with what was the player's already: it stays until somebody takes it, as the player may be far away.
void LeaveInWorld(const std::shared_ptr<SavableItem>& item, const Vector3& place, const GameObject& container);
// Leaves the contents of a destroyed container in the world, round the place.
void Spill(ItemsContainer& container, const Vector3& place, const GameObject& from);
} // namespace Game
