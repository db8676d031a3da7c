/*
 * Turns the triangles around one tile into layers of walkable ground, with Recast for the voxels
 * and Detour's tile cache for the stored form. BuildLayers draws ground, roofs, solids and banks
 * into a single heightfield in that order, since each bank is fitted to what is already there.
 * Filters then take away what agents can't stand on, and the rest is shrunk by their radius and
 * split into storeys. Each storey becomes a NavMeshLayer that owns its bytes, gets heights that
 * reach beyond its walkable cells, and finally polygons.
 */
#include "engine/navigation/NavMeshLayers.h"

#include "engine/navigation/NavMeshPiece.h"
#include "engine/navigation/NavMeshPolygons.h"

#include <DetourCommon.h>
#include <DetourTileCacheBuilder.h>
#include <Recast.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <map>
#include <numeric>
#include <span>

using namespace MeshGrid;

namespace
{
// In degrees; steeper triangles are drawn but can't be walked on.
constexpr float maxSlope = 45;

// Makes a function of the library the deleter of a unique_ptr, at no cost in size.
template <class T, void (*free)(T*)>
struct Freer
{
    void operator()(T* object) const { free(object); }
};
template <class T, void (*free)(T*)>
using Owned = std::unique_ptr<T, Freer<T, free>>;

// Keeps the ground uncompressed, as there isn't much of it.
class NoCompression : public dtTileCacheCompressor
{
public:
    int maxCompressedSize(int size) override { return size; }
    // The size of the target isn't looked at here; it has to hold `size` bytes, which is what
    // maxCompressedSize asks for.
    dtStatus compress(const unsigned char* from, int size, unsigned char* to, int, int* toSize) override
    {
        std::memcpy(to, from, static_cast<std::size_t>(size));
        *toSize = size;
        return DT_SUCCESS;
    }
    dtStatus decompress(const unsigned char* from, int size, unsigned char* to, int maxSize, int* toSize) override
    {
        if (size > maxSize)
            return DT_FAILURE;
        return compress(from, size, to, maxSize, toSize);
    }
};

// The bytes of a layer come from Detour's allocator, so they have to go back to it and not to
// delete.
void FreeBytes(unsigned char* bytes)
{
    dtFree(bytes);
}

using Field = Owned<rcHeightfield, rcFreeHeightField>;

// Triangles, three corners each.
struct Shape
{
    // Only a view: the corners have to outlive the shape. Without corners, min stays above max.
    std::span<const Vector3> corners;
    Vector3 min{std::numeric_limits<float>::max()};
    Vector3 max{std::numeric_limits<float>::lowest()};

