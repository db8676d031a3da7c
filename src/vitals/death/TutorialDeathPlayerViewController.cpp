/*
 * Shows the cause of death in the tutorial, waits for one press and revives the player when the
 * view has gone. The work is split in two: the press stops the bleeding and asks for the view to
 * hide, and the view's OnHide event then runs the revival.
 */
#include "engine/object/Injected.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/consumption/PlayerBleedingDamagerModel.h"
#include "vitals/death/DeathViews.h"
#include "vitals/death/LoseViewModel.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/death/Revival.h"

namespace Game::Views
{
using namespace Models;

// Sends the player back to the start of the tutorial, with everything they carry.
class TutorialDeathPlayerViewController : public ViewControllerBase<TutorialDeathPlayerView>
{
protected:
    void Show() override
    {
        Listen(View()->OnResurrect, &TutorialDeathPlayerViewController::OnResurrect);
        View()->SetCause(_playerDeathModel->CauseOfDeath());
    }

private:
    void OnResurrect()
    {
        StopListening(); // one press is enough
        _playerBleedingDamagerModel->SetBleeding(false);
        // Added after StopListening, so that it isn't dropped with the other listeners, and before
        // Hide, so that the event can't pass unheard.
        View()->OnHide.Add(this, &TutorialDeathPlayerViewController::OnHidden);
        _viewsSystem->Hide(View());
    }
    void OnHidden(Ref<IView> view)
    {
        // A handler left here would run the revival again if the same view were hidden later.
        view->OnHide.Remove(this, &TutorialDeathPlayerViewController::OnHidden);
        _loseViewModel->PlayAgain();
        Revival::Refill();
        Revival::ResetInput();
        _loseViewModel->TutorialResurrect();
        _playerDeathModel->PrelimRevival();
        _playerDeathModel->BeginImunitet();
    }

    Injected<PlayerBleedingDamagerModel> _playerBleedingDamagerModel;
    Injected<LoseViewModel> _loseViewModel;
    Injected<PlayerDeathModel> _playerDeathModel;
    Injected<ViewsSystem> _viewsSystem;
};
REGISTER_TYPE(TutorialDeathPlayerViewController)
} // namespace Game::Views
