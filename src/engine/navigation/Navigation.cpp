/*
 * Keeps the mesh in step with the colliders that stand still, answers questions about it and moves
 * the agents. Changed colliders gather until TakeChanges hands their shapes to the mesh, which
 * Animate then has built over several frames. Questions go through Mesh() instead, which builds a
 * new world in one go. Both ways begin with FindWorld, which compares the loaded scenes with those
 * of the last call to tell whether the world is new.
 */
#include "engine/navigation/Navigation.h"

#include "engine/math/Math.h"
#include "engine/navigation/NavMesh.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/navigation/NavMeshColliders.h"
#include "engine/navigation/NavMeshGeometry.h"
#include "engine/navigation/NavMeshObstacle.h"
#include "engine/navigation/NavMeshQuestions.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/PhysicsWorld.h"

#include <DetourNavMeshQuery.h>

#include <ranges>

namespace
{
constexpr int searchedAFrame = 1500; // nodes, about 0.2 ms

std::filesystem::path& KeptIn()
{
    // A static inside a function is made at its first use, so it doesn't depend on the order in
    // which globals are set up.
    static std::filesystem::path folder;
    return folder;
}
} // namespace

REGISTER_TYPE(NavMeshFloor)

Navigation::Navigation() : _mesh(new NavMesh(KeptIn())) {}

Navigation::~Navigation() = default;

void Navigation::KeepIn(const std::filesystem::path& folder)
{
    KeptIn() = folder;
}

void Navigation::Add(NavMeshAgent& agent)
{
    _agents.emplace_back(agent);
}

void Navigation::Remove(NavMeshAgent& agent)
{
    std::erase(_agents, Ref(&agent));
    // A waiting request goes too, or a removed agent would still get its path.
    std::erase(_requests, Ref(&agent));
}

void Navigation::RequestPath(NavMeshAgent& agent)
{
    // While the flag is set, further calls add nothing, so an agent doesn't queue twice.
    if (!std::exchange(agent._isPathPending, true))
        _requests.emplace_back(agent);
}

void Navigation::FindWorld()
{
    // The first call starts listening and collects what stands already; later changes arrive by
    // the event.
    if (!std::exchange(_isWanted, true))
        FindStanding();
    auto loaded = SceneManager::Current().Scenes() |
                  std::views::filter([](const auto& scene) { return scene->IsLoaded(); }) |
                  std::views::transform([](const auto& scene) { return scene->InstanceId(); });
    if (std::ranges::equal(loaded, _scenes))
        return;
    const std::vector<int> before = std::exchange(_scenes, {});
    std::ranges::copy(loaded, std::back_inserter(_scenes));
    // The world is another one if no earlier scene remains. Going from scenes 3 and 5 to 5 and 7
    // keeps the world, going from 3 to 8 doesn't. The very first call counts as new, since there
    // were none before.
    const bool isOtherWorld = std::ranges::find_first_of(_scenes, before) == _scenes.end();
    if (isOtherWorld || Time::TimeScale() == 0) // time stands still while the player changes places
    {
        // The mesh must have the new shapes before it is built, so they skip the usual wait.
        TakeChanges();
        _isNewWorld = true;
    }
}

NavMesh& Navigation::Mesh()
{
    FindWorld();
    if (std::exchange(_isNewWorld, false))
        _mesh->BuildAll();
    return *_mesh;
}

bool Navigation::IsReady()
{
    FindWorld();
    if (_isNewWorld && Application::Current().Settings().isStepped)
        Mesh(); // so that every run is the same
    return !_isNewWorld;
}

void Navigation::FindStanding()
{
    Physics::Current().OnStandingChanged.Add(this, &Navigation::OnStandingChanged);
    const auto visit = [&](Component& component)
    {
        if (auto* const collider = dynamic_cast<Collider*>(&component))
            OnStandingChanged(*collider);
        return true;
    };
    for (const auto& scene : SceneManager::Current().Scenes())
        for (const auto& root : scene->Roots())
            root->ForEachComponent(false, visit);
}

