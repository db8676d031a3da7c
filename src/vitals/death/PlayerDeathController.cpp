#include "control/combat/DamageReceivers.h"
#include "control/player/PlayerEventHandler.h"
#include "core/controllers/ProcessController.h"
#include "core/ids/LocalizationKeyID.h"
#include "creatures/damage/CreatureDamageReceiver.h"
#include "creatures/enemies/DangerNames.h"
#include "creatures/enemies/EnemiesModel.h"
#include "creatures/Target.h"
#include "engine/camera/Camera.h"
#include "engine/time/Time.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"

using namespace Game::Models;

namespace Game::Controllers
{
// Counts down the time for which the player is immune, and notes who wounds him.
class PlayerDeathController : public Core::Controllers::ProcessController
{
public:
    void Enable() override
    {
        Listen(_healthModel->OnDeath, &PlayerDeathController::OnDeath);
        Listen(_player->GetComponent<PlayerDamageReceiver>()->OnTakeDamage, &PlayerDeathController::OnWound);
        Listen(_enemiesModel->OnEnemyKillTarget, &PlayerDeathController::OnKilledByEnemy);
        Listen(_animalsModel->OnAnimalKillTarget, &PlayerDeathController::OnKilledByAnimal);
        Listen(_deathModel->OnBeginImunitet, &PlayerDeathController::UpdateProcess);
        Listen(_deathModel->OnEndImunitet, &PlayerDeathController::UpdateProcess);
        UpdateProcess();
    }
    void Disable() override { SetProcessing(false); }

private:
    void UpdateProcess() { SetProcessing(_deathModel->IsImmunable()); }
    void OnDeath() { _player->ResetImpact(); }
    // Only a fall is nobody's doing.
    void OnWound(float damage, Ref<GameObject> from)
    {
        const auto creature = from ? AI::Behaviours::CreatureDamageReceiver::Of(*from) : nullptr;
        const LocalizationKeyID by = creature ? NameOfDanger(*creature)
                                     : from   ? LocalizationKeyID::None
                                              : LocalizationKeyID::Death_Fall;
        const Ref<Camera> camera = Camera::Main();
        const bool isSurprise = creature && camera &&
                                glm::dot(
                                    creature->GetTransform().Position() - _player->GetTransform().Position(),
                                    camera->GetTransform().Forward()) < 0;
        _deathModel->NoteHarm(by, damage, isSurprise);
    }
    void OnKilledByEnemy(EnemyID enemy, Ref<Target> target) { OnKilled(NameOfDanger(enemy), *target); }
    void OnKilledByAnimal(AnimalID animal, Ref<Target> target) { OnKilled(NameOfDanger(animal), *target); }
    void OnKilled(LocalizationKeyID by, const Target& target)
    {
        if (target.ID() == TargetID::Player)
            _deathModel->NameKiller(by);
    }
    void Process() override { _deathModel->ImmunitetProcess(Time::DeltaTime()); }

    Injected<AnimalsModel> _animalsModel;
    Injected<EnemiesModel> _enemiesModel;
    Injected<PlayerHealthModel> _healthModel;
    Injected<PlayerDeathModel> _deathModel;
    Injected<Sundrift::PlayerEventHandler> _player;
};
REGISTER_TYPE(PlayerDeathController)
} // namespace Game::Controllers
