#include "base/attacks/VillageAttackModel.h"
#include "base/village/HouseBuilding.h"
#include "base/village/VillageBuildingModel.h"
#include "core/controllers/IController.h"

namespace Game::Controllers
{
// Nobody attacks yet: the town hall grows like any other house.
class VillageAttackController : public Core::Controllers::Controller
{
public:
    void Enable() override { Listen(_villageAttackModel->OnStartTownHallUpgrade, &VillageAttackController::Build); }

private:
    void Build() { _villageBuildingModel->Townhall()->StartBuildingProcess(true); }

    Injected<Models::VillageAttackModel> _villageAttackModel;
    Injected<Models::VillageBuildingModel> _villageBuildingModel;
};
REGISTER_TYPE(VillageAttackController)
} // namespace Game::Controllers
