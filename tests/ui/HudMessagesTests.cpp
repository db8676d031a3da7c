/*
 * Checks the messages on the player's screen: the task, zone names, refusals, received items, save
 * notes, the activities log and the lessons about the controls. The tests change a model, let
 * simulated time pass, and then look at the views shown for an id, reading their texts, opacity
 * and areas through the fixture's helpers. Several go through the languages and measure whether
 * the texts fit. How long a message stays, and whether it does so while game time stands still, is
 * checked by running the application for a little less or more than its time.
 */
#include "control/input/LearnInput.h"
#include "core/CoreScene.h"
#include "core/ids/ControllerID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/LocalizationLanguageID.h"
#include "core/ids/ViewConfigID.h"
#include "core/injection/InjectionSystem.h"
#include "engine/files/Files.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollRect.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/info/Sources.h"
#include "items/windows/ContainerViews.h"
#include "persistence/autosave/AutosaveModel.h"
#include "ProjectFolder.h"
#include "story/quests/notifications/QuestNotificationsModel.h"
#include "ui/hud/ActivitiesLogController.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/MessageRecords.h"
#include "ui/messages/NotificationContainerViewModel.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "ui/messages/TaskViewModel.h"
#include "ui/messages/TimedNotices.h"
#include "ui/messages/ZoneModel.h"
#include "ui/views/ViewsSystem.h"
#include "world/time/GameTimeModel.h"

#include <regex>
#include <set>

using namespace Game;
using namespace Game::Models;
using namespace Game::Views;

namespace
{
class HudMessages : public CoreScene
{
protected:
    // A new fixture is made for each test, so each begins with a scene that has already run for
    // half a second.
    HudMessages() { application.Run(0.5); }
    // The views that are shown for an id.
    static std::vector<Ref<IView>> Shown(ViewConfigID id)
    {
        // The list is returned as a copy, so a test can keep it while views open and close. An id
        // without views gives an empty list, and at(0) on that throws and ends the test.
        const auto& active = ViewsSystem::Instance()->ActiveViews();
        const auto found = active.find(id);
        return found == active.end() ? std::vector<Ref<IView>>() : found->second;
    }
    // An empty path stands for the view's own object. The views are held as IView, so the cast
    // reaches the component behind it and throws if there is none.
    static GameObject& Part(const Ref<IView>& view, const char* path)
    {
        Transform& root = dynamic_cast<Component&>(*view).GetTransform();
        return (*path ? *root.Find(path) : root).GetGameObject();
    }
    static std::string Text(const Ref<IView>& view, const char* path)
    {
        return Part(view, path).GetComponent<Label>()->GetText();
    }
    // Whether the refusal that has just been made fits its card.
    void ExpectThatItFits()
    {
        // A frame passes before measuring, so that the new refusal can be laid out.
        application.RunFrame();
        const Ref<IView> view = Shown(ViewConfigID::RefusalConfig).at(0);
        const Vector2 room = Part(view, "Card/Texts").GetComponent<RectTransform>()->LocalRect().Size();
        float height = 0;
        // Each text has to fit the width by itself, while the heights are added up because the
        // texts share the room. A text that is switched off takes no space and is left out.
        for (const char* const part : {"Card/Texts/Upper", "Card/Texts/Bottom"})
            if (const Ref<Label> text = Part(view, part).GetComponent<Label>(); text->IsActiveAndEnabled())
            {
                EXPECT_LE(text->TextSize().x, room.x) << text->GetText();
                height += text->TextSize().y;
            }
        EXPECT_LE(height, room.y) << Text(view, "Card/Texts/Upper");
    }
};
} // namespace

