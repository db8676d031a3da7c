#pragma once

#include "engine/render/Picture.h"

// Builds the vertices of shapes: the built-in ones, and simple things of nature.
namespace Render
{

MeshData MakeShape(MeshId builtIn);

// A flat-shaded cylinder or cone with few sides, since a forest has thousands of them. `top`: the width of its upper
// end, as a share of its lower one.
MeshData MakePillar(int sides, float top);

// A ball with an uneven, flat-shaded skin that fills about a cube of side 1: rocks (rough 0.4), bushes and the heads of
// trees (0.25). The same seed gives the same ball. The coarser (0..2), the fewer triangles it has.
MeshData MakeLump(uint32_t seed, float rough, int coarseness = 0);

// Adds one mesh to another, moved and tinted, so that a whole tree is one instance. Either all or no parts have
// normals.
void Append(MeshData& whole, const MeshData& part, const Matrix4& matrix, const Color& color);

} // namespace Render