void Navigation::OnStandingChanged(Collider& collider)
{
    // Only the first change sets the time. If each one did, a steady stream of changes could put
    // off the rebuild forever.
    if (_changed.empty())
        _changedAt = Time::UnscaledNow();
    _changed.try_emplace(collider.Age(), collider);
}

void Navigation::TakeChanges()
{
    // This has to come before _changed is emptied below, so that what it reports is still part of
    // this round.
    Physics::Current().World().Sync(); // reports the latest changes
    // A collider that is gone leaves an empty reference, but its age still tells the mesh which
    // shape to remove.
    for (const auto& [age, collider] : std::exchange(_changed, {}))
        if (!collider || !collider->IsActiveAndEnabled() || !StandsStill(*collider))
            _mesh->Remove(age);
        else
        {
            NavMeshGeometry shape;
            AddTo(shape, *collider);
            _mesh->Put(age, std::move(shape));
        }
    _mesh->SetLowest(_lowest);
    _isLowestNew = false;
}

void Navigation::SetLowest(float height)
{
    if (std::exchange(_lowest, height) == height)
        return;
    // A new height waits like changed colliders do. If some are waiting already, their earlier
    // time stands.
    _isLowestNew = true;
    if (_changed.empty())
        _changedAt = Time::UnscaledNow();
}

void NavMeshFloor::OnDisable()
{
    // No ground can be lower than this, so the limit is off.
    Navigation::Current().SetLowest(std::numeric_limits<float>::lowest());
}

bool Navigation::IsBuilding()
{
    if (!IsReady())
        return true;
    // Takes changes without the usual wait, so that one made just before the call already counts
    // as building.
    TakeChanges();
    return !_mesh->IsUpToDate();
}

void Navigation::Animate()
{
    constexpr double secondsToGather = 0.3; // changes that come together are built together
    if (_agents.empty() && _obstacles.empty() && !_isWanted)
        return; // nobody needs a mesh yet
    // Until the new mesh is complete, obstacles, path requests and agents all wait.
    if (!IsReady())
    {
        _mesh->BuildMuch();
        _isNewWorld = !_mesh->IsUpToDate();
        return;
    }
    NavMesh& mesh = *_mesh;
    const auto turn = static_cast<std::size_t>(Time::FrameCount());
    // Each obstacle has its turn every eighth frame. In frame 13 these are numbers 5, 13, 21 and
    // so on.
    for (std::size_t i = turn % 8; i < _obstacles.size(); i += 8)
        _obstacles[i]->Follow(mesh);
    if ((!_changed.empty() || _isLowestNew) && Time::UnscaledNow() - _changedAt > secondsToGather)
        TakeChanges();
    if (!mesh.IsUpToDate())
        mesh.BuildSome();

    // The limit is checked before each search, not during it. After 1400 nodes one more search may
    // still run in full; the rest of the queue waits for the next frame.
    for (int searched = 0; !_requests.empty() && searched < searchedAFrame;)
    {
        const Ref<NavMeshAgent> agent = std::move(_requests.front());
        // The request leaves the queue before the search, so FindPath may add a new one without it
        // being lost.
        _requests.pop_front();
        if (agent)
            searched += agent->FindPath(mesh);
    }
    const float seconds = Time::DeltaTime();
    // While time stands still no agent moves, but the mesh and the requested paths above still
    // make progress.
    if (seconds <= 0)
        return;
    // The crowd is filled before anyone moves and in the order of _agents, so the same number
    // means the same agent in both.
    _crowd.Clear();
    for (const auto& agent : _agents)
        _crowd.Add({agent->_position, agent->_radius, agent->_velocity != Vector3()});
    for (std::size_t i = 0; i < _agents.size(); ++i)
    {
        // Agents keep apart every fourth frame, a quarter of them at a time, but move in each
        // frame.
        const bool isItsTurn = i % 4 == turn % 4;
        if (isItsTurn)
            _agents[i]->KeepApart(_crowd, static_cast<int>(i));
        _agents[i]->Move(mesh, seconds, isItsTurn);
    }
}

