/*
 * Tracks the time of day in two ways: a stored day flag, true from 8 to 20 o'clock, and a night
 * from 20 to 5 that is worked out from the clock when asked for. The controller's coroutine writes
 * the flag, the model raises an event if it changed, and the controller hands the new state to
 * creatures as a global behaviour variable. The controller also pauses and resumes the clock as
 * the player moves between scenes. Night objects read the clock themselves.
 */
#include "world/environment/EnvironmentTime.h"

#include "control/scenes/PlayerScenesModel.h"
#include "core/controllers/IController.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "core/update/CoroutineModel.h"
#include "engine/behaviour_tree/BehaviourVariables.h"
#include "engine/object/Injected.h"
#include "engine/scene/GameObject.h"
#include "vitals/status/PlayerStatusModels.h"
#include "world/time/GameTimeModel.h"

namespace Game
{
namespace
{
// Between dawn and morning it is neither: at 6 o'clock IsNight is false, and the day flag is false
// as well.
constexpr int dawn = 5, morning = 8, dusk = 20; // hours
}

namespace Models
{
REGISTER_TYPE(EnvironmentTimeModel, Order::Model)

bool EnvironmentTimeModel::IsNight() const
{
    const std::uint64_t hour = Core::Model<GameTimeModel>()->EnviroHours();
    // Night spans midnight, hence the "or": 23 passes the first test, 3 the second.
    return hour >= dusk || hour < dawn;
}

void EnvironmentTimeModel::SetDay(bool isDay)
{
    // The flag is stored before the event is raised, so listeners that call IsDayTime get the new
    // value. Setting the same value again raises nothing.
    if (std::exchange(isDayTime, isDay) != isDay)
        OnDayTimeChanged();
}

bool EnvironmentTimeModel::PassesIn(EnvironmentSceneID scene) const
{
    return std::ranges::find(_scenesWithTime, scene) != _scenesWithTime.end();
}

void EnvironmentTimeModel::Describe(Fields& fields)
{
    fields("isDayTime", isDayTime);
    fields("_scenesWithTime", _scenesWithTime);
}
} // namespace Models

// Switches the children of its object on at night: lamps, fireflies. People light one house after another, so each
// place has a delay of its own; a lamp's light and its glass, which have the same parent, go on together.
class NightObjects : public Component
{
public:
    void Start() override
    {
        if (const Ref<Transform> parent = GetTransform().Parent())
        {
            constexpr float longest = 0.2f; // hours
            const Vector3 place = parent->Position();
            // The fraction is at least 0 and below 1, for negative places too. A parent at x 10, z
            // 20 gives 3.7 + 14.6 = 18.3, so 0.3 of the longest delay: 0.06 hours.
            _delay = longest * glm::fract(place.x * 0.37f + place.z * 0.73f);
        }
        // Called without a comparison, so that the children match the hour even where _isNight
        // already has the right value.
        Show(IsNight());
    }
    void Update() override
    {
        if (const bool isNight = IsNight(); _isNight != isNight)
            Show(isNight);
    }

private:
    bool IsNight() const
    {
        // The delay shifts both ends of the night: with 0.06 the lamps go on at 20.06 and off at
        // 5.06. Just after midnight the result is below zero, which still counts as night.
        const float hour = Core::Model<Models::GameTimeModel>()->EnviroTimeOfDay() - _delay;
        return hour >= dusk || hour < dawn;
    }
    void Show(bool isNight)
    {
        _isNight = isNight;
        // Only the children are switched; this object stays active, so its Update can switch them
        // on again.
        for (int i = 0; i < GetTransform().ChildCount(); ++i)
            GetTransform().Child(i)->GetGameObject().SetActive(_isNight);
    }

    bool _isNight = false;
    float _delay = 0; // in hours
};
REGISTER_TYPE(NightObjects)

namespace Controllers
{
// Runs the time of day where the player is, and tells creatures whether it is day or night.
class EnvironmentTimeController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_playerScenesModel->OnPreEnvironmentChange, &EnvironmentTimeController::Leave);
        Listen(_playerScenesModel->OnEnvironmentChange, &EnvironmentTimeController::Arrive);
        Listen(_playerScenesModel->OnPreEnvironmentLoaded, &EnvironmentTimeController::Arrive); // may be another place
        Listen(_environmentTimeModel->OnDayTimeChanged, &EnvironmentTimeController::TellCreatures);
        _coroutineId = _coroutineModel->InitCoroutine(CheckDay());
    }
    void Start() override
    {
        if (!PassesHere())
            StopClock();
    }
    void Disable() override { _coroutineModel->BreakeCoroutine(_coroutineId); }

private:
    static constexpr const char* DayTimeVariableName = "DayTime";

    bool PassesHere() const { return _environmentTimeModel->PassesIn(_playerScenesModel->ActiveEnvironmentSceneID()); }
    void StopClock()
    {
        _playerStatusViewModel->DisableEnviroTime();
        _gameTimeModel->PauseEnviroTime();
    }
    void Leave()
    {
        // Where time doesn't pass, the clock is already stopped.
        if (PassesHere())
            StopClock();
    }
    void Arrive()
    {
        if (!PassesHere())
            return;
        _playerStatusViewModel->EnableEnviroTime();
        _gameTimeModel->UnpauseEnviroTime();
    }
    Routine CheckDay()
    {
        for (;;)
        {
            const std::uint64_t hour = _gameTimeModel->EnviroHours();
            // Whole hours are compared: 7 gives false, 8 and 19 give true, 20 gives false. The
            // loop ends only when Disable breaks the coroutine by its id.
            _environmentTimeModel->SetDay(hour >= morning && hour < dusk);
            co_await Seconds(2);
        }
    }
    void TellCreatures() { BehaviourVariables::Global().Set(DayTimeVariableName, _environmentTimeModel->IsDayTime()); }

    Injected<Models::EnvironmentTimeModel> _environmentTimeModel;
    Injected<Models::PlayerScenesModel> _playerScenesModel;
    Injected<Models::GameTimeModel> _gameTimeModel;
    Injected<Models::PlayerStatusViewModel> _playerStatusViewModel;
    Injected<Models::CoroutineModel> _coroutineModel;
    int _coroutineId = -1;
};
REGISTER_TYPE(EnvironmentTimeController)
} // namespace Controllers
} // namespace Game
