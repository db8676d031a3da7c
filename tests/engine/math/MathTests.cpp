/*
 * Checks the engine's number helpers, rotations, noise, random draws, curves and easings. Simple
 * cases have results worked out by hand, while rotations, damping, noise and random ranges are
 * also tested by rules that must hold over many steps or draws. Random tests use fixed seeds, so
 * their wide limits either hold in each run or in none.
 */
#include "engine/files/Json.h"
#include "engine/math/Curve.h"
#include "engine/math/Easing.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/math/Shapes.h"

#include <gtest/gtest.h>

namespace
{
void ExpectNear(const Vector3& actual, const Vector3& expected, float tolerance = 0.001f)
{
    EXPECT_LT(Math::Distance(actual, expected), tolerance)
        << actual.x << ' ' << actual.y << ' ' << actual.z << " instead of " << expected.x << ' ' << expected.y << ' '
        << expected.z;
}

TEST(Maths, WholeNumbersNeverOverflow)
{
    const double infinity = std::numeric_limits<double>::infinity();
    EXPECT_EQ(Math::Truncate(-2.9), -2);
    // NaN becomes 0, and values beyond the type stop at its nearest end. A plain cast would be
    // undefined for both.
    EXPECT_EQ(Math::Truncate(NAN), 0);
    EXPECT_EQ(Math::Truncate(3e9), 2147483647);
    EXPECT_EQ(Math::Truncate(-infinity), -2147483647 - 1);
    EXPECT_EQ(Math::Truncate<std::int64_t>(9.3e18), std::numeric_limits<std::int64_t>::max());
    EXPECT_EQ(Math::Truncate<std::uint64_t>(infinity), std::numeric_limits<std::uint64_t>::max());
    EXPECT_EQ(Math::Truncate<std::uint32_t>(-1), 0u);
    EXPECT_EQ(Math::Truncate<std::uint8_t>(255.5), 255);
    // In double precision the product would be slightly above 3, and Ceil would give 4.
    EXPECT_EQ(Math::Ceil(0.3f * 10), 3) << "0.3 in single precision times ten is exactly 3 in single precision";
    EXPECT_EQ(Math::Round(0.5), 0);
    EXPECT_EQ(Math::Round(1.5), 2);
    EXPECT_EQ(Math::Round(-2.5), -2);
    // 0.0625 is exact in binary, so this is a true tie: 62.5 thousandths go to the even 62.
    EXPECT_DOUBLE_EQ(Math::RoundHalfToEven(0.0625, 3), 0.062);
}

TEST(Maths, AnglesTakeTheShortWay)
{
    EXPECT_FLOAT_EQ(Math::DeltaAngle(350, 20), 30);
    // -730 is the same direction as -10, which lies 30 below 20.
    EXPECT_FLOAT_EQ(Math::DeltaAngle(20, -730), -30);
    EXPECT_FLOAT_EQ(Math::MoveTowardsAngle(10, 350, 5), 5);
}

TEST(Maths, EulerAnglesApplyZThenXThenYAndReadBack)
{
    ExpectNear(Math::FromEuler(0, 90, 0) * Math::Forward, Math::Right);
    ExpectNear(Math::FromEuler(90, 0, 0) * Math::Forward, -Math::Up);
    // Tells the order of the turns: X first takes up to forward, then Y takes forward to right.
    // With Y first the result would be forward.
    ExpectNear(Math::FromEuler(90, 90, 0) * Math::Up, Math::Right);
    ExpectNear(Math::FromEuler(0, 90, 90) * Math::Right, Math::Up);
    ExpectNear(Math::ToEuler(Math::FromEuler(350, 10, 200)), {350, 10, 200});
    ExpectNear(Math::ToEuler(Math::FromEuler(-30, -45, 0)), {330, 315, 0});
    // Looking straight down, Y and Z turn about the same line, so only their difference, 30 - 20 =
    // 10, can be read back, and all of it is given to Y.
    ExpectNear(Math::ToEuler(Math::FromEuler(90, 30, 20)), {90, 10, 0}, 0.01f);
    Random random(7);
    for (int i = 0; i < 2000; ++i)
    {
        Quaternion rotation = Math::AngleAxis(random.Range(-180.0f, 180.0f), random.OnUnitSphere());
        Quaternion back = Math::FromEuler(Math::ToEuler(rotation));
        // A quaternion and its negative are the same rotation, so the sign of the product does not
        // matter.
        ASSERT_GT(std::abs(glm::dot(rotation, back)), 0.999999f);
    }
}

TEST(Maths, RotationsTurnOneDirectionToAnother)
{
    // Straight up and down are included because the usual up vector gives no sideways direction
    // there. The last one is almost up, and {3, -4, 5} is not of length one.
    const Vector3 directions[] = {{1, 0, 0}, {0, 0, -1}, {0, 1, 0}, {0, -1, 0}, {0, 0, 1}, {3, -4, 5}, {-0.001f, 1, 0}};
    for (const Vector3& from : directions)
    {
        ExpectNear(Math::LookRotation(from) * Math::Forward, glm::normalize(from));
        for (const Vector3& to : directions)
            for (const Vector3& target : {to, -to})
                ExpectNear(Math::FromToRotation(from, target) * glm::normalize(from), glm::normalize(target));
    }
    EXPECT_GE((Math::LookRotation({1, 2, 3}) * Math::Up).y, 0);
    EXPECT_EQ(Math::LookRotation(Vector3(0)), Quaternion(1, 0, 0, 0));
    ExpectNear(Math::FromToRotation(Math::Forward, -Math::Forward) * Math::Up, Math::Up);

    // From 350 to 90 is 100 degrees by the short way, so 30 of them lead to 20. The 70 that remain
    // are less than 71, so the second call must give the target exactly.
    Quaternion turned = Math::RotateTowards(Math::FromEuler(0, 350, 0), Math::FromEuler(0, 90, 0), 30);
    ExpectNear(Math::ToEuler(turned), {0, 20, 0});
    EXPECT_EQ(Math::RotateTowards(turned, Math::FromEuler(0, 90, 0), 71), Math::FromEuler(0, 90, 0));
}

TEST(Maths, ShortVectorsHaveNoDirection)
{
    EXPECT_EQ(Math::Normalize(Vector3(0.000009f, 0, 0)), Vector3(0));
    EXPECT_EQ(Math::Normalize(Vector3(0.00002f, 0, 0)), Vector3(1, 0, 0));
    // Neither a distance nor a step: dividing by the length here would give NaN.
    EXPECT_EQ(Math::MoveTowards(Vector3(1), Vector3(1), 0), Vector3(1));
    EXPECT_EQ(Math::ClampMagnitude(Vector3(0, 10, 0), 2), Vector3(0, 2, 0));
    ExpectNear(Math::ProjectOnPlane({1, 2, 3}, {0, 5, 0}), {1, 0, 3});
}

TEST(Maths, SmoothDampArrivesWithoutOvershoot)
{
    // The longest frame is longer than the smoothing time of 0.3, which is where a careless step
    // would shoot past the target.
    for (float frame : {0.005f, 0.02f, 0.5f})
    {
        float value = 0, velocity = 0, last = 0;
        for (float time = 0; time < 2; time += frame, last = value)
        {
            value = Math::SmoothDamp(value, 10, velocity, 0.3f, frame);
            ASSERT_GE(value, last);
            ASSERT_LE(value, 10);
        }
        EXPECT_NEAR(value, 10, 0.01f);
    }
    float velocity = 3;
    EXPECT_EQ(Math::SmoothDamp(1, 10, velocity, 0.3f, 0), 1);
    EXPECT_EQ(velocity, 3) << "a stopped clock keeps the speed";
}

TEST(Maths, NoiseIsSmoothAndFillsItsRange)
{
    float lowest = 1, highest = 0, last = Math::PerlinNoise(-300, -300 * 0.37f + 0.3f);
    // The slanted line crosses cells in both directions and at changing places. Along it,
    // neighbouring values may differ only a little, while the extremes must come near 0 and 1.
    for (float x = -300; x < 300; x += 0.01f)
    {
        float value = Math::PerlinNoise(x, x * 0.37f + 0.3f);
        lowest = std::min(lowest, value);
        highest = std::max(highest, value);
        ASSERT_LT(std::abs(value - last), 0.05f) << x;
        last = value;
    }
    EXPECT_GE(lowest, 0);
    EXPECT_LT(lowest, 0.15f);
    EXPECT_LE(highest, 1);
    EXPECT_GT(highest, 0.85f);
    // At whole coordinates the noise is exactly in the middle of its range.
    EXPECT_EQ(Math::PerlinNoise(12, -7), 0.5f);
}

TEST(Shapes, BoundsGrowRoundWhatTheyHold)
{
    Bounds box = Bounds::FromMinMax({0, 0, 0}, {2, 2, 2});
    box.Encapsulate(Vector3(4, 1, 1));
    // The corners are now {0, 0, 0} and {4, 2, 2}, stored as the centre and half the size. The
    // point tested next is a corner, so the border belongs to the box.
    EXPECT_EQ(box, (Bounds{{2, 1, 1}, {2, 1, 1}}));
    EXPECT_TRUE(box.Contains({4, 2, 0}));
}

TEST(RandomDraws, SequenceIsTheSameEverywhere)
{
    // Computed independently of this code: splitmix64 of the seed, then xoshiro256**.
    Random random(42);
    int draws[3];
    for (int& draw : draws)
        draw = random.Range(0, 1000000);
    EXPECT_EQ(draws[0], 83862);
    EXPECT_EQ(draws[1], 378980);
    EXPECT_EQ(draws[2], 680043);
}

TEST(RandomDraws, RangesKeepTheirEnds)
{
    Random random(3);
    int counts[4] = {};
    for (int i = 0; i < 40000; ++i)
        ++counts[random.Range(-1, 3) + 1];
    for (int count : counts)
        EXPECT_NEAR(count, 10000, 400);
    EXPECT_EQ(random.Range(5, 5), 5);
    Vector3 sum(0);
    int inner = 0;
    for (int i = 0; i < 20000; ++i)
    {
        Vector3 point = random.InsideUnitSphere();
        ASSERT_LE(glm::length(point), 1.0001f);
        inner += glm::length(point) < 0.5f;
        sum += point;
    }
    // Half the radius holds 1/8 of the volume, so 20000 / 8 = 2500 points. The sum below would
    // grow far larger if the points favoured one side.
    EXPECT_NEAR(inner, 2500, 250) << "an eighth of the volume";
    EXPECT_LT(glm::length(sum), 400);
}

TEST(RandomDraws, ScriptedDrawsComeFirst)
{
    Random random;
    // For a range of floats a scripted number is a share of the way: -0.4 + 0.25 * 0.8 = -0.2. For
    // RangeInclusive the 3 is the result itself, and 0.999 of 0 to 5 is cut down to 4.
    random.Script({0.25, 1.0, 3, 0.999, 0.0});
    EXPECT_FLOAT_EQ(random.Range(-0.4f, 0.4f), -0.2f);
    EXPECT_EQ(random.Range(0.1f, 0.7f), 0.7f);
    EXPECT_EQ(random.RangeInclusive(1, 3), 3);
    EXPECT_EQ(random.Range(0, 5), 4);
    EXPECT_EQ(random.Weighted(std::vector{1.0f, 2.0f}), 0u);
    EXPECT_EQ(random.ScriptedDrawsLeft(), 0u);
    random.Script({3, 1});
    // The upper end is excluded, so a scripted 3 cannot be a result of this range.
    EXPECT_THROW(random.Range(0, 3), std::logic_error);
    EXPECT_THROW(random.Value(), std::logic_error);
}

TEST(RandomDraws, WeightedWalkTakesTheFirstSumThatReaches)
{
    // The running sums are 1, 1, 3 and 6. The amount 1.001 passes over the zero weight and is
    // first reached at 3, and 7, beyond the total, gives the last index.
    const float weights[] = {1, 0, 2, 3};
    EXPECT_EQ(WeightedIndex(weights, 1), 0u);
    EXPECT_EQ(WeightedIndex(weights, 1.001f), 2u);
    EXPECT_EQ(WeightedIndex(weights, 6), 3u);
    EXPECT_EQ(WeightedIndex(weights, 7), 3u);
    EXPECT_THROW(WeightedIndex({}, 0), std::out_of_range);
}

TEST(Curves, RunsThroughItsKeys)
{
    // The keys are given out of order and must be sorted by time. Before the first key and after
    // the last, the value of that key holds.
    Curve fade{{1, 0}, {0, 0.7f}, {0.85f, 0.7f}};
    EXPECT_FLOAT_EQ(fade.Evaluate(-1), 0.7f);
    EXPECT_FLOAT_EQ(fade.Evaluate(0.5f), 0.7f);
    EXPECT_NEAR(fade.Evaluate(0.925f), 0.35f, 0.0001f);
    EXPECT_EQ(fade.Evaluate(2), 0);
    EXPECT_FLOAT_EQ(Curve::Linear({{0, 1}, {2, 5}, {4, 5}}).Evaluate(0.5f), 2);
    // A key is time, value, slope coming in and slope going out. Half way, the cubic gives 0.5
    // from the end value and 0.125 * 2 from the first slope, together 0.75.
    EXPECT_FLOAT_EQ((Curve{{0, 0, 0, 2}, {1, 1, 0, 0}}.Evaluate(0.5f)), 0.75f);
    const float step = std::numeric_limits<float>::infinity();
    // An infinite slope makes a step: the value stays 3 until the next key is reached.
    EXPECT_EQ((Curve{{0, 3, 0, step}, {1, 9}}.Evaluate(0.99f)), 3);
    EXPECT_EQ(Curve().Evaluate(1), 0);
}

TEST(Curves, HaveShortFormsInData)
{
    struct Curves
    {
        Curve smooth, straight, constant;
        void Describe(Fields& fields)
        {
            fields("smooth", smooth);
            fields("straight", straight);
            fields("constant", constant);
        }
    } curves;
    std::string error;
    // A list of keys, an object with straight lines between its keys, and a bare number for a
    // constant are all accepted.
    Json::Read(
        R"({"smooth": [[0, 1], [2, 3, 0, 4]], "straight": {"linear": [[0, 1], [2, 5]]}, "constant": -7})", curves,
        error);
    EXPECT_EQ(error, "");
    EXPECT_EQ(curves.smooth, (Curve{{0, 1}, {2, 3, 0, 4}}));
    EXPECT_EQ(curves.straight, Curve::Linear({{0, 1}, {2, 5}}));
    EXPECT_EQ(curves.constant, Curve::Constant(-7));

    Curves copy;
    Json::Read(Json::Write(curves), copy, error);
    EXPECT_EQ(error, "");
    EXPECT_EQ(copy.straight, curves.straight);
}

TEST(Easing, StartsAtZeroAndEndsAtOneWithoutJumps)
{
    // Relies on the easings being numbered from 0 without gaps, with OutElastic as the last; one
    // added after it would not be tested.
    for (int ease = 0; ease <= static_cast<int>(Ease::OutElastic); ++ease)
    {
        EXPECT_NEAR(Evaluate(Ease(ease), 0.0001f), 0, 0.01f) << ease;
        // Many easings join two halves at 0.5, so a jump would show between these two points.
        EXPECT_NEAR(Evaluate(Ease(ease), 0.4999f), Evaluate(Ease(ease), 0.5001f), 0.01f) << ease;
        EXPECT_NEAR(Evaluate(Ease(ease), 0.9999f), 1, 0.01f) << ease;
    }
    // The first half is 4 * t^3, and 4 * 0.25^3 = 0.0625.
    EXPECT_FLOAT_EQ(Evaluate(Ease::InOutCubic, 0.25f), 0.0625f);
    EXPECT_FLOAT_EQ(Evaluate(Ease::Default, 0.5f), 0.75f);
    EXPECT_FLOAT_EQ(Evaluate(Ease::InQuint, 0.5f), 0.03125f);
}
} // namespace
