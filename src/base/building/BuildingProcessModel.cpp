/*
 * Passes the game's building commands on to the one BuilderBehaviour and answers the events it
 * raises when a part is placed. Place starts the round by calling PlacePrefab. OnPrePlacePart
 * supplies a newly created world object for the part, and OnPlacedPart reports the result through
 * the events of the model.
 */
#include "base/building/BuildingProcessModel.h"

#include "base/framework/BuilderBehaviour.h"
#include "base/framework/SocketBehaviour.h"
#include "core/controllers/IController.h"
#include "core/Order.h"
#include "engine/math/Math.h"
#include "engine/object/Injected.h"
#include "world/objects/WorldObjectCreator.h"

using namespace Framewright::Runtimes;

namespace Game::Models
{
REGISTER_TYPE(BuildingProcessModel, Order::Model)

void BuildingProcessModel::StartBuild()
{
    BuilderBehaviour::Instance()->ChangeMode(BuildMode::Placement);
    // Mode and flag are set before the event, so its listeners can already select and place parts.
    _isBuildingEnabled = true;
    OnBuildingStarted();
}

void BuildingProcessModel::CancelBuild()
{
    BuilderBehaviour::Instance()->ChangeMode(BuildMode::None);
    _isBuildingEnabled = false;
    OnBuildingEnded();
}

void BuildingProcessModel::SelectBuildItem(const Ref<Part>& part)
{
    BuilderBehaviour::Instance()->SelectPrefab(part);
}

void BuildingProcessModel::SelectBuildItem(int id)
{
    BuilderBehaviour::Instance()->SelectPrefab(id);
}

Ref<PartBehaviour> BuildingProcessModel::SelectedPart() const
{
    return BuilderBehaviour::Instance()->SelectedPrefab();
}

void BuildingProcessModel::Place()
{
    // What counts is the builder's own mode, not _isBuildingEnabled, so a mode changed elsewhere
    // is respected.
    if (BuilderBehaviour::Instance()->CurrentMode() == BuildMode::Placement)
        BuilderBehaviour::Instance()->PlacePrefab();
}

void BuildingProcessModel::Rotate(float x, float y, float z)
{
    if (BuilderBehaviour::Instance()->CurrentMode() == BuildMode::Placement)
        BuilderBehaviour::Instance()->RotatePreview({x, y, z});
}
} // namespace Game::Models

namespace Game::Controllers
{
// Makes a saved world object of each part that is built.
class BuildingProcessController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(EventHandlers::OnPrePlacePart, &BuildingProcessController::OnPrePlacePart);
        Listen(EventHandlers::OnPlacedPart, &BuildingProcessController::OnPlacedPart);
    }

private:
    Ref<GameObject> OnPrePlacePart(PartBehaviour& part, const Vector3& position, const Vector3& eulerAngles)
    {
        // The part must carry a WorldObjectModel, whose id decides which object is created.
        return _worldObjectCreator
            ->Create(part.GetComponent<WorldObjectModel>()->WorldObjectID(), position, Math::FromEuler(eulerAngles))
            .GetGameObject();
    }
    void OnPlacedPart(PartBehaviour& part, Ref<SocketBehaviour> socket)
    {
        _buildingProcessModel->PlacePart();
        // A part placed without a socket skips this. Otherwise one offset with a custom scale, of
        // however many the socket has, is enough to hand the part's scale to its world object.
        if (socket && std::ranges::any_of(socket->PartOffsets(), &PartOffset::UseCustomScale))
            part.GetComponent<WorldObjectModel>()->SetScale(part.GetTransform().LocalScale());
        // Stability is reported in addition to PlacePart, which is raised for every placed part,
        // and only after the scale is set.
        if (part.CheckStability())
            _buildingProcessModel->PlacePartStable(part.GetGameObject());
    }

    Injected<Models::BuildingProcessModel> _buildingProcessModel;
    Injected<WorldObjectCreator> _worldObjectCreator;
};
REGISTER_TYPE(BuildingProcessController)
} // namespace Game::Controllers
