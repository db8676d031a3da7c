#pragma once

#include "engine/Application.h"
#include "engine/navigation/NavMeshPath.h"

#include <deque>
#include <optional>

class NavMesh;
class NavMeshAgent;
class NavMeshObstacle;

// Finds ways through the world. Its mesh is made from the colliders that stand still in the loaded scenes. It follows
// when scenes come and go, and when some of them are switched or destroyed; obstacles cut holes into it. It moves the
// agents after all updates and routines of a frame.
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

    // After code put new ground into the world, or moved what stands. Takes some frames.
    void Rebuild() { _isGathered = false; }
    // While tiles or holes are still being worked on.
    bool IsBuilding();

    void Animate() override;

private:
    friend class NavMeshAgent;
    friend class NavMeshObstacle;

    void Add(NavMeshAgent& agent);
    void Remove(NavMeshAgent& agent);
    void RequestPath(NavMeshAgent& agent);
    NavMesh& Mesh(); // ready for questions
    void Gather();
    void WatchStanding(std::size_t turn);
    void OnSceneLoaded(Ref<Scene>) { Rebuild(); }

    std::unique_ptr<NavMesh> _mesh;
    std::vector<Ref<NavMeshAgent>> _agents;
    std::vector<Ref<NavMeshObstacle>> _obstacles;
    std::vector<Vector3> _places; // of the agents
    std::deque<Ref<NavMeshAgent>> _requests;
    struct Standing // what the mesh was made from, and what may come back
    {
        Ref<Component> collider;
        bool isActive;
    };
    std::vector<Standing> _standing;
    double _gatheredAt = 0;
    std::vector<int> _scenes; // that the mesh was made for
    bool _isGathered = false;
};
