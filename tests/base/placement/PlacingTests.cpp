/*
 * Tests how the player puts down what he holds, from the hot bar through the preview to the object
 * that stands in the world. Equipping an item makes the builder show a preview, each run of the
 * application moves it to where the player looks, and a click or PlaceObject turns it into a world
 * object and takes one item from the cell. The tests therefore change the scene, let the
 * application run, and only then read CanPlace or the preview's position. Items go through hot bar
 * cells 1 to 3, and the fixture starts with campfires in 1 and 2.
 */
#include "base/building/PlaceButtons.h"
#include "base/placement/PlacementModel.h"
#include "base/placement/PlayerBuilder.h"
#include "control/ControlTest.h"
#include "control/player/PlayerMovementModel.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/WorldObjectID.h"
#include "engine/camera/VirtualCamera.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Label.h"
#include "items/containers/ItemsContainer.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemDatabase.h"
#include "items/definitions/ItemsDB.h"
#include "persistence/StorageModel.h"
#include "ui/localization/LocalizationModel.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/environment/CoreEnvironmentModel.h"
#include "world/objects/WorldObjectCreator.h"
#include "world/objects/WorldObjectsModel.h"

using namespace Game::Models;
using Game::Views::PlaceButtonView;
using Game::Views::RotateButtonView;
using Sundrift::Building::BuildingPiece;
using Sundrift::Building::PlayerBuilder;

namespace
{
// The player stands on a wide floor, with two campfires in the hot bar and the first one in hand.
class PlacingTest : public ControlTest
{
protected:
    PlacingTest()
    {
        // The pieces treat ground and other surfaces differently, as the test of the walls' feet
        // shows, so the floor has to count as terrain from the start.
        SceneManager::Current().FindByName("Floor")->SetLayer(Layers::Terrain);
        Hold(1, "items_campfire");
        Cells().SetCell(2, Find<ItemsDB>()->GetItem("items_campfire").Id, 1);
        application.Run(1); // until the camera has moved to the player's side
    }
    // Replaces whatever the cell held with a single item and then equips it. Tests that need a
    // stack set the cell themselves.
    void Hold(int cell, const char* item)
    {
        Cells().SetCell(cell, Find<ItemsDB>()->GetItem(item).Id, 1);
        Find<HotBarModel>()->Equp(cell);
    }
    static Game::ItemsContainer& Cells() { return Find<HotBarModel>()->ItemsContainer(); }
    static Ref<PlayerBuilder> Builder() { return SceneManager::Current().FindObjectOfType<PlayerBuilder>(); }
    template <class T>
    static bool IsShown()
    {
        return static_cast<bool>(SceneManager::Current().FindObjectOfType<T>());
    }
    // Sums up the preview and the two buttons in one string, so a single comparison covers all
    // three: "preview place rotate" when something can be handled, and an empty string when
    // nothing is shown.
    static std::string Shown()
    {
        std::string shown = Builder()->IsPreviewExists() ? "preview" : "";
        shown += IsShown<PlaceButtonView>() ? " place" : "";
        return shown + (IsShown<RotateButtonView>() ? " rotate" : "");
    }
    static std::size_t Standing(WorldObjectID kind = WorldObjectID::CampFire)
    {
        return Find<WorldObjectsModel>()->SaveableObjectModels[kind].size();
    }
    // Runs on for a moment after the click, so that callers can check its results at once.
    void Press(const Ref<Component>& button)
    {
        Click(button);
        application.Run(0.1);
    }
    void PressPlace() { Press(SceneManager::Current().FindObjectOfType<PlaceButtonView>()); }
};
} // namespace

