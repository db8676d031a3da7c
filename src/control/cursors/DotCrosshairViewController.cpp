/*
 * Redraws the dot each time the player's look data changes, choosing between the two colours that
 * the view itself holds.
 */
#include "control/combat/IDamageable.h"
#include "control/cursors/CursorViews.h"
#include "control/look/RaycastData.h"
#include "control/player/PlayerEventHandler.h"
#include "ui/views/ViewControllerBase.h"

namespace Game::Views
{
// Colours the dot while the player aims at somebody or something that can be hit.
class DotCrosshairViewController : public ViewControllerBase<DotCrosshairView>
{
private:
    void Show() override
    {
        Listen(_playerEventHandler->RaycastData.OnChange, &DotCrosshairViewController::UpdateColor);
        // Colours the dot for what is already looked at, without waiting for a change.
        UpdateColor();
    }
    void UpdateColor()
    {
        const Ref<Sundrift::RaycastData> look = _playerEventHandler->RaycastData.Value();
        const Ref<GameObject> target = look ? look->HitObject() : nullptr;
        // The component has to sit on the very object that was hit; parents aren't searched. No
        // look or no object gives the passive colour.
        const bool canBeHit = target && target->GetComponent<IDamageable>();
        View()->SetColorCrosshair(canBeHit ? View()->ActiveColor() : View()->PassiveColor());
    }

    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
};
REGISTER_TYPE(DotCrosshairViewController)
} // namespace Game::Views
