#include "base/attacks/EnemiesSpawnModel.h"
#include "core/controllers/IController.h"
#include "core/update/UpdateModels.h"
#include "creatures/death/DeathController.h"
#include "creatures/enemies/EnemiesGroup.h"
#include "creatures/enemies/EnemyDamageReciver.h"
#include "engine/math/Math.h"

namespace Game::Controllers
{
using namespace Models;
using AI::Arborix::EnemyContext;
using AI::Arborix::EnemyDamageReciver;

// Limits how many attackers of the base fight the player at the same time. An enemy that is hit calls those near it.
class ShelterCombatController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        using Self = ShelterCombatController;
        Listen(_gameUpdateModel->OnUpdate, &Self::GrantRight);
        Listen(_enemiesSpawnModel->OnEnemySpawned, &Self::OnEnemySpawned);
        Listen(_enemiesSpawnModel->OnEnemyDestroyed, &Self::OnEnemyDestroyed);
    }

private:
    const std::vector<Ref<EnemyContext>>& Enemies() const { return _enemiesSpawnModel->EnemiesRuntimeSet()->Items; }

    // Lets one more or one fewer enemy attack in each frame.
    void GrantRight()
    {
        const auto isAttacking = [](const Ref<EnemyContext>& enemy)
        { return enemy && enemy->HaveRightToAttackPlayer() && (enemy->AttackPlayer() || enemy->GoesForPlayer()); };
        const auto isWaiting = [](const Ref<EnemyContext>& enemy)
        { return enemy && !enemy->HaveRightToAttackPlayer(); };

        const auto count = std::ranges::count_if(Enemies(), isAttacking);
        const int limit = _enemiesSpawnModel->MaxEnemiesAttackingPlayer();
        if (count == limit)
            return;
        const auto found =
            count > limit ? std::ranges::find_if(Enemies(), isAttacking) : std::ranges::find_if(Enemies(), isWaiting);
        if (found != Enemies().end())
            (*found)->SetHaveRightToAttackPlayer(count < limit);
    }

    static Ref<EnemyDamageReciver> Receiver(const Ref<DeathController>& enemy)
    {
        return enemy->GetGameObject().GetComponentInChildren<EnemyDamageReciver>(true);
    }
    void OnEnemySpawned(Ref<DeathController> enemy)
    {
        OnEnemyDestroyed(enemy); // a pooled enemy may still be registered from an earlier attack
        if (const auto receiver = Receiver(enemy))
            receiver->OnReceiveDamage.Add(this, &ShelterCombatController::CallForHelp);
    }
    void OnEnemyDestroyed(Ref<DeathController> enemy)
    {
        if (const auto receiver = Receiver(enemy))
            receiver->OnReceiveDamage.Remove(this, &ShelterCombatController::CallForHelp);
    }
    void CallForHelp(Ref<EnemyDamageReciver> victim)
    {
        const Vector3 position = victim->GetTransform().Position();
        for (const Ref<EnemyContext>& enemy : Enemies())
            if (enemy &&
                Math::Distance(enemy->GetTransform().Position(), position) <= _enemiesSpawnModel->HelpAgroDistance())
                enemy->SetAttackPlayer(true);
    }

    Injected<EnemiesSpawnModel> _enemiesSpawnModel;
    Injected<GameUpdateModel> _gameUpdateModel;
};
REGISTER_TYPE(ShelterCombatController)

// Does nothing: the attack on the ship has no waves, and the upgrade ends it as soon as it has begun.
class ShelterAttackModeController : public Core::Controllers::Controller
{
};
REGISTER_TYPE(ShelterAttackModeController)
} // namespace Game::Controllers