TEST_F(PlacingTest, AHeldItemIsPutDownOnce)
{
    EXPECT_EQ(Shown(), "preview place rotate");
    EXPECT_EQ(Standing(), 0u);
    const Transform& preview = Builder()->PreviewPiece()->GetTransform();
    EXPECT_NEAR(preview.Position().y, 0, 0.01f);
    // Inactive colliders are searched for as well, so a preview may not even carry one that is
    // switched off.
    EXPECT_FALSE(preview.GetGameObject().GetComponentInChildren<Collider>(true));
    EXPECT_TRUE(Builder()->CanPlace());

    const float heading = preview.EulerAngles().y;
    // The angles are totals since the start: each press adds 90, and DeltaAngle keeps the
    // comparison right when the sum passes 360.
    for (const float turned : {90.0f, 180.0f})
    {
        Press(SceneManager::Current().FindObjectOfType<RotateButtonView>());
        EXPECT_NEAR(Math::DeltaAngle(heading + turned, preview.EulerAngles().y), 0, 0.1f);
    }
    // A copy, since the preview is gone once the item has been put down.
    const Vector3 place = preview.Position();
    PressPlace();
    ASSERT_EQ(Standing(), 1u);
    const auto fire = Find<WorldObjectsModel>()->SaveableObjectModels[WorldObjectID::CampFire].front();
    EXPECT_LT(Math::Distance(fire->GetTransform().Position(), place), 0.01f);
    EXPECT_NEAR(Math::DeltaAngle(heading + 180, fire->GetTransform().EulerAngles().y), 0, 0.1f);
    EXPECT_TRUE(Cells().IsEmptyCell(1));
    EXPECT_EQ(Shown(), "");

    Find<HotBarModel>()->Equp(2); // the other one finds its place taken
    application.Run(0.1);
    EXPECT_FALSE(Builder()->CanPlace());
    PressPlace();
    EXPECT_EQ(Standing(), 1u);
    EXPECT_FALSE(Cells().IsEmptyCell(2));
    // The first fire still stands where the preview was, so the player moves on before the second
    // one can be placed.
    player->SetPosition(Place() + Vector3(0, 0, 5));
    application.Run(0.2);
    Click(MouseButton::Left, {100, 300}); // a click beside the buttons
    application.Run(0.1);
    EXPECT_EQ(Standing(), 2u);
    EXPECT_TRUE(Cells().IsEmptyCell(2));
}

TEST_F(PlacingTest, NothingIsPutDownWhollyUnderTheSea)
{
    // Sets the water first and then takes the item anew, so each answer belongs to a fresh preview
    // at that depth.
    const auto canPlace = [&](const char* item, float depth)
    {
        Find<PlayerMovementModel>()->ChangeWaterOffset(depth);
        Hold(1, item);
        application.Run(0.2);
        return Builder()->IsPreviewExists() && Builder()->CanPlace();
    };
    for (const char* const item : {"items_box_wooden_small", "items_campfire", "trap_bear"})
    {
        // Each item is tried at both depths: 0.1 leaves part of it above the water, 1 covers it
        // wholly.
        EXPECT_TRUE(canPlace(item, 0.1f)) << item;
        EXPECT_FALSE(canPlace(item, 1)) << item;
    }
    // The loop ends with the bear trap in hand at depth 1, so this press must be refused.
    PressPlace();
    EXPECT_FALSE(Cells().IsEmptyCell(1)) << "it stays in the hand";
    // The high wall still rises out of water in which the low things disappear, so the same depth
    // does not stop it.
    EXPECT_TRUE(canPlace("defense_wall_wood_high", 1));
    Find<CoreEnvironmentModel>()->SetWaterActive(false); // as in a cave
    EXPECT_TRUE(canPlace("items_box_wooden_small", 1));
}

TEST_F(PlacingTest, AStackOfWallsIsPutDownOneByOne)
{
    // The cell is already in hand from the fixture, so the preview has to follow the new content
    // without being equipped again.
    Cells().SetCell(1, Find<ItemsDB>()->GetItem("defense_wall_wood_middle").Id, 3);
    for (int left = 2; left >= 0; --left)
    {
        application.Run(0.4);
        EXPECT_EQ(Shown(), "preview place rotate");
        PressPlace();
        // With left at 2, 1 and 0 there must be 1, 2 and 3 walls, one more for each press.
        EXPECT_EQ(Standing(WorldObjectID::defense_wall_wood_middle), std::size_t(3 - left));
        // An empty cell is asked for first, because after the last wall there is no item whose
        // count could be read.
        EXPECT_EQ(Cells().IsEmptyCell(1) ? 0 : Cells().GetItem(1)->Count(), left);
        // Takes the player away from the wall he has just put down, which would block the next
        // one.
        player->SetPosition(Place() + Vector3(0, 0, 5));
    }
    EXPECT_EQ(Shown(), "");
}

TEST_F(PlacingTest, TheSecondOfTwoQuickClicksPutsNothingDown)
{
    for (const char* const item :
         {"trap_bear", "trap_thorns", "defense_barricade_wood", "defense_wall_wood_high", "defense_door_wood"})
        for (const bool walks : {false, true})
        {
            // Each round begins 12 further along, out of reach of what the rounds before it left
            // standing.
            player->SetPosition(Place() + Vector3(12, 0, 0));
            Cells().SetCell(1, Find<ItemsDB>()->GetItem(item).Id, 3);
            Find<HotBarModel>()->Equp(1);
            application.Run(0.3);
            // The key needs the qualified name, because the fixture's own Press for buttons hides
            // the inherited one.
            if (walks)
                CoreScene::Press(Key::W);
            application.Run(0.3);
            for (int i = 0; i < 2; ++i)
            {
                Click(MouseButton::Left, {100, 300});
                application.Run(0.2);
            }
            Release(Key::W);
            // From a stack of 3 exactly one may be gone. A count of 3 would mean that the first
            // click failed too, and 1 that both clicks placed something.
            EXPECT_EQ(Cells().GetItem(1)->Count(), 2) << item << (walks ? ", walking" : "");
            Cells().ClearCell(1);
        }
}

