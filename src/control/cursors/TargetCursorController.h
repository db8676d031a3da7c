#pragma once

#include "control/combat/AttackStarter.h"
#include "control/input/PlayerInput.h"
#include "control/look/RaycastData.h"
#include "control/player/PlayerEventHandler.h"
#include "core/IHealth.h"
#include "core/update/UpdateModels.h"
#include "creatures/enemies/Dangers.h"
#include "engine/text/Format.h"
#include "ui/views/ViewControllerBase.h"
#include "world/mineables/RestorableObject.h"

namespace Game::Views
{
// The base of what drives a cursor. Each object that is looked at gets a cursor of its own, so that Show may look for
// the parts of Target that it needs.
template <class V>
class TargetCursorController : public ViewControllerBase<V>
{
protected:
    void Show() override {}
    Ref<GameObject> Target() const
    {
        const Ref<Sundrift::RaycastData> look = _playerEventHandler->RaycastData.Value();
        return look ? look->HitObject() : nullptr;
    }
    // On it, below it, or for objects that stand for a part, above it; or none.
    template <class T>
    Ref<T> Find() const
    {
        const Ref<GameObject> target = Target();
        const Ref<T> found = target ? target->template GetComponentInChildren<T>() : nullptr;
        return found || !target ? found : target->template GetComponentInParent<T>();
    }

    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
};

// For cursors that act when the player taps anywhere, as if to strike, or on the cursor, or presses its key.
template <class V>
class TapCursorController : public TargetCursorController<V>
{
protected:
    void Show() override
    {
        this->Listen(_gameUpdateModel->OnUpdate, &TapCursorController::OnUpdate);
        this->Listen(this->View()->OnInteract, &TapCursorController::Use);
    }
    virtual void OnUpdate()
    {
        if (PlayerInput::Instance()->NewTap())
            Use();
    }
    virtual void Use() = 0;
    // A tap of an archer, in a fight, at a creature, or while he is after one.
    bool IsBlow() const
    {
        const Sundrift::PlayerEventHandler& player = *this->_playerEventHandler;
        return PlayerInput::Instance()->AttackTap() &&
               (player.Aim.Active() || player.CanUseWeapon || IsAnEnemyNear(player.GetTransform().Position()) ||
                player.GetGameObject().template GetComponentInChildren<AttackStarter>()->IsHunting());
    }

private:
    Injected<Models::GameUpdateModel> _gameUpdateModel;
};

// For those whose use is a window. No blow opens one, only the cursor and its key.
template <class V>
class WindowCursorController : public TapCursorController<V>
{
protected:
    void Show() override
    {
        TapCursorController<V>::Show();
        this->View()->SetTouchable(false);
        _shownAt = Time::Now();
    }
    void OnUpdate() override
    {
        constexpr double seen = 0.4; // seconds; who strikes about doesn't mean what has just come up under the finger
        if (Time::Now() - _shownAt > seen)
            this->View()->SetTouchable(true);
        if (PlayerInput::Instance()->NewTap() && !this->IsBlow())
            this->Use();
    }

private:
    double _shownAt = 0;
};

// Any of them, with the health of the object on its HealthCursorView.
template <class Controller>
class WithHealth : public Controller
{
protected:
    void Show() override
    {
        Controller::Show();
        const Ref<RestorableObject> restorable = this->template Find<RestorableObject>();
        _health = restorable ? restorable->Health() : nullptr;
        if (!_health)
            return;
        this->Listen(_health->OnChangeHealth, &WithHealth::ShowHealth);
        ShowHealth();
    }

private:
    void ShowHealth()
    {
        this->View()->SetHealthFillAmount(_health->Health() / _health->HealthMax());
        this->View()->SetHealthText(Text::Format("{0:F0}/{1:F0}", _health->Health(), _health->HealthMax()));
    }

    Ref<IHealth> _health;
};
} // namespace Game::Views
