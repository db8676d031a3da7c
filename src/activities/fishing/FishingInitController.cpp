#include "activities/fishing/FishingMinigameItems.h"
#include "activities/fishing/FishingModel.h"
#include "activities/fishing/FishingViews.h"
#include "activities/fishing/FishingZone.h"
#include "activities/fishing/MiniGameStateModel.h"
#include "activities/HeldTool.h"
#include "base/building/BuildingModeModel.h"
#include "control/combat/DamageReceivers.h"
#include "control/combat/FPManager.h"
#include "control/look/AimRay.h"
#include "control/player/PlayerMovementModel.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/time/Time.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "ui/views/ViewEnableController.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"

namespace Game::Controllers
{
using namespace Models;
using FishingState = FishingModel::FishingState;

// Offers to cast while the player stands with an unbroken rod in hand, decides where the float lands, and ends the
// attempt if the player can't continue it.
class FishingInitController : public ViewEnableController<Views::FishingInitView>
{
public:
    void Enable() override
    {
        using Self = FishingInitController;
        Listen(_playerMovementModel->OnChangeMovementID, &Self::CheckFishingAvaible);
        Listen(_buildingModeModel->BuildingEnabled, &Self::Interrupt);
        Listen(_buildingModeModel->BuildingDisabled, &Self::CheckFishingAvaible);
        Listen(_fishingModel->OnThrowStart, &Self::ThrowStartHandler);
        Listen(_fishingModel->OnThrowAnimationEnd, &Self::ThowCheck);
        Listen(_fishingModel->OnStartFishing, &Self::StartFishingHandler);
        Listen(_fishingModel->OnStateChange, &Self::StateChangeHandler);
        Listen(_manager->onChangeEquipedItem, &Self::EquipHandler);
        Listen(_manager->onPreEquipeWeapon, &Self::PreEquipHandler);
        Listen(_playerHealthModel->OnDeath, &Self::Interrupt);
        Listen(_playerDeathModel->OnRevival, &Self::CheckFishingAvaible);
        Listen(_playerDeathModel->OnRevivalPrelim, &Self::CheckFishingAvaible);
        Listen(_player->OnPlaced, &Self::Interrupt);
        Listen(_player->GetComponent<PlayerDamageReceiver>()->OnTakeDamage, &Self::OnWound);
        Listen(_playerScenesModel->OnPreEnvironmentChange, &Self::Interrupt);
        if (_manager->ObjectCurrent())
            EquipHandler(_manager->ObjectCurrent());
    }
    void Disable() override { Hide(); }

protected:
    enum ViewConfigID ViewConfigID() const override { return ViewConfigID::FishingInit; }
    bool IsCanShow() const override
    {
        return _playerMovementModel->MovementID() == PlayerMovementID::Ground &&
               _fishingModel->State() == FishingState::none &&
               HoldsUsableTool(*_hotBarModel, PlayerWeaponID::tool_fishing_rod) &&
               !_buildingModeModel->BuildingActive() && !_playerHealthModel->IsDead();
    }

private:
    void CheckFishingAvaible() { UpdateViewVisible(); }
    void StartFishingHandler(bool) { CheckFishingAvaible(); }
    void StateChangeHandler()
    {
        if (_fishingModel->State() == FishingState::none)
            CheckFishingAvaible();
    }

    // The point where the float would land, and its zone. Without a zone, it is the end of the line of sight.
    struct Landing
    {
        Vector3 point;
        Ref<FishingZone> zone;
    };
    Landing FindLanding() const
    {
        const Ray ray = AimRay(_player->GetTransform());
        RaycastHit hit;
        if (!Physics::Raycast(ray, hit, _fishingModel->startFishingDistance, _fishingModel->FishingLayerMask))
            return {ray.At(_fishingModel->startFishingDistance), {}};
        const Ref<FishingZone> zone = hit.collider->GetComponent<FishingZone>();
        const Ray down{hit.point, -Math::Up};
        if (!zone ||
            Physics::Raycast(down, _fishingModel->FishingMinDepth, _fishingModel->FishingBottomMask, Triggers::Ignore))
            return {hit.point, {}};
        const std::optional<Vector3> water = FindOpenWater(hit.point, ray, zone->GetTransform().Position().y);
        return water ? Landing{*water, zone} : Landing{hit.point, {}};
    }