TEST_F(HudMessages, ANewTaskSlidesOutWithTheOldOneAndInWithTheNew)
{
    const Ref<TaskViewModel> task = Find<TaskViewModel>();
    task->SetShow(true);
    task->SetMessage("Gather wood");
    task->SetIcon("wood");
    task->SetFillAmount(0.5f);
    task->SetCount("5/10");
    application.Run(0.5);
    const Ref<IView> view = Shown(ViewConfigID::TaskViewConfig).at(0);
    // The height at rest is kept, to tell later that the card is moving and that it has come back.
    const float place = Part(view, "").GetTransform().Position().y;
    EXPECT_EQ(Text(view, "Message") + " " + Text(view, "Count"), "Gather wood 5/10");
    EXPECT_EQ(Part(view, "Icon").GetComponent<Image>()->Sprite(), "wood");
    EXPECT_EQ(Part(view, "Progress/Fill").GetComponent<Image>()->FillAmount(), 0.5f);

    // The new values are set at once, but after 0.25 seconds the card must still show the old
    // text, count and icon while it moves up. Changing them earlier would mix the new count with
    // the old task.
    task->SetMessage("Build a house");
    task->SetIcon("");
    task->SetCount("0/3");
    application.Run(0.25);
    EXPECT_EQ(Text(view, "Message") + " " + Text(view, "Count"), "Gather wood 5/10") << "the new count isn't its own";
    EXPECT_EQ(Part(view, "Icon").GetComponent<Image>()->Sprite(), "wood");
    EXPECT_GT(Part(view, "").GetTransform().Position().y, place);
    // Now the card is back at its height with the new task. The empty icon has become the flag,
    // and the bar is at 0 although 0.5 was the last amount set.
    application.Run(0.5);
    EXPECT_EQ(Text(view, "Message") + " " + Text(view, "Count"), "Build a house 0/3");
    EXPECT_EQ(Part(view, "Icon").GetComponent<Image>()->Sprite(), "flag");
    EXPECT_EQ(Part(view, "Progress/Fill").GetComponent<Image>()->FillAmount(), 0);
    EXPECT_NEAR(Part(view, "").GetTransform().Position().y, place, 0.01f);

    task->SetShow(false);
    // No time has run since SetShow(false), so the view must be gone at once.
    EXPECT_TRUE(Shown(ViewConfigID::TaskViewConfig).empty());
}

TEST_F(HudMessages, TheTaskMakesRoomForOpenWindows)
{
    Find<TaskViewModel>()->SetShow(true);
    application.Run(0.5);
    // Gives the area in world coordinates, so that parts of different views can be compared with
    // each other.
    const auto areaOf = [](ViewConfigID id, const char* path)
    { return Part(Shown(id).at(0), path).GetComponent<RectTransform>()->WorldRect(); };
    const Rect usual = areaOf(ViewConfigID::TaskViewConfig, "");
    for (const ViewConfigID id : {ViewConfigID::Settings, ViewConfigID::Craft})
    {
        const Ref<IView> window = ViewsSystem::Instance()->Show(id);
        application.Run(0.5);
        EXPECT_FALSE(areaOf(ViewConfigID::TaskViewConfig, "").Overlaps(areaOf(id, "Panel")));
        // The id's number is the text, so the second window gets another refusal than the first.
        Find<SpesialMessagesModel>()->Refuse("warning", std::to_string(static_cast<int>(id)));
        application.RunFrame();
        EXPECT_FALSE(areaOf(ViewConfigID::TaskViewConfig, "").Overlaps(areaOf(ViewConfigID::RefusalConfig, "")));
        // The new message sets the card sliding, and the window is hidden in the middle of that.
        // The card must still end exactly where it was, so the two movements must not disturb each
        // other.
        Find<TaskViewModel>()->SetMessage(std::to_string(static_cast<int>(id)));
        application.Run(0.4); // the old line has gone, the new one is on its way
        ViewsSystem::Instance()->Hide(window);
        application.Run(0.5);
        EXPECT_EQ(areaOf(ViewConfigID::TaskViewConfig, ""), usual);
    }
}

TEST_F(HudMessages, TheTaskCanBeReadAboveWindowsInEveryLanguage)
{
    const Ref<TaskViewModel> task = Find<TaskViewModel>();
    task->SetShow(true);
    ViewsSystem::Instance()->Show(ViewConfigID::InventoryPlayer);
    application.Run(0.5);
    // The text is written straight into the label, without going through the model. This avoids
    // the slide between tasks, so each line can be measured without running a frame.
    Label& line = *Part(Shown(ViewConfigID::TaskViewConfig).at(0), "Message").GetComponent<Label>();
    for (const auto& [language, languageName] : NamesOf(LocalizationLanguageID()))
        for (const auto& [number, name] : NamesOf(LocalizationKeyID()))
        {
            const bool isInPanel = name == "Tutorial_Tap_Attack"; // among the controls
            if (language == 0 || !name.starts_with("Tutorial_") || isInPanel)
                continue;
            Find<LocalizationModel>()->SetLanguage(static_cast<LocalizationLanguageID>(language));
            line.SetText(Find<LocalizationModel>()->GetString(static_cast<LocalizationKeyID>(number)));
            EXPECT_LE(line.TextSize().y, line.GetComponent<RectTransform>()->LocalRect().height)
                << languageName << ": " << line.GetText();
        }
}

