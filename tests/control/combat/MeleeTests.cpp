/*
 * Checks what a blow, a shot or a held attack does in a running scene: whom it strikes, what it
 * yields, how the tool wears and what the player is told. The fixture replaces the usual handler
 * of drops with its own and also listens to strikes and refusals, so a test sets up objects,
 * swings for some simulated time and reads those records or the health of what was struck.
 * Creatures are either pinned in place, when geometry matters, or left with their minds, when
 * being hunted does. Timing matters throughout, since a hatchet needs 0.8 seconds for a swing and
 * a fight is remembered for a while.
 */
#include "control/cameras/CameraSettings.h"
#include "control/combat/DamageReceivers.h"
#include "control/combat/IWeaponInteractor.h"
#include "control/combat/ThirdPersonMeleeDamager.h"
#include "control/ControlTest.h"
#include "control/cursors/CursorViews.h"
#include "control/input/PressDispatcher.h"
#include "control/look/AimRay.h"
#include "control/look/RaycastData.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/IHealth.h"
#include "creatures/enemies/EnemyContext.h"
#include "creatures/health/EnemyHealthModel.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/behaviour_tree/BehaviourTree.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/render/Outline.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/world/DropModels.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "ui/Refusals.h"
#include "ui/views/state/ViewsStateModel.h"
#include "ui/views/ViewsSystem.h"
#include "world/markers/TokenTarget.h"
#include "world/mineables/MineableObject.h"
#include "world/mineables/MinebleFractureObject.h"

using namespace Game::Models;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

namespace
{
// Notes the blows that it gets.
class Target : public Component, public IDamageable
{
public:
    std::vector<float> blows;
    void Damage(float value, Ref<GameObject> from) override
    {
        // It has no health and so never falls, which lets a test count as many blows as it likes.
        blows.push_back(value);
        this->from = from;
    }
    Ref<GameObject> from;
};
// The registered name is what the JSON of the tests uses as a key to put this component on an
// object.
REGISTER_TYPE_AS("TestTarget", Target)

class Bag : public InteractableObject
{
};
// The bare base class is enough: for these tests a bag only has to count as interactable.
REGISTER_TYPE_AS("TestBag", Bag)

class MeleeTest : public ControlTest, public Object
{
protected:
    MeleeTest() : ControlTest(150)
    {
        // The handlers already there are removed first, so that a drop is written down by OnDrop
        // and by nobody else.
        Find<DropItemModel>()->OnItemDropFloating.Clear();
        Find<DropItemModel>()->OnItemDropFloating.Add(this, &MeleeTest::OnDrop);
        player->GetComponent<ThirdPersonMeleeDamager>()->OnStrike.Add(this, &MeleeTest::OnStrike);
        Find<SpesialMessagesModel>()->OnRefusal.Add(this, &MeleeTest::OnRefusal);
    }
    Ref<GameObject> OnDrop(DropItemModel::Item item, const Vector3&, bool, bool)
    {
        drops.push_back(item->Name() + " " + std::to_string(item->Count()));
        // The empty reference says that no object was made for the drop.
        return {};
    }

    // Gives the item in the second cell, and takes it in hand by the key 2.
    Ref<Game::SavableItem> TakeInHand(const std::string& name)
    {
        Game::ItemsContainer& cells = Find<HotBarModel>()->ItemsContainer();
        // Replaces whatever was in the cell, so calling this again in a loop changes the weapon.
        // The cell holds the item, and the caller gets a reference to it.
        cells.SetCell(1, Find<ItemsDB>()->GetItem(name).Id, 1);
        Press(Key::Digit2);
        application.Run(0.1);
        Release(Key::Digit2);
        return cells.GetItem(1).get();
    }
    static float Durability(const Ref<Game::SavableItem>& item)
    {
        return item->GetProperty("Durability")->Float.Current;
    }
    // A full second is longer than the 0.8 seconds of a hatchet, so swings in a row with the
    // default each begin when the last one is over. Shorter times look into the middle of a swing.
    void Swing(double seconds = 1)
    {
        Click();
        application.Run(seconds);
    }
    // A creature that stays where it is put.
    static Ref<GameObject> AddFoe(const std::string& kind, const Vector3& place, float heading = 0)
    {
        const auto foe = AddObjects(R"([{"template": ")" + kind + R"(", "position": [0, 0, -4]}])").front();
        // Mind, agent and behaviour tree are switched off before the creature is moved to its
        // place, so that none of them steers it away again. Not all kinds have a behaviour tree,
        // hence the check below.
        foe->GetTransform().Find("Mind")->GetGameObject().SetActive(false);
        foe->GetComponent<NavMeshAgent>()->SetEnabled(false);
        if (const auto tree = foe->GetComponent<BehaviourTree>())
            tree->SetEnabled(false);
        foe->GetTransform().SetPosition(place);
        foe->GetTransform().SetRotation(Math::FromEuler(0, heading, 0));
        return foe;
    }
    Ref<GameObject> AddTree()
    {
        // With a radius of 0.2 around z = 2 the trunk begins 1.8 metres ahead of him. Tests that
        // need it elsewhere move the object afterwards.
        return AddObjects(R"([{"name": "Tree", "position": [0, 0, 2],
            "CapsuleCollider": {"center": [0, 2.5, 0], "radius": 0.2, "height": 5},
            "MineableTree": {"_root": ".", "m_Loot": {"m_ItemName": "Wood"}, "_amountResources": 10}}])")
            .front();
    }
    bool HasPlayed(std::string_view clip) const
    {
        // Looks at the clip that a source holds, not at whether it still sounds, so it stays true
        // after the sound has ended. The name is compared by its end.
        for (const Ref<AudioSource>& source : SceneManager::Current().FindObjectsOfType<AudioSource>(true))
            if (source->settings.clip && source->settings.clip->Name().ends_with(clip))
                return true;
        return false;
    }

    // The addresses are for comparing only. Once a creature is destroyed its entry points at
    // nothing, so the loops clear the list before the next blow.
    void OnStrike(const GameObject& object) { struck.push_back(&object); }
    void OnRefusal(const std::shared_ptr<Game::RecivedItemMessageData>& card)
    {
        ++refusals;
        remedy = card->BottomText;
    }

    int refusals = 0;
    std::string remedy; // of the last one
    std::vector<std::string> drops;
    std::vector<const GameObject*> struck;
};
} // namespace

