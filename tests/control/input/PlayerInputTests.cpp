/*
 * Drives the running game with simulated window events and checks what reaches the camera, the
 * player, the input state, the models and the views. A test pushes mouse, key or finger events,
 * runs frames so that the application handles them, and then reads the result. Taps and camera
 * input hold for a single frame, so they are read right after the frame that should produce them.
 * Turning the view takes time to settle, which is why a longer run usually comes before a final
 * heading is compared. Saved settings are checked by writing the file and restarting the game.
 */
#include "control/ControlTest.h"
#include "control/input/GamepadActions.h"
#include "control/input/TouchpadModel.h"
#include "core/ids/LocalizationLanguageID.h"
#include "core/ids/ViewConfigID.h"
#include "core/injection/InjectionSystem.h"
#include "core/InputModel.h"
#include "engine/camera/Camera.h"
#include "engine/files/Files.h"
#include "engine/math/Math.h"
#include "engine/ui/Label.h"
#include "game/InputScript.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewsSystem.h"

using Kind = WindowEvent::Kind;

namespace
{
// Gives the main camera's yaw in degrees. Compare two headings with Math::DeltaAngle rather than
// by subtraction, since a turn across the full circle makes the raw numbers jump.
float Heading()
{
    return Camera::Main()->GetTransform().EulerAngles().y;
}
} // namespace

TEST_F(ControlTest, TheMouseTurnsTheViewAndThePlayerEquallyFarAtEveryFrameRate)
{
    // Both rounds move the mouse 100 pixels within 0.2 seconds, as 5 steps of 20 pixels or 20
    // steps of 5. The turn must be 22.5 degrees either way, or 0.225 degrees a pixel, so movement
    // must not be scaled by the frame time.
    for (const int frames : {5, 20})
    {
        const float before = Heading();
        for (int i = 0; i < frames; ++i)
        {
            Push({.kind = Kind::MouseMove, .movement = {100.0f / static_cast<float>(frames), 0}});
            application.RunFrame(0.2 / frames);
        }
        // Lets the turn settle, so that the camera and the player are compared at rest.
        application.Run(1);
        EXPECT_NEAR(Math::DeltaAngle(before, Heading()), 22.5f, 0.5f);
        EXPECT_NEAR(Math::DeltaAngle(player->GetTransform().EulerAngles().y, Heading()), 0, 0.5f);
    }
}

TEST_F(ControlTest, TheFirstMouseMoveLocksThePointer)
{
    EXPECT_FALSE(Input::Current().IsPointerLocked());
    Push({.kind = Kind::MouseMove, .movement = {3, 0}});
    application.RunFrame();
    EXPECT_TRUE(Input::Current().IsPointerLocked());
}

TEST_F(ControlTest, TheMouseStillTurnsTheViewAtTheLowestSensitivity)
{
    // Zero is the lowest setting, yet it must not multiply the movement down to nothing: 1000
    // pixels still have to turn the view more than 5 degrees.
    Find<Game::Models::TouchpadModel>()->SetSensativityModificator(0);
    const float before = Heading();
    Push({.kind = Kind::MouseMove, .movement = {1000, 0}});
    application.Run(1);
    EXPECT_GT(Math::DeltaAngle(before, Heading()), 5);
}

TEST_F(ControlTest, ASavedSensitivityIsNeverOutsideItsRange)
{
    // Values beyond the range from 0 to 1 are clamped to the nearer end, so -3 reads as 0 and 400
    // as 1, while 0.7 inside it comes back unchanged.
    for (const auto& [saved, read] : {std::pair("-3", 0.0f), {"0.7", 0.7f}, {"400", 1.0f}})
    {
        Files::Write(saveFolder / "touchpad", R"({"SensativityModificator": )" + std::string(saved) + "}");
        // The file is written behind the running game's back, so a restart is needed for the model
        // to load it.
        Restart();
        EXPECT_EQ(Find<Game::Models::TouchpadModel>()->SensativityModificator(), read);
    }
}

