#include "engine/Application.h"
#include "engine/physics/Mesh.h"
#include "engine/render/Fonts.h"
#include "engine/render/OpenGl.h"
#include "engine/render/Window.h"
#include "engine/scene/Asset.h"
#include "ProjectFolder.h"

#include <glm/gtc/matrix_transform.hpp>
#include <gtest/gtest.h>

using namespace Render;

// All tests share one window, because opening it takes longer than drawing.
class WindowPictures : public testing::Test
{
protected:
    static void SetUpTestSuite()
    {
        try
        {
            _window = std::make_unique<Window>(Window::Settings{.width = 200, .height = 100, .hidden = true});
        }
        catch (const std::exception& error)
        {
            _reason = error.what();
        }
    }
    static void TearDownTestSuite() { _window.reset(); }

    void SetUp() override
    {
        if (!_window)
            GTEST_SKIP() << _reason;
        _picture.world.camera.background = Background::Color;
        _picture.world.camera.backgroundColor = {0, 0, 1, 1};
        _picture.world.camera.projection = glm::perspective(glm::radians(60.f), 2.f, 0.1f, 100.f);
    }

    // The nearest plain colour as a letter, so that failures are easy to read.
    char ColorAt(int x, int y) const
    {
        const Color pixel = _window->PixelAt(x, y);
        const bool red = pixel.r > 0.5f, green = pixel.g > 0.5f, blue = pixel.b > 0.5f;
        return "-bgcrmyw"[red * 4 + green * 2 + blue];
    }

    static std::unique_ptr<Window> _window;
    static std::string _reason;
    static Meshes _meshes; // the window remembers those of earlier tests
    Picture _picture;
};

std::unique_ptr<Window> WindowPictures::_window;
std::string WindowPictures::_reason;
Meshes WindowPictures::_meshes;

TEST_F(WindowPictures, NearShapesHideFarOnesAndRightIsRight)
{
    const auto add = [&](MeshId mesh, Vector3 position, Vector3 size, Color color)
    {
        const Matrix4 matrix = glm::scale(glm::translate(Matrix4(1), position), size);
        _picture.world.instances.push_back({.mesh = mesh, .matrix = matrix, .color = color, .glow = 1});
    };
    add(MeshId::Box, {0, 0, 5}, {1, 1, 1}, {1, 0, 0, 1});
    add(MeshId::Box, {0, 0, 9}, {4, 4, 1}, {0, 1, 0, 1});
    add(MeshId::Capsule, {2, 1, 5}, {1, 2, 1}, {1, 1, 1, 1});
    // A triangle that is clockwise for the camera; the second one faces away and isn't seen.
    const MeshId front = _meshes.Add({.positions = {{0, 0, 0}, {0, 1, 0}, {1, 0, 0}}, .indices = {0, 1, 2}});
    const MeshId back = _meshes.Add({.positions = {{0, 0, 0}, {0, 1, 0}, {1, 0, 0}}, .indices = {0, 2, 1}});
    add(front, {-4, 0, 5}, {1, 1, 1}, {1, 1, 0, 1});
    add(back, {-4, -2, 5}, {1, 1, 1}, {1, 1, 0, 1});
    _window->Draw(_picture, _meshes);

    const auto at = [&](Vector3 place) { // 60 degrees over 100 pixels
        const float unit = 50 / std::tan(glm::radians(30.f)) / place.z;
        return ColorAt(int(100 + place.x * unit), int(50 - place.y * unit));
    };
    EXPECT_EQ(at({0, 0, 4.5f}), 'r');
    EXPECT_EQ(at({1.5f, 1.5f, 8.5f}), 'g');
    EXPECT_EQ(at({2, 1.9f, 5}), 'w');
    EXPECT_EQ(at({2.48f, 1.98f, 5}), 'b') << "the ends of a capsule are round";
    EXPECT_EQ(at({-3.8f, 0.2f, 5}), 'y');
    EXPECT_EQ(at({-3.8f, -1.8f, 5}), 'b');
}

