/*
 * Hands one fishing model to the float, the line and the rod animations, so that all three react
 * to the same events. The three references are fields filled through Describe, and SetFishingModel
 * needs them set before it is called.
 */
#include "activities/fishing/FishingMinigameItems.h"

#include "activities/fishing/FishingFloat.h"
#include "activities/fishing/FishingLine.h"
#include "activities/fishing/FishingModel.h"
#include "activities/fishing/FishingRodAnimations.h"

namespace Game
{
REGISTER_TYPE(FishingMinigameItems)

void FishingMinigameItems::SetFishingModel(const Ref<Models::FishingModel>& model)
{
    fishingFloat->SetFishingModel(model);
    fishingLine->SetFishingModel(model);
    fishingRodAnimations->SetFishingModel(model);
}

void FishingMinigameItems::Describe(Fields& fields)
{
    fields("fishingFloat", fishingFloat);
    fields("fishingLine", fishingLine);
    fields("fishingRodAnimations", fishingRodAnimations);
}
} // namespace Game
