/*
 * Shows the stages of fishing on the screen and takes the player's presses. The views draw and
 * receive the pointer; their controllers turn presses into calls on the models, and the models'
 * events into calls on the view. Each controller's Show subscribes and then sets the view's first
 * look itself, because the events bring only later changes. The fight is played through a loop:
 * the pull view sends Pull to the model, the pull controller works out the tension, and OnTension
 * brings it back to the view.
 */
#include "activities/fishing/FishingViews.h"
#include "core/ids/LocalizationKeyID.h"

#include "activities/fishing/FishHealthModel.h"
#include "activities/fishing/FishingFloat.h"
#include "activities/fishing/FishingModel.h"
#include "activities/fishing/MiniGameStateModel.h"
#include "core/update/UpdateModels.h"
#include "engine/animation/Animator.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewControllerBase.h"

namespace Game::Views
{
using namespace Models;

REGISTER_TYPE(FishingInitView)
REGISTER_TYPE(MiniGameExitView)
REGISTER_TYPE(FishingBitingView)
REGISTER_TYPE(UI_FishingSlider)
REGISTER_TYPE(FishingPullView)
REGISTER_TYPE(FishHealthView)

void FishingBitingView::SetBiting(bool isBiting)
{
    _biteMessage->SetActive(isBiting);
    _animator->SetTrigger(isBiting ? "Biting" : "Idle");
}

void FishingBitingView::Describe(Fields& fields)
{
    fields("_biteMessage", _biteMessage);
    fields("_animator", _animator);
}

void UI_FishingSlider::SetValue(float value)
{
    // The angle is about the z axis, in the plane of the screen: minAngle stands for a slack line
    // and maxAngle for one about to break.
    indicator->SetLocalEulerAngles({0, 0, Math::Lerp(minAngle, maxAngle, value)});
}

void UI_FishingSlider::Describe(Fields& fields)
{
    fields("minAngle", minAngle);
    fields("maxAngle", maxAngle);
    fields("indicator", indicator);
}

void FishingPullView::SetTension(float tension)
{
    // The colour runs from green to red: a tension of 0.25 gives a red of 0.25 and a green of
    // 0.75. The clamp keeps both parts in range.
    const float red = Math::Clamp01(tension);
    _colorIndicator->SetColor({red, 1 - red, 0, 1});
    _slider->SetValue(tension);
}

void FishingPullView::SetPressed(bool isPressed)
{
    _buttonImage->SetColor(isPressed ? _pressedButtonColor : _normalButtonColor);
}

// Lets the press that hooked the fish go on as the first pull. If that press began on the biting
// view and is still held when the pointer comes over this view, the player needn't lift and press
// again.
void FishingPullView::OnPointerEnter(PointerData& pointer)
{
    const bool hasHooked =
        pointer.isPressed && pointer.pressObject && pointer.pressObject->GetComponent<FishingBitingView>();
    if (!hasHooked)
        return;
    // This view takes the press over before it reports it as held, so the press now belongs to
    // this object and no longer to the biting view.
    pointer.pressObject = GetGameObject();
    OnPointer(true);
}

void FishingPullView::SetHint(std::string_view text)
{
    _hintText->SetText(text);
}

void FishingPullView::Describe(Fields& fields)
{
    fields("_colorIndicator", _colorIndicator);
    fields("_buttonImage", _buttonImage);
    fields("_slider", _slider);
    fields("_hintText", _hintText);
    fields("_normalButtonColor", _normalButtonColor);
    fields("_pressedButtonColor", _pressedButtonColor);
}

void FishHealthView::OnEnable()
{
    // The text may have been left visible by the last fight, so each showing starts without a
    // damage number.
    _damageText->GetGameObject().SetActive(false);
}

void FishHealthView::SetHealth(float share, int health)
{
    _healthSlider->SetFillAmount(share);
    _heathText->SetText(std::to_string(health));
}

void FishHealthView::ShowDamage(int damage)
{
    _damageText->SetText("-" + std::to_string(damage));
    _damageText->GetGameObject().SetActive(true);
    StartRoutine(HideDamage());
}

Routine FishHealthView::HideDamage()
{
    co_await Seconds(0.5f);
    _damageText->GetGameObject().SetActive(false);
}

RectTransform& FishHealthView::Rect() const
{
    return *GetComponent<RectTransform>();
}

void FishHealthView::Describe(Fields& fields)
{
    fields("_healthSlider", _healthSlider);
    fields("_heathText", _heathText);
    fields("_damageText", _damageText);
}

// Allows one cast at a time: the button is disabled while the float is in the air.
class FishingInitViewController : public ViewControllerBase<FishingInitView>
{
protected:
    void Show() override
    {
        Listen(View()->OnPointerDown_, &FishingInitViewController::Throw);
        Listen(_fishingModel->OnThrowStart, &FishingInitViewController::ThrowStart);
        Listen(_fishingModel->OnThrowAnimationEnd, &FishingInitViewController::ThrowsEnd);
        // The button starts ready, as no event would come to enable it before the first cast.
        ThrowsEnd();
    }

private:
    void Throw()
    {
        // Presses during a cast are dropped, not kept for later.
        if (_isReady)
            _fishingModel->Throw();
    }
    // The button is locked by the model's event and not by the press itself, so a cast started
    // from elsewhere locks it too.
    void ThrowStart()
    {
        _isReady = false;
        View()->SetIcon(View()->IconDefault());
    }
    void ThrowsEnd()
    {
        _isReady = true;
        View()->SetIcon(View()->IconActive());
    }

