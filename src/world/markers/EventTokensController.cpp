/*
 * Keeps one marker over the last tomb in the list of world objects. Each tomb that is added or
 * removed makes it choose again from the list, and the chosen tomb reports its own moves, which
 * only shift the marker. A change of environment hides the marker until tombs of the next place
 * are added. EventTokensModel supplies the key of the marker and the id of the tombs.
 */
#include "control/scenes/PlayerScenesModel.h"
#include "core/controllers/IController.h"
#include "core/Order.h"
#include "engine/object/Injected.h"
#include "vitals/death/tomb/TombsModel.h"
#include "world/markers/EventTokensModel.h"
#include "world/markers/TokensModel.h"
#include "world/objects/RestingThings.h"
#include "world/objects/WorldObjectsModel.h"

namespace Game::Models
{
REGISTER_TYPE(EventTokensModel, Order::Model)

void EventTokensModel::Describe(Fields& fields)
{
    fields("_tombPrefix", _tombPrefix);
    fields("_shelterPrefix", _shelterPrefix);
    fields("_tombIconId", _tombIconId);
    fields("_shelterIconId", _shelterIconId);
    fields("_tombId", _tombId);
    fields("_shelterId", _shelterId);
}
} // namespace Game::Models

namespace Game::Controllers
{
using namespace Models;

// Keeps a marker over the newest tomb in the place where the player is.
class EventTokensController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        const WorldObjectID tomb = _eventTokensModel->TombId();
        Listen(_worldObjectsModel->OnAdd, tomb, &EventTokensController::OnTombsChanged);
        Listen(_worldObjectsModel->OnRemove, tomb, &EventTokensController::OnTombsChanged);
        // OnAdd reports the tombs of the next place one by one.
        Listen(_playerScenesModel->OnEnvironmentChange, &EventTokensController::HideToken);
    }
    // Finds the tombs that were there before Enable began to listen, for which no OnAdd comes.
    void Start() override { PlaceToken(); }
    void Disable() override { HideToken(); }

private:
    // The object that changed isn't looked at: after a removal an older tomb may be the last one,
    // so the choice is made anew.
    void OnTombsChanged(Ref<WorldObjectModel>) { PlaceToken(); }
    void HideToken()
    {
        // Called on the reference itself and not through ->, because PlaceToken comes here before
        // any tomb was chosen, when _tomb is still none.
        _tomb.Remove(&Resting::OnMoved, this, &EventTokensController::MoveToken);
        _tokensModel->HideToken(_eventTokensModel->TombPrefix());
    }
    void PlaceToken()
    {
        // Has to come before _tomb is replaced, or the former tomb would go on calling MoveToken.
        // It also leaves the marker hidden if no tomb is found below.
        HideToken();
        const auto tombs = _worldObjectsModel->SaveableObjectModels.find(_eventTokensModel->TombId());
        if (tombs == _worldObjectsModel->SaveableObjectModels.end() || tombs->second.empty())
            return;
        _tomb = tombs->second.back()->GetComponent<Resting>();
        _tomb->OnMoved.Add(this, &EventTokensController::MoveToken); // as when the floor below it breaks
        _tokensModel->ShowToken(_eventTokensModel->TombPrefix(), _tombsModel->TokenConfigId(), Place());
    }
    void MoveToken() { _tokensModel->UpdateToken(_eventTokensModel->TombPrefix(), Place()); }
    // One unit above the tomb: a tomb at (3, 0, 5) gets its marker at (3, 1, 5). Needs a chosen
    // tomb, so it is used only after _tomb was set.
    Vector3 Place() const { return _tomb->GetTransform().Position() + Vector3(0, 1, 0); }

    Injected<TokensModel> _tokensModel;
    Injected<WorldObjectsModel> _worldObjectsModel;
    Injected<EventTokensModel> _eventTokensModel;
    Injected<PlayerScenesModel> _playerScenesModel;
    Injected<TombsModel> _tombsModel;
    Ref<Resting> _tomb; // the one that is marked
};
REGISTER_TYPE(EventTokensController)
} // namespace Game::Controllers
