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
        blows.push_back(value);
        this->from = from;
    }
    Ref<GameObject> from;
};
REGISTER_TYPE_AS("TestTarget", Target)

class Bag : public InteractableObject
{
};
REGISTER_TYPE_AS("TestBag", Bag)

class MeleeTest : public ControlTest, public Object
{
protected:
    MeleeTest() : ControlTest(150)
    {
        Find<DropItemModel>()->OnItemDropFloating.Clear();
        Find<DropItemModel>()->OnItemDropFloating.Add(this, &MeleeTest::OnDrop);
        player->GetComponent<ThirdPersonMeleeDamager>()->OnStrike.Add(this, &MeleeTest::OnStrike);
        Find<SpesialMessagesModel>()->OnRefusal.Add(this, &MeleeTest::OnRefusal);
    }
    Ref<GameObject> OnDrop(DropItemModel::Item item, const Vector3&, bool, bool)
    {
        drops.push_back(item->Name() + " " + std::to_string(item->Count()));
        return {};
    }

    // Gives the item in the second cell, and takes it in hand by the key 2.
    Ref<Game::SavableItem> TakeInHand(const std::string& name)
    {
        Game::ItemsContainer& cells = Find<HotBarModel>()->ItemsContainer();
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
    void Swing(double seconds = 1)
    {
        Click();
        application.Run(seconds);
    }
    // The first click at a wall of his own only tells him what the next one does.
    void SwingAtOwnWall()
    {
        Swing();
        Swing();
    }
    // A creature that stays where it is put.
    static Ref<GameObject> AddFoe(const std::string& kind, const Vector3& place, float heading = 0)
    {
        const auto foe = AddObjects(R"([{"template": ")" + kind + R"(", "position": [0, 0, -4]}])").front();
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
        return AddObjects(R"([{"name": "Tree", "position": [0, 0, 2],
            "CapsuleCollider": {"center": [0, 2.5, 0], "radius": 0.2, "height": 5},
            "MineableTree": {"_root": ".", "m_Loot": {"m_ItemName": "Wood"}, "_amountResources": 10}}])")
            .front();
    }
    bool HasPlayed(std::string_view clip) const
    {
        for (const Ref<AudioSource>& source : SceneManager::Current().FindObjectsOfType<AudioSource>(true))
            if (source->settings.clip && source->settings.clip->Name().ends_with(clip))
                return true;
        return false;
    }

    void OnStrike(const GameObject& object) { struck.push_back(&object); }
    void OnRefusal(const std::shared_ptr<Game::RecivedItemMessageData>& card)
    {
        ++refusals;
        remedy = card->BottomText;
        refusedThing = card->Thing;
    }

    int refusals = 0;
    std::string remedy, refusedThing; // of the last one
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
    Swing(0.2);
    EXPECT_THAT(drops, IsEmpty()); // the arm is still going up
    application.Run(0.8);
    EXPECT_THAT(drops, ElementsAre("Wood 3"));
    Swing();
    Swing();
    ASSERT_TRUE(tree);
    Swing();
    EXPECT_FALSE(tree);
    EXPECT_THAT(drops, ElementsAre("Wood 3", "Wood 3", "Wood 3", "Wood 3"));
    EXPECT_EQ(Durability(axe), before - 4);
    Swing(); // at the air
    EXPECT_EQ(Durability(axe), before - 4);
}

// A hatchet strikes every 0.8 seconds.
TEST_F(MeleeTest, AClickALittleTooEarlyStrikesAsSoonAsTheSwingIsOver)
{
    TakeInHand("tool_hatchet_stone");
    const auto target =
        AddObjects(R"([{"position": [0, 1, 1.5], "BoxCollider": {}, "TestTarget": {}}])")[0]->GetComponent<Target>();
    const auto blows = [&](std::initializer_list<double> pauses)
    {
        target->blows.clear();
        for (const double pause : pauses)
            Swing(pause);
        application.Run(3);
        return target->blows.size();
    };
    EXPECT_EQ(blows({0.7, 0.7, 0.7, 0.7}), 4u);
    EXPECT_EQ(blows({0.2, 1}), 1u) << "far too early";
    EXPECT_EQ(blows({0.5, 0.05, 0.05, 0.05}), 2u) << "one blow for all that come during a swing";
    EXPECT_EQ(blows({0.6, 0.1}), 2u);

    target->blows.clear();
    Swing(0.6);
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
        isFinger ? input->ReleaseControl() : onPlace.Add(&builder, &Builder::Place);
        application.Run(1); // the last swing ends
        const std::size_t blows = drops.size();
        EXPECT_GE(blows, 2u);
        EXPECT_LE(blows, 3u);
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
    EXPECT_EQ(tree->GetComponent<Sundrift::MineableObject>()->Amount(), 10);
}

