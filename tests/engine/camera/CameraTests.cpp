/*
 * Checks the conversions between world and screen, the choice of cameras and the way virtual
 * cameras steer a real one. The tests place components through Add, step the application and
 * compare positions, mostly with a small tolerance. A CameraBrain sits on the real camera and
 * moves it to the live virtual camera, so those tests change priorities and then read the
 * transform of the real camera. The expected screen points depend on the screen size set by the
 * fixture.
 */
#include "engine/camera/Camera.h"
#include "engine/camera/CameraBrain.h"
#include "engine/camera/Cameras.h"
#include "engine/camera/VirtualCamera.h"
#include "engine/input/Screen.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"

#include <gtest/gtest.h>

namespace
{
class CameraTest : public testing::Test
{
protected:
    // The application is a member and so already exists here. The size puts the centre of the
    // screen at (400, 300).
    CameraTest() { Screen::Current().SetSize({800, 600}); }

    template <class T>
    T& Add(const Vector3& position, const char* tag = "")
    {
        GameObject& object = GameObject::Make();
        object.SetTag(tag);
        object.GetTransform().SetPosition(position);
        return object.AddComponent<T>();
    }
    static void ExpectNear(const Vector3& a, const Vector3& b, float error = 1e-3f)
    {
        EXPECT_LT(Math::Distance(a, b), error) << a.x << ", " << a.y << ", " << a.z;
    }

