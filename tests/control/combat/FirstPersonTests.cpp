/*
 * Plays a first-person figure's weapons from taking an item to the effect of its blow or shot. The
 * fixture builds small weapon templates and maps item names to them; Take equips an item through
 * the figure's event handler, after which FPManager brings the matching weapon into the hand, and
 * Place sets what the figure looks at. Attacks are then tried through the handler, while melee
 * blows land when the test sends the hit event. The outcome is read from sacks that count hits,
 * from health, durability, arrows and animator parameters.
 */
#include "base/building/BuildingHealthModel.h"
#include "control/combat/DamageReceivers.h"
#include "control/combat/first_person/FPHitscan.h"
#include "control/combat/first_person/FPMelee.h"
#include "control/combat/first_person/FPShooters.h"
#include "control/combat/first_person/WeaponAssets.h"
#include "control/combat/FPManager.h"
#include "control/combat/IDamageable.h"
#include "control/combat/ranged/ShaftedProjectile.h"
#include "control/combat/ranged/SurfaceDatabase.h"
#include "control/look/RaycastData.h"
#include "core/CoreScene.h"
#include "core/injection/InjectionSystem.h"
#include "engine/animation/Animator.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "items/definitions/ItemsDB.h"
#include "items/definitions/SavableItem.h"
#include "items/service/InventoryOperationsModel.h"
#include "ui/audio/AudioUtils.h"
#include "world/mineables/MineableObject.h"

using namespace Sundrift;
using Game::SavableItem;

