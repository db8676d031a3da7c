/*
 * Holds the stored flag and limits of a one-time frame rate check, and the controller that runs
 * it. Enable waits for the TutorialDark view to be hidden, then Begin starts the coroutine Check,
 * which takes samples, may lower the quality and finally records that the check is done. The flag
 * keeps later sessions from measuring again.
 */
#include "core/controllers/IController.h"
#include "core/ids/ViewConfigID.h"
#include "core/Order.h"
#include "core/update/CoroutineModel.h"
#include "engine/object/Injected.h"
#include "engine/time/Time.h"
#include "game/quality/PerformanceStartCheckModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/quality/QualityModel.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Models
{
REGISTER_TYPE(PerformanceStartCheckModel, Order::Model)
REGISTER_TYPE_AS("PerformanceStartCheckModel.Data", PerformanceStartCheckModel::Data)

void PerformanceStartCheckModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("performanceChecked", performanceChecked);
}

void PerformanceStartCheckModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("lowFPS", lowFPS);
    fields("startDelay", startDelay);
}

void PerformanceStartCheckModel::SetPerformanceChecked(bool isChecked)
{
    // The change is handed to WriteData as a function, so that it goes through the record's own
    // way of writing.
    _data->WriteData([&] { _data->performanceChecked = isChecked; });
}
} // namespace Game::Models

namespace Game::Controllers
{
// Measures the frame rate once, when a new player first sees the island, and lowers the graphics if it is too slow.
class PerformanceStartCheckController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        // A player who has finished the tutorial isn't measured, even if the flag was never set.
        if (!_tutorialModel->IsComplete() && !_model->PerformanceChecked())
            _viewsSystem->OnEndHide.AddListener(
                ViewConfigID::TutorialDark, this, &PerformanceStartCheckController::Begin);
    }
    void Disable() override
    {
        StopWatching();
        // The id is still -1 if Begin hasn't run.
        _coroutineModel->BreakeCoroutine(_coroutineId);
    }

private:
    void StopWatching()
    {
        _viewsSystem->OnEndHide.RemoveListener(
            ViewConfigID::TutorialDark, this, &PerformanceStartCheckController::Begin);
    }
    void Begin()
    {
        StopWatching(); // the dark screen may appear again later
        _coroutineId = _coroutineModel->InitCoroutine(Check());
    }
    Routine Check()
    {
        // Lets the frame rate settle after the view has gone.
        co_await Seconds(_model->startDelay);
        int balance = 0;
        // Eight votes, 0.2 s apart, so that a single hitch doesn't decide. Five fast and three
        // slow samples give -2 and keep the quality. Four of each give 0, which counts as slow.
        for (int sample = 0; sample < 8; ++sample)
        {
            balance += IsSlow() ? 1 : -1;
            co_await Seconds(0.2f);
        }
        if (balance >= 0)
            _qualityModel->DecreaseQuality();
        // Set last, whatever the result. A check broken off by Disable leaves the flag unset and
        // can be made again.
        _model->SetPerformanceChecked(true);
    }
    bool IsSlow() const
    {
        const float seconds = Time::SmoothDeltaTime();
        // The rate is cut to a whole number: 0.048 s gives 20.8, thus 20, which is slow at the
        // default limit of 20, while 0.04 s gives 25 and is not. A time of zero counts as slow and
        // is never divided by.
        return seconds <= 0 || static_cast<int>(1 / seconds) <= _model->lowFPS;
    }

    Injected<Models::PerformanceStartCheckModel> _model;
    Injected<Models::CoroutineModel> _coroutineModel;
    Injected<Models::QualityModel> _qualityModel;
    Injected<Models::TutorialModel> _tutorialModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    int _coroutineId = -1;
};
REGISTER_TYPE(PerformanceStartCheckController)
} // namespace Game::Controllers
