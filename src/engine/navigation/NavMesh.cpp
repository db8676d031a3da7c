#include "engine/navigation/NavMesh.h"

#include "engine/Application.h"
#include "engine/navigation/NavMeshGeometry.h"

#include <DetourCommon.h>
#include <DetourNavMesh.h>
#include <DetourNavMeshBuilder.h>
#include <DetourNavMeshQuery.h>
#include <DetourTileCacheBuilder.h>
#include <Recast.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstring>
#include <thread>

namespace
{
constexpr float cellSize = 0.25f;
constexpr float cellHeight = 0.2f;
constexpr int tileCells = 64;
constexpr float tileSize = tileCells * cellSize;
constexpr float agentHeight = 1.8f;
constexpr float agentClimb = 0.4f;
constexpr float maxSlope = 45;
constexpr int borderCells = 5; // the agent's radius and 3 more
constexpr int ledgeCells = 6;  // how far gates and the edges of polygons reach beyond the cells that agents can enter
constexpr float maxOutlineError = 1.3f;
constexpr int worldTiles = 32; // in each direction from the middle
constexpr int maxTiles = 1 << 12;
constexpr float tooFar = 10'000; // metres; no object of this world reaches there
constexpr int maxPolygonsOfTile = 1 << 10;
constexpr int maxSearchNodes = 4096;
constexpr int climbCells = static_cast<int>(agentClimb / cellHeight);
constexpr std::size_t groundsAFrame = 4;
constexpr unsigned char openGate = 1, shutGate = 2; // areas beside the one of ordinary ground
constexpr unsigned short wayFlag = 1, shutGateFlag = 2;
constexpr int polygonTilesAFrame = 6;
constexpr std::chrono::milliseconds busyFrame(8);
constexpr int framesToSort = 12;
constexpr std::size_t maxKnownGrounds = 4000; // some 10 kB each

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

void FreeBytes(unsigned char* bytes)
{
    dtFree(bytes);
}

// The tile that holds a coordinate, or the nearest tile of the world.
int TileOf(float coordinate)
{
    return static_cast<int>(std::fmin(std::fmax(std::floor(coordinate / tileSize), -worldTiles), worldTiles - 1));
}

// Visits the tiles whose ground depends on objects between these points.
template <class Call>
void ForEachTile(const Vector3& min, const Vector3& max, float margin, Call call)
{
    for (int z = TileOf(min.z - margin); z <= TileOf(max.z + margin); ++z)
        for (int x = TileOf(min.x - margin); x <= TileOf(max.x + margin); ++x)
            call(std::pair(x, z));
}

void AddToHash(std::size_t& hash, const Vector3& point)
{
    for (int i = 0; i < 3; ++i)
        hash = (hash ^ std::hash<float>()(point[i])) * 1099511628211u;
}

template <class Result>
bool IsDone(const std::future<Result>& work)
{
    return work.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

using Field = Owned<rcHeightfield, rcFreeHeightField>;

// Triangles in the form that the library needs.
struct Soup
{
    std::vector<float> vertices;
    std::vector<int> indices;
    Vector3 min{std::numeric_limits<float>::max()};
    Vector3 max{std::numeric_limits<float>::lowest()};

    static Soup Of(const NavMeshGeometry& geometry, const std::vector<std::size_t>& triangles)
    {
        Soup soup;
        for (std::size_t first : triangles)
            soup.Add(geometry, first, first + 3);
        return soup;
    }
    static Soup Of(const NavMeshGeometry& geometry, std::size_t first, std::size_t end)
    {
        Soup soup;
        soup.Add(geometry, first, end);
        return soup;
    }
    void Add(const NavMeshGeometry& geometry, std::size_t first, std::size_t end)
    {
        for (std::size_t i = first; i < end; ++i)
        {
            const Vector3& vertex = geometry.Vertices()[static_cast<std::size_t>(geometry.Indices()[i])];
            indices.push_back(static_cast<int>(vertices.size() / 3));
            vertices.insert(vertices.end(), {vertex.x, vertex.y, vertex.z});
            min = glm::min(min, vertex);
            max = glm::max(max, vertex);
        }
    }
    void Draw(rcContext& context, rcHeightfield& field) const
    {
        if (indices.empty())
            return;
        const int count = static_cast<int>(indices.size() / 3);
        const int vertexCount = static_cast<int>(vertices.size() / 3);
        std::vector<unsigned char> areas(static_cast<std::size_t>(count));
        rcMarkWalkableTriangles(&context, maxSlope, vertices.data(), vertexCount, indices.data(), count, areas.data());
        rcRasterizeTriangles(
            &context, vertices.data(), vertexCount, indices.data(), areas.data(), count, field, climbCells);
    }
};

// A solid drawn as its surface alone would be hollow, and agents could walk inside a rock. So each column is filled
// from its lowest to its highest point.
void Fill(rcContext& context, const Soup& solid, rcHeightfield& field)
{
    const auto cell = [](float place, float start, int end)
    { return std::clamp(static_cast<int>(std::floor((place - start) / cellSize)), 0, end); };
    const int firstX = cell(solid.min.x, field.bmin[0], field.width),
              firstZ = cell(solid.min.z, field.bmin[2], field.height);
    const int width = cell(solid.max.x, field.bmin[0], field.width - 1) + 1 - firstX;
    const int height = cell(solid.max.z, field.bmin[2], field.height - 1) + 1 - firstZ;
    if (width <= 0 || height <= 0)
        return;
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
                const rcSpan* highest = lowest;
                while (highest->next)
                    highest = highest->next;
                rcAddSpan(
                    &context, field, firstX + x, firstZ + z, static_cast<unsigned short>(lowest->smin),
                    static_cast<unsigned short>(highest->smax), static_cast<unsigned char>(highest->area), climbCells);
            }
}

// How far from its centre a cut changes the mesh.
float ReachOf(const NavMeshCut& cut)
{
    return std::max(cut.radius, std::hypot(cut.halfExtents.x, cut.halfExtents.z)) + NavMesh::AgentRadius + 4 * cellSize;
}

// Calls with each cell that is near the cut's height, and with its place in the cut's own space.
template <class Call>
void ForEachCell(const NavMeshCut& cut, const dtTileCacheLayerHeader& header, const auto& heightAt, Call call)
{
    const float cosine = std::cos(cut.yawRadians);
    const float sine = std::sin(cut.yawRadians);
    for (int z = 0; z < header.height; ++z)
        for (int x = 0; x < header.width; ++x)
        {
            const float dx = header.bmin[0] + (static_cast<float>(x) + 0.5f) * cellSize - cut.center.x;
            const float dz = header.bmin[2] + (static_cast<float>(z) + 0.5f) * cellSize - cut.center.z;
            const float y = header.bmin[1] + static_cast<float>(heightAt(z * header.width + x)) * cellHeight;
            if (y <= cut.center.y + cut.halfExtents.y && y + agentHeight >= cut.center.y - cut.halfExtents.y)
                call(x, z, dx * cosine - dz * sine, dx * sine + dz * cosine);
        }
}

// Removes the cells that an agent's centre can't enter because of the cut.
void Apply(const NavMeshCut& cut, dtTileCacheLayer& layer)
{
    constexpr float margin = NavMesh::AgentRadius + cellSize;
    ForEachCell(
        cut, *layer.header, [&](int cell) { return layer.heights[cell]; },
        [&](int x, int z, float placeX, float placeZ)
        {
            const float outX = std::max(0.0f, std::abs(placeX) - cut.halfExtents.x);
            const float outZ = std::max(0.0f, std::abs(placeZ) - cut.halfExtents.z);
            const float out = cut.radius > 0 ? std::hypot(placeX, placeZ) - cut.radius : std::hypot(outX, outZ);
            if (out < margin)
                layer.areas[z * layer.header->width + x] = DT_TILECACHE_NULL_AREA;
        });
}

// The two ends of an edge, and the axis along which it runs: an edge at the border of a tile follows x or z.
std::pair<float, float> EdgeOf(const dtMeshTile& tile, const dtPoly& polygon, int edge, int axis)
{
    const auto end = [&](int vertex) { return tile.verts[polygon.verts[vertex] * 3 + axis]; };
    return {end(edge), end((edge + 1) % polygon.vertCount)};
}

// The library links an edge at the border of a tile to no more than four polygons of the next tile. Others could be
// left through this edge, but not entered: agents would take detours, or turn back for ever. This adds the missing
// links from other tiles to the polygons of this one.
void LinkBack(const dtNavMesh& mesh, const dtMeshTile& tile)
{
    for (int i = 0; i < tile.header->polyCount; ++i)
    {
        const dtPoly& polygon = tile.polys[i];
        const dtPolyRef own = mesh.getPolyRefBase(&tile) | static_cast<dtPolyRef>(i);
        for (unsigned at = polygon.firstLink; at != DT_NULL_LINK; at = tile.links[at].next)
        {
            const dtLink& link = tile.links[at];
            if (link.side == 0xff)
                continue; // it doesn't lead out of the tile
            const dtMeshTile* found = nullptr;
            const dtPoly* unused = nullptr;
            mesh.getTileAndPolyByRefUnsafe(link.ref, &found, &unused);
            auto& other = const_cast<dtMeshTile&>(*found); // the library offers no other way to add a link
            dtPoly& neighbour = other.polys[unused - found->polys];
            unsigned back = neighbour.firstLink;
            while (back != DT_NULL_LINK && other.links[back].ref != own)
                back = other.links[back].next;
            if (back != DT_NULL_LINK || other.linksFreeList == DT_NULL_LINK)
                continue;

            const int axis = link.side == 0 || link.side == 4 ? 2 : 0;
            const auto [start, end] = EdgeOf(tile, polygon, link.edge, axis);
            const int side = (link.side + 4) % 8;
            for (int edge = 0; edge < neighbour.vertCount; ++edge)
            {
                if (neighbour.neis[edge] != (DT_EXT_LINK | side))
                    continue;
                const auto [first, last] = EdgeOf(other, neighbour, edge, axis);
                const auto share = [&](float place)
                { return std::clamp((place - first) / (last - first), 0.0f, 1.0f); };
                const auto [from, to] = std::minmax({share(start), share(end)});
                if (to - from <= 0)
                    continue;
                const unsigned made = std::exchange(other.linksFreeList, other.links[other.linksFreeList].next);
                other.links[made] = {
                    own,
                    neighbour.firstLink,
                    static_cast<unsigned char>(edge),
                    static_cast<unsigned char>(side),
                    static_cast<unsigned char>(std::ceil(from * 255)),
                    static_cast<unsigned char>(to * 255)};
                neighbour.firstLink = made;
                break;
            }
        }
    }
}
} // namespace