TEST_F(MeleeTest, AnAxeFellsATreeInFourBlows)
{
    const auto axe = TakeInHand("tool_hatchet_stone");
    const float before = Durability(axe);
    const Ref<GameObject> tree = AddTree();
    application.RunFrame();
    // This swing and the run below make one second together, the same as a default Swing, but
    // allow a look before the blow lands.
    Swing(0.2);
    EXPECT_THAT(drops, IsEmpty()); // the arm is still going up
    application.Run(0.8);
    EXPECT_THAT(drops, ElementsAre("Wood 3"));
    Swing();
    Swing();
    // A reference turns false when its object is gone. Three blows of 3 make 9 of the 10 units, so
    // the tree must still stand here, and the fourth fells it.
    ASSERT_TRUE(tree);
    Swing();
    EXPECT_FALSE(tree);
    EXPECT_THAT(drops, ElementsAre("Wood 3", "Wood 3", "Wood 3", "Wood 3"));
    EXPECT_EQ(Durability(axe), before - 4);
    Swing(); // at the air
    // Wear is counted by blows that land: four so far, and none for the air.
    EXPECT_EQ(Durability(axe), before - 4);
}

// A hatchet strikes every 0.8 seconds.
TEST_F(MeleeTest, AClickALittleTooEarlyStrikesAsSoonAsTheSwingIsOver)
{
    TakeInHand("tool_hatchet_stone");
    const auto target =
        AddObjects(R"([{"position": [0, 1, 1.5], "BoxCollider": {}, "TestTarget": {}}])")[0]->GetComponent<Target>();
    // Clicks, waits as long as each pause says, then waits three seconds more so that a remembered
    // click can still have its blow. Returns how many landed.
    const auto blows = [&](std::initializer_list<double> pauses)
    {
        target->blows.clear();
        for (const double pause : pauses)
            Swing(pause);
        application.Run(3);
        return target->blows.size();
    };
    // The clicks come at 0, 0.7, 1.4 and 2.1 seconds, the swings can begin at 0, 0.8, 1.6 and 2.4.
    // So the last click is 0.3 seconds early and still counts.
    EXPECT_EQ(blows({0.7, 0.7, 0.7, 0.7}), 4u);
    // The second click is 0.6 seconds early and is forgotten.
    EXPECT_EQ(blows({0.2, 1}), 1u) << "far too early";
    // The clicks at 0.5, 0.55 and 0.6 seconds all fall into the first swing and together give one
    // more blow.
    EXPECT_EQ(blows({0.5, 0.05, 0.05, 0.05}), 2u) << "one blow for all that come during a swing";
    EXPECT_EQ(blows({0.6, 0.1}), 2u);

    target->blows.clear();
    Swing(0.6);
    // This click is early enough to be remembered, as the check above with 0.6 shows. No time
    // passes before the knife is taken, so what is tested is that the change of tools drops it.
    Click();
    Find<HotBarModel>()->ItemsContainer().SetCell(2, Find<ItemsDB>()->GetItem("weapon_knife_stone").Id, 1);
    Find<HotBarModel>()->Equp(2);
    application.Run(2);
    EXPECT_EQ(target->blows.size(), 1u) << "the knife wasn't meant";
}

TEST_F(MeleeTest, TheFrameInWhichAHeldPressEndsIsNotRemembered)
{
    TakeInHand("tool_hatchet_stone");
    AddTree();
    application.RunFrame();
    Push({.kind = WindowEvent::Kind::MouseDown, .position = {900, 500}});
    // Less than the 0.8 seconds of a swing, so the button is released while the first blow is
    // still under way. If that press were kept, a second "Wood 3" would follow in the two seconds
    // below.
    application.Run(0.6);
    Push({.kind = WindowEvent::Kind::MouseUp, .position = {900, 500}});
    application.Run(2);
    EXPECT_EQ(drops.size(), 1u);
}

TEST_F(MeleeTest, WhoTakesABowInTheMiddleOfASwingDoesNotStrikeWithIt)
{
    const auto bow = TakeInHand("weapon_bow_hunting");
    const float before = Durability(bow);
    Find<HotBarModel>()->ItemsContainer().SetCell(2, Find<ItemsDB>()->GetItem("weapon_knife_stone").Id, 1);
    const auto target =
        AddObjects(R"([{"position": [0, 1, 1.5], "BoxCollider": {}, "TestTarget": {}}])")[0]->GetComponent<Target>();
    Find<HotBarModel>()->Equp(2);
    application.Run(0.5);
    Swing(0.1);
    // Only 0.1 seconds into the swing of the knife, before its blow lands. Neither the knife nor
    // the bow may strike after that, and the bow must not wear.
    Find<HotBarModel>()->Equp(1);
    application.Run(1);
    EXPECT_THAT(target->blows, IsEmpty());
    EXPECT_EQ(Durability(bow), before);
}

