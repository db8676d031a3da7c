#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// All text of the game is UTF-8 in std::string. Broken bytes never cause an error: each counts as one U+FFFD.
namespace Text
{
// Takes the first character off a text, which mustn't be empty:
// `while (!rest.empty()) Draw(Text::TakeCharacter(rest));`
char32_t TakeCharacter(std::string_view& rest);
void AppendCharacter(std::string& text, char32_t character);

// Number of characters, not bytes.
std::size_t Length(std::string_view text);
bool IsValid(std::string_view text);
// The same text with U+FFFD in place of broken bytes.
std::string Repair(std::string_view text);

// For Latin, Greek and Cyrillic letters. Greek capitals have no accents, and a Turkish i keeps its dot.
char32_t ToUpper(char32_t character);
std::string ToUpper(std::string_view text, bool isTurkish = false);
char32_t ToLower(char32_t character);
std::string ToLower(std::string_view text);
} // namespace Text
