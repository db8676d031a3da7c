#include "engine/navigation/NavMesh.h"

#include "engine/navigation/NavMeshGeometry.h"

#include <DetourCommon.h>
#include <DetourNavMesh.h>
#include <DetourNavMeshBuilder.h>
#include <DetourNavMeshQuery.h>
#include <DetourTileCacheBuilder.h>
#include <Recast.h>

#include <algorithm>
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
constexpr float maxOutlineError = 1.3f;
constexpr int maxTiles = 1 << 12;
constexpr int maxPolygonsOfTile = 1 << 10;
constexpr int maxSearchNodes = 4096;
constexpr int climbCells = static_cast<int>(agentClimb / cellHeight);
constexpr std::size_t groundsAFrame = 4;
constexpr int polygonTilesAFrame = 6;

template <class T, void (*free)(T*)>
struct Freer
{
    void operator()(T* object) const { free(object); }
};
template <class T, void (*free)(T*)>
using Owned = std::unique_ptr<T, Freer<T, free>>;

// Ground is kept as it is: there isn't much of it.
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

int TileOf(float coordinate)
{
    return static_cast<int>(std::floor(coordinate / tileSize));
}

// The tiles whose ground depends on what lies between these points.
template <class Call>
void ForEachTile(const Vector3& min, const Vector3& max, float margin, Call call)
{
    for (int z = TileOf(min.z - margin); z <= TileOf(max.z + margin); ++z)
        for (int x = TileOf(min.x - margin); x <= TileOf(max.x + margin); ++x)
            call(std::pair(x, z));
}

std::pair<Vector3, Vector3> BoundsOf(std::span<const Vector3> points)
{
    std::pair bounds(points[0], points[0]);
    for (const Vector3& point : points)
    {
        bounds.first = glm::min(bounds.first, point);
        bounds.second = glm::max(bounds.second, point);
    }
    return bounds;
}

void AddToHash(std::size_t& hash, const Vector3& point)
{
    for (int i = 0; i < 3; ++i)
        hash = (hash ^ std::hash<float>()(point[i])) * 1099511628211u;
}

// Takes away the cells that an agent's centre can't enter because of the cut.
void Apply(const NavMeshCut& cut, dtTileCacheLayer& layer)
{
    const dtTileCacheLayerHeader& header = *layer.header;
    constexpr float margin = NavMesh::AgentRadius + cellSize;
    const float cosine = std::cos(cut.yawRadians);
    const float sine = std::sin(cut.yawRadians);
    for (int z = 0; z < header.height; ++z)
        for (int x = 0; x < header.width; ++x)
        {
            const int index = z * header.width + x;
            const float dx = header.bmin[0] + (static_cast<float>(x) + 0.5f) * cellSize - cut.center.x;
            const float dz = header.bmin[2] + (static_cast<float>(z) + 0.5f) * cellSize - cut.center.z;
            const float y = header.bmin[1] + static_cast<float>(layer.heights[index]) * cellHeight;
            if (y > cut.center.y + cut.halfExtents.y || y + agentHeight < cut.center.y - cut.halfExtents.y)
                continue;
            const float outX = std::max(0.0f, std::abs(dx * cosine - dz * sine) - cut.halfExtents.x);
            const float outZ = std::max(0.0f, std::abs(dx * sine + dz * cosine) - cut.halfExtents.z);
            const float out = cut.radius > 0 ? std::hypot(dx, dz) - cut.radius : std::hypot(outX, outZ);
            if (out < margin)
                layer.areas[index] = DT_TILECACHE_NULL_AREA;
        }
}
} // namespace

struct NavMesh::Layer
{
    std::unique_ptr<unsigned char, void (*)(unsigned char*)> data{nullptr, FreeBytes};
    int size = 0;
};

NavMesh::NavMesh()
    : _mesh(dtAllocNavMesh(), dtFreeNavMesh),
      _query(dtAllocNavMeshQuery(), dtFreeNavMeshQuery),
      _filter(new dtQueryFilter)
{
    dtNavMeshParams params{};
    params.tileWidth = tileSize;
    params.tileHeight = tileSize;
    params.maxTiles = maxTiles;
    params.maxPolys = maxPolygonsOfTile;
    _mesh->init(&params);
    _query->init(_mesh.get(), maxSearchNodes);
}

NavMesh::~NavMesh() = default;

