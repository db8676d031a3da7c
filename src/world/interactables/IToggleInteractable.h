#pragma once

#include "engine/object/Event.h"

// Something that the player switches on and off.
class IToggleInteractable
{
public:
    virtual ~IToggleInteractable() = default;
    virtual bool On() const = 0;
    virtual void Interact() = 0;
    Event<> OnInteract;
};
