/*
 * Checks how the player walks, jumps, falls, swims and gets up again, by simulating input or
 * setting the movement state directly and then measuring place, state or health. Many tests pass a
 * frame length to the application and repeat the same moves at several frame rates, so that
 * results which depend on the rate show up. A pressed key stays down until it is released, so the
 * loops release their keys and put the player back, or let him settle, before the next case.
 * Places are measured from a start taken after the player has got up to speed where the speed
 * matters.
 */
#include "control/cameras/CameraSettings.h"
#include "control/ControlTest.h"
#include "control/movement/CharacterLocomotion.h"
#include "control/movement/PlayerLandModel.h"
#include "control/movement/PlayerMovementControllerGround.h"
#include "control/player/PlayerMovementModel.h"
#include "engine/camera/VirtualCamera.h"
#include "engine/math/Math.h"
#include "engine/physics/CharacterController.h"
#include "engine/physics/Collider.h"
#include "vitals/death/PlayerDeathHandler.h"
#include "vitals/health/PlayerHealthModel.h"

using namespace Game::Models;

TEST_F(ControlTest, ThePlayerGoesEquallyFastAtEveryFrameRate)
{
    // W and D together must be no faster than W alone; two directions simply added up would give
    // 4.6 * 1.41, about 6.5.
    for (const std::vector<Key>& keys : {std::vector{Key::W}, {Key::W, Key::D}, {Key::S}})
        for (const double frameRate : {30.0, 60.0, 120.0})
        {
            for (const Key key : keys)
                Press(key);
            // The first second is for getting up to speed and isn't measured.
            application.Run(1, 1 / frameRate);
            const Vector3 before = Place();
            application.Run(2, 1 / frameRate);
            EXPECT_NEAR(glm::distance(Place(), before) / 2, 4.6f, 0.05f) << frameRate;
            for (const Key key : keys)
                Release(key);
            // Lets him come to rest, so that no speed is carried into the next set of keys.
            application.Run(1);
        }
    Vector3 before = Place();
    application.Run(1);
    EXPECT_NEAR(glm::distance(Place(), before), 0, 1e-3f);

    player->GetComponent<Game::Controllers::PlayerMovementControllerGround>()->SetEquipmentPercentageBonus(25);
    Press(Key::W);
    application.Run(1);
    before = Place();
    application.Run(1);
    // A bonus of 25 percent gives 4.6 * 1.25 = 5.75. This walk is measured over one second, so the
    // distance is the speed without a division.
    EXPECT_NEAR(glm::distance(Place(), before), 4.6f * 1.25f, 0.05f);
}

TEST_F(ControlTest, AJumpGoesAsHighAndFarAtEveryFrameRate)
{
    // W is held for the whole test, so each jump is made while running and its length can be
    // measured too.
    Press(Key::W);
    for (const double frameRate : {30.0, 60.0, 120.0})
    {
        application.Run(1, 1 / frameRate);
        const Ref<CharacterLocomotion> locomotion = player->GetComponent<CharacterLocomotion>();
        const Vector3 start = Place();
        Press(Key::Space);
        // Space is down for exactly one frame, whatever its length, so a longer press at a low
        // rate can't make a higher jump.
        application.RunFrame(1 / frameRate);
        Release(Key::Space);
        EXPECT_TRUE(locomotion->IsInAir());
        float top = 0;
        // The end of the jump is found by its state and not by a fixed time. The height is taken
        // once a frame, and the largest value is kept.
        while (locomotion->IsInAir())
        {
            application.RunFrame(1 / frameRate);
            top = std::max(top, Place().y - start.y);
        }
        EXPECT_NEAR(top, 1.1f, 0.12f) << frameRate;
        EXPECT_NEAR(Place().z - start.z, 4.1f, 0.35f) << frameRate;
    }
}

