#pragma once

#include "engine/object/Event.h"

// The interfaces between views and their controllers. The bases that features derive from are in ViewBase.h and
// ViewControllerBase.h.
namespace Game::Views
{
// A part of the screen that shows the data it is given and reports the player's actions, and knows nothing else of the
// game. Only ViewsSystem calls Show and Hide.
class IView
{
public:
    virtual ~IView() = default;
    virtual void Show() = 0;
    virtual void Hide() = 0;

    // Raised when it has finished showing, or hiding: for many views inside the call, for animated ones later.
    Event<Ref<IView>> OnShow;
    Event<Ref<IView>> OnHide;
};

// Implemented by views that are shown without a window controller, but can be left by the back action.
class IBackView
{
public:
    virtual ~IBackView() = default;
    virtual void Back() = 0;
};

// The data for one showing of a view: the base of the records that are passed to ViewsSystem::Show.
class IDataViewController : public Object
{
};

// Fills a view and reacts to its events, from Enable to Disable.
class IViewController
{
public:
    virtual ~IViewController() = default;
    virtual void Enable(Ref<IView> view) = 0;
    virtual void Disable() = 0;
};

// Implemented by controllers that take data. Set comes before Enable, and only when there is data.
class IViewControllerData
{
public:
    virtual ~IViewControllerData() = default;
    virtual void Set(std::shared_ptr<IDataViewController> data) = 0;
};
} // namespace Game::Views
