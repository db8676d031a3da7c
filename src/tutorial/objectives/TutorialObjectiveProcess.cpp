#include "quests/objectives/cards/ObjectiveCard.h"
#include "story/tutorial/TutorialModel.h"

namespace Game::Views
{
// Shows an objective of the tutorial until it is complete or the tutorial is skipped.
class TutorialObjectiveProcessViewController : public ObjectiveCardController
{
protected:
    void Show() override
    {
        ObjectiveCardController::Show();
        Listen(_tutorialModel->OnSkipTutorial, &TutorialObjectiveProcessViewController::EndCompleted);
    }

private:
    Injected<Models::TutorialModel> _tutorialModel;
};
REGISTER_TYPE(TutorialObjectiveProcessViewController)
} // namespace Game::Views