    Application application{{.isStepped = true}};
};

TEST_F(CameraTest, PointsGoToTheScreenAndBack)
{
    Camera& camera = Add<Camera>({1, 2, 3});
    // With 90 degrees, the view at distance 10 reaches 10 units up, which are 300 pixels. A point
    // 10 up and 10 to the right thus lies at (400 + 300, 300 + 300).
    camera.fieldOfView = 90;
    ExpectNear(camera.WorldToScreen({1, 2, 13}), {400, 300, 10});
    ExpectNear(camera.WorldToScreen({11, 12, 13}), {700, 600, 10}); // 45 degrees up, as far to the right
    // A point behind the eye is told by its negative depth.
    EXPECT_LT(camera.WorldToScreen({1, 2, -7}).z, 0);
    // At depth 0 each screen point falls together with the eye.
    ExpectNear(camera.ScreenToWorld({250, 80, 0}), {1, 2, 3});

    camera.GetTransform().SetEulerAngles({20, 130, 0});
    // A turned camera and a point off its axis show mistakes that a view straight along an axis
    // would hide.
    const Vector3 place = camera.GetTransform().TransformPoint({1.5f, -2, 9});
    ExpectNear(camera.ScreenToWorld(camera.WorldToScreen(place)), place);
    ExpectNear(camera.ViewportToWorld(camera.WorldToViewport(place)), place);
    const Ray ray = camera.ScreenRay(Vector2(camera.WorldToScreen(place)));
    ExpectNear(ray.At(Math::Distance(ray.origin, place)), place);
    ExpectNear(camera.ViewportRay({0.5f, 0.5f}).direction, camera.GetTransform().Forward());
    // The matrices for drawing give the same place.
    const Vector4 clip = camera.Projection() * camera.WorldToCamera() * Vector4(place, 1);
    // Dividing by w gives -1 to 1, and halving and adding 0.5 turns that into the 0 to 1 of the
    // viewport. w itself is the distance along the view.
    ExpectNear(Vector3(Vector2(clip) / clip.w * 0.5f + 0.5f, clip.w), camera.WorldToViewport(place));
}

TEST_F(CameraTest, OnlyBoundsInTheViewAreSeen)
{
    Camera& camera = Add<Camera>({});
    camera.farClip = 50;
    // Turns the view from +z to +x, so the box at x = -10 is behind the camera.
    camera.GetTransform().SetEulerAngles({0, 90, 0});
    const Vector3 half(0.5f, 0.5f, 0.5f);
    EXPECT_TRUE(camera.Sees({{10, 0, 0}, half}));
    EXPECT_FALSE(camera.Sees({{-10, 0, 0}, half}));
    // The lower edge of this box is at 8.5 and out of view, while the taller box of the next check
    // reaches down to 5.
    EXPECT_FALSE(camera.Sees({{10, 9, 0}, half}));
    EXPECT_TRUE(camera.Sees({{10, 9, 0}, {0.5f, 4, 0.5f}})); // reaches in
    EXPECT_FALSE(camera.Sees({{60, 0, 0}, half}));
    EXPECT_TRUE(camera.Sees({{}, half})); // around the eye
}

TEST_F(CameraTest, TheMainCameraIsFoundByTagAndIsNeverADeadOne)
{
    Add<Camera>({});
    Camera& first = Add<Camera>({}, "MainCamera");
    Camera& second = Add<Camera>({}, "MainCamera");
    // Depth decides which camera is on top but doesn't change which one is the main camera.
    second.depth = 1;
    EXPECT_EQ(Camera::Main().Get(), &first);
    EXPECT_EQ(Camera::Top().Get(), &second);
    first.SetEnabled(false);
    EXPECT_EQ(Camera::Main().Get(), &second);
    DestroyNow(second.GetGameObject());
    // One tagged camera is disabled and the other destroyed. The untagged one doesn't take their
    // place.
    EXPECT_FALSE(Camera::Main());
}

TEST_F(CameraTest, TheFreeLookCameraCirclesItsTargetAndStaysInFrontOfWalls)
{
    Transform& target = GameObject::Make().GetTransform();
    FreeLookCamera& look = Add<FreeLookCamera>({});
    look.follow = target;
    look.offset = {0, 1, 0};
    // Each orbit is a height and a radius. The camera starts on the middle one: height 0 plus the
    // offset of 1, and 4 units behind the target.
    look.orbits = {{{0, 2}, {0, 4}, {3, 4}}};
    application.RunFrame();
    ExpectNear(look.GetTransform().Position(), {0, 1, -4});

    look.x.speed = 90;
    look.x.input = 1;
    // 90 degrees per second for one second is a quarter of the circle, from z = -4 to x = -4.
    application.Run(1);
    look.x.input = 0;
    EXPECT_NEAR(look.Heading(), 90, 0.1f);
    ExpectNear(look.GetTransform().Position(), {-4, 1, 0}, 0.02f);
    ExpectNear(look.GetTransform().Forward(), {1, 0, 0}, 0.01f);
    // The end of the vertical axis is the last orbit: its height of 3 plus the offset of 1 gives
    // 4.
    look.y.value = 1;
    application.Run(2);
    ExpectNear(look.GetTransform().Position(), {-4, 4, 0}, 0.05f);

    look.y.value = 0.5f;
    Add<BoxCollider>({-1.5f, 1, 0}).SetSize({0.4f, 5, 0.4f}); // a single post doesn't stop the camera
    Add<BoxCollider>({-2.5f, 1, 0}).SetSize({1, 5, 5});
    Add<BoxCollider>({-2.195f, 1, 0}).SetSize({0.4f, 5, 0.4f}); // a post that is part of the wall does
    application.Run(0.1);
    // The wall reaches from -3 to -2 and the post in it stands out by just 0.005, so the camera
    // stops at about -2 plus its distance to walls. The single post at -1.5 is ignored.
    EXPECT_NEAR(look.GetTransform().Position().x, -2 + look.distanceToWalls, 0.03f);
}

TEST_F(CameraTest, TheBrainGlidesToTheCameraOfTheHighestPriorityUnlessItIsFar)
{
    Camera& camera = Add<Camera>({}, "MainCamera");
    CameraBrain& brain = camera.GetGameObject().AddComponent<CameraBrain>();
    brain.blendSeconds = 1;
    VirtualCamera& near = Add<VirtualCamera>({0, 0, 10});
    application.RunFrame();
    ExpectNear(camera.GetTransform().Position(), {0, 0, 10});

    VirtualCamera& far = Add<VirtualCamera>({0, 0, 20});
    far.priority = 11;
    far.fieldOfView = 30;
    // Half of the blend of 1 second leads half of the way from 10 to 20.
    application.Run(0.5);
    ExpectNear(camera.GetTransform().Position(), {0, 0, 15}, 0.01f);
    EXPECT_TRUE(brain.IsBlending());
    application.Run(1);
    ExpectNear(camera.GetTransform().Position(), {0, 0, 20});
    EXPECT_EQ(camera.fieldOfView, 30);

    far.SetEnabled(false);
    EXPECT_EQ(Cameras::Current().Live().Get(), &near);
    // Shaking must work during the blend back to the near camera, and both are over after the 2
    // seconds below.
    Cameras::Current().Shake({0, 0.5f, 0}, 0.3f);
    application.RunFrame();
    EXPECT_GT(camera.GetTransform().Position().y, 0.2f);
    application.Run(2);
    ExpectNear(camera.GetTransform().Position(), {0, 0, 10});

    // This camera is 15 units from the current place, too far to glide, so the brain jumps there
    // in one frame. The 10 units before were still blended.
    Add<VirtualCamera>({0, 0, 25}).priority = 12;
    application.RunFrame();
    ExpectNear(camera.GetTransform().Position(), {0, 0, 25});
}

TEST_F(CameraTest, ThereIsNoSubjectUntilTheBlendFromASceneEnds)
{
    Camera& camera = Add<Camera>({}, "MainCamera");
    camera.GetGameObject().AddComponent<CameraBrain>().blendSeconds = 1;
    Add<VirtualCamera>({0, 0, 10});
    application.RunFrame();
    // Adds a ChaseCamera that takes over by its priority, and stops 0.3 seconds into the blend of
    // 1 second.
    const auto playersTakesOver = [&](int priority)
    {
        ChaseCamera& players = Add<ChaseCamera>({0, 0, 20});
        players.priority = priority;
        players.lookAt = players.GetGameObject().GetComponent<Transform>();
        application.Run(0.3);
    };
    playersTakesOver(11);
    EXPECT_FALSE(camera.subject);
    application.Run(1);
    EXPECT_TRUE(camera.subject);
    playersTakesOver(12);
    // This blend goes from one ChaseCamera to another, so the subject stays, unlike in the blend
    // from the plain VirtualCamera.
    EXPECT_TRUE(camera.subject) << "a tree would close for a moment whenever he aims";
}
} // namespace
