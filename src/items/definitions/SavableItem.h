#pragma once

#include "items/definitions/ItemProperty.h"

#include <optional>

namespace Game
{
class ItemData;

// One stack of items: in a cell, on the ground, in a tomb. It has its own copies of the definition's values, so that
// wear or the sips left only concern this stack. Create it by Share. Containers, not the stack itself, keep its count
// within the limits. After changing a value in place, call SetProperty.
class SavableItem : public Object
{
public:
    SavableItem();
    // The count is limited to 1 and a full stack. Given values replace all values of the definition.
    SavableItem(const ItemData& item, int count, const std::optional<ItemProperty::Values>& values = {});
    SavableItem(const SavableItem& other);
    SavableItem& operator=(const SavableItem&) = delete;
    ~SavableItem() override;
    void Describe(Fields& fields);

    const std::string& Name() const;
    int Count() const { return _count; }
    void SetCount(int count);
    // Adds or removes as many as possible. Returns the rest: above 0 if they didn't fit, below 0 if there were too few.
    int AdjustCount(int delta);
    bool IsFullStack() const;
    bool IsCanStackable() const;

    bool HasProperty(std::string_view name) const { return GetProperty(name) != nullptr; }
    // The first property of this name, or none. Don't keep the pointer.
    ItemProperty::Value* GetProperty(std::string_view name) const { return Find(CurrentPropertyValues, name); }
    // Reports that this value of the item was changed.
    void SetProperty(ItemProperty::Value& value) { PropertyChanged(value); }

    // Brings an item from a save up to date: its numbers are those of the definition, except for what play has changed.
    void FollowDefinition();

    bool IsCanConsume() const; // food, drink or medicine
    bool IsBroken() const;     // never for items without "Durability"

    int Id = 0;
    Ref<const Game::ItemData> ItemData; // not saved; containers look it up again
    ItemProperty::Values CurrentPropertyValues;

    Event<ItemProperty::Value&> PropertyChanged;
    Event<> StackChanged;

private:
    void OnValueChanged(ItemProperty::Value& value) { PropertyChanged(value); }

    int _count = 0;
};

// Whether items of one stack can go onto the other.
bool IsCanStacked(const std::shared_ptr<SavableItem>& to, const std::shared_ptr<SavableItem>& from);

// Holds one stack, or none.
class ItemHolder : public Object
{
public:
    const std::shared_ptr<SavableItem>& CurrentItem() const { return _item; }
    bool HasItem() const { return _item != nullptr; }
    void SetItem(std::shared_ptr<SavableItem> item);
    // Returns false if nothing was added.
    bool TryAddItem(
        const ItemData& item, int amount, int& added, const std::optional<ItemProperty::Values>& values = {});
    // Returns how many were taken. Drops the item if none is left.
    int TakeFromStack(int amount);
    void RemoveFromStack(int amount); // keeps the item even if none is left

    Event<ItemHolder&> Updated;

private:
    void Listen(bool isListening);
    void OnStackChanged() { Updated(*this); }
    void OnPropertyChanged(ItemProperty::Value&) { Updated(*this); }

    std::shared_ptr<SavableItem> _item;
};
} // namespace Game
