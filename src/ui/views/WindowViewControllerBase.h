#pragma once

#include "core/ids/PlayerActions.h"
#include "core/InputModel.h"
#include "engine/object/Injected.h"
#include "ui/views/state/ViewsStateModel.h"
#include "ui/views/ViewControllerBase.h"

namespace Game
{
class AudioSystem;
}

namespace Game::Views
{
class ViewsSystem;

// Hides the view with the sound of a button.
void CloseByBackAction(AudioSystem& audioSystem, ViewsSystem& viewsSystem, const Ref<IView>& view);

// The base of controllers whose view the player can close by the back action, unless another view lies above it.
// Derived classes that override Show and Hide must call these.
template <class V, class D = void>
class WindowViewControllerBase : public ViewControllerBase<V, D>
{
protected:
    void Show() override
    {
        this->Listen(_inputModel->OnInput, PlayerActions::UIMenu_B, &WindowViewControllerBase::OnBackAction);
    }

    Injected<Models::InputModel> _inputModel;
    Injected<AudioSystem> _audioSystem;
    Injected<ViewsSystem> _viewsSystem;
    Injected<Models::ViewsStateModel> _viewsStateModel;

private:
    void OnBackAction()
    {
        if (_inputModel->IsTaken || !(_viewsStateModel->TopView() == Ref<IView>(this->View())))
            return;
        _inputModel->IsTaken = true;
        CloseByBackAction(*_audioSystem, *_viewsSystem, this->View());
    }
};
} // namespace Game::Views
