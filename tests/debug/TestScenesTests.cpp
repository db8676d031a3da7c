/*
 * Tries components for test scenes in small worlds that are described in JSON and built by
 * AddObjects. A test then runs some frames and looks for objects by name, or reads their
 * transforms. No body has to walk into a zone, because Touch raises the zone's events itself with
 * the player's collider. Settings are changed in the shared EditorGameSettings, partly by reading
 * JSON into it.
 */
#include "control/ControlTest.h"
#include "core/IHealth.h"
#include "creatures/kraken/FirstKrakenModel.h"
#include "engine/animation/TimelineDirector.h"
#include "engine/device/Device.h"
#include "engine/math/Math.h"
#include "world/activators/ColliderTriggerModel.h"

using namespace Game;

namespace
{
// Components that developers put into scenes of their own, to measure things or try them out.
class TestScenes : public ControlTest
{
protected:
    static bool IsThere(const char* name) { return static_cast<bool>(SceneManager::Current().FindByName(name)); }
    // Lets the player's body enter or leave a zone.
    void Touch(const char* zone, bool enters) const
    {
        // The zone must exist and carry a ColliderTriggerModel. The chosen event is raised within
        // this call, so its handlers have run before the next line of the test.
        const auto model = SceneManager::Current().FindByName(zone)->GetComponent<ColliderTriggerModel>();
        (enters ? model->OnEnteredTrigger
                : model->OnExitedTrigger)(*player->GetGameObject().GetComponentInChildren<Collider>());
    }
};
} // namespace

TEST_F(TestScenes, AForestIsHalfFilledAndEverySecondRowIsShifted)
{
    // The template is detached, so that it isn't counted as one of the planted trees.
    Assets::Current().AddTemplate("Sapling", GameObject::MakeDetached("Sapling"));
    const auto meadow = AddObjects(R"([{"name": "Meadow"},
        {"name": "Maker", "ForestMaker": {"m_treePrefab": "Sapling", "m_amount": 12, "m_ground": "Meadow"}}])")[0];
    application.RunFrame();
    // The ground is the amount times the spacing times 5: 12 * 2 * 5 = 120 and 12 * 1.866 * 5 =
    // 111.96.
    EXPECT_NEAR(Math::Distance(meadow->GetTransform().LocalScale(), {120, 1, 111.96f}), 0, 0.01f);
    int trees = 0;
    std::set<std::pair<int, int>> places;
    while (const Ref<GameObject> tree = SceneManager::Current().FindByName("Sapling"))
    {
        const Vector3 place = tree->GetTransform().Position();
        const int row = static_cast<int>(std::lround(place.z / 1.866f));
        // Columns are 2 apart and odd rows are shifted by half a column: x = 3 in row 1 gives 1.5
        // - 0.5 = 1. The test for != 0 also holds for negative odd rows, whose remainder is -1.
        const float column = place.x / 2 - (row % 2 != 0 ? 0.5f : 0);
        EXPECT_NEAR(column, std::round(column), 0.01f);
        places.emplace(row, static_cast<int>(std::lround(column)));
        ++trees;
        // The tree must go at once, or FindByName would find it again and the loop would never
        // end.
        DestroyNow(tree);
    }
    // The set drops duplicates, so equal counts mean that no two trees share a place.
    EXPECT_EQ(static_cast<int>(places.size()), trees);
    // Integer division gives 84, so 54 to 114 trees are accepted.
    EXPECT_NEAR(trees, 13 * 13 / 2, 30);
}

TEST_F(TestScenes, AFilmsSceneIsThereOnlyWhileThePlayerIsInItsZone)
{
    const auto film = Find<Models::CutsceneKrakenModel>();
    std::string error;
    ASSERT_TRUE(Json::Read(R"({"_sceneName": "Pier", "_activatorLayer": ["Ignore Raycast"]})", *film, error)) << error;
    const auto added =
        AddObjects(R"([{"name": "In", "ColliderTriggerModel": {}}, {"name": "Out", "ColliderTriggerModel": {}},
        {"name": "Loader", "components": [{"type": "_TestCutsceneLoader", "_colliderTriggerModelLoader": "In", "_colliderTriggerModelUnloader": "Out"}]}])");
    Touch("In", true);
    application.Run(0.5);
    EXPECT_TRUE(IsThere("Lantern"));
    Touch("Out", false);
    application.Run(0.5);
    EXPECT_FALSE(IsThere("Lantern"));
    Touch("In", true);
    // Leaving comes before any frame has run, so the pending load must not bring the scene in
    // later.
    Touch("Out", false); // before the scene is loaded
    application.Run(0.5);
    EXPECT_FALSE(IsThere("Lantern"));
    Touch("In", true);
    // The last object added is the loader, and switching it off must cancel the load or remove the
    // scene too.
    added.back()->SetActive(false);
    application.Run(0.5);
    EXPECT_FALSE(IsThere("Lantern"));
}

