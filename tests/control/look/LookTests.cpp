/*
 * Checks which object the player's look settles on when several things stand around him. A test
 * places things in mid view or on the ground, lets frames run, and then compares the object held
 * by the player's raycast data with the one expected; some tests also check whether a weapon may
 * be used and what is outlined. The look is renewed while frames run, so an answer read before a
 * frame still belongs to the old scene. Things left standing take part in the next check, so loops
 * destroy what they placed before they go on.
 */
#include "control/cameras/CameraSettings.h"
#include "control/combat/IDamageable.h"
#include "control/ControlTest.h"
#include "control/look/AimRay.h"
#include "control/look/HitZoneManager.h"
#include "control/look/RaycastData.h"
#include "core/ids/WorldObjectID.h"
#include "core/IHealth.h"
#include "engine/animation/Animator.h"
#include "engine/math/Math.h"
#include "engine/render/Drawing.h"
#include "engine/render/Outline.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/world/CoinObject.h"
#include "items/world/ItemPickup.h"
#include "items/world/ItemPickUpTimeDelay.h"
#include "items/world/LootObject.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/interactables/Doors.h"
#include "world/markers/TokensModel.h"
#include "world/objects/WorldObjectCreator.h"

using namespace Game::Models;
using Kind = WindowEvent::Kind;

namespace
{
// A bare target that the look ranks as an enemy. A blow does nothing to it, since the tests ask
// only whether it is picked, and two interfaces on one component are enough for that.
class Enemy : public Component, public IDamageable, public IEnemyDamageReciver
{
public:
    void Damage(float, Ref<GameObject>) override {}
};
// The JSON passed to Add asks for the component under this name, so the two have to agree.
REGISTER_TYPE_AS("TestEnemy", Enemy)

// An attacker that the look doesn't prefer to other things.
class Attacker : public Component, public IDamageable, public IHitReciver, public IHealth
{
public:
    void Damage(float, Ref<GameObject>) override {}
    Vector3 GetPosition() const override { return GetTransform().Position(); }
    // Zero and less both count as dead, because AdjustHealth doesn't clamp. With health 1, an
    // adjustment of -3 leaves -2, which is still dead.
    bool IsDead() const override { return _health <= 0; }
    float Health() const override { return _health; }
    float HealthMax() const override { return 1; }
    void AdjustHealth(float adjustment) override { _health += adjustment; }
    void SetHealth(float health) override { _health = health; }

private:
    // Starts equal to HealthMax, so a new attacker is alive until a test calls SetHealth(0).
    float _health = 1;
};
REGISTER_TYPE_AS("TestAttacker", Attacker)

class LookTest : public ControlTest
{
protected:
    // Makes a small box in the middle of the view. The components are the inside of a JSON object,
    // without its outer braces, because they are joined on after the BoxCollider; "\"TestEnemy\":
    // {}" is a complete argument.
    Ref<GameObject> Add(std::string_view components, float distance)
    {
        const Ref<GameObject> object =
            AddObjects("[{\"BoxCollider\": {\"size\": [0.2, 0.2, 0.2]}, " + std::string(components) + "}]").front();
        object->GetTransform().SetPosition(InView(distance));
        // One frame with the object at its final place lets callers ask Seen() straight after Add.
        // Put runs no frame, so its callers have to do that themselves.
        application.RunFrame();
        return object;
    }
    // On the ground, below the middle of the view.
    Ref<GameObject> Put(const std::string& kind, float distance)
    {
        const Ref<GameObject> object = AddObjects(R"([{"template": ")" + kind + R"("}])").front();
        // The distance runs along the aim ray, and the factor then drops the height: a point at
        // (0.3, 1.2, 2) becomes (0.3, 0, 2). When the view is tilted, the thing therefore stands
        // nearer than the given distance.
        object->GetTransform().SetPosition(AimRay(player->GetTransform()).At(distance) * Vector3(1, 0, 1));
        return object;
    }
    // Lays one rope as a bag at the place and tells whether the look picks it. The bag is gone
    // again on return, so calls can follow each other without an older bag answering for a newer
    // one.
    bool SeesLootAt(const Vector3& place)
    {
        const auto rope = Share<Game::SavableItem>(ItemsDB::Instance().GetItem("resource_rope"), 1);
        Game::ItemPickup& bag = Game::PutIntoWorld(rope, place);
        application.Run(0.5);
        // The answer is taken before the bag is destroyed, because afterwards there would be no
        // object left to compare with.
        const bool isSeen = Seen() == Ref(bag.GetGameObject());
        DestroyNow(bag.GetGameObject());
        return isSeen;
    }
    // Null has two sources: there is no raycast data at the moment, or the data has no hit object.
    // The tests treat both as seeing nothing.
    Ref<GameObject> Seen() const
    {
        const Ref<Sundrift::RaycastData> look = player->RaycastData.Value();
        return look ? look->HitObject() : nullptr;
    }
};
} // namespace