TEST_F(HudMessages, EachNewZoneIsNamedForAWhile)
{
    const Ref<ZoneModel> zone = Find<ZoneModel>();
    zone->PlayerEnterZone("Camp");
    application.Run(3);
    zone->PlayerEnterZone("Shore");
    // The second zone came three seconds after the first. It must still be at full opacity 3.9
    // seconds after its own entry, so it doesn't inherit the time that the first has used up.
    application.Run(3.9);
    const Ref<IView> view = Shown(ViewConfigID::ZoneMessageConfig).at(0);
    EXPECT_EQ(Text(view, "Name/Text"), "Shore");
    EXPECT_EQ(Part(view, "").GetComponent<CanvasGroup>()->Alpha(), 1);
    // If this call started the time again, the message would still be there 1.5 seconds later, as
    // it was after 3.9. It must be gone instead, 5.4 seconds after the zone was first entered.
    zone->PlayerEnterZone("Shore"); // the same place isn't announced again
    application.Run(1.5);
    EXPECT_TRUE(Shown(ViewConfigID::ZoneMessageConfig).empty());
}

TEST_F(HudMessages, StandHighAndMakeRoomForNotices)
{
    const auto views = ViewsSystem::Instance();
    const auto areaOf = [](const Ref<IView>& view, const char* path)
    { return Part(view, path).GetComponent<RectTransform>()->WorldRect(); };
    // Makes a refusal, gives it half a second to settle and returns its area. Each call below uses
    // another reason, so that it is a new refusal and not a repeated one.
    const auto refuse = [&](const char* why)
    {
        Find<SpesialMessagesModel>()->Refuse("warning", why, "");
        application.Run(0.5);
        return areaOf(Shown(ViewConfigID::RefusalConfig).at(0), "");
    };
    // The quest's line and the zone's name are put up before the refusal, which then has to find a
    // place that covers neither.
    const Ref<IView> line = views->Show(ViewConfigID::QuestObjective);
    Find<QuestNotificationsModel>()->Show("Find the wreck", "flag");
    Find<ZoneModel>()->PlayerEnterZone("Shore");
    const Rect usual = refuse("Too far");
    EXPECT_FALSE(usual.Overlaps(areaOf(line, "Body")));
    EXPECT_FALSE(usual.Overlaps(areaOf(Shown(ViewConfigID::ZoneMessageConfig).at(0), "")));
    // The limit is 70 percent of 1080, which is 756, scaled by the card's height relative to 148.
    // A card 74 high, for example, has to lie above 378.
    EXPECT_GT(usual.y, 1080 * 0.7f * usual.height / 148) << "it covers what lies ahead";
    const Ref<IView> notices = views->Show(ViewConfigID::NotificationContainer);
    const auto notice = Share<AttackSessionCompletedControllerData>("Next wave", 2.0f);
    Find<NotificationContainerViewModel>()->Show(PriorityID::Wave, ViewConfigID::AttackSessionCompleted, notice);
    EXPECT_FALSE(refuse("Too dark").Overlaps(areaOf(notices, "")));
    // After these four seconds the notice no longer takes up room, so the next refusal must be
    // back at exactly its usual place.
    application.Run(4);
    EXPECT_EQ(refuse("Too deep"), usual);
    const Ref<IView> health = views->Show(ViewConfigID::ShelterHealthBar);
    EXPECT_FALSE(refuse("Too late").Overlaps(areaOf(health, "")));
}

TEST_F(HudMessages, TheTaskCanBeReadAlsoIfALessonStopsTimeAtOnce)
{
    const Ref<IView> line = ViewsSystem::Instance()->Show(ViewConfigID::QuestObjective);
    Find<QuestNotificationsModel>()->Show("Find the wreck", "flag");
    // Time is stopped before a single frame has run, so the line hasn't begun to appear. It must
    // still reach full opacity, which it couldn't if its fade waited for game time.
    Find<GameTimeModel>()->ScaleStop(0);
    application.Run(0.5);
    EXPECT_EQ(Part(line, "").GetComponent<CanvasGroup>()->Alpha(), 1);
}

