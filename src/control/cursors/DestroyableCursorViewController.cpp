/*
 * Takes the object under the player's look when the view is shown, and redraws the bar whenever
 * that object's health changes. The choice is made once, so looking elsewhere doesn't switch the
 * bar until the next Show.
 */
#include "control/cursors/CursorViews.h"
#include "control/look/RaycastData.h"
#include "control/player/PlayerEventHandler.h"
#include "ui/views/ViewControllerBase.h"
#include "world/drops/DropsOnDeath.h"

namespace Game::Views
{
// Follows the health of what the player is about to smash.
class DestroyableCursorViewController : public ViewControllerBase<DestroyableCursorView>
{
private:
    void Show() override
    {
        const Ref<Sundrift::RaycastData> look = _playerEventHandler->RaycastData.Value();
        const Ref<GameObject> target = look ? look->HitObject() : nullptr;
        const auto destroyable = target ? target->GetComponent<Sundrift::DestroyableObject>() : nullptr;
        _health = destroyable ? destroyable->Health() : nullptr;
        // Without a health there is nothing to listen to, and the bar keeps its last fill.
        if (!_health)
            return;
        Listen(_health->OnChangeHealth, &DestroyableCursorViewController::UpdateHealth);
        // The event reports later changes, so the first value is drawn here.
        UpdateHealth();
    }
    void UpdateHealth() { View()->SetFillAmount(_health->Health() / _health->HealthMax()); }

    Ref<IHealth> _health;
    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
};
REGISTER_TYPE(DestroyableCursorViewController)
} // namespace Game::Views