TEST_F(LookTest, AThingHasAnOutlineWhileThePlayerLooksAtIt)
{
    const Ref<GameObject> lid = Add(R"("MeshRenderer": {}, "CoastChestInteractable": {"_renderers": ["."]})", 1.4f);
    EXPECT_EQ(Seen(), lid);
    // ASSERT ends the test here if the count is wrong; the next line calls front(), which needs at
    // least one element.
    ASSERT_EQ(Drawing::Current().Outlines().size(), 1u);
    EXPECT_EQ(Drawing::Current().Outlines().front()->color, 1);
    const auto cinematic = Find<CinematicModel>();
    // The lid stays where it is, so an outline that goes away now can only be due to the
    // cinematic.
    cinematic->SetCinematicStarted(true);
    application.RunFrame();
    EXPECT_TRUE(Drawing::Current().Outlines().empty()) << "nobody can use it now";
    cinematic->SetCinematicStarted(false);
    // The lid at 1.4 would stand in front of the chest at 1.5 and could be picked in its place.
    DestroyNow(lid);
    const Ref<GameObject> chest =
        Add(R"("MeshRenderer": {}, "OutlineTarget": {"_color": 2, "_renderers": ["."]})", 1.5f);
    EXPECT_EQ(Seen(), chest);
    EXPECT_FALSE(player->CanUseWeapon); // the thing can be neither hurt nor mined
    ASSERT_EQ(Drawing::Current().Outlines().size(), 1u);
    EXPECT_EQ(Drawing::Current().Outlines().front()->color, 2);

    // Turns the view sideways instead of removing the chest, so the outline and the ban on weapons
    // have to end because he looks elsewhere.
    Push({.kind = Kind::MouseMove, .movement = {400, 0}});
    application.Run(1);
    EXPECT_FALSE(Seen());
    EXPECT_TRUE(player->CanUseWeapon);
    EXPECT_TRUE(Drawing::Current().Outlines().empty());
}

TEST_F(LookTest, NothingIsOutlinedForTheDead)
{
    Add(R"("MeshRenderer": {}, "OutlineTarget": {"_color": 2, "_renderers": ["."]})", 1.5f);
    application.RunFrame();
    // Makes sure that an outline exists first; without this the empty list after the death would
    // prove nothing.
    ASSERT_EQ(Drawing::Current().Outlines().size(), 1u);
    Find<PlayerHealthModel>()->KillPlayer();
    application.RunFrame();
    EXPECT_TRUE(Drawing::Current().Outlines().empty());
}

TEST_F(LookTest, WhatAToolIsForIsSeenWithinItsReachAndWhatCanBeUsedFromFarther)
{
    // Cell 1 is filled before it is equipped, so that the pickaxe is in hand when the stone is
    // looked at.
    Find<HotBarModel>()->ItemsContainer().SetCell(1, Find<ItemsDB>()->GetItem("tool_pickaxe_stone").Id, 1);
    Find<HotBarModel>()->Equp(1);
    const Ref<GameObject> stone = Add(R"("MineableStone": {})", 1.7f);
    EXPECT_EQ(Seen(), stone);
    EXPECT_TRUE(player->CanUseWeapon);
    // The same stone is moved from 1.7 to 2.7, so that distance is the only thing that changes
    // between the two answers.
    stone->GetTransform().SetPosition(InView(2.7f));
    application.RunFrame();
    EXPECT_FALSE(Seen()) << "a blow wouldn't touch it";
    DestroyNow(stone);
    for (const char* const usable :
         {R"("CoastChestInteractable": {})", R"("CursorIdentifier": {"_cursorID": "HouseBuildingCursor"})",
          R"("CursorIdentifier": {"_cursorID": "LootObjectCursor"})"})
    {
        // The usable things stand at 2.3, farther off than the 1.7 at which the stone was seen,
        // and one at a time, so that none can hide the next.
        const Ref<GameObject> thing = Add(usable, 2.3f);
        EXPECT_EQ(Seen(), thing) << usable;
        DestroyNow(thing);
    }
}

