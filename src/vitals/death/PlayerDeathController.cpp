#include "control/player/PlayerEventHandler.h"
#include "core/controllers/ProcessController.h"
#include "engine/time/Time.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"

using namespace Game::Models;

namespace Game::Controllers
{
// Counts down the time for which the player is immune.
class PlayerDeathController : public Core::Controllers::ProcessController
{
public:
    void Enable() override
    {
        Listen(_healthModel->OnDeath, &PlayerDeathController::OnDeath);
        Listen(_deathModel->OnBeginImunitet, &PlayerDeathController::UpdateProcess);
        Listen(_deathModel->OnEndImunitet, &PlayerDeathController::UpdateProcess);
        UpdateProcess();
    }
    void Disable() override { SetProcessing(false); }

private:
    void UpdateProcess() { SetProcessing(_deathModel->IsImmunable()); }
    void OnDeath() { _player->ResetImpact(); }
    void Process() override { _deathModel->ImmunitetProcess(Time::DeltaTime()); }

    Injected<PlayerHealthModel> _healthModel;
    Injected<PlayerDeathModel> _deathModel;
    Injected<Sundrift::PlayerEventHandler> _player;
};
REGISTER_TYPE(PlayerDeathController)
} // namespace Game::Controllers
