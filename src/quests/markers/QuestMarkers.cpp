#include "base/shelter/ShelterAttackModeModel.h"
#include "control/look/RaycastData.h"
#include "control/player/PlayerEventHandler.h"
#include "core/controllers/IController.h"
#include "core/ModelsSystem.h"
#include "creatures/health/EnemyHealthModel.h"
#include "engine/math/Math.h"
#include "engine/object/Injected.h"
#include "engine/scene/Transform.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/InventoryOperationsModel.h"
#include "ui/localization/LocalizationModel.h"
#include "world/markers/TokensModel.h"
#include "world/markers/TokenTarget.h"

namespace Game::QuestSystem::Map::Extra
{
// Hides a marker while the ship is under attack.
class UpgradeShelterToken : public Component
{
public:
    void UpdateTocken() { tokenTarget->SetEnabled(!Attack()->AttackModeActive()); }
    void DisableTocken() { tokenTarget->SetEnabled(false); }
    void OnEnable() override
    {
        Listen(Attack()->OnAttackModeActiveChanged, &UpgradeShelterToken::UpdateTocken);
        UpdateTocken();
    }
    void OnDisable() override { DisableTocken(); }
    void Describe(Fields& fields) override { fields("tokenTarget", tokenTarget); }

private:
    static Ref<Models::ShelterAttackModeModel> Attack() { return Core::Model<Models::ShelterAttackModeModel>(); }
    Ref<TokenTarget> tokenTarget;
};
REGISTER_TYPE(UpgradeShelterToken)

// Leads the player to the creature that has an item for his task, until he has enough of it. While it is dead, to its
// post, where the next one will come.
class SupplyMark : public Component
{
public:
    void OnEnable() override
    {
        for (ItemsContainer* const container :
             {&Core::Model<Models::InventoryModel>()->ItemsContainer(),
              &Core::Model<Models::HotBarModel>()->ItemsContainer()})
            Listen(container->OnChangeCell, &SupplyMark::OnChangeCell);
        Refresh();
    }
    void OnDisable() override
    {
        if (const auto tokens = Core::Model<Models::TokensModel>()) // there is none when the game closes
            tokens->HideToken(Key());
    }
    void Update() override { Core::Model<Models::TokensModel>()->UpdateToken(Key(), Place()); }
    void Describe(Fields& fields) override
    {
        fields("_post", _post);
        fields("_item", _item);
        fields("_count", _count);
        fields("_tokenConfigId", _tokenConfigId);
    }

private:
    std::string Key() const { return "Supply of " + _item; }
    Vector3 Place() const
    {
        constexpr float above = 3.4f; // higher than the creature's own sign
        for (const auto& creature : _post->GetGameObject().GetComponentsInChildren<Models::EnemyHealthModel>())
            if (!creature->IsDead())
                return creature->GetTransform().Position() + Math::Up * above;
        return _post->Position() + Math::Up * above;
    }
    void OnChangeCell(CellModel&) { Refresh(); }
    void Refresh()
    {
        const auto tokens = Core::Model<Models::TokensModel>();
        if (Core::Model<Models::InventoryOperationsModel>()->GetItemCount(_item) >= _count)
            return tokens->HideToken(Key());
        if (tokens->Find(Key()))
            return;
        const ItemData& item = Core::Model<Models::ItemsDB>()->GetItem(_item);
        tokens->ShowToken(Key(), _tokenConfigId, Place());
        tokens->SetWords(Key(), Core::Model<Models::LocalizationModel>()->GetString(item.DisplayNameKeyID));
    }

    Ref<Transform> _post;
    std::string _item;
    int _count = 1;
    int _tokenConfigId = 0;
};
REGISTER_TYPE(SupplyMark)

// Sits on an object whose marker would be in the way while the player looks at the object.
class TokenTargetDisabler : public Component
{
public:
    void DisableTokenTarget() { tokenTarget->SetEnabled(false); }
    void EnableTokenTarget() { tokenTarget->SetEnabled(true); }
    void Describe(Fields& fields) override { fields("tokenTarget", tokenTarget); }

private:
    Ref<TokenTarget> tokenTarget;
};
REGISTER_TYPE(TokenTargetDisabler)
} // namespace Game::QuestSystem::Map::Extra

namespace Game::Controllers
{
using QuestSystem::Map::Extra::TokenTargetDisabler;

// Hides the marker of the object that the player looks at.
class TokenTargetDisablerController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_playerEventHandler->RaycastData.OnChange, &TokenTargetDisablerController::OnLook);
        OnLook();
    }
    void Disable() override
    {
        if (const auto left = std::exchange(tokenTargetDisabler, nullptr))
            left->EnableTokenTarget();
    }

private:
    void OnLook()
    {
        const auto look = _playerEventHandler->RaycastData.Value();
        const Ref<GameObject> object = look ? look->HitObject() : nullptr;
        const auto found = object ? object->GetComponent<TokenTargetDisabler>() : nullptr;
        if (tokenTargetDisabler && tokenTargetDisabler != found)
            tokenTargetDisabler->EnableTokenTarget();
        tokenTargetDisabler = found;
        if (found)
            found->DisableTokenTarget();
    }

    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
    Ref<TokenTargetDisabler> tokenTargetDisabler; // the one the player looks at
};
REGISTER_TYPE(TokenTargetDisablerController)
} // namespace Game::Controllers