namespace
{
// A target that counts hits and ignores their strength, so that rays and shots can be told one by
// one.
class Sack : public Component, public IDamageable
{
public:
    void Damage(float, Ref<GameObject>) override { ++hits; }
    int hits = 0;
};
REGISTER_TYPE_AS("TestSack", Sack)

// A first-person figure, far from the player. Its hatchet, bow and pickaxe are replaced by a test's club, bow and
// shotgun.
class FirstPerson : public CoreScene
{
protected:
    FirstPerson()
    {
        AddTemplate("FPClub", R"({"FPMelee": {"m_EventHandler": ".", "m_MaxReach": 3}, "FPAnimationEvents": {}})");
        AddTemplate("FPTestBow", R"({"FPBow": {"m_ArrowPrefab": "EnemyArrow"}})");
        AddTemplate("FPShotgun", R"({"FPHitscan": {"m_RayCount": 5}})");
        AddTemplate("FPTestCrossBow", R"({"FPCrossBow": {"m_ArrowPrefab": "EnemyArrow"}})");
        AddTemplate("FPTestSpear", R"({"FPSpear": {"m_SpearPrefab": "EnemyArrow"}})");
        AddTemplate("FPSplash", R"({"FPMeleeSplash": {
            "m_EventHandler": ".", "m_MaxReach": 4, "_radius": 1, "_layerMask": ["Default", "Scenery"]},
            "FPAnimationEvents": {}})");
        AddTemplate("FPHammer", R"({"FPToolRestore": {
            "m_EventHandler": ".", "_healPercent": 10, "_costs": [
                {"_id": "Wood", "_oneHealCost": [{"_name": "Wood", "_count": 2}]}]}, "FPAnimationEvents": {}})");
        // One idle state and no transition that could use up a trigger, so the tests can still
        // read it after it was set.
        AddAsset<AnimatorController>("FPMoves", R"({"parameters": [
            {"name": "Draw", "kind": "Trigger"}, {"name": "Holster", "kind": "Trigger"}, {"name": "Hit", "kind": "Trigger"},
            {"name": "Miss", "kind": "Trigger"}, {"name": "Dig", "kind": "Trigger"}, {"name": "Release", "kind": "Trigger"},
            {"name": "Aim", "kind": "Bool"}, {"name": "Draw Speed"}, {"name": "Holster Speed"}, {"name": "Hit Speed"},
            {"name": "Miss Speed"}, {"name": "Release Speed"}], "layers": [{"name": "Base", "states": [{"name": "Idle"}]}]})");
        AddTemplate("FPShovel", R"({"Animator": {"controller": "FPMoves"}, "FPAnimationEvents": {},
            "FPMeleeAnimatorShovel": {"m_DrawSpeed": 3}, "FPToolShovel": {"m_EventHandler": ".", "m_MaxReach": 3,
            "_extractionSettings": [{"_toolID": "Dig", "_extractionRate": 1}]}})");
        AddTemplate("FPMovedCrossBow", R"({"Animator": {"controller": "FPMoves"}, "FPCrossBowAnimator": {},
            "FPCrossBow": {"m_ArrowPrefab": "EnemyArrow"}})");
        AddTemplate("FPBurstGun", R"({"FPHitscan": {"m_FireMode": "Burst"}})");
        // Item names say nothing about the weapon here: the fishing rod is a crossbow, the shovel
        // a spear and the strong stone hatchet a shovel. The items only need to exist in the items
        // database.
        AddAsset<Game::StaticPlayerWeaponProvider>(
            "StaticWeapons", R"({"_data": {"tool_hatchet": "FPClub", "weapon_bow_hunting": "FPTestBow",
            "tool_hatchet_stone": "FPSplash", "tool_pickaxe_stone": "FPHammer", "tool_fishing_rod": "FPTestCrossBow",
            "tool_shovel": "FPTestSpear", "tool_hatchet_stone_strong": "FPShovel", "weapon_crossbow_simple": "FPMovedCrossBow",
            "weapon_pistol_01": "FPBurstGun"}})");
        // The pickaxe goes through the provider with an address instead, so its weapon arrives
        // some time after it is taken.
        AddAsset<Game::PlayerWeaponProvider>(
            "LoadedWeapons", R"({"_data": {"tool_pickaxe": {"address": "FPShotgun"}}})");
        hero = AddObjects(R"([{
            "name": "Hero", "position": [500, 1, 0], "PlayerEventHandler": {"_data": {"_uuid": "hero"}},
            "FPManager": {"m_WorldCamera": "./Eye", "_staticWeapons": "StaticWeapons", "_weapons": "LoadedWeapons"},
            "children": [{"name": "Eye", "Camera": {}}]}])")[0];
        hub = hero->GetComponent<PlayerEventHandler>();
        manager = hero->GetComponent<FPManager>();
        application.Run(0.1);
    }
    static void AddTemplate(const char* name, const std::string& text)
    {
        const JsonDocument document("[" + text + "]");
        Assets::Current().AddTemplate(name, std::move(ObjectReader("test").Read(document.Root()).front()));
    }
    template <class T>
    static void AddAsset(const char* name, const char* text)
    {
        auto asset = std::make_unique<T>();
        std::string error;
        // ASSERT_TRUE only leaves this function: after bad JSON the asset isn't added, but the
        // caller goes on.
        ASSERT_TRUE(Json::Read(text, *asset, error)) << error;
        Assets::Current().Add(name, std::move(asset));
    }
    Ref<SavableItem> Take(const char* name, double seconds = 2)
    {
        // held keeps the taken items alive for the whole test. The default of 2 seconds is enough
        // to put the last weapon away and draw the next; some tests pass less to catch a weapon
        // that isn't ready.
        held.push_back(Share<SavableItem>(Game::Models::ItemsDB::Instance().GetItem(name), 1));
        EXPECT_TRUE(hub->ChangeEquippedItem.Try(held.back(), false));
        application.Run(seconds);
        return held.back();
    }
    // Puts an object in front of the figure, which looks at it.
    Ref<GameObject> Place(const std::string& object)
    {
        const auto placed = AddObjects("[" + object + "]")[0];
        placed->GetTransform().SetPosition({500, 0, 2});
        // The ray starts at the figure's own place and must hit the new object, or the test would
        // attack something else. The hit is handed to the handler directly rather than waiting for
        // the figure to look.
        const Ray ray{{500, 1, 0}, {0, 0, 1}};
        RaycastHit hit;
        EXPECT_TRUE(Physics::Raycast(ray, hit, 5));
        EXPECT_TRUE(hit.collider->GetTransform().IsChildOf(placed->GetTransform())) << hit.collider->Name();
        look->SetData(hit, ray);
        hub->RaycastData.Set(look);
        return placed;
    }
    static float Durability(const Ref<SavableItem>& item) { return item->GetProperty("Durability")->Float.Current; }

    Ref<GameObject> hero;
    Ref<PlayerEventHandler> hub;
    Ref<FPManager> manager;
    // The handler is given this same object, so calling SetData on it later changes what the
    // figure looks at.
    std::shared_ptr<RaycastData> look = Share<RaycastData>();
    std::vector<std::shared_ptr<SavableItem>> held;
};
} // namespace

