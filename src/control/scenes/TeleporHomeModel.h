#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Offers the player a free way home. A controller asks them a little later.
class TeleporHomeModel : public Component
{
public:
    Event<> OnShowPopup;
    void ShowPopup() { OnShowPopup(); }
    float ShowDelay() const { return showDelay; } // seconds

    void Describe(Fields& fields) override { fields("showDelay", showDelay); }

private:
    float showDelay = 5;
};
} // namespace Game::Models
