/*
 * Connects the building hot bar and the building mode button to their models. Pointer events of
 * the cells and the keys read on each update both end in BuildingHotBarModel, whose PartSelected
 * event leads back to ShowPart. That method redraws name, hint, price and source from the models,
 * so changes of items or language can simply call it again. The switch button flips
 * BuildingModeModel, and its look follows the events of that model. The two HUD controllers at the
 * end use the same model to decide whether their views may be seen.
 */
#include "base/building/BuildingHotBarModel.h"
#include "base/building/BuildingHotBarViews.h"
#include "base/building/BuildingModeModel.h"
#include "control/input/PlayerInput.h"
#include "core/ids/AudioID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/PlayerActions.h"
#include "core/ids/ViewConfigID.h"
#include "core/InputModel.h"
#include "core/update/UpdateModels.h"
#include "engine/scene/Template.h"
#include "engine/text/Format.h"
#include "engine/ui/Canvas.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/containers/ItemsContainer.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/info/Sources.h"
#include "story/tutorial/TutorialBuildingModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/popups/CostLine.h"
#include "ui/views/ViewControllerBase.h"
#include "vitals/health/AliveHudController.h"

using namespace Game::Models;

namespace Game::Views
{
// A tap on a cell selects its category, holding it opens its variants. The key with the cell's number selects the
// category, too; pressed again, it selects the next variant.
class BuildingHotBarViewController : public ViewControllerBase<BuildingHotBarView>
{
protected:
    void Show() override
    {
        for (std::size_t i = 0; i < View()->Cells().size(); ++i)
            SetUpCell(*View()->Cells()[i], static_cast<int>(i));
        // The events report only later changes, so the present state is applied by hand here, and
        // by ShowPart at the end.
        SetDisabledCategories(_buildingHotBarModel->DisabledCategories());
        Listen(_buildingHotBarModel->OnDisabledCategoryChanged, &BuildingHotBarViewController::SetDisabledCategories);
        Listen(_buildingHotBarModel->PartSelected, &BuildingHotBarViewController::ShowPart);
        Listen(_inventoryModel->ItemsContainer().OnChangeCell, &BuildingHotBarViewController::OnItemsChanged);
        Listen(_hotBarModel->ItemsContainer().OnChangeCell, &BuildingHotBarViewController::OnItemsChanged);
        Listen(_localizationModel->OnChangeLanguage, &BuildingHotBarViewController::ShowPart);
        Listen(_gameUpdateModel->OnUpdate, &BuildingHotBarViewController::ReadKeys);
        ShowPart();
    }
    void Hide() override
    {
        _buildingHotBarModel->ResetLastSelected();
        // CloseOptions also clears AreOptionsOpen and brings the name back. Without it, the model
        // would still report open variants after the bar is hidden.
        for (const Ref<Cell>& cell : View()->Cells())
            CloseOptions(*cell);
    }

private:
    using Cell = BuildingCellView;
    using Option = BuildingCellOptionView;

    void SetUpCell(Cell& cell, int index);
    std::string IconOf(int cell) const;
    void OnPointerDown(Cell& cell) { _pressedCell = cell; }
    void OnPointerUp(Cell& cell)
    {
        // A tap counts only if the same cell was pressed and released. The exchange forgets the
        // pressed cell in either case, so a press on cell 1 released over cell 2 can't complete a
        // tap later.
        if (std::exchange(_pressedCell, nullptr).Get() == &cell)
            Select(cell);
    }
    void OnHold(Cell& cell);
    void Select(Cell& cell);
    void OnClickOption(Option& option);
    void CloseOptions(const Cell& cell) const;
    void SetDisabledCategories(const std::vector<ConstructionCategoryID>& categories);
    void ReadKeys();
    void OnItemsChanged(CellModel&) { ShowPart(); }
    void ShowPart();

