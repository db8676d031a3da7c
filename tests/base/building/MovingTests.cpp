/*
 * Runs the game through moves of things that already stand: a campfire taken up by holding a key,
 * and building parts and houses handed to ReplaceBuildingModel. A move hides the piece, shows a
 * preview where the player aims, and ends either with a click that puts the piece there or with a
 * cancel that brings it back. Later cases check that campfires vanish when the floor or house
 * under them goes, how damage changes what is seen, and which part a melee blow hits. The cases
 * drive the game by setting the player and view, then letting game time pass, so the order of
 * these steps matters: a preview must be read before the click that ends it.
 */
#include "base/building/BuildingHealthModel.h"
#include "base/building/BuildingProcessModel.h"
#include "base/building/ConstructionTest.h"
#include "base/building/HealthChangerViewController.h"
#include "base/building/ReplaceBuildingModel.h"
#include "base/building/ReplaceButton.h"
#include "base/placement/BuildingPiece.h"
#include "base/placement/PlayerBuilder.h"
#include "base/village/HouseBuilding.h"
#include "control/combat/ThirdPersonMeleeDamager.h"
#include "control/cursors/CursorViews.h"
#include "control/look/RaycastData.h"
#include "control/player/PlayerMovementModel.h"
#include "core/ids/WorldObjectID.h"
#include "engine/camera/VirtualCamera.h"
#include "engine/physics/Physics.h"
#include "engine/render/Outline.h"
#include "engine/ui/Label.h"
#include "items/containers/HotBarModel.h"
#include "items/service/Currencies.h"
#include "ui/Refusals.h"
#include "vitals/health/PlayerHealthModel.h"

using namespace Game::Models;
using Game::Views::ReplaceButtonView;
using Sundrift::Building::BuildingPiece;

namespace
{
// The player looks down at a campfire in front of his feet.
class MovingTest : public ConstructionTest
{
protected:
    // Turns the view up or down: 0 is up to the sky, 1 down to the feet.
    void Look(float height)
    {
        SceneManager::Current().FindObjectOfType<FreeLookCamera>()->y.value = height;
        application.Run(1); // the camera glides to the player's side while building
    }
    // Creates a campfire directly in the world, without player, preview or cost, and lets 0.2
    // seconds pass before handing back its piece.
    Ref<BuildingPiece> PutFire(const Vector3& position)
    {
        const Game::WorldObjectModel& fire =
            Find<Game::WorldObjectCreator>()->Create(WorldObjectID::CampFire, position, glm::identity<Quaternion>());
        application.Run(0.2);
        return fire.GetComponent<BuildingPiece>();
    }
    // Searches the scene anew at each call, so a null result means that no move is offered at that
    // moment. Keep no result across a run of the game.
    static Ref<ReplaceButtonView> Button() { return SceneManager::Current().FindObjectOfType<ReplaceButtonView>(); }
    // Presses, waits and releases as a player would. The length decides the outcome: 0.4 seconds
    // starts nothing, 0.6 seconds starts a move. The last 0.1 seconds let the game see the
    // release.
    void HoldButton(float seconds)
    {
        Press(Key::R);
        application.Run(seconds);
        Release(Key::R);
        application.Run(0.1);
    }
    static int Coins() { return Find<CoinsModel>()->Coins(); }
    // Tells of moves of pieces such as the campfire. The move of a house is told by
    // ConstructionReplaceActive instead, so this stays false while a house is in hand.
    static bool IsMoving() { return Find<ReplaceBuildingModel>()->BuildingReplaceActive(); }
};
} // namespace