TEST_F(HudMessages, EachNotableEventHasItsOwnMessage)
{
    const Ref<SpesialMessagesModel> messages = Find<SpesialMessagesModel>();
    // Each message has its own time. The second follows after one second, so four seconds later
    // the first is 5 seconds old and gone while the second, at 4, remains. One more second ends
    // that too.
    messages->RecivedItem(Share<RecivedItemMessageData>("star", "Карта", "Look at it"));
    application.Run(1);
    messages->RecivedItem(Share<RecivedItemMessageData>("flag", "Camp cleared", ""));
    const auto views = Shown(ViewConfigID::RecivedQuestItemConfig);
    ASSERT_EQ(views.size(), 2u);
    // The title is put in capitals in Cyrillic as well. A message with an empty second text has
    // that label switched off.
    EXPECT_EQ(Text(views[0], "Card/Texts/Upper"), "КАРТА");
    EXPECT_FALSE(Part(views[1], "Card/Texts/Bottom").IsActiveSelf());
    // The later message stands more than 50 units below the earlier one, so both can be read.
    EXPECT_LT(Part(views[1], "").GetTransform().Position().y, Part(views[0], "").GetTransform().Position().y - 50);
    application.Run(4);
    EXPECT_EQ(Shown(ViewConfigID::RecivedQuestItemConfig), std::vector{views[1]});
    application.Run(1);
    EXPECT_TRUE(Shown(ViewConfigID::RecivedQuestItemConfig).empty());
}

TEST_F(HudMessages, ARefusalIsSeenAboveAWindowThatStopsTimeUntilTheNextOne)
{
    const auto views = ViewsSystem::Instance();
    const Ref<SpesialMessagesModel> messages = Find<SpesialMessagesModel>();
    views->Show(ViewConfigID::InventoryPlayer);
    application.Run(0.5);
    for (int i = 0; i < 2; ++i) // who presses again is not told again while he can still read it
        messages->Refuse("warning", "Nothing to repair", "It is as good as new");
    application.Run(0.5);
    ASSERT_EQ(Shown(ViewConfigID::RefusalConfig).size(), 1u);
    const Ref<IView> first = Shown(ViewConfigID::RefusalConfig)[0];
    EXPECT_EQ(Text(first, "Card/Texts/Upper"), "NOTHING TO REPAIR");
    EXPECT_EQ(Part(first, "Card").GetComponent<CanvasGroup>()->Alpha(), 1) << "time stands, but it can be read";
    // The card must leave the inventory's list of items uncovered, as the player goes on using it
    // while reading.
    const Ref<ScrollRect> items = application.Scenes().FindObjectOfType<InventoryMainView>()->ScrollRect();
    EXPECT_FALSE(Part(first, "Card")
                     .GetComponent<RectTransform>()
                     ->WorldRect()
                     .Overlaps(items->GetComponent<RectTransform>()->WorldRect()));

    // Another reason replaces the card at once: no frame has run, and there is still a single
    // view, now with the new text. It must also run out while the window stays open.
    messages->Refuse("warning", "Needs a shovel");
    ASSERT_EQ(Shown(ViewConfigID::RefusalConfig).size(), 1u);
    EXPECT_EQ(Text(Shown(ViewConfigID::RefusalConfig)[0], "Card/Texts/Upper"), "NEEDS A SHOVEL");
    application.Run(5);
    EXPECT_TRUE(Shown(ViewConfigID::RefusalConfig).empty());
}

TEST_F(HudMessages, ARefusalStaysWhileThePlayerTriesAgain)
{
    // Twelve tries 0.7 seconds apart make 8.4 seconds, more than the five after which a refusal is
    // gone in the test above. So a repeated try has to keep the card up, and without fading it.
    for (int i = 0; i < 12; ++i)
    {
        Find<SpesialMessagesModel>()->Refuse("warning", "Too far away", "Step closer.");
        application.Run(0.3);
        ASSERT_EQ(Shown(ViewConfigID::RefusalConfig).size(), 1u);
        EXPECT_EQ(Part(Shown(ViewConfigID::RefusalConfig)[0], "Card").GetComponent<CanvasGroup>()->Alpha(), 1) << i;
        application.Run(0.4);
    }
}

