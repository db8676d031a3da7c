/*
 * Keeps the count and the property values of one stack, and passes changes on to whoever holds it.
 * SetCount raises StackChanged and SetProperty raises PropertyChanged; ItemHolder subscribes to
 * both and turns them into its own Updated. After loading, ItemData must be set again before
 * FollowDefinition or AdjustCount, which dereference it.
 */
#include "items/definitions/SavableItem.h"

#include "engine/object/Fields.h"
#include "items/definitions/ItemData.h"

namespace Game
{
SavableItem::SavableItem() = default;
SavableItem::~SavableItem() = default;

// A count of 0 becomes 1, and 150 with a stack size of 100 becomes 100. An empty stack needs
// SetCount(0) afterwards.
SavableItem::SavableItem(const Game::ItemData& item, int count, const std::optional<ItemProperty::Values>& values)
    : Id(item.Id),
      ItemData(item),
      CurrentPropertyValues(Clone(values ? *values : item.PropertyValues)),
      _count(count < 1 ? 1 : std::min(count, item.StackSize))
{
    for (const auto& value : CurrentPropertyValues)
        value->Changed.Add(this, &SavableItem::OnValueChanged);
}

SavableItem::SavableItem(const SavableItem& other)
    : Object(other),
      Id(other.Id),
      ItemData(other.ItemData),
      CurrentPropertyValues(Clone(other.CurrentPropertyValues)),
      _count(other._count)
{
}

void SavableItem::Describe(Fields& fields)
{
    fields("Id", Id);
    fields("m_CurrentInStack", _count);
    fields("m_CurrentPropertyValues", CurrentPropertyValues);
    std::erase(CurrentPropertyValues, nullptr); // an unreadable entry of a damaged save
}

const std::string& SavableItem::Name() const
{
    return ItemData->Name;
}

void SavableItem::SetCount(int count)
{
    _count = count;
    StackChanged();
}

int SavableItem::AdjustCount(int delta)
{
    // With 15 of 20 and a delta of 10, the count becomes 20 and 5 is returned; with 3 and -5, it
    // becomes 0 and -2 is returned. A stack of 30 whose limit is now 20 isn't cut down.
    const int wanted = _count + delta;
    const int count = std::clamp(wanted, 0, std::max(ItemData->StackSize, _count)); // stacks may have been larger once
    SetCount(count);
    return wanted - count;
}

bool SavableItem::IsFullStack() const
{
    return _count == ItemData->StackSize;
}

bool SavableItem::IsCanStackable() const
{
    return ItemData->StackSize > 1;
}

void SavableItem::FollowDefinition()
{
    constexpr std::array<std::string_view, 2> ofPlay{
        ItemProperty::Name::RepairTimeLeft, ItemProperty::Name::BelongsToPlayer}; // no definition has them
    // Starts from the definition, so new properties appear and saved ones that it no longer has
    // are dropped, except those in ofPlay. The old values are still read in both loops, so they
    // are replaced last.
    ItemProperty::Values values = Clone(ItemData->PropertyValues);
    for (const std::shared_ptr<ItemProperty::Value>& value : values)
        if (const ItemProperty::Value* const saved = GetProperty(value->Name))
            value->UseLike(*saved);
    for (const std::shared_ptr<ItemProperty::Value>& saved : CurrentPropertyValues)
        if (std::ranges::find(ofPlay, saved->Name) != ofPlay.end())
            values.push_back(saved);
    CurrentPropertyValues = std::move(values);
}

bool SavableItem::IsCanConsume() const
{
    return HasProperty(ItemProperty::Name::HealthChange) || HasProperty(ItemProperty::Name::HungerChange) ||
           HasProperty(ItemProperty::Name::ThirstChange);
}

bool SavableItem::IsBroken() const
{
    const ItemProperty::Value* const durability = GetProperty(ItemProperty::Name::Durability);
    return durability && durability->Float.Current <= 0;
}

bool IsCanStacked(const std::shared_ptr<SavableItem>& to, const std::shared_ptr<SavableItem>& from)
{
    return to && from && to->Id == from->Id && to->Count() > 0 && from->Count() > 0 &&
           to->Count() < to->ItemData->StackSize;
}

void ItemHolder::Listen(bool isListening)
{
    if (!_item)
        return;
    // Removing first keeps a repeated Listen(true) from subscribing twice.
    _item->StackChanged.Remove(this, &ItemHolder::OnStackChanged);
    _item->PropertyChanged.Remove(this, &ItemHolder::OnPropertyChanged);
    if (!isListening)
        return;
    _item->StackChanged.Add(this, &ItemHolder::OnStackChanged);
    _item->PropertyChanged.Add(this, &ItemHolder::OnPropertyChanged);
}

void ItemHolder::SetItem(std::shared_ptr<SavableItem> item)
{
    // Must come before the assignment, or the old stack would go on raising Updated here.
    Listen(false);
    _item = std::move(item);
    Listen(_item && _item->Count() > 0);
    Updated(*this);
}

bool ItemHolder::TryAddItem(
    const ItemData& item, int amount, int& added, const std::optional<ItemProperty::Values>& values)
{
    added = 0;
    if (_item && _item->Id != item.Id)
        return false;
    if (!_item)
    {
        // The constructor makes at least 1, so the count is set to 0 before listening; Updated is
        // then raised once, with the final count.
        _item = Share<SavableItem>(item, 1, values);
        _item->SetCount(0);
        Listen(true);
    }
    const int old = _item->Count();
    _item->SetCount(std::min(old + amount, item.StackSize)); // raises Updated
    added = _item->Count() - old;
    return added > 0;
}

int ItemHolder::TakeFromStack(int amount)
{
    if (!_item)
        return 0;
    const int count = _item->Count();
    if (amount < count)
    {
        RemoveFromStack(amount);
        return count - _item->Count();
    }
    // Asking for 5 of 3 returns 3. The dropped stack keeps its count for other owners.
    SetItem(nullptr);
    return count;
}

void ItemHolder::RemoveFromStack(int amount)
{
    if (_item)
        _item->SetCount(std::max(_item->Count() - amount, 0));
}
} // namespace Game
