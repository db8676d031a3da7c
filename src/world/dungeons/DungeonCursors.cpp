/*
 * Drives two cursors, each made of a view that only switches and fills its parts and a controller
 * that finds the target and decides what the view shows. The entrance cursor switches between
 * locked and open when it appears and when the dungeon is reset, and refreshes only the time in
 * between. The bomb cursor works out its whole state again in each update, and takes the bomb from
 * the inventory before it plants it. Both stay passive when the target component isn't found.
 */
#include "control/cursors/CursorViews.h"
#include "control/cursors/TargetCursorController.h"
#include "core/ids/LocalizationKeyID.h"
#include "engine/object/Injected.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/info/Sources.h"
#include "items/service/InventoryOperationsModel.h"
#include "story/quests/events/QuestsLifecycleModel.h"
#include "ui/localization/LocalizationModel.h"
#include "world/dungeons/BombDestroyEnter.h"
#include "world/dungeons/DungeonGates.h"
#include "world/progress/DungeonProgressModel.h"

namespace Game::Views
{
// The cursor on a dungeon's entrance: open, or the time for which it is still locked.
class ProgressCursorView : public CursorViewExtended
{
public:
    // Takes the share of the wait that is still left, so the image empties as the opening comes
    // nearer.
    void SetFillAmount(float waiting) { _amountImage->SetFillAmount(waiting); }
    void SetTimerText(std::string_view text) { _timerText->SetText(text); }
    void SetTimerVisible(bool isVisible) { _timerTextObject->SetActive(isVisible); }
    void SetCursorVisible(bool isVisible) { _cursor->SetActive(isVisible); }
    void Describe(Fields& fields) override
    {
        fields("_amountImage", _amountImage);
        fields("_timerText", _timerText);
        fields("_timerTextObject", _timerTextObject);
        fields("_useObject", _useObject);
        fields("_cursor", _cursor);
    }

private:
    Ref<Image> _amountImage;
    Ref<Label> _timerText;
    Ref<GameObject> _timerTextObject;
    Ref<GameObject> _useObject;
    Ref<GameObject> _cursor;
};
REGISTER_TYPE(ProgressCursorView)

class ProgressCursorViewController : public UseCursorController<ProgressCursorView>
{
protected:
    void Show() override
    {
        UseCursorController::Show();
        _dungeonEnter = Find<DungeonEnter>();
        // Null when there is no entrance or its scene has no dungeon. IsLocked is false in both
        // cases, so ShowTime, which runs only while locked, can use the model without a check.
        _dungeonProgressModel = _dungeonEnter ? _dungeonEnter->DungeonProgressModel() : nullptr;
        // The wait can end while the cursor is visible; the reset then swaps the timer for the
        // open cursor at once.
        if (_dungeonProgressModel)
            Listen(_dungeonProgressModel->OnProgressResetted, &ProgressCursorViewController::UpdateViewState);
        UpdateViewState();
    }

private:
    bool IsLocked() const { return _dungeonEnter && _dungeonEnter->IsLocked(); }
    void UpdateViewState()
    {
        View()->SetTimerVisible(IsLocked());
        View()->SetCursorVisible(!IsLocked());
        if (IsLocked())
            ShowTime();
    }
    void OnUpdate() override
    {
        // Only the time changes from update to update; which parts are visible is left to
        // UpdateViewState.
        if (IsLocked())
            ShowTime();
        UseCursorController::OnUpdate();
    }
    void ShowTime()
    {
        // The clamp keeps a negative time out of the fill and the text if the wait is over but the
        // reset hasn't come yet.
        const float remaining = std::max(_dungeonProgressModel->GetProgressRemainingTime(), 0.0f);
        View()->SetFillAmount(remaining / _dungeonProgressModel->ProgressResetTime());
        // Fractions are cut off, not rounded. 3725.9 seconds give 3725 seconds, 62 minutes and 1
        // hour, shown as 1 and 2 with the hour text; 125 seconds give no hour, so 2 and 5 are
        // shown with the minute text.
        const int seconds = static_cast<int>(remaining), minutes = seconds / 60, hours = minutes / 60 % 24;
        View()->SetTimerText(
            hours > 0 ? TimeText(LocalizationKeyID::ObjectivesMenu_HourMin, hours, minutes % 60)
                      : TimeText(LocalizationKeyID::ObjectivesMenu_MinSec, minutes % 60, seconds % 60));
    }
    std::string TimeText(LocalizationKeyID key, int large, int small) const
    {
        return Text::Format(_localizationModel->GetString(key), large, small);
    }
    void Use() override
    {
        // ManualOpen only swaps the look of the door. The way itself is cleared by
        // DungeonEnter::UpdateState, so a locked entrance must be ignored here.
        if (_dungeonEnter && !IsLocked())
            _dungeonEnter->ManualOpen();
    }