TEST_F(ControlTest, ATapIsOneJumpThoughItBeginsAndEndsWithinALongFrame)
{
    using Kind = WindowEvent::Kind;
    constexpr double frame = 1 / 12.0;
    // The touch point is given in pixels, so it lies on the button only at a fixed screen size.
    Screen::Current().SetSize({1920, 1080});
    const Vector2 button(1774, 110);
    // Counts jumps as they are announced. Looking at IsInAir would not tell one jump from two.
    struct Ear : Object
    {
        void Hear() { ++count; }
        int count = 0;
    } ear;
    player->GetComponent<CharacterLocomotion>()->OnJump.Add(&ear, &Ear::Hear);
    for (const bool isFinger : {false, true})
        for (const bool isWithinFrame : {false, true})
        {
            input->SetMobileInput(isFinger);
            application.Run(1);
            // Reset after the second of rest, so that only jumps from the coming tap are counted.
            ear.count = 0;
            isFinger ? Touch(Kind::FingerDown, button) : Press(Key::Space);
            // Without this frame, press and release both arrive before the next one runs, and a
            // check of what is held at that moment would miss the tap. With it, they are one frame
            // of 83 ms apart.
            if (!isWithinFrame)
                application.RunFrame(frame);
            isFinger ? Touch(Kind::FingerUp, button) : Release(Key::Space);
            // Long enough to land and leave the ground once more, so a tap that counted twice
            // would show as 2.
            application.Run(1.5, frame);
            EXPECT_EQ(ear.count, 1) << isFinger << isWithinFrame;
        }
}

TEST_F(ControlTest, TheLegsRestBeforeAWallAndGoOnWithoutIt)
{
    const Ref<Transform> leg = player->GetTransform().Find("Figure/Hips/LeftLeg");
    const auto steps = [&](double frameRate) // how far the leg swings in a second, in degrees
    {
        float swing = 0;
        for (int frame = 0; frame < static_cast<int>(frameRate); ++frame)
        {
            const Quaternion before = leg->LocalRotation();
            application.RunFrame(1 / frameRate);
            // Takes the angle between the leg's rotations before and after the frame. Forward and
            // backward swings add up: 10 degrees out and 10 back count as 20, not 0.
            swing += glm::degrees(glm::angle(glm::inverse(before) * leg->LocalRotation()));
        }
        return swing;
    };
    for (const double frameRate : {20.0, 60.0})
    {
        // The previous pass ends beyond z = 5, so he has to return to the start before the next
        // wall is set up.
        player->SetPosition({0, 0.05f, 0});
        player->SetRotation(glm::identity<Quaternion>());
        // The wall's near face is at z = 2.5, which he reaches well within the second and a half
        // of walking that follows.
        const Ref<GameObject> wall =
            AddObjects(R"([{"name": "Wall", "position": [0, 1, 3], "BoxCollider": {"size": [30, 4, 1]}}])").front();
        Press(Key::W);
        application.Run(1.5, 1 / frameRate);
        const Vector3 place = Place();
        EXPECT_LT(steps(frameRate), 15) << frameRate;
        EXPECT_LT(glm::distance(Place(), place), 0.05f);
        DestroyNow(wall);
        application.Run(0.5, 1 / frameRate);
        EXPECT_GT(steps(frameRate), 100) << frameRate;
        // The wall reached to z = 3.5, so this shows that he has really walked on past its place
        // and doesn't just move his legs.
        EXPECT_GT(Place().z, 5);
        Release(Key::W);
        application.Run(0.5);
    }
}

TEST_F(ControlTest, ABumpedHeadEndsAJumpAtOnce)
{
    // The underside of the ceiling is at 2.3 - 0.2 = 2.1, low enough to stop the jump early.
    AddObjects(R"([{"name": "Ceiling", "position": [0, 2.3, 0], "BoxCollider": {"size": [5, 0.4, 5]}}])");
    Press(Key::Space);
    application.RunFrame();
    Release(Key::Space);
    const Ref<CharacterLocomotion> locomotion = player->GetComponent<CharacterLocomotion>();
    EXPECT_TRUE(locomotion->IsInAir());
    application.Run(0.25); // 0.77 seconds without a ceiling
    EXPECT_FALSE(locomotion->IsInAir());
}