void NavMesh::SetGeometry(std::shared_ptr<const NavMeshGeometry> geometry)
{
    std::map<Place, Tile> wanted;
    constexpr float margin = borderCells * cellSize;
    const std::vector<Vector3>& vertices = geometry->Vertices();
    const std::vector<int>& indices = geometry->Indices();
    const int triangleCount = static_cast<int>(indices.size() / 3);
    for (int i = 0; i < triangleCount; ++i)
    {
        const Vector3 corners[] = {
            vertices[static_cast<std::size_t>(indices[static_cast<std::size_t>(i) * 3])],
            vertices[static_cast<std::size_t>(indices[static_cast<std::size_t>(i) * 3 + 1])],
            vertices[static_cast<std::size_t>(indices[static_cast<std::size_t>(i) * 3 + 2])]};
        const auto [min, max] = BoundsOf(corners);
        ForEachTile(
            min, max, margin,
            [&](Place place)
            {
                Tile& tile = wanted[place];
                tile.triangles.push_back(i);
                for (const Vector3& corner : corners)
                    AddToHash(tile.hash, corner);
            });
    }
    for (std::size_t i = 0; i < geometry->Solids().size(); ++i)
    {
        const NavMeshGeometry::Solid& solid = geometry->Solids()[i];
        const auto [min, max] = BoundsOf(solid.outline);
        ForEachTile(
            min, max, margin,
            [&](Place place)
            {
                Tile& tile = wanted[place];
                tile.solids.push_back(static_cast<int>(i));
                AddToHash(tile.hash, {solid.bottom, solid.top, solid.outline[0].x});
            });
    }

    _geometry = std::move(geometry);
    for (auto& [place, tile] : _tiles)
        if (!wanted.contains(place))
            wanted[place]; // nothing is left there
    for (auto& [place, tile] : wanted)
    {
        Tile& known = _tiles[place];
        known.triangles = std::move(tile.triangles);
        known.solids = std::move(tile.solids);
        if (known.hash != tile.hash)
            _waiting.insert(place);
        known.hash = tile.hash;
    }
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
    const float reach = std::max(cut.radius, std::hypot(cut.halfExtents.x, cut.halfExtents.z)) + AgentRadius + cellSize;
    ForEachTile(
        cut.center, cut.center, reach,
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
        const Tile& tile = _tiles[place];
        jobs.push_back({place, tile.hash, tile.triangles, tile.solids});
    }
    return jobs;
}

void NavMesh::Take(std::vector<Ground> grounds)
{
    for (Ground& ground : grounds)
    {
        Tile& tile = _tiles[ground.place];
        if (tile.hash != ground.hash)
            continue; // the world changed meanwhile, and it waits again
        tile.layers = std::move(ground.layers);
        _stale.insert(ground.place);
    }
}

void NavMesh::BuildSome()
{
    if (_work.valid())
        Take(_work.get());
    if (!_waiting.empty())
        _work = std::async(
            std::launch::async,
            [geometry = _geometry, jobs = TakeJobs(groundsAFrame)] { return BuildGround(*geometry, jobs); });
    for (int i = 0; i < polygonTilesAFrame && !_stale.empty(); ++i)
        BuildPolygons(_stale.extract(_stale.begin()).value());
}

void NavMesh::BuildAll()
{
    if (_work.valid())
        Take(_work.get());
    const std::size_t threads = std::clamp(std::thread::hardware_concurrency(), 1u, 8u);
    const std::size_t share = _waiting.size() / threads + 1;
    std::vector<std::future<std::vector<Ground>>> works;
    while (!_waiting.empty())
        works.push_back(
            std::async(std::launch::async, [this, jobs = TakeJobs(share)] { return BuildGround(*_geometry, jobs); }));
    for (auto& work : works)
        Take(work.get());
    while (!_stale.empty())
        BuildPolygons(_stale.extract(_stale.begin()).value());
}

std::vector<NavMesh::Ground> NavMesh::BuildGround(const NavMeshGeometry& geometry, const std::vector<Job>& jobs)
{
    std::vector<Ground> grounds;
    for (const Job& job : jobs)
        grounds.push_back({job.place, job.hash, BuildLayers(geometry, job)});
    return grounds;
}

