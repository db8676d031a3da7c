/*
 * Declares passive views for repairing items: a popup, a set of places over the hot bar and a
 * button for a single item. Outside code sets what they show and listens to their events, while
 * the views themselves decide no price and change no item.
 */
#pragma once

#include "ui/messages/Refusal.h"
#include "ui/popups/CostLine.h"
#include "ui/views/ViewBase.h"

namespace Game::Views
{
// A declaration is enough for the reference held here; RepairViews.cpp needs the full type,
// because it calls the button's methods.
class DisablableButtonView;

// Offers to repair an item: with materials, which takes some time, or at once.
class RepairView : public ViewBase, public IBackView
{
public:
    void SetTextTitleRepair(std::string_view text);
    void SetTextTitlePart(std::string_view text);
    void SetTextButtonReapirTitle(std::string_view text);
    void SetTextButtonReapirGoldTitle(std::string_view text);
    void SetInfo(std::string_view text);
    void SetCountText(std::string_view text);
    void SetCountVisible(bool isVisible);
    void SetWatchIconVisible(bool isVisible);
    void SetGoldIconVisible(bool isVisible);
    void SetRepairResourcesPartVisible(bool isVisible);
    void SetRefusal(const MaybeRefusal& refusal); // of the repair with materials
    // The caller can reach the cost lines but can't add any, so a price has to fit into the cells
    // that exist.
    const std::vector<Ref<CostLine>>& ResourceCellViews() const { return _resourceCellViews; }

    // Raising it doesn't hide the popup; that is up to the listener.
    Event<> OnClose;
    Event<> OnRepairWatch; // repair with materials
    Event<> OnRepairGold;
    void Close() { OnClose(); }
    void RepairWatch() { OnRepairWatch(); }
    void RepairGold() { OnRepairGold(); }
    // Going back counts as closing, so a listener of OnClose handles both ways out.
    void Back() override { Close(); }

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<Label> _titleRepair;
    Ref<Label> _buttonRepairGoldTitle;
    Ref<Label> _titlePart;
    Ref<Label> _infoTitle;
    Ref<Label> _countCoinsText;
    std::vector<Ref<CostLine>> _resourceCellViews;
    Ref<DisablableButtonView> _repairButton;
    Ref<GameObject> _watchIcon;
    Ref<GameObject> _goldIcon;
    Ref<GameObject> _repairResourcesCellsObject;
    Ref<GameObject> _repairResourcesLineObject;
    Ref<GameObject> _repairResourcesButtonObject;
};

// Provides a place over each cell of the hot bar.
class HotBarRepairingContainerView : public ViewBase
{
public:
    // An index outside the list throws std::out_of_range; so does -1, which the cast turns into a
    // huge number.
    const Ref<Transform>& GetCell(int index) const { return _container.at(static_cast<std::size_t>(index)); }
    void Describe(Fields& fields) override { fields("_container", _container); }

private:
    std::vector<Ref<Transform>> _container;
};

// A button that repairs the item below it, for coins.
class HotRepairingView : public ViewBase
{
public:
    void SetCountText(std::string_view text);
    Event<> OnClick;
    void Click() { OnClick(); }

    void Describe(Fields& fields) override { fields("_countCoinsText", _countCoinsText); }
    static void Methods(MethodList& list);

private:
    Ref<Label> _countCoinsText;
};
} // namespace Game::Views