TEST_F(ControlTest, ABeastsBackIsNoPlaceToStand)
{
    for (const char* const kind : {"animal_bear", "animal_boar", "zombie_base"})
    {
        const Ref<GameObject> beast = AddObjects(R"([{"template": ")" + std::string(kind) + R"("}])").front();
        // Drops him from above the animal, which stands at the origin. After two seconds he has to
        // be on the ground, not held up on its back.
        player->SetPosition({0, 2.2f, 0});
        application.Run(2);
        EXPECT_LT(Place().y, 0.2f) << kind;
        DestroyNow(beast);
    }
}

TEST_F(ControlTest, TheHousesOfTheVillageHoldNobody)
{
    const auto build = [this](const std::string& kind)
    {
        const auto house =
            AddObjects(R"([{"template": ")" + kind + R"(", "HouseBuilding": {"data": {"_uuid": "house", "level": 1}},
                 "BuildingHealthModel": {"_data": {"_uuid": "health"}}}])");
        application.Run(0.1);
        return house.front();
    };
    const Ref<GameObject> forge = build("Forge");
    for (const float side : {-1.0f, 1.0f})
    {
        const Vector3 start(side * 3.13f, 0.95f, 2.25f); // on the edge of a low wall, below the eaves
        float farthest = 0;
        // Tries to walk and jump away in eight directions from the same spot. One way out is
        // enough, so only the farthest distance counts.
        for (float turn = 0; turn < 360; turn += 45)
        {
            player->SetPosition(start);
            player->SetRotation(Math::FromEuler(0, turn, 0));
            Press(Key::W);
            Press(Key::Space);
            application.Run(0.7, 1 / 30.0);
            Release(Key::W);
            Release(Key::Space);
            // A frame with both keys up, so that the next attempt begins with a new press.
            application.RunFrame();
            farthest = std::max(farthest, glm::distance(Place(), start));
        }
        EXPECT_GT(farthest, 0.5f) << side;
    }
    // Both houses are built at the origin, so the first has to go before the second is made.
    DestroyNow(forge);

    // Walks aslant at the side walls of the tool shop lead past its corners.
    build("Tools");
    const Ref<CharacterController> figure = player->GetComponent<CharacterController>();
    constexpr float frame = 1 / 60.0f, speed = 4.6f;
    for (const float side : {-1.0f, 1.0f})
        for (const float z : {-1.0f, 1.0f})
            for (const float aslant : {-20.0f, 20.0f})
            {
                const Vector3 way = Math::FromEuler(0, aslant - 90 * side, 0) * Math::Forward;
                // Steps back along the way until he is 2 units away in x, so that each walk
                // crosses x = 3 * side at the given z. For side 1 and a slant of 20 the way is
                // about (-0.94, 0, 0.34), the step back 2.13 long, and the start is at x = 5.
                figure->GetTransform().SetPosition(Vector3(3 * side, 0.03f, z) - way * (2 / std::abs(way.x)));
                Vector3 before;
                for (float time = 0; time < 4; time += frame)
                {
                    // Keeps the last place from the first three seconds, so the check below
                    // measures only the fourth second. Whoever hangs on a corner by then hardly
                    // moves in it.
                    if (time < 3)
                        before = figure->Position();
                    // Moves the controller directly, without keys or frames. The steady pull
                    // downwards keeps the figure on the ground.
                    figure->Move((way * speed - Vector3(0, 5, 0)) * frame);
                }
                EXPECT_GT(glm::distance(figure->Position(), before), 0.4f) << side << ", " << z << ", " << aslant;
            }
}

