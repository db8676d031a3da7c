#include "engine/navigation/NavMeshAgent.h"

#include "engine/math/Math.h"
#include "engine/navigation/Navigation.h"
#include "engine/navigation/NavMesh.h"
#include "engine/navigation/NavMeshGaps.h"
#include "engine/navigation/NavMeshQuestions.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

#include <DetourNavMeshQuery.h>
#include <DetourPathCorridor.h>

REGISTER_TYPE(NavMeshAgent)

namespace
{
constexpr Vector3 reachOfFeet{2, 3, 2}; // how far from the mesh an agent may be placed
constexpr float nearTarget = 1.5f;      // a target that moved less than this needs no new search
constexpr float retrySeconds = 1;       // before another search for an unreachable target
constexpr float arrived = 0.02f;
constexpr float groundReach = 0.6f; // how far the ground may be from the mesh's height
constexpr float steepest = 1.5f;    // rise of the ground for each metre
constexpr float nearCorner = 1;
constexpr float nearEnd = 1;
constexpr float paceAside = 0.5f; // metres a second, for an agent that stands still
constexpr float nowhere = std::numeric_limits<float>::max();
constexpr int corridorLength = 256;
} // namespace

NavMeshAgent::NavMeshAgent() = default;
NavMeshAgent::~NavMeshAgent() = default;

void NavMeshAgent::Describe(Fields& fields)
{
    fields("speed", speed);
    fields("acceleration", acceleration);
    fields("angularSpeed", angularSpeed);
    fields("stoppingDistance", stoppingDistance);
    fields("baseOffset", baseOffset);
    fields("reach", reach);
    fields("opensGates", opensGates);
    fields("updatePosition", updatePosition);
    fields("updateRotation", updateRotation);
}

void NavMeshAgent::OnEnable()
{
    if (!_corridor)
    {
        _corridor = std::make_unique<dtPathCorridor>();
        _corridor->init(corridorLength);
    }
    _destination = _position = GetTransform().Position();
    if (const auto body = GetComponent<CapsuleCollider>())
        _radius = body->Radius();
    Navigation::Current().Add(*this);
}

void NavMeshAgent::OnDisable()
{
    Navigation::Current().Remove(*this);
    ResetPath();
    _isPathPending = false;
    _isOnMesh = false;
    _velocity = _desiredVelocity = {};
}

bool NavMeshAgent::Attach(NavMesh& mesh, const Vector3& position)
{
    const MeshPoint place = FindNearest(mesh, position, reachOfFeet, Filter(mesh));
    _isOnMesh = place.polygon != 0;
    _meshVersion = mesh.Version();
    if (!_isOnMesh)
    {
        _hasPath = false;
        _velocity = _desiredVelocity = {};
    }
    else
    {
        _corridor->reset(place.polygon, &place.position.x);
        _ground.x = nowhere;
        _hasCorner = false;
    }
    return _isOnMesh;
}

bool NavMeshAgent::IsOnNavMesh()
{
    if (!_isOnMesh && IsActiveAndEnabled())
        Attach(Navigation::Current().Mesh(), GetTransform().Position());
    return _isOnMesh;
}

Vector3 NavMeshAgent::Position() const
{
    return updatePosition ? GetTransform().Position() : _position;
}

bool NavMeshAgent::SetDestination(const Vector3& destination)
{
    if (!IsOnNavMesh())
        return false;
    const Vector3 before = std::exchange(_destination, destination);
    if (_isPathPending)
        return true;
    const bool isNear = Math::Distance(before, destination) < nearTarget;
    // An agent that has come to the end of a partial path waits there, too.
    if (isNear && _pathStatus == NavMeshPath::Status::Partial && Time::Now() - _foundAt < retrySeconds)
    {
        _destination = before; // so that small moves of the target add up
        return true;
    }
    if (isNear && _hasPath && _pathStatus == NavMeshPath::Status::Complete)
    {
        if (before == destination)
            return true;
        const NavMesh& mesh = Navigation::Current().Mesh();
        _hasCorner = false;
        if (_corridor->moveTargetPosition(&destination.x, &mesh.Query(), &Filter(mesh)) &&
            FlatDistance(ToVector(_corridor->getTarget()), destination) < arrived)
            return true;
    }
    Navigation::Current().RequestPath(*this);
    return true;
}

