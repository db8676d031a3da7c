/*
 * Checks where the preview of a held box lands as the player turns his view inside a small hut.
 * The fixture builds the hut, gives him the box and equips it. The tests then go through Look,
 * which places player and camera, lets the game run for a moment and returns the position of the
 * preview. Look also expects the place to be allowed, so a view that finds no legal place fails
 * the test that tried it.
 */
#include "base/building/ConstructionTest.h"
#include "base/placement/PlayerBuilder.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/WorldObjectID.h"
#include "engine/physics/Physics.h"
#include "engine/render/Outline.h"
#include "items/containers/HotBarModel.h"

using Game::Models::HotBarModel, Game::Models::ItemsDB;

namespace
{
// The player stands in a hut of two floors, with a box in hand. The camera often looks in from outside.
class RoomTest : public ConstructionTest
{
protected:
    RoomTest()
    {
        // The walls stand at x -1.5 and 1.5, and the two floors along z reach from -1.5 to 4.5.
        // The end at 4.5 stays open here, so a test that needs a closed room adds that wall
        // itself.
        for (const float z : {0.0f, 3.0f})
        {
            Stand("foundation_square", {0, 0, z});
            Stand("wall_window", {-1.5f, 0.3f, z}, 270);
            Stand("wall_window", {1.5f, 0.3f, z}, 90);
            Stand("roof_square", {0, 3.1f, z});
        }
        Stand("wall_door", {0, 0.3f, -1.5f}, 180);
        Find<HotBarModel>()->ItemsContainer().SetCell(1, Find<ItemsDB>()->GetItem("items_box_wooden_small").Id, 1);
        Find<HotBarModel>()->Equp(1);
    }
    // Where the box would go.
    Vector3 Look(const Vector3& from, float heading, float height)
    {
        player->SetPosition(from);
        player->SetRotation(Math::FromEuler(0, heading, 0));
        const auto camera = Find<Vantor3D::CameraSettings>()->Current();
        // Body and camera get the same heading, and the short run lets the preview follow before
        // it is read.
        camera->x.value = heading;
        camera->y.value = height;
        application.Run(0.1);
        const auto builder = SceneManager::Current().FindObjectOfType<Sundrift::Building::PlayerBuilder>();
        // A refusal is recorded but the position is still returned, so the loops of the callers go
        // on to the other directions.
        EXPECT_TRUE(builder->CanPlace()) << heading << ", " << height << ": " << NameOf(builder->WhyNot());
        return builder->PreviewPiece()->GetTransform().Position();
    }
};
} // namespace

TEST_F(RoomTest, AThingGoesToEachCornerOfARoomByTurningTheView)
{
    Stand("wall_window", {0, 0.3f, 4.5f});
    for (const Vector3& from : {Vector3(0, 0.35f, 1.5f), {-0.9f, 0.35f, -0.8f}, {0.9f, 0.35f, 3.5f}})
    {
        std::array<float, 4> away;
        away.fill(Physics::Endless);
        for (const float height : {0.3f, 0.6f, 0.9f})
            for (float heading = 0; heading < 360; heading += 10)
            {
                const Vector3 place = Look(from, heading, height);
                EXPECT_NEAR(place.y, 0.3f, 0.05f);
                // The room's middle is at x 0 and z 1.5, with half sizes of 1.5 and 3. The limits
                // 1.4 and 2.9 therefore keep the box 0.1 inside the line of the walls.
                EXPECT_LT(std::abs(place.x), 1.4f) << "in the wall at " << heading << ", " << height;
                EXPECT_LT(std::abs(place.z - 1.5f), 2.9f) << "in the wall at " << heading << ", " << height;
                // The index picks the corner: even ones have x -1.5, and the first two have z
                // -1.5. Index 2 is thus the corner at -1.5, 4.5.
                for (std::size_t i = 0; i < away.size(); ++i)
                    away[i] = std::min(
                        away[i], Math::Distance(place, {i % 2 == 0 ? -1.5f : 1.5f, 0.3f, i < 2 ? -1.5f : 4.5f}));
            }
        EXPECT_LT(std::ranges::max(away), 1) << from.x << ", " << from.z;
    }
}