TEST_F(MeleeTest, HoldingAttackStrikesOnUntilInterrupted)
{
    using Kind = WindowEvent::Kind;
    Screen::Current().SetSize({1920, 1080});
    TakeInHand("tool_hatchet_stone");
    // Stands for somebody who waits for a press in order to place a building. An event takes an
    // object and its method, so it needs a type of its own.
    struct : Object
    {
        void Place() {}
    } builder;
    using Builder = decltype(builder);
    Event<>& onPlace = Find<PressDispatcher>()->OnPlace;
    for (const bool isFinger : {false, true})
    {
        SCOPED_TRACE(isFinger);
        drops.clear();
        input->SetMobileInput(isFinger);
        const Ref<GameObject> tree = AddTree();
        application.RunFrame();
        isFinger ? Touch(Kind::FingerDown, {1750, 280}) : Push({.kind = Kind::MouseDown, .position = {900, 500}});
        application.Run(2);
        // Each round has its own interruption: the finger loses control of the player, while for
        // the mouse somebody begins to listen for the place press.
        isFinger ? input->ReleaseControl() : onPlace.Add(&builder, &Builder::Place);
        application.Run(1); // the last swing ends
        const std::size_t blows = drops.size();
        // Swings can begin at 0, 0.8 and 1.6 seconds of the two that the button is held, so there
        // are at most three.
        EXPECT_GE(blows, 2u);
        EXPECT_LE(blows, 3u);
        // The interruption ends while the button is still down. The two seconds below show that a
        // press once interrupted doesn't begin to strike again by itself.
        isFinger ? input->GainControl() : onPlace.Remove(&builder, &Builder::Place);
        application.Run(2);
        isFinger ? Touch(Kind::FingerUp, {1750, 280}) : Push({.kind = Kind::MouseUp, .position = {900, 500}});
        application.Run(1);
        EXPECT_EQ(drops.size(), blows);
        DestroyNow(tree);
    }
}

TEST_F(MeleeTest, TheWrongToolGivesNothingAndDoesNotWear)
{
    const auto pickaxe = TakeInHand("tool_pickaxe_stone");
    const float before = Durability(pickaxe);
    const Ref<GameObject> tree = AddTree();
    application.RunFrame();
    Swing();
    EXPECT_THAT(drops, IsEmpty());
    EXPECT_EQ(Durability(pickaxe), before);
    // Beside the missing drop this shows that the tree itself lost nothing, so no wood is wasted
    // by the wrong tool.
    EXPECT_EQ(tree->GetComponent<Sundrift::MineableObject>()->Amount(), 10);
}

TEST_F(MeleeTest, ATapOnABagSwingsNothing)
{
    TakeInHand("tool_hatchet_stone");
    AddTree();
    const Ref<GameObject> bag =
        AddObjects(R"([{"TestBag": {}, "BoxCollider": {"size": [0.3, 0.3, 0.3], "isTrigger": true}}])").front();
    // Put into the line of sight, nearer than the tree behind it. The frame below lets the look
    // find it before the checks.
    bag->GetTransform().SetPosition(InView(1.3f));
    application.RunFrame();
    EXPECT_TRUE(player->RaycastData.Value()->ObjectIsInteractable());
    EXPECT_FALSE(player->CanUseWeapon);
    Swing();
    EXPECT_THAT(drops, IsEmpty());
    Destroy(bag);
    application.RunFrame();
    // The same click with the bag gone: the tree was in reach all the time, and the bag alone held
    // the blow back.
    Swing();
    EXPECT_THAT(drops, ElementsAre("Wood 3"));
}

TEST_F(MeleeTest, TheLastPointOfDurabilityLeavesBareHands)
{
    const auto axe = TakeInHand("tool_hatchet_stone");
    axe->GetProperty("Durability")->Float.Current = 1;
    AddTree();
    const auto weapon = player->GetComponent<IWeaponInteractor>();
    EXPECT_TRUE(weapon->WeaponEquiped());
    // The model of the tool in hand is a child of "Tool", so the number of children tells whether
    // he seems to hold something.
    EXPECT_EQ(player->GetTransform().Find("Tool")->ChildCount(), 1);
    Swing();
    EXPECT_TRUE(HasPlayed("Broken"));
    EXPECT_EQ(Durability(axe), 0); // it can be repaired
    // The axe stays in its cell with no durability left, and the choice goes back to cell 0.
    EXPECT_EQ(Find<HotBarModel>()->EquipCellId(), 0);
    EXPECT_FALSE(weapon->WeaponEquiped());
    EXPECT_EQ(player->GetTransform().Find("Tool")->ChildCount(), 0);
    Press(Key::Digit2); // it isn't taken again
    application.Run(0.1);
    EXPECT_FALSE(weapon->WeaponEquiped());
}

TEST_F(MeleeTest, ABlowHurtsAllInFrontAndSparesTheTreeBehindThem)
{
    const auto axe = TakeInHand("tool_hatchet_stone");
    const float before = Durability(axe);
    AddTree();
    const auto objects = AddObjects(R"([
        {"position": [0.6, 1, 1], "BoxCollider": {"size": [0.3, 1, 0.3]}, "TestTarget": {}},
        {"position": [-0.6, 1, 1], "BoxCollider": {"size": [0.3, 1, 0.3]}, "TestTarget": {}},
        {"position": [0, 1, -1], "BoxCollider": {"size": [0.3, 1, 0.3]}, "TestTarget": {}},
        {"position": [0, 1, 4], "BoxCollider": {"size": [0.3, 1, 0.3]}, "TestTarget": {}},
        {"position": [0.3, 1, 1], "BoxCollider": {"size": [0.1, 1, 0.1]}, "DamageReceiver": {}, "TestTarget": {}}
    ])");
    application.RunFrame();
    Swing();
    const auto blows = [&](int i) { return objects[static_cast<std::size_t>(i)]->GetComponent<Target>()->blows; };
    EXPECT_THAT(blows(0), ElementsAre(10));
    EXPECT_THAT(blows(1), ElementsAre(10));
    EXPECT_THAT(blows(2), IsEmpty()); // behind
    EXPECT_THAT(blows(3), IsEmpty()); // too far
    EXPECT_THAT(blows(4), IsEmpty()); // a part of a building
    EXPECT_EQ(objects[0]->GetComponent<Target>()->from.Get(), &player->GetGameObject());
    // The tree is within reach, but a blow that has found somebody gives no wood.
    EXPECT_THAT(drops, IsEmpty());
    // Two were struck and one point was lost: wear goes by the blow, not by the number of those it
    // hurts.
    EXPECT_EQ(Durability(axe), before - 1);
}

