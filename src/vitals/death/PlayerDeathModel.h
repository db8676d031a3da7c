#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Tells when the player comes back to life.
class PlayerDeathModel : public Component
{
public:
    void Revival();       // a fresh start after the death was final
    void PrelimRevival(); // on the spot, or anew in the tutorial

    Event<> OnPreRevival; // before either of the others
    Event<> OnRevival;
    Event<> OnRevivalPrelim;
};
} // namespace Game::Models
