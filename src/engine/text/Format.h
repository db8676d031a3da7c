#pragma once

#include "engine/text/DateTime.h"

#include <concepts>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

// Texts with values filled in, the same on every device: `Text::Format("{0:F0}/{1:F0}", health, maximum)`.
namespace Text
{
// A value to be written into a text. It refers to strings, so it is valid only during the call it is made for.
class Argument
{
public:
    template <std::signed_integral T>
    Argument(T value) : _kind(Kind::Signed),
                        _signed(value)
    {
    }
    template <std::unsigned_integral T>
    Argument(T value) : _kind(Kind::Unsigned),
                        _unsigned(value)
    {
    }
    // Enumerations are written as numbers.
    template <class T>
    requires std::is_enum_v<T> Argument(T value) : Argument(static_cast<std::underlying_type_t<T>>(value)) {}
    Argument(float value) : _kind(Kind::Float), _float(value) {}
    Argument(double value) : _kind(Kind::Double), _double(value) {}
    Argument(bool value) : Argument(std::string_view(value ? "True" : "False")) {}
    Argument(std::string_view value) : _kind(Kind::String), _string(value) {}
    Argument(const std::string& value) : Argument(std::string_view(value)) {}
    Argument(const char* value) : Argument(std::string_view(value ? value : "")) {}
    // These would silently become numbers and truth values.
    Argument(char) = delete;
    template <class T>
    Argument(const T*) = delete;
    Argument(DateTime value) : _kind(Kind::Date), _signed(value.ticks) {}
    Argument(TimeSpan value) : _kind(Kind::Span), _signed(value.ticks) {}

private:
    friend std::string ToString(const Argument& value, std::string_view format);
    friend struct Decimal;

    enum class Kind
    {
        Signed,
        Unsigned,
        Float,
        Double,
        String,
        Date,
        Span
    };
    Kind _kind;
    union
    {
        std::int64_t _signed;
        std::uint64_t _unsigned;
        float _float;
        double _double;
        std::string_view _string;
    };
};

// A value as text. Numbers have these formats:
// - none: the shortest text that reads back as the same number, "37.5";
// - "F1", "N1", "P1", "D3", "X2" in either case: fixed decimals (two by default), the same with thousands grouped,
//   percent, least number of digits, hexadecimal;
// - pictures like "00", "0.##", "#,##0", "0%", "+#;-#;+0" (positive; negative; zero), from which all other characters
//   are copied.
//
// They round halves away from zero. Dates and spans use the formats of their own ToString; strings have none.
std::string ToString(const Argument& value, std::string_view format = {});

std::string FormatList(std::string_view format, std::span<const Argument> values);

// Replaces the places {0}, {1:F0}, {2,8} (8 wide, -8 to the left) by the values. "{{" and "}}" stand for single braces.
// Places without a value and broken ones stay as they are, since translations may contain mistakes.
template <class... Values>
std::string Format(std::string_view format, const Values&... values)
{
    if constexpr (sizeof...(values) == 0)
        return FormatList(format, {});
    else
    {
        const Argument list[] = {Argument(values)...};
        return FormatList(format, list);
    }
}

// How a device writes numbers.
struct NumberFormat
{
    std::string decimalSign = ".";
    std::string groupSign = ",";
    std::string percentPattern = "n %"; // n is the number
};

// A share as a percentage, 0.376 as "37.60 %", in the device's format.
std::string Percent(const Argument& share, const NumberFormat& format = {}, int decimals = 2);

// Escapes a text for use in a link. Letters, digits, "-_.~" and the `kept` characters stay as they are.
std::string EscapeForLink(std::string_view text, std::string_view kept = {});
} // namespace Text
