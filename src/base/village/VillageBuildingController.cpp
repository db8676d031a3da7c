#include "base/village/HouseBuilding.h"
#include "base/village/VillageBuildingModel.h"
#include "control/player/PlayerEventHandler.h"
#include "core/controllers/IController.h"
#include "core/EditorGameSettings.h"
#include "core/ids/LocalizationKeyID.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/text/Format.h"
#include "items/info/Sources.h"
#include "items/service/InventoryOperationsModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "ui/messages/TaskViewModel.h"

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
        Listen(_village->OnTellWhatIsMissing, &Self::TellWhatIsMissing);
        Listen(_village->OnWhatComesFirst, &Self::WhatComesFirst);
        Listen(_village->OnActiveBuildingsChanged, &Self::UpdateCitizensCount);
        Listen(_village->OnHouseStateChanged, &Self::UpdateCitizensCount);
        Listen(_village->OnStartBuildingProcess, &Self::OnWalls);
        Listen(_village->OnCompleteBuildingProcess, &Self::OnWalls);
        UpdateCitizensCount();
    }

private:
    // Only the present level of a house counts, also while the next one is being built.
    void UpdateCitizensCount()
    {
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
        const Vector3 half = walls.Size() / 2.0f + Vector3(room);
        Vector3 place = site.InverseTransformPoint(_player->GetTransform().Position()) - walls.Center();
        if (std::abs(place.x) >= half.x || std::abs(place.y) >= half.y || std::abs(place.z) >= half.z)
            return;
        if (half.x - std::abs(place.x) < half.z - std::abs(place.z))
            place.x = std::copysign(half.x, place.x);
        else
            place.z = std::copysign(half.z, place.z);
        place = site.TransformPoint(place + walls.Center());
        RaycastHit ground;
        if (Physics::Raycast(Ray(place + Math::Up * half.y, -Math::Up), ground, 3 * half.y))
            place.y = ground.point.y;
        _player->SetPosition(place);
    }

    // The first lessons say what is built, and when.
    bool IsLessonFirst(const HouseBuilding& house) const
    {
        return !_tutorialModel->IsComplete() && !_village->BuildingsAvailableInTutorial.contains(house.Type());
    }
    // The first house that must be built before, or none.
    const RequiredBuilding* FindMissing(const HouseLevelInfo& next) const
    {
        const auto isMissing = [this](const RequiredBuilding& required)
        { return _village->GetBuildingsCount(required.type, required.level) < required.count; };
        const auto missing = std::ranges::find_if(next.requiredBuildings, isMissing);
        return missing == next.requiredBuildings.end() ? nullptr : &*missing;
    }

    bool IsUpgradeUnlocked(const Ref<HouseBuilding>& house)
    {
        const HouseLevelInfo* const next = _village->GetLevelInfo(house->Type(), house->Level() + 1);
        return next && !house->IsBuildingProcess() && !IsLessonFirst(*house) &&
               _village->FreeCitizensCount() >= next->requiredCitizens && !FindMissing(*next);
    }
    bool CanUpgradeBuilding(const Ref<HouseBuilding>& house)
    {
        if (!IsUpgradeUnlocked(house))
            return false;
        const auto& price = _village->GetLevelInfo(house->Type(), house->Level() + 1)->requiredItems;
        return EditorGameSettings::Instance()->IgnoreItemsPrice() ||
               _inventoryOperationsModel->PlayerHasItems(InventoryOperationsModel::InfosOf(price), false);
    }

    struct First
    {
        std::string icon, why, what;
    };
    std::optional<First> FindFirst(const HouseBuilding& house, const HouseLevelInfo& next) const
    {
        using enum LocalizationKeyID;
        if (IsLessonFirst(house)) // the task at the top of the screen
            return First{"flag", _localizationModel->GetString(Why_Lesson), _taskViewModel->Message()};
        const RequiredBuilding* const required = FindMissing(next);
        if (!required)
            return {};
        const Ref<HouseBuildingInfo>& info = _village->GetHouseBuildingInfo(required->type);
        const std::string level = Text::Format(_localizationModel->GetString(LoseMenu_ShelterLvl), required->level);
        return First{
            info->icon, _localizationModel->GetString(Why_House),
            _localizationModel->GetString(info->DisplayNameKeyID) + ", " + level};
    }
    std::string WhatComesFirst(const Ref<HouseBuilding>& house)
    {
        const HouseLevelInfo* const next = _village->GetLevelInfo(house->Type(), house->Level() + 1);
        const auto first = next && !house->IsBuildingProcess() ? FindFirst(*house, *next) : std::nullopt;
        return first ? first->why + (first->what.empty() ? "" : ": " + first->what) : "";
    }

    void TellWhatIsMissing(const Ref<HouseBuilding>& house)
    {
        using enum LocalizationKeyID;
        const HouseLevelInfo* const next = _village->GetLevelInfo(house->Type(), house->Level() + 1);
        if (!next || house->IsBuildingProcess())
            return;
        if (const auto first = FindFirst(*house, *next))
            _messagesModel->Refuse(first->icon, first->why, first->what);
        else if (_village->FreeCitizensCount() < next->requiredCitizens)
            _messagesModel->Refuse("people", Why_People, Why_People_Help);
        else if (const Ref<const ItemData> item = FirstMissing(next->requiredItems))
            TellSource(*item);
    }

    std::vector<RequiredItem> GetRestoreItems(HouseBuildingType type, int level, float restoreHealth, float maxHealth)
    {
        const HouseLevelInfo* const info = _village->GetLevelInfo(type, level);
        if (!info)
            return {};
        std::vector<RequiredItem> price = info->requiredItems;
        const float share = maxHealth > 0 ? restoreHealth / maxHealth : 0;
        for (RequiredItem& item : price)
            item.Amount = static_cast<int>(
                std::ceil(share * _village->RestoreBuildingResourcesCorrelation() * static_cast<float>(item.Amount)));
        return price;
    }

    Injected<VillageBuildingModel> _village;
    Injected<InventoryOperationsModel> _inventoryOperationsModel;
    Injected<TutorialModel> _tutorialModel;
    Injected<LocalizationModel> _localizationModel;
    Injected<SpesialMessagesModel> _messagesModel;
    Injected<TaskViewModel> _taskViewModel;
    Injected<Sundrift::PlayerEventHandler> _player;
};
REGISTER_TYPE(VillageBuildingController)
} // namespace Game::Controllers
