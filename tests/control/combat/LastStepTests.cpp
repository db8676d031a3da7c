/*
 * Plays small scenes in a running game to check how a player who clicks or presses the use key at
 * a thing out of reach is led the last steps to it, and then strikes or uses it. A test spawns
 * objects from JSON, sends input, lets simulated time pass, and compares the way he went with what
 * the strike and reach events recorded. The two measuring helpers put him back at the start first,
 * so loops can share one scene, but a round has to remove its own objects and undo what it changed
 * in tool, control or token.
 */
#include "control/combat/DamageReceivers.h"
#include "control/combat/LastStep.h"
#include "control/combat/ThirdPersonMeleeDamager.h"
#include "control/ControlTest.h"
#include "control/player/PlayerMovementModel.h"
#include "engine/math/Math.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "ui/Refusals.h"
#include "ui/views/state/ViewsStateModel.h"
#include "ui/views/ViewsSystem.h"
#include "world/interactables/Doors.h"
#include "world/markers/TokensModel.h"

using namespace Game;
using namespace Game::Models;

namespace
{
class LastStepTest : public ControlTest, public Object
{
protected:
    using Wish = std::pair<const char*, std::function<void()>>;
    // What ends his way, whatever it was for.
    std::vector<Wish> OtherWishes()
    {
        // The wishes capture the fixture and must not outlive it. The step aside spends 0.05
        // seconds of its own, and the loss of control lasts until the caller gives it back with
        // GainControl.
        return {
            {"a step aside",
             [this]
             {
                 Press(Key::A);
                 application.Run(0.05);
                 Release(Key::A);
             }},
            {"pain", [this] { player->GetComponent<PlayerDamageReceiver>()->Damage(1, {}); }},
            {"no control", [this] { input->ReleaseControl(); }},
        };
    }
    LastStepTest()
    {
        player->GetComponent<ThirdPersonMeleeDamager>()->OnStrike.Add(this, &LastStepTest::OnStrike);
        // The hatchet is in hand before a test body starts. The half second below lets the change
        // of tools pass, so that the first click is already a blow.
        Find<HotBarModel>()->ItemsContainer().SetCell(1, Find<ItemsDB>()->GetItem("tool_hatchet_stone").Id, 1);
        Find<HotBarModel>()->Equp(1);
        application.Run(0.5);
    }
    void OnStrike(const GameObject& thing)
    {
        // Only the last name is kept, while the count goes on. Walked clears the name but not the
        // count, so a test that counts blows in several rounds resets it itself.
        struck = thing.Name();
        ++blows;
    }

    // Puts him where he was, and returns how far he goes after a click.
    float Walked(const std::function<void()>& afterwards = {})
    {
        player->SetPosition(start);
        application.Run(0.5);
        // Cleared after the pause and not before it, so that a blow still under way from an
        // earlier round isn't taken for the result of this click.
        struck.clear();
        Click();
        application.Run(0.3);
        // The wish comes 0.3 seconds after the click, when he is already on his way. With the 1.7
        // seconds below he gets two seconds in all, with or without a wish.
        if (afterwards)
            afterwards();
        application.Run(1.7);
        // The factor removes the height, so settling on the ground doesn't count as a way: from
        // (0, 0.05, 0) to (0.3, 0, 1.2) he has gone about 1.24 metres.
        return glm::length((Place() - start) * Vector3(1, 0, 1));
    }

    // Walked and Went read this at each call, so a test moves the place of departure by changing
    // it, as those with the box do.
    Vector3 start{0, 0.05f, 0};
    std::string struck;
    int blows = 0;
};
} // namespace

TEST_F(LastStepTest, OneClickStrikesWhatIsALittleOutOfReachOrAtHisSide)
{
    const struct
    {
        const char* thing;
        Vector3 place;
        // A greatest way of 0 also means that nothing is struck. The tree behind him therefore has
        // 0.2 and not 0: he hardly moves, but does strike it.
        float least, most; // metres that he goes
    } cases[] = {
        {"Pine", {0.4f, 0, 2.8f}, 0.2f, 1},
        {"Pine", {-0.5f, 0, 4}, 1, 2.5f},
        {"Pine", {2, 0, 2.5f}, 0.3f, 1.8f},
        {"Pine", {0.6f, 0, -1.6f}, 0, 0.2f},
        {"loot_container_barrel", {0.3f, 0, 3.8f}, 1, 2.5f},
        {"Pine", {0.4f, 0, 6}, 0, 0},
        {"Rock1", {0.4f, 0, 4}, 0, 0}, // wants a pickaxe
    };
    for (const auto& [thing, place, least, most] : cases)
    {
        SCOPED_TRACE(testing::Message() << thing << " at " << place.x << ", " << place.z);
        const auto object = AddObjects(R"([{"template": ")" + std::string(thing) + "\"}]").front();
        object->GetTransform().SetPosition(place);
        const float walked = Walked();
        EXPECT_GE(walked, least);
        // The centimetre is for the rows with 0, in which he may still shift a little while he
        // settles.
        EXPECT_LE(walked, most + 0.01f);
        EXPECT_EQ(struck, most > 0 ? object->Name() : "");
        // Without this the next row would have two things to choose from.
        DestroyNow(object);
    }
}

