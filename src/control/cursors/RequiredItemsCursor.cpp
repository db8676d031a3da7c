/*
 * Cursors for objects that want items before they can be used. The base controller listens for
 * presses, keeps the rows and destroys them in Hide; the derived ones decide what the rows say and
 * what a press does. For a price, Show finds the object and counts, each change of a cell counts
 * again, and Use checks, pays and then uses it. For a closed thing, one row stands for whatever it
 * waits for, and a press in vain gets a reason.
 */
#include "control/cursors/RequiredItemsCursor.h"

#include "control/cursors/TargetCursorController.h"
#include "core/EditorGameSettings.h"
#include "core/ids/LocalizationKeyID.h"
#include "engine/animation/Animator.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemData.h"
#include "items/info/Sources.h"
#include "items/service/InventoryOperationsModel.h"
#include "ui/hud/ActionsLogModel.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/ResourceMessageViews.h"
#include "world/interactables/ClosedThing.h"
#include "world/interactables/ItemsRelatedInteractableBase.h"

namespace Game::Views
{
using namespace Models;

REGISTER_TYPE(RequiredItemView)
REGISTER_TYPE(ItemsRelatedInteractableCursorView)

void RequiredItemView::SetIcon(std::string_view sprite)
{
    icon->SetSprite(sprite);
}

void RequiredItemView::SetCountText(std::string_view text)
{
    countText->SetText(text);
}

void RequiredItemView::SetTextColor(const Color& color)
{
    countText->SetColor(color);
}

void RequiredItemView::SetActiveAttentionIcon(bool isActive)
{
    AttentionIcon->SetActive(isActive);
}

void RequiredItemView::PlayPulseAnimation()
{
    _animator->SetTrigger("Pulse");
}

void RequiredItemView::Describe(Fields& fields)
{
    fields("icon", icon);
    fields("countText", countText);
    fields("AttentionIcon", AttentionIcon);
    fields("_animator", _animator);
}

void ItemsRelatedInteractableCursorView::Describe(Fields& fields)
{
    fields("requiredItemView", requiredItemView);
    fields("_itemsContainer", _itemsContainer);
    fields("enoughColor", enoughColor);
    fields("notEnoughColor", notEnoughColor);
}

// A cursor with a row for each item that is needed. Its key uses the object, or a finger that touches it.
class RequiredItemsCursorController : public TargetCursorController<ItemsRelatedInteractableCursorView>
{
protected:
    // Two ways lead to the object: the view's own event goes straight to Use, the dispatcher's
    // goes through Click, which a derived class may make more careful.
    void Show() override
    {
        Listen(View()->OnInteract, &RequiredItemsCursorController::Use);
        Listen(_pressDispatcher->OnUse, &RequiredItemsCursorController::Click);
    }
    virtual void Use() = 0;
    virtual void Click() { Use(); }
    void Hide() override
    {
        // The rows may stand among the messages and not under this cursor, so they wouldn't vanish
        // with it.
        for (const Ref<RequiredItemView>& row : _rows)
            if (row)
                Destroy(row->GetGameObject());
        _rows.clear();
    }
    // Numbers start at 0 and must not skip any: with two rows, 0 and 1 are filled anew and 2 adds
    // a third, but 3 would reach past the end.
    void ShowRow(std::size_t number, std::string_view icon, std::string_view text, bool isEnough)
    {
        if (number == _rows.size())
        {
            const auto messages = SceneManager::Current().FindObjectOfType<ResourceMessagesView>();
            _rows.emplace_back(
                Instantiate(View()->Template(), messages ? messages->ContainerContent() : View()->ItemsContainer()));
        }
        RequiredItemView& row = *_rows[number];
        row.SetIcon(icon);
        row.SetCountText(text);
        row.SetTextColor(isEnough ? View()->EnoughColor() : View()->NotEnoughColor());
        row.SetActiveAttentionIcon(!isEnough);
        row.GetGameObject().SetActive(true);
    }
    void PulseRows() const
    {
        for (const Ref<RequiredItemView>& row : _rows)
            row->PlayPulseAnimation();
    }

    Injected<LocalizationModel> _localizationModel;

private:
    Injected<PressDispatcher> _pressDispatcher;
    std::vector<Ref<RequiredItemView>> _rows;
};

class ItemsRelatedInteractableCursorViewController : public RequiredItemsCursorController
{
private:
    void Show() override;
    void ShowPrice();
    // Which cell has changed doesn't matter, as all rows are counted again.
    void CountAgain(CellModel&) { ShowPrice(); }
    void Use() override;
    void Click() override;
    void Pay(); // from the hot bar first
    Ref<const ItemData> FindMissing() const;

