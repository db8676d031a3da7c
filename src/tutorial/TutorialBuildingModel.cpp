/*
 * Keeps the ids of constructions made in tutorial mode and limits building until the tutorial is
 * complete. The model holds the data and the events, while the controller listens to those events
 * and answers them with the help of TutorialStage(). That method asks TutorialModel at each call,
 * so the limits end with completion and nothing has to be switched off.
 */
#include "tutorial/TutorialBuildingModel.h"

#include "base/framework/PartBehaviour.h"
#include "base/framework/SocketBehaviour.h"
#include "core/controllers/IController.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/object/Injected.h"
#include "tutorial/TutorialModel.h"

namespace Game::Models
{
REGISTER_TYPE(TutorialBuildingModel, Order::Model)
REGISTER_TYPE_AS("TutorialBuildingModel.Data", TutorialBuildingModel::Data)

void TutorialBuildingModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    // The key differs from the member's name. Data written under this key is found again only if
    // the key stays the same.
    fields("_tutorialModeConstructions", TutorialModeConstructionIds);
}

// True before the tutorial has started too, since only completion counts.
bool TutorialBuildingModel::TutorialStage() const
{
    return !Core::ModelsSystem::Instance()->Get<TutorialModel>()->IsComplete();
}

void TutorialBuildingModel::RegisterTutorialModeConstruction(std::uint32_t id)
{
    std::vector<std::uint32_t>& ids = _data->TutorialModeConstructionIds;
    // An id that is already listed causes no write, so registering it twice is harmless.
    if (std::ranges::find(ids, id) == ids.end())
        _data->WriteData([&] { ids.push_back(id); });
}
} // namespace Game::Models

namespace Game::Controllers
{
using Framewright::Runtimes::PartBehaviour;
using Framewright::Runtimes::PartType;
using Framewright::Runtimes::SocketBehaviour;

// During the tutorial, parts are only put against those of its own house.
class TutorialBuildingController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_tutorialBuildingModel->OnIsPlacementAllowed, &TutorialBuildingController::IsPlacementAllowed);
        Listen(_tutorialBuildingModel->OnCanPartSnap, &TutorialBuildingController::CanPartSnap);
    }

private:
    // An empty socket means that the part would stand free.
    bool IsPlacementAllowed(Ref<SocketBehaviour> socket) { return socket || !_tutorialBuildingModel->TutorialStage(); }
    bool CanPartSnap(const PartBehaviour& part)
    {
        return part.Type == PartType::Tutorial || !_tutorialBuildingModel->TutorialStage();
    }

    Injected<Models::TutorialBuildingModel> _tutorialBuildingModel;
};
REGISTER_TYPE(TutorialBuildingController)
} // namespace Game::Controllers