// Goes through one move that is cancelled, one that is completed and one that the player can't
// afford, with the same campfire.
TEST_F(MovingTest, APieceFollowsTheAimOnceItIsPaid)
{
    Look(1);
    const Ref<BuildingPiece> fire = PutFire({0, 0, 1.6f});
    // Reads the position at the time of the call, so the same name serves before and after the
    // move.
    const auto place = [&] { return fire->GetTransform().Position(); };
    ASSERT_TRUE(Button());
    const int coins = Coins();
    RefusalReader reader;
    // Too short a hold, so the next one has to start from nothing: the two times must not add up.
    HoldButton(0.4f);
    EXPECT_FALSE(IsMoving());
    HoldButton(0.6f);
    ASSERT_TRUE(IsMoving());
    EXPECT_EQ(reader.Last(), "") << "nobody says that the key has nothing to turn";
    // The 5 coins go when the move starts, before a new place is chosen. A cancel therefore has to
    // pay them back, which is checked below.
    EXPECT_EQ(Coins(), coins - 5);
    EXPECT_FALSE(fire->GetGameObject().IsActiveInHierarchy());
    EXPECT_FALSE(Button());

    Find<PlayerMovementModel>()->SetMevementID(PlayerMovementID::Water); // swimming cancels the move
    EXPECT_FALSE(IsMoving());
    EXPECT_TRUE(fire->GetGameObject().IsActiveInHierarchy());
    EXPECT_EQ(place(), Vector3(0, 0, 1.6f));
    EXPECT_EQ(Coins(), coins);

    // Swimming ended the last move, so he has to be back on the ground before the button is held
    // again.
    Find<PlayerMovementModel>()->SetMevementID(PlayerMovementID::Ground);
    application.Run(0.1);
    HoldButton(0.6f);
    // Raises the aim from the feet, so that the new place lies more than 1 away from the old one
    // and the check of the distance means something.
    Look(0.5f);
    const auto builder = player->GetComponent<Sundrift::Building::PlayerBuilder>();
    // Taken before the click, because the preview is gone once the piece is placed.
    const Vector3 aimed = builder->PreviewPiece()->GetTransform().Position();
    PressPlace();
    EXPECT_FALSE(IsMoving());
    EXPECT_LT(Math::Distance(place(), aimed), 0.01f);
    EXPECT_GT(Math::Distance(place(), {0, 0, 1.6f}), 1);
    // The world object keeps a position of its own beside the transform, and both have to follow
    // the move.
    EXPECT_LT(Math::Distance(fire->GetComponent<Game::WorldObjectModel>()->Position(), aimed), 0.01f);
    EXPECT_FALSE(builder->IsPreviewExists());
    EXPECT_EQ(Coins(), coins - 5);

    // One coin less than the price of 5. The button is still shown, but holding it neither starts
    // a move nor takes the 4 coins.
    Find<CoinsModel>()->SetCoins(4);
    // Stands 1.6 before the new place, the same distance as the fire had from the origin at first,
    // so that a look down meets it again.
    player->SetPosition(aimed - Vector3(0, 0, 1.6f));
    Look(1);
    EXPECT_TRUE(Button());
    HoldButton(0.6f);
    EXPECT_FALSE(IsMoving());
    EXPECT_EQ(Coins(), 4);
}

// A click on a place that is blocked ends the move like a cancel: the fire is back at its old spot
// and the coins are returned.
TEST_F(MovingTest, AtARedPlaceThePieceGoesBack)
{
    Look(1);
    const Ref<BuildingPiece> fire = PutFire({0, 0, 1.6f});
    const int coins = Coins();
    HoldButton(0.6f);
    // Turns him round, so that the preview moves away from the old place. The half second lets it
    // get there before its position is read.
    player->SetRotation(Math::FromEuler(0, 180, 0));
    Find<Vantor3D::CameraSettings>()->LookAhead();
    application.Run(0.5);
    const auto builder = player->GetComponent<Sundrift::Building::PlayerBuilder>();
    // A second fire exactly where the preview stands makes the place forbidden. The check of
    // CanPlace makes sure of that, as otherwise the click would be an ordinary placement.
    PutFire(builder->PreviewPiece()->GetTransform().Position());
    ASSERT_FALSE(builder->CanPlace());
    PressPlace();
    EXPECT_FALSE(IsMoving());
    EXPECT_EQ(fire->GetTransform().Position(), Vector3(0, 0, 1.6f));
    // The count was read before the hold, so equality means that the 5 coins came back.
    EXPECT_EQ(Coins(), coins);
}

TEST_F(MovingTest, OnlyOnesOwnThingsAreMoved)
{
    const auto isOffered = [this]
    {
        // Looks away to the sky and down again, so that the offer is decided anew for the piece
        // and isn't left over from the look before.
        Look(0);
        Look(1);
        return static_cast<bool>(Button());
    };
    const Ref<BuildingPiece> fire = PutFire({0, 0, 1.6f});
    EXPECT_TRUE(isOffered());
    fire->GetComponent<Game::WorldObjectModel>()->SetCreationType(Game::WorldObjectCreationType::Spawner);
    EXPECT_FALSE(isOffered()) << "it would be back at its place in the next game";
}