TEST_F(TestScenes, AFigureWalksToWhereItsFilmBegins)
{
    AddObjects(R"([{"name": "There", "position": [8, 0, 0]}, {"name": "Zone", "ColliderTriggerModel": {}},
        {"name": "Film", "TimelineDirector": {"timeline": "ShipGrows/Flight", "playsOnEnable": false}},
        {"name": "Walker", "position": [4, 0, 0], "NavMeshAgent": {}, "Animator": {}, "children": [{"name": "Looks"}],
            "components": [{"type": "_TestMoving", "_agent": ".", "_animator": ".", "renderer": "./Looks"}]},
        {"name": "Manager", "components": [{"type": "_TestCutsceneManager", "_playableDirector": "Film", "_krakenTrigger": "Zone",
            "_activatorLayer": ["Ignore Raycast"], "_movingTarget": "There", "_moving": "Walker"}]}])");
    application.Run(3);
    EXPECT_NEAR(SceneManager::Current().FindByName("Walker")->GetTransform().Position().x, 8, 0.7f);
    const auto film = SceneManager::Current().FindByName("Film")->GetComponent<TimelineDirector>();
    // Arriving is not enough to start the film. It waits for the player to enter the zone.
    EXPECT_FALSE(film->IsPlaying());
    Touch("Zone", true);
    EXPECT_TRUE(film->IsPlaying());
    EXPECT_FALSE(IsThere("Looks"));
}

TEST_F(TestScenes, SettingsSwitchWhatIsMeasuredAndWhatReports)
{
    AddObjects(R"([{"name": "Hands", "FPWeaponEnablerDisabler": {"_objectsToExclude": ["Hands/Gloves"]},
        "children": [{"name": "Musket"}, {"name": "Gloves"}]}])");
    const Ref<EditorGameSettings> settings = EditorGameSettings::Instance();
    std::string error;
    ASSERT_TRUE(Json::Read(R"({"_enableFPWeapons": false})", *settings, error)) << error;
    application.RunFrame();
    // Weapons switched off in the settings stay visible until the performance test is on as well,
    // and Gloves are left out of the hiding.
    EXPECT_TRUE(IsThere("Musket"));
    settings->SetIsPerformanceTest(true);
    application.RunFrame();
    EXPECT_FALSE(IsThere("Musket"));
    EXPECT_TRUE(IsThere("Gloves"));
    settings->SetIsPerformanceTest(false);
    application.RunFrame();
    EXPECT_TRUE(IsThere("Musket"));

    settings->enableAnalitics = false;
    for (const bool isDevelopment : {false, true})
    {
        Device::Current().isDevelopmentBuild = isDevelopment;
        AddObjects(
            R"([{"name": "Reporter"}, {"name": "Silence", "DebugAnaliticsDisabler": {"objectsToDisable": ["Reporter"]}}])");
        EXPECT_EQ(IsThere("Reporter"), !isDevelopment);
        // Removes the reporter of the first round, which would otherwise be found in the second
        // and hide the result.
        if (!isDevelopment)
            DestroyNow(SceneManager::Current().FindByName("Reporter"));
    }
}

TEST_F(TestScenes, AnArrowShakesWhatItHits)
{
    const auto added = AddObjects(
        R"([{"name": "House", "position": [0, 0, 10], "DamagedEffectAnimation": {"animatedTransform": "./Walls"},
            "children": [{"name": "Walls"}, {"name": "Roof", "position": [0, 2, 0], "BoxCollider": {"size": [4, 0.4, 4]}}]},
        {"name": "Arrow", "position": [0, 3, 10], "SphereCollider": {"radius": 0.1}, "Rigidbody": {}, "ArrowTestDamager": {}}])");
    const Ref<Transform> walls = added[0]->GetTransform().Find("Walls");
    const Vector3 rest = walls->LocalScale();
    float shake = 0;
    // The top of the roof is at 2.2 and the arrow's lowest point at 2.9, so it falls 0.7 before it
    // hits. The largest change is kept, because the walls may be at rest again by the last frame.
    for (int frame = 0; frame < 90; ++frame)
    {
        application.RunFrame();
        shake = std::max(shake, Math::Distance(walls->LocalScale(), rest));
    }
    EXPECT_GT(shake, 0.05f);
}
