#pragma once

#include "control/look/RaycastData.h"
#include "items/definitions/SavableItem.h"

// Something that the player uses by giving items for it. The cursor shows the items, takes them, and calls Use.
class ItemsRelatedInteractableBase : public InteractableObject
{
public:
    // The kinds of items, each with the count that is needed.
    virtual std::vector<std::shared_ptr<Game::SavableItem>> RequiredItems() const = 0;
    virtual bool CanUse() const = 0;
    virtual void Use() = 0;
};
