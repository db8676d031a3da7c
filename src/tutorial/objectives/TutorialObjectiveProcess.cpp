#include "tutorial/objectives/TutorialObjectiveProcess.h"

#include "core/update/CoroutineModel.h"
#include "engine/object/Injected.h"
#include "story/objectives/ObjectiveData.h"
#include "story/objectives/ObjectiveModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/NotificationContainerViewModel.h"
#include "ui/messages/ObjectiveProcessView.h"
#include "ui/views/ViewControllerBase.h"

namespace Game::Views
{
// Follows one objective of the tutorial, and goes a while after it was reached.
class TutorialObjectiveProcessViewController
    : public ViewControllerBase<ObjectiveProcessView, ObjectiveProcessViewControllerData>
{
    using Self = TutorialObjectiveProcessViewController;

    void Show() override
    {
        Listen(Objective().OnProgress, &Self::OnProgress);
        Listen(Objective().OnComplete, &Self::OnComplete);
        Listen(_localizationModel->OnChangeLanguage, &Self::SetTexts);
        Listen(_tutorialModel->OnSkipTutorial, &Self::Complete);
        View()->SetSliderValue(Objective().IsComplete() ? 1 : Objective().Progress());
        if (Objective().IsComplete())
            Complete();
        else
            SetTexts();
    }
    void Hide() override { _coroutineModel->BreakeCoroutine(std::exchange(_end, 0)); }

    Objectives::ObjectiveModel& Objective() const { return *Data()->ObjectiveModel; }
    void SetTexts()
    {
        const auto& data = *Objective().ObjectiveData();
        View()->SetDescriptionText(_localizationModel->GetString(
            Objective().IsComplete() ? data.DescriptionCompleteKeyID() : data.DescriptionKeyID()));
        SetCount();
    }
    void SetCount()
    {
        const int all = Objective().GetAllInt();
        View()->SetTimeText(
            Objective().IsComplete() || all == 0
                ? ""
                : std::to_string(Objective().GetCurrentInt()) + "/" + std::to_string(all));
    }
    void OnProgress(Objectives::ObjectiveModel&)
    {
        SetCount();
        View()->SetSliderValue(Objective().Progress());
    }
    void OnComplete(Objectives::ObjectiveModel&) { Complete(); }
    void Complete()
    {
        if (_end != 0)
            return;
        View()->PlayComplete();
        _end = _coroutineModel->InitCoroutine(EndLater());
    }
    Routine EndLater()
    {
        co_await Seconds(0.16f); // the old text is gone
        SetTexts();
        co_await Seconds(3.34f);
        _notificationContainerViewModel->EndCurrent();
    }

    Injected<Models::NotificationContainerViewModel> _notificationContainerViewModel;
    Injected<Models::LocalizationModel> _localizationModel;
    Injected<Models::TutorialModel> _tutorialModel;
    Injected<Models::CoroutineModel> _coroutineModel;
    int _end = 0;
};
REGISTER_TYPE(TutorialObjectiveProcessViewController)
} // namespace Game::Views