    explicit Shape(std::span<const Vector3> all) : corners(all)
    {
        for (const Vector3& corner : corners)
        {
            min = glm::min(min, corner);
            max = glm::max(max, corner);
        }
    }
    void Draw(rcContext& context, rcHeightfield& field) const
    {
        if (corners.empty())
            return;
        std::vector<int> indices(corners.size());
        std::iota(indices.begin(), indices.end(), 0);
        const int count = static_cast<int>(indices.size() / 3);
        // Zero is RC_NULL_AREA, so triangles that aren't marked below stay closed.
        std::vector<unsigned char> areas(static_cast<std::size_t>(count));
        rcMarkWalkableTriangles(
            &context, maxSlope, &corners[0].x, static_cast<int>(corners.size()), indices.data(), count, areas.data());
        // Where spans merge and their tops differ by at most climbCells, the walkable area wins.
        rcRasterizeTriangles(&context, &corners[0].x, areas.data(), count, field, climbCells);
    }
};

// Draws a solid by itself, and calls with its lowest and highest span in each column that it reaches. One that it
// merely touches would hold only its side, on which nobody can walk.
void ForEachColumn(rcContext& context, const Shape& solid, const rcHeightfield& field, const auto& call)
{
    // The column in which a place lies, kept within the field even if the shape reaches out of it.
    const auto cell = [](float place, float start, int end)
    { return std::clamp(static_cast<int>(std::floor((place - start) / cellSize)), 0, end); };
    const int firstX = cell(solid.min.x, field.bmin[0], field.width),
              firstZ = cell(solid.min.z, field.bmin[2], field.height);
    constexpr float touch = 0.001f;
    // Without `touch`, a solid from 1 to 1.5 m would count columns 4, 5 and 6, though it only
    // touches the last. Now its end falls into column 5, which makes 2. A solid thinner than
    // `touch` still gets its one column.
    const auto countCells = [&](int first, float least, float most, float start, int end)
    { return cell(std::max(least, most - touch), start, end - 1) + 1 - first; };
    const int width = countCells(firstX, solid.min.x, solid.max.x, field.bmin[0], field.width);
    const int height = countCells(firstZ, solid.min.z, solid.max.z, field.bmin[2], field.height);
    // A shape that begins beyond the far side of the field has its first column at `end`, which
    // leaves a count of 0.
    if (width <= 0 || height <= 0)
        return;
    // The shell starts at the same height and on the same columns as the field, so that heights
    // and places can be used in both.
    const float min[] = {
        field.bmin[0] + static_cast<float>(firstX) * cellSize, field.bmin[1],
        field.bmin[2] + static_cast<float>(firstZ) * cellSize};
    const float max[] = {
        min[0] + static_cast<float>(width) * cellSize, field.bmax[1], min[2] + static_cast<float>(height) * cellSize};
    const Field shell(rcAllocHeightfield());
    rcCreateHeightfield(&context, *shell, width, height, min, max, cellSize, cellHeight);
    solid.Draw(context, *shell);
    for (int z = 0; z < height; ++z)
        for (int x = 0; x < width; ++x)
            if (const rcSpan* const lowest = shell->spans[z * width + x])
            {
                // Spans of a column are linked from the lowest up.
                const rcSpan* highest = lowest;
                while (highest->next)
                    highest = highest->next;
                call(firstX + x, firstZ + z, *lowest, *highest);
            }
}

// Closes all ground on and above roofs.
void CloseAbove(rcContext& context, const Shape& roofs, rcHeightfield& field)
{
    // The bounds of an empty shape are the limits of float, which can't be turned into columns.
    if (!roofs.corners.empty())
        ForEachColumn(
            context, roofs, field,
            [&](int x, int z, const rcSpan& lowest, const rcSpan&)
            {
                // Compares tops, so the roof's own spans and ground that reaches up into it are
                // closed too, while the floor of the cave stays open.
                for (rcSpan* span = field.spans[z * field.width + x]; span; span = span->next)
                    if (span->smax >= lowest.smin)
                        span->area = RC_NULL_AREA;
            });
}

// A solid drawn as its surface alone would be hollow, and agents could walk inside a rock. So each column is filled
// from its lowest to its highest point.
void Fill(rcContext& context, const Shape& solid, rcHeightfield& field)
{
    ForEachColumn(
        context, solid, field,
        [&](int x, int z, const rcSpan& lowest, const rcSpan& highest)
        {
            // The new span takes the area of the topmost one, so a solid can be walked on only
            // where its top can. What it overlaps is merged into it.
            rcAddSpan(
                &context, field, x, z, static_cast<unsigned short>(lowest.smin),
                static_cast<unsigned short>(highest.smax), static_cast<unsigned char>(highest.area), climbCells);
        });
}

using Place = std::pair<int, int>; // x and z of a column

// Fills up the ground of a column to this height. False if that is more than `deepest`.
bool FillUp(rcContext& context, rcHeightfield& field, const Place& place, unsigned short height, int deepest)
{
    const auto [x, z] = place;
    const rcSpan* ground = nullptr;
    // Finds the highest span that ends below the wanted height.
    for (const rcSpan* span = field.spans[z * field.width + x]; span && span->smax < height; span = span->next)
        ground = span;
    if (!ground)
        return true; // it is higher anyway
    // The column is left as it is, and the bank doesn't spread on from here.
    if (height - static_cast<int>(ground->smax) > deepest)
        return false;
    // The filling keeps the area of the ground below it, so it doesn't make closed ground
    // walkable.
    rcAddSpan(
        &context, field, x, z, static_cast<unsigned short>(ground->smax), height,
        static_cast<unsigned char>(ground->area), climbCells);
    return true;
}

// Fills up the ground to the top of a bank, but neither hollows below it nor ground that is too low. It goes from the
// box outwards, so that nothing is heaped up that doesn't lead onto the box.
void HeapUp(rcContext& context, const Shape& bank, rcHeightfield& field)
{
    // The columns beside the box are a cell lower than its top.
    const int deepest = static_cast<int>(std::ceil((bank.max.y - bank.min.y) / cellHeight)) - 1;
    // The top in cells, rounded up as the drawing does. The 0.01 absorbs rounding errors: 3.005
    // still gives 3, not 4.
    const int top = static_cast<int>(std::ceil((bank.max.y - field.bmin[1]) / cellHeight - 0.01f));
    std::map<Place, unsigned short> slopes; // the heights of columns that haven't been reached
    std::vector<Place> reached;
    ForEachColumn(
        context, bank, field,
        [&](int x, int z, const rcSpan&, const rcSpan& highest)
        {
            const rcSpan* span = field.spans[z * field.width + x];
            while (span && span->smax < highest.smax)
                span = span->next;
            // A column belongs to the box if something already drawn ends exactly at the bank's
            // full height. So the box has to be in the field before its bank; with no such column,
            // nothing is heaped up.
            const bool isBox = span && span->smax == highest.smax && static_cast<int>(highest.smax) >= top;
            if (isBox)
                reached.emplace_back(x, z);
            else
                slopes.emplace(Place(x, z), static_cast<unsigned short>(std::min<int>(highest.smax, top - 1)));
        });
    while (!reached.empty())
    {
        const auto [x, z] = reached.back();
        reached.pop_back();
        // Extracting a column means that it is tried just once, even if it turns out too deep, so
        // the loop comes to an end.
        for (const Place& beside : {Place(x - 1, z), {x + 1, z}, {x, z - 1}, {x, z + 1}})
            if (const auto slope = slopes.extract(beside);
                slope && FillUp(context, field, beside, slope.mapped(), deepest))
                reached.push_back(beside);
    }
}
} // namespace