// A part in hand must free the socket it held, and the one it is put on must be taken. The wall
// begins at edge 2, at z 2.5, which is the centre of the floor at 4 less half its width of 3.
TEST_F(MovingTest, AMovedPartLeavesItsOldSocketsAndTakesNewOnes)
{
    const Part floor = Stand("foundation_square", {0, 0, 4});
    const Part wall = Stand("wall_solid", {0, 0.3f, 2.5f}, 180);
    const Part roof = Stand("roof_square", {0, 3.1f, 4});
    // Asks whether this wall would be allowed on the socket, so a taken socket answers no.
    const auto isFree = [&](int edge) { return floor->Sockets()[std::size_t(edge)]->AllowPart(*wall); };
    EXPECT_FALSE(isFree(2));

    player->SetPosition({0, 0.35f, 3.5f}); // on the floor, where the aim is on the far edge
    application.Run(0.3);
    const auto model = Find<ReplaceBuildingModel>();
    // Starts the move at the model, without the button and so without aiming at the wall first.
    model->ReplaceConstruction(wall);
    application.Run(0.1);
    // Already free while the wall is in hand, not just after it is placed, so that the wall could
    // also go back there.
    EXPECT_TRUE(isFree(2));
    // Without this the checks after the placement would say nothing about edge 0, since the wall
    // might have snapped elsewhere.
    ASSERT_EQ(Builder()->CurrentSocket(), floor->Sockets()[0]);
    model->PlaceReplacedBuilding();
    application.Run(0.1);
    EXPECT_TRUE(isFree(2));
    EXPECT_FALSE(isFree(0));
    EXPECT_TRUE(roof); // the wall still stands below it
    EXPECT_TRUE(Find<BuildingModeModel>()->BuildingActive());
    EXPECT_EQ(Count("Wood"), 50);
}

// Takes up a wall before the sockets have been given out, which must neither claim a socket during
// the move nor lose the claim after it.
TEST_F(MovingTest, APartCanBeMovedWhileALargeHomeIsStillSettling)
{
    const auto put = [](WorldObjectID kind, const Vector3& place)
    {
        return Find<Game::WorldObjectCreator>()
            ->Create(kind, place, Math::FromEuler(0, 180, 0))
            .GetComponent<PartBehaviour>();
    };
    // Lays 15 columns and 10 rows, 10 apart. For i = 16 the place is x -75 + 1 * 10 = -65 and z 30
    // + 1 * 10 = 40. The division is of whole numbers, so the order of the factors matters. They
    // are made before the floor and wall used below.
    for (int i = 0; i < 150; ++i)
        put(WorldObjectID::construction_wood_foundation_square, {-75 + i % 15 * 10, 0, 30 + i / 15 * 10});
    const Part floor = put(WorldObjectID::construction_wood_foundation_square, {0, 0, 4});
    const Part wall = put(WorldObjectID::construction_wood_wall_solid, {0, 0.3f, 2.5f});
    const auto isTaken = [&] {
        return std::ranges::any_of(floor->Sockets(), [&](const auto& socket) { return socket->CheckOccupancy(*wall); });
    };
    application.RunFrame();
    // Proves that one frame wasn't enough to settle the home. If it were, the rest would test an
    // ordinary move.
    ASSERT_FALSE(isTaken());
    Find<ReplaceBuildingModel>()->ReplaceConstruction(wall);
    application.Run(0.1);
    EXPECT_FALSE(isTaken());
    Find<ReplaceBuildingModel>()->SetReplaceConstructionActive(false);
    // Checked with no frame in between: the cancel itself has to put the wall back on its socket.
    EXPECT_TRUE(isTaken());
}

