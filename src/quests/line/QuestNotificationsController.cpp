#include "base/shelter/ShelterAttackModeModel.h"
#include "base/shelter/ShelterPrice.h"
#include "base/shelter/SheltersModel.h"
#include "base/shelter/ShelterUpgradeModel.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "core/ModelsSystem.h"
#include "engine/text/Format.h"
#include "engine/text/Utf8.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/info/Sources.h"
#include "quests/map/Quest.h"
#include "story/quests/MedallionsModel.h"
#include "story/quests/notifications/QuestNotificationsModel.h"
#include "story/quests/QuestsModel.h"
#include "story/quests/SideQuestsModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/NotificationsModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/interactables/RequiredItemsObject.h"

namespace Game::QuestSystem::Map::Controllers
{
using namespace Models;

namespace
{
std::string TextOf(LocalizationKeyID key)
{
    return Core::Model<LocalizationModel>()->GetString(key);
}
} // namespace

// Decides what the quest line on the HUD shows: usually the current task of the main quest, and for a moment news of
// side quests, medallions and others. The latest news goes first; what nobody could read comes again later.
class QuestNotificationsController : public Component
{
public:
    void OnEnable() override { Listen(Core::Model<PlayerScenesModel>()->OnEnvironmentLoaded, &Self::Begin); }
    void OnDisable() override
    {
        StopRoutines();
        const auto notifications = Core::Model<QuestNotificationsModel>();
        if (!notifications) // there is none when the game closes
            return;
        notifications->SetDefaultState();
        notifications->Hide();
        HideView();
    }

private:
    using Self = QuestNotificationsController;
    static constexpr float messageShowTime = 5;
    static constexpr float showDelayAfterSideQuest = 3;
    static constexpr float readingTime = 2; // news that was shown for less than this is unread
    static constexpr float lastWordsTime = 15;

    // Runs after each change of place, but must listen only once.
    void Begin()
    {
        StopListening();
        Listen(Core::Model<PlayerScenesModel>()->OnEnvironmentLoaded, &Self::Begin);
        Listen(Core::Model<QuestsModel>()->OnActivateStage, &Self::OnActivateStage);
        Listen(Core::Model<SideQuestsModel>()->OnStageChanged, &Self::TellOfSideQuest);
        Listen(Core::Model<PlayerDeathModel>()->OnPreRevival, &Self::Reset);
        Listen(Core::Model<LocalizationModel>()->OnChangeLanguage, &Self::Reset);
        Listen(Core::Model<MedallionsModel>()->OnCollect, &Self::TellOfMedallion);
        Listen(Core::Model<NotificationsModel>()->OnNotificationDataAdded, &Self::TellNews);
        Listen(Core::Model<TutorialModel>()->OnComplete, &Self::UpdateObjectiveView);
        Listen(Core::Model<PlayerHealthModel>()->OnDeath, &Self::OnDeath);
        Listen(Core::Model<CinematicModel>()->OnCinematicActiveStateChanged, &Self::UpdateObjectiveView);
        Listen(Core::Model<ShelterAttackModeModel>()->OnAttackModeActiveChanged, &Self::TellNews);
        Listen(Core::Model<SheltersModel>()->OnUpgrade, &Self::OnUpgrade);
        for (ItemsContainer* const container :
             {&Core::Model<InventoryModel>()->ItemsContainer(), &Core::Model<HotBarModel>()->ItemsContainer()})
            Listen(container->OnChangeCell, &Self::OnChangeCell);
        UpdateObjectiveView();
    }
    void OnActivateStage()
    {
        showMainQuestMessage = true;
        _isTaskRead = false;
        const bool isToldJustNow = _pause != 0 && _news && _newsBegan == Time::Now();
        if (!isToldJustNow)
            return UpdateObjectiveView();
        StopRoutines();
        _pause = StartRoutine(GoOnToTask());
    }
    void OnDeath() // until OnPreRevival nothing is read
    {
        StopRoutines();
        KeepUnread();
    }
    void Reset()
    {
        needToResetViews = true;
        UpdateObjectiveView();
    }