// As the palm with the pirate, which stands among others.
TEST_F(LastStepTest, WhatATaskWantsStruckComesBeforeTheTreesBesideIt)
{
    constexpr const char* pine = R"({"template": "Pine", "position": )";
    const struct
    {
        std::string trunk, other; // where they are
        const char* struck;
    } cases[] = {
        {"[-0.8, 0, 1.8]", pine + std::string("[0.5, 0, 1.2]}"), "Trunk"},
        {"[0, 0, 3.5]", pine + std::string("[0, 0, 2.7]}"), "Trunk"},
        {"[-0.3, 0, 3.3]", pine + std::string("[0.5, 0, 2.6]}"), "Trunk"},
        {"[0, 0, 3.4]", pine + std::string("[0.4, 0, 1.6]}"), "Pine"}, // which stands before it
        {"[-3, 0, 0]", pine + std::string("[0.4, 0, 1]}"), "Pine"},
        {"[1.5, 0, 4]", R"({"template": "Stump", "position": [1.2, 0, -0.2]})", "Trunk"},
    };
    for (const auto& [trunk, other, expected] : cases)
    {
        SCOPED_TRACE(trunk + " and " + other);
        // The trunk is built from single components, not from a template, because it alone must
        // carry the TokenTarget that sets it apart from its neighbour. Both places are pasted in
        // as JSON text.
        const auto objects = AddObjects(
            R"([{"name": "Trunk", "position": )" + trunk +
            R"(, "CapsuleCollider": {"center": [0, 1.4, 0], "radius": 0.6, "height": 3}, "DamageableButtonTrigger": {},
            "TokenTarget": {}}, )" +
            other + "]");
        // The distance doesn't matter here: what counts is which of the two things the strike
        // event named last.
        Walked();
        EXPECT_EQ(struck, expected);
        for (const auto& object : objects)
            DestroyNow(object);
    }
}

// A trunk that leans is beside the place where its marker is. He has run past it.
TEST_F(LastStepTest, TheTreeOfALessonIsStruckOnAnySideOfHim)
{
    // Eight directions at three distances for three kinds make 72 rounds. They share one scene, so
    // both the token and the tree must go at the end of each.
    for (const std::string kind : {"Palm1", "Palm2", "Pine"})
        for (float aside = 0; aside < 360; aside += 45)
            for (const float away : {1.2f, 1.9f, 2.5f})
            {
                const auto tree = AddObjects(R"([{"template": ")" + kind + R"("}])").front();
                // Turning the forward vector keeps its length: at 180 degrees and 1.2 metres the
                // tree stands at (0, 0, -1.2), right behind him.
                const Vector3 place = Math::FromEuler(0, aside, 0) * Vector3(0, 0, away);
                tree->GetTransform().SetPosition(place);
                Find<TokensModel>()->ShowToken("tree", 0, place + Math::Up * 2.0f);
                Walked();
                EXPECT_EQ(struck, kind) << away << " metres away, " << aside << " degrees aside";
                Find<TokensModel>()->HideToken("tree");
                DestroyNow(tree);
            }
}

TEST_F(LastStepTest, AHeldButtonAndAFingerLeadThereTooAndGoOnStriking)
{
    using Kind = WindowEvent::Kind;
    // The finger below is placed in pixels, so the size of the screen has to be fixed first.
    Screen::Current().SetSize({1920, 1080});
    for (const bool isFinger : {false, true})
    {
        SCOPED_TRACE(isFinger);
        input->SetMobileInput(isFinger);
        const auto tree = AddObjects(R"([{"template": "Pine", "position": [0.4, 0, 4]}])").front();
        player->SetPosition(start);
        application.Run(0.5);
        blows = 0;
        isFinger ? Touch(Kind::FingerDown, {1750, 280}) : Push({.kind = Kind::MouseDown, .position = {900, 500}});
        application.Run(2.6);
        // The release is sent by the same means as the press. If it were left out, the button
        // would still be held in the next round.
        isFinger ? Touch(Kind::FingerUp, {1750, 280}) : Push({.kind = Kind::MouseUp, .position = {900, 500}});
        application.Run(1);
        // One blow would only show that he arrived. The second shows that the held button goes on
        // after the way.
        EXPECT_GE(blows, 2);
        DestroyNow(tree);
    }
}