    Injected<InventoryModel> _inventoryModel;
    Injected<HotBarModel> _hotBarModel;
    Injected<InventoryOperationsModel> _inventoryOperationsModel;
    Injected<ActionsLogModel> _actionsLogModel;
    Ref<ItemsRelatedInteractableBase> _interactable;
};
REGISTER_TYPE(ItemsRelatedInteractableCursorViewController)

void ItemsRelatedInteractableCursorViewController::Show()
{
    RequiredItemsCursorController::Show();
    Listen(_inventoryModel->ItemsContainer().OnChangeCell, &ItemsRelatedInteractableCursorViewController::CountAgain);
    Listen(_hotBarModel->ItemsContainer().OnChangeCell, &ItemsRelatedInteractableCursorViewController::CountAgain);
    // Has to be set before ShowPrice, which does nothing without it.
    _interactable = Find<ItemsRelatedInteractableBase>();
    ShowPrice();
}

void ItemsRelatedInteractableCursorViewController::ShowPrice()
{
    // Once it can't be used any more, the rows keep what they showed last.
    if (!_interactable || !_interactable->CanUse())
        return;
    std::size_t row = 0;
    for (const auto& item : _interactable->RequiredItems())
    {
        const int have = _inventoryOperationsModel->GetItemCount(item->Id), need = item->Count();
        const std::string name = _localizationModel->GetString(item->ItemData->DisplayNameKeyID);
        ShowRow(row++, item->ItemData->Icon, Text::Format("{0}/{1} {2}", have, need, name), have >= need);
    }
}

// The first item of which there isn't enough, or none. The list may name an item twice.
Ref<const ItemData> ItemsRelatedInteractableCursorViewController::FindMissing() const
{
    // Sums up each item over the whole list: if it asks for 2 and later 3 of the same and he has
    // 4, the second entry makes 5 and is reported. Nothing is left in the map for the next call.
    std::map<int, int> needed;
    for (const auto& item : _interactable->RequiredItems())
        if ((needed[item->Id] += item->Count()) > _inventoryOperationsModel->GetItemCount(item->Id))
            return item->ItemData;
    return {};
}

void ItemsRelatedInteractableCursorViewController::Use()
{
    if (!_interactable || !_interactable->CanUse())
        return;
    // The setting skips both the search for missing items and the payment.
    const bool isFree = EditorGameSettings::Instance()->IgnoreItemsPrice();
    // Here nothing has been taken yet, so a failed try costs nothing.
    if (const Ref<const ItemData> missing = isFree ? nullptr : FindMissing())
    {
        PulseRows();
        return TellSource(*missing);
    }
    // FindMissing has found enough of everything, so Pay takes the items without checking again.
    if (!isFree)
        Pay();
    _interactable->Use();
}

void ItemsRelatedInteractableCursorViewController::Pay()
{
    for (const auto& item : _interactable->RequiredItems())
    {
        // The inner call runs first, and what it returns is the number that the inventory still
        // has to give: for a price of 5 of which the hot bar covers 2, that is 3.
        _inventoryModel->ItemsContainer().RemoveItems(
            item->Id, _hotBarModel->ItemsContainer().RemoveItems(item->Id, item->Count()));
        _actionsLogModel->SendMessage(MessageInventoryDroppedData{{item->Count(), item->ItemData}});
    }
}

// Nobody pays by a click that was meant for something else.
void ItemsRelatedInteractableCursorViewController::Click()
{
    // If he could pay, the rows only pulse and he has to use the view's own way to spend anything.
    // Things without a price are used at once, and if something is missing, Use tells him where to
    // get it.
    if (_interactable && !_interactable->RequiredItems().empty() && !FindMissing())
        PulseRows();
    else
        Use();
}

// Until the object can be used, it looks as if one item were missing.
class QuestItemRelatedInteractableCursorViewController : public RequiredItemsCursorController
{
private:
    void Show() override
    {
        RequiredItemsCursorController::Show();
        _thing = Find<ClosedThing>();
        if (!_thing)
            return;
        // Being usable comes before the words: "1/1" then, else the words if there are any, else
        // "0/1". This is asked once, when the cursor appears.
        const bool canUse = _thing->CanUse(), hasWords = _thing->Words() != LocalizationKeyID::None;
        ShowRow(
            0, _thing->GetItemIcon(),
            canUse     ? "1/1"
            : hasWords ? _localizationModel->GetString(_thing->Words())
                       : "0/1",
            canUse);
    }
    void Use() override
    {
        // Asked again at the press, as the thing may have opened or closed since the row was made.
        if (_thing && _thing->CanUse())
            return _thing->Use();
        PulseRows();
        if (_thing)
            _thing->TellWhy();
    }

    Ref<ClosedThing> _thing;
};
REGISTER_TYPE(QuestItemRelatedInteractableCursorViewController)
} // namespace Game::Views
