/*
 * Runs the task window: it fills the texts and balances, shows a child view for each filled slot,
 * hands out the tutorial's rewards and sells new tasks. Show paints everything once and connects
 * the events; from then on the models' events drive the small update methods. UpdatePanels is the
 * centre of these, as it derives the visible panels afresh from the models, so it has to be called
 * after a change to tasks, rewards or the clock. _objectiveViews records which child views are
 * open, and Hide closes them.
 */
#include "base/shelter/ShelterPrice.h"
#include "base/shelter/SheltersModel.h"
#include "base/shelter/ShelterUpgradeModel.h"
#include "core/ids/AudioID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/PurchaseID.h"
#include "core/ids/ViewConfigID.h"
#include "core/update/UpdateModels.h"
#include "engine/text/DateTime.h"
#include "engine/text/Format.h"
#include "items/service/Currencies.h"
#include "persistence/StorageModel.h"
#include "quests/objectives/daily/DailyTasks.h"
#include "quests/objectives/window/ObjectivesView.h"
#include "quests/objectives/window/ObjectiveView.h"
#include "services/online/NetworkModel.h"
#include "services/online/RealTimeModel.h"
#include "services/purchases/PurchasesModel.h"
#include "story/objectives/ObjectivesViewModel.h"
#include "story/objectives/ObjectivesWindowModel.h"
#include "story/objectives/PlayerObjectivesModel.h"
#include "story/quests/QuestsModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewsSystem.h"
#include "ui/views/WindowViewControllerBase.h"

namespace Game::Views
{
using namespace Models;
using enum LocalizationKeyID;

namespace
{
// An amount of 0 means that PickUp doesn't touch that currency.
struct TutorialReward
{
    LocalizationKeyID text{};
    int coins;
    int bluePrints;
};
// The position is the reward's number less one: reward 3 is entry 2 and gives 20 coins and no
// blueprints.
constexpr TutorialReward tutorialRewards[] = {{Tutorial_Task01_Start, 0, 30}, {Tutorial_Task02_Start, 0, 40},
                                              {Tutorial_Task03_Start, 20, 0}, {Tutorial_Task04_Start, 30, 0},
                                              {Tutorial_Task05_Start, 30, 0}, {Tutorial_Task06_Start, 20, 30}};
// Loops up to RewardsCount index this table, so a reward added in only one of the two places must
// not compile.
static_assert(std::size(tutorialRewards) == ObjectivesViewModel::RewardsCount);
} // namespace

class ObjectivesViewController : public WindowViewControllerBase<ObjectivesView>
{
protected:
    void Show() override
    {
        WindowViewControllerBase::Show();
        // The main quest starts folded at each opening; UpdateGlobalObjectives below then shows
        // that state.
        _objectivesViewModel->CloseGlobalObjectives();
        ShowBalance();
        SetLocalization();
        UpdatePanels();
        UpdateGlobalObjectives();
        UpdateGetButton();
        ShowUpgradeResources();
        _audioSystem->PlayOnce(AudioID::WindowOpen);
        ListenToAll();
        // The handlers for OnTimeReady and OnTimeError are already connected, so an answer that
        // comes at once still reaches UpdatePanels.
        _realTimeModel->DropTime();
        UpdateTime();
        ShowObjectives();
        // A reward needs both the tutorial's state and its own mark, so one already taken stays
        // hidden when the window opens again.
        for (int reward = 1; reward <= ObjectivesViewModel::RewardsCount; ++reward)
            View()->SetIsVisibleReward(reward, _tutorialModel->IsStart() && _objectivesViewModel->IsHas(reward));
        View()->SetOverrideSorting(false);
        View()->ScrollTasksTo(1);
    }
    void Hide() override
    {
        View()->SetOverrideSorting(false);
        // The tasks are views of their own in ViewsSystem, so they are hidden one by one and their
        // entries dropped.
        HideObjectives();
    }

private:
    using Text = ObjectivesView::Text;
    using Part = ObjectivesView::Part;

