/*
 * Starts and ends cinematics through CinematicModel and checks that what they take from the player
 * comes back: movement, touch rotation, the HUD, damage and the camera. The fixture first switches
 * on the controllers that act on the model, as the tests look at their effects in other models.
 * Open windows hold the player too, so the second test crosses their lifetimes with that of a
 * cinematic.
 */
#include "base/building/BuildingModeModel.h"
#include "control/input/TouchpadModel.h"
#include "control/player/PlayerMovementModel.h"
#include "core/controllers/ControllersSystem.h"
#include "core/CoreScene.h"
#include "core/ids/ControllerID.h"
#include "core/ids/ViewConfigID.h"
#include "engine/camera/Camera.h"
#include "engine/ui/Canvas.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/health/PlayerHealthModel.h"

using namespace Game::Models;

namespace
{
class Cinematic : public CoreScene
{
protected:
    Cinematic()
    {
        for (const ControllerID id :
             {ControllerID::ViewsStateController, ControllerID::UIBlockPlayerMoveController,
              ControllerID::CinematicCameraController, ControllerID::CinematicController})
            Find<Core::Controllers::ControllersSystem>()->Activation(id);
    }
    bool IsHeld() const { return Find<PlayerMovementModel>()->BlockPlayerMovement(); }

    Ref<CinematicModel> model = Find<CinematicModel>();
};
} // namespace

TEST_F(Cinematic, TakesThePlayerOutOfTheGameAndBack)
{
    const Ref<Camera> camera = Camera::Main();
    const Ref<CanvasGroup> hud = SceneManager::Current().FindByName("Views/Default/Base")->GetComponent<CanvasGroup>();
    const Ref<PlayerHealthModel> health = Find<PlayerHealthModel>();
    // Read before any cinematic, to compare with after each one.
    const float fieldOfView = camera->fieldOfView;
    // Immunity is tried both ways because the end must restore the earlier value, not simply
    // switch it off.
    for (const bool isImmune : {false, true})
    {
        SCOPED_TRACE(isImmune);
        health->CantRecieveDamage(isImmune);
        // Set anew in each round, since the start of a cinematic ends building.
        Find<BuildingModeModel>()->SetBuildingActive(true);
        model->EndCinematic(); // there is none to end
        EXPECT_TRUE(Find<BuildingModeModel>()->BuildingActive());

        model->StartCinematic();
        // A second start must not remember the state that the first one made. In the round with
        // false, that would leave the player immune after the end.
        model->StartCinematic();
        EXPECT_TRUE(IsHeld() && health->IsCantRecieveDamage && Find<TouchpadModel>()->IsRotationBlocked());
        EXPECT_EQ(hud->Alpha(), 0);
        EXPECT_FALSE(Find<BuildingModeModel>()->BuildingActive());
        camera->fieldOfView = 20; // as the sequence may do
        camera->GetTransform().SetLocalPosition({7, 7, 7});

        model->EndCinematic();
        // One end is enough for the two starts above.
        EXPECT_FALSE(IsHeld() || Find<TouchpadModel>()->IsRotationBlocked());
        EXPECT_EQ(health->IsCantRecieveDamage, isImmune);
        EXPECT_EQ(hud->Alpha(), 1);
        EXPECT_EQ(camera->fieldOfView, fieldOfView);
        // The position is local, so zero means that the camera is back at its parent's origin.
        EXPECT_EQ(camera->GetTransform().LocalPosition(), Vector3(0, 0, 0));
    }
}

TEST_F(Cinematic, AnOpenWindowGoesOnHoldingThePlayer)
{
    const Ref<Game::Views::ViewsSystem> views = Game::Views::ViewsSystem::Instance();
    // This window opens before the cinematic and closes during it, so closing it must not free the
    // player.
    const auto early = views->Show(ViewConfigID::Settings);
    model->StartCinematic();
    views->Hide(early);
    EXPECT_TRUE(IsHeld());
    // This one opens during the cinematic and outlasts it. Now the window alone holds him, until
    // it is hidden too.
    const auto late = views->Show(ViewConfigID::Settings);
    model->EndCinematic();
    EXPECT_TRUE(IsHeld());
    views->Hide(late);
    EXPECT_FALSE(IsHeld());
}