    Injected<BuildingHotBarModel> _buildingHotBarModel;
    Injected<BuildingModeModel> _buildingModeModel;
    Injected<TutorialBuildingModel> _tutorialBuildingModel;
    Injected<InventoryOperationsModel> _inventoryOperationsModel;
    Injected<InventoryModel> _inventoryModel;
    Injected<HotBarModel> _hotBarModel;
    Injected<ItemsDB> _itemsDB;
    Injected<LocalizationModel> _localizationModel;
    Injected<AudioSystem> _audioSystem;
    Injected<GameUpdateModel> _gameUpdateModel;
    Ref<Cell> _pressedCell;
};
REGISTER_TYPE(BuildingHotBarViewController)

std::string BuildingHotBarViewController::IconOf(int cell) const
{
    // The index isn't checked here, so it must be that of an existing category with at least one
    // variant. GetSelectedOption falls back to 0 for a saved variant that is out of range.
    const BuildingCategory& category = _buildingHotBarModel->Categories[std::size_t(cell)];
    return category.Items[std::size_t(_buildingHotBarModel->GetSelectedOption(cell))]->ItemData->Icon;
}

void BuildingHotBarViewController::SetUpCell(Cell& cell, int index)
{
    // With five cells and three categories, cells 3 and 4 are hidden and get neither options nor
    // listeners.
    if (index >= int(_buildingHotBarModel->Categories.size()))
        return cell.SetIsVisible(false);
    cell.SetData(
        {.CellID = index,
         .Icon = IconOf(index),
         .IsSelected = index == _buildingHotBarModel->SelectedCell(),
         .IsActive = true});
    const BuildingCategory& category = _buildingHotBarModel->Categories[std::size_t(index)];
    // Options made by an earlier Show are kept in the cell, so counting starts behind them. With
    // four variants, the first pass makes four options and the next makes none.
    for (std::size_t i = cell.OptionCells.size(); i < category.Items.size(); ++i)
    {
        const Ref<Option> option =
            Instantiate(View()->OptionTemplate(), cell.CellsHolder()).GetComponent<BuildingCellOptionView>();
        // IsActive is left at false, so a new option stays hidden until its cell is held.
        option->SetData({.CellID = int(i), .CategoryCellID = index, .Icon = category.Items[i]->ItemData->Icon});
        cell.OptionCells.push_back(option);
    }
    Listen(cell.PointerDown, &BuildingHotBarViewController::OnPointerDown);
    Listen(cell.PointerUp, &BuildingHotBarViewController::OnPointerUp);
    Listen(cell.Hold, &BuildingHotBarViewController::OnHold);
    for (const Ref<Option>& option : cell.OptionCells)
        Listen(option->OnClick, &BuildingHotBarViewController::OnClickOption);
}

void BuildingHotBarViewController::OnHold(Cell& cell)
{
    _pressedCell = nullptr; // releasing the cell must not select it again
    // Select has to come first: it closes the options of all cells, this one included, shows the
    // name and clears AreOptionsOpen. The lines below then set the opposite for the held cell.
    Select(cell);
    for (const Ref<Option>& option : cell.OptionCells)
    {
        option->SetIsVisible(true);
        option->SetIsVisibleSelectionBorder(option->CellID == _buildingHotBarModel->GetSelectedOption(cell.CellID));
    }
    View()->SetIsVisibleName(false); // the variants are shown in its place
    _buildingHotBarModel->AreOptionsOpen = true;
    _audioSystem->PlayOnce(AudioID::WindowOpen);
}

// Besides hiding the options of one cell, it resets what the whole bar shares: the name and
// AreOptionsOpen. That fits because at most one cell is open at a time, as OnHold opens a cell
// only after Select has closed them all.
void BuildingHotBarViewController::CloseOptions(const Cell& cell) const
{
    View()->SetIsVisibleName(true);
    _buildingHotBarModel->AreOptionsOpen = false;
    for (const Ref<Option>& option : cell.OptionCells)
        option->SetIsVisible(false);
}

void BuildingHotBarViewController::Select(Cell& cell)
{
    for (const Ref<Cell>& other : View()->Cells())
    {
        CloseOptions(*other);
        other->SetIsVisibleSelectionBorder(other.Get() == &cell);
    }
    // The model comes last, so listeners of its events find the options closed and the border
    // already on the new cell.
    _buildingHotBarModel->SetSelectedCell(cell.CellID);
}

void BuildingHotBarViewController::OnClickOption(Option& option)
{
    // The model must change before the icon is set, because IconOf reads the chosen variant from
    // it. For option 2 of cell 1, the model stores 2 for that cell, and IconOf(1) then returns the
    // icon of Items[2]. ReadKeys calls this method too, so keys and clicks have the same effect.
    _buildingHotBarModel->SetSelectedOptionCell(option.CategoryCellID, option.CellID);
    const Ref<Cell>& cell = View()->Cells()[std::size_t(option.CategoryCellID)];
    CloseOptions(*cell);
    cell->SetItemIcon(IconOf(option.CategoryCellID));
    _audioSystem->PlayOnce(AudioID::Button);
}

void BuildingHotBarViewController::ReadKeys()
{
    const int key = PlayerInput::Instance()->HotBarCell();
    const auto& categories = _buildingHotBarModel->Categories;
    // Keys count from 0 here. A negative value or one past the last category is ignored; one that
    // passes is used as an index into the cells as well, so the view needs a cell for each
    // category.
    if (key < 0 || key >= int(categories.size()))
        return;
    Cell& cell = *View()->Cells()[std::size_t(key)];
    // Keys don't go through the pointer events of a cell, so a category that SetDisabledCategories
    // has turned off must be refused here as well.
    if (!CanvasGroup::IsInteractable(cell.GetGameObject()))
        return;
    if (key != _buildingHotBarModel->SelectedCell())
        return Select(cell);
    // The remainder leads from the last variant back to the first: with three variants, 0, 1, 2
    // and then 0 again. A single variant stays at 0. The category must not be empty, or this would
    // divide by zero.
    const int next =
        (_buildingHotBarModel->GetSelectedOption(key) + 1) % int(categories[std::size_t(key)].Items.size());
    OnClickOption(*cell.OptionCells[std::size_t(next)]);
}

void BuildingHotBarViewController::SetDisabledCategories(const std::vector<ConstructionCategoryID>& disabled)
{
    const auto& categories = _buildingHotBarModel->Categories;
    // Every cell that has a category is set on each call, so one that has left the list becomes
    // usable again. The selection isn't touched, even if its category is now disabled. Cells
    // beyond the categories are left out; SetUpCell has hidden them.
    for (std::size_t i = 0; i < std::min(categories.size(), View()->Cells().size()); ++i)
        View()->Cells()[i]->SetInteractable(std::ranges::find(disabled, categories[i].CategoryID) == disabled.end());
}

void BuildingHotBarViewController::ShowPart()
{
    const ItemData& part = *_buildingHotBarModel->SelectedItem()->ItemData;
    View()->SetNameText(_localizationModel->GetString(part.DisplayNameKeyID));
    // Cells count from 0, the keys shown to the player from 1, so cell 0 gives "1".
    const std::string key = std::to_string(_buildingHotBarModel->SelectedCell() + 1);
    View()->SetHintText(Text::Format(_localizationModel->GetString(LocalizationKeyID::Text_AnotherKind), key));
    const auto price = _buildingModeModel->GetConstructionPrice(
        *_buildingHotBarModel->SelectedItem(), _tutorialBuildingModel->TutorialStage());
    std::string source; // of what is missing; of two materials the second is less common
    for (std::size_t i = 0; i < View()->Costs().size(); ++i)
    {
        CostLine& line = *View()->Costs()[i];
        // The view has a fixed number of lines. With three lines and a price of two items, the
        // third is hidden; with an empty price all are. Items beyond the last line are neither
        // shown nor considered for the source.
        if (i >= price.size())
        {
            line.Hide();
            continue;
        }
        const ItemData& item = _itemsDB->GetItem(price[i].name);
        const std::string name = _localizationModel->GetString(item.DisplayNameKeyID);
        const int count = _inventoryOperationsModel->GetItemCount(item.Id);
        line.Show(item.Icon, name, count, price[i].count);
        // A later item replaces an earlier one. If both of two are short, the second is named; if
        // only the first is, it stays. Having exactly the needed count is enough, and if nothing
        // is short, the text stays empty.
        if (count < price[i].count)
            source = name + ": " + SourceOf(item);
    }
    View()->SetSourceText(source);
}

class BuildingSwitchButtonViewController : public ViewControllerBase<BuildingSwitchButtonView>
{
protected:
    void Show() override
    {
        Listen(View()->OnClick, &BuildingSwitchButtonViewController::Toggle);
        Listen(_inputModel->OnInput, PlayerActions::ConsturctionMode, &BuildingSwitchButtonViewController::Toggle);
        Listen(_buildingModeModel->BuildingEnabled, &BuildingSwitchButtonViewController::OnEnabled);
        Listen(_buildingModeModel->BuildingDisabled, &BuildingSwitchButtonViewController::OnDisabled);
        UpdateLook();
    }

private:
    // The look isn't changed here but in the handlers of the model's events, so it is also right
    // when something else switches building mode.
    void Toggle() { _buildingModeModel->SetBuildingActive(!_buildingModeModel->BuildingActive()); }
    void UpdateLook() { View()->SetBuildingEnabled(_buildingModeModel->BuildingActive()); }
    // The model raises its event even if the mode stays the same, so the sound can be heard again
    // without a visible change.
    void OnEnabled()
    {
        UpdateLook();
        _audioSystem->PlayOnce(AudioID::WindowOpen);
    }
    void OnDisabled()
    {
        UpdateLook();
        _audioSystem->PlayOnce(AudioID::Button);
    }

