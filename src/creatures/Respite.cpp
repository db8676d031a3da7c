#include "control/combat/ranged/AimMovementController.h"
#include "control/input/PlayerInput.h"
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
        if (!GetComponent<Sundrift::PlayerEventHandler>()->HasSavedPlace())
            return SetEnabled(false); // a new game
        Listen(Core::Model<Models::PressDispatcher>()->OnBlow, &Respite::End);
        Listen(GetComponent<AimMovementController>()->OnProjectileFired, &Respite::End);
        GetComponent<Target>()->SetEnabled(false);
    }
    void Update() override
    {
        _timeLeft -= Time::DeltaTime();
        if (PlayerInput::Instance()->MoveInput() != Vector2())
            _timeLeft = std::min(_timeLeft, timeFromFirstStep);
        if (_timeLeft <= 0)
            End();
    }

private:
    void End()
    {
        GetComponent<Target>()->SetEnabled(true);
        SetEnabled(false);
    }

    static constexpr float timeFromFirstStep = 4; // seconds
    float _timeLeft = 10;
};
REGISTER_TYPE(Respite)
} // namespace Game
