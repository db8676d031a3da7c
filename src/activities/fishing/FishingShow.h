#pragma once

#include "engine/scene/Component.h"

namespace Game::Models
{
class FishingModel;
}

namespace Game
{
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
} // namespace Game
