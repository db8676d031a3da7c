#pragma once

#include "items/definitions/ItemProperty.h"

#include <optional>

namespace Game
{
class ItemData;

// One stack of items somewhere: in a cell, on the ground, in a tomb. It has its own copies of the definition's values,
// so that wear or sips left count for this stack alone. Made by Share; containers, not the stack, keep its count within
// the limits. After changing a value in place, call SetProperty.
class SavableItem : public Object
{
public:
    SavableItem();
    // At least 1 and at most a full stack. Values that are given take the place of all the definition's.
    SavableItem(const ItemData& item, int count, const std::optional<ItemProperty::Values>& values = {});
    SavableItem(const SavableItem& other);
    SavableItem& operator=(const SavableItem&) = delete;
    ~SavableItem() override;
    void Describe(Fields& fields);

    const std::string& Name() const;
    int Count() const { return _count; }
    void SetCount(int count);
    // Adds, or takes away, what fits. Gives what didn't: too much above 0, too little below.
    int AdjustCount(int delta);
    bool IsFullStack() const;
    bool IsCanStackable() const;

    bool HasProperty(std::string_view name) const { return GetProperty(name) != nullptr; }
    // The first of this name, or none. Don't keep the pointer.
    ItemProperty::Value* GetProperty(std::string_view name) const { return Find(CurrentPropertyValues, name); }
    // Tells that this value of the item was changed.
    void SetProperty(ItemProperty::Value& value) { PropertyChanged(value); }

    void AddNewProperties(); // that its kind has got since it was saved

    bool IsCanConsume() const; // food, drink or medicine
    bool IsBroken() const;     // what has no "Durability" never is

    int Id = 0;
    Ref<const Game::ItemData> ItemData; // not saved; containers find it anew
    ItemProperty::Values CurrentPropertyValues;

    Event<ItemProperty::Value&> PropertyChanged;
    Event<> StackChanged;

private:
    void OnValueChanged(ItemProperty::Value& value) { PropertyChanged(value); }

    int _count = 0;
};

// Whether items of one stack can go onto the other.
bool IsCanStacked(const std::shared_ptr<SavableItem>& to, const std::shared_ptr<SavableItem>& from);

// A place for one stack.
class ItemHolder : public Object
{
public:
    const std::shared_ptr<SavableItem>& CurrentItem() const { return _item; }
    bool HasItem() const { return _item != nullptr; }
    void SetItem(std::shared_ptr<SavableItem> item);
    // False if nothing was added.
    bool TryAddItem(
        const ItemData& item, int amount, int& added, const std::optional<ItemProperty::Values>& values = {});
    // Also lets go of the item when nothing is left. Gives how many were taken.
    int TakeFromStack(int amount);
    void RemoveFromStack(int amount); // the item stays, even with none left

    Event<ItemHolder&> Updated;

private:
    void Listen(bool isListening);
    void OnStackChanged() { Updated(*this); }
    void OnPropertyChanged(ItemProperty::Value&) { Updated(*this); }

    std::shared_ptr<SavableItem> _item;
};
} // namespace Game
