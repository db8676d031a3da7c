/*
 * Checks where rectangles end up in the world when the screen, the parent or the source of a copy
 * changes. Sizes and anchored positions are counted in the canvas's own units and world rectangles
 * in pixels, so the two differ once the canvas is scaled. The same place can be read and set
 * through the ordinary transform, whose position is that of the pivot. The tests start on a screen
 * of 1000 by 500.
 */
#include "UiFixture.h"

#include "engine/scene/Template.h"

class Rectangles : public UiFixture
{
};

TEST_F(Rectangles, AnElementKeepsToItsAnchorsWhenTheScreenChanges)
{
    RectTransform& panel = Make<RectTransform>("panel", {0, 0, 0, 0});
    // Leaves a margin of 10 on each side, so the panel's upper right corner is at 990, 490. The
    // corner element hangs 5 inside it: 990 - 5 - 40 = 945 and 490 - 5 - 20 = 465.
    panel.Stretch(10);
    RectTransform& corner = Make<RectTransform>("corner", {0, 0, 40, 20}, panel);
    corner.SetAnchors({1, 1}, {1, 1});
    corner.SetPivot({1, 1});
    corner.SetAnchoredPosition({-5, -5});
    EXPECT_EQ(corner.WorldRect(), (Rect{945, 465, 40, 20}));

    Screen::Current().SetSize({2000, 1000});
    EXPECT_EQ(corner.WorldRect(), (Rect{1945, 965, 40, 20}));
    // The screen is now twice the reference, so margins and sizes double in pixels: 2000 - 2 * 15
    // - 80 = 1890. Size stays 40 by 20 in units.
    canvas->SetReferenceSize({1000, 500});
    EXPECT_EQ(corner.WorldRect(), (Rect{1890, 930, 80, 40}));
    EXPECT_EQ(corner.Size(), Vector2(40, 20));

    // The scale goes by the tighter side, here the width, and leaves 900 units of it; the panel's
    // two margins take 20.
    Screen::Current().SetSize({500, 1000});
    EXPECT_NEAR(panel.Size().x, 1000 * 0.9f - 20, 0.1f) << "a narrow screen still shows a window's width";
    Screen::Current().SetSize({2000, 250});
    EXPECT_NEAR(panel.Size().y, 500 * 0.9f - 20, 0.1f) << "and a low one its height";
}

TEST_F(Rectangles, TheOrdinaryTransformIsTheSamePlace)
{
    RectTransform& frame = Make<RectTransform>("frame", {100, 100, 200, 200});
    RectTransform& icon = Make<RectTransform>("icon", {0, 0, 50, 50}, frame);
    // The pivot is the icon's middle, 25 from the frame's corner at 100.
    EXPECT_EQ(icon.GetTransform().Position(), Vector3(125, 125, 0));
    icon.GetTransform().SetPosition({200, 200, 0});
    EXPECT_EQ(icon.AnchoredPosition(), Vector2(100, 100));

    // A view shown in another parent goes to its middle.
    RectTransform& other = Make<RectTransform>("other", {600, 0, 100, 100});
    // Staying in place changes the anchored position, which now counts from the corner of other at
    // 600, 0: 200 - 600 = -400.
    icon.GetTransform().SetParent(other.GetTransform(), KeepWorld::Yes);
    EXPECT_EQ(icon.GetTransform().Position(), Vector3(200, 200, 0));
    EXPECT_EQ(icon.AnchoredPosition(), Vector2(-400, 200));
    // The local zero is the parent's pivot, the middle of other at 650, 50, and not its corner.
    icon.GetTransform().SetLocalPosition({0, 0, 0});
    EXPECT_EQ(icon.WorldRect(), (Rect{625, 25, 50, 50}));

    // Keeps the anchored position instead of the place in the world, so the icon stands 50 from
    // the corner of the frame.
    icon.GetTransform().SetParent(frame.GetTransform(), KeepWorld::No);
    EXPECT_EQ(icon.AnchoredPosition(), Vector2(50, 50));
    EXPECT_EQ(icon.GetTransform().Position(), Vector3(150, 150, 0));
}

TEST_F(Rectangles, AnElementBuiltApartFitsWhereItIsPut)
{
    auto window = GameObject::MakeDetached("window");
    // There is no parent to measure yet, so the stretching must take effect when the window is
    // added, even though it is hidden.
    window->AddComponent<RectTransform>().Stretch();
    window->SetActive(false);
    // The scene takes over the object and the local pointer is empty from here on, which is why
    // the window is looked up by its name.
    SceneManager::Current().Add(std::move(window), canvas->GetTransform());
    EXPECT_EQ(
        canvas->GetTransform().Find("window")->GetGameObject().GetComponent<RectTransform>()->Size(),
        Vector2(1000, 500));
}

TEST_F(Rectangles, TurnedElementsAreHitWhereTheyAreSeen)
{
    RectTransform& bar = Make<RectTransform>("bar", {100, 100, 200, 20});
    // Turned about its middle at 200, 110, the bar covers x from 190 to 210 and y from 10 to 210.
    // The second point lies in the unturned rectangle and must miss.
    bar.GetTransform().SetLocalEulerAngles({0, 0, 90});
    EXPECT_TRUE(bar.Contains({200, 190}));
    EXPECT_FALSE(bar.Contains({280, 110}));
}

TEST_F(Rectangles, ACopyStandsUnderItsParentAsItsSourceStoodOrWhereItIsPut)
{
    RectTransform& source = Make<RectTransform>("cell", {100, 100, 50, 50});
    Make<RectTransform>("icon", {5, 5, 20, 20}, source);
    RectTransform& frame = Make<RectTransform>("frame", {500, 0, 300, 300});
    const auto rect = [](GameObject& object) { return object.GetComponent<RectTransform>(); };

    // The copy keeps its offset of 100, 100 from the parent's corner, and the new parent starts at
    // 500, 0.
    GameObject& copy = Instantiate(source.GetGameObject(), frame.GetTransform());
    EXPECT_EQ(rect(copy)->WorldRect(), (Rect{600, 100, 50, 50}));
    EXPECT_EQ(rect(copy.GetTransform().Child(0)->GetGameObject())->WorldRect(), (Rect{605, 105, 20, 20}));

    // A position given here is one in the world, so the frame's own place isn't added to it.
    GameObject& placed =
        Instantiate(source.GetGameObject(), {700, 200, 0}, glm::identity<Quaternion>(), frame.GetTransform());
    EXPECT_EQ(placed.GetTransform().Position(), Vector3(700, 200, 0));
}
