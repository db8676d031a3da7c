#pragma once

#include "engine/object/Enumeration.h"

struct TypeInfo;

// Marks for fields that designers fill in with tools. In the running game they do nothing.
struct UUIDAttribute
{
};
struct VisibleObjectAttribute
{
};
struct TypeAttribute
{
    const TypeInfo* Type = nullptr; // the type that the field accepts
};

// For a list whose elements belong to the values of an enumeration:
//     EnumNamedArrayAttribute(NamesOf(SpriteID::None), false)
struct EnumNamedArrayAttribute
{
    EnumNamedArrayAttribute(const EnumNames& enumType, bool handleFirstAsNone) : handleFirstAsNone(handleFirstAsNone)
    {
        for (const auto& [value, name] : enumType)
            names.emplace_back(name);
    }
    std::vector<std::string> names;
    bool handleFirstAsNone;
};
