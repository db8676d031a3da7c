#include <glm/ext/matrix_clip_space.hpp>
#include <gtest/gtest.h>

// These defaults need the build to set the options of the vector library for every file.
TEST(VectorDefaults, StartAtZeroAndIdentity)
{
    EXPECT_EQ(*std::make_unique<Vector3>(), Vector3(0, 0, 0));
    EXPECT_EQ(*std::make_unique<Quaternion>(), Quaternion(1, 0, 0, 0));
}

TEST(VectorDefaults, PointsAheadAreInView)
{
    const Vector4 ahead = glm::perspective(1.f, 1.f, 0.1f, 100.f) * Vector4(0, 0, 10, 1);
    EXPECT_GT(ahead.w, 0);
}
