/*
 * Drives on-screen sticks, a touchpad, buttons and movers for walking and swimming, and checks
 * what reaches the models, the player and the views. Controllers come from Make, which leaves them
 * enabled but idle until Begin. Touches are pushed as events and take effect when frames run, so
 * at least a frame passes before a result is read. Some tests take a stick from the scene instead
 * and change its settings through JSON.
 */
#include "control/buttons/RestingHud.h"
#include "control/ControlTest.h"
#include "control/input/GuiCamera.h"
#include "control/input/JoystickModel.h"
#include "control/input/TouchControls.h"
#include "control/input/TouchpadModel.h"
#include "control/movement/PlayerMovementController.h"
#include "control/movement/PlayerMovementControllerGround.h"
#include "control/movement/PlayerMovementControllerWater.h"
#include "core/injection/InjectionSystem.h"
#include "engine/files/Json.h"
#include "engine/ui/Image.h"

// Controls and movers that the game could use in place of its own, but doesn't.
using namespace Game;
using namespace Game::Controllers;
using namespace Game::Models;
using Kind = WindowEvent::Kind;

namespace
{
class RestingControls : public ControlTest
{
protected:
    // The tests touch fixed pixel positions, which fit a screen of this size.
    RestingControls() { Screen::Current().SetSize({1920, 1080}); }

    // Enables a controller as the game does, and expects that it does nothing yet.
    template <class C>
    std::unique_ptr<C> Make()
    {
        auto controller = Create<C>();
        // Injection comes before Enable, so that the controller has what it needs by then. The
        // caller owns the result and has to call Begin itself.
        Find<Core::InjectionSystem>()->Inject(*controller);
        controller->Enable();
        return controller;
    }
    template <class V>
    static Vector2 Middle(const Ref<V>& view)
    {
        return view->template GetComponent<RectTransform>()->WorldRect().Center();
    }
};
} // namespace

TEST_F(RestingControls, TheStickIsDrawnOnceItBeginsAndLeadsThePlayer)
{
    const auto controller = Make<JoystickController>();
    EXPECT_FALSE(controller->View());
    controller->Begin();
    ASSERT_TRUE(controller->View());
    // Gives the new view a frame before its place on the screen is read.
    application.RunFrame();

    const Vector2 middle = Middle(controller->View());
    Touch(Kind::FingerDown, middle);
    application.RunFrame();
    Touch(Kind::FingerMove, middle + Vector2(500, 0)); // farther than the stick reaches
    application.Run(0.1);
    EXPECT_EQ(Find<JoystickModel>()->AxesNormalized(), Vector2(1, 0));
    EXPECT_EQ(player->MovementInput.Value(), Vector2(1, 0));
    Touch(Kind::FingerUp, middle);
    // The movement may fade out after the finger is lifted, so it gets 2 seconds and a small
    // tolerance.
    application.Run(2);
    EXPECT_NEAR(player->MovementInput.Value().x, 0, 0.01);
    controller->Disable();
    EXPECT_FALSE(controller->View());
}

TEST_F(RestingControls, TheTouchpadTurnsThePlayerAndATapAttacksOnce)
{
    struct Attacks : Object
    {
        int count = 0;
        void Add() { ++count; }
    } attacks;
    player->AttackOnce.ClearTryer();
    player->AttackOnce.AddListener(&attacks, &Attacks::Add);
    const auto controller = Make<TouchpadController>();
    controller->Begin();
    ASSERT_TRUE(controller->View());
    application.RunFrame();

    const Vector2 place(1000, 700);
    Touch(Kind::FingerDown, place);
    application.RunFrame();
    Touch(Kind::FingerUp, place);
    application.RunFrame();
    EXPECT_EQ(attacks.count, 1);
    Touch(Kind::FingerDown, place); // a second touch, which is held
    application.RunFrame();
    // The count has risen while the finger is still down, and lifting it adds nothing. The first
    // touch, read only after its release, could not show which of the two attacks.
    EXPECT_EQ(attacks.count, 2);
    Touch(Kind::FingerUp, place);
    application.RunFrame();
    EXPECT_EQ(attacks.count, 2);

    Touch(Kind::FingerDown, place);
    application.RunFrame();
    Touch(Kind::FingerMove, place + Vector2(200, 0));
    application.RunFrame();
    EXPECT_GT(Find<TouchpadModel>()->Axes().x, 0);
    // No frame runs between the two readings, so the zero comes from the block alone.
    Find<TouchpadModel>()->SetBlockRotation(true);
    EXPECT_EQ(Find<TouchpadModel>()->Axes(), Vector2(0, 0));
    Touch(Kind::FingerUp, place + Vector2(200, 0));
    application.RunFrame();
    controller->Disable();
}

TEST_F(RestingControls, AttackAndJumpButtonsAreThereOnTheGroundOnly)
{
    const auto movement = Find<PlayerMovementModel>();
    const auto attack = Make<AttackButtonController>();
    const auto jump = Make<JumpButtonController>();
    const auto areShown = [&]
    {
        // A view is null before Begin, and that counts as not shown.
        const auto isShown = [](const Ref<Views::IView>& view)
        { return view && Views::ViewsSystem::Instance()->IsShown(view); };
        // Both buttons must agree, so the state of one can stand for both.
        EXPECT_EQ(isShown(attack->View()), isShown(jump->View()));
        return isShown(attack->View());
    };
    EXPECT_FALSE(areShown());
    attack->Begin();
    jump->Begin();
    EXPECT_TRUE(areShown());
    movement->SetMevementID(PlayerMovementID::Water);
    EXPECT_FALSE(areShown());
    // Back on the ground the buttons return without another Begin.
    movement->SetMevementID(PlayerMovementID::Ground);
    EXPECT_TRUE(areShown());
}

