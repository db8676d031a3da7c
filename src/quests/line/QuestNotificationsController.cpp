#include "base/shelter/ShelterAttackModeModel.h"
#include "base/shelter/ShelterUpgradeModel.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "core/ModelsSystem.h"
#include "engine/text/Format.h"
#include "engine/text/Utf8.h"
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
// side quests, medallions and others, one after another.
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
        Listen(Core::Model<NotificationsModel>()->OnNotificationDataAdded, &Self::UpdateObjectiveView);
        Listen(Core::Model<TutorialModel>()->OnComplete, &Self::UpdateObjectiveView);
        UpdateObjectiveView();
    }
    void OnActivateStage()
    {
        showMainQuestMessage = true;
        UpdateObjectiveView();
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

    bool TryShowInGameNotifications()
    {
        auto& waiting = Core::Model<NotificationsModel>()->notificationDatas;
        if (waiting.empty() || Core::Model<ShelterAttackModeModel>()->AttackModeActive() ||
            Core::Model<CinematicModel>()->CinematicStarted())
            return false;
        const InGameNotificationData notification = waiting.front();
        waiting.pop_front();
        Core::Model<QuestNotificationsModel>()->Show(notification.message(), notification.icon, true);
        _notice = StartRoutine(EndNotice());
        return true;
    }
    Routine EndNotice()
    {
        co_await Seconds(messageShowTime);
        Core::Model<QuestNotificationsModel>()->Hide();
        co_await Seconds(showDelayAfterSideQuest);
        _notice = 0; // keeps Reset from stopping this routine
        Reset();
    }
    void StopRoutines() { StopRoutine(std::exchange(_notice, 0)); }

    void ShowMainQuest()
    {
        const auto quests = Core::Model<QuestsModel>();
        const auto upgrade = Core::Model<ShelterUpgradeModel>();
        const auto line = Core::Model<QuestNotificationsModel>();
        if (quests->ShowPopup())
            line->Show(quests->StageDescription(), quests->StageIcon());
        else if (showMainQuestMessage && upgrade->NeedQuestItem() && upgrade->CanBeUpgraded())
        {
            showMainQuestMessage = false; // only once in each stage
            const auto item = quests->QuestItemData();
            line->Show(UpgradeHint(item), item ? item->ItemIcon() : std::string());
        }
        else
            line->Hide();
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
    void TellOfSideQuest(Ref<Data::QuestData> quest)
    {
        const auto quests = Core::Model<SideQuestsModel>();
        if (quests->StageShowPopup(quest))
            Core::Model<NotificationsModel>()->SendNotification(
                {[quest] { return Core::Model<SideQuestsModel>()->StageDescription(quest); }, quests->StageIcon(quest)},
                true);
    }

    Ref<Views::IView> view;
    bool needToResetViews = false;
    bool showMainQuestMessage = true;
    RoutineId _notice = 0;
};
REGISTER_TYPE(QuestNotificationsController)
} // namespace Game::QuestSystem::Map::Controllers
