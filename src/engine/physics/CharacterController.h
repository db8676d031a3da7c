#pragma once

#include "engine/physics/Collider.h"

class btCollisionObject;

// An obstacle that a character met while it moved.
struct ControllerHit
{
    Ref<Collider> collider;
    Vector3 point;
    Vector3 normal;        // away from the obstacle
    Vector3 moveDirection; // of the part of the move that was stopped
};

// The sides on which a move was stopped; they add up.
namespace CollisionFlags
{
inline constexpr int None = 0;
inline constexpr int Sides = 1;
inline constexpr int Above = 2;
inline constexpr int Below = 4;
} // namespace CollisionFlags

// A walking figure: an upright capsule that Move takes along walls, up slopes and steps, and never through solid
// colliders. Nothing else moves it, not even gravity. To put it elsewhere, set its transform. It sets off triggers.
class CharacterController : public Collider
{
public:
    // Moves by this much, or as far as possible, and returns the CollisionFlags. Does nothing while disabled.
    int Move(const Vector3& motion);
    // Whether the last move ended on ground that the character can stand on; it slides down steeper ground. Only moves
    // that lead down can tell.
    bool IsGrounded() const { return _isGrounded; }
    // The real velocity of the last move.
    Vector3 Velocity() const { return _velocity; }
    Vector3 Position() const;

    float Height() const { return _height; }
    void SetHeight(float height);
    float Radius() const { return _radius; }
    void SetRadius(float radius);
    void SetCenter(const Vector3& center);
    float StepOffset() const { return _stepOffset; }
    float SlopeLimit() const { return _slopeLimit; } // degrees
    // How far it moves aside, left or right, to get round an obstacle that it runs straight into. 0: it stops there.
    float Sidestep() const { return _sidestep; }
    void SetSidestep(float reach) { _sidestep = reach; }

    // How high it climbs onto objects with this tag, a few steps at a time.
    float Climb() const { return _climb; }
    const std::string& ClimbTag() const { return _climbTag; }
    void SetClimb(float height, std::string tag);

    // Raised after a move, for each obstacle that stopped it.
    Event<const ControllerHit&> OnControllerHit;

    // An attempt to get round an obstacle.
    struct Detour
    {
        Vector3 from, ahead;
        Vector3 way, turnedAt; // left or right, and the place where it was chosen
        Vector3 stuckAt;       // where the character left its way
        float tried = 0;       // metres
        bool isOn = false;
    };

    // For physics. Whether an object can stop it: one that is solid, and neither part of it nor ignored by it.
    bool IsStoppedBy(const btCollisionObject& object) const;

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
    float _skinWidth = 0.02f; // the gap that it keeps to all obstacles
    bool _isGrounded = false;
    Vector3 _velocity;
    Vector3 _lastMove;
    Detour _detour;
};
