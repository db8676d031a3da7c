#include "engine/navigation/NavMesh.h"

#include "engine/Application.h"
#include "engine/navigation/NavMeshGeometry.h"
#include "engine/navigation/NavMeshLayers.h"
#include "engine/navigation/NavMeshLinks.h"

#include <DetourCommon.h>
#include <DetourNavMesh.h>
#include <DetourNavMeshBuilder.h>
#include <DetourNavMeshQuery.h>
#include <DetourTileCacheBuilder.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <thread>

using namespace MeshGrid;

namespace
{
constexpr float maxOutlineError = 1.3f;
constexpr int worldTiles = 32; // in each direction from the middle
constexpr int maxTiles = 1 << 12;
constexpr float tooFar = 10'000; // metres; no object of this world reaches there
constexpr int maxPolygonsOfTile = 1 << 10;
constexpr int maxSearchNodes = 4096;
constexpr std::size_t groundsAFrame = 4;
constexpr unsigned short wayFlag = 1, shutGateFlag = 2, doorwayFlag = 4;
constexpr int polygonTilesAFrame = 6;
constexpr std::chrono::milliseconds busyFrame(8);
constexpr int framesToSort = 12;
constexpr std::size_t maxKnownGrounds = 4000; // some 10 kB each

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
} // namespace

NavMesh::NavMesh()
    : _mesh(dtAllocNavMesh(), dtFreeNavMesh),
      _query(dtAllocNavMeshQuery(), dtFreeNavMeshQuery),
      _filter(new dtQueryFilter),
      _openersFilter(new dtQueryFilter),
      _bigFilter(new dtQueryFilter)
{
    _filter->setExcludeFlags(shutGateFlag);
    _bigFilter->setExcludeFlags(shutGateFlag | doorwayFlag);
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
    {
        const Content& content = *job.content;
        const auto [x, z] = job.place;
        auto layers = BuildLayers(geometry, content.triangles, content.solids, x, z);
        grounds.push_back({job.place, job.content, std::make_shared<std::vector<NavMeshLayer>>(std::move(layers))});
    }
    return grounds;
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
    const NavMeshLayer& stored = (*_tiles[place].layers)[layerIndex];
    dtTileCacheAlloc allocator;
    const auto free = [&](auto* object)
    {
        if constexpr (std::is_same_v<decltype(object), dtTileCacheLayer*>)
            dtFreeTileCacheLayer(&allocator, object);
        else if constexpr (std::is_same_v<decltype(object), dtTileCacheContourSet*>)
            dtFreeTileCacheContourSet(&allocator, object);
        else
            dtFreeTileCachePolyMesh(&allocator, object);
    };
    const std::unique_ptr<dtTileCacheLayer, decltype(free)> layer(stored.Copy(allocator), free);
    if (!layer)
        return false;
    const auto forEachCut = [&](bool isGate, const auto& call)
    {
        for (const auto& [id, cut] : _cuts)
        {
            const float reach = ReachOf(cut);
            const dtTileCacheLayerHeader& header = *layer->header;
            if (cut.IsGate() == isGate && cut.center.x + reach > header.bmin[0] &&
                cut.center.x - reach < header.bmax[0] && cut.center.z + reach > header.bmin[2] &&
                cut.center.z - reach < header.bmax[2])
                call(cut);
        }
    };
    forEachCut(true, [&](const NavMeshCut& gate) { Apply(gate, *layer); });
    forEachCut(true, [&](const NavMeshCut& gate) { Open(gate, stored, *layer); });
    forEachCut(false, [&](const NavMeshCut& cut) { Apply(cut, *layer); });

    const std::unique_ptr<dtTileCacheContourSet, decltype(free)> outlines(dtAllocTileCacheContourSet(&allocator), free);
    const std::unique_ptr<dtTileCachePolyMesh, decltype(free)> polygons(dtAllocTileCachePolyMesh(&allocator), free);
    if (dtStatusFailed(dtBuildTileCacheRegions(&allocator, *layer, climbCells)) ||
        dtStatusFailed(dtBuildTileCacheContours(&allocator, *layer, climbCells, maxOutlineError, *outlines)) ||
        dtStatusFailed(dtBuildTileCachePolyMesh(&allocator, *outlines, *polygons)) || polygons->npolys == 0)
        return false;

    for (int i = 0; i < polygons->npolys; ++i)
    {
        const unsigned char area = polygons->areas[i];
        polygons->flags[i] = area == shutGate ? shutGateFlag : area == doorway ? doorwayFlag : wayFlag;
    }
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
    const NavMeshLayer& layer = (*known->second.layers)[tile->header->userId];
    const dtTileCacheLayerHeader& header = layer.Header();
    const auto cell = [](float place, int end) { return std::clamp(static_cast<int>(place / cellSize), 0, end - 1); };
    const int x = cell(point.x - header.bmin[0], header.width);
    const int z = cell(point.z - header.bmin[2], header.height);
    const int height = layer.heights[static_cast<std::size_t>(z * header.width + x)];
    return height == NavMeshLayer::none
               ? point.y
               : header.bmin[1] + (static_cast<float>(height - NavMeshLayer::below) - 0.5f) * cellHeight;
}
