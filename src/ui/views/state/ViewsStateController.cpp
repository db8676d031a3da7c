/*
 * Turns the events of ViewsSystem into the two counts of ViewsStateModel. Enable picks the ids of
 * windows and popups from the table and listens to the beginning of showing and hiding for each;
 * the handlers then add or take one through the model's setters, which raise the model's own
 * events. Views that CanShowOverViews lists get no listener, so they don't change the counts.
 */
#include "core/controllers/IController.h"
#include "core/ids/LayerID.h"
#include "engine/object/Injected.h"
#include "ui/views/state/ViewsStateModel.h"
#include "ui/views/ViewsMapper.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Controllers
{
// Counts the windows and popups that are open.
class ViewsStateController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        // Both lists are read once, so entries that join the table later aren't listened to until
        // Enable runs again.
        _windowViewsIds = GetConfigs(LayerID::Window);
        _popupViewsIds = GetConfigs(LayerID::Popup);
        for (const ViewConfigID id : _windowViewsIds)
        {
            Listen(_viewsSystem->OnBeginShow, id, &ViewsStateController::OnBeginShowWindow);
            // The beginning of hiding is used, so the count can fall while the view is still
            // disappearing.
            Listen(_viewsSystem->OnBeginHide, id, &ViewsStateController::OnBeginHideWindow);
        }
        for (const ViewConfigID id : _popupViewsIds)
        {
            Listen(_viewsSystem->OnBeginShow, id, &ViewsStateController::OnBeginShowPopup);
            Listen(_viewsSystem->OnBeginHide, id, &ViewsStateController::OnBeginHidePopup);
        }
    }

private:
    std::vector<ViewConfigID> GetConfigs(LayerID layer) const
    {
        std::vector<ViewConfigID> ids;
        // The exclusion goes by ViewID but the result by ViewConfigID: if two entries share an
        // excluded template, both are left out.
        for (const Views::ViewConfigData& config : _viewsMapper->Datas())
            if (config.LayerID == layer && std::ranges::count(_viewsStateModel->CanShowOverViews(), config.ViewID) == 0)
                ids.push_back(config.ViewConfigID);
        return ids;
    }

    void OnBeginShowWindow() { _viewsStateModel->SetOpenWindowsCount(_viewsStateModel->OpenedWindowsCount() + 1); }
    void OnBeginShowPopup() { _viewsStateModel->SetOpenPopupsCount(_viewsStateModel->OpenedPopupsCount() + 1); }
    // A window that was opened before this controller ran wasn't counted.
    void OnBeginHideWindow()
    {
        // Keeps the count from going below 0. At 0, the setter isn't called, so no event is raised
        // either.
        if (_viewsStateModel->WindowOpened())
            _viewsStateModel->SetOpenWindowsCount(_viewsStateModel->OpenedWindowsCount() - 1);
    }
    void OnBeginHidePopup()
    {
        if (_viewsStateModel->PopupOpened())
            _viewsStateModel->SetOpenPopupsCount(_viewsStateModel->OpenedPopupsCount() - 1);
    }

    Injected<Models::ViewsStateModel> _viewsStateModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    Injected<Views::ViewsMapper> _viewsMapper;
    std::vector<ViewConfigID> _windowViewsIds;
    std::vector<ViewConfigID> _popupViewsIds;
};
REGISTER_TYPE(ViewsStateController)
} // namespace Game::Controllers
