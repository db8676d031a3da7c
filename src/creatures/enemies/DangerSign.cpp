#include "control/player/PlayerEventHandler.h"
#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "creatures/behaviours/Voice.h"
#include "engine/math/Math.h"
#include "world/markers/TokenTarget.h"

namespace Game
{
// Warns of a beast before it notices the player: it growls, and a marker shows where it is, also behind him.
class DangerSign : public Component, private AI::Voice
{
public:
    void OnEnable() override { _health = GetGameObject().GetComponentInParent<IHealth>(); }
    void Update() override
    {
        constexpr float farther = 6; // metres, so that it doesn't flicker at the edge
        const auto player = Core::Model<Sundrift::PlayerEventHandler>();
        const auto marker = GetComponent<TokenTarget>();
        const bool isShown = marker->IsEnabled();
        const float range = _range + (isShown ? farther : 0);
        const bool isNear = player && !_health->IsDead() &&
                            Math::Distance(player->GetTransform().Position(), GetTransform().Position()) < range;
        if (isNear == isShown)
            return;
        marker->SetEnabled(isNear);
        if (isNear)
            Speak();
    }
    void Describe(Fields& fields) override
    {
        fields("_range", _range);
        Voice::Describe(fields);
    }

private:
    float _range = 22; // metres; well beyond what it sees
    Ref<IHealth> _health;
};
REGISTER_TYPE(DangerSign)
} // namespace Game
