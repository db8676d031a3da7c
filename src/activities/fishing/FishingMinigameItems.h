#pragma once

#include "engine/scene/Component.h"

namespace Game::Models
{
class FishingModel;
}

namespace Game
{
class FishingFloat;
class FishingLine;
class FishingRodAnimations;

// On a fishing rod in the hand: gives the model to all that shows it.
class FishingMinigameItems : public Component
{
public:
    void SetFishingModel(const Ref<Models::FishingModel>& model);
    void Describe(Fields& fields) override;

private:
    Ref<FishingFloat> fishingFloat;
    Ref<FishingLine> fishingLine;
    Ref<FishingRodAnimations> fishingRodAnimations;
};
} // namespace Game
