/*
 * Writes values as text and fills them into templates. FormatList copies a template and hands the
 * value of each place to ToString, which returns strings as they are, passes dates and spans to
 * their own ToString and reads numbers into a Decimal. From there a number goes to Shortest
 * without a format, to Draw for a picture, or through Fixed for the usual one-letter formats.
 * Rounding works on decimal digits, not on the binary value, and can turn a number into zero,
 * which drops its sign, so the sign must be read after it.
 */
#include "engine/text/Format.h"

#include "engine/text/Utf8.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace Text
{
// A number as its decimal digits, so that it is rounded as a reader would expect: 0.35f is 0.35.
struct Decimal
{
    // False for zero, so neither -0.0 nor a number rounded to zero is written with a minus.
    bool negative = false;
    std::string digits; // neither leading nor trailing zeros; empty for zero
    // The value is 0.digits times ten to the power of this: 37.5 is "375" with 2, 0.05 is "5" with
    // -1, 1200 is "12" with 4.
    int point = 0;      // how many digits are before the decimal point; may be negative or greater than their number
    // Set only for NaN and the infinities, which have no digits; test it before using the rest.
    std::string notANumber;

    explicit Decimal(const Argument& value)
    {
        switch (value._kind)
        {
        case Argument::Kind::Signed:
            Read(value._signed);
            break;
        case Argument::Kind::Unsigned:
            Read(value._unsigned);
            break;
        case Argument::Kind::Float:
            Read(value._float);
            break;
        case Argument::Kind::Double:
            Read(value._double);
            break;
        default:
            break;
        }
    }

    bool IsZero() const { return digits.empty(); }

    // Halves go away from zero.
    void Round(int decimals)
    {
        // How many digits stay. For 37.5 without decimals it is 2, and the 5 that follows rounds
        // the number up to 38.
        int keep = point + decimals;
        if (keep >= static_cast<int>(digits.size()))
            return;
        // At 0 the first digit can still round up, as 0.7 does to 1; below 0 the number is too
        // small to round up and becomes zero.
        bool up = keep >= 0 && digits[static_cast<std::size_t>(keep)] >= '5';
        digits.resize(static_cast<std::size_t>(std::max(keep, 0)));
        if (up)
        {
            // Nines that carry over become trailing zeros, which are not stored: 1.996 to two
            // decimals goes from "199" through "1" to "2".
            while (!digits.empty() && digits.back() == '9')
                digits.pop_back();
            // No digit is left to raise, so the carry opens a new place: 9.96 to one decimal
            // becomes "1" with point 2, which is 10.
            if (digits.empty())
            {
                digits = "1";
                ++point;
            }
            else
                ++digits.back();
        }
        Trim();
    }

    // The digits before the point; empty below 1.
    std::string Whole() const
    {
        std::string whole = digits.substr(0, static_cast<std::size_t>(std::max(point, 0)));
        whole.resize(static_cast<std::size_t>(std::max(point, 0)), '0');
        return whole;
    }

    // The digits after the point, without trailing zeros. A negative point stands for zeros in
    // front: "5" with -2 gives "005".
    std::string Fraction() const
    {
        if (point >= static_cast<int>(digits.size()))
            return {};
        return point >= 0 ? digits.substr(static_cast<std::size_t>(point))
                          : std::string(static_cast<std::size_t>(-point), '0') + digits;
    }

private:
    // Takes the shortest digits that read back as the same value of the same type. Widening a
    // float to double first would turn 0.35f into 0.34999999…
    template <class Number>
    void Read(Number value)
    {
        if constexpr (std::is_floating_point_v<Number>)
            if (!std::isfinite(value))
            {
                notANumber = std::isnan(value) ? "NaN" : value < 0 ? "-Infinity" : "Infinity";
                return;
            }
        char buffer[40] = {};
        char* end;
        if constexpr (std::is_floating_point_v<Number>)
            end = std::to_chars(buffer, std::end(buffer), value, std::chars_format::scientific).ptr;
        else
            end = std::to_chars(buffer, std::end(buffer), value).ptr;
        std::string_view text(buffer, static_cast<std::size_t>(end - buffer));
        negative = text.front() == '-';
        text.remove_prefix(negative);
        std::size_t exponentAt = text.find('e');
        for (char c : text.substr(0, exponentAt))
            if (c != '.')
                digits += c;
        point = static_cast<int>(digits.size());
        if (exponentAt != text.npos)
        {
            int exponent = 0;
            // from_chars accepts a minus but no plus, so a plus is skipped.
            exponentAt += text[exponentAt + 1] == '+' ? 2 : 1;
            std::from_chars(text.data() + exponentAt, end, exponent);
            // Scientific form has one digit before the point: 3.75e+01 has exponent 1 and point 2.
            point = exponent + 1;
        }
        Trim();
    }

    // Restores the rules for the fields after digits were read or cut. Dropping trailing zeros
    // leaves the point right, since it counts from the front.
    void Trim()
    {
        digits.resize(digits.find_last_not_of('0') + 1);
        if (digits.empty() || digits == "0")
        {
            digits.clear();
            point = 0;
            negative = false;
        }
    }
};

namespace
{
// Counts from the right, so that the first group may be shorter: 1234567 gives 1,234,567. An empty
// sign leaves the digits together.
std::string Group(const std::string& whole, std::string_view sign)
{
    std::string grouped;
    for (std::size_t i = 0; i < whole.size(); ++i)
    {
        if (i > 0 && (whole.size() - i) % 3 == 0)
            grouped += sign;
        grouped += whole[i];
    }
    return grouped;
}

// The number without its sign.
std::string Fixed(Decimal& number, int decimals, std::string_view decimalSign, std::string_view groupSign)
{
    // Changes the caller's number, so that its sign fits the rounded result: -0.4 without decimals
    // loses its minus.
    number.Round(decimals);
    std::string text = number.point > 0 ? Group(number.Whole(), groupSign) : "0";
    if (decimals > 0)
    {
        std::string fraction = number.Fraction();
        fraction.resize(static_cast<std::size_t>(decimals), '0');
        text.append(decimalSign).append(fraction);
    }
    return text;
}

std::string Shortest(const Decimal& number)
{
    std::string text = number.negative ? "-" : "";
    if (number.IsZero())
        return "0";
    // Twenty places hold the largest 64-bit integer, so integers are written in full, while 1e20
    // as a double becomes 1E+20. Small numbers are written in full down to 0.00001; 0.000001
    // becomes 1E-06.
    if (number.point > 20 || number.point < -4)
    {
        int exponent = number.point - 1;
        text += number.digits[0];
        if (number.digits.size() > 1)
            text += '.' + number.digits.substr(1);
        text += exponent < 0 ? "E-" : "E+";
        return text + (std::abs(exponent) < 10 ? "0" : "") + std::to_string(std::abs(exponent));
    }
    text += number.point > 0 ? number.Whole() : "0";
    std::string fraction = number.Fraction();
    return fraction.empty() ? text : text + '.' + fraction;
}

// Calls use(character, isLiteral) for each character of a picture, without the quotes and backslashes.
template <class Use>
void WalkPicture(std::string_view picture, Use use)
{
    // The quote that is open, or 0. The other kind of quote inside it is an ordinary character,
    // and a quote left open makes the rest literal.
    char quote = 0;
    for (std::size_t i = 0; i < picture.size(); ++i)
    {
        char c = picture[i];
        if (quote != 0 ? c == quote : c == '\'' || c == '"')
            quote = quote != 0 ? '\0' : c;
        else if (quote == 0 && c == '\\' && i + 1 < picture.size())
            use(picture[++i], true);
        else
            use(c, quote != 0);
    }
}

// The n-th part of "positive;negative;zero"; empty when absent.
std::string_view Section(std::string_view picture, int n)
{
    std::size_t start = 0;
    char quote = 0;
    for (std::size_t i = 0; i <= picture.size(); ++i)
    {
        // The last section needs no semicolon after it. Semicolons in quotes or after a backslash
        // do not split.
        if (i == picture.size() || (picture[i] == ';' && quote == 0))
        {
            if (n-- == 0)
                return picture.substr(start, i - start);
            start = i + 1;
        }
        else if (picture[i] == '\\')
            ++i;
        else if (quote != 0 ? picture[i] == quote : picture[i] == '\'' || picture[i] == '"')
            quote = quote != 0 ? '\0' : picture[i];
    }
    return {};
}

// The digits that a picture asks for.
struct Places
{
    std::size_t whole = 0, leastWhole = 0, fraction = 0, leastFraction = 0;
    int percents = 0;
    bool grouped = false;

    explicit Places(std::string_view picture)
    {
        bool afterPoint = false, comma = false;
        WalkPicture(
            picture,
            [&](char c, bool literal)
            {
                if (literal)
                    return;
                if (c == '.')
                    afterPoint = true;
                else if (c == '%')
                    ++percents;
                else if (c == ',')
                    comma = whole > 0 && !afterPoint;
                else if ((c == '0' || c == '#') && afterPoint)
                {
                    ++fraction;
                    if (c == '0')
                        leastFraction = fraction;
                }
                else if (c == '0' || c == '#')
                {
                    ++whole;
                    // From the first 0 on, each place must be filled: "#,##0" has one such place,
                    // "0##" three.
                    leastWhole += c == '0' || leastWhole > 0;
                    // A comma groups only between two places before the point: "#,##0" does, "0,"
                    // does not.
                    grouped |= comma;
                }
            });
    }
};

std::string Draw(const Decimal& value, std::string_view picture)
{
    std::string_view section = Section(picture, 0);
    bool ownSign = false;
    // A negative section brings its own sign, so no minus is added: -5 with "0;(0)" gives (5).
    if (value.negative && !Section(picture, 1).empty())
    {
        section = Section(picture, 1);
        ownSign = true;
    }
    Places places(section);
    Decimal number = value;
    // Each percent sign moves the point by two digits, which must happen before rounding. Zero
    // keeps its point at 0.
    number.point += number.IsZero() ? 0 : 2 * places.percents;
    number.Round(static_cast<int>(places.fraction));
    // Tested after rounding, so -0.3 with "+#;-#;+0" takes the zero section and gives +0. The
    // section may have changed, so its places are counted again.
    if (number.IsZero())
    {
        section = Section(picture, 2).empty() ? Section(picture, 0) : Section(picture, 2);
        places = Places(section);
    }

    std::string whole = number.Whole(), fraction = number.Fraction();
    // Zero has no digits, so "0" fills one in and "#" shows nothing.
    if (whole.size() < places.leastWhole)
        whole.insert(0, places.leastWhole - whole.size(), '0');
    if (fraction.size() < places.leastFraction)
        fraction.resize(places.leastFraction, '0');

    std::string text = number.negative && !ownSign ? "-" : "";
    // Places counted the marks by the same walk and conditions, so placesLeft reaches 0 at the
    // last whole place and not before.
    std::size_t written = 0, placesLeft = places.whole, fractionWritten = 0;
    bool afterPoint = false;
    // The first place takes all digits that have no place in the picture.
    auto writeWhole = [&](std::size_t leave)
    {
        // Stops when only as many digits remain as there are later places: 1234 with "0-00" writes
        // 12, then 3 and 4, giving 12-34.
        for (; whole.size() - written > leave; ++written)
        {
            if (places.grouped && written > 0 && (whole.size() - written) % 3 == 0)
                text += ',';
            text += whole[written];
        }
    };
    WalkPicture(
        section,
        [&](char c, bool literal)
        {
            if (literal || (c != '0' && c != '#' && c != '.' && c != ','))
                text += c;
            else if (c == '.' && !afterPoint)
            {
                afterPoint = true;
                // Writes the digits here if no place before the point took them: 12.3 with ".00"
                // gives 12.30. Without a fraction the point is left out, so 3 with "0.##" gives 3.
                writeWhole(0);
                if (!fraction.empty())
                    text += '.';
            }
            else if (c == '0' || c == '#')
            {
                if (!afterPoint)
                    writeWhole(--placesLeft);
                else if (fractionWritten < fraction.size())
                    text += fraction[fractionWritten++];
            }
        });
    return text;
}

bool IsDigit(char c)
{
    return c >= '0' && c <= '9';
}

// "F0", "p", "D12": one letter and at most two digits.
bool IsStandard(std::string_view format)
{
    bool letter = (format[0] >= 'a' && format[0] <= 'z') || (format[0] >= 'A' && format[0] <= 'Z');
    return letter && format.size() <= 3 && std::all_of(format.begin() + 1, format.end(), IsDigit);
}

std::string Hexadecimal(std::uint64_t value, bool upper, std::size_t digits)
{
    char buffer[16];
    std::string text(buffer, std::to_chars(buffer, std::end(buffer), value, 16).ptr);
    if (upper)
        text = ToUpper(text);
    return text.size() < digits ? std::string(digits - text.size(), '0') + text : text;
}

// A place like {0,5:F1}, read from its opening brace.
struct Place
{
    std::size_t length = 0; // 0: not a place
    std::size_t index = 0;
    int width = 0;
    std::string_view format;

    explicit Place(std::string_view text)
    {
        const char* end = text.data() + text.size();
        auto [at, error] = std::from_chars(text.data() + 1, end, index);
        if (error != std::errc())
            return;
        if (at != end && *at == ',')
        {
            auto [widthEnd, widthError] = std::from_chars(at + 1, end, width);
            // A width beyond 1000 makes the place a broken one, which bounds the padding.
            if (widthError != std::errc() || std::abs(width) > 1000)
                return;
            at = widthEnd;
        }
        std::size_t position = static_cast<std::size_t>(at - text.data());
        std::size_t close = text.find('}', position);
        // If the text ends after the index or width, find returns npos. That must be tested first,
        // because at then points to the end and may not be read.
        if (close == text.npos || (*at != ':' && *at != '}'))
            return;
        if (*at == ':')
            format = text.substr(position + 1, close - position - 1);
        length = close + 1;
    }
};
} // namespace

std::string ToString(const Argument& value, std::string_view format)
{
    if (value._kind == Argument::Kind::String)
        return std::string(value._string);
    if (value._kind == Argument::Kind::Date)
        return DateTime{value._signed}.ToString(format);
    if (value._kind == Argument::Kind::Span)
        return TimeSpan{value._signed}.ToString(format);

    Decimal number(value);
    if (!number.notANumber.empty())
        return number.notANumber;
    if (format.empty())
        return Shortest(number);
    if (!IsStandard(format))
        return Draw(number, format);

    // Stays -1 if no number follows the letter, since from_chars then stores nothing. F, N and P
    // take that as two decimals, D and X as no padding.
    int digits = -1;
    std::from_chars(format.data() + 1, format.data() + format.size(), digits);
    int decimals = digits < 0 ? 2 : digits;
    // Holds the number by reference, because Fixed has rounded it by the time this runs: -0.001 as
    // F2 gives 0.00.
    auto withSign = [&number](const std::string& text) { return number.negative ? '-' + text : text; };
    switch (format[0])
    {
    case 'F':
    case 'f':
        return withSign(Fixed(number, decimals, ".", ""));
    case 'N':
    case 'n':
        return withSign(Fixed(number, decimals, ".", ","));
    case 'P':
    case 'p':
        return Percent(value, {}, decimals);
    case 'D':
    case 'd':
    {
        std::string whole = Fixed(number, 0, "", "");
        // The minus does not count as a digit: -5 as D3 gives -005.
        std::size_t least = static_cast<std::size_t>(std::max(digits, 0));
        return withSign(whole.size() < least ? std::string(least - whole.size(), '0') + whole : whole);
    }
    case 'X':
    case 'x':
        if (value._kind == Argument::Kind::Signed || value._kind == Argument::Kind::Unsigned)
            return Hexadecimal(value._unsigned, format[0] == 'X', static_cast<std::size_t>(std::max(digits, 0)));
        // Only integers are written in hexadecimal; 2.5 comes out as it would without a format.
        return Shortest(number);
    default:
        return Shortest(number);
    }
}

std::string FormatList(std::string_view format, std::span<const Argument> values)
{
    std::string text;
    for (std::size_t i = 0; i < format.size();)
    {
        char c = format[i];
        // Tested before places, so "{{0}}" gives the text "{0}".
        if ((c == '{' || c == '}') && i + 1 < format.size() && format[i + 1] == c)
        {
            text += c;
            i += 2;
            continue;
        }
        Place place(c == '{' ? format.substr(i) : std::string_view("{"));
        // Only this one character is copied and the search goes on right behind it, so a good
        // place after a broken one is still filled in.
        if (place.length == 0)
        {
            text += c;
            ++i;
            continue;
        }
        if (place.index < values.size())
        {
            std::string value = ToString(values[place.index], place.format);
            // The width counts characters, not bytes, so accented letters do not shorten the
            // padding.
            std::size_t length = Length(value), width = static_cast<std::size_t>(std::abs(place.width));
            std::string padding(width > length ? width - length : 0, ' ');
            text += place.width > 0 ? padding + value : value + padding;
        }
        else
            text += format.substr(i, place.length);
        // Inserted text is not searched again, so braces in a value stay as they are.
        i += place.length;
    }
    return text;
}

std::string Percent(const Argument& share, const NumberFormat& format, int decimals)
{
    Decimal number(share);
    if (!number.notANumber.empty())
        return number.notANumber;
    // Moves the point instead of multiplying by 100, which would bring in binary errors: 0.376 is
    // "376" with point 0, then 2, giving 37.60.
    if (!number.IsZero())
        number.point += 2;
    std::string text = Fixed(number, decimals, format.decimalSign, format.groupSign);
    std::string pattern = format.percentPattern;
    std::size_t place = pattern.find('n');
    if (place != pattern.npos)
        pattern.replace(place, 1, text);
    // The minus goes before the whole pattern; a share that rounds to zero has none.
    return number.negative ? '-' + pattern : pattern;
}

std::string EscapeForLink(std::string_view text, std::string_view kept)
{
    static constexpr char digits[] = "0123456789ABCDEF";
    std::string escaped;
    // Goes byte by byte, so é, two bytes in UTF-8, becomes %C3%A9. A percent sign is escaped too
    // unless kept, so escaping twice changes the text again: %20 becomes %2520.
    for (const char letter : text)
    {
        const auto byte = static_cast<unsigned char>(letter);
        if ((byte < 0x80 && std::isalnum(byte)) || std::string_view("-_.~").find(letter) != std::string_view::npos ||
            kept.find(letter) != std::string_view::npos)
            escaped += letter;
        else
            escaped += {'%', digits[byte >> 4], digits[byte & 15]};
    }
    return escaped;
}
} // namespace Text
