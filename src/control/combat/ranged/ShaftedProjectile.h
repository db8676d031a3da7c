#pragma once

#include "control/combat/ranged/SurfaceDatabase.h"
#include "engine/math/Curve.h"

class Collider;
class Rigidbody;
namespace Game
{
class Target;
namespace AI::Arborix
{
class EnemyConfig;
}
} // namespace Game

namespace Sundrift
{
// Part of a body that takes hits by itself.
class HitBox : public Component
{
};

// An arrow, bolt or spear that points ahead as it flies. A fast one sticks where it hits, hurts and quivers; a slow one
// bounces off. The shooter creates, places and turns it, and then calls Launch. It disappears after a while.
class ShaftedProjectile : public Component
{
public:
    NAMED_ENUM_IN_CLASS(ProjectileOwner, Player, Enemy)

    // Whether any projectile has hurt something since this was cleared.
    static inline bool targetAccessed = false;

    void Launch(const Ref<Game::Target>& targetThatLaunched, float kickback);
    Event<Ref<Game::Target>> OnKillTarget;
    Ref<GameObject> Shooter; // whom a player who is hit holds responsible, if nobody has launched it

    ProjectileOwner Owner() const { return owner; }
    const Ref<Game::Target>& From() const { return _from; }
    float LaunchSpeed() const { return m_LaunchSpeed; }
    float MaxDamage() const;
    // The player's shots spare the player's own things, and creatures' shots spare creatures.
    bool IsCanHitTarget(const RaycastHit& hit) const;
    virtual void OnHitSound(const RaycastHit& hit);

    void Awake() override;
    void FixedUpdate() override;
    void Update() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    void Stick(const RaycastHit& hit, SurfaceData& surface, float speed);
    void Hurt(const RaycastHit& hit, float speed);
    void Vanish();
    Routine Twang();

    Ref<Transform> m_Model, m_Pivot;
    LayerMask m_Mask;
    float m_MaxDistance = 2;
    float m_LaunchSpeed = 50;
    float m_MaxDamage = 100;
    bool m_useConfig = false;
    Ref<Game::AI::Arborix::EnemyConfig> m_config;
    Curve m_DamageCurve = Curve::Linear({{0, 1}, {0.8f, 0.5f}, {1, 0}}); // by the share of speed that was lost
    float m_PenetrationThreeshold = 20;                                  // metres a second
    float m_PenetrationOffset = 0.2f;
    Vector2 m_RandomRotation; // degrees
    float m_TwangDuration = 1;
    float m_TwangRange = 18;
    Ref<AudioSource> m_AudioSource;
    SoundPlayer m_HitAudio, m_TwangAudio;
    SoundType m_PenetrationType = SoundType::ArrowPenetration;
    ProjectileOwner owner = ProjectileOwner::Player;
    float _lifeSeconds = 10;

    Ref<Collider> m_Collider;
    Ref<Rigidbody> m_Rigidbody;
    bool m_Done = false;
    bool m_Launched = false;
    float m_kickback = 0;
    Ref<Game::Target> _from; // or none
    double _madeAt = 0;
};
} // namespace Sundrift
