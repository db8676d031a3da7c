/*
 * Checks how views are shown, hidden, pooled and counted, and then whether the game's own table
 * and templates of views keep their rules. For the first part a mapper swaps a few rows of the
 * table, the fixture adds templates for them, and small listeners collect events and hook calls in
 * a string, so that a test can compare their order. The mapper and the templates must be in place
 * before a test shows one of these views. The second part walks through the whole table, creates
 * the views and inspects their components, frames and texts.
 */
#include "control/input/KeyHint.h"
#include "core/controllers/ControllersSystem.h"
#include "core/CoreScene.h"
#include "core/ids/ControllerID.h"
#include "core/ids/LayerID.h"
#include "core/ids/LocalizationLanguageID.h"
#include "core/ids/PlayerActions.h"
#include "core/ids/ViewConfigID.h"
#include "core/ids/ViewID.h"
#include "core/injection/InjectionSystem.h"
#include "engine/input/Screen.h"
#include "engine/scene/Template.h"
#include "engine/text/Format.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/hud/CommonViews.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/popups/PopupViews.h"
#include "ui/views/OpenAnimation.h"
#include "ui/views/state/ViewsLayerModels.h"
#include "ui/views/state/ViewsStateModel.h"
#include "ui/views/ViewEnableController.h"
#include "ui/views/ViewsSystem.h"
#include "ui/views/ViewTemplates.h"
#include "ui/views/WindowViewControllerBase.h"

using namespace Game::Models;
using namespace Game::Views;

