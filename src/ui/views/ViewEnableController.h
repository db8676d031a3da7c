#pragma once

#include "core/controllers/IController.h"
#include "core/ids/Ids.h"
#include "engine/object/Flag.h"
#include "engine/object/Injected.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Controllers
{
// Keeps one view shown for as long as a condition holds. A derived class calls UpdateViewVisible in Enable and whenever
// the condition may have changed.
template <class V>
class ViewEnableController : public Core::Controllers::Controller
{
public:
    // The view while it is shown, or none.
    const Ref<V>& View() const { return _view; }

protected:
    virtual enum ViewConfigID ViewConfigID() const = 0;
    virtual bool IsCanShow() const = 0;
    virtual std::shared_ptr<Views::IDataViewController> Data() const { return {}; }

    void UpdateViewVisible()
    {
        if (IsCanShow())
            Show();
        else
            Hide();
    }
    void Show()
    {
        if (_view && !_viewsSystem->IsShown(_view))
            Forget(); // the old view may still fade out while a new one is shown
        if (!_view)
        {
            _view = _viewsSystem->Show<V>(ViewConfigID(), Data());
            if (_view)
                _view->OnHide.Add(this, &ViewEnableController::OnHideHandler);
        }
        OnShow();
        if (_view)
            OnShowView();
    }
    void Hide()
    {
        const bool wasShown = static_cast<bool>(_view);
        if (wasShown)
        {
            const Flag hiding(_isHiding);
            _viewsSystem->Hide(_view);
        }
        OnHide();
        if (wasShown && !_view)
            OnHideView();
    }

    virtual void OnShow() {}     // also if the view was already shown
    virtual void OnHide() {}     // also if there was no view
    virtual void OnShowView() {} // only if there is a view
    virtual void OnHideView() {} // when the view is gone, whatever has hidden it

    Injected<Views::ViewsSystem> _viewsSystem;

private:
    void OnHideHandler(Ref<Views::IView>)
    {
        Forget();
        if (!_isHiding)
            OnHideView();
    }
    void Forget()
    {
        _view->OnHide.Remove(this, &ViewEnableController::OnHideHandler);
        _view = nullptr;
    }

    Ref<V> _view;
    bool _isHiding = false; // Hide itself calls OnHideView then
};
} // namespace Game::Controllers