    void ListenToAll()
    {
        using Self = ObjectivesViewController;
        Listen(View()->OnClose, &Self::Close);
        Listen(View()->OnPickUp, &Self::PickUp);
        Listen(View()->OnGetFree, &Self::GetFree);
        Listen(View()->OnGetWatch, &Self::GetForWatching);
        Listen(View()->OnGetGold, &Self::GetForCoins);
        Listen(View()->OnClickGlobalObjectives, &Self::ClickGlobalObjectives);
        // The row goes before the task ends, while the panels wait for OnPostEndTask, when
        // HasTasks can reflect the change.
        Listen(_playerObjectivesModel->OnPreEndTask, &Self::HideObjective);
        Listen(_playerObjectivesModel->OnPostEndTask, &Self::OnPostEndTask);
        Listen(_playerObjectivesModel->OnCreate, &Self::OnCreate);
        Listen(_objectivesViewModel->OnPickUpTutorialStep, &Self::OnPickUpTutorialStep);
        Listen(_objectivesViewModel->OnChangeIsOpenGlobalObjectives, &Self::UpdateGlobalObjectives);
        Listen(_objectivesViewModel->OnShowTutorialButtonsOnTop, &Self::ShowTutorialButtonsOnTop);
        Listen(_realTimeModel->OnTimeReady, &Self::UpdatePanels);
        Listen(_realTimeModel->OnTimeError, &Self::OnTimeError);
        Listen(_gameUpdateModel->OnUpdate, &Self::UpdateTime);
        Listen(_localizationModel->OnChangeLanguage, &Self::OnChangeLanguage);
        Listen(_coinsModel->OnChange, &Self::ShowBalance);
        Listen(_bluePrintsModel->OnChange, &Self::ShowBalance);
        Listen(_networkModel->OnCheckConnection, &Self::UpdateGetButton);
    }

    void Close()
    {
        _audioSystem->PlayOnce(AudioID::Button);
        _viewsSystem->Hide(View());
    }
    // Changes only the model; the layer follows through OnChangeIsOpenGlobalObjectives.
    void ClickGlobalObjectives() { _objectivesViewModel->ChangeIsOpenGlobalObjectives(); }
    void UpdateGlobalObjectives() { View()->SetIsVisible(Part::Layer1, _objectivesViewModel->IsOpenGlobalObjectives); }

    // ---- The tutorial's rewards ----

    void PickUp(int reward)
    {
        _audioSystem->PlayOnce(AudioID::Button);
        // A second press on the same reward stops here, so it isn't paid twice.
        if (!_objectivesViewModel->IsHas(reward))
            return;
        const TutorialReward& what = tutorialRewards[reward - 1];
        if (what.bluePrints > 0)
            _bluePrintsModel->AdjustLater(what.bluePrints);
        if (what.coins > 0)
            _coinsModel->AdjustLater(what.coins);
        // This must come after the test of IsHas above and before the save, so that payment and
        // mark are stored together.
        _objectivesViewModel->PickUpTutorialStep(reward);
        View()->SetIsVisibleReward(reward, false);
        _storageModel->SaveChanged(); // saves the reward and the mark that it was taken
    }
    void OnPickUpTutorialStep(int)
    {
        // While other rewards wait, the panels stay as they are. Once the last is taken, hasReward
        // in UpdatePanels turns false, which can bring up the time panels, and the rows are built
        // again.
        if (_objectivesViewModel->IsHasAny())
            return;
        UpdatePanels();
        HideObjectives();
        ShowObjectives();
    }
    void ShowTutorialButtonsOnTop() { View()->SetOverrideSorting(true); }

    // ---- The tasks ----

    void ShowObjectives()
    {
        // Slots are narrowed to std::uint8_t, so the pool must not hold more than 256 of them.
        for (std::size_t slot = 0; slot < _playerObjectivesModel->Pool().size(); ++slot)
            ShowObjective(static_cast<std::uint8_t>(slot));
    }
    void ShowObjective(std::uint8_t slot)
    {
        const auto& info = _playerObjectivesModel->Pool().at(slot);
        // An empty slot, or an id without a model, gets no row.
        const auto objective = info.IsHasValue ? _objectivesModel->TryGet(info.Value) : nullptr;
        if (!objective)
            return;
        const auto purchaser = _purchasesModel->GetInfo<Purchases::PurchaserBase>(PurchaseID::DailyTaskRespinSlotGold);
        // The view is kept under its slot so that HideObjective can find it when only the slot's
        // number is known.
        _objectiveViews[slot] = _viewsSystem->Show(
            ViewConfigID::ObjectiveView, View()->TasksContainer(),
            Share<ObjectiveViewControllerData>(
                slot, objective, purchaser, PriceOf(PurchaseID::DailyTaskRespinSlotGold)));
    }
    // The result is used without a test, so the id has to be one that is sold for coins.
    int PriceOf(PurchaseID id) const { return _purchasesModel->GetInfo<Purchases::IPurchaseCoinInfo>(id)->CoinCost(); }
    void HideObjective(std::uint8_t slot)
    {
        // extract takes the entry out before the view is hidden. A slot without a row gives an
        // empty handle, and nothing happens.
        if (const auto shown = _objectiveViews.extract(slot))
            _viewsSystem->Hide(shown.mapped());
    }
    void HideObjectives()
    {
        // The map is emptied first, so a call that comes back here while a view is being hidden
        // finds nothing to hide twice.
        for (const auto& [slot, view] : std::exchange(_objectiveViews, {}))
            _viewsSystem->Hide(view);
    }
    void OnCreate(std::uint8_t slot)
    {
        ShowObjective(slot);
        // The first new task turns HasTasks true, which swaps the waiting panels for the list.
        UpdatePanels();
    }
    void OnPostEndTask(std::uint8_t) { UpdatePanels(); }

