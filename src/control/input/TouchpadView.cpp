/*
 * Turns touches on the touchpad into looking around and attacking. Pointer events choose the one
 * finger to follow and tell taps from held attacks. On the game's update ReadTouch puts that
 * finger's movement into the model as axes. On the late update Act turns the player and the camera
 * by them, goes on attacking and lets the axes fade.
 */
#include "control/cameras/PlayerCameras.h"
#include "control/input/FingerViews.h"
#include "control/input/TouchpadModel.h"
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerMovementModel.h"
#include "core/update/UpdateModels.h"
#include "engine/camera/Camera.h"
#include "engine/input/Input.h"
#include "engine/input/Screen.h"
#include "engine/math/Math.h"
#include "engine/time/Time.h"
#include "engine/ui/RectTransform.h"
#include "ui/views/ViewControllerBase.h"

namespace Game::Views
{
using namespace Models;

REGISTER_TYPE(TouchpadView)

void TouchpadView::SetVisibleAttackImage(bool isOn)
{
    _attackImage->GetGameObject().SetActive(isOn);
}

void TouchpadView::Describe(Fields& fields)
{
    ViewBase::Describe(fields);
    fields("_attackImage", _attackImage);
    fields("_holdDownRect", _holdDownRect);
}

// A tap attacks once. A second touch close to it, held, goes on attacking.
class TouchpadViewController : public ViewControllerBase<TouchpadView>
{
protected:
    void Show() override
    {
        // A finger followed before the view was hidden must not block new ones.
        _touch = NoTouch;
        View()->GetTransform().SetAsFirstSibling();
        Listen(View()->OnDownEvent, &TouchpadViewController::OnDown);
        Listen(View()->OnUpEvent, &TouchpadViewController::OnUp);
        Listen(View()->OnEnterEvent, &TouchpadViewController::OnEnter);
        Listen(_gameUpdateModel->OnUpdate, &TouchpadViewController::ReadTouch);
        Listen(_gameLateUpdateModel->OnLaterUpdate, &TouchpadViewController::Act);
        Listen(_playerMovementModel->OnChangeMovementID, &TouchpadViewController::OnMedium);
        OnMedium();
    }
    void Hide() override { _attacksOn = _wasTap = false; }

private:
    static constexpr int NoTouch = -100;

    void OnMedium() { View()->SetVisibleAttackImage(_playerMovementModel->MovementID() == PlayerMovementID::Ground); }
    void OnDown(PointerData& pointer)
    {
        // The first finger keeps the touchpad until it is lifted; others are ignored.
        if (_touch != NoTouch)
            return;
        _touch = pointer.id;
        _way = 0;
        // With the default of 120, a touch 100 pixels from the last tap starts a held attack,
        // while one 130 away only turns the view.
        if (!_wasTap || !View()->HoldDownRect()->Contains(pointer.position) ||
            glm::distance(pointer.position, _releasedAt) > _touchpadModel->TouchDeltaAttackContinuosly())
            return;
        _player->AttackOnce.Try();
        _attacksOn = true;
    }
    void OnUp(PointerData& pointer)
    {
        if (_touch != pointer.id)
            return;
        _touch = NoTouch;
        _releasedAt = pointer.position;
        // The exchange stands first so that it runs at every release: it ends a held attack and
        // keeps that release from counting as a tap.
        _wasTap = !std::exchange(_attacksOn, false) && _way <= _touchpadModel->TouchDeltaAttack() &&
                  View()->HoldDownRect()->Contains(pointer.position);
        if (_wasTap)
            _player->AttackOnce.Try();
    }
    void OnEnter(PointerData& pointer)
    {
        if (_touch == pointer.id)
            pointer.pressObject = pointer.dragObject = View()->GetGameObject();
    }
    void ReadTouch()
    {
        for (const Touch& touch : Input::Current().Touches())
        {
            if (touch.id != _touch)
                continue;
            // Measured as on a 1920 by 1080 screen: 20 pixels on one twice as wide count as 10.
            const Vector2 way = touch.movement * Vector2(1920, 1080) / Screen::Current().Size();
            const Vector2 axes = way * _touchpadModel->Sensivity() * Time::TimeScale();
            // Replaces the old axes, so a finger that rests stops the view at once, while a lifted
            // one leaves the last axes to fade in Act.
            _touchpadModel->SetAxes(axes.x, axes.y);
            // Adds up lengths, so a finger that moves away and returns doesn't pass for a tap.
            _way += glm::length(way);
        }
    }
    void Act()
    {
        const Vector2 axes = _touchpadModel->Axes();
        // With 2 decimals a remainder of 0.004 becomes 0, which ends the glide.
        const auto rounded = [this](float value)
        { return static_cast<float>(Math::RoundHalfToEven(value, _touchpadModel->SmoothAccuracy())); };
        _player->GetTransform().Rotate(Math::Up, rounded(axes.x));
        Pitch(rounded(axes.y));
        if (_attacksOn && !_player->AttackContinuously.Try())
            _player->AttackOnce.Try();
        // At 0.02 seconds and a smoothness of 15, 30% is taken off: 2 degrees leave 1.4 for the
        // next frame.
        const Vector2 rest = Math::Lerp(axes, Vector2(0, 0), Time::SmoothDeltaTime() * _touchpadModel->Smooth());
        _touchpadModel->SetAxes(rest.x, rest.y);
    }
    void Pitch(float up) const
    {
        Transform& camera = _cameraModel->WorldCamera->GetTransform();
        // The shift by 180 avoids the jump from 0 to 360 at the horizon: 30 degrees down is 210,
        // 30 up is 150. Each direction checks only its own limit, so the camera can turn back from
        // either.
        const float pitch = Math::Repeat(camera.LocalEulerAngles().x + 180, 360);
        if ((up > 0 && pitch > _touchpadModel->AngleVerticalLookUp()) ||
            (up < 0 && pitch < _touchpadModel->AngleVerticalLookDown()))
            camera.SetLocalRotation(camera.LocalRotation() * Math::AngleAxis(-up, Math::Right));
    }

    Injected<TouchpadModel> _touchpadModel;
    Injected<Sundrift::PlayerEventHandler> _player;
    Injected<WorldCameraModel> _cameraModel;
    Injected<PlayerMovementModel> _playerMovementModel;
    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<GameLateUpdateModel> _gameLateUpdateModel;
    int _touch = NoTouch;
    float _way = 0; // of the finger since it came down
    Vector2 _releasedAt{0, 0};
    bool _wasTap = false;
    bool _attacksOn = false;
};
REGISTER_TYPE(TouchpadViewController)
} // namespace Game::Views