TEST_F(FirstPerson, ThreeBlowsOfAClubBreakAnyPartOfABuilding)
{
    const auto wall =
        Place(R"({"template": "construction_wood_wall_solid", "PartBehaviour": {"UseConditionalPhysics": false}})")
            ->GetComponent<Game::BuildingHealthModel>();
    Take("tool_hatchet", 0.1);
    EXPECT_FALSE(hub->AttackOnce.Try()) << "it is still being drawn";
    application.Run(1);
    for (int blow = 0; blow < 3; ++blow)
    {
        ASSERT_TRUE(wall && !wall->IsDead());
        EXPECT_TRUE(hub->AttackOnce.Try());
        EXPECT_FALSE(hub->AttackOnce.Try());
        // The club has no animator, so the test sends the moment of impact itself.
        manager->ObjectCurrent()->GetComponent<FPAnimationEvents>()->SendHit();
        application.Run(1);
    }
    EXPECT_TRUE(!wall || wall->IsDead());
}

TEST_F(FirstPerson, AShotOfManyRaysWearsTheGunOnce)
{
    const auto sack = Place(R"({"BoxCollider": {"size": [4, 4, 1]}, "TestSack": {}})")->GetComponent<Sack>();
    const auto gun = Take("tool_pickaxe");
    const float before = Durability(gun);
    EXPECT_TRUE(hub->AttackOnce.Try());
    EXPECT_FALSE(hub->AttackContinuously.Try());
    // One hit for each of the 5 rays, but durability falls by 1 for the shot as a whole.
    EXPECT_EQ(sack->hits, 5);
    EXPECT_EQ(Durability(gun), before - 1);
}

TEST_F(FirstPerson, ABowPutAwayInMidShotShootsNothingAndAimsNoMore)
{
    const auto arrows = [&] { return application.Scenes().FindObjectsOfType<ShaftedProjectile>().size(); };
    Take("weapon_bow_hunting");
    EXPECT_TRUE(hub->AttackOnce.Try());
    // After 0.2 seconds the bow is still aiming and its arrow hasn't left; after the 0.5 seconds
    // further down it has.
    application.Run(0.2);
    EXPECT_TRUE(hub->Aim.Active());
    Take("tool_hatchet");
    EXPECT_FALSE(hub->Aim.Active());
    EXPECT_EQ(arrows(), 0u);

    Take("weapon_bow_hunting");
    EXPECT_TRUE(hub->AttackOnce.Try());
    application.Run(0.5);
    EXPECT_EQ(arrows(), 1u);
}

TEST_F(FirstPerson, AWeaponLoadedTooLateGoesBackToThePool)
{
    Take("tool_pickaxe", 0.03); // asked for, not there yet
    EXPECT_FALSE(manager->ObjectCurrent());
    Take("tool_hatchet");
    EXPECT_TRUE(manager->ObjectCurrent()->GetComponent<FPMelee>());
    EXPECT_FALSE(hero->GetComponentInChildren<FPHitscan>(true));
}

TEST_F(FirstPerson, CrossbowsShootAtOnceAndSpearsAfterAMoment)
{
    const auto arrows = [&] { return application.Scenes().FindObjectsOfType<ShaftedProjectile>().size(); };
    Take("tool_fishing_rod");
    EXPECT_TRUE(hub->AttackOnce.Try());
    EXPECT_EQ(arrows(), 1u);
    Take("tool_shovel");
    EXPECT_TRUE(hub->AttackOnce.Try());
    // Still the crossbow's arrow alone; the spear flies within the next half second and makes it
    // 2.
    EXPECT_EQ(arrows(), 1u);
    application.Run(0.5);
    EXPECT_EQ(arrows(), 2u);
    EXPECT_FALSE(hub->Aim.Active());
}

TEST_F(FirstPerson, AnAimedCrossbowStraysLess)
{
    // Each shot strays by chance, so the widest angle of 30 is compared. One arrow beyond 1.5
    // degrees is enough for the unaimed case, while all 30 aimed ones must stay below 1.2.
    const auto farthest = [&](bool isAimed)
    {
        float degrees = 0;
        for (int shot = 0; shot < 30; ++shot)
        {
            application.Run(1.5);
            if (isAimed)
                hub->Aim.ForceStart();
            EXPECT_TRUE(hub->AttackOnce.Try());
            const auto arrow = application.Scenes().FindObjectOfType<ShaftedProjectile>();
            degrees = std::max(degrees, Math::Angle(arrow->GetTransform().Forward(), Math::Forward));
            // Removed at once, so that the search in the next round can't find an old arrow.
            DestroyNow(arrow->GetGameObject());
            application.Run(1);
            hub->Aim.ForceStop();
        }
        return degrees;
    };
    Take("tool_fishing_rod");
    EXPECT_LT(farthest(true), 1.2f);
    EXPECT_GT(farthest(false), 1.5f);
}

