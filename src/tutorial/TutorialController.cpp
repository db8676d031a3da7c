#include "core/controllers/IController.h"

namespace Game::Controllers
{
// Would lead through the tutorial by objectives. Its steps do so instead.
class TutorialController : public Core::Controllers::Controller
{
};
REGISTER_TYPE(TutorialController)
} // namespace Game::Controllers
