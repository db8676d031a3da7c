/*
 * Leads the player to food with markers. On each game update the base controller asks its derived
 * class for a list of sources, leaves out those with nothing to take now, and gives the one
 * nearest to the player to its token. The derived classes only choose the token and the list, and
 * return nullptr when no marker is wanted.
 */
#include "control/player/PlayerEventHandler.h"
#include "core/controllers/IController.h"
#include "core/ids/WorldObjectID.h"
#include "core/update/UpdateModels.h"
#include "engine/object/Injected.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/world/ItemPickUpTimeDelay.h"
#include "world/markers/GuideToken.h"
#include "world/objects/WorldObjectsModel.h"

namespace Game::Controllers
{
using namespace Models;

// Keeps a marker on the nearest food of one kind. The marker follows food that rolls.
class FoodTokenController : public Core::Controllers::Controller
{
public:
    void Enable() override { Listen(_gameUpdateModel->OnUpdate, &FoodTokenController::OnUpdate); }
    void Disable() override { _token.Show(nullptr); }

protected:
    FoodTokenController(const char* tockenID, int tokenConfigId) : _token(tockenID, tokenConfigId, 0.5f) {}
    // Asked again on each update, so a change in the inventory or in the world's objects shows at
    // the next one.
    virtual const Core::RefList<WorldObjectModel>* Sources() const = 0; // may be none

    // A template, so that it accepts whichever map of the model holds the kind. A kind without an
    // entry gives nullptr, and the map isn't changed, as operator[] would do. The result points
    // into the map, so it is used at once and not kept.
    template <class Map>
    static const Core::RefList<WorldObjectModel>* Find(const Map& objects, WorldObjectID kind)
    {
        const auto found = objects.find(kind);
        return found == objects.end() ? nullptr : &found->second;
    }
    Injected<WorldObjectsModel> _worldObjectsModel;

private:
    static bool IsThere(const WorldObjectModel& source)
    {
        // Food that grows on a plant counts only while the plant's component is enabled and has an
        // item. Food without such a parent, such as a loose coconut, only has to be active.
        const auto plant = source.GetGameObject().GetComponentInParent<ItemPickUpTimeDelayModel>();
        return source.GetGameObject().IsActiveInHierarchy() && (!plant || (plant->IsEnabled() && plant->IsHasItem()));
    }
    void OnUpdate()
    {
        const auto* const sources = Sources();
        // The nearest is chosen anew each time, so the marker can move to other food as the player
        // walks. The predicate names the sources to leave out.
        _token.Show(
            sources ? FindNearest(
                          sources->All(), _playerEventHandler->GetTransform().Position(),
                          [](const WorldObjectModel& source) { return !IsThere(source); })
                    : nullptr);
    }
    GuideToken _token;
    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
};

// Leads to bananas while the player has none.
class TutorialBananaTokenController : public FoodTokenController
{
public:
    TutorialBananaTokenController() : FoodTokenController("banana_token", 13) {}

private:
    const Core::RefList<WorldObjectModel>* Sources() const override
    {
        // The inventory is asked for the fruit, but the marker goes to the tree that bears it.
        // Once the player has a banana the marker disappears, and it returns when the last one is
        // gone.
        return _inventoryOperationsModel->PlayerHasItem("food_banane")
                   ? nullptr
                   : Find(_worldObjectsModel->CreatedWorldObjectsModels, WorldObjectID::pickup_banana_tree);
    }

    Injected<InventoryOperationsModel> _inventoryOperationsModel;
};
REGISTER_TYPE(TutorialBananaTokenController)

class TutorialCoconatTokenController : public FoodTokenController
{
public:
    TutorialCoconatTokenController() : FoodTokenController("coconat_token", 2) {}

private:
    const Core::RefList<WorldObjectModel>* Sources() const override
    {
        // The inventory isn't asked here, so the marker stays even if the player carries coconuts.
        return Find(_worldObjectsModel->SaveableObjectModels, WorldObjectID::food_coconut);
    }
};
REGISTER_TYPE(TutorialCoconatTokenController)
} // namespace Game::Controllers
