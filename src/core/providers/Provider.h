#pragma once

#include "engine/object/Table.h"
#include "engine/scene/Asset.h"

#include <unordered_map>

// Config tables: a value for each value of an enumeration, or for each number from 1. A key that has no place in the
// table, such as None, throws std::out_of_range.
namespace Core::Providers
{
// A table in a config asset. Classes that look values up in another way override Item.
template <class Key, class Value>
class ProviderScriptable : public Asset
{
public:
    virtual Value Item(Key key) const { return _data[key]; }
    Value operator[](Key key) const { return Item(key); }
    void Describe(Fields& fields) override { fields("_data", _data); }

protected:
    Table<Key, Value> _data;
};

// A table in a component.
template <class Key, class Value>
class Provider : public Component
{
public:
    const Value& operator[](Key key) const { return _data[key]; }
    int Count() const { return static_cast<int>(_data.Count()); }
    auto begin() const { return _data.begin(); }
    auto end() const { return _data.end(); }
    void Describe(Fields& fields) override { fields("_data", _data); }

protected:
    Table<Key, Value> _data;
};

template <class Key, class Value>
class IMap
{
public:
    virtual ~IMap() = default;
    virtual Value Item(Key key) const = 0;
    Value operator[](Key key) const { return Item(key); }
};

// A table that a component fills in code.
template <class Key, class Value>
class MapperBase : public Component, public IMap<Key, Value>
{
public:
    // A missing key gives an empty object or reference; where the value is a number or enumeration, it throws.
    Value Item(Key key) const override
    {
        const auto found = _map.find(key);
        if (found != _map.end())
            return found->second;
        if constexpr (std::is_class_v<Value> || std::is_pointer_v<Value>)
            return Value();
        else
            throw std::out_of_range("no value is mapped to key " + KeyToText(key));
    }

protected:
    // The last value mapped to a key counts.
    void Map(Key key, Value value) { _map.insert_or_assign(key, std::move(value)); }

private:
    std::unordered_map<Key, Value> _map;
};
} // namespace Core::Providers