// Houses are moved in building mode, if the player staked them out.
TEST_F(MovingTest, AHouseKeepsItsLevelWhenItIsMoved)
{
    const Game::WorldObjectModel& object = Find<Game::WorldObjectCreator>()->Create(
        WorldObjectID::construction_building_house, {0, 0, 4}, glm::identity<Quaternion>());
    const auto house = object.GetComponent<Game::HouseBuilding>();
    house->StartBuildingProcess(false);
    house->CompleteBuildingProcess();
    application.Run(1.5);
    // A finished house is not offered outside building mode, unlike a campfire. The key B below
    // changes that.
    EXPECT_FALSE(Button());
    Tap(Key::B);
    application.Run(0.2);
    ASSERT_TRUE(Button());
    const int coins = Coins();
    HoldButton(0.6f);
    EXPECT_EQ(Coins(), coins - 5);
    // A house is a construction, so this is the state to ask, not IsMoving.
    ASSERT_TRUE(Find<ReplaceBuildingModel>()->ConstructionReplaceActive());
    EXPECT_FALSE(house->GetGameObject().IsActiveInHierarchy());

    Look(0.8f);
    const Vector3 aimed = Preview();
    PressPlace();
    EXPECT_TRUE(house->GetGameObject().IsActiveInHierarchy());
    EXPECT_LT(Math::Distance(house->GetTransform().Position(), aimed), 0.01f);
    // Compared exactly, since the stored position should be the very one of the transform, while
    // the aim above allows a small difference.
    EXPECT_EQ(object.Position(), house->GetTransform().Position());
    EXPECT_EQ(house->Level(), 1);

    Find<ReplaceBuildingModel>()->ReplaceConstruction(object.GetComponent<PartBehaviour>());
    EXPECT_FALSE(house->GetGameObject().IsActiveInHierarchy());
    // Death in the middle of a move has to bring the hidden house back and to end building mode as
    // well.
    Find<PlayerHealthModel>()->OnDeath();
    EXPECT_TRUE(house->GetGameObject().IsActiveInHierarchy());
    EXPECT_FALSE(Find<BuildingModeModel>()->BuildingActive());
    EXPECT_EQ(Coins(), coins); // a cancelled move costs nothing

    DestroyNow(house->GetGameObject());
    AddObjects(R"([{"template": "CottageA", "position": [0, 0, 4], "HouseBuilding": {"data": {"level": 1}}}])");
    application.Run(0.2);
    EXPECT_FALSE(Button());
}

// While a house is in hand, the trap in the hot bar shows no preview, the campfire offers no
// button, and a click belongs to the house.
TEST_F(MovingTest, WhoeverMovesAHouseCanNeitherPutDownNorMoveAnythingElse)
{
    Find<HotBarModel>()->ItemsContainer().SetCell(1, Find<ItemsDB>()->GetItem("trap_thorns").Id, 1);
    Find<HotBarModel>()->Equp(1);
    const Game::WorldObjectModel& house = Find<Game::WorldObjectCreator>()->Create(
        WorldObjectID::construction_building_house, {0, 0, 14}, glm::identity<Quaternion>());
    application.Run(0.2);
    Find<ReplaceBuildingModel>()->ReplaceConstruction(house.GetComponent<PartBehaviour>());
    PutFire({0, 0, 1.6f});
    Look(1);
    const int coins = Coins();
    EXPECT_FALSE(Button());
    // The trap is equipped and would otherwise have a preview of its own, which would compete with
    // that of the house for the click.
    EXPECT_FALSE(player->GetComponent<Sundrift::Building::PlayerBuilder>()->IsPreviewExists());
    for (const char* const cell : {"", "bare hands"}) // with which everything can be moved at other times
    {
        if (*cell)
            Find<HotBarModel>()->Equp(0);
        HoldButton(0.6f);
        // False means that the fire was not taken up. The house is still in hand, which this
        // doesn't report.
        EXPECT_FALSE(IsMoving()) << cell;
        EXPECT_EQ(Coins(), coins) << cell;
    }
    // Takes the trap in hand again, so that the click below has two things it could put down. The
    // house must land, and the trap must stay in its cell.
    Find<HotBarModel>()->Equp(1);
    player->SetPosition({0, 0.05f, 30});
    Look(0.5f);
    const Vector3 aimed = Preview();
    PressPlace();
    EXPECT_EQ(Standing(WorldObjectID::trap_thorns), 0u);
    EXPECT_LT(Math::Distance(house.GetTransform().Position(), aimed), 0.01f);
    EXPECT_FALSE(Find<HotBarModel>()->ItemsContainer().IsEmptyCell(1));
}

