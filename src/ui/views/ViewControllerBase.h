#pragma once

#include "engine/scene/Component.h"
#include "ui/views/IView.h"

#include <typeinfo>

namespace Game::Views
{
// The base of the controller of a view V; with D, it takes data of that class. It is kept and used again for later
// showings: Show subscribes to events and fills the view, and Hide removes exactly those subscriptions. Its Injected
// members are filled before.
template <class V, class D = void>
class ViewControllerBase;

template <class V>
class ViewControllerBase<V, void> : public Component, public IViewController
{
public:
    void Enable(Ref<IView> view) final
    {
        _view = Ref<V>(&dynamic_cast<V&>(*view), view.Identity());
        Show();
    }
    void Disable() final
    {
        StopListening();
        Hide();
    }

    // The view of this showing, or of the last one.
    const Ref<V>& View() const { return _view; }

protected:
    virtual void Show() = 0;
    virtual void Hide() {}

private:
    Ref<V> _view;
};

template <class V, class D>
class ViewControllerBase : public ViewControllerBase<V>, public IViewControllerData
{
public:
    void Set(std::shared_ptr<IDataViewController> data) final
    {
        auto own = std::dynamic_pointer_cast<D>(data);
        if (data && !own)
            throw std::bad_cast();
        _data = std::move(own);
    }

    // The data of this showing, or else the last data that it was given.
    const std::shared_ptr<D>& Data() const { return _data; }

private:
    std::shared_ptr<D> _data;
};
} // namespace Game::Views