// A unique_ptr whose deleter is a function pointer has no default constructor.
NavMeshLayer::NavMeshLayer() : data(nullptr, FreeBytes) {}

// The allocator owns the memory of the copy, so it has to be freed through the same one. The
// status isn't needed, as the pointer stays null on failure.
dtTileCacheLayer* NavMeshLayer::Copy(dtTileCacheAlloc& allocator) const
{
    NoCompression compressor;
    dtTileCacheLayer* copy = nullptr;
    dtDecompressTileCacheLayer(&allocator, &compressor, data.get(), size, &copy);
    return copy;
}

// Takes over the heights of the layer, then spreads them outwards ring by ring into cells that
// agents can't enter. `field` has to be the one that the layer was cut from, after erosion: that
// closes spans near walls but leaves them in place, so their heights can still be read.
void NavMeshLayer::FindHeights(const rcHeightfieldLayer& layer, const rcCompactHeightfield& field)
{
    const auto at = [&](int x, int z) { return static_cast<std::size_t>(z * layer.width + x); };
    // The index of the row after the last one is the number of cells.
    heights.assign(at(0, layer.height), none);
    hasGround.assign(heights.size(), false);
    for (std::size_t i = 0; i < heights.size(); ++i)
        if (layer.heights[i] != none)
        {
            // Shifted up to leave room for lower ground, and capped at 254 so that no real height
            // reads as `none`.
            heights[i] = static_cast<unsigned char>(std::min(layer.heights[i] + below, none - 1));
            hasGround[i] = true;
        }

    // The ground in a cell that is nearest to the height of the cell beside it.
    const auto groundAt = [&](int x, int z, int beside)
    {
        // The field has the border around it and the layer hasn't, hence the shift.
        const rcCompactCell& cell = field.cells[(z + borderCells) * field.width + x + borderCells];
        // Only ground within climbCells counts, 2 cells up or down. If there is none, the cell
        // takes over the height beside it and hasGround stays false.
        int ground = beside, least = climbCells + 1;
        for (unsigned i = cell.index, end = i + cell.count; i < end; ++i)
        {
            const int height = field.spans[i].y - layer.hmin + below;
            if (std::abs(height - beside) >= least)
                continue;
            least = std::abs(height - beside);
            ground = height;
            hasGround[at(x, z)] = true;
        }
        // Six rings that each fall by 2 cells go down by 12, which is just `below`, so ground
        // beside the lowest cell still fits.
        return static_cast<unsigned char>(std::clamp(ground, 0, none - 1));
    };
    std::vector<std::pair<int, int>> edge, next;
    for (int z = 0; z < layer.height; ++z)
        for (int x = 0; x < layer.width; ++x)
            if (heights[at(x, z)] != none)
                edge.emplace_back(x, z);
    // The first ring starts from all cells with ground, later ones only from the cells just added.
    // A cell gets its height once, from the first neighbour that reaches it.
    for (int ring = 0; ring < ledgeCells; ++ring)
    {
        next.clear();
        for (const auto& [x, z] : edge)
            for (int besideZ = std::max(z - 1, 0); besideZ <= std::min(z + 1, layer.height - 1); ++besideZ)
                for (int besideX = std::max(x - 1, 0); besideX <= std::min(x + 1, layer.width - 1); ++besideX)
                    if (unsigned char& height = heights[at(besideX, besideZ)]; height == none)
                    {
                        height = groundAt(besideX, besideZ, heights[at(x, z)]);
                        next.emplace_back(besideX, besideZ);
                    }
        edge.swap(next);
    }
}

