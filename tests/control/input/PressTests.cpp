/*
 * Presses a mouse button, a key or a finger in a running game and checks that the press had the
 * one effect meant for it. A test puts a thing in view with Add, sets up creatures or a held item,
 * and hands the press to Done, which returns what happened as words such as "blow " or "use ".
 * That string is compared whole, so a second, unwanted effect fails the test just as a missing one
 * does. Passes of a loop share one scene, hot bar cell 1 and the input mode, so a pass has to undo
 * its situation before the next begins.
 */
#include "base/building/ConstructionTest.h"
#include "base/building/ReplaceBuildingModel.h"
#include "base/placement/BuildingPiece.h"
#include "base/shelter/ShelterUpgradeModel.h"
#include "control/combat/ranged/Projectiles.h"
#include "control/cursors/CursorIdentifier.h"
#include "control/input/PressDispatcher.h"
#include "control/look/AimRay.h"
#include "core/ids/WorldObjectID.h"
#include "core/IHealth.h"
#include "engine/animation/Animator.h"
#include "items/containers/HotBarModel.h"
#include "items/world/ItemPickup.h"
#include "ui/views/state/ViewsStateModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/consumption/PlayerBleedingDamagerModel.h"
#include "vitals/consumption/PlayerConsumeModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/interactables/Doors.h"
#include "world/mineables/MinebleFractureObject.h"

using namespace Game;
using namespace Game::Models;

namespace
{
// Finger and Sword are both touches and differ only in where they land. Traces print the value, so
// 0 is Mouse, 1 Finger, 2 Sword and 3 Key.
enum class Hand
{
    Mouse,
    Finger,
    Sword, // the button for a finger
    Key
};

// Checks what one press does, for each thing in front of the player and each situation.
class PressTest : public ConstructionTest, public Object
{
protected:
    PressTest()
    {
        // Hold touches fixed pixel positions, which fit a screen of this size.
        Screen::Current().SetSize({1920, 1080});
        Find<PlayerHealthModel>()->CantRecieveDamage(true);
        Find<ShelterUpgradeModel>()->OnInteractWithShelterUpgradeTable.Add(this, &PressTest::OnBench);
    }
    void OnBench() { isBenchUsed = true; }