TEST_F(LastStepTest, AHeldButtonGoesOnAtWhatStandsBesideOrBehindHim)
{
    using Kind = WindowEvent::Kind;
    for (const Vector3& place : {Vector3(1.3f, 0, 0), Vector3(-1.2f, 0, -0.5f), Vector3(0.6f, 0, -1.4f)})
    {
        SCOPED_TRACE(testing::Message() << place.x << ", " << place.z);
        const auto tree = AddObjects(R"([{"template": "Pine"}])").front();
        tree->GetTransform().SetPosition(place);
        player->SetPosition(start);
        application.Run(0.5);
        blows = 0;
        Push({.kind = Kind::MouseDown, .position = {900, 500}});
        application.Run(4.5);
        Push({.kind = Kind::MouseUp, .position = {900, 500}});
        application.Run(4);
        // At one blow in 0.8 seconds, 4.5 seconds have room for about five. Three leave time for
        // turning round.
        EXPECT_GE(blows, 3);
        DestroyNow(tree);
    }
}

TEST_F(LastStepTest, NothingLeadsHimThroughWallsIntoTheSeaOffALedgeOrAwayFromAFoe)
{
    AddObjects(R"([{"template": "Pine", "position": [0.4, 0, 3.8]}])");
    // The measure for all that follows: with nothing in between he does go. Otherwise the checks
    // for less than 0.1 metres would also pass if he never moved at all.
    EXPECT_GT(Walked(), 1);
    // These are the insides of JSON objects, and the loop adds the brackets. The pine stays, so he
    // has a reason to go in each round.
    for (const char* const thing : {
             R"("position": [0, 0, 1.5], "BoxCollider": {"size": [4, 2, 0.2]})",
             R"("template": "CampFire", "position": [0, 0, 1.3])",
             R"("template": "animal_wolf", "position": [0, 0, -5])",
         })
    {
        const auto object = AddObjects("[{" + std::string(thing) + "}]").front();
        EXPECT_LT(Walked(), 0.1f) << thing;
        DestroyNow(object);
        application.Run(4); // a foe that has gone is remembered for a while
    }
    AddObjects(R"([{"position": [0, 0.5, 0], "BoxCollider": {"size": [1, 1, 1]}}])");
    // The box is 1 high around a middle at 0.5, so its top is at 1. He starts 0.05 above it, as he
    // otherwise does above the ground.
    start.y = 1.05f;
    EXPECT_LT(Walked(), 0.1f) << "he stands on a box";
    // From here, turned round, the pine is 3.7 metres away, much as in the first check, so it
    // isn't the distance that keeps him back.
    start = {0.4f, 0.05f, 7.5f};
    player->SetRotation(Math::FromEuler(0, 180, 0));
    constexpr float tide = 0.8f;
    Find<PlayerMovementModel>()->ChangeWaterOffset(tide);
    EXPECT_LT(Walked(), 0.1f) << "the water is deep";
}

TEST_F(LastStepTest, AnyOtherWishEndsItAtOnce)
{
    AddObjects(R"([{"template": "Pine", "position": [0.4, 0, 4]}])");
    // The undisturbed way is the yardstick: a wish has to shorten it by at least half a metre.
    const float whole = Walked();
    EXPECT_NE(struck, "");
    std::vector<Wish> wishes = OtherWishes();
    wishes.emplace_back("another tool", [] { Find<HotBarModel>()->Equp(0); });
    for (const auto& [name, wish] : wishes)
    {
        EXPECT_LT(Walked(wish), whole - 0.5f) << name;
        EXPECT_EQ(struck, "") << name;
        // Both are restored after each wish, whichever it was, since one takes the control away
        // and another changes the tool.
        input->GainControl();
        Find<HotBarModel>()->Equp(1);
        application.Run(1);
    }
}

namespace
{
class StepToUseTest : public LastStepTest
{
protected:
    StepToUseTest() { player->GetComponent<LastStep>()->OnReach.Add(this, &StepToUseTest::OnReach); }
    // The space after each name makes the whole string a record: "Meant " means one arrival at one
    // thing, and a second would make it longer.
    void OnReach(const Collider& thing) { reached += thing.GetGameObject().Name() + " "; }

