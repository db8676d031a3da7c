#pragma once

#include "engine/Application.h"
#include "engine/navigation/Crowd.h"
#include "engine/navigation/NavMeshPath.h"

#include <deque>
#include <limits>
#include <optional>

class Collider;
class NavMesh;
class NavMeshAgent;
class NavMeshObstacle;
class dtQueryFilter;

// Finds ways through the world. Its mesh is made from the colliders that stand still. When some of them appear,
// disappear or move, the mesh follows within a second; obstacles cut holes into it at once. Agents move after all
// updates and routines of a frame. Objects that move often need a Rigidbody or a NavMeshAgent, or the mesh is rebuilt
// all the time.
class Navigation : public System
{
public:
    static constexpr int Order = 10;

    Navigation();
    ~Navigation() override;
    static Navigation& Current() { return Application::Current().Get<Navigation>(); }
    // From the next application on, what takes longest to compute is kept in this folder. At first nothing is.
    static void KeepIn(const std::filesystem::path& folder);

    // False when the path is invalid.
    bool CalculatePath(const Vector3& from, const Vector3& to, NavMeshPath& path, bool opensGates = false);
    // The nearest point of the mesh, if there is one within the distance.
    std::optional<Vector3> SamplePosition(const Vector3& point, float maxDistance);
    // Walks straight along the mesh. True if an edge stops the walk; the hit tells where it ended in any case.
    bool Raycast(const Vector3& from, const Vector3& to, NavMeshHit& hit);

    // False while the mesh of a new world is being built beside the game. Callers that can wait should ask again in the
    // next frame; any other question holds up the game until the mesh is ready.
    bool IsReady();
    // True while tiles or holes are still being worked on.
    bool IsBuilding();
    // Ground below this height is out of bounds, such as the bottom of a sea.
    void SetLowest(float height);

    void Animate() override;

private:
    friend class NavMeshAgent;
    friend class NavMeshObstacle;

    bool CalculatePath(const Vector3& from, const Vector3& to, NavMeshPath& path, const dtQueryFilter& filter);
    void Add(NavMeshAgent& agent);
    void Remove(NavMeshAgent& agent);
    void RequestPath(NavMeshAgent& agent);
    NavMesh& Mesh(); // waits until a new world's mesh is built
    void FindWorld();
    void FindStanding();
    void OnStandingChanged(Collider& collider);
    void TakeChanges();

    std::unique_ptr<NavMesh> _mesh;
    std::vector<Ref<NavMeshAgent>> _agents;
    std::vector<Ref<NavMeshObstacle>> _obstacles;
    Crowd _crowd;
    std::deque<Ref<NavMeshAgent>> _requests;
    // Since TakeChanges, by age, which never changes and gives the mesh the same order each time.
    std::map<std::uint32_t, Ref<Collider>> _changed;
    double _changedAt = 0;    // when the first of them changed
    std::vector<int> _scenes; // the scenes that the mesh was made for
    bool _isWanted = false;   // somebody has asked for a mesh
    bool _isNewWorld = false; // the mesh of the current scenes isn't built yet
    float _lowest = std::numeric_limits<float>::lowest();
    bool _isLowestNew = false;
};

// Tells how deep the agents of its scene can go.
class NavMeshFloor : public Component
{
public:
    float lowest = 0;
    void OnEnable() override { Navigation::Current().SetLowest(lowest); }
    void OnDisable() override;
    void Describe(Fields& fields) override { fields("lowest", lowest); }
};