TEST_F(LookTest, AnEnemyWithinReachIsSeenBeforeAThingInMidView)
{
    const Ref<GameObject> stone = Add(R"("MineableStone": {})", 1.5f);
    EXPECT_EQ(Seen(), stone);
    const Ref<GameObject> enemy = Add(R"("TestEnemy": {})", 1);
    // Moves the enemy 0.7 off the middle, which leaves the stone alone in mid view. The enemy has
    // to win by what it is, not by standing in the line of sight.
    enemy->GetTransform().SetPosition(enemy->GetTransform().Position() + Vector3(0.7f, 0, 0));
    application.RunFrame();
    EXPECT_EQ(Seen(), enemy);
    // With the enemy switched off the stone comes back, which shows that it was outranked and not
    // lost.
    enemy->SetActive(false);
    application.RunFrame();
    EXPECT_EQ(Seen(), stone);
}

TEST_F(LookTest, AnAttackerBeforeAHouseCanBeStruck)
{
    const Ref<GameObject> house = Add(R"("CursorIdentifier": {})", 1.4f);
    EXPECT_EQ(Seen(), house);
    EXPECT_FALSE(player->CanUseWeapon);
    const Ref<GameObject> attacker = Add(R"("TestAttacker": {})", 1);
    // The attacker stands 0.7 to the side and lacks the enemy interface, so the house remains the
    // object seen. What is seen and whether a weapon may be used are two separate answers: only
    // the second one changes here.
    attacker->GetTransform().SetPosition(attacker->GetTransform().Position() - Vector3(0.7f, 0, 0));
    application.RunFrame();
    EXPECT_EQ(Seen(), house);
    EXPECT_TRUE(player->CanUseWeapon);
    // A dead attacker no longer allows a blow, though its object still stands in the same place.
    attacker->GetComponent<Attacker>()->SetHealth(0);
    application.RunFrame();
    EXPECT_FALSE(player->CanUseWeapon);
}

TEST_F(LookTest, ATreeOrRockInMidViewHidesThePlayersOwnThingBehindIt)
{
    Find<HotBarModel>()->ItemsContainer().SetCell(1, Find<ItemsDB>()->GetItem("tool_pickaxe_stone").Id, 1);
    Find<HotBarModel>()->Equp(1);
    for (const char* const kind : {"Pine", "Leafy1", "Boulder"})
        for (const char* const own :
             {"defense_wall_wood_middle", "defense_wall_stone_high", "items_box_wooden_large", "Furnance", "CampFire"})
            for (const float distance : {0.9f, 1.3f, 1.7f})
            {
                // There are 3 * 5 * 3 = 45 combinations, and a failed check below would otherwise
                // not tell which one it belongs to.
                SCOPED_TRACE(testing::Message() << own << " behind " << kind << " at " << distance);
                // The player's own thing stands one unit farther along the same ray. Both are on
                // the ground, so the look has to choose by what lies in mid view and not by a
                // direct hit alone.
                const Ref<GameObject> work = Put(kind, distance), thing = Put(own, distance + 1);
                application.Run(0.1);
                EXPECT_EQ(Seen(), work);
                DestroyNow(work);
                DestroyNow(thing);
            }
    const Ref<GameObject> tree = Put("Pine", 2.8f), fire = Put("CampFire", 0);
    // The reverse order: the fire at 1.9 is now nearer than the tree at 2.8. Its first place, from
    // distance 0, is replaced before a frame runs.
    fire->GetTransform().SetPosition(InView(1.9f) * Vector3(1, 0, 1));
    application.Run(0.1);
    EXPECT_EQ(Seen(), fire) << "it is before the tree";
}

