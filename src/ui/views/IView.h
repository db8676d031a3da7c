#pragma once

#include "engine/object/Event.h"

// What views and their controllers owe each other. The bases that features derive from are in ViewBase.h and
// ViewControllerBase.h.
namespace Game::Views
{
// A piece of the screen that shows what it is told and reports what the player does to it, and knows nothing of the
// game. Only ViewsSystem calls Show and Hide.
class IView
{
public:
    virtual ~IView() = default;
    virtual void Show() = 0;
    virtual void Hide() = 0;

    // It has finished showing, or hiding: for many views inside the call, for animated ones later.
    Event<Ref<IView>> OnShow;
    Event<Ref<IView>> OnHide;
};

// Implemented by views that somebody without a window controller shows, and the player can leave by the back action.
class IBackView
{
public:
    virtual ~IBackView() = default;
    virtual void Back() = 0;
};

// What a view is to show this time: the base of the records that are handed to ViewsSystem::Show.
class IDataViewController : public Object
{
};

// Fills a view and reacts to it, from Enable to Disable.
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
