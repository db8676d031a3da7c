#pragma once

#include "engine/scene/Component.h"

namespace Game
{
// Something that can be set off. Designers combine these to say what a lever, a trap or a gate does.
class Activatable : public Component
{
public:
    virtual void OnActivate() = 0;
};
} // namespace Game
