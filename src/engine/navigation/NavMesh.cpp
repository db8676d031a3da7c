/*
 * Keeps a tiled Detour mesh in step with standing objects and cuts. A changed object puts its
 * tiles into _waiting; BeginGrounds hands these to other threads, TakeGrounds stores the finished
 * layers and marks the tiles stale, and BuildPolygons turns layers and cuts into Detour tiles. A
 * changed cut needs only that last step. The threads work on their own copies and share just
 * _files and _isEnding with the mesh, so the other members need no lock as long as one thread
 * calls the methods.
 */
#include "engine/navigation/NavMesh.h"

#include "engine/Application.h"
#include "engine/navigation/NavMeshLayers.h"
#include "engine/navigation/NavMeshLinks.h"
#include "engine/navigation/NavMeshPolygons.h"

#include <DetourAlloc.h>
#include <DetourNavMesh.h>
#include <DetourNavMeshQuery.h>
#include <DetourTileCacheBuilder.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <thread>

using namespace MeshGrid;

namespace
{
// With 32-bit references, 12 bits for tiles and 10 for polygons leave 10 for Detour's salt, the
// least that init accepts. Neither number can grow unless the other shrinks.
constexpr int maxTiles = 1 << 12;
constexpr int maxPolygonsOfTile = 1 << 10;
constexpr int maxSearchNodes = 4096;
constexpr int cutTilesAFrame = 6;
constexpr std::chrono::milliseconds busyFrame(8);
} // namespace

NavMesh::NavMesh(std::filesystem::path folder)
    : _files(std::move(folder)),
      _mesh(dtAllocNavMesh(), dtFreeNavMesh),
      _query(dtAllocNavMeshQuery(), dtFreeNavMeshQuery),
      _filter(new dtQueryFilter),
      _openersFilter(new dtQueryFilter),
      _bigFilter(new dtQueryFilter)
{
    // _openersFilter keeps its defaults and excludes nothing, so shut gates are passable with it.
    _filter->setExcludeFlags(shutGateFlag);
    _bigFilter->setExcludeFlags(shutGateFlag | doorwayFlag);
    // The origin stays at zero, so tile x begins at x * tileSize, as CutsOn reckons too.
    dtNavMeshParams params{};
    params.tileWidth = tileSize;
    params.tileHeight = tileSize;
    params.maxTiles = maxTiles;
    params.maxPolys = maxPolygonsOfTile;
    _mesh->init(&params);
    _query->init(_mesh.get(), maxSearchNodes);
}

NavMesh::~NavMesh()
{
    // The futures wait for their threads when _works is destroyed, which happens before _isEnding
    // and _files go. The flag cuts that wait down to the tile that each thread has in hand.
    _isEnding = true;
}

void NavMesh::Put(std::uint32_t id, NavMeshGeometry geometry)
{
    if (const auto known = _pieces.find(id); known != _pieces.end() && known->second->Geometry() == geometry)
        return;
    // Also marks the tiles that only the old shape reached.
    Remove(id);
    const auto piece = std::make_shared<const NavMeshPiece>(std::move(geometry));
    _pieces[id] = piece;
    for (const auto& [place, share] : piece->Shares())
    {
        _tiles[place].pieces[id] = piece;
        MarkChanged(place);
    }
}

void NavMesh::Remove(std::uint32_t id)
{
    const auto piece = _pieces.extract(id);
    if (!piece)
        return;
    for (const auto& [place, share] : piece.mapped()->Shares())
    {
        _tiles[place].pieces.erase(id);
        MarkChanged(place);
    }
}

void NavMesh::SetLowest(float height)
{
    if (std::exchange(_lowest, height) == height)
        return;
    for (const auto& [place, tile] : _tiles)
        MarkChanged(place);
}

void NavMesh::MarkChanged(Place place)
{
    Tile& tile = _tiles[place];
    // The count runs across all tiles, so a tile that was erased and made anew can't match the
    // number of an older work.
    tile.change = ++_changes;
    if (!tile.pieces.empty())
    {
        _waiting.insert(place);
        return;
    }
    // An empty tile needs no ground; BuildPolygons takes its polygons away and then erases it.
    tile.layers.reset();
    _waiting.erase(place);
    _stale.insert(place);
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
    // Comes before the erasure, which would destroy the cut that `known` refers to.
    MarkStale(known->second);
    _cuts.erase(known);
}