TEST_F(MeleeTest, TheBroadShieldStrikesNobodyBehindThePlayer)
{
    TakeInHand("weapon_shield_wood");
    const auto objects = AddObjects(R"([
        {"position": [0, 1, 1], "BoxCollider": {"size": [0.3, 1, 0.3]}, "TestTarget": {}},
        {"position": [0, 1, -0.6], "BoxCollider": {"size": [0.3, 1, 0.3]}, "TestTarget": {}},
        {"position": [0, 1, 2.4], "BoxCollider": {"size": [0.3, 1, 0.3]}, "TestTarget": {}}
    ])");
    application.RunFrame();
    Swing();
    EXPECT_THAT(objects[0]->GetComponent<Target>()->blows, ElementsAre(9));
    EXPECT_THAT(objects[1]->GetComponent<Target>()->blows, IsEmpty());
    EXPECT_THAT(objects[2]->GetComponent<Target>()->blows, IsEmpty()) << "beyond its reach";
}

TEST_F(MeleeTest, WhoeverStandsBehindAHeapOfLootIsStruck)
{
    TakeInHand("tool_hatchet_stone");
    const auto target =
        AddObjects(R"([{"position": [0, 1, 1.5], "BoxCollider": {"size": [0.3, 1, 0.3]}, "TestTarget": {}}])").front();
    // Twenty triggers in one spot between him and the target. They must neither take the blow
    // themselves nor crowd out the one who stands behind them.
    for (int i = 0; i < 20; ++i)
        AddObjects(R"([{"position": [0, 0.6, 0.8], "SphereCollider": {"isTrigger": true, "radius": 0.2}}])");
    application.RunFrame();
    Swing();
    EXPECT_THAT(target->GetComponent<Target>()->blows, ElementsAre(10));
}

// Each kind of foe is put in the middle of the view: near and far, higher and lower than the player, in peace and in a
// fight, in which the view is another one.
TEST_F(MeleeTest, WhatTheDotShowsIsHit)
{
    AddObjects(R"([{"position": [50, 0, 0], "BoxCollider": {"size": [0.8, 1.2, 0.8]}}])"); // to look down from
    const Ref<GameObject> wolf = AddFoe("animal_wolf", {0, 0, -4}); // with an enemy near, each click is a blow
    // The number is how far each weapon reaches in metres, and it decides below which places are
    // tried.
    const std::pair<const char*, float> weapons[] = {
        {"weapon_knife_stone", 1.8f}, {"weapon_spear_stone", 2.6f}, {"tool_hatchet", 2.f}};
    int blows = 0;
    for (const auto& [isFighting, height] : {std::pair(false, 0.f), {false, 0.6f}, {true, 0.f}, {true, -0.6f}})
        for (const auto& [weapon, reach] : weapons)
        {
            TakeInHand(weapon);
            // For the lower foes he stands on the box at x = 50. Its middle is at 0 and its height
            // 1.2, so the top is at 0.6, and he is put 0.05 above that.
            player->SetPosition({height < 0 ? 50 : 0, height < 0 ? 0.65f : 0.05f, 0});
            wolf->GetTransform().SetPosition(Place() - Vector3(0, 0, 3));
            // In a fight the bool counts as 1, so the wolf is one point short of full health. In
            // peace it is unhurt.
            wolf->GetComponent<IHealth>()->SetHealth(wolf->GetComponent<IHealth>()->HealthMax() - isFighting);
            for (const char* const kind : {"rabbit", "animal_chicken", "animal_wolf", "zombie_base"})
                for (const float down : {300.f, -90.f, -40.f})
                {
                    Push({.kind = WindowEvent::Kind::MouseMove, .position = {640, 360}, .movement = {0, down}});
                    application.Run(0.5); // also until the next blow is possible
                    const Ref<GameObject> foe = AddFoe(kind, {0, 0, -4});
                    const Vector3 half = foe->GetComponent<Collider>()->GetBounds().extents;
                    const Transform& eye = Camera::Main()->GetTransform();
                    // How far the middle of the foe is above the eye, so it is negative when he
                    // looks down on it.
                    const float drop = Place().y + height + half.y - eye.Position().y;
                    // Stretches the view ray until it has gone down by just that height. With a
                    // drop of -1 and a forward y of -0.5 the factor is 2, so the middle lies two
                    // metres along the view.
                    const Vector3 middle = eye.Position() + eye.Forward() * (drop / eye.Forward().y);
                    // The position of a creature is at its feet, so it goes half its height below
                    // the point aimed at.
                    foe->GetTransform().SetPosition(middle - Vector3(0, half.y, 0));
                    const float away = glm::distance(middle, Place() + Vector3(0, 0.8f, 0)) - half.x;
                    struck.clear();
                    // Leaves out foes that would stand in him or within 10 centimetres of the end
                    // of the reach. For the knife that means from 0.4 to 1.7 metres.
                    if (away > 0.4f && away < reach - 0.1f)
                    {
                        application.RunFrame();
                        // Together with the half second after the mouse has moved this makes 0.9
                        // seconds between two blows.
                        Swing(0.4);
                        ++blows;
                        EXPECT_THAT(struck, Contains(foe.Get()))
                            << weapon << ", " << kind << " at " << away << " metres, " << height << " higher"
                            << (isFighting ? ", in a fight" : "");
                    }
                    DestroyNow(foe);
                }
        }
    // Of the 144 combinations many are skipped by the distance. This makes sure that enough remain
    // for the test to mean something.
    EXPECT_GT(blows, 80);
}

