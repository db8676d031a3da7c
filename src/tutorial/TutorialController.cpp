#include "core/controllers/IController.h"

namespace Game::Controllers
{
// Would lead through the tutorial by objectives. Its steps do so instead.
class TutorialController : public Core::Controllers::Controller
{
};
REGISTER_TYPE(TutorialController)

// Would introduce the objectives after it.
class PostTutorialController : public Core::Controllers::Controller
{
};
REGISTER_TYPE(PostTutorialController)
} // namespace Game::Controllers
