#pragma once

#include "control/input/PressDispatcher.h"
#include "control/look/RaycastData.h"
#include "control/player/PlayerEventHandler.h"
#include "core/IHealth.h"
#include "core/update/UpdateModels.h"
#include "engine/text/Format.h"
#include "ui/views/ViewControllerBase.h"
#include "world/mineables/RestorableObject.h"

namespace Game::Views
{
// The base of the controllers of cursors. Each object that the player looks at gets a new cursor, so Show can look up
// the components of Target that it needs.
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
    // Searches the target and its children, then its parents, as some objects only stand for a part. May be none.
    template <class T>
    Ref<T> Find() const
    {
        const Ref<GameObject> target = Target();
        const Ref<T> found = target ? target->template GetComponentInChildren<T>() : nullptr;
        return found || !target ? found : target->template GetComponentInParent<T>();
    }

    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
};

// For cursors that act: when the player uses the thing that he looks at, by their key, or when they are touched. In a
// fight, presses are blows, and only the latter two work, unless the player holds a bow or a gun.
template <class V>
class UseCursorController : public TargetCursorController<V>
{
protected:
    void Show() override
    {
        this->Listen(_pressDispatcher->OnUse, &UseCursorController::Use);
        this->Listen(this->View()->OnInteract, &UseCursorController::Use);
        this->Listen(_gameUpdateModel->OnUpdate, &UseCursorController::OnUpdate);
        this->View()->SetTouchable(false);
        _shownAt = Time::Now();
    }
    virtual void OnUpdate()
    {
        constexpr double seen = 0.4; // seconds; a finger that strikes must not press a cursor that has just appeared
        if (Time::Now() - _shownAt > seen)
            this->View()->SetTouchable(true);
    }
    virtual void Use() = 0;

private:
    Injected<Models::PressDispatcher> _pressDispatcher;
    Injected<Models::GameUpdateModel> _gameUpdateModel;
    double _shownAt = 0;
};

// Adds the health of the object to any of these controllers. Their view must be a HealthCursorView.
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
        const float left = std::max(_health->Health(), 0.0f); // the last blow may take more than there is
        this->View()->SetHealthFillAmount(left / _health->HealthMax());
        this->View()->SetHealthText(Text::Format("{0:F0}/{1:F0}", left, _health->HealthMax()));
    }

    Ref<IHealth> _health;
};
} // namespace Game::Views
