#include "vitals/consumption/ConditionViews.h"

#include "engine/ui/Image.h"
#include "ui/views/ViewControllerBase.h"

namespace Game::Views
{
REGISTER_TYPE(BleedingView)
REGISTER_TYPE(PoisoningView)
REGISTER_TYPE(BloodEffectView)

void BloodEffectView::SetAlpha(float alpha)
{
    _image->FadeAlpha(alpha, 0.1f);
}

namespace
{
// Others decide when these views are there, and what they show.
template <class V>
class PassiveViewController : public ViewControllerBase<V>
{
    void Show() override {}
    void Hide() override {}
};
using BleedingViewController = PassiveViewController<BleedingView>;
using PoisoningViewController = PassiveViewController<PoisoningView>;
using BloodEffectViewController = PassiveViewController<BloodEffectView>;
REGISTER_TYPE(BleedingViewController)
REGISTER_TYPE(PoisoningViewController)
REGISTER_TYPE(BloodEffectViewController)
} // namespace
} // namespace Game::Views
