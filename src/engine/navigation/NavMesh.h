#pragma once

#include "engine/math/Vectors.h"

#include <future>
#include <map>
#include <memory>
#include <set>
#include <vector>

class NavMeshGeometry;
class dtNavMesh;
class dtNavMeshQuery;
class dtQueryFilter;

// A shape that is cut out of the navigation mesh: a box turned about y, or an upright cylinder if it has a radius.
struct NavMeshCut
{
    Vector3 center;
    Vector3 halfExtents;
    float yawRadians = 0;
    float radius = 0;

    friend bool operator==(const NavMeshCut&, const NavMeshCut&) = default;
};

// The mesh itself, in square tiles on a grid that is the same for every world. A tile is built in two steps: its
// ground, from triangles, on another thread; then, from that and the cuts, its polygons, which takes a fraction of a
// millisecond.
class NavMesh
{
public:
    static constexpr float AgentRadius = 0.4f;

    NavMesh();
    ~NavMesh();

    using Pieces = std::vector<std::shared_ptr<const NavMeshGeometry>>;
    // All that stands, always in the same order. Only tiles where something differs are built anew. Until they are
    // done, the old ones serve. What lies below the lowest height is left out.
    void SetGeometry(Pieces pieces, float lowest);
    bool IsSorting() const { return _sorting.valid(); } // what was set last
    void AddCut(int id, const NavMeshCut& cut);
    void RemoveCut(int id);

    bool IsUpToDate() const
    {
        return _waiting.empty() && _stale.empty() && !_work.valid() && _works.empty() && !_sorting.valid();
    }
    void BuildSome(); // as much as a frame can bear
    bool BuildMuch(); // the same while nobody plays; true when all is done
    void BuildAll();

    // Polygons are flat where the ground rolls; this is right to a hand's breadth. The point lies on the polygon.
    float HeightAt(unsigned polygon, const Vector3& point) const;
    // Grows whenever polygons change.
    int Version() const { return _version; }
    dtNavMeshQuery& Query() const { return *_query; }
    const dtQueryFilter& Filter() const { return *_filter; }

private:
    using Place = std::pair<int, int>; // x and z on the grid
    struct Layer;                      // one storey of ground
    using Layers = std::shared_ptr<const std::vector<Layer>>;
    struct Content // what stands on a tile
    {
        std::size_t hash = 0;
        std::vector<std::size_t> triangles; // their first indices
        std::vector<std::size_t> solids;
    };
    using Contents = std::map<Place, std::shared_ptr<Content>>;
    struct Tile
    {
        std::shared_ptr<const Content> content;
        Layers layers;
        int builtLayers = 0;
    };
    struct Ground // a finished first step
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
    void BeginGrounds(); // all that wait, on all threads
    static std::vector<Ground> BuildGround(const NavMeshGeometry& geometry, const std::vector<Job>& jobs);
    // The ground of all tiles so far, by their content: the player comes back to places.
    static std::map<std::pair<Place, std::size_t>, Layers>& KnownGrounds();
    static Layers BuildLayers(const NavMeshGeometry& geometry, const Job& job);
    void Take(std::vector<Ground> grounds);
    void MarkStale(const NavMeshCut& cut);
    void BuildPolygons(Place place);
    bool BuildPolygons(Place place, int index, unsigned layerIndex);

    std::shared_ptr<const NavMeshGeometry> _geometry;
    std::map<Place, Tile> _tiles;
    std::map<int, NavMeshCut> _cuts;
    std::future<Sorted> _sorting;
    int _framesOfSorting = 0;
    std::set<Place> _waiting; // for their ground
    std::set<Place> _stale;   // for their polygons
    std::future<std::vector<Ground>> _work;
    std::vector<std::future<std::vector<Ground>>> _works; // of a new world
    std::unique_ptr<dtNavMesh, void (*)(dtNavMesh*)> _mesh;
    std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> _query;
    std::unique_ptr<dtQueryFilter> _filter;
    int _version = 0;
};
