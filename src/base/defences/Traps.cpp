/*
 * Lets placed defences search for enemies around them, hurt them and pay for it with their own
 * health. The base class holds back Work until the world object has its data, and supplies the box
 * search and the wear. The spikes work on a timer and pay at once for each enemy; the trap runs
 * through its states and pays for a snap only when it is due to reopen. Searches share one array,
 * so a result is valid only until the next search.
 */
#include "base/building/BuildingHealthModel.h"
#include "control/look/HitZoneManager.h"
#include "creatures/enemies/EnemyDamageReciver.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneEvent.h"
#include "engine/time/Time.h"
#include "world/objects/WorldObjectModel.h"

// Defences that hurt attackers which come too near: only creatures driven by a behaviour tree, and never the player.
namespace Game
{
using AI::Arborix::EnemyDamageReciver;

// A placed thing that works once its records are loaded.
class PlacedDefence : public Component
{
public:
    void OnEnable() override
    {
        // A thing that already has a creation type needn't wait for the event; for any other, the
        // event starts the work.
        initialized = worldObjectModel->WorldObjectCreationType() != WorldObjectCreationType::None;
        Listen(worldObjectModel->OnDataInitialize, &PlacedDefence::Initialize);
    }
    // Final, so that a defence can't skip the wait for the data; it puts its own steps into Work.
    void Update() final
    {
        if (initialized)
            Work();
    }
    void Describe(Fields& fields) override
    {
        fields("worldObjectModel", worldObjectModel);
        fields("buildingHealthModel", buildingHealthModel);
        fields("damageToItself", damageToItself);
        fields("layerMask", layerMask);
        fields("overlapBoxSize", overlapBoxSize);
    }

protected:
    virtual void Work() = 0;
    std::span<const Ref<Collider>> InBox()
    {
        // The search fills the array from the front and returns how many it found, at most 16, and
        // the span covers just those. The box turns with the object, and the default size reaches
        // 1 to each side, so it is 2 wide.
        return {
            colliders.data(),
            Physics::OverlapBox(
                GetTransform().Position(), overlapBoxSize, GetTransform().Rotation(), colliders, layerMask)};
    }

    bool IsWornOut() const { return buildingHealthModel->IsDead(); }
    void Wear(int times) { buildingHealthModel->AdjustHealth(-damageToItself * static_cast<float>(times)); }

    LayerMask layerMask;
    std::array<Ref<Collider>, 16> colliders; // room for the enemies, and for walls, plants and the player beside them

private:
    void Initialize() { initialized = true; }

    Ref<WorldObjectModel> worldObjectModel;
    Ref<BuildingHealthModel> buildingHealthModel;
    float damageToItself = 35;       // each time that it works
    Vector3 overlapBoxSize{1, 1, 1}; // half the size
    bool initialized = false;
};

// Hurts all enemies that stand on the spikes, at regular intervals. Each of them wears the spikes out a little.
class SpikesDamageController : public PlacedDefence
{
public:
    void Describe(Fields& fields) override
    {
        PlacedDefence::Describe(fields);
        fields("damage", damage);
        fields("damageInterval", damageInterval);
    }

protected:
    void Work() override
    {
        if (IsWornOut() || Time::Now() - lastDamageTime <= damageInterval)
            return;
        // The interval starts again even if nobody is there, so the search runs once per interval
        // rather than in each update. An enemy that steps on the spikes just afterwards is hurt
        // only at the next turn, up to 5 seconds later by default.
        lastDamageTime = Time::Now();
        int hurt = 0;
        // The enemy component must be on the collider's own object. Creatures that are no longer
        // alive take no damage and cost no wear.
        for (const Ref<Collider>& collider : InBox())
            if (const auto enemy = collider ? collider->GetComponent<EnemyDamageReciver>() : nullptr;
                enemy && HitZoneManager::IsAlive(*collider))
            {
                enemy->Damage(damage, {});
                ++hurt;
            }
        // One call for all of them: three enemies at the default of 35 cost 105.
        if (hurt > 0)
            Wear(hurt);
    }

private:
    float damage = 5;
    float damageInterval = 5; // seconds
    double lastDamageTime = 0;
};
REGISTER_TYPE(SpikesDamageController)

// Snaps shut when somebody steps into it, and opens again by itself until it is worn out.
class TrapController : public PlacedDefence
{
public:
    NAMED_ENUM_IN_CLASS(ColliderType, Sphere, Box)
    NAMED_ENUM_IN_CLASS(State, Ready, StartTrigger, Triggered)