TEST_F(HudMessages, NewsStaysThoughItUsesTheCardOfARefusal)
{
    const auto messages = Find<SpesialMessagesModel>();
    const Ref<IView> window = ViewsSystem::Instance()->Show(ViewConfigID::InventoryPlayer);
    messages->Refuse("warning", "It doesn't belong there");
    // The refusal appears and runs out behind an open window, which is then closed. None of this
    // may linger and cut short the hint that follows.
    application.Run(6);
    ViewsSystem::Instance()->Hide(window);
    application.Run(1);
    Tap(Key::Q); // casts the float
    messages->Hint("fish", "No fish here");
    application.Run(1);
    EXPECT_EQ(Shown(ViewConfigID::RecivedQuestItemConfig).size(), 1u);
}

// A refusal has the key Why_..., and what would help has the same with _Help.
TEST_F(HudMessages, RefusalsFitTheirCardInEveryLanguage)
{
    const Ref<SpesialMessagesModel> messages = Find<SpesialMessagesModel>();
    for (const auto& [language, languageName] : NamesOf(LocalizationLanguageID()))
        for (const auto& [number, name] : NamesOf(LocalizationKeyID()))
        {
            if (language == 0 || !name.starts_with("Why_"))
                continue;
            Find<LocalizationModel>()->SetLanguage(static_cast<LocalizationLanguageID>(language));
            // A reason such as Why_X is shown together with Why_X_Help if there is such a key,
            // otherwise with None. A key that ends in _Help is tested by itself: the swap moves it
            // to help, and Why_Lever is used as the title above it.
            auto why = static_cast<LocalizationKeyID>(number), help = LocalizationKeyID::None;
            if (name.ends_with("_Help"))
                std::swap(why, help); // several reasons can share one
            else
                ParseEnum(std::string(name) + "_Help", help);
            SCOPED_TRACE(languageName);
            messages->Refuse("warning", why == LocalizationKeyID::None ? LocalizationKeyID::Why_Lever : why, help);
            ExpectThatItFits();
        }
}

TEST_F(HudMessages, EachMaterialOfAPriceSaysInEveryLanguageWhereToGetIt)
{
    // The names come from the data files, so a material that is added to a price there is tested
    // without a change here. The set keeps each name once, however many prices use it.
    std::set<std::string> materials;
    // Finds a name that is directly followed by an amount or a count: "Name": "wood", "Amount": 5
    // gives wood. Another order of the fields or other spacing isn't matched.
    const std::regex price(R"re("Name": "(\w+)", "(Amount|Count)": \d)re");
    for (const char* const folder : {"items", "scenes", "templates", "village"})
        for (const auto& file :
             std::filesystem::recursive_directory_iterator(PROJECT_FOLDER "/data/" + std::string(folder)))
            if (const std::string name = file.path(); name.find("developers") == name.npos && name.ends_with(".json"))
            {
                const std::string text = Files::Read(file.path());
                for (std::sregex_iterator found(text.begin(), text.end(), price), end; found != end; ++found)
                    materials.insert((*found)[1]);
            }
    for (const char* const other : {"blueprints", "food_banane"}) // the price of study, and what one begins with
        materials.erase(other);
    // Without this the loops below would have nothing to check, and the test would pass, if the
    // folders or the format of the prices changed.
    ASSERT_GT(materials.size(), 20u);
    for (const auto& [language, languageName] : NamesOf(LocalizationLanguageID()))
        for (const std::string& name : materials)
        {
            if (language == 0)
                continue;
            SCOPED_TRACE(std::string(languageName) + ": " + name);
            Find<LocalizationModel>()->SetLanguage(static_cast<LocalizationLanguageID>(language));
            const ItemData& item = ItemsDB::Instance().GetItem(name);
            // A material needs a text about its source. TellSource has to bring it up as a
            // refusal, because that is the card ExpectThatItFits measures.
            EXPECT_NE(SourceOf(item), "");
            TellSource(item);
            ExpectThatItFits();
        }
}

