/*
 * Builds small scenes of buttons, doors, a plate and weapons, and checks how triggers drive the
 * doors. The fixture sets up two buttons, a door with a chest and a plate, and gathers the names
 * of solved puzzles in one string. Tests act by damage, colliders or mouse events, let game time
 * run, then read the leaf's height or the trigger's state. The objects vector keeps the order of
 * the JSON: the buttons are 0 and 1, the door 2 and the plate 3.
 */
#include "control/combat/IDamageable.h"
#include "control/player/PlayerEventHandler.h"
#include "engine/render/Renderer.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/world/LootObject.h"
#include "quests/puzzles/Mechanisms.h"
#include "quests/StoryTest.h"
#include "story/quests/PuzzlesModel.h"

using namespace Game;
using namespace Game::Models;
using namespace Game::Puzzles;

namespace
{
class PuzzleTest : public StoryTest, public Object
{
public:
    PuzzleTest() { Build(); }
    // Runs from the constructor and again after PlayAnew, when the subscription, the objects and
    // the door reference have to be made afresh. It doesn't clear solved, so a puzzle reported
    // twice would show up as a second entry.
    void Build()
    {
        Find<PuzzlesModel>()->OnPuzzleActivated.Add(this, &PuzzleTest::OnSolved);
        objects = AddObjects(R"([
            {"name": "Left", "DamageableButtonTrigger": {"buttonTransform": "."}},
            {"name": "Right", "DamageableButtonTrigger": {"buttonTransform": "."}},
            {"name": "Door", "position": [0, 0, 30], "TriggeredDoorWithChest": {
                "data": {"_uuid": "door"}, "puzzleName": "Two Buttons", "doorTransform": "./Leaf", "doorOpenedPosition": [0, -3, 0],
                "triggerSettings": [{"trigger": "Left", "neededActiveState": true}, {"trigger": "Right", "neededActiveState": false}],
                "chestDropPoint": ".", "_cellsSettings": [{"_generatorType": "ConcreteItem", "_itemName": "Wood"}],
             "room": "./Room"}, "children": [{"name": "Leaf"}, {"name": "Room", "MeshRenderer": {}, "ClosedRoom": {}}]},
            {"name": "Plate", "position": [0, 0, 50], "BoxCollider": {"isTrigger": true, "size": [2, 2, 2]},
             "ColliderTriggerModel": {}, "ColliderButtonTrigger": {"colliderTriggerModel": ".", "buttonTransform": "./Top"}, "children": [{"name": "Top"}]}
        ])");
        door = objects[2]->GetComponent<TriggeredDoorWithChest>();
        application.Run(0.1);
    }
    // Each hit switches a button over: the first turns it on, the next turns it off.
    void Hit(std::size_t button) { objects[button]->GetComponent<IDamageable>()->Damage(1, {}); }
    // Height of the leaf relative to the door: 0 when shut, -3 when fully open.
    float Leaf() const { return door->GetTransform().Find("Leaf")->LocalPosition().y; }
    void OnSolved(const std::string& name) { solved += name + ", "; }

    bool IsSeenThrough() const { return !door->GetTransform().Find("Room")->GetComponent<MeshRenderer>()->IsClosed(); }

    std::vector<Ref<GameObject>> objects;
    Ref<TriggeredDoorWithChest> door;
    std::string solved;
};
} // namespace

TEST_F(PuzzleTest, TheRightButtonsOpenTheDoorForGoodAndGiveOneChest)
{
    // With Right and Left both on, only Left is as the door needs it. The third hit turns Right
    // off again and completes the pair.
    Hit(1);
    Hit(0);
    EXPECT_FALSE(door->Activated());
    EXPECT_FALSE(IsSeenThrough());
    Hit(1);
    EXPECT_TRUE(door->Activated());
    EXPECT_EQ(solved, "Two Buttons, ");
    EXPECT_TRUE(door->DroppedChest());
    const auto chest = door->ChestWorldObjectId();
    EXPECT_NE(chest, 0u);
    // The leaf slides instead of jumping: after 0.3 seconds it is still between 0 and -3, and
    // after 0.6 it has to stand at exactly -3.
    application.Run(0.3);
    EXPECT_LT(Leaf(), 0);
    EXPECT_GT(Leaf(), -3);
    application.Run(0.3);
    EXPECT_EQ(Leaf(), -3);

    // Left goes off, so the buttons no longer match, yet a door that was once opened must stay
    // activated.
    Hit(0);
    door->SetEnabled(false); // nothing is saved yet
    door->SetEnabled(true);
    EXPECT_TRUE(door->Activated());
    PlayAnew();
    Build();
    application.Run(0.6);
    EXPECT_EQ(Leaf(), -3);
    EXPECT_TRUE(IsSeenThrough());
    // The same id means that the chest from before the restart is still the one that counts.
    // DroppedChest is false because the rebuilt door has dropped none itself.
    EXPECT_EQ(door->ChestWorldObjectId(), chest);
    EXPECT_FALSE(door->DroppedChest());
    EXPECT_EQ(solved, "Two Buttons, ");
}