namespace
{
struct NoteData : IDataViewController
{
    explicit NoteData(int value) : number(value) {}
    int number;
};
class NoteView : public ViewBase
{
};
// The rows of the mapper below name their classes by text, and such a name can only be found if
// its class is registered.
REGISTER_TYPE(NoteView)
class FadingNoteView : public ViewAnimateBase
{
};
REGISTER_TYPE(FadingNoteView)
class NoteViewController : public ViewControllerBase<NoteView, NoteData>
{
protected:
    // The injected system must already be there when the controller is first told to show.
    void Show() override { EXPECT_TRUE(_viewsSystem); }
    void Hide() override {}
    Injected<ViewsSystem> _viewsSystem;
};
REGISTER_TYPE(NoteViewController)

class NoteWindowController : public WindowViewControllerBase<NoteView>
{
};
REGISTER_TYPE(NoteWindowController)

// Keeps a view shown, and records the calls of its own hooks.
template <class V, ViewConfigID Id>
class Keeper : public Game::Controllers::ViewEnableController<V>
{
public:
    // The base class depends on the template parameter, so its methods are only found through
    // "this".
    void Enable() override { this->UpdateViewVisible(); }
    void Disable() override {}
    void Destroy() override {}
    void Want(bool isWanted)
    {
        _isWanted = isWanted;
        this->UpdateViewVisible();
    }
    // Hands the text over and empties it, so that each check sees just the calls since the one
    // before.
    std::string Take() { return std::exchange(_hooks, ""); }

protected:
    // The method has the same name as its return type and hides it, so the type needs the word
    // "enum" in front.
    enum ViewConfigID ViewConfigID() const override { return Id; }
    bool IsCanShow() const override { return _isWanted; }
    void OnShow() override { _hooks += "show "; }
    void OnHide() override { _hooks += "hide "; }
    void OnShowView() override { _hooks += "show-view "; }
    void OnHideView() override { _hooks += "hide-view "; }

private:
    bool _isWanted = false;
    std::string _hooks;
};

// These ids belong to real rows of the game's table, which the mapper below overrides for the
// tests.
constexpr ViewConfigID Note = ViewConfigID::HuntDebug, FadingNote = ViewConfigID::GodMode,
                       Nested = ViewConfigID::CraftCell, Missing = ViewConfigID::DebugTime, Window = ViewConfigID::Loom;

// The game's table, with a few rows replaced by the test.
class NotesMapper : public ViewsMapper
{
public:
    ViewConfigData Item(ViewConfigID key) const override
    {
        switch (key)
        {
        case Note:
            // Note, Nested and Window share one ViewID and so one template. They differ in their
            // controller and their layer.
            return {key, ViewID::HuntDebug, "NoteView", "NoteViewController", LayerID::Base};
        case FadingNote:
            return {key, ViewID::GodMode, "FadingNoteView", "", LayerID::Over};
        case Nested:
            // Without a layer this view has no parent of its own, so whoever shows it must pass
            // one.
            return {key, ViewID::HuntDebug, "NoteView", "", LayerID::None};
        case Window:
            return {key, ViewID::HuntDebug, "NoteView", "NoteWindowController", LayerID::Window};
        case Missing:
            // No class of this name is registered, which is what the test of the error message
            // relies on.
            return {key, ViewID::DebugTime, "NobodysView", "", LayerID::Base};
        default:
            return ViewsMapper::Item(key);
        }
    }
};

// Records the events of the views system for one id, in order.
class Recorder : public Object
{
public:
    Recorder(ViewsSystem& system, ViewConfigID id)
    {
        system.OnBeginShow.AddListener(id, this, &Recorder::BeginShow);
        system.OnEndShow.AddListener(id, this, &Recorder::EndShow);
        system.OnBeginHide.AddListener(id, this, &Recorder::BeginHide);
        system.OnEndHide.AddListener(id, this, &Recorder::EndHide);
    }
    std::string Take() { return std::exchange(_events, ""); }

private:
    void BeginShow() { _events += "begin show, "; }
    void EndShow() { _events += "end show, "; }
    void BeginHide() { _events += "begin hide, "; }
    void EndHide() { _events += "end hide, "; }
    std::string _events;
};

class ViewsTest : public CoreScene
{
protected:
    ViewsTest()
    {
        system = ViewsSystem::Instance();
        // From here on the system asks this mapper for its rows. Ids that it doesn't replace still
        // get the row of the game's table.
        system->SetMapper(system->GetGameObject().AddComponent<NotesMapper>());
        MakeTemplate(ViewID::HuntDebug, R"({"template": "UiPanel", "NoteView": {}})");
        MakeTemplate(ViewID::GodMode, R"({"template": "UiFadeView", "FadingNoteView": {"_animator": "."}})");
    }
    // Builds an object from JSON and hands it to the assets under the name that the system derives
    // from the id. An existing template of this id is hidden by it, which is why the tests of the
    // game's templates leave these two ids out.
    static void MakeTemplate(ViewID id, const char* text)
    {
        auto object = GameObject::MakeDetached();
        const JsonDocument document(text);
        ObjectReader("test").Read(document.Root(), *object);
        Assets::Current().AddTemplate(ViewTemplateName(id), std::move(object));
    }
    NoteViewController& ControllerOf(const Ref<IView>& view)
    {
        // The cast is to a reference, so a controller of another class ends the test with
        // std::bad_cast instead of going on with a null.
        return dynamic_cast<NoteViewController&>(*system->GetController(view));
    }
    // Views are moved when they are hidden, so the name of the parent tells either the layer that
    // a view is shown on or the pool that it waits in.
    std::string LayerOf(const Ref<IView>& view)
    {
        return dynamic_cast<Component&>(*view).GetTransform().Parent()->Name();
    }

    Ref<ViewsSystem> system;
};
} // namespace

TEST_F(ViewsTest, AControllerIsUsedAgainWithItsOldData)
{
    const Ref<IView> first = system->Show(Note, Share<NoteData>(7));
    const Ref<NoteViewController> controller = ControllerOf(first);
    EXPECT_EQ(controller->Data()->number, 7);
    EXPECT_EQ(LayerOf(first), "Base");
    system->Hide(first);
    EXPECT_EQ(LayerOf(first), "BaseLayerPool");

    // No data is passed this time. The view comes back from the pool together with its controller,
    // which still holds the 7.
    const Ref<IView> second = system->Show(Note);
    EXPECT_TRUE(second == first);
    EXPECT_TRUE(controller == Ref(ControllerOf(second)));
    EXPECT_EQ(controller->Data()->number, 7);

    // The first view is in use, so a second one is made, and its data doesn't touch that of the
    // other.
    const Ref<IView> third = system->Show(Note, Share<NoteData>(8));
    EXPECT_FALSE(third == second);
    system->Hide(second);
    // An id counts as shown until its last view is hidden.
    EXPECT_TRUE(system->IsShow(Note));
    system->Hide(third);
    EXPECT_FALSE(system->IsShow(Note));
    // Both views are in the pool now, so showing two more must not add a third controller.
    for (int i = 0; i < 2; ++i)
        system->Show(Note);
    EXPECT_EQ(system->GetGameObject().GetComponents<NoteViewController>().size(), 2u);
}

