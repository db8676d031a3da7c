/*
 * Takes one figure with an Animator and a CharacterController through walking, a jump, death and
 * return to its checkpoint. Key presses go in through the fixture, the application runs for a set
 * time, and the results are read from the animator's parameters and the figure's transform. The
 * steps build on each other: the figure that turned and jumped is the one that dies, so their
 * order matters.
 */
#include "control/kit/KitPlayerController.h"

#include "control/ControlTest.h"
#include "engine/animation/Animator.h"

// The controller needs its own scene, as the island's player moves differently.
TEST_F(ControlTest, AFigureOfTheKitTurnsToTheInputJumpsAndComesBackToLife)
{
    auto controller = std::make_unique<AnimatorController>();
    std::string error;
    ASSERT_TRUE(Json::Read(
        R"({"layers": [{"name": "Base", "states": [
            {"name": "Locomotion", "transitions": [
                {"to": "Death", "duration": 0.1, "conditions": [{"parameter": "Death"}]}]},
            {"name": "Death", "tag": "BlockInput"}]}],
            "parameters": [
                {"name": "AirborneVerticalSpeed"}, {"name": "ForwardSpeed"}, {"name": "AngleDeltaRad"},
                {"name": "TimeoutToIdle", "kind": "Trigger"}, {"name": "Grounded"}, {"name": "InputDetected"},
                {"name": "MeleeAttack", "kind": "Trigger"}, {"name": "Hurt", "kind": "Trigger"},
                {"name": "Death", "kind": "Trigger"}, {"name": "Respawn", "kind": "Trigger"},
                {"name": "HurtFromX"}, {"name": "HurtFromY"}, {"name": "StateTime"}]})",
        *controller, error))
        << error;
    // The figure's Animator asks for its controller by the name "Kit", so it has to be added
    // before AddObjects builds the figure. The local pointer is empty after the move.
    Assets::Current().Add("Kit", std::move(controller));
    const auto objects = AddObjects(R"([
        {"name": "Figure", "position": [20, 0.1, 0], "Animator": {"controller": "Kit"}, "CharacterController": {"center": [0, 1, 0]},
         "Vantor3D.Damageable": {}, "Vantor3D.PlayerController": {"checkpoint": "Start"}},
        {"name": "Start", "position": [30, 0.1, 0], "Vantor3D.Checkpoint": {}}])");
    const auto figure = objects[0]->GetComponent<Vantor3D::PlayerController>();
    const auto animator = objects[0]->GetComponent<Animator>();
    const auto place = [&] { return objects[0]->GetTransform().Position(); };
    application.Run(1);
    EXPECT_NEAR(place().y, 0, 0.1);

    Press(Key::D);
    application.Run(1);
    EXPECT_NEAR(animator->GetFloat("ForwardSpeed"), 8, 0.1);
    EXPECT_NEAR(objects[0]->GetTransform().EulerAngles().y, 90, 1);
    Release(Key::D);

    Press(Key::Space);
    application.Run(0.3);
    EXPECT_GT(place().y, 1);
    Release(Key::Space);
    application.Run(2);

    const auto health = objects[0]->GetComponent<Vantor3D::Damageable>();
    health->isInvulnerable = false;
    health->Damage(100, {});
    application.Run(0.5);
    // D stays held until the end. It faced the figure along +x earlier, so input that still
    // counted would carry it past the checkpoint at x = 30.
    Press(Key::D);
    application.Run(0.1);
    EXPECT_EQ(input->MoveInput(), Vector2(0, 0)) << "the dead don't walk";
    application.Run(2);
    EXPECT_NEAR(place().x, 30, 0.1);
    figure->RespawnFinished();
    EXPECT_FALSE(figure->IsRespawning());
}