TEST_F(FirstPerson, AWideBlowHitsAllInReachAndWearsOnce)
{
    // The sacks stand side by side, from x 499.5 to 500.5 and on to 501.5. The figure looks along
    // x = 500, so the second is reached just through the blow's radius of 1.
    const auto first = Place(R"({"BoxCollider": {"size": [1, 4, 1]}, "TestSack": {}})")->GetComponent<Sack>();
    const auto second =
        AddObjects(R"([{"position": [501, 0, 2], "BoxCollider": {"size": [1, 4, 1]}, "TestSack": {}}])")[0]
            ->GetComponent<Sack>();
    const auto club = Take("tool_hatchet_stone");
    const float before = Durability(club);
    manager->ObjectCurrent()->GetComponent<FPAnimationEvents>()->SendHit();
    EXPECT_EQ(first->hits + second->hits, 2);
    EXPECT_EQ(Durability(club), before - 1);
}

TEST_F(FirstPerson, AHammerRepairsForItemsAndNotForNothing)
{
    const auto station = Place(R"({"BoxCollider": {"size": [4, 4, 1]}, "BuildingHealthModel": {
        "_data": {"_uuid": "5d", "Health": 50}, "_healthMax": 100}, "RestorableObject": {"_id": "Wood"}})");
    const auto health = station->GetComponent<Game::BuildingHealthModel>();
    const auto hammer = Take("tool_pickaxe_stone");
    const float before = Durability(hammer);
    const auto blow = [&] { manager->ObjectCurrent()->GetComponent<FPAnimationEvents>()->SendHit(); };
    const auto items = Find<Game::Models::InventoryOperationsModel>();
    items->RemoveItemFromPlayer("Wood", 1000);
    blow();
    EXPECT_EQ(health->Health(), 50);
    items->AddItemToPlayer("Wood", 3);
    blow();
    // 10 percent of 100 is healed, 50 + 10 = 60, for 2 of the 3 Wood. Both blows together wear the
    // hammer by 1, so the unpaid one cost nothing.
    EXPECT_EQ(health->Health(), 60);
    EXPECT_EQ(items->GetItemCount("Wood"), 1);
    EXPECT_EQ(Durability(hammer), before - 1);
}

TEST_F(FirstPerson, AShovelDigsWhereSomethingIsBuriedAndElseHits)
{
    const auto spot = AddObjects(R"([{"template": "DiggingPlace"}])")[0]->GetComponent<MineableObject>();
    Place(R"({"BoxCollider": {"size": [4, 4, 1]}, "TestSack": {}})");
    const auto shovel = Take("tool_hatchet_stone_strong");
    const float before = Durability(shovel);
    const auto moves = manager->ObjectCurrent()->GetComponent<Animator>();
    const auto strike = [&](const char* move)
    {
        EXPECT_TRUE(hub->AttackOnce.Try());
        EXPECT_TRUE(moves->GetBool(move)) << move;
        // Cleared by hand, so that a later strike can't pass on an old trigger.
        moves->ResetTrigger(move);
        manager->ObjectCurrent()->GetComponent<FPAnimationEvents>()->SendHit();
        application.Run(1);
    };
    strike("Hit");
    EXPECT_EQ(Durability(shovel), before - 1);
    // The spot is moved in front of the sack, whose front is at z = 1.5. Its own collider is asked
    // for the hit, so nothing else can be found, and the shared look passes it on to the figure.
    spot->GetTransform().SetPosition({500, 1, 1});
    const Ray ray{{500, 1, -1}, {0, 0, 1}};
    RaycastHit hit;
    ASSERT_TRUE(spot->GetComponent<Collider>()->Raycast(ray, hit, 5));
    look->SetData(hit, ray);
    strike("Dig");
    EXPECT_EQ(spot->Amount(), 2);
    EXPECT_EQ(Durability(shovel), before - 2);
    hub->RaycastData.Set(nullptr);
    strike("Miss");
}