TEST_F(LookTest, WhatCanBeUsedInMidViewHidesWhatStandsBehindIt)
{
    for (const float down : {280.0f, 80.0f})
    {
        // The second movement adds to the first, so the second pass looks down more steeply and
        // its things stand nearer.
        Push({.kind = Kind::MouseMove, .movement = {0, down}});
        application.Run(1);
        const Ray sight = AimRay(player->GetTransform());
        // Finds where the line of sight is 0.2 above the ground, from origin.y + distance *
        // direction.y = 0.2. With an origin at 1.5 and a direction of -0.65 that is (0.2 - 1.5) /
        // -0.65 = 2. The view has to point down first: a level one would divide by zero.
        const float distance = (0.2f - sight.origin.y) / sight.direction.y;
        for (const char* const kind : {"items_box_wooden_large", "items_box_wooden_small", "Furnance"})
            for (const char* const other : {"Pine", "Rock1", "AppleBush", "defense_wall_wood_middle"})
            {
                SCOPED_TRACE(testing::Message() << other << " behind " << kind << " at " << distance);
                const Ref<GameObject> thing = Put(kind, distance), behind = Put(other, distance + 1);
                application.Run(0.1);
                EXPECT_EQ(Seen(), thing);
                DestroyNow(thing);
                DestroyNow(behind);
            }
    }
}

// The view doesn't go down to what lies nearer than a step and a half.
TEST_F(LookTest, LootBeforeThePlayersOwnThingIsSeenWhenHeLooksDownAtIt)
{
    application.Scenes().FindByName("Floor")->SetLayer(Layers::Terrain);
    for (const char* const own :
         {"defense_door_wood", "defense_wall_wood_middle", "items_box_wooden_large", "Furnance", "CampFire"})
        for (const WorldObjectID kind : {WorldObjectID::bag_pickup_floating, WorldObjectID::Bag_Pickup})
            for (const float distance : {0.6f, 1.0f, 1.4f, 1.8f})
            {
                SCOPED_TRACE(testing::Message() << int(kind) << " before " << own << " at " << distance);
                const Ref<GameObject> thing = AddObjects(R"([{"template": ")" + std::string(own) + R"("}])").front();
                // Keeps the thing 0.7 behind the loot at each distance, so the loot is the nearer
                // of the two throughout.
                thing->GetTransform().SetPosition({0, 0, distance + 0.7f});
                const Ref<GameObject> bag = Find<Game::WorldObjectCreator>()
                                                ->Create(kind, {0, 0.4f, distance}, glm::identity<Quaternion>())
                                                .GetGameObject();
                const auto loot = bag->GetComponentInChildren<Game::ItemPickup>();
                loot->SetItemToAdd(Share<Game::SavableItem>(Find<ItemsDB>()->GetItem("resource_rope"), 1));
                // Only some bags carry this component. Where it exists it is switched off, so that
                // the bag stays at the distance under test.
                if (const auto fliesToPlayer = bag->GetComponent<Game::CoinObject>())
                    fliesToPlayer->SetEnabled(false);
                // Raises the view before each search, since the case before has left it pointing
                // down at its own bag. The check that the bag isn't seen yet gives the search a
                // known start.
                Push({.kind = Kind::MouseMove, .movement = {0, -400}});
                application.Run(0.3);
                Push({.kind = Kind::MouseMove, .movement = {0, -400}});
                application.Run(0.3);
                EXPECT_NE(Seen(), bag) << "he looks ahead";
                // Lowers the view step by step, as a player would, and stops at the first frame in
                // which the bag is picked. The limit of 60 keeps a bag that is never picked from
                // holding up the test.
                for (int i = 0; i < 60 && Seen() != bag; ++i)
                {
                    const Vector3 place = loot->GetRenderers().front()->GetBounds().center;
                    // The middle of the viewport is at 0.5 and its lower edge at 0. A bag at 0.2
                    // is 0.3 below the middle and gives a movement of 60; the steps shrink as it
                    // nears the middle. When it is above the middle the movement is 0, so the view
                    // doesn't rise again.
                    const float below = 0.5f - Camera::Main()->WorldToViewport(place).y;
                    Push({.kind = Kind::MouseMove, .movement = {0, std::max(below * 200, 0.0f)}});
                    application.RunFrame();
                }
                EXPECT_EQ(Seen(), bag);
                DestroyNow(bag);
                DestroyNow(thing);
            }
}

