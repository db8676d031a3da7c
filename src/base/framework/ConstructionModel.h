#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Reports every part that the player builds, by its name.
class ConstructionModel : public Component
{
public:
    void PlacePart(const std::string& partId) { OnPlacePart(partId); }
    Event<const std::string&> OnPlacePart;

    // The builder asks whether the player can pay for the part that it shows. Without an answer he can.
    Hook<bool()> OnCanPay;
};
} // namespace Game::Models
