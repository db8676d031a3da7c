/*
 * Puts an invitation button on the screen for a limited time and opens the community link when it
 * is pressed. DiscordController decides when: it looks at the death count one frame after it is
 * enabled, and it listens for revivals. ShowButton then shows the view and starts the timer that
 * takes it away. A click goes from the view to DiscordButtonViewController, which passes it to the
 * view model's event, plays a sound and opens the link.
 */
#include "services/community/DiscordButton.h"

#include "core/controllers/IController.h"
#include "core/ids/AudioID.h"
#include "core/ids/ViewConfigID.h"
#include "core/Order.h"
#include "core/update/CoroutineModel.h"
#include "engine/animation/Animator.h"
#include "engine/device/Device.h"
#include "engine/object/Injected.h"
#include "engine/scene/GameObject.h"
#include "ui/audio/AudioSystem.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/death/PlayerDeathModel.h"

namespace Game::Models
{
REGISTER_TYPE(DiscordModel, Order::Model)
REGISTER_TYPE(DiscordButtonViewModel, Order::Model)

void DiscordModel::Describe(Fields& fields)
{
    fields("_url", _url);
    fields("_duration", _duration);
    fields("_deathCount", _deathCount);
}
} // namespace Game::Models

namespace Game::Views
{
REGISTER_TYPE(DiscordButtonView)

void DiscordButtonView::ShowIdle()
{
    GetAnimator()->SetTrigger("Idle");
}
void DiscordButtonView::HideImmediatly()
{
    // The animator finds the trigger by this exact text, so the spelling can change only in both
    // places together.
    GetAnimator()->SetTrigger("HideImmediatly");
}

class DiscordButtonViewController : public ViewControllerBase<DiscordButtonView>
{
protected:
    void Show() override
    {
        Listen(View()->OnClick, &DiscordButtonViewController::OnClick);
        // As the last sibling, the button is drawn over the other views under the same parent.
        View()->GetTransform().SetAsLastSibling();
    }

private:
    void OnClick()
    {
        _discordButtonViewModel->Click();
        _audioSystem->PlayOnce(AudioID::Button);
        Device::Current().OpenLink(_discordModel->URL());
    }

    Injected<AudioSystem> _audioSystem;
    Injected<Models::DiscordModel> _discordModel;
    Injected<Models::DiscordButtonViewModel> _discordButtonViewModel;
};
REGISTER_TYPE(DiscordButtonViewController)
} // namespace Game::Views

namespace Game::Controllers
{
// Shows the button for a while to players who die often, and to everybody who comes back to life.
class DiscordController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_playerDeathModel->OnRevival, &DiscordController::ShowButton);
        _start = _coroutineModel->InitCoroutine(BeginSoon());
    }
    void Disable() override
    {
        HideButton();
        _coroutineModel->BreakeCoroutine(std::exchange(_start, none));
        _coroutineModel->BreakeCoroutine(std::exchange(_timer, none));
    }

private:
    Routine BeginSoon()
    {
        // Waits a frame before the death count is read. With the default of 3, a player with 3
        // deaths gets the button now, while one with 2 has to wait for a revival.
        co_await NextFrame();
        if (_playerDeathModel->DeathCount() >= _discordModel->DeathCount())
            ShowButton();
    }
    void ShowButton()
    {
        // A button already on screen is left alone and its timer isn't restarted: after a revival
        // at second 15 of 20, it still goes at second 20.
        if (_view || _discordModel->URL().empty())
            return;
        _view = _viewsSystem->Show(ViewConfigID::DiscordButton);
        _timer = _coroutineModel->InitCoroutine(HideLater());
    }
    Routine HideLater()
    {
        co_await Seconds(_discordModel->Duration());
        HideButton();
    }
    void HideButton()
    {
        // _view is emptied as it is handed over, so a second call does nothing and ShowButton can
        // work again.
        if (_view)
            _viewsSystem->Hide(std::exchange(_view, nullptr));
    }

    static constexpr int none = -1;
    int _start = none;
    int _timer = none;
    Ref<Views::IView> _view;
    Injected<Models::PlayerDeathModel> _playerDeathModel;
    Injected<Models::DiscordModel> _discordModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    Injected<Models::CoroutineModel> _coroutineModel;
};
REGISTER_TYPE(DiscordController)
} // namespace Game::Controllers
