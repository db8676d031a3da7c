#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Lets other code find the button that opens the craft window.
class CraftButtonViewModel : public Component
{
public:
    Ref<GameObject> GetButton() const { return OnGetButton().value_or(nullptr); } // none while it isn't shown
    Hook<Ref<GameObject>()> OnGetButton;
};

// For the button itself, which needs no state so far.
class CraftInteractViewModel : public Component
{
};
} // namespace Game::Models
