/*
 * Plays a user's hand on whole controls: presses, moves and typed keys go in as input, and the
 * tests read the resulting positions, values and texts. Heard collects what a control's event
 * hands over, which shows changes that were raised once, twice or not at all. Places are counted
 * from the lower left corner, so dragging upwards raises y. Typed input is only queued, so a test
 * runs a frame before it looks at the text.
 */
#include "UiFixture.h"

#include "engine/scene/Template.h"

#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollRect.h"

using testing::ElementsAre;

namespace
{
// Keeps the values of an event in the order they came, so one comparison checks both their number
// and their content.
template <class T>
class Heard : public Object
{
public:
    void Hear(T value) { values.push_back(value); }
    std::vector<T> values;
};

class Controls : public UiFixture
{
protected:
    // A list 200 high that shows a content of 1000.
    ScrollRect& MakeList()
    {
        ScrollRect& list = MakeControl<ScrollRect>("list", {0, 0, 200, 200});
        RectTransform& content = Make<RectTransform>("content", {0, 0, 200, 1000}, list);
        for (int i = 0; i < 10; ++i)
            MakeControl<Button>("cell", {0, 100.f * static_cast<float>(i), 200, 100}, content);
        list.SetParts(content);
        // A y of 1 is the top of the list and 0 its end. 800 of the 1000 lie outside the view, so
        // a drag of 80 changes the position by 0.1.
        list.SetNormalizedPosition({0, 1});
        return list;
    }
    // Puts a text event in the queue without running a frame, so several calls in a row reach the
    // field in their order.
    void Type(std::string text)
    {
        WindowEvent event;
        event.kind = WindowEvent::Kind::Text;
        event.text = std::move(text);
        Input::Current().Push(event);
    }
    // Sends the key going down and no release, which is enough for the editing keys.
    void Type(Key key)
    {
        WindowEvent event;
        event.kind = WindowEvent::Kind::KeyDown;
        event.key = key;
        Input::Current().Push(event);
    }
};
} // namespace

TEST_F(Controls, AListScrollsWhenADragStartsOnACell)
{
    ScrollRect& list = MakeList();
    EXPECT_EQ(list.NormalizedPosition().y, 1);
    Press({100, 50});
    MoveTo({100, 130});
    // The rest takes the speed out of the drag. Without it the release would throw the list past
    // the expected 0.9.
    application.Run(1); // the finger rests
    Release({100, 130});
    EXPECT_NEAR(list.NormalizedPosition().y, 0.9f, 1e-4f);

    // From 0.9 the list needs 80 to reach its top, so these 140 pull it beyond.
    Press({100, 150}); // a list that is pulled beyond its end comes back
    MoveTo({100, 10});
    EXPECT_GT(list.NormalizedPosition().y, 1);
    Release({100, 10});
    application.Run(2);
    EXPECT_FLOAT_EQ(list.NormalizedPosition().y, 1);

    Press({100, 20}); // a list that is thrown goes on for a while
    MoveTo({100, 60});
    Release({100, 100});
    const float released = list.NormalizedPosition().y;
    application.Run(0.5);
    EXPECT_LT(list.NormalizedPosition().y, released - 0.05f);

    list.SetNormalizedPosition({0, 1});
    // A disabled list must leave the drag alone, though its cells are still pressed.
    list.SetEnabled(false);
    Press({100, 50});
    MoveTo({100, 130});
    Release({100, 130});
    EXPECT_EQ(list.NormalizedPosition().y, 1);
}

TEST_F(Controls, AScrollbarAndItsListFollowEachOther)
{
    ScrollRect& list = MakeList();
    Scrollbar& bar = MakeControl<Scrollbar>("bar", {210, 0, 20, 200});
    bar.SetHandle(Make<Image>("handle", {0, 0, 20, 0}, bar).Rect());
    // The first place is for the horizontal bar, which this list does without.
    list.SetScrollbars({}, bar);
    application.RunFrame();
    // The handle shows the visible share, 200 of 1000.
    EXPECT_FLOAT_EQ(bar.HandleSize(), 0.2f);
    EXPECT_FLOAT_EQ(bar.Value(), 1);
    // The handle is 40 high and stands at the top, from 160 to 200. That leaves 160 to travel, so
    // moving it down by 80 brings the list to the middle.
    Press({220, 190}); // on the handle: nothing jumps
    EXPECT_FLOAT_EQ(list.NormalizedPosition().y, 1);
    MoveTo({220, 110});
    EXPECT_FLOAT_EQ(list.NormalizedPosition().y, 0.5f);
}