void NavMesh::MarkStale(const NavMeshCut& cut)
{
    const auto [from, to] = TilesBetween(cut.center, cut.center, ReachOf(cut));
    for (int z = from.second; z <= to.second; ++z)
        for (int x = from.first; x <= to.first; ++x)
            if (_tiles.contains({x, z}))
                _stale.insert({x, z});
}

void NavMesh::BeginGrounds()
{
    // Gives 1 to 8 threads, and 1 if the hardware's number is unknown (0). With 8 hardware threads
    // and 20 waiting tiles there are 7 works of at most 20 / 7 + 1 = 3 tiles.
    const std::size_t threads = std::clamp(std::thread::hardware_concurrency(), 2u, 9u) - 1;
    const std::size_t share = _waiting.size() / threads + 1;
    while (!_waiting.empty())
    {
        Grounds grounds;
        for (; !_waiting.empty() && grounds.size() < share; _waiting.erase(_waiting.begin()))
        {
            const Tile& tile = _tiles[*_waiting.begin()];
            // Takes along the change number and shared pointers to the pieces, so Put and Remove
            // can go on while the work runs.
            Ground& ground = grounds.emplace_back(*_waiting.begin(), tile.change);
            for (const auto& [id, piece] : tile.pieces)
                ground.pieces.push_back(piece);
        }
        _works.push_back(std::async(
            std::launch::async,
            [this, grounds = std::move(grounds), lowest = _lowest]() mutable
            {
                for (Ground& ground : grounds)
                {
                    if (_isEnding)
                        break;
                    const NavMeshSoup soup = NavMeshSoup::Of(ground.pieces, ground.place, lowest);
                    ground.layers = std::make_shared<std::vector<NavMeshLayer>>(_files.ReadOrBuild(soup, ground.place));
                }
                return std::move(grounds);
            }));
    }
}

void NavMesh::TakeGrounds(bool waits)
{
    std::erase_if(
        _works,
        [&](std::future<Grounds>& work)
        {
            // Without waiting, unfinished works stay in the list for a later call.
            if (!waits && work.wait_for(std::chrono::seconds(0)) != std::future_status::ready)
                return false;
            for (const Ground& ground : work.get())
            {
                const auto tile = _tiles.find(ground.place);
                if (tile == _tiles.end() || tile->second.change != ground.change)
                    continue; // it waits to be built again, or nothing stands there any more
                tile->second.layers = ground.layers;
                _stale.insert(ground.place);
            }
            return true;
        });
}

void NavMesh::BuildSome()
{
    // A run without a window waits, so that it takes the same frames each time. A player's frame never waits.
    TakeGrounds(Application::Current().Settings().isStepped);
    // Comes after TakeGrounds, so that new works have until the next call to finish.
    BeginGrounds();
    // Only tiles with cuts count towards the limit; the others merely copy polygons that are
    // ready.
    for (int cut = 0; cut < cutTilesAFrame && !_stale.empty();)
        cut += BuildPolygons(_stale.extract(_stale.begin()).value());
}

void NavMesh::BuildMuch()
{
    const auto begin = std::chrono::steady_clock::now();
    TakeGrounds(false);
    BeginGrounds();
    // The time is checked before each tile, so the last one may run over.
    while (!_stale.empty() && std::chrono::steady_clock::now() - begin < busyFrame)
        BuildPolygons(_stale.extract(_stale.begin()).value());
}

void NavMesh::BuildAll()
{
    // Begins before it takes, unlike the methods for a frame, so that one call also finishes the
    // works it has just begun.
    BeginGrounds();
    TakeGrounds(true);
    while (!_stale.empty())
        BuildPolygons(_stale.extract(_stale.begin()).value());
}