    // Presses the mouse button or a finger, or lets it go.
    void Hold(Hand hand, bool isDown)
    {
        using enum WindowEvent::Kind;
        // Key must not get here: whatever is not Mouse becomes a touch, and a key would land at
        // (1400, 900).
        if (hand == Hand::Mouse)
            Push({.kind = isDown ? MouseDown : MouseUp});
        else
            Touch(isDown ? FingerDown : FingerUp, hand == Hand::Sword ? Vector2(1750, 280) : Vector2(1400, 900));
        application.Run(0.05);
    }
    void Press(Hand hand)
    {
        if (hand == Hand::Key)
            return Tap(Key::E);
        Hold(hand, true);
        Hold(hand, false);
    }
    static void TakeInHand(const char* item)
    {
        Find<HotBarModel>()->ItemsContainer().SetItem(1, Share<SavableItem>(ItemsDB::Instance().GetItem(item), 1));
        Find<HotBarModel>()->Equp(1);
    }
    bool IsSwinging() const
    {
        const auto animator = player->GetGameObject().GetComponentInChildren<Animator>();
        const int layer = animator->GetLayerIndex("Attack");
        // While the animator blends into the swing, it is still the next state and not the current
        // one. Without the second question a blow that has just begun would be missed.
        return animator->GetCurrentState(layer).IsName("Swing") || animator->GetNextState(layer).IsName("Swing");
    }
    Ref<GameObject> Add(const std::string& thing)
    {
        // Nothing in view is a valid case; callers get a null reference and have to test it.
        if (thing.empty())
            return {};
        const auto object = AddObjects("[" + thing + "]").front();
        const auto identifier = object->GetComponentInChildren<CursorIdentifier>();
        // The collider is sought from the CursorIdentifier down, if there is one, so that the part
        // put in view is the one that the cursor knows. The thing must have a collider, as its
        // bounds are read next.
        const Ref<Collider> part =
            (identifier ? identifier->GetGameObject() : *object).GetComponentInChildren<Collider>();
        // The new object is still at the origin, so its collider's centre is also the offset from
        // its root. Taking that away brings the centre, not the root, 1.4 in front of the player.
        // A text that gives a position of its own would spoil this.
        Vector3 place = InView(1.4f) - part->GetBounds().center;
        place.y = 0;
        object->GetTransform().SetPosition(place);
        application.Run(0.1);
        return object;
    }
    // Names everything that a press has done.
    std::string Done(const Ref<GameObject>& thing, const std::function<void()>& press)
    {
        isBenchUsed = false;
        const auto door = thing ? thing->GetComponentInChildren<ManualDoorOpener>() : nullptr;
        // A door is judged by a change of its leaf, so the rotation from before the press is kept.
        // Opening and shutting both count as a use.
        const Quaternion leaf = door ? door->DoorRoot()->Rotation() : Quaternion();
        const std::size_t parts = Standing(WorldObjectID::construction_wood_foundation_square);
        const bool wasMoving = Find<ReplaceBuildingModel>()->BuildingReplaceActive();
        press();
        application.Run(0.15);
        std::string done;
        // The words come in a fixed order, each with a space after it. A press that strikes and
        // also opens a chest gives "blow use ", which equals none of the expected strings.
        if (IsSwinging())
            done += "blow ";
        if (Find<PlayerConsumeModel>()->IsInProgress())
            done += "taken ";
        // Any arrow in the scenes counts, so one left from an earlier shot would be taken for a
        // new one.
        if (application.Scenes().FindObjectOfType<ArrowProjectile>())
            done += "shot ";
        // Windows, the bench and doors show their use in different ways, and one sign is enough. A
        // window that was open before the press would count too.
        if (Find<ViewsStateModel>()->WindowOrPopupOpened() || isBenchUsed ||
            (door && door->DoorRoot()->Rotation() != leaf))
            done += "use ";
        if (Standing(WorldObjectID::construction_wood_foundation_square) != parts ||
            (wasMoving && !Find<ReplaceBuildingModel>()->BuildingReplaceActive()))
            done += "placed ";
        return done;
    }
    // Adds creatures and what stands about, or removes them.
    void Surround(bool begins, std::string_view objects)
    {
        // Only the last group is remembered, so it has to be removed before another is added. When
        // removing, the text is ignored.
        if (begins)
            others = AddObjects(objects);
        else
            for (const Ref<GameObject>& object : others)
                DestroyNow(object);
    }
    std::vector<Ref<GameObject>> others;

public:
    // The situations. Each function also ends the situation that it began.
    void Rest(bool) {}
    // The situations are public because the table in a test takes their addresses as
    // &PressTest::Fight, which C++ refuses to a derived class for protected members.
    void Fight(bool begins) { Surround(begins, R"([{"template": "animal_wolf", "position": [0, 0, -6]}])"); }
    void FightOverFence(bool begins)
    {
        // The fence is halfway to the wolf, yet it is no shelter: the table expects the same blow
        // as without it.
        Surround(begins, R"([{"template": "animal_wolf", "position": [0, 0, -1.8]},
            {"template": "Fence", "position": [0, 0, -0.9]}])");
    }
    void FightRoundACorner(bool begins)
    {
        Surround(begins, R"([{"template": "animal_wolf", "position": [-1, 0, -2.2]},
            {"template": "defense_wall_wood_middle", "position": [-0.9, 0, -1.1]}])");
    }
    void HideBehindWalls(bool begins)
    {
        // Middles 2.4 apart put three walls side by side, with the boar 2 beyond them. Unlike a
        // fence or a single wall, this row ends the fight, so things can be used again.
        Surround(begins, R"([{"template": "animal_boar", "position": [0, 0, -5]},
            {"template": "defense_wall_wood_middle", "position": [-2.4, 0, -3]},
            {"template": "defense_wall_wood_middle", "position": [0, 0, -3]},
            {"template": "defense_wall_wood_middle", "position": [2.4, 0, -3]}])");
        application.Run(0.2); // until creatures walk round them
    }
    void StayUnseen(bool begins)
    {
        Surround(begins, R"([{"template": "animal_wolf", "position": [0, 0, -6], "rotation": [0, 180, 0]}])");
    }
    // As in StayUnseen the wolf looks away, but here it is ahead of the player, and the table
    // takes a press for an attack on it.
    void Stalk(bool begins) { Surround(begins, R"([{"template": "animal_wolf", "position": [-2.5, 0, 3.5]}])"); }
    void HoldBandage(bool begins)
    {
        Find<PlayerBleedingDamagerModel>()->SetBleeding(begins); // otherwise it would be wasted
        if (begins)
            return TakeInHand("medical_bandage");
        Find<HotBarModel>()->ItemsContainer().ClearCell(1);
        // A bandage still being put on would make Done report "taken " for the next press too, so
        // its use is driven to an end here.
        if (Find<PlayerConsumeModel>()->IsInProgress())
            Find<PlayerConsumeModel>()->ConsumeProcess(10);
    }
    void FightWithBandage(bool begins)
    {
        Fight(begins);
        HoldBandage(begins);
    }
    void FightWithBow(bool begins)
    {
        Fight(begins);
        begins ? TakeInHand("weapon_bow_hunting") : Find<HotBarModel>()->ItemsContainer().ClearCell(1);
    }
    void StrikeOnTheRun(bool begins)
    {
        if (!begins)
            return Release(Key::W);
        // Press(Hand) hides the function of the base class, so that one is named in full. The key
        // stays down until the situation ends, and the second that passes lets the blow finish
        // while the player runs on.
        ControlTest::Press(Key::W);
        Click();
        application.Run(1);
    }
    void Chase(bool begins)
    {
        StrikeOnTheRun(begins);
        Surround(begins, R"([{"template": "animal_chicken", "position": [0.8, 0, 9]}])");
    }
    void Aim(bool begins)
    {
        if (begins)
            TakeInHand("weapon_bow_hunting");
        // The same click begins and ends aiming, so it is made both times. The bow has to be in
        // hand before the first and is cleared away only after the second.
        Click(MouseButton::Right);
        application.Run(1);
        if (!begins)
            Find<HotBarModel>()->ItemsContainer().ClearCell(1);
        for (const auto& arrow : application.Scenes().FindObjectsOfType<ArrowProjectile>())
            DestroyNow(arrow->GetGameObject());
    }
    void Build(bool)
    {
        // The key switches building on and off, so both ends of the situation do the same and need
        // no argument.
        Tap(Key::B);
        application.Run(0.2);
        // The list is asked anew each time, as destroying a part takes it out of the list. The
        // loop relies on that to end.
        while (!BuildManager::Instance()->Parts().empty())
            DestroyNow(BuildManager::Instance()->Parts().front()->GetGameObject());
    }
    void Move(bool begins)
    {
        if (!begins)
        {
            // The move can still be going on, since the key, for one, uses a thing and places
            // nothing. It is therefore ended before the fire is destroyed.
            Find<ReplaceBuildingModel>()->PlaceReplacedBuilding();
            return DestroyNow(moved);
        }
        const auto& fire =
            Find<WorldObjectCreator>()->Create(WorldObjectID::CampFire, {9, 0, 0}, glm::identity<Quaternion>());
        moved = fire.GetGameObject();
        application.Run(0.1);
        Find<ReplaceBuildingModel>()->ReplaceBuilding(fire.GetComponent<Sundrift::Building::BuildingPiece>());
        application.Run(0.2);
    }