TEST_F(Controls, OnlyThePlayersHandRaisesAChange)
{
    Slider& slider = MakeControl<Slider>("slider", {0, 0, 200, 20});
    slider.SetRange(0, 10, true);
    Heard<float> heard;
    slider.OnValueChanged.Add(&heard, &Heard<float>::Hear);
    // A value set by code is silent unless Notify::Yes is given, so 4 isn't heard and 5 is.
    slider.SetValue(4);
    slider.SetValue(5, Notify::Yes);
    // The slider takes whole numbers: 142 of 200 is 7.1 and gives 7, and 143 gives 7 again and
    // raises nothing. At 400, beyond the end, the value stops at 10.
    Press({142, 10});
    MoveTo({143, 10});
    MoveTo({400, 10});
    Release({400, 10});
    EXPECT_THAT(heard.values, ElementsAre(5, 7, 10));
    EXPECT_EQ(slider.NormalizedValue(), 1);

    ToggleGroup& group = Make<ToggleGroup>("tabs", {0, 100, 400, 50});
    Toggle& first = MakeControl<Toggle>("first", {0, 0, 50, 50}, group);
    Toggle& second = MakeControl<Toggle>("second", {100, 0, 50, 50}, group);
    Heard<bool> changes;
    first.OnValueChanged.Add(&changes, &Heard<bool>::Hear);
    first.SetIsOn(true);
    // Turning on the second makes the group turn off the first. That change comes from the player,
    // so it is heard, unlike SetIsOn above.
    Click({125, 125});
    EXPECT_TRUE(second.IsOn());
    EXPECT_THAT(changes.values, ElementsAre(false));
}

TEST_F(Controls, ADropdownOffersItsOptionsAndAPressElsewhereClosesIt)
{
    Dropdown& dropdown = MakeControl<Dropdown>("quality", {100, 200, 200, 40});
    dropdown.SetOptions({"Low", "Medium", "High"});
    Heard<int> heard;
    dropdown.OnValueChanged.Add(&heard, &Heard<int>::Hear);
    Click({150, 220});
    ASSERT_TRUE(dropdown.IsOpen());
    // A press outside closes the list without choosing, so no value is heard for it.
    Click({900, 400});
    EXPECT_FALSE(dropdown.IsOpen());
    Click({150, 220});
    Click({150, 100}); // the third row of the open list
    EXPECT_FALSE(dropdown.IsOpen());
    EXPECT_THAT(heard.values, ElementsAre(2));
}

TEST_F(Controls, ATextIsTypedWhereTheCaretStands)
{
    InputField& field = MakeControl<InputField>("name", {0, 0, 300, 40});
    Label& label = Make<Label>("text", {0, 0, 300, 40}, field);
    field.SetParts(label);
    field.SetCharacterLimit(6);
    Heard<std::string> submits;
    field.OnSubmit.Add(&submits, &Heard<std::string>::Hear);
    // No field is being typed in yet, so this text must vanish. The frame uses it up before the
    // click could give it to the field.
    Type("lost");
    application.RunFrame();
    Click({100, 20});
    // Backspace takes the "!", Left steps before the é, and the second Backspace takes the o,
    // which leaves "Zé". Of the five o's four fit the limit of 6, where é counts as one character.
    Type("Zoé!");
    Type(Key::Backspace);
    Type(Key::Left);
    Type(Key::Backspace);
    Type("ooooo");
    application.RunFrame();
    EXPECT_EQ(field.GetText(), "Zooooé");
    // Only the label changes to stars, one for each character; the submitted text below is still
    // the real one.
    field.SetContent(InputField::Content::Password);
    EXPECT_EQ(label.PlainText(), "******");
    Type(Key::Enter);
    application.RunFrame();
    EXPECT_FALSE(Input::Current().IsTyping());
    EXPECT_THAT(submits.values, ElementsAre("Zooooé"));

    field.SetText("Noa"); // a suggestion, which typing replaces
    Click({100, 20});
    Click({100, 20}); // a second click must not end typing
    // A modifier key alone must not drop the selection, or "Ada" would be added to the suggestion.
    Type(Key::LeftShift);
    Type("Ada");
    application.RunFrame();
    EXPECT_EQ(field.GetText(), "Ada");
    Type(Key::Enter);
    application.RunFrame();
    // Text the player typed is kept when the field is clicked again, with the caret at its end, so
    // "m" is added.
    Click({100, 20});
    Type("m");
    application.RunFrame();
    EXPECT_EQ(field.GetText(), "Adam");
}

TEST_F(Controls, ACopiedWindowWorksLikeItsSource)
{
    RectTransform& window = Make<RectTransform>("window", {0, 0, 400, 200});
    Slider& slider = MakeControl<Slider>("slider", {0, 0, 200, 20}, window);
    Image& fill = Make<Image>("fill", {0, 0, 200, 20}, slider);
    fill.SetFillMethod(Image::Fill::Horizontal);
    slider.SetParts(fill.Rect(), {});
    slider.SetRange(0, 50);
    // The call names its target and method as data. A copy has to turn the target into its own
    // fill, or the copied slider would change the source's picture.
    slider.OnValueChanged.calls = {{Ref<Object>(fill), "", "SetAlpha", Constant(0.25f)}};
    // Both windows stand in the same place, so the source is hidden to let the click reach the
    // copy. The copy starts hidden too and is switched on below.
    window.GetGameObject().SetActive(false);

    GameObject& copy = Instantiate(window.GetGameObject(), canvas->GetTransform());
    copy.SetActive(true);
    // Half of the width gives 25 of 50 and a fill of 0.5, while the source's slider stays at 0.
    Click({100, 10});
    const Ref<Image> ownFill = copy.GetTransform().Find("slider/fill")->GetGameObject().GetComponent<Image>();
    EXPECT_EQ(copy.GetComponentInChildren<Slider>()->Value(), 25);
    EXPECT_EQ(ownFill->FillAmount(), 0.5f);
    EXPECT_EQ(ownFill->GetColor().a, 0.25f);
    EXPECT_EQ(slider.Value(), 0);
}
