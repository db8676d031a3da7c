#include "base/building/BuildingHealthModel.h"
#include "control/combat/first_person/FPHitscan.h"
#include "control/combat/first_person/FPMelee.h"
#include "control/combat/first_person/FPShooters.h"
#include "control/combat/first_person/WeaponAssets.h"
#include "control/combat/FPManager.h"
#include "control/combat/IDamageable.h"
#include "control/combat/ranged/ShaftedProjectile.h"
#include "control/look/RaycastData.h"
#include "core/CoreScene.h"
#include "engine/camera/Camera.h"
#include "engine/physics/Collider.h"
#include "items/definitions/ItemsDB.h"
#include "items/definitions/SavableItem.h"

using namespace Sundrift;
using Game::SavableItem;

namespace
{
class Sack : public Component, public IDamageable
{
public:
    void Damage(float, Ref<GameObject>) override { ++hits; }
    int hits = 0;
};
REGISTER_TYPE_AS("TestSack", Sack)

// Somebody who looks through his own eyes, far from the player. A hatchet, a bow and a pickaxe are a club, a bow and a
// shotgun to him.
class FirstPerson : public CoreScene
{
protected:
    FirstPerson()
    {
        AddTemplate("FPClub", R"({"FPMelee": {"m_EventHandler": ".", "m_MaxReach": 3}, "FPAnimationEvents": {}})");
        AddTemplate("FPTestBow", R"({"FPBow": {"m_ArrowPrefab": "EnemyArrow"}})");
        AddTemplate("FPShotgun", R"({"FPHitscan": {"m_RayCount": 5}})");
        AddAsset<Game::StaticPlayerWeaponProvider>(
            "StaticWeapons", R"({"_data": {"tool_hatchet": "FPClub", "weapon_bow_hunting": "FPTestBow"}})");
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
        ASSERT_TRUE(Json::Read(text, *asset, error)) << error;
        Assets::Current().Add(name, std::move(asset));
    }
    Ref<SavableItem> Take(const char* name, double seconds = 2)
    {
        held.push_back(Share<SavableItem>(Game::Models::ItemsDB::Instance().GetItem(name), 1));
        EXPECT_TRUE(hub->ChangeEquippedItem.Try(held.back(), false));
        application.Run(seconds);
        return held.back();
    }
    // Three metres before him, and looked at.
    Ref<GameObject> Place(const std::string& object)
    {
        const auto placed = AddObjects("[" + object + "]")[0];
        placed->GetTransform().SetPosition({500, 0, 2});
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
    EXPECT_EQ(sack->hits, 5);
    EXPECT_EQ(Durability(gun), before - 1);
}

TEST_F(FirstPerson, ABowPutAwayInMidShotShootsNothingAndAimsNoMore)
{
    const auto arrows = [&] { return application.Scenes().FindObjectsOfType<ShaftedProjectile>().size(); };
    Take("weapon_bow_hunting");
    EXPECT_TRUE(hub->AttackOnce.Try());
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

TEST_F(FirstPerson, WhatIsLoadedTooLateGoesBackToThePool)
{
    Take("tool_pickaxe", 0.03); // asked for, not there yet
    EXPECT_FALSE(manager->ObjectCurrent());
    Take("tool_hatchet");
    EXPECT_TRUE(manager->ObjectCurrent()->GetComponent<FPMelee>());
    EXPECT_FALSE(hero->GetComponentInChildren<FPHitscan>(true));
}