private:
    bool isBenchUsed = false;
    Ref<GameObject> moved;
};
} // namespace

TEST_F(PressTest, EachPressHasOneMeaning)
{
    // Tries 4 hands in 16 situations on 9 things, which makes 576 passes in one scene.
    const struct
    {
        const char* name;
        const char* object;
        bool isUsable = true;
    } things[] = {
        {"gate", R"({"template": "defense_door_wood"})"},
        {"chest", R"({"template": "items_box_wooden_small"})"},
        {"fire", R"({"template": "CampFire"})"},
        {"workshop", R"({"template": "Tools"})"},
        {"bench",
         R"({"SphereCollider": {"center": [0, 1, 0], "radius": 0.3}, "TableUpgradeShelterView": {"ShelterModelID": "Ship"},
                      "CursorIdentifier": {"_cursorID": "TableUpgradeCurcor"}})"},
        {"grave", R"({"template": "Tomb"})"},
        {"damaged wall",
         R"({"template": "defense_wall_wood_middle", "BuildingHealthModel": {"_data": {"Health": 50}}})", false},
        {"tree", R"({"template": "Pine"})", false},
        {"nothing", "", false}};
    const struct
    {
        const char* name;
        void (PressTest::*set)(bool begins);
        const char* press;      // what a press does to things that can be used; the key always uses them
        const char* other;      // what it does to anything else
        bool hasButton = false; // for fingers; elsewhere on the screen they do what they always do
        bool isAtThing = false; // it begins when the thing is already there
        bool isOpen = false; // a blow waits until the mouse is let go, as the player may still turn to something else
    } situations[] = {
        {"alone", &PressTest::Rest, "use ", "blow "},
        {"in a fight", &PressTest::Fight, "blow ", "blow "},
        {"in a fight over a fence", &PressTest::FightOverFence, "blow ", "blow "},
        {"in a fight round a corner", &PressTest::FightRoundACorner, "blow ", "blow "},
        {"behind a wolf's back", &PressTest::StayUnseen, "use ", "blow "},
        {"stalking a wolf", &PressTest::Stalk, "blow ", "blow "},
        {"in a fight with a bow", &PressTest::FightWithBow, "use ", ""},
        {"with a bandage", &PressTest::HoldBandage, "use ", "taken "},
        {"in a fight with a bandage", &PressTest::FightWithBandage, "taken ", "taken "},
        {"behind walls", &PressTest::HideBehindWalls, "use ", "blow "},
        {"on the run after a blow", &PressTest::StrikeOnTheRun, "use ", "blow ", false, false, true},
        {"on the run behind a chicken", &PressTest::Chase, "blow ", "blow "},
        {"aiming", &PressTest::Aim, "shot ", "shot "},
        {"aiming across it", &PressTest::Aim, "shot ", "shot ", false, true},
        {"building", &PressTest::Build, "placed ", "placed ", true},
        {"moving a thing", &PressTest::Move, "placed ", "placed ", true}};
    for (const Hand hand : {Hand::Mouse, Hand::Key, Hand::Finger, Hand::Sword})
        for (const auto& situation : situations)
            for (const auto& thing : things)
            {
                SCOPED_TRACE(testing::Message() << thing.name << ", " << situation.name << ", hand " << int(hand));
                // Situations place their creatures in world coordinates round the origin, and some
                // make the player run, so he has to be put back first.
                player->SetPosition({0, 0.05f, 0});
                if (!situation.isAtThing)
                    (this->*situation.set)(true);
                // The thing usually comes after the situation, because Add measures from where the
                // player is by now. On the run that is no longer the origin.
                const Ref<GameObject> object = Add(thing.object);
                if (situation.isAtThing)
                    (this->*situation.set)(true);
                const bool isFinger = hand == Hand::Finger || hand == Hand::Sword;
                // Situations are begun and ended with mouse and keys, so touch input is on only
                // around the press itself.
                input->SetMobileInput(isFinger);
                bool isAtOnce = false; // whether it is a blow before the button is let go
                const auto press = [&]
                {
                    // The press is split so that a swing can be looked for while the button is
                    // still down. The key has not been pressed at that point, and its early
                    // reading is not checked.
                    if (hand != Hand::Key)
                        Hold(hand, true);
                    isAtOnce = IsSwinging();
                    hand == Hand::Key ? Press(hand) : Hold(hand, false);
                };
                const std::string done = Done(object, press);
                // At a chest in a fight, for example, the mouse gives "blow " but the key still
                // "use ". At a tree the key does nothing.
                if (hand == Hand::Key)
                    EXPECT_EQ(done, thing.isUsable ? "use " : "");
                else
                {
                    // A finger beside the special button means what it means when the player is
                    // alone. While building, it gives "use " at a chest and "blow " at a tree,
                    // where the mouse gives "placed " for both.
                    const auto& meant = isFinger && situation.hasButton ? situations[0] : situation;
                    EXPECT_EQ(done, thing.isUsable ? meant.press : meant.other);
                    const bool isEarly = hand == Hand::Sword || (hand == Hand::Mouse && !situation.isOpen);
                    // Alone at a tree, the mouse must swing before the button comes up, and a
                    // finger only after it is lifted. If the result is not a blow, no swing may
                    // have shown while the button was down.
                    EXPECT_EQ(isAtOnce, done == "blow " && isEarly);
                }
                // The next pass would count a window left open as a use.
                if (const Ref<Views::IView> window = Find<ViewsStateModel>()->TopView())
                    Views::ViewsSystem::Instance()->Hide(window);
                input->SetMobileInput(false);
                (this->*situation.set)(false);
                if (object)
                    DestroyNow(object);
                application.Run(1); // the last swing ends
            }
}