TEST_F(FirstPerson, AWeaponDrawnAgainMovesAsBefore)
{
    // The second round repeats the checks after the weapon was put away, so a speed set once and
    // then lost would fail there.
    for (int time = 0; time < 2; ++time)
    {
        Take("weapon_crossbow_simple");
        const auto moves = manager->ObjectCurrent()->GetComponent<Animator>();
        EXPECT_TRUE(moves->GetBool("Draw"));
        EXPECT_EQ(moves->GetFloat("Release Speed"), 1);
        EXPECT_TRUE(hub->Aim.TryStart());
        EXPECT_TRUE(moves->GetBool("Aim"));
        EXPECT_TRUE(hub->AttackOnce.Try());
        EXPECT_FALSE(moves->GetBool("Aim"));
        EXPECT_TRUE(moves->GetBool("Release"));
        application.Run(1);
        hub->Aim.ForceStop();
        Take("tool_hatchet");
    }
}

TEST_F(FirstPerson, ABurstIsThreeShotsAndEndsWhenTheGunIsPutAway)
{
    const auto sack = Place(R"({"BoxCollider": {"size": [4, 4, 1]}, "TestSack": {}})")->GetComponent<Sack>();
    Take("weapon_pistol_01");
    EXPECT_TRUE(hub->AttackContinuously.Try());
    EXPECT_EQ(sack->hits, 1);
    // Shots two and three follow by themselves within the half second. The gun then still refuses
    // an attack, and accepts one 0.3 seconds later.
    application.Run(0.5);
    EXPECT_EQ(sack->hits, 3);
    EXPECT_FALSE(hub->AttackOnce.Try());
    application.Run(0.3);
    EXPECT_TRUE(hub->AttackOnce.Try());
    Take("tool_hatchet");
    // 4 and not 6: the first shot of the second burst hit, and the change of weapon cancelled the
    // other two.
    EXPECT_EQ(sack->hits, 4);
}

TEST_F(FirstPerson, AWeaponIsLoadedWhileItLiesInTheHotBar)
{
    // The loading controller gets its weapon provider by injection, so the test's own provider is
    // linked before Inject.
    Core::InjectionLinks links;
    links.Add(Assets::Current().Find<Game::PlayerWeaponProvider>("LoadedWeapons"));
    const auto injection = Find<Core::InjectionSystem>();
    injection->UpdateLinks(links);
    const auto loading = Create<Game::Controllers::WeaponAssetsLoadingController>();
    injection->Inject(*loading);
    const auto hotBar = Find<Game::Models::HotBarModel>();
    const auto usesWith = [&](std::initializer_list<int> cells)
    {
        PutToolsAway();
        for (const int cell : cells)
            hotBar->ItemsContainer().GetCell(cell).SetItem(
                Share<SavableItem>(Game::Models::ItemsDB::Instance().GetItem("tool_pickaxe"), 1));
        // Called twice with the same cells: a repeated notice must not count a second use.
        loading->OnChangeCell();
        loading->OnChangeCell();
        application.Run(0.1);
        return AssetLoader::Current().UseCount("FPShotgun");
    };
    // Two pickaxes use the weapon once; moving to another cell keeps that one use, and a bar
    // without it gives it up.
    EXPECT_EQ(usesWith({1, 2}), 1);
    EXPECT_EQ(usesWith({3}), 1);
    EXPECT_EQ(usesWith({}), 0);
}

TEST_F(FirstPerson, ShotsMarkOnlyThingsThatTakeNoDamage)
{
    AddTemplate("BulletHole", "{}");
    std::string error;
    // Changes the game's shared surface database: with no surfaces listed, the wall gets the
    // default surface and its decal.
    ASSERT_TRUE(Json::Read(
        R"({"m_DefaultSurface": {"m_BulletDecals": ["BulletHole"]}, "m_Surfaces": []})",
        *GameController::SurfaceDatabase(), error))
        << error;
    const auto wall = Place(R"({"BoxCollider": {"size": [4, 4, 1]}})");
    Take("tool_pickaxe");
    EXPECT_TRUE(hub->AttackOnce.Try());
    EXPECT_EQ(wall->GetTransform().ChildCount(), 5) << "a hole for each ray";
    const Vector3 hole = wall->GetTransform().Child(0)->Position();
    // The wall's centre is at z = 2 and it is 1 thick, so its front is at 1.5 and the hole lies
    // 0.01 before it.
    EXPECT_NEAR(hole.z, 1.49f, 0.005f);

    // From now on the wall takes damage, so the next shot leaves the 5 old holes and adds none.
    wall->AddComponent<DamageReceiver>();
    application.Run(1);
    EXPECT_TRUE(hub->AttackOnce.Try());
    EXPECT_EQ(wall->GetTransform().ChildCount(), 5);
}
