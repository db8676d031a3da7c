/*
 * Checks each frame whether the next portion of health is due and gives it as one lump, not spread
 * over the frames. The amount comes from PlayerHealthRegenerationModel, where 0 means that there
 * is nothing to give.
 */
#include "core/controllers/ProcessController.h"
#include "core/Order.h"
#include "engine/time/Time.h"
#include "vitals/health/PlayerHealthModel.h"
#include "vitals/health/PlayerHealthRegenerationModel.h"

using namespace Game::Models;

namespace Game::Models
{
REGISTER_TYPE(PlayerHealthRegenerationModel, Order::Model)
}

namespace Game::Controllers
{
// Heals the player by the amount that their equipment regenerates.
class PlayerHealthRegenerationController : public Core::Controllers::ProcessController
{
public:
    void Enable() override { SetProcessing(true); }
    void Disable() override { SetProcessing(false); }

private:
    void Process() override
    {
        if (_healthModel->IsDead() || _regenerationModel->RegenValue() == 0 ||
            Time::Now() - _lastRegenTime < _regenerationModel->RegenInterval())
            return;
        // Moves on only when health is given. With an interval of 20 and the last portion at 100
        // s, equipment put on at 150 s heals on the next check, and then not before 20 more
        // seconds have passed.
        _lastRegenTime = Time::Now();
        _healthModel->AdjustHealth(_regenerationModel->RegenValue());
    }

    double _lastRegenTime = 0;
    Injected<PlayerHealthModel> _healthModel;
    Injected<PlayerHealthRegenerationModel> _regenerationModel;
};
REGISTER_TYPE(PlayerHealthRegenerationController)
} // namespace Game::Controllers