TEST_F(MeleeTest, ATapOnABagSwingsNothing)
{
    TakeInHand("tool_hatchet_stone");
    AddTree();
    const Ref<GameObject> bag =
        AddObjects(R"([{"TestBag": {}, "BoxCollider": {"size": [0.3, 0.3, 0.3], "isTrigger": true}}])").front();
    bag->GetTransform().SetPosition(InView(1.3f));
    application.RunFrame();
    EXPECT_TRUE(player->RaycastData.Value()->ObjectIsInteractable());
    EXPECT_FALSE(player->CanUseWeapon);
    Swing();
    EXPECT_THAT(drops, IsEmpty());
    Destroy(bag);
    application.RunFrame();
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
    EXPECT_EQ(player->GetTransform().Find("Tool")->ChildCount(), 1);
    Swing();
    EXPECT_TRUE(HasPlayed("Broken"));
    EXPECT_EQ(Durability(axe), 0); // it can be repaired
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
    EXPECT_THAT(drops, IsEmpty());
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
    const std::pair<const char*, float> weapons[] = {
        {"weapon_knife_stone", 1.8f}, {"weapon_spear_stone", 2.6f}, {"tool_hatchet", 2.f}};
    int blows = 0;
    for (const auto& [isFighting, height] : {std::pair(false, 0.f), {false, 0.6f}, {true, 0.f}, {true, -0.6f}})
        for (const auto& [weapon, reach] : weapons)
        {
            TakeInHand(weapon);
            player->SetPosition({height < 0 ? 50 : 0, height < 0 ? 0.65f : 0.05f, 0});
            wolf->GetTransform().SetPosition(Place() - Vector3(0, 0, 3));
            wolf->GetComponent<IHealth>()->SetHealth(wolf->GetComponent<IHealth>()->HealthMax() - isFighting);
            for (const char* const kind : {"rabbit", "animal_chicken", "animal_wolf", "zombie_base"})
                for (const float down : {300.f, -90.f, -40.f})
                {
                    Push({.kind = WindowEvent::Kind::MouseMove, .position = {640, 360}, .movement = {0, down}});
                    application.Run(0.5); // also until the next blow is possible
                    const Ref<GameObject> foe = AddFoe(kind, {0, 0, -4});
                    const Vector3 half = foe->GetComponent<Collider>()->GetBounds().extents;
                    const Transform& eye = Camera::Main()->GetTransform();
                    const float drop = Place().y + height + half.y - eye.Position().y;
                    const Vector3 middle = eye.Position() + eye.Forward() * (drop / eye.Forward().y);
                    foe->GetTransform().SetPosition(middle - Vector3(0, half.y, 0));
                    const float away = glm::distance(middle, Place() + Vector3(0, 0.8f, 0)) - half.x;
                    struck.clear();
                    if (away > 0.4f && away < reach - 0.1f)
                    {
                        application.RunFrame();
                        Swing(0.4);
                        ++blows;
                        EXPECT_THAT(struck, Contains(foe.Get()))
                            << weapon << ", " << kind << " at " << away << " metres, " << height << " higher"
                            << (isFighting ? ", in a fight" : "");
                    }
                    DestroyNow(foe);
                }
        }
    EXPECT_GT(blows, 80);
}

TEST_F(MeleeTest, WhoeverFellsATreeStrikesTheWolfBesideIt)
{
    TakeInHand("tool_hatchet_stone");
    AddTree();
    for (const float side : {-1.0f, -0.5f, 0.5f, 1.0f})
        for (const float ahead : {0.6f, 1.2f})
        {
            SCOPED_TRACE(testing::Message() << side << " metres aside, " << ahead << " ahead");
            const auto wolf = AddFoe("animal_wolf", {side, 0, ahead});
            application.Run(0.1);
            struck.clear();
            Swing();
            EXPECT_THAT(struck, ElementsAre(wolf.Get()));
            DestroyNow(wolf);
        }
    EXPECT_THAT(drops, IsEmpty());
    Swing();
    EXPECT_THAT(drops, ElementsAre("Wood 3"));
}

TEST_F(MeleeTest, NearACreatureNoBlowAndNoWordIsForTheTreeAhead)
{
    struct
    {
        const char *tool, *creature;
        bool isAngry, isTreeMeant;
    } const cases[] = {
        {"weapon_sword_saber", "boar", true, false},
        {"weapon_sword_saber", "boar", false, false},
        {"weapon_sword_saber", "rabbit", false, false},
        {"tool_hatchet_stone", "boar", true, false},
        {"tool_hatchet_stone", "rabbit", false, true}};
    for (const auto& [tool, kind, isAngry, isTreeMeant] : cases)
    {
        SCOPED_TRACE(testing::Message() << tool << ", " << (isAngry ? "angry " : "") << kind);
        TakeInHand(tool);
        const auto tree = AddObjects(R"([{"template": "Pine", "position": [0, 0, 1.5]}])").front();
        const auto creature = AddFoe(kind, {-3.2f, 0, 0.5f});
        creature->GetComponent<BehaviourTree>()->SetVariable("IsAngry", isAngry);
        application.Run(0.2);
        struck.clear();
        Swing();
        EXPECT_EQ(std::ranges::count(struck, tree.Get()), isTreeMeant);
        EXPECT_NE(refusedThing, "Tree");
        DestroyNow(creature);
        DestroyNow(tree);
    }
}

