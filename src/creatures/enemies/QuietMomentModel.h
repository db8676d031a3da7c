#pragma once

#include "engine/scene/Component.h"

namespace Game::Models
{
// What comes by itself, such as a film, waits here until the player's fight is over:
//     co_await Core::Model<Models::QuietMomentModel>()->Await();
class QuietMomentModel : public Component
{
public:
    // Ends at once if nobody is after the player, and after a while in any case. A dead player is left alone until he
    // lives again, and a cinematic isn't cut short.
    Routine Await();
};
} // namespace Game::Models
