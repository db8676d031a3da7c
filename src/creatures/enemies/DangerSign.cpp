#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "creatures/behaviours/Voice.h"
#include "creatures/enemies/Dangers.h"
#include "creatures/health/EnemyHealthModel.h"
#include "creatures/states/Targets.h"
#include "engine/math/Math.h"
#include "world/markers/TokenTarget.h"

namespace Game
{
// Warns of a beast before it notices the player: it growls, and a calm marker shows where it is, also behind him. The
// marker turns red only while the beast is after him.
class DangerSign : public Component, private AI::Voice
{
public:
    void OnEnable() override { _health = GetGameObject().GetComponentInParent<Models::EnemyHealthModel>(); }
    void Update() override
    {
        constexpr float farther = 6; // metres, so that it doesn't flicker at the edge
        const auto player = Core::Model<Sundrift::PlayerEventHandler>();
        const auto marker = GetComponent<TokenTarget>();
        const bool isShown = marker->IsEnabled();
        const float range = _range + (isShown ? farther : 0);
        const bool isNear = player && !_health->IsDead() &&
                            Math::Distance(player->GetTransform().Position(), GetTransform().Position()) < range;
        const Ref<Target> target = Core::Model<Models::TargetsModel>()->PlayerAsTarget();
        marker->SetLooks(target && IsHunting(*_health, *target) ? _attackConfigId : _calmConfigId);
        if (isNear == isShown)
            return;
        marker->SetEnabled(isNear);
        if (isNear)
            Speak();
    }
    void Describe(Fields& fields) override
    {
        fields("_range", _range);
        fields("_calmConfigId", _calmConfigId);
        fields("_attackConfigId", _attackConfigId);
        Voice::Describe(fields);
    }

private:
    float _range = 22;                           // metres; well beyond what it sees
    int _calmConfigId = 23, _attackConfigId = 9; // of TokensModel
    Ref<Models::EnemyHealthModel> _health;
};
REGISTER_TYPE(DangerSign)
} // namespace Game
