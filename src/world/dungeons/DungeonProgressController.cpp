#include "core/controllers/IController.h"
#include "engine/object/Injected.h"
#include "world/progress/DungeonProgressModel.h"
#include "world/time/GameTimeModel.h"

namespace Game::Controllers
{
using Models::DungeonProgressModel;

// Locks a dungeon for a while after each completed run. The wait goes on while the game is closed.
class DungeonProgressController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        for (const auto& dungeon : _dungeonsProgressModel->DungeonProgressModels())
        {
            Listen(dungeon->OnPassedLocation, &DungeonProgressController::OnPassedLocation);
            Listen(dungeon->CalcRemainingTime, &DungeonProgressController::CalcRemainingTime);
        }
    }
    void Start() override
    {
        for (const auto& dungeon : _dungeonsProgressModel->DungeonProgressModels())
            if (dungeon->InProgress())
                dungeon->SetProgressStatus(ProgressStatus::InProgress);
            else if (CalcRemainingTime(dungeon) > 0)
            {
                dungeon->SetProgressStatus(ProgressStatus::WaitForResetProgress);
                dungeon->StartRoutine(WaitForReset(dungeon));
            }
            else
                dungeon->ResetProgress();
    }

private:
    void OnPassedLocation(Ref<DungeonProgressModel> dungeon)
    {
        dungeon->SetNextProgressResetTime(_gameTimeModel->EndOfWait(dungeon->ProgressResetTime()));
        dungeon->StartRoutine(WaitForReset(dungeon));
    }

    float CalcRemainingTime(Ref<DungeonProgressModel> dungeon)
    {
        const std::int64_t end =
            _gameTimeModel->LimitWait(dungeon->NextProgressResetTime(), dungeon->ProgressResetTime());
        if (end != dungeon->NextProgressResetTime())
            dungeon->SetNextProgressResetTime(end);
        return Models::GameTimeModel::GetSecondsTotal(end - _gameTimeModel->RealTimeNowTick());
    }

    // The clock may be set back during the wait, so it is read again afterwards. While the device sleeps, the wait
    // stands still, and the dungeon opens later.
    Routine WaitForReset(Ref<DungeonProgressModel> dungeon)
    {
        for (float rest = CalcRemainingTime(dungeon); rest > 0; rest = CalcRemainingTime(dungeon))
            co_await RealSeconds(rest);
        if (dungeon->ProgressStatus() == ProgressStatus::WaitForResetProgress) // it may have been reset meanwhile
            dungeon->ResetProgress();
    }

    Injected<Models::GameTimeModel> _gameTimeModel;
    Injected<Models::DungeonsProgressModel> _dungeonsProgressModel;
};
REGISTER_TYPE(DungeonProgressController)
} // namespace Game::Controllers
