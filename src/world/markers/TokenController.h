#pragma once

#include "core/controllers/IController.h"
#include "engine/object/Injected.h"
#include "engine/scene/Component.h"

namespace Game
{
struct TokenData;
namespace Models
{
class PlayerDeathModel;
class PlayerHealthModel;
class TokensModel;
} // namespace Models
namespace Views
{
class IView;
class TokensView;
class TokensViewWorld;
class ViewsSystem;
} // namespace Views
} // namespace Game

namespace Game::Controllers
{
// Keeps the layer of markers on the screen while there are any markers and the player is alive.
class TokenController : public Core::Controllers::Controller
{
public:
    void Enable() override;
    void Disable() override { HideView(); }

    // A marker that stands in the world, for the caller to show. Hiding it makes it available to others again.
    Ref<Views::TokensViewWorld> GetToken();

private:
    void Reopen();
    void HideView();
    void OnShow(const std::string& key, const Vector3& position);
    void OnHide(const std::string& key);
    void OpenView();
    void AddToken(const TokenData& token);
    void OnHideView(Ref<Views::IView> view);
    void SpawnTokens(int count);

    Ref<Views::TokensView> _view;
    std::vector<Ref<Views::TokensViewWorld>> _tokenLib; // the one given out longest ago comes first
    Injected<Models::TokensModel> _tokensModel;
    Injected<Models::PlayerDeathModel> _playerDeathModel;
    Injected<Models::PlayerHealthModel> _playerHealthModel;
    Injected<Views::ViewsSystem> _viewsSystem;
};
} // namespace Game::Controllers
