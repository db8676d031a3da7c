#pragma once

#include "engine/math/Vectors.h"

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

// Icons drawn as a few flat shapes, written by hand in JSON:
//
//     {"colors": {"steel": "#b8c4cc"},
//      "icons": {"pin": ["line steel .08  .5,.4 .5,.95",
//                        "circle #d04030  .5,.25 .2"]}}
//
// An icon lives in a square from 0,0 (upper left) to 1,1; later shapes lie on top. The shapes are
//     polygon COLOR X,Y X,Y X,Y …      straight edges
//     blob COLOR X,Y X,Y X,Y …         a smooth outline drawn towards these points
//     line COLOR WIDTH X,Y X,Y …       with round ends
//     circle COLOR X,Y RADIUS
//     ring COLOR X,Y RADIUS WIDTH
// COLOR is a name from "colors", "#rrggbb" or "#rrggbbaa".
namespace Render
{

struct IconShape
{
    Color color;
    std::vector<std::vector<Vector2>> outlines; // filled together; all run in the same direction
};

using Icon = std::vector<IconShape>;
using Icons = std::map<std::string, Icon, std::less<>>;

// Throws std::runtime_error that names the faulty icon and shape.
Icons ReadIcons(std::string_view json);

// Size * size pixels: red, green, blue (already multiplied by alpha), alpha.
std::vector<uint8_t> DrawIcon(const Icon& icon, int size);

} // namespace Render