struct NavMesh::Layer
{
    static constexpr int none = 0xff;            // the height of a cell without ground
    static constexpr int below = ledgeCells * 2; // cells of height; the ground beside the layer may be lower than it

    std::unique_ptr<unsigned char, void (*)(unsigned char*)> data{nullptr, FreeBytes};
    int size = 0;
    // Of each cell, counted from `below` the layer's lowest one. Agents can't enter the outermost of these cells, but
    // the edges of polygons run there.
    std::vector<unsigned char> heights;
    std::vector<bool> hasGround; // also where a wall is too near for an agent

    // The layout that dtBuildTileCacheLayer writes begins with it.
    const dtTileCacheLayerHeader& Header() const
    {
        return *reinterpret_cast<const dtTileCacheLayerHeader*>(data.get());
    }
    void FindHeights(const rcHeightfieldLayer& layer, const rcCompactHeightfield& field);
    void Open(const NavMeshCut& gate, dtTileCacheLayer& layer) const;
};

void NavMesh::Layer::FindHeights(const rcHeightfieldLayer& layer, const rcCompactHeightfield& field)
{
    const auto at = [&](int x, int z) { return static_cast<std::size_t>(z * layer.width + x); };
    heights.assign(at(0, layer.height), none);
    hasGround.assign(heights.size(), false);
    for (std::size_t i = 0; i < heights.size(); ++i)
        if (layer.heights[i] != none)
        {
            heights[i] = static_cast<unsigned char>(std::min(layer.heights[i] + below, none - 1));
            hasGround[i] = true;
        }

    // The ground in a cell that is nearest to the height of the cell beside it.
    const auto groundAt = [&](int x, int z, int beside)
    {
        const rcCompactCell& cell = field.cells[(z + borderCells) * field.width + x + borderCells];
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
        return static_cast<unsigned char>(std::clamp(ground, 0, none - 1));
    };
    std::vector<std::pair<int, int>> edge, next;
    for (int z = 0; z < layer.height; ++z)
        for (int x = 0; x < layer.width; ++x)
            if (heights[at(x, z)] != none)
                edge.emplace_back(x, z);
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

// Makes a way through the middle of a gate, where its posts leave an agent too little room to be found by itself.
void NavMesh::Layer::Open(const NavMeshCut& gate, dtTileCacheLayer& layer) const
{
    constexpr float halfWidth = 0.35f, length = AgentRadius + 4 * cellSize;
    constexpr std::pair<int, int> directions[] = {{-1, 0}, {0, 1}, {1, 0}, {0, -1}}; // in the library's order
    const dtTileCacheLayerHeader& header = *layer.header;
    const auto heightAt = [&](int cell) { return heights[static_cast<std::size_t>(cell)] - below; };
    const auto forEachCell = [&](const auto& call)
    {
        ForEachCell(
            gate, header, heightAt,
            [&](int x, int z, float placeX, float placeZ)
            {
                if (std::abs(placeX) < halfWidth && std::abs(placeZ) < gate.halfExtents.z + length)
                    call(x, z, z * header.width + x);
            });
    };
    forEachCell(
        [&](int, int, int cell)
        {
            if (layer.areas[cell] != DT_TILECACHE_NULL_AREA || !hasGround[static_cast<std::size_t>(cell)])
                return;
            layer.areas[cell] = gate.gate == NavMeshCut::Gate::Open ? openGate : shutGate;
            layer.heights[cell] = static_cast<unsigned char>(std::max(heightAt(cell), 0));
        });
    forEachCell(
        [&](int x, int z, int cell)
        {
            if (layer.areas[cell] == DT_TILECACHE_NULL_AREA)
                return;
            for (int way = 0; way < 4; ++way)
            {
                const int toX = x + directions[way].first, toZ = z + directions[way].second;
                const int beside = toZ * header.width + toX;
                if (toX < 0 || toX >= header.width || toZ < 0 || toZ >= header.height)
                    layer.cons[cell] |= static_cast<unsigned char>(1 << (way + 4)); // on to the next tile
                else if (
                    layer.areas[beside] != DT_TILECACHE_NULL_AREA &&
                    std::abs(layer.heights[beside] - layer.heights[cell]) <= climbCells)
                {
                    layer.cons[cell] |= static_cast<unsigned char>(1 << way);
                    layer.cons[beside] |= static_cast<unsigned char>(1 << ((way + 2) % 4));
                }
            }
        });
}

NavMesh::NavMesh()
    : _mesh(dtAllocNavMesh(), dtFreeNavMesh),
      _query(dtAllocNavMeshQuery(), dtFreeNavMeshQuery),
      _filter(new dtQueryFilter),
      _openersFilter(new dtQueryFilter)
{
    _filter->setExcludeFlags(shutGateFlag);
    dtNavMeshParams params{};
    params.tileWidth = tileSize;
    params.tileHeight = tileSize;
    params.maxTiles = maxTiles;
    params.maxPolys = maxPolygonsOfTile;
    _mesh->init(&params);
    _query->init(_mesh.get(), maxSearchNodes);
}

NavMesh::~NavMesh() = default;

void NavMesh::SetGeometry(Pieces pieces, float lowest)
{
    if (_sorting.valid())
        _sorting.wait();
    _framesOfSorting = 0;
    _sorting = std::async(
        std::launch::async,
        [pieces = std::move(pieces), lowest]
        {
            const auto geometry = std::make_shared<NavMeshGeometry>();
            for (const auto& piece : pieces)
                geometry->Add(*piece);
            return Sorted{geometry, Sort(*geometry, lowest)};
        });
}

NavMesh::Contents NavMesh::Sort(const NavMeshGeometry& geometry, float lowest)
{
    Contents contents;
    const std::vector<int>& indices = geometry.Indices();
    const auto put = [&](std::size_t first, std::size_t end, bool isSolid)
    {
        Vector3 min(std::numeric_limits<float>::max());
        Vector3 max(std::numeric_limits<float>::lowest());
        std::size_t hash = isSolid;
        for (std::size_t i = first; i < end; ++i)
        {
            const Vector3& point = geometry.Vertices()[static_cast<std::size_t>(indices[i])];
            min = glm::min(min, point);
            max = glm::max(max, point);
            AddToHash(hash, point);
        }
        const Vector3 reach = glm::max(glm::abs(min), glm::abs(max));
        if (max.y < lowest || !(std::max({reach.x, reach.y, reach.z}) < tooFar))
            return;
        ForEachTile(
            min, max, borderCells * cellSize,
            [&](Place place)
            {
                std::shared_ptr<Content>& content = contents[place];
                if (!content)
                    content = std::make_shared<Content>();
                (isSolid ? content->solids : content->triangles).push_back(first);
                content->hash = content->hash * 31 + hash;
            });
    };
    std::size_t next = 0;
    const auto putTriangles = [&](std::size_t end)
    {
        for (; next < end; next += 3)
            put(next, next + 3, false);
    };
    for (const NavMeshGeometry::Solid& solid : geometry.Solids())
    {
        putTriangles(solid.first);
        put(solid.first, solid.end, true);
        next = solid.end;
    }
    putTriangles(indices.size());
    return contents;
}

void NavMesh::Take(Sorted sorted)
{
    _geometry = std::move(sorted.geometry);
    Contents& contents = sorted.contents;
    for (const auto& [place, tile] : _tiles)
        if (!contents.contains(place))
            contents[place] = std::make_shared<Content>(); // nothing stands there any more
    for (auto& [place, content] : contents)
    {
        Tile& tile = _tiles[place];
        if (!tile.content || tile.content->hash != content->hash)
        {
            const auto known = KnownGrounds().find({place, content->hash});
            const bool isKnown = known != KnownGrounds().end();
            if (isKnown)
                tile.layers = known->second;
            (isKnown ? _stale : _waiting).insert(place);
            (isKnown ? _waiting : _stale).erase(place);
        }
        tile.content = std::move(content);
    }
}

std::map<std::pair<NavMesh::Place, std::size_t>, NavMesh::Layers>& NavMesh::KnownGrounds()
{
    static std::map<std::pair<Place, std::size_t>, Layers> grounds;
    return grounds;
}

void NavMesh::AddCut(int id, const NavMeshCut& cut)
{
    RemoveCut(id);
    _cuts[id] = cut;
    MarkStale(cut);
}

void NavMesh::RemoveCut(int id)
{
    const auto known = _cuts.find(id);
    if (known == _cuts.end())
        return;
    MarkStale(known->second);
    _cuts.erase(known);
}

void NavMesh::MarkStale(const NavMeshCut& cut)
{
    ForEachTile(
        cut.center, cut.center, ReachOf(cut),
        [this](Place place)
        {
            if (_tiles.contains(place))
                _stale.insert(place);
        });
}

std::vector<NavMesh::Job> NavMesh::TakeJobs(std::size_t count)
{
    std::vector<Job> jobs;
    while (!_waiting.empty() && jobs.size() < count)
    {
        const Place place = _waiting.extract(_waiting.begin()).value();
        jobs.push_back({place, _tiles[place].content});
    }
    return jobs;
}

void NavMesh::Take(std::vector<Ground> grounds)
{
    for (Ground& ground : grounds)
    {
        Tile& tile = _tiles[ground.place];
        if (tile.content->hash != ground.content->hash)
            continue; // the tile changed meanwhile, and waits to be built again
        tile.layers = ground.layers;
        if (KnownGrounds().size() >= maxKnownGrounds)
            KnownGrounds().clear();
        KnownGrounds().insert_or_assign({ground.place, ground.content->hash}, ground.layers);
        _stale.insert(ground.place);
    }
}

void NavMesh::BuildSome()
{
    // A run without a window waits, so that it takes the same frames each time. A player's frame never waits.
    const bool waits = Application::Current().Settings().isStepped;
    if (_work.valid() && (waits || IsDone(_work)))
        Take(_work.get());
    if (_sorting.valid() && ++_framesOfSorting >= framesToSort && (waits || IsDone(_sorting)))
        Take(_sorting.get());
    if (!_waiting.empty() && !_sorting.valid() && !_work.valid())
        _work = std::async(
            std::launch::async,
            [geometry = _geometry, jobs = TakeJobs(groundsAFrame)] { return BuildGround(*geometry, jobs); });
    for (int i = 0; i < polygonTilesAFrame && !_stale.empty(); ++i)
        BuildPolygons(_stale.extract(_stale.begin()).value());
}

void NavMesh::BeginGrounds()
{
    const std::size_t threads = std::clamp(std::thread::hardware_concurrency(), 1u, 8u);
    const std::size_t share = _waiting.size() / threads + 1;
    while (!_waiting.empty())
        _works.push_back(std::async(
            std::launch::async,
            [geometry = _geometry, jobs = TakeJobs(share)] { return BuildGround(*geometry, jobs); }));
}

bool NavMesh::BuildMuch()
{
    const auto begin = std::chrono::steady_clock::now();
    if (_work.valid() && IsDone(_work))
        Take(_work.get());
    if (_sorting.valid() && IsDone(_sorting))
        Take(_sorting.get());
    if (!_sorting.valid())
        BeginGrounds();
    std::erase_if(
        _works,
        [&](auto& work)
        {
            const bool isOver = IsDone(work);
            if (isOver)
                Take(work.get());
            return isOver;
        });
    while (!_stale.empty() && std::chrono::steady_clock::now() - begin < busyFrame)
        BuildPolygons(_stale.extract(_stale.begin()).value());
    return IsUpToDate();
}

void NavMesh::BuildAll()
{
    if (_work.valid())
        Take(_work.get());
    if (_sorting.valid())
        Take(_sorting.get());
    BeginGrounds();
    for (auto& work : std::exchange(_works, {}))
        Take(work.get());
    while (!_stale.empty())
        BuildPolygons(_stale.extract(_stale.begin()).value());
}

std::vector<NavMesh::Ground> NavMesh::BuildGround(const NavMeshGeometry& geometry, const std::vector<Job>& jobs)
{
    std::vector<Ground> grounds;
    for (const Job& job : jobs)
        grounds.push_back({job.place, job.content, BuildLayers(geometry, job)});
    return grounds;
}

NavMesh::Layers NavMesh::BuildLayers(const NavMeshGeometry& geometry, const Job& job)
{
    const auto result = std::make_shared<std::vector<Layer>>();
    const Content& content = *job.content;
    if (content.triangles.empty() && content.solids.empty())
        return result;
    const Soup ground = Soup::Of(geometry, content.triangles);
    std::vector<Soup> solids;
    float bottom = ground.min.y;
    float top = ground.max.y;
    for (std::size_t first : content.solids)
    {
        const auto solid = std::lower_bound(
            geometry.Solids().begin(), geometry.Solids().end(), first,
            [](const NavMeshGeometry::Solid& solid, std::size_t index) { return solid.first < index; });
        solids.push_back(Soup::Of(geometry, solid->first, solid->end));
        bottom = std::min(bottom, solids.back().min.y);
        top = std::max(top, solids.back().max.y);
    }

    rcContext context(false);
    constexpr float border = borderCells * cellSize;
    constexpr int size = tileCells + 2 * borderCells;
    const auto [x, z] = job.place;
    // Heights start at a whole cell, so that neighbouring tiles match.
    const float min[] = {
        static_cast<float>(x) * tileSize - border, std::floor(bottom / cellHeight - 1) * cellHeight,
        static_cast<float>(z) * tileSize - border};
    const float max[] = {min[0] + size * cellSize, top + agentHeight * 2, min[2] + size * cellSize};
    const int heightCells = static_cast<int>(std::ceil(agentHeight / cellHeight));

    const Field field(rcAllocHeightfield());
    rcCreateHeightfield(&context, *field, size, size, min, max, cellSize, cellHeight);
    ground.Draw(context, *field);
    for (const Soup& solid : solids)
        Fill(context, solid, *field);
    rcFilterLowHangingWalkableObstacles(&context, climbCells, *field);
    rcFilterLedgeSpans(&context, heightCells, climbCells, *field);
    rcFilterWalkableLowHeightSpans(&context, heightCells, *field);

    const Owned<rcCompactHeightfield, rcFreeCompactHeightfield> open(rcAllocCompactHeightfield());
    rcBuildCompactHeightfield(&context, heightCells, climbCells, *field, *open);
    rcErodeWalkableArea(&context, static_cast<int>(std::ceil(AgentRadius / cellSize)), *open);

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
        header.ty = z;
        header.tlayer = i;
        dtVcopy(header.bmin, layer.bmin);
        dtVcopy(header.bmax, layer.bmax);
        header.width = static_cast<unsigned char>(layer.width);
        header.height = static_cast<unsigned char>(layer.height);
        header.minx = static_cast<unsigned char>(layer.minx);
        header.maxx = static_cast<unsigned char>(layer.maxx);
        header.miny = static_cast<unsigned char>(layer.miny);
        header.maxy = static_cast<unsigned char>(layer.maxy);
        header.hmin = static_cast<unsigned short>(layer.hmin);
        header.hmax = static_cast<unsigned short>(layer.hmax);
        unsigned char* data = nullptr;
        Layer made;
        if (dtStatusSucceed(
                dtBuildTileCacheLayer(&compressor, &header, layer.heights, layer.areas, layer.cons, &data, &made.size)))
        {
            made.data.reset(data);
            made.FindHeights(layer, *open);
            result->push_back(std::move(made));
        }
    }
    return result;
}