bool Navigation::CalculatePath(const Vector3& from, const Vector3& to, NavMeshPath& path, bool opensGates)
{
    return CalculatePath(from, to, path, Mesh().Filter(opensGates));
}

bool Navigation::CalculatePath(const Vector3& from, const Vector3& to, NavMeshPath& path, const dtQueryFilter& filter)
{
    NavMesh& mesh = Mesh();
    // Cleared first, so that a failure leaves the path invalid and without corners.
    path = {};
    const MeshPoint start = FindNearest(mesh, from, reachOfPathEnds, filter);
    const MeshPoint end = FindNearest(mesh, to, reachOfPathEnds, filter);
    if (!start.polygon || !end.polygon)
        return false;
    const MeshRoute route = FindRoute(mesh, start, end, filter);
    if (route.count == 0)
        return false;
    path.status = route.isComplete ? NavMeshPath::Status::Complete : NavMeshPath::Status::Partial;

    std::array<Vector3, 256> corners;
    std::array<dtPolyRef, 256> polygons;
    int count = 0;
    // Writes the corners as a plain row of floats, so a Vector3 must be exactly three of them.
    mesh.Query().findStraightPath(
        &start.position.x, &route.end.x, route.polygons.data(), route.count, &corners[0].x, nullptr, polygons.data(),
        &count, static_cast<int>(corners.size()));
    // The last corner is skipped: Detour names no polygon for the end of the way, and route.end
    // has the height of the ground already.
    for (std::size_t i = 0; i + 1 < static_cast<std::size_t>(count); ++i)
        corners[i].y = mesh.HeightAt(polygons[i], corners[i]);
    path.corners.assign(corners.begin(), corners.begin() + count);
    return true;
}

std::optional<Vector3> Navigation::SamplePosition(const Vector3& point, float maxDistance)
{
    constexpr float unevenness = 3; // polygons may be this far above or below the ground
    const NavMesh& mesh = Mesh();
    // The box is only a first choice. With a distance of 1 it reaches 4 up and down, and a point 1
    // away in both x and z is 1.41 off, so the true distance is checked afterwards.
    const MeshPoint nearest =
        FindNearest(mesh, point, {maxDistance, maxDistance + unevenness, maxDistance}, mesh.Filter());
    if (!nearest.polygon || Math::Distance(nearest.position, point) > maxDistance)
        return std::nullopt;
    return nearest.position;
}

bool Navigation::Raycast(const Vector3& from, const Vector3& to, NavMeshHit& hit)
{
    NavMesh& mesh = Mesh();
    // If no walk is possible, the hit stays at the start with no normal, and the ray counts as
    // stopped.
    hit = {from, {}, 0};
    const MeshPoint start = FindNearest(mesh, from, reachOfPathEnds, mesh.Filter());
    if (!start.polygon)
        return true;
    std::array<dtPolyRef, 256> polygons;
    dtRaycastHit ray{};
    ray.path = polygons.data();
    ray.maxPath = static_cast<int>(polygons.size());
    if (dtStatusFailed(mesh.Query().raycast(start.polygon, &start.position.x, &to.x, &mesh.Filter(), 0, &ray)))
        return true;
    // Detour sets t to the largest float when no edge is met, otherwise to the fraction of the
    // way. At 0.25 of 20 m the walk ends after 5 m.
    const bool isStopped = ray.t <= 1;
    hit.position = start.position + (to - start.position) * std::min(ray.t, 1.0f);
    // The ray runs flat, so the height comes from the last polygon it crossed.
    if (ray.pathCount > 0)
        hit.position.y = mesh.HeightAt(polygons[static_cast<std::size_t>(ray.pathCount - 1)], hit.position);
    if (isStopped)
        hit.normal = {ray.hitNormal[0], ray.hitNormal[1], ray.hitNormal[2]};
    // Measured from the point asked about, so it includes the step from there onto the mesh.
    hit.distance = Math::Distance(from, hit.position);
    return isStopped;
}
