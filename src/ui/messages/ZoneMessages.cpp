/*
 * Shows the name of a zone when the player enters it. ZoneModel raises an event when the zone
 * changes, and ZoneMessageController answers by hiding the view and asking for it again.
 * ZoneMessageViewController then chooses the text, starts the growing animation and waits; after
 * that the view fades, and the event at the end of the fade makes the controller hide it.
 */
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "core/Order.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/ZoneModel.h"
#include "ui/views/ViewBase.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewEnableController.h"

namespace Game::Models
{
REGISTER_TYPE(ZoneModel, Order::Model)

void ZoneModel::PlayerEnterZone(const std::string& zoneID)
{
    // Entering the same zone again raises nothing, so its message returns only after another zone
    // has been entered. The stored zone starts out empty, so an empty id at the beginning also
    // stops here and leaves PlayerZoneIsSet false.
    if (zoneID == _playerZone)
        return;
    _playerZone = zoneID;
    _playerZoneIsSet = true;
    OnPlayerEnterZone();
}
} // namespace Game::Models

namespace Game::Views
{
// The name of a place, which grows, stays for a while and fades.
class ZoneMessageView : public ViewBase
{
public:
    Event<> OnHideAnimationEnd;

    void SetMessateText(std::string_view text) { _messageText->SetText(text); }
    void PlayShowAnimatoin()
    {
        Tween::KillAll(*_messageTransform);
        // A fade left over from the message before would pull the alpha down again and could close
        // the new message at its end.
        Tween::KillAll(*_canvasGroup);
        _canvasGroup->SetAlpha(1);
        _messageTransform->SetLocalScale({0, 0, 0});
        Tween::Scale(*_messageTransform, {1, 1, 1}, _showAnimationDuration).SetEase(Ease::InQuad);
    }
    void PlayHideAnimation()
    {
        Tween::To(*_canvasGroup, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 0, _hideAnimationDuration)
            .OnComplete(this, &ZoneMessageView::EndHide);
    }
    void Describe(Fields& fields) override
    {
        fields("messageText", _messageText);
        fields("messageTransform", _messageTransform);
        fields("canvasGroup", _canvasGroup);
        fields("showAnimationDuration", _showAnimationDuration);
        fields("hideAnimationDuration", _hideAnimationDuration);
    }

private:
    void EndHide() { OnHideAnimationEnd(); }

    Ref<Label> _messageText;
    Ref<Transform> _messageTransform;
    Ref<CanvasGroup> _canvasGroup;
    float _showAnimationDuration = 0.3f;
    float _hideAnimationDuration = 0.5f;
};
REGISTER_TYPE(ZoneMessageView)

class ZoneMessageViewController : public ViewControllerBase<ZoneMessageView>
{
protected:
    void Show() override
    {
        Listen(View()->OnHideAnimationEnd, &ZoneMessageViewController::Close);
        // Scenes usually give the key of a text.
        LocalizationKeyID key{};
        const std::string& zone = _zoneModel->PlayerZone();
        View()->SetMessateText(ParseEnum(zone, key) ? _localizationModel->GetString(key) : zone);
        View()->PlayShowAnimatoin();
        StartRoutine(Live());
    }
    // Otherwise the wait of a message that was hidden early could start the fade of the one after
    // it.
    void Hide() override { StopAllRoutines(); }

private:
    Routine Live()
    {
        // The wait starts together with the growing animation, so with the default 0.3 seconds the
        // name stands at full size for about 3.7 seconds before it fades.
        co_await Seconds(4);
        View()->PlayHideAnimation();
    }
    void Close() { _viewsSystem->Hide(View()); }

    Injected<ViewsSystem> _viewsSystem;
    Injected<Models::ZoneModel> _zoneModel;
    Injected<Models::LocalizationModel> _localizationModel;
};
REGISTER_TYPE(ZoneMessageViewController)
} // namespace Game::Views

namespace Game::Controllers
{
// Restarts the message for every new zone.
class ZoneMessageController : public ViewEnableController<Views::ZoneMessageView>
{
public:
    void Enable() override
    {
        Listen(_zoneModel->OnPlayerEnterZone, &ZoneMessageController::OnPlayerEnterZone);
        // The player may have entered a zone before this controller began to listen; that event
        // won't come again, so the message is asked for here.
        if (_zoneModel->PlayerZoneIsSet())
            UpdateViewVisible();
    }

protected:
    enum ViewConfigID ViewConfigID() const override { return ViewConfigID::ZoneMessageConfig; }
    bool IsCanShow() const override { return true; }

private:
    void OnPlayerEnterZone()
    {
        // The text is read only in the Show of the view controller, so a message still on screen
        // has to be hidden first to start again with the new name.
        Hide();
        UpdateViewVisible();
    }

    Injected<Models::ZoneModel> _zoneModel;
};
REGISTER_TYPE(ZoneMessageController)
} // namespace Game::Controllers
