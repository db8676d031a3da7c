#include "base/shelter/ShelterAttackModeModel.h"
#include "control/look/RaycastData.h"
#include "control/player/PlayerEventHandler.h"
#include "core/controllers/IController.h"
#include "core/ModelsSystem.h"
#include "engine/object/Injected.h"
#include "world/markers/TokenTarget.h"

namespace Game::QuestSystem::Map::Extra
{
// Hides a marker during the attack that an upgrade of the ship sets off.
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