// Needs the corners in the order ground, roofs, solids, with the ranges of the solids counted from
// the first corner of all. Nothing to draw, or nothing to stand on, gives an empty result.
std::vector<NavMeshLayer> BuildLayers(const NavMeshSoup& soup, const std::pair<int, int>& place)
{
    std::vector<NavMeshLayer> result;
    if (soup.corners.empty())
        return result;
    const auto [x, z] = place;
    const std::span<const Vector3> corners = soup.corners;
    const Shape all(corners);
    const Shape ground(corners.first(soup.groundEnd));
    const Shape roofs(corners.subspan(soup.groundEnd, soup.roofsEnd - soup.groundEnd));
    std::vector<Shape> shapes, banks;
    for (const NavMeshGeometry::Solid& solid : soup.solids)
        (solid.isBank ? banks : shapes).emplace_back(corners.subspan(solid.first, solid.end - solid.first));

    rcContext context(false);
    constexpr float border = borderCells * cellSize;
    // 64 + 2 * 5 = 74 cells. The border lets erosion and the ledge filter see what lies beyond the
    // tile; the layers leave it out again.
    constexpr int size = tileCells + 2 * borderCells;
    // Heights start at a whole cell, so that neighbouring tiles match.
    const float min[] = {
        static_cast<float>(x) * tileSize - border, std::floor(all.min.y / cellHeight - 1) * cellHeight,
        static_cast<float>(z) * tileSize - border};
    // Leaves room for agents above the highest point.
    const float max[] = {min[0] + size * cellSize, all.max.y + agentHeight * 2, min[2] + size * cellSize};
    // 1.8 / 0.2 gives 9 cells.
    const int heightCells = static_cast<int>(std::ceil(agentHeight / cellHeight));

    const Field field(rcAllocHeightfield());
    rcCreateHeightfield(&context, *field, size, size, min, max, cellSize, cellHeight);
    ground.Draw(context, *field);
    roofs.Draw(context, *field);
    for (const Shape& solid : shapes)
        Fill(context, solid, *field);
    // Only after all ground and solids, as banks look for their box and for the ground to raise.
    for (const Shape& bank : banks)
        HeapUp(context, bank, *field);
    // Makes low obstacles walkable that agents can step onto from walkable ground, before ledges
    // and low ceilings are closed.
    rcFilterLowHangingWalkableObstacles(&context, climbCells, *field);
    rcFilterLedgeSpans(&context, heightCells, climbCells, *field);
    rcFilterWalkableLowHeightSpans(&context, heightCells, *field);
    // After the first filter, which could open a closed span again if it lies a small step above
    // open ground.
    CloseAbove(context, roofs, *field);

    const Owned<rcCompactHeightfield, rcFreeCompactHeightfield> open(rcAllocCompactHeightfield());
    rcBuildCompactHeightfield(&context, heightCells, climbCells, *field, *open);
    // Moves the edge of the ground away from walls by 0.4 / 0.25, rounded up to 2 cells, so that
    // an agent's centre may go right up to it.
    rcErodeWalkableArea(&context, static_cast<int>(std::ceil(agentRadius / cellSize)), *open);

    const Owned<rcHeightfieldLayerSet, rcFreeHeightfieldLayerSet> layers(rcAllocHeightfieldLayerSet());
    rcBuildHeightfieldLayers(&context, *open, borderCells, heightCells, *layers);
    NoCompression compressor;
    for (int i = 0; i < layers->nlayers; ++i)
    {
        const rcHeightfieldLayer& layer = layers->layers[i];
        dtTileCacheLayerHeader header{};
        header.magic = DT_TILECACHE_MAGIC;
        header.version = DT_TILECACHE_VERSION;
        header.tx = x;
        // Detour counts tiles along x and y, where its y is the z of the world.
        header.ty = z;
        header.tlayer = i;
        dtVcopy(header.bmin, layer.bmin);
        dtVcopy(header.bmax, layer.bmax);
        // A layer is at most 64 cells wide without its border, so its measures fit into a byte.
        header.width = static_cast<unsigned char>(layer.width);
        header.height = static_cast<unsigned char>(layer.height);
        header.minx = static_cast<unsigned char>(layer.minx);
        header.maxx = static_cast<unsigned char>(layer.maxx);
        header.miny = static_cast<unsigned char>(layer.miny);
        header.maxy = static_cast<unsigned char>(layer.maxy);
        header.hmin = static_cast<unsigned short>(layer.hmin);
        header.hmax = static_cast<unsigned short>(layer.hmax);
        unsigned char* data = nullptr;
        NavMeshLayer made;
        if (dtStatusSucceed(
                dtBuildTileCacheLayer(&compressor, &header, layer.heights, layer.areas, layer.cons, &data, &made.size)))
        {
            // From here on the layer owns the bytes. If building them fails, that storey is left
            // out and the others are still made.
            made.data.reset(data);
            made.FindHeights(layer, *open);
            // The heights have to be there already. The empty list means that nothing is cut out.
            made.polygons = MakePolygons(made, {});
            result.push_back(std::move(made));
        }
    }
    return result;
}
