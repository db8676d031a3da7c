/*
 * Follows a mouse or fingers over overlapping elements and checks which object hears which event,
 * and in what order. Pads write each call with their name into one shared list, which the tests
 * clear at the point from which they want to compare. DragPad also takes drags, so comparing it
 * with a plain Pad shows how a drag is passed on to a parent. Other tests ask for the hit element
 * directly, count a button's clicks or listen to changes of the selection.
 */
#include "UiFixture.h"

#include "engine/ui/Selectable.h"

using testing::ElementsAre;

namespace
{
// Outlives the single test, so the fixture's constructor empties it before each one.
std::vector<std::string> said;

class Pad : public Component,
            public IPointerDownHandler,
            public IPointerUpHandler,
            public IPointerClickHandler,
            public IPointerEnterHandler,
            public IPointerExitHandler
{
public:
    void OnPointerDown(PointerData&) override { Say("down"); }
    void OnPointerUp(PointerData&) override { Say("up"); }
    void OnPointerClick(PointerData&) override { Say("click"); }
    void OnPointerEnter(PointerData&) override { Say("enter"); }
    void OnPointerExit(PointerData&) override { Say("exit"); }

protected:
    void Say(const char* what) { said.push_back(Name() + " " + what); }
};

// Adds the three drag events to a pad. The type decides who gets a drag: a plain Pad doesn't have
// these handlers and lets it go by.
class DragPad : public Pad, public IBeginDragHandler, public IDragHandler, public IEndDragHandler
{
public:
    void OnBeginDrag(PointerData&) override { Say("begin"); }
    void OnDrag(PointerData&) override { Say("drag"); }
    void OnEndDrag(PointerData& pointer) override
    {
        Say("end");
        // Taken when the drag ends, as this is the moment at which a dropped thing asks what lies
        // below it.
        under = pointer.currentObject;
    }
    Ref<GameObject> under;
};

class Counter : public Object
{
public:
    void Count() { ++count; }
    int count = 0;
};

class Pointers : public UiFixture
{
protected:
    Pointers() { said.clear(); }
    // Turns y round, as window events count from the top of the 500 high screen and the tests from
    // the bottom. The event is only queued, so the caller runs a frame, and events pushed before
    // it share that frame.
    static void Finger(WindowEvent::Kind kind, std::int64_t id, Vector2 position)
    {
        WindowEvent event;
        event.kind = kind;
        event.finger = id;
        event.position = {position.x, 500 - position.y};
        Input::Current().Push(event);
    }
    // Gives the press and the release a frame each, both with the same finger id, so they belong
    // together.
    void Tap(Vector2 position)
    {
        Finger(WindowEvent::Kind::FingerDown, 5, position);
        application.RunFrame();
        Finger(WindowEvent::Kind::FingerUp, 5, position);
        application.RunFrame();
    }
};
} // namespace

TEST_F(Pointers, AReleaseTellsUpThenClickThenTheEndOfTheDrag)
{
    DragPad& pad = MakeControl<DragPad>("pad", {0, 0, 100, 100});
    Press({50, 50});
    MoveTo({55, 50}); // not far enough to drag
    EXPECT_THAT(said, ElementsAre("pad enter", "pad down"));
    said.clear();
    // 20 from the press is enough to start the drag. The release is still over the pad, so the
    // click comes as well, between up and the end of the drag.
    MoveTo({70, 50});
    Release({70, 50});
    EXPECT_THAT(said, ElementsAre("pad begin", "pad drag", "pad up", "pad click", "pad end"));
    EXPECT_EQ(pad.under, Ref<GameObject>(pad.GetGameObject()));

    said.clear();
    Press({50, 50});
    // The pointer gets here without a move before, so the release itself has to begin the drag and
    // leave the pad. Up and end still go to the pad, but there is no click, as the pointer is no
    // longer over it.
    Release({500, 50});
    EXPECT_THAT(said, ElementsAre("pad down", "pad begin", "pad drag", "pad exit", "pad up", "pad end"));
}