TEST_F(WindowPictures, ThingsThatHideTheSubjectFadeUnlessTheyAreWalls)
{
    const auto add = [&](Vector3 position, Vector3 size, Color color, bool fades)
    {
        const Matrix4 matrix = glm::scale(glm::translate(Matrix4(1), position), size);
        _picture.world.instances.push_back({.matrix = matrix, .color = color, .glow = 1, .fades = fades});
    };
    _picture.world.camera.hasSubject = true;
    _picture.world.camera.subject = {0, 0, 8};
    add({0, 0, 8}, {1, 1, 1}, {1, 0, 0, 1}, false);
    add({0, 0, 5}, {1, 1, 0.2f}, {1, 1, 1, 1}, false); // a small thing
    add({0, 0, 4}, {9, 9, 0.2f}, {0, 1, 0, 1}, true);  // a tree
    _window->Draw(_picture, _meshes);
    EXPECT_EQ(ColorAt(100, 50), 'r');
    EXPECT_EQ(ColorAt(30, 50), 'b') << "the whole crown gives way";
    EXPECT_EQ(ColorAt(5, 50), 'g');
    EXPECT_EQ(ColorAt(100, 95), 'g') << "things below the feet hide nothing";
    _picture.world.instances.back().outline = {1, 1, 1, 1}; // the player aims at it
    _window->Draw(_picture, _meshes);
    EXPECT_EQ(ColorAt(100, 50), 'r');
    EXPECT_EQ(ColorAt(30, 50), 'g');
    _picture.world.instances.back().outline = {};
    _picture.world.instances.back().fades = false; // a wall
    _window->Draw(_picture, _meshes);
    EXPECT_EQ(ColorAt(100, 50), 'g');
}

TEST_F(WindowPictures, WhatGivesWayCanStillBeMadeOut)
{
    const auto shareAt = [&](int x, int y) { return _window->PixelAt(x, y).g; }; // of the thing, before blue
    _picture.world.camera.hasSubject = true;
    _picture.world.camera.subject = {0, 0, 8};
    Instance& thing = _picture.world.instances.emplace_back();
    thing = {.color = {0, 1, 0, 1}, .glow = 1, .isMassive = true, .fades = true};
    thing.matrix = glm::scale(glm::translate(Matrix4(1), {0, 0, 4}), {1, 12, 1}); // a trunk, from below the feet
    _window->Draw(_picture, _meshes);
    const float middle = shareAt(100, 50);
    EXPECT_GT(middle, 0.05f);
    EXPECT_LT(middle, 0.4f);
    EXPECT_NEAR(shareAt(100, 95), middle, 0.1f) << "its foot looks like a stump";
    EXPECT_NEAR(shareAt(100, 5), middle, 0.1f);

    thing = {.color = {0, 1, 0, 1}, .glow = 1, .fades = true};
    thing.matrix = glm::scale(glm::translate(Matrix4(1), {0, 0, 4}), {9, 9, 0.2f}); // a wall
    _window->Draw(_picture, _meshes);
    EXPECT_LT(shareAt(100, 50), 0.3f) << "it veils the player";
    EXPECT_GT(shareAt(40, 50), 0.35f) << "whoever is inside takes himself to be outdoors";

    thing = {.color = {0, 1, 0, 1}, .glow = 1, .isClosed = true, .vanished = 1, .fades = true};
    thing.matrix = glm::scale(glm::translate(Matrix4(1), {0, 0, 4}), {9, 9, 1}); // a house
    _window->Draw(_picture, _meshes);
    EXPECT_GT(shareAt(100, 50), 0.05f);
    EXPECT_LT(shareAt(100, 50), 0.4f);
}

TEST_F(WindowPictures, ARoomsWallBesideThePlayerStaysSoThatItsDoorShows)
{
    _picture.world.camera.hasSubject = true;
    _picture.world.camera.subject = {0, 0, 8};
    const std::vector<Vector3> front{{-2, -3, 3}, {-2, 3, 3}, {2, 3, 3}, {2, -3, 3}}; // between the eye and the player
    const std::vector<Vector3> left{{-2, -3, 3}, {-2, 3, 3}, {-2, 3, 10}, {-2, -3, 10}}; // seen from inside
    MeshData walls{.positions = front, .indices = {0, 1, 2, 0, 2, 3, 4, 5, 6, 4, 6, 7}};
    walls.positions.insert(walls.positions.end(), left.begin(), left.end());
    const MeshId room = _meshes.Add(walls);
    _picture.world.instances = {{.mesh = room, .color = {0, 1, 0, 1}, .glow = 1, .fades = true}};
    _window->Draw(_picture, _meshes);
    const int beside = 76, otherSide = 124; // pixels, a little nearer to the eye than the player is
    EXPECT_EQ(ColorAt(beside, 50), 'g');
    EXPECT_EQ(ColorAt(otherSide, 50), 'b');
    EXPECT_EQ(ColorAt(100, 50), 'b') << "it hides the player";
}

