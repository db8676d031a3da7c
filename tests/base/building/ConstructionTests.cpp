/*
 * Builds houses as a player would and checks what is offered, what is refused and why, and what it
 * costs. A test usually stands finished parts on the ground, takes the plan out, aims, and
 * compares the preview with a place on the grid: floors are 3 m wide with their top at 0.3, and a
 * storey is 2.8 m high, so ceilings lie at 3.1. The game needs some frames before a preview
 * follows, hence the waits before expectations. Loops take down what they built, so that each
 * round begins alike. After a restart, objects and models are found again.
 */
#include "base/building/ConstructionTest.h"
#include "control/cameras/CameraSettings.h"
#include "core/ids/EnvironmentSceneID.h"
#include "core/ids/ItemIDs.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "core/ids/WorldObjectID.h"

#include "base/building/BuildingHealthModel.h"
#include "base/building/BuildingHotBarModel.h"
#include "base/building/BuildingHotBarViews.h"
#include "base/building/PlaceButtons.h"
#include "base/placement/PlayerBuilder.h"
#include "control/cursors/CursorViews.h"
#include "control/player/PlayerMovementModel.h"
#include "control/WorldTest.h"
#include "engine/animation/Animator.h"
#include "engine/camera/Camera.h"
#include "engine/camera/VirtualCamera.h"
#include "engine/physics/CharacterController.h"
#include "engine/physics/Physics.h"
#include "engine/render/ParticleSystem.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "items/containers/HotBarModel.h"
#include "persistence/StorageModel.h"
#include "story/tutorial/TutorialBuildingModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/Refusals.h"
#include "ui/views/ViewsSystem.h"
#include "world/interactables/Doors.h"
#include "world/objects/WorldObjectsModel.h"

using namespace Game::Models;

TEST_F(ConstructionTest, APartIsPaidWhenItStandsAndFitsAgainWhenItIsGone)
{
    // Stand() charges nothing, so the 50 wood are still whole when the wall is bought.
    const Part floor = Stand("foundation_square", {0, 0, 4});
    Tap(Key::B);
    Tap(Key::Digit2);   // walls
    application.Run(1); // until the camera has moved to the player's side
    ASSERT_TRUE(Builder()->HasSocket());
    const Ref<SocketBehaviour> edge = Builder()->CurrentSocket();
    const Vector3 place = Preview();
    EXPECT_TRUE(Builder()->AllowPlacement());
    Click(MouseButton::Left, {100, 300});
    application.Run(0.1);
    // A wall costs 4: 50 - 4 = 46.
    EXPECT_EQ(Count("Wood"), 46);
    ASSERT_EQ(Standing(WorldObjectID::construction_wood_wall_solid), 1u);
    // New parts are added at the end of the list, so the last one is the wall that was just
    // placed.
    const Part wall = BuildManager::Instance()->Parts().back();
    EXPECT_LT(Math::Distance(wall->GetTransform().Position(), place), 0.01f);

    EXPECT_FALSE(edge->AllowPart(*wall)); // the next wall looks for another edge
    EXPECT_NE(Builder()->CurrentSocket(), edge);
    // Far more than a wall has. Destroying it must free the edge as well as remove the wall, and
    // the preview then returns to the very same socket.
    wall->GetComponent<Game::BuildingHealthModel>()->AdjustHealth(-1000);
    application.Run(0.1);
    EXPECT_EQ(Standing(WorldObjectID::construction_wood_wall_solid), 0u);
    EXPECT_EQ(Builder()->CurrentSocket(), edge);
    EXPECT_EQ(Count("Wood"), 46); // nothing is paid back for a wall that somebody else destroyed
}

TEST_F(ConstructionTest, APartIsBuiltOnlyIfItFitsAndIsPaidFor)
{
    Tap(Key::B);
    application.Run(0.1);
    EXPECT_TRUE(Builder()->AllowPlacement());
    // A reference into the part that all previews are made from. The usual offset has to be put
    // back before the rest of the test, which needs floors on the ground again.
    Vector3& offset = BuildManager::Instance()->GetPart(1)->PreviewOffset;
    const Vector3 usual = std::exchange(offset, {0, 0.4f, 0});
    // Building is ended and begun again, so that a new preview is made with the changed offset.
    Tap(Key::B);
    Tap(Key::B);
    application.Run(0.1);
    EXPECT_FALSE(Builder()->AllowPlacement()); // in the air
    // Must do nothing. The counts further down prove it for this click and for the next one
    // together.
    PressPlace();
    offset = usual;
    Tap(Key::Escape); // also ends building
    Tap(Key::B);
    application.Run(0.1);
    // Leaves 2 stones, one too few for a floor.
    Find<InventoryOperationsModel>()->RemoveItemFromPlayer("Stone", 48);
    PressPlace();
    EXPECT_EQ(Standing(WorldObjectID::construction_wood_foundation_square), 0u);
    EXPECT_EQ(Count("Wood"), 50);

    // Now there are exactly 3, which the floor uses up, so Count("Stone") ends at 0.
    Find<InventoryOperationsModel>()->AddItemToPlayer("Stone", 1);
    // A box in the middle of the place where the floor would go. Once it is gone, the same preview
    // has to turn green without the player moving.
    AddObjects(R"([{"name": "Tree", "position": [0, 1, 4], "BoxCollider": {"size": [0.5, 2, 0.5]}}])");
    application.Run(0.1);
    EXPECT_FALSE(Builder()->AllowPlacement());
    DestroyNow(SceneManager::Current().FindByName("Tree"));
    application.RunFrame();
    PressPlace();
    EXPECT_EQ(Standing(WorldObjectID::construction_wood_foundation_square), 1u);
    EXPECT_EQ(Count("Stone"), 0);
}

TEST_F(ConstructionTest, WhatIsRedSaysWhy)
{
    using enum LocalizationKeyID;
    const auto texts = Find<LocalizationModel>();
    // Gives the text that the player can read, or an empty one while the sign is hidden. Both the
    // reason and its display are compared, so a right reason with a wrong text fails, too.
    const auto shown = [] // below the middle of the screen
    {
        const Ref<Transform> place =
            SceneManager::Current().FindObjectOfType<Game::Views::PlaceButtonView>()->GetTransform().Find("Refusal");
        return place->GetGameObject().IsActiveInHierarchy() ? place->Find("Text")->GetComponent<Label>()->GetText()
                                                            : "";
    };
    const struct
    {
        const char* part;
        // A piece of JSON that is put into the object's description after its box; an empty text
        // means that nothing stands there. The first row has neither thing, slope nor sea and
        // shows that the place is otherwise free.
        const char* thing; // what is there
        float rise, depth; // of the ground, for each metre; of the sea
        LocalizationKeyID why;
    } places[] = {
        {"foundation_square", "", 0, 0, None},
        {"foundation_square", R"("tag": "Tree", "layer": "Scenery")", 0, 0, Why_Tree},
        {"foundation_square", R"("tag": "Rock", "layer": "Scenery")", 0, 0, Why_Rock},
        {"foundation_square", R"("NavMeshAgent": {})", 0, 0, Why_Somebody},
        {"foundation_square", R"("BuildingPiece": {})", 0, 0, Why_Built},
        {"foundation_square", R"("HouseBuilding": {})", 0, 0, Why_Plot},
        {"foundation_square", R"("layer": "Scenery")", 0, 0, Why_Thing},
        {"foundation_square", "", 0, 2, Why_Deep},
        {"building_forge", "", 0.5f, 0, Why_Steep},
        {"wall_solid", "", 0, 0, Why_NoFloor},
        {"stairs_straight", "", 0, 0, Why_NoFloor},
        {"roof_solid", "", 0, 0, Why_NoWall},
    };
    Tap(Key::B);
    for (const auto& place : places)
    {
        SCOPED_TRACE(testing::Message() << place.part << " " << place.thing << " " << place.rise << " " << place.depth);
        // Slope and sea are set anew in each round, also to 0, so that one row can't spoil the
        // next.
        SetUpGround(place.rise);
        Find<PlayerMovementModel>()->ChangeWaterOffset(place.depth);
        Ref<GameObject> thing;
        if (*place.thing)
            thing = AddObjects(
                        R"([{"position": [0.5, 1, 4], "BoxCollider": {"size": [1.5, 2, 1.5]}, )" +
                        std::string(place.thing) + "}]")
                        .front();
        Choose(place.part);
        application.Run(0.2);
        // Names instead of numbers, so that a failure can be read.
        EXPECT_EQ(NameOf(Builder()->WhyNot()), NameOf(place.why));
        EXPECT_EQ(shown(), place.why == None ? "" : texts->GetString(place.why));
        if (thing)
            DestroyNow(thing);
    }
}

TEST_F(ConstructionTest, WhereAPartStandsAlreadyAnotherIsRefusedForThat)
{
    using enum LocalizationKeyID;
    Stand("foundation_square", {0, 0, 4});
    // Chooses the stairs again each time but leaves the player's place and view alone, so the test
    // decides between the calls what he looks at.
    const auto whyNot = [&]
    {
        Choose("stairs_straight");
        application.Run(0.2);
        return Builder()->WhyNot();
    };
    Tap(Key::B);
    EXPECT_EQ(NameOf(whyNot()), NameOf(None));
    // The stairs now stand where the next ones would go. Taken must be the reason then, although
    // the floor below them is still there.
    PressPlace();
    EXPECT_EQ(NameOf(whyNot()), NameOf(Why_Taken));
    // Turned round, the player no longer aims at the house, so the reason must change with his
    // view.
    player->SetRotation(Math::FromEuler(0, 180, 0));
    Find<Vantor3D::CameraSettings>()->LookAhead();
    EXPECT_EQ(NameOf(whyNot()), NameOf(Why_NoFloor)) << "away from the house";
}

TEST_F(ConstructionTest, WhatCannotBePaidIsRedAndSaysWhatIsMissing)
{
    Tap(Key::B);
    application.Run(0.2);
    EXPECT_TRUE(Builder()->AllowPlacement());
    // Leaves 2 wood. A floor needs 5, so the sign must ask for the 3 that are still to be found,
    // not for the whole price.
    Find<InventoryOperationsModel>()->RemoveItemFromPlayer("Wood", 48);
    application.Run(0.2);
    EXPECT_FALSE(Builder()->AllowPlacement());
    const auto view = SceneManager::Current().FindObjectOfType<Game::Views::PlaceButtonView>();
    EXPECT_EQ(view->GetTransform().Find("Refusal/Text")->GetComponent<Label>()->GetText(), "Missing: Wood 3");

    Find<InventoryOperationsModel>()->RemoveItemFromPlayer("resource_sugarcane", 50);
    // With one wood and no sugar cane, the roof lacks both of its materials. The panel must name
    // where the sugar cane comes from.
    Find<InventoryOperationsModel>()->RemoveItemFromPlayer("Wood", 1);
    Tap(Key::Digit3); // a roof: also nobody knows where its second material grows
    const auto panel = SceneManager::Current().FindObjectOfType<Game::Views::BuildingHotBarView>();
    const std::string source = panel->GetTransform().Find("Name/Source")->GetComponent<Label>()->GetText();
    // Only the beginning is compared; what follows the colon is left open.
    EXPECT_TRUE(source.starts_with("Sugar cane: ")) << source;
}

TEST_F(ConstructionTest, UnsupportedPartsFallAndCostNothing)
{
    Stand("foundation_square", {0, 0, 4});
    const Part wall = Stand("wall_solid", {0, 0.3f, 2.5f}, 180);
    // The wall carries this roof, and the next one hangs on it, one cell farther out.
    const Part near = Stand("roof_square", {0, 3.1f, 4});
    Stand("roof_square", {0, 3.1f, 7});
    Ref<SocketBehaviour> far;
    for (const auto& socket : BuildManager::Instance()->Parts().back()->Sockets())
        if (socket->GetTransform().Position().z > 8.55f)
            far = socket;
    ASSERT_TRUE(far);
    // Goes past the builder, which would not offer such a place. That is also why the wood stays
    // at 50.
    const Part loose = BuildManager::Instance()->PlacePrefab(
        *BuildManager::Instance()->GetPart("roof_square"), {0, 3.1f, 10}, {}, {1, 1, 1}, {}, far);
    EXPECT_EQ(Count("Wood"), 50);
    // The object is remembered apart from its part: the part ends when it falls, while the debris
    // lies about for a while. Without this reference there would be nothing left to follow.
    const Ref<GameObject> fallen = loose->GetGameObject();
    application.Run(1);
    EXPECT_FALSE(loose); // it fell as loose debris, not as a part
    EXPECT_LT(fallen->GetTransform().Position().y, 1.5f);
    EXPECT_EQ(Standing(WorldObjectID::construction_wood_roof_square), 2u);
    // Together with the second before, 5.2 seconds after it was placed the debris has to be gone
    // as well.
    application.Run(4.2);
    EXPECT_FALSE(fallen);

    // The second roof never touched the wall, so it may only fall because the first one does.
    DestroyNow(wall->GetGameObject()); // this wall held up both other parts
    application.Run(0.2);
    EXPECT_FALSE(near);
    EXPECT_EQ(Standing(WorldObjectID::construction_wood_roof_square), 0u);
}

TEST_F(ConstructionTest, LinkedPartsAreTestedTogetherHoweverFar)
{
    const Ref<BuildManager> manager = BuildManager::Instance();
    const Part floor = Stand("foundation_square", {0, 0, 4});
    // Without physics the two walls can hang in the air while they are put up. Switching it on
    // again doesn't test them yet.
    manager->UsePhysics = false;
    const Part linked = Stand("wall_solid", {20, 3, 4});
    const Part other = Stand("wall_solid", {30, 3, 4});
    manager->UsePhysics = true;
    // Only the link joins this wall to the floor, 20 m away. When the floor goes, the linked wall
    // is tested and falls; the other one is held up no better but isn't asked, so it stays.
    floor->LinkPart(linked);
    DestroyNow(floor->GetGameObject());
    application.Run(0.1);
    EXPECT_FALSE(linked);
    EXPECT_TRUE(other);
}

