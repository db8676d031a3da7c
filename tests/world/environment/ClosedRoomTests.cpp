/*
 * Places a hut in a bare stepped application and checks from which camera positions its walls are
 * hidden. A helper lets the orbit camera settle, copies its place and subject to the real camera
 * by hand and then asks whether the walls are drawn.
 */
#include "engine/camera/Camera.h"
#include "engine/camera/VirtualCamera.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "world/environment/ClosedRoom.h"

#include <gtest/gtest.h>

TEST(ClosedRoom, VanishesAsAWholeWhileTheCameraIsInItOrAboveIt)
{
    Application application{{.isStepped = true}};
    GameObject& hut = GameObject::Make();
    const MeshRenderer& walls = hut.AddComponent<MeshRenderer>();
    // The box reaches from -2 to 2 in x and z, while the child neighbour at z = 5 has a collider
    // that must not widen the room.
    hut.AddComponent<BoxCollider>().SetSize({4, 3, 4});
    GameObject& neighbour = GameObject::Make();
    neighbour.GetTransform().SetParent(hut.GetTransform());
    neighbour.GetTransform().SetPosition({0, 0, 5});
    neighbour.AddComponent<CapsuleCollider>();
    hut.AddComponent<Game::ClosedRoom>();

    GameObject& player = GameObject::Make();
    player.GetTransform().SetPosition({0, 0, 3});
    FreeLookCamera& look = GameObject::Make().AddComponent<FreeLookCamera>();
    look.follow = player.GetTransform();
    look.offset = {0, 1, 0};
    Camera& camera = GameObject::Make().AddComponent<Camera>();
    camera.GetGameObject().SetTag("MainCamera");
    const auto isSeenFrom = [&](float heading, float height)
    {
        look.x.value = heading;
        look.orbits.fill({height, 4});
        look.Snap();
        application.Run(0.5);
        camera.GetTransform().SetPosition(look.GetTransform().Position());
        camera.subject = look.Subject();
        application.Run(1);
        return walls.Vanished() == 0;
    };
    EXPECT_TRUE(isSeenFrom(180, 0)) << "the neighbour's collider is no wall";
    // The player is at z = 3 and the orbit 4 wide, so the camera stands at 3 - 4 = -1, inside the
    // box.
    EXPECT_FALSE(isSeenFrom(0, 0));
    EXPECT_NEAR(look.GetTransform().Position().z, -1, 0.01f) << "it holds the camera up";
    EXPECT_TRUE(isSeenFrom(90, 0));
    EXPECT_FALSE(isSeenFrom(0, 4));

    camera.GetTransform().SetPosition({0, 1, 7}); // just past the corner, as for a moment in play
    application.Run(0.3);
    EXPECT_EQ(walls.Vanished(), 1) << "it flickers";
    // The walls come back with a delay, between 0.3 and 0.8 seconds after the camera left.
    application.Run(0.5);
    EXPECT_EQ(walls.Vanished(), 0);

    EXPECT_FALSE(isSeenFrom(0, 0));
    // Without a subject there is no such delay: one frame brings the walls back.
    camera.subject.reset();
    application.RunFrame();
    EXPECT_EQ(walls.Vanished(), 0) << "a cutscene begins";
}