TEST_F(WindowPictures, NothingHangsInARoomWhereItsWallGivesWay)
{
    _picture.world.camera.hasSubject = true;
    _picture.world.camera.subject = {0, 0, 8};
    MeshData walls;
    const auto addWall = [&](const Vector3& from, const Vector3& to)
    {
        const auto first = uint32_t(walls.positions.size());
        const Vector3 up(0, 6, 0);
        walls.positions.insert(walls.positions.end(), {from, from + up, to + up, to});
        for (const uint32_t corner : {0, 1, 2, 0, 2, 3})
            walls.indices.push_back(first + corner);
    };
    addWall({-3, -3, 6}, {3, -3, 6});     // between the eye and the player
    addWall({-1, -3, 6.2f}, {-1, -3, 7}); // the end of a stone in it, which faces the player
    addWall({5, -3, 11}, {6, -3, 11});    // the far side, out of the way
    const MeshId room = _meshes.Add(walls);
    _picture.world.instances = {{.mesh = room, .color = {0, 1, 0, 1}, .glow = 1, .fades = true}};
    _window->Draw(_picture, _meshes);
    for (int x = 70; x <= 130; ++x)
        EXPECT_LT(_window->PixelAt(x, 40).g, 0.05f) << x;
    EXPECT_GT(_window->PixelAt(100, 63).g, 0.2f) << "nobody sees where the wall stands";
}

TEST_F(WindowPictures, AnOutlineOnTopAlsoShowsInFrontOfAnotherOutlinedThing)
{
    const auto at = [](Vector3 position, Vector3 size)
    { return glm::scale(glm::translate(Matrix4(1), position), size); };
    _picture.world.instances = {
        {.matrix = at({0, 0, 5}, {4, 4, 1}), .color = {1, 0, 0, 1}, .glow = 1, .outline = {1, 1, 0, 1}},
        {.matrix = at({0, 0, 9}, {2, 2, 1}), .color = {1, 1, 1, 1}, .glow = 1, .outline = {0, 1, 0, 1}}};
    const int rim = 111, middle = 100; // pixels; the thing behind ends at 110
    for (const bool isOnTop : {false, true})
    {
        _picture.world.instances.back().isOutlineOnTop = isOnTop;
        _window->Draw(_picture, _meshes);
        EXPECT_EQ(ColorAt(rim, 50), isOnTop ? 'g' : 'r');
        EXPECT_EQ(ColorAt(middle, 50), 'r');
    }
}

TEST_F(WindowPictures, AnOutlineOnTopEndsAtTheGroundEvenWhereAFigureHidesThat)
{
    const auto at = [](Vector3 position, Vector3 size)
    { return glm::scale(glm::translate(Matrix4(1), position), size); };
    _picture.world.instances = {
        {.matrix = at({1.5f, 0, 3}, {3, 4, 1}), .color = {1, 0, 0, 1}, .glow = 1}, // hides the right half
        {.mesh = MeshId::Cylinder, .matrix = at({0, -5, 7}, {9, 10, 1}), .color = {0, 0, 0, 1}, .isGround = true},
        {.matrix = at({0, 0, 9}, {2, 4, 1}),
         .color = {1, 1, 1, 1},
         .glow = 1,
         .outline = {0, 1, 0, 1},
         .isOutlineOnTop = true,
         .showsBodyOnTop = true}};
    _window->Draw(_picture, _meshes);
    const int left = 88, right = 111, above = 40, below = 60; // pixels
    EXPECT_EQ(ColorAt(left, above), 'g');
    EXPECT_EQ(ColorAt(right, above), 'g');
    EXPECT_EQ(ColorAt(left, below), '-');
    EXPECT_EQ(ColorAt(right, below), 'r');
    EXPECT_EQ(ColorAt(95, 51), 'g') << "it is closed along the ground";
    EXPECT_EQ(ColorAt(95, below), '-') << "its body";
}

