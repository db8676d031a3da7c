/*
 * Feeds window events into the input and checks what the game sees of them, frame by frame. An
 * event that is pushed shows its effect only in a following frame, so each test pushes first, runs
 * a frame and then asks. The application of the fixture is stepped, so frames pass only when a
 * test runs them.
 */
#include "engine/input/Input.h"

#include <gmock/gmock.h>

namespace
{
class InputState : public testing::Test
{
protected:
    void Push(WindowEvent::Kind kind, Key key)
    {
        WindowEvent event;
        event.kind = kind;
        event.key = key;
        Input::Current().Push(event);
    }
    Application application{{.isStepped = true}};
};

// Asker reads the input in its update, and Presser adds events in its own: before some readers, after others.
class Asker : public Component
{
public:
    void Update() override
    {
        const Input& input = Input::Current();
        // Adds one letter for each frame. Pressed is asked first, so a frame in which both are
        // true counts as a press. A release adds its R after that letter, so such a frame takes
        // two characters.
        seen += input.IsButtonPressed("Jump") ? 'P' : input.IsButtonHeld("Jump") ? 'h' : '-';
        if (input.IsButtonReleased("Jump"))
            seen += 'R';
    }
    std::string seen;
};
class Presser : public Component
{
public:
    void Update() override
    {
        WindowEvent event;
        event.kind = ++frame == 2 ? WindowEvent::Kind::KeyDown : WindowEvent::Kind::KeyUp;
        event.key = Key::Space;
        if (frame == 2 || frame == 4)
            Input::Current().Push(event);
    }
    int frame = 0;
};
} // namespace

TEST_F(InputState, EveryComponentSeesAPressInExactlyTheNextFrame)
{
    GameObject& object = GameObject::Make();
    Asker& before = object.AddComponent<Asker>();
    object.AddComponent<Presser>();
    Asker& after = object.AddComponent<Asker>();
    application.Run(6.0 / 60);
    // Six frames at 60 a second. The key goes down during the second and up during the fourth, so
    // the readers see - - P h -R -, whether they update before or after the presser.
    EXPECT_EQ(before.seen, "--Ph-R-");
    EXPECT_EQ(after.seen, before.seen);
}

TEST_F(InputState, KeysMakeAxesAndAreLettersWhileATextIsTyped)
{
    Input& input = Input::Current();
    Push(WindowEvent::Kind::KeyDown, Key::D);
    application.RunFrame();
    EXPECT_EQ(input.Axis("Horizontal"), 1);
    input.SetTyping(true);
    Push(WindowEvent::Kind::KeyDown, Key::W);
    application.RunFrame();
    // D was never released, yet the axis falls to 0 as soon as typing begins.
    EXPECT_EQ(input.Axis("Horizontal"), 0);
    EXPECT_EQ(input.Axis("Vertical"), 0);
    EXPECT_THROW(input.Axis("Sideways"), std::invalid_argument);
}

TEST_F(InputState, FingersKeepTheirNumberFromDownToUp)
{
    const auto push = [](WindowEvent::Kind kind, std::int64_t finger, Vector2 position)
    {
        WindowEvent event;
        event.kind = kind;
        event.finger = finger;
        event.position = position;
        Input::Current().Push(event);
    };
    push(WindowEvent::Kind::FingerDown, 900, {10, 20});
    push(WindowEvent::Kind::FingerDown, 901, {30, 40});
    application.RunFrame();
    push(WindowEvent::Kind::FingerUp, 900, {10, 20});
    push(WindowEvent::Kind::FingerMove, 901, {35, 40});
    application.RunFrame();
    const auto& touches = Input::Current().Touches();
    ASSERT_EQ(touches.size(), 2u);
    EXPECT_EQ(touches[0].phase, Touch::Phase::Ended);
    EXPECT_EQ(touches[1].id, 2);
    // Window positions count from the top and touches from the bottom, so 40 becomes 720 - 40 =
    // 680.
    EXPECT_EQ(touches[1].position, Vector2(35, 680));
    application.RunFrame();
    // An ended touch is shown for one frame and then leaves the list.
    EXPECT_EQ(touches.size(), 1u);
    push(WindowEvent::Kind::FingerDown, 950, {0, 0});
    application.RunFrame();
    // The new finger gets number 1, which the first one gave back, as 2 is still in use.
    EXPECT_EQ(Input::Current().TouchId(950), 1);
}
