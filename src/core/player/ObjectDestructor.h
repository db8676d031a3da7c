#pragma once

#include "engine/scene/Component.h"

namespace Sundrift
{
// Destroys its object after a while.
class ObjectDestructor : public Component
{
public:
    void Awake() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    void DestroyObject();

    float m_TimeOut = 1;
    bool m_DetachChildren = false; // the children aren't destroyed
};
} // namespace Sundrift
