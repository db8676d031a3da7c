#include "base/attacks/VillageAttackModel.h"
#include "base/village/HouseBuilding.h"
#include "base/village/HouseBuildingViewModel.h"
#include "control/cursors/CursorViews.h"
#include "control/cursors/TargetCursorController.h"
#include "crafting/craft/CraftViewModel.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Views
{
class HouseBuildingCursorView : public CursorViewBase
{
};
REGISTER_TYPE(HouseBuildingCursorView)

// A tap opens the window of the house, or that of what is crafted in it.
class HouseBuildingCursorViewController : public TapCursorController<HouseBuildingCursorView>
{
private:
    using CategoryID = Models::CraftViewModel::CategoryID;

    static CategoryID CraftCategory(const HouseBuilding& house)
    {
        if (house.Level() == 0)
            return CategoryID::None;
        switch (house.Type())
        {
        case HouseBuildingType::Forge:
            return CategoryID::Weapons;
        case HouseBuildingType::Alchemy:
            return CategoryID::Medical;
        case HouseBuildingType::Tools:
            return CategoryID::Tools;
        case HouseBuildingType::Workshop:
            return CategoryID::Items;
        default:
            return CategoryID::None;
        }
    }

    void Use() override
    {
        const Ref<GameObject> target = Target();
        const Ref<HouseBuilding> house = target ? target->GetComponentInParent<HouseBuilding>() : nullptr;
        if (!house || _villageAttackModel->AttackModeActive())
            return;
        if (const CategoryID category = CraftCategory(*house); category != CategoryID::None)
        {
            _viewsSystem->Show(ViewConfigID::Craft);
            _craftViewModel->SelectCategory(category);
        }
        else
        {
            _viewModel->SetTarget(house);
            _viewModel->SetShow(true);
        }
    }

    Injected<ViewsSystem> _viewsSystem;
    Injected<Models::CraftViewModel> _craftViewModel;
    Injected<Models::HouseBuildingViewModel> _viewModel;
    Injected<Models::VillageAttackModel> _villageAttackModel;
};
REGISTER_TYPE(HouseBuildingCursorViewController)
} // namespace Game::Views