TEST_F(PlacingTest, AClickIsForWhatThePlayerSeesAsItBegins)
{
    const auto previewed = [] { return Builder()->PreviewPiece()->GetTransform().Position(); };
    const Rect button =
        SceneManager::Current().FindObjectOfType<PlaceButtonView>()->GetComponent<RectTransform>()->WorldRect();
    // The interface measures y from the bottom and the mouse from the top, so it is turned round:
    // on a screen 600 high, a centre at 100 becomes 500. The second point lies beside the buttons.
    const Vector2 onButton(button.Center().x, Screen::Current().Size().y - button.Center().y), onView(100, 300);
    for (const Vector2& place : {onButton, onView})
    {
        // A collider right where the preview is makes it refuse, so the mouse goes down on a red
        // preview.
        const Ref<GameObject> tree = AddObjects(R"([{"BoxCollider": {}}])").front();
        tree->GetTransform().SetPosition(previewed());
        application.Run(0.1);
        ASSERT_FALSE(Builder()->CanPlace());
        Push({.kind = WindowEvent::Kind::MouseDown, .position = place});
        application.RunFrame();
        // The way is clear before the button comes up. The click must still count for what was
        // seen when it began, so nothing may be placed either on the button or beside it.
        DestroyNow(tree);
        application.Run(0.1);
        ASSERT_TRUE(Builder()->CanPlace());
        Push({.kind = WindowEvent::Kind::MouseUp, .position = place});
        application.Run(0.1);
        ASSERT_EQ(Standing(), 0u);
    }
    CoreScene::Press(Key::D); // he walks in a circle
    application.Run(0.5);
    // Read just before the click while he keeps walking. The fire has to stand there and not where
    // the preview has moved to by the time the click ends.
    const Vector3 seen = previewed();
    Click();
    ASSERT_EQ(Standing(), 1u);
    const auto& fires = Find<WorldObjectsModel>()->SaveableObjectModels[WorldObjectID::CampFire];
    EXPECT_LT(Math::Distance(fires.front()->GetTransform().Position(), seen), 0.001f);
}

TEST_F(PlacingTest, WhatIsChosenAndPutDownInTheSameFrameStandsBeforeThePlayer)
{
    Hold(3, "items_box_wooden_small");
    // No frame runs between choosing and placing, so the builder has to work out the position by
    // itself; a preview that was not yet aimed would leave the box somewhere else.
    ASSERT_TRUE(SceneManager::Current().FindObjectOfType<Sundrift::PlayerEventHandler>()->PlaceObject.Try());
    const auto& boxes = Find<WorldObjectsModel>()->SaveableObjectModels[WorldObjectID::items_box_wooden_small];
    ASSERT_EQ(boxes.size(), 1u);
    EXPECT_LT(Math::Distance(boxes.front()->GetTransform().Position(), player->Position()), 6);
}

TEST_F(PlacingTest, LowThingsLieAlongASlopeWhereWallsStandUpright)
{
    constexpr float slope = 12;
    SceneManager::Current().FindByName("Floor")->GetTransform().SetEulerAngles({-slope, 0, 0}); // up, away from the sea
    application.Run(0.5);
    // The angle between the piece's own up and the world's: 0 for upright, 12 for something that
    // lies flat on this slope.
    const auto lean = [](const Transform& piece) { return Math::Angle(piece.Up(), Math::Up); };
    // The first entry names std::pair to fix the type of the list; the second can then do with
    // braces.
    for (const auto& [item, wanted] : {std::pair("trap_bear", slope), {"defense_wall_wood_middle", 0.0f}})
    {
        Hold(1, item);
        application.Run(0.2);
        EXPECT_NEAR(lean(Builder()->PreviewPiece()->GetTransform()), wanted, 0.5f) << item;
    }
    Hold(1, "items_box_wooden_small");
    application.Run(0.2);
    PressPlace();
    ASSERT_EQ(Standing(WorldObjectID::items_box_wooden_small), 1u);
    const auto box = Find<WorldObjectsModel>()->SaveableObjectModels[WorldObjectID::items_box_wooden_small].front();
    // The finished object has to keep the lean of its preview and must not be set upright when it
    // is created.
    EXPECT_NEAR(lean(box->GetTransform()), slope, 0.5f);
}