    // ---- The next tasks ----

    void GetFree()
    {
        _playerObjectivesModel->GetFree();
        NextTasks();
    }
    void GetForWatching() { Buy(PurchaseID::GetDailyTaskWatch); }
    void GetForCoins() { Buy(PurchaseID::GetDailyTaskGold); }
    void Buy(PurchaseID id)
    {
        _purchasesModel->Purchase(
            id,
            [self = Ref(this)](PurchaseResult result)
            {
                // The purchase may finish after the window has gone; then there is nothing left to
                // update here.
                if (!self)
                    return;
                // Every result but success leads to the purchases window, and the tasks stay as
                // they were.
                if (result == PurchaseResult::Successfully)
                    self->NextTasks();
                else
                    self->_viewsSystem->Show(ViewConfigID::Purchases);
            });
    }
    void NextTasks()
    {
        _playerObjectivesModel->NextTier();
        // Needed even if no task was created, as the panels also depend on whether the current
        // ones are done.
        UpdatePanels();
    }
    // The button is shown only if new tasks would really come.
    void UpdateGetButton()
    {
        const bool isSold = _dailyTasks->IsRunning();
        const bool isOnline = _networkModel->IsHasConnection();
        // At most one of the three shows: with a connection it is the button for watching, without
        // one the button for coins. If DailyTasks isn't running, all are hidden.
        View()->SetIsVisible(Part::GetFreeButton, false);
        View()->SetIsVisible(Part::GetWatchButton, isSold && isOnline);
        View()->SetIsVisible(Part::GetGoldButton, isSold && !isOnline);
    }

    void OnTimeError(const std::string&) { UpdatePanels(); }
    void UpdatePanels()
    {
        const bool hasReward = _objectivesViewModel->IsHasAny();
        // A waiting tutorial reward counts as a task here, which keeps TasksPanel open even when
        // the slots are empty.
        const bool hasTasks = hasReward || _playerObjectivesModel->HasTasks();
        const bool isReady = _realTimeModel->IsReady();
        const bool isRunning = _dailyTasks->IsRunning(); // else there is nothing to wait for
        // TasksPanel stands apart from the four below, of which at most one shows, as isReady and
        // hasTasks split them. Running, with tasks, no reward and no ready clock gives
        // NoInternetTimePanel; the same without tasks gives NoInternetContentPanel.
        View()->SetIsVisible(Part::TasksPanel, hasTasks);
        // The countdown appears beside the list only once the required tasks are done; until then
        // the player sees just the list.
        View()->SetIsVisible(
            Part::RemainingTimePanel,
            isRunning && isReady && hasTasks && !hasReward && _objectivesWindowModel->RequiredObjectivesCompleated());
        View()->SetIsVisible(Part::NoInternetTimePanel, isRunning && !isReady && hasTasks && !hasReward);
        View()->SetIsVisible(Part::TimerPanel, isRunning && isReady && !hasTasks);
        View()->SetIsVisible(Part::NoInternetContentPanel, isRunning && !isReady && !hasTasks);
    }
    void UpdateTime()
    {
        // Both labels get the same text whichever panel is open, so switching panels never shows
        // an old time.
        const std::string text = RemainingTime();
        View()->SetText(Text::ReminingTimeTask, text);
        View()->SetText(Text::ReminingTimeTimer, text);
    }
    std::string RemainingTime() const
    {
        // A time already past counts as 0, so the text stops at zero minutes and seconds and
        // doesn't turn negative.
        const TimeSpan time = TimeSpan::FromSeconds(std::max(_playerObjectivesModel->ReminingTime(), 0.0f));
        // TotalHours includes whole days, so 90000 seconds give 25 hours and not 1. The cast drops
        // the fraction, which Minutes covers.
        const int hours = static_cast<int>(time.TotalHours());
        // From one hour on, seconds are left out: 3725 seconds give 1 and 2, while 3599 give 59
        // and 59. The leading :: is needed because Text alone means the view's enum in this class.
        return hours > 0 ? ::Text::Format(TextOf(ObjectivesMenu_HourMin), hours, time.Minutes())
                         : ::Text::Format(TextOf(ObjectivesMenu_MinSec), time.Minutes(), time.Seconds());
    }

