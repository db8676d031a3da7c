#pragma once

#include "control/look/RaycastData.h"
#include "items/definitions/SavableItem.h"

// Something that the player uses by giving items for it. The cursor shows what is needed, takes it, and calls Use.
class ItemsRelatedInteractableBase : public InteractableObject
{
public:
    // Each tells its kind by its id, and by its count how many are needed.
    virtual std::vector<std::shared_ptr<Game::SavableItem>> RequiredItems() const = 0;
    virtual bool CanUse() const = 0;
    virtual void Use() = 0;
};
