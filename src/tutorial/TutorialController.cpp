#include "core/controllers/IController.h"
#include "story/tutorial/TutorialModel.h"

namespace Game::Controllers
{
// There is no tutorial to play yet, and much waits for its end: a new game begins after it.
class TutorialController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        if (_tutorialModel->IsComplete())
            return;
        _tutorialModel->StartTutorial();
        _tutorialModel->SkipTutorial();
    }

private:
    Injected<Models::TutorialModel> _tutorialModel;
};
REGISTER_TYPE(TutorialController)
} // namespace Game::Controllers
