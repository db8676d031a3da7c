/*
 * Decides what a container holds and runs its loot window. Open loads the record if it is savable,
 * draws the contents if there are no cells yet, shows the window and raises OnOpen. When the
 * window is hidden, OnViewHidden calls Close, which notes whether anything is left and raises
 * OnClose.
 */
#include "items/world/LootObject.h"

#include "core/ids/ViewConfigID.h"
#include "engine/render/Outline.h"
#include "engine/render/Renderer.h"
#include "items/definitions/ItemsDB.h"
#include "ui/views/ViewsSystem.h"

namespace Game
{
REGISTER_TYPE(LootObject)
REGISTER_TYPE_AS("LootObject.Data", LootObject::Data)

void LootObject::Open()
{
    if (!_isOpened)
    {
        if (isSavable)
            LoadData();
        // This counts cells, not items: a saved container that the player has emptied still has
        // its cells and isn't filled again.
        if (_data->ItemsContainer.CountCells() == 0)
            GenerateContents();
        _isOpened = true;
    }
    // Open during a showing ends here, so the window and OnOpen aren't repeated.
    if (!IsEnabled() || _inventoryLootView)
        return;
    _inventoryLootView = Views::ViewsSystem::Instance()->Show(
        ViewConfigID::InventoryLoot, Share<InventoryLootViewControllerData>(Ref<LootObject>(*this)));
    if (!_inventoryLootView)
        return;
    _inventoryLootView->OnHide.Add(this, &LootObject::OnViewHidden);
    OnOpen();
}

void LootObject::GenerateContents()
{
    Game::ItemsContainer& container = _data->ItemsContainer;
    const ItemDatabase& database = Models::ItemsDB::Instance().ItemDatabase();
    CellSpawnSettings::Items present; // excluded, so that no item comes twice
    for (const CellSpawnSettings& settings : _cellsSettings)
    {
        // Each rule adds a cell, even if the draw gives nothing, so that a cell and its rule keep
        // the same index.
        container.AddCell(settings.GenerateItem(database, present));
        if (const CellModel& cell = *container.Cells().back(); cell.IsHasItem())
            present.push_back(cell.Item()->ItemData);
    }
    _data->OnLoad();
    _data->ChangeData();
    OnUpdateRendererList(Ref<IOutlineTarget>(*this));
}

void LootObject::LoadData()
{
    // Tests and sets the flag in one step: if LoadData was called before Open, the record isn't
    // read again over later changes.
    if (std::exchange(_isLoaded, true))
        return;
    Core::Storage::LoadRecord(_data);
    _data->OnLoad();
}

void LootObject::OnViewHidden(Ref<Views::IView>)
{
    _inventoryLootView->OnHide.Remove(this, &LootObject::OnViewHidden);
    // Cleared before Close, so that a listener of OnClose finds no window and can open the
    // container again.
    _inventoryLootView = nullptr;
    Close();
}

void LootObject::Close()
{
    // A container without cells counts as empty too, as 0 equals 0.
    _isEmpty = ItemsContainer().GetEmptyCellsCount() == ItemsContainer().CountCells();
    if (_isEmpty)
    {
        for (const Ref<Renderer>& renderer : _renderers)
            if (const Ref<Outline> outline = renderer ? renderer->GetComponent<Outline>() : nullptr)
                Destroy(*outline);
        OnUpdateRendererList(Ref<IOutlineTarget>(*this));
    }
    OnClose();
}

void LootObject::ResetObject()
{
    // The old record may still wait to be saved, so the object gets a new one.
    const auto data = Share<Data>();
    // The new record takes over the name of the old one, so it is saved in the same place.
    data->SetUUID(_data->UUID());
    data->SetUUIDPrefix(_data->UUIDPrefix());
    _data = data;
    _isLoaded = _isOpened = _isEmpty = false;
}

const std::vector<Ref<Renderer>>& LootObject::GetRenderers()
{
    // Static because the method returns a reference, which must stay valid after the call.
    static const std::vector<Ref<Renderer>> none;
    return _isOpened && _isEmpty ? none : _renderers;
}

void LootObject::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("isSavable", isSavable);
    fields("_isStorage", _isStorage);
    fields("_countOpenStart", _countOpenStart);
    fields("_expandGroup", _expandGroup);
    fields("_nameKeyID", _nameKeyID);
    fields("_cellsSettings", _cellsSettings);
    fields("_renderers", _renderers);
}
} // namespace Game
