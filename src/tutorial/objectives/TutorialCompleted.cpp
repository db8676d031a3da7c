/*
 * Shows the notice that the tutorial is complete. The controller turns the localization key in its
 * data into text, hands it to the view and leaves the rest of the showing to
 * TimedNoticeController. The view passes each call on to its label, animator or transform and
 * keeps no state of its own.
 */
#include "tutorial/objectives/TutorialCompleted.h"

#include "engine/animation/Animator.h"
#include "engine/object/Injected.h"
#include "engine/ui/Label.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/TimedNoticeController.h"

namespace Game::Views
{
REGISTER_TYPE(TutorialCompleteView)

void TutorialCompleteView::SetDescriptionText(std::string_view text)
{
    _descriptionText->SetText(text);
}
void TutorialCompleteView::PlayShow()
{
    // The trigger names here and below must match those set up in the animator.
    _animator->SetTrigger("Show");
}
void TutorialCompleteView::PlayShowTop()
{
    _animator->SetTrigger("ShowTop");
}
void TutorialCompleteView::PlayHideTop()
{
    _animator->SetTrigger("HideTop");
}
void TutorialCompleteView::SetAsLast()
{
    GetTransform().SetAsLastSibling();
}
void TutorialCompleteView::SetAsFirst()
{
    GetTransform().SetAsFirstSibling();
}

void TutorialCompleteView::Describe(Fields& fields)
{
    fields("_descriptionText", _descriptionText);
    fields("_animator", _animator);
}

class TutorialCompletedController : public TimedNoticeController<TutorialCompleteView, TutorialCompletedControllerData>
{
protected:
    void Show() override
    {
        // The text is set before the base shows the notice, so it doesn't appear with the wrong
        // words.
        View()->SetDescriptionText(_localizationModel->GetString(Data()->DescriptionID));
        TimedNoticeController::Show();
    }

private:
    Injected<Models::LocalizationModel> _localizationModel;
};
REGISTER_TYPE(TutorialCompletedController)
} // namespace Game::Views