TEST_F(PressTest, AClickOpensNoBoxThatHeDoesNotMean)
{
    TakeInHand("tool_hatchet_stone");
    const auto wall = Add(R"({"template": "defense_wall_wood_middle"})");
    const auto box = AddObjects(R"([{"template": "items_box_wooden_small"}])").front();
    const auto click = [&](const Vector3& place)
    {
        box->GetTransform().SetPosition(place);
        application.Run(1); // the last swing ends
        const std::string done = Done(box, [&] { Press(Hand::Mouse); });
        Views::ViewsSystem::Instance()->HideAll();
        return done;
    };
    const Vector3 beside(-0.8f, 0, 0), before(0.1f, 0, 0.8f);
    EXPECT_EQ(click(beside), "blow ") << "the dot is on his wall";
    EXPECT_EQ(click(before), "use ");
    // With the wall gone from under the dot, the same box at the same place now gets the click.
    DestroyNow(wall);
    EXPECT_EQ(click(beside), "use ");
}

TEST_F(PressTest, ADotRightBesideAFireStillMeansItWhileAFoeIsAbout)
{
    TakeInHand("tool_hatchet_stone");
    const Ref<GameObject> fire = Add(R"({"template": "CampFire"})");
    fire->GetTransform().Translate({0.6f, 0, 0});
    Surround(
        true, R"([{"template": "animal_wolf", "position": [0, 0, -30], "children": [{"template": "EnemyMark"}]}])");
    Push({.kind = WindowEvent::Kind::MouseMove, .movement = {0, 250}});
    application.Run(0.3);
    EXPECT_EQ(Done(fire, [&] { Press(Hand::Mouse); }), "use ");
}

