/*
 * Makes up for the skipped building steps: when TutorialModel raises OnSkipTutorial, the shelter
 * upgrade is completed if needed and the dock is built.
 */
#include "base/shelter/SheltersModel.h"
#include "base/shelter/ShelterUpgradeModel.h"
#include "base/village/dock/ConstructionDockModel.h"
#include "core/controllers/IController.h"
#include "engine/object/Injected.h"
#include "story/tutorial/TutorialModel.h"

namespace Game::Controllers
{
// Gives players who skip the tutorial the home that they would have built in it.
class TutorialSkipController : public Core::Controllers::Controller
{
public:
    void Enable() override { Listen(_tutorialModel->OnSkipTutorial, &TutorialSkipController::OnSkip); }

private:
    void OnSkip()
    {
        // A player who already has an active shelter keeps it as it is. The dock doesn't depend on
        // this check.
        if (_sheltersModel->ShelterActive() == ShelterModelID::None)
            _shelterUpgradeModel->CompleteUpgrad();
        _constructionDockModel->BuildDock();
    }

    Injected<Models::TutorialModel> _tutorialModel;
    Injected<Models::SheltersModel> _sheltersModel;
    Injected<Models::ShelterUpgradeModel> _shelterUpgradeModel;
    Injected<Models::ConstructionDockModel> _constructionDockModel;
};
REGISTER_TYPE(TutorialSkipController)
} // namespace Game::Controllers
