#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

class Fields;

// The names of the 32 layers that objects stand on, and masks of them: bit n stands for layer n.
namespace Layers
{
inline constexpr int All = -1;
inline constexpr int IgnoreRaycast = 2;
inline constexpr int Terrain = 9;
inline constexpr int Debris = 10; // what flies about for a moment; it meets nothing but the ground
// Wide triggers that wait for the player alone: they meet only his layer, "Ignore Raycast", not each creature inside.
inline constexpr int PlayerZone = 12;
inline constexpr int Projectile = 13; // what was shot: it hits what it meets, and no zone takes it for the player
// What queries see unless told otherwise.
inline constexpr int Visible = ~(1 << IgnoreRaycast | 1 << Debris | 1 << PlayerZone | 1 << Projectile);

// Whether things of these layers are in each other's way at all.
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
