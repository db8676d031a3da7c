#pragma once

#include "engine/math/Vectors.h"
#include "engine/object/Enumeration.h"
#include "engine/scene/Asset.h"

// Numbers and colours by the names that shaders know. Materials have them, single renderers, and Drawing for all.
class ShaderValues
{
public:
    void SetVector(std::string_view name, const Vector4& value);
    void SetFloat(std::string_view name, float value) { SetVector(name, {value, 0, 0, 0}); }
    void SetColor(std::string_view name, const Color& value) { SetVector(name, {value.r, value.g, value.b, value.a}); }
    // What was never set reads as zero.
    Vector4 GetVector(std::string_view name) const;
    float GetFloat(std::string_view name) const { return GetVector(name).x; }
    Color GetColor(std::string_view name) const;
    bool Has(std::string_view name) const { return _values.find(name) != _values.end(); }
    bool IsEmpty() const { return _values.empty(); }
    void Clear() { _values.clear(); }

private:
    std::map<std::string, Vector4, std::less<>> _values;
};

// How a surface looks. Renderers share it; one that wants to look different takes copies: Renderer::OwnMaterials.
class Material : public Asset
{
public:
    Color color;    // multiplies the colours of what wears it; alpha below 1 lets things shine through
    float glow = 0; // 0..1: how much it shines by itself; by 1 more its colour goes over those of the mesh
    NAMED_ENUM_IN_CLASS(Surface, Solid, Ground, Metal, Water)
    Surface surface = Surface::Solid;
    float sway = 0;     // how far what stands upright leans in the wind, for each metre of height
    std::string shader; // Quality::detailOfShaders tells how much of it is shown
    ShaderValues values;

    // It lives as long as somebody keeps what is returned.
    std::shared_ptr<Material> MakeCopy() const;
    void Describe(Fields& fields) override;
};