TEST_F(ConstructionTest, OnASlopeTheNextFloorIsSomeStepsHigher)
{
    SetUpGround(0.2f);
    // The ground is at 0.9 under the far edge at z = 4.5, and the top of this floor is at 1.0,
    // just above it.
    const Part first = Stand("foundation_square", {0, 0.7f, 3});
    Tap(Key::B);
    application.Run(0.1);
    ASSERT_TRUE(Builder()->HasSocket());
    EXPECT_TRUE(Builder()->AllowPlacement());
    // The next floor ends at z = 7.5, where the ground is at 1.5. Raised by 0.6 its top is at 0.7
    // + 0.6 + 0.3 = 1.6 and covers it.
    EXPECT_NEAR(Preview().y - first->GetTransform().Position().y, 0.6f, 0.01f);
    const Ref<SocketBehaviour> edge = Builder()->CurrentSocket();
    PressPlace();
    const Part second = BuildManager::Instance()->Parts().back();
    // Had nothing been built, the last part would still be the first floor, and the checks below
    // would compare it with itself.
    ASSERT_NE(second, first);
    // Two metres from the middle of the first floor reach only the sockets at the common side.
    // They have to count as taken in spite of the difference in height.
    for (const Ref<SocketBehaviour>& socket : second->Sockets()) // nothing else fits between them
        if (Math::Distance(socket->GetTransform().Position(), first->GetTransform().Position()) < 2)
        {
            EXPECT_FALSE(socket->AllowPart(*first)) << socket->Name();
        }
    EXPECT_FALSE(edge->AllowPart(*first));
}

TEST_F(ConstructionTest, NoGroundShowsThroughAFloorThatMayStandThere)
{
    // Counts the floors that were allowed. expectDry() skips the others, so without this count a
    // builder that refuses everything would pass.
    int green = 0;
    const auto expectDry = [&](float rise, float heading)
    {
        if (!Builder()->AllowPlacement())
            return;
        ++green;
        const Transform& floor = Builder()->CurrentPreview()->GetTransform();
        // The four corners of the top, 0.3 above the floor's origin and 1.5 to each side. The
        // ground under a corner is at z * rise, and no corner may lie below it.
        for (const float x : {-1.5f, 1.5f})
            for (const float z : {-1.5f, 1.5f})
            {
                const Vector3 corner = floor.TransformPoint({x, 0.3f, z});
                EXPECT_GE(corner.y, corner.z * rise - 0.001f) << rise << " " << heading;
            }
    };
    for (const float rise : {0.03f, 0.07f, 0.11f, 0.15f, 0.19f})
        for (const float heading : {0.0f, 70.0f, 140.0f, 225.0f})
        {
            BuildOnSlope(rise, heading);
            expectDry(rise, heading);
            // The first floor is stood where its preview was, so that the second preview joins it
            // and is tested for the same thing.
            const Part first = Stand("foundation_square", Preview(), heading);
            application.Run(0.2);
            ASSERT_TRUE(Builder()->HasSocket());
            expectDry(rise, heading);
            // Puts the plan away, because BuildOnSlope() taps the same key to take it out again.
            Tap(Key::B);
            DestroyNow(first->GetGameObject());
        }
    // 5 slopes and 4 headings with 2 floors each make 40.
    EXPECT_GT(green, 35) << "of 40 floors";
}

TEST_F(ConstructionTest, AFloorAtThePlayersHeadPressesNobodyThroughTheGround)
{
    for (const float rise : {0.0f, 0.5f, 0.9f})
    {
        SetUpGround(rise);
        // Heights above the feet from the chest to over the head, each with the floor shifted
        // aside and ahead: 45 floors on each of the three slopes.
        for (const float height : {1.1f, 1.3f, 1.5f, 1.7f, 1.9f})
            for (const float aside : {-0.4f, 0.0f, 0.3f})
                for (const float ahead : {-0.5f, 0.0f, 0.4f})
                {
                    player->SetPosition({0, 0.05f, 0});
                    application.Run(0.1);
                    // Measured after the player has settled on the slope, not where he was set
                    // down.
                    const Vector3 before = Place();
                    const Part floor = Stand("foundation_square", before + Vector3(aside, height, ahead));
                    application.Run(0.3);
                    // The ground where he is now, not where he was, since he may have been pushed
                    // along the slope.
                    EXPECT_GT(Place().y, Place().z * rise - 0.1f) << rise << " " << height << " " << aside << ahead;
                    EXPECT_LT(Math::Distance(Place(), before), 3) << rise << " " << height << " " << aside << ahead;
                    // A ball at the middle of his body touches neither the floor nor the ground,
                    // so he isn't stuck in one of them. Being above the ground alone would not
                    // show that.
                    EXPECT_TRUE(Physics::OverlapSphere(
                                    Place() + Vector3(0, 0.9f, 0), 0.25f, Layers::MaskOf({"Scenery", "Terrain"}))
                                    .empty())
                        << rise << " " << height << " " << aside << ahead;
                    DestroyNow(floor->GetGameObject());
                }
    }
}

TEST_F(ConstructionTest, AFloorFindsGroundWhereverThePlayerLooks)
{
    const Ref<FreeLookCamera> camera = SceneManager::Current().FindObjectOfType<FreeLookCamera>();
    Tap(Key::B);
    // From a view far down to one into the sky. Even there the floor must find ground, less than 5
    // m ahead.
    for (const float height : {1.0f, 0.6f, 0.45f, 0.3f, 0.0f})
    {
        camera->y.value = height;
        application.Run(1);
        EXPECT_TRUE(Builder()->AllowPlacement()) << height;
        EXPECT_LT(Preview().z, 5) << height;
    }
    // Reads the preview that the last round left, the one with the camera at 0.
    EXPECT_GT(Preview().z, 4) << "into the sky: well before the player";
}

TEST_F(ConstructionTest, AFloorStandsOutOfTheSea)
{
    Tap(Key::B);
    // The first pair is written out because the types of the list come from it. A floor may stand
    // in water up to 1 m here, but not 2 m.
    for (const auto& [depth, isAllowed] : {std::pair(0.0f, true), {0.25f, true}, {1, true}, {2, false}})
    {
        Find<PlayerMovementModel>()->ChangeWaterOffset(depth);
        application.Run(0.2);
        EXPECT_EQ(Builder()->AllowPlacement(), isAllowed) << depth;
    }
}

TEST_F(ConstructionTest, AHouseSiteLiesOnTheGroundWhereverThePlayerLooks)
{
    const Ref<FreeLookCamera> camera = SceneManager::Current().FindObjectOfType<FreeLookCamera>();
    for (const float rise : {0.0f, 0.15f, 0.4f})
    {
        SetUpGround(rise);
        // The fifth cell, counted from 0, starts at its first kind. The choice would otherwise go
        // on from where the slope before left it.
        Find<BuildingHotBarModel>()->SetSelectedOptionCell(4, 0); // as in a new game
        Tap(Key::B);
        const bool isSteep = rise > 0.3f;
        // Each further tap of the key goes on to the next kind. On the steep slope nothing can be
        // built, so the first kind is enough.
        for (int kind = 0; kind < (isSteep ? 1 : 7); ++kind)
        {
            Tap(Key::Digit5);
            const bool isFirst = kind == 0;
            for (const float height : {0.7f, 0.45f, 0.0f})
            {
                camera->y.value = height;
                application.Run(1);
                const std::string& name = Builder()->SelectedPrefab()->Name;
                ASSERT_THAT(name, testing::StartsWith("building_"));
                // The ground at the preview is at z * rise, so a site may neither float nor sink
                // by more than 0.1, whether it is allowed or not.
                EXPECT_NEAR(Preview().y, Preview().z * rise, 0.1f) << name << ", " << height;
                EXPECT_EQ(Builder()->AllowPlacement(), isFirst && !isSteep) << name << ", " << height << ", " << rise;
            }
            // Placed only after all three views were checked. From then on the other six kinds
            // meet this one in the same place and have to be refused.
            if (isFirst)
                PressPlace(); // there is no room for another one, nor above it
        }
        Tap(Key::B);
        // On the steep slope nothing was built, and the list is empty.
        if (const auto& parts = BuildManager::Instance()->Parts(); !parts.empty())
            DestroyNow(parts.back()->GetGameObject());
    }
}

TEST_F(ConstructionTest, StairsAreOfferedWithTheirFootInReach)
{
    Stand("foundation_square", {0, 0, 4});
    Stand("wall_solid", {0, 0.3f, 2.5f}, 180);
    Stand("wall_solid", {0, 0.3f, 5.5f});
    // The door is on the right, although the player looks from the front, so the direction of the
    // stairs has to come from the house and not from him.
    Stand("wall_door", {1.5f, 0.3f, 4}, 90);
    Stand("wall_solid", {-1.5f, 0.3f, 4}, 270);
    Tap(Key::B);
    for (int i = 0; i < 2; ++i) // skips the steps for outside
        Tap(Key::Digit4);
    application.Run(0.1);
    ASSERT_EQ(Builder()->SelectedPrefab()->Name, "stairs_straight");
    ASSERT_TRUE(Builder()->HasSocket());
    // Asks for the preview each time, because a turn by key changes it.
    const auto rise = [&] { return Builder()->CurrentPreview()->GetTransform().Forward(); };
    // Rising towards -x, the stairs have their foot at the door on the +x side.
    EXPECT_LT(rise().x, -0.99f) << "from the door";
    // The player's own turn comes before the one that was chosen for him.
    Tap(Key::R);
    application.Run(0.1);
    EXPECT_NEAR(rise().x, 0, 0.01f) << "as the player turns it";
}

TEST_F(ConstructionTest, NobodyIsShutInBelowHisNewStairs)
{
    Stand("foundation_square", {0, 0, 4});
    Stand("wall_door", {0, 0.3f, 2.5f}, 180);
    Stand("wall_solid", {0, 0.3f, 5.5f});
    for (const float side : {-1.0f, 1.0f})
        Stand("wall_solid", {1.5f * side, 0.3f, 4}, 90 * side);
    Tap(Key::B);
    for (int i = 0; i < 2; ++i)
        Tap(Key::Digit4);
    // The player stands where the stairs will be. They have to lift him onto their steps, above
    // 0.8 instead of the floor's 0.3, and not push him aside by more than 0.3.
    for (const float z : {3.6f, 4.5f, 5.1f}) // from their middle to below their top
    {
        Aim("stairs_straight", {0.4f, 0.32f, z}, 0);
        ASSERT_TRUE(Builder()->AllowPlacement()) << NameOf(Builder()->WhyNot());
        PressPlace();
        const Part stairs = BuildManager::Instance()->Parts().back();
        application.Run(0.5);
        // Makes sure that the last part is the stairs, since it is destroyed at the end of the
        // round.
        EXPECT_EQ(stairs->Name, "stairs_straight");
        EXPECT_GT(Place().y, 0.8f) << z;
        EXPECT_NEAR(Place().z, z, 0.3f);
        DestroyNow(stairs->GetGameObject());
    }

    // A roof from the far wall takes away the room at the top of the stairs. The player looks up
    // to have it offered.
    Aim("roof_solid", {0, 0.35f, 3}, 0, true);
    ASSERT_TRUE(Builder()->AllowPlacement()) << NameOf(Builder()->WhyNot());
    PressPlace();
    // Ends building and begins it again, so that the stairs start from a fresh preview.
    Tap(Key::B);
    Tap(Key::B);
    Aim("stairs_straight", {0.4f, 0.32f, 5.1f}, 0);
    ASSERT_TRUE(Builder()->AllowPlacement()) << NameOf(Builder()->WhyNot());
    PressPlace();
    application.Run(0.5);
    EXPECT_GT(Place().y, 0.8f);
    // He stood at 5.1, where he would now be between steps and roof, so he has to come out lower
    // down the stairs.
    EXPECT_LT(Place().z, 4.5f) << "where he has room below the ceiling";
}

TEST_F(ConstructionTest, StepsLeadToAFloorFromOutsideNotFromTheNextFloor)
{
    Tap(Key::B);
    Tap(Key::Digit4);
    application.Run(0.1);
    EXPECT_GT(Preview().y, 0.5f) << "without a floor they are seen, too, not buried";

    const Part steps = BuildManager::Instance()->GetPart(3);
    // The second floor touches the first at z = 5.5, so that edge leads to a floor and not
    // outside.
    const Part floor = Stand("foundation_square", {0, 0, 4}), next = Stand("foundation_square", {0, 0, 7});
    const auto edges = [&] // the number of edges that accept steps
    { return std::ranges::count_if(floor->Sockets(), [&](const auto& socket) { return socket->AllowPart(*steps); }); };
    // One of the four edges is lost to the neighbour, and it comes back as soon as that is gone.
    EXPECT_EQ(edges(), 3) << "nobody would see them there";
    DestroyNow(next->GetGameObject());
    EXPECT_EQ(edges(), 4);
    const char* const name = steps->Name.c_str();
    // Walls on three sides; only the front at z = 2.5 stays open. Each wall is set 1.5 m from the
    // middle in the direction that it faces.
    for (const float heading : {0.0f, 90.0f, 270.0f})
        Stand("wall_solid", Vector3(0, 0.3f, 4) + Math::FromEuler(0, heading, 0) * Vector3(0, 0, 1.5f), heading);
    Aim(name, {0.5f, 0.35f, 3.5f}, 0);
    EXPECT_EQ(NameOf(Builder()->WhyNot()), "Why_Taken") << "behind a wall they would lead nowhere";
    Stand("wall_door", {0, 0.3f, 2.5f}, 180);
    // From inside, looking out through the door, the steps go to the outer side of the same edge.
    EXPECT_NEAR(Aim(name, {0, 0.35f, 4.3f}, 180).z, 2.5f, 0.1f);
    EXPECT_TRUE(Builder()->AllowPlacement()) << NameOf(Builder()->WhyNot());
    // A closed ceiling leaves the stairs no opening to come out of. The same view without it must
    // give no reason at all.
    const Part ceiling = Stand("roof_square", {0, 3.1f, 4});
    Aim("stairs_straight", {0, 0.05f, 1}, 0);
    EXPECT_EQ(NameOf(Builder()->WhyNot()), "Why_NoOpening");
    DestroyNow(ceiling->GetGameObject());
    Aim("stairs_straight", {0, 0.05f, 1}, 0);
    EXPECT_EQ(NameOf(Builder()->WhyNot()), "None");
}