void NavMesh::BuildPolygons(Place place)
{
    Tile& tile = _tiles[place];
    for (int i = 0; i < tile.builtLayers; ++i)
        _mesh->removeTile(_mesh->getTileRefAt(place.first, place.second, i), nullptr, nullptr);
    tile.builtLayers = 0;
    for (std::size_t i = 0; tile.layers && i < tile.layers->size(); ++i)
        if (BuildPolygons(place, tile.builtLayers, static_cast<unsigned>(i)))
            ++tile.builtLayers;
    for (const auto& [x, z] : {std::pair(0, 0), {-1, 0}, {1, 0}, {0, -1}, {0, 1}})
        for (int i = 0; const dtMeshTile* const near = _mesh->getTileAt(place.first + x, place.second + z, i); ++i)
            LinkBack(*_mesh, *near);
    ++_version;
}

bool NavMesh::BuildPolygons(Place place, int index, unsigned layerIndex)
{
    const Layer& stored = (*_tiles[place].layers)[layerIndex];
    dtTileCacheAlloc allocator;
    NoCompression compressor;
    dtTileCacheLayer* opened = nullptr;
    if (dtStatusFailed(dtDecompressTileCacheLayer(&allocator, &compressor, stored.data.get(), stored.size, &opened)))
        return false;
    const auto free = [&](auto* object)
    {
        if constexpr (std::is_same_v<decltype(object), dtTileCacheLayer*>)
            dtFreeTileCacheLayer(&allocator, object);
        else if constexpr (std::is_same_v<decltype(object), dtTileCacheContourSet*>)
            dtFreeTileCacheContourSet(&allocator, object);
        else
            dtFreeTileCachePolyMesh(&allocator, object);
    };
    const std::unique_ptr<dtTileCacheLayer, decltype(free)> layer(opened, free);
    const auto forEachCut = [&](bool isGate, const auto& call)
    {
        for (const auto& [id, cut] : _cuts)
        {
            const float reach = ReachOf(cut);
            const dtTileCacheLayerHeader& header = *layer->header;
            if ((cut.gate != NavMeshCut::Gate::None) == isGate && cut.center.x + reach > header.bmin[0] &&
                cut.center.x - reach < header.bmax[0] && cut.center.z + reach > header.bmin[2] &&
                cut.center.z - reach < header.bmax[2])
                call(cut);
        }
    };
    forEachCut(true, [&](const NavMeshCut& gate) { Apply(gate, *layer); });
    forEachCut(true, [&](const NavMeshCut& gate) { stored.Open(gate, *layer); });
    forEachCut(false, [&](const NavMeshCut& cut) { Apply(cut, *layer); });

    const std::unique_ptr<dtTileCacheContourSet, decltype(free)> outlines(dtAllocTileCacheContourSet(&allocator), free);
    const std::unique_ptr<dtTileCachePolyMesh, decltype(free)> polygons(dtAllocTileCachePolyMesh(&allocator), free);
    if (dtStatusFailed(dtBuildTileCacheRegions(&allocator, *layer, climbCells)) ||
        dtStatusFailed(dtBuildTileCacheContours(&allocator, *layer, climbCells, maxOutlineError, *outlines)) ||
        dtStatusFailed(dtBuildTileCachePolyMesh(&allocator, *outlines, *polygons)) || polygons->npolys == 0)
        return false;

    for (int i = 0; i < polygons->npolys; ++i)
        polygons->flags[i] = polygons->areas[i] == shutGate ? shutGateFlag : wayFlag;
    dtNavMeshCreateParams params{};
    params.verts = polygons->verts;
    params.vertCount = polygons->nverts;
    params.polys = polygons->polys;
    params.polyAreas = polygons->areas;
    params.polyFlags = polygons->flags;
    params.polyCount = polygons->npolys;
    params.nvp = DT_VERTS_PER_POLYGON;
    params.walkableHeight = agentHeight;
    params.walkableRadius = AgentRadius;
    params.walkableClimb = agentClimb;
    params.tileX = place.first;
    params.tileY = place.second;
    params.tileLayer = index;
    params.userId = layerIndex;
    params.cs = cellSize;
    params.ch = cellHeight;
    dtVcopy(params.bmin, layer->header->bmin);
    dtVcopy(params.bmax, layer->header->bmax);
    unsigned char* data = nullptr;
    int size = 0;
    if (!dtCreateNavMeshData(&params, &data, &size))
        return false;
    if (dtStatusSucceed(_mesh->addTile(data, size, DT_TILE_FREE_DATA, 0, nullptr)))
        return true;
    dtFree(data);
    return false;
}

float NavMesh::HeightAt(unsigned polygon, const Vector3& point) const
{
    const dtMeshTile* tile = nullptr;
    const dtPoly* unused = nullptr;
    if (dtStatusFailed(_mesh->getTileAndPolyByRef(polygon, &tile, &unused)))
        return point.y;
    const auto known = _tiles.find({tile->header->x, tile->header->y});
    if (known == _tiles.end() || tile->header->userId >= known->second.layers->size())
        return point.y;
    const Layer& layer = (*known->second.layers)[tile->header->userId];
    const dtTileCacheLayerHeader& header = layer.Header();
    const auto cell = [](float place, int end) { return std::clamp(static_cast<int>(place / cellSize), 0, end - 1); };
    const int x = cell(point.x - header.bmin[0], header.width);
    const int z = cell(point.z - header.bmin[2], header.height);
    const int height = layer.heights[static_cast<std::size_t>(z * header.width + x)];
    return height == Layer::none ? point.y
                                 : header.bmin[1] + (static_cast<float>(height - Layer::below) - 0.5f) * cellHeight;
}
