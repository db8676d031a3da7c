#include "engine/render/GivingWay.h"

#include <glm/gtc/matrix_transform.hpp>
#include <gtest/gtest.h>

using namespace Render;

namespace
{
// The camera looks north past the subject's back, as in play.
const Vector3 eye(0, 3.5f, -4.5f), subject(0, 1, 0);

std::optional<Opening> OpeningOf(const Vector3& center, const Vector3& size, Instance thing = {.fades = true})
{
    const Camera camera{.hasSubject = true, .subject = subject};
    thing.matrix = glm::translate(Matrix4(1), center);
    return Sight(camera, eye).Open(thing, {center, glm::length(size) / 2}, {{}, size / 2.f});
}

TEST(GivingWay, OnlyThingsInTheWayAndRoomsAroundThePlayerDo)
{
    const Vector3 post(0.3f, 2, 0.3f), wall(6, 3, 0.3f), house(8, 5, 8), leaf(1.6f, 2.1f, 0.1f);
    const Instance stone{.fades = false};
    EXPECT_TRUE(OpeningOf({0, 1, -2}, post, stone)) << "small things always do";
    EXPECT_FALSE(OpeningOf({0, 1, 2}, post, stone));
    EXPECT_FALSE(OpeningOf({0, 1, 0.2f}, {0.2f, 0.8f, 0.2f}, stone)) << "the thing in his hands";
    EXPECT_TRUE(OpeningOf({0, 1.2f, -0.6f}, {0.5f, 0.5f, 0}, {.isPaint = true, .fades = true})) << "as its board";
    EXPECT_FALSE(OpeningOf({0, 1.5f, -2}, wall, stone));
    EXPECT_FALSE(OpeningOf({0, 1.5f, 0.5f}, wall)) << "he leans on it";
    ASSERT_TRUE(OpeningOf({0, 1.5f, -2}, wall));
    EXPECT_GT(OpeningOf({0, 1.5f, -2}, wall)->hole, 3) << "somebody may stand beside him";

    const Vector3 side(0.3f, 3, 6);
    EXPECT_FALSE(OpeningOf({-1, 1.5f, 0}, side)) << "the room has it on the left, and the eye looks along it";
    EXPECT_TRUE(OpeningOf({-0.1f, 1.5f, 0}, side)) << "the eye touches it";

    ASSERT_TRUE(OpeningOf({0, 1.05f, -0.4f}, leaf));
    EXPECT_LT(OpeningOf({0, 1.05f, -0.4f}, leaf)->figure, 0.15f) << "he leans on it with his back";

    ASSERT_TRUE(OpeningOf({0, 2.5f, 0}, house));
    EXPECT_GT(OpeningOf({0, 2.5f, 0}, house)->hole, 3) << "he is in it";
    const std::optional<Opening> atItsDoor = OpeningOf({0, 2.5f, 3.5f}, house);
    EXPECT_LT(atItsDoor ? atItsDoor->hole : 0, 1) << "he stands on its steps";
    ASSERT_TRUE(OpeningOf({0, 2.5f, -3.8f}, house));
    EXPECT_GT(OpeningOf({0, 2.5f, -3.8f}, house)->hole, 3) << "it is behind him, and the eye in it";

    const std::optional<Opening> ceiling = OpeningOf({0, 2.7f, -2}, {3, 0.3f, 3});
    ASSERT_TRUE(ceiling);
    EXPECT_GT(ceiling->hole, 2) << "the eye is above it, and sees the room with all that stands there";
    EXPECT_LT(ceiling->trace, OpeningOf({0, 1.5f, -2}, wall)->trace / 2) << "nobody runs into it";

    const std::optional<Opening> closed = OpeningOf({0, 2.5f, -3.8f}, house, {.isClosed = true, .fades = true});
    ASSERT_TRUE(closed) << "he may stand below its porch";
    EXPECT_LT(closed->hole, 1);
    EXPECT_EQ(closed->nearby, 0) << "its inside would be seen";
}

TEST(GivingWay, LampsAndMistDontCoverTheView)
{
    const Sight sight({.hasSubject = true, .subject = subject}, eye);
    const auto left = [&](float away, bool glows)
    { return sight.Thickness({.position = eye + Vector3(away, 0, 0), .size = 1.3f, .glowing = glows}); };
    for (const bool glows : {false, true})
    {
        EXPECT_EQ(left(0.7f, glows), 0) << glows;
        EXPECT_GT(left(2.5f, glows), 0.2f) << glows;
        EXPECT_EQ(left(5, glows), 1) << glows;
    }
}
} // namespace
