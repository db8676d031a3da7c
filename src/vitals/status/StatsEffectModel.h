#pragma once

#include "engine/math/Vectors.h"
#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game
{
class SavableItem;
}

namespace Game::Models
{
// Asks for the badges that show what an item does to the player when it is consumed from a window.
class StatsEffectModel : public Component
{
public:
    const Ref<Transform>& ViewContainer() const { return _viewContainer; }
    void SetViewContainer(Ref<Transform> container) { _viewContainer = container; }
    void AddStatsEffect(const std::shared_ptr<SavableItem>& item, const Vector3& position)
    {
        OnShowStatsEffect(item, position);
    }
    void HideStatsEffect() { OnHideStatsEffect(); }

    Event<const std::shared_ptr<SavableItem>&, const Vector3&> OnShowStatsEffect;
    Event<> OnHideStatsEffect;

private:
    Ref<Transform> _viewContainer;
};
} // namespace Game::Models