TEST_F(ViewsTest, AViewThatIsGoneAtOnceEndsHidingBeforeItBegins)
{
    // One recorder for each id keeps the events of the two views apart.
    Recorder note(*system, Note), fading(*system, FadingNote);
    const Ref<IView> view = system->Show(Note);
    system->Hide(view);
    system->Hide(view); // it is hidden already
    EXPECT_EQ(note.Take(), "begin show, end show, end hide, begin hide, ");

    // The second round repeats everything with the view from the pool, which must fade in and out
    // like a new one.
    for (int round = 0; round < 2; ++round)
    {
        const Ref<IView> slow = system->Show(FadingNote);
        EXPECT_EQ(fading.Take(), "begin show, ");
        application.Run(0.4);
        EXPECT_EQ(fading.Take(), "end show, ");
        EXPECT_EQ(dynamic_cast<Component&>(*slow).GetComponent<CanvasGroup>()->Alpha(), 1);
        system->Hide(slow);
        // Hiding it again while it already fades must not give a second "begin hide".
        system->Hide(slow);
        // The view is still fading after 0.2 s and done after 0.4 s, so the two halves of the wait
        // catch one event each.
        application.Run(0.2);
        EXPECT_EQ(fading.Take(), "begin hide, ");
        application.Run(0.2);
        EXPECT_EQ(fading.Take(), "end hide, ");
        EXPECT_EQ(LayerOf(slow), "DefaultPool");
    }

    const Ref<IView> brief = system->Show(FadingNote); // hidden before it has loaded
    application.Run(0.1);
    system->Hide(brief);
    // The end of the interrupted opening must not be told any more: there is no "end show"
    // although more than its usual time has passed.
    application.Run(0.4);
    EXPECT_EQ(fading.Take(), "begin show, begin hide, end hide, ");
    // The interrupted round must leave nothing behind that would disturb the next one.
    system->Show(FadingNote);
    application.Run(0.4);
    EXPECT_EQ(fading.Take(), "begin show, end show, ");
}

TEST_F(ViewsTest, HideAllLeavesNestedViews)
{
    const Ref<IView> outer = system->Show(Note), popup = system->Show(ViewConfigID::QuestionPopupConfig);
    // A view shown under a parent given by the caller belongs to that parent: IsShow doesn't count
    // it, and HideAll doesn't hide it.
    const Ref<IView> inner = system->Show(Nested, dynamic_cast<Component&>(*outer).GetTransform());
    EXPECT_FALSE(system->IsShow(Nested));
    // Without a parent the system looks for the layer of the row, and there is none for
    // LayerID::None.
    EXPECT_THROW(system->Show(Nested), std::out_of_range);
    system->HideAll();
    EXPECT_FALSE(system->IsShow(Note) || system->IsShow(ViewConfigID::QuestionPopupConfig));
    EXPECT_EQ(LayerOf(popup), "DefaultPool");
    // Only its own flag is asked, because the outer view that it stands in has just been hidden.
    EXPECT_TRUE(dynamic_cast<Component&>(*inner).GetGameObject().IsActiveSelf());
}

TEST_F(ViewsTest, AViewWithoutAClassIsReportedOnce)
{
    // Drops what was logged while the scene was set up, so that the count below belongs to this
    // test alone.
    log.Clear();
    EXPECT_FALSE(system->Show(Missing));
    // The second request fails as quietly as the first, with a null and no further line in the
    // log.
    EXPECT_FALSE(system->Show<NoteView>(Missing));
    EXPECT_EQ(log.Count(LogLevel::Error), 1);
    EXPECT_TRUE(log.Contains("The view DebugTime isn't shown: there is no class NobodysView"));
}