// A fire on a floor goes when the floor is destroyed, after a short delay, while one on the ground
// beside it stays.
TEST_F(MovingTest, ThingsOnAFloorFallWithIt)
{
    const Part floors[]{
        Stand("foundation_square", {0, 0, 4}), Stand("foundation_square", {3, 0, 4}),
        Stand("foundation_square", {0, 0, 7})};
    // Stands on the seam of two floors: the first reaches from x -1.5 to 1.5 and the second begins
    // there. The height of 0.3 is the top of the floors.
    const Ref<BuildingPiece> above = PutFire({1.5f, 0.3f, 5});
    const Ref<BuildingPiece> beside = PutFire({-4, 0, 4});
    for (const Part& floor : floors)
        floor->GetComponent<Game::BuildingHealthModel>()->AdjustHealth(-1000);
    // The fire still stands after 0.4 seconds and is gone after 0.6, so the fall comes in between.
    application.Run(0.4);
    EXPECT_TRUE(above);
    application.Run(0.2);
    EXPECT_FALSE(above);
    EXPECT_TRUE(beside);
    EXPECT_EQ(Standing(WorldObjectID::CampFire), 1u);
}

// A fire on a house must outlast a cancelled move, but go when the house is destroyed or set down
// elsewhere. One on the ground next to it must stay in both cases.
TEST_F(MovingTest, ThingsOnTheFloorOrTheBenchOfAHouseDontHangInTheAirWithoutIt)
{
    struct
    {
        WorldObjectID kind;
        Vector3 place;  // of the thing, seen from the house
        Vector3 beside; // of another one, on the ground
        bool falls;     // or is moved
    } constexpr cases[] = {
        {WorldObjectID::construction_building_forge, {0.5f, 0, 2}, {0.35f, 0, 10.6f}, false},
        {WorldObjectID::construction_building_house, {-2.3f, 0, 4}, {0.5f, 0, 11}, false},
        {WorldObjectID::construction_building_house, {-2.3f, 0, 4}, {0.5f, 0, 11}, true}};
    // The field beside is called edge here, because the other name is used below for the fire that
    // stands there.
    for (const auto& [kind, place, edge, falls] : cases)
    {
        const Game::WorldObjectModel& object =
            Find<Game::WorldObjectCreator>()->Create(kind, {0, 0.4f, 14}, Math::FromEuler(0, 180, 0));
        const auto house = object.GetComponent<Game::HouseBuilding>();
        house->StartBuildingProcess(false);
        house->CompleteBuildingProcess();
        application.Run(2);
        RaycastHit top;
        // The house is turned by 180 degrees, so the place {-2.3, 0, 4} lies at about x 2.3 and z
        // 14 - 4 = 10 in the world. The ray starts 1 above it and finds the real height of floor
        // or bench.
        Physics::Raycast({house->GetTransform().TransformPoint(place) + Math::Up, -Math::Up}, top);
        // Makes sure that the ray met something of the house and not the ground, on which the fire
        // would rightly stay.
        EXPECT_GT(top.point.y, 0.3f);
        const Ref<BuildingPiece> above = PutFire(top.point), beside = PutFire(edge);
        const auto part = object.GetComponent<PartBehaviour>();
        Find<ReplaceBuildingModel>()->ReplaceConstruction(part);
        application.Run(2);
        // Another part is destroyed while the house is hidden. Should that lead to a search for
        // things without support, the fire on the house must not be counted among them yet.
        Stand("foundation_square", {-20, 0, 4})->GetComponent<Game::BuildingHealthModel>()->AdjustHealth(-1000);
        application.Run(2);
        Find<ReplaceBuildingModel>()->SetReplaceConstructionActive(false); // he changes his mind
        application.Run(1);
        EXPECT_TRUE(above) << NameOf(kind);
        if (falls)
            house->GetComponent<Game::BuildingHealthModel>()->SetHealth(0);
        else
        {
            Find<ReplaceBuildingModel>()->ReplaceConstruction(part);
            // Far enough away that the house can't land under the fire again. The check of x below
            // confirms that it really moved.
            player->SetPosition({30, 0.05f, 30});
            application.Run(0.5);
            PressPlace();
            EXPECT_GT(house->GetTransform().Position().x, 20);
        }
        application.Run(1);
        EXPECT_FALSE(above) << NameOf(kind);
        ASSERT_TRUE(beside) << NameOf(kind);
        // The cases share the same places, so the fire and the house have to go and the player has
        // to return before the next one.
        DestroyNow(beside->GetGameObject());
        DestroyNow(house->GetGameObject());
        player->SetPosition({0, 0.05f, 0});
    }
}