TEST_F(WindowPictures, APreviewBehindAWallShowsItsBodyThere)
{
    const auto at = [](Vector3 position, Vector3 size)
    { return glm::scale(glm::translate(Matrix4(1), position), size); };
    _picture.world.instances = {
        {.matrix = at({0, 0, 5}, {4, 4, 1}), .color = {1, 0, 0, 1}, .glow = 1},
        {.matrix = at({0, 0, 9}, {2, 2, 1}), .color = {0, 1, 0, 1}, .outline = {0, 1, 0, 1}, .isOutlineOnTop = true}};
    for (const bool showsBody : {false, true})
    {
        _picture.world.instances.back().showsBodyOnTop = showsBody;
        _window->Draw(_picture, _meshes);
        EXPECT_EQ(_window->PixelAt(100, 50).g > 0.2f, showsBody);
        EXPECT_EQ(_window->PixelAt(85, 50).g > 0.2f, false) << "the wall beside it";
    }
}

TEST_F(WindowPictures, VanishingThingsFadeEvenlyAndKeepTheirShadow)
{
    const auto at = [](Vector3 position, Vector3 size)
    { return glm::scale(glm::translate(Matrix4(1), position), size); };
    _picture.world.sun = {.direction = {0, -1, 0}, .color = {1, 1, 1, 1}, .intensity = 1, .shadowDistance = 30};
    _picture.world.instances = {
        {.matrix = at({0, -2, 8}, {30, 0.2f, 30}), .color = {1, 1, 1, 1}},
        {.matrix = at({0, 2, 8}, {8, 1, 6}), .color = {1, 0, 0, 1}, .glow = 1, .vanished = 1}};
    _window->Draw(_picture, _meshes);
    EXPECT_EQ(_window->PixelAt(100, 15).r, 0);
    EXPECT_LT(_window->PixelAt(100, 70).r, _window->PixelAt(10, 70).r * 0.8f);
    _picture.world.instances.back().vanished = 0.5f;
    _window->Draw(_picture, _meshes);
    EXPECT_NEAR(_window->PixelAt(100, 15).r, 0.5f, 0.05f);
}

TEST_F(WindowPictures, TheShadowOfAFigureBeginsAtItsFeet)
{
    MeshData boot{.isSkin = true};
    for (int corner = 0; corner < 8; ++corner)
        boot.positions.push_back(Vector3(corner & 1, corner >> 1 & 1, corner >> 2) - 0.5f);
    boot.indices = {0, 2, 1, 1, 2, 3, 5, 7, 4, 4, 7, 6, 4, 6, 0, 0, 6, 2,
                    1, 3, 5, 5, 3, 7, 2, 6, 3, 3, 6, 7, 4, 0, 5, 5, 0, 1};
    const auto at = [](Vector3 position, Vector3 size)
    { return glm::scale(glm::translate(Matrix4(1), position), size); };
    _picture.world.sun = {.direction = {1, -1, 0}, .color = {1, 1, 1, 1}, .intensity = 1, .shadowDistance = 40};
    _picture.world.camera.view = glm::lookAt(Vector3(0, 2, -0.3f), Vector3(0, 0, 0), Vector3(0, 1, 0));
    _picture.world.instances = {
        {.matrix = at({0, -0.1f, 0}, {30, 0.2f, 30}), .color = {1, 1, 1, 1}},
        {.mesh = _meshes.Add(boot), .matrix = at({0, 0.05f, 0}, {0.2f, 0.1f, 0.2f}), .color = {1, 0, 0, 1}}};
    _window->Draw(_picture, _meshes);
    const Matrix4 seen = _picture.world.camera.projection * _picture.world.camera.view;
    const auto brightness = [&](float x)
    {
        const Vector4 place = seen * Vector4(x, 0, 0, 1);
        return _window->PixelAt(int(100 + 100 * place.x / place.w), int(50 - 50 * place.y / place.w)).g;
    };
    const float lit = brightness(-0.5f);
    for (const float x : {0.13f, 0.15f, 0.17f})
        EXPECT_LT(brightness(x), lit * 0.92f) << x;
}