TEST_F(ViewsTest, AWindowGrowsWhileTimeStandsStill)
{
    // Popups have to open even while the game is paused, so their animation must not depend on the
    // scaled time.
    Time::SetTimeScale(0);
    const Ref<QuestionPopupView> popup = system->Show<QuestionPopupView>(ViewConfigID::QuestionPopupConfig);
    const auto scale = [&] { return popup->GetTransform().LocalScale().x; };
    for (int round = 0; round < 2; ++round)
    {
        application.RunFrame();
        // Each opening starts at a scale of 0.8, also in the second round, where the popup was
        // hidden half-way. Going on from the scale it had reached would fail here.
        EXPECT_FLOAT_EQ(scale(), 0.8f);
        application.Run(0.1);
        EXPECT_GT(scale(), 0.8f);
        EXPECT_LT(scale(), 1);
        if (round == 0) // shown again half-way
        {
            system->Hide(popup);
            // The returned view isn't needed: the popup comes back from the pool, so the reference
            // taken above still points to it.
            system->Show(ViewConfigID::QuestionPopupConfig);
        }
    }
    // With the 0.1 s of the second round this makes 0.35 s, by which the popup must have its full
    // size.
    application.Run(0.25);
    EXPECT_EQ(scale(), 1);
    EXPECT_EQ(popup->GetComponent<CanvasGroup>()->Alpha(), 1);
}

TEST_F(ViewsTest, AViewIsKeptShownWhileItIsWanted)
{
    const auto note = Create<Keeper<NoteView, Note>>();
    const auto fading = Create<Keeper<FadingNoteView, FadingNote>>();
    const auto missing = Create<Keeper<NoteView, Missing>>();
    // The three keepers are different classes, so the list has to name their common base. They are
    // created by hand and must get their dependencies before Enable, which updates the view at
    // once.
    for (Object* const keeper : std::initializer_list<Object*>{note.get(), fading.get(), missing.get()})
        Find<Core::InjectionSystem>()->Inject(*keeper);

    note->Enable();
    // Nothing is wanted yet. OnHide is called all the same, but OnHideView is not, as there was no
    // view.
    EXPECT_EQ(note->Take(), "hide ");
    note->Want(true);
    note->Want(true);
    // Each update calls the hooks again, even if nothing has changed, so they must bear
    // repetition. The view itself is shown just once.
    EXPECT_EQ(note->Take(), "show show-view show show-view ");
    EXPECT_EQ(system->ActiveViews().at(Note).size(), 1u);
    system->HideAll();
    EXPECT_FALSE(note->View());
    // OnHide is missing here because the keeper made no decision of its own: it still wants the
    // view and has only noticed that it is gone.
    EXPECT_EQ(note->Take(), "hide-view ") << "somebody else hid it";
    note->Want(true);
    EXPECT_TRUE(system->IsShow(Note));
    note->Want(false);
    EXPECT_EQ(note->Take(), "show show-view hide hide-view ");

    fading->Want(true);
    application.Run(0.4);
    fading->Want(false);
    // The keeper holds on to its view during the fade and lets go of it when the hiding has ended.
    EXPECT_TRUE(fading->View()); // until it has faded
    application.Run(0.4);
    EXPECT_FALSE(fading->View());
    EXPECT_EQ(fading->Take(), "show show-view hide hide-view ");

    fading->Want(true);
    application.Run(0.4);
    fading->Want(false);
    application.Run(0.1);
    fading->Want(true); // while it fades
    // A full second is longer than the fade. If the hiding that was under way still ended, it
    // would take away the view that is wanted again.
    application.Run(1);
    EXPECT_TRUE(fading->View() && system->IsShown(fading->View()));

    missing->Want(true);
    missing->Want(false);
    // Without a view the hooks for the keeper's decision run, but not those for the view.
    EXPECT_EQ(missing->Take(), "show hide ");
}

TEST_F(ViewsTest, TheBackActionClosesAWindowWithOneClick)
{
    // Counts the sources under the object that holds the sounds being played, so one child stands
    // for one click.
    const auto playing = [] { return SceneManager::Current().FindByName("Audio/Play")->GetTransform().ChildCount(); };
    const Ref<InputModel> input = Find<InputModel>();
    // The action comes three times: before the window is there, while it is open and after it has
    // closed. Only the second may click, so there is one sound in the end.
    input->Input(PlayerActions::UIMenu_B);
    system->Show(Window);
    input->Input(PlayerActions::UIMenu_B);
    input->Input(PlayerActions::UIMenu_B);
    EXPECT_FALSE(system->IsShow(Window));
    EXPECT_EQ(playing(), 1);
    application.Run(0.5);
    EXPECT_EQ(playing(), 0);
}

