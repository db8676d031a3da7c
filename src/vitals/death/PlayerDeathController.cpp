/*
 * Connects the player's body to PlayerDeathModel. Damage events become the latest cause of harm,
 * and the per-frame process runs the immunity down. The process is switched by the model's own
 * begin and end events, so it costs nothing while the player is vulnerable.
 */
#include "control/combat/DamageReceivers.h"
#include "control/player/PlayerEventHandler.h"
#include "core/controllers/ProcessController.h"
#include "core/ids/LocalizationKeyID.h"
#include "creatures/damage/CreatureDamageReceiver.h"
#include "creatures/enemies/DangerNames.h"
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
        Listen(_deathModel->OnBeginImunitet, &PlayerDeathController::UpdateProcess);
        Listen(_deathModel->OnEndImunitet, &PlayerDeathController::UpdateProcess);
        // An immunity may already be running at this point, for example one loaded from a record.
        // No event announces it, so the state is checked once here.
        UpdateProcess();
    }
    void Disable() override { SetProcessing(false); }

private:
    void UpdateProcess() { SetProcessing(_deathModel->IsImmunable()); }
    void OnDeath() { _player->ResetImpact(); }
    // Only a fall is nobody's doing.
    void OnWound(float, Ref<GameObject> from)
    {
        // A wound from an object that is no creature gives None, which also clears an earlier
        // name. After a wolf's bite and then such a wound, the screen of death names nobody.
        const auto creature = from ? AI::Behaviours::CreatureDamageReceiver::Of(*from) : nullptr;
        const LocalizationKeyID by = creature ? NameOfDanger(*creature)
                                     : from   ? LocalizationKeyID::None
                                              : LocalizationKeyID::Death_Fall;
        _deathModel->NoteHarm(by);
    }
    void Process() override { _deathModel->ImmunitetProcess(Time::DeltaTime()); }

    Injected<PlayerHealthModel> _healthModel;
    Injected<PlayerDeathModel> _deathModel;
    Injected<Sundrift::PlayerEventHandler> _player;
};
REGISTER_TYPE(PlayerDeathController)
} // namespace Game::Controllers
