#include "base/attacks/VillageAttackModel.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "engine/math/Math.h"
#include "engine/scene/GameObject.h"

namespace Game
{
// The wings of the village's gate. They are shut while the village is attacked, and never onto the player.
class AttackGate : public Component
{
public:
    void OnEnable() override { Show(); }
    void Update() override
    {
        if (Core::Model<Models::VillageAttackModel>()->AttackModeActive() != _isShut)
            Show();
    }
    void Describe(Fields& fields) override
    {
        fields("_open", _open);
        fields("_shut", _shut);
    }

private:
    void Show()
    {
        constexpr float room = 2; // metres
        const Vector3 player = Core::Model<Sundrift::PlayerEventHandler>()->GetTransform().Position();
        _isShut = Core::Model<Models::VillageAttackModel>()->AttackModeActive() &&
                  Math::Distance(player, GetTransform().Position()) > room;
        _open->SetActive(!_isShut);
        _shut->SetActive(_isShut);
    }

    Ref<GameObject> _open, _shut;
    bool _isShut = false;
};
REGISTER_TYPE(AttackGate)
} // namespace Game