TEST_F(MeleeTest, WhoeverFellsATreeStrikesTheWolfBesideIt)
{
    TakeInHand("tool_hatchet_stone");
    AddTree();
    for (const float side : {-1.0f, -0.5f, 0.5f, 1.0f})
        for (const float ahead : {-0.05f, 0.6f, 1.2f})
        {
            SCOPED_TRACE(testing::Message() << side << " metres aside, " << ahead << " ahead");
            const auto wolf = AddFoe("animal_wolf", {side, 0, ahead});
            application.Run(0.1);
            struck.clear();
            Swing();
            EXPECT_THAT(struck, ElementsAre(wolf.Get()));
            DestroyNow(wolf);
        }
    // After twelve blows with the tree in reach there is no wood, since all went to the wolf. The
    // swing below shows that the tree would have given some.
    EXPECT_THAT(drops, IsEmpty());
    Swing();
    EXPECT_THAT(drops, ElementsAre("Wood 3"));
}

TEST_F(MeleeTest, WhoeverIsBittenWhileHeFellsATreeStrikesBack)
{
    AddTree()->GetTransform().SetPosition({0, 0, 1.2f});
    for (const char* const tool : {"weapon_sword_saber", "tool_hatchet_stone"})
        for (const float side : {90.0f, 135.0f, 180.0f})
        {
            SCOPED_TRACE(testing::Message() << tool << ", bitten " << side << " degrees aside");
            TakeInHand(tool);
            // Not AddFoe: this wolf keeps its mind, because it has to notice him and begin the
            // fight by itself.
            const auto wolf = AddObjects(R"([{"template": "animal_wolf", "position": [0, 0, -6]}])").front();
            // Turned from straight ahead by 90 degrees or more, so it is never in front of him,
            // while the tree at 1.2 metres is.
            wolf->GetTransform().SetPosition(Math::FromEuler(0, side, 0) * Vector3(0, 0, 1.6f));
            application.Run(0.6); // until it has noticed him
            struck.clear();
            Swing();
            EXPECT_THAT(struck, ElementsAre(wolf.Get()));
            DestroyNow(wolf);
        }
}

TEST_F(MeleeTest, WhoeverStrikesAtAFoeOutOfReachLeavesTheRockBesideHimAlone)
{
    TakeInHand("weapon_sword_saber");
    AddFoe("zombie_base", {0, 0, 4}, 180);
    const auto rock = AddObjects(R"([{"template": "Rock1"}])").front();
    for (const float side : {-45.0f, 45.0f})
    {
        // At 45 degrees this is about 0.99 metres ahead and as much aside: near enough to be
        // struck in place of the zombie, which is four metres away.
        rock->GetTransform().SetPosition(Math::FromEuler(0, side, 0) * Vector3(0, 0, 1.4f));
        application.Run(0.1);
        Swing();
        EXPECT_THAT(struck, IsEmpty()) << side;
    }
}

TEST_F(MeleeTest, AClickIsForTheThingAtTheDotThoughAMarkedBeastRestsBesideIt)
{
    TakeInHand("tool_hatchet_stone");
    const auto boar = AddFoe("boar", {1.5f, 0, 0.6f}); // which has a marker as soon as the player comes near
    // The tree no longer runs, but its variable can still be set, and here it says that the boar
    // is at rest.
    boar->GetComponent<BehaviourTree>()->SetVariable("IsAngry", false);
    const auto box = AddObjects(R"([{"template": "items_box_wooden_small"}])").front();
    box->GetTransform().SetPosition(InView(1.5f) - Vector3(0, 0.3f, 0));
    application.Run(3);
    Swing();
    EXPECT_TRUE(Find<ViewsStateModel>()->WindowOrPopupOpened());
    // The window and the box must both be gone, or the next click wouldn't be for the tree.
    Game::Views::ViewsSystem::Instance()->HideAll();
    DestroyNow(box);
    // The factor puts the foot of the tree on the ground straight below the point he looks at.
    AddTree()->GetTransform().SetPosition(InView(1.5f) * Vector3(1, 0, 1));
    application.Run(3);
    Swing();
    EXPECT_THAT(drops, ElementsAre("Wood 3"));
    EXPECT_THAT(struck, testing::Not(Contains(boar.Get())));
}

// The outline tells what is in reach, to the last centimetre.
TEST_F(MeleeTest, WhatIsOutlinedIsHit)
{
    TakeInHand("weapon_spear_stone");
    int blows = 0;
    for (const char* const kind : {"rabbit", "animal_boar"})
        for (float away = 2.5f; away < 3; away += 0.02f)
        {
            // The place aside grows with the distance, so the foe is seen in the same direction at
            // each step.
            const auto foe = AddFoe(kind, {0.1f * away, 0, away}, 200);
            // Twelve frames of correction, because the camera moves when the view turns and one
            // step wouldn't bring the dot onto the foe.
            for (int i = 0; i < 12; ++i)
            {
                const Vector3 seen = Camera::Main()->WorldToViewport(foe->GetComponent<Collider>()->GetBounds().center);
                // The middle of the viewport is 0.5. A foe seen at x = 0.6 gives a movement of 20
                // to the right. The y is subtracted the other way round, as it grows upwards in
                // the viewport and downwards for the mouse.
                const Vector2 way = Vector2(seen.x - 0.5f, 0.5f - seen.y) * 200.0f;
                Push({.kind = WindowEvent::Kind::MouseMove, .position = {640, 360}, .movement = way});
                application.RunFrame();
            }
            const Ref<Sundrift::RaycastData> look = player->RaycastData.Value();
            // Places where the look doesn't find the foe are passed over, since nothing is
            // promised there. The count at the end guards against passing over nearly all of them.
            if (look && look->HitObject() == foe)
            {
                ++blows;
                struck.clear();
                Swing();
                EXPECT_THAT(struck, Contains(foe.Get())) << kind << " at " << away << " metres";
            }
            DestroyNow(foe);
        }
    EXPECT_GT(blows, 10);
}