TEST_F(LookTest, AClickAtTheKrakensFallenLegOpensNoGraveBesideIt)
{
    const Ref<GameObject> kraken =
        AddObjects(R"([{"template": "animal_kraken", "position": [-30, 0, 0], "rotation": [0, 90, 0]}])").front();
    // The animal itself stands 30 units away; just this part of it is brought before the player,
    // to the aim ray.
    const Ref<GameObject> leg = kraken->GetTransform().Find("Legs/Leg2/HitBox")->GetGameObject();
    leg->SetActive(true);
    kraken->GetComponent<Animator>()->SetEnabled(false); // it lies still
    kraken->GetComponent<IHealth>()->SetHealth(100);
    for (const float distance : {1.2f, 1.7f, 2.2f})
        for (const Vector3& beside : {Vector3(0, 0, 1), {0.5f, 0, 0.9f}, {-0.5f, 0, 0.9f}, {0.4f, 0, 0}})
        {
            SCOPED_TRACE(testing::Message() << distance << ", " << beside.x << ", " << beside.z);
            leg->GetTransform().SetPosition(AimRay(player->GetTransform()).At(distance));
            const Ref<GameObject> grave = Put("Tomb", distance);
            // Shifts the grave from the ground point under the leg: one unit behind it, behind it
            // to either side, or 0.4 beside it.
            grave->GetTransform().Translate(beside);
            application.Run(0.1);
            // Anything but the grave will do here, even nothing. What counts besides is that the
            // blow remains possible.
            EXPECT_NE(Seen(), grave);
            EXPECT_TRUE(player->CanUseWeapon);
            DestroyNow(grave);
        }
}

TEST_F(LookTest, ABuildingSiteIsSeenFromCloseToItsSign)
{
    application.Scenes().FindByName("Floor")->SetLayer(Layers::Terrain);
    Push({.kind = Kind::MouseMove, .movement = {0, 180}}); // down to its foot
    for (const char* const kind : {"CottageA", "TownHall", "VillageFence", "VillageGate", "WatchTower"})
    {
        const Ref<GameObject> house = AddObjects(R"([{"template": ")" + std::string(kind) + R"("}])").front();
        const Ref<GameObject> site = house->GetTransform().Find("Site")->GetGameObject();
        // The collider's centre is local, yet it serves as a place in the world, which holds while
        // the house and its site stand unturned at the origin. The height is dropped to get a
        // point on the ground.
        const Vector3 sign = site->GetComponent<BoxCollider>()->Center() * Vector3(1, 0, 1);
        for (const float distance : {0.3f, 0.6f, 0.9f, 1.2f, 1.6f})
            for (const float angle : {-60.0f, -30.0f, 0.0f, 30.0f, 60.0f})
            {
                SCOPED_TRACE(testing::Message() << kind << ", " << distance << " m from its sign, at " << angle);
                // Puts the player on an arc round the sign and turns him back towards it. At 30
                // degrees and 0.6 he stands at about (0.3, 0.15, 0.52) from the sign and faces 210
                // degrees.
                player->SetPosition(sign + Math::FromEuler(0, angle, 0) * Vector3(0, 0.15f, distance));
                player->SetRotation(Math::FromEuler(0, angle + 180, 0));
                Find<Vantor3D::CameraSettings>()->LookAhead();
                application.Run(0.1);
                EXPECT_EQ(Seen(), site);
            }
        DestroyNow(house);
    }
}

TEST_F(LookTest, WhoeverStandsAtAThingLooksOverItAtTheTallerOneBehindIt)
{
    // The 9 is just a first place. Both things are moved before any frame runs, so the look
    // doesn't meet them there.
    const Ref<GameObject> box = Put("items_box_wooden_small", 9), furnace = Put("Furnance", 9);
    // The box is at 0.8 and the furnace at 1.9, so the nearer one has to win although the sight
    // passes over it.
    box->GetTransform().SetPosition({0, 0, 0.8f});
    furnace->GetTransform().SetPosition({0.2f, 0, 1.9f});
    application.Run(0.5);
    EXPECT_EQ(Seen(), box);
}

TEST_F(LookTest, LootOnABuildingSiteIsOfferedBeforeTheSite)
{
    const Ref<GameObject> house = AddObjects(R"([{"template": "CottageA"}])").front();
    for (const Vector3& place : {Vector3(0, 0.05f, 0), {1, 0.05f, 1.5f}})
    {
        player->SetPosition(place);
        // The loot lies 1.3 ahead of the player and slightly aside, while he himself stands on the
        // site; the site is thus a rival at both places.
        EXPECT_TRUE(SeesLootAt(place + Vector3(0.2f, 0, 1.3f)));
    }
}

