/*
 * Decides whether the player may leave by way of a hook: the model asks, and the controller
 * answers from the state of the shelter attack. The answer is worked out anew at each question, so
 * nothing has to be reset when an attack ends.
 */
#include "control/scenes/EnvironmentTransitionsModel.h"

#include "base/shelter/ShelterAttackModeModel.h"
#include "core/controllers/IController.h"
#include "core/Order.h"
#include "engine/object/Injected.h"

namespace Game
{
namespace Models
{
REGISTER_TYPE(EnvironmentTransitionsModel, Order::Model)
}

namespace Controllers
{
// The player can't leave while their shelter is attacked.
class EnvironmentTransitionsController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        // Without an answer from the hook the model says yes, so the ban holds only once this is
        // connected.
        Listen(
            _environmentTransitionsModel->OnGetCanGoToOtherLocation,
            &EnvironmentTransitionsController::GetCanGoToOtherLocation);
    }

private:
    bool GetCanGoToOtherLocation() { return !_shelterAttackModeModel->AttackModeActive(); }

    Injected<Models::EnvironmentTransitionsModel> _environmentTransitionsModel;
    Injected<Models::ShelterAttackModeModel> _shelterAttackModeModel;
};
REGISTER_TYPE(EnvironmentTransitionsController)
} // namespace Controllers
} // namespace Game