TEST_F(WindowPictures, TheWallAheadStaysWholeHoweverCloseTheSubjectStandsToIt)
{
    _picture.world.camera.hasSubject = true;
    _picture.world.camera.subject = {-0.4f, -0.7f, 1.8f}; // the camera's position while aiming with a bow
    const Matrix4 wall = glm::scale(glm::translate(Matrix4(1), {0, 0, 2.3f}), {9, 9, 0.2f});
    _picture.world.instances = {{.matrix = wall, .color = {0, 1, 0, 1}, .glow = 1, .fades = true}};
    _window->Draw(_picture, _meshes);
    for (int y = 2; y < 100; y += 5)
        for (int x = 2; x < 200; x += 5)
            ASSERT_EQ(ColorAt(x, y), 'g') << x << ", " << y;
}

TEST_F(WindowPictures, AHouseStaysWholeForASubjectAtItsDoorOrFacingItsWall)
{
    const MeshId house = _meshes.Add({});
    _picture.world.instances = {{.mesh = house, .color = {0, 1, 0, 1}, .glow = 1, .fades = true}};
    _picture.world.camera.hasSubject = true;
    // A wall, and a part of the same house that reaches in front of the subject.
    const auto expectWhole = [&](Vector3 subject, float wall, float before)
    {
        _picture.world.camera.subject = subject;
        _meshes.Replace(
            house,
            {.positions = {{-9, -9, wall}, {-9, 9, wall}, {9, 9, wall}, {9, -9, wall}, {9, 9, before}, {9, 9, wall}},
             .indices = {0, 1, 2, 0, 2, 3, 2, 4, 5}});
        _window->Draw(_picture, _meshes);
        for (int y = 2; y < 100; y += 5)
            for (int x = 2; x < 200; x += 5)
                ASSERT_EQ(ColorAt(x, y), 'g') << x << ", " << y;
    };
    expectWhole({0, -2, 3.6f}, 4.2f, 3);
    expectWhole({-0.3f, -0.7f, 1.2f}, 1.8f, -5);
}

TEST_F(WindowPictures, ACrownBesideTheSubjectIsNoEmptyShell)
{
    _picture.world.camera.hasSubject = true;
    _picture.world.camera.subject = {0, 0, 8};
    const auto seen = [&](float distance, bool isMassive)
    {
        const Matrix4 matrix = glm::scale(glm::translate(Matrix4(1), {3, 0, distance}), {5, 5, 5});
        _picture.world.instances = {
            {.matrix = matrix, .color = {0, 1, 0, 1}, .glow = 1, .isMassive = isMassive, .fades = true}};
        _window->Draw(_picture, _meshes);
        return ColorAt(124, 50);
    };
    EXPECT_EQ(seen(9, false), 'g') << "a house beside the subject hides nothing";
    EXPECT_EQ(seen(9, true), 'g') << "its far side shows where the near one gives way";
    EXPECT_EQ(seen(5.6f, true), 'b') << "nothing of the crown is left in the air";
}

TEST_F(WindowPictures, TheUiLiesOnTopInItsOrderAndInsideItsClip)
{
    UiList& ui = _picture.ui;
    ui.clip = {0, 0, 60, 100};
    ui.AddBox({10, 10, 80, 40}, {.color = {1, 0, 0, 1}, .radius = 10});
    ui.AddBox({30, 20, 10, 10}, {.color = {0, 1, 0, 1}});
    ui.clip = {0, 0, 200, 100};
    const float width = TextWidth("Щ", 40, true);
    ui.AddText({100, 10}, "ЩЩ", 40, {1, 1, 1, 1}, true);
    ui.placement = Placement::About({150, 80}, 90);
    ui.AddBox({140, 78, 20, 4}, {.color = {1, 1, 0, 1}});
    _window->Draw(_picture, _meshes);

    EXPECT_EQ(ColorAt(20, 30), 'r');
    EXPECT_EQ(ColorAt(11, 11), 'b') << "a round corner";
    EXPECT_EQ(ColorAt(35, 25), 'g');
    EXPECT_EQ(ColorAt(70, 30), 'b') << "outside the clip";
    EXPECT_EQ(ColorAt(150, 72), 'y') << "turned upright";
    EXPECT_EQ(ColorAt(158, 80), 'b');
    // The letters' strokes reach as far as their measured width, and no further.
    int last = 0;
    for (int x = 100; x < 200; ++x)
        for (int y = 10; y < 50; ++y)
            if (ColorAt(x, y) == 'w')
                last = x;
    EXPECT_NEAR(float(last), 100 + 2 * width, 5);
}