TEST_F(MeleeTest, WhoeverStandsStillTurnsToTheFoeAtHisSideAsHeStrikes)
{
    TakeInHand("tool_hook");
    AddTree();
    struct
    {
        float aside; // degrees
        bool walks, isHit;
    } const cases[] = {{90, false, true}, {-110, false, true}, {170, false, false}, {-110, true, false}};
    for (const auto& [aside, walks, isHit] : cases)
    {
        SCOPED_TRACE(testing::Message() << aside << " degrees aside" << (walks ? ", on the way" : ""));
        player->SetPosition({0, 0.05f, 0});
        const auto boar = AddFoe("animal_boar", Math::FromEuler(0, aside, 0) * Vector3(0, 0, 1.5f));
        application.Run(0.2);
        const auto rims = [&] // the figure's parts have one each
        { return boar->GetComponentsInChildren<Outline>().size(); };
        EXPECT_EQ(rims() > 0, isHit || walks);
        struck.clear();
        if (walks)
            Press(Key::D); // away from it
        Swing(0.5);
        EXPECT_EQ(std::ranges::count(struck, boar.Get()), isHit);
        const float heading = Math::DeltaAngle(0, player->GetTransform().EulerAngles().y);
        EXPECT_NEAR(heading, isHit ? aside : 0, 15);
        Release(Key::D);
        application.Run(0.6);
        DestroyNow(boar);
    }
}

TEST_F(MeleeTest, ASleeperIsLeftAloneByWhoeverFellsATreeAndOutOfReachHeIsToldSo)
{
    TakeInHand("tool_hatchet_stone");
    const auto post =
        AddObjects(R"([{"Slumber": {}, "position": [1.6, 0, 0], "children": [{"template": "zombie_base"}]}])").front();
    const auto tree = AddTree();
    application.Run(3);
    Swing();
    EXPECT_THAT(drops, ElementsAre("Wood 3"));
    DestroyNow(tree);
    struck.clear();
    player->SetPosition({-1.5f, 0.05f, 0});
    application.Run(0.2);
    Swing();
    EXPECT_THAT(struck, IsEmpty());
    EXPECT_EQ(refusals, 1);
    EXPECT_EQ(remedy, "Step closer.");
    player->SetPosition({0, 0.05f, 0});
    application.Run(0.2);
    Swing();
    EXPECT_THAT(struck, ElementsAre(&post->GetTransform().Child(0)->GetGameObject()));
}

TEST_F(MeleeTest, AClickIsForTheSleeperAtHisFeetAndNotForOneFartherOff)
{
    TakeInHand("tool_hatchet_stone");
    const auto posts = AddObjects(R"([
        {"Slumber": {}, "position": [-0.7, 0, -0.9], "children": [{"template": "zombie_base"}]},
        {"Slumber": {}, "position": [-1, 0, 4], "children": [{"template": "zombie_base"}]}])");
    application.Run(3);
    Swing();
    EXPECT_THAT(struck, ElementsAre(&posts[0]->GetTransform().Child(0)->GetGameObject()));
    EXPECT_EQ(refusals, 0);
}

// Also beside a carcass for which he holds no tool.
TEST_F(MeleeTest, AClickIsForTheThiefWhoRestsAndNotForTheBoxOnTheOtherSide)
{
    TakeInHand("tool_hook");
    const auto box = AddObjects(R"([{"template": "items_box_wooden_small", "position": [-0.9, 0, 0.3]}])").front();
    const auto thief = AddFoe("crab_normal_chestbody", {1.4f, 0, 0.4f});
    for (const bool isMarked : {true, false})
    {
        SCOPED_TRACE(isMarked);
        struck.clear();
        if (isMarked)
            thief->AddComponent<Game::TokenTarget>();
        else
            Destroy(*thief->GetComponent<Game::TokenTarget>());
        application.Run(3);
        const auto isOutlined = [](const GameObject& thing)
        {
            const auto rims = thing.GetComponentsInChildren<Outline>();
            return std::ranges::any_of(rims, [](const Ref<Outline>& rim) { return rim->IsActiveAndEnabled(); });
        };
        EXPECT_EQ(isOutlined(*thief), isMarked);
        EXPECT_EQ(isOutlined(*box), !isMarked);
        Swing();
        EXPECT_EQ(std::ranges::count(struck, thief.Get()), isMarked);
        EXPECT_EQ(Find<ViewsStateModel>()->WindowOrPopupOpened(), !isMarked);
    }
}

TEST_F(MeleeTest, AClickIsForTheThingAtTheDotThoughAMarkedBeastRestsBesideIt)
{
    TakeInHand("tool_hatchet_stone");
    const auto boar = AddFoe("boar", {1.5f, 0, 0.6f}); // which has a marker as soon as the player comes near
    boar->GetComponent<BehaviourTree>()->SetVariable("IsAngry", false);
    const auto box = AddObjects(R"([{"template": "items_box_wooden_small"}])").front();
    box->GetTransform().SetPosition(InView(1.5f) - Vector3(0, 0.3f, 0));
    application.Run(3);
    Swing();
    EXPECT_TRUE(Find<ViewsStateModel>()->WindowOrPopupOpened());
    Game::Views::ViewsSystem::Instance()->HideAll();
    DestroyNow(box);
    AddTree()->GetTransform().SetPosition(InView(1.5f) * Vector3(1, 0, 1));
    application.Run(3);
    Swing();
    EXPECT_THAT(drops, ElementsAre("Wood 3"));
    EXPECT_THAT(struck, testing::Not(Contains(boar.Get())));
}

