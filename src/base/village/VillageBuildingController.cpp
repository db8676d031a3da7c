/*
 * Answers the questions that the village model puts to its hooks and keeps the model's head count
 * up to date. The answers are worked out afresh from the model's houses and level table, so no
 * result is stored here. A house that comes, goes or changes state leads to a new count, and the
 * free people in it help decide which upgrades are open. The start and the end of a building
 * process also move the player out of the walls.
 */
#include "base/village/HouseBuilding.h"
#include "base/village/VillageBuildingModel.h"
#include "control/player/PlayerEventHandler.h"
#include "core/controllers/IController.h"
#include "core/EditorGameSettings.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "items/service/InventoryOperationsModel.h"
#include "story/tutorial/TutorialModel.h"

namespace Game::Controllers
{
using namespace Models;

// The rules of the village: what may be built, what a repair costs, and how many people there are.
class VillageBuildingController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        using Self = VillageBuildingController;
        Listen(_village->OnCanUpgradeBuilding, &Self::CanUpgradeBuilding);
        Listen(_village->OnIsUpgradeUnlocked, &Self::IsUpgradeUnlocked);
        Listen(_village->OnGetRestoreItems, &Self::GetRestoreItems);
        Listen(_village->OnActiveBuildingsChanged, &Self::UpdateCitizensCount);
        Listen(_village->OnHouseStateChanged, &Self::UpdateCitizensCount);
        Listen(_village->OnStartBuildingProcess, &Self::OnWalls);
        Listen(_village->OnCompleteBuildingProcess, &Self::OnWalls);
        // Houses may already be in the model's list by now, and their coming was not heard here,
        // so the first count is made at once.
        UpdateCitizensCount();
    }

private:
    // Only the present level of a house counts, also while the next one is being built.
    void UpdateCitizensCount()
    {
        // Houses that add 4 and 1 and require 0 and 3 give 5 in all and 3 busy, which leaves 2
        // free. A house without an entry for its level adds nothing.
        int all = 0, busy = 0;
        for (const Ref<HouseBuilding>& house : _village->ActiveBuildings())
            if (const HouseLevelInfo* const info = _village->GetLevelInfo(house->Type(), house->Level()))
            {
                busy += info->requiredCitizens;
                all += info->addsCitizens;
            }
        _village->SetCitizensCount(all, busy);
    }

    // A player who stands on the site when the scaffold or the walls appear would be caught between them.
    void OnWalls(Ref<HouseBuilding> house)
    {
        for (const auto& walls : house->GetGameObject().GetComponentsInChildren<BoxCollider>())
            if (constexpr float step = 0.5f; !walls->IsTrigger() && walls->Size().y > step)
                LetPlayerOut(*walls);
    }
    void LetPlayerOut(const BoxCollider& walls)
    {
        constexpr float room = 1;
        const Transform& site = walls.GetTransform();
        // The test runs in the collider's own space with its centre as origin, so a turned house
        // needs no special case. The margin of 1 on each side leaves the player clear of the wall.
        const Vector3 half = walls.Size() / 2.0f + Vector3(room);
        Vector3 place = site.InverseTransformPoint(_player->GetTransform().Position()) - walls.Center();
        if (std::abs(place.x) >= half.x || std::abs(place.y) >= half.y || std::abs(place.z) >= half.z)
            return;
        // The nearer side is the way out, and the sign keeps him on his own half. A box of 4 by 6
        // has half sizes of 3 and 4 with the margin; at x 2, z 1 he lacks 1 in x and 3 in z, so x
        // becomes 3.
        if (half.x - std::abs(place.x) < half.z - std::abs(place.z))
            place.x = std::copysign(half.x, place.x);
        else
            place.z = std::copysign(half.z, place.z);
        place = site.TransformPoint(place + walls.Center());
        RaycastHit ground;
        // The ray starts half.y above the new place and ends 2 * half.y below it, so higher and
        // lower ground is found. Without a hit he keeps his height.
        if (Physics::Raycast(Ray(place + Math::Up * half.y, -Math::Up), ground, 3 * half.y))
            place.y = ground.point.y;
        _player->SetPosition(place);
    }

    bool IsUpgradeUnlocked(const Ref<HouseBuilding>& house)
    {
        // The test for a next level must stay first, as later terms read through the pointer. An
        // empty list of required buildings passes.
        const HouseLevelInfo* const next = _village->GetLevelInfo(house->Type(), house->Level() + 1);
        return next && !house->IsBuildingProcess() &&
               (_tutorialModel->IsComplete() || _village->BuildingsAvailableInTutorial.contains(house->Type())) &&
               _village->FreeCitizensCount() >= next->requiredCitizens &&
               std::ranges::all_of(
                   next->requiredBuildings, [this](const RequiredBuilding& required)
                   { return _village->GetBuildingsCount(required.type, required.level) >= required.count; });
    }
    bool CanUpgradeBuilding(const Ref<HouseBuilding>& house)
    {
        if (!IsUpgradeUnlocked(house))
            return false;
        // Cannot be null here, since the unlocked test has just found this same level.
        const auto& price = _village->GetLevelInfo(house->Type(), house->Level() + 1)->requiredItems;
        return EditorGameSettings::Instance()->IgnoreItemsPrice() ||
               (house->Level() == 0 && _village->BuildingsAvailableInTutorial.contains(house->Type())) ||
               _inventoryOperationsModel->PlayerHasItems(InventoryOperationsModel::InfosOf(price), false);
    }

    std::vector<RequiredItem> GetRestoreItems(HouseBuildingType type, int level, float restoreHealth, float maxHealth)
    {
        const HouseLevelInfo* const info = _village->GetLevelInfo(type, level);
        if (!info)
            return {};
        std::vector<RequiredItem> price = info->requiredItems;
        const float share = maxHealth > 0 ? restoreHealth / maxHealth : 0;
        // Restoring 50 of 200 health at a correlation of 0.5 turns an amount of 10 into 0.25 * 0.5
        // * 10 = 1.25, rounded up to 2. When maxHealth is 0 the items stay in the list with an
        // amount of 0.
        for (RequiredItem& item : price)
            item.Amount = static_cast<int>(
                std::ceil(share * _village->RestoreBuildingResourcesCorrelation() * static_cast<float>(item.Amount)));
        return price;
    }

    Injected<VillageBuildingModel> _village;
    Injected<InventoryOperationsModel> _inventoryOperationsModel;
    Injected<TutorialModel> _tutorialModel;
    Injected<Sundrift::PlayerEventHandler> _player;
};
REGISTER_TYPE(VillageBuildingController)
} // namespace Game::Controllers