std::vector<NavMeshCut> NavMesh::CutsOn(Place place) const
{
    const auto reaches = [](float center, float reach, int tile)
    {
        const float start = static_cast<float>(tile) * tileSize;
        // A cut that only touches the tile's border doesn't count.
        return center + reach > start && center - reach < start + tileSize;
    };
    std::vector<NavMeshCut> cuts;
    for (const auto& [id, cut] : _cuts)
        if (const float reach = ReachOf(cut);
            reaches(cut.center.x, reach, place.first) && reaches(cut.center.z, reach, place.second))
            cuts.push_back(cut);
    return cuts;
}

bool NavMesh::BuildPolygons(Place place)
{
    // The entry exists, since tiles are erased only below, after their place has left _stale.
    Tile& tile = _tiles.at(place);
    for (int i = 0; i < tile.builtLayers; ++i)
        _mesh->removeTile(_mesh->getTileRefAt(place.first, place.second, i), nullptr, nullptr);
    tile.builtLayers = 0;
    ++_version;
    // Either nothing stands here any more, or the first ground is still being made; then
    // TakeGrounds marks the tile stale again.
    if (!tile.layers)
    {
        if (tile.pieces.empty())
            _tiles.erase(place);
        return false;
    }

    const std::vector<NavMeshCut> cuts = CutsOn(place);
    for (std::size_t i = 0; i < tile.layers->size(); ++i)
    {
        const NavMeshLayer& layer = (*tile.layers)[i];
        const std::vector<unsigned char> polygons = cuts.empty() ? layer.polygons : MakePolygons(layer, cuts);
        if (polygons.empty())
            continue;
        // Detour frees the data of an added tile with dtFree, so it must come from dtAlloc. If
        // addTile fails, the data still belongs to this method.
        auto* const data = static_cast<unsigned char*>(dtAlloc(polygons.size(), DT_ALLOC_PERM));
        std::ranges::copy(polygons, data);
        auto& header = *reinterpret_cast<dtMeshHeader*>(data);
        // Layers in the mesh are numbered without gaps, as the removal above counts on, while
        // userId keeps the index in tile.layers for HeightAt. If layer 0 is empty, layer 1 gets
        // number 0 and userId 1.
        header.layer = tile.builtLayers;
        header.userId = static_cast<unsigned>(i);
        if (dtStatusSucceed(_mesh->addTile(data, static_cast<int>(polygons.size()), DT_TILE_FREE_DATA, 0, nullptr)))
            ++tile.builtLayers;
        else
            dtFree(data);
    }
    // Adding a tile also joins its neighbours to it, so their links are gone through as well.
    for (const auto& [x, z] : {std::pair(0, 0), {-1, 0}, {1, 0}, {0, -1}, {0, 1}})
        for (int i = 0; const dtMeshTile* const near = _mesh->getTileAt(place.first + x, place.second + z, i); ++i)
            LinkBack(*_mesh, *near);
    return !cuts.empty();
}

float NavMesh::HeightAt(unsigned polygon, const Vector3& point) const
{
    const dtMeshTile* tile = nullptr;
    const dtPoly* unused = nullptr;
    if (dtStatusFailed(_mesh->getTileAndPolyByRef(polygon, &tile, &unused)))
        return point.y;
    const auto known = _tiles.find({tile->header->x, tile->header->y});
    // New layers may arrive before the polygons are rebuilt, so an old userId can lie past their
    // end.
    if (known == _tiles.end() || !known->second.layers || tile->header->userId >= known->second.layers->size())
        return point.y;
    const NavMeshLayer& layer = (*known->second.layers)[tile->header->userId];
    const dtTileCacheLayerHeader& header = layer.Header();
    // A point on the far edge would fall one cell outside.
    const auto cell = [](float place, int end) { return std::clamp(static_cast<int>(place / cellSize), 0, end - 1); };
    const int x = cell(point.x - header.bmin[0], header.width);
    const int z = cell(point.z - header.bmin[2], header.height);
    const int height = layer.heights[static_cast<std::size_t>(z * header.width + x)];
    // Stored heights are shifted by `below`: a value of below + 3 means 2.5 cell heights above the
    // layer's bottom. Where nothing is stored, the point keeps its own height.
    return height == NavMeshLayer::none
               ? point.y
               : header.bmin[1] + (static_cast<float>(height - NavMeshLayer::below) - 0.5f) * cellHeight;
}
