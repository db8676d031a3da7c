#pragma once

#include "engine/scene/SceneEvent.h"

namespace Game
{
// At the root of each creature that is made from a template. The code that makes it calls Init when everything is set.
class IInitable
{
public:
    virtual ~IInitable() = default;
    virtual void Init(bool setActiveOnInit) = 0;
};

class Initable : public Component, public IInitable
{
public:
    void Init(bool setActiveOnInit) override;
};

class InitableWithEvents : public Initable
{
public:
    void Init(bool setActiveOnInit) override;
    void Describe(Fields& fields) override { fields("_preEvents", _preEvents); }

private:
    SceneEvent _preEvents;
};
} // namespace Game
