/*
 * Decides what a tap on a village house does and shows it at the cursor. The house's type and
 * level give a crafting category, and a house that has one counts as a workshop, both for the
 * picture and for the tap. The picture is refreshed on each update, the name once per Show. An
 * attack on the village hides the offer and also blocks both actions. The house is looked up from
 * the target at each use, so no reference to it is kept between calls.
 */
#include "base/attacks/VillageAttackModel.h"
#include "base/village/HouseBuilding.h"
#include "base/village/HouseBuildingViewModel.h"
#include "base/village/VillageBuildingModel.h"
#include "control/cursors/CursorViews.h"
#include "control/cursors/TargetCursorController.h"
#include "core/ids/ViewConfigID.h"
#include "crafting/craft/CraftViewModel.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Views
{
// Shows what a tap does. At a workshop a tap opens crafting, and a small button opens the house's own window.
class HouseBuildingCursorView : public CursorViewExtended
{
public:
    // While the house can't be used, only its name is shown.
    void SetOffer(bool isOpen, bool isWorkshop)
    {
        GetComponent<Image>()->SetEnabled(isOpen);
        _keyHint->SetActive(isOpen);
        // The two pictures exclude each other, and both are off while the house can't be used.
        _house->SetActive(isOpen && !isWorkshop);
        _workshop->SetActive(isOpen && isWorkshop);
    }
    void SetNameText(std::string_view name) { _nameText->SetText(name); }
    void Describe(Fields& fields) override
    {
        fields("_nameText", _nameText);
        fields("_house", _house);
        fields("_workshop", _workshop);
        fields("_keyHint", _keyHint);
    }
    static void Methods(MethodList& list)
    {
        CursorViewBase::Methods(list);
        list("InteractAlternative", &HouseBuildingCursorView::InteractAlternative);
    }

private:
    Ref<Label> _nameText;
    Ref<GameObject> _house;
    Ref<GameObject> _workshop;
    Ref<GameObject> _keyHint;
};
REGISTER_TYPE(HouseBuildingCursorView)

// A tap opens the window of the house, or crafting if the house is a workshop. The second button always opens the
// window of the house, in which it is repaired and upgraded.
class HouseBuildingCursorViewController : public UseCursorController<HouseBuildingCursorView>
{
protected:
    void Show() override
    {
        UseCursorController::Show();
        ShowOffer();
        // Bound straight to OpenHouse and not to Use, so the window of a workshop can be reached
        // although a tap there leads to crafting.
        Listen(View()->OnInteractAlternative, &HouseBuildingCursorViewController::OpenHouse);
        ShowName();
    }
    void OnUpdate() override
    {
        // Asked again on each update, because an attack can begin or end, or the level can change,
        // while the cursor is up.
        ShowOffer();
        UseCursorController::OnUpdate();
    }

private:
    using CategoryID = Models::CraftViewModel::CategoryID;

    static CategoryID CraftCategory(const HouseBuilding& house)
    {
        // A house at level 0 offers no crafting yet: a Forge gives None at level 0, so a tap opens
        // its window, and Weapons from level 1 on.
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

    void ShowOffer() // nothing is offered during an attack on the village
    {
        const Ref<HouseBuilding> house = House();
        // Without a house the second argument is false, and the house is not dereferenced.
        View()->SetOffer(!_villageAttackModel->AttackModeActive(), house && CraftCategory(*house) != CategoryID::None);
    }
    void ShowName()
    {
        if (const Ref<HouseBuilding> house = House())
            View()->SetNameText(_localizationModel->GetString(
                _villageBuildingModel->GetHouseBuildingInfo(house->Type())->DisplayNameKeyID));
    }
    Ref<HouseBuilding> House() const
    {
        // The target may be a part of the house, so the search goes up through its parents. The
        // result is null without a target or when no parent is a house; callers must check it.
        const Ref<GameObject> target = Target();
        return target ? target->GetComponentInParent<HouseBuilding>() : nullptr;
    }

    void Use() override
    {
        const Ref<HouseBuilding> house = House();
        const CategoryID category = house ? CraftCategory(*house) : CategoryID::None;
        // This comes before the attack check because OpenHouse makes that check itself.
        if (category == CategoryID::None)
            return OpenHouse();
        if (_villageAttackModel->AttackModeActive())
            return;
        _viewsSystem->Show(ViewConfigID::Craft);
        _craftViewModel->SelectCategory(category);
    }
    void OpenHouse()
    {
        const Ref<HouseBuilding> house = House();
        // Checked here too, since the second button gets here without passing through Use.
        if (!house || _villageAttackModel->AttackModeActive())
            return;
        // The target goes first, so that whoever hears OnShowChanged already finds the new house.
        _viewModel->SetTarget(house);
        _viewModel->SetShow(true);
    }

    Injected<ViewsSystem> _viewsSystem;
    Injected<Models::CraftViewModel> _craftViewModel;
    Injected<Models::HouseBuildingViewModel> _viewModel;
    Injected<Models::VillageAttackModel> _villageAttackModel;
    Injected<Models::VillageBuildingModel> _villageBuildingModel;
    Injected<Models::LocalizationModel> _localizationModel;
};
REGISTER_TYPE(HouseBuildingCursorViewController)
} // namespace Game::Views