TEST_F(ViewsTest, OpenWindowsAndPopupsAreCounted)
{
    struct Changes : Object
    {
        void Window() { text += "window "; }
        void Popup() { text += "popup "; }
        void Blocked() { text += "blocked "; }
        std::string Take() { return std::exchange(text, ""); }
        std::string text;
    } changes;
    const Ref<ViewsStateModel> state = Find<ViewsStateModel>();
    state->OnOpenWindowsChanged.Add(&changes, &Changes::Window);
    state->OnOpenPopupsChanged.Add(&changes, &Changes::Popup);
    state->OnIsHUDBlockedChanged.Add(&changes, &Changes::Blocked);

    // This window opens before the controller is active, so it was never counted. Hiding it must
    // not report a change either.
    const Ref<IView> early = system->Show(Window);
    Find<Core::Controllers::ControllersSystem>()->Activation(ControllerID::ViewsStateController);
    system->Hide(early);
    EXPECT_EQ(changes.Take(), "");

    const Ref<IView> window = system->Show(Window);
    // The first open window also blocks the HUD, which gives the second event.
    EXPECT_EQ(changes.Take(), "window blocked ");
    system->Show(ViewConfigID::QuestionPopupConfig);
    // The HUD is blocked already, so a popup on top changes only its own count.
    EXPECT_EQ(changes.Take(), "popup ");
    EXPECT_TRUE(state->IsHUDBlocked_ByWindows() && state->IsHUDBlocked_ByPopups());
    system->Hide(window);
    // The popup keeps the HUD blocked, so there is no "blocked" here.
    EXPECT_EQ(changes.Take(), "window ");
    system->Show(Window);
    // Drops the events of opening the window again, which were checked above.
    changes.Take();
    system->HideAll();
    EXPECT_FALSE(state->IsHUDBlocked());
    // The HUD is released once, after both the window and the popup are gone, and not once for
    // each of them.
    EXPECT_EQ(changes.Take(), "window popup blocked ");
}

TEST_F(ViewsTest, SelectionIsToldOnceAFrame)
{
    struct Listener : Object
    {
        void Changed(Ref<GameObject> now, Ref<GameObject> before)
        {
            // Writes the old selection, ">" and the new one, with "-" for nothing: "->B " means
            // from nothing to B.
            text += (before ? before->Name() : "-") + ">" + (now ? now->Name() : "-") + " ";
        }
        std::string text;
    } listener;
    Find<EventSystemModel>()->OnSelectionChanged.Add(&listener, &Listener::Changed);
    Find<Core::Controllers::ControllersSystem>()->Activation(ControllerID::EventSystemController);
    for (const char* const name : {"A", "B", "C"})
    {
        EventSystem::Current().Select(GameObject::Make(name));
        // A is replaced by B before a frame has run, so the listener never hears of A and gets B
        // as the first selection.
        if (*name != 'A')
            application.Run(0.1);
    }
    EXPECT_EQ(listener.text, "->B B>C ");
}

TEST(ViewTable, FollowsTheNamesOfItsIdsButForAFew)
{
    const struct
    {
        ViewConfigID id;
        // The columns are template, view class, controller class and layer. A row without a
        // controller leaves two spaces in a row, as for CraftCell.
        std::string_view row;
    } cases[] = {
        {ViewConfigID::Touchpad, "TouchpadView TouchpadView TouchpadViewController Base"},
        {ViewConfigID::RestartGamePopup,
         "RestartGamePopupView RestartGamePopupView RestartGamePopupViewController Popup"},
        {ViewConfigID::WarmBarViewConfig, "WarmBarView WarmBarView WarmBarViewController Base"},
        {ViewConfigID::Blood, "BloodView BloodEffectView BloodEffectViewController First"},
        {ViewConfigID::CoastLootPopup,
         "TreasureLootPopupView TreasureLootPopupView CoastLootPopupViewController Window"},
        {ViewConfigID::CraftCell, "CraftCellView CraftCellView  None"},
    };
    for (const auto& [id, row] : cases)
    {
        // The table has no row for the value 0, so the row of id n stands at index n - 1. The
        // check of the id below fails if a row is missing or out of order.
        const ViewConfigData& found = ViewTable()[static_cast<std::size_t>(id) - 1];
        EXPECT_EQ(found.ViewConfigID, id);
        EXPECT_EQ(
            Text::Format(
                "{0} {1} {2} {3}", ViewTemplateName(found), found.View, found.Controller, NameOf(found.LayerID)),
            row);
    }
}

