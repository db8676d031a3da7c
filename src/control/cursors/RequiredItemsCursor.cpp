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
#include "items/service/InventoryOperationsModel.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/ResourceMessageViews.h"
#include "world/dungeons/BombDestroyEnter.h"
#include "world/interactables/ClosedThing.h"
#include "world/interactables/ItemsRelatedInteractableBase.h"
#include "world/interactables/Teleport.h"

namespace Game::Views
{
using namespace Models;

REGISTER_TYPE(RequiredItemView)
REGISTER_TYPE(ItemsRelatedInteractableCursorView)

namespace
{
int CountOwned(int itemId)
{
    return Core::Model<InventoryModel>()->ItemsContainer().GetItemsCount(itemId) +
           Core::Model<HotBarModel>()->ItemsContainer().GetItemsCount(itemId);
}

// "0/4 Rope": the words tell players what an icon can't.
std::string WithWords(std::string count, LocalizationKeyID words)
{
    if (words != LocalizationKeyID::None)
        count += (count.empty() ? "" : " ") + Core::Model<LocalizationModel>()->GetString(words);
    return count;
}
} // namespace

void RequiredItemView::Show(std::string_view sprite, std::string_view text, bool isEnough)
{
    icon->SetSprite(sprite);
    countText->SetText(text);
    countText->SetColor(isEnough ? enoughColor : notEnoughColor);
    AttentionIcon->SetActive(!isEnough);
    GetGameObject().SetActive(true);
}

void RequiredItemView::Count(const ItemData& item, int needed)
{
    _item = Ref(item);
    _needed = needed;
    _owned = CountOwned(item.Id);
    Show(
        item.Icon, WithWords(std::to_string(_owned) + "/" + std::to_string(needed), item.DisplayNameKeyID),
        _owned >= needed);
}

void RequiredItemView::Update()
{
    if (_item && CountOwned(_item->Id) != _owned)
        Count(*_item, _needed);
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
    fields("enoughColor", enoughColor);
    fields("notEnoughColor", notEnoughColor);
}

void RequiredItemRows::Show(const GameObject& thing, const Ref<RequiredItemView>& row, const Ref<Transform>& place)
{
    Hide();
    const auto messages = SceneManager::Current().FindObjectOfType<ResourceMessagesView>();
    _template = row;
    _place = messages ? messages->ContainerContent() : place;
    if (const auto gate = thing.GetComponent<Teleport>())
        Add("door", gate->Words(), LocalizationKeyID::None, true); // nothing else about its stones says what it is for
    if (const auto taker = thing.GetComponent<ItemsRelatedInteractableBase>(); taker && taker->CanUse())
        for (const auto& item : taker->RequiredItems())
            Add().Count(*item->ItemData, item->Count());
    if (const auto wall = thing.GetComponentInParent<BombDestroyEnter>(); wall && !wall->BombPlanted())
        Add().Count(ItemsDB::Instance().GetItem(BombDestroyEnter::Bomb), 1);
    if (const auto closed = thing.GetComponent<ClosedThing>(); closed && closed->Avaliable())
        Add(closed->GetItemIcon(), closed->CountText(), closed->CanUse() ? LocalizationKeyID::None : closed->Words(),
            closed->CanUse());
}

RequiredItemView& RequiredItemRows::Add()
{
    RequiredItemView& row = Instantiate(_template, _place);
    _rows.emplace_back(row);
    return row;
}

void RequiredItemRows::Add(std::string_view icon, std::string count, LocalizationKeyID words, bool isEnough)
{
    Add().Show(icon, WithWords(std::move(count), words), isEnough);
}

void RequiredItemRows::Hide()
{
    for (const Ref<RequiredItemView>& row : _rows)
        if (row)
            Destroy(row->GetGameObject());
    _rows.clear();
}

void RequiredItemRows::Pulse() const
{
    for (const Ref<RequiredItemView>& row : _rows)
        row->PlayPulseAnimation();
}

void ItemsRelatedInteractableCursorView::Describe(Fields& fields)
{
    fields("requiredItemView", requiredItemView);
    fields("_itemsContainer", _itemsContainer);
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
        if (const Ref<GameObject> target = Target())
            _rows.Show(*target, View()->Template(), View()->ItemsContainer());
    }
    virtual void Use() = 0;
    virtual void Click() = 0;
    void Hide() override { _rows.Hide(); }
    void PulseRows() const { _rows.Pulse(); }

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