TEST_F(PressTest, WhoeverHasFelledATreeSparesTheHouseBehindIt)
{
    // The house stands behind the spot where Add puts the tree or the rock, so strokes that go on
    // after the work is done could reach its wall.
    Stand("foundation_square", {0, 0, 3.6f});
    const Ref<IHealth> wall = Stand("wall_solid", {0, 0.2f, 2.1f})->GetComponent<IHealth>();
    // Two hands, held or pressed anew, and two kinds of work make eight cases. One wall serves
    // them all and loses health at the end of each, so it has to outlast them.
    for (const Hand hand : {Hand::Mouse, Hand::Sword})
        for (const bool isHeld : {true, false})
            for (const auto& [tool, thing] :
                 {std::pair("tool_hatchet_stone", "Pine"), {"tool_pickaxe_stone", "OreRock"}})
            {
                SCOPED_TRACE(testing::Message() << thing << ", hand " << int(hand) << ", held " << isHeld);
                TakeInHand(tool);
                input->SetMobileInput(hand == Hand::Sword);
                const Ref<GameObject> object = Add(R"({"template": ")" + std::string(thing) + "\"}");
                const auto work = object->GetComponentInChildren<MinebleFractureObject>();
                const auto strikeOn = [&](int seconds)
                {
                    for (int i = 0; i < seconds; ++i)
                    {
                        if (!isHeld)
                            Press(hand);
                        application.Run(1);
                    }
                };
                if (isHeld)
                    Hold(hand, true);
                // Stops as soon as the resource runs out. The limit of 12 keeps the test from
                // running for ever if no stroke lands.
                for (int i = 0; i < 12 && work->ResourceValue() > 0; ++i)
                    strikeOn(1);
                EXPECT_EQ(work->ResourceValue(), 0);
                // Read in each case, as earlier cases have already damaged the wall.
                const float before = wall->Health();
                // Neither five more seconds of holding nor two more separate presses may touch the
                // wall.
                strikeOn(isHeld ? 5 : 2);
                EXPECT_EQ(wall->Health(), before);
                if (isHeld)
                    Hold(hand, false);
                // Once the button is up and 3 seconds have gone by, a press is a new intention and
                // does strike the wall.
                application.Run(3);
                Press(hand);
                application.Run(1);
                EXPECT_LT(wall->Health(), before) << "this blow is meant for it";
                DestroyNow(object);
            }
}

