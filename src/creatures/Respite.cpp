#include "control/combat/ranged/AimMovementController.h"
#include "control/input/PlayerInput.h"
#include "control/input/PressDispatcher.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "creatures/Target.h"
#include "engine/time/Time.h"
#include "ui/cinematic/CinematicModel.h"

namespace Game
{
// Gives a player who couldn't act time to look up: no creature notices him. After a saved game is loaded, this lasts
// until he has stood there for a while or walked for a moment, and after a cinematic for two seconds. It ends at once
// when he strikes or shoots.
class Respite : public Component
{
public:
    void Start() override
    {
        _cinematic = Core::Model<Models::CinematicModel>();
        Listen(_cinematic->OnCinematicActiveStateChanged, &Respite::OnCinematic);
        Listen(Core::Model<Models::PressDispatcher>()->OnBlow, &Respite::End);
        Listen(GetComponent<AimMovementController>()->OnProjectileFired, &Respite::End);
        if (GetComponent<Sundrift::PlayerEventHandler>()->HasSavedPlace()) // not in a new game
            Begin(10, 4);
    }
    void Update() override
    {
        if (_timeLeft <= 0 || _cinematic->CinematicStarted())
            return;
        _timeLeft -= Time::DeltaTime();
        if (PlayerInput::Instance()->MoveInput() != Vector2())
            _timeLeft = std::min(_timeLeft, _timeFromFirstStep);
        if (_timeLeft <= 0)
            End();
    }

private:
    void Begin(float seconds, float secondsFromFirstStep)
    {
        _timeLeft = seconds;
        _timeFromFirstStep = secondsFromFirstStep;
        GetComponent<Target>()->SetEnabled(false);
    }
    void End()
    {
        if (_cinematic->CinematicStarted())
            return;
        _timeLeft = 0;
        GetComponent<Target>()->SetEnabled(true);
    }
    void OnCinematic() // at its start and at its end
    {
        constexpr float seconds = 2;
        Begin(seconds, seconds);
    }

    Ref<Models::CinematicModel> _cinematic;
    float _timeLeft = 0, _timeFromFirstStep = 0;
};
REGISTER_TYPE(Respite)
} // namespace Game
