#pragma once

#include "crafting/craft/CraftViews.h"

namespace Game::Views
{
struct HouseBuildingCellData
{
    std::string Icon;
    std::string levelText;
    std::string countText;
    bool IsActive = false; // the player has enough
    bool IsSelected = false;
};

// A house that must be built before this one.
class HouseBuildingCellView : public Component
{
public:
    void SetData(const HouseBuildingCellData& data);
    void Describe(Fields& fields) override;

private:
    Ref<Image> _icon, _background;
    Ref<Label> _countText, _levelText;
    Ref<GameObject> _selectionBorder;
    Color _iconColorActive, _iconColorPassive, _textColorActive, _textColorPassive;
    Color _backgroundColorDefault, _backgroundColorSelection;
};

struct RequiaredItemsViewData
{
    int count = 0; // that the player has
    ResourceCellData cellData;
};
struct CitizensViewData
{
    ResourceCellData resourceCellData;
};
struct RequiredBuildingsViewData
{
    HouseBuildingCellData cellData;
};

// Everything that the window shows.
struct HouseViewData
{
    std::string icon;
    std::string headerText;
    std::string descriptionText;
    int level = 0;
    bool showSkipButton = false;
    bool showTimer = false;
    bool showBuildButton = false;
    std::string firstText; // what has to be done before
    bool showHealthBar = false;
    std::string citizensCountText;
    std::vector<RequiaredItemsViewData> requiaredItemsViewDatas; // for the repair, or else for the next level
    bool showRestoreButton = false;
    CitizensViewData citizensViewData;
    bool showCitizensResources = false;
    bool showRequiredBuildings = false;
    float health = 0;
    float healthMax = 0;
    std::string coinsCostPriceText;
    std::vector<RequiredBuildingsViewData> requiredBuildingsViewDatas;
    std::vector<RequiaredItemsViewData> nextItemsViewDatas; // for the next level, if a repair is offered, too
};

struct BuildingUpgradeTimerRequest
{
    bool success = false;
    std::string result; // 01:05:09
};

// The player's requests. Each returns whether anything came of it.
struct UserInput
{
    std::function<bool()> closeViewRequest, buildRequest, skipBuildRequest, restoreRequest;
};

class HouseBuildingViewControllerData : public IDataViewController
{
public:
    UserInput userInput;
    std::function<BuildingUpgradeTimerRequest()> buildingUpgradeTimerRequets;
    std::function<void()> fetchViewDataCommand; // for windows that ask for new data; this one is told of changes

    const HouseViewData& ViewData() const { return _viewData; }
    void SetDada(HouseViewData viewData);
    Event<> OnViewDataChanged;

private:
    HouseViewData _viewData;
};

// The window of a house.
class HouseBuildingView : public ViewBase
{
public:
    void SetData(const HouseViewData& data);
    void SetTimerText(std::string_view text);
    void SetLevelText(std::string_view text);
    void SetCaptions(std::string_view build, std::string_view skip);
    const Ref<GameObject>& BuildButton() const { return _buildButton; }
    const Ref<GameObject>& SkipButton() const { return _skipButton; }

    void CloseButtonClick() { OnCloseButtonClick(); }
    void BuildButtonClick() { OnBuildButtonClick(); }
    void SkipButtonClick() { OnSkipButtonClick(); }
    void RestoreButtonClick() { OnRestoreButtonClick(); }
    Event<> OnCloseButtonClick, OnBuildButtonClick, OnSkipButtonClick, OnRestoreButtonClick;

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<Image> _mainIcon, _healthFill;
    Ref<GameObject> _healthBar, _price, _priceTitle, _repairTitle, _nextPrice, _finished, _buildButton, _skipButton,
        _restoreButton;
    Ref<Label> _headerText, _descriptionText, _levelText, _firstText, _timerText, _skipCoinsText, _citizensCountText,
        _healthText;
    Ref<Label> _buildCaption, _skipCaption;
    std::vector<Ref<ResourceCellView>> _resourceCells, _nextCells;
    Ref<ResourceCellView> _citizensCell;
    std::vector<Ref<HouseBuildingCellView>> _requiredBuildingCells;
};
} // namespace Game::Views
