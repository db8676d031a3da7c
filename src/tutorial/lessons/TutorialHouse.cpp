/*
 * Guides the building of the tutorial house part by part and keeps the progress in
 * TutorialHouseModel. Once the environment has loaded, a controller compares the tutorial's step
 * with the step of its own part and marks the part as needed or not; later changes reach it as
 * events from the model. While the part is needed, its sockets are checked at each update, and
 * when all are occupied the part is reported as built. A trigger zone tells the same model that
 * the player has arrived.
 */
#include "base/framework/PartBehaviour.h"
#include "base/framework/SocketBehaviour.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/ModelsSystem.h"
#include "core/update/UpdateModels.h"
#include "engine/physics/Collider.h"
#include "engine/scene/GameObject.h"
#include "story/tutorial/TutorialHouseModel.h"
#include "story/tutorial/TutorialModel.h"
#include "tutorial/lessons/ConstructionLessons.h"

// The small house that the player builds in the construction lesson.
namespace Game
{
using namespace Models;
using Framewright::Runtimes::PartBehaviour;
using Framewright::Runtimes::SocketBehaviour;

// One part of the house: shows a ghost while it is the next to build, and notices when all its places are built.
class TutorialHouseController : public Component
{
public:
    using TutorialHousePart = TutorialHouseModel::TutorialHousePart;

    void OnEnable() override
    {
        // The handler below reads and sets parts in this model, so it is initialised before an
        // environment can load.
        Model()->Init();
        Listen(Core::Model<PlayerScenesModel>()->OnEnvironmentLoaded, &TutorialHouseController::OnEnvironmentLoaded);
    }
    void Describe(Fields& fields) override
    {
        fields("housePart", _housePart);
        fields("_partBehavior", _partBehavior);
        fields("_ghostObject", _ghostObject);
    }

private:
    static Ref<TutorialHouseModel> Model() { return Core::Model<TutorialHouseModel>(); }

    int PartStep() const // the step of the tutorial for this part
    {
        const auto tutorial = Core::Model<TutorialModel>();
        switch (_housePart)
        {
        case TutorialHousePart::Foundation:
            return tutorial->BuildFoundationStep();
        case TutorialHousePart::Walls:
            return tutorial->BuildWallsStep();
        case TutorialHousePart::Roof:
            return tutorial->BuildRoofStep();
        case TutorialHousePart::Door:
            return tutorial->BuildDoorStep();
        case TutorialHousePart::None:
            break;
        }
        return 0;
    }
    void OnEnvironmentLoaded()
    {
        const auto tutorial = Core::Model<TutorialModel>();
        Model()->SetNeedBuildPart(_housePart, !tutorial->IsComplete() && tutorial->Step() == PartStep());
        Listen(Core::Model<GameUpdateModel>()->OnUpdate, &TutorialHouseController::OnUpdate);
        Listen(Model()->NeedBuildPartChanged, &TutorialHouseController::OnNeedChanged);
        Listen(Model()->OnPartBuilded, &TutorialHouseController::OnPartBuilt);
        if (Model()->GetNeedBuildPart(_housePart))
            SetNeedBuildPart(true);
        // Comes last so that a part already built wins: its ghost is hidden even if the step still
        // asks for it.
        if (Model()->IsBuilded(_housePart))
            SetNeedBuildPart(false);
    }
    void OnNeedChanged(TutorialHousePart part, bool isNeeded)
    {
        if (part == _housePart)
            SetNeedBuildPart(isNeeded);
    }
    void OnPartBuilt(TutorialHousePart part)
    {
        if (part == _housePart)
            SetNeedBuildPart(false);
    }
    void SetNeedBuildPart(bool isNeeded)
    {
        _needBuildPart = isNeeded;
        _ghostObject->SetActive(isNeeded);
        _partBehavior->GetGameObject().SetActive(isNeeded);
    }
    void OnUpdate()
    {
        // Each socket is checked against the part of its first offset, so it needs at least one.
        // With four sockets, three occupied ones keep the ghost; a part without sockets would
        // count as built at once.
        if (!_needBuildPart || !std::ranges::all_of(
                                   _partBehavior->Sockets(), [](const Ref<SocketBehaviour>& socket)
                                   { return socket->CheckOccupancy(*socket->PartOffsets().front().Part); }))
            return;
        // Cleared before the report, so that whoever hears that the part is built no longer finds
        // it needed.
        Model()->SetNeedBuildPart(_housePart, false);
        Model()->BuildPart(_housePart);
    }

    TutorialHousePart _housePart = TutorialHousePart::None;
    Ref<PartBehaviour> _partBehavior; // the part is complete when all its sockets are used
    Ref<GameObject> _ghostObject;
    bool _needBuildPart = false;
};
REGISTER_TYPE(TutorialHouseController)

// The zone beside the house, until the tutorial is complete.
class TutorialHousePlayerTrigger : public ConstructionTutorialPlayerTrigger
{
public:
    void OnEnable() override
    {
        const auto tutorial = Core::Model<TutorialModel>();
        // Returns before the base class subscribes, as Rearm would otherwise switch the collider
        // on again.
        if (tutorial->IsComplete())
            return triggerCollider->SetEnabled(false);
        ConstructionTutorialPlayerTrigger::OnEnable();
        Listen(tutorial->OnComplete, &TutorialHousePlayerTrigger::OnComplete);
    }

private:
    void Tell() override { Core::Model<TutorialHouseModel>()->PlayerEnterConstructionZone(); }
    void OnComplete()
    {
        // Switching off isn't enough: the next journey or revival would call Rearm, so the
        // listening ends as well.
        triggerCollider->SetEnabled(false);
        StopListening();
    }
};
REGISTER_TYPE(TutorialHousePlayerTrigger)
} // namespace Game
