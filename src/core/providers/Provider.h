#pragma once

#include "engine/scene/Asset.h"

#include <stdexcept>

// Config tables: one value for each value of an enumeration, or for each number. None (0) has no value, so the value
// of key k stands at k - 1.
namespace Core::Providers
{
template <class Value, class Key>
const Value& Element(const std::vector<Value>& data, Key key)
{
    return data.at(static_cast<std::size_t>(static_cast<std::int64_t>(key) - 1)); // 0 wraps to beyond the end
}

// A table in a config asset. A class with another way to look up overrides Item.
template <class Key, class Value>
class ProviderScriptable : public Asset
{
public:
    // Throws std::out_of_range for a key that has no place in the table.
    virtual Value Item(Key key) const { return Element(_data, key); }
    Value operator[](Key key) const { return Item(key); }
    void Describe(Fields& fields) override { fields("_data", _data); }

protected:
    std::vector<Value> _data;
};

// A table in a component.
template <class Key, class Value>
class Provider : public Component
{
public:
    const Value& operator[](Key key) const { return Element(_data, key); }
    int Count() const { return static_cast<int>(_data.size()); }
    auto begin() const { return _data.begin(); }
    auto end() const { return _data.end(); }
    void Describe(Fields& fields) override { fields("_data", _data); }

protected:
    std::vector<Value> _data;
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
        if constexpr (std::is_class_v<Value> || std::is_pointer_v<Value>)
            return found == _map.end() ? Value() : found->second;
        else
            return found == _map.end() ? throw std::out_of_range("no value is mapped to this key") : found->second;
    }

protected:
    // The last value mapped to a key counts.
    void Map(Key key, Value value) { _map.insert_or_assign(key, std::move(value)); }

private:
    std::unordered_map<Key, Value> _map;
};
} // namespace Core::Providers
