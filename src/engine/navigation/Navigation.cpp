#include "engine/navigation/Navigation.h"

#include "engine/math/Math.h"
#include "engine/navigation/NavMesh.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/navigation/NavMeshColliders.h"
#include "engine/navigation/NavMeshGeometry.h"
#include "engine/navigation/NavMeshObstacle.h"
#include "engine/navigation/NavMeshQuestions.h"
#include "engine/physics/Collider.h"

#include <DetourNavMeshQuery.h>

namespace
{
constexpr int searchedAFrame = 1500; // nodes, about 0.2 ms
}

Navigation::Navigation() : _mesh(new NavMesh)
{
    SceneManager::Current().OnSceneLoaded.Add(this, &Navigation::OnSceneLoaded);
}

Navigation::~Navigation() = default;

void Navigation::Add(NavMeshAgent& agent)
{
    _agents.emplace_back(agent);
}

void Navigation::Remove(NavMeshAgent& agent)
{
    std::erase(_agents, Ref(&agent));
    std::erase(_requests, Ref(&agent));
}

void Navigation::RequestPath(NavMeshAgent& agent)
{
    if (!std::exchange(agent._isPathPending, true))
        _requests.emplace_back(agent);
}

NavMesh& Navigation::Mesh()
{
    std::size_t same = 0;
    std::size_t loaded = 0;
    for (const auto& scene : SceneManager::Current().Scenes())
        if (scene->IsLoaded() && ++loaded <= _scenes.size() && _scenes[loaded - 1] == scene->InstanceId())
            ++same;
    bool isSameWorld = !_scenes.empty();
    if (same != loaded || same != _scenes.size())
    {
        _isGathered = false;
        const std::vector<int> before = std::exchange(_scenes, {});
        for (const auto& scene : SceneManager::Current().Scenes())
            if (scene->IsLoaded())
                _scenes.push_back(scene->InstanceId());
        isSameWorld = std::find_first_of(_scenes.begin(), _scenes.end(), before.begin(), before.end()) != _scenes.end();
    }
    if (!_isGathered)
    {
        _isGathered = true;
        Gather();
        // The first who asks in a new world waits for its mesh; what changes later is built beside the game.
        if (!isSameWorld)
            _mesh->BuildAll();
    }
    return *_mesh;
}

void Navigation::Gather()
{
    auto geometry = std::make_shared<NavMeshGeometry>();
    _standing.clear();
    _gatheredAt = Time::UnscaledNow();
    const auto visit = [&](Component& component)
    {
        const auto* const collider = dynamic_cast<Collider*>(&component);
        if (!collider || !StandsStill(*collider))
            return true;
        const bool isActive = collider->IsActiveAndEnabled();
        _standing.push_back({component, isActive});
        if (isActive)
            AddTo(*geometry, *collider);
        return true;
    };
    for (const auto& scene : SceneManager::Current().Scenes())
        if (scene->IsLoaded())
            for (const auto& root : scene->Roots())
                root->ForEachComponent(true, visit);
    _mesh->SetGeometry(std::move(geometry));
}

bool Navigation::IsBuilding()
{
    return !Mesh().IsUpToDate();
}

void Navigation::Animate()
{
    if (_agents.empty() && _obstacles.empty() && !_isGathered)
        return; // nobody needs a mesh yet
    NavMesh& mesh = Mesh();
    const auto turn = static_cast<std::size_t>(Time::FrameCount());
    for (std::size_t i = turn % 8; i < _obstacles.size(); i += 8)
        _obstacles[i]->Follow(mesh);
    if (!mesh.IsUpToDate())
        mesh.BuildSome();
    else if (Time::UnscaledNow() - _gatheredAt > 1)
        WatchStanding(turn);

    for (int searched = 0; !_requests.empty() && searched < searchedAFrame;)
    {
        const Ref<NavMeshAgent> agent = std::move(_requests.front());
        _requests.pop_front();
        if (agent)
            searched += agent->FindPath(mesh);
    }
    const float seconds = Time::DeltaTime();
    if (seconds <= 0)
        return;
    _places.clear();
    for (const auto& agent : _agents)
        _places.push_back(agent->_position);
    for (std::size_t i = 0; i < _agents.size(); ++i)
    {
        const bool isItsTurn = i % 4 == turn % 4;
        if (isItsTurn)
            _agents[i]->KeepApart(_places, i);
        _agents[i]->Move(mesh, seconds, isItsTurn);
    }
}

// A felled tree, a torn-down wall, something that was switched on again.
void Navigation::WatchStanding(std::size_t turn)
{
    for (std::size_t i = turn % 64; i < _standing.size() && _isGathered; i += 64)
    {
        const auto& [collider, isActive] = _standing[i];
        _isGathered = collider && collider->IsActiveAndEnabled() == isActive;
    }
}

bool Navigation::CalculatePath(const Vector3& from, const Vector3& to, NavMeshPath& path)
{
    NavMesh& mesh = Mesh();
    path = {};
    const MeshPoint start = FindNearest(mesh, from, reachOfPathEnds);
    const MeshPoint end = FindNearest(mesh, to, reachOfPathEnds);
    if (!start.polygon || !end.polygon)
        return false;
    const MeshRoute route = FindRoute(mesh, start, end);
    if (route.count == 0)
        return false;
    path.status = route.isComplete ? NavMeshPath::Status::Complete : NavMeshPath::Status::Partial;

    std::array<Vector3, 256> corners;
    std::array<dtPolyRef, 256> polygons;
    int count = 0;
    mesh.Query().findStraightPath(
        &start.position.x, &route.end.x, route.polygons.data(), route.count, &corners[0].x, nullptr, polygons.data(),
        &count, static_cast<int>(corners.size()));
    for (std::size_t i = 0; i + 1 < static_cast<std::size_t>(count); ++i)
        corners[i].y = mesh.HeightAt(polygons[i], corners[i]);
    path.corners.assign(corners.begin(), corners.begin() + count);
    return true;
}

std::optional<Vector3> Navigation::SamplePosition(const Vector3& point, float maxDistance)
{
    constexpr float unevenness = 3; // polygons may lie so far off the ground
    const MeshPoint nearest = FindNearest(Mesh(), point, {maxDistance, maxDistance + unevenness, maxDistance});
    if (!nearest.polygon || Math::Distance(nearest.position, point) > maxDistance)
        return std::nullopt;
    return nearest.position;
}

bool Navigation::Raycast(const Vector3& from, const Vector3& to, NavMeshHit& hit)
{
    NavMesh& mesh = Mesh();
    hit = {from, {}, 0};
    const MeshPoint start = FindNearest(mesh, from, reachOfPathEnds);
    if (!start.polygon)
        return true;
    std::array<dtPolyRef, 256> polygons;
    dtRaycastHit ray{};
    ray.path = polygons.data();
    ray.maxPath = static_cast<int>(polygons.size());
    if (dtStatusFailed(mesh.Query().raycast(start.polygon, &start.position.x, &to.x, &mesh.Filter(), 0, &ray)))
        return true;
    const bool isStopped = ray.t <= 1;
    hit.position = start.position + (to - start.position) * std::min(ray.t, 1.0f);
    if (ray.pathCount > 0)
        hit.position.y = mesh.HeightAt(polygons[static_cast<std::size_t>(ray.pathCount - 1)], hit.position);
    if (isStopped)
        hit.normal = {ray.hitNormal[0], ray.hitNormal[1], ray.hitNormal[2]};
    hit.distance = Math::Distance(from, hit.position);
    return isStopped;
}
