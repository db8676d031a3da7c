#include "control/scenes/PlayerScenesModel.h"
#include "core/controllers/ControllersModel.h"
#include "core/controllers/IController.h"
#include "core/controllers/Modificators.h"

namespace Game::Controllers
{
using namespace Core::Controllers;
using Models::PlayerScenesModel;

// Applies the location modificator of the scene in which the player is.
class SceneControllerActivationController : public Controller
{
public:
    void Enable() override
    {
        Listen(_playerScenesModel->OnPreEnvironmentLoaded, &SceneControllerActivationController::OnLoaded);
        Listen(_playerScenesModel->OnPreEnvironmentChange, &SceneControllerActivationController::OnChange);
    }

private:
    void OnLoaded()
    {
        _controllersModel->ApplyModificator(
            (*_locationModificatorsProvider)[_playerScenesModel->ActiveEnvironmentSceneID()]);
    }
    // Undoes the old scene's modificator before the scene goes.
    void OnChange() { _controllersModel->ApplyModificator(_locationModificatorsProvider->GetNullValue()); }

    Injected<PlayerScenesModel> _playerScenesModel;
    Injected<ControllersModel> _controllersModel;
    Injected<LocationModificatorsProvider> _locationModificatorsProvider;
};
REGISTER_TYPE(SceneControllerActivationController)
} // namespace Game::Controllers
