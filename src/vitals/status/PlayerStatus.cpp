/*
 * Shows an icon for each condition that troubles the player and takes it away when the condition
 * ends. Show ties the events of the vital models to small handlers and then reads the present
 * state; the handlers work through SetShown, which alone changes the map of icons. The icon of a
 * coming attack also depends on whether the environment clock runs, so a flag in
 * PlayerStatusViewModel remembers the announcement while the icon is away.
 */
#include "core/ids/ViewConfigID.h"
#include "core/Order.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/RectTransform.h"
#include "ui/views/ViewBase.h"
#include "ui/views/ViewControllerBase.h"
#include "vitals/cold/PlayerWarmModel.h"
#include "vitals/consumption/PlayerBleedingDamagerModel.h"
#include "vitals/consumption/PlayerPoisonDamagerModel.h"
#include "vitals/food/PlayerFoodModel.h"
#include "vitals/health/AliveHudController.h"
#include "vitals/status/PlayerStatusModels.h"
#include "vitals/water/PlayerWaterModel.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerStatusViewModel, Order::Model)
REGISTER_TYPE(AttackDelayStatusViewModel, Order::Model)
} // namespace Game::Models

namespace Game::Views
{
using namespace Models;

// A column of icons for conditions that weaken the player, or are about to.
class PlayerStatusView : public ViewBase
{
public:
    const Ref<Transform>& ViewsContainer() const { return _viewsContainer; }
    void Describe(Fields& fields) override { fields("_viewsContainer", _viewsContainer); }

private:
    Ref<Transform> _viewsContainer;
};
REGISTER_TYPE(PlayerStatusView)

class PlayerStatusViewController : public ViewControllerBase<PlayerStatusView>
{
private:
    void Show() override;
    void Hide() override;
    void SetShown(ViewConfigID icon, bool isShown);

    void OnStartColding() { SetShown(ViewConfigID::ColdStatus, true); }
    void OnStopColding() { SetShown(ViewConfigID::ColdStatus, false); }
    void OnStartThirsting() { SetShown(ViewConfigID::ThirstStatus, true); }
    void OnStopThirsting() { SetShown(ViewConfigID::ThirstStatus, false); }
    void OnStartHungering() { SetShown(ViewConfigID::HungerStatus, true); }
    void OnStopHungering() { SetShown(ViewConfigID::HungerStatus, false); }
    void OnChangeBleeding() { SetShown(ViewConfigID::Bleeding, _bleedingModel->IsBleeding()); }
    void OnAddPoison() { SetShown(ViewConfigID::Poisoning, true); }
    void OnEndPoison() { SetShown(ViewConfigID::Poisoning, false); }

    void OnStartWaitAttack();
    void OnEndWaitAttack();
    void OnEnableEnviroTime();
    void OnDisableEnviroTime() { SetShown(ViewConfigID::AttackDelayStatus, false); }

