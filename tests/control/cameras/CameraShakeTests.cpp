/*
 * Checks on the running player that a short shake turns the view and dies by itself, while a
 * lasting one holds until a fade is asked for.
 */
#include "control/cameras/CameraShake.h"
#include "control/ControlTest.h"
#include "engine/camera/Camera.h"

using namespace Sundrift;

TEST_F(ControlTest, AShakeMovesTheViewAndFades)
{
    const Ref<FPCameraController> shaker = FPCameraController::Instance();
    const auto weak = shaker->Shake(GenericShake().GetShakeInstance(0.1f));
    EXPECT_EQ(weak->ScaleMagnitude, 0.5f); // never weaker
    const Quaternion before = Camera::Main()->GetTransform().Rotation();
    int frames = 0;
    bool hasMoved = false;
    // The cap of 100 ends the loop if the shake never dies, and the frame count below then fails.
    for (; weak->CurrentState() != ShakeState::Inactive && frames < 100; ++frames)
    {
        application.RunFrame();
        hasMoved |= Camera::Main()->GetTransform().Rotation() != before;
    }
    EXPECT_TRUE(hasMoved);
    EXPECT_NEAR(frames, 14, 2); // two steps a frame: 5 in, 8 out
    application.Run(0.1);
    // Identity: no tilt of the shake stays behind.
    EXPECT_EQ(shaker->GetTransform().LocalRotation(), glm::identity<Quaternion>());

    const auto lasting = shaker->StartShake(1, 1, 0.1f);
    application.Run(3);
    EXPECT_EQ(lasting->CurrentState(), ShakeState::Sustained);
    lasting->StartFadeOut(0.1f);
    application.Run(0.5);
    EXPECT_FALSE(lasting->IsShaking());
}