TEST_F(ConstructionTest, StepsLeadToADoorwayUnderTheEaves)
{
    Stand("foundation_square", {0, 0.6f, 4});
    // The floor is raised to 0.6, so the door stands on its top at 0.9 and the wall ends at 0.9 +
    // 2.8 = 3.7, where the roof begins.
    Stand("wall_door", {0, 0.9f, 2.5f}, 180);
    // Its low edge is above the door, over the place of the steps, and must not count as being in
    // their way.
    Stand("roof_solid", {0, 3.7f, 2.5f}, 180);
    Tap(Key::B);
    EXPECT_LT(Math::Distance(Aim("foundation_strairs", {0, 0.05f, -1}, 0), {0, 0.9f, 2.5f}), 0.1f);
    EXPECT_TRUE(Builder()->AllowPlacement()) << NameOf(Builder()->WhyNot());
}

TEST_F(ConstructionTest, StairsBeginOnTheStoreyWhereThePlayerStands)
{
    StandHut();
    for (const float x : {0.0f, 3.0f})
        Stand("roof_square", {x, 3.1f, 4});
    // Twelve headings from three places. The preview must stay on the ground floor even though the
    // ceilings forbid it: the storey is chosen by where the player stands, not by where stairs
    // would be allowed.
    for (float heading = 0; heading < 360; heading += 30)
        for (const float x : {-0.7f, 1.5f, 3.7f})
        {
            EXPECT_LT(Aim("stairs_straight", {x, 0.35f, 4.5f}, heading).y, 1) << x << " " << heading;
            EXPECT_EQ(NameOf(Builder()->WhyNot()), "Why_NoOpening");
        }
}

TEST_F(ConstructionTest, ThePlayerGetsUpstairsFromTheDoorAndOutAgain)
{
    Stand("foundation_square", {0, 0, 4});
    Stand("foundation_square", {0, 0, 7});
    Stand("wall_door", {0, 0.3f, 2.5f}, 180);
    Stand("wall_solid", {1.5f, 0.3f, 7}, 90);
    Stand("roof_square", {0, 3.1f, 7});
    Stand("stairs_straight", {0, 0.3f, 4});
    player->SetPosition({0.1f, 0.05f, 1});
    for (const bool runs : {false, true})
    {
        // Walks to the given depth with the keys and returns the height at which he ends up. The
        // body is moved by the game itself, so steps, ceiling and lintel all count.
        const auto heightAt = [&](float z)
        {
            // Faces ahead or back, depending on which side of him the goal lies.
            player->SetRotation(Math::FromEuler(0, z > Place().z ? 0 : 180, 0));
            Find<Vantor3D::CameraSettings>()->LookAhead();
            Press(Key::W);
            if (runs)
                Press(Key::LeftShift);
            // The limit of 200 frames ends the walk of a player who got stuck; the height then
            // shows that he didn't arrive.
            for (int frame = 0; frame < 200 && std::abs(Place().z - z) > 0.3f; ++frame)
                application.RunFrame();
            Release(Key::LeftShift);
            Release(Key::W);
            application.Run(0.2);
            return Place().y;
        };
        // Up first and then down, since the second walk begins where the first one ended.
        EXPECT_NEAR(heightAt(7), 3.1f, 0.05f) << runs;
        EXPECT_NEAR(heightAt(1), 0, 0.05f) << runs << ": there is little room below the lintel on the way down";
    }
}

TEST_F(ConstructionTest, ThePlayerGetsOutOfTheDoorWithoutAimingAtItsMiddle)
{
    Stand("foundation_square", {0, 0, 4});
    Stand("wall_door", {0, 0.3f, 2.5f}, 180);
    Stand("wall_solid", {1.5f, 0.3f, 4}, 90);
    Stand("wall_solid", {-1.5f, 0.3f, 4}, 270);
    Stand("wall_solid", {0, 0.3f, 5.5f});
    const auto figure = player->GetComponent<CharacterController>();
    constexpr float frame = 1.0f / 60;
    // Five starts across the room and five directions, so that most ways meet the frame of the
    // door, and the player has to slide along it into the opening.
    for (const float x : {-0.8f, -0.4f, 0.0f, 0.4f, 0.8f})
        for (const float turn : {-20.0f, -10.0f, 0.0f, 10.0f, 20.0f})
        {
            figure->GetTransform().SetPosition({x, 0.33f, 4.2f});
            // Moves the body directly, without keys or camera: 4.6 m/s along the way and 5 m/s
            // down to keep it on the floor. In 2.5 s this would be over 11 m, so only getting
            // stuck can stop it before the door.
            for (float time = 0; time < 2.5f; time += frame)
                figure->Move((Math::FromEuler(0, 180 + turn, 0) * Vector3(0, 0, 4.6f) - Vector3(0, 5, 0)) * frame);
            // The wall stands at 2.5, so 2.3 means that he is through.
            EXPECT_LT(figure->Position().z, 2.3f) << x << ", " << turn;
        }
}

TEST_F(ConstructionTest, ThePlayerGetsInByTheDoorOfAnyFloorThatHeCanClimb)
{
    const auto figure = player->GetComponent<CharacterController>();
    constexpr float frame = 1.0f / 60;
    for (const float height : {0.3f, 0.4f, 0.5f, 0.6f, 0.7f, 0.8f, 0.9f, 0.97f})
    {
        // The top of a floor is 0.3 above its origin, so the origin goes to height - 0.3 and the
        // door stands at the height that is tested.
        const std::vector house = {
            Stand("foundation_square", {0, height - 0.3f, 4}), Stand("wall_door", {0, height, 2.5f}, 180)};
        for (const float x : {-0.4f, 0.0f, 0.4f})
        {
            figure->GetTransform().SetPosition({x, 0.03f, 1});
            // 2.5 m/s for 1.5 s would lead from z = 1 to 4.75. Behind the wall, at 2.8, he has
            // climbed the edge and passed the door.
            for (float time = 0; time < 1.5f; time += frame)
                figure->Move(Vector3(0, -5, 2.5f) * frame);
            EXPECT_GT(figure->Position().z, 2.8f) << height << ", " << x;
        }
        for (const auto& part : house)
            DestroyNow(part->GetGameObject());
    }
}

TEST_F(ConstructionTest, ADoorFillsTheDoorwayThatIsAimedAtAndLetsOnlyItsOpenerThrough)
{
    Stand("foundation_square", {0, 0, 4});
    Stand("wall_door", {0, 0.3f, 2.5f}, 180);
    Stand("wall_solid", {1.5f, 0.3f, 4}, 90);
    Stand("wall_solid", {-1.5f, 0.3f, 4}, 270);
    const Ref<FreeLookCamera> camera = SceneManager::Current().FindObjectOfType<FreeLookCamera>();
    const auto figure = player->GetComponent<CharacterController>();
    const auto builder = player->GetComponent<Sundrift::Building::PlayerBuilder>();
    // Tries to leave the room from inside and tells whether he came out. It sets him back to the
    // same start each time, so a closed and an open door are compared fairly.
    const auto getsOut = [&]
    {
        figure->GetTransform().SetPosition({0, 0.33f, 4.2f});
        for (int frame = 0; frame < 150; ++frame)
            figure->Move(Vector3(0, -5, -4.6f) / 60.0f);
        return figure->Position().z < 2;
    };
    for (const char* const item : {"defense_door_wood", "defense_door_stone"})
        for (const Vector3& place :
             {Vector3(0, 0.05f, 0), {-0.7f, 0.05f, 0.5f}, {0.4f, 0.35f, 4.3f}, {-0.2f, 0.35f, 4.7f}})
        {
            SCOPED_TRACE(testing::Message() << item << " from " << place.x << ", " << place.z);
            // Each round puts a door into the cell and takes it in hand again, because the round
            // before has placed its own.
            Find<HotBarModel>()->ItemsContainer().SetCell(1, Find<ItemsDB>()->GetItem(item).Id, 1);
            Find<HotBarModel>()->Equp(1);
            PutDotOn({0, 1, 2.5f}, place); // in the gap
            ASSERT_TRUE(builder->CanPlace());
            EXPECT_LT(Math::Distance(builder->PreviewPiece()->GetTransform().Position(), {0, 0.3f, 2.5f}), 0.05f);
            // A door may face either way in its gap. The remainder by 180 makes 0 and 180 alike:
            // 179.8 gives -0.2.
            EXPECT_NEAR(std::remainder(builder->PreviewPiece()->GetTransform().EulerAngles().y, 180.0f), 0, 0.5f);
            PressPlace();
            const auto door = SceneManager::Current().FindObjectOfType<Game::ManualDoorOpener>();
            ASSERT_TRUE(door);
            // The closed door has to stop him; after he has opened it and it had a second to
            // swing, the same walk must succeed.
            EXPECT_FALSE(getsOut());
            door->InteractDoor(player->GetTransform());
            application.Run(1);
            EXPECT_TRUE(getsOut());
            // The opener is on an object below the one that was built, so the whole door is found
            // through its parent before it is destroyed.
            DestroyNow(door->GetGameObject().GetComponentInParent<Game::WorldObjectModel>()->GetGameObject());
        }
}

TEST_F(ConstructionTest, PartsGoWhereThePlayerStandsAndLooks)
{
    Stand("foundation_square", {0, 0, 4});
    Stand("foundation_square", {3, 0, 4});
    // Below x = 1.5, where the two floors meet, the wall belongs to the first floor, otherwise to
    // the second. He stands before the front edge at 2.5.
    for (const float x : {-0.5f, 0.0f, 3.0f, 3.5f}) // beside the floors, with the view as it stands after a walk
        EXPECT_LT(Math::Distance(Aim("wall_solid", {x, 0.05f, 1}, 0), {x < 1.5f ? 0.0f : 3.0f, 0.3f, 2.5f}), 0.1f) << x;
    // The same view from on top of the floor means the far edge instead, since the near one is
    // behind him.
    EXPECT_NEAR(Aim("wall_solid", {0, 0.35f, 3.5f}, 0).z, 5.5f, 0.1f) << "on the floor";

    Stand("wall_solid", {0, 0.3f, 5.5f});
    // From three distances the dot meets only the wall. The ceiling must still be offered, for it
    // would rest on that wall.
    for (const float z : {3.2f, 4.0f, 4.6f}) // the dot is on the wall, far below its top
    {
        Aim("roof_square", {-0.5f, 0.35f, z}, 0);
        EXPECT_TRUE(Builder()->AllowPlacement()) << z << NameOf(Builder()->WhyNot());
    }
}

// Two rooms, the first with an upper storey, and a porch before the second one. Most outer edges are still free.
TEST_F(ConstructionTest, WhatThePlayerAimsAtExactlyIsMeantHoweverUnusualItIs)
{
    // The porch, at z = 1, shares the edge at z = 2.5 with the second room.
    for (const Vector3& floor : {Vector3(0, 0, 4), {3, 0, 4}, {3, 0, 1}})
        Stand("foundation_square", floor);
    for (const float x : {0.0f, 3.0f})
        Stand("wall_solid", {x, 0.3f, 5.5f});
    Stand("wall_solid", {0, 0.3f, 2.5f}, 180);
    Stand("roof_square", {0, 3.1f, 4});
    Tap(Key::B);
    // An edge between the room and its porch, one between the two rooms, and the top of the front
    // wall. A nearer guess would prefer a free outer edge in each case.
    const Vector3 porchDoor(3, 0.3f, 2.5f), innerDoor(1.5f, 0.3f, 4), upstairs(0, 3.1f, 2.5f);
    const struct
    {
        const char* part;
        // Where the player stands, where he puts the dot, and where the part has to go.
        Vector3 player, dot, place;
    } cases[] = {
        {"wall_door", {3, 0.35f, 4.5f}, {2.2f, 0.3f, 2.5f}, porchDoor},
        {"wall_solid", {3, 0.35f, 4.5f}, {3.8f, 0.3f, 2.5f}, porchDoor},
        {"wall_solid", {3.5f, 0.35f, 0}, {2.2f, 0.3f, 2.5f}, porchDoor},
        {"wall_door", {3, 0.05f, -1}, {3, 0.3f, 2.5f}, porchDoor},
        {"wall_door", {-1, 0.35f, 4}, {1.5f, 0.3f, 4.8f}, innerDoor},
        {"wall_solid", {4, 0.35f, 4}, {1.5f, 0.3f, 3.2f}, innerDoor},
        {"wall_solid", {0, 0.05f, -4}, {-0.8f, 3.1f, 2.5f}, upstairs},
        {"wall_window", {1, 0.05f, -4}, {0, 3.1f, 2.5f}, upstairs},
    };
    // The dot is often far from the middle of the edge: in the first case at x = 2.2, 0.8 m from
    // the door's place at 3. The whole edge has to count as aimed at, not only its middle.
    for (const auto& [part, feet, dot, place] : cases)
    {
        Choose(part);
        PutDotOn(dot, feet);
        EXPECT_LT(Math::Distance(Preview(), place), 0.1f) << part << " from " << feet.x << " " << feet.z;
        EXPECT_TRUE(Builder()->AllowPlacement()) << NameOf(Builder()->WhyNot());
    }
}