    void UpdateObjectiveView()
    {
        StopRoutines();
        if (!Core::Model<TutorialModel>()->IsComplete())
            return Core::Model<QuestNotificationsModel>()->Hide();
        if (std::exchange(needToResetViews, false))
            HideView();
        if (!view || !Views::ViewsSystem::Instance()->IsShown(view))
            view = Views::ViewsSystem::Instance()->Show(ViewConfigID::QuestObjective);
        if (!TryShowInGameNotifications())
            ShowMainQuest();
    }
    void HideView()
    {
        if (const Ref<Views::IView> shown = std::exchange(view, nullptr))
            Views::ViewsSystem::Instance()->Hide(shown);
    }

    static std::deque<InGameNotificationData>& WaitingNews()
    {
        return Core::Model<NotificationsModel>()->notificationDatas;
    }
    // The HUD is hidden then, and nobody reads the line.
    static bool IsHidden()
    {
        return Core::Model<CinematicModel>()->CinematicStarted() || Core::Model<PlayerHealthModel>()->IsDead();
    }
    // The first news that is still true.
    static std::deque<InGameNotificationData>::iterator FindNews()
    {
        return std::ranges::find_if(WaitingNews(), [](const auto& news) { return !news.message().empty(); });
    }
    bool HasNewsForNow() const
    {
        const auto news = FindNews();
        return news != WaitingNews().end() && (_isTaskRead || !news->canWait) && !IsHidden() &&
               !Core::Model<ShelterAttackModeModel>()->AttackModeActive();
    }
    void TellNews()
    {
        if (HasNewsForNow())
            UpdateObjectiveView();
    }
    bool TryShowInGameNotifications()
    {
        KeepUnread();
        if (!HasNewsForNow())
            return false;
        WaitingNews().erase(WaitingNews().begin(), FindNews());
        _news = WaitingNews().front();
        _newsBegan = Time::Now();
        WaitingNews().pop_front();
        Core::Model<QuestNotificationsModel>()->Show(_news->message(), _news->icon, true);
        _pause = StartRoutine(EndNotice());
        return true;
    }
    // Puts back what is replaced before anybody could read it, behind the news that replaces it.
    void KeepUnread()
    {
        auto unread = std::exchange(_news, {});
        auto& waiting = WaitingNews();
        const auto saysTheSame = [&](const auto& news) { return news.message() == unread->message(); };
        if (!unread || Time::Now() - _newsBegan >= readingTime || std::ranges::any_of(waiting, saysTheSame))
            return;
        unread->canWait = true;
        waiting.insert(waiting.begin() + (waiting.empty() ? 0 : 1), *unread);
    }
    Routine EndNotice()
    {
        co_await Seconds(messageShowTime);
        Core::Model<QuestNotificationsModel>()->Hide();
        co_await Seconds(showDelayAfterSideQuest);
        _pause = 0; // keeps Reset from stopping this routine
        Reset();
    }
    // The news that has led to a new task is told before it.
    Routine GoOnToTask()
    {
        co_await Seconds(readingTime + 1);
        _pause = 0;
        UpdateObjectiveView();
    }
    // Gives the player time to read a new task before other things cover it.
    Routine EndReading()
    {
        co_await Seconds(IsStoryOver() ? lastWordsTime : messageShowTime);
        _pause = 0;
        _isTaskRead = true;
        if (IsStoryOver())
            Core::Model<QuestNotificationsModel>()->SetLastWordsRead();
        if (IsStoryOver() || HasNewsForNow())
            UpdateObjectiveView();
        else
            RefreshTask();
    }
    void StopRoutines() { StopRoutine(std::exchange(_pause, 0)); }

