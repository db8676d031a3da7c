/*
 * Adds the time of each game update to the statistics and starts them afresh when the player
 * revives. Both handlers write to the same StatisticsModel, which owns the data.
 */
#include "core/controllers/IController.h"
#include "core/update/UpdateModels.h"
#include "engine/time/Time.h"
#include "services/statistics/StatisticsModel.h"
#include "vitals/death/PlayerDeathModel.h"
#include "world/time/GameTimeModel.h"

namespace Game::Controllers
{
using Models::GameUpdateModel;
using Models::PlayerDeathModel;

// Counts the time of play, and resets the statistics at each new life.
class StatisticsController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_playerDeathModel->OnRevival, &StatisticsController::OnRevival);
        Listen(_gameUpdateModel->OnUpdate, &StatisticsController::OnUpdate);
    }

private:
    void OnUpdate()
    {
        // A step of zero would leave the sum as it is, yet AddSesionTime would still report the
        // data as changed.
        if (Time::DeltaTime() > 0)
            _statisticsModel->AddSesionTime(Time::DeltaTime());
    }
    void OnRevival()
    {
        // ResetSessionData doesn't touch the start of the life, so it has to be set separately,
        // from the same clock that readers compare it with.
        _statisticsModel->SetStartAliveTimeTicks(_gameTimeModel->GameDurationTicks());
        _statisticsModel->ResetSessionData();
    }

    Injected<Models::StatisticsModel> _statisticsModel;
    Injected<PlayerDeathModel> _playerDeathModel;
    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<Models::GameTimeModel> _gameTimeModel;
};
REGISTER_TYPE(StatisticsController)
} // namespace Game::Controllers
