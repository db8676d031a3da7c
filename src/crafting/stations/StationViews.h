#pragma once

#include "items/windows/ContainerViews.h"

// The window of a station.
namespace Game::Views
{
// The contents of the station, and its switch.
class StationSectionView : public Component
{
public:
    const std::vector<Ref<CellView>>& CookCells() const { return _cookCells; } // the first as ArrangeOpenCells wants it
    const Ref<Transform>& Container() const { return _container; }             // of the info about an item
    const Ref<Transform>& ContainerExpandLootCell() const { return _containerExpandLootCell; }
    const Ref<Transform>& ContainerBoostButton() const { return _containerboostButton; }
    const Ref<GameObject>& TurnOnButton() const { return _turnOnButton; }

    void SetIsWorking(bool isWorking);
    void SetRefusal(const MaybeRefusal& refusal);    // why it can't be switched on
    void SetIsVisibleCookingProcess(bool isVisible); // visible while no item is selected

    Event<> OnTurnOn, OnTurnOff;
    void ActionTurnOn() { OnTurnOn(); }
    void ActionTurnOff() { OnTurnOff(); }

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    std::vector<Ref<CellView>> _cookCells;
    Ref<Transform> _container, _containerExpandLootCell, _containerboostButton;
    Ref<GameObject> _turnOnButton, _turnOffButton, _cookingProcessObject;
    std::vector<Ref<Image>> _glows; // take the colour of the working station
    Color _workingColor;
    Color _restingColor;
};

class StationView : public ContainerWindowView
{
public:
    const Ref<StationSectionView>& Section() const { return _section; }
    void Describe(Fields& fields) override;

private:
    Ref<StationSectionView> _section;
};
class CampFireView : public StationView
{
};
class FurnaceView : public StationView
{
};
class LoomView : public StationView
{
};
} // namespace Game::Views

namespace Game::Models
{
// Lets the tutorial point at things in the campfire's window.
class CampFireViewModel : public InventoryCellsViewModelBase
{
public:
    bool IsShow() const { return _isShow; }
    void Show(bool isShown);
    Event<> OnShowChanged;

    // None while the window is closed.
    Ref<GameObject> GetSwitchFireModeButton() const { return OnGetSwitchFireModeButton().value_or(nullptr); }
    Ref<GameObject> GetBoostsButton() const { return OnGetBoostsButton().value_or(nullptr); }
    Hook<Ref<GameObject>()> OnGetSwitchFireModeButton;
    Hook<Ref<GameObject>()> OnGetBoostsButton;

    void TutorialHilightCell(ContainerID container, int cellId) { OnTutorialHilightCell({container, cellId}); }
    void RemoveAllTutorialCellsHilight() { OnRemoveAllTutorialCellsHilight(); }
    // The hint hand shows how to drag an item from one cell to another.
    void DoTutorialDragAnimation(const CellInfo& from, const CellInfo& to) { OnTutorialDragAnimation(from, to); }
    void StopTutorialDragAnimation() { OnStopTutorialDragAnimation(); }
    Event<const CellInfo&> OnTutorialHilightCell;
    Event<> OnRemoveAllTutorialCellsHilight;
    Event<const CellInfo&, const CellInfo&> OnTutorialDragAnimation;
    Event<> OnStopTutorialDragAnimation;

private:
    bool _isShow = false;
};

class FurnaceViewModel : public InventoryCellsViewModelBase
{
};
class LoomViewModel : public InventoryCellsViewModelBase
{
};
} // namespace Game::Models
