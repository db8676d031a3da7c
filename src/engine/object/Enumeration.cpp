/*
 * Splits the source text of an enumeration into pairs of value and name, then answers lookups by
 * scanning them in written order. The names are views into that text, so the text must outlive the
 * object.
 */
#include "engine/object/Enumeration.h"

#include <charconv>
#include <stdexcept>
#include <string>

namespace
{
std::string_view Trim(std::string_view text)
{
    const auto first = text.find_first_not_of(" \n\t");
    return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(" \n\t") - first + 1);
}
} // namespace

EnumNames::EnumNames(std::string_view text)
{
    // An entry without a number gets the previous value plus one: "None, Base, Window = 4" gives
    // 0, 1 and 4.
    for (std::int64_t value = 0; !text.empty(); ++value)
    {
        const auto comma = text.find(',');
        const std::string_view entry = text.substr(0, comma);
        text = comma == text.npos ? std::string_view() : text.substr(comma + 1);
        const auto equals = entry.find('=');
        const auto name = Trim(entry.substr(0, equals));
        // A trailing comma leaves a blank last entry, which ends the list.
        if (name.empty())
            break;
        if (equals != entry.npos)
        {
            const auto number = Trim(entry.substr(equals + 1));
            const auto* const end = number.data() + number.size();
            // The number must use up the whole text: "1 << 2" stops after the 1 and throws.
            if (std::from_chars(number.data(), end, value).ptr != end)
                throw std::logic_error("not a plain number: " + std::string(entry));
        }
        _entries.emplace_back(value, name);
    }
}

std::string_view EnumNames::NameOf(std::int64_t value) const
{
    // If several names share a value, the one written first wins.
    for (const auto& [number, name] : _entries)
        if (number == value)
            return name;
    return {};
}

bool EnumNames::Find(std::string_view name, std::int64_t& value) const
{
    for (const auto& [number, entry] : _entries)
        if (entry == name)
        {
            value = number;
            return true;
        }
    return false;
}
