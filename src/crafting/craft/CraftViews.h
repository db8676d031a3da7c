#pragma once

#include "core/ids/Ids.h"
#include "engine/math/Vectors.h"
#include "engine/ui/PointerEvents.h"
#include "ui/messages/Refusal.h"
#include "ui/views/ViewBase.h"

class Image;
class Label;

// The craft window and its parts, which only show the data that they are given.
namespace Game::Views
{
class DisablableButtonView;

// A cell that can be tapped.
class CraftCellBase : public ViewBase, public IPointerDownHandler, public IPointerClickHandler
{
public:
    int ItemId = -1; // none
    int CellId = -1;
    Event<CraftCellBase&> OnClick;
    void OnPointerDown(PointerData&) override {} // otherwise the list would take the press, and there would be no click
    void OnPointerClick(PointerData&) override { OnClick(*this); }
};

struct CraftCellData
{
    int ItemId = -1;
    int CellId = -1;
    std::string Icon;
    std::string Name;
    bool IsLocked = false;    // must be studied
    bool IsCanUnlock = false; // and the player can study it
    bool IsEpic = false;
    bool IsActive = false; // can be crafted now
    bool IsSelected = false;
};

// A recipe in the list.
class CraftCellView : public CraftCellBase
{
public:
    void SetData(const CraftCellData& data);
    void Describe(Fields& fields) override;

private:
    Ref<Image> _background, _icon, _epicBorder;
    Ref<Label> _name;
    Ref<GameObject> _lockIcon, _featherIcon, _selectionBorder;
    Color _colorActive, _colorDisabled, _colorLocked, _colorLockedDisabled; // of the icon
    Color _nameColor, _nameColorDisabled;
    Color _backgroundColor, _backgroundColorDisabled, _backgroundColorSelected, _backgroundColorEpic,
        _backgroundColorEpicDisabled;
    Color _epicBorderColor, _epicBorderColorDisabled;
};

struct QueueCellData
{
    int CellId = -1;
    int ItemId = -1;
    bool isBurn = false; // it is being crafted
    bool IsSelected = false;
    bool isBoost = false;
    bool IsBought = false; // the slot is bought; once all are, this also holds for the queue
    float Progress = 0;    // the share that is left, 1..0
    std::string ItemIcon;
    std::string TimeLeft;
};

// A cell for an item that is being crafted or waits in the queue.
class QueueCellView : public CraftCellBase
{
public:
    void SetData(const QueueCellData& data);
    void Describe(Fields& fields) override;

private:
    Ref<Image> _background, _icon, _progressIcon;
    Ref<Label> _timeLeft;
    Ref<GameObject> _burnBorder, _selectionBorder;
    Color _colorDefault, _colorNotBought, _colorSelection;
    Color _progressColorDefault, _progressColorBoost;
};

struct ResourceCellData
{
    int ItemId = -1;
    int CellId = -1;
    std::string Icon;
    std::string Message; // the number that the player has, and the number needed; see NeedText
    bool IsActive = false;
    bool IsSelected = false;
    enum ItemRarity ItemRarity = {};
    bool IsComponent = false;
};
// "3/4", in red if it isn't enough, and half transparent beside a recipe that is still locked.
std::string NeedText(int have, int need, bool isLocked = false);

// A cell for one resource of a price.
class ResourceCellView : public CraftCellBase
{
public:
    void SetData(const ResourceCellData& data);
    void Describe(Fields& fields) override;

private:
    Ref<Image> _background, _icon;
    Ref<Label> _text;
    Ref<GameObject> _selectionBorder, _midRarity, _rareRarity;
    Color _colorDefault, _colorSelection, _colorComponent;
    Color _colorActive, _colorPassive; // of icon and text
};

class CraftView : public ViewBase
{
public:
    const Ref<Transform>& ListContainer() const { return _listContainer; }
    const Ref<Transform>& AddSlotContainer() const { return _addSlotContainer; }
    const Ref<Transform>& BoostContainer() const { return _boostContainer; }
    const Ref<Transform>& DescriptionContainer() const { return _descriptionContainer; }
    const std::vector<Ref<ResourceCellView>>& ResourceCells() const { return _resourceCells; }
    // The first cell takes the place of the button that sells slots, once there is nothing left to buy.
    const std::vector<Ref<QueueCellView>>& QueueCells() const { return _queueCells; }
    Ref<GameObject> CraftButton() const;

    void SetCraftButton(bool isVisible, const MaybeRefusal& refusal = {});
    void SetStudyButton(bool isVisible, const MaybeRefusal& refusal = {});
    void SetCancelButton(bool isVisible);
    void SetStudyCost(std::string_view icon, int count, bool isEnough);
    void SetStudyNeeds(std::string_view text);    // other requirements that are missing, or nothing
    void SetIsVisibleDescription(bool isVisible); // shown while nothing is selected
    void SetIsVisibleResources(bool isVisible);
    void SetCategory(int index);
    void SetCoins(int coins);
    void SetBluePrints(int bluePrints);

    Event<> OnClose, OnCraft, OnCancel, OnAddCoins, OnStudy;
    Event<int> OnClickCategory;
    void ActionClose() { OnClose(); }
    void ActionCraft() { OnCraft(); }
    void ActionCancel() { OnCancel(); }
    void ActionAddCoins() { OnAddCoins(); }
    void ActionStudy() { OnStudy(); }
    void ActionClickCategory(int index) { OnClickCategory(index); }

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<Transform> _listContainer, _addSlotContainer, _boostContainer, _descriptionContainer;
    std::vector<Ref<ResourceCellView>> _resourceCells;
    std::vector<Ref<QueueCellView>> _queueCells;
    Ref<DisablableButtonView> _craftButton, _studyButton;
    Ref<GameObject> _cancelButton, _defaultDescription, _resources;
    std::vector<Ref<Image>> _studyCostIcons;
    std::vector<Ref<Label>> _studyCostCounts;
    Ref<Label> _studyNeeds;
    std::vector<Ref<Image>> _categories;
    Color _categoryColorSelected, _categoryColorDefault;
    Ref<Label> _coins, _bluePrints;
};
} // namespace Game::Views