// The line of sight passes the player's shoulder on the other side of the wall there.
TEST_F(RoomTest, WhoeverStandsAtAWallPutsNothingBehindHisBack)
{
    Stand("wall_window", {0, 0.3f, 4.5f});
    for (const Vector3& from : {Vector3(-0.9f, 0.35f, -0.9f), {0.9f, 0.35f, -0.9f}, {0.9f, 0.35f, 3.9f}})
        for (const float height : {0.2f, 0.45f})
            for (float heading = 0; heading < 360; heading += 30)
            {
                // The dot product is how far the box lies before him along his view. A box 0.5
                // behind him gives -0.5 and passes, one 0.8 behind fails.
                const Vector3 ahead = Math::FromEuler(0, heading, 0) * Math::Forward;
                EXPECT_GT(glm::dot(Look(from, heading, height) - from, ahead), -0.7f)
                    << from.x << ", " << from.z << ", " << heading << ", " << height;
            }
}

TEST_F(RoomTest, WhereAWallIsMissingAThingGoesOutside)
{
    EXPECT_GT(Look({0, 0.35f, 3.8f}, 0, 0.5f).z, 4.6f);
}

TEST_F(RoomTest, FromADoorwayAThingGoesIntoTheRoomThatHeLooksInto)
{
    Stand("wall_window", {0, 0.3f, 4.5f});
    Stand("wall_door", {0, 0.3f, 1.5f});
    for (const float z : {1.0f, 1.25f, 1.5f, 1.75f, 2.0f})
        for (const float x : {-0.2f, 0.2f})
            for (const float heading : {-15.0f, 0.0f, 15.0f, 165.0f, 180.0f, 195.0f})
            {
                // The inner doorway is at z 1.5. From z 1 with heading 0 the box has to land
                // beyond it, and with heading 180 before it, whichever room he stands in.
                const bool looksIn = std::abs(heading) < 90;
                const float place = Look({x, 0.35f, z}, heading, 0.5f).z;
                EXPECT_EQ(place > 1.5f, looksIn) << x << ", " << z << ", " << heading;
            }
    Find<Game::WorldObjectCreator>()->Create(
        WorldObjectID::defense_door_wood, {0, 0.3f, 1.5f}, glm::identity<Quaternion>());
    EXPECT_LT(Look({0, 0.35f, 0.5f}, 0, 0.5f).z, 1.5f) << "the door is shut";
}

TEST_F(RoomTest, AThingFindsRoomBesideTheFurniture)
{
    Stand("wall_window", {0, 0.3f, 4.5f});
    const Vector3 fire(0.7f, 0.3f, 3.7f);
    Find<Game::WorldObjectCreator>()->Create(WorldObjectID::CampFire, fire, glm::identity<Quaternion>());
    float closest = Physics::Endless;
    for (float heading = 0; heading < 360; heading += 10)
        closest = std::min(closest, Math::Distance(Look({0, 0.35f, 1.5f}, heading, 0.6f), fire));
    // One of the 36 headings has to bring the box this near, while Look expects an allowed place
    // for all of them.
    EXPECT_LT(closest, 1.3f);
}

// The camera looks in from outside, through a wall that gives way only round the player.
TEST_F(RoomTest, AWallBeforeTheCameraDoesntHideWhereAThingWouldStand)
{
    Look({-0.9f, 0.35f, 1.5f}, 90, 0.5f);
    const auto builder = SceneManager::Current().FindObjectOfType<Sundrift::Building::PlayerBuilder>();
    const auto rims = builder->PreviewPiece()->GetGameObject().GetComponentsInChildren<Outline>();
    // Without this check an empty list would pass, since all_of is true for an empty range.
    ASSERT_FALSE(rims.empty());
    EXPECT_TRUE(std::ranges::all_of(rims, [](const Ref<Outline>& rim) { return rim->isOnTop; }));
}
