/*
 * Turns a target towards the player at each game update.
 */
#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "core/update/UpdateModels.h"
#include "engine/scene/GameObject.h"

namespace Game::Misc
{
// Keeps something turned towards the player, but upright.
class LookAtPlayer : public Component
{
public:
    void OnEnable() override { Listen(Core::Model<Models::GameUpdateModel>()->OnUpdate, &LookAtPlayer::Look); }
    void Describe(Fields& fields) override { fields("_target", _target); }

private:
    void Look()
    {
        _targetLookPosition = Core::Model<Sundrift::PlayerEventHandler>()->GetTransform().Position();
        // The target's own height replaces the player's, so the gaze stays level: a player at (3,
        // 8, 4) and a target at height 2 give (3, 2, 4).
        _targetLookPosition.y = _target->Position().y;
        _target->LookAt(_targetLookPosition);
    }

    Ref<Transform> _target;
    Vector3 _targetLookPosition;
};
REGISTER_TYPE(LookAtPlayer)
} // namespace Game::Misc