TEST_F(PlacingTest, FeetOfWallsAreShownOnlyInTheGround)
{
    for (const bool isGround : {true, false})
    {
        SceneManager::Current().FindByName("Floor")->SetLayer(
            isGround ? Layers::Terrain : Layers::NameToLayer("Scenery"));
        // The second wall stands at 9 instead of 5, so it does not meet the first one, which
        // remains.
        const auto& wall = Find<Game::WorldObjectCreator>()->Create(
            WorldObjectID::defense_wall_wood_middle, Vector3(0, 0, isGround ? 5 : 9), glm::identity<Quaternion>());
        application.Run(0.1);
        const float lowest = wall.GetComponent<MeshRenderer>()->GetBounds().Min().y;
        // The bounds reach down to -0.45 when the feet are shown. On scenery they must end at the
        // floor, or the feet would stick out below it.
        EXPECT_NEAR(lowest, isGround ? -0.45f : 0, 0.02f);
    }
}

TEST_F(PlacingTest, AtAWallItStandsOnTheFloorBeforeIt)
{
    // The wall is 0.2 thick around z 2.4, so its near side is at 2.3. The box has to stop short of
    // that, between 1.5 and 2, and stay on the floor.
    AddObjects(
        R"([{"name": "Wall", "layer": "Scenery", "position": [0, 1.5, 2.4], "BoxCollider": {"size": [8, 3, 0.2]}}])");
    application.Run(0.1);
    const Vector3 place = Builder()->PreviewPiece()->GetTransform().Position();
    EXPECT_NEAR(place.y, 0, 0.01f);
    EXPECT_LT(place.z, 2);
    EXPECT_GT(place.z, 1.5f);
    EXPECT_TRUE(Builder()->CanPlace());
}

TEST_F(PlacingTest, AWallThatReachesIntoTheGroundDrawsNothingToItsFoot)
{
    // Centred at height 0 and 6 high, the wall reaches from -3 to 3, so its foot lies below the
    // floor. At z 30 it is out of the way.
    const Ref<GameObject> wall =
        AddObjects(R"([{"layer": "Scenery", "position": [0, 0, 30], "BoxCollider": {"size": [8, 6, 0.2]}}])").front();
    Hold(1, "items_box_wooden_small");
    for (int i = 0; i < 8; ++i)
    {
        Push({.kind = WindowEvent::Kind::MouseMove, .movement = {0, 50}}); // down
        application.Run(0.4);
        const Transform& preview = Builder()->PreviewPiece()->GetTransform();
        const Vector3 place = preview.Position();
        // The near side of the wall is now 0.7 behind the preview. The preview may not be drawn to
        // it, whatever the angle of the view.
        wall->GetTransform().SetPosition({0, 0, place.z + 0.8f});
        application.Run(0.1);
        EXPECT_LT(Math::Distance(preview.Position(), place), 0.05f) << place.z;
        // Moved away again, so that the next round first finds its place without the wall.
        wall->GetTransform().SetPosition({0, 0, 30});
    }
}

TEST_F(PlacingTest, FurnitureStandsStraightAtAWallWithItsFrontToThePlayer)
{
    const struct
    {
        const char* wall;
        float heading; // of the wall
        bool isStraight;
    } places[] = {
        {R"("BoxCollider": {"size": [8, 3, 0.2]})", 0, true},
        {R"("BoxCollider": {"size": [8, 3, 0.2]})", 11, true},
        {R"("BoxCollider": {"size": [8, 3, 0.2]})", -13, true},
        {R"("BoxCollider": {"size": [8, 3, 0.2]})", 25, false},
        {R"("CapsuleCollider": {"height": 5, "radius": 0.4})", 0, false}, // a trunk
    };
    // Walls turned by up to 13 degrees still set the direction; one at 25 degrees or a round trunk
    // does not, and the piece then just faces the player.
    for (const auto& [wall, heading, isStraight] : places)
    {
        // The wall's text is only the member for the collider; the strings around it open and
        // close the object and the array.
        const Ref<GameObject> object =
            AddObjects(R"([{"layer": "Scenery", "position": [0.3, 1.5, 2.3], )" + std::string(wall) + "}]").front();
        object->GetTransform().SetRotation(Math::FromEuler(0, heading, 0));
        for (const char* const item :
             {"items_box_wooden_small", "items_box_wooden_large", "items_furnace", "items_loom"})
        {
            SCOPED_TRACE(testing::Message() << item << " at " << heading);
            Hold(1, item);
            application.Run(0.1);
            const Transform& preview = Builder()->PreviewPiece()->GetTransform();
            EXPECT_TRUE(Builder()->CanPlace());
            // The front looks back from the wall: at 11 degrees this gives 191, at -13 it gives
            // 167. Without a straight wall it is 180, towards the player.
            const float front = isStraight ? heading + 180 : 180;
            EXPECT_NEAR(Math::DeltaAngle(preview.EulerAngles().y, front), 0, 0.1f);
            Press(SceneManager::Current().FindObjectOfType<RotateButtonView>());
            EXPECT_NEAR(Math::DeltaAngle(preview.EulerAngles().y, front + 90), 0, 0.1f) << "turned by hand";
            // A tool has no preview, so taking it drops the turn made by hand before the next
            // piece is tried.
            Hold(1, "tool_hook");
        }
        DestroyNow(object);
    }
}

