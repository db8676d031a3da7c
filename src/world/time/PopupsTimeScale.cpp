#include "core/controllers/IController.h"
#include "core/ids/Ids.h"
#include "core/Order.h"
#include "engine/object/Injected.h"
#include "engine/scene/Component.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/views/ViewsSystem.h"
#include "world/time/GameTimeModel.h"

namespace Game
{
namespace Models
{
// The views that stop time while they are shown.
class PopupsTimeScaleModel : public Component
{
public:
    const std::vector<ViewConfigID>& PopupViewIds() const { return _popupViewIds; }
    void Describe(Fields& fields) override { fields("popupViewIds", _popupViewIds); }

private:
    std::vector<ViewConfigID> _popupViewIds;
};
REGISTER_TYPE(PopupsTimeScaleModel, Order::Model)
} // namespace Models

namespace Controllers
{
// Stops time while one of these views is shown, unless a cinematic runs. It doesn't matter which came first.
class PopupsTimeScaleController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        for (const ViewConfigID id : _popupTimeScaleModel->PopupViewIds())
        {
            Listen(_viewsSystem->OnBeginShow, id, &PopupsTimeScaleController::OnShowPopup);
            Listen(_viewsSystem->OnEndHide, id, &PopupsTimeScaleController::OnHidePopup);
        }
        Listen(_cinematicModel->OnCinematicActiveStateChanged, &PopupsTimeScaleController::UpdateTime);
    }

private:
    void OnShowPopup()
    {
        ++_shown;
        UpdateTime();
    }
    void OnHidePopup()
    {
        _shown = std::max(0, _shown - 1); // a view may have been shown before this controller was enabled
        UpdateTime();
    }
    void UpdateTime()
    {
        const bool isStopped = _shown > 0 && !_cinematicModel->CinematicStarted();
        if (std::exchange(_isStopped, isStopped) == isStopped)
            return;
        if (!isStopped)
            return _gameTimeModel->ScaleRestore(0);
        _gameTimeModel->ScaleSave();
        _gameTimeModel->ScaleStop(0);
    }

    Injected<Models::PopupsTimeScaleModel> _popupTimeScaleModel;
    Injected<Models::CinematicModel> _cinematicModel;
    Injected<Models::GameTimeModel> _gameTimeModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    int _shown = 0;
    bool _isStopped = false;
};
REGISTER_TYPE(PopupsTimeScaleController)
} // namespace Controllers
} // namespace Game
