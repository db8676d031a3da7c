#include "control/combat/ranged/AimMovementController.h"
#include "control/input/PressDispatcher.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "creatures/Target.h"
#include "engine/time/Time.h"

namespace Game
{
// Gives a player who comes back to a saved game time to look up. No creature notices them until they have stood there
// for a while, walked for a moment, or struck.
class Respite : public Component
{
public:
    void Start() override
    {
        _player = GetComponent<Sundrift::PlayerEventHandler>();
        if (!Sundrift::PlayerEventHandler::CheckPositionCorrectness(_player->Position()))
            return SetEnabled(false); // a new game
        Listen(Core::Model<Models::PressDispatcher>()->OnBlow, &Respite::End);
        Listen(GetComponent<AimMovementController>()->OnProjectileFired, &Respite::End);
        GetComponent<Target>()->SetEnabled(false);
    }
    void Update() override
    {
        _timeLeft -= Time::DeltaTime();
        if (_player->MovementInput.Value() != Vector2())
            _timeLeft = std::min(_timeLeft, _timeWhenWalking);
        if (_timeLeft <= 0)
            End();
    }
    void Describe(Fields& fields) override
    {
        fields("timeWhenStanding", _timeLeft);
        fields("timeWhenWalking", _timeWhenWalking);
    }

private:
    void End()
    {
        GetComponent<Target>()->SetEnabled(true);
        SetEnabled(false);
    }

    Ref<Sundrift::PlayerEventHandler> _player;
    float _timeLeft = 10;
    float _timeWhenWalking = 4; // seconds, from the first step on
};
REGISTER_TYPE(Respite)
} // namespace Game
