/*
 * Puts the data of two kinds of timed notification into their views. When shown, each controller
 * copies the content of its data to its view and then calls the Show of the base, which starts the
 * routine that counts LifeTime down and ends the notification. The views hold no state of their
 * own beyond the references to their widgets.
 */
#include "ui/messages/TimedNotices.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/messages/TimedNoticeController.h"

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

class ObjectiveInfoViewController : public TimedNoticeController<ObjectiveInfoView, ObjectiveInfoViewControllerData>
{
protected:
    void Show() override
    {
        View()->SetObjecvtiveIcon(Data()->Icon);
        View()->SetDescriptionText(Data()->Description);
        // This starts the timer; an override that left it out would show a notice that never ends
        // by itself.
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