    // Puts him where he was, and returns how far he goes after he has pressed the key.
    float Went(Key key = Key::E, const std::function<void()>& afterwards = {})
    {
        // The window that an earlier use has opened would still be there. Walked doesn't do this,
        // so who mixes the two must hide the windows himself.
        Views::ViewsSystem::Instance()->HideAll();
        player->SetPosition(start);
        application.Run(1.5);
        reached.clear();
        refusals.Last();
        Tap(key);
        application.Run(0.2);
        if (afterwards)
            afterwards();
        application.Run(1.6);
        return glm::length((Place() - start) * Vector3(1, 0, 1));
    }

    RefusalReader refusals;
    std::string reached;
};
} // namespace

TEST_F(StepToUseTest, TheKeyAClickAndAFingerUseWhatIsAFewStepsAway)
{
    const auto isWindow = [] { return Core::Model<ViewsStateModel>()->WindowOrPopupOpened(); };
    const auto chest = AddObjects(R"([{"template": "ChestBasic", "position": [0.3, 0, 4]}])").front();
    EXPECT_GT(Went(), 1);
    EXPECT_TRUE(isWindow());
    EXPECT_LT(Went(Key::F), 2) << "its other key";
    EXPECT_EQ(refusals.Last(), "E: Use");
    Views::ViewsSystem::Instance()->HideAll();
    EXPECT_GT(Walked(), 1) << "a click";
    EXPECT_TRUE(isWindow());
    // The count has run since the test began, so neither the keys nor the click on the chest made
    // him swing the hatchet.
    EXPECT_EQ(blows, 0);
    DestroyNow(chest);

    const auto door = AddObjects(R"([{"template": "Door", "position": [0, 0, 4.2]}])").front();
    const auto isOpened = [&] { return door->GetComponentInChildren<Game::ManualDoorOpener>()->IsOpened(); };
    const auto tapAgain = [&]
    {
        // With the first press that makes five, 0.2 seconds apart. The later ones must neither end
        // his way nor leave the door closed.
        for (int i = 0; i < 4; ++i)
        {
            Tap(Key::E); // he is impatient
            application.Run(0.2);
        }
    };
    EXPECT_GT(Went(Key::E, tapAgain), 1);
    EXPECT_TRUE(isOpened());
}

TEST_F(StepToUseTest, OfTwoThingsOnlyTheOneThatHeLooksAtIsUsed)
{
    for (const float other : {-1.5f, -0.8f, 0.9f, 1.6f})
    {
        const auto things = AddObjects(R"([{"template": "ChestBasic", "name": "Meant", "position": [0.3, 0, 4]},
                                           {"template": "ChestBasic", "name": "Other"}])");
        // Nearness must not decide: at -0.8 the other chest is at x = -0.5, about 3.93 metres
        // away, and the meant one about 4.01.
        things[1]->GetTransform().SetPosition({0.3f + other, 0, 3.9f});
        Went();
        EXPECT_EQ(reached, "Meant ") << other;
        for (const auto& thing : things)
            DestroyNow(thing);
    }
}

TEST_F(StepToUseTest, NoKeyLeadsHimIntoDangerAndThenHeIsTold)
{
    // In the next test he walks to a chest at this very place, so here it is the danger and not
    // the distance that stops him.
    const auto chest = AddObjects(R"([{"template": "ChestBasic", "position": [0.3, 0, 4.6]}])").front();
    for (
        const char* const thing : {
            R"("position": [0, 0, 1.2], "BoxCollider": {"size": [4, 2, 0.2]})",
            R"("template": "CampFire", "position": [0.1, 0, 1.4], "name": "Fire", "CursorIdentifier": {"_cursorID": "None"})",
            R"("template": "animal_wolf", "position": [0, 0, -5])",
        })
    {
        const auto object = AddObjects("[{" + std::string(thing) + "}]").front();
        EXPECT_LT(Went(), 0.1f) << thing;
        DestroyNow(object);
        application.Run(4); // a foe that has gone is remembered for a while
    }
    AddObjects(R"([{"position": [0, 0.5, 0], "BoxCollider": {"size": [1, 1, 1]}}])");
    start.y = 1.05f;
    EXPECT_LT(Went(), 0.1f) << "he stands on a box";
    EXPECT_EQ(refusals.Last(), "Too far away");
}

TEST_F(StepToUseTest, AnyOtherWishEndsTheWay)
{
    AddObjects(R"([{"template": "ChestBasic", "position": [0.3, 0, 4.6]}])");
    const float whole = Went();
    EXPECT_EQ(reached, "ChestBasic ");
    for (const auto& [name, wish] : OtherWishes())
    {
        EXPECT_LT(Went(Key::E, wish), whole - 0.5f) << name;
        EXPECT_EQ(reached, "") << name;
        // No tool has to be restored here, because the shared wishes leave the hatchet in his
        // hand.
        input->GainControl();
    }
}
