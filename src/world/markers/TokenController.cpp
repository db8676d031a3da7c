/*
 * Opens and closes the view of the markers and keeps it in step with TokensModel, which stays the
 * source of truth: while the view is closed, changes gather in the model and are read when it
 * opens. The view is open only while there are markers and the player lives; revival opens it
 * again. A pool hands out the markers that stand in the world, and a second controller moves the
 * markers each frame.
 */
#include "world/markers/TokenController.h"

#include "control/cameras/PlayerCameras.h"
#include "core/ids/ViewConfigID.h"
#include "core/update/UpdateModels.h"
#include "engine/camera/Camera.h"
#include "engine/scene/Template.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/markers/TokensModel.h"
#include "world/markers/TokensView.h"
#include "world/markers/TokensViewWorld.h"

namespace Game::Controllers
{
using Models::PlayerDeathModel;
using Models::TokensModel;
using Views::TokensView;
using Views::TokensViewWorld;

REGISTER_TYPE(TokenController)

void TokenController::Enable()
{
    Listen(_tokensModel->onShow, &TokenController::OnShow);
    Listen(_tokensModel->onHide, &TokenController::OnHide);
    Listen(_playerHealthModel->OnDeath, &TokenController::HideView);
    Listen(_playerDeathModel->OnRevival, &TokenController::Reopen);
    Listen(_playerDeathModel->OnRevivalPrelim, &TokenController::Reopen);
    Reopen();
}

void TokenController::Reopen()
{
    // An open view is left alone, so it does no harm that two revival events both lead here.
    if (!_view && _tokensModel->TokensCount() > 0)
        OpenView();
}

void TokenController::HideView()
{
    if (_view)
        _viewsSystem->Hide(_view);
}

void TokenController::OnShow(const std::string& key, const Vector3&)
{
    // A view that opens now reads all markers from the model, the new one among them, so it is
    // added by hand only to a view that was open already.
    if (!_view)
        OpenView();
    else
        AddToken(*_tokensModel->Find(key));
}

void TokenController::OnHide(const std::string& key)
{
    if (!_view)
        return;
    _view->DeleteToken(key);
    // Counts on the model having dropped the marker before it raises onHide; then the last one
    // closes the view.
    if (_tokensModel->TokensCount() == 0)
        _viewsSystem->Hide(_view);
}

// Shows all markers of the model: some may have been added while the view was closed.
void TokenController::OpenView()
{
    // Markers that are shown while the player is dead stay in the model until Reopen.
    if (_playerHealthModel->IsDead())
        return;
    _view = _viewsSystem->Show<TokensView>(ViewConfigID::Tokens);
    if (!_view)
        return;
    _view->OnHide.Add(this, &TokenController::OnHideView);
    // The view may still hold markers from an earlier showing, which would otherwise appear twice.
    _view->DeleteAll();
    for (const TokenData& token : _tokensModel->Tokens())
        AddToken(token);
}

void TokenController::AddToken(const TokenData& token)
{
    _view->AddToken(token.key, _tokensModel->Config(token).sprite);
}

void TokenController::OnHideView(Ref<Views::IView>)
{
    // OpenView adds this listener each time, so it must go before the same view is shown again. An
    // empty _view is what marks the view as closed for the other methods.
    _view->OnHide.Remove(this, &TokenController::OnHideView);
    _view = nullptr;
}

// A token counts as free while its object is inactive. It is returned inactive, and the caller has
// to activate it to keep it from being handed out again.
Ref<TokensViewWorld> TokenController::GetToken()
{
    const auto findFree = [&] {
        return std::ranges::find_if(
            _tokenLib, [](const auto& token) { return !token->GetGameObject().IsActiveSelf(); });
    };
    auto found = findFree();
    if (found == _tokenLib.end())
    {
        // New tokens are inactive, so the second search is sure to find one.
        SpawnTokens(4);
        found = findFree();
    }
    // Puts the chosen token last and keeps the order of the rest, so free ones are used in turn:
    // from a, b, c with a in use, b is taken and the list becomes a, c, b.
    std::rotate(found, found + 1, _tokenLib.end());
    return _tokenLib.back();
}

void TokenController::SpawnTokens(int count)
{
    for (int i = 0; i < count; ++i)
        _tokenLib.push_back(InstantiateInactive(_tokensModel->WorldTokenPrefab()).GetComponent<TokensViewWorld>());
}
} // namespace Game::Controllers

namespace Game::Views
{
// Moves the markers once a frame, after the camera has moved.
class TokensViewController : public ViewControllerBase<TokensView>
{
protected:
    void Show() override { Listen(_lateUpdate->OnLaterUpdate, &TokensViewController::OnUpdate); }

private:
    void OnUpdate()
    {
        // Without a world camera the markers aren't updated in this frame.
        if (const Ref<Camera>& camera = _worldCameraModel->WorldCamera)
            View()->UpdateTokens(*_tokensModel, *camera);
    }

    Injected<Models::TokensModel> _tokensModel;
    Injected<Models::WorldCameraModel> _worldCameraModel;
    Injected<Models::GameLateUpdateModel> _lateUpdate;
};
REGISTER_TYPE(TokensViewController)
} // namespace Game::Views