    // The last stage asks for nothing: its words go once they are read.
    static bool IsStoryOver()
    {
        const auto quests = Core::Model<QuestsModel>();
        return quests->IsLastStage() && !quests->ActiveQuest()->NextQuest();
    }
    void ShowMainQuest()
    {
        const auto quests = Core::Model<QuestsModel>();
        const auto upgrade = Core::Model<ShelterUpgradeModel>();
        const auto line = Core::Model<QuestNotificationsModel>();
        if (IsStoryOver() && line->AreLastWordsRead())
            _isTaskRead = true;
        if (!_isTaskRead && !IsHidden())
            _pause = StartRoutine(EndReading());
        if (quests->ShowPopup() && !(_isTaskRead && IsStoryOver()))
        {
            _wanting = FindThingToSupply();
            line->Show(Task(), quests->StageIcon());
        }
        else if (showMainQuestMessage && upgrade->NeedQuestItem() && upgrade->CanBeUpgraded())
        {
            showMainQuestMessage = false; // only once in each stage
            const auto item = quests->QuestItemData();
            line->Show(UpgradeHint(item), item ? item->ItemIcon() : std::string());
        }
        else
            line->Hide();
    }
    // Once the player has read the task, the line names what he still has to get for it, one thing at a time.
    std::string Task() const
    {
        const std::string missing = _isTaskRead ? TellMissing(Price()) : std::string();
        return missing.empty() ? Core::Model<QuestsModel>()->StageDescription() : missing;
    }
    std::vector<RequiredItem> Price() const
    {
        if (Core::Model<QuestsModel>()->UpgradeStage() && Core::Model<SheltersModel>()->IsBuyed(ShelterModelID::Ship))
            return ShelterPrice::Materials(); // the first task names the price of the wreck itself
        std::vector<RequiredItem> price;
        if (_wanting)
            for (const auto& item : _wanting->RequiredItems())
                price.push_back({item->Name(), item->Count()});
        return price;
    }
    // The thing that the stage is about, as a beacon that wants fuel. Others are farther below it.
    static Ref<RequiredItemsObject> FindThingToSupply()
    {
        const auto quests = Core::Model<QuestsModel>();
        const auto root = SceneManager::Current().FindObjectOfType<QuestsRoot>();
        const Ref<Quest> quest = root ? root->GetQuest(quests->ActiveQuest()) : nullptr;
        const Ref<QuestStage> stage = quest ? quest->GetStage(quests->ActiveStage()) : nullptr;
        for (int i = 0; stage && i < stage->GetTransform().ChildCount(); ++i)
            if (const auto thing = stage->GetTransform().Child(i)->GetComponent<RequiredItemsObject>())
                return thing;
        return {};
    }
    void OnUpgrade(Ref<ShelterModel>) { RefreshTask(); }
    void OnChangeCell(CellModel&) { RefreshTask(); }
    void RefreshTask()
    {
        const auto line = Core::Model<QuestNotificationsModel>();
        if (line->IsShown() && !line->IsNews() && Core::Model<QuestsModel>()->ShowPopup())
            line->ChangeMessage(Task());
    }
    static std::string UpgradeHint(const Ref<Data::QuestItemData>& item)
    {
        return (item ? TextOf(item->LocalizationKeyID()) : "quset item") + " " +
               Text::ToLower(TextOf(LocalizationKeyID::Quest_ReceivedQuestItem)) + ". " +
               TextOf(LocalizationKeyID::Quest_UpgradeAwaliable);
    }

    void TellOfMedallion()
    {
        Core::Model<NotificationsModel>()->SendNotification(
            {*this, &Self::MedallionText, Core::Model<MedallionsModel>()->Icon()}, true);
    }
    std::string MedallionText()
    {
        const auto medallions = Core::Model<MedallionsModel>();
        return Text::Format(
            "{0} {1}/{2} {3}", TextOf(LocalizationKeyID::Quest_ReceivedQuestItem), medallions->Collected(),
            medallions->Total(), TextOf(LocalizationKeyID::Collectable_Medallions));
    }
    // Empty if the quest has gone on since, or if the line says the same anyway.
    static std::string SideQuestText(const Ref<Data::QuestData>& quest, int stage)
    {
        const auto quests = Core::Model<SideQuestsModel>();
        return quests->GetQuestStage(quest) == stage && !quests->IsStorysTask(quest) ? quests->StageDescription(quest)
                                                                                     : std::string();
    }
    void TellOfSideQuest(Ref<Data::QuestData> quest)
    {
        const auto quests = Core::Model<SideQuestsModel>();
        if (quests->StageShowPopup(quest))
            Core::Model<NotificationsModel>()->SendNotification(
                {[quest, stage = quests->GetQuestStage(quest)] { return SideQuestText(quest, stage); },
                 quests->StageIcon(quest)},
                true);
    }

    Ref<Views::IView> view;
    bool needToResetViews = false;
    bool showMainQuestMessage = true;
    bool _isTaskRead = false;
    std::optional<InGameNotificationData> _news; // on the line now, or the last that was
    double _newsBegan = 0;
    Ref<RequiredItemsObject> _wanting; // items for the task, or none
    RoutineId _pause = 0;              // until the line changes by itself
};
REGISTER_TYPE(QuestNotificationsController)
} // namespace Game::QuestSystem::Map::Controllers
