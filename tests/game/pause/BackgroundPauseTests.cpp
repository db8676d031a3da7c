/*
 * Checks that the settings open when the game loses and regains focus, but not while an advert
 * runs, a scene transition is shown, a cinematic plays or the player is without health. One test
 * passes through these states in turn. The plain case is tried first and last, so the refusals
 * between can't come from a controller that never answers.
 */
#include "core/controllers/ControllersSystem.h"
#include "core/CoreScene.h"
#include "core/ids/ControllerID.h"
#include "core/ids/ViewConfigID.h"
#include "engine/device/ServiceStandIns.h"
#include "services/adverts/AdvertisementsModel.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/health/PlayerHealthModel.h"

using namespace Game::Models;

using BackgroundPause = CoreScene;

TEST_F(BackgroundPause, OpensTheSettingsUnlessThePlayerIsBusyElsewhere)
{
    Find<Core::Controllers::ControllersSystem>()->Activation(ControllerID::BackgroundPauseController);
    const Ref<Game::Views::ViewsSystem> views = Find<Game::Views::ViewsSystem>();
    const auto isOpenAfterLeaving = [&]
    {
        application.SetFocus(false);
        application.SetFocus(true);
        const bool isOpen = views->IsShow(ViewConfigID::Settings);
        // Each call thus starts without the settings. It also removes the transition, so that the
        // cinematic is tested alone.
        views->HideAll();
        return isOpen;
    };
    EXPECT_TRUE(isOpenAfterLeaving());

    ServiceStandIns::Current().advertsA.show.seconds = 5;
    Find<Core::Controllers::ControllersSystem>()->Activation(ControllerID::AdvertisementsAdmobController);
    application.Run(0.5);
    Find<AdvertisementsModel>()->ShowVideo();
    EXPECT_FALSE(isOpenAfterLeaving());
    // Outlasts the advert of 5 seconds, so the next refusal isn't owed to it.
    application.Run(5.5);
    views->Show(ViewConfigID::ScenesTransition); // it covers the settings, which would wait for its end
    EXPECT_FALSE(isOpenAfterLeaving());
    Find<CinematicModel>()->SetCinematicStarted(true);
    EXPECT_FALSE(isOpenAfterLeaving());
    Find<CinematicModel>()->SetCinematicStarted(false);
    Find<PlayerHealthModel>()->SetHealth(0);
    EXPECT_FALSE(isOpenAfterLeaving());
    Find<PlayerHealthModel>()->SetHealth(50);
    EXPECT_TRUE(isOpenAfterLeaving());
}
