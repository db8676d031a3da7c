#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

class Fields;

// The names of the 32 layers that objects can be on, and masks of them: bit n stands for layer n.
namespace Layers
{
inline constexpr int All = -1;
inline constexpr int IgnoreRaycast = 2;
inline constexpr int Terrain = 9;
inline constexpr int Debris = 10; // pieces that fly about for a moment; they collide only with the ground
// Wide triggers that wait for the player alone: they react only to the player's layer, "Ignore Raycast".
inline constexpr int PlayerZone = 12;
inline constexpr int Projectile = 13; // collides with everything but player zones
// The layers that queries see by default.
inline constexpr int Visible = ~(1 << IgnoreRaycast | 1 << Debris | 1 << PlayerZone | 1 << Projectile);

// Whether objects of these layers can collide at all.
constexpr bool Meet(int a, int b)
{
    const auto accepts = [](int layer, int other)
    { return layer == Debris ? other == Terrain : layer != PlayerZone || other == IgnoreRaycast; };
    return accepts(a, b) && accepts(b, a);
}

// The exact name, capitals included; -1 if there is none.
int NameToLayer(std::string_view name);
const std::string& LayerToName(int layer); // empty for a layer without a name
// Unknown names are left out.
int MaskOf(std::initializer_list<std::string_view> names);
constexpr bool Contains(int mask, int layer)
{
    return (static_cast<unsigned>(mask) >> layer & 1u) != 0;
}
} // namespace Layers

// A mask that designers set by the names of its layers: ["Default", "Water"].
class LayerMask
{
public:
    LayerMask(int mask = Layers::Visible) : _mask(mask) {}
    operator int() const { return _mask; }
    void DescribeMember(const char* name, Fields& fields);

private:
    int _mask;
};