// With the view as it stands after a walk, the line of sight passes over all of these.
TEST_F(LookTest, WhatCanBeUsedIsOfferedWhereverItLiesBeforeThePlayer)
{
    for (const char* const kind :
         {"items_box_wooden_small", "pickup_wood", "CampFire", "CoastChest", "MilitaryBox", "Tomb", "AppleBush",
          "Lever"})
        for (const float distance : {0.6f, 1.3f, 2.0f})
            for (const float aside : {-55.0f, -25.0f, 0.0f, 55.0f, 90.0f})
            {
                if (aside > 60 && distance > 1)
                    continue; // there it has to be before him
                SCOPED_TRACE(testing::Message() << kind << " at " << distance << " m, " << aside << " degrees aside");
                player->SetPosition({0, 0.05f, 0});
                const Ref<GameObject> thing = Put(kind, 9);
                // Turns the place round the player while the distance stays the same: 2 units at
                // 55 degrees gives about (1.64, 0, 1.15).
                thing->GetTransform().SetPosition(Math::FromEuler(0, aside, 0) * Vector3(0, 0, distance));
                application.Run(0.1);
                const Ref<GameObject> seen = Seen();
                // The hit may belong to a child of the template, so parts of the thing count too.
                // The null test comes first, since GetTransform needs an object.
                EXPECT_TRUE(seen && seen->GetTransform().IsChildOf(thing->GetTransform()));
                DestroyNow(thing);
            }
}

TEST_F(LookTest, TheNearerOfTwoThingsIsOfferedUnlessNothingIsLeftInIt)
{
    const auto put = [this](const char* kind, float x, float z)
    {
        const Ref<GameObject> thing = Put(kind, 9);
        thing->GetTransform().SetPosition({x, 0, z});
        return thing;
    };
    // The box is 1.1 away and the fire about 2. The fire stays to the end of the test as the last
    // choice.
    const Ref<GameObject> fire = put("CampFire", 0.2f, 2), box = put("items_box_wooden_small", 0, 1.1f);
    application.Run(0.1);
    EXPECT_EQ(Seen(), box);
    DestroyNow(box);

    // Now there are three candidates, at about 1.1, 1.3 and 2. The steps below use up the nearest
    // one each time, and the look has to pass on to the next.
    const Ref<GameObject> bush = put("AppleBush", 0, 1.1f), chest = put("ChestBasic", -0.7f, 1.1f);
    const auto apples = bush->GetComponent<Game::ItemPickUpTimeDelayModel>();
    const auto loot = chest->GetComponent<Game::LootObject>();
    application.Run(0.1);
    EXPECT_EQ(Seen(), bush);
    // While time remains there is nothing to pick from the bush, so it must give way to the chest
    // although it still stands nearer.
    apples->SetRemainingTime(60);
    application.Run(0.1);
    EXPECT_EQ(Seen(), chest);
    loot->Open();
    loot->ItemsContainer().RemoveAllItems();
    // Opening the chest has brought up its loot view, which is put away again before the look is
    // asked for the fire.
    Game::Views::ViewsSystem::Instance()->Hide(loot->InventoryLootView());
    application.Run(0.5);
    EXPECT_EQ(Seen(), fire);
}

TEST_F(LookTest, NothingIsOfferedThroughAWall)
{
    const Ref<GameObject> box = Put("items_box_wooden_small", 9), wall = Put("defense_wall_wood_high", 9);
    box->GetTransform().SetPosition({0, 0, 1.6f});
    wall->GetTransform().SetPosition({0, 0, 0.9f});
    application.Run(0.1);
    EXPECT_NE(Seen(), box);
    // With the wall gone the same box at the same place is offered, so the wall was what kept it
    // back, not the distance.
    DestroyNow(wall);
    application.Run(0.1);
    EXPECT_EQ(Seen(), box);
}

TEST_F(LookTest, ABoxThatTouchesAThinWallIsntOfferedFromOutside)
{
    const Ref<GameObject> box = Put("items_box_wooden_small", 9);
    // The wall is 0.12 thick round z = 0.9 and so reaches from 0.84 to 0.96. A box at 1.12 has its
    // middle 0.16 beyond the far side, near enough for its own collider to touch the wall.
    AddObjects(R"([{"layer": "Scenery", "BoxCollider": {"center": [0, 1.5, 0.9], "size": [4, 3, 0.12]}}])");
    for (const float place : {1.12f, 1.16f, 1.25f}) // its half depth from the wall's far side, or less
    {
        box->GetTransform().SetPosition({0, 0, place});
        application.Run(0.1);
        EXPECT_FALSE(Seen()) << place;
    }
}

