#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"

namespace Game
{
// Shows the player's figure at its own place: aboard a ship that sails in a film, while he himself stays ashore.
class PlayerAboard : public Component
{
public:
    void OnEnable() override
    {
        _figure = Core::Model<Sundrift::PlayerEventHandler>()->GetTransform().Find("Figure");
        LateUpdate();
    }
    void LateUpdate() override
    {
        _figure->SetPositionAndRotation(GetTransform().Position(), GetTransform().Rotation());
    }
    void OnDisable() override
    {
        if (!_figure)
            return;
        _figure->SetLocalPosition({});
        _figure->SetLocalRotation({});
    }

private:
    Ref<Transform> _figure;
};
REGISTER_TYPE(PlayerAboard, Order::CharacterAiming) // before components that follow the hands
} // namespace Game
