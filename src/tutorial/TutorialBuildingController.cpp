/*
 * Answers two questions that TutorialBuildingModel raises as events: whether a part may be placed,
 * and whether it can snap. Both answers are yes once TutorialStage() is false.
 */
#include "base/framework/PartBehaviour.h"
#include "base/framework/SocketBehaviour.h"
#include "core/controllers/IController.h"
#include "story/tutorial/TutorialBuildingModel.h"

namespace Game::Controllers
{
using Framewright::Runtimes::PartBehaviour;
using Framewright::Runtimes::PartType;
using Framewright::Runtimes::SocketBehaviour;

// Allows the player to attach building parts only to those of the tutorial's house until the tutorial is complete.
class TutorialBuildingController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_tutorialBuildingModel->OnIsPlacementAllowed, &TutorialBuildingController::IsPlacementAllowed);
        Listen(_tutorialBuildingModel->OnCanPartSnap, &TutorialBuildingController::CanPartSnap);
    }

private:
    // During the tutorial a part needs a socket, so placing it freely is refused.
    bool IsPlacementAllowed(Ref<SocketBehaviour> socket) { return socket || !_tutorialBuildingModel->TutorialStage(); }
    bool CanPartSnap(const PartBehaviour& part)
    {
        // The type is checked first: parts of type Tutorial can snap at any time, others only
        // after the stage.
        return part.Type == PartType::Tutorial || !_tutorialBuildingModel->TutorialStage();
    }

    Injected<Models::TutorialBuildingModel> _tutorialBuildingModel;
};
REGISTER_TYPE(TutorialBuildingController)
} // namespace Game::Controllers
