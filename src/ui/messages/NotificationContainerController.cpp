/*
 * Turns the notification model's events into views: OnShow brings up the view of the current
 * notification and starts its animation, OnHide lets it leave. The old view stays for one second
 * beside the new one, and the model's states decide which of the two lies on top and which moves.
 * CurrentView holds only a view that isn't leaving yet.
 */
#include "core/ids/Ids.h"
#include "engine/animation/Animator.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Canvas.h"
#include "ui/messages/NotificationContainerViewModel.h"
#include "ui/messages/NotificationViews.h"
#include "ui/views/state/ViewsStateModel.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Views
{
REGISTER_TYPE(NotificationContainerView)

void NotificationView::PlayShowTop()
{
    Play("ShowTop");
}
void NotificationView::PlayHideTop()
{
    Play("HideTop");
}
void NotificationView::PlayShow()
{
    Play("Show");
}
void NotificationView::Play(const char* trigger)
{
    for (const char* const earlier : {"Show", "ShowTop", "HideTop", "Complete", "Hidden"})
        _animator->ResetTrigger(earlier); // otherwise the animator plays both, and in its own order
    _animator->SetTrigger(trigger);
}
void NotificationView::SetAsLast()
{
    GetTransform().SetAsLastSibling();
}
void NotificationView::SetAsFirst()
{
    GetTransform().SetAsFirstSibling();
}

// Shows the present notification. The last one stays for a moment while the new one appears.
class NotificationContainerViewController : public ViewControllerBase<NotificationContainerView>
{
protected:
    void Show() override
    {
        Listen(_model->OnShow, &NotificationContainerViewController::ShowCurrent);
        Listen(_model->OnHide, &NotificationContainerViewController::HideCurrent);
        Listen(_viewsStateModel->OnIsHUDBlockedChanged, &NotificationContainerViewController::MakeRoom);
        MakeRoom();
        // The model may have made a notification current before this controller listened, and its
        // OnShow won't come again.
        if (_model->IsHasCurrent())
            ShowCurrent();
    }
    void Hide() override { _viewsSystem->Hide(std::exchange(CurrentView, nullptr)); }

private:
    // Hides the notifications while a window or popup is open. They lose no time by that, as the game's time stands
    // still.
    void MakeRoom()
    {
        const auto group = View()->GetComponent<CanvasGroup>();
        const bool isSeen = !_viewsStateModel->IsHUDBlocked();
        // Alpha alone would leave an invisible group that still catches clicks, so both change
        // together.
        group->SetAlpha(isSeen ? 1 : 0);
        group->SetBlocksRaycasts(isSeen);
    }
    void ShowCurrent()
    {
        const Models::NotificationData& data = *_model->DataCurrent();
        const Ref<IView> view = _viewsSystem->Show(data.ViewConfigID, View()->Container(), data.DataViewController);
        if (!view)
        {
            // EndCurrent raises the model's events and so calls ShowCurrent for a waiting
            // notification inside this call. The return keeps the empty view from overwriting the
            // CurrentView that the inner call has set.
            _model->EndCurrent(); // otherwise all others would wait for ever
            return;
        }
        if (INotification* const notification = dynamic_cast<INotification*>(view.Get()))
        {
            if (_model->StateIDCurrent() == NotificationStateID::Cache)
            {
                // A notification that returns from the stack is laid under the leaving one, which
                // moves away and uncovers it.
                notification->SetAsFirst();
                notification->PlayShow();
            }
            else
            {
                notification->SetAsLast();
                notification->PlayShowTop();
            }
        }
        CurrentView = view;
    }
    void HideCurrent()
    {
        // CurrentView is emptied before the routine waits, so the next view can take its place
        // meanwhile. StateIDNext must be read now, as the model resets it right after OnHide.
        if (const Ref<IView> view = std::exchange(CurrentView, nullptr))
            StartRoutine(Leave(view, _model->StateIDNext()));
    }
    Routine Leave(Ref<IView> view, NotificationStateID next)
    {
        INotification* const notification = dynamic_cast<INotification*>(view.Get());
        if (notification && next != NotificationStateID::Queue) // the new one covers it
            notification->PlayHideTop();
        co_await Seconds(1);
        _viewsSystem->Hide(view);
    }

    Injected<Models::NotificationContainerViewModel> _model;
    Injected<Models::ViewsStateModel> _viewsStateModel;
    Injected<ViewsSystem> _viewsSystem;
    Ref<IView> CurrentView;
};
REGISTER_TYPE(NotificationContainerViewController)
} // namespace Game::Views
