/*
 * Keeps a screen layer of markers in step with TokensModel. TokenController opens the view when
 * the first marker comes, passes on single additions and removals while it is open, and hides it
 * after the last one. _view is null whenever the layer is closed, and that decides between opening
 * it with all markers and changing just one. TokensViewController moves the markers each late
 * update while the view is shown.
 */
#include "activities/markers/TokensModel.h"
#include "activities/markers/TokensView.h"
#include "control/cameras/PlayerCameras.h"
#include "core/controllers/IController.h"
#include "core/update/UpdateModels.h"
#include "engine/camera/Camera.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/death/PlayerDeathModel.h"

namespace Game::Controllers
{
using Models::PlayerDeathModel;
using Models::TokensModel;
using Views::TokensView;

// Has the layer of markers on the screen for as long as there are any.
class TokenController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        _tokensModel->onShow.Add(this, &TokenController::OnShow);
        _tokensModel->onHide.Add(this, &TokenController::OnHide);
        // All views are hidden at the player's death.
        _playerDeathModel->OnRevival.Add(this, &TokenController::Reopen);
        _playerDeathModel->OnRevivalPrelim.Add(this, &TokenController::Reopen);
        // Markers may have been added before this controller was listening.
        Reopen();
    }
    void Disable() override
    {
        _tokensModel.Remove(&TokensModel::onShow, this, &TokenController::OnShow);
        _tokensModel.Remove(&TokensModel::onHide, this, &TokenController::OnHide);
        _playerDeathModel.Remove(&PlayerDeathModel::OnRevival, this, &TokenController::Reopen);
        _playerDeathModel.Remove(&PlayerDeathModel::OnRevivalPrelim, this, &TokenController::Reopen);
    }

private:
    // May be called at any time: with the layer open or no markers to show it does nothing, so the
    // second of two revival signals is harmless.
    void Reopen()
    {
        if (!_view && _tokensModel->TokensCount() > 0)
            OpenView();
    }
    // A closed layer is opened with every marker in the model, the new one included, so AddToken
    // is for an open layer only. The search result is used unchecked: the model must hold the
    // token before it signals onShow.
    void OnShow(const std::string& key, const Vector3&)
    {
        if (!_view)
            OpenView();
        else
            AddToken(*std::ranges::find(_tokensModel->Tokens(), key, &TokenData::key));
    }
    void OnHide(const std::string& key)
    {
        if (!_view)
            return;
        // The marker is deleted first, because hiding the view can lead to OnHideView, which
        // clears _view. The count below reaches 0 only if the model has dropped the token before
        // it signals onHide.
        _view->DeleteToken(key);
        if (_tokensModel->TokensCount() == 0)
            _viewsSystem->Hide(_view);
    }

    // With all markers there are: some may have come while it was closed.
    void OpenView()
    {
        _view = _viewsSystem->Show<TokensView>(ViewConfigID::Tokens);
        // Without a view _view stays null, so the next marker or revival tries again.
        if (!_view)
            return;
        _view->OnHide.Add(this, &TokenController::OnHideView);
        // Starts from an empty layer, so that the loop below can't add a marker twice.
        _view->DeleteAll();
        for (const TokenData& token : _tokensModel->Tokens())
            AddToken(token);
    }
    void AddToken(const TokenData& token) { _view->AddToken(token.key, _tokensModel->Config(token).sprite); }
    // Also covers a view that something else has hidden. Clearing _view is what lets Reopen and
    // OnShow open the layer again.
    void OnHideView(Ref<Views::IView>)
    {
        _view->OnHide.Remove(this, &TokenController::OnHideView);
        _view = nullptr;
    }

    Ref<TokensView> _view;
    Injected<TokensModel> _tokensModel;
    Injected<PlayerDeathModel> _playerDeathModel;
    Injected<Views::ViewsSystem> _viewsSystem;
};
REGISTER_TYPE(TokenController)
} // namespace Game::Controllers

namespace Game::Views
{
// Moves the markers once a frame, when the camera has its place.
class TokensViewController : public ViewControllerBase<TokensView>
{
protected:
    void Show() override { _lateUpdate->OnLaterUpdate.Add(this, &TokensViewController::OnUpdate); }
    void Hide() override
    {
        _lateUpdate.Remove(&Models::GameLateUpdateModel::OnLaterUpdate, this, &TokensViewController::OnUpdate);
    }

private:
    void OnUpdate()
    {
        // Without a world camera the markers are not updated in this frame.
        if (const Ref<Camera>& camera = _worldCameraModel->WorldCamera)
            View()->UpdateTokens(*_tokensModel, *camera);
    }

    Injected<Models::TokensModel> _tokensModel;
    Injected<Models::WorldCameraModel> _worldCameraModel;
    Injected<Models::GameLateUpdateModel> _lateUpdate;
};
REGISTER_TYPE(TokensViewController)
} // namespace Game::Views
