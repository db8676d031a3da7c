#pragma once

#include "core/ids/ItemIDs.h"
#include "engine/math/Vectors.h"
#include "engine/ui/PointerEvents.h"
#include "ui/views/ViewBase.h"

#include <optional>

class CanvasGroup;
class Image;
class Label;

// The cells of item windows and of the hot bar, which only show the data that they are given.
namespace Game::Views
{
// The data of both kinds of cells. Shares are 0..1.
struct CellDataBase
{
    int Id = 0;       // of the cell in its container
    std::string Icon; // empty for an empty cell
    std::optional<int> Count;
    std::optional<float> Durability;
    std::optional<float> Sips;
    std::optional<float> ProgressConsumable; // the share of the time that is left
    std::optional<float> ProgressRepairing;
    bool IsDisable = false;
};

// A cell of a window; see CollectCellDataModel.
struct CellData : CellDataBase
{
    int ContainerId = 0; // a ContainerID
    enum ItemRarity ItemRarity = ItemRarity::Eazy;
    bool IsComponent = false;
    std::optional<float> ProcessAmount; // the share of a station's work that is left
    bool IsBoost = false;               // a boost speeds this up
};

struct HotBarCellData : CellDataBase
{
    bool IsVisibleBorder = false; // the item is equipped
};

// Shows an item's picture with its count, wear and so on.
class CellViewBase : public ViewBase
{
public:
    int Id = 0;

    void SetCount(std::string_view text);
    void SetItemIcon(std::string_view sprite);
    void SetItemIconColor(const Color& color);
    void SetIsVisibleItemIcon(bool isVisible);
    void SetIsVisibleCounter(bool isVisible);
    void SetIsVisibleConsumeProgress(bool isVisible);
    void SetIsVisibleRepairingProgress(bool isVisible);
    void SetIsVisibleDurabitity(bool isVisible);
    void SetIsVisibleBroken(bool isVisible);
    void SetIsVisibleSips(bool isVisible);
    void SetIsVisibleSelectionBorder(bool isVisible);
    void SetAmountDurability(float amount);
    void SetAmountSips(float amount);
    void SetAmountConsumeProgress(float amount);
    void SetAmountRepairingProgress(float amount);
    void SetColorDurability(const Color& color);

    void Describe(Fields& fields) override;

protected:
    void ShowItem(const CellDataBase& data);
    void HideItem(); // for places beyond the end of the container

private:
    void ShowDurability(const std::optional<float>& durability);

    float brokenFillAmount = 0.05f;
    Ref<Image> _itemIcon;
    Ref<GameObject> _itemIconObject;
    Ref<GameObject> _durabilityObject;
    Ref<Image> _durabilityAmount;
    Ref<GameObject> _brokenIconObject;
    Ref<GameObject> _sipsObject;
    Ref<Image> _sipsAmount;
    Ref<GameObject> _selectionBorderObject;
    Ref<GameObject> _counterObject;
    Ref<Label> _counter;
    Ref<GameObject> _progressIconObject;
    Ref<Image> _progressIcon;
    Ref<GameObject> _repairingProgressIconObject;
    Ref<Image> _repairingProgressIcon;
    Color _itemIconColorDefault{1, 1, 1, 1};
    Color _ItemIconColorCantConsume{1, 1, 1, 0.5f};
    Color _itemDurabilityWorkingColor{1, 1, 1, 1};
    Color _itemDurabilityBrokenColor{1, 0, 0, 1};
};

// The cell of all item windows. It passes pointer events on.
class CellView : public CellViewBase,
                 public IBeginDragHandler,
                 public IDragHandler,
                 public IEndDragHandler,
                 public IPointerDownHandler,
                 public IPointerUpHandler,
                 public IPointerExitHandler,
                 public IPointerClickHandler
{
public:
    // The look of the cell while an item is dragged.
    enum class DropMark
    {
        None,
        Accepts,
        Refuses,
    };

    int ContainerId = 0;
    bool IsComponent = false;

    void SetData(const CellData& data);
    void Selection();
    void Deselection(bool isActive);
    void SetAsPassive(); // for places beyond the end of the container
    void SetDropMark(DropMark mark);

    void SetBackgroundColor(const Color& color);
    void SetProcess(std::optional<float> remaining, bool isBoost);
    void SetIsVisibleMidRarityIcon(bool isVisible);
    void SetIsVisibleRareRarityIcon(bool isVisible);

    Event<CellView&, const CellData&> OnDataChanged;
    Event<CellView&, PointerData&> OnDragBegin_, OnDrag_, OnDragEnd_, OnPointDown_, OnPointerUp_, OnPointerExit_,
        OnPointerClick_;

    void OnBeginDrag(PointerData& pointer) override { OnDragBegin_(*this, pointer); }
    void OnDrag(PointerData& pointer) override { OnDrag_(*this, pointer); }
    void OnEndDrag(PointerData& pointer) override { OnDragEnd_(*this, pointer); }
    void OnPointerDown(PointerData& pointer) override { OnPointDown_(*this, pointer); }
    void OnPointerUp(PointerData& pointer) override { OnPointerUp_(*this, pointer); }
    void OnPointerExit(PointerData& pointer) override { OnPointerExit_(*this, pointer); }
    void OnPointerClick(PointerData& pointer) override { OnPointerClick_(*this, pointer); }
    void Describe(Fields& fields) override;

private:
    Ref<Image> _background;
    Ref<GameObject> _processObject;
    Ref<Image> _processAmount;
    Ref<GameObject> _midRarityIconObject;
    Ref<GameObject> _rareRarityIconObject;
    Ref<GameObject> _lockedObject;  // visible beyond the end of the container
    Ref<GameObject> _acceptsObject; // visible if the dragged item fits here
    Ref<CanvasGroup> _content;      // pale if it doesn't fit
    Color _colorBackgroundDefault;
    Color _colorBackgroundSelection;
    Color _colorBackgroundDisable;
    Color _colorBackgroundDefaultComponent;
    Color _colorProcessDefault;
    Color _colorProcessBoost;
};

// The cell of the hot bar in the HUD.
class HotBarCellView : public CellViewBase, public IPointerDownHandler
{
public:
    Event<HotBarCellView&, PointerData&> OnPointDown_;

    void SetData(const HotBarCellData& data);
    void Selection() { SetIsVisibleSelectionBorder(true); }
    void Deselection() { SetIsVisibleSelectionBorder(false); }
    void SetAsPassive() { HideItem(); }

    void OnPointerDown(PointerData& pointer) override { OnPointDown_(*this, pointer); }
};

// The row of quick cells at the bottom of the screen.
class HotBarView : public ViewBase
{
public:
    const std::vector<Ref<HotBarCellView>>& Cells() const { return _cells; }
    void Describe(Fields& fields) override { fields("_cells", _cells); }

private:
    std::vector<Ref<HotBarCellView>> _cells;
};

// The same cells in an item window.
class InventoryHotBarView : public Component
{
public:
    const std::vector<Ref<CellView>>& HotBarCells() const { return _hotBarCells; }
    void Describe(Fields& fields) override { fields("_hotBarCells", _hotBarCells); }

private:
    std::vector<Ref<CellView>> _hotBarCells;
};
} // namespace Game::Views
