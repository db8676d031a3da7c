#include "engine/render/Picture.h"

#include <gtest/gtest.h>

using namespace Render;

TEST(Picture, PlacementsTurnClockwise)
{
    const Placement turn = Placement::About({10, 10}, 90, {2, 2});

    const Vector2 right = turn({11, 10}); // y points down, so a clockwise turn takes right to down
    EXPECT_NEAR(right.x, 10, 1e-4f);
    EXPECT_NEAR(right.y, 12, 1e-4f);
}