TEST_F(MeleeTest, AcrossHisOwnBoxesAndFiresThePlayerStrikesAsFarAsElsewhere)
{
    TakeInHand("weapon_knife_stone");
    for (const char* const thing : {"items_box_wooden_large", "CampFire"})
    {
        // His own thing is between him and the wolf, less than half as far away. The blow may
        // touch it too, so the check asks only that the wolf is among those struck.
        const auto own = AddObjects(R"([{"template": ")" + std::string(thing) + R"(", "position": [0, 0, 0.85]}])");
        const auto wolf = AddFoe("animal_wolf", {0, 0, 1.9f}, 180);
        application.Run(0.5);
        struck.clear();
        Swing();
        EXPECT_THAT(struck, Contains(wolf.Get())) << thing;
        DestroyNow(own.front());
        DestroyNow(wolf);
    }
}

TEST_F(MeleeTest, WhoeverStrikesAtATreeOutOfReachIsTold)
{
    TakeInHand("tool_hatchet_stone");
    Push({.kind = WindowEvent::Kind::MouseMove, .position = {640, 360}, .movement = {0, -150}}); // up to the trunks
    const Ref<GameObject> tree = AddTree();
    // Puts the tree under the point that lies so far along the aim, strikes once and returns how
    // many refusals came. The ray is taken anew each time, because he may have moved or turned
    // since.
    const auto told = [&](float away)
    {
        refusals = 0;
        const Ray dot = AimRay(player->GetTransform());
        tree->GetTransform().SetPosition(dot.At(away) * Vector3(1, 0, 1));
        application.Run(0.1);
        // Long enough for a way to the tree and a blow at its end, so a refusal that comes late is
        // counted too.
        Swing(6);
        return refusals;
    };
    EXPECT_EQ(told(1.5f), 0);
    EXPECT_EQ(told(4.8f), 1);
    EXPECT_EQ(told(12), 0) << "he just swings it";
    // Set by hand and not through told, because here the tree must stand away from the dot.
    tree->GetTransform().SetPosition({-3.2f, 0, 3.3f});
    refusals = 0;
    Swing(6);
    EXPECT_EQ(refusals, 0) << "he looks past it";
    const auto chicken = AddObjects(R"([{"template": "animal_chicken", "position": [0, 0, 5]}])").front();
    EXPECT_EQ(told(4), 1) << "he stands, and chases nothing";
    DestroyNow(chicken);
    const auto wolf = AddFoe("animal_wolf", {0, 0, -5});
    // The distance is the same as with the chicken above, so the wolf alone makes the difference.
    EXPECT_EQ(told(4), 0) << "in a fight he misses somebody else";
}

TEST_F(MeleeTest, ABeamBeforeABarrelDoesntSaveIt)
{
    TakeInHand("tool_hook");
    const auto barrel = AddObjects(R"([{"template": "loot_container_barrel"}])").front();
    barrel->GetTransform().SetPosition({0.5f, 0, 1.5f});
    AddObjects(R"([{"layer": "Scenery", "position": [0.2, 1, 0.7], "BoxCollider": {"size": [0.1, 2, 0.1]}}])");
    application.Run(0.1);
    Swing();
    // Counted and not merely looked for: the barrel must be struck despite the beam, and by one
    // swing no more than once.
    EXPECT_EQ(std::ranges::count(struck, barrel.Get()), 1);
}

TEST_F(MeleeTest, WhoeverStrikesAtABarrelOutOfReachIsTold)
{
    TakeInHand("tool_hook");
    const auto barrel = AddObjects(R"([{"template": "loot_container_barrel"}])").front();
    const auto told = [&](float away)
    {
        refusals = 0;
        constexpr float middle = 0.5f; // metres above its ground
        // A barrel is low, so its middle is put on the aim itself, half a metre above its foot.
        // The trees are instead set on the ground below it.
        barrel->GetTransform().SetPosition(AimRay(player->GetTransform()).At(away) - Vector3(0, middle, 0));
        application.Run(0.1);
        Swing();
        return refusals;
    };
    EXPECT_EQ(told(4.8f), 1);
    EXPECT_EQ(told(12), 0);
    EXPECT_EQ(told(1.2f), 0);
}

TEST_F(MeleeTest, ABoardingPikeFellsNoTreeAndSaysWhatDoes)
{
    TakeInHand("tool_hook_water");
    const Ref<GameObject> tree = AddTree();
    // Within reach, so the refusal can't be about the distance. It comes from the tool.
    tree->GetTransform().SetPosition({0, 0, 1.6f});
    Push({.kind = WindowEvent::Kind::MouseMove, .position = {640, 360}, .movement = {0, -150}}); // up to the trunk
    application.Run(0.1);
    refusals = 0;
    Swing();
    EXPECT_EQ(refusals, 1);
}

