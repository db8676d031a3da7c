#include "control/ControlTest.h"
#include "core/controllers/IController.h"
#include "core/injection/InjectionSystem.h"
#include "engine/math/Math.h"
#include "engine/render/Drawing.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/views/state/ViewsStateModel.h"
#include "vitals/health/PlayerHealthModel.h"

TEST_F(ControlTest, TheCameraDoesntRushAfterWhoIsPutElsewhere)
{
    const Transform& eye = Camera::Main()->GetTransform();
    const Vector3 before = eye.Position() - Place();
    player->SetPosition({200, 0.05f, -100});
    application.RunFrame();
    EXPECT_LT(Math::Distance(eye.Position() - Place(), before), 0.5);
}

TEST_F(ControlTest, TheSeaEndsInTheHazeNotBefore)
{
    EXPECT_GE(Camera::Main()->farClip, Drawing::Current().surroundings.fog.end);
}

TEST_F(ControlTest, TheWorldIsOnlyDrawnForWhoSeesIt)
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
    Find<Game::Models::PlayerHealthModel>()->SetHealth(0);
    views->SetOpenPopupsCount(1);
    views->SetOpenPopupsCount(0);
    EXPECT_FALSE(camera->IsEnabled());
    switcher.Disable();
}