NavMesh::Layers NavMesh::BuildLayers(const NavMeshGeometry& geometry, const Job& job)
{
    Layers result;
    if (job.triangles.empty())
        return result;
    std::vector<float> vertices;
    std::vector<int> indices;
    float bottom = std::numeric_limits<float>::max();
    float top = std::numeric_limits<float>::lowest();
    for (int triangle : job.triangles)
        for (int i = 0; i < 3; ++i)
        {
            const int index = geometry.Indices()[static_cast<std::size_t>(triangle) * 3 + static_cast<std::size_t>(i)];
            const Vector3& vertex = geometry.Vertices()[static_cast<std::size_t>(index)];
            indices.push_back(static_cast<int>(vertices.size() / 3));
            vertices.insert(vertices.end(), {vertex.x, vertex.y, vertex.z});
            bottom = std::min(bottom, vertex.y);
            top = std::max(top, vertex.y);
        }

    rcContext context(false);
    constexpr float border = borderCells * cellSize;
    constexpr int size = tileCells + 2 * borderCells;
    const auto [x, z] = job.place;
    // Heights start at a whole cell, so that neighbours meet.
    const float min[] = {
        static_cast<float>(x) * tileSize - border, std::floor(bottom / cellHeight - 1) * cellHeight,
        static_cast<float>(z) * tileSize - border};
    const float max[] = {min[0] + size * cellSize, top + agentHeight * 2, min[2] + size * cellSize};
    const int heightCells = static_cast<int>(std::ceil(agentHeight / cellHeight));
    const int triangleCount = static_cast<int>(indices.size() / 3);
    const int vertexCount = static_cast<int>(vertices.size() / 3);

    const Owned<rcHeightfield, rcFreeHeightField> field(rcAllocHeightfield());
    rcCreateHeightfield(&context, *field, size, size, min, max, cellSize, cellHeight);
    std::vector<unsigned char> areas(static_cast<std::size_t>(triangleCount));
    rcMarkWalkableTriangles(
        &context, maxSlope, vertices.data(), vertexCount, indices.data(), triangleCount, areas.data());
    rcRasterizeTriangles(
        &context, vertices.data(), vertexCount, indices.data(), areas.data(), triangleCount, *field, climbCells);
    rcFilterLowHangingWalkableObstacles(&context, climbCells, *field);
    rcFilterLedgeSpans(&context, heightCells, climbCells, *field);
    rcFilterWalkableLowHeightSpans(&context, heightCells, *field);

    const Owned<rcCompactHeightfield, rcFreeCompactHeightfield> open(rcAllocCompactHeightfield());
    rcBuildCompactHeightfield(&context, heightCells, climbCells, *field, *open);
    for (int index : job.solids)
    {
        const NavMeshGeometry::Solid& solid = geometry.Solids()[static_cast<std::size_t>(index)];
        const float roof = solid.top - 1.5f * cellHeight; // stays walkable
        if (roof > solid.bottom)
            rcMarkConvexPolyArea(
                &context, &solid.outline[0].x, static_cast<int>(solid.outline.size()), solid.bottom - cellHeight, roof,
                RC_NULL_AREA, *open);
    }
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
            result.push_back(std::move(made));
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
    for (const Layer& layer : tile.layers)
        if (BuildPolygons(place, tile.builtLayers, layer))
            ++tile.builtLayers;
    ++_version;
}

bool NavMesh::BuildPolygons(Place place, int index, const Layer& stored)
{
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
    for (const auto& [id, cut] : _cuts)
    {
        const float reach =
            std::max(cut.radius, std::hypot(cut.halfExtents.x, cut.halfExtents.z)) + AgentRadius + cellSize;
        const dtTileCacheLayerHeader& header = *layer->header;
        if (cut.center.x + reach > header.bmin[0] && cut.center.x - reach < header.bmax[0] &&
            cut.center.z + reach > header.bmin[2] && cut.center.z - reach < header.bmax[2])
            Apply(cut, *layer);
    }

    const std::unique_ptr<dtTileCacheContourSet, decltype(free)> outlines(dtAllocTileCacheContourSet(&allocator), free);
    const std::unique_ptr<dtTileCachePolyMesh, decltype(free)> polygons(dtAllocTileCachePolyMesh(&allocator), free);
    if (dtStatusFailed(dtBuildTileCacheRegions(&allocator, *layer, climbCells)) ||
        dtStatusFailed(dtBuildTileCacheContours(&allocator, *layer, climbCells, maxOutlineError, *outlines)) ||
        dtStatusFailed(dtBuildTileCachePolyMesh(&allocator, *outlines, *polygons)) || polygons->npolys == 0)
        return false;

    std::fill_n(polygons->flags, polygons->npolys, static_cast<unsigned short>(1));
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
