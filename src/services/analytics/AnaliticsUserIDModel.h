#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// The id by which the player's reports are known.
class AnaliticsUserIDModel : public Component
{
public:
    void ShowPoupup() { OnShowPopup(); }
    Event<> OnShowPopup;
};
} // namespace Game::Models
