/*
 * Walks a player up to doors, gates, teleporting stone rings and a bridge, uses them by key or by
 * direct call, and checks where he ends up and how the things stand afterwards. The fixture places
 * him, measures the angle of a door leaf and can save and restart the game with the same objects.
 * Time has to run between an action and its check, because leaves turn and the rings' effect takes
 * a while. Many cases share one world in a loop, so each round has to leave its door shut for the
 * next.
 */
#include "control/cameras/CameraSettings.h"
#include "control/ControlTest.h"
#include "core/ids/ViewConfigID.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavMeshObstacle.h"
#include "persistence/StorageModel.h"
#include "ui/Refusals.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/death/DeathViews.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/interactables/Doors.h"
#include "world/interactables/RequiredItemsObject.h"
#include "world/interactables/Teleport.h"

using namespace Game;
using testing::FloatNear;

namespace
{
class InteractableTest : public ControlTest
{
protected:
    InteractableTest() : ControlTest(150) {} // the navigation mesh of a larger floor takes seconds
    void PutPlayer(const Vector3& place)
    {
        // The short run lets the game notice the new place before the caller acts on it.
        player->SetPosition(place);
        application.Run(0.1);
    }
    static float Turned(const Ref<Transform>& leaf) // degrees, -180..180
    {
        // Brings angles over 180 to the negative side: 270 becomes 450, wraps to 90 and ends as
        // -90. Callers can then compare with 90 * side for both directions.
        return Math::Repeat(leaf->LocalEulerAngles().y + 180, 360) - 180;
    }
    // Starts the game again with the same things in the world.
    void Again(std::string_view objects)
    {
        // Saving comes first, as the restart discards the running game. The objects are not
        // brought back by it, so the caller gives the same text again. References taken before
        // this belong to the old world.
        Find<Core::Storage::StorageModel>()->SaveChanged();
        Restart();
        AddObjects(objects);
        application.Run(0.1);
    }
};
} // namespace

TEST_F(InteractableTest, ThePlayersGateOpensFromEitherSideAndLetsThemThrough)
{
    AddObjects(
        R"([{"template": "defense_door_wood", "position": [40, 0, 0]}, {"template": "defense_door_stone", "position": [60, 0, 0]}])");
    const auto walk = [this](float side) // from one side of the door to the other
    {
        Press(Key::W);
        application.Run(1.5);
        Release(Key::W);
        application.Run(0.1);
        // Counts positive once he is through. From z = 1.5 with side 1, reaching z = -1 gives 1,
        // while stopping before the gate gives a negative value.
        return Place().z * -side;
    };
    for (const float x : {40.0f, 60.0f})
        for (const float side : {-1.0f, 1.0f})
            for (const float aside : {-0.5f, 0.0f, 0.5f})
            {
                SCOPED_TRACE(testing::Message() << x << ", " << aside << ", " << side);
                const Vector3 place(x + aside, 0.05f, 1.5f * side);
                PutPlayer(place);
                // Faces him towards the gate: along +z from the negative side, turned round from
                // the positive one.
                player->SetRotation(Math::FromEuler(0, side < 0 ? 0 : 180, 0));
                Find<Vantor3D::CameraSettings>()->LookAhead();
                application.Run(0.5);
                // First against the shut gate, which has to stop him. Without this the walk
                // through the open one would prove nothing.
                EXPECT_LT(walk(side), 0);
                PutPlayer(place);
                application.Run(0.5);
                Tap(Key::E);
                application.Run(0.5);
                EXPECT_GT(walk(side), 0.5f);
                // He goes back to the side he came from and to the middle, where he can reach the
                // gate with the key.
                PutPlayer({x, 0.05f, place.z});
                application.Run(0.5);
                Tap(Key::E); // shuts it again
                application.Run(0.5);
            }
}

