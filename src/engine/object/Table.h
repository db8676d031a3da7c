/*
 * Containers for data with keys, which read and write themselves through Fields as maps with text
 * for keys. One finds a value by position, from the key's number; the other searches a list of
 * pairs, so it keeps the order of the data and needs no values for gaps. Both turn their keys into
 * text before BeginMap and, when reading, turn text back into keys.
 */
#pragma once

#include "engine/object/Fields.h"

#include <charconv>
#include <stdexcept>

// How the keys of tables are written in data: enumerations by name, numbers and texts as they are.
template <class Key>
std::string KeyToText(const Key& key)
{
    if constexpr (NamedEnum<Key>)
        return std::string(NameOf(key));
    else if constexpr (std::is_convertible_v<Key, std::string>)
        return key;
    else
        return std::to_string(key);
}
// False unless the whole text is a key. The key may have changed even so: "12x" sets a number to
// 12 before it is refused.
template <class Key>
bool KeyFromText(const std::string& text, Key& key)
{
    if constexpr (NamedEnum<Key>)
        return ParseEnum(text, key);
    else if constexpr (std::is_convertible_v<Key, std::string>)
        key = text;
    else
    {
        const char* const end = text.data() + text.size();
        const auto result = std::from_chars(text.data(), end, key);
        return result.ec == std::errc() && result.ptr == end;
    }
    return true;
}

// A value for each key of an enumeration that begins with None = 0: that of key k has the index k - 1. A key without a
// value throws std::out_of_range. In data: {"CampFire": …, "Loom": …}; keys left out between others get empty values.
template <class Key, class Value>
class Table
{
public:
    // Goes through the const version, so a missing key throws here too and is never added.
    Value& operator[](Key key) { return const_cast<Value&>(std::as_const(*this)[key]); }
    const Value& operator[](Key key) const
    {
        if (!Contains(key))
            throw std::out_of_range("the table has no value for key " + std::to_string(static_cast<std::int64_t>(key)));
        return values[static_cast<std::size_t>(key) - 1];
    }
    bool Contains(Key key) const
    {
        // Signed, so that a negative key fails the first test instead of wrapping to a large
        // index. With three values, keys 1 to 3 pass, 0 and 4 don't.
        const auto number = static_cast<std::int64_t>(key);
        return number >= 1 && static_cast<std::uint64_t>(number) <= values.size();
    }
    std::size_t Count() const { return values.size(); }
    auto begin() const { return values.begin(); }
    auto end() const { return values.end(); }

    void DescribeMember(const char* name, Fields& fields)
    {
        std::vector<std::string> keys;
        for (std::size_t i = 0; i < values.size(); ++i)
            keys.push_back(KeyToText(static_cast<Key>(i + 1)));
        // Writing uses the keys made above. Reading relies on finding the data's keys in the same
        // list afterwards, as the old values are then cleared.
        if (!fields.BeginMap(name, keys))
            return;
        if (fields.IsReading())
            values.clear();
        for (const std::string& text : keys)
        {
            Key key{};
            if (!KeyFromText(text, key) || static_cast<std::int64_t>(key) < 1 ||
                static_cast<std::int64_t>(key) > maxCount)
            {
                fields.Fail("there is no key \"" + text + "\"");
                continue;
            }
            const auto place = static_cast<std::size_t>(key);
            // Keys may come in any order: key 3 first makes three values, and key 1 then fills the
            // first of them.
            if (values.size() < place)
                values.resize(place);
            fields(text.c_str(), values[place - 1]);
        }
        fields.End();
    }

    std::vector<Value> values;

private:
    // Bounds the resize while reading, so that one stray number in the data can't demand a huge
    // list.
    static constexpr std::int64_t maxCount = 100'000;
};

// Values by key, in the order of the data: {"3": …, "1": …}. Keys are numbers, enumerations or texts.
template <class Key, class Value>
class Dictionary
{
public:
    // Throws std::out_of_range if the key is missing.
    const Value& operator[](const Key& key) const
    {
        if (const Value* const value = Find(key))
            return *value;
        throw std::out_of_range("the dictionary has no key " + KeyToText(key));
    }
    // Searches from the front, so the first of equal keys is found. The pointer holds only until
    // entries are added or removed.
    const Value* Find(const Key& key) const
    {
        for (const auto& [known, value] : entries)
            if (known == key)
                return &value;
        return nullptr;
    }
    Value* Find(const Key& key) { return const_cast<Value*>(std::as_const(*this).Find(key)); }
    std::size_t Count() const { return entries.size(); }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }

    void DescribeMember(const char* name, Fields& fields)
    {
        std::vector<std::string> keys;
        for (const auto& entry : entries)
            keys.push_back(KeyToText(entry.first));
        if (!fields.BeginMap(name, keys))
            return;
        // Writing goes by index, since the keys were made from the entries in the same order.
        if (!fields.IsReading())
            for (std::size_t i = 0; i < keys.size(); ++i)
                fields(keys[i].c_str(), entries[i].second);
        else
        {
            entries.clear();
            for (const std::string& text : keys)
            {
                Key key{};
                if (!KeyFromText(text, key))
                    fields.Fail("there is no key \"" + text + "\"");
                else
                    fields(text.c_str(), entries.emplace_back(key, Value()).second);
            }
        }
        fields.End();
    }

    std::vector<std::pair<Key, Value>> entries;
};