TEST_F(PlacingTest, GatesAndPalisadesFindTheirGapInARow)
{
    Push({.kind = WindowEvent::Kind::MouseMove, .movement = {0, 300}}); // down
    for (const char* const item : {"defense_door_wood", "defense_wall_wood_middle"})
    {
        Hold(1, item);
        application.Run(0.5);
        // Found while there are no neighbours yet; the two palisades are then put 2.4 to each side
        // of it, which leaves a gap of exactly one piece.
        const Vector3 gap = Builder()->PreviewPiece()->GetTransform().Position();
        std::vector<Ref<GameObject>> row;
        for (const float side : {-2.4f, 2.4f}) // as wide as they are
        {
            row.push_back(AddObjects(R"([{"template": "defense_wall_wood_middle"}])").front());
            row.back()->GetTransform().SetPosition(gap + Vector3(side, 0, 0));
        }
        // Up to half a unit to either side, the preview must stay within 0.06 of the gap, so it
        // has to be pulled in rather than follow the player.
        for (const float aside : {-0.5f, -0.2f, 0.0f, 0.2f, 0.5f})
        {
            const Vector3 before = Place();
            player->SetPosition(before + Vector3(aside, 0, 0));
            application.Run(0.1);
            EXPECT_TRUE(Builder()->CanPlace()) << item << ", " << aside;
            EXPECT_NEAR(Builder()->PreviewPiece()->GetTransform().Position().x, gap.x, 0.06f) << item << ", " << aside;
            // Back to the start, so that the offsets do not add up.
            player->SetPosition(before);
        }
        for (const Ref<GameObject>& wall : row)
            DestroyNow(wall);
    }
}

TEST_F(PlacingTest, WhoeverTurnsWhileHeLaysPalisadesPutsEachBesideTheLast)
{
    const Ref<FreeLookCamera> camera = SceneManager::Current().FindObjectOfType<FreeLookCamera>();
    for (const char* const item : {"defense_wall_wood_middle", "defense_barricade_wood"})
        for (const float speed : {20.0f, 40.0f, 60.0f}) // degrees a second
        {
            Cells().SetCell(1, Find<ItemsDB>()->GetItem(item).Id, 10);
            Find<HotBarModel>()->Equp(1);
            std::vector<Ref<BuildingPiece>> row;
            // A frame is a sixtieth of a second, so the heading grows by speed / 60 each time: a
            // third of a degree at 20, one degree at 60.
            for (float heading = 0; heading < 270; heading += speed / 60)
            {
                // The player and the camera get the same heading in each frame, so the view turns
                // along with him.
                player->SetRotation(Math::FromEuler(0, heading, 0));
                camera->x.value = heading;
                application.RunFrame();
                // The remainder is below one step once in every half second: at speed 20 that is
                // every 10 degrees. Try comes last, so it is called in those frames only, and a
                // refused try leaves the row as it is.
                if (std::fmod(heading, speed / 2) >= speed / 60 || !player->PlaceObject.Try()) // two clicks a second
                    continue;
                const auto pieces = SceneManager::Current().FindObjectsOfType<BuildingPiece>();
                // The preview is a BuildingPiece too, so the state has to be checked as well as
                // the row. The search is dereferenced without a test because Try has just reported
                // success.
                const auto isNew = [&](const Ref<BuildingPiece>& piece) {
                    return piece->State() == Sundrift::Building::PieceState::Placed &&
                           std::ranges::find(row, piece) == row.end();
                };
                const Ref<BuildingPiece> piece = *std::ranges::find_if(pieces, isNew);
                for (const Ref<BuildingPiece>& other : row)
                {
                    // Measured in the frame of the other piece, since each was put down at a
                    // different heading: x runs along it and z across it. They are too close only
                    // if both are small, so (1.5, 0.2) is fine and (0.5, 0.2) is not.
                    const Vector3 away = other->GetTransform().InverseTransformPoint(piece->GetTransform().Position());
                    EXPECT_FALSE(std::abs(away.x) < 1.1f && std::abs(away.z) < 0.9f)
                        << item << " at " << speed << ": " << away.x << ", " << away.z << " from another one";
                }
                row.push_back(piece);
            }
            // Keeps the test from passing when hardly anything was put down and there was nothing
            // to compare.
            EXPECT_GE(row.size(), 5u) << item << " at " << speed;
            for (const Ref<BuildingPiece>& piece : row)
                DestroyNow(piece->GetGameObject());
        }
}

