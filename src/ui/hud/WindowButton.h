/*
 * Ties a button of the HUD and a key to one window. The view only raises OnClick; the controller
 * sends both the click and the key to its own Open, which shows the window and disables the
 * button. The reference to the window marks it as open until OnHide clears it and enables the
 * button again.
 */
#pragma once

#include "core/InputModel.h"
#include "engine/object/Injected.h"
#include "ui/views/ViewBase.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"

class Animator;
class Button;

namespace Game::Views
{
// A button of the HUD that opens a window.
class WindowButtonView : public ViewBase
{
public:
    void SetIsInteractable(bool isInteractable);
    void PlayPulse();
    void PlayDefault();
    Ref<GameObject> Button() const;

    Event<> OnClick;
    void Open() { OnClick(); }

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<class Button> _button;
    Ref<Animator> _animator;
};

// Opens the window by the button or its key. The button can't be pressed while the window is open.
template <class V, ViewConfigID Window, PlayerActions Key>
class WindowButtonController : public ViewControllerBase<V>
{
protected:
    void Show() override
    {
        this->Listen(this->View()->OnClick, &WindowButtonController::Open);
        this->Listen(_inputModel->OnInput, Key, &WindowButtonController::Open);
        // The window may still be open from an earlier time, so the state follows _window.
        this->View()->SetIsInteractable(!_window);
        _viewsSystem->Prepare(Window);
    }
    // For derived controllers: runs before the window is shown, and not at all if it is already
    // open.
    virtual void OnOpen() {}

private:
    void Open()
    {
        // A disabled button doesn't stop the key, so an open window has to be checked here too.
        if (_window)
            return;
        this->View()->SetIsInteractable(false);
        OnOpen();
        _window = _viewsSystem->Show(Window);
        // Show may give none. Then there is no OnHide to wait for, so the button is enabled at
        // once and the next press tries again.
        if (_window)
            _window->OnHide.Add(this, &WindowButtonController::OnWindowHidden);
        else
            this->View()->SetIsInteractable(true);
    }
    void OnWindowHidden(Ref<IView>)
    {
        // Removed while _window still leads to the event. Otherwise a view object that is shown
        // again would collect one more handler at each opening.
        _window->OnHide.Remove(this, &WindowButtonController::OnWindowHidden);
        _window = nullptr;
        this->View()->SetIsInteractable(true);
    }

    Injected<Models::InputModel> _inputModel;
    Injected<ViewsSystem> _viewsSystem;
    Ref<IView> _window; // while it is open
};
} // namespace Game::Views
