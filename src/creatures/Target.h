#pragma once

#include "engine/math/Vectors.h"
#include "engine/scene/Component.h"

NAMED_ENUM(
    TargetID, None, Player,
    Main,     // the shelter
    Obstacle, // what stands in the way to it
    Enemy)    // a creature, which other attackers spare

class IHealth;

namespace Game
{
// Marks what creatures can aim at, and tells what it is.
class Target : public Component
{
public:
    TargetID ID() const { return _targetID; }
    static inline Event<> OnBuiltChanged; // something that the player has built came or went

    void OnEnable() override { TellIfBuilt(); }
    void OnDisable() override { TellIfBuilt(); }
    void Describe(Fields& fields) override { fields("_targetID", _targetID); }

private:
    void TellIfBuilt() const;

    TargetID _targetID = TargetID::None;
};

// Stands on those who attack, and tells how they hit last.
class HitInfo : public Component
{
public:
    const Vector3& HitPoint() const { return _hitPoint; } // of the world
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

// Whether the object belongs to what the player has built.
bool IsBuilt(const GameObject& object);
// Whether something that the player has built reaches into this box of the world.
bool IsBuiltIn(const Vector3& center, const Vector3& halfExtents, const Quaternion& rotation);

// None for what can't die.
Ref<IHealth> HealthOf(const Target& target);

// Whether a creature that stands there can strike the target. No blow goes through what the player has built, through
// houses or rock, but over all that is lower than one's shoulders. What bars the way can always be struck itself.
bool IsExposed(const Target& target, const Vector3& from);

namespace EnemiesAttackModificators
{
inline constexpr float PlayerMultiplayer = 1;
inline constexpr float MainMultiplayer = 1;
inline constexpr float ObstacleMultiplayer = 3;
inline constexpr float EnemyMultiplayer = 0;
// What an enemy's hit does to such a target.
float GetDamageForTarget(TargetID target, float damage);
} // namespace EnemiesAttackModificators
} // namespace Game