TEST_F(MeleeTest, AClickWithAnOwnFurnaceAtHisBackAsksToAimAndDoesntHitIt)
{
    TakeInHand("tool_hatchet_stone");
    const auto furnace = AddObjects(R"([{"template": "Furnance", "position": [0, 0, -1.3]}])").front();
    application.Run(3);
    Swing();
    EXPECT_EQ(refusals, 1);
    EXPECT_THAT(struck, testing::Not(Contains(furnace.Get())));
}

TEST_F(MeleeTest, ATiredRabbitWithinReachIsStruckWhereverItSits)
{
    TakeInHand("weapon_spear_stone");
    for (const bool areRemains : {false, true})
    {
        const auto remains = areRemains ? AddObjects(R"([{"template": "BearRemains", "position": [0.4, 0, -1.2]}])")
                                        : std::vector<Ref<GameObject>>();
        for (const float aside : {0, 30, -45, 75, -90, 110})
            for (const float away : {0.8f, 1.4f, 2.0f, 2.4f})
            {
                player->SetPosition({0, 0.05f, 0});
                player->SetRotation({});
                const auto rabbit = AddFoe("rabbit", Math::FromEuler(0, aside, 0) * Vector3(0, 0, away), 90);
                application.Run(0.3);
                struck.clear();
                Swing(0.9);
                EXPECT_THAT(struck, Contains(rabbit.Get())) << away << " metres away, " << aside << " degrees aside";
                DestroyNow(rabbit);
            }
        if (areRemains)
            DestroyNow(remains.front());
    }
}

TEST_F(MeleeTest, ThePreyOfATaskIsStruckAndNotTheTreeBesideItAlsoAStepAwayOnceItIsSpent)
{
    TakeInHand("tool_hook");
    const auto tree = AddObjects(R"([{"template": "Pine", "position": [0.3, 0, 1.6]}])").front();
    const auto addPrey = [&](const Vector3& place)
    {
        const auto rabbit = AddFoe("rabbit", place, 90);
        rabbit->AddComponent<Game::TokenTarget>();
        return rabbit;
    };
    const auto running = addPrey({1, 0, 5});
    Press(Key::W);
    application.Run(0.2);
    struck.clear();
    Swing();
    Release(Key::W);
    EXPECT_THAT(struck, testing::Not(Contains(tree.Get())));
    DestroyNow(running);
    DestroyNow(tree);
    for (float aside = 0; aside < 360; aside += 45)
        for (const float away : {0.5f, 1.5f, 2.3f, 3.2f})
        {
            player->SetPosition({0, 0.05f, 0});
            const auto rabbit = addPrey(Math::FromEuler(0, aside, 0) * Vector3(0, 0, away));
            rabbit->GetComponent<BehaviourTree>()->SetVariable("IsSpent", true);
            application.Run(0.3);
            struck.clear();
            Swing(2);
            EXPECT_THAT(struck, Contains(rabbit.Get())) << away << " metres away, " << aside << " degrees aside";
            DestroyNow(rabbit);
        }
}

TEST_F(MeleeTest, ARabbitThatRunsOffDuringTheBlowIsStruckUnlessItIsGone)
{
    TakeInHand("tool_hook");
    for (const auto& [end, isStruck] : {std::pair(2.8f, true), {5.0f, false}})
    {
        const auto rabbit = AddFoe("rabbit", {0, 0, 1.6f});
        rabbit->AddComponent<Game::TokenTarget>();
        application.Run(0.3);
        struck.clear();
        refusals = 0;
        Click();
        rabbit->GetTransform().SetPosition({0, 0, end});
        application.Run(0.9);
        EXPECT_EQ(std::ranges::count(struck, rabbit.Get()), isStruck) << end;
        EXPECT_EQ(refusals, 0) << "it wasn't too far away";
        DestroyNow(rabbit);
        application.Run(2);
    }
}