TEST_F(PlacingTest, AtAPalisadeItStandsOnThePlayersSide)
{
    for (const char* const wall : {"defense_wall_wood_middle", "defense_wall_wood_high", "defense_wall_stone_high"})
    {
        const Ref<GameObject> palisade =
            AddObjects(R"([{"template": ")" + std::string(wall) + R"(", "position": [0.3, 0, 2.2]}])").front();
        for (const char* const item : {"items_box_wooden_small", "items_furnace", "items_campfire"})
            for (const float down : {0.0f, 60.0f, 60.0f, 60.0f}) // pixels that the view is lowered by
            {
                Push({.kind = WindowEvent::Kind::MouseMove, .movement = {0, down}});
                Hold(1, item);
                application.Run(0.3);
                EXPECT_TRUE(Builder()->CanPlace()) << item << " at " << wall;
                // The palisade stands at 2.2, so a larger z would mean that the item slipped
                // through to its far side.
                EXPECT_LT(Builder()->PreviewPiece()->GetTransform().Position().z, 2) << item << " at " << wall;
                Hold(1, "tool_hook");
            }
        // Takes back the three items' 180 each, so the next wall is met with the view where it
        // began.
        Push({.kind = WindowEvent::Kind::MouseMove, .movement = {0, -540}});
        application.Run(0.3);
        DestroyNow(palisade);
    }
}

TEST_F(PlacingTest, NothingIsPutDownWhereAHouseIsToBeBuilt)
{
    const Ref<GameObject> house = AddObjects(R"([{"template": "CottageA", "position": [0, -0.3, 3]}])").front();
    for (const char* const item : {"items_box_wooden_small", "items_campfire", "items_furnace", "trap_bear"})
    {
        Hold(1, item);
        // The same item is tried with the plot in front of the player and 30 to the side. Being
        // accepted the second time shows that it was the plot that stopped it.
        for (const float aside : {0.0f, 30.0f})
        {
            house->GetTransform().SetPosition({aside, -0.3f, 3}); // the ground may be higher than the plot
            application.Run(0.1);
            EXPECT_EQ(Builder()->CanPlace(), aside > 0) << item;
        }
    }
}

TEST_F(PlacingTest, WhatIsRedSaysWhy)
{
    // Taken once without any obstacle, so that all the things below are set down on the same spot.
    const Vector3 place = Builder()->PreviewPiece()->GetTransform().Position();
    // Puts the thing where the preview is, reads the reason and checks that the button shows its
    // text just when there is one. It returns the name of the key and removes the thing again, so
    // the calls do not disturb each other. An empty string tries the free spot.
    const auto why = [&](std::string_view thing)
    {
        Ref<GameObject> object;
        if (!thing.empty())
        {
            object = AddObjects("[{" + std::string(thing) + "}]").front();
            object->GetTransform().SetPosition(place);
        }
        application.Run(0.1);
        const LocalizationKeyID refusal = Builder()->WhyNot();
        const Ref<Transform> text =
            SceneManager::Current().FindObjectOfType<PlaceButtonView>()->GetTransform().Find("Refusal/Text");
        EXPECT_EQ(text->GetGameObject().IsActiveInHierarchy(), refusal != LocalizationKeyID::None);
        if (refusal != LocalizationKeyID::None)
        {
            EXPECT_EQ(text->GetComponent<Label>()->GetText(), Find<LocalizationModel>()->GetString(refusal));
        }
        if (object)
            DestroyNow(object);
        return NameOf(refusal);
    };
    EXPECT_EQ(why(""), "None");
    EXPECT_EQ(why(R"("tag": "Tree", "CapsuleCollider": {"height": 5, "radius": 0.8})"), "Why_Tree");
    EXPECT_EQ(why(R"("template": "CampFire")"), "Why_Built");
    EXPECT_EQ(why(R"("template": "BananaPlant")"), "Why_Thing");
    EXPECT_EQ(why(R"("template": "LootBarrel")"), "Why_Thing");
    EXPECT_EQ(why(R"("template": "CottageA")"), "Why_Plot");
    // The water stays for good, so this case has to come last.
    Find<PlayerMovementModel>()->ChangeWaterOffset(1);
    EXPECT_EQ(why(""), "Why_Deep");
}

