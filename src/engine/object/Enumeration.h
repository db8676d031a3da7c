#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

// The names of an enumeration in the order they are written, parsed from its source text. Values must be plain
// decimals; anything else stops the program at its start.
class EnumNames
{
public:
    using Entry = std::pair<std::int64_t, std::string_view>;

    explicit EnumNames(std::string_view text);

    std::span<const Entry> Entries() const { return _entries; }
    auto begin() const { return _entries.begin(); }
    auto end() const { return _entries.end(); }
    // Empty if no name has this value.
    std::string_view NameOf(std::int64_t value) const;
    // False if there is no such name.
    bool Find(std::string_view name, std::int64_t& value) const;

private:
    std::vector<Entry> _entries;
};

#define ENUM_WITH_NAMES(Prefix, Type, ...)          \
    enum class Type : int                           \
    {                                               \
        __VA_ARGS__                                 \
    };                                              \
    Prefix const EnumNames& NamesOf(Type)           \
    {                                               \
        static const EnumNames names(#__VA_ARGS__); \
        return names;                               \
    }

// An enumeration whose names can be read at run time: NAMED_ENUM(LayerID, None, Base, Window = 4)
#define NAMED_ENUM(Type, ...) ENUM_WITH_NAMES(inline, Type, __VA_ARGS__)
#define NAMED_ENUM_IN_CLASS(Type, ...) ENUM_WITH_NAMES(friend, Type, __VA_ARGS__)

template <class T>
concept NamedEnum = std::is_enum_v<T> && requires(T value) { NamesOf(value); };

template <NamedEnum T>
std::string_view NameOf(T value)
{
    return NamesOf(value).NameOf(static_cast<std::int64_t>(value));
}

template <NamedEnum T>
bool ParseEnum(std::string_view name, T& value)
{
    std::int64_t number = 0;
    if (!NamesOf(value).Find(name, number))
        return false;
    value = static_cast<T>(number);
    return true;
}
