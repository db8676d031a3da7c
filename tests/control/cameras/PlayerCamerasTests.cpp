/*
 * Checks how the camera follows the player, how far it sees and when it is switched off. The
 * follow tests move a real player and compare the eye's place with the player's; the last test
 * builds the controller that switches the camera and changes the models it answers to.
 */
#include "control/cameras/CameraSettings.h"
#include "control/ControlTest.h"
#include "control/WorldTest.h"
#include "core/controllers/IController.h"
#include "core/ids/EnvironmentSceneID.h"
#include "core/injection/InjectionSystem.h"
#include "engine/camera/VirtualCamera.h"
#include "engine/math/Math.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Terrain.h"
#include "engine/render/Drawing.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/views/state/ViewsStateModel.h"
#include "vitals/health/PlayerHealthModel.h"

TEST_F(ControlTest, TheCameraJumpsWithAMovedPlayer)
{
    const Transform& eye = Camera::Main()->GetTransform();
    // The offset from player to eye is compared, not the eye's place, since the move itself is
    // over 200 metres.
    const Vector3 before = eye.Position() - Place();
    player->SetPosition({200, 0.05f, -100});
    application.RunFrame();
    EXPECT_LT(Math::Distance(eye.Position() - Place(), before), 0.5);
}

TEST_F(WorldTest, RoundTheCornersOfTheMineTheCameraNeitherJumpsNorLosesThePlayer)
{
    scenes->TransitionToEnvironment(EnvironmentSceneID::Mine, true);
    // The change of scene has to be over, and the player looked up anew, before the player is
    // placed.
    WaitUntilLoaded();
    // The player walks out of the lamp store through its narrow entrance.
    player->SetPosition({20.9f, 24.7f, -52});
    player->SetRotation(Math::FromEuler(0, 273, 0));
    application.Scenes().FindObjectOfType<Vantor3D::CameraSettings>()->LookAhead();
    application.Run(0.5);
    const Transform& eye = Camera::Main()->GetTransform();
    const auto away = [&] { return Math::Distance(eye.Position(), Place() + Vector3(0, 2.05f, 0)); };
    // Casts a ray from the body to the eye. Just terrain on the way counts as hiding the player;
    // other colliders don't.
    const auto isSeen = [&](float height)
    {
        const Vector3 body = Place() + Vector3(0, height, 0), way = eye.Position() - body;
        return std::ranges::none_of(
            Physics::RaycastAll({body, Math::Normalize(way)}, glm::length(way), Layers::All, Triggers::Ignore),
            [](const RaycastHit& hit) { return static_cast<bool>(hit.collider->GetComponent<Terrain>()); });
    };
    float before = away(), longest = before, shortest = before;
    // One frame with its checks. The distance to the eye may change by less than 1 from the frame
    // before, so before is renewed after the comparison.
    const auto go = [&]
    {
        application.RunFrame();
        EXPECT_LT(std::abs(away() - before), 1) << Place().x;
        EXPECT_TRUE(isSeen(0.9f) || isSeen(1.5f)) << Place().x;
        before = away();
        longest = std::max(longest, before);
        shortest = std::min(shortest, before);
    };
    Press(Key::W);
    while (Place().x > 17 && !HasFailure())
        go();
    Release(Key::W);
    // A reference to the live camera angle, so that each addition below turns the camera by 5
    // degrees, 72 times for a full circle.
    float& heading = application.Scenes().FindObjectOfType<Vantor3D::CameraSettings>()->Current()->x.value;
    for (int turned = 0; turned < 360 && !HasFailure(); turned += 5) // turns quickly in the entrance
    {
        heading += 5;
        go();
    }
    Press(Key::W);
    while (Place().x > 9.5f && !HasFailure())
        go();
    // Without this the test would also pass where nothing ever pushed the camera closer.
    EXPECT_GT(longest - shortest, 2) << "nothing was in its way";
}

TEST_F(ControlTest, TheSeaEndsInTheHazeNotBefore)
{
    EXPECT_GE(Camera::Main()->farClip, Drawing::Current().surroundings.fog.end);
}

TEST_F(ControlTest, TheWorldIsOnlyDrawnWhileItCanBeSeen)
{
    const Ref<Camera> camera = Camera::Main();
    const std::shared_ptr<Object> object = Types::Find("PlayerCamerasController")->make();
    auto& switcher = dynamic_cast<Core::Controllers::IController&>(*object);
    Find<Core::InjectionSystem>()->Inject(*object);
    switcher.Enable();
    const auto views = Find<Game::Models::ViewsStateModel>();
    const auto cinematic = Find<Game::Models::CinematicModel>();
    views->SetOpenWindowsCount(1);
    EXPECT_FALSE(camera->IsEnabled());
    cinematic->SetCinematicStarted(true);
    EXPECT_TRUE(camera->IsEnabled());
    cinematic->SetCinematicStarted(false);
    EXPECT_FALSE(camera->IsEnabled());
    views->SetOpenWindowsCount(0);
    EXPECT_TRUE(camera->IsEnabled());
    views->SetOpenPopupsCount(1);
    EXPECT_TRUE(camera->IsEnabled()) << "the world is seen around a popup";
    views->SetOpenPopupsCount(0);
    // With health at 0 the camera stays off after the popup closes, although no window is open.
    Find<Game::Models::PlayerHealthModel>()->SetHealth(0);
    views->SetOpenPopupsCount(1);
    views->SetOpenPopupsCount(0);
    EXPECT_FALSE(camera->IsEnabled());
    switcher.Disable();
}
