#pragma once

#include "engine/navigation/NavMeshPath.h"
#include "engine/scene/Component.h"

class Crowd;
class NavMesh;
class dtPathCorridor;
class dtQueryFilter;

// Walks its object over the navigation mesh to a destination, round any obstacles.
class NavMeshAgent : public Component
{
public:
    NavMeshAgent();
    ~NavMeshAgent() override;

    float speed = 3.5f;
    float acceleration = 8;
    float angularSpeed = 360; // degrees a second
    float stoppingDistance = 0;
    float baseOffset = 0; // of the object above the ground
    // How far the agent can strike. A target off the mesh, as on a rock, can be struck only from the end of the path,
    // so all agents walk up to there instead of waiting beside the first one.
    float reach = 0;
    bool opensGates = false; // shut gates are no walls to it
    bool isStopped = false;
    // When these are off, the agent only reports where it would be and how it wants to move.
    bool updatePosition = true;
    bool updateRotation = true;

    bool IsOnNavMesh();
    // A new path takes a few frames, and the old one serves until then. False if the agent is off the mesh or disabled.
    bool SetDestination(const Vector3& destination);
    Vector3 Destination() const { return _destination; }
    bool HasPath() const { return _hasPath; }
    bool IsPathPending() const { return _isPathPending; }
    NavMeshPath::Status PathStatus() const { return _pathStatus; }
    void ResetPath();
    // Along the path; in a straight line while a new path is pending; 0 without a path.
    float RemainingDistance() const;
    bool IsNearEnd(float distance) const; // whether no more than this is left; takes less time than measuring it
    // From the agent's position. False when the path is invalid.
    bool CalculatePath(const Vector3& to, NavMeshPath& path) const;

    Vector3 Velocity() const { return _velocity; }
    void SetVelocity(const Vector3& velocity) { _velocity = velocity; }
    Vector3 DesiredVelocity() const { return _desiredVelocity; }
    Vector3 Position() const;

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    friend class Navigation;
    const dtQueryFilter& Filter(const NavMesh& mesh) const; // leaves out ways that the agent can't take
    int FindPath(NavMesh& mesh);                            // returns how many nodes were searched
    void KeepApart(const Crowd& crowd, int own);
    Vector3 PushAside(const Vector3& push);
    bool IsInReachFrom(const Vector3& end) const;
    void Move(NavMesh& mesh, float seconds, bool feelsGround);
    bool Attach(NavMesh& mesh, const Vector3& position);
    void FollowMesh(NavMesh& mesh);
    void FollowTransform(NavMesh& mesh);
    void Shorten(const NavMesh& mesh);
    void FindCorner(const NavMesh& mesh);
    void Steer(const NavMesh& mesh, float seconds, bool looksAhead);
    void FeelProgress(const NavMesh& mesh);
    void Place(const NavMesh& mesh, float seconds, bool feelsGround);
    void FeelGround(const NavMesh& mesh, const Vector3& onMesh);
    bool FindGround(const Vector3& place);

    std::unique_ptr<dtPathCorridor> _corridor;
    Vector3 _destination;
    Vector3 _velocity;
    Vector3 _desiredVelocity;
    Vector3 _push;     // away from others, as a share of its speed
    float _room = 0;   // the agent stops this far from its path's end, as others stand there
    Vector3 _position; // where the agent last put its object
    Vector3 _corner;   // the agent walks towards it
    float _leftBehindCorner = 0;
    float _radius = 0.35f; // of its body, if that is a capsule
    Vector3 _ground;       // where the agent last looked at the ground
    Vector2 _slope;        // of the ground there, along x and z
    Vector3 _progress;     // where it was when it last looked whether it gets on
    double _progressAt = 0;
    double _foundAt = 0; // when the path was found
    double _shortenedAt = 0;
    int _meshVersion = 0;
    NavMeshPath::Status _pathStatus = NavMeshPath::Status::Invalid;
    bool _hasCorner = false;
    bool _hasStrayed = false; // it has left the polygons of its path
    bool _isHeedless = false; // others don't push it
    bool _isHemmedIn = false; // others stand too close, and going aside isn't enough
    bool _seesEnd = false;
    bool _isOnMesh = false;
    bool _isPutAside = false; // it is on its way to the nearest place that is still part of the mesh
    bool _hasPath = false;
    bool _isPathPending = false;
    bool _isPathCut = false; // the path was too long to be found as a whole
};