    Injected<BuildingModeModel> _buildingModeModel;
    Injected<InputModel> _inputModel;
    Injected<AudioSystem> _audioSystem;
};
REGISTER_TYPE(BuildingSwitchButtonViewController)
} // namespace Game::Views

namespace Game::Controllers
{
class BuildingHotBarController : public AliveHudController<Views::BuildingHotBarView, ViewConfigID::BuildingHotBar>
{
public:
    void Enable() override
    {
        Listen(_buildingModeModel->BuildingEnabled, &BuildingHotBarController::UpdateViewVisible);
        Listen(_buildingModeModel->BuildingDisabled, &BuildingHotBarController::UpdateViewVisible);
        AliveHudController::Enable();
    }

private:
    // Adds building mode to the conditions of the base. As the answer changes with the mode,
    // Enable ties both of its events to UpdateViewVisible.
    bool IsCanShow() const override { return AliveHudController::IsCanShow() && _buildingModeModel->BuildingActive(); }

    Injected<BuildingModeModel> _buildingModeModel;
};
REGISTER_TYPE(BuildingHotBarController)

class BuildingSwitchButtonController
    : public AliveHudController<Views::BuildingSwitchButtonView, ViewConfigID::BuildingSwitchButton>
{
public:
    void Enable() override
    {
        Listen(_buildingModeModel->OnHideSwitchButtonChanged, &BuildingSwitchButtonController::UpdateViewVisible);
        Listen(_tutorialModel->OnComplete, &BuildingSwitchButtonController::UpdateViewVisible);
        AliveHudController::Enable();
    }

private:
    // Each condition added to the base's has an event that Enable listens to. A new condition
    // needs one too, or the button would keep its old state until something else updates it.
    bool IsCanShow() const override
    {
        return AliveHudController::IsCanShow() && !_buildingModeModel->HideSwitchButton() &&
               _tutorialModel->IsComplete(); // before that, the player can't build
    }

    Injected<TutorialModel> _tutorialModel;
    Injected<BuildingModeModel> _buildingModeModel;
};
REGISTER_TYPE(BuildingSwitchButtonController)
} // namespace Game::Controllers
