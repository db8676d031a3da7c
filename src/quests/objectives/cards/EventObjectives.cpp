#include "core/controllers/IController.h"
#include "quests/objectives/cards/ObjectiveCard.h"

namespace Game::Views
{
// Shows the objective of an event until it is reached. Nobody opens it yet.
class EventObjectiveProcessViewController : public ObjectiveCardController
{
};
REGISTER_TYPE(EventObjectiveProcessViewController)
} // namespace Game::Views

namespace Game::Controllers
{
// Has its place among the controllers, and nothing to do: an event's objective is neither shown nor ended.
class PlayerEventObjectivesController : public Core::Controllers::Controller
{
};
REGISTER_TYPE(PlayerEventObjectivesController)
} // namespace Game::Controllers
