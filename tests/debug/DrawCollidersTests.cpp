/*
 * Checks the guide lines that two debug components draw around colliders. The first test compares
 * the box around all drawn lines with the bounds of the collider, and the second measures how far
 * the lines reach from the origin. Both read the lines from Drawing::Current().Look() and turn on
 * showsGizmos first.
 */
#include "debug/DrawColliders.h"
#include "engine/camera/Camera.h"
#include "engine/physics/Collider.h"
#include "engine/render/Drawing.h"

#include <gtest/gtest.h>

TEST(DrawCollidersTest, ShowsTheTrueExtentOfCollidersWhileGuideLinesAreShown)
{
    Application application{{.isStepped = true}};
    GameObject::Make("camera").AddComponent<Camera>();
    GameObject& zone = GameObject::Make("zone");
    zone.AddComponent<DrawColliders>().GizmoColor = {0, 1, 0, 1};
    zone.GetTransform().SetPosition({1, 2, 3});
    // The quarter turn and the uneven scale exchange and stretch axes, so lines drawn without them
    // would miss the bounds.
    zone.GetTransform().SetEulerAngles({0, 90, 0});
    zone.GetTransform().SetLocalScale({2, 1, 3});

    const auto expectLinesAround = [](const Collider& collider)
    {
        const std::vector<Render::Line>& lines = Drawing::Current().Look().world.lines;
        ASSERT_FALSE(lines.empty());
        EXPECT_EQ(lines[0].color, (Color{0, 1, 0, 1}));
        // Starts at a point that is really drawn, since a box started at the origin would always
        // contain the origin too.
        Bounds drawn{lines[0].from, {}};
        for (const Render::Line& line : lines)
        {
            drawn.Encapsulate(line.from);
            drawn.Encapsulate(line.to);
        }
        EXPECT_LT(glm::distance(drawn.Min(), collider.GetBounds().Min()), 0.1f);
        EXPECT_LT(glm::distance(drawn.Max(), collider.GetBounds().Max()), 0.1f);
    };

    auto& box = zone.AddComponent<BoxCollider>();
    box.SetCenter({1, 0, 0});
    EXPECT_TRUE(Drawing::Current().Look().world.lines.empty());
    Drawing::Current().showsGizmos = true;
    expectLinesAround(box);
    // Each shape is disabled before the next is tried, so that the lines belong to one collider. A
    // disabled one must draw nothing.
    box.SetEnabled(false);
    EXPECT_TRUE(Drawing::Current().Look().world.lines.empty());

    auto& sphere = zone.AddComponent<SphereCollider>();
    expectLinesAround(sphere);
    sphere.SetEnabled(false);

    auto& capsule = GameObject::Make("child", zone.GetTransform()).AddComponent<CapsuleCollider>();
    capsule.SetHeight(5);
    for (const int axis : {0, 1, 2})
    {
        capsule.SetDirection(axis);
        expectLinesAround(capsule);
    }
    // The capsule sits on a child and the zone's own colliders are disabled, so nothing is left to
    // draw.
    zone.GetComponent<DrawColliders>()->IncludeCollidersInChildren = false;
    EXPECT_TRUE(Drawing::Current().Look().world.lines.empty());
}

TEST(DrawCollidersTest, AZoneIsShownByItsOwnCollider)
{
    Application application{{.isStepped = true}};
    GameObject::Make("camera").AddComponent<Camera>();
    GameObject& zone = GameObject::Make("zone");
    zone.AddComponent(*Types::Find("ZoneGizmosDrawer"));
    Drawing::Current().showsGizmos = true;
    const auto reach = [] // the farthest point that is drawn
    {
        float farthest = 0;
        for (const Render::Line& line : Drawing::Current().Look().world.lines)
            farthest = std::max(farthest, glm::length(line.from));
        return farthest;
    };
    EXPECT_EQ(reach(), 0);
    zone.AddComponent<BoxCollider>().SetSize({2, 4, 4});
    // Half of the size is 1, 2 and 4 / 2 = 2, and the corner is at the root of 1 + 4 + 4, which is
    // 3.
    EXPECT_NEAR(reach(), 3, 0.01f);
    zone.AddComponent<SphereCollider>().SetRadius(5); // the first collider counts
    EXPECT_NEAR(reach(), 5, 0.01f);
}
