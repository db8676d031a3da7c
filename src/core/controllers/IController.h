#pragma once

#include "engine/scene/Component.h"

namespace Core::Controllers
{
// A piece of game logic that runs while the current controllers state and modificators want it. Its name is in
// ControllerID.
class IController
{
public:
    virtual ~IController() = default;
    virtual void Enable() {}  // subscribes to what it needs
    virtual void Start() {}   // once all controllers of the same batch are enabled
    virtual void Disable() {} // undoes the rest of Enable; Listen's subscriptions have already ended
    virtual void Destroy() {} // the application quits
};

// The usual controller. It is kept and used again after it was disabled, so Enable must set everything up.
class Controller : public Object, public Subscriber, public IController
{
};

class StartOfComponentController : public IController
{
public:
    void Start() final { StartController(); }
    virtual void StartController() {}
};

// A controller that needs the callbacks of a component. It is destroyed when it is disabled. It overrides
// StartController instead of Start, which belongs to the component.
class ComponentController : public Component, public StartOfComponentController
{
};
} // namespace Core::Controllers
