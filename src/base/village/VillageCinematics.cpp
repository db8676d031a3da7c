/*
 * Carries the news of a finished town hall from the village model to a cutscene object in the
 * scene. The controller hears that a building process is complete and compares the house with the
 * town hall; the cinematics model then raises its event, and the component switches the cutscene
 * object on.
 */
#include "base/village/HouseBuilding.h"
#include "base/village/VillageBuildingModel.h"
#include "core/controllers/IController.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"

namespace Game
{
namespace Models
{
// Stands between the controller and the scene component, so that neither has to hold the other. It
// keeps no state: a start that nobody listens to is lost.
class VillageCinematicsModel : public Component
{
public:
    void HallCinematicStart() { OnHallCinematicStart(); }
    Event<> OnHallCinematicStart;
};
REGISTER_TYPE(VillageCinematicsModel, Order::Model)
} // namespace Models

// Switches the cutscene of the town hall on. It switches itself off at its end, by OnHallCinematicEnd.
class VillageCinematics : public Component
{
public:
    void OnHallCinematicEnd() { _hallUpgradeCutscene->SetActive(false); }

    void OnEnable() override
    {
        Listen(Core::Model<Models::VillageCinematicsModel>()->OnHallCinematicStart, &VillageCinematics::Play);
    }
    void Describe(Fields& fields) override { fields("hallUpgradeCutscene", _hallUpgradeCutscene); }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        // Listed by name next to the inherited methods, so the string is part of the contract with
        // whoever calls it that way.
        list("OnHallCinematicEnd", &VillageCinematics::OnHallCinematicEnd);
    }

private:
    void Play() { _hallUpgradeCutscene->SetActive(true); }

    Ref<GameObject> _hallUpgradeCutscene;
};
REGISTER_TYPE(VillageCinematics)

namespace Controllers
{
// Plays the cutscene whenever the town hall has been upgraded.
class VillageCinematicsController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_villageBuildingModel->OnCompleteBuildingProcess, &VillageCinematicsController::OnComplete);
    }

private:
    void OnComplete(Ref<HouseBuilding> house)
    {
        // Compares the object itself and not its type, so only the house that the model holds as
        // town hall starts the cutscene.
        if (house == _villageBuildingModel->Townhall())
            _villageCinematicsModel->HallCinematicStart();
    }

    Injected<Models::VillageBuildingModel> _villageBuildingModel;
    Injected<Models::VillageCinematicsModel> _villageCinematicsModel;
};
REGISTER_TYPE(VillageCinematicsController)
} // namespace Controllers
} // namespace Game
