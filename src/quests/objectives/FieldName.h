#pragma once

#include <algorithm>

namespace Game::Objectives
{
// The name of a data field, for use as a template argument.
template <std::size_t N>
struct FieldName
{
    consteval FieldName(const char (&name)[N]) { std::copy_n(name, N, text); }
    char text[N];
};
} // namespace Game::Objectives