void NavMeshAgent::ResetPath()
{
    _hasPath = false;
    _pathStatus = NavMeshPath::Status::Invalid;
    if (std::exchange(_isPathPending, false))
        std::erase(Navigation::Current()._requests, Ref(this));
}

int NavMeshAgent::FindPath(NavMesh& mesh)
{
    _isPathPending = false;
    _hasPath = false;
    _pathStatus = NavMeshPath::Status::Invalid;
    _foundAt = Time::Now();
    if (_meshVersion != mesh.Version() && !Attach(mesh, Position()))
        return 1;
    const MeshPoint target = FindNearest(mesh, _destination, reachOfPathEnds, Filter(mesh));
    if (!target.polygon)
        return 1;
    const MeshRoute route =
        FindRoute(mesh, {_corridor->getFirstPoly(), ToVector(_corridor->getPos())}, target, Filter(mesh));
    if (route.count == 0)
        return 1;
    _hasCorner = false;
    _corridor->setCorridor(&route.end.x, route.polygons.data(), route.count);
    _hasPath = true;
    _isPathCut = route.isCut && FlatDistance(Position(), route.end) > 1;
    _pathStatus = route.isComplete ? NavMeshPath::Status::Complete : NavMeshPath::Status::Partial;
    return route.searched;
}

float NavMeshAgent::RemainingDistance() const
{
    if (_isPathPending)
        return FlatDistance(Position(), _destination);
    if (!_hasPath)
        return 0;
    const NavMesh& mesh = Navigation::Current().Mesh();
    std::array<Vector3, 64> corners;
    int count = 0;
    mesh.Query().findStraightPath(
        _corridor->getPos(), _corridor->getTarget(), _corridor->getPath(), _corridor->getPathCount(), &corners[0].x,
        nullptr, nullptr, &count, static_cast<int>(corners.size()));
    float distance = 0;
    for (int i = 1; i < count; ++i)
        distance += FlatDistance(corners[static_cast<std::size_t>(i - 1)], corners[static_cast<std::size_t>(i)]);
    return distance;
}

bool NavMeshAgent::IsNearEnd(float distance) const
{
    if (_isPathPending)
        return false;
    const bool isFarOff =
        _hasPath && FlatDistance(ToVector(_corridor->getPos()), ToVector(_corridor->getTarget())) > distance;
    return !isFarOff && RemainingDistance() <= distance; // no path is shorter than the straight line
}

bool NavMeshAgent::CalculatePath(const Vector3& to, NavMeshPath& path) const
{
    Navigation& navigation = Navigation::Current();
    return navigation.CalculatePath(Position(), to, path, Filter(navigation.Mesh()));
}

const dtQueryFilter& NavMeshAgent::Filter(const NavMesh& mesh) const
{
    return mesh.Filter(opensGates, _radius > NavMesh::DoorwayWidth / 2);
}

void NavMeshAgent::KeepApart(const Crowd& crowd, int own)
{
    _push = crowd.PushOn(own);
    _room = 0;
    if (_hasPath)
        if (const Vector3 end = ToVector(_corridor->getTarget()); !IsInReachFrom(end))
            _room = crowd.RoomBeside(own, end);
    if (_velocity != Vector3())
        return;
    _room *= 2; // an agent that waits there may be pushed away a little
    _push = PushAside(_push);
}