TEST_F(PlacingTest, FurnitureFindsRoomWhereverThePlayerLooks)
{
    // Four walls around the player with their inner sides at 2.8, a room 5.6 wide in which the
    // large box must still find space.
    AddObjects(R"([
        {"layer": "Scenery", "position": [0, 1.5, 2.9], "BoxCollider": {"size": [6, 3, 0.2]}},
        {"layer": "Scenery", "position": [0, 1.5, -2.9], "BoxCollider": {"size": [6, 3, 0.2]}},
        {"layer": "Scenery", "position": [2.9, 1.5, 0], "BoxCollider": {"size": [0.2, 3, 6]}},
        {"layer": "Scenery", "position": [-2.9, 1.5, 0], "BoxCollider": {"size": [0.2, 3, 6]}}])");
    Hold(1, "items_box_wooden_large");
    const Ref<FreeLookCamera> camera = SceneManager::Current().FindObjectOfType<FreeLookCamera>();
    // Three heights of the camera and twelve headings make 36 views, and in each of them the box
    // has to fit and stand on the floor.
    for (const float height : {0.3f, 0.45f, 0.8f})
        for (float heading = 0; heading < 360; heading += 30)
        {
            player->SetRotation(Math::FromEuler(0, heading, 0));
            camera->x.value = heading;
            camera->y.value = height;
            application.Run(0.4);
            EXPECT_TRUE(Builder()->CanPlace()) << heading << ", " << height;
            EXPECT_NEAR(Builder()->PreviewPiece()->GetTransform().Position().y, 0, 0.01f) << heading << ", " << height;
        }
}

TEST_F(PlacingTest, NothingIsPutDownInTheRockAroundACave)
{
    // The ground rises steeply through its roof, and is flat again above that.
    AddObjects(R"([
        {"layer": "Scenery", "position": [0, 1.25, 1.97], "rotation": [30, 0, 0], "BoxCollider": {"size": [9, 3, 0.05]}},
        {"layer": "Scenery", "position": [0, 2.5, 5.7], "BoxCollider": {"size": [9, 0.1, 6]}},
        {"layer": "Scenery", "position": [0, 2.2, 0], "BoxCollider": {"size": [9, 0.1, 4.6]}}])");
    const Ref<FreeLookCamera> camera = SceneManager::Current().FindObjectOfType<FreeLookCamera>();
    for (const char* const item : {"items_box_wooden_small", "items_campfire", "items_furnace"})
        for (const float heading : {-40.0f, -20.0f, 0.0f, 20.0f, 40.0f})
            for (const float height : {0.0f, 0.2f, 0.4f, 0.6f})
            {
                Hold(1, item);
                player->SetRotation(Math::FromEuler(0, heading, 0));
                camera->x.value = heading;
                camera->y.value = height;
                application.Run(0.3);
                const Vector3 place = Builder()->PreviewPiece()->GetTransform().Position();
                // Being refused is fine, and so is a place on the cave's floor. Only a place that
                // is accepted higher than 1 would lie on or in the rock, so both conditions must
                // hold for a failure.
                EXPECT_FALSE(Builder()->CanPlace() && place.y > 1)
                    << item << " at " << place.y << ", " << place.z << " for " << heading << ", " << height;
            }
}

TEST_F(PlacingTest, EveryPlaceableItemHasItsOwnLook)
{
    std::map<PrefabID, std::string> kinds;
    for (const Ref<Game::ItemCategory>& category : Find<ItemsDB>()->ItemDatabase().Categories)
        for (const auto& item : category->Items)
        {
            if (!item->IsHasProperty("Is Placeable"))
                continue;
            // When the prefab is already known, emplace keeps the first entry and returns it, so
            // the message can name both items.
            const auto [same, isNew] = kinds.emplace(item->GetProperty("Is Placeable")->PrefabID, item->Name);
            EXPECT_TRUE(isNew) << item->Name << " puts down what " << same->second << " does";
            // The old preview goes first; otherwise it could pass for that of an item which shows
            // none.
            Builder()->HidePreview();
            Builder()->ShowPreview(*item);
            ASSERT_TRUE(Builder()->IsPreviewExists()) << item->Name;
            for (const Ref<Renderer>& renderer : Builder()->PreviewPiece()->Renderers())
                if (const auto* const shape = dynamic_cast<const MeshRenderer*>(renderer.Get()))
                {
                    EXPECT_TRUE(shape->GetMesh()) << item->Name << " shows a plain box";
                }
        }
    // Guards against a database in which no item is found to be placeable, for the loop would then
    // check nothing.
    EXPECT_GT(kinds.size(), 10u);
}

