#include "core/controllers/IController.h"
#include "quests/objectives/cards/ObjectiveCard.h"

namespace Game::Views
{
// Shows the objective of an event until it is complete. The game doesn't use this view yet.
class EventObjectiveProcessViewController : public ObjectiveCardController
{
};
REGISTER_TYPE(EventObjectiveProcessViewController)
} // namespace Game::Views

namespace Game::Controllers
{
// Does nothing, as the objectives of events are neither shown nor ended yet. The list of controllers names this class.
class PlayerEventObjectivesController : public Core::Controllers::Controller
{
};
REGISTER_TYPE(PlayerEventObjectivesController)
} // namespace Game::Controllers