TEST_F(RestingControls, TheOldMoversWalkJumpAndSwim)
{
    // The game's own movers would move the player as well, so they are switched off first.
    // Otherwise the distances below would not tell what the controller does.
    for (const char* const type : {"CharacterLocomotion", "CharacterAiming"})
        dynamic_cast<Component&>(*player->GetGameObject().GetComponent(*Types::Find(type))).SetEnabled(false);
    const auto stick = Find<JoystickModel>();
    player->SetMovementSpeedFactor(1);
    const auto controller = Make<PlayerMovementController>();
    // Full deflection forwards, set on the model without a touch. Until Begin it must move nobody.
    stick->SetAxes(0, stick->Radius());
    const Vector3 start = Place();
    application.Run(0.5);
    EXPECT_EQ(Place(), start);

    controller->Begin();
    application.Run(1);
    const float walked = glm::distance(Place(), start);
    EXPECT_GT(walked, 3);
    EXPECT_LT(walked, 4.5f);
    EXPECT_TRUE(player->Walk.Active());
    EXPECT_TRUE(player->Jump.TryStart());
    application.Run(0.2);
    EXPECT_GT(Place().y, 0.5f);
    // A jump is refused while the player is still in the air from the last one.
    EXPECT_FALSE(player->Jump.TryStart());
    application.Run(1);
    EXPECT_FALSE(player->Jump.Active()); // the player has landed
    EXPECT_TRUE(player->IsGrounded.Value());

    const auto water = player->GetComponent<PlayerMovementControllerWater>();
    Find<PlayerMovementModel>()->ChangeWaterOffset(10);
    // Called directly, with a step of 0.1. That single step must bring the player to half the
    // threshold below the water level.
    water->Move(0.1f);
    EXPECT_NEAR(Place().y, Find<PlayerMovementModel>()->WaterLevel() - water->YThreshold() / 2, 0.01f);
    EXPECT_EQ(water->GetSpeed(true), water->Speed() * water->RunSpeedMultiplier());
}

TEST_F(RestingControls, AControlKnowsItsFingerAndCanBeSwitchedOff)
{
    input->SetMobileInput(true);
    application.RunFrame();
    const auto stick = SceneManager::Current().FindObjectOfType<Glidepad::QGPJoystick>();
    std::string error;
    ASSERT_TRUE(Json::Read(R"({"axesLag": true})", *stick, error)) << error;
    const auto& image = stick->GetComponent<Image>();
    const Vector2 middle(270, 270);
    EXPECT_EQ(stick->TouchPhase(), Glidepad::ETouchPhase::NoTouch);
    Touch(Kind::FingerDown, middle);
    application.Run(0.1);
    EXPECT_EQ(stick->TouchPhase(), Glidepad::ETouchPhase::Stationary);
    Touch(Kind::FingerMove, middle + Vector2(0, 50));
    application.RunFrame();
    // Read after a single frame, since a finger that keeps still for a while counts as Stationary,
    // as above.
    EXPECT_EQ(stick->TouchPhase(), Glidepad::ETouchPhase::Moved);
    EXPECT_GT(stick->Axes().y, 0);

    stick->SetIsActive(false); // also takes it from a finger that holds it
    // Switching off activity clears the axes but leaves the picture. It is SetIsEnable that hides
    // the picture too.
    EXPECT_EQ(stick->Axes(), Vector2(0, 0));
    EXPECT_TRUE(image->IsEnabled());
    stick->SetIsEnable(false);
    EXPECT_FALSE(image->IsEnabled());
    stick->SetIsEnable(true);
    stick->SetIsActive(true);
    EXPECT_TRUE(image->IsEnabled() && stick->IsEnabled());
}

TEST_F(RestingControls, AJoystickThatComesToTheFingerHidesAfterATapToo)
{
    input->SetMobileInput(true);
    const auto stick = SceneManager::Current().FindObjectOfType<Glidepad::QGPJoystick>();
    std::string error;
    ASSERT_TRUE(Json::Read(R"({"isStatic": false, "smoothReturn": true})", *stick, error)) << error;
    const auto ring = stick->GetTransform().Child(0)->GetComponent<Image>();
    // With 0 the finger stays in its place, a mere tap; with 50 it drags. In both cases the ring
    // has to vanish within 2 seconds of the release.
    for (const float way : {0.0f, 50.0f})
    {
        const Vector2 place(200, 250);
        Touch(Kind::FingerDown, place);
        application.RunFrame();
        Touch(Kind::FingerMove, place + Vector2(0, way));
        application.RunFrame();
        EXPECT_GT(ring->GetColor().a, 0);
        Touch(Kind::FingerUp, place + Vector2(0, way));
        application.Run(2);
        EXPECT_EQ(ring->GetColor().a, 0) << way;
    }
}

TEST_F(RestingControls, ControlsInTheWorldAreSeenByACameraOfTheirOwn)
{
    // The place is far from the origin, so that a point left at zero could not pass for a right
    // answer.
    const auto object =
        AddObjects(R"([{"name": "Gui", "position": [5, 900, 7], "Camera": {}, "GuiCamera": {}}])").front();
    EXPECT_EQ(Glidepad::GuiCamera::GetCamera(), object->GetComponent<Camera>());
    // The pixel (960, 540) is the middle of a screen of 1920 by 1080, so its point lies straight
    // ahead of the camera. No depth is given, and the result is the camera's own place.
    EXPECT_NEAR(glm::distance(Glidepad::GuiCamera::ScreenToWorldPoint({960, 540}), Vector3(5, 900, 7)), 0, 0.01f);
}
