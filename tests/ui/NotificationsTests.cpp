/*
 * Checks which notice is on screen, in what order notices follow each other and what becomes of
 * one that is interrupted. Tests hand notices to the NotificationContainerViewModel or
 * NotificationsModel and read the outcome from the model or from the panels in the scene. For this
 * the fixture maps one view id to a bare test view, whose controller names its panel after the
 * text it was given. Ending a notice only starts the change to the next one, so application.Run
 * has to let simulated time pass before the panels show it.
 */
#include "core/CoreScene.h"
#include "core/ids/ControllerID.h"
#include "core/ids/LayerID.h"
#include "core/ids/ViewConfigID.h"
#include "core/ids/ViewID.h"
#include "engine/ui/Canvas.h"
#include "ui/messages/NotificationContainerViewModel.h"
#include "ui/messages/NotificationsModel.h"
#include "ui/messages/NotificationViews.h"
#include "ui/messages/TimedNotices.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"
#include "ui/views/ViewTemplates.h"

using namespace Game;
using namespace Game::Models;
using namespace Game::Views;

namespace
{
struct NoticeData : IDataViewController
{
    explicit NoticeData(std::string value) : text(std::move(value)) {}
    std::string text;
};
class NoticeView : public NotificationView
{
};
REGISTER_TYPE(NoticeView)
class NoticeViewController : public ViewControllerBase<NoticeView, NoticeData>
{
protected:
    // The text becomes the object's name, which is all that Panels() has to tell one notice from
    // another.
    void Show() override { View()->GetGameObject().SetName(Data()->text); }
};
REGISTER_TYPE(NoticeViewController)

constexpr ViewConfigID Notice = ViewConfigID::HuntDebug;
constexpr ViewConfigID Missing = ViewConfigID::DeathFader; // in these tests, the id of a view that doesn't exist

class NoticeMapper : public ViewsMapper
{
public:
    // Ids other than these two fall through to the base mapper, because tests below also show
    // AttackSessionCompleted, InventoryPlayer and Settings.
    ViewConfigData Item(ViewConfigID key) const override
    {
        if (key == Missing)
            return {key, ViewID::None, "NoSuchView", "", LayerID::None};
        return key == Notice
                   ? ViewConfigData{key, ViewID::HuntDebug, "NoticeView", "NoticeViewController", LayerID::None}
                   : ViewsMapper::Item(key);
    }
};

class Notifications : public CoreScene
{
protected:
    // The template has to be stored under the name for ViewID::HuntDebug, since that is the id
    // NoticeMapper gives for Notice. Both are in place before a test posts its first notice.
    Notifications()
    {
        const Ref<ViewsSystem> system = ViewsSystem::Instance();
        system->SetMapper(system->GetGameObject().AddComponent<NoticeMapper>());
        auto object = GameObject::MakeDetached();
        const JsonDocument document(R"({"template": "UiNotification", "NoticeView": {"_animator": "."}})");
        ObjectReader("test").Read(document.Root(), *object);
        Assets::Current().AddTemplate(ViewTemplateName(ViewID::HuntDebug), std::move(object));
        application.Run(0.5);
    }
    void Post(PriorityID priority, const char* text) { model->Show(priority, Notice, Share<NoticeData>(text)); }
    // The panels that exist, the one in front last; invisible ones are in brackets.
    static std::string Panels()
    {
        // Each entry ends in a space, so "" means that no panel exists, while "(C) " means that C
        // still exists at alpha 0. A half-faded panel counts as visible.
        std::string text;
        const Ref<GameObject> container = SceneManager::Current().FindByName("Views/Popups/Over");
        for (const Ref<NoticeView>& panel : container->GetComponentsInChildren<NoticeView>())
            text += panel->GetComponent<CanvasGroup>()->Alpha() > 0 ? panel->Name() + " " : "(" + panel->Name() + ") ";
        return text;
    }

    // Initialised after CoreScene's constructor but before the body of this fixture's own, so the
    // model has to exist before the test mapper is set.
    Ref<NotificationContainerViewModel> model = Find<NotificationContainerViewModel>();
};
} // namespace

TEST_F(Notifications, SeveralAtOnceQueueUp)
{
    // With equal priorities the order of posting decides: B and C wait until the one before them
    // is ended.
    for (const char* const text : {"A", "B", "C"})
        Post(PriorityID::Wave, text);
    application.Run(2);
    EXPECT_EQ(Panels(), "A ");
    // The two panels overlap during the change: 0.6 seconds after this call both exist, and after
    // 1.2 seconds A is gone.
    model->EndCurrent();
    application.Run(0.6);
    EXPECT_EQ(Panels(), "A B "); // the new one comes in front
    EXPECT_EQ(model->StateIDCurrent(), NotificationStateID::Queue);
    application.Run(0.6);
    EXPECT_EQ(Panels(), "B ");
    model->EndCurrent();
    application.Run(1.2);
    model->EndCurrent();
    application.Run(0.6);
    EXPECT_EQ(Panels(), "(C) "); // has moved out
    application.Run(0.6);
    EXPECT_EQ(Panels(), "");
    EXPECT_FALSE(model->IsHasCurrent());
}