// The outline tells what is in reach, to the last centimetre.
TEST_F(MeleeTest, WhatIsOutlinedIsHit)
{
    TakeInHand("weapon_spear_stone");
    int blows = 0;
    for (const char* const kind : {"rabbit", "animal_boar"})
        for (float away = 2.5f; away < 3; away += 0.02f)
        {
            const auto foe = AddFoe(kind, {0.1f * away, 0, away}, 200);
            for (int i = 0; i < 12; ++i)
            {
                const Vector3 seen = Camera::Main()->WorldToViewport(foe->GetComponent<Collider>()->GetBounds().center);
                const Vector2 way = Vector2(seen.x - 0.5f, 0.5f - seen.y) * 200.0f;
                Push({.kind = WindowEvent::Kind::MouseMove, .position = {640, 360}, .movement = way});
                application.RunFrame();
            }
            const Ref<Sundrift::RaycastData> look = player->RaycastData.Value();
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

// The figure doesn't step through its own palisade, so only long weapons reach those behind it.
TEST_F(MeleeTest, AcrossAPalisadeASpearHitsButNoKnife)
{
    for (const float back : {0.0f, 0.4f})
    {
        player->SetPosition({0, 0.05f, -back});
        const auto wall = AddObjects(R"([{"template": "defense_wall_wood_middle", "position": [0, 0, 0.5]}])").front();
        const auto foe = AddFoe("zombie_base", {0, 0, 1.1f}, 180);
        for (const auto& [weapon, hits] : {std::pair("weapon_knife_stone", false), {"weapon_spear_stone", true}})
        {
            TakeInHand(weapon);
            application.Run(0.5);
            struck.clear();
            Swing();
            EXPECT_EQ(std::ranges::count(struck, foe.Get()), hits) << weapon << ", " << back << " metres off";
        }
        DestroyNow(wall);
        DestroyNow(foe);
    }
}

TEST_F(MeleeTest, WhoeverStrikesAtATreeOutOfReachIsTold)
{
    TakeInHand("tool_hatchet_stone");
    Push({.kind = WindowEvent::Kind::MouseMove, .position = {640, 360}, .movement = {0, -150}}); // up to the trunks
    const Ref<GameObject> tree = AddTree();
    const auto told = [&](float away)
    {
        refusals = 0;
        const Ray dot = AimRay(player->GetTransform());
        tree->GetTransform().SetPosition(dot.At(away) * Vector3(1, 0, 1));
        application.Run(0.1);
        Swing(6);
        return refusals;
    };
    EXPECT_EQ(told(1.5f), 0);
    EXPECT_EQ(told(4.8f), 1);
    EXPECT_EQ(told(12), 0) << "he just swings it";
    tree->GetTransform().SetPosition({-3.2f, 0, 3.3f});
    Swing();
    Swing(6);
    EXPECT_EQ(refusals, 1) << "his picture shows it";
    const auto chicken = AddObjects(R"([{"template": "animal_chicken", "position": [0, 0, 5]}])").front();
    EXPECT_EQ(told(4), 1) << "he stands, and chases nothing";
    DestroyNow(chicken);
    const auto wolf = AddFoe("animal_wolf", {0, 0, -5});
    EXPECT_EQ(told(4), 0) << "in a fight he misses somebody else";
}

TEST_F(MeleeTest, WhoeverStrikesOnAtTheRubbleOfARockIsToldUnlessTheNextRockIsAhead)
{
    TakeInHand("tool_pickaxe");
    const auto rock = AddObjects(R"([{"template": "Rock1", "position": [0, 0, 1.7]}])").front();
    application.Run(0.5);
    const auto place = rock->GetComponent<Game::MinebleFractureObject>();
    for (int blows = 0; place->ResourceValue() > 0 && blows < 20; ++blows)
        Swing();
    ASSERT_EQ(place->ResourceValue(), 0);
    EXPECT_EQ(refusals, 0);
    Swing();
    EXPECT_EQ(refusals, 1);
    application.Run(6);
    Swing();
    EXPECT_EQ(refusals, 2) << "later, too";
    application.Run(6);
    AddObjects(R"([{"template": "Rock1", "position": [0.5, 0, 3]}])");
    refusedThing.clear();
    Swing();
    EXPECT_EQ(refusals, 2);
}

TEST_F(MeleeTest, AVainBlowSpeaksOfTheTreeThatATaskWantsRatherThanOfWhatStandsNearer)
{
    TakeInHand("tool_hook");
    AddObjects(R"([{"template": "CampFire", "position": [-1.2, 0, 3.4]},
        {"template": "Pine", "position": [1.2, 0, 6.5], "TokenTarget": {}}])");
    application.Run(0.3);
    Swing();
    EXPECT_EQ(refusedThing, "Tree");
}

TEST_F(MeleeTest, ABeamBeforeABarrelDoesntSaveIt)
{
    TakeInHand("tool_hook");
    const auto barrel = AddObjects(R"([{"template": "loot_container_barrel"}])").front();
    barrel->GetTransform().SetPosition({0.5f, 0, 1.5f});
    AddObjects(R"([{"layer": "Scenery", "position": [0.2, 1, 0.7], "BoxCollider": {"size": [0.1, 2, 0.1]}}])");
    application.Run(0.1);
    Swing();
    EXPECT_EQ(std::ranges::count(struck, barrel.Get()), 1);
}

TEST_F(MeleeTest, ABarrelAtHisFeetIsStruckOnAnySide)
{
    const auto strikeAt = [&](float heading)
    {
        const auto barrel = AddObjects(R"([{"template": "loot_container_barrel"}])").front();
        struck.clear();
        barrel->GetTransform().SetPosition(Math::FromEuler(0, heading, 0) * Vector3(0, 0, 1));
        application.Run(0.1);
        Swing();
        const auto count = std::ranges::count(struck, barrel.Get());
        DestroyNow(barrel);
        return count;
    };
    refusals = 0;
    strikeAt(0);
    EXPECT_EQ(refusals, 1) << "bare hands don't break it";
    TakeInHand("tool_hook");
    for (const float heading : {0, 90, 180, 250})
        EXPECT_EQ(strikeAt(heading), 1) << heading;
}

TEST_F(MeleeTest, WhatTheToolIsForIsStruckWhereverElseHeLooks)
{
    constexpr float beside = 80; // degrees, a step away
    const struct
    {
        const char *tool, *ahead, *aside;
        bool isAsideMeant;
    } cases[] = {
        {"tool_shovel", "Palm1", "DiggingPlace", true},
        {"tool_hook", "Palm1", "loot_container_barrel", false},
        {"tool_hook", nullptr, "loot_container_barrel", true}};
    for (const auto& [tool, ahead, aside, isAsideMeant] : cases)
    {
        TakeInHand(tool);
        const auto thing = AddObjects(R"([{"template": ")" + std::string(aside) + R"("}])").front();
        thing->GetTransform().SetPosition(Math::FromEuler(0, beside, 0) * Vector3(0, 0, 1.8f));
        Ref<GameObject> tree;
        if (ahead)
            tree = AddObjects(R"([{"template": ")" + std::string(ahead) + R"(", "position": [0, 0, 1.2]}])").front();
        application.Run(0.2);
        const Ref<Sundrift::RaycastData> look = player->RaycastData.Value();
        EXPECT_EQ(look && look->HitObject() == thing, isAsideMeant) << aside;
        DestroyNow(thing);
        if (tree)
            DestroyNow(tree);
    }
}

TEST_F(MeleeTest, WhoeverStrikesAtABarrelOutOfReachIsTold)
{
    TakeInHand("tool_hook");
    const auto barrel = AddObjects(R"([{"template": "loot_container_barrel"}])").front();
    const auto told = [&](float away)
    {
        refusals = 0;
        constexpr float middle = 0.5f; // metres above its ground
        barrel->GetTransform().SetPosition(AimRay(player->GetTransform()).At(away) - Vector3(0, middle, 0));
        application.Run(0.1);
        Swing();
        return refusals;
    };
    EXPECT_EQ(told(4.8f), 1);
    EXPECT_EQ(told(12), 0);
    EXPECT_EQ(told(1.2f), 0);
}

TEST_F(MeleeTest, WhoeverStrikesAtACliffIsToldThatItDoesntBreak)
{
    const std::string told = Find<LocalizationModel>()->GetString(LocalizationKeyID::Why_Cliff_Help);
    const auto ground = AddObjects(R"([{"name": "Slope", "layer": "Terrain", "position": [0, 0, 2.5],
        "BoxCollider": {"size": [8, 0.2, 8]}}])")
                            .front();
    for (const auto& [slope, expected] : {std::pair(30.0f, std::string()), std::pair(70.0f, told)})
    {
        ground->GetTransform().SetRotation(Math::FromEuler(-slope, 0, 0));
        Swing();
        Swing();
        EXPECT_EQ(remedy, expected) << slope;
    }
}

