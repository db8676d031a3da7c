#pragma once

#include "engine/math/Vectors.h"
#include "engine/ui/PointerEvents.h"
#include "ui/views/ViewBase.h"

#include <optional>

class Image;
class Label;

namespace Game::Views
{
// What a cell of the hot bar shows. Shares are 0..1.
struct HotBarCellData
{
    int Id = 0;
    std::string Icon; // empty for an empty cell
    std::optional<int> Count;
    std::optional<float> Durability;
    std::optional<float> Sips;
    std::optional<float> ProgressConsumable;
    std::optional<float> ProgressRepairing;
    bool IsDisable = false;
    bool IsVisibleBorder = false; // it is the equipped one
};

class HotBarCellView : public ViewBase, public IPointerDownHandler
{
public:
    int Id = 0;
    Event<HotBarCellView&, PointerData&> OnPointDown_;

    void SetData(const HotBarCellData& data);
    void Selection();
    void Deselection();
    void SetAsPassive(); // a place beyond the end of the container

    void OnPointerDown(PointerData& pointer) override { OnPointDown_(*this, pointer); }
    void Describe(Fields& fields) override;

private:
    void SetDurability(const std::optional<float>& durability);

    float brokenFillAmount = 0.05f;
    Ref<Image> _itemIcon;
    Ref<GameObject> _durabilityObject;
    Ref<Image> _durabilityAmount;
    Ref<GameObject> _brokenIconObject;
    Ref<GameObject> _sipsObject;
    Ref<Image> _sipsAmount;
    Ref<GameObject> _selectionBorderObject;
    Ref<Label> _counter;
    Ref<Image> _progressIcon;
    Ref<Image> _repairingProgressIcon;
    Color _itemIconColorDefault{1, 1, 1, 1};
    Color _ItemIconColorConsumeOther{1, 1, 1, 0.5f};
    Color _itemDurabilityWorkingColor{1, 1, 1, 1};
    Color _itemDurabilityBrokenColor{1, 0, 0, 1};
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
} // namespace Game::Views