TEST_F(ControlTest, AClickIsATapUnlessTheFreePointerGoesFar)
{
    // With a free pointer the limit lies between 19 and 20 pixels. With a locked pointer the
    // distance doesn't count, because moving the mouse then turns the view, and even 200 pixels
    // leave the click a tap.
    const struct
    {
        bool isFree;
        float way;
        bool isTap;
    } cases[] = {{true, 0, true}, {true, 19, true}, {true, 20, false}, {false, 200, true}};
    for (const auto& [isFree, way, isTap] : cases)
    {
        // Holding the left Alt key frees the pointer. The frame that follows applies this before
        // the button goes down.
        isFree ? Press(Key::LeftAlt) : Release(Key::LeftAlt);
        application.RunFrame();
        Push({.kind = Kind::MouseDown, .position = {300, 300}});
        application.Run(1); // however long it takes
        // A tap is reported on release, not on press, since the way the pointer goes in between
        // decides it.
        EXPECT_FALSE(input->AttackTap());
        Push({.kind = Kind::MouseMove, .position = {300 + way, 300}, .movement = {way, 0}});
        Push({.kind = Kind::MouseUp, .position = {300 + way, 300}});
        application.RunFrame();
        EXPECT_EQ(input->AttackTap(), isTap) << way;
        EXPECT_EQ(Input::Current().IsPointerLocked(), !isFree);
        // The tap lasts one frame; if it stayed set, one click would attack repeatedly.
        application.RunFrame();
        EXPECT_FALSE(input->AttackTap());
    }
    Push({.kind = Kind::MouseDown, .position = {300, 300}});
    application.RunFrame();
    Push({.kind = Kind::FocusLost}); // losing the focus isn't a release either
    application.RunFrame();
    EXPECT_FALSE(input->AttackTap());
    Push({.kind = Kind::FocusGained});
    input->ReleaseControl(); // as windows do while they are open
    application.RunFrame();
    EXPECT_FALSE(Input::Current().IsPointerLocked());
}

TEST_F(ControlTest, TwoFingersWalkAndLookAtOnce)
{
    Screen::Current().SetSize({1920, 1080});
    Touch(Kind::FingerDown, {900, 900}); // the first touch shows the touch controls
    Touch(Kind::FingerUp, {900, 900});
    application.Run(0.1);
    ASSERT_TRUE(input->IsMobileInput());

    const Vector2 stick(270, 270); // its middle
    Touch(Kind::FingerDown, stick, 7);
    application.RunFrame();
    EXPECT_EQ(input->MoveInput(), Vector2(0, 0));
    // 500 pixels go far beyond the stick's rim, and the input is still capped at length 1.
    Touch(Kind::FingerMove, stick + Vector2(0, 500), 7);
    application.RunFrame();
    EXPECT_EQ(input->MoveInput(), Vector2(0, 1));

    // Finger 7 keeps holding the stick while finger 8 turns the view, so each must be tracked by
    // its own number.
    Touch(Kind::FingerDown, {1200, 600}, 8);
    application.RunFrame();
    Touch(Kind::FingerMove, {1300, 600}, 8);
    application.RunFrame();
    // 100 pixels, 1.5 of which are as wide as one of 1280 x 720, / 50 * the setting 0.5 * 0.35 * 100 / 60
    EXPECT_NEAR(input->CameraInput().x, 0.389f, 0.002f);
    application.RunFrame(); // it rests
    EXPECT_EQ(input->CameraInput(), Vector2(0, 0));

    // Lifting the first finger doesn't release the second one.
    Touch(Kind::FingerUp, stick, 7);
    // Finger 8 goes back the 100 pixels it came, so the camera input is about -0.389, while the
    // stick has returned to zero.
    Touch(Kind::FingerMove, {1200, 600}, 8);
    application.RunFrame();
    EXPECT_EQ(input->MoveInput(), Vector2(0, 0));
    EXPECT_LT(input->CameraInput().x, -0.3f);
}

TEST_F(ControlTest, TheMouseTurnsTheViewAgainAfterATouch)
{
    // Sends the same movement once a frame. The position stays put, so only the movement can
    // count.
    const auto move = [this](Vector2 way, int frames = 1)
    {
        for (int i = 0; i < frames; ++i)
        {
            Push({.kind = Kind::MouseMove, .position = {300, 300}, .movement = way});
            application.RunFrame();
        }
    };
    // Runs the optional callback while the finger is still down, to mix mouse events into a touch.
    const auto touch = [&](const std::function<void()>& meanwhile = {})
    {
        Touch(Kind::FingerDown, {900, 600});
        application.RunFrame();
        if (meanwhile)
            meanwhile();
        Touch(Kind::FingerUp, {900, 600});
        application.RunFrame();
    };
    // 600 pixels of mouse movement during a touch don't end the touch controls.
    touch([&] { move({20, 0}, 30); }); // bumped with the elbow
    move({500, 200});                  // mouse events that the system makes out of the touch
    Click();
    EXPECT_TRUE(input->IsMobileInput());
    application.Run(1);
    // These moves add up to 100 pixels but are spread over more than 5 seconds. Slow drift must
    // not add up to a switch, whereas the 300 pixels in 20 frames further down do switch to the
    // mouse.
    for (int i = 0; i < 100; ++i)
    {
        move({1, 0}); // the table trembles
        application.Run(0.05);
    }
    EXPECT_TRUE(input->IsMobileInput());

    const float before = Heading();
    move({15, 0}, 20);
    application.Run(1);
    EXPECT_FALSE(input->IsMobileInput());
    EXPECT_GT(Math::DeltaAngle(before, Heading()), 30);
    EXPECT_TRUE(Input::Current().IsPointerLocked());

    touch();
    application.Run(1);
    EXPECT_TRUE(input->IsMobileInput());
    // A click also brings the mouse back once the touch is a second old. As Alt is held, the
    // pointer must stay free despite the switch.
    Press(Key::LeftAlt);
    Click();
    EXPECT_FALSE(input->IsMobileInput());
    application.RunFrame();
    EXPECT_FALSE(Input::Current().IsPointerLocked());
    Release(Key::LeftAlt);

    Tap(Key::F8); // touch controls that were switched on by hand stay
    touch();
    application.Run(1);
    move({15, 0}, 20);
    Click();
    EXPECT_TRUE(input->IsMobileInput());
    Tap(Key::F8);
    EXPECT_FALSE(input->IsMobileInput());
}

