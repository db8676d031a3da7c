#pragma once

#include "engine/scene/GameObject.h"
#include "engine/ui/PointerEvents.h"
#include "ui/views/ViewBase.h"

class CanvasGroup;
class Image;
class Label;

namespace Game::Views
{
class CostLine;

struct BuildingCellData
{
    int CellID = 0;
    int CategoryCellID = 0; // of an option: the cell it belongs to
    std::string Icon;
    bool IsSelected = false;
    bool IsActive = false; // visible
};

// The base of cells and their options.
class BuildingCellBase : public Component
{
public:
    int CellID = 0;
    int CategoryCellID = 0;
    void SetData(const BuildingCellData& data);
    void SetItemIcon(std::string_view icon);
    void SetIsVisible(bool isVisible) { GetGameObject().SetActive(isVisible); }
    void SetIsVisibleSelectionBorder(bool isVisible) { _selectionBorderObject->SetActive(isVisible); }
    void Describe(Fields& fields) override;

private:
    Ref<Image> _itemIcon;
    Ref<GameObject> _selectionBorderObject;
};

// One variant of a category; shown while its cell is open.
class BuildingCellOptionView : public BuildingCellBase
{
public:
    Event<BuildingCellOptionView&> OnClick;
    static void Methods(MethodList& list);

private:
    void Click() { OnClick(*this); }
};

// One category. A tap selects it, holding it opens its variants.
class BuildingCellView : public BuildingCellBase, public IPointerDownHandler, public IPointerUpHandler
{
public:
    Event<BuildingCellView&> PointerDown;
    Event<BuildingCellView&> PointerUp;
    Event<BuildingCellView&> Hold;
    void SetInteractable(bool isInteractable);
    const Ref<Transform>& CellsHolder() const { return _cellsHolder; }
    std::vector<Ref<BuildingCellOptionView>> OptionCells;

    void OnPointerDown(PointerData&) override { PointerDown(*this); }
    void OnPointerUp(PointerData&) override { PointerUp(*this); }
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    void OnHold() { Hold(*this); }

    Ref<Transform> _cellsHolder;
    Ref<CanvasGroup> _canvasGroup;
};

class BuildingHotBarView : public ViewBase
{
public:
    const std::vector<Ref<BuildingCellView>>& Cells() const { return _cells; }
    const Ref<GameObject>& OptionTemplate() const { return _optionTemplate; }
    const std::vector<Ref<CostLine>>& Costs() const { return _costs; }
    void SetNameText(std::string_view name);
    void SetSourceText(std::string_view text); // where to get what is missing, or nothing
    void SetHintText(std::string_view text);   // which key chooses another kind
    void SetIsVisibleName(bool isVisible) { _nameObject->SetActive(isVisible); }
    void Describe(Fields& fields) override;

private:
    std::vector<Ref<BuildingCellView>> _cells;
    Ref<GameObject> _optionTemplate;
    std::vector<Ref<CostLine>> _costs; // of the selected part
    Ref<GameObject> _nameObject;
    Ref<Label> _nameText, _sourceText, _hintText;
};

// Switches building mode on and off.
class BuildingSwitchButtonView : public ViewBase
{
public:
    Event<> OnClick;
    void SetBuildingEnabled(bool isEnabled);
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    void Click() { OnClick(); }

    std::string _buildingEnableSprite;
    std::string _buildingDisableSprite;
    Ref<Image> _buttonImage;
    Ref<GameObject> _closeImage; // seen while building
};
} // namespace Game::Views
