#pragma once

#include "engine/time/Time.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/messages/NotificationContainerViewModel.h"
#include "ui/views/ViewControllerBase.h"

namespace Game::Views
{
// The base for a notification that ends by itself after the `LifeTime` of its data, in seconds of game time. This time
// stands still while a cinematic covers it.
template <class V, class D>
class TimedNoticeController : public ViewControllerBase<V, D>
{
protected:
    void Show() override { this->StartRoutine(EndLater()); }
    void Hide() override { this->StopAllRoutines(); } // the timer must not end the next notification

private:
    Routine EndLater()
    {
        for (float left = this->Data()->LifeTime; left > 0;)
        {
            co_await NextFrame();
            if (!_cinematicModel->CinematicStarted())
                left -= Time::DeltaTime();
        }
        _notifications->End(this->Data());
    }

    Injected<Models::NotificationContainerViewModel> _notifications;
    Injected<Models::CinematicModel> _cinematicModel;
};
} // namespace Game::Views
