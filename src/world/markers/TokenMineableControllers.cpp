/*
 * Each of these controllers keeps one GuideToken on the nearest object of one kind. Enable of the
 * base hooks UpdateToken to the game's update, which looks for the nearest one again on every
 * call, so the marker moves on when another becomes nearer. The subclasses supply the kind and the
 * token; the one for trees also ends its own work at an event.
 */
#include "control/player/PlayerEventHandler.h"
#include "core/controllers/IController.h"
#include "core/ids/WorldObjectID.h"
#include "core/update/UpdateModels.h"
#include "world/markers/GuideToken.h"
#include "world/objects/WorldObjectsModel.h"

namespace Game::Controllers
{
// Keeps a marker on the resource of its kind that is nearest to the player.
class TokenMineableControllerBase : public Core::Controllers::Controller
{
public:
    void Enable() override { Listen(_gameUpdateModel->OnUpdate, &TokenMineableControllerBase::UpdateToken); }
    // Only takes the marker away. It doesn't end the listening that Enable began.
    void Disable() override { _token.Show(nullptr); }

protected:
    TokenMineableControllerBase(OutLineMinableObjectID id, GuideToken token)
        : _outLineMinableObjectID(id),
          _token(std::move(token))
    {
    }

private:
    void UpdateToken()
    {
        _token.Show(FindNearest(
            *_minebleElementsModel, _outLineMinableObjectID, _playerEventHandler->GetTransform().Position(), false));
    }

    const OutLineMinableObjectID _outLineMinableObjectID;
    GuideToken _token;
    Injected<Models::GameUpdateModel> _gameUpdateModel;
    Injected<Models::MinebleElementsModel> _minebleElementsModel;
    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
};

class TokenMineableStoneController : public TokenMineableControllerBase
{
public:
    TokenMineableStoneController() : TokenMineableControllerBase(OutLineMinableObjectID::Stone, {"toeken_stone", 12, 1})
    {
    }
};
REGISTER_TYPE(TokenMineableStoneController)

// Leads the player to trees until the first coconut has fallen.
class TokenMineableTreeController : public TokenMineableControllerBase
{
public:
    TokenMineableTreeController() : TokenMineableControllerBase(OutLineMinableObjectID::Tree, {"toeken_tree", 11, 1.5f})
    {
    }
    void Enable() override
    {
        // The base starts the updates; the coconut only ends them, so both listeners are needed.
        TokenMineableControllerBase::Enable();
        Listen(_worldObjectsModel->OnAdd, WorldObjectID::food_coconut, &TokenMineableTreeController::OnCoconut);
    }

private:
    void OnCoconut(Ref<WorldObjectModel>)
    {
        // This has to end the updates too: Disable only hides the marker, and the next UpdateToken
        // would show it again.
        StopListening();
        Disable();
    }

    Injected<Models::WorldObjectsModel> _worldObjectsModel;
};
REGISTER_TYPE(TokenMineableTreeController)
} // namespace Game::Controllers