TEST_F(LookTest, WhoeverWorksOnATreeOpensNoBoxBesideIt)
{
    Find<HotBarModel>()->ItemsContainer().SetCell(1, Find<ItemsDB>()->GetItem("tool_hatchet_stone").Id, 1);
    Find<HotBarModel>()->Equp(1);
    const Ref<GameObject> tree = Put("Pine", 1.2f);
    // The places are in front to the left, far to the right, and straight behind the tree. The
    // tree stays for all three; only the box is replaced.
    for (const Vector3& place : {Vector3(-0.9f, 0, 0.9f), {1.6f, 0, 0.5f}, {0, 0, 2.2f}})
    {
        const Ref<GameObject> box = Put("items_box_wooden_small", 9);
        box->GetTransform().SetPosition(place);
        application.Run(0.1);
        EXPECT_EQ(Seen(), tree) << place.x;
        DestroyNow(box);
    }
}

// With the view as it stands after a walk, the line of sight passes beside all of them, or above.
TEST_F(LookTest, WhoeverStandsAtATreeOrRockWorksAtItUnlessSomethingElseIsMeant)
{
    Find<HotBarModel>()->ItemsContainer().SetCell(1, Find<ItemsDB>()->GetItem("tool_hatchet_stone").Id, 1);
    Find<HotBarModel>()->Equp(1);
    for (const float up : {0.0f, -60.0f})
    {
        // The first pass moves nothing and keeps the view as it starts; the second raises it.
        Push({.kind = Kind::MouseMove, .movement = {0, up}});
        for (const char* const kind : {"Pine", "Rock1", "loot_container_barrel"})
            for (const float aside : {-60.0f, -35.0f, 35.0f, 60.0f})
            {
                SCOPED_TRACE(testing::Message() << kind << ", " << aside << " degrees aside, view " << up);
                // The chest waits at 9 while the thing is checked alone, and is then moved to 0.8
                // straight ahead.
                const Ref<GameObject> thing = Put(kind, 9), chest = Put("items_box_wooden_small", 9);
                thing->GetTransform().SetPosition(Math::FromEuler(0, aside, 0) * Vector3(0, 0, 1.6f));
                application.Run(0.1);
                const Ref<GameObject> seen = Seen();
                EXPECT_TRUE(seen && seen->GetTransform().IsChildOf(thing->GetTransform()));
                // Straight ahead and nearer than the thing at 1.6, the chest is clearly what is
                // meant and has to take over, even with the hatchet in hand.
                chest->GetTransform().SetPosition({0, 0, 0.8f});
                application.Run(0.1);
                EXPECT_EQ(Seen(), chest);
                DestroyNow(thing);
                DestroyNow(chest);
            }
    }
}

TEST_F(LookTest, WhoeverHasPickedAPlantMeansTheRockBesideIt)
{
    Find<HotBarModel>()->ItemsContainer().SetCell(1, Find<ItemsDB>()->GetItem("tool_pickaxe_stone").Id, 1);
    Find<HotBarModel>()->Equp(1);
    const auto things = AddObjects(R"([{"template": "BananaPlant", "position": [0.3, 0, 1.2]},
                                       {"template": "Rock1", "position": [1.4, 0, 0.9]}])");
    application.Run(0.2);
    EXPECT_EQ(Seen(), things[0]);
    // The plant still stands nearer, about 1.24 against 1.66 for the rock, but has nothing to give
    // for a while. The look must then go to the rock and not stay on the empty plant.
    things[0]->GetComponentInChildren<Game::ItemPickUpTimeDelayModel>()->SetRemainingTime(100);
    application.Run(0.2);
    EXPECT_EQ(Seen(), things[1]);
}

TEST_F(LookTest, ATreeBetweenTheCameraAndThePlayerIsntMeant)
{
    Find<HotBarModel>()->ItemsContainer().SetCell(1, Find<ItemsDB>()->GetItem("tool_hatchet_stone").Id, 1);
    Find<HotBarModel>()->Equp(1);
    for (const char* const kind : {"Pine", "Leafy1", "Palm1"})
        for (const float away : {0.9f, 1.1f, 1.6f})
        {
            // A negative distance goes backwards along the aim ray, so the tree stands behind the
            // ray's origin.
            const Ref<GameObject> tree = Put(kind, -away);
            application.Run(0.1);
            EXPECT_FALSE(Seen()) << kind << " at " << away;
            DestroyNow(tree);
        }
}
