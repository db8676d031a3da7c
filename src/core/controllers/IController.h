#pragma once

#include "engine/scene/Component.h"

namespace Core::Controllers
{
// A piece of game logic that runs while the current controllers state and modificators want it. ControllerID
// has its name.
class IController
{
public:
    virtual ~IController() = default;
    virtual void Enable() {}  // subscribes to what it needs
    virtual void Start() {}   // once all controllers of the same batch are enabled
    virtual void Disable() {} // undoes what else Enable did; what it listened to by Listen is over
    virtual void Destroy() {} // the application quits
};

// The usual controller. It is kept when it is disabled and used again as it is, so Enable sets everything up.
class Controller : public Object, public Subscriber, public IController
{
};

class StartOfComponentController : public IController
{
public:
    void Start() final { StartController(); }
    virtual void StartController() {}
};

// A controller that needs the callbacks of a component. It is destroyed when it is disabled. It starts as a controller
// in StartController, since Start would also be the component's.
class ComponentController : public Component, public StartOfComponentController
{
};
} // namespace Core::Controllers