// What a fire depends on is the ground or floor under its present place, not the one where it was
// first put.
TEST_F(MovingTest, MovedThingsStandAndFallWithTheirNewPlace)
{
    const Part first = Stand("foundation_square", {20, 0, 0}), second = Stand("foundation_square", {0, 0.4f, 4});
    const Ref<BuildingPiece> fire = PutFire({20, 0.3f, 0});
    // Puts the player at a place and sets the fire down ahead of him. The second at the end is
    // longer than a fall takes, so a fire that wrongly lost its support would be gone by the
    // checks.
    const auto moveBefore = [&](const Vector3& place)
    {
        player->SetPosition(place);
        Look(0.2f); // ahead, not down
        Find<ReplaceBuildingModel>()->ReplaceBuilding(fire);
        application.Run(0.1);
        PressPlace();
        EXPECT_FALSE(IsMoving());
        application.Run(1);
    };
    moveBefore({10, 0, 0});
    ASSERT_TRUE(fire) << "nothing went from under it";
    EXPECT_NEAR(fire->GetTransform().Position().y, 0, 0.01f);
    moveBefore({0, 0, 0});
    ASSERT_TRUE(fire);
    // The second floor stands at 0.4 and is 0.3 high, which makes 0.7.
    EXPECT_NEAR(fire->GetTransform().Position().y, 0.7f, 0.01f) << "on the floor, not in it";
    // The fire has left this floor, so its end must not matter any more. The other floor carries
    // it now and takes it along.
    DestroyNow(first->GetGameObject());
    application.Run(1);
    EXPECT_TRUE(fire);
    DestroyNow(second->GetGameObject());
    application.Run(1);
    EXPECT_FALSE(fire);
}

// The share of health left selects the view: the highest level whose percent is reached. At no
// health there is no view, and repair brings one back.
TEST_F(MovingTest, DamageIsSeen)
{
    const auto hut = AddObjects(R"([{"name": "Hut",
        "BuildingHealthModel": {"_data": {"_uuid": "8f0e5d7c2b6a4913a4c8d2e6f0b17395", "Health": 100}, "_healthMax": 100},
        "HealthChangerViewController": {"_buildingHealthModel": ".", "_container": ".", "_levels": [
            {"_percent": 0, "_view": "Crate"}, {"_percent": 0.3, "_view": "Barrel"}, {"_percent": 0.7, "_view": "Bench"}]}}])")
                         .front();
    const auto health = hut->GetComponent<Game::BuildingHealthModel>();
    const auto look = [&]
    {
        // The view is changed during a frame, so one has to run before the child is read. The
        // container is the hut itself, which is why the view is its first child.
        application.RunFrame();
        return hut->GetTransform().ChildCount() == 0 ? "" : hut->GetTransform().Child(0)->GetGameObject().Name();
    };
    // 70 of 100 is exactly the limit of 0.7 and still shows the bench. 50 lies between 0.3 and
    // 0.7, so it shows the barrel. The last entry comes after 0, to see the view return.
    const std::pair<float, const char*> looks[]{{100, "Bench"}, {70, "Bench"}, {50, "Barrel"}, {0, ""}, {50, "Barrel"}};
    for (const auto& [points, name] : looks)
    {
        health->SetHealth(points);
        EXPECT_EQ(look(), name) << points;
    }
}

