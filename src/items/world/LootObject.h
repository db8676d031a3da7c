#pragma once

#include "control/look/RaycastData.h"
#include "core/ids/Ids.h"
#include "core/pools/Cachepool.h"
#include "items/containers/ContainerData.h"
#include "items/containers/ContainersModel.h"
#include "items/world/CellSpawnSettings.h"
#include "ui/views/IView.h"
#include "world/objects/IData.h"

namespace Game
{
// A barrel, box or chest in the world with items in it. The items come from its save, or are chosen by the rules of its
// cells when it is opened for the first time.
class LootObject : public InteractableObject,
                   public IData,
                   public IOutlineTarget,
                   public Core::Pools::IResettable,
                   public IContainerOwner
{
public:
    class Data : public ContainerData
    {
    };

    Game::ItemsContainer& ItemsContainer() override { return _data->ItemsContainer; }
    bool IsSavable() const { return isSavable; }
    bool IsStorage() const { return _isStorage; }                 // the player may put items into it
    int CountOpenStart() const { return _countOpenStart; }        // cells that can be used from the start
    enum ExpandGroup ExpandGroup() const { return _expandGroup; } // the group whose level opens the other cells
    LocalizationKeyID NameKeyID() const { return _nameKeyID; }
    const std::vector<CellSpawnSettings>& CellsSettings() const { return _cellsSettings; }
    const Ref<Views::IView>& InventoryLootView() const { return _inventoryLootView; }

    bool IsCanOpen() const { return IsActiveAndEnabled(); }
    bool IsOpened() const { return _isOpened; }               // its contents are decided
    bool IsEmpty() const { return _isEmpty; }                 // when the player last closed it
    bool IsUsedUp() const { return _isEmpty && !_isStorage; } // nobody opens it again at once

    // Shows the loot window. While the component is disabled, it only decides the contents.
    void Open();
    // Loads the saved items.
    void LoadData();
    // Called when the player closes the window.
    void Close();
    // Resets it as if it had never been opened; its save isn't changed.
    void ResetObject() override;

    Event<> OnOpen;
    Event<> OnClose;

    int GetColor() const override { return 1; }
    bool IsUseWeaponRange() const override { return false; }
    const std::vector<Ref<Renderer>>& GetRenderers() override;

    Game::Uniques Uniques() const override { return {_data}; }
    void UUIDInitialize() override { OnDataInitialize(); }
    void Describe(Fields& fields) override;

private:
    void GenerateContents();
    void OnViewHidden(Ref<Views::IView>);

    std::shared_ptr<Data> _data = Share<Data>();
    bool isSavable = false;
    bool _isStorage = false;
    int _countOpenStart = 0;
    enum ExpandGroup _expandGroup = {};
    LocalizationKeyID _nameKeyID{};
    std::vector<CellSpawnSettings> _cellsSettings; // one for each cell
    std::vector<Ref<Renderer>> _renderers;

    bool _isLoaded = false;
    bool _isOpened = false;
    bool _isEmpty = false;
    Ref<Views::IView> _inventoryLootView;
};

// Passes the container on to the loot window.
class InventoryLootViewControllerData : public Views::IDataViewController
{
public:
    explicit InventoryLootViewControllerData(Ref<Game::LootObject> loot) : LootObject(std::move(loot)) {}

    Ref<Game::LootObject> LootObject;
};
} // namespace Game