TEST_F(PuzzleTest, ADoorWithNothingToGiveDropsNoChest)
{
    // Without trigger settings there is no condition left to fail, so this door is activated as
    // soon as it is added.
    const auto empty = AddObjects(R"([{"name": "Way", "TriggeredDoorWithChest": {
        "data": {"_uuid": "way"}, "doorTransform": "./Leaf", "chestDropPoint": "."}, "children": [{"name": "Leaf"}]}])")
                           .front()
                           ->GetComponent<TriggeredDoorWithChest>();
    EXPECT_TRUE(empty->Activated());
    EXPECT_EQ(empty->ChestWorldObjectId(), 0u);
    EXPECT_FALSE(application.Scenes().FindObjectOfType<LootObject>());
}

TEST_F(PuzzleTest, APlateIsDownWhileSomethingLiesOnIt)
{
    const auto plate = objects[3]->GetComponent<TriggerBase>();
    // Two stones are needed to tell a plate that knows what still lies on it from one that rises
    // when the first thing leaves.
    const auto stones = AddObjects(R"([
        {"name": "A", "position": [0, 0, 50], "Rigidbody": {"isKinematic": true}, "SphereCollider": {"radius": 0.3}},
        {"name": "B", "position": [0, 0, 50], "Rigidbody": {"isKinematic": true}, "SphereCollider": {"radius": 0.3}}])");
    application.Run(0.1);
    EXPECT_TRUE(plate->IsActive());
    stones[0]->GetTransform().SetPosition({9, 0, 0});
    application.Run(0.1);
    EXPECT_TRUE(plate->IsActive());
    // B hasn't moved meanwhile, so the plate has to notice it again without a new arrival.
    plate->SetEnabled(false);
    plate->SetEnabled(true);
    application.Run(0.1);
    EXPECT_TRUE(plate->IsActive());
    // B vanishes instead of moving off; a plate that waited for it to leave would stay down.
    Destroy(stones[1]);
    application.Run(0.1);
    EXPECT_FALSE(plate->IsActive());
}

TEST_F(PuzzleTest, AGateIsOpenOnlyWhileItsButtonsAreRight)
{
    const auto parts = AddObjects(R"([
        {"name": "One", "DamageableButtonTrigger": {"buttonTransform": "."}},
        {"name": "Two", "DamageableButtonTrigger": {"buttonTransform": "."}},
        {"name": "Gate", "TriggeredDoor": {"doorTransform": "./Leaf", "doorOpenedPosition": [0, 4, 0],
            "triggerSettings": [{"trigger": "One", "neededActiveState": true}, {"trigger": "Two", "neededActiveState": false}]},
            "children": [{"name": "Leaf"}]}])");
    // Each row is one hit and the leaf's height afterwards. One on gives 4, Two on shuts the gate,
    // Two off opens it again, and One off shuts it.
    const struct
    {
        std::size_t button;
        float height;
    } hits[] = {{0, 4}, {1, 0}, {1, 4}, {0, 0}};
    for (const auto& [button, height] : hits)
    {
        parts[button]->GetComponent<IDamageable>()->Damage(1, {});
        application.Run(1);
        EXPECT_EQ(parts[2]->GetTransform().Find("Leaf")->LocalPosition().y, height);
    }
}

TEST_F(PuzzleTest, AHeldButtonSwitchesASkullOnceAndEachPressAgain)
{
    const auto player = Find<Sundrift::PlayerEventHandler>();
    player->SetPosition({100, 0.05f, 100});
    // The top of this floor is at y 0, as its centre is at -0.5 and it is 1 high. The player
    // starts just above it and has half a second to settle.
    AddObjects(R"([{"position": [100, -0.5, 100], "BoxCollider": {"size": [20, 1, 20]}}])");
    application.Run(0.5);
    ItemsContainer& hotBar = Find<HotBarModel>()->ItemsContainer();
    for (const char* const weapon :
         {"tool_hook", "tool_hook_water", "tool_shovel", "weapon_knife_metal", "weapon_mace_bone"})
    {
        hotBar.SetCell(1, Find<ItemsDB>()->GetItem(weapon).Id, 1);
        Find<HotBarModel>()->Equp(1);
        const auto skull = AddObjects(R"([{"template": "SkullButton"}])").front();
        const Ref<TriggerBase> trigger = skull->GetComponent<TriggerBase>();
        skull->GetTransform().SetPosition(player->GetTransform().Position() + player->GetTransform().Forward() * 1.3f);
        // Starts anew with each weapon because each gets a skull of its own, which is off at
        // first.
        bool isOn = false;
        const auto press = [&](double seconds, double frame)
        {
            Push({.kind = WindowEvent::Kind::MouseDown});
            application.Run(seconds, frame);
            Push({.kind = WindowEvent::Kind::MouseUp});
        };
        // However long the frames are, holding the button must switch the skull just once. The
        // three rounds leave it on, off and on.
        for (const double frame : {1 / 60.0, 0.1, 0.2})
        {
            application.Run(0.2);
            press(2.4, frame); // several blows
            application.Run(1.4, frame);
            isOn = !isOn;
            EXPECT_EQ(trigger->IsActive(), isOn) << weapon << " at frames of " << frame;
        }
        // Separate clicks do count one by one, so from on they lead to off, on and off.
        for (int click = 1; click <= 3; ++click)
        {
            press(0.1, 0.05);
            application.Run(1, 0.05);
            isOn = !isOn;
            EXPECT_EQ(trigger->IsActive(), isOn) << "click " << click << " with " << weapon;
        }
        DestroyNow(skull);
    }
}
