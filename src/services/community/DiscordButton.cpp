#include "services/community/DiscordButton.h"

#include "core/ids/AudioID.h"
#include "core/Order.h"
#include "engine/device/Device.h"
#include "engine/object/Injected.h"
#include "engine/scene/GameObject.h"
#include "ui/audio/AudioSystem.h"
#include "ui/views/ViewControllerBase.h"

namespace Game::Models
{
REGISTER_TYPE(DiscordModel, Order::Model)
REGISTER_TYPE(DiscordButtonViewModel, Order::Model)
} // namespace Game::Models

namespace Game::Views
{
REGISTER_TYPE(DiscordButtonView)

class DiscordButtonViewController : public ViewControllerBase<DiscordButtonView>
{
protected:
    void Show() override
    {
        Listen(View()->OnClick, &DiscordButtonViewController::OnClick);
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
