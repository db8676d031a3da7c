#pragma once

#include "crafting/craft/CraftViews.h"

class CanvasGroup;

namespace Game::Views
{
// The window in which a shelter is bought and upgraded: its price, and what the story requires.
class ShelterPopupView : public ViewBase, public IBackView
{
public:
    const std::vector<Ref<ResourceCellView>>& ResourceCells() const { return _resourceCells; }
    const std::vector<Ref<ResourceCellView>>& QuestItemCells() const { return _questItemCells; } // always one

    void SetIsVisibleSkeletonAttackPanel(bool isVisible);
    void SetCanBuy(bool canBuy); // else the button is pale, and a press on it asks why
    void SetIsVisibleBuyPanel(bool isVisible);
    void SetIsVisiableSelectedResourceDescription(bool isVisible);
    void SetShipLevelText(std::string_view text);
    void SetTextBuildButton(std::string_view text);
    void SetTextDescriptionName(std::string_view text);
    void SetTextDescription(std::string_view text);
    void SetAttackWarningText(std::string_view text);
    void SetSelectedResourceDescription(std::string_view text);

    void ActionBuy() { OnBuy(); }
    void ActionClose() { OnClose(); }
    void Back() override { OnClose(); }
    Event<> OnBuy;
    Event<> OnClose;

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<GameObject> _buyPanelObject, _skeletonsAttackObject;
    Ref<CanvasGroup> _buyButtonObject;
    Ref<Label> _shipLevelText, _descriptionNameText, _descriptionText, _attackWarningText, _buildButtonText;
    Ref<Label> _selectedResourceDescription;
    std::vector<Ref<ResourceCellView>> _resourceCells, _questItemCells;
};
} // namespace Game::Views