    Injected<PlayerWaterModel> _waterModel;
    Injected<PlayerFoodModel> _foodModel;
    Injected<PlayerWarmModel> _warmModel;
    Injected<PlayerPoisonDamagerModel> _poisonModel;
    Injected<PlayerBleedingDamagerModel> _bleedingModel;
    Injected<AttackDelayStatusViewModel> _attackDelayModel;
    Injected<PlayerStatusViewModel> _playerStatusModel;
    Injected<ViewsSystem> _viewsSystem;
    // Being in this map is what counts as shown, so a condition has at most one icon.
    std::map<ViewConfigID, Ref<ViewBase>> _icons; // the icons that are shown
};
REGISTER_TYPE(PlayerStatusViewController)

void PlayerStatusViewController::Show()
{
    using Self = PlayerStatusViewController;
    _playerStatusModel->Column = View()->GetComponent<RectTransform>();
    Listen(_warmModel->OnStartColding, &Self::OnStartColding);
    Listen(_warmModel->OnStopColding, &Self::OnStopColding);
    Listen(_waterModel->OnStartThirsting, &Self::OnStartThirsting);
    Listen(_waterModel->OnStopThirsting, &Self::OnStopThirsting);
    Listen(_foodModel->OnStartHungering, &Self::OnStartHungering);
    Listen(_foodModel->OnStopHungering, &Self::OnStopHungering);
    Listen(_bleedingModel->OnChangeHitFrom, &Self::OnChangeBleeding);
    Listen(_poisonModel->OnAddPosion, &Self::OnAddPoison);
    // An antidote removes the icon at once; if OnEndPoison follows, SetShown finds nothing left to
    // do.
    Listen(_poisonModel->OnAddAntidote, &Self::OnEndPoison);
    Listen(_poisonModel->OnEndPoison, &Self::OnEndPoison);
    Listen(_attackDelayModel->OnStartWaitAttack, &Self::OnStartWaitAttack);
    Listen(_attackDelayModel->OnEndWaitAttack, &Self::OnEndWaitAttack);
    Listen(_playerStatusModel->OnEnableEnviroTime, &Self::OnEnableEnviroTime);
    Listen(_playerStatusModel->OnDisableEnviroTime, &Self::OnDisableEnviroTime);

    // A condition that began before the listeners were added has already sent its event, so the
    // present state is read once here.
    SetShown(ViewConfigID::ColdStatus, _warmModel->IsColding());
    SetShown(ViewConfigID::ThirstStatus, _waterModel->IsThirsting());
    SetShown(ViewConfigID::HungerStatus, _foodModel->IsHungering());
    SetShown(ViewConfigID::Bleeding, _bleedingModel->IsBleeding());
    SetShown(ViewConfigID::Poisoning, _poisonModel->IsHasPoison());
}

void PlayerStatusViewController::Hide()
{
    // Clears the flag along with the icon, so a later OnEnableEnviroTime does not bring the icon
    // back until an attack is announced anew.
    OnEndWaitAttack();
    // SetShown erases the entry, so the first one is looked up anew in each round.
    while (!_icons.empty())
        SetShown(_icons.begin()->first, false);
}

void PlayerStatusViewController::SetShown(ViewConfigID icon, bool isShown)
{
    const auto shown = _icons.find(icon);
    // Asking for the present state does nothing, so repeated events never add a second icon. Past
    // this check, hiding implies that shown points to an entry.
    if (isShown == (shown != _icons.end()))
        return;
    if (!isShown)
    {
        _viewsSystem->Hide(shown->second);
        _icons.erase(shown);
        return;
    }
    // If no view comes back, nothing is stored, and the next request for this icon tries again.
    if (const auto view = _viewsSystem->Show<ViewBase>(icon, View()->ViewsContainer()))
        _icons.emplace(icon, view);
    // Keeps the attack icon the first child of the container, whatever was added after it.
    if (const auto attack = _icons.find(ViewConfigID::AttackDelayStatus); attack != _icons.end())
        attack->second->GetTransform().SetAsFirstSibling();
}

void PlayerStatusViewController::OnStartWaitAttack()
{
    // The old value of the flag is returned while the new one is set, so only the first of several
    // announcements goes further.
    if (!std::exchange(_playerStatusModel->IsShowingAttackDelayView, true))
        SetShown(ViewConfigID::AttackDelayStatus, true);
}

void PlayerStatusViewController::OnEndWaitAttack()
{
    if (std::exchange(_playerStatusModel->IsShowingAttackDelayView, false))
        SetShown(ViewConfigID::AttackDelayStatus, false);
}

void PlayerStatusViewController::OnEnableEnviroTime()
{
    // Say an attack is announced and the clock then stops: the icon goes but the flag stays true,
    // so the icon returns here. Had the wait ended meanwhile, the flag would be false and nothing
    // would appear.
    SetShown(ViewConfigID::AttackDelayStatus, _playerStatusModel->IsShowingAttackDelayView);
}
} // namespace Game::Views

namespace Game::Controllers
{
class PlayerStatusController : public AliveHudController<Views::PlayerStatusView, ViewConfigID::PlayerStatus>
{
};
REGISTER_TYPE(PlayerStatusController)
} // namespace Game::Controllers
