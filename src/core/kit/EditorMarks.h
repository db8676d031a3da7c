#pragma once

#include "engine/object/Enumeration.h"

struct TypeInfo;

// Marks of fields, for tools that let designers fill them. In the running game they do nothing.
struct UUIDAttribute
{
};
struct VisibleObjectAttribute
{
};
struct TypeAttribute
{
    const TypeInfo* Type = nullptr; // what may stand in the field
};

// Of a list whose elements belong to the values of an enumeration:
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