// A standing agent is pushed only sideways: neither into its target, nor out of reach of it. But attackers who stand in
// one place, as in a doorway, where there is no room to the side, also go on and round their target, or back.
Vector3 NavMeshAgent::PushAside(const Vector3& push)
{
    constexpr float squeezed = 0.3f; // the push of an agent that others stand too close to
    constexpr float haste = 2;
    constexpr float bodyAhead = 0.6f, toSpare = 0.1f; // metres
    const Vector3 ahead = GetTransform().Forward(), right = GetTransform().Right();
    const float strength = glm::length(push), left = FlatDistance(Position(), _destination);
    const float onwards = glm::dot(push, ahead), sideways = glm::dot(push, right);
    _isHemmedIn = (_isHemmedIn || isStopped) && strength > squeezed;
    if (!_isHemmedIn)
        return right * sideways;
    if (onwards > 0 && left < _radius + bodyAhead)
        return right * std::copysign(strength, sideways) * haste;
    if (onwards < 0 && left > reach - toSpare)
        return right * sideways * haste;
    return (right * sideways + ahead * std::clamp(onwards * 5, -strength, strength)) * haste;
}

// Whether the agent can strike its target from there, over obstacles lower than its shoulders.
bool NavMeshAgent::IsInReachFrom(const Vector3& end) const
{
    constexpr Vector3 shoulders(0, 1.4f, 0);
    constexpr float offMesh = 0.5f; // metres; a target nearer to the mesh needs no such reach
    const Vector3 way = _destination - end;
    const float distance = glm::length(way);
    if (distance < offMesh || distance > reach)
        return false;
    std::array<RaycastHit, 8> hits;
    const std::size_t count =
        Physics::RaycastAll({end + shoulders, way}, hits, distance - offMesh, Layers::Visible, Triggers::Ignore);
    return std::ranges::all_of(std::span(hits).first(count), [](const RaycastHit& hit) { return bool(hit.Body()); });
}

void NavMeshAgent::Move(NavMesh& mesh, float seconds, bool feelsGround)
{
    if (!_isOnMesh && !(feelsGround && Attach(mesh, GetTransform().Position())))
        return;
    FollowMesh(mesh);
    if (updatePosition)
        FollowTransform(mesh);
    if (!_isOnMesh)
        return;
    Steer(mesh, seconds, feelsGround);
    Place(mesh, seconds, feelsGround);
}

// The ground under the agent's path may have changed.
void NavMeshAgent::FollowMesh(NavMesh& mesh)
{
    if (_meshVersion == mesh.Version())
        return;
    _meshVersion = mesh.Version();
    const bool isValid = _corridor->isValid(corridorLength, &mesh.Query(), &Filter(mesh));
    if (!isValid)
        _isPutAside = Attach(mesh, Position());
    if (_hasPath && (!isValid || _pathStatus == NavMeshPath::Status::Partial))
        Navigation::Current().RequestPath(*this);
}

// Something other than the agent may have moved its object.
void NavMeshAgent::FollowTransform(NavMesh& mesh)
{
    const Vector3 position = GetTransform().Position();
    const float moved = FlatDistance(position, _position);
    if (moved < 0.001f)
        return;
    _hasCorner = false;
    if (moved < 1)
    {
        _corridor->movePosition(&position.x, &mesh.Query(), &Filter(mesh));
        return;
    }
    _isPutAside = false; // the object was put elsewhere at once
    if (Attach(mesh, position) && _hasPath)
        Navigation::Current().RequestPath(*this);
}

// A path that was found through large polygons may take needless detours round a corner. An agent that was pushed off
// such a path would walk to and fro in front of the corner for ever.
void NavMeshAgent::Shorten(const NavMesh& mesh)
{
    constexpr double pause = 0.3; // seconds
    if (!std::exchange(_hasStrayed, false) && Time::Now() - _shortenedAt < pause)
        return;
    _shortenedAt = Time::Now();
    _corridor->optimizePathTopology(&mesh.Query(), &Filter(mesh));
}

