/*
 * Acts on the object under the player's view when he taps to attack. The shared base subscribes to
 * the game's update event in Show, reads the current raycast on each update and hands the hit
 * object to Use. A derived controller supplies Use: it looks for the component that it needs and
 * does nothing without it.
 */
#include "control/cursors/CursorViews.h"
#include "control/input/PlayerInput.h"
#include "control/look/RaycastData.h"
#include "control/player/PlayerEventHandler.h"
#include "core/update/UpdateModels.h"
#include "items/world/LootObject.h"
#include "ui/views/ViewControllerBase.h"
#include "world/activators/ObjectsActivator.h"

namespace Game::Views
{
using namespace Models;

// Uses what is looked at when the player taps anywhere, as if to strike.
template <class V>
class TapCursorController : public ViewControllerBase<V>
{
protected:
    void Show() override { this->Listen(_gameUpdateModel->OnUpdate, &TapCursorController::OnUpdate); }
    virtual void Use(GameObject& target) = 0;

private:
    void OnUpdate()
    {
        // The look is read anew on each update, so a tap goes to what is hit now. Without raycast
        // data or a hit object, target is null and AttackTap isn't asked.
        const Ref<Sundrift::RaycastData> look = _playerEventHandler->RaycastData.Value();
        if (const Ref<GameObject> target = look ? look->HitObject() : nullptr;
            target && PlayerInput::Instance()->AttackTap())
            Use(*target);
    }

    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
};

class OpenLootCursorViewController : public TapCursorController<OpenLootCursorView>
{
private:
    void Use(GameObject& target) override
    {
        if (const Ref<LootObject> loot = target.GetComponent<LootObject>())
            loot->Open();
    }
};
REGISTER_TYPE(OpenLootCursorViewController)

class ActivateObjectsCursorViewController : public TapCursorController<ActivateObjectsCursorView>
{
private:
    void Use(GameObject& target) override
    {
        if (const auto activator = target.GetComponentInChildren<ObjectsActivator>())
            activator->Activate(false);
    }
};
REGISTER_TYPE(ActivateObjectsCursorViewController)
} // namespace Game::Views