    // On the surface below the point, or beyond the dock that lies over it; if possible where the player sees the
    // float. What stands between him and the camera becomes transparent.
    std::optional<Vector3> FindOpenWater(Vector3 point, const Ray& view, float surface) const
    {
        constexpr float step = 0.25f;
        constexpr float farthest = 15;
        constexpr float gap = 0.3f;   // wider than those between boards
        constexpr float dive = 0.25f; // keeps the float in sight also when a fish pulls it down
        constexpr float breadth = 0.15f;
        const Vector3 ahead = Math::Normalize(view.direction * Vector3(1, 0, 1));
        const LayerMask solid = _fishingModel->FishingBottomMask;
        const LayerMask hiding = solid | Layers::MaskOf({"Default"}); // the barrels on a dock, too
        const Vector3 eye = Camera::Main() ? Camera::Main()->GetTransform().Position() : view.origin;
        point.y = std::max(point.y, surface) + 1; // above what stands on the boards
        // How far the middle of a sphere falls until its lower end is at the least depth.
        const float fall = point.y - surface + _fishingModel->FishingMinDepth - gap;
        std::optional<Vector3> nearest;
        for (float way = 0; way < farthest; way += step, point += ahead * step)
        {
            RaycastHit hit;
            if (Physics::SphereCast({point, -Math::Up}, gap, hit, fall, solid, Triggers::Ignore))
                continue;
            const Vector3 place(point.x, surface, point.z);
            const Vector3 bottom = place - Math::Up * dive, toPlayer = view.origin - eye;
            const float before = glm::dot(toPlayer, ahead) / std::max(glm::dot(bottom - eye, ahead), step);
            const Vector3 from = Math::Lerp(eye, bottom, Math::Clamp01(before)), sight = bottom - from;
            if (!Physics::SphereCast({from, sight}, breadth, hit, glm::length(sight), hiding, Triggers::Ignore))
                return place;
            nearest = nearest.value_or(place);
        }
        return nearest;
    }

    void ThrowStartHandler()
    {
        _isThrown = true;
        _fishingModel->ThrowInited(FindLanding().point);
    }

    void ThowCheck()
    {
        if (!std::exchange(_isThrown, false))
            return; // the cast has been ended, and the model told
        const bool isCalm = Time::Now() - _woundedAt > shock;
        const Landing landing = FindLanding();
        const bool canFish = isCalm && IsCanShow();
        const bool isFishThere = landing.zone && landing.zone->IsFishHere();
        if (canFish && isFishThere)
            return _fishingModel->Fishing(true, landing.point, landing.zone);
        _fishingModel->Fishing(false, {}, {});
        if (canFish)
            _messagesModel->Hint("fish", _localizationModel->GetString(LocalizationKeyID::Text_NoFish));
    }

    void EquipHandler(const Ref<GameObject>& object)
    {
        if (WeaponController::GetPlayerWeaponID(_manager->ItemCurrent()) != PlayerWeaponID::tool_fishing_rod)
            return PutAway();
        if (_rod != _manager->ItemCurrent())
            Interrupt(); // the player has taken another rod
        _rod = _manager->ItemCurrent();
        if (const Ref<FishingMinigameItems> items = object->GetComponent<FishingMinigameItems>())
            items->SetFishingModel(_fishingModel);
        CheckFishingAvaible();
    }

    void PreEquipHandler(PlayerWeaponID id)
    {
        if (id == PlayerWeaponID::None)
            PutAway();
    }

    void PutAway()
    {
        _rod = nullptr;
        Interrupt();
        _fishingModel->Fishing(false, {}, {});
        Hide();
    }

    // Ends the attempt, but if the fish is already beaten, the player still gets it.
    void Interrupt()
    {
        const bool wasThrown = std::exchange(_isThrown, false);
        if (_fishingModel->State() == FishingState::reciveFish)
            _fishingModel->FishingEnd();
        _miniGameStateModel->SetIsMinigame(false);
        if (wasThrown || _fishingModel->State() != FishingState::none)
            _fishingModel->Fishing(false, {}, {});
        CheckFishingAvaible();
    }

    // Whoever is attacked has to run or fight. Hunger, thirst, cold and poison don't come here.
    // A press that was still meant for the fish casts again, but that cast must not hold the player either.
    void OnWound(float, Ref<GameObject>)
    {
        _woundedAt = Time::Now();
        Interrupt();
    }

    Injected<FishingModel> _fishingModel;
    Injected<MiniGameStateModel> _miniGameStateModel;
    Injected<PlayerMovementModel> _playerMovementModel;
    Injected<PlayerScenesModel> _playerScenesModel;
    Injected<PlayerHealthModel> _playerHealthModel;
    Injected<PlayerDeathModel> _playerDeathModel;
    Injected<BuildingModeModel> _buildingModeModel;
    Injected<HotBarModel> _hotBarModel;
    Injected<Sundrift::PlayerEventHandler> _player;
    Injected<Sundrift::FPManager> _manager;
    Injected<SpesialMessagesModel> _messagesModel;
    Injected<LocalizationModel> _localizationModel;

    static constexpr double shock = 3; // seconds after a wound in which no cast succeeds
    Ref<SavableItem> _rod;
    bool _isThrown = false; // the float is in the air
    double _woundedAt = -100;
};
REGISTER_TYPE(FishingInitController)
} // namespace Game::Controllers