TEST_F(InteractableTest, DoorsOpenAwayFromThePlayerWhicheverWayTheWallFaces)
{
    for (const float heading : {0.0f, 90.0f, 200.0f})
    {
        const auto doors = AddObjects(R"([
            {"template": "SwingDoor", "position": [40, 0, 0]}, {"template": "Door", "position": [60, 0, 0]}])");
        const Quaternion turn = Math::FromEuler(0, heading, 0);
        for (const auto& door : doors)
            door->GetTransform().SetRotation(turn);
        const Ref<Transform> leaf = doors[0]->GetTransform().Find("Leaf");
        const auto manual = doors[1]->GetComponentInChildren<ManualDoorOpener>();
        for (const float side : {-1.0f, 1.0f})
        {
            // Given in the door's own frame, so that side means the same side of the wall at every
            // heading.
            PutPlayer(doors[0]->GetTransform().TransformPoint({1, 0.05f, 1.5f * side}));
            application.Run(1);
            // The sign of the angle follows the side on which the player stands, which is what
            // turns the leaf away from him.
            EXPECT_NEAR(Turned(leaf), 90 * side, 1) << "heading " << heading;
            // The swing door opens and shuts by his being near. The origin is 40 away from it, so
            // it has to fall shut.
            PutPlayer({0, 0.05f, 0});
            application.Run(1);
            EXPECT_NEAR(Turned(leaf), 0, 1);

            PutPlayer(doors[1]->GetTransform().TransformPoint({1, 0.05f, 2 * side}));
            // The other door moves only when it is used: the first call opens it and the second
            // shuts it, each with its own sound.
            manual->InteractDoor(player->GetTransform());
            EXPECT_EQ(Audio::Current().Sounds().back().clip->Name(), "DoorOpen");
            application.Run(1);
            EXPECT_NEAR(Turned(manual->DoorRoot()), 90 * side, 1) << "heading " << heading;
            manual->InteractDoor(player->GetTransform());
            EXPECT_EQ(Audio::Current().Sounds().back().clip->Name(), "DoorClose");
            application.Run(1);
            EXPECT_NEAR(Turned(manual->DoorRoot()), 0, 1);
        }
        // Both doors go before the next heading makes new ones at the same places.
        for (const auto& door : doors)
            Destroy(*door);
        application.RunFrame();
    }
}

