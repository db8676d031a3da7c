#include "core/controllers/IController.h"
#include "engine/object/Injected.h"
#include "story/objectives/ObjectivesViewModel.h"
#include "story/tutorial/TutorialModel.h"
#include "story/tutorial/TutorialProgressModel.h"

namespace Game::Controllers
{
// Sends players who finished the tutorial before it taught building back to that lesson, once for each save. It must
// stay disabled while the game doesn't give the lesson.
class TutorialResetToConstructionController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        _tutorialModel->Init();
        if (_tutorialModel->IsComplete() && !_tutorialModel->ResetedToConstruction())
        {
            _tutorialModel->ResetToConstrution();
            _tutorialProgressModel->Init();
            _objectivesViewModel->Init();
            _tutorialProgressModel->SetLastTutorialStep(0);
            _objectivesViewModel->SetIsHas(1, true);
        }
        _tutorialModel->SetResetedToConstruction(true);
    }

private:
    Injected<Models::TutorialModel> _tutorialModel;
    Injected<Models::TutorialProgressModel> _tutorialProgressModel;
    Injected<Models::ObjectivesViewModel> _objectivesViewModel;
};
REGISTER_TYPE(TutorialResetToConstructionController)
} // namespace Game::Controllers