    Injected<Models::LocalizationModel> _localizationModel;
    Ref<DungeonEnter> _dungeonEnter;
    Ref<Models::DungeonProgressModel> _dungeonProgressModel;
};
REGISTER_TYPE(ProgressCursorViewController)

// The cursor on a wall that a bomb can blow open: no bomb in the bag, a bomb to plant, or the time until it goes off.
class BombDestroyCursorView : public CursorViewExtended
{
public:
    void SetBombFillAmount(float amount) { _bombTimerAmountImage->SetFillAmount(amount); }
    void SetBombTimerText(std::string_view text) { _bombTimerText->SetText(text); }
    void SetNobombVisible(bool isVisible) { _noBomb->SetActive(isVisible); }
    void SetUseBombVisible(bool isVisible) { _useBomb->SetActive(isVisible); }
    void SetBombPlantedTimerVisible(bool isVisible) { _bombPlantedTimer->SetActive(isVisible); }
    void Describe(Fields& fields) override
    {
        fields("_bombTimerAmountImage", _bombTimerAmountImage);
        fields("_bombTimerText", _bombTimerText);
        fields("_noBomb", _noBomb);
        fields("_useBomb", _useBomb);
        fields("_bombPlantedTimer", _bombPlantedTimer);
    }

private:
    Ref<Image> _bombTimerAmountImage;
    Ref<Label> _bombTimerText;
    Ref<GameObject> _noBomb;
    Ref<GameObject> _useBomb;
    Ref<GameObject> _bombPlantedTimer;
};
REGISTER_TYPE(BombDestroyCursorView)

// A key or a touch on the cursor plants the bomb. An ordinary attack doesn't: it shouldn't cost the player a bomb. But
// it is told that there is none.
class BombDestroyCursorViewController : public TargetCursorController<BombDestroyCursorView>
{
protected:
    void Show() override
    {
        Listen(View()->OnInteract, &BombDestroyCursorViewController::Use);
        Listen(_pressDispatcher->OnUse, &BombDestroyCursorViewController::Click);
        // The quest, the bag and the bomb can all change while the cursor is visible, so the state
        // is polled. The direct call below fills the view at once, without waiting for the first
        // update.
        Listen(_gameUpdateModel->OnUpdate, &BombDestroyCursorViewController::ShowState);
        _bombDestroyEnter = Find<BombDestroyEnter>();
        ShowState();
    }
    void Hide() override
    {
        // The ghost belongs to the entrance and not to the view, so it would stay in the scene
        // after the cursor is gone.
        if (_bombDestroyEnter)
            _bombDestroyEnter->HideGhostBomb();
    }

private:
    static constexpr const char* bomb = "weapon_bomb_small";

    // Until this quest event has occurred, all three parts of the view stay hidden and Use does
    // nothing.
    bool CanPlant() const
    {
        return _questsLifecycleModel->EventOccured(Models::QuestsLifecycleModel::QuestEvent::WaterfallAvaliable);
    }
    bool HasBomb() const { return _inventoryOperationsModel->PlayerHasItem(bomb); }
    void ShowState()
    {
        if (!_bombDestroyEnter)
            return;
        // At most one of the three parts is visible. A planted bomb hides the other two, whatever
        // the bag holds; otherwise HasBomb chooses between the bomb to plant and the sign that
        // there is none.
        const bool isPlanted = CanPlant() && _bombDestroyEnter->BombPlanted();
        const bool isReady = CanPlant() && !isPlanted && HasBomb();
        View()->SetBombPlantedTimerVisible(isPlanted);
        View()->SetUseBombVisible(isReady);
        View()->SetNobombVisible(CanPlant() && !isPlanted && !isReady);
        // The ghost follows isReady, so it disappears as soon as the bomb is planted or leaves the
        // bag.
        if (isReady)
            _bombDestroyEnter->ShowGhostBomb();
        else
            _bombDestroyEnter->HideGhostBomb();
        if (!isPlanted)
            return;
        // The time is below 0 for a moment before the entrance detonates, hence the clamp. With 15
        // of 60 seconds left, the fill is 0.25.
        const float remaining = std::max(_bombDestroyEnter->GetRemainingBombTime(), 0.0f);
        View()->SetBombFillAmount(remaining / _bombDestroyEnter->DetonateTimeout());
        View()->SetBombTimerText(MinutesAndSeconds(remaining));
    }
    void Use()
    {
        // These checks have to come before the removal: on an open entrance, or one with a bomb
        // already ticking, the item would be spent for nothing.
        if (!_bombDestroyEnter || _bombDestroyEnter->IsOpen() || _bombDestroyEnter->BombPlanted() || !CanPlant())
            return;
        // Checking and taking are one step, so a bomb is planted only if one has really left the
        // bag.
        if (_inventoryOperationsModel->TryRemoveItem(bomb))
            _bombDestroyEnter->PlantBomb();
        else
            TellSource(Models::ItemsDB::Instance().GetItem(bomb));
    }
    void Click()
    {
        // Without a bomb, the removal in Use fails, so all that a press can reach there is
        // TellSource.
        if (!HasBomb())
            Use();
    }

    Injected<Models::GameUpdateModel> _gameUpdateModel;
    Injected<Models::PressDispatcher> _pressDispatcher;
    Injected<Models::QuestsLifecycleModel> _questsLifecycleModel;
    Injected<Models::InventoryOperationsModel> _inventoryOperationsModel;
    Ref<BombDestroyEnter> _bombDestroyEnter;
};
REGISTER_TYPE(BombDestroyCursorViewController)
} // namespace Game::Views