    Injected<FishingModel> _fishingModel;
    bool _isReady = false;
};
REGISTER_TYPE(FishingInitViewController)

class FishingBitingViewController : public ViewControllerBase<FishingBitingView>
{
protected:
    void Show() override
    {
        Listen(View()->OnPointerDown_, &FishingBitingViewController::TryHook);
        Listen(_fishingModel->OnBiting, &FishingBitingViewController::OnBiting);
        // Clears a message that may still be on from the last bite.
        View()->SetBiting(false);
    }

private:
    void TryHook() { _fishingModel->TryHook(); }
    void OnBiting(bool isBiting) { View()->SetBiting(isBiting); }

    Injected<FishingModel> _fishingModel;
};
REGISTER_TYPE(FishingBitingViewController)

class FishingPullViewController : public ViewControllerBase<FishingPullView>
{
protected:
    void Show() override
    {
        Listen(_fishingModel->OnTension, &FishingPullViewController::OnTension);
        Listen(View()->OnPointer, &FishingPullViewController::OnPointer);
        Listen(_localizationModel->OnChangeLanguage, &FishingPullViewController::SetHint);
        // The fight starts from this same value, so the slider already stands right before the
        // first OnTension arrives.
        OnTension(_fishingModel->initPosition);
        SetHint();
        View()->SetPressed(false);
    }

private:
    void OnTension(float tension) { View()->SetTension(tension); }
    void OnPointer(bool isHeld)
    {
        // The model passes this on to the pull controller, which keeps the last value until the
        // next change. It therefore has to be sent on release as well as on press.
        _fishingModel->Pull(isHeld);
        View()->SetPressed(isHeld);
    }
    void SetHint() { View()->SetHint(_localizationModel->GetString(LocalizationKeyID::fishing_PressHint)); }

    Injected<FishingModel> _fishingModel;
    Injected<LocalizationModel> _localizationModel;
};
REGISTER_TYPE(FishingPullViewController)

class FishHealthViewController : public ViewControllerBase<FishHealthView>
{
protected:
    void Show() override
    {
        // The float is looked up anew at each showing. Without one the pivot stays empty, and
        // Follow leaves the view where it is.
        const Ref<FishingFloat> fishingFloat = Application::Current().Scenes().FindObjectOfType<FishingFloat>();
        _fishHealthPivot = fishingFloat ? fishingFloat->FishHealthPivot() : nullptr;
        Listen(_fishHealthModel->OnDamage, &FishHealthViewController::OnDamage);
        Listen(_gameLateUpdateModel->OnLaterUpdate, &FishHealthViewController::Follow);
        // The bar can start full without a division, because BeginPulling resets the fish's health
        // before it shows this view.
        View()->SetHealth(1, static_cast<int>(_fishHealthModel->FishHealth()));
    }

private:
    void OnDamage(int damage)
    {
        const float health = _fishHealthModel->FishHealth();
        // The bar takes a share and the text takes the number itself: with 30 left of 40 the bar
        // stands at 0.75 and the text reads 30. The cast drops any fraction.
        View()->SetHealth(health / _fishHealthModel->FullFishHealth(), static_cast<int>(health));
        View()->ShowDamage(damage);
    }
    // Keeps the health above the float as the camera and the float move. It runs on the late
    // update, so that it can use positions already changed in this frame.
    void Follow()
    {
        const Ref<Camera> camera = Camera::Main();
        const Ref<Canvas> canvas = View()->GetGameObject().GetComponentInParent<Canvas>();
        if (!_fishHealthPivot || !camera || !canvas)
            return;
        const Vector3 point = camera->WorldToViewport(_fishHealthPivot->Position());
        const Vector2 size = canvas->GetComponent<RectTransform>()->Size();
        // Viewport coordinates run from 0 to 1 from a corner, while the position set here is
        // counted from the middle of the canvas, so the view's anchor must be at the centre. On a
        // canvas of 800 by 600, the point (0.75, 0.5) becomes (200, 0).
        View()->Rect().SetAnchoredPosition((Vector2(point) - 0.5f) * size);
    }

    Injected<FishHealthModel> _fishHealthModel;
    Injected<GameLateUpdateModel> _gameLateUpdateModel;
    Ref<Transform> _fishHealthPivot;
};
REGISTER_TYPE(FishHealthViewController)

class MiniGameExitViewController : public ViewControllerBase<MiniGameExitView>
{
protected:
    void Show() override
    {
        Listen(View()->OnPointerDown_, &MiniGameExitViewController::Exit);
        View()->SetIcon(View()->IconActive());
    }

private:
    // Only the minigame's state is changed here. The pull controller listens to it and, if a fish
    // is being fought, treats the exit as a torn line.
    void Exit() { _miniGameStateModel->SetIsMinigame(false); }

    Injected<MiniGameStateModel> _miniGameStateModel;
};
REGISTER_TYPE(MiniGameExitViewController)
} // namespace Game::Views