TEST_F(ControlTest, ThePlayerKeepsItsFeetOnStairsAndSlopes)
{
    // The player climbs ten steps, crosses a landing, and goes down a slope as steep.
    const auto addBox = [](const Vector3& position, const Vector3& size, float pitch)
    {
        GameObject& box = GameObject::Make("Box");
        box.GetTransform().SetPositionAndRotation(position, Math::FromEuler(pitch, 0, 0));
        box.AddComponent<BoxCollider>().SetSize(size);
    };
    // The top of step i is at 0.2 * i: the first is at 0.2 and the tenth at 2, level with the
    // landing.
    for (float i = 1; i <= 10; ++i)
        addBox({0, 0.2f * i - 0.1f, 3 + 0.35f * i}, {4, 0.2f, 0.35f}, 0);
    addBox({0, 1.9f, 7.675f}, {4, 0.2f, 2}, 0);
    // Four units at 30 degrees go down by 4 * sin 30 = 2, from the landing's height back to the
    // ground.
    addBox({0, 0.9f, 10.38f}, {4, 0.2f, 4}, 30);
    const Ref<CharacterLocomotion> locomotion = player->GetComponent<CharacterLocomotion>();
    for (const auto& [key, end] : {std::pair{Key::W, 14.0f}, {Key::S, 1.0f}})
        for (const double frameRate : {30.0, 60.0, 120.0})
        {
            // Starts at the opposite end: for an end of 14 at z = 1, and for an end of 1 at z =
            // 14. W thus climbs the steps and S climbs the slope.
            player->SetPosition({0, 0.05f, 15 - end});
            application.Run(0.5);
            Press(key);
            bool isInAir = false;
            int frames = 0;
            // At 4.6 a second the 13 units take about 2.8 seconds, so a limit of 3.2 leaves little
            // room for being slowed down. It also ends the loop if he gets stuck.
            while (std::abs(Place().z - end) > 0.5f && ++frames < 3.2 * frameRate)
            {
                application.RunFrame(1 / frameRate);
                // Collected over all frames, because a short hop at the edge of a step would be
                // over by the end.
                isInAir |= locomotion->IsInAir();
            }
            Release(key);
            EXPECT_NEAR(Place().z, end, 0.5f) << frameRate;
            EXPECT_FALSE(isInAir) << frameRate;
            application.Run(0.5);
        }
}

TEST_F(ControlTest, AHardLandingAfterALongFallHurts)
{
    const struct
    {
        float airTime, speed, health;
        bool cries;
    } cases[] = {
        {0.5f, 14, 100, false}, // as long as a fall may last without harm
        {0.51f, 9, 100, false}, // too slow to hurt
        {0.51f, 14, 80, true},
    };
    const Ref<PlayerLandModel> land = Find<PlayerLandModel>();
    const Ref<PlayerHealthModel> health = Find<PlayerHealthModel>();
    // Health isn't restored between the cases, so the harmless ones come first, and the values are
    // what is left, not what is lost.
    for (const auto& [airTime, speed, left, cries] : cases)
    {
        const auto before = Heard("PlayerTakeHit");
        // The time in the air is set by hand and the landing called directly, so time and speed
        // can be tested apart, which a real fall wouldn't allow.
        land->NotGroundedTime = airTime;
        land->OnPlayerLand({0, -speed, 0});
        EXPECT_NEAR(health->HealthCurrent(), left, 1e-3f) << airTime;
        EXPECT_EQ(Heard("PlayerTakeHit") - before, cries);
        // The time has to begin anew after each landing, or short falls would add up to a harmful
        // one.
        EXPECT_EQ(land->NotGroundedTime, 0);
    }
}

TEST_F(ControlTest, AMovedPlayerStandsStillAtTheNewPlace)
{
    player->SetPosition({0, 60, 0});
    // Builds up both a fall and a sideways push. If either were kept after the move, he would be
    // hurt or end up away from the new place.
    player->AddImpact({1, 0, 0}, 60);
    application.Run(2.5);
    player->SetPosition({5, 1, 5});
    application.Run(1);
    EXPECT_NEAR(glm::distance(Place(), Vector3(5, 0, 5)), 0, 0.1f);
    EXPECT_EQ(Find<PlayerHealthModel>()->HealthCurrent(), 100);
}