TEST_F(HudMessages, CapitalsFollowTheLanguage)
{
    // Capitals can't be made letter by letter in the same way everywhere. Greek drops its accents
    // in capitals, and the Turkish i becomes İ with a dot, while the English one becomes I.
    for (const auto& [language, expected] :
         {std::pair(LocalizationLanguageID::Greek, "ΕΡΓΑΛΕΙΑ ΤΟΥ ΝΑΥΠΗΓΟΥ"),
          std::pair(LocalizationLanguageID::Turkish, "GEMİ USTASININ ALETLERİ"),
          std::pair(LocalizationLanguageID::English, "SHIPWRIGHT'S TOOLS")})
    {
        const Ref<LocalizationModel> texts = Find<LocalizationModel>();
        texts->SetLanguage(language);
        Find<SpesialMessagesModel>()->RecivedItem(
            Share<RecivedItemMessageData>("tools", texts->GetString(LocalizationKeyID::Quest_Item_Tools), ""));
        // No time runs in this loop, so the earlier messages are still shown and the latest is the
        // last in the list.
        EXPECT_EQ(Text(Shown(ViewConfigID::RecivedQuestItemConfig).back(), "Card/Texts/Upper"), expected);
    }
}

TEST_F(HudMessages, SeveralSavesMakeOneNoteThatGoesWithItsController)
{
    const Ref<AutosaveModel> autosave = Find<AutosaveModel>();
    // Game time stands still, so the note has to count real time. It must be a single one after
    // each of the three saves, still there 0.9 seconds after the last and gone after 1.3.
    Time::SetTimeScale(0);
    for (int i = 0; i < 3; ++i)
    {
        autosave->OnSave();
        EXPECT_EQ(Shown(ViewConfigID::AutoSaveInfo).size(), 1u);
        application.Run(0.9);
    }
    EXPECT_EQ(Text(Shown(ViewConfigID::AutoSaveInfo).at(0), "Text"), "Autosaving...");
    application.Run(0.4);
    EXPECT_TRUE(Shown(ViewConfigID::AutoSaveInfo).empty());

    auto& controllers = *Find<Core::Controllers::ControllersSystem>();
    // The note must go at once with its controller and not wait for its time to end. Once
    // activated again, the controller must answer the next save as before.
    autosave->OnSave();
    controllers.Deactivation(ControllerID::AutosaveInfoController);
    EXPECT_TRUE(Shown(ViewConfigID::AutoSaveInfo).empty());
    controllers.Activation(ControllerID::AutosaveInfoController);
    autosave->OnSave();
    EXPECT_EQ(Shown(ViewConfigID::AutoSaveInfo).size(), 1u);
}

TEST_F(HudMessages, DevelopersSeeTheTimeOfTheLastSave)
{
    auto& controllers = *Find<Core::Controllers::ControllersSystem>();
    EXPECT_FALSE(controllers.Find(ControllerID::EnableSaveInfoView));
    // This controller isn't active from the start, as the line above checks, so the test activates
    // it. Two saves in a row must share one view.
    controllers.Activation(ControllerID::EnableSaveInfoView);
    Find<AutosaveModel>()->OnSave();
    Find<AutosaveModel>()->OnSave();
    ASSERT_EQ(Shown(ViewConfigID::SaveInfo).size(), 1u);
    EXPECT_EQ(Text(Shown(ViewConfigID::SaveInfo).at(0), ""), "Save time: 12:00:00");
}

TEST_F(HudMessages, AnActivitiesLogWithFewEntriesPromisesMore)
{
    // The controller is created directly, so it is injected by hand. InitData comes before the
    // window is shown, because the window is given the controller's data.
    const auto controller = Create<Controllers::ActivateActivitiesLogViewController>();
    Find<Core::InjectionSystem>()->Inject(*controller);
    controller->InitData();
    const Ref<IView> window = ViewsSystem::Instance()->Show(ViewConfigID::ActivitiesLogConfig, controller->Data());
    const Ref<IView> button = ViewsSystem::Instance()->Show(ViewConfigID::ActivitiesLogButtonConfig);
    // Joins the texts of all labels with a bar after each, so one comparison checks their number,
    // order and wording.
    const auto lines = [&]
    {
        std::string text;
        for (const Ref<Label>& label : Part(window, "Panel/Content").GetComponentsInChildren<Label>())
            text += label->GetText() + "|";
        return text;
    };
    const auto activity = [](const char* text) { return ActivityLogEnterenceData{[text] { return text; }, "door"}; };
    // The log is filled up to four lines: two entries are followed by two promises, five entries
    // by none, and an empty log shows four. The counter counts only the entries and is switched
    // off when there are none.
    controller->UpdateData({activity("The mine"), activity("The cave")});
    const std::string more = "More in the next update|";
    EXPECT_EQ(lines(), "The mine|The cave|" + more + more);
    EXPECT_EQ(Text(button, "Counter/Text"), "2");

    const auto fives = std::vector(5, activity("Fish"));
    controller->UpdateData(fives);
    EXPECT_EQ(lines(), "Fish|Fish|Fish|Fish|Fish|");
    controller->UpdateData();
    EXPECT_EQ(lines(), more + more + more + more);
    EXPECT_FALSE(Part(button, "Counter").IsActiveSelf());
}

