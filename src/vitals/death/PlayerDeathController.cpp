#include "control/combat/DamageReceivers.h"
#include "control/player/PlayerEventHandler.h"
#include "core/controllers/ProcessController.h"
#include "core/ids/EnemyID.h"
#include "core/ids/LocalizationKeyID.h"
#include "creatures/AnimalsModel.h"
#include "creatures/damage/CreatureDamageReceiver.h"
#include "creatures/enemies/EnemiesModel.h"
#include "creatures/Target.h"
#include "engine/time/Time.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"

using namespace Game::Models;

namespace Game::Controllers
{
namespace
{
LocalizationKeyID NameOfDanger(EnemyID enemy)
{
    using enum LocalizationKeyID;
    switch (enemy)
    {
    case EnemyID::zombie_base:
        return Death_Zombie;
    case EnemyID::skeleton_super_lite:
    case EnemyID::skeleton_lite:
    case EnemyID::skeleton_warrior:
        return Death_Skeleton;
    case EnemyID::skeleton_archer:
        return Death_SkeletonArcher;
    case EnemyID::skeleton_kamikadze:
        return Death_SkeletonPowder;
    case EnemyID::zuzado_warrior:
    case EnemyID::zuzado_boss:
        return Death_Masked;
    case EnemyID::zuzado_archer:
        return Death_MaskedArcher;
    case EnemyID::crab_boss:
    case EnemyID::crab_normal:
    case EnemyID::crab_normal_chestbody:
        return Death_Crab;
    case EnemyID::boar:
        return Death_Boar;
    case EnemyID::wolf:
        return Death_Wolf;
    case EnemyID::bear:
        return Death_Bear;
    case EnemyID::tiger:
        return Death_Tiger;
    case EnemyID::stone_giant:
    case EnemyID::stone_giant_appear:
        return Death_Giant;
    case EnemyID::troll:
        return Death_Troll;
    default:
        return None;
    }
}

LocalizationKeyID NameOfDanger(AnimalID animal)
{
    using enum LocalizationKeyID;
    switch (animal)
    {
    case AnimalID::Boar:
        return Death_Boar;
    case AnimalID::Bear:
        return Death_Bear;
    case AnimalID::Wolf:
        return Death_Wolf;
    case AnimalID::Kraken:
        return Death_Kraken;
    default:
        return None;
    }
}
} // namespace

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
    void OnWound(float, Ref<GameObject> from)
    {
        const auto creature = from ? AI::Behaviours::CreatureDamageReceiver::Of(*from) : nullptr;
        _deathModel->SetLastDanger(creature ? Name(*creature) : from ? None : LocalizationKeyID::Death_Fall);
    }
    static LocalizationKeyID Name(const AI::Behaviours::CreatureDamageReceiver& creature)
    {
        const LocalizationKeyID name = NameOfDanger(creature.EnemyID());
        return name == None ? NameOfDanger(creature.AnimalID()) : name;
    }
    void OnKilledByEnemy(EnemyID enemy, Ref<Target> target) { OnKilled(NameOfDanger(enemy), *target); }
    void OnKilledByAnimal(AnimalID animal, Ref<Target> target) { OnKilled(NameOfDanger(animal), *target); }
    void OnKilled(LocalizationKeyID by, const Target& target)
    {
        if (target.ID() == TargetID::Player)
            _deathModel->SetLastDanger(by);
    }
    void Process() override { _deathModel->ImmunitetProcess(Time::DeltaTime()); }

    static constexpr LocalizationKeyID None = LocalizationKeyID::None;

    Injected<AnimalsModel> _animalsModel;
    Injected<EnemiesModel> _enemiesModel;
    Injected<PlayerHealthModel> _healthModel;
    Injected<PlayerDeathModel> _deathModel;
    Injected<Sundrift::PlayerEventHandler> _player;
};
REGISTER_TYPE(PlayerDeathController)
} // namespace Game::Controllers
