/*
 * Ties the strength of the blood view to the player's health. AliveHudController handles showing
 * and revival, and this code adds the alpha and an immediate visibility check on death.
 */
#include "vitals/health/BloodEffect.h"

#include "core/ids/ViewConfigID.h"
#include "core/Order.h"
#include "vitals/consumption/ConditionViews.h"
#include "vitals/health/AliveHudController.h"

namespace Game
{
namespace Models
{
REGISTER_TYPE(BloodEffectModel, Order::Model)
}

namespace Controllers
{
// Shows blood at the edge of the screen: the less health, the more blood.
class BloodEffectController : public AliveHudController<Views::BloodEffectView, ViewConfigID::Blood>
{
public:
    void Enable() override
    {
        Listen(_playerHealthModel->OnChangeHealth, &BloodEffectController::UpdateAlpha);
        Listen(_playerHealthModel->OnDeath, &BloodEffectController::UpdateViewVisible);
        // Comes last because it may show the view at once.
        AliveHudController::Enable();
    }

protected:
    // Health may have changed while there was no view to update.
    void OnShowView() override { UpdateAlpha(); }

private:
    void UpdateAlpha()
    {
        const float enough = _bloodEffectModel->HealthMin();
        // With a minimum of 30, health of 30 or more gives alpha 0, 15 gives 0.5 and 0 gives 1.
        if (View())
            View()->SetAlpha(1 - std::clamp(_playerHealthModel->HealthCurrent(), 0.0f, enough) / enough);
    }

    // Declared again because the base class keeps its own reference private.
    Injected<Models::PlayerHealthModel> _playerHealthModel;
    Injected<Models::BloodEffectModel> _bloodEffectModel;
};
REGISTER_TYPE(BloodEffectController)
} // namespace Controllers
} // namespace Game
