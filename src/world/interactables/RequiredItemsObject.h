#pragma once

#include "engine/scene/SceneEvent.h"
#include "items/definitions/ItemData.h"
#include "persistence/DataBase.h"
#include "world/interactables/ItemsRelatedInteractableBase.h"

namespace Game
{
// Stands in the world as a ghost until the player brings the missing items.
class RequiredItemsObject : public ItemsRelatedInteractableBase
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        bool ItemsPlaced = false;
        void SetItemsPlaced(bool arePlaced);
        void Describe(Fields& fields) override;
    };

    std::vector<std::shared_ptr<SavableItem>> RequiredItems() const override;
    bool CanUse() const override { return !ItemsPlaced(); }
    void Use() override;

    bool ItemsPlaced() const { return _data->ItemsPlaced; }
    void SetItemsPlaced(bool arePlaced) { _data->SetItemsPlaced(arePlaced); } // SetupView shows the change
    void SetupView();
    void SetActiveGhostObject(bool isActive);
    void SetActiveRealObject(bool isActive);

    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Data> _data = Share<Data>();
    bool _ignorSave = false; // begins anew whenever its scene is loaded
    std::vector<RequiredItem> requiredItems;
    Ref<GameObject> _ghostObject; // may be none
    Ref<GameObject> _realObject;  // may be none
    SceneEvent _onItemsPlaced;
    bool processed = false; // a saved state was loaded
};
} // namespace Game
