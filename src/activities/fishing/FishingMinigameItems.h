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

// The base of what shows the fishing on the rod. It hears the model while it is there to be seen.
class FishingShow : public Component
{
public:
    void SetFishingModel(const Ref<Models::FishingModel>& model);
    void OnEnable() override;

protected:
    virtual void Subscribe() = 0;
    const Ref<Models::FishingModel>& Model() const { return _model; }

private:
    Ref<Models::FishingModel> _model;
};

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