    void StartTrigger()
    {
        state = State::StartTrigger;
        startTriggerTime = Time::Now();
    }
    void ResetTrap()
    {
        state = State::Ready;
        ShowTriggered(false);
    }

    void Describe(Fields& fields) override
    {
        PlacedDefence::Describe(fields);
        fields("readyView", readyView);
        fields("triggerdView", triggerdView);
        fields("colliderType", colliderType);
        fields("overlaRadius", overlaRadius);
        fields("damageToEnemy", damageToEnemy);
        fields("triggerDelay", triggerDelay);
        fields("resetTime", resetTime);
        fields("_onSnap", _onSnap);
    }

protected:
    void Work() override
    {
        switch (state)
        {
        case State::Ready:
            if (!Enemies().empty())
                StartTrigger();
            break;
        case State::StartTrigger:
            // The delay gives time to step out: Snap searches again, so it hurts those who are
            // there then, and it shuts even if nobody is left.
            if (Time::Now() - startTriggerTime > triggerDelay)
                Snap();
            break;
        case State::Triggered:
            // A worn out trap stays in this state, shut, for as long as its health counts as dead.
            if (!IsWornOut() && Time::Now() - triggeredTime > resetTime)
                Reopen();
        }
    }

private:
    // Also looks in the children of each collider's object, which the spikes don't. The list holds
    // its own references, so it stays usable when the shared array is filled again.
    std::vector<Ref<EnemyDamageReciver>> Enemies()
    {
        std::span<const Ref<Collider>> found;
        if (colliderType == ColliderType::Box)
            found = InBox();
        else
            found = {
                colliders.data(),
                Physics::OverlapSphere(GetTransform().Position(), overlaRadius, colliders, layerMask)};
        std::vector<Ref<EnemyDamageReciver>> enemies;
        for (const Ref<Collider>& collider : found)
            if (const auto enemy =
                    collider ? collider->GetGameObject().GetComponentInChildren<EnemyDamageReciver>() : nullptr)
                enemies.push_back(enemy);
        return enemies;
    }
    void Snap()
    {
        // State, time and view change first, so whatever _onSnap or the damage sets off finds the
        // trap already shut.
        state = State::Triggered;
        triggeredTime = Time::Now();
        ShowTriggered(true);
        _onSnap();
        for (const Ref<EnemyDamageReciver>& enemy : Enemies())
            enemy->Damage(damageToEnemy, {});
    }
    void Reopen()
    {
        // The wear must come before the question. With 100 health and 35 each time, 65 and then 30
        // are left and the trap opens again; the third time uses up the rest, and it stays shut.
        Wear(1);
        if (!IsWornOut())
            ResetTrap();
    }
    // Shows exactly one of the two views.
    void ShowTriggered(bool isTriggered)
    {
        readyView->SetActive(!isTriggered);
        triggerdView->SetActive(isTriggered);
    }

    Ref<GameObject> readyView;
    Ref<GameObject> triggerdView;
    // Box searches with overlapBoxSize, Sphere with overlaRadius; the other size is then ignored.
    enum ColliderType colliderType = ColliderType::Sphere;
    float overlaRadius = 0.5f;
    float damageToEnemy = 50;
    float triggerDelay = 0.1f; // seconds
    // Seconds, counted from the snap and not from the first step into the trap.
    float resetTime = 10;
    SceneEvent _onSnap;

    enum State state = State::Ready;
    double startTriggerTime = 0;
    double triggeredTime = 0;
};
REGISTER_TYPE(TrapController)
} // namespace Game