TEST_F(ConstructionTest, ThePreviewStaysWhereItIsWhileAHandShakes)
{
    for (const float x : {0.0f, 3.0f})
        Stand("foundation_square", {x, 0, 4});
    Tap(Key::B);
    const auto camera = Find<Vantor3D::CameraSettings>()->Current();
    // Turns only the camera and not the player, as a hand on the mouse does.
    const auto turnTo = [&](float heading)
    {
        camera->x.value = heading;
        application.Run(0.1);
        return Preview();
    };
    // A wall on the first floor, from a place where turning round passes several edges of both
    // floors.
    Aim("wall_solid", {0, 0.35f, 3.5f}, 0);
    int changes = 0;
    // Turns once round in half degrees. The place before is read first, as turnTo() changes the
    // preview. A jump of more than a metre means another edge.
    for (float heading = 0; heading < 360; heading += 0.5f)
        if (const Vector3 before = Preview(); Math::Distance(turnTo(heading), before) > 1)
        {
            ++changes;
            const Vector3 now = Preview();
            // The border was crossed within the last half degree, so turning back by 0.3 can cross
            // it again. The preview must stay at the new edge all the same, or it would flicker to
            // and fro.
            for (const float aside : {-0.3f, 0.3f, -0.3f, 0.3f})
                EXPECT_LT(Math::Distance(turnTo(heading + aside), now), 0.1f) << heading;
        }
    // Without some changes of place the inner check would not have run at all.
    EXPECT_GT(changes, 4);
}

TEST_F(ConstructionTest, InARoomTheCeilingGoesAboveThePlayersHead)
{
    for (const float x : {0.0f, 3.0f})
    {
        Stand("foundation_square", {x, 0, 4});
        Stand("wall_window", {x, 0.3f, 5.5f});
        Stand("wall_window", {x, 0.3f, 2.5f}, 180);
    }
    // Only the right end is closed. The left room still has an open end, so the two rooms differ.
    Stand("wall_window", {4.5f, 0.3f, 4}, 90);
    Tap(Key::B);
    Choose("roof_square");
    // Also checks that the part may stand there, so the loop below needs only the place.
    const auto look = [&](const Vector3& place, float heading)
    {
        player->SetPosition(place);
        player->SetRotation(Math::FromEuler(0, heading, 0));
        Find<Vantor3D::CameraSettings>()->LookAhead();
        application.Run(0.2);
        EXPECT_TRUE(Builder()->AllowPlacement()) << heading << NameOf(Builder()->WhyNot());
        return Preview();
    };
    // All three places are between x = 1.5 and 4.5, in the second room, near its middle and its
    // corners. In none of the eight directions may the ceiling go over the other room.
    for (const Vector3& place : {Vector3(2, 0.35f, 3.2f), {3, 0.35f, 4}, {4, 0.35f, 4.8f}})
        for (float heading = 0; heading < 360; heading += 45)
            EXPECT_LT(Math::Distance(look(place, heading), {3, 3.1f, 4}), 0.1f) << place.x << " " << heading;
    Stand("roof_square", {3, 3.1f, 4});
    // With its own ceiling in place, the room that he looks towards is next.
    EXPECT_LT(Math::Distance(look({3, 0.35f, 4}, 270), {0, 3.1f, 4}), 0.1f) << "this room has its ceiling";
}

// Whoever puts part after part without looking elsewhere.
TEST_F(ConstructionTest, WallsCloseTheGroundFloorAndCeilingsTheRoomsBeforeAnythingElseIsOffered)
{
    for (const float x : {0.0f, 3.0f})
        Stand("foundation_square", {x, 0, 4});
    Tap(Key::B);
    application.Run(0.1);
    // Places two parts without moving the player or the view in between, and returns where they
    // were shown. Afterwards it takes them down, so that each call finds the same house.
    const auto putUpTwo = [&](const char* kind, float x, float z)
    {
        // More material for each call, because what was spent isn't paid back when the parts are
        // destroyed.
        for (const char* const item : {"Wood", "Stone"})
            Find<InventoryOperationsModel>()->AddItemToPlayer(item, 20);
        Choose(kind);
        player->SetPosition({x, 0.05f, z});
        player->SetRotation({});
        Find<Vantor3D::CameraSettings>()->LookAhead();
        const std::vector<Part> before = BuildManager::Instance()->Parts();
        std::vector<Vector3> places;
        for (int i = 0; i < 2; ++i)
        {
            application.Run(0.2);
            EXPECT_TRUE(Builder()->AllowPlacement()) << kind << " " << x << NameOf(Builder()->WhyNot());
            // Noted before placing, for the next preview looks for another place.
            places.push_back(Preview());
            Builder()->PlacePrefab();
        }
        application.Run(0.1);
        // Goes through a copy, since destroying a part changes the manager's own list. Whatever
        // wasn't there before the call is removed.
        for (const Part& part : std::vector<Part>(BuildManager::Instance()->Parts()))
            if (std::ranges::find(before, part) == before.end())
                DestroyNow(part->GetGameObject());
        application.Run(0.1);
        return places;
    };
    for (const float x : {-0.5f, 1.5f, 3.5f})
        for (const float z : {0.4f, 1.4f})
            for (const Vector3& wall : putUpTwo("wall_solid", x, z))
                EXPECT_LT(wall.y, 1) << x << " " << z;
    // Closes both rooms all around, so that from now on only ceilings and upper walls are left to
    // offer.
    for (const float x : {0.0f, 3.0f})
    {
        Stand("wall_window", {x, 0.3f, 5.5f});
        Stand("wall_window", {x, 0.3f, 2.5f}, 180);
        Stand("wall_window", {x * 2 - 1.5f, 0.3f, 4}, x == 0 ? 270.0f : 90.0f);
    }
    Choose("wall_solid");
    player->SetPosition({0, 0.05f, -2});
    Find<Vantor3D::CameraSettings>()->Current()->y.value = 0; // up
    application.Run(0.3);
    // From the ground, a look up is what asks for a second storey. Before, both walls had to stay
    // on the ground floor.
    EXPECT_GT(Preview().y, 2) << "an upper storey";
    for (const float x : {0.5f, 1.5f, 2.5f})
        for (const Vector3& ceiling : putUpTwo("roof_square", x, 0.4f))
        {
            EXPECT_NEAR(ceiling.z, 4, 0.1f) << x;
            // Both rooms are meant, at x = 0 and x = 3: each is 1.5 from the middle, within the
            // 1.6. A ceiling outside the house would be 4.5 away.
            EXPECT_NEAR(ceiling.x, 1.5f, 1.6f) << x;
        }
}

TEST_F(ConstructionTest, AWallGoesToTheFarEndOfALongFloorIfThePlayerLooksThere)
{
    // Six floors, two wide and three deep, with walls along the left side only. The ends lie at z
    // = -1.5 and 7.5.
    for (const float z : {0.0f, 3.0f, 6.0f})
    {
        for (const float x : {0.0f, 3.0f})
            Stand("foundation_square", {x, 0, z});
        Stand("wall_solid", {-1.5f, 0.3f, z}, 270);
    }
    Tap(Key::B);
    // Place, direction and the wall that is wanted. The first entry names its types because the
    // list takes them from it. Nearer free edges exist in each view, but the player looks along
    // the floor.
    for (const auto& [x, z, heading, wanted] :
         {std::tuple(1.0f, 1.0f, 0.0f, Vector3(3, 0.3f, 7.5f)),
          {1.0f, 5.5f, 180.0f, {0, 0.3f, -1.5f}},
          {2.5f, 1.0f, 320.0f, {0, 0.3f, 7.5f}},
          {-0.5f, 2.5f, 40.0f, {4.5f, 0.3f, 6}},
          {2.5f, 5.5f, 180.0f, {0, 0.3f, -1.5f}}})
        EXPECT_LT(Math::Distance(Aim("wall_solid", {x, 0.35f, z}, heading), wanted), 0.1f) << x << " " << z;
}

TEST_F(ConstructionTest, ADoubleClickPutsUpOnePart)
{
    Stand("foundation_square", {0, 0, 4});
    Tap(Key::B);
    Tap(Key::Digit2);
    application.Run(0.5);
    // Counted from here, so that the floor doesn't matter.
    const std::size_t before = BuildManager::Instance()->Parts().size();
    PressPlace();
    // Comes 0.1 s after the first click and has to be ignored, even though the next preview may
    // already be allowed.
    PressPlace();
    EXPECT_EQ(BuildManager::Instance()->Parts().size(), before + 1);
    // After a further 0.3 s a click is meant as a new one and builds the second wall.
    application.Run(0.3);
    PressPlace();
    EXPECT_EQ(BuildManager::Instance()->Parts().size(), before + 2);
}

TEST_F(ConstructionTest, TheSignOfTheKeyLeavesTheWordsAboutThePartFree)
{
    Tap(Key::B);
    Tap(Key::Digit2);
    Tap(Key::Digit2);
    int signs = 0;
    // Seven boxes in a half circle 0.9 m around the player, each gone before the next comes, so
    // that the sign appears in different places on the screen.
    for (float heading = -90; heading <= 90; heading += 30)
    {
        const Vector3 place = Math::FromEuler(0, heading, 0) * Vector3(0, 0, 0.9f);
        const Ref<GameObject> box = AddObjects(R"([{"template": "items_box_wooden_small"}])").front();
        box->GetTransform().SetPosition(place);
        application.Run(1);
        const auto bar = SceneManager::Current().FindObjectOfType<Game::Views::BuildingHotBarView>();
        const auto seen = SceneManager::Current().FindObjectOfType<Game::Views::OpenLootCursorView>();
        // The sign isn't there for a box that can't be opened from here. Such rounds are skipped,
        // and the count at the end keeps them from being too many.
        const Ref<RectTransform> sign = seen ? seen->GetComponent<RectTransform>() : nullptr;
        if (sign)
        {
            const Rect words = bar->GetTransform().Find("Name")->GetComponent<RectTransform>()->WorldRect();
            const Rect hand = sign->WorldRect();
            // Two rectangles are apart if one lies wholly above, below, right or left of the
            // other, so one of the four is enough.
            EXPECT_TRUE(
                hand.y > words.Max().y || hand.Max().y < words.y || hand.x > words.Max().x || hand.Max().x < words.x)
                << heading;
            ++signs;
        }
        DestroyNow(box);
    }
    EXPECT_GT(signs, 3);
}

TEST_F(ConstructionTest, ARoofGoesOverACeilingAndFromTheGroundOntoTheUpperStorey)
{
    Stand("foundation_square", {0, 0, 4});
    // Walls on all four sides of one storey, which stands at the given height.
    const auto build = [&](float y)
    {
        Stand("wall_solid", {0, y, 5.5f});
        Stand("wall_solid", {0, y, 2.5f}, 180);
        Stand("wall_solid", {1.5f, y, 4}, 90);
        Stand("wall_solid", {-1.5f, y, 4}, 270);
    };
    build(0.3f);
    Stand("roof_square", {0, 3.1f, 4});
    // The ceiling lies at 3.1 already, and the roof has to go over it at the same height instead
    // of looking for a free wall elsewhere.
    EXPECT_NEAR(Aim("roof_solid", {-0.7f, 0.05f, 0.5f}, 0).y, 3.1f, 0.1f);
    EXPECT_TRUE(Builder()->AllowPlacement()) << NameOf(Builder()->WhyNot());
    build(3.1f);
    // The upper walls end at 3.1 + 2.8 = 5.9. He stands farther back and looks up, or the top of
    // the house would be out of his sight.
    EXPECT_NEAR(Aim("roof_solid", {-0.7f, 0.05f, -2}, 0, true).y, 5.9f, 0.1f);
    EXPECT_TRUE(Builder()->AllowPlacement()) << NameOf(Builder()->WhyNot());
}

TEST_F(ConstructionTest, ARoofGoesOnFromTheOneBesideIt)
{
    StandHut();
    // Begins at the front wall of the first room. The next roof should carry on its slope from the
    // front wall of the second.
    const Part roof = Stand("roof_solid", {0, 3.1f, 2.5f}, 180);
    Tap(Key::B);
    // Seven places and headings, from the front, the back, the side and inside. The wall nearest
    // to the player is often another one, but a roof from there would not match the one beside it.
    const std::pair<Vector3, float> views[] = {{{2.5f, 0.05f, 0}, 0}, {{3.5f, 0.05f, 8}, 180}, {{8, 0.05f, 4}, 270},
                                               {{8, 0.05f, 7}, 240},  {{3, 0.35f, 4}, 0},      {{3, 0.35f, 4}, 90},
                                               {{3, 0.35f, 4}, 180}};
    for (const auto& [place, heading] : views)
    {
        EXPECT_LT(Math::Distance(Aim("roof_solid", place, heading), {3, 3.1f, 2.5f}), 0.1f)
            << place.x << " " << place.z << " " << heading;
        EXPECT_TRUE(Builder()->AllowPlacement()) << NameOf(Builder()->WhyNot());
    }
}

// It would rise into the air if it began at another wall.
TEST_F(ConstructionTest, ARoofOverALowRoomLeansOnTheUpperStoreyBesideIt)
{
    // The first room gets a ceiling and a wall on top, at x = 1.5. The second room stays low, and
    // its roof should rise towards that wall, so it has to begin at the outer one at x = 4.5.
    StandHut();
    Stand("wall_solid", {1.5f, 0.3f, 4}, 90);
    Stand("roof_square", {0, 3.1f, 4});
    Stand("wall_solid", {1.5f, 3.1f, 4}, 90);
    Tap(Key::B);
    // Two of the views are from inside and three from outside, to the front and to the back.
    const std::pair<Vector3, float> views[] = {
        {{8, 0.05f, 4}, 270}, {{5, 0.05f, 0}, 330}, {{5, 0.05f, 8}, 210}, {{3, 0.35f, 4}, 90}, {{3, 0.35f, 4}, 60}};
    for (const auto& [place, heading] : views)
        EXPECT_LT(Math::Distance(Aim("roof_solid", place, heading), {4.5f, 3.1f, 4}), 0.1f)
            << place.x << " " << place.z << " " << heading;
}