TEST_F(MeleeTest, OnlyTheTreeThatABlowIsForSaysWhatItNeeds)
{
    const Ref<GameObject> tree = AddTree();
    tree->GetTransform().SetPosition({0, 0, 1.6f});
    Push({.kind = WindowEvent::Kind::MouseMove, .position = {640, 360}, .movement = {0, -150}}); // up to the trunk
    TakeInHand("tool_hook_water");
    const auto told = [&]
    {
        application.Run(6);
        remedy.clear();
        Swing();
        return remedy;
    };
    EXPECT_EQ(told(), Find<LocalizationModel>()->GetString(LocalizationKeyID::Why_Wood_Help));

    // A blow at something else, which happens to reach the tree, has nothing to do with its tool.
    AddObjects(R"([{"name": "Post", "layer": "Scenery", "BoxCollider": {"size": [0.3, 6, 0.3]}}])")
        .front()
        ->GetTransform()
        .SetPosition(AimRay(player->GetTransform()).At(2.5f));
    tree->GetTransform().SetPosition({-1, 0, 1});
    EXPECT_EQ(told(), "");
}

TEST_F(MeleeTest, ABombInHandSaysWhatItIsFor)
{
    TakeInHand("weapon_bomb_small");
    refusals = 0;
    Swing();
    EXPECT_EQ(refusals, 1);
}

TEST_F(MeleeTest, ABoardingPikeFellsNoTreeAndSaysWhatDoes)
{
    TakeInHand("tool_hook_water");
    const Ref<GameObject> tree = AddTree();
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
    const auto isHurt = [&](int i) { return health(added[i])->Health() < health(added[i])->HealthMax(); };
    application.RunFrame();
    Swing();
    EXPECT_FALSE(isHurt(0));
    EXPECT_EQ(refusals, 1) << "one click only tells";
    Swing();
    EXPECT_TRUE(isHurt(0));
    EXPECT_FALSE(isHurt(1));

    const float before = health(added[0])->Health();
    const auto wolf = AddObjects(R"([{"template": "animal_wolf", "position": [0, 0, -6]}])").front();
    for (int i = 0; i < 4; ++i)
        Swing();
    EXPECT_EQ(health(added[0])->Health(), before) << "that was for the wolf";
    EXPECT_FALSE(isHurt(1));
    wolf->GetComponent<IHealth>()->SetHealth(1);
    wolf->GetTransform().SetPosition({0, 0, 1});
    for (int i = 0; i < 2; ++i)
        Swing();
    EXPECT_TRUE(wolf->GetComponent<IHealth>()->IsDead());
    EXPECT_EQ(health(added[0])->Health(), before) << "nor does it share the last blow";
    DestroyNow(wolf);
    application.Run(3);
    AddObjects(R"([{"template": "animal_chicken", "position": [0, 0, -6]}])");
    Swing();
    EXPECT_LT(health(added[0])->Health(), before) << "nobody fights with chickens";
}

