/*
 * Supplies the view's ID and the condition for showing it, and has visibility checked again on
 * enabling and on both revival events. It doesn't listen for death, so a subclass that must react
 * to it at once has to add that listener, as BloodEffectController does.
 */
#pragma once

#include "ui/views/ViewEnableController.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"

namespace Game::Controllers
{
// Keeps a piece of the HUD shown while the player is alive:
//     class CoinsInfoController : public AliveHudController<CoinsInfoView, ViewConfigID::CoinsInfo> {};
template <class V, ViewConfigID Id>
class AliveHudController : public ViewEnableController<V>
{
public:
    void Enable() override
    {
        // The base class depends on V, so its members are found only through this->.
        this->Listen(_playerDeathModel->OnRevival, &AliveHudController::OnRevived);
        this->Listen(_playerDeathModel->OnRevivalPrelim, &AliveHudController::OnRevived);
        this->UpdateViewVisible();
    }
    void Disable() override { this->Hide(); }

protected:
    // The enum keyword is needed because the method has the same name as its return type.
    enum ViewConfigID ViewConfigID() const override { return Id; }
    bool IsCanShow() const override { return !_playerHealthModel->IsDead(); }

private:
    void OnRevived() { this->UpdateViewVisible(); }

    Injected<Models::PlayerHealthModel> _playerHealthModel;
    Injected<Models::PlayerDeathModel> _playerDeathModel;
};
} // namespace Game::Controllers