// The same blow is struck twice. At first it takes health from the wall and not from the floor,
// then a barrel is put in between and the wall must be spared.
TEST_F(MovingTest, AnAxeTakesAHouseDownWhenNothingElseIsThere)
{
    const Part floor = Stand("foundation_square", {0, 0, 3});
    const Part wall = Stand("wall_solid", {0, 0.3f, 1.5f}, 180);
    const auto health = [](const Part& part) { return part->GetComponent<Game::BuildingHealthModel>()->Health(); };
    const auto strike = [&]
    {
        player->GetComponent<ThirdPersonMeleeDamager>()->SetDamage(10);
        player->GetComponent<ThirdPersonMeleeDamager>()->DoDamageInZone();
        application.Run(0.1);
    };
    strike();
    const float after = health(wall);
    EXPECT_EQ(after, 140);
    EXPECT_EQ(health(floor), 200);
    // The barrel is at z 0.9 and the wall at 1.5, so both are in the way of the blow. It has its
    // own collider and damage receiver, which make it something that can be hit.
    AddObjects(R"([{"name": "Barrel", "position": [0, 0.8, 0.9], "BoxCollider": {"size": [0.3, 0.3, 0.3]},
        "WorldObjectModel": {"_data": {"_uuid": "3b9d2f6c8a1e4750b6c3d8e0f2a49517"}, "_worldObjectID": "loot_container_barrel"},
        "BuildingHealthModel": {"_data": {"_uuid": "e1f7a3c95d2b4860a9c4e6f8b0d31725", "Health": 50}, "_healthMax": 50},
        "WorldObjectDamageReceiver": {"_worldObjectModel": "."}}])");
    application.Run(0.1);
    strike();
    EXPECT_EQ(health(wall), after);
}

// The view passes through the wall behind him, so the dot may be on any of four.
TEST_F(MovingTest, WhatABlowWouldHitOfAHouseHasAnOutlineAndThenShowsItsHealth)
{
    std::vector<Part> house;
    // Two rooms in a row, each with a floor and walls on three sides. The door wall of the second,
    // at z 3 - 1.5 = 1.5, divides them, and the far end at 4.5 is open.
    for (const float z : {0.0f, 3.0f})
    {
        house.push_back(Stand("foundation_square", {0, 0, z}));
        house.push_back(Stand("wall_window", {-1.5f, 0.3f, z}, 270));
        house.push_back(Stand("wall_solid", {1.5f, 0.3f, z}, 90));
        house.push_back(Stand("wall_door", {0, 0.3f, z - 1.5f}, 180));
    }
    const auto damager = player->GetComponent<ThirdPersonMeleeDamager>();
    const auto count = [&](const auto& isMeant) { return std::ranges::count_if(house, isMeant); };
    // Looks through the children too and counts just the outlines that are switched on, as a part
    // may carry one that is off.
    const auto isOutlined = [](const Part& part)
    {
        return std::ranges::any_of(
            part->GetGameObject().GetComponentsInChildren<Outline>(),
            [](const Ref<Outline>& outline) { return outline->IsActiveAndEnabled(); });
    };
    const auto health = [](const Part& part) { return part->GetComponent<Game::BuildingHealthModel>(); };
    const auto isStruck = [&](const Part& part) { return health(part)->Health() < health(part)->HealthMax(); };
    const auto hold = [](const char* item)
    {
        Find<HotBarModel>()->ItemsContainer().SetCell(1, Find<ItemsDB>()->GetItem(item).Id, 1);
        Find<HotBarModel>()->Equp(1);
    };
    hold("tool_hatchet");
    for (const float z : {0.2f, 2.5f, 3.5f})
        for (float heading = 0; heading < 360; heading += 60)
        {
            player->SetPosition({0.3f, 0.35f, z});
            player->SetRotation(Math::FromEuler(0, heading, 0));
            Find<Vantor3D::CameraSettings>()->LookAhead();
            application.Run(1);
            damager->SetDamage(10);
            damager->DoDamageInZone(); // tells him what the next one does, unless he has just read it
            application.Run(1.1);
            // Looked up before the second blow, so it is a forecast that the blow then has to
            // fulfil.
            const auto outlined = std::ranges::find_if(house, isOutlined);
            EXPECT_LE(count(isOutlined), 1);
            damager->DoDamageInZone();
            // Compares positions in the list, so both being at the end also agrees: no outline,
            // nothing hit. The first blow has left its damage as well, so it too must have met the
            // outlined part.
            EXPECT_EQ(std::ranges::find_if(house, isStruck), outlined) << z << " " << heading;
            application.Run(0.1);
            if (outlined == house.end())
                continue;
            EXPECT_TRUE(SceneManager::Current().FindObjectOfType<Game::Views::RestorableCursorView>());
            // Full health again, or the damage of this view would be taken for a hit in the next.
            // The views skipped above need no repair, since nothing was struck in them.
            health(*outlined)->SetHealth(health(*outlined)->HealthMax());
        }
    hold("weapon_bow_hunting");
    application.Run(0.3);
    EXPECT_EQ(count(isOutlined), 0) << "a click shoots";
}