TEST_F(ControlTest, AFallFromATowerHurtsAndTimeThatStandsDoesNot)
{
    const Ref<PlayerHealthModel> health = Find<PlayerHealthModel>();
    player->SetPosition({0, 2.5f, 0});
    application.Run(0.1);
    // He is in mid-air when time stops. Had the three seconds counted as falling, they would go
    // far beyond the half second that does no harm.
    Time::SetTimeScale(0);
    application.Run(3);
    // The scale holds for the whole application, so it is set back before the fall can go on.
    Time::SetTimeScale(1);
    application.Run(1);
    EXPECT_EQ(health->HealthCurrent(), 100);

    player->SetPosition({0, 6.5f, 0}); // 14 metres a second
    application.Run(2);
    EXPECT_NEAR(health->HealthCurrent(), 80, 3);

    const float shallow = 0.8f; // the player stands in it
    Find<PlayerMovementModel>()->ChangeWaterOffset(shallow);
    const float before = health->HealthCurrent();
    player->SetPosition({0, 6.5f, 0});
    // The same height as the fall that hurt, but now into water he can stand in: it takes away the
    // harm without making him swim.
    application.Run(2);
    EXPECT_EQ(Find<PlayerMovementModel>()->MovementID(), PlayerMovementID::Ground);
    EXPECT_EQ(health->HealthCurrent(), before);
}

TEST_F(ControlTest, DeepWaterCatchesAndCarriesThePlayer)
{
    const Ref<PlayerMovementModel> movement = Find<PlayerMovementModel>();
    EXPECT_EQ(movement->MovementID(), PlayerMovementID::Ground);
    const float depth = 10;
    movement->ChangeWaterOffset(depth - movement->InitWaterLevel());
    // He falls 20 units to the surface, which would hurt badly on the ground; full health below
    // shows that the water catches him.
    player->SetPosition({0, 30, 0});
    application.Run(5);
    EXPECT_EQ(movement->MovementID(), PlayerMovementID::Water);
    EXPECT_NEAR(Place().y, depth - 0.25f, 0.1f);
    EXPECT_EQ(Find<PlayerHealthModel>()->HealthCurrent(), 100);
    application.Scenes().FindObjectOfType<FreeLookCamera>()->y.value = 0; // the eye stays above the waves
    application.Run(0.5);
    EXPECT_GT(Camera::Main()->GetTransform().Position().y, movement->WaterOffset());
    Press(Key::W);
    application.Run(2);
    EXPECT_GT(Place().z, 5);
    EXPECT_NEAR(Place().y, depth - 0.25f, 0.1f);

    // The water goes down in two stages. In the first he sinks with it to the ground; drained at
    // once, it would leave him to fall from about 10, and the short wait after the second stage
    // would find him in the air.
    movement->ChangeWaterOffset(0.5f - movement->InitWaterLevel()); // shallow enough to stand and wade
    application.Run(2);
    movement->ChangeWaterOffset(-0.1f - movement->InitWaterLevel());
    application.Run(0.2);
    EXPECT_EQ(movement->MovementID(), PlayerMovementID::Ground);
    EXPECT_FALSE(player->GetComponent<CharacterLocomotion>()->IsInAir());
}

TEST_F(ControlTest, ASwimmerGetsUpTheStepsOfADockThoughHeAimsBadly)
{
    constexpr float sea = 10, deck = sea + 0.75f;
    Find<PlayerMovementModel>()->ChangeWaterOffset(sea);
    // The deck is 0.1 thick round 10.7, so its top is at 10.75, level with the steps and with the
    // value of deck. It begins at x = 0 and goes to -6.
    AddObjects(R"([
        {"template": "SeaSteps", "position": [0, 10.75, 0]},
        {"layer": "Scenery", "position": [-3, 10.7, 0], "BoxCollider": {"size": [6, 0.1, 5]}}
    ])");
    for (const float way : {-30.0f, 0.0f, 30.0f}) // degrees from the middle of the steps
        for (const float aside : {-0.7f, 0.7f})   // metres
        {
            // Starts on an arc round the steps and faces along its radius, but 0.7 to one side, so
            // that he heads past their middle. At 30 degrees the offset is about (4.33, 0, -2.5),
            // and he faces -60.
            const Vector3 from = Math::FromEuler(0, way, 0) * Vector3(5, 0, 0) + Vector3(1.1f, sea - 1, aside);
            player->SetPosition(from);
            player->SetRotation(Math::FromEuler(0, way - 90, 0));
            Find<Vantor3D::CameraSettings>()->LookAhead();
            application.Run(0.5);
            Press(Key::W);
            // Ends as soon as he is one unit past the edge of the deck, or after 400 frames if he
            // doesn't get up.
            for (int frame = 0; frame < 400 && Place().x > -1; ++frame)
                application.RunFrame();
            EXPECT_GT(Place().y, deck - 0.1f) << way << ", " << aside;
            Release(Key::W);
        }
}

