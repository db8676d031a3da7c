#include "ui/messages/TimedNotices.h"

#include "engine/time/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/messages/NotificationContainerViewModel.h"
#include "ui/views/ViewControllerBase.h"

namespace Game::Views
{
REGISTER_TYPE(ObjectiveInfoView)
REGISTER_TYPE(AttackSessionCompleteView)

void ObjectiveInfoView::SetObjecvtiveIcon(const std::string& icon)
{
    _objectiveIcon->SetSprite(icon);
}
void ObjectiveInfoView::SetDescriptionText(std::string_view text)
{
    _descriptionText->SetText(text);
}
void ObjectiveInfoView::Describe(Fields& fields)
{
    NotificationView::Describe(fields);
    fields("_objectiveIcon", _objectiveIcon);
    fields("_descriptionText", _descriptionText);
}

void AttackSessionCompleteView::SetDescriptionText(std::string_view text)
{
    _descriptionText->SetText(text);
}
void AttackSessionCompleteView::Describe(Fields& fields)
{
    NotificationView::Describe(fields);
    fields("_descriptionText", _descriptionText);
}

namespace
{
template <class V, class D>
class TimedNoticeController : public ViewControllerBase<V, D>
{
protected:
    void Show() override { this->StartRoutine(EndLater()); }
    void Hide() override { this->StopAllRoutines(); } // the timer must not end the next notification

private:
    // Its time stands still while a cinematic covers it.
    Routine EndLater()
    {
        for (float left = this->Data()->LifeTime; left > 0;)
        {
            co_await NextFrame();
            if (!_cinematicModel->CinematicStarted())
                left -= Time::DeltaTime();
        }
        _notifications->EndCurrent();
    }

    Injected<Models::NotificationContainerViewModel> _notifications;
    Injected<Models::CinematicModel> _cinematicModel;
};
} // namespace

class ObjectiveInfoViewController : public TimedNoticeController<ObjectiveInfoView, ObjectiveInfoViewControllerData>
{
protected:
    void Show() override
    {
        View()->SetObjecvtiveIcon(Data()->Icon);
        View()->SetDescriptionText(Data()->Description);
        TimedNoticeController::Show();
    }
};
REGISTER_TYPE(ObjectiveInfoViewController)

class AttackSessionCompletedController
    : public TimedNoticeController<AttackSessionCompleteView, AttackSessionCompletedControllerData>
{
protected:
    void Show() override
    {
        View()->SetDescriptionText(Data()->DescriptionID);
        TimedNoticeController::Show();
    }
};
REGISTER_TYPE(AttackSessionCompletedController)
} // namespace Game::Views
