#pragma once

#include "engine/physics/Collider.h"

// What a character ran into while it moved.
struct ControllerHit
{
    Ref<Collider> collider;
    Vector3 point;
    Vector3 normal;        // away from what was hit
    Vector3 moveDirection; // of the part of the move that was stopped
};

// Where a move was stopped; they add up.
namespace CollisionFlags
{
inline constexpr int None = 0;
inline constexpr int Sides = 1;
inline constexpr int Above = 2;
inline constexpr int Below = 4;
} // namespace CollisionFlags

// A figure that walks: an upright capsule that Move takes along walls, up slopes and steps, and never through anything.
// Nothing else moves it, gravity included. To put it elsewhere, set its transform. It sets off triggers.
class CharacterController : public Collider
{
public:
    // Moves by so much, or as far as it gets, and tells where it was stopped. Does nothing while switched off.
    int Move(const Vector3& motion);
    // Did the last move end on something to stand on? Down what is too steep it slides. Only a move that leads down
    // finds out.
    bool IsGrounded() const { return _isGrounded; }
    // Of the last move, as it really was.
    Vector3 Velocity() const { return _velocity; }
    Vector3 Position() const;

    float Height() const { return _height; }
    void SetHeight(float height);
    float Radius() const { return _radius; }
    void SetRadius(float radius);
    void SetCenter(const Vector3& center);
    float StepOffset() const { return _stepOffset; }
    float SlopeLimit() const { return _slopeLimit; } // degrees
    // How far it gives way, left or right, to get round what it runs straight into. 0: it stops there.
    float Sidestep() const { return _sidestep; }
    void SetSidestep(float reach) { _sidestep = reach; }

    // How high it climbs onto what has this tag, a few steps at a time.
    float Climb() const { return _climb; }
    const std::string& ClimbTag() const { return _climbTag; }
    void SetClimb(float height, std::string tag);

    // After a move, for each thing that stopped it.
    Event<const ControllerHit&> OnControllerHit;

    // Going round what is in the way.
    struct Detour
    {
        Vector3 from, ahead;
        Vector3 way, turnedAt; // left or right, and where it chose that
        float tried = 0;       // metres
        bool isOn = false;
    };

    void Describe(Fields& fields) override;
    Vector3 Center() const override { return _center; }
    void GetPose(Vector3& position, Quaternion& rotation) const override;
    std::shared_ptr<btCollisionShape> MakeShape(const Vector3& scale, bool isMoving) const override;

private:
    Vector3 _center;
    float _height = 2;
    float _radius = 0.5f;
    float _stepOffset = 0.3f;
    float _slopeLimit = 45;
    float _sidestep = 0;
    float _climb = 0;
    std::string _climbTag;
    float _skinWidth = 0.02f; // the gap that it keeps to everything
    bool _isGrounded = false;
    Vector3 _velocity;
    Vector3 _lastMove;
    Detour _detour;
};