TEST_F(WindowPictures, FiltersCoverTheWorldButNotTheUi)
{
    _picture.world.grayscale = 1;
    _picture.world.screenColor = {1, 0, 0, 0.8f};
    _picture.ui.AddBox({0, 0, 50, 50}, {.color = {0, 1, 0, 1}});
    _window->Draw(_picture, _meshes);
    EXPECT_EQ(ColorAt(100, 80), 'r');
    EXPECT_NEAR(_window->PixelAt(100, 80).b, 0.2f * 0.11f, 0.01f);
    EXPECT_EQ(ColorAt(20, 20), 'g');
}

TEST_F(WindowPictures, TheWorldCanBeDrawnSmallerThanTheUi)
{
    _picture.world.instances.push_back(
        {.matrix = glm::translate(Matrix4(1), {1, 0, 5}), .color = {1, 0, 0, 1}, .glow = 1});
    _picture.ui.AddBox({0, 0, 1, 1}, {.color = {0, 1, 0, 1}});
    _picture.world.resolution = 25;
    _window->Draw(_picture, _meshes);
    EXPECT_EQ(ColorAt(119, 50), 'r');
    EXPECT_EQ(ColorAt(80, 50), 'b');
    const Color edge = _window->PixelAt(107, 50); // softened over the four pixels that show one pixel of the world
    EXPECT_GT(edge.r * edge.b, 0.02f);
    EXPECT_EQ(ColorAt(0, 0), 'g');
    EXPECT_EQ(ColorAt(2, 0), 'b');
}

TEST_F(WindowPictures, EachOfManyLampsLightsWhatIsBesideIt)
{
    _picture.world.ambientSky = _picture.world.ambientGround = {0, 0, 0, 1};
    _picture.world.sun.intensity = 0;
    _picture.world.fog = {.end = 0};
    constexpr int count = 16;
    const auto placeOf = [](int i) { return float(i * 2 - count + 1) * 0.6f; };
    for (int i = 0; i < count; ++i)
    {
        const Matrix4 matrix = glm::scale(glm::translate(Matrix4(1), {placeOf(i), 0, 10}), {0.8f, 0.8f, 0.8f});
        _picture.world.instances.push_back({.matrix = matrix, .color = {1, 0, 0, 1}});
        _picture.world.lights.push_back({.position = {placeOf(i), 0, 9}, .range = 1.5f, .intensity = 3});
    }
    _window->Draw(_picture, _meshes);
    for (int i = 0; i < count; ++i)
        EXPECT_EQ(ColorAt(100 + int(placeOf(i) * 9), 50), 'r') << i;
}

TEST_F(WindowPictures, WaterMirrorsWhatStandsAboveIt)
{
    const auto add = [&](MeshId mesh, Vector3 position, Vector3 size, Color color)
    {
        const Matrix4 matrix = glm::scale(glm::translate(Matrix4(1), position), size);
        return &_picture.world.instances.emplace_back(
            Instance{.mesh = mesh, .matrix = matrix, .color = color, .glow = 1});
    };
    add(MeshId::Box, {0, 2, 12}, {2, 4, 1}, {1, 0, 0, 1});
    Instance* const sea = add(MeshId::Plane, {0, 0, 0}, {100, 1, 100}, {0, 0, 1, 1});
    sea->surface = Surface::Water;
    Camera& camera = _picture.world.camera;
    camera.view = glm::translate(Matrix4(1), {0, -1, 0});
    const auto redOf = [&](int size)
    {
        _picture.world.water.reflection = {
            .size = size, .view = camera.view * glm::scale(Matrix4(1), {1, -1, 1}), .projection = camera.projection};
        _window->Draw(_picture, _meshes);
        _window->Draw(_picture, _meshes);
        return _window->PixelAt(100, 68).r; // in front of the foot of the box
    };
    EXPECT_GT(redOf(128), redOf(0) + 0.15f);
}

