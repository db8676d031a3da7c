/*
 * Reads, checks and repairs UTF-8 and changes the case of letters by rules of its own, without a
 * locale. Decode does all the checking; TakeCharacter builds on it and consumes at least one byte,
 * so loops over a text end even on broken input. Length, Repair and the case functions read
 * through it and see U+FFFD for a broken byte, while IsValid asks Decode directly. ToUpper for one
 * character holds the letter rules, and ToLower searches them backwards.
 */
#include "engine/text/Utf8.h"

namespace Text
{
namespace
{
constexpr char32_t Replacement = 0xFFFD;
// Both strings run in step, so a letter and its capital must have the same index. Accented
// capitals are listed too, so that they also lose their accent.
constexpr std::u32string_view GreekAccented = U"άέήίόύώΐΰΆΈΉΊΌΎΏ", GreekCapitals = U"ΑΕΗΙΟΥΩΪΫΑΕΗΙΟΥΩ";

// Decodes the character at the front; returns 0 if its bytes are broken.
std::size_t Decode(std::string_view text, char32_t& character)
{
    auto byte = [text](std::size_t i) { return static_cast<unsigned char>(text[i]); };
    unsigned char first = byte(0);
    if (first < 0x80)
    {
        character = first;
        return 1;
    }
    std::size_t size = first >= 0xF0 ? 4 : first >= 0xE0 ? 3 : 2;
    // Bytes below 0xC2 cannot begin a character or would only encode ASCII in two bytes; those
    // above 0xF4 lead past 0x10FFFF. The size is tested before the later bytes are read.
    if (first < 0xC2 || first > 0xF4 || text.size() < size)
        return 0;
    // Keeps the payload bits of the first byte, five, four or three. For é, C3 gives 3, and A9
    // then makes it 3 << 6 | 0x29 = 0xE9.
    character = first & (0x7Fu >> size);
    for (std::size_t i = 1; i < size; ++i)
    {
        if ((byte(i) & 0xC0) != 0x80)
            return 0;
        character = character << 6 | (byte(i) & 0x3Fu);
    }
    bool tooLong = (size == 3 && character < 0x800) || (size == 4 && character < 0x10000);
    bool surrogate = character >= 0xD800 && character < 0xE000;
    return tooLong || surrogate || character > 0x10FFFF ? 0 : size;
}
} // namespace

char32_t TakeCharacter(std::string_view& rest)
{
    char32_t character = Replacement;
    std::size_t size = Decode(rest, character);
    // Skips only one byte of a broken character, so a good one right behind it survives: C3 41
    // gives U+FFFD and A.
    rest.remove_prefix(size == 0 ? 1 : size);
    // Decode may have stored a partial value before it failed, so the size decides.
    return size == 0 ? Replacement : character;
}

void AppendCharacter(std::string& text, char32_t character)
{
    if (character > 0x10FFFF || (character >= 0xD800 && character < 0xE000))
        character = Replacement;
    auto tail = [&](int shift) { text += static_cast<char>(0x80 | (character >> shift & 0x3F)); };
    if (character < 0x80)
        text += static_cast<char>(character);
    else if (character < 0x800)
    {
        text += static_cast<char>(0xC0 | character >> 6);
        tail(0);
    }
    else if (character < 0x10000)
    {
        text += static_cast<char>(0xE0 | character >> 12);
        tail(6);
        tail(0);
    }
    else
    {
        text += static_cast<char>(0xF0 | character >> 18);
        tail(12);
        tail(6);
        tail(0);
    }
}

std::size_t Length(std::string_view text)
{
    std::size_t length = 0;
    for (; !text.empty(); ++length)
        TakeCharacter(text);
    return length;
}

bool IsValid(std::string_view text)
{
    char32_t character;
    while (!text.empty())
    {
        // The set high bit stays when fewer than eight bytes are left, which sends the end of the
        // text to Decode.
        std::uint64_t eight = 0x80; // most texts are ASCII, which can be told of eight characters at once
        if (text.size() >= sizeof(eight))
            std::memcpy(&eight, text.data(), sizeof(eight));
        const bool areAscii = (eight & 0x8080'8080'8080'8080) == 0;
        const std::size_t size = areAscii ? sizeof(eight) : Decode(text, character);
        if (size == 0)
            return false;
        text.remove_prefix(size);
    }
    return true;
}

std::string Repair(std::string_view text)
{
    std::string repaired;
    repaired.reserve(text.size());
    while (!text.empty())
        AppendCharacter(repaired, TakeCharacter(text));
    return repaired;
}

char32_t ToUpper(char32_t c)
{
    if (const std::size_t at = GreekAccented.find(c); at != GreekAccented.npos)
        return GreekCapitals[at];
    auto in = [c](char32_t first, char32_t last) { return c >= first && c <= last; };
    // 0xF7 is the division sign, which would turn into the multiplication sign.
    if (in('a', 'z') || (in(0xE0, 0xFE) && c != 0xF7) || in(0x3B1, 0x3C1) || in(0x3C3, 0x3CB) || in(0x430, 0x44F))
        return c - 0x20;
    if (in(0x450, 0x45F))
        return c - 0x50;
    // Must come before the alternating ranges: they include 0x131, which would become İ there.
    switch (c)
    {
    case 0xFF:
        return 0x178; // ÿ
    case 0x131:
        return 'I'; // ı
    case 0x3C2:
        return 0x3A3; // ς
    case 0x4CF:
        return 0x4C0; // ӏ
    default:
        break;
    }
    // Here capital and small letters alternate.
    if (in(0x100, 0x137) || in(0x14A, 0x177) || in(0x218, 0x21B) || in(0x460, 0x481) || in(0x48A, 0x4BF) ||
        in(0x4D0, 0x52F))
        return c & ~1u;
    // Here the capitals are odd: 0x142 (ł) becomes 0x141 (Ł).
    if (in(0x139, 0x148) || in(0x179, 0x17E) || in(0x4C1, 0x4CE))
        return c % 2 == 0 ? c - 1 : c;
    return c;
}

std::string ToUpper(std::string_view text, bool isTurkish)
{
    auto isLetter = [](char32_t c) { return ToUpper(c) != c || ToLower(c) != c; };
    std::string upper;
    upper.reserve(text.size());
    for (char32_t before = 0; !text.empty();)
    {
        const char32_t c = TakeCharacter(text);
        const bool isAfterAccent = GreekAccented.find(before) != GreekAccented.npos;
        // A copy, so that looking at the next character does not consume it.
        std::string_view rest = text;
        if (c == U'ß')
            upper += "SS";
        else if (c == U'i' && isTurkish)
            upper += "İ";
        else if (c == U'ι' && isAfterAccent) // the accent kept the two vowels apart
            upper += "Ϊ";
        else if (c == U'υ' && isAfterAccent)
            upper += "Ϋ";
        else if (c == U'ή' && !isLetter(before) && (rest.empty() || !isLetter(TakeCharacter(rest)))) // "or", not "the"
            upper += "Ή";
        else
            AppendCharacter(upper, ToUpper(c));
        // Keeps the letter as it was read, since its capital has lost the accent that the next
        // step looks for.
        before = c;
    }
    return upper;
}

char32_t ToLower(char32_t c)
{
    // Ж is found at 0x20, Ѐ at 0x50 and Ā at 1. A pair added to ToUpper with another distance
    // needs that distance here too.
    for (const char32_t small : {c + 0x20, c + 0x50, c + 1}) // the small letter is one of these, if there is any
        if (ToUpper(small) == c)
            return small;
    return c;
}

std::string ToLower(std::string_view text)
{
    std::string lower;
    lower.reserve(text.size());
    while (!text.empty())
        AppendCharacter(lower, ToLower(TakeCharacter(text)));
    return lower;
}
} // namespace Text