TEST_F(Pointers, AControlUncoveredByAClickGetsNoDoubleClick)
{
    // Made first and so covered by the other pad, which takes the first click.
    MakeControl<Pad>("next", {0, 0, 100, 100});
    Pad& first = MakeControl<Pad>("first", {0, 0, 100, 100});
    Click({50, 50});
    first.GetGameObject().SetActive(false);
    said.clear();
    // Comes at once and 2 away from the last click, so it counts as its second half and must not
    // press what has just appeared.
    Click({52, 50});
    EXPECT_THAT(said, testing::Not(testing::Contains("next click")));
    application.Run(0.6);
    Click({50, 50});
    EXPECT_THAT(said, testing::Contains("next click"));

    first.GetGameObject().SetActive(true);
    // Again long enough for the next tap to count as a new one.
    application.Run(0.6);
    Tap({50, 50});
    first.GetGameObject().SetActive(false);
    said.clear();
    // About 22 away from the last tap, which for a finger is still the same place.
    Tap({70, 60}); // counts as the same place, as fingers stray
    EXPECT_THAT(said, testing::Not(testing::Contains("next click")));
    // Inside the same pad and without a wait, but 64 from the last tap, so it is taken as meant.
    Tap({20, 20}); // another button
    EXPECT_THAT(said, testing::Contains("next click"));
}

TEST_F(Pointers, TheSecondOfTwoBlowsPressesNothingInTheWindowThatTheFirstOpened)
{
    MakeControl<Pad>("price", {0, 0, 100, 100});
    // While the pointer is locked a click is a blow in the game and not a press on the interface.
    Input::Current().LockPointer(true);
    Click({50, 50});
    Input::Current().LockPointer(false);
    application.Run(0.4);
    Click({50, 50});
    EXPECT_THAT(said, testing::Not(testing::Contains("price click")));
    // The third click comes 0.4 seconds after the swallowed one and 0.8 after the blow, and gets
    // through. A swallowed click must not keep the window deaf.
    application.Run(0.4);
    Click({50, 50});
    EXPECT_THAT(said, testing::Contains("price click"));
}

TEST_F(Pointers, ADragThatACellDoesntWantGoesToTheListAroundItAndEndsThePress)
{
    DragPad& list = MakeControl<DragPad>("list", {0, 0, 300, 300});
    // The cell hears the press but can't be dragged, so the list around it gets the drag. The
    // cell's press is ended with "up" and no click before the first "drag", so scrolling doesn't
    // set off what lies under the finger.
    MakeControl<Pad>("cell", {0, 0, 100, 100}, list);
    Press({50, 50});
    said.clear();
    MoveTo({50, 80});
    Release({50, 80});
    EXPECT_THAT(said, ElementsAre("list begin", "cell up", "list drag", "list end"));
}

TEST_F(Pointers, AFloatingIconDoesntCatchThePointerAndTheObjectUnderItIsReported)
{
    DragPad& pad = MakeControl<DragPad>("pad", {0, 0, 100, 100});
    Image& slot = Make<Image>("slot", {500, 0, 100, 100});
    Image& icon = Make<Image>("icon", {480, 0, 200, 200});
    // The icon is made after the slot and covers it, so it would be reported in its place if it
    // could be hit.
    icon.SetRaycastTarget(false);
    Press({50, 50});
    MoveTo({550, 50});
    Release({550, 50});
    EXPECT_EQ(pad.under, Ref<GameObject>(slot.GetGameObject()));
}

TEST_F(Pointers, TheTopmostElementIsHitFirst)
{
    Image& below = Make<Image>("below", {0, 0, 100, 100});
    Image& above = Make<Image>("above", {0, 0, 100, 100});
    const auto hit = [] { return Ui::Current().Raycast({50, 50}); };
    EXPECT_EQ(hit(), Ref<Graphic>(above));

    // Siblings are painted in their order, so the first one lies at the bottom and is hit last.
    above.GetTransform().SetAsFirstSibling();
    EXPECT_EQ(hit(), Ref<Graphic>(below));

    // A canvas with a sorting of its own leaves the order of the siblings, and 100 puts it on top
    // again.
    Canvas& lifted = above.GetGameObject().AddComponent<Canvas>();
    lifted.SetOverridesSorting(true);
    lifted.SetSortOrder(100);
    EXPECT_EQ(hit(), Ref<Graphic>(above));
    // Still painted on top, but without a raycaster its graphics let the pointer through to the
    // one below.
    lifted.SetRaycaster(false);
    EXPECT_EQ(hit(), Ref<Graphic>(below));

    auto& group = below.GetGameObject().AddComponent<CanvasGroup>();
    group.SetBlocksRaycasts(false);
    EXPECT_EQ(hit(), Ref<Graphic>());
}