TEST_F(HudMessages, TheLessonsAboutTheControlsFitInEveryLanguage)
{
    Find<LearnInputViewModel>()->SetShow(true);
    const Ref<IView> first = ViewsSystem::Instance()->Show(ViewConfigID::TutorialDark);
    application.Run(0.5);
    const Ref<IView> second = Shown(ViewConfigID::LearnInputConfig).at(0);
    // The hints for fingers are switched on by hand, so that they can be measured along with those
    // for keys. No frame may run from here on, or they would be switched off again.
    Part(first, "Hints/Fingers").SetActive(true); // until the next frame
    Part(second, "Look/Fingers").SetActive(true);
    const std::vector<std::pair<Ref<IView>, std::string>> lessons = {
        {first, "Hints/Keys/Move"},    {first, "Hints/Keys/Run"},     {first, "Hints/Keys/Jump"},
        {first, "Hints/Keys/Attack"},  {first, "Hints/Keys/Task"},    {first, "Hints/Fingers/Move"},
        {first, "Hints/Fingers/Run"},  {first, "Hints/Fingers/Jump"}, {first, "Hints/Fingers/Attack"},
        {first, "Hints/Fingers/Task"}, {second, "Look/Keys/Look"},    {second, "Look/Keys/Use"},
        {second, "Look/Fingers/Look"}, {second, "Look/Fingers/Use"}};
    std::set<std::string> texts;
    for (const auto& [number, name] : NamesOf(LocalizationLanguageID()))
    {
        if (number == 0)
            continue;
        // The labels are read straight after the change of language, so they have to take the new
        // text without a frame in between.
        Find<LocalizationModel>()->SetLanguage(static_cast<LocalizationLanguageID>(number));
        for (const auto& [view, lesson] : lessons)
        {
            Label& text = *Part(view, (lesson + "/Text").c_str()).GetComponent<Label>();
            const Rect place = text.GetComponent<RectTransform>()->LocalRect();
            EXPECT_LE(text.TextSize().x, place.width) << text.GetText();
            EXPECT_LE(text.TextSize().y, place.height) << text.GetText();
            texts.insert(text.GetText());
        }
    }
    // The set keeps equal texts once. The 14 lessons give at most 14 texts in a language, so more
    // than 130 takes at least ten languages, which shows that the labels did change with them.
    EXPECT_GT(texts.size(), 130u); // each text was shown
}

TEST_F(HudMessages, ATapLeadsThroughTheLessonsAboutTheControls)
{
    // Counts how often OnFinish is raised, in place of the tutorial that would go on to its next
    // step.
    class Tutorial : public Object
    {
    public:
        void Next() { ++finished; }
        int finished = 0;
    } tutorial;
    const Ref<LearnInputViewModel> lessons = Find<LearnInputViewModel>();
    lessons->OnFinish.Add(&tutorial, &Tutorial::Next);
    lessons->SetShow(true);
    application.Run(0.5);
    const Ref<IView> view = Shown(ViewConfigID::LearnInputConfig).at(0);
    EXPECT_EQ(Text(view, "Look/Keys/Look/Text"), "Look around");
    // A click anywhere on the lesson, here at (300, 300), must raise OnFinish once but leave the
    // lesson on the screen. Hiding it is up to the listener, which the test does with
    // SetShow(false).
    Click(MouseButton::Left, {300, 300});
    EXPECT_EQ(tutorial.finished, 1);
    EXPECT_TRUE(Part(view, "Look").IsActiveSelf());
    lessons->SetShow(false);
    application.Run(1);
    EXPECT_TRUE(Shown(ViewConfigID::LearnInputConfig).empty());
}
