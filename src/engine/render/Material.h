#pragma once

#include "engine/math/Vectors.h"
#include "engine/object/Enumeration.h"
#include "engine/scene/Asset.h"

// Numbers and colours under the names that shaders use. Materials and single renderers have them, and Drawing for all.
class ShaderValues
{
public:
    void SetVector(std::string_view name, const Vector4& value);
    void SetFloat(std::string_view name, float value) { SetVector(name, {value, 0, 0, 0}); }
    void SetColor(std::string_view name, const Color& value) { SetVector(name, {value.r, value.g, value.b, value.a}); }
    // Values that were never set read as zero.
    Vector4 GetVector(std::string_view name) const;
    float GetFloat(std::string_view name) const { return GetVector(name).x; }
    Color GetColor(std::string_view name) const;
    bool Has(std::string_view name) const { return _values.find(name) != _values.end(); }
    bool IsEmpty() const { return _values.empty(); }
    void Clear() { _values.clear(); }

private:
    std::map<std::string, Vector4, std::less<>> _values;
};

// How a surface looks. Renderers share materials; one that is to look different uses copies: Renderer::OwnMaterials.
class Material : public Asset
{
public:
    Color color;    // multiplies the colours of the mesh; alpha below 1 makes it transparent
    float glow = 0; // 0..1: how much it shines by itself; add 1 to lay its colour over those of the mesh
    NAMED_ENUM_IN_CLASS(Surface, Solid, Ground, Metal, Water)
    Surface surface = Surface::Solid;
    float sway = 0;     // how far upright objects lean in the wind, for each metre of height
    std::string shader; // Quality::detailOfShaders limits the detail that it shows
    ShaderValues values;

    // The copy lives as long as the returned pointer.
    std::shared_ptr<Material> MakeCopy() const;
    void Describe(Fields& fields) override;
};