TEST_F(Pointers, AButtonClicksOnlyWhileItAndItsGroupsMayReact)
{
    CanvasGroup& group = Make<CanvasGroup>("group", {0, 0, 500, 500});
    Button& button = MakeControl<Button>("button", {0, 0, 100, 100}, group);
    Counter counter;
    button.OnClick.Add(&counter, &Counter::Count);
    Click({50, 50});
    EXPECT_EQ(counter.count, 1);

    // First the button itself is blocked, then just the group above it; neither click may raise
    // the count.
    button.SetInteractable(false);
    Click({50, 50});
    button.SetInteractable(true);
    group.SetInteractable(false);
    Click({50, 50});
    EXPECT_EQ(counter.count, 1);

    group.SetInteractable(true);
    // Both events wait in the queue for the same frame. Looking only at the button's state at the
    // end of the frame would miss the tap.
    Mouse(WindowEvent::Kind::MouseDown, {50, 50}); // a whole tap within one frame
    Mouse(WindowEvent::Kind::MouseUp, {50, 50});
    application.RunFrame();
    EXPECT_EQ(counter.count, 2);
}

TEST_F(Pointers, ThePressCanBeTakenOverByAnElementThatIsEntered)
{
    // Makes itself the target of a press that began elsewhere, by writing to the pointer data that
    // the event system goes on to use.
    class Taker : public DragPad
    {
    public:
        void OnPointerEnter(PointerData& pointer) override
        {
            // Without this check a pointer that merely passes over would hand it a press that
            // never happened.
            if (pointer.isPressed)
                pointer.pressObject = pointer.dragObject = GetGameObject();
        }
    };
    MakeControl<Pad>("button", {0, 0, 100, 100});
    MakeControl<Taker>("stick", {100, 0, 100, 100});
    Press({50, 50});
    MoveTo({150, 50});
    said.clear();
    MoveTo({300, 50});
    Release({300, 50});
    // The whole rest of the gesture goes to the stick and nothing to the button. There is no
    // click, since the release is outside the stick.
    EXPECT_THAT(said, ElementsAre("stick exit", "stick drag", "stick up", "stick end"));
}

TEST_F(Pointers, FingersArePointersOfTheirOwn)
{
    MakeControl<Pad>("left", {0, 0, 100, 100});
    MakeControl<Pad>("right", {200, 0, 100, 100});
    Finger(WindowEvent::Kind::FingerDown, 77, {50, 50});
    Finger(WindowEvent::Kind::FingerDown, 78, {250, 50});
    application.RunFrame();
    // Only the first finger is lifted, so the right pad hears nothing more. A lifted finger is
    // nowhere, hence the exit that follows the click.
    Finger(WindowEvent::Kind::FingerUp, 77, {50, 50});
    application.RunFrame();
    EXPECT_THAT(
        said,
        ElementsAre("left enter", "left down", "right enter", "right down", "left up", "left click", "left exit"));
}

TEST_F(Pointers, TheSelectionFollowsPressesAndTellsItsChanges)
{
    // Writes the change as before>now, though the event hands over the new object first; "-"
    // stands for no selection.
    class Listener : public Object
    {
    public:
        void Changed(Ref<GameObject> now, Ref<GameObject> before)
        {
            said.push_back((before ? before->Name() : "-") + ">" + (now ? now->Name() : "-"));
        }
    } listener;
    EventSystem::Current().OnSelectionChanged.Add(&listener, &Listener::Changed);
    MakeControl<Button>("a", {0, 0, 100, 100});
    Button& b = MakeControl<Button>("b", {200, 0, 100, 100});
    Click({50, 50});
    Click({250, 50});
    // Hiding the selected object clears the selection at once, as no frame runs before the check.
    b.GetGameObject().SetActive(false);
    EXPECT_THAT(said, ElementsAre("->a", "a>b", "b>-"));
}
