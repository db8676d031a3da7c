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
#include "items/info/Sources.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/ResourceMessageViews.h"
#include "world/interactables/ClosedThing.h"
#include "world/interactables/ItemsRelatedInteractableBase.h"
#include "world/interactables/Teleport.h"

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

// A cursor with a row for each item that is needed. It acts by its key or when a finger touches it: nobody pays by a
// click that was meant for something else. But a click, too, is told what is missing.
class RequiredItemsCursorController : public TargetCursorController<ItemsRelatedInteractableCursorView>
{
protected:
    void Show() override
    {
        Listen(View()->OnInteract, &RequiredItemsCursorController::Use);
        Listen(_pressDispatcher->OnUse, &RequiredItemsCursorController::Click);
        if (const auto gate = Find<Teleport>())
            AddRow("door", gate->Words(), true); // nothing else about its stones says what it is for
    }
    virtual void Use() = 0;
    virtual void Click() = 0;
    void Hide() override
    {
        for (const Ref<RequiredItemView>& row : _rows)
            if (row)
                Destroy(row->GetGameObject());
        _rows.clear();
    }
    // "0/4 Rope": the words tell players what an icon can't.
    void AddRow(std::string_view icon, std::string count, LocalizationKeyID words, bool isEnough)
    {
        if (words != LocalizationKeyID::None)
            count += (count.empty() ? "" : " ") + _localizationModel->GetString(words);
        AddRow(icon, count, isEnough);
    }
    void AddRow(std::string_view icon, std::string_view text, bool isEnough)
    {
        const auto messages = SceneManager::Current().FindObjectOfType<ResourceMessagesView>();
        RequiredItemView& row =
            Instantiate(View()->Template(), messages ? messages->ContainerContent() : View()->ItemsContainer());
        row.SetIcon(icon);
        row.SetCountText(text);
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
    Injected<LocalizationModel> _localizationModel;
    Injected<PressDispatcher> _pressDispatcher;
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
        for (const auto& item : _interactable->RequiredItems())
        {
            const ItemData& data = _itemsDB->GetItem(item->Id);
            const int have = Count(item->Id), need = item->Count();
            AddRow(data.Icon, std::to_string(have) + "/" + std::to_string(need), data.DisplayNameKeyID, have >= need);
        }
    }
    void Use() override;
    void Click() override;
    int Count(int itemId) const;
    std::vector<Ref<const ItemData>> FindMissing() const;
    void Pay();

    Injected<InventoryModel> _inventoryModel;
    Injected<HotBarModel> _hotBarModel;
    Injected<ItemsDB> _itemsDB;
    Ref<ItemsRelatedInteractableBase> _interactable;
    std::size_t _told = 0; // each press in vain tells of another item
};
REGISTER_TYPE(ItemsRelatedInteractableCursorViewController)

int ItemsRelatedInteractableCursorViewController::Count(int itemId) const
{
    return _inventoryModel->ItemsContainer().GetItemsCount(itemId) +
           _hotBarModel->ItemsContainer().GetItemsCount(itemId);
}

// The items of which there isn't enough. The list of those that are needed may name an item twice.
std::vector<Ref<const ItemData>> ItemsRelatedInteractableCursorViewController::FindMissing() const
{
    std::vector<Ref<const ItemData>> missing;
    std::map<int, int> needed;
    for (const auto& item : _interactable->RequiredItems())
    {
        int& count = needed[item->Id];
        const bool wasEnough = count <= Count(item->Id);
        if ((count += item->Count()) > Count(item->Id) && wasEnough)
            missing.emplace_back(_itemsDB->GetItem(item->Id));
    }
    return missing;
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
        PulseRows();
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
        if (_thing)
            AddRow(
                _thing->GetItemIcon(), _thing->CountText(),
                _thing->CanUse() ? LocalizationKeyID::None : _thing->Words(), _thing->CanUse());
    }
    void Use() override
    {
        if (_thing && _thing->CanUse())
            return _thing->Use();
        PulseRows();
        if (_thing)
            _thing->TellWhy();
    }
    void Click() override
    {
        if (_thing && _thing->CanUse())
            PulseRows();
        else
            Use();
    }

    Ref<ClosedThing> _thing;
};
REGISTER_TYPE(QuestItemRelatedInteractableCursorViewController)
} // namespace Game::Views