// A late hand presses when the view isn't there yet.
TEST_F(PressTest, WhoeverTurnsOrWalksToAThingAndPressesTooEarlyStillUsesIt)
{
    for (const bool walks : {false, true})
    {
        player->SetPosition({0, 0.05f, 0});
        // The chest is placed from the first position and only then is the player moved back, so
        // when walking he starts about 1.4 + 1.7 = 3.1 from it.
        const Ref<GameObject> chest = Add(R"({"template": "items_box_wooden_small"})");
        if (walks)
            player->SetPosition({0, 0.05f, -1.7f});
        const auto turn = [&](float way, int frames)
        {
            for (int i = 0; i < frames; ++i)
            {
                // A step is a tenth of the way, so only 10 frames add up to the full turn. When
                // walking, the view stays still and this merely lets frames pass.
                Push({.kind = WindowEvent::Kind::MouseMove, .movement = {walks ? 0 : way / 10, 0}});
                application.RunFrame();
            }
        };
        // Turns away by 500. The button goes down after 250 of the way back, and the other 250
        // follow while it is held.
        turn(-500, 10);
        application.Run(0.5);
        const std::string done = Done(
            chest,
            [&]
            {
                if (walks)
                    ControlTest::Press(Key::W);
                turn(250, 10);
                // Pushed directly, as Hold would let 0.05 seconds go by before the view turns on.
                Push({.kind = WindowEvent::Kind::MouseDown});
                turn(250, 10);
                Hold(Hand::Mouse, false);
                Release(Key::W);
            });
        EXPECT_EQ(done, "use ") << (walks ? "walking" : "turning");
        Views::ViewsSystem::Instance()->Hide(Find<ViewsStateModel>()->TopView());
        DestroyNow(chest);
        application.Run(1);
    }
}

TEST_F(PressTest, TheSecondClickOnLootSparesTheWallBehindIt)
{
    const Ref<GameObject> wall = Add(R"({"template": "defense_wall_wood_middle"})");
    const auto health = wall->GetComponent<IHealth>();
    const float before = health->Health();
    const Vector3 place = wall->GetTransform().Position() - Vector3(0, 0, 0.5f);
    PutIntoWorld(Share<SavableItem>(ItemsDB::Instance().GetItem("resource_rope"), 1), place);
    Push({.kind = WindowEvent::Kind::MouseMove, .movement = {0, 500}}); // down to it
    application.Run(0.3);
    // The first press takes the rope. The second follows without a pause and still belongs to it,
    // so it must not become a blow at the wall.
    for (int i = 0; i < 2; ++i)
        Press(Hand::Mouse);
    application.Run(1);
    EXPECT_EQ(Count("resource_rope"), 1);
    EXPECT_EQ(health->Health(), before);
    Press(Hand::Mouse);
    application.Run(1);
    EXPECT_LT(health->Health(), before);
}

TEST_F(PressTest, ADoubleClickUsesAThingOnce)
{
    // Despite its name it leaves the gate shut; the first press of the test opens it.
    const auto openGate = [&]
    {
        const Ref<GameObject> gate = Add(R"({"template": "defense_door_wood"})");
        application.Run(0.5);
        return gate->GetComponentInChildren<ManualDoorOpener>();
    };
    for (const char* const item : {"hand", "weapon_bow_hunting"})
        for (const double pause : {0.05, 0.1, 0.2})
        {
            SCOPED_TRACE(testing::Message() << item << ", after " << pause);
            TakeInHand(item);
            const Ref<ManualDoorOpener> gate = openGate();
            Press(Hand::Mouse);
            // Hold runs 0.05 seconds after each event, so the second click goes down 0.15, 0.2 or
            // 0.3 seconds after the first did.
            application.Run(pause);
            Press(Hand::Mouse);
            EXPECT_TRUE(gate->IsOpened());
            application.Run(0.5);
            Press(Hand::Mouse);
            EXPECT_FALSE(gate->IsOpened()) << "this click is a new one";
            // The opener sits on a child of the gate, so the parent is destroyed to remove the
            // whole of it.
            DestroyNow(gate->GetGameObject().GetTransform().Parent()->GetGameObject());
        }
}