TEST_F(ConstructionTest, TheWallsOfAHouseCarryTheCeilingOfItsPorchWhicheverWayTheyFace)
{
    Stand("foundation_square", {0, 0, 4});
    Stand("foundation_square", {0, 0, 1});
    Tap(Key::B);
    // The wall belongs to the house behind it, and its front may point to the porch or away. For
    // the porch's ceiling both must count as support.
    for (const float heading : {0.0f, 180.0f})
    {
        const Part wall = Stand("wall_door", {0, 0.3f, 2.5f}, heading);
        // Over the floor at z = 1, where he stands, and not over the room behind the wall.
        EXPECT_LT(Math::Distance(Aim("roof_square", {0, 0.35f, 0.5f}, 0), {0, 3.1f, 1}), 0.1f) << heading;
        EXPECT_TRUE(Builder()->AllowPlacement()) << NameOf(Builder()->WhyNot());
        DestroyNow(wall->GetGameObject());
    }
}

TEST_F(ConstructionTest, AWallFitsBesideStairsAndBesideTheRoofOfALowerRoom)
{
    Tap(Key::B);
    const struct
    {
        const char* kind;
        // Where the neighbour stands: stairs on the floor at 0.3, roofs on the walls at 3.1. The
        // new wall is tried at the same height.
        Vector3 place;
        float heading;
    } neighbours[] = {
        {"stairs_L", {0, 0.3f, 4}, 0},      {"stairs_L", {0, 0.3f, 4}, 90},      {"stairs_L", {0, 0.3f, 4}, 180},
        {"stairs_L", {0, 0.3f, 4}, 270},    {"roof_corner", {0, 3.1f, 4}, 0},    {"roof_corner", {0, 3.1f, 4}, 90},
        {"roof_solid", {0, 3.1f, 5.5f}, 0}, {"roof_solid", {1.5f, 3.1f, 4}, 90}, {"roof_solid", {-1.5f, 3.1f, 4}, 270},
    };
    for (const auto& [kind, place, heading] : neighbours)
    {
        // Only the roofs are as high as this, so the height tells the two kinds of neighbours
        // apart.
        const bool isRoof = place.y > 3;
        std::vector<Part> house = {Stand("foundation_square", {0, 0, 4}), Stand("foundation_square", {0, 0, 1})};
        if (isRoof)
        {
            // A roof needs walls below it, one on each side, 1.5 m from the middle.
            for (const float side : {0.0f, 90.0f, 180.0f, 270.0f})
                house.push_back(
                    Stand("wall_solid", Vector3(0, 0.3f, 4) + Math::FromEuler(0, side, 0) * Vector3(0, 0, 1.5f), side));
            house.push_back(Stand("roof_square", {0, 3.1f, 1})); // the upper storey is beside it
        }
        house.push_back(Stand(kind, place, heading));
        const Vector3 wall(0, place.y, 2.5f);
        Choose("wall_solid");
        // The player stands on the storey that is meant, in front of the edge between the two
        // cells, and aims at the foot of the wall.
        PutDotOn(wall, {0, place.y + 0.05f, 0});
        EXPECT_LT(Math::Distance(Preview(), wall), 0.1f) << kind << heading;
        EXPECT_TRUE(Builder()->AllowPlacement()) << kind << heading << NameOf(Builder()->WhyNot());
        // Destroying a floor or a wall can bring down what it carried, so a later part of the list
        // may be gone already.
        for (const Part& part : house)
            if (part)
                DestroyNow(part->GetGameObject());
        application.Run(0.1);
    }
}

TEST_F(ConstructionTest, TheNextPreviewIsNotRedBecauseOfThePartThatWasJustPlaced)
{
    Tap(Key::B);
    application.Run(0.2);
    // Not PressPlace(), which would let 0.1 s pass, and just the frames right after the click are
    // of interest.
    Click(MouseButton::Left, {100, 300});
    for (int frame = 0; frame < 5; ++frame)
    {
        // There may be no preview for a moment, but one that is there must not be refused because
        // of the floor just built.
        EXPECT_TRUE(!Builder()->PreviewExists() || Builder()->AllowPlacement()) << frame;
        application.RunFrame();
    }
    // Without this, a click that did nothing would pass as well.
    EXPECT_EQ(Standing(WorldObjectID::construction_wood_foundation_square), 1u);
}

TEST_F(ConstructionTest, NothingHangsOutsideTheHouseBeforeItIsClosed)
{
    StandHut();
    Stand("roof_square", {0, 3.1f, 4});
    Tap(Key::B);
    // Four views from outside and one from within. From some of them an awning outside the wall
    // would be closer than the open second room.
    const std::pair<Vector3, float> views[] = {
        {{0, 0.05f, 0}, 0}, {{-1, 0.05f, 9}, 170}, {{1, 0.05f, -1.5f}, 10}, {{-4, 0.05f, 4}, 90}, {{0, 0.35f, 4}, 90}};
    const auto look = [&](const auto& view) { return Aim("roof_square", view.first, view.second); };
    for (const auto& view : views)
        EXPECT_LT(Math::Distance(look(view), {3, 3.1f, 4}), 0.1f) << view.first.x << " " << view.first.z;
    Stand("roof_square", {3, 3.1f, 4});
    // Only when both rooms are covered may a ceiling go outside: at z = 4 - 3 = 1, before the
    // front wall.
    EXPECT_NEAR(look(views[0]).z, 1, 0.1f) << "an awning";
    EXPECT_TRUE(Builder()->AllowPlacement());
}

TEST_F(ConstructionTest, WallsCloseTheHouseBeforeTheyDivideItOrStandOnOthers)
{
    // Only the back walls stand. The edge between the rooms at x = 1.5 is nearer to the view than
    // the outer one at 4.5, which has to win.
    for (const float x : {0.0f, 3.0f})
    {
        Stand("foundation_square", {x, 0, 4});
        Stand("wall_solid", {x, 0.3f, 5.5f});
    }
    Tap(Key::B);
    EXPECT_LT(Math::Distance(Aim("wall_solid", {0, 0.35f, 4}, 70), {4.5f, 0.3f, 4}), 0.1f) << "past the middle";
}

// The walls below would carry it, too, in the opening of the floor.
TEST_F(ConstructionTest, TheLastRoofCornerGoesOverTheStairWellNotIntoIt)
{
    for (const float x : {0.0f, 3.0f})
        for (const float z : {0.0f, 3.0f})
            Stand("foundation_square", {x, 0, z});
    // Two storeys of outer walls, two walls on each side, for a house of two by two cells.
    for (const float y : {0.3f, 3.1f})
        for (const float along : {0.0f, 3.0f})
        {
            Stand("wall_solid", {along, y, -1.5f}, 180);
            Stand("wall_solid", {along, y, 4.5f});
            Stand("wall_solid", {-1.5f, y, along}, 270);
            Stand("wall_solid", {4.5f, y, along}, 90);
        }
    // Three cells get an upper floor at 3.1 and a roof corner 2.8 above it. The fourth, at x = 3
    // and z = 3, stays open as the stair well.
    const std::pair<Vector3, float> corners[] = {{{0, 3.1f, 0}, 180}, {{3, 3.1f, 0}, 90}, {{0, 3.1f, 3}, 270}};
    for (const auto& [place, heading] : corners)
    {
        Stand("roof_square", place);
        Stand("roof_corner", place + Math::Up * 2.8f, heading);
    }
    Tap(Key::B);
    // He stands on each of the three upper floors in turn, just above 3.1.
    for (const Vector3& place : {Vector3(0.9f, 3.2f, 0.9f), {3, 3.2f, 1}, {1, 3.2f, 3}})
        for (const float aside : {-25.0f, 0.0f, 25.0f})
        {
            // Looks towards the point 4, 4 in the open cell, give or take 25 degrees. Heading 0 is
            // +z, so x comes first in atan2: from 0.9, 0.9 both distances are 3.1, which makes 45
            // degrees.
            const float heading = glm::degrees(std::atan2(4 - place.x, 4 - place.z)) + aside;
            // The top of the upper walls, at 3.1 + 2.8 = 5.9. A result of 3.1 would be the corner
            // lying in the opening.
            EXPECT_LT(Math::Distance(Aim("roof_corner", place, heading), {3, 5.9f, 3}), 0.1f)
                << place.x << " " << heading;
            EXPECT_TRUE(Builder()->AllowPlacement()) << NameOf(Builder()->WhyNot());
        }
}

TEST_F(ConstructionTest, FromOutsideWallsGoToTheOuterEdgesOfAFloor)
{
    for (const float x : {0.0f, 3.0f})
        for (const float z : {0.0f, 3.0f})
            Stand("foundation_square", {x, 0, z});
    Tap(Key::B);
    for (const float x : {-1.2f, 0.3f, 1.5f})
        for (const float heading : {-30.0f, 0.0f, 30.0f})
        {
            const Vector3 wall = Aim("wall_solid", {x, 0.05f, -2}, heading);
            // The inner edges of the house lie on x = 1.5 or z = 1.5, where the smaller distance
            // is 0. An outer wall such as the one at 0, -1.5 gives 1.5 and 3, so the smaller one
            // is well above 0.2.
            EXPECT_GT(std::min(std::abs(wall.x - 1.5f), std::abs(wall.z - 1.5f)), 0.2f) << x << " " << heading;
        }
}

TEST_F(ConstructionTest, WhoeverClicksOnBeforeHisHutClosesItAndThenItsRoof)
{
    for (const float x : {0.0f, 3.0f})
        for (const float z : {0.0f, 3.0f})
            Stand("foundation_square", {x, 0, z});
    Tap(Key::B);
    // Aims once and then only clicks, so each next place has to be offered by itself. The time
    // between two parts passes in the loop's last step, before the next preview is read.
    const auto clickOn = [&](const char* part, int count, float x, float height)
    {
        Aim(part, {x, 0.05f, -4}, 0);
        for (int i = 0; i < count; ++i, application.Run(0.1))
        {
            // Without signs, opposite walls give the same distances: one at the front, such as 0,
            // -1.5, gives 1.5 and 3, and one at a side gives 3 and 1.5.
            const Vector3 away = glm::abs(Preview() - Vector3(1.5f, height, 1.5f)); // from the middle of the hut
            EXPECT_TRUE(Builder()->AllowPlacement()) << part << i << NameOf(Builder()->WhyNot());
            // Walls may go to all four sides. For a roof, a place at the side fails, because the
            // slopes belong to the front and the back.
            const bool isAtSide = height < 1 && away.x > 2; // there the roof has its gables
            EXPECT_LT(Math::Distance(away, isAtSide ? Vector3(3, 0, 1.5f) : Vector3(1.5f, 0, 3)), 0.1f) << part << i;
            Builder()->PlacePrefab();
        }
    };
    for (const float x : {0.5f, 1.5f, 2.5f})
    {
        for (const char* const item : {"Wood", "Stone"})
            Find<InventoryOperationsModel>()->AddItemToPlayer(item, 50);
        // Eight walls close the four sides of two cells each, and four roofs cover the four cells.
        // One part in a wrong place would leave another without room.
        clickOn("wall_solid", 8, x, 0.3f);
        clickOn("roof_solid", 4, x, 3.1f);
        // The floors stay for the next round. The list is copied because destroying parts changes
        // it.
        for (const Part& part : std::vector<Part>(BuildManager::Instance()->Parts()))
            if (part->Type != Framewright::Runtimes::PartType::Foundation)
                DestroyNow(part->GetGameObject());
        application.Run(0.1);
    }
}

TEST_F(ConstructionTest, APartGoesToTheHouseAtWhichThePlayerAimsOrIsTooFarAway)
{
    Stand("foundation_square", {0, 0, 4});
    Stand("wall_solid", {0, 0.3f, 5.5f});
    Stand("wall_solid", {0, 0.3f, 2.5f}, 180);
    // Named, so that the first entry of the list can give the others their type.
    struct Case
    {
        const char* part;
        float z;
        LocalizationKeyID why;
    };
    using enum LocalizationKeyID;
    // The front wall is at z = 2.5. From -5 it is 7.5 m away and can be built on; from -9 it is
    // 11.5 m away, and the reason is the distance. At -40 the house no longer counts, so the wall
    // simply has no floor.
    for (const auto& [part, z, why] :
         {Case{"roof_square", -5, None},
          {"roof_solid", -5, None},
          {"roof_square", -9, Why_TooFar},
          {"roof_solid", -9, Why_TooFar},
          {"wall_solid", -9, Why_TooFar},
          {"wall_solid", -40, Why_NoFloor}})
    {
        Aim(part, {-0.7f, 0.05f, z}, 0);
        EXPECT_EQ(NameOf(Builder()->WhyNot()), NameOf(why)) << part << z;
    }
}

// The roof of a hut with one slope leaves a gap above its front wall. A whole wall would reach through the roof.
TEST_F(ConstructionTest, FromOutsideALowWallClosesTheGapUnderTheHighEdgeOfARoof)
{
    for (const float x : {0.0f, 3.0f})
    {
        Stand("foundation_square", {x, 0, 4});
        Stand("wall_solid", {x, 0.3f, 5.5f});
        // Begins at the back wall and rises towards the front, where its high edge leaves the gap.
        Stand("roof_solid", {x, 3.1f, 5.5f});
    }
    Stand("wall_solid", {4.5f, 0.3f, 4}, 90);
    Stand("wall_solid", {-1.5f, 0.3f, 4}, 270);
    // Looks up, so that the view alone would already ask for the upper place.
    const auto aim = [&](float x) { return Aim("wall_solid", {x, 0.05f, -1.5f}, 0, true); };
    // The front walls aren't there yet, so the wall has to go to the ground floor first.
    EXPECT_LT(aim(-0.7f).y, 1) << "nothing carries it yet";
    for (const float x : {0.0f, 3.0f})
        Stand("wall_solid", {x, 0.3f, 2.5f}, 180);
    for (const float x : {-0.7f, 2.3f})
    {
        // He stands 0.7 to the left of the middle of the cell he means: -0.7 means 0, and 2.3
        // means 3.
        EXPECT_LT(Math::Distance(aim(x), {x + 0.7f, 3.1f, 2.5f}), 0.1f) << x;
        ASSERT_TRUE(Builder()->AllowPlacement()) << NameOf(Builder()->WhyNot());
        Builder()->PlacePrefab();
        application.Run(0.2);
        const Part wall = BuildManager::Instance()->Parts().back();
        // A whole wall on top of the first storey would reach 3.1 + 2.8 = 5.9. The low one has to
        // end near the height of the roof's edge, between 4.8 and 5.1.
        const float top = wall->GetComponent<Collider>()->GetBounds().Max().y;
        EXPECT_GT(top, 4.8f);
        EXPECT_LT(top, 5.1f);
        // The wall is made lower by its scale, which the model has to know if the wall is to be as
        // low after loading.
        EXPECT_LT(wall->GetComponent<Game::WorldObjectModel>()->Scale().y, 1) << "it is saved";
    }
}

