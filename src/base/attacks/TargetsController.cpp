/*
 * Fills the target lists of TargetsModel and answers its two questions about targets. Defences are
 * followed one by one, through the add and remove events of the world objects. Walls and towers
 * are collected anew whenever the state of a house changes. Targets on the town hall are not
 * stored but searched for when asked.
 */
#include "base/village/HouseBuilding.h"
#include "base/village/HouseViews.h"
#include "base/village/VillageBuildingModel.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/controllers/IController.h"
#include "creatures/states/Targets.h"
#include "world/objects/WorldObjectsModel.h"

namespace Game::Controllers
{
using namespace Models;

// Keeps the lists of targets for the attackers of the village up to date while things are placed, built and destroyed.
class TargetsController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        using Self = TargetsController;
        // Objects that are already registered are taken in here; the listeners below only follow
        // later changes.
        for (const WorldObjectID kind : DefenseIds())
            if (const auto found = _worldObjectsModel->SaveableObjectModels.find(kind);
                found != _worldObjectsModel->SaveableObjectModels.end())
                for (const Ref<WorldObjectModel>& object : found->second)
                    AddDefence(object);
        UpdateBuildings();
        for (const WorldObjectID kind : DefenseIds())
        {
            Listen(_worldObjectsModel->OnAdd, kind, &Self::AddDefence);
            Listen(_worldObjectsModel->OnRemove, kind, &Self::RemoveDefence);
        }
        Listen(_targetsModel->OnTownHallPartTargets, &Self::GetTownHallPartTargets);
        Listen(_targetsModel->GetHasTargetsForAttack, &Self::HasTargetsForAttack);
        Listen(_playerScenesModel->OnEnvironmentChange, &Self::ForgetDefences);
        Listen(_villageBuildingModel->OnHouseStateChanged, &Self::UpdateBuildings);
    }

private:
    // Picks the ids by their names, once, on the first call. The search is case-sensitive, so a
    // new kind of defence is followed only if its name contains "defense" in small letters.
    static const std::vector<WorldObjectID>& DefenseIds()
    {
        static const std::vector<WorldObjectID> ids = []
        {
            std::vector<WorldObjectID> result;
            for (const auto& [value, name] : NamesOf(WorldObjectID()))
                if (name.find("defense") != std::string_view::npos)
                    result.push_back(static_cast<WorldObjectID>(value));
            return result;
        }();
        return ids;
    }

    void AddDefence(Ref<WorldObjectModel> object)
    {
        auto& targets = _targetsModel->DefenceTargets;
        const Ref<Target> target = object->GetGameObject().GetComponentInChildren<Target>();
        // An object without a Target is skipped, and one that is reported twice is listed once.
        if (target && std::ranges::count(targets, target) == 0)
            targets.push_back(target);
    }
    void RemoveDefence(Ref<WorldObjectModel> object)
    {
        // The target is looked up through the object again, so the object must still have its
        // child when it is removed. If none is found, nothing is erased, because AddDefence stores
        // no null.
        std::erase(_targetsModel->DefenceTargets, object->GetGameObject().GetComponentInChildren<Target>());
    }
    // Walls and towers stay listed until UpdateBuildings runs again.
    void ForgetDefences() { _targetsModel->DefenceTargets.clear(); }

    void UpdateBuildings()
    {
        // Both lists are emptied first, so a house that was destroyed or changed its level leaves
        // no old entry behind.
        _targetsModel->Walls.clear();
        _targetsModel->Towers.clear();
        for (const Ref<HouseBuilding>& house : _villageBuildingModel->ActiveBuildings())
        {
            const bool isTower = house->Type() == HouseBuildingType::Tower;
            // Fences and gates both count as walls; other types of house are passed over.
            if (!isTower && house->Type() != HouseBuildingType::Fence && house->Type() != HouseBuildingType::Gate)
                continue;
            if (const auto building = GetCurrentLevelDestroyableBuilding(*house))
                (isTower ? _targetsModel->Towers : _targetsModel->Walls).push_back(building);
        }
    }

    std::vector<Ref<Target>> GetTownHallPartTargets()
    {
        // The town hall may be missing; the answer is then an empty list.
        const Ref<HouseBuilding>& townhall = _villageBuildingModel->Townhall();
        return townhall ? townhall->GetGameObject().GetComponentsInChildren<Target>() : std::vector<Ref<Target>>();
    }
    bool HasTargetsForAttack()
    {
        // The town hall comes last because its parts need a search, which is skipped as soon as
        // one of the stored lists has an entry.
        return !_targetsModel->DefenceTargets.empty() || !_targetsModel->Walls.empty() ||
               !_targetsModel->Towers.empty() || !_targetsModel->TownHallPartTargets().empty();
    }

    Injected<TargetsModel> _targetsModel;
    Injected<WorldObjectsModel> _worldObjectsModel;
    Injected<PlayerScenesModel> _playerScenesModel;
    Injected<VillageBuildingModel> _villageBuildingModel;
};
REGISTER_TYPE(TargetsController)
} // namespace Game::Controllers
