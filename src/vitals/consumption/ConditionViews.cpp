/*
 * Registers the views of the player's conditions and gives each of them a view controller with
 * empty Show and Hide. Only the blood effect does something of its own: it fades its image to the
 * alpha it is given.
 */
#include "vitals/consumption/ConditionViews.h"

#include "engine/ui/Image.h"
#include "ui/views/ViewControllerBase.h"

namespace Game::Views
{
REGISTER_TYPE(ColdStatusView)
REGISTER_TYPE(ThirstStatusView)
REGISTER_TYPE(HungerStatusView)
REGISTER_TYPE(BleedingView)
REGISTER_TYPE(PoisoningView)
REGISTER_TYPE(BloodEffectView)

void BloodEffectView::SetAlpha(float alpha)
{
    _image->FadeAlpha(alpha, 0.1f);
}

namespace
{
// Does nothing: other controllers show these views and set their contents.
template <class V>
class PassiveViewController : public ViewControllerBase<V>
{
    void Show() override {}
    void Hide() override {}
};
using ColdStatusViewController = PassiveViewController<ColdStatusView>;
using ThirstStatusViewController = PassiveViewController<ThirstStatusView>;
using HungerStatusViewController = PassiveViewController<HungerStatusView>;
using BleedingViewController = PassiveViewController<BleedingView>;
using PoisoningViewController = PassiveViewController<PoisoningView>;
using BloodEffectViewController = PassiveViewController<BloodEffectView>;
// Each alias is a separate type made from the template and has to be registered by itself. A new
// condition needs its view registered above, an alias, and a line here.
REGISTER_TYPE(ColdStatusViewController)
REGISTER_TYPE(ThirstStatusViewController)
REGISTER_TYPE(HungerStatusViewController)
REGISTER_TYPE(BleedingViewController)
REGISTER_TYPE(PoisoningViewController)
REGISTER_TYPE(BloodEffectViewController)
} // namespace
} // namespace Game::Views
