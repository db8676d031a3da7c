/*
 * Stores the class name of an object, empty for none; when reading, makes a new object of the
 * stored class instead.
 */
#include "engine/object/Fields.h"

std::unique_ptr<Object> Fields::MakeOfType(const Object* current)
{
    std::string type = current ? Types::Of(*current).name : std::string();
    Value("type", type);
    if (!IsReading() || type.empty())
        return nullptr;
    const TypeInfo* const info = Types::Find(std::string_view(type));
    if (info && info->make)
        return info->make();
    Fail("there is no class \"" + type + "\"");
    return nullptr;
}
