/*
 * Carries a hit from the collider to the creature's health and on to the reactions of the derived
 * classes. Damage lowers the health and then calls OnHit or OnKilled, while Fall is reached
 * through the health's OnDeath event, which is listened to from OnEnable on. StateDamageReceiver
 * adds the state before the hit, which decides whether the creature may flinch.
 */
#include "creatures/damage/CreatureDamageReceiver.h"

#include "core/ids/EnemyID.h"
#include "core/ModelsSystem.h"
#include "creatures/states/Targets.h"
#include "engine/animation/Animator.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/render/Renderer.h"
#include "items/world/CoinObjectsModel.h"
#include "world/environment/ObjectsLODGroup.h"

namespace Game::AI::Behaviours
{
Ref<IHealth> CreatureDamageReceiver::Health()
{
    // Searched at first use and then kept. If nothing is found, the next call searches again.
    if (!_health)
        _health = GetGameObject().GetComponentInParent<IHealth>();
    return _health;
}

Ref<CreatureDamageReceiver> CreatureDamageReceiver::Of(const GameObject& part)
{
    // Looks downwards first, for a part above the receiver such as the root, then upwards, for a
    // part beneath it.
    const auto below = part.GetComponentInChildren<CreatureDamageReceiver>();
    return below ? below : part.GetComponentInParent<CreatureDamageReceiver>();
}

// The figure, unless designers have named something else. A kraken is seen without a rim.
const std::vector<Ref<Renderer>>& CreatureDamageReceiver::GetRenderers()
{
    // The renderers found are kept, so the search isn't repeated once there are some. For a kraken
    // without named ones the list stays empty.
    const bool isUnknown = _renderers.empty() && _animalID != AnimalID::Kraken;
    if (const auto figure = isUnknown ? GetGameObject().GetComponentInChildren<Animator>() : nullptr)
        _renderers = figure->GetGameObject().GetComponentsInChildren<Renderer>();
    return _renderers;
}

void CreatureDamageReceiver::Awake()
{
    // Drawn once and kept, so that DropLoot chooses the same kind of loot whenever it is called.
    _random = Application::Current().GetRandom().Range(0, 100);
}

void CreatureDamageReceiver::OnEnable()
{
    HitZoneManager::RegisterObjectGlobal(this);
    if (Health())
        Listen(Health()->OnDeath, &CreatureDamageReceiver::OnDeath);
}

void CreatureDamageReceiver::OnDisable()
{
    HitZoneManager::UnregisterObjectGlobal(this);
}

void CreatureDamageReceiver::Damage(float value, Ref<GameObject> from)
{
    // Further hits on a dead creature end here, so they can't bring loot or count as a kill again.
    if (Health()->IsDead())
        return;
    const Ref<Target> attacker = from ? from->GetComponent<Target>() : nullptr;
    Health()->AdjustHealth(-value);
    // It was alive above, so if it is dead now, this hit was the deadly one.
    if (Health()->IsDead())
        OnKilled(attacker);
    else
        OnHit(attacker);
}

void CreatureDamageReceiver::OnDeath()
{
    StopListening(); // until the creature is used again
    Fall();
}

void CreatureDamageReceiver::Fall()
{
    ObjectsLODGroup::KeepAwake(GetGameObject()); // if it woke up later, it would be alive again
    if (const auto agent = GetComponent<NavMeshAgent>())
        agent->SetEnabled(false); // a dead creature is in nobody's way
}

Vector3 CreatureDamageReceiver::GetPosition() const
{
    // The shift turns and scales with the creature.
    return GetTransform().TransformPoint(_targetingShift);
}

bool CreatureDamageReceiver::IsPlayer(const Ref<Target>& attacker)
{
    return attacker && attacker->ID() == TargetID::Player;
}

void CreatureDamageReceiver::DropLoot(std::string_view name) const
{
    constexpr int lastOfCoins = 50;
    constexpr float scatter = 2; // metres
    const Vector3 position = GetTransform().Position();
    // Both ends count: 0 to 50 are 51 of the 100 values and give coins, 51 to 99 give blueprints.
    if (_random <= lastOfCoins)
        Core::Model<Models::CoinObjectsModel>()->SpawnAtPosition(
            _goldForKill, position, position + Math::Up, scatter, name);
    else
        Core::Model<Models::BlueprintObjectsModel>()->SpawnAtPosition(
            _blueprintForKill, position, position + Math::Up, scatter);
}

void CreatureDamageReceiver::Describe(Fields& fields)
{
    fields("_enemyID", _enemyID);
    fields("_animalID", _animalID);
    fields("_goldForKill", _goldForKill);
    fields("_blueprintForKill", _blueprintForKill);
    fields("_renderers", _renderers);
    fields("_targetingShift", _targetingShift);
}

void StateDamageReceiver::RememberState()
{
    // Hit twice in a row while walking, a creature still remembers walking, not its first
    // flinching.
    if (!IsHitState(_stateProcessor->State()))
        _state = _stateProcessor->State();
}

void StateDamageReceiver::Flinch()
{
    // Before any state is remembered, nothing forbids the flinching.
    if (!_state || !_state->IsLockInterruptTransition())
        _stateProcessor->TransitionTo(StateHit());
}

void StateDamageReceiver::Fall()
{
    CreatureDamageReceiver::Fall();
    // Forgets the target: losing a distant target later would make the dead creature stand up again.
    if (_targetDetection)
        _targetDetection->SetTarget(nullptr);
}

void StateDamageReceiver::Describe(Fields& fields)
{
    CreatureDamageReceiver::Describe(fields);
    fields("_targetDetection", _targetDetection);
    fields("_stateProcessor", _stateProcessor);
    fields("_stateHit", _stateHit);
    fields("_interrupts", _interrupts);
    fields("_stateDeath", _stateDeath);
}
} // namespace Game::AI::Behaviours