TEST_F(ConstructionTest, ARoofGoesOnAboveItsRidgeOnlyOverTheHouse)
{
    StandHut();
    // Begin at the front with their low edge, at z = 2.5, and end with the high one above the back
    // walls.
    for (const float x : {0.0f, 3.0f})
        Stand("roof_solid", {x, 3.1f, 2.5f}, 180);
    const auto rises = [&](float x, float z, float heading)
    {
        Aim("roof_solid", {x, 0.05f, z}, heading, true);
        return Builder()->AllowPlacement();
    };
    // Three distances before and behind the house, measured from its middle at z = 4. With just
    // one row of cells, a second roof would rise over nothing.
    for (const float x : {-0.7f, 2.3f})
        for (const float away : {4.0f, 5.0f, 6.0f})
        {
            EXPECT_FALSE(rises(x, 4 - away, 0)) << x << " " << away;
            EXPECT_FALSE(rises(x, 4 + away, 180)) << x << " " << away;
        }
    // A second row of floors calls for a slope down on its side, so going on upwards stays
    // forbidden.
    for (const float x : {0.0f, 3.0f})
        Stand("foundation_square", {x, 0, 7});
    EXPECT_FALSE(rises(2.3f, 11, 180)) << "the other side of the roof goes there";
    for (const float x : {0.0f, 3.0f})
        Stand("foundation_square", {x, 0, 10});
    // With the third row, the roof may climb farther. Its next part begins above 4 and not on top
    // of a wall at 3.1.
    EXPECT_TRUE(rises(2.3f, 14, 180));
    EXPECT_GT(Preview().y, 4);
}

TEST_F(ConstructionTest, NoWallIsPutOnAnotherWhereThePlayerDoesntSeeIt)
{
    Stand("foundation_square", {0, 0, 4});
    Stand("wall_solid", {0, 0.3f, 5.5f});
    Stand("wall_solid", {0, 0.3f, 2.5f}, 180);
    Stand("wall_solid", {1.5f, 0.3f, 4}, 90);
    Stand("wall_solid", {-1.5f, 0.3f, 4}, 270);
    Tap(Key::B);
    // The room is closed, so only a second storey is left. Close to the side wall, most of its
    // places are outside the picture.
    for (float heading = -60; heading <= 60; heading += 10)
    {
        const Vector3 seen = Camera::Main()->WorldToViewport(Aim("wall_solid", {2, 0.05f, 3}, heading));
        // Either the wall is refused, or its place is in the picture. A fifth of the width is
        // allowed on both sides, since part of a 3 m wide wall can be seen when its middle can't.
        EXPECT_TRUE(!Builder()->AllowPlacement() || (seen.y > 0 && seen.y < 1 && seen.x > -0.2f && seen.x < 1.2f))
            << heading << " " << seen.x << " " << seen.y;
    }
    // From some steps back the top of the front wall is in sight, and the same wall may be built
    // there.
    EXPECT_NEAR(Aim("wall_solid", {-1, 0.05f, -1}, 0).y, 3.1f, 0.1f);
    EXPECT_TRUE(Builder()->AllowPlacement()) << NameOf(Builder()->WhyNot());
    Aim("wall_solid", {-1, 0.05f, -8}, 0);
    EXPECT_EQ(Builder()->WhyNot(), LocalizationKeyID::Why_TooFar);
}

TEST_F(ConstructionTest, TheLastOuterGapComesBeforeAWallBetweenTwoRooms)
{
    for (const float x : {0.0f, 3.0f})
    {
        Stand("foundation_square", {x, 0, 4});
        Stand("wall_solid", {x, 0.3f, 5.5f});
    }
    // Once these and the door stand, the front of the second room is the only outer edge still
    // open. The edge between the rooms, at x = 1.5, is free as well.
    Stand("wall_solid", {4.5f, 0.3f, 4}, 90);
    Stand("wall_solid", {-1.5f, 0.3f, 4}, 270);
    Stand("wall_door", {0, 0.3f, 2.5f}, 180);
    Tap(Key::B);
    // He stands in the first room and looks straight at the edge between the rooms. The gap beside
    // it, at 3, 2.5, has to come first.
    for (const float z : {3.3f, 4.7f})
        EXPECT_LT(Math::Distance(Aim("wall_solid", {0, 0.35f, z}, 90), {3, 0.3f, 2.5f}), 0.1f) << z;
}

// From outside, beside the corner, with the dot on the floor.
TEST_F(ConstructionTest, WhoeverLooksPastTheLastGapInHisWallsStillGetsIt)
{
    // Two rooms, one behind the other, closed except for the front at z = 2.5.
    for (const float z : {4.0f, 7.0f})
    {
        Stand("foundation_square", {0, 0, z});
        Stand("wall_solid", {1.5f, 0.3f, z}, 90);
        Stand("wall_solid", {-1.5f, 0.3f, z}, 270);
    }
    Stand("wall_solid", {0, 0.3f, 8.5f});
    Tap(Key::B);
    // He stands left of the left wall and looks along it, so the gap is beside or even behind him.
    // With nowhere else to close the house, it is still what he wants.
    for (const float z : {2.4f, 3.2f})
        for (const float heading : {0.0f, 15.0f})
        {
            EXPECT_LT(Math::Distance(Aim("wall_door", {-2.1f, 0.05f, z}, heading), {0, 0.3f, 2.5f}), 0.1f)
                << z << " " << heading;
            EXPECT_TRUE(Builder()->AllowPlacement()) << NameOf(Builder()->WhyNot());
        }
}

