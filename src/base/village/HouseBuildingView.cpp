/*
 * Puts the prepared data of a house on the screen and makes no game decisions of its own. SetDada
 * stores new data and raises an event; a listener then passes the data to SetData, which switches
 * the sections on or off and fills the cells. The timer, level and captions have their own
 * setters, because they change at other times than the rest. The cells are fixed objects that are
 * reused, so each call must also hide what the new data doesn't need.
 */
#include "base/village/HouseBuildingView.h"

#include "engine/scene/GameObject.h"
#include "engine/text/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"

namespace Game::Views
{
REGISTER_TYPE(HouseBuildingCellView)
REGISTER_TYPE(HouseBuildingView)

void HouseBuildingCellView::SetData(const HouseBuildingCellData& data)
{
    // Without an icon the picture is hidden and keeps its old sprite, which is replaced before it
    // is shown again.
    _icon->GetGameObject().SetActive(!data.Icon.empty());
    if (!data.Icon.empty())
        _icon->SetSprite(data.Icon);
    // Active and passive colours tell whether the player has enough; the background below depends
    // on the selection alone.
    _icon->SetColor(data.IsActive ? _iconColorActive : _iconColorPassive);
    _countText->GetGameObject().SetActive(!data.countText.empty());
    _countText->SetText(data.countText);
    _countText->SetColor(data.IsActive ? _textColorActive : _textColorPassive);
    _levelText->SetText(data.levelText);
    _selectionBorder->SetActive(data.IsSelected);
    _background->SetColor(data.IsSelected ? _backgroundColorSelection : _backgroundColorDefault);
}

void HouseBuildingCellView::Describe(Fields& fields)
{
    fields("_icon", _icon);
    fields("_background", _background);
    fields("_countText", _countText);
    fields("_levelText", _levelText);
    fields("_selectionBorder", _selectionBorder);
    fields("_iconColorActive", _iconColorActive);
    fields("_iconColorPassive", _iconColorPassive);
    fields("_textColorActive", _textColorActive);
    fields("_textColorPassive", _textColorPassive);
    fields("_backgroundColorDefault", _backgroundColorDefault);
    fields("_backgroundColorSelection", _backgroundColorSelection);
}

void HouseBuildingViewControllerData::SetDada(HouseViewData viewData)
{
    // Stored before the event is raised, because listeners read it back through ViewData().
    // References they got from there earlier now show the new content.
    _viewData = std::move(viewData);
    OnViewDataChanged();
}

namespace
{
// Fills the cells from the first one on, and hides those that are left over.
template <class Cell, class Data>
void Fill(const std::vector<Ref<Cell>>& cells, const std::vector<Data>& datas)
{
    // The loop runs over the cells and not over the data. With five cells and three entries, cells
    // 0 to 2 are filled and 3 and 4 are hidden; a sixth entry would have no cell and would not
    // appear.
    for (std::size_t i = 0; i < cells.size(); ++i)
    {
        cells[i]->GetGameObject().SetActive(i < datas.size());
        // The same bound as above keeps the index inside the data when there are more cells than
        // entries.
        if (i < datas.size())
            cells[i]->SetData(datas[i].cellData);
    }
}
} // namespace

void HouseBuildingView::SetData(const HouseViewData& data)
{
    _buildButton->SetActive(data.showBuildButton);
    _restoreButton->SetActive(data.showRestoreButton);
    // The repair can be pressed only if the player has enough of each item. For an empty list
    // all_of is true, so a repair that costs nothing can be pressed.
    _restoreButton->GetComponent<Selectable>()->SetInteractable(
        std::ranges::all_of(data.requiaredItemsViewDatas, [](const auto& item) { return item.cellData.IsActive; }));
    _skipButton->SetActive(data.showSkipButton);
    // Only switches the label; its text comes through SetTimerText.
    _timerText->GetGameObject().SetActive(data.showTimer);
    // A level that is being built is already paid for, but a repair isn't. The last level has no price.
    const bool isFinished = data.requiaredItemsViewDatas.empty();
    // For a list with items: a running timer alone hides the price, and a timer together with a
    // repair shows it. An empty list hides it in each case.
    _price->SetActive((!data.showTimer || data.showRestoreButton) && !isFinished);
    // With an empty list and a running timer, neither the price nor this is shown: the last level
    // is still being built.
    _finished->SetActive(!data.showTimer && isFinished);
    // The same cells serve for the price and the repair, so exactly one of the two titles is on.
    _priceTitle->SetActive(!data.showRestoreButton);
    _repairTitle->SetActive(data.showRestoreButton);
    _firstText->SetText(data.firstText);
    _nextPrice->SetActive(!data.nextItemsViewDatas.empty());
    _mainIcon->SetSprite(data.icon);
    _headerText->SetText(data.headerText);
    _descriptionText->SetText(data.descriptionText);
    _citizensCountText->SetText(data.citizensCountText);
    _skipCoinsText->SetText(data.coinsCostPriceText);

    Fill(_resourceCells, data.requiaredItemsViewDatas);
    Fill(_nextCells, data.nextItemsViewDatas);
    _citizensCell->GetGameObject().SetActive(data.showCitizensResources);
    // A hidden cell keeps its old content, which does no harm, as it is filled again whenever it
    // is shown.
    if (data.showCitizensResources)
        _citizensCell->SetData(data.citizensViewData.resourceCellData);
    // An empty list makes Fill hide all the cells, so a section that is off leaves none behind
    // from the house shown before.
    Fill(
        _requiredBuildingCells,
        data.showRequiredBuildings ? data.requiredBuildingsViewDatas : std::vector<RequiredBuildingsViewData>());

    _healthBar->SetActive(data.showHealthBar);
    // A maximum of 0 would divide by zero, so the bar is then empty. Health 50 of 200 fills 0.25
    // of it.
    _healthFill->SetFillAmount(data.healthMax > 0 ? data.health / data.healthMax : 0);
    // One decimal at most: 37.5 of 100 reads 37.5/100.
    _healthText->SetText(Text::Format("{0:0.#}/{1:0.#}", data.health, data.healthMax));
}

void HouseBuildingView::SetTimerText(std::string_view text)
{
    _timerText->SetText(text);
}

void HouseBuildingView::SetLevelText(std::string_view text)
{
    _levelText->SetText(text);
}

void HouseBuildingView::SetCaptions(std::string_view build, std::string_view skip)
{
    _buildCaption->SetText(build);
    _skipCaption->SetText(skip);
}

void HouseBuildingView::Describe(Fields& fields)
{
    fields("_mainIcon", _mainIcon);
    fields("_healthBar", _healthBar);
    fields("_healthFill", _healthFill);
    fields("_healthText", _healthText);
    fields("_buildButton", _buildButton);
    fields("_skipButton", _skipButton);
    fields("_restoreButton", _restoreButton);
    fields("_headerText", _headerText);
    fields("_levelText", _levelText);
    fields("_descriptionText", _descriptionText);
    fields("_timerText", _timerText);
    fields("_price", _price);
    fields("_priceTitle", _priceTitle);
    fields("_repairTitle", _repairTitle);
    fields("_nextPrice", _nextPrice);
    fields("_firstText", _firstText);
    fields("_finished", _finished);
    fields("_skipCoinsText", _skipCoinsText);
    fields("_citizensCountText", _citizensCountText);
    fields("_buildCaption", _buildCaption);
    fields("_skipCaption", _skipCaption);
    fields("_resourceCells", _resourceCells);
    fields("_nextCells", _nextCells);
    fields("_citizensCell", _citizensCell);
    fields("_requiredBuildingCells", _requiredBuildingCells);
}

void HouseBuildingView::Methods(MethodList& list)
{
    // The base class adds its own methods first. Those below only raise the matching event; the
    // work is done by whoever listens.
    ViewBase::Methods(list);
    list("CloseButtonClick", &HouseBuildingView::CloseButtonClick);
    list("BuildButtonClick", &HouseBuildingView::BuildButtonClick);
    list("SkipButtonClick", &HouseBuildingView::SkipButtonClick);
    list("RestoreButtonClick", &HouseBuildingView::RestoreButtonClick);
}
} // namespace Game::Views
