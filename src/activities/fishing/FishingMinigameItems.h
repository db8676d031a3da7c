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

// Sits on a fishing rod in the hand, and passes the model on to all the parts that show fishing.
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