TEST_F(ConstructionTest, TheCameraPassesADoorAsItPassesTheWallsAroundIt)
{
    Stand("foundation_square", {0, 0, 4});
    player->SetPosition({0, 0.35f, 4});
    Find<Vantor3D::CameraSettings>()->Current()->y.value = 0.3f; // so that the lintel is in its way
    // Gives the distance at which the camera comes to rest behind the player. Half a second lets
    // it settle.
    const auto away = [&]
    {
        Find<Vantor3D::CameraSettings>()->LookAhead();
        application.Run(0.5);
        return Math::Distance(Camera::Main()->GetTransform().Position(), Place());
    };
    // A wall with an opening gives the distance to compare with. It stays, and each door is then
    // put into the same place, where it must not bring the camera any closer.
    Stand("wall_window", {0, 0.3f, 2.5f}, 180);
    const float throughWall = away();
    for (const char* const door : {"defense_door_wood", "defense_door_stone"})
    {
        // Made straight from its template, without the builder. The name is joined into the JSON
        // text.
        const auto made =
            AddObjects(std::string(R"([{"template": ")") + door + R"(", "position": [0, 0.3, 2.5]}])").front();
        EXPECT_NEAR(away(), throughWall, 0.1f) << door;
        DestroyNow(made);
    }
}

TEST_F(ConstructionTest, ADoorInItsDoorwayIsInTheWayOfNoOtherPart)
{
    // Aims a part from twelve views and returns the last reason for which a place at a socket was
    // refused, or an empty text if there was none. Views without a socket are left out, since
    // there the reason has nothing to do with the door.
    const auto refuses = [&](const char* kind) // wherever the player aims it
    {
        Choose(kind);
        int sockets = 0;
        std::string why;
        for (const Vector3& place : {Vector3(0, 0.05f, 0), {2, 0.05f, 1}, {0, 0.35f, 4.5f}})
            for (const float heading : {-45.0f, 0.0f, 45.0f, 180.0f})
            {
                player->SetPosition(place);
                player->SetRotation(Math::FromEuler(0, heading, 0));
                // The camera is turned at once along with the player, so the view of the round
                // before doesn't linger.
                SceneManager::Current().FindObjectOfType<FreeLookCamera>()->x.value = heading;
                application.Run(0.3);
                sockets += Builder()->HasSocket();
                if (Builder()->HasSocket() && !Builder()->AllowPlacement())
                    why = NameOf(Builder()->WhyNot());
            }
        // An empty reason means something only if enough of the views found a socket.
        EXPECT_GT(sockets, 3) << kind;
        return why;
    };
    Stand("foundation_square", {0, 0, 4});
    const Part wall = Stand("wall_door", {0, 0.3f, 2.5f}, 180);
    // Put up without the builder, as from a saved game. The opener is on an object below the door
    // itself.
    const auto door = Find<Game::WorldObjectCreator>()
                          ->Create(WorldObjectID::defense_door_wood, {0, 0.3f, 2.5f}, Math::FromEuler(0, 180, 0))
                          .GetGameObject()
                          .GetComponentInChildren<Game::ManualDoorOpener>();
    // Closed first, then opened: the swung leaf takes up room beside the doorway, which must not
    // matter either.
    for (const bool isOpen : {false, true})
    {
        if (isOpen)
            door->InteractDoor(player->GetTransform());
        application.Run(1);
        for (const char* const kind : {"roof_square", "roof_solid", "stairs_straight", "foundation_square"})
            EXPECT_EQ(refuses(kind), "") << kind << isOpen;
    }
    // The door is left standing without its wall. A wall with a doorway fits around it again, but
    // a solid one would go through it.
    DestroyNow(wall->GetGameObject());
    EXPECT_EQ(refuses("wall_door"), "") << "the door still stands";
    EXPECT_EQ(refuses("wall_solid"), "Why_Built");
}

TEST_F(ConstructionTest, ADoorThatIsAimedAtAHouseShutsItsDoorway)
{
    const auto builder = player->GetComponent<Sundrift::Building::PlayerBuilder>();
    const Ref<FreeLookCamera> camera = SceneManager::Current().FindObjectOfType<FreeLookCamera>();
    Find<HotBarModel>()->ItemsContainer().SetCell(1, Find<ItemsDB>()->GetItem("defense_door_wood").Id, 1);
    Find<HotBarModel>()->Equp(1);
    // Puts the outcome into one word: the reason if it is refused, else whether the door is within
    // 5 cm of the doorway's place or somewhere else.
    const auto resultAt = [&](const Vector3& feet, float heading)
    {
        player->SetPosition(feet);
        player->SetRotation(Math::FromEuler(0, heading, 0));
        camera->x.value = heading;
        application.Run(0.5);
        const Vector3 place = builder->PreviewPiece()->GetTransform().Position();
        return !builder->CanPlace()                             ? std::string(NameOf(builder->WhyNot()))
               : Math::Distance(place, {0, 0.3f, 2.5f}) < 0.05f ? "shuts it"
                                                                : "stands free";
    };
    const auto result = [&](float aside) { return resultAt({aside, 0.05f, 0}, 0); };
    // Without a house the door is simply put on the ground. It shows that the place is not
    // preferred for another reason.
    EXPECT_EQ(result(0), "stands free");
    Stand("foundation_square", {0, 0, 4});
    Stand("wall_door", {0, 0.3f, 2.5f}, 180);
    Stand("wall_solid", {1.5f, 0.3f, 4}, 90);
    // He stands to the left of the doorway by up to 1.8 m.
    for (const float aside : {-1.8f, -1.2f, -0.4f}) // the camera looks over his shoulder
        EXPECT_EQ(result(aside), "shuts it") << aside;
    for (const float side : {-45.0f, -20.0f, 20.0f, 45.0f, 65.0f}) // from which he sees the opening
        for (const float away : {2.5f, 4.0f, 5.5f})
            for (const float past : {-25.0f, 0.0f, 25.0f}) // the doorway
            {
                // Places on an arc around the doorway: from side 0 and 4 m away he stands at z =
                // 2.5 - 4 = -1.5 and faces it. He then looks up to 25 degrees past it, and it
                // still has to be meant.
                const Vector3 feet = Vector3(0, 0.05f, 2.5f) + Math::FromEuler(0, side, 0) * Vector3(0, 0, -away);
                EXPECT_EQ(resultAt(feet, side + past), "shuts it") << side << ", " << away << " m, " << past;
            }
    EXPECT_EQ(resultAt({0, 0.05f, -2}, 90), "stands free") << "he looks elsewhere";
    // 12 m to the side the door stays free, although he faces the same way as before.
    EXPECT_EQ(result(12), "stands free");
    player->SetPosition({-0.7f, 0.05f, -5}); // some steps farther away; one of these looks into the opening
    bool hasShutIt = false;
    // From farther away not each view has to hit. Going through the heights of the camera, one
    // that does is enough.
    for (float height = 0.1f; height < 0.7f; height += 0.05f)
    {
        Find<Vantor3D::CameraSettings>()->Current()->y.value = height;
        application.Run(0.3);
        hasShutIt |= Math::Distance(builder->PreviewPiece()->GetTransform().Position(), {0, 0.3f, 2.5f}) < 0.05f;
    }
    EXPECT_TRUE(hasShutIt);
    Find<Vantor3D::CameraSettings>()->LookAhead();
}

TEST_F(ConstructionTest, PushingAgainstTheSideOfStairsMakesNobodyHop)
{
    const auto figure = player->GetComponent<CharacterController>();
    // Counts how often the player rises again after a fall. A way across the foot of the stairs has a few such turns.
    const auto hops = [&](float angle, float along, float speed)
    {
        constexpr float frame = 1.0f / 60, noticeable = 0.03f;
        // At angle 0 he walks along -x, from the right straight against the side of the stairs; at
        // 80 degrees either way he almost walks along it.
        const Vector3 way = Math::FromEuler(0, angle, 0) * Vector3(-speed, 0, 0);
        figure->GetTransform().SetPosition({2.2f, 0.03f, 4 + along});
        float fall = 0, turningPoint = 0;
        int turns = 0; // even while the player rises
        for (int i = 0; i < 120; ++i)
        {
            // On the ground a steady 2 m/s keeps him down; in the air the fall gets faster by 15
            // m/s each second, which is 0.25 a frame.
            fall = figure->IsGrounded() ? 2 : fall + 15 * frame;
            figure->Move((way - Vector3(0, fall, 0)) * frame);
            // How far he has gone beyond the last turning point in the direction he is moving in:
            // upwards while turns is even, downwards while it is odd.
            const float height = figure->Position().y, past = turns % 2 ? turningPoint - height : height - turningPoint;
            // Still the same direction, so the turning point goes along. Only a way back of more
            // than 3 cm counts as a turn: from a highest point of 0.30 down to 0.26 does, down to
            // 0.28 doesn't.
            if (past > 0)
                turningPoint = height;
            else if (past < -noticeable)
            {
                turningPoint = height;
                ++turns;
            }
        }
        // A fall and the rise after it are two turns and make one hop. A last fall without a rise
        // isn't counted.
        return turns / 2;
    };
    for (const char* const kind : {"stairs_straight", "stairs_L"})
        for (const float heading : {0.0f, 90.0f, 180.0f, 270.0f})
        {
            const Part floor = Stand("foundation_square", {0, 0, 4}), stairs = Stand(kind, {0, 0.3f, 4}, heading);
            // Three places, 33 angles and two speeds for each kind and heading of the stairs.
            for (const float along : {-0.5f, 0.0f, 0.5f})
                for (float angle = -80; angle <= 80; angle += 5)
                    for (const float speed : {4.5f, 6.0f})
                        EXPECT_LE(hops(angle, along, speed), 2)
                            << kind << " " << heading << " " << along << " " << angle << " " << speed;
            DestroyNow(stairs->GetGameObject());
            DestroyNow(floor->GetGameObject());
        }
}

TEST_F(ConstructionTest, NoPartFindsRoomInAnotherOfItsKind)
{
    const Ref<BuildManager> manager = BuildManager::Instance();
    // Lets the carrier hang at a height of 5 without anything below it, and the parts on it as
    // well.
    manager->UsePhysics = false;
    int count = 0;
    for (const char* const base :
         {"foundation_square", "foundation_triangle", "wall_solid", "roof_solid", "roof_square"})
    {
        const Part carrier = Stand(base, {0, 5, 0});
        // Tries whatever each socket offers, in the place where it offers it.
        for (const Ref<SocketBehaviour>& socket : carrier->Sockets())
            for (const Framewright::Runtimes::PartOffset& offset : socket->PartOffsets())
            {
                const Transform& place = socket->GetTransform();
                // The offset's turn is added to the socket's own, as its position is turned by the
                // socket's transform. Otherwise the part would stand beside its place.
                const Vector3 turn = Math::ToEuler(place.Rotation() * Math::FromEuler(offset.Rotation));
                const Part part = manager->PlacePrefab(
                    *offset.Part, place.Position() + place.TransformVector(offset.Position), turn, {1, 1, 1}, {},
                    socket);
                application.RunFrame();
                EXPECT_FALSE(socket->AllowPart(*offset.Part)) << base << ", " << socket->Name() << ", " << part->Name;
                DestroyNow(part->GetGameObject());
                // The socket must accept the same part again when it is gone. So the refusal
                // before came from the part and not from the socket itself.
                EXPECT_TRUE(socket->AllowPart(*offset.Part)) << base << ", " << socket->Name();
                ++count;
            }
        DestroyNow(carrier->GetGameObject());
    }
    // Guards against carriers without sockets or offers, with which the loops would check nothing.
    EXPECT_GT(count, 50);
}

TEST_F(ConstructionTest, ARoofCornerSlopesDownToBothWallsAtEitherEnd)
{
    Stand("foundation_square", {0, 0, 3});
    // Walls at the back and on the right meet in one corner, and the roof's corner has to slope
    // down to both.
    Stand("wall_solid", {0, 0.3f, 4.5f});
    Stand("wall_solid", {1.5f, 0.3f, 3}, 90);
    Tap(Key::B);
    // The first tap selects the roofs, the second goes on to the corner.
    for (int i = 0; i < 2; ++i)
        Tap(Key::Digit3);
    const Ref<FreeLookCamera> camera = SceneManager::Current().FindObjectOfType<FreeLookCamera>();
    // These headings move the view from one wall to the other, so the preview can be joined to
    // either.
    for (const float heading : {-50.0f, -10.0f, 30.0f})
    {
        camera->x.value = heading;
        application.Run(1);
        ASSERT_EQ(Builder()->SelectedPrefab()->Name, "roof_corner");
        ASSERT_TRUE(Builder()->HasSocket()) << heading;
        // Whichever wall it is joined to, only one direction fits the corner: facing +z.
        EXPECT_GT(Builder()->CurrentPreview()->GetTransform().Forward().z, 0.99f) << heading;
    }
}

TEST_F(ConstructionTest, HalfAGableRisesAsTheRoofDoesWhereverThePlayerAims)
{
    const Ref<FreeLookCamera> camera = SceneManager::Current().FindObjectOfType<FreeLookCamera>();
    Builder()->SelectPrefab(BuildManager::Instance()->GetPart("wall_triangle"));
    Builder()->ChangeMode(Framewright::Runtimes::BuildMode::Placement);
    // Takes the x of the roof's highest line. The gable may sit on different walls, but has to
    // rise towards that line on each.
    const auto expectRise = [&](float x, const char* hut)
    {
        std::set<const SocketBehaviour*> sockets;
        for (const float heading : {-18.0f, -12.0f, -8.0f, -4.0f, 0.0f})
        {
            camera->x.value = heading;
            application.Run(0.5);
            // A failure here leaves only the lambda, so the test goes on with what follows the
            // call.
            ASSERT_TRUE(Builder()->HasSocket()) << hut << heading;
            sockets.insert(Builder()->CurrentSocket().Get());
            const float middle = Builder()->CurrentSocket()->AttachedPart()->GetTransform().Position().x;
            const float rise = Builder()->CurrentPreview()->GetTransform().Right().x;
            // Right().x is about 1 or -1 and tells on which side the gable is high. For the wall
            // at -1.5 and a ridge at 0 the distance is 1.5, so rising right gives 1.5; rising left
            // gives -1.5 and fails.
            EXPECT_GT(rise * (x - middle), 0.99f) << hut << heading;
        }
        // The headings have to reach more than one socket, or the check would have been made in a
        // single place.
        EXPECT_GT(sockets.size(), 1u) << "they were the same place";
    };
    // A house of two cells, whose ridge will be above its middle.
    for (const float side : {-1.0f, 1.0f})
    {
        // Cells at x = -1.5 and 1.5, so they meet at 0, below the ridge to come.
        Stand("foundation_square", {1.5f * side, 0, 5});
        Stand("wall_solid", {1.5f * side, 0.3f, 3.5f}, 180);
        Stand("wall_solid", {3 * side, 0.3f, 5}, 90 * side);
    }
    expectRise(0, "two cells, ");
    // A copy again, because the manager's list shrinks while the parts are destroyed.
    for (const Part& part : std::vector(BuildManager::Instance()->Parts()))
        DestroyNow(part->GetGameObject());

    // A hut whose only roof begins at its right wall.
    Stand("foundation_square", {0, 0, 5});
    Stand("wall_solid", {0, 0.3f, 3.5f}, 180);
    for (const float side : {-1.0f, 1.0f})
        Stand("wall_solid", {1.5f * side, 0.3f, 5}, 90 * side);
    // Low at the right wall and high at the left, so the gable on the wall at 0 has to rise
    // towards -1.5.
    Stand("roof_solid", {1.5f, 3.1f, 5}, 90);
    expectRise(-1.5f, "one cell, ");
}

TEST_F(ConstructionTest, GablesCloseOnlyTheSidesOfARoof)
{
    Stand("foundation_square", {0, 0, 4});
    for (const float heading : {0.0f, 90.0f, 180.0f, 270.0f})
        Stand("wall_solid", Vector3(0, 0.3f, 4) + Math::FromEuler(0, heading, 0) * Vector3(0, 0, 1.5f), heading);
    // Tells whether the gable is joined to the front or the back wall. These are 1.5 m from the
    // middle at z = 4, so both 2.5 and 5.5 give 0 here.
    const auto isAtFront = [&](float heading, float z)
    {
        Aim("wall_triangle", {-0.7f, 0.05f, z}, heading);
        return Builder()->HasSocket() && std::abs(std::abs(Preview().z - 4) - 1.5f) < 0.2f;
    };
    EXPECT_TRUE(isAtFront(0, -1)) << "there is no roof yet";
    // Begins at the front wall and rises to the back. Neither of these two walls has a sloping gap
    // above it now; the sides have.
    Stand("roof_solid", {0, 3.1f, 2.5f}, 180);
    EXPECT_FALSE(isAtFront(0, -1)) << "at its low edge";
    EXPECT_FALSE(isAtFront(180, 9)) << "at its high edge";
    // From the left he faces such a side, and the gable goes onto the wall at x = -1.5.
    Aim("wall_triangle", {-5, 0.05f, 4.5f}, 90);
    EXPECT_TRUE(Builder()->AllowPlacement());
    EXPECT_NEAR(Preview().x, -1.5f, 0.2f);
    // With both sides closed there is no place left for a gable.
    for (const float side : {-1.0f, 1.0f})
        Stand("wall_triangle", {1.5f * side, 3.1f, 4}, 90 * side);
    for (const auto& [heading, z, wall] : {std::tuple(0.0f, -1.0f, 2.5f), {180.0f, 9.0f, 5.5f}})
    {
        // The preview is at the wall here, as the last line of the loop shows, so this holds only
        // because it has no socket there.
        EXPECT_FALSE(isAtFront(heading, z));
        EXPECT_EQ(NameOf(Builder()->WhyNot()), "Why_Taken");
        EXPECT_LT(Math::Distance(Preview(), {0, 3.1f, wall}), 0.2f) << "it lies on the ground";
    }
}

TEST_F(ConstructionTest, ASocketWithASizeIsTakenByPartsThatReachIntoIt)
{
    const Part floor = Stand("foundation_square", {0, 0, 4});
    const Part wall = Stand("wall_solid", {0, 0.3f, 2.5f}, 180);
    // It is 3 m away from the wall at 2.5, and as a plain point it doesn't have the wall in it.
    SocketBehaviour& place = *floor->Sockets()[0]; // the socket at the far edge
    EXPECT_FALSE(place.IsIn(*wall));
    place.Type = Framewright::Runtimes::SocketType::Attachment;
    for (const auto& [depth, isReached] : {std::pair(2.8f, false), std::pair(3.2f, true)})
    {
        // A narrow box that reaches from the socket back over the floor, as long as the depth: its
        // middle is half of it away, and it extends half of it to both sides. 2.8 m end before the
        // wall, 3.2 m go into it.
        place.AttachmentBounds = {{{0, 0, -depth / 2}, {0.1f, 0.1f, depth / 2}}};
        EXPECT_EQ(place.IsIn(*wall), isReached) << depth;
    }
}

TEST_F(ConstructionTest, AHouseIsThereAgainWithItsSocketsTaken)
{
    Stand("foundation_square", {0, 0, 4});
    Stand("wall_door", {0, 0.3f, 5.5f});
    Find<Core::Storage::StorageModel>()->SaveChanged();
    Restart();
    // The ground isn't saved with the house, so it has to be made again before the parts are.
    SetUpGround();
    // Makes an object under the number that it had before, so that its saved state is found. No
    // place is given here; it has to come from the saved data.
    const auto loadAgain = [&](WorldObjectID kind, std::uint32_t number)
    {
        const auto source = (*Find<Game::WorldObjectsProvider>())[kind];
        Find<Game::WorldObjectCreator>()->Create(number, source, Find<Game::WorldObjectCreator>()->Transform());
    };
    // The numbers follow the order in which the parts were put up: the floor was 1 and the door 2.
    loadAgain(WorldObjectID::construction_wood_wall_door, 2); // the order doesn't matter
    loadAgain(WorldObjectID::construction_wood_foundation_square, 1);
    application.RunFrame();
    const std::vector<Part>& parts = BuildManager::Instance()->Parts();
    ASSERT_EQ(parts.size(), 2u);
    std::string free;
    // The floor was loaded second, so it is parts[1] now.
    for (const Ref<SocketBehaviour>& socket : parts[1]->Sockets())
        if (socket->AllowPart(*BuildManager::Instance()->GetPart("wall_solid")))
            free += socket->Name() + " ";
    // The first wall's socket, at the far edge, is missing from the list because the door stands
    // there.
    EXPECT_EQ(free, "Wall 2 Wall 3 Wall 4 ");
}

TEST_F(ConstructionTest, TheTutorialsHouseIsCheapAndStandsAlone)
{
    const auto rules = Find<TutorialBuildingModel>();
    const Part floor = Stand("foundation_square", {0, 0, 4});
    Tap(Key::B);
    Tap(Key::Digit2);
    application.Run(0.1);
    EXPECT_TRUE(Builder()->HasSocket());
    // From here on the tutorial's rules hold, and only its own parts may be built on.
    Find<TutorialModel>()->SetIsComplete(false);
    application.Run(0.1);
    EXPECT_FALSE(Builder()->HasSocket()); // the floor isn't part of the tutorial's house
    floor->Type = Framewright::Runtimes::PartType::Tutorial;
    application.Run(0.1);
    EXPECT_TRUE(Builder()->AllowPlacement());
    PressPlace();
    // The wall costs 1 wood instead of 4 now, so 50 becomes 49.
    EXPECT_EQ(Count("Wood"), 49);
    // The floor has number 1. It isn't in the list, since it was put up and not built in the
    // tutorial.
    EXPECT_EQ(rules->TutorialModeConstructionIds(), std::vector<std::uint32_t>{2});

    const Part wall = BuildManager::Instance()->Parts().back();
    Find<TutorialModel>()->SetIsComplete(true);
    // Marks the player as the one who destroys the wall. A wall that somebody else destroyed would
    // bring nothing back.
    player->PlayerAttackBuilding = true;
    // The tutorial has ended by now, but the wall must still be worth the 1 wood that was paid for
    // it and not its usual price.
    wall->GetComponent<Game::BuildingHealthModel>()->AdjustHealth(-1000);
    EXPECT_EQ(Count("Wood"), 50); // no more than the part cost
}

TEST_F(ConstructionTest, FingersAreToldToHoldACellForItsOtherKinds)
{
    Tap(Key::B);
    application.Run(0.5);
    const auto view = SceneManager::Current().FindObjectOfType<Game::Views::BuildingHotBarView>();
    ASSERT_TRUE(view);
    // Tells whether one of the two hints beside the part's name can be seen: one is for keys, the
    // other for fingers.
    const auto isShown = [&](const char* hint)
    { return view->GetTransform().Find(std::string("Name/") + hint)->GetGameObject().IsActiveInHierarchy(); };
    EXPECT_TRUE(isShown("Hint"));
    EXPECT_FALSE(isShown("FingerHint"));

    // The middle of the second cell on the screen, where the finger is put down.
    const Vector2 wall = view->GetTransform().Find("2")->GetComponent<RectTransform>()->WorldRect().Center();
    // The time between down and up is what makes a short tap or a hold.
    const auto touch = [&](double seconds)
    {
        Touch(WindowEvent::Kind::FingerDown, wall);
        application.Run(seconds);
        Touch(WindowEvent::Kind::FingerUp, wall);
        application.Run(0.1);
    };
    // A tap selects the walls and shows that the player uses his fingers, so the hints change.
    touch(0.1);
    EXPECT_FALSE(isShown("Hint"));
    EXPECT_TRUE(isShown("FingerHint"));
    const auto isReasonShown = []
    {
        const auto button = SceneManager::Current().FindObjectOfType<Game::Views::PlaceButtonView>();
        return button->GetTransform().Find("Refusal")->GetGameObject().IsActiveSelf();
    };
    EXPECT_TRUE(isReasonShown()) << "there is no floor yet";
    // A hold of one second opens the list of kinds, and the reason for the refusal has to make
    // room for it.
    touch(1);
    EXPECT_FALSE(isReasonShown()) << "it covers the kinds";
    const auto areKindsShown = []
    { return static_cast<bool>(SceneManager::Current().FindObjectOfType<Game::Views::BuildingCellOptionView>()); };
    EXPECT_TRUE(areKindsShown());
    // Closes building and opens it again. The game must remember the fingers, but not the open
    // list.
    Tap(Key::B);
    Tap(Key::B);
    EXPECT_TRUE(isShown("FingerHint"));
    EXPECT_FALSE(areKindsShown());
}

TEST_F(ConstructionTest, TheChoiceOfPartsIsKept)
{
    const auto model = Find<BuildingHotBarModel>();
    // Asks the model each time, because the selected item changes with each tap.
    const auto selected = [&] { return model->SelectedItem()->ItemData->Name; };
    EXPECT_EQ(selected(), "construction_wood_foundation_square");
    Tap(Key::B);
    Tap(Key::Digit2);
    Tap(Key::Digit2); // the next wall
    EXPECT_EQ(selected(), "construction_wood_wall_door");
    // The cell of the floors keeps its own choice while the one of the walls has moved on.
    Tap(Key::Digit1);
    EXPECT_EQ(selected(), "construction_wood_foundation_square");
    // A category that is switched off can't be selected: the key does nothing, and the floor stays
    // chosen.
    model->SetDisabledCategories({ConstructionCategoryID::Wall});
    Tap(Key::Digit2);
    EXPECT_EQ(selected(), "construction_wood_foundation_square");
    model->SetDisabledCategories({});
    // Back to the walls, where the doorway is still the chosen kind. This is the state that is
    // saved.
    Tap(Key::Digit2);
    Find<Core::Storage::StorageModel>()->SaveChanged();
    Restart();
    application.Run(0.1);
    // The model from before the restart no longer counts, so it is fetched again.
    const auto after = Find<BuildingHotBarModel>();
    EXPECT_EQ(after->SelectedItem()->ItemData->Name, "construction_wood_wall_door");
    // The saved choice now points to a category that isn't there. The first one has to be used
    // instead.
    after->Categories.resize(1); // saved by a game with more to build
    EXPECT_EQ(after->SelectedItem()->ItemData->Name, "construction_wood_foundation_square");
}

namespace
{
class HomeOnTheIsland : public WorldTest
{
protected:
    // Waits until the other place is loaded, and then a little longer, so that its buildings are
    // up before they are counted.
    void GoTo(EnvironmentSceneID place)
    {
        scenes->TransitionToEnvironment(place, true);
        WaitUntilLoaded();
        application.Run(0.2);
    }
    static std::size_t Parts() { return Framewright::Runtimes::BuildManager::Instance()->Parts().size(); }
};
} // namespace

TEST_F(HomeOnTheIsland, IsThereAfterAJourney)
{
    using Framewright::Runtimes::BuildManager;
    // Puts a part into the real world without the builder, so neither price nor view matters. An
    // empty socket means that it stands on the ground.
    const auto put = [](const char* name, const Vector3& place, const Ref<Framewright::Runtimes::SocketBehaviour>& at)
    {
        BuildManager& manager = *BuildManager::Instance();
        return manager.PlacePrefab(*manager.GetPart(name), place, {}, {1, 1, 1}, {}, at);
    };
    const auto floor = put("foundation_square", {-10, 4, -66}, {});
    // Half a cell ahead of the floor's middle, -66 + 1.5 = -64.5, and on its top at 4 + 0.3. The
    // first socket is the one at this edge.
    put("wall_solid", {-10, 4.3f, -64.5f}, floor->Sockets()[0]);
    application.Run(0.2);
    EXPECT_EQ(Parts(), 2u);
    GoTo(EnvironmentSceneID::Church);
    // The parts belong to the island, so none may be left in the church.
    EXPECT_EQ(Parts(), 0u);
    GoTo(EnvironmentSceneID::MainIsland);
    ASSERT_EQ(Parts(), 2u);
    const auto& again = BuildManager::Instance()->Parts();
    // The floor comes first and the wall second, as they were built. The socket has to know again
    // that its wall is there, or a second one could be put into it.
    EXPECT_FALSE(again[0]->Sockets()[0]->AllowPart(*again[1]));
    EXPECT_EQ(log.Count(LogLevel::Exception), 0);
}

TEST_F(HomeOnTheIsland, IsSeenFromTheSameSideAfterARestart)
{
    player->SetRotation(Math::FromEuler(0, 200, 0));
    // Has to come before SaveChanged(), which writes what has been noted by then.
    player->SaveCurrentPlayerPosition();
    Find<Core::Storage::StorageModel>()->SaveChanged();
    Restart();
    WaitUntilLoaded();
    application.Run(0.5);
    EXPECT_NEAR(player->GetTransform().EulerAngles().y, 200, 0.5f);
}

TEST_F(ConstructionTest, StairsLeaveEveryRoomAWayOut)
{
    // Two rooms in a row, with the only door in the first.
    for (const float z : {4.0f, 7.0f})
    {
        // The rooms are at z = 4 and 7 with no wall between them, so whoever is in the second has
        // to go through the first.
        Stand("foundation_square", {0, 0, z});
        Stand("wall_solid", {1.5f, 0.3f, z}, 90);
        Stand("wall_solid", {-1.5f, 0.3f, z}, 270);
    }
    Stand("wall_door", {0, 0.3f, 2.5f}, 180);
    const Part back = Stand("wall_solid", {0, 0.3f, 8.5f});
    EXPECT_NEAR(Aim("stairs_straight", {0, 0.05f, -1}, 0).z, 4, 0.1f);
    // The stairs would fill the first room and cut off the second, which has no other way out.
    EXPECT_EQ(NameOf(Builder()->WhyNot()), "Why_BlocksWay") << "between the door and the room behind";
    // From inside, the second room is offered, where the stairs block nobody's way.
    EXPECT_NEAR(Aim("stairs_straight", {0, 0.35f, 4}, 0).z, 7, 0.1f);
    EXPECT_EQ(NameOf(Builder()->WhyNot()), "None");
    // Without its back wall the second room has its own way out, and the place that was refused
    // before becomes allowed.
    DestroyNow(back->GetGameObject());
    EXPECT_NEAR(Aim("stairs_straight", {0, 0.05f, -1}, 0).z, 4, 0.1f);
    EXPECT_EQ(NameOf(Builder()->WhyNot()), "None") << "the other room is open";
}

TEST_F(ConstructionTest, StairsTurnByThemselvesSoThatTheyLeadUpstairsAndLeaveAWayOut)
{
    for (const float x : {0.0f, 3.0f})
    {
        for (const float z : {0.0f, 3.0f})
        {
            Stand("foundation_square", {x, 0, z});
            // The side walls: x = 0 gives -1.5 and x = 3 gives 4.5.
            Stand("wall_solid", {x * 2 - 1.5f, 0.3f, z}, x == 0 ? 270.0f : 90.0f);
        }
        // The only door is in the front of the cell at 0, 0; the house is closed elsewhere.
        Stand(x == 0 ? "wall_door" : "wall_solid", {x, 0.3f, -1.5f}, 180);
        Stand("wall_solid", {x, 0.3f, 4.5f});
    }
    Tap(Key::B);
    // One place in each of the three cells without the door, with eight directions each. He
    // doesn't turn the stairs himself.
    for (const Vector3& place : {Vector3(3.6f, 0.35f, 3.6f), {3.6f, 0.35f, -0.6f}, {-0.6f, 0.35f, 3.6f}})
        for (float heading = 0; heading < 360; heading += 45)
        {
            Aim("stairs_L", place, heading);
            EXPECT_EQ(NameOf(Builder()->WhyNot()), "None") << place.x << " " << place.z << " " << heading;
            const Part stairs = Builder()->CurrentPreview();
            // The point where one leaves the stairs, turned and moved along with the preview.
            const Vector3 exit = stairs->GetTransform().TransformPoint(stairs->Exit);
            // The house reaches from -1.5 to 4.5, which is 3 to each side of its middle at 1.5. An
            // exit beyond that would lead through an outer wall into the air.
            const bool isIndoors = std::max(std::abs(exit.x - 1.5f), std::abs(exit.z - 1.5f)) < 3;
            const bool isBehindDoor = glm::length(Preview() * Vector3(1, 0, 1)) < 0.1f; // they can only begin there
            EXPECT_TRUE(isIndoors || isBehindDoor) << place.x << " " << place.z << " " << heading;
        }
}

TEST_F(ConstructionTest, StairsLeaveTheFootOfOthersFree)
{
    for (const float z : {0.0f, 3.0f, 6.0f})
        Stand("foundation_square", {0, 0, z});
    // Rises towards +z, so its foot is at the side of the first floor and its top at the side of
    // the third.
    Stand("stairs_straight", {0, 0.3f, 3});
    Tap(Key::B);
    EXPECT_NEAR(Aim("stairs_straight", {0.5f, 0.35f, 0}, 180).z, 0, 0.1f);
    // Stairs on the first floor would stand where one steps onto the others.
    EXPECT_EQ(NameOf(Builder()->WhyNot()), "Why_BlocksWay");
    EXPECT_NEAR(Aim("stairs_straight", {0.5f, 0.35f, 6}, 0).z, 6, 0.1f);
    EXPECT_EQ(NameOf(Builder()->WhyNot()), "None") << "behind them";
}

TEST_F(ConstructionTest, UpstairsNoWallIsOfferedAtTheTopOfTheStairsButADoorwayIs)
{
    for (const float z : {0.0f, 3.0f, 6.0f})
        Stand("foundation_square", {0, 0, z});
    Stand("wall_solid", {1.5f, 0.3f, 6}, 90);
    Stand("roof_square", {0, 3.1f, 6});
    Stand("stairs_straight", {0, 0.3f, 3});
    Tap(Key::B);
    // Counts in how many of 36 views upstairs, twelve directions from three places, the wall is
    // shown at the edge where the stairs arrive.
    const auto views = [&](const char* wall) // in how many it is offered there
    {
        int count = 0;
        for (float heading = 0; heading < 360; heading += 30)
            for (const float z : {5.0f, 6.0f, 7.0f})
                count += Math::Distance(Aim(wall, {0, 3.15f, z}, heading), {0, 3.1f, 4.5f}) < 0.1f;
        return count;
    };
    // A solid or a half wall there would close the way up, so no view may offer it. A doorway
    // leaves it open and has to turn up at least once.
    EXPECT_EQ(views("wall_solid"), 0);
    EXPECT_EQ(views("wall_half"), 0);
    EXPECT_GT(views("wall_door"), 0);
}

TEST_F(ConstructionTest, ADoorwayBetweenTwoHeightsStandsOnTheHigherFloor)
{
    for (const float height : {0.0f, 0.6f})
    {
        // The lower floor is at z = 4 and the higher one at z = 7: 4 + 5 * 0.6. They meet at z =
        // 5.5.
        const Vector3 middle(0, height, 4 + 5 * height);
        Stand("foundation_square", middle);
        // The third heading is the outer end: 180 for the lower floor, 0 for the higher one.
        for (const float heading : {90.0f, 270.0f, height > 0 ? 0.0f : 180.0f}) // all but the side between them
            Stand(
                "wall_solid", middle + Math::FromEuler(0, heading, 0) * Vector3(0, 0, 1.5f) + Vector3(0, 0.3f, 0),
                heading);
    }
    // Once from the lower floor and once from the higher one, each time looking at the common
    // edge.
    for (const auto& [place, heading] : {std::pair(Vector3(0, 0.35f, 3), 0.0f), {{0, 0.95f, 7.5f}, 180}})
    {
        const Vector3 doorway = Aim("wall_door", place, heading);
        EXPECT_NEAR(doorway.z, 5.5f, 0.1f) << heading;
        // The top of the higher floor, 0.6 + 0.3 = 0.9, from both sides. At the lower floor's 0.3
        // the higher one would stand in the opening.
        EXPECT_NEAR(doorway.y, 0.9f, 0.01f) << heading;
    }
}