TEST_F(PlacingTest, WhatThePlayerHoldsAsTheGameBeginsCanBePutDown)
{
    // The hot bar has to be saved first, since the restarted game finds the item in hand there.
    // Nothing is equipped afterwards, so the preview must come up by itself.
    Find<Core::Storage::StorageModel>()->SaveAll();
    Restart();
    application.Run(0.1);
    EXPECT_EQ(Shown(), "preview place rotate");
}

TEST_F(PlacingTest, NothingIsPutDownFromWaterOrByTheDead)
{
    // No frame runs between a change and its check here, so the preview and the buttons have to
    // follow at once.
    Find<PlayerMovementModel>()->SetMevementID(PlayerMovementID::Water);
    EXPECT_EQ(Shown(), "");
    // Choosing another cell while in the water must not bring the preview back; leaving the water
    // does.
    Find<HotBarModel>()->Equp(2);
    EXPECT_EQ(Shown(), "");
    Find<PlayerMovementModel>()->SetMevementID(PlayerMovementID::Ground);
    EXPECT_EQ(Shown(), "preview place rotate");

    Find<PlayerHealthModel>()->KillPlayer();
    EXPECT_FALSE(Builder()->IsPreviewExists());
    Find<PlayerHealthModel>()->RefillHealth();
    Find<PlayerDeathModel>()->PrelimRevival();
    EXPECT_EQ(Shown(), "preview place rotate");
}

TEST_F(PlacingTest, AnItemThatCannotBePlacedIsKept)
{
    Hold(3, "items_furnace");
    application.Run(0.1);
    // Without this component on its template the furnace cannot become a world object, although
    // its preview already stands. The failed placing may not cost the player the item or the
    // preview.
    DestroyNow(Assets::Current().FindTemplate("Furnance")->GetComponent<Game::WorldObjectModel>());
    PressPlace();
    EXPECT_EQ(Standing(WorldObjectID::Furnance), 0u);
    EXPECT_FALSE(Cells().IsEmptyCell(3));
    EXPECT_EQ(Shown(), "preview place rotate");
}

TEST_F(PlacingTest, PiecesSnapToTheSocketThatIsAimedAt)
{
    // Left offers the barricade as well, so the builder has to choose between two sockets. Right
    // lists another piece first, which shows that the offset is picked by the piece's name and not
    // by its position in the list.
    AddObjects(R"([
        {"name": "Gate", "layer": "Socket", "position": [0, 0, 4], "BoxCollider": {}, "BuildingPiece": {}, "children": [
            {"name": "Left", "position": [-3, 0, 0], "Socket": {"m_PieceOffsets": [{"m_Piece": "defense_barricade_wood"}]}},
            {"name": "Right", "position": [1, 0, 0], "rotation": [0, 90, 0], "Socket": {"m_PieceOffsets": [
                {"m_Piece": "CampFire"},
                {"m_Piece": "defense_barricade_wood", "m_PositionOffset": [0, 0, 1], "m_RotationOffset": [0, 90, 0]}]}}
        ]},
        {"name": "Second", "PlayerBuilder": {"m_BuildingHelpers": {"m_BuildingPieceMask": ["Socket"]}}}])");
    application.RunFrame();
    // Found by name, because the player's own builder is in the scene too.
    const Ref<PlayerBuilder> builder = SceneManager::Current().FindByName("Second")->GetComponent<PlayerBuilder>();
    builder->ShowPreview(Find<ItemsDB>()->GetItem("defense_barricade_wood"));
    application.RunFrame();
    const Transform& preview = builder->PreviewPiece()->GetTransform();
    // Right is at (1, 0, 4) and turned by 90 degrees, so its offset of 1 along z points along x
    // and gives (2, 0, 4). The turns add up in the same way, 90 + 90 = 180.
    EXPECT_LT(Math::Distance(preview.Position(), {2, 0, 4}), 0.01f);
    EXPECT_NEAR(preview.EulerAngles().y, 180, 0.1f);
    EXPECT_TRUE(builder->CanPlace());
}
