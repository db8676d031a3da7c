#pragma once

#include "engine/navigation/NavMeshCuts.h"

#include <future>
#include <map>
#include <memory>
#include <set>
#include <vector>

class NavMeshGeometry;
class dtNavMesh;
class dtNavMeshQuery;
class dtQueryFilter;

// The navigation mesh, in square tiles on a grid that is the same for every world. A tile is built in two steps: its
// ground is made from triangles on another thread; then its polygons are made from the ground and the cuts, which takes
// a fraction of a millisecond.
class NavMesh
{
public:
    static constexpr float AgentRadius = 0.4f;
    static constexpr float DoorwayWidth = 1.2f;

    NavMesh();
    ~NavMesh();

    using Pieces = std::vector<std::shared_ptr<const NavMeshGeometry>>;
    // Sets all standing objects, always in the same order. Only tiles that differ are rebuilt, and the old ones serve
    // until then. Objects below the lowest height are left out.
    void SetGeometry(Pieces pieces, float lowest);
    bool IsSorting() const { return _sorting.valid(); } // the geometry that was set last
    void AddCut(int id, const NavMeshCut& cut);
    void RemoveCut(int id);

    bool IsUpToDate() const
    {
        return _waiting.empty() && _stale.empty() && !_work.valid() && _works.empty() && !_sorting.valid();
    }
    void BuildSome(); // as much as fits into a frame of play
    bool BuildMuch(); // as much as fits into a frame while nobody plays; true when all is done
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
    using Place = std::pair<int, int>; // x and z on the grid
    using Layers = std::shared_ptr<const std::vector<NavMeshLayer>>;
    struct Content // the objects on a tile
    {
        std::size_t hash = 0;
        std::vector<std::size_t> triangles; // the first index of each
        std::vector<std::size_t> solids;
    };
    using Contents = std::map<Place, std::shared_ptr<Content>>;
    struct Tile
    {
        std::shared_ptr<const Content> content;
        Layers layers;
        int builtLayers = 0;
    };
    struct Ground // the result of a tile's first step
    {
        Place place;
        std::shared_ptr<const Content> content;
        Layers layers;
    };
    struct Sorted
    {
        std::shared_ptr<const NavMeshGeometry> geometry;
        Contents contents;
    };
    struct Job
    {
        Place place;
        std::shared_ptr<const Content> content;
    };

    static Contents Sort(const NavMeshGeometry& geometry, float lowest);
    void Take(Sorted sorted);
    std::vector<Job> TakeJobs(std::size_t count);
    void BeginGrounds(); // of all waiting tiles, on all threads
    static std::vector<Ground> BuildGround(const NavMeshGeometry& geometry, const std::vector<Job>& jobs);
    // The ground of all tiles built so far, by their content, since players come back to the same places.
    static std::map<std::pair<Place, std::size_t>, Layers>& KnownGrounds();
    void Take(std::vector<Ground> grounds);
    void MarkStale(const NavMeshCut& cut);
    void BuildPolygons(Place place);
    bool BuildPolygons(Place place, int index, unsigned layerIndex);

    std::shared_ptr<const NavMeshGeometry> _geometry;
    std::map<Place, Tile> _tiles;
    std::map<int, NavMeshCut> _cuts;
    std::future<Sorted> _sorting;
    int _framesOfSorting = 0;
    std::set<Place> _waiting; // tiles that need new ground
    std::set<Place> _stale;   // tiles that need new polygons
    std::future<std::vector<Ground>> _work;
    std::vector<std::future<std::vector<Ground>>> _works; // for a new world
    std::unique_ptr<dtNavMesh, void (*)(dtNavMesh*)> _mesh;
    std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> _query;
    std::unique_ptr<dtQueryFilter> _filter;
    std::unique_ptr<dtQueryFilter> _openersFilter;
    std::unique_ptr<dtQueryFilter> _bigFilter;
    int _version = 0;
};
