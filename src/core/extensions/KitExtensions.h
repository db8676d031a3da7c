#pragma once

#include "engine/scene/Component.h"

// An 8-bit colour and its text.
namespace ColorUtils
{
struct Color32
{
    std::uint8_t r = 0, g = 0, b = 0, a = 255;
    friend bool operator==(const Color32&, const Color32&) = default;
};
std::string ColorToHex(Color32 color);    // "#FF8000"; the alpha is left out
Color32 HexToColor(std::string_view hex); // "FF8000"; throws std::invalid_argument for anything else
} // namespace ColorUtils

namespace Sundrift::Extensions
{
// The child of this name or path, or else the first object of this name further below; or none.
Ref<Transform> FindDeepChild(const Transform& parent, std::string_view childName);

constexpr bool IsInRangeLimitsExcluded(float f, float l1, float l2)
{
    return l1 < f && f < l2;
}
constexpr bool IsInRangeLimitsIncluded(float f, float l1, float l2)
{
    return l1 <= f && f <= l2;
}
} // namespace Sundrift::Extensions

// Makes objects children of another one, by calls that designers bind. They keep their place in the world.
class TransformHelper : public Component
{
public:
    void SetParrent(Ref<Transform> target);
    void Describe(Fields& fields) override { fields("destination", destination); }
    static void Methods(MethodList& list);

private:
    Ref<Transform> destination;
};