TEST_F(InteractableTest, WhoShutsADoorCloseBehindHimStaysWhereHeStands)
{
    const struct
    {
        const char* kind;
        float middle; // of its leaf
    } doors[] = {{"defense_door_wood", 0}, {"defense_door_stone", 0}, {"Door", 0.85f}};
    for (const auto& [kind, middle] : doors)
    {
        const Ref<GameObject> made = AddObjects(std::string(R"([{"template": ")") + kind + R"("}])").front();
        const auto door = made->GetComponentInChildren<ManualDoorOpener>();
        for (const float side : {-1.0f, 1.0f})
            for (const float distance : {0.5f, 0.9f, 1.25f})
                for (const float aside : {-0.3f, 0.3f})
                {
                    SCOPED_TRACE(testing::Message() << kind << ", " << aside << ", " << distance * side);
                    // He opens from the opposite side, so the leaf swings to the side where he is
                    // placed next.
                    PutPlayer({middle, 0.05f, -2 * side});
                    door->InteractDoor(player->GetTransform()); // it opens to the side where he is going
                    application.Run(0.4);
                    PutPlayer({middle + aside, 0.05f, distance * side});
                    // Taken after he has settled, so the distance below holds only what the
                    // closing leaf does to him.
                    const Vector3 place = Place();
                    door->InteractDoor(player->GetTransform());
                    application.Run(0.4);
                    EXPECT_LT(glm::distance(Place(), place), 0.02f);
                    // He must not hold the leaf up either: it has to be fully shut although he
                    // stands in its way.
                    EXPECT_NEAR(Turned(door->DoorRoot()), 0, 0.1f);
                }
        DestroyNow(made);
    }
}

// The wall is 4 wide around x = -2 and so ends at x = 0, where the open leaf stands out from it
// and closes off a corner.
TEST_F(InteractableTest, AnOpenDoorHoldsNobodyInTheCornerBehindIt)
{
    const auto door =
        AddObjects(
            R"([{"template": "Door"}, {"name": "Wall", "position": [-2, 1, 0], "BoxCollider": {"size": [4, 2, 0.2]}}])")
            .front()
            ->GetComponentInChildren<ManualDoorOpener>();
    for (const float side : {-1.0f, 1.0f})
    {
        PutPlayer({0.85f, 0.05f, -2 * side});
        door->InteractDoor(player->GetTransform()); // it opens to the other side, where its leaf is at x = 0 then
        application.Run(0.5);
        // Into the corner, with the wall beside him and the leaf before him, and facing along +x.
        PutPlayer({-0.6f, 0.05f, 0.9f * side});
        player->SetRotation(Math::FromEuler(0, 90, 0));
        Find<Vantor3D::CameraSettings>()->LookAhead();
        Press(Key::W);
        application.Run(1);
        Release(Key::W);
        // Starting from -0.6, he can get past 0.6 only by going through the place of the open
        // leaf.
        EXPECT_GT(Place().x, 0.6f) << side;
        // Back to where he opened it, to shut it for the next side.
        PutPlayer({0.85f, 0.05f, -2 * side});
        door->InteractDoor(player->GetTransform());
        application.Run(0.5);
    }
}

TEST_F(InteractableTest, ADoorWaitsWhileThePlayerStandsInItAndShutsBehindHim)
{
    const Ref<GameObject> gate = AddObjects(R"([{"template": "defense_door_wood"}])").front();
    const auto door = gate->GetComponentInChildren<ManualDoorOpener>();
    const auto obstacle = gate->GetComponent<NavMeshObstacle>();
    for (const float side : {-1.0f, 1.0f})
    {
        PutPlayer({0, 0.05f, 2 * side});
        door->InteractDoor(player->GetTransform());
        application.Run(0.4);
        // A little beyond the middle of the doorway, where a closing leaf would hit him.
        PutPlayer({0, 0.05f, 0.1f * -side});
        const Vector3 place = Place();
        // The three calls ask to shut, to open and to shut again. The leaf stays at 90 degrees
        // throughout, and the last call leaves it waiting to shut.
        for (const bool isLeftOpen : {false, true, false}) // he changes his mind twice
        {
            door->InteractDoor(player->GetTransform());
            application.Run(0.4);
            EXPECT_NEAR(Turned(door->DoorRoot()), 90 * side, 0.1f) << isLeftOpen;
            EXPECT_TRUE(obstacle->isOpen) << "creatures get in as well";
        }
        EXPECT_LT(glm::distance(Place(), place), 0.02f);
        gate->SetActive(false); // as things far from the player are
        // The pending wish to shut has to outlast this, as no further call follows before the door
        // is expected to be shut.
        gate->SetActive(true);
        // He walks on, out of the doorway and away from the side he came from.
        player->SetRotation(Math::FromEuler(0, side < 0 ? 0 : 180, 0));
        Find<Vantor3D::CameraSettings>()->LookAhead();
        Press(Key::W);
        application.Run(0.3);
        Release(Key::W);
        application.Run(0.4);
        EXPECT_NEAR(Turned(door->DoorRoot()), 0, 0.1f);
        // The opening for creatures closes together with the leaf.
        EXPECT_FALSE(obstacle->isOpen);

        // Now he turns round and walks against the door he has left behind. He has to stay on the
        // far side of it.
        player->SetRotation(Math::FromEuler(0, side < 0 ? 180 : 0, 0));
        Find<Vantor3D::CameraSettings>()->LookAhead();
        Press(Key::W);
        application.Run(1);
        Release(Key::W);
        EXPECT_LT(Place().z * side, -0.3f) << "it stops him again";
    }
}

// Ring A needs 60 wood before it works. Ring B has no items of its own and depends on A, so using
// A has to open the way in both directions.
TEST_F(InteractableTest, StoneRingsTakeThePlayerThereAndBackAlsoAfterAReload)
{
    static constexpr std::string_view rings = R"([
        {"template": "StoneRing", "name": "A", "position": [30, 0, 0], "children": [{"name": "Gate", "Teleport": {
            "data": {"_uuid": "5b7f0c1e9d2a4b6c8e0f1a3b5c7d9e1f"}, "reletedTeleport": "B/Gate", "requiredItems": [{"Name": "Wood", "Amount": 60}]}}]},
        {"template": "StoneRing", "name": "B", "position": [-50, 0, 0], "children": [{"name": "Gate", "Teleport": {
            "dependOnReletedTeleport": true, "reletedTeleport": "A/Gate"}}]}])";
    const auto walkInto = [this](float x)
    {
        // He is first put outside the ring and then inside, so that he enters it anew even if he
        // has just arrived there.
        PutPlayer({x, 0.4f, 3});
        PutPlayer({x, 0.4f, 0});
        application.Run(0.5);
        return Place().x;
    };
    const auto first = AddObjects(rings)[0]->GetComponentInChildren<Teleport>();
    application.Run(0.1);
    EXPECT_EQ(first->RequiredItems()[0]->Count(), 60);
    // Walking in before the items are given leaves him where he is.
    EXPECT_THAT(walkInto(30), FloatNear(30, 1));
    first->Use();
    for (const float side : {-1.0f, 1.0f})
        for (const float turned : {-40.0f, 0.0f, 40.0f}) // whoever presses the key before the light is told to walk in
        {
            PutPlayer({30, 0.4f, 2 * side});
            player->SetRotation(Math::FromEuler(0, (side < 0 ? 0 : 180) + turned, 0));
            Find<Vantor3D::CameraSettings>()->LookAhead();
            application.Run(6);
            // Made just before the key is pressed, so that it catches the answer to this press.
            RefusalReader refusals;
            Tap(Key::E);
            EXPECT_EQ(refusals.Last(), "Walk into the light") << side << ", " << turned;
        }
    EXPECT_THAT(walkInto(30), FloatNear(-50, 1));
    EXPECT_THAT(walkInto(-50), FloatNear(30, 1));

    Again(rings);
    // The restart made a new player, and the fixture's helpers must not go on with the old one.
    player = Find<Sundrift::PlayerEventHandler>();
    // Begins with the dependent ring, which works only if the state of A came back from the save.
    // Nobody has used A since the restart.
    EXPECT_THAT(walkInto(-50), FloatNear(30, 1));
    EXPECT_THAT(walkInto(30), FloatNear(-50, 1));
}

