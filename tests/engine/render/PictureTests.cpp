#include "engine/render/Picture.h"

#include <gtest/gtest.h>

using namespace Render;

TEST(Picture, PlacementsTurnClockwiseAndCombineRightToLeft)
{
    const Placement turn = Placement::About({10, 10}, 90, {2, 2});
    const Placement move{{1, 0}, {0, 1}, {5, 0}};

    const Vector2 right = turn({11, 10}); // y runs down, so clockwise takes right to down
    EXPECT_NEAR(right.x, 10, 1e-4f);
    EXPECT_NEAR(right.y, 12, 1e-4f);

    const Vector2 both = (turn * move)({6, 10});
    EXPECT_NEAR(both.x, 10, 1e-4f);
    EXPECT_NEAR(both.y, 12, 1e-4f);
}
