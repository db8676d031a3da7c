#include "control/player/PlayerEventHandler.h"
#include "core/controllers/IController.h"
#include "core/ids/WorldObjectID.h"
#include "core/update/UpdateModels.h"
#include "engine/object/Injected.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/world/ItemPickUpTimeDelay.h"
#include "tutorial/Marking.h"
#include "world/markers/TokensModel.h"
#include "world/objects/WorldObjectsModel.h"

namespace Game::Controllers
{
using namespace Models;

// Keeps a marker on the nearest food of a kind, which may roll.
class FoodTokenController : public Core::Controllers::Controller
{
public:
    void Enable() override { Listen(_gameUpdateModel->OnUpdate, &FoodTokenController::OnUpdate); }
    void Disable() override { Show(nullptr); }

protected:
    FoodTokenController(const char* tockenID, int tokenConfigId) : _tockenID(tockenID), _tokenConfigId(tokenConfigId) {}
    virtual const Core::RefList<WorldObjectModel>* Sources() const = 0; // or none

    template <class Map>
    static const Core::RefList<WorldObjectModel>* Find(const Map& objects, WorldObjectID kind)
    {
        const auto found = objects.find(kind);
        return found == objects.end() ? nullptr : &found->second;
    }
    Injected<WorldObjectsModel> _worldObjectsModel;

private:
    static constexpr Vector3 shiftTokenPosition{0, 0.5f, 0};

    static bool IsThere(const WorldObjectModel& source)
    {
        const auto plant = source.GetGameObject().GetComponentInParent<ItemPickUpTimeDelayModel>();
        return source.GetGameObject().IsActiveInHierarchy() && (!plant || plant->IsHasItem());
    }
    void OnUpdate()
    {
        const auto* const sources = Sources();
        Show(
            sources ? Tutorial::FindNearest(
                          sources->All(), _playerEventHandler->GetTransform().Position(),
                          [](const WorldObjectModel& source) { return !IsThere(source); })
                    : nullptr);
    }
    void Show(const Ref<WorldObjectModel>& source)
    {
        if (source.Identity() != _currentTokenTarget.Identity())
        {
            _currentTokenTarget = source;
            _tokensModel->HideToken(_tockenID);
            if (source)
                _tokensModel->ShowToken(
                    _tockenID, _tokenConfigId, source->GetTransform().Position() + shiftTokenPosition);
        }
        else if (source)
            _tokensModel->UpdateToken(_tockenID, source->GetTransform().Position() + shiftTokenPosition);
    }

    const std::string _tockenID;
    const int _tokenConfigId;
    Ref<WorldObjectModel> _currentTokenTarget;
    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<TokensModel> _tokensModel;
    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
};

// Only for who has none.
class TutorialBananaTokenController : public FoodTokenController
{
public:
    TutorialBananaTokenController() : FoodTokenController("banana_token", 13) {}

private:
    const Core::RefList<WorldObjectModel>* Sources() const override
    {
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
        return Find(_worldObjectsModel->SaveableObjectModels, WorldObjectID::food_coconut);
    }
};
REGISTER_TYPE(TutorialCoconatTokenController)
} // namespace Game::Controllers
