/*
 * Stores shader values by name, all as four numbers, and describes the fields of a material.
 * Floats and colours pass through the same vectors.
 */
#include "engine/render/Material.h"

REGISTER_TYPE(Material)

void ShaderValues::SetVector(std::string_view name, const Vector4& value)
{
    // Looks up without building a string; only a new name needs one.
    const auto found = _values.find(name);
    if (found != _values.end())
        found->second = value;
    else
        _values.emplace(name, value);
}

Vector4 ShaderValues::GetVector(std::string_view name) const
{
    const auto found = _values.find(name);
    // Has() tells a missing value from a stored zero.
    return found == _values.end() ? Vector4(0) : found->second;
}

Color ShaderValues::GetColor(std::string_view name) const
{
    const Vector4 value = GetVector(name);
    return {value.x, value.y, value.z, value.w};
}

std::shared_ptr<Material> Material::MakeCopy() const
{
    return Share<Material>(*this);
}

void Material::Describe(Fields& fields)
{
    fields("color", color);
    fields("glow", glow);
    fields("surface", surface);
    fields("sway", sway);
    fields("shader", shader);
}
