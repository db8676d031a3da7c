/*
 * Runs the window that shows a shelter's price and starts its purchase or upgrade. A change of the
 * player's items or of the selected cell leads to Refresh, which fills the cells, works out
 * _canBuy and the attack warning, and then sets the texts. Buy relies on that _canBuy: it tells
 * what is missing, starts the upgrade, or first opens a warning whose OnApply leads to the same
 * Upgrade. The warning is a view of its own and has to be closed along with the window.
 */
#include "base/attacks/AttackViews.h"
#include "base/shelter/ShelterPopupView.h"
#include "base/shelter/ShelterPrice.h"
#include "base/shelter/SheltersModel.h"
#include "base/shelter/ShelterUpgradeModel.h"
#include "core/EditorGameSettings.h"
#include "core/ids/AudioID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/PlayerActions.h"
#include "core/ids/ViewConfigID.h"
#include "core/InputModel.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/info/Sources.h"
#include "story/quests/QuestsModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/localization/TooltipModel.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Views
{
using namespace Models;
using enum LocalizationKeyID;

class ShelterPopupViewController : public ViewControllerBase<ShelterPopupView>
{
protected:
    void Show() override
    {
        using Self = ShelterPopupViewController;
        _audioSystem->PlayOnce(AudioID::WindowOpen);
        // A new language changes only texts, so SetTexts is enough, while a change of items needs
        // the full Refresh.
        Listen(_localizationModel->OnChangeLanguage, &Self::SetTexts);
        Listen(_inventoryModel->ItemsContainer().OnChangeCell, &Self::OnChangeCell);
        Listen(_hotBarModel->ItemsContainer().OnChangeCell, &Self::OnChangeCell);
        Listen(_inputModel->OnInput, PlayerActions::Cancel, &Self::Close);
        Listen(View()->OnClose, &Self::Close);
        Listen(View()->OnBuy, &Self::Buy);
        for (const Ref<ResourceCellView>& cell : View()->ResourceCells())
            Listen(cell->OnClick, &Self::OnClick);
        for (const Ref<ResourceCellView>& cell : View()->QuestItemCells())
            Listen(cell->OnClick, &Self::OnClick);
        // The selection is reset before Refresh, because ShowCell compares it with the id of each
        // cell.
        _selected = 0;
        Refresh();
    }
    // The warning would otherwise stay open without its window.
    void Hide() override { CloseWarning(); }

private:
    // The shelter is asked for at each use and not kept, as SheltersModel decides which one is
    // current.
    const Ref<ShelterModel>& Shelter() const { return _sheltersModel->ShelterModel(); }
    bool IsActive() const { return _sheltersModel->ShelterActive() != ShelterModelID::None; }
    // The id follows those of the price cells: with 4 of them, they have 0 to 3 and the quest item
    // has 4. It depends on the number of cells, not on the length of the price, so a shorter price
    // doesn't move it.
    int QuestCell() const { return static_cast<int>(View()->ResourceCells().size()); }
    static bool IgnoresPrices() { return EditorGameSettings::Instance()->IgnoreItemsPrice(); }

    void OnChangeCell(CellModel&) { Refresh(); }
    void Refresh()
    {
        // ShowPrice stands first because it also fills the cells; behind the || it would be
        // skipped when prices are ignored.
        const bool isAffordable = ShowPrice() || IgnoresPrices();
        _canBuy = isAffordable && _upgradeModel->CanBeUpgraded();
        const bool warns = isAffordable && _upgradeModel->EnemiesAttackWillStartOnUpgrade();
        View()->SetIsVisibleSkeletonAttackPanel(warns);
        // The warning and the description take turns: exactly one of them is visible.
        View()->SetIsVisiableSelectedResourceDescription(!warns);
        View()->SetCanBuy(_canBuy);
        SetTexts();
    }

    // Returns whether the player can pay.
    bool ShowPrice()
    {
        const std::vector<ShelterCost>& price = ShelterPrice::Items();
        // An empty price doesn't count as payable, so only IgnoresPrices gets past it.
        bool isEnough = !price.empty();
        const auto& cells = View()->ResourceCells();
        for (std::size_t i = 0; i < cells.size(); ++i)
        {
            // With 4 cells and a price of 2 entries, cells 0 and 1 are filled and cells 2 and 3
            // are hidden. The view needs a cell for each entry, since an entry is checked only
            // when its cell is filled.
            cells[i]->GetGameObject().SetActive(i < price.size());
            // The &= calls ShowCell even after an entry that is missing; with && the later cells
            // would keep their old data.
            if (i < price.size())
                isEnough &= ShowCell(cells[i], ShelterPrice::Cell(price[i]), static_cast<int>(i));
        }
        // The quest item is shown but doesn't affect the returned value, which covers the price
        // alone.
        for (const Ref<ResourceCellView>& cell : View()->QuestItemCells())
        {
            cell->GetGameObject().SetActive(_upgradeModel->NeedQuestItem());
            if (_upgradeModel->NeedQuestItem())
                ShowCell(cell, ShelterPrice::QuestItemCell(), QuestCell());
        }
        return isEnough;
    }
    bool ShowCell(const Ref<ResourceCellView>& cell, ResourceCellData data, int cellId)
    {
        // The data is a copy, so the id and the selection are added without changing the caller's.
        data.CellId = cellId;
        data.IsSelected = _selected == cellId;
        cell->SetData(data);
        return data.IsActive;
    }

    void SetTexts()
    {
        const auto text = [this](LocalizationKeyID key) { return _localizationModel->GetString(key); };
        const auto questItem = _questsModel->QuestItemData();
        // Levels count from 0 inside and from 1 on the screen: an active shelter at level 0 shows
        // 1, and 0 is shown while none is active.
        View()->SetShipLevelText(
            text(ShelterUpgradeMenu_Level) + " " + std::to_string(IsActive() ? Shelter()->Level() + 1 : 0));
        View()->SetTextDescriptionName(questItem ? text(questItem->LocalizationKeyID()) : "");
        View()->SetTextDescription(_questsModel->StageDescription());
        View()->SetAttackWarningText(text(ShelterUpgradeMenu_AttackWarning));
        View()->SetTextBuildButton(text(IsActive() ? ShelterUpgradeMenu_LevelUpBtn : ShelterUpgradeMenu_BuildButton));

        std::string name, description;
        // With 4 cells and a price of 2 entries, 0 and 1 pick an item and 4 picks the quest item.
        // For another selection, or without a quest item, the name and the description stay empty.
        if (_selected < static_cast<int>(ShelterPrice::Items().size()))
        {
            const std::string& item = ShelterPrice::Items()[static_cast<std::size_t>(_selected)].Name;
            name = text(ItemsDB::Instance().GetItem(item).DisplayNameKeyID);
            _tooltipModel->TryGetLocalizedItemTooltipText(item, description);
        }
        else if (_selected == QuestCell() && questItem)
        {
            name = text(questItem->LocalizationKeyID());
            _tooltipModel->TryGetLocalizedQuestItemTooltipText(questItem->LocalizationKeyID(), description);
        }
        View()->SetSelectedResourceDescription("<b>" + name + "</b>\n" + description);
    }
    void OnClick(CraftCellBase& cell)
    {
        // ShowCell has put the id into the cell, so price cells and the quest item's cell can
        // share this handler.
        _selected = cell.CellId;
        Refresh();
    }

    void Buy()
    {
        _audioSystem->PlayOnce(AudioID::Button);
        if (!_canBuy)
            return TellWhatIsMissing();
        // Without an attack to warn of, the upgrade starts at once; otherwise it waits for
        // OnApplyWarning.
        if (!_upgradeModel->EnemiesAttackWillStartOnUpgrade())
            return Upgrade();
        // An earlier warning is closed first, or a second press would leave it open with its
        // listeners and no reference to it.
        CloseWarning();
        _warning = _viewsSystem->Show<AttackWarningPopupView>(ViewConfigID::AttackWarningPopup);
        _warning->SetTextDescription(_localizationModel->GetString(ShelterUpgradeMenu_AttackWarningPopup));
        _warning->SetTextOkButton(_localizationModel->GetString(ResetWarning_OkBtn));
        _warning->SetTextBackButton(_localizationModel->GetString(NotEnoughSpacePopUp_BackBtn));
        Listen(_warning->OnApply, &ShelterPopupViewController::OnApplyWarning);
        Listen(_warning->OnClose, &ShelterPopupViewController::OnCloseWarning);
    }
    void TellWhatIsMissing() const
    {
        // A missing material is named first. If there is none, or prices are ignored, the obstacle
        // isn't the price, and the story's stage is given as the reason.
        if (const Ref<const ItemData> item = FirstMissing(ShelterPrice::Materials()); item && !IgnoresPrices())
            return TellSource(*item);
        _messagesModel->Refuse("flag", _localizationModel->GetString(Why_Lesson), _questsModel->StageDescription());
    }
    void OnApplyWarning()
    {
        // The warning is closed before the upgrade starts, while this window is still there.
        OnCloseWarning();
        Upgrade();
    }
    void OnCloseWarning()
    {
        _audioSystem->PlayOnce(AudioID::Button);
        CloseWarning();
    }
    void CloseWarning()
    {
        // The field is emptied before the view is hidden, so a repeated call returns early, for
        // example when the window is hidden after the warning was accepted.
        const Ref<AttackWarningPopupView> warning = std::exchange(_warning, nullptr);
        if (!warning)
            return;
        warning->OnApply.Remove(this, &ShelterPopupViewController::OnApplyWarning);
        warning->OnClose.Remove(this, &ShelterPopupViewController::OnCloseWarning);
        _viewsSystem->Hide(warning);
    }

    void Upgrade()
    {
        StopListening(); // paying changes the items that this window shows
        _upgradeModel->StartUpgrade();
        _viewsSystem->Hide(View());
    }
    void Close()
    {
        _audioSystem->PlayOnce(AudioID::Button);
        _viewsSystem->Hide(View());
    }

    Injected<SheltersModel> _sheltersModel;
    Injected<ShelterUpgradeModel> _upgradeModel;
    Injected<QuestsModel> _questsModel;
    Injected<AudioSystem> _audioSystem;
    Injected<ViewsSystem> _viewsSystem;
    Injected<InventoryModel> _inventoryModel;
    Injected<HotBarModel> _hotBarModel;
    Injected<LocalizationModel> _localizationModel;
    Injected<InputModel> _inputModel;
    Injected<TooltipModel> _tooltipModel;
    Injected<SpesialMessagesModel> _messagesModel;

    bool _canBuy = false;
    int _selected = 0; // the selected cell of the price; the one after the last is the quest item's
    Ref<AttackWarningPopupView> _warning;
};
REGISTER_TYPE(ShelterPopupViewController)
} // namespace Game::Views