// Within the 1.4 seconds in which the screen is dark.
TEST_F(InteractableTest, NothingThatStopsTimeKeepsTheScreenDarkInAStoneRing)
{
    // The items count as placed from the start, so the rings work without being used first.
    static constexpr std::string_view rings = R"([
        {"template": "StoneRing", "name": "A", "position": [30, 0, 0], "children": [{"name": "Gate", "Teleport": {
            "data": {"_uuid": "5b7f0c1e9d2a4b6c8e0f1a3b5c7d9e1f", "itemsPlaced": true}, "reletedTeleport": "B/Gate"}}]},
        {"template": "StoneRing", "name": "B", "position": [-50, 0, 0], "children": [{"name": "Gate", "Teleport": {
            "dependOnReletedTeleport": true, "reletedTeleport": "A/Gate"}}]}])";
    AddObjects(rings);
    const auto views = Views::ViewsSystem::Instance();
    const auto openBag = [&] { views->Show(ViewConfigID::InventoryPlayer); };
    const auto leave = [&] { application.SetFocus(false); };
    const auto comeBack = [&]
    {
        application.SetFocus(true);
        Tap(Key::Escape); // closes the settings, which have opened
    };
    const auto die = [] { Find<Models::PlayerHealthModel>()->KillPlayer(); };
    const struct
    {
        const char* what;
        std::function<void()> stop, goOn;
        // A window or a loss of focus only delays the journey to -50. If he dies, he is found at
        // the first ring instead.
        float arrivesAt;
    } cases[] = {
        {"a window", openBag, [&] { Tap(Key::Escape); }, -50},
        {"another program", leave, comeBack, -50},
        {"his death", die, [&] { application.Scenes().FindObjectOfType<Views::DeathPlayerView>()->OnWatch(); }, 30},
    };
    for (const auto& [what, stop, goOn, arrivesAt] : cases)
        for (const double after : {0.05, 0.15})
        {
            SCOPED_TRACE(testing::Message() << what << " after " << after << " seconds");
            PutPlayer({30, 0.4f, 3});
            // Set directly, because PutPlayer would run 0.1 seconds and might miss the moment at
            // which the effect appears.
            player->SetPosition({30, 0.4f, 0});
            // Waits for the effect frame by frame, so that the delay below counts from its start.
            // The limit of 60 keeps a ring that does nothing from hanging the loop.
            for (int frame = 0; frame < 60 && !views->IsShow(ViewConfigID::TeleportEffectConfig); ++frame)
                application.RunFrame();
            application.Run(after);
            stop();
            // Longer than the 1.4 seconds of darkness, so the effect must be over by now even
            // though the game's time scale is 0.
            application.Run(1.6);
            EXPECT_EQ(Time::TimeScale(), 0);
            EXPECT_FALSE(views->IsShow(ViewConfigID::TeleportEffectConfig));
            goOn();
            application.Run(1.5);
            EXPECT_EQ(Time::TimeScale(), 1);
            EXPECT_THAT(Place().x, FloatNear(arrivesAt, 1));
            application.Run(15); // until he can be hurt again
        }
}

TEST_F(InteractableTest, ABridgeThatGotItsItemsStaysWhole)
{
    // The ghost stands for the unfinished bridge and the real one for the finished. The id in the
    // data is the same each time the text is read, which lets the saved state find its object
    // after the restart.
    static constexpr std::string_view bridge = R"([{
        "name": "Bridge", "RequiredItemsObject": {
            "_data": {"_uuid": "6b7f0c1e9d2a4b6c8e0f1a3b5c7d9e1f"}, "_ghostObject": "./Ghost", "_realObject": "./Real"},
        "children": [{"name": "Ghost"}, {"name": "Real"}]}])";
    // Looks the bridge up by name on every call, since the restart replaces the objects and a kept
    // reference would be to the old one.
    const auto isWhole = [this]
    { return application.Scenes().FindByName("Bridge")->GetTransform().Find("Real")->GetGameObject().IsActiveSelf(); };
    const auto object = AddObjects(bridge)[0]->GetComponent<RequiredItemsObject>();
    EXPECT_FALSE(isWhole());
    object->Use();
    EXPECT_TRUE(isWhole());
    // Once complete, it can't be used a second time.
    EXPECT_FALSE(object->CanUse());
    Again(bridge);
    EXPECT_TRUE(isWhole());
}
