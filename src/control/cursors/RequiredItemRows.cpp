/*
 * Builds the rows that tell what a thing takes and how much of it the player has.
 * RequiredItemRows::Show asks the thing for its price, a bomb and what it waits for, and copies
 * the template once for each. Rows made by Count remember their item and keep themselves up to
 * date in Update, while those made by a bare Show stay as they are. Whoever shows the rows has to
 * call Hide to destroy them.
 */
#include "control/cursors/RequiredItemRows.h"

#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "engine/animation/Animator.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/ResourceMessageViews.h"
#include "world/dungeons/BombDestroyEnter.h"
#include "world/interactables/ClosedThing.h"
#include "world/interactables/ItemsRelatedInteractableBase.h"

namespace Game::Views
{
using namespace Models;

REGISTER_TYPE(RequiredItemView)

int CountOwned(int itemId)
{
    // Both places count: 3 in the inventory and 2 in the hot bar make 5.
    return Core::Model<InventoryModel>()->ItemsContainer().GetItemsCount(itemId) +
           Core::Model<HotBarModel>()->ItemsContainer().GetItemsCount(itemId);
}

namespace
{
// "0/4 Rope": the words tell players what an icon can't.
std::string WithWords(std::string count, LocalizationKeyID words)
{
    // The space is only put between two parts: "0/4" becomes "0/4 Rope", but an empty count gives
    // just "Rope".
    if (words != LocalizationKeyID::None)
        count += (count.empty() ? "" : " ") + Core::Model<LocalizationModel>()->GetString(words);
    return count;
}
} // namespace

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

void RequiredItemView::Show(std::string_view sprite, std::string_view text, bool isEnough)
{
    SetIcon(sprite);
    SetCountText(text);
    SetTextColor(isEnough ? enoughColor : notEnoughColor);
    SetActiveAttentionIcon(!isEnough);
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
    // Text and colours are set again only when the number has changed, as from "2/3" to "3/3".
    // Rows without an item are left alone.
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
    // Otherwise the rows of the last thing would stay beside the new ones.
    Hide();
    const auto messages = SceneManager::Current().FindObjectOfType<ResourceMessagesView>();
    _template = row;
    _place = messages ? messages->ContainerContent() : place;
    // The three questions don't exclude each other, so one thing may get rows from several of
    // them, in this order.
    if (const auto taker = thing.GetComponent<ItemsRelatedInteractableBase>(); taker && taker->CanUse())
        for (const auto& item : taker->RequiredItems())
            Add().Count(*item->ItemData, item->Count());
    if (const auto wall = thing.GetComponentInParent<BombDestroyEnter>(); wall && !wall->BombPlanted())
        Add().Count(ItemsDB::Instance().GetItem(BombDestroyEnter::Bomb), 1);
    // The words tell why it is closed, so they are left out once it can be used.
    if (const auto closed = thing.GetComponent<ClosedThing>(); closed && closed->Avaliable())
        Add(closed->GetItemIcon(), closed->CountText(), closed->CanUse() ? LocalizationKeyID::None : closed->Words(),
            closed->CanUse());
}

RequiredItemView& RequiredItemRows::Add()
{
    // The reference is to the copied component, not to the list's element, so it stays good when
    // the list grows.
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
} // namespace Game::Views
