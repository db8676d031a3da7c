#pragma once

#include "core/controllers/IController.h"
#include "core/ids/Ids.h"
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
    // The shown one, or none.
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
            Forget(); // it may fade out while another one comes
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
        _isHiding = true;
        if (wasShown)
            _viewsSystem->Hide(_view);
        _isHiding = false;
        OnHide();
        if (wasShown && !_view)
            OnHideView();
    }

    virtual void OnShow() {}     // also when the view was there already
    virtual void OnHide() {}     // also when there was none
    virtual void OnShowView() {} // with a view
    virtual void OnHideView() {} // when the view is gone, whoever hid it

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
    bool _isHiding = false; // by this controller: it tells of it when it has done so
};
} // namespace Game::Controllers