TEST_F(ControlTest, WhileMovementIsBlockedKeysMeanNothing)
{
    const Ref<PlayerMovementModel> movement = Find<PlayerMovementModel>();
    Press(Key::W);
    Press(Key::Space);
    // The first argument stands for whoever blocks. Blocks are kept apart by it, so that one
    // blocker can't lift another's.
    movement->SetBlockPlayerMovement(movement, true);
    application.Run(0.5);
    EXPECT_NEAR(glm::length(Place()), 0, 0.1f);
    EXPECT_FALSE(input->JumpInput());
    // The second block is set before the first is lifted, so there is no moment without one, and
    // the keys stay held throughout.
    movement->SetBlockPlayerMovement(player, true);
    movement->SetBlockPlayerMovement(movement, false);
    EXPECT_FALSE(input->JumpInput()) << "another blocker still holds him";
    movement->SetBlockPlayerMovement(player, false);
    EXPECT_TRUE(input->JumpInput()); // a key that is already held counts at once
    EXPECT_EQ(input->MoveInput(), Vector2(0, 1));
}

TEST_F(ControlTest, TheFeetOfWhoeverLooksRoundStep)
{
    const Transform& body = player->GetTransform();
    const std::array feet{body.Find("Figure/Hips/LeftLeg/Shin/Foot"), body.Find("Figure/Hips/RightLeg/Shin/Foot")};
    // Turns the view by the given pixels in each of 120 frames and returns the greatest height of
    // either foot above the player's own place. Measuring from Place() keeps his own height out of
    // the result.
    const auto lift = [&](float pixels) // how high the feet get within two seconds
    {
        float highest = 0;
        for (int frame = 0; frame < 120; ++frame)
        {
            Push({.kind = WindowEvent::Kind::MouseMove, .movement = {pixels, 0}});
            application.RunFrame();
            for (const Ref<Transform>& foot : feet)
                highest = std::max(highest, foot->Position().y - Place().y);
        }
        return highest;
    };
    // Feet that stand still have some height of their own, so this serves as the base for the
    // comparisons below.
    const float still = lift(0);
    EXPECT_GT(lift(8), still + 0.05f);
    EXPECT_GT(lift(-8), still + 0.05f);
    application.Run(1);
    // After a second of rest the feet are back at the base, so the stepping ends with the turning.
    EXPECT_NEAR(lift(0), still, 0.01f);
}

TEST_F(ControlTest, WhoeverComesBackToLifeGetsUpUnlessHeWalks)
{
    const Transform& body = player->GetTransform();
    const Transform& head = *body.Find("Figure/Hips/Torso/Head");
    const auto handler = player->GetComponent<Game::PlayerDeathHandler>();
    for (const bool walks : {false, true})
    {
        handler->TutorialDeath();
        application.Run(2);
        EXPECT_LT(head.Position().y, 0.4f);
        handler->Respawn(0.1f);
        application.Run(0.4);
        // 0.4 seconds after he comes back he is no longer lying, but his head must still be low;
        // otherwise the next check couldn't tell the walker from the one who waits.
        EXPECT_LT(head.Position().y, 1) << "he sits";
        if (walks)
            Press(Key::W);
        application.Run(0.5);
        // Checks both cases at once: after another half second the walker has to be upright, and
        // the one without a key must not be.
        EXPECT_EQ(head.Position().y > 1.4f, walks);
        // The one who waits gets the rest of the time, so at the end both have to stand.
        application.Run(0.8);
        EXPECT_GT(head.Position().y, 1.4f);
        Release(Key::W);
        application.Run(1);
    }
}