TEST_F(MeleeTest, ThePlayersBuildingsAreHurtOnlyWhenAimedAt)
{
    TakeInHand("weapon_spear_stone");
    const auto health = [](const Ref<GameObject>& object) { return object->GetComponent<IHealth>(); };
    const auto added =
        AddObjects(R"([{"template": "defense_barricade_wood", "name": "Aimed at", "position": [0, 0, 1.6]},
        {"template": "items_box_wooden_large", "name": "Beside", "position": [-1.4, 0, 0.6]}])");
    // The first is the barricade in front of him, the second the box beside him. Being hurt means
    // having less than full health.
    const auto isHurt = [&](int i) { return health(added[i])->Health() < health(added[i])->HealthMax(); };
    application.RunFrame();
    Swing();
    EXPECT_TRUE(isHurt(0));
    EXPECT_FALSE(isHurt(1));

    // The barricade has already lost some health, so from here on it is compared with this value
    // and not with its greatest.
    const float before = health(added[0])->Health();
    const auto wolf = AddFoe("animal_wolf", {0, 0, -6});
    for (int i = 0; i < 4; ++i)
        Swing();
    EXPECT_EQ(health(added[0])->Health(), before) << "that was for the wolf";
    EXPECT_FALSE(isHurt(1));
    // One point is left, so the first of the two swings kills the wolf. The second comes right
    // after the fight and must still spare the barricade.
    wolf->GetComponent<IHealth>()->SetHealth(1);
    wolf->GetTransform().SetPosition({0, 0, 1});
    for (int i = 0; i < 2; ++i)
        Swing();
    EXPECT_TRUE(wolf->GetComponent<IHealth>()->IsDead());
    EXPECT_EQ(health(added[0])->Health(), before) << "nor does it share the last blow";
    DestroyNow(wolf);
    // Lets the fight be forgotten, so that a blow at the barricade counts as meant again.
    application.Run(3);
    AddObjects(R"([{"template": "animal_chicken", "position": [0, 0, -6]}])");
    Swing();
    EXPECT_LT(health(added[0])->Health(), before) << "nobody fights with chickens";
}

// The dot is on his wall, and a tree or rock stands in reach beside it.
TEST_F(MeleeTest, BesideHisWallABlowIsForTheTreeIfTheToolIsElseForTheWall)
{
    const struct
    {
        const char* tool;
        const char* work;
        bool isFitting;
    } cases[] = {
        {"tool_hatchet_stone", "Pine", true},
        {"tool_pickaxe_stone", "OreRock", true},
        {"tool_pickaxe_stone", "Pine", false},
        {"weapon_sword_saber", "OreRock", false}};
    for (const auto& [tool, work, isFitting] : cases)
        for (const char* const kind : {"defense_wall_wood_middle", "construction_wood_wall_solid"})
            for (const float side : {-1.2f, 1.2f})
            {
                SCOPED_TRACE(testing::Message() << tool << ", " << work << " at " << side << ", " << kind);
                TakeInHand(tool);
                const auto objects = AddObjects(
                    R"([{"template": ")" + std::string(kind) + R"("}, {"template": ")" + std::string(work) + "\"}]");
                objects[0]->GetTransform().SetPosition({0, 0, 1.6f});
                objects[1]->GetTransform().SetPosition({side, 0, 0.9f});
                application.Run(3.1); // the last thing that fell is forgotten
                // The bool is the index: false gives 0, the wall, and true gives 1, the tree or
                // rock that the tool is fit for.
                const Ref<GameObject> meant = objects[isFitting], seen = player->RaycastData.Value()->HitObject();
                // The look may find a collider on a part of the template, so it is enough that the
                // part belongs to the meant object.
                EXPECT_TRUE(seen->GetTransform().IsChildOf(meant->GetTransform()));
                struck.clear();
                Swing();
                EXPECT_THAT(struck, ElementsAre(seen.Get()));
                for (const auto& object : objects)
                    DestroyNow(object);
            }
}

TEST_F(MeleeTest, WhoeverHasShutHimselfInBreaksHisWallThoughEnemiesAreAbout)
{
    TakeInHand("tool_hatchet_stone");
    for (const bool isHunted : {false, true})
        for (const char* const kind : {"defense_wall_wood_high", "construction_wood_wall_solid"})
        {
            SCOPED_TRACE(testing::Message() << kind << (isHunted ? ", hunted" : ", beside a sleeper"));
            // The wolf is left with its mind. Its heading makes the two cases: turned to him it
            // hunts, turned away it doesn't notice him.
            const auto wolf = AddObjects(R"([{"template": "animal_wolf", "position": [1, 0, 4]}])").front();
            wolf->GetTransform().SetRotation(Math::FromEuler(0, isHunted ? 180 : 0, 0));
            // The hunter gets its time before the walls are up, so that it has noticed him while
            // it can still see him.
            application.Run(isHunted ? 0.6 : 0);
            std::vector<Ref<GameObject>> walls;
            for (const float side : {0.0f, 90.0f, 180.0f, 270.0f})
            {
                walls.push_back(AddObjects(R"([{"template": ")" + std::string(kind) + "\"}]").front());
                // Four walls around him at 1.2 metres, each turned with its side. The first one is
                // straight ahead and is the one checked below.
                walls.back()->GetTransform().SetPosition(Math::FromEuler(0, side, 0) * Vector3(0, 0, 1.2f));
                walls.back()->GetTransform().SetRotation(Math::FromEuler(0, side, 0));
            }
            application.Run(0.5);
            Swing();
            const auto ahead = walls[0]->GetComponent<IHealth>();
            EXPECT_LT(ahead->Health(), ahead->HealthMax());
            DestroyNow(wolf);
            for (const auto& wall : walls)
                DestroyNow(wall);
        }
}

TEST_F(MeleeTest, WhoeverStrikesOverHisPalisadeSparesItWhenTheFoeStepsBack)
{
    TakeInHand("tool_hatchet_stone");
    const auto wall = AddObjects(R"([{"template": "defense_wall_wood_middle", "position": [0, 0, 1]}])").front();
    const auto health = wall->GetComponent<IHealth>();
    const auto foe = AddFoe("animal_wolf", {0, 0, 1.9f}, 180);
    application.Run(0.1);
    Swing();
    EXPECT_THAT(struck, ElementsAre(foe.Get()));
    // The foe is now out of reach, but the fight is only just over. The wall stands in the way of
    // this blow and must keep its full health until three seconds have passed.
    foe->GetTransform().SetPosition({0, 0, 4});
    Swing();
    EXPECT_EQ(health->Health(), health->HealthMax());
    application.Run(3);
    Swing();
    EXPECT_LT(health->Health(), health->HealthMax()) << "now he means it";
}

