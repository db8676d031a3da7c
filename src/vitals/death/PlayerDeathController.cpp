#include "control/player/PlayerEventHandler.h"
#include "core/controllers/ProcessController.h"
#include "engine/time/Time.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"

using namespace Game::Models;

namespace Game::Controllers
{
// Counts the player's immunity down.
class PlayerDeathController : public Core::Controllers::ProcessController
{
public:
    void Enable() override
    {
        _healthModel->OnDeath.Add(this, &PlayerDeathController::OnDeath);
        _deathModel->OnBeginImunitet.Add(this, &PlayerDeathController::UpdateProcess);
        _deathModel->OnEndImunitet.Add(this, &PlayerDeathController::UpdateProcess);
        UpdateProcess();
    }
    void Disable() override
    {
        _healthModel.Remove(&PlayerHealthModel::OnDeath, this, &PlayerDeathController::OnDeath);
        _deathModel.Remove(&PlayerDeathModel::OnBeginImunitet, this, &PlayerDeathController::UpdateProcess);
        _deathModel.Remove(&PlayerDeathModel::OnEndImunitet, this, &PlayerDeathController::UpdateProcess);
        SetProcessing(false);
    }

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
