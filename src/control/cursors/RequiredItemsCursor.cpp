#include "control/cursors/RequiredItemsCursor.h"

#include "control/cursors/TargetCursorController.h"
#include "control/input/PlayerInput.h"
#include "core/EditorGameSettings.h"
#include "engine/physics/Collider.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/info/Sources.h"
#include "items/service/InventoryOperationsModel.h"
#include "world/interactables/ClosedThing.h"
#include "world/interactables/ItemsRelatedInteractableBase.h"

namespace Game::Views
{
using namespace Models;

REGISTER_TYPE(ItemsRelatedInteractableCursorView)

void ItemsRelatedInteractableCursorView::Describe(Fields& fields)
{
    fields("requiredItemView", requiredItemView);
    fields("_itemsContainer", _itemsContainer);
}

// A cursor with a row for each item that is needed. It acts by its key or when a finger touches it: nobody pays by a
// click that was meant for something else. But a click, too, is told what is missing, or which key it takes.
class RequiredItemsCursorController : public TargetCursorController<ItemsRelatedInteractableCursorView>
{
protected:
    void Show() override
    {
        Listen(View()->OnInteract, &RequiredItemsCursorController::Use);
        Listen(_pressDispatcher->OnUse, &RequiredItemsCursorController::Click);
        if (const Ref<GameObject> target = Target())
            _rows.Show(*target, View()->Template(), View()->ItemsContainer());
    }
    virtual void Use() = 0;
    virtual void Click() = 0;
    void Hide() override { _rows.Hide(); }
    void PulseRows() const { _rows.Pulse(); }
    void AskForKey() const { PulseRows(); }

private:
    Injected<PressDispatcher> _pressDispatcher;
    RequiredItemRows _rows;
};

class ItemsRelatedInteractableCursorViewController : public RequiredItemsCursorController
{
private:
    void Show() override
    {
        RequiredItemsCursorController::Show();
        _interactable = Find<ItemsRelatedInteractableBase>();
    }
    void Use() override;
    void Click() override;
    std::vector<Ref<const ItemData>> FindMissing() const;
    void Pay();

    Injected<InventoryOperationsModel> _inventoryOperationsModel;
    Injected<ItemsDB> _itemsDB;
    Ref<ItemsRelatedInteractableBase> _interactable;
    std::size_t _told = 0; // each press in vain tells of another item
};
REGISTER_TYPE(ItemsRelatedInteractableCursorViewController)

// The items of which there isn't enough. The list of those that are needed may name an item twice.
std::vector<Ref<const ItemData>> ItemsRelatedInteractableCursorViewController::FindMissing() const
{
    std::vector<Ref<const ItemData>> missing;
    std::map<int, int> needed;
    for (const auto& item : _interactable->RequiredItems())
    {
        int& count = needed[item->Id];
        const bool wasEnough = count <= CountOwned(item->Id);
        if ((count += item->Count()) > CountOwned(item->Id) && wasEnough)
            missing.emplace_back(_itemsDB->GetItem(item->Id));
    }
    return missing;
}

void ItemsRelatedInteractableCursorViewController::Pay()
{
    for (const auto& item : _interactable->RequiredItems())
        _inventoryOperationsModel->RemoveItemFromPlayer(item->Name(), item->Count()); // which tells him so
}

void ItemsRelatedInteractableCursorViewController::Use()
{
    const bool isFree = EditorGameSettings::Instance()->IgnoreItemsPrice();
    const bool canUse = _interactable && _interactable->CanUse();
    const auto missing = canUse && !isFree ? FindMissing() : std::vector<Ref<const ItemData>>();
    if (canUse && missing.empty())
    {
        if (!isFree)
            Pay();
        _interactable->Use();
        return;
    }
    PulseRows();
    if (!missing.empty())
        TellSource(*missing[_told++ % missing.size()]);
}

void ItemsRelatedInteractableCursorViewController::Click()
{
    const bool isPaid = _interactable && _interactable->CanUse() && !_interactable->RequiredItems().empty();
    if (isPaid && FindMissing().empty())
        AskForKey();
    else
        Use(); // what costs nothing is picked up like anything else
}

// Until the thing can be used, it looks as if something were missing.
class QuestItemRelatedInteractableCursorViewController : public RequiredItemsCursorController
{
private:
    void Show() override
    {
        RequiredItemsCursorController::Show();
        _thing = Find<ClosedThing>();
    }
    void Use() override
    {
        if (_thing && _thing->CanUse())
            return _thing->Use();
        PulseRows();
        if (_thing)
            _thing->TellWhy();
    }
    void Click() override { Use(); } // it costs nothing

    Ref<ClosedThing> _thing;
};
REGISTER_TYPE(QuestItemRelatedInteractableCursorViewController)
} // namespace Game::Views