TEST_F(MeleeTest, BareHandsHurtNobodyButOpenClosedWalls)
{
    const auto added = AddObjects(R"([
        {"template": "construction_wood_wall_solid", "position": [0, 0, 1.5]},
        {"template": "defense_wall_wood_middle", "position": [20, 0, 1.5]},
        {"template": "animal_chicken", "position": [40, 0, 1]}])");
    for (const auto& [x, isHurt] : {std::pair(0, true), {20, true}, {40, false}})
    {
        player->SetPosition({x, 0, 0});
        application.Run(0.2);
        SwingAtOwnWall();
        const auto health = added[static_cast<std::size_t>(x / 20)]->GetComponent<IHealth>();
        EXPECT_EQ(health->Health() < health->HealthMax(), isHurt) << x;
    }
    AddFoe("animal_boar", {40, 0, 1});
    application.Run(0.2);
    EXPECT_FALSE(Find<PressDispatcher>()->IsArmed()) << "no red dot promises a hit";
    refusals = 0;
    Swing();
    EXPECT_EQ(refusals, 1);
    EXPECT_THAT(remedy, testing::StartsWith("Bare hands hurt nobody."));
}

TEST_F(MeleeTest, WhoeverTakesDownHisWallSeesItGiveWay)
{
    const auto wall = AddObjects(R"([{"template": "construction_wood_wall_solid", "position": [0, 0, 2]}])").front();
    application.Run(0.2);
    const auto shown = []
    { return bool(SceneManager::Current().FindObjectOfType<Game::Views::RestorableCursorView>()); };
    EXPECT_FALSE(shown());
    SwingAtOwnWall();
    EXPECT_TRUE(shown());
    player->SetPosition({0, 0, -2});
    application.Run(0.2);
    refusals = 0;
    Swing();
    EXPECT_EQ(refusals, 1) << "too far away";
}

TEST_F(MeleeTest, ABlowBesideHisFireSaysNothingOfAWall)
{
    AddObjects(R"([{"template": "CampFire", "position": [-0.9, 0, 1]}])");
    RefusalReader reader;
    application.Run(0.5);
    Swing();
    EXPECT_NE(reader.Last(), "Your own wall");
}

TEST_F(MeleeTest, StairsShowFromBelowWhatIsLeftOfThem)
{
    AddObjects(
        R"([{"template": "construction_wood_stairs_straight", "position": [0, 0, 1.1], "rotation": [0, 180, 0]}])");
    application.Run(0.2);
    SwingAtOwnWall();
    EXPECT_TRUE(SceneManager::Current().FindObjectOfType<Game::Views::RestorableCursorView>());
}

TEST_F(MeleeTest, WhoeverHasJustHurtThePlayerIsStruckBehindHisBack)
{
    TakeInHand("weapon_sword_saber");
    const auto boar = AddFoe("animal_boar", {0.2f, 0, -1.6f});
    application.Run(0.2);
    Swing();
    EXPECT_THAT(struck, IsEmpty());
    player->GetComponent<PlayerDamageReceiver>()->Damage(1, boar);
    Swing();
    EXPECT_THAT(struck, Contains(boar.Get()));
}

TEST_F(MeleeTest, AVainBlowAtAFoeIsAnsweredUnlessTheFoeComesCloser)
{
    struct
    {
        const char* kind;
        bool isAfraid, isAnswered;
    } const cases[] = {
        {"SailorBesieger", false, false}, {"SailorBesieger", true, true}, {"skeleton_archer", false, true}};
    TakeInHand("weapon_spear_stone");
    for (const auto& [kind, isAfraid, isAnswered] : cases)
    {
        const auto foe =
            AddObjects(R"([{"template": ")" + std::string(kind) + R"(", "position": [0, 0, 4.5]}])").front();
        foe->GetComponent<NavMeshAgent>()->SetEnabled(false);
        foe->GetComponent<BehaviourTree>()->SetEnabled(false);
        foe->GetComponent<BehaviourTree>()->SetVariable("IsAngry", true);
        foe->GetComponent<Game::AI::Arborix::EnemyContext>()->SetAfraidPlayer(isAfraid);
        application.Run(6); // until the last card is gone
        refusals = 0;
        Swing();
        EXPECT_EQ(refusals, isAnswered) << kind << (isAfraid ? ", afraid" : "");
        DestroyNow(foe);
    }
}

TEST_F(MeleeTest, WhoeverSwingsAWeaponAtAFoeAcrossAGladeHearsNothingOfTrees)
{
    AddObjects(R"([{"template": "Pine", "position": [0.3, 0, 4]}])");
    TakeInHand("weapon_sword_saber");
    for (const bool isFoeThere : {true, false})
    {
        const Ref<GameObject> foe = isFoeThere ? AddFoe("animal_wolf", {-3, 0, 16}) : nullptr;
        application.Run(6);
        refusals = 0;
        Swing();
        EXPECT_EQ(refusals, isFoeThere ? 0 : 1);
        if (foe)
            DestroyNow(foe);
    }
}

TEST_F(MeleeTest, AClickTooManyAfterAFightAsksForNobodyFartherOff)
{
    TakeInHand("weapon_sword_saber");
    AddFoe("skeleton_archer", {-1.5f, 0, 4.5f});
    const Ref<GameObject> foe = AddFoe("crab_normal", {0, 0, 1.3f});
    const auto health = foe->GetComponent<Game::Models::EnemyHealthModel>();
    for (int i = 0; i < 30 && !health->IsDead(); ++i)
        Swing(0.7);
    ASSERT_TRUE(health->IsDead());
    DestroyNow(foe); // its body would be searched
    Swing(0.7);
    EXPECT_EQ(refusals, 0);
    application.Run(3);
    Swing();
    EXPECT_EQ(refusals, 1);
    EXPECT_EQ(remedy, "Step closer.");
}