TEST_F(WindowPictures, FoamCoversThingsJustBelowTheWaterButNotTheBackOfASwimmer)
{
    const Application application{{.dataFolder = PROJECT_FOLDER "/data", .isStepped = true}};
    MeshData back = Assets::Current().Find<Mesh>("Skins/CastawayManTorso")->Data();
    for (Color& color : back.colors)
        color = {1, 0, 0, 1};
    Camera& camera = _picture.world.camera;
    camera.seesDepth = true;
    camera.view = glm::lookAt(Vector3(0, 4, -2), Vector3(0, 0, 0), Vector3(0, 1, 0));
    camera.projection = glm::perspective(glm::radians(20.f), 2.f, 0.1f, 100.f);
    const Matrix4 sea = glm::scale(Matrix4(1), {100, 1, 100});
    const auto countWhite = [&](bool isSkin)
    {
        back.isSkin = isSkin;
        const Matrix4 afloat = glm::rotate(glm::translate(Matrix4(1), {0, -0.2f, 0}), glm::radians(90.f), {1, 0, 0});
        _picture.world.instances = {
            {.mesh = _meshes.Add(back), .matrix = afloat, .glow = 1},
            {.mesh = MeshId::Plane, .matrix = sea, .color = {0, 0, 1, 1}, .surface = Surface::Water}};
        int count = 0;
        for (int second = 0; second < 20; ++second)
        {
            _picture.world.time = float(second);
            _window->Draw(_picture, _meshes);
            for (int y = 0; y < 100; ++y)
                for (int x = 0; x < 200; ++x)
                    count += ColorAt(x, y) == 'w';
        }
        return count;
    };
    const bool isSkin = back.isSkin;
    EXPECT_GT(countWhite(false), 1000);
    EXPECT_EQ(countWhite(isSkin), 0);
}

TEST_F(WindowPictures, NoShaderIsLeftToBuildOnceThePlayerSeesTheWorld)
{
    _picture.world.visible = false;
    for (int i = 0; i < 30; ++i)
        _window->Draw(_picture, _meshes);
    const int before = ProgramsMade();

    World& world = _picture.world;
    world.visible = true;
    world.camera.background = Background::Sky;
    world.camera.hasSubject = true;
    world.camera.subject = {0, 0, 20};
    world.particles.push_back({.position = {0, 0, 3}});
    for (const float alpha : {0.5f, 1.f})
        for (const Surface surface : {Surface::Solid, Surface::Ground, Surface::Metal, Surface::Water})
            for (const float x : {0.f, 4.f}) // in front of the subject, and beside it
                world.instances.push_back(
                    {.matrix = glm::translate(Matrix4(1), {x, 0, 9}),
                     .color = {1, 1, 1, alpha},
                     .outline = {1, 1, 1, 1},
                     .surface = surface});
    for (const bool isDay : {true, false})
        for (const int mirror : {0, 64})
            for (int lamps = 0; lamps < 10; ++lamps)
            {
                world.sun.intensity = isDay;
                world.camera.seesDepth = lamps % 2;
                world.water.reflection = {
                    .size = mirror, .view = world.camera.view, .projection = world.camera.projection};
                world.lights.assign(size_t(lamps), {.position = {0, 0, 8}});
                _window->Draw(_picture, _meshes);
            }
    EXPECT_EQ(ProgramsMade(), before);
}

TEST_F(WindowPictures, DustIsDarkAtNightUnlessALampIsNear)
{
    World& world = _picture.world;
    world.ambientSky = world.ambientGround = {0.2f, 0.2f, 0.2f, 1};
    world.sun.intensity = 0;
    world.particles = {{.position = {0, 0, 3}, .size = 2, .color = {1, 1, 1, 1}}};
    const auto shade = [&]
    {
        _window->Draw(_picture, _meshes);
        return _window->PixelAt(100, 50).r;
    };
    const float night = shade();
    world.lights = {{.position = {1, 0, 3}, .range = 5, .color = {1, 1, 1, 1}, .intensity = 1}};
    const float lamp = shade();
    world.lights = {};
    world.sun.intensity = 1.2f;
    const float day = shade();
    EXPECT_LT(night, day * 0.5f);
    EXPECT_GT(lamp, night * 1.3f);
    EXPECT_LT(lamp, day);
}

TEST_F(WindowPictures, TellsWhatTheKeyboardCallsItsLetters)
{
    std::string names;
    WindowEvent event;
    while (_window->NextEvent(event))
        if (event.kind == WindowEvent::Kind::KeyNamed)
        {
            EXPECT_EQ(NameOf(event.key), event.text); // without a keyboard, the US layout
            names += event.text;
        }
    EXPECT_EQ(names.size(), 26u);
}