    // ---- Texts ----

    std::string TextOf(LocalizationKeyID key) const { return _localizationModel->GetString(key); }
    // Writes both balances whichever changed, so one handler serves both models.
    void ShowBalance()
    {
        View()->SetText(Text::Blueprints, std::to_string(_bluePrintsModel->BluePrints()));
        View()->SetText(Text::Coins, std::to_string(_coinsModel->Coins()));
    }
    void SetLocalization()
    {
        // The rewards' texts are set even for hidden ones, so showing one later needs no further
        // text.
        for (int reward = 1; reward <= ObjectivesViewModel::RewardsCount; ++reward)
            View()->SetReward(reward, TextOf(tutorialRewards[reward - 1].text), TextOf(LootBoxMenu_TakeBtn));
        const std::pair<Text, LocalizationKeyID> texts[] = {
            {Text::Title, ObjectivesMenu_Title},
            {Text::RemainingDescription0, ObjectivesMenu_NewMissionsTxt},
            {Text::RemainingDescription1, ObjectivesMenu_NewMissionsTxt},
            {Text::GlobalObjectivesDescription, ObjectivesMenu_TextTemp},
            {Text::FreeButton, ObjectivesMenu_GetNowBtn},
            {Text::FreeWatchButton, ObjectivesMenu_GetNowBtn},
            {Text::FreeGoldButton, ObjectivesMenu_GetNowBtn}};
        for (const auto& [element, key] : texts)
            View()->SetText(element, TextOf(key));
        // The price isn't a translated text, but it is set here so that one call fills all the
        // fixed labels.
        View()->SetText(Text::FreeGoldButtonValue, std::to_string(PriceOf(PurchaseID::GetDailyTaskGold)));
        View()->SetText(Text::DescriptionQuest, _questsModel->StageDescription());
        const auto shelter = _sheltersModel->Find(_sheltersModel->ShelterActive());
        // Without an active shelter the level reads 0.
        View()->SetText(
            Text::ShipLevel, TextOf(ShelterUpgradeMenu_Level) + " " + std::to_string(shelter ? shelter->Level() : 0));
    }
    void OnChangeLanguage()
    {
        SetLocalization();
        // The rows take their texts when they are drawn and don't listen for the language, so they
        // are built again.
        HideObjectives();
        ShowObjectives();
    }
    void ShowUpgradeResources()
    {
        const auto& price = ShelterPrice::Items();
        const auto& cells = View()->ResourceCells();
        for (std::size_t i = 0; i < cells.size(); ++i)
        {
            // The number of cells is fixed by the view. With 4 cells and 3 prices the last cell is
            // hidden; prices beyond the last cell are not shown.
            cells[i]->GetGameObject().SetActive(i < price.size());
            if (i < price.size())
                cells[i]->SetData(ShelterPrice::Cell(price[i]));
        }
        View()->QuestItemCell()->GetGameObject().SetActive(_shelterUpgradeModel->NeedQuestItem());
        // The cell gets data only when the item is needed; otherwise it stays hidden with what it
        // had.
        if (_shelterUpgradeModel->NeedQuestItem())
            View()->QuestItemCell()->SetData(ShelterPrice::QuestItemCell());
    }

    Injected<DailyTasks> _dailyTasks;
    Injected<LocalizationModel> _localizationModel;
    Injected<BluePrintsModel> _bluePrintsModel;
    Injected<CoinsModel> _coinsModel;
    Injected<ObjectivesViewModel> _objectivesViewModel;
    Injected<TutorialModel> _tutorialModel;
    Injected<PlayerObjectivesModel> _playerObjectivesModel;
    Injected<ObjectivesModel> _objectivesModel;
    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<PurchasesModel> _purchasesModel;
    Injected<NetworkModel> _networkModel;
    Injected<RealTimeModel> _realTimeModel;
    Injected<SheltersModel> _sheltersModel;
    Injected<ShelterUpgradeModel> _shelterUpgradeModel;
    Injected<QuestsModel> _questsModel;
    Injected<ObjectivesWindowModel> _objectivesWindowModel;
    Injected<Core::Storage::StorageModel> _storageModel;
    // Holds only rows now shown: an entry is added by ShowObjective and taken out when its row is
    // hidden.
    std::map<std::uint8_t, Ref<IView>> _objectiveViews; // by slot
};
REGISTER_TYPE(ObjectivesViewController)
} // namespace Game::Views