void NavMeshAgent::FindCorner(const NavMesh& mesh)
{
    constexpr int maxCorners = 3;
    Vector3 corners[maxCorners];
    unsigned char flags[maxCorners];
    dtPolyRef polygons[maxCorners];
    const int count = _corridor->findCorners(&corners[0].x, flags, polygons, maxCorners, &mesh.Query(), &Filter(mesh));
    _corner = count > 0 ? corners[0] : ToVector(_corridor->getTarget());
    _seesEnd = count == 0 || (flags[count - 1] & DT_STRAIGHTPATH_END);
    _leftBehindCorner = 0;
    for (int i = 1; i < count; ++i)
        _leftBehindCorner += FlatDistance(corners[i - 1], corners[i]);
}

void NavMeshAgent::Steer(const NavMesh& mesh, float seconds, bool looksAhead)
{
    _desiredVelocity = {};
    bool isArriving = false;
    if (_hasPath && !isStopped)
    {
        if (looksAhead || _hasStrayed)
            Shorten(mesh);
        const Vector3 position = ToVector(_corridor->getPos());
        // Looking for the next corner costs most; an agent far from its corner can wait for its turn.
        if (looksAhead || !_hasCorner || FlatDistance(position, _corner) < nearCorner)
            FindCorner(mesh);
        _hasCorner = true;
        const float left = FlatDistance(position, _corner) + _leftBehindCorner;
        isArriving = _seesEnd && _room == 0 && left < std::max(stoppingDistance, nearEnd);
        if (_seesEnd && left < arrived)
        {
            _hasPath = _isPathPending; // the agent has arrived
            if (std::exchange(_isPathCut, false))
                Navigation::Current().RequestPath(*this);
        }
        else
        {
            float wanted = speed;
            if (_seesEnd)
            {
                // The agent stops a little inside the stopping distance, so that rounding can't keep it outside. If the
                // target lies off the mesh, its distance from the path's end counts too, and so does a difference in
                // height, which the distance along the ground leaves out.
                const float beyond = FlatDistance(ToVector(_corridor->getTarget()), _destination);
                const float reach = std::max(0.0f, stoppingDistance - 0.02f), height = _destination.y - _position.y;
                const float flatReach = std::sqrt(std::max(0.0f, reach * reach - height * height));
                const float toStop = left - std::max(_room, flatReach - beyond);
                wanted = toStop < 0.01f ? 0 : std::min({speed, std::sqrt(2 * acceleration * toStop), toStop / seconds});
            }
            Vector3 direction = _corner - position;
            direction.y = 0;
            _desiredVelocity = Math::Normalize(direction) * wanted;
        }
    }

    if (looksAhead)
        FeelProgress(mesh);
    const float now = glm::length(_velocity);
    const float wanted = glm::length(_desiredVelocity);
    const float next = wanted > now ? std::min(wanted, now + acceleration * seconds)
                                    : std::max(wanted, now - acceleration * 4 * seconds);
    _velocity = wanted > 0 ? _desiredVelocity * (next / wanted) : now > 0 ? _velocity * (next / now) : Vector3();
    // Agents that are about to arrive aren't pushed, so that each can reach the same place.
    const Vector3 push = _push * (isArriving || _isHeedless ? 0 : std::max(next, paceAside));
    if (_velocity + push != Vector3())
    {
        const Vector3 here = ToVector(_corridor->getPos());
        Vector3 target = here + (_velocity + push) * seconds;
        // An agent that oversteps a corner would turn back to it, and do so for ever if the next step is as long.
        if (wanted > 0 && push == Vector3() && FlatDistance(here, _corner) < next * seconds)
            target = _corner;
        const int length = _corridor->getPathCount();
        StepTo(*_corridor, mesh, Filter(mesh), target);
        _hasStrayed = _corridor->getPathCount() > length;
        _isHemmedIn |= _velocity == Vector3() &&
                       FlatDistance(here, ToVector(_corridor->getPos())) < glm::length(push) * seconds / 2;
    }
}

