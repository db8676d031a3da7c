/*
 * Derives the HUD's visibility from the cinematic and health models and writes it to the
 * HUDViewModel on the same object. Events serve merely as triggers: UpdateView reads the whole
 * state again each time, so their order doesn't matter. Awake has to fetch the models before
 * OnEnable subscribes to them.
 */
#include "core/ModelsSystem.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/hud/HUDView.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"

namespace Game::Controllers
{
using namespace Models;

// Hides the HUD while a cinematic runs or the player is dead.
class ActivateHUDViewController : public Component
{
public:
    void Awake() override
    {
        _viewModel = GetComponent<HUDViewModel>();
        _cinematicModel = Core::Model<CinematicModel>();
        _playerDeathModel = Core::Model<PlayerDeathModel>();
        _playerHealthModel = Core::Model<PlayerHealthModel>();
    }
    void OnEnable() override
    {
        Listen(_cinematicModel->OnCinematicActiveStateChanged, &ActivateHUDViewController::UpdateView);
        Listen(_playerHealthModel->OnChangeHealth, &ActivateHUDViewController::UpdateView);
        Listen(_playerDeathModel->OnRevival, &ActivateHUDViewController::UpdateView);
        Listen(_playerDeathModel->OnRevivalPrelim, &ActivateHUDViewController::UpdateView);
        // Catches up with changes that happened while the component was disabled and not
        // listening.
        UpdateView();
    }
    void OnDisable() override
    {
        // The view model may be absent here, whereas UpdateView relies on it.
        if (_viewModel)
            _viewModel->SetShow(false);
    }

private:
    void UpdateView() { _viewModel->SetShow(!_cinematicModel->CinematicStarted() && !_playerHealthModel->IsDead()); }

    Ref<HUDViewModel> _viewModel;
    Ref<CinematicModel> _cinematicModel;
    Ref<PlayerDeathModel> _playerDeathModel;
    Ref<PlayerHealthModel> _playerHealthModel;
};
REGISTER_TYPE(ActivateHUDViewController)
} // namespace Game::Controllers