TEST_F(ControlTest, AShortTouchOfTheViewOrTheAttackButtonIsOneTap)
{
    Screen::Current().SetSize({1920, 1080});
    input->SetMobileInput(true);
    application.RunFrame();
    const struct
    {
        const char* what;
        Vector2 place, end;
        double seconds;
        int taps;
    } cases[] = {
        {"short", {1000, 700}, {1003, 700}, 0.1, 1},
        {"long", {1000, 700}, {1000, 700}, 0.3, 0},
        {"dragged", {1000, 700}, {1060, 700}, 0.1, 0},
        {"button", {1750, 280}, {1750, 280}, 0.5, 1},
        // The view takes over the finger from the button, so that the player can attack and turn at once.
        {"button, then turning", {1750, 280}, {1500, 600}, 0.1, 1},
    };
    for (const auto& test : cases)
    {
        int taps = 0;
        // Checks for a tap after every frame and adds it up, so a tap reported for two frames
        // would count as 2 and fail.
        const auto run = [&](double seconds)
        {
            for (double time = 0; time < seconds; time += 1 / 60.0)
            {
                application.RunFrame();
                taps += input->AttackTap();
            }
        };
        Touch(Kind::FingerDown, test.place);
        run(test.seconds / 2);
        Touch(Kind::FingerMove, test.end);
        run(test.seconds / 2);
        Touch(Kind::FingerUp, test.end);
        // Leaves time for a late tap to show up and keeps the cases apart.
        run(0.5);
        EXPECT_EQ(taps, test.taps) << test.what;
    }
}

TEST_F(ControlTest, AFingerThatStraysALittleStillTaps)
{
    input->SetMobileInput(true);
    const struct
    {
        Vector2 screen;
        float strays; // pixels
        // The limit grows with the screen. At 2560 x 1440, 19 pixels equal 9.5 of the 1280 x 720
        // screen and still tap, while 22 equal 11 and don't.
        bool isTap;
    } cases[] = {{{1280, 720}, 9, true}, {{1280, 720}, 11, false}, {{2560, 1440}, 19, true}, {{2560, 1440}, 22, false}};
    for (const auto& test : cases)
    {
        Screen::Current().SetSize(test.screen);
        int taps = 0;
        const float before = Heading();
        const Vector2 place = test.screen * 0.6f;
        Touch(WindowEvent::Kind::FingerDown, place);
        application.RunFrame();
        Touch(WindowEvent::Kind::FingerMove, place + Vector2(test.strays, 0));
        application.RunFrame();
        Touch(WindowEvent::Kind::FingerUp, place + Vector2(test.strays, 0));
        for (int frame = 0; frame < 5; ++frame)
        {
            application.RunFrame();
            taps += input->AttackTap();
        }
        EXPECT_EQ(taps, test.isTap) << test.screen.x << ", " << test.strays;
        if (test.isTap)
        {
            EXPECT_LT(std::abs(Math::DeltaAngle(before, Heading())), 1.5f) << "the dot stays where it was";
        }
    }
}

