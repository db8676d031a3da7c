#include "core/controllers/IController.h"

namespace Game::Controllers
{
// Of objectives that events of the game give, see PlayerEventObjectivesModel. Whoever gives one follows it alone as
// yet.
class PlayerEventObjectivesController : public Core::Controllers::Controller
{
};
REGISTER_TYPE(PlayerEventObjectivesController)
} // namespace Game::Controllers
