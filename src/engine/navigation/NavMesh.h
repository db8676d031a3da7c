#pragma once

#include "engine/navigation/NavMeshCuts.h"
#include "engine/navigation/NavMeshFiles.h"
#include "engine/navigation/NavMeshPiece.h"

#include <atomic>
#include <future>
#include <set>

class dtNavMesh;
class dtNavMeshQuery;
class dtQueryFilter;

// The navigation mesh, in square tiles on a grid that is the same for every world. A tile is built in two steps: its
// ground is made from triangles on another thread; then its polygons are made from the ground and the cuts, which takes
// a fraction of a millisecond.
class NavMesh
{
public:
    static constexpr float AgentRadius = MeshGrid::agentRadius;
    static constexpr float DoorwayWidth = 1.2f;

    // Ground is kept in this folder for later games; empty: it isn't kept.
    explicit NavMesh(std::filesystem::path folder);
    ~NavMesh();

    // Puts a standing object there, or changes it. Only the tiles that it reaches are rebuilt, and the old ones serve
    // until then.
    void Put(std::uint32_t id, NavMeshGeometry geometry);
    void Remove(std::uint32_t id);
    // Objects below this height are left out.
    void SetLowest(float height);
    void AddCut(int id, const NavMeshCut& cut);
    void RemoveCut(int id);

    bool IsUpToDate() const { return _waiting.empty() && _stale.empty() && _works.empty(); }
    void BuildSome(); // as much as fits into a frame of play
    void BuildMuch(); // as much as fits into a frame while nobody plays
    void BuildAll();

    // Polygons are flat where the ground rolls; this height is right to about 10 cm. The point lies on the polygon.
    float HeightAt(unsigned polygon, const Vector3& point) const;
    // Grows whenever polygons change.
    int Version() const { return _version; }
    dtNavMeshQuery& Query() const { return *_query; }
    // Shut gates are walls to those who can't open them, and doorways to those who are too big.
    const dtQueryFilter& Filter(bool opensGates = false, bool isBig = false) const
    {
        return opensGates ? *_openersFilter : isBig ? *_bigFilter : *_filter;
    }

private:
    using Place = NavMeshPlace;
    using Layers = std::shared_ptr<const std::vector<NavMeshLayer>>;
    struct Tile
    {
        std::map<std::uint32_t, std::shared_ptr<const NavMeshPiece>> pieces;
        int change = 0; // the number of its latest change
        Layers layers;
        int builtLayers = 0;
    };
    struct Ground // a tile's first step
    {
        Place place;
        int change = 0; // the tile's latest when the work began
        std::vector<std::shared_ptr<const NavMeshPiece>> pieces;
        Layers layers; // the result
    };
    using Grounds = std::vector<Ground>;

    void MarkChanged(Place place);
    void BeginGrounds(); // of all waiting tiles, on all threads
    void TakeGrounds(bool waits);
    void MarkStale(const NavMeshCut& cut);
    std::vector<NavMeshCut> CutsOn(Place place) const;
    bool BuildPolygons(Place place); // true if it took a while, since something is cut out there

    std::map<std::uint32_t, std::shared_ptr<const NavMeshPiece>> _pieces;
    int _changes = 0;
    float _lowest = std::numeric_limits<float>::lowest();
    std::map<Place, Tile> _tiles;
    std::map<int, NavMeshCut> _cuts;
    std::set<Place> _waiting; // tiles that need new ground
    std::set<Place> _stale;   // tiles that need new polygons
    NavMeshFiles _files;
    std::atomic<bool> _isEnding = false; // nobody needs the rest of the works
    std::vector<std::future<Grounds>> _works;
    std::unique_ptr<dtNavMesh, void (*)(dtNavMesh*)> _mesh;
    std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> _query;
    std::unique_ptr<dtQueryFilter> _filter;
    std::unique_ptr<dtQueryFilter> _openersFilter;
    std::unique_ptr<dtQueryFilter> _bigFilter;
    int _version = 0;
};
