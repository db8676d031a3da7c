#include "control/combat/IDamageable.h"
#include "control/combat/SparedWall.h"
#include "control/cursors/CursorViews.h"
#include "control/input/PressDispatcher.h"
#include "control/look/RaycastData.h"
#include "control/player/PlayerEventHandler.h"
#include "creatures/Target.h"
#include "ui/views/ViewControllerBase.h"

namespace Game::Views
{
// Colours the dot while a press would hit somebody or something.
class DotCrosshairViewController : public ViewControllerBase<DotCrosshairView>
{
private:
    void Show() override
    {
        Listen(_playerEventHandler->RaycastData.OnChange, &DotCrosshairViewController::UpdateColor);
        UpdateColor();
    }
    void UpdateColor()
    {
        const Ref<Sundrift::RaycastData> look = _playerEventHandler->RaycastData.Value();
        const Ref<GameObject> target = look ? look->HitObject() : nullptr;
        // A red dot on his own wall would only make him look for an enemy there.
        const bool isOwnWall = target && Game::IsBuilt(*target) && !IsBattered(*target);
        const bool canBeHit =
            target && target->GetComponent<IDamageable>() && !isOwnWall && _pressDispatcher->IsArmed();
        View()->SetColorCrosshair(canBeHit ? View()->ActiveColor() : View()->PassiveColor());
    }

    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
    Injected<Models::PressDispatcher> _pressDispatcher;
};
REGISTER_TYPE(DotCrosshairViewController)
} // namespace Game::Views