TEST_F(MeleeTest, AWallBesideATreeOnlyGivesWayToWhoeverInsists)
{
    const auto objects = AddObjects(R"([{"template": "defense_wall_wood_middle", "position": [0, 0, 1.5]},
        {"template": "Pine", "position": [-1.8, 0, 0]}])");
    const Ref<IHealth> wall = objects[0]->GetComponent<IHealth>();
    TakeInHand("tool_hatchet");
    application.Run(1);
    for (const bool isIntact : {true, true, false})
    {
        refusals = 0;
        Push({.kind = WindowEvent::Kind::MouseDown});
        application.Run(1.2);
        Push({.kind = WindowEvent::Kind::MouseUp});
        application.Run(3.5);
        EXPECT_EQ(wall->Health() == wall->HealthMax(), isIntact);
        EXPECT_EQ(refusals > 0, isIntact);
    }
}

TEST_F(MeleeTest, AWallBesideATreeGivesWayToWhoeverHoldsTheButtonButNotBeforeHisPrey)
{
    const auto objects = AddObjects(R"([{"template": "defense_wall_wood_middle", "position": [0, 0, 1.5]},
        {"template": "Pine", "position": [-1.8, 0, 0]}])");
    const Ref<IHealth> wall = objects[0]->GetComponent<IHealth>();
    TakeInHand("tool_hatchet");
    const Ref<GameObject> hen = AddFoe("animal_chicken", {-0.4f, 0, 0.9f});
    application.Run(0.5);
    Swing();
    EXPECT_THAT(struck, Contains(hen.Get()));
    EXPECT_EQ(refusals, 0);
    DestroyNow(hen);
    application.Run(4);
    Push({.kind = WindowEvent::Kind::MouseDown});
    application.Run(4);
    EXPECT_EQ(wall->Health(), wall->HealthMax());
    application.Run(5);
    EXPECT_LT(wall->Health(), wall->HealthMax()) << "he has been told to go on";
}

TEST_F(MeleeTest, InTheCornerOfAHutTheWallAheadIsStruck)
{
    TakeInHand("weapon_sword_saber");
    const auto walls = AddObjects(R"([
        {"template": "construction_wood_wall_solid", "position": [-1.2, 0, 1]},
        {"template": "construction_wood_wall_solid", "position": [0.4, 0, -0.5], "rotation": [0, 90, 0]}])");
    application.Run(0.5);
    SwingAtOwnWall();
    const auto ahead = walls[0]->GetComponent<IHealth>();
    EXPECT_LT(ahead->Health(), ahead->HealthMax());
}

// The camera stands on the other side of the wall.
TEST_F(MeleeTest, TheWallAtHisShoulderIsStruckWhenTheDotIsOnIt)
{
    const auto wall =
        AddObjects(
            R"([{"template": "construction_wood_wall_solid", "position": [0.45, 0, 0.8], "rotation": [0, 90, 0]}])")
            .front();
    TakeInHand("tool_hook");
    const auto health = wall->GetComponent<IHealth>();
    for (const float heading : {-20.0f, -35.0f})
    {
        player->SetRotation(Math::FromEuler(0, heading, 0));
        Find<Vantor3D::CameraSettings>()->LookAhead();
        application.Run(0.5);
        health->SetHealth(health->HealthMax() - 1); // an intact one would be spared at first
        Swing();
        EXPECT_LT(health->Health(), health->HealthMax() - 1) << heading;
        EXPECT_TRUE(SceneManager::Current().FindObjectOfType<Game::Views::RestorableCursorView>()) << heading;
    }
}

TEST_F(MeleeTest, InAFightATapStrikesAlsoWhereThereIsABag)
{
    TakeInHand("weapon_sword_saber");
    AddObjects(R"([{"TestBag": {}, "BoxCollider": {"size": [0.3, 0.3, 0.3], "isTrigger": true}}])")
        .front()
        ->GetTransform()
        .SetPosition(InView(1.3f));
    application.RunFrame();
    ASSERT_FALSE(player->CanUseWeapon);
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
        Click(MouseButton::Right);
        application.Run(3);
        EXPECT_FALSE(HasPlayed(sound));
        Click();
        application.Run(0.1);
        EXPECT_TRUE(HasPlayed(sound));
        Click(MouseButton::Right);
        application.Run(1);
    }
}

TEST_F(MeleeTest, AToolIsHeardOnceWhenItIsTakenAndNotAgainAtEachBlow)
{
    const auto heard = []
    {
        std::vector<std::string> names;
        for (const PlayedSound& sound : Audio::Current().Sounds())
            if (const std::string name = sound.clip->Name(); name.starts_with("Draw"))
                names.push_back(name);
        return names;
    };
    TakeInHand("tool_hatchet_stone");
    const std::vector<std::string> once = heard();
    EXPECT_EQ(std::ranges::count(once, "Draw"), 1);
    AddTree();
    Swing();
    Swing();
    EXPECT_EQ(heard(), once);
}