TEST_F(ControlTest, TheViewFollowsAFingerEvenlyAndEquallyFarOnEveryScreen)
{
    input->SetMobileInput(true);
    for (const Vector2& screen : {Vector2(1280, 720), {1920, 1080}, {2560, 1440}, {3200, 1440}, {960, 540}})
        for (const float speed : {0.001f, 0.01f, 0.05f}) // shares of the screen's height in each frame
        {
            SCOPED_TRACE(testing::Message() << screen.x << " x " << screen.y << ", " << speed);
            Screen::Current().SetSize(screen);
            application.RunFrame();
            const float before = Heading();
            const auto turned = [&] { return std::abs(Math::DeltaAngle(before, Heading())); };
            const Vector2 from = screen * 0.6f;
            Touch(Kind::FingerDown, from);
            application.RunFrame();
            float greatestStep = 0;
            for (float way = 0; way < 0.3f;)
            {
                way += speed;
                const float last = turned();
                Touch(Kind::FingerMove, from + Vector2(way * screen.y, 0));
                application.RunFrame();
                greatestStep = std::max(greatestStep, turned() - last);
                // 0.7 % of the height is about 5 pixels of 720, less than a tap may stray. The
                // view must therefore start turning before it is settled whether the touch is a
                // tap.
                if (way > 0.007f)
                {
                    EXPECT_GT(turned(), 0.1f) << way;
                }
            }
            application.Run(0.5);
            EXPECT_NEAR(turned(), 56.7f, 4);
            // An even turn takes speed / 0.3 * 56.7 degrees a frame, which is 1.89 at a speed of
            // 0.01. The largest step may reach 1.5 times that plus 0.1, or about 2.94, so a sudden
            // jump after a delay fails.
            EXPECT_LT(greatestStep, 1.5f * speed / 0.3f * 56.7f + 0.1f);
            Touch(Kind::FingerUp, from + Vector2(0.3f * screen.y, 0));
            application.RunFrame();
        }
}

// The game doesn't run these actions, as other buttons do the same.
TEST_F(ControlTest, AGamepadsActionsOpenWindowsAndChooseCells)
{
    const auto actions = Create<Game::Controllers::GamepadActions>();
    // The object is created by hand, so its dependencies have to be injected before Tick or Do is
    // called.
    Find<Core::InjectionSystem>()->Inject(*actions);
    struct Ear : Object
    {
        void Hear() { ++count; }
        int count = 0;
    } ear;
    Find<Game::Models::InputModel>()->OnInput.AddListener(PlayerActions::HotbarSwitch3, &ear, &Ear::Hear);
    Press(Key::Digit3);
    application.RunFrame();
    actions->Tick();
    EXPECT_EQ(ear.count, 1);

    const auto hotBar = Find<Game::Models::HotBarModel>();
    actions->Do(PlayerActions::HotbarSwitch3);
    // Cell ids count from 0, so the third hotbar slot is cell 2.
    EXPECT_EQ(hotBar->EquipCellId(), 2);
    actions->Do(PlayerActions::HotbarSwitchRight);
    EXPECT_EQ(hotBar->EquipCellId(), 3);
    const auto isOpen = [] { return Game::Views::ViewsSystem::Instance()->IsShow(ViewConfigID::Craft); };
    actions->Do(PlayerActions::Craft);
    EXPECT_TRUE(isOpen());
    // The same action closes the open window. Closing is only checked after a second, while
    // opening shows at once.
    actions->Do(PlayerActions::Craft);
    application.Run(1);
    EXPECT_FALSE(isOpen());
}

TEST_F(ControlTest, HintsNameTheKeysAsThePlayersKeyboardDoes)
{
    const auto view = Game::Views::ViewsSystem::Instance()->Show(ViewConfigID::TutorialDark);
    // Joins the texts of all labels under one hint line, so four separate key labels read as
    // "WASD".
    const auto shown = [&](const char* line)
    {
        std::string names;
        const Transform& keys =
            *dynamic_cast<Component&>(*view).GetTransform().Find(std::string("Hints/Keys/") + line + "/Keys");
        for (const Ref<Label>& label : keys.GetGameObject().GetComponentsInChildren<Label>())
            names += label->PlainText();
        return names;
    };
    EXPECT_EQ(shown("Move"), "WASD");
    // The script remaps the letters W, A, Q and M at time 0. S and D keep their names, which gives
    // "ZQSD".
    for (WindowEvent& event : Game::InputScript("0 keyboard W=Z A=Q Q=A M=,").TakeEvents(0)) // a French keyboard
        Push(std::move(event));
    application.RunFrame();
    EXPECT_EQ(shown("Move"), "ZQSD");
    EXPECT_EQ(shown("Jump"), "Space");
    // No frame runs after the change of language, so the hints on display must update immediately.
    Find<Game::Models::LocalizationModel>()->SetLanguage(LocalizationLanguageID::French);
    EXPECT_EQ(shown("Jump"), "Espace");
    EXPECT_EQ(shown("Run"), "Maj");
    // This key is now labelled Z, but it still walks forward.
    Press(Key::W);
    application.RunFrame();
    EXPECT_EQ(Input::Current().Axis("Vertical"), 1) << "keys count by their place";
}