TEST_F(MeleeTest, BareHandsHurtNobodyButOpenClosedWalls)
{
    const auto added = AddObjects(R"([
        {"template": "construction_wood_wall_solid", "position": [0, 0, 1.5]},
        {"template": "defense_wall_wood_middle", "position": [20, 0, 1.5]},
        {"template": "animal_chicken", "position": [40, 0, 1]}])");
    // The places are 20 metres apart so that the things don't disturb each other. Dividing x by 20
    // gives the index, so the order here must match the list above.
    for (const auto& [x, isHurt] : {std::pair(0, true), {20, true}, {40, false}})
    {
        player->SetPosition({x, 0, 0});
        application.Run(0.2);
        Swing();
        const auto health = added[static_cast<std::size_t>(x / 20)]->GetComponent<IHealth>();
        EXPECT_EQ(health->Health() < health->HealthMax(), isHurt) << x;
    }
}

TEST_F(MeleeTest, WhoeverTakesDownHisWallSeesItGiveWay)
{
    const auto wall = AddObjects(R"([{"template": "construction_wood_wall_solid", "position": [0, 0, 2]}])").front();
    application.Run(0.2);
    // The view is looked for in the whole scene. It isn't there until a blow has hurt the wall.
    const auto shown = []
    { return bool(SceneManager::Current().FindObjectOfType<Game::Views::RestorableCursorView>()); };
    EXPECT_FALSE(shown());
    Swing();
    EXPECT_TRUE(shown());
}

TEST_F(MeleeTest, ABlowBesideHisFireSaysNothingOfAWall)
{
    AddObjects(R"([{"template": "CampFire", "position": [-0.9, 0, 1]}])");
    // Made before the swing, so that it hears whatever the swing might say. An empty text at the
    // end means that nothing was said.
    RefusalReader reader;
    application.Run(0.5);
    Swing();
    EXPECT_EQ(reader.Last(), "");
}

TEST_F(MeleeTest, InTheCornerOfAHutTheWallAheadIsStruck)
{
    TakeInHand("weapon_sword_saber");
    const auto walls = AddObjects(R"([
        {"template": "construction_wood_wall_solid", "position": [-1.2, 0, 1]},
        {"template": "construction_wood_wall_solid", "position": [0.4, 0, -0.5], "rotation": [0, 90, 0]}])");
    application.Run(0.5);
    Swing();
    const auto ahead = walls[0]->GetComponent<IHealth>();
    EXPECT_LT(ahead->Health(), ahead->HealthMax());
}

TEST_F(MeleeTest, InAFightATapStrikesAlsoWhereThereIsABag)
{
    TakeInHand("weapon_sword_saber");
    AddObjects(R"([{"TestBag": {}, "BoxCollider": {"size": [0.3, 0.3, 0.3], "isTrigger": true}}])")
        .front()
        ->GetTransform()
        .SetPosition(InView(1.3f));
    application.RunFrame();
    // The condition for the test: in peace the bag holds the weapon back. If that didn't hold, the
    // blow below would prove nothing.
    ASSERT_FALSE(player->CanUseWeapon);
    // This wolf keeps its mind and stands close by. It makes a fight of the scene, and then the
    // same click is a blow.
    const auto wolf = AddObjects(R"([{"template": "animal_wolf", "position": [0.4, 0, 1]}])").front();
    application.RunFrame();
    const float before = wolf->GetComponent<IHealth>()->Health();
    Swing();
    EXPECT_LT(wolf->GetComponent<IHealth>()->Health(), before);
}

TEST_F(MeleeTest, TheShipAndTheHousesTakeNoHarmFromThePlayer)
{
    TakeInHand("weapon_sword_saber");
    const auto house =
        AddObjects(R"([{"name": "House", "BuildingHealthModel": {"_data": {"Health": 50}, "_healthMax": 50},
        "DamageReceiver": {}, "children": [
            {"name": "Wall", "position": [0, 1, 1.5], "layer": "Scenery", "BoxCollider": {"size": [4, 3, 0.3]}}]}])")
            .front();
    application.RunFrame();
    for (int i = 0; i < 3; ++i)
        Swing();
    EXPECT_EQ(house->GetComponent<IHealth>()->Health(), 50);
}

TEST_F(MeleeTest, AGunSoundsLikeAGunAndABowLikeABow)
{
    for (const auto& [weapon, sound] :
         {std::pair("weapon_pistol_01", "WeaponShootRevolver"), std::pair("weapon_bow_hunting", "BowRelease")})
    {
        SCOPED_TRACE(weapon);
        TakeInHand(weapon);
        // The right button raises the weapon. The check after three seconds shows that this alone
        // makes no shot, so the sound must come from the click that follows.
        Click(MouseButton::Right);
        application.Run(3);
        EXPECT_FALSE(HasPlayed(sound));
        Click();
        application.Run(0.1);
        EXPECT_TRUE(HasPlayed(sound));
        // A second click of the right button ends the aiming, so that the next weapon starts from
        // the same state.
        Click(MouseButton::Right);
        application.Run(1);
    }
}

TEST_F(MeleeTest, AToolIsHeardOnceWhenItIsTakenAndNotAgainAtEachBlow)
{
    const auto heard = []
    {
        std::vector<std::string> names;
        // Goes through the record of sounds and keeps the names that begin with "Draw". The caller
        // compares whole lists, so a further sound of that kind during a blow would show.
        for (const PlayedSound& sound : Audio::Current().Sounds())
            if (const std::string name = sound.clip->Name(); name.starts_with("Draw"))
                names.push_back(name);
        return names;
    };
    TakeInHand("tool_hatchet_stone");
    const std::vector<std::string> once = heard();
    // Other names may begin in the same way, so the exact one is counted here.
    EXPECT_EQ(std::ranges::count(once, "Draw"), 1);
    AddTree();
    Swing();
    Swing();
    EXPECT_EQ(heard(), once);
}