TEST_F(PressTest, WhoeverStrikesOrShootsAtThoseBeforeHisDoorDoesNotLetThemIn)
{
    const struct
    {
        const char* item;
        bool aims;
        const char* done; // while they scratch at it
    } cases[] = {{"hand", false, "blow "}, {"weapon_bow_hunting", false, ""}, {"weapon_bow_hunting", true, "shot "}};
    // Mouse and finger may not open the gate while a creature waits at it or the player aims, but
    // the key does so regardless. With the bow lowered and a creature there, a click has nothing
    // left to do, hence the empty string.
    for (const auto& [item, aims, meant] : cases)
        for (const float distance : {1.4f, 1.8f, 2.2f})
            for (const bool isBeset : {true, false})
                for (const Hand hand : {Hand::Mouse, Hand::Finger, Hand::Key})
                {
                    SCOPED_TRACE(
                        testing::Message() << item << ", aims " << aims << ", " << distance << " metres, beset "
                                           << isBeset << ", hand " << int(hand));
                    const Ref<GameObject> gate = Add(R"({"template": "defense_door_wood"})");
                    // Add has already put the gate at 1.4, so only the rest is added: 0.8 for a
                    // distance of 2.2.
                    gate->GetTransform().Translate({0, 0, distance - 1.4f});
                    Surround(
                        true, R"([{"template": "defense_wall_wood_middle"}, {"template": "defense_wall_wood_middle"},
                        {"template": "zuzado_warrior", "rotation": [0, 180, 0]}])");
                    // These follow the order of the objects above: a wall 1.8 to each side of the
                    // gate, then the warrior, 2.5 behind it or 16, which is too far off to matter.
                    const Vector3 places[] = {{-1.8f, 0, 0}, {1.8f, 0, 0}, {0, 0, isBeset ? 2.5f : 16}};
                    for (int i = 0; i < 3; ++i)
                        others[i]->GetTransform().SetPosition(gate->GetTransform().Position() + places[i]);
                    TakeInHand(item);
                    application.Run(0.5);
                    if (aims)
                        player->Aim.ForceStart();
                    application.Run(aims ? 1 : 0);
                    input->SetMobileInput(hand == Hand::Finger);
                    const std::string done = Done(gate, [&] { Press(hand); });
                    EXPECT_EQ(done, (isBeset || aims) && hand != Hand::Key ? meant : "use ");
                    input->SetMobileInput(false);
                    player->Aim.ForceStop();
                    Surround(false, "");
                    DestroyNow(gate);
                    for (const auto& arrow : application.Scenes().FindObjectsOfType<ArrowProjectile>())
                        DestroyNow(arrow->GetGameObject());
                    application.Run(1);
                }
}

// With a bow in hand a click is never a blow, so it works the gate unless that lets somebody in.
TEST_F(PressTest, AnArcherFleesThroughHisGateAndShutsItBeforeThoseWhoFollow)
{
    for (const bool flees : {true, false})
        for (const Hand hand : {Hand::Mouse, Hand::Finger})
        {
            SCOPED_TRACE(testing::Message() << (flees ? "flees" : "shuts it") << ", hand " << int(hand));
            TakeInHand("weapon_bow_hunting");
            const Ref<GameObject> gate = Add(R"({"template": "defense_door_wood"})");
            // To be shut by the press under test, the gate has to be open first.
            if (!flees)
                Press(Hand::Key);
            application.Run(0.5);
            // When the player flees, the warrior is behind him, and opening the gate lets nobody
            // in. Otherwise it comes from beyond the open gate, and the press has to shut it.
            Surround(
                true, flees ? R"([{"template": "zuzado_warrior", "position": [0, 0, -2.2]}])"
                            : R"([{"template": "zuzado_warrior", "position": [0, 0, 4.5], "rotation": [0, 180, 0]}])");
            application.Run(0.3);
            input->SetMobileInput(hand == Hand::Finger);
            EXPECT_EQ(Done(gate, [&] { Press(hand); }), "use ");
            input->SetMobileInput(false);
            Surround(false, "");
            DestroyNow(gate);
            application.Run(1);
        }
}

TEST_F(PressTest, WhoeverAimsAtHisGateDoesNotOpenItForThoseWhoAreStillOnTheirWay)
{
    for (const char* const enemy :
         {R"([{"template": "wolf", "position": [1.8, 0, 3.5]}])", // it looks away
          R"([{"template": "enemy_zombie_base", "position": [2.5, 0, 9], "rotation": [0, 180, 0]}])"})
    {
        SCOPED_TRACE(enemy);
        TakeInHand("weapon_bow_hunting");
        const Ref<GameObject> gate = Add(R"({"template": "defense_door_wood"})");
        Surround(true, enemy);
        player->Aim.ForceStart();
        application.Run(1);
        // The whole string is compared, so this also shows that the gate has not moved.
        EXPECT_EQ(Done(gate, [&] { Press(Hand::Mouse); }), "shot ");
        player->Aim.ForceStop();
        Surround(false, "");
        DestroyNow(gate);
        application.Run(1);
    }
}
