#pragma once

#include "engine/scene/Component.h"

namespace Game::Models
{
class FishingModel;
}

namespace Game
{
// The base of the components that show fishing on the rod. It listens to the model while it is enabled.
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