TEST_F(Notifications, AnUrgentNoticeInterruptsTheCurrentOneForAWhile)
{
    // The expected order is urgent, urgent too, low, later: Wave interrupts Tutorial, while
    // EventObjectives has to wait behind it.
    Post(PriorityID::Tutorial, "low");
    Post(PriorityID::EventObjectives, "later");
    application.Run(1);
    Post(PriorityID::Wave, "urgent");
    application.Run(2);
    EXPECT_EQ(Panels(), "urgent ");
    // Doesn't interrupt "urgent", but goes ahead of the interrupted "low". That is why the state
    // after EndCurrent is Queue and not yet Cache.
    Post(PriorityID::TierObjectives, "urgent too");
    model->EndCurrent();
    EXPECT_EQ(model->StateIDCurrent(), NotificationStateID::Queue);
    application.Run(2);
    EXPECT_EQ(Panels(), "urgent too ");

    // Only now does the interrupted notice return, still ahead of "later", which has been waiting
    // in the queue since the start.
    model->EndCurrent();
    application.Run(0.3);
    EXPECT_EQ(Panels(), "low urgent too "); // it comes back behind the one that moves out
    EXPECT_EQ(model->StateIDCurrent(), NotificationStateID::Cache);
    application.Run(1);
    EXPECT_EQ(Panels(), "low ");
    model->EndCurrent();
    application.Run(2);
    EXPECT_EQ(Panels(), "later ");
}

TEST_F(Notifications, ANoticeThatIsCoveredInItsLastSecondLeavesTheNewOneAlone)
{
    const auto tell = [this](PriorityID priority, const char* text)
    {
        // Each notice lasts 3 seconds and ends by itself; nothing in this test calls EndCurrent.
        const auto data = Share<AttackSessionCompletedControllerData>(text, 3.0f);
        model->Show(priority, ViewConfigID::AttackSessionCompleted, data);
        return data;
    };
    // The first notice is covered at 2.5 seconds, half a second before its end. At 5.0 the second
    // has had 2.5 of its own 3 seconds and must still be current, so the first one's countdown may
    // not close it at 3.0. By 6.0 its own time is up.
    tell(PriorityID::Tutorial, "Well done!");
    application.Run(2.5);
    const auto attack = tell(PriorityID::Wave, "Enemies are coming!");
    application.Run(2.5);
    ASSERT_TRUE(model->IsHasCurrent());
    EXPECT_EQ(model->DataCurrent()->DataViewController, attack);
    // DataCurrent() is dereferenced, so some notice has to be current here: the covered one is
    // back.
    application.Run(1);
    EXPECT_NE(model->DataCurrent()->DataViewController, attack);
}

TEST_F(Notifications, WaitUntilWhateverCoversTheGameIsClosed)
{
    Post(PriorityID::Wave, "A");
    application.Run(1);
    const auto container = SceneManager::Current().FindObjectOfType<NotificationContainerView>();
    const auto isSeen = [&] { return container->GetComponent<CanvasGroup>()->Alpha() > 0; };
    for (const ViewConfigID id : {ViewConfigID::InventoryPlayer, ViewConfigID::Settings})
    {
        // No frame runs between Show, Hide and the checks, so the container has to change its
        // alpha within these calls.
        const Ref<IView> view = ViewsSystem::Instance()->Show(id);
        EXPECT_FALSE(isSeen()) << NameOf(id);
        ViewsSystem::Instance()->Hide(view);
        EXPECT_TRUE(isSeen()) << NameOf(id);
    }
}

TEST_F(Notifications, TheCurrentNoticeOutlivesTheHudAndViewlessOnesAreSkipped)
{
    Post(PriorityID::Wave, "A");
    application.Run(1);
    auto& controllers = *Find<Core::Controllers::ControllersSystem>();
    // Deactivation removes the panels, but the model keeps its current notice, and activation
    // builds a new panel for it.
    controllers.Deactivation(ControllerID::NotificationContainerController);
    EXPECT_EQ(Panels(), "");
    controllers.Activation(ControllerID::NotificationContainerController);
    application.Run(1);
    EXPECT_EQ(Panels(), "A ");

    // Missing has no view that could appear or be ended, so the single EndCurrent below has to
    // carry the queue from A past this entry to B.
    model->Show(PriorityID::Wave, Missing);
    Post(PriorityID::Wave, "B");
    model->EndCurrent();
    application.Run(2);
    EXPECT_EQ(Panels(), "B ");
}

TEST_F(Notifications, NoticesWaitInOrderAndUrgentOnesGoFirst)
{
    class Quest : public Object
    {
    public:
        std::string First() { return "first"; }
        std::string Second() { return "second"; }
        std::string Third() { return "third"; }
    } quest;
    const Ref<NotificationsModel> notices = Find<NotificationsModel>();
    // The flag puts a notice at the front. The list grows from "first" to "first second" and then
    // to "third first second".
    notices->SendNotification({quest, &Quest::First, "star"}, false);
    notices->SendNotification({quest, &Quest::Second, "star"}, false);
    notices->SendNotification({quest, &Quest::Third, "flag"}, true);
    // A notice that is already waiting is neither added again nor moved to the front, even with
    // the flag set. Second was accepted although it shares "star" with First, so that string alone
    // doesn't make a duplicate.
    notices->SendNotification({quest, &Quest::First, "star"}, true); // this one is waiting already
    std::string texts;
    for (const InGameNotificationData& notice : notices->notificationDatas)
        texts += notice.message() + " ";
    EXPECT_EQ(texts, "third first second ");
}
