#pragma once

#include "engine/math/Shapes.h"
#include "engine/scene/Component.h"

NAMED_ENUM(
    TargetID,
    None, // nobody attacks it: the plot of a house
    Player,
    Main,     // the shelter
    Obstacle, // an object in the way to the shelter
    Enemy)    // a creature, which other attackers spare

class IHealth;
class NavMeshAgent;

namespace Game
{
// Marks something that creatures can aim at, and tells what kind of target it is.
class Target : public Component
{
public:
    TargetID ID() const { return _targetID; }
    bool TakesPlace() const;                           // nothing grows where it stands
    static inline Event<const Target&> OnBuiltChanged; // something built by the player appeared or disappeared

    void OnEnable() override { TellIfBuilt(); }
    void OnDisable() override { TellIfBuilt(); }
    void Describe(Fields& fields) override { fields("_targetID", _targetID); }

private:
    void TellIfBuilt() const;

    TargetID _targetID = TargetID::None;
};

// On each attacker. Describes its latest hit.
class HitInfo : public Component
{
public:
    const Vector3& HitPoint() const { return _hitPoint; } // in world space
    const Vector3& HitDirection() const { return _hitDirection; }
    float Kickback() const { return _kickback; } // how hard it pushes
    void SetHitPoint(const Vector3& point) { _hitPoint = point; }
    void SetHitDirection(const Vector3& direction) { _hitDirection = direction; }
    void SetyKickback(float kickback) { _kickback = kickback; }
    void Describe(Fields& fields) override;

private:
    Vector3 _hitPoint;
    Vector3 _hitDirection;
    float _kickback = 0;
};

// Whether the object belongs to something that the player has built.
bool IsBuilt(const GameObject& object);
// Whether something built by the player reaches into this box of the world.
bool IsBuiltIn(const Vector3& center, const Vector3& halfExtents, const Quaternion& rotation);
bool IsBuiltIn(const Bounds& box);

// None for a target that can't die.
Ref<IHealth> HealthOf(const Target& target);

// Whether a creature at `from` can strike the target. Blows don't go through things that the player has built, through
// houses or rock, but over everything that is lower than the shoulders. Obstacles can always be struck.
bool IsExposed(const Target& target, const Vector3& from);
// The same for a shot, which also flies through windows and barricades.
bool IsExposedToShots(const Target& target, const Vector3& from);

// Whether a path leads to the target, or near enough for a blow with this reach.
bool CanReach(const NavMeshAgent& agent, const GameObject& target, float reach);

namespace EnemiesAttackModificators
{
inline constexpr float PlayerMultiplayer = 1;
inline constexpr float MainMultiplayer = 1;
inline constexpr float ObstacleMultiplayer = 3;
inline constexpr float EnemyMultiplayer = 0;
// The damage that an enemy's hit does to a target of this kind.
float GetDamageForTarget(TargetID target, float damage);
} // namespace EnemiesAttackModificators
} // namespace Game