// The rules for all templates of views.
TEST_F(ViewsTest, EachTemplateFitsItsRows)
{
    for (const ViewConfigData& config : ViewTable())
    {
        // Rows without a template file are skipped, and so are the two ids whose templates the
        // fixture has replaced with its own.
        if (!std::filesystem::exists(PROJECT_FOLDER "/data/templates/ui/" + ViewTemplateName(config) + ".json") ||
            config.ViewID == ViewID::HuntDebug || config.ViewID == ViewID::GodMode ||
            config.ViewID == ViewID::ReceiveDamage ||    // a flash, which has no opening animation
            config.ViewID == ViewID::TutorialSimpleDark) // a shade, which the tutorial's steps fade in
            continue;
        SCOPED_TRACE(NameOf(config.ViewConfigID));
        const Ref<GameObject> source = FindViewTemplate(config);
        const TypeInfo* const type = Types::Find(config.View);
        EXPECT_TRUE(type && source->GetComponent(*type));
        const bool opens = config.LayerID == LayerID::Window || config.LayerID == LayerID::Popup;
        // Windows and popups must open with an animation, which is either part of the view class
        // or a component somewhere inside, also on an inactive object. Views on other layers pass
        // without one.
        EXPECT_TRUE(
            !opens || source->GetComponent<ViewAnimateBase>() || source->GetComponentInChildren<OpenAnimation>(true));
    }
    // Loading the templates must not have logged an error. The text after the check is only built
    // when it fails, and then the log has at least one line.
    EXPECT_EQ(log.Count(LogLevel::Error), 0) << log.Lines().back().text;
}

// The press must reach the view, which knows the reason: a Button on the passive look would swallow it.
TEST_F(ViewsTest, EachGreyButtonCanBeAskedWhy)
{
    std::size_t count = 0;
    for (const ViewConfigData& config : ViewTable())
    {
        if (!std::filesystem::exists(PROJECT_FOLDER "/data/templates/ui/" + ViewTemplateName(config) + ".json"))
            continue;
        const Ref<GameObject> view(Instantiate(FindViewTemplate(config)));
        for (const Ref<DisablableButtonView>& button : view->GetComponentsInChildren<DisablableButtonView>(true))
        {
            // A button that has been given a reason to refuse is the case to test, as it must
            // still react to a press.
            button->SetRefusal(Game::Refusal{"warning"});
            // The search for graphics below leaves out inactive objects, so the button and
            // everything above it are switched on first.
            for (Ref<Transform> part = button->GetTransform(); part; part = part->Parent())
                part->GetGameObject().SetActive(true);
            std::size_t touched = 0;
            // Only graphics that are raycast targets can be hit. From each of them the way up must
            // lead to the button's own object as the first that handles a click.
            for (const Ref<Graphic>& look : button->GetGameObject().GetComponentsInChildren<Graphic>())
                if (look->IsRaycastTarget())
                {
                    ++touched;
                    EXPECT_EQ(
                        EventSystem::FindHandler<IPointerClickHandler>(look->GetGameObject()),
                        Ref<GameObject>(button->GetGameObject()))
                        << view->Name() << ": " << button->Name();
                }
            // With no target at all the press would go through the button, and the loop above
            // would have checked nothing.
            EXPECT_GT(touched, 0u) << view->Name() << ": " << button->Name();
            ++count;
        }
        DestroyNow(view);
    }
    // Guards against a test that passes because it found hardly any buttons.
    EXPECT_GT(count, 15u);
}