void NavMeshAgent::FeelProgress(const NavMesh& mesh)
{
    constexpr double patience = 1; // seconds
    constexpr float crowdedEnd = 3;
    const bool isGoing = _desiredVelocity != Vector3();
    if (isGoing && Time::Now() - _progressAt < patience)
        return;
    const bool isHeldUp = isGoing && FlatDistance(_position, _progress) < speed * 0.3f;
    const bool isNearEnd = _seesEnd && FlatDistance(_position, _corner) + _leftBehindCorner < crowdedEnd;
    _isHeedless = isHeldUp && !isNearEnd; // it squeezes past others in a narrow place
    if (isHeldUp && _room > 0)
        _room *= 2; // others wait at the path's end, and it waits beside them
    else if ((_isHeedless || (isHeldUp && _push == Vector3())) && StepOver(*_corridor, mesh))
        _hasCorner = false;
    _progress = _position;
    _progressAt = Time::Now();
}

void NavMeshAgent::Place(const NavMesh& mesh, float seconds, bool feelsGround)
{
    const Vector3 before = _position;
    const Vector3 onMesh = ToVector(_corridor->getPos());
    const bool isNew = _ground.x == nowhere;
    // An agent that comes to rest looks once more, as a step may begin right there.
    const float looksAfter = _velocity == Vector3() ? 0.001f : 0.1f; // metres
    if (isNew || (feelsGround && FlatDistance(onMesh, _ground) > looksAfter))
        FeelGround(mesh, onMesh);
    _position = onMesh;
    // Between two looks at the ground, the height follows the last known slope.
    const float height = _ground.y + baseOffset + _slope.x * (onMesh.x - _ground.x) + _slope.y * (onMesh.z - _ground.z);
    const float change = std::max(std::max(speed, 3.0f) * seconds, FlatDistance(_position, before) * steepest);
    _position.y = isNew ? height : Math::Clamp(height, before.y - change, before.y + change);
    if (_isPutAside) // as by a gate that shuts
    {
        const float way = FlatDistance(_position, before), most = std::max(speed, 3.0f) * 2 * seconds;
        _isPutAside = way > most;
        if (_isPutAside)
            _position = before + (_position - before) * (most / way);
    }
    Transform& transform = GetTransform();
    if (updatePosition && _position != before)
        transform.SetPosition(_position);
    if (!updateRotation || glm::dot(_velocity, _velocity) < 0.01f)
        return;
    const Vector3 forward = transform.Forward();
    const Vector3 wanted = _velocity / glm::length(_velocity);
    if (glm::dot(forward, wanted) < 0.99999f)
        transform.SetRotation(
            Math::RotateTowards(transform.Rotation(), Math::LookRotation(wanted), angularSpeed * seconds));
}

void NavMeshAgent::FeelGround(const NavMesh& mesh, const Vector3& onMesh)
{
    const bool isNew = _ground.x == nowhere;
    const float before = _position.y - baseOffset;
    const auto isFar = [&](float height) { return std::abs(height - before) > groundReach; };
    Vector3 ground = onMesh;
    ground.y = mesh.HeightAt(_corridor->getFirstPoly(), onMesh);
    // At the edge of a bridge the mesh may know only the ground below it.
    if (!isNew && isFar(ground.y) && !isFar(onMesh.y) && FindGround({onMesh.x, before, onMesh.z}))
        return;
    FindGround(ground);
}

// Without any ground near the place, the agent stands at the place itself.
bool NavMeshAgent::FindGround(const Vector3& place)
{
    _ground = place;
    _slope = {};
    std::array<RaycastHit, 4> hits;
    const Ray down{place + Vector3(0, groundReach, 0), {0, -1, 0}};
    const std::size_t count = Physics::RaycastAll(down, hits, 2 * groundReach, Layers::Visible, Triggers::Ignore);
    for (const RaycastHit& hit : std::span(hits.data(), count))
    {
        if (hit.Body()) // an agent can't stand on itself or on other creatures
            continue;
        if (hit.normal.y < 0.5f)
            return true;
        _ground.y = hit.point.y;
        _slope = {-hit.normal.x / hit.normal.y, -hit.normal.z / hit.normal.y};
        return true;
    }
    return false;
}
