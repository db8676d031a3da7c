/*
 * Moves a component's subscriptions from one model to another. While the component is disabled the
 * model is only stored, and OnEnable subscribes later.
 */
#include "activities/fishing/FishingShow.h"

#include "activities/fishing/FishingModel.h"

namespace Game
{
void FishingShow::SetFishingModel(const Ref<Models::FishingModel>& model)
{
    if (_model == model)
        return;
    StopListening();
    _model = model;
    if (IsActiveAndEnabled() && _model)
        Subscribe();
}

void FishingShow::OnEnable()
{
    if (_model)
        Subscribe();
}
} // namespace Game
