#pragma once

#include "core/controllers/IController.h"
#include "core/ids/ViewConfigID.h"
#include "engine/object/Injected.h"
#include "services/offers/StarterPackModel.h"
#include "services/offers/StarterPackViews.h"
#include "ui/views/ViewEnableController.h"

namespace Game::Models
{
class CinematicModel;
class CoroutineModel;
class GameTimeModel;
class GameUpdateModel;
class PlayerDeathModel;
class PlayerHealthModel;
class PurchasersStoreModel;
class RealTimeModel;
class TutorialModel;
} // namespace Game::Models

namespace Game::Controllers
{
// Opens the offer of the starter pack, counts down its time and shows its popup now and then. The game doesn't use it:
// nothing happens until MainLogic is called.
class StarterPackController : public Core::Controllers::Controller
{
public:
    void MainLogic();
    void Disable() override;

private:
    using Shown = void (Models::StarterPackModel::*)();

    void OnTimeReady();
    void OnTimeError(const std::string&) { _isCounting = false; }
    void OnUpdate();
    void OnChangeDay();
    void OnInventoryClosed();
    void End();
    bool IsBlocked() const;
    void WaitForShowView(Shown onShown);
    Routine ShowView(Shown onShown);
    Routine WarnBeforeEnd();

    Injected<Models::StarterPackModel> _starterPackModel;
    Injected<Models::TutorialModel> _tutorialModel;
    Injected<Models::PurchasersStoreModel> _purchasersStoreModel;
    Injected<Models::RealTimeModel> _realTimeModel;
    Injected<Models::GameTimeModel> _gameTimeModel;
    Injected<Models::GameUpdateModel> _gameUpdateModel;
    Injected<Models::CinematicModel> _cinematicModel;
    Injected<Models::CoroutineModel> _coroutineModel;
    Injected<Views::ViewsSystem> _viewsSystem;

    bool _isOpening = false; // until the server has sent the time
    bool _isCounting = false;
    bool _isRepeatDue = false; // the popup is shown again when the inventory closes
    static constexpr int none = -1;
    int waitForShowViewCoroutineID = none;
    int _warning = none;
};

// Keeps the offer's icon in the HUD from its first popup to its end. The game doesn't use it: nothing calls Open.
class StarterPackOpenController : public ViewEnableController<Views::StarterPackIconView>
{
public:
    void Open();
    void Disable() override { Hide(); }

protected:
    enum ViewConfigID ViewConfigID() const override { return ViewConfigID::StarterPackIconView; }
    bool IsCanShow() const override;

private:
    void UpdateIcon() { UpdateViewVisible(); }

    Injected<Models::StarterPackModel> _starterPackModel;
    Injected<Models::PlayerHealthModel> _playerHealthModel;
    Injected<Models::PlayerDeathModel> _playerDeathModel;
};
} // namespace Game::Controllers
