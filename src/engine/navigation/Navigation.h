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
class NavMeshGeometry;
class NavMeshObstacle;

// Finds ways through the world. Its mesh is made from the colliders that stand still, and follows within a second when
// some of them come, go or move; obstacles cut holes into it at once. It moves the agents after all updates and
// routines of a frame. What moves often needs a Rigidbody or an agent of its own, or the mesh is made anew all the
// time.
class Navigation : public System
{
public:
    static constexpr int Order = 10;

    Navigation();
    ~Navigation() override;
    static Navigation& Current() { return Application::Current().Get<Navigation>(); }

    // False when the path is invalid.
    bool CalculatePath(const Vector3& from, const Vector3& to, NavMeshPath& path);
    // The nearest point of the mesh, if there is one within the distance.
    std::optional<Vector3> SamplePosition(const Vector3& point, float maxDistance);
    // Walks straight along the mesh. True if an edge stops it; the hit tells where it ended in any case.
    bool Raycast(const Vector3& from, const Vector3& to, NavMeshHit& hit);

    // False while the mesh of a new world is being built beside the game. Who can wait asks again in the next frame;
    // any question holds the game up until it is there.
    bool IsReady();
    // While tiles or holes are still being worked on.
    bool IsBuilding();
    // Ground below this height is out of bounds, as the bottom of a sea.
    void SetLowest(float height);

    void Animate() override;

private:
    friend class NavMeshAgent;
    friend class NavMeshObstacle;

    void Add(NavMeshAgent& agent);
    void Remove(NavMeshAgent& agent);
    void RequestPath(NavMeshAgent& agent);
    NavMesh& Mesh(); // ready for questions
    void FindWorld();
    bool IsOtherWorld();
    void FindStanding();
    void OnStandingChanged(Collider& collider);
    void TakeChanges();

    std::unique_ptr<NavMesh> _mesh;
    std::vector<Ref<NavMeshAgent>> _agents;
    std::vector<Ref<NavMeshObstacle>> _obstacles;
    Crowd _crowd;
    std::deque<Ref<NavMeshAgent>> _requests;
    // By the age of their colliders.
    std::map<std::uint32_t, std::shared_ptr<const NavMeshGeometry>> _standing;
    std::map<std::uint32_t, Ref<Collider>> _changed; // since the standing ones were last looked at
    double _changedAt = 0;                           // the first of them
    std::vector<int> _scenes;                        // that the mesh was made for
    bool _isWanted = false;                          // somebody has asked for a mesh
    bool _isNewWorld = false;                        // whose mesh isn't there yet
    float _lowest = std::numeric_limits<float>::lowest();
    bool _isLowestNew = false;
};

// Tells how deep agents of its scene go down.
class NavMeshFloor : public Component
{
public:
    float lowest = 0;
    void OnEnable() override { Navigation::Current().SetLowest(lowest); }
    void OnDisable() override;
    void Describe(Fields& fields) override { fields("lowest", lowest); }
};