// Rings that tell the time are as large as their button, and what comes later is drawn on top.
TEST_F(ViewsTest, NoRingLiesOverTheNameOfAKey)
{
    std::size_t count = 0;
    for (const ViewConfigData& config : ViewTable())
    {
        if (!std::filesystem::exists(PROJECT_FOLDER "/data/templates/ui/" + ViewTemplateName(config) + ".json"))
            continue;
        for (const Ref<KeyHint>& hint : FindViewTemplate(config)->GetComponentsInChildren<KeyHint>(true))
        {
            if (!hint->GetGameObject().IsActiveSelf())
                continue;
            const Ref<Transform> button = hint->GetTransform().Parent();
            ++count;
            // Siblings are drawn in their order, so only those behind the hint in the list can
            // cover it: with the hint at 2 of 5 children, these are 3 and 4.
            for (int i = hint->GetTransform().SiblingIndex() + 1; i < button->ChildCount(); ++i)
            {
                const auto image = button->Child(i)->GetComponent<Image>();
                EXPECT_FALSE(image && image->FillMethod() == Image::Fill::Radial)
                    << FindViewTemplate(config)->Name() << ": " << button->Child(i)->Name();
            }
        }
    }
    EXPECT_GT(count, 15u);
}

TEST_F(ViewsTest, NoWindowIsCutOffHoweverWideOrNarrowTheScreen)
{
    const LayersProvider& layers = *application.Scenes().FindObjectOfType<LayersProvider>();
    std::vector<Ref<GameObject>> windows;
    for (const ViewConfigData& config : ViewTable())
        if ((config.LayerID == LayerID::Window || config.LayerID == LayerID::Popup) &&
            FindViewTemplate(config)->GetTransform().Find("Panel"))
        {
            windows.emplace_back(Instantiate(FindViewTemplate(config), layers[config.LayerID]));
            // The windows are shown directly and not through the views system, so all of them can
            // be open at the same time.
            windows.back()->GetComponent<IView>()->Show();
        }
    EXPECT_GT(windows.size(), 20u);
    application.Run(1, 0.1); // until all views have opened
    // The widest screen is about 3.6 times as wide as it is high, the narrowest only 0.56 times.
    for (const Vector2& screen : {Vector2(3840, 1080), Vector2(2560, 1080), Vector2(1280, 1024), Vector2(1080, 1920)})
    {
        // No frame runs between the new size and the reading of the frames, so WorldRect has to
        // follow the screen at once.
        Screen::Current().SetSize(screen);
        for (const Ref<GameObject>& window : windows)
        {
            const Rect frame = window->GetTransform().Find("Panel")->GetComponent<RectTransform>()->WorldRect();
            EXPECT_TRUE(frame.x >= 0 && frame.y >= 0 && frame.Max().x <= screen.x && frame.Max().y <= screen.y)
                << window->Name() << " on " << screen.x << " x " << screen.y;
        }
    }
}

TEST_F(ViewsTest, TextsFitTheirPlacesInEveryLanguage)
{
    const LayersProvider& layers = *application.Scenes().FindObjectOfType<LayersProvider>();
    std::vector<Ref<GameObject>> views;
    for (const ViewConfigData& config : ViewTable())
        if (config.ViewID != ViewID::Craft && // its buttons share a row, but are never shown all at once
            std::filesystem::exists(PROJECT_FOLDER "/data/templates/ui/" + ViewTemplateName(config) + ".json"))
        {
            // There is no layer object for LayerID::None, so views that usually stand inside
            // others are put on the base layer.
            const LayerID layer = config.LayerID == LayerID::None ? LayerID::Base : config.LayerID;
            views.emplace_back(Instantiate(FindViewTemplate(config), layers[layer]));
            // Not every template needs to have a view component. Those without one are measured as
            // they are.
            if (const auto view = views.back()->GetComponent<IView>())
                view->Show();
        }
    application.Run(1, 0.1); // until all views have opened
    std::size_t count = 0;
    for (const auto& [language, languageName] : NamesOf(LocalizationLanguageID()))
    {
        if (language == 0)
            continue;
        Find<LocalizationModel>()->SetLanguage(static_cast<LocalizationLanguageID>(language));
        // The labels get a frame to take over the texts of the new language before they are
        // measured.
        application.RunFrame();
        for (const Ref<GameObject>& view : views)
            for (const Ref<Label>& label : view->GetComponentsInChildren<Label>())
            {
                const Vector2 room = label->GetComponent<RectTransform>()->Size(), text = label->TextSize();
                // One unit of tolerance is left for rounding. Empty labels pass whatever their
                // size, but they are counted below.
                EXPECT_TRUE(label->GetText().empty() || (text.x <= room.x + 1 && text.y <= room.y + 1))
                    << languageName << ", " << view->Name() << ": " << label->GetText();
                ++count;
            }
    }
    EXPECT_GT(count, 1000u);
}
