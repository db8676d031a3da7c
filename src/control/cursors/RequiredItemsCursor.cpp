#include "control/cursors/RequiredItemsCursor.h"

#include "control/cursors/TargetCursorController.h"
#include "core/EditorGameSettings.h"
#include "engine/animation/Animator.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "ui/messages/ResourceMessageViews.h"
#include "world/interactables/ItemsRelatedInteractableBase.h"
#include "world/interactables/QuestDependantInteractable.h"

namespace Game::Views
{
using namespace Models;
using QuestSystem::Map::Extra::Environment::QuestDependantInteractable;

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

// A cursor with a row for each item that is needed. It acts by its key or when a finger touches it: nobody pays by a
// click that was meant for something else.
class RequiredItemsCursorController : public TargetCursorController<ItemsRelatedInteractableCursorView>
{
protected:
    void Show() override { Listen(View()->OnInteract, &RequiredItemsCursorController::Use); }
    virtual void Use() = 0;
    void Hide() override
    {
        for (const Ref<RequiredItemView>& row : _rows)
            if (row)
                Destroy(row->GetGameObject());
        _rows.clear();
    }
    void AddRow(std::string_view icon, int have, int need)
    {
        const auto messages = SceneManager::Current().FindObjectOfType<ResourceMessagesView>();
        RequiredItemView& row =
            Instantiate(View()->Template(), messages ? messages->ContainerContent() : View()->ItemsContainer());
        const bool isEnough = have >= need;
        row.SetIcon(icon);
        row.SetCountText(std::to_string(have) + "/" + std::to_string(need));
        row.SetTextColor(isEnough ? View()->EnoughColor() : View()->NotEnoughColor());
        row.SetActiveAttentionIcon(!isEnough);
        row.GetGameObject().SetActive(true);
        _rows.emplace_back(row);
    }
    void PulseRows() const
    {
        for (const Ref<RequiredItemView>& row : _rows)
            row->PlayPulseAnimation();
    }

private:
    std::vector<Ref<RequiredItemView>> _rows;
};

class ItemsRelatedInteractableCursorViewController : public RequiredItemsCursorController
{
private:
    void Show() override
    {
        RequiredItemsCursorController::Show();
        _interactable = Find<ItemsRelatedInteractableBase>();
        if (!_interactable || !_interactable->CanUse())
            return;
        const auto price = _interactable->RequiredItems();
        for (const auto& item : price)
            AddRow(_itemsDB->GetItem(item->Id).Icon, Count(item->Id), item->Count());
        if (price.empty()) // like anything else that is picked up
            Listen(_pressDispatcher->OnUse, &ItemsRelatedInteractableCursorViewController::Use);
    }
    void Use() override;
    int Count(int itemId) const;
    bool HasEnough() const;
    void Pay();

    Injected<InventoryModel> _inventoryModel;
    Injected<HotBarModel> _hotBarModel;
    Injected<ItemsDB> _itemsDB;
    Injected<PressDispatcher> _pressDispatcher;
    Ref<ItemsRelatedInteractableBase> _interactable;
};
REGISTER_TYPE(ItemsRelatedInteractableCursorViewController)

int ItemsRelatedInteractableCursorViewController::Count(int itemId) const
{
    return _inventoryModel->ItemsContainer().GetItemsCount(itemId) +
           _hotBarModel->ItemsContainer().GetItemsCount(itemId);
}

// The list may name an item twice.
bool ItemsRelatedInteractableCursorViewController::HasEnough() const
{
    std::map<int, int> needed;
    for (const auto& item : _interactable->RequiredItems())
        needed[item->Id] += item->Count();
    return std::ranges::all_of(needed, [this](const auto& item) { return Count(item.first) >= item.second; });
}

void ItemsRelatedInteractableCursorViewController::Pay()
{
    for (const auto& item : _interactable->RequiredItems())
        _inventoryModel->ItemsContainer().RemoveItems(
            item->Id, _hotBarModel->ItemsContainer().RemoveItems(item->Id, item->Count()));
}

void ItemsRelatedInteractableCursorViewController::Use()
{
    const bool isFree = EditorGameSettings::Instance()->IgnoreItemsPrice();
    if (_interactable && _interactable->CanUse() && (isFree || HasEnough()))
    {
        if (!isFree)
            Pay();
        _interactable->Use();
        return;
    }
    PulseRows();
}

// Until the story allows the use, the object looks as if one item were missing.
class QuestItemRelatedInteractableCursorViewController : public RequiredItemsCursorController
{
private:
    void Show() override
    {
        RequiredItemsCursorController::Show();
        _interactable = Find<QuestDependantInteractable>();
        if (_interactable)
            AddRow(_interactable->GetItemIcon(), _interactable->CanUse() ? 1 : 0, 1);
    }
    void Use() override
    {
        if (_interactable && _interactable->CanUse())
            _interactable->Use();
        else
            PulseRows();
    }

    Ref<QuestDependantInteractable> _interactable;
};
REGISTER_TYPE(QuestItemRelatedInteractableCursorViewController)
} // namespace Game::Views
