#include "control/combat/ranged/ShaftedProjectile.h"
#include "control/look/HitZoneManager.h"
#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "core/update/UpdateModels.h"
#include "creatures/enemies/EnemyDamageReciver.h"
#include "engine/animation/Animator.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/physics/Layers.h"
#include "engine/scene/Template.h"
#include "engine/time/Time.h"

namespace Game
{
using AI::Arborix::EnemyDamageReciver;
using Sundrift::ShaftedProjectile;

namespace
{
// Seconds until a shot of this speed meets a target that moves from `position`, which is relative to the shooter; 0:
// never, or at once.
float InterceptTime(float speed, const Vector3& position, const Vector3& velocity)
{
    const float velocitySquared = Math::SqrMagnitude(velocity);
    if (velocitySquared < 0.001f)
        return 0;
    const float a = velocitySquared - speed * speed;
    const float b = 2 * glm::dot(velocity, position);
    const float c = Math::SqrMagnitude(position);
    if (std::abs(a) < 0.001f) // the target is as fast as the shot: they meet only if it comes nearer
        return b < 0 ? -c / b : 0;
    const float discriminant = b * b - 4 * a * c;
    if (discriminant < 0)
        return 0;
    const float root = std::sqrt(discriminant);
    const auto [first, last] = std::minmax({(-b + root) / (2 * a), (-b - root) / (2 * a)});
    return first > 0 ? first : std::max(last, 0.0f);
}
} // namespace

// Shoots at the nearest enemy every few seconds, but not at enemies that are already at its foot.
class ArcherTower : public Component
{
public:
    void OnEnable() override
    {
        sqrBlindRange = blindRange * blindRange;
        Listen(Core::Model<Models::GameUpdateModel>()->OnUpdate, &ArcherTower::Watch);
    }
    void Describe(Fields& fields) override
    {
        fields("range", range);
        fields("blindRange", blindRange);
        fields("cooldown", cooldown);
        fields("targetOffset", targetOffset);
        fields("shootPoint", shootPoint);
        fields("groundPoint", groundPoint);
        fields("arrowPrefab", arrowPrefab);
        fields("archer", archer);
        fields("enemiesLayerMask", enemiesLayerMask);
        fields("smartAim", smartAim);
        fields("spared", spared);
    }

private:
    void Watch()
    {
        if (Time::Now() - lastShootTime < cooldown)
            return;
        if (const Ref<EnemyDamageReciver> enemy = FindEnemy())
            Shoot(*enemy);
    }

    // Searches the creatures, which are few, rather than all colliders of a village.
    Ref<EnemyDamageReciver> FindEnemy() const
    {
        Ref<EnemyDamageReciver> nearest;
        float distance = range * range;
        for (const Ref<IHitReciver>& creature : HitZoneManager::AllSpectateObjects())
        {
            const Ref<EnemyDamageReciver> enemy = dynamic_cast<EnemyDamageReciver*>(creature.Get());
            if (!enemy || !IsEnemy(*enemy))
                continue;
            const float found = Math::SqrMagnitude(enemy->GetTransform().Position() - groundPoint->Position());
            if (found <= sqrBlindRange || found >= distance)
                continue;
            nearest = enemy;
            distance = found;
        }
        return nearest;
    }

    bool IsEnemy(const EnemyDamageReciver& creature) const
    {
        const auto health = creature.GetGameObject().GetComponentInParent<IHealth>();
        return health && !health->IsDead() && Layers::Contains(enemiesLayerMask, creature.GetGameObject().Layer()) &&
               std::ranges::count(spared, creature.EnemyID()) == 0;
    }

    void Shoot(const EnemyDamageReciver& enemy)
    {
        const Vector3 from = shootPoint->Position();
        const Quaternion rotation = Math::LookRotation(AimPoint(enemy, from) - from);
        Instantiate(arrowPrefab->GetGameObject(), from, rotation).GetComponent<ShaftedProjectile>()->Launch({}, 0);
        lastShootTime = Time::Now();
        if (archer)
            archer->SetRotation(Math::LookRotation((enemy.GetTransform().Position() - from) * Vector3(1, 0, 1)));
        if (const auto animator = GetComponent<Animator>())
            animator->SetTrigger("Shoot");
    }

    // Where the enemy will be when the arrow comes.
    Vector3 AimPoint(const EnemyDamageReciver& enemy, const Vector3& from) const
    {
        const Vector3 point = enemy.GetTransform().Position() + targetOffset;
        const Ref<NavMeshAgent> agent = enemy.GetGameObject().GetComponentInParent<NavMeshAgent>();
        if (!smartAim || !agent)
            return point;
        const Vector3 velocity = agent->Velocity();
        return point + velocity * InterceptTime(arrowPrefab->LaunchSpeed(), point - from, velocity);
    }

    float range = 15;     // metres
    float blindRange = 5; // metres
    float cooldown = 5;   // seconds
    Vector3 targetOffset;
    Ref<Transform> shootPoint;
    Ref<Transform> groundPoint;
    Ref<ShaftedProjectile> arrowPrefab;
    Ref<Transform> archer; // turns to the target; may be none
    LayerMask enemiesLayerMask;
    bool smartAim = true;
    std::vector<EnemyID> spared; // harmless enemies, which aren't shot at

    double lastShootTime = 0;
    float sqrBlindRange = 0;
};
REGISTER_TYPE(ArcherTower)
} // namespace Game
