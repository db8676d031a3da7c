/*
 * Loads the game's scenes and measures whether they can be played: things rest on the ground,
 * paths reach the landmarks, creatures and arrivals have suitable places, and nobody gets stuck on
 * land, in water or in nooks. Most tests load a scene on top of the core scene, run a moment so
 * that it can start, find objects by their names in the scene, and then move agents or the player
 * step by step. Renaming or moving such objects can therefore break a test. Several tests also
 * count what they have examined, so that an empty search can't pass as success.
 */
#include "activities/encounters/SpawnPoints.h"
#include "control/combat/IDamageable.h"
#include "control/player/PlayerRespawnPoints.h"
#include "control/scenes/EnvironmentSceneLoader.h"
#include "control/WorldTest.h"
#include "creatures/health/EnemyHealthModel.h"
#include "creatures/Posts.h"
#include "creatures/spawning/EnemiesCamp.h"
#include "creatures/spawning/SpawnPlace.h"
#include "engine/camera/Camera.h"
#include "engine/camera/VirtualCamera.h"
#include "engine/files/Json.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/navigation/Navigation.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/physics/CharacterController.h"
#include "engine/physics/Layers.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Terrain.h"
#include "engine/render/Drawing.h"
#include "engine/render/Renderer.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/world/DropModels.h"
#include "story/quests/data/QuestData.h"
#include "story/quests/SideQuestsModel.h"
#include "world/interactables/RequiredItemsObject.h"
#include "world/interactables/Teleport.h"
#include "world/mineables/MinebleFractureObject.h"
#include "world/mineables/ResourceSaver.h"

namespace
{
// The game's own scenes, as they are delivered.
class Island : public CoreScene, public testing::WithParamInterface<const char*>
{
protected:
    // The scene is added to the core scene rather than replacing it. The terrain can only be
    // looked up after loading.
    Island()
    {
        application.Scenes().Load(GetParam(), LoadMode::Additive);
        application.Run(0.1);
        ground = application.Scenes().FindObjectOfType<Terrain>();
    }
    // SampleHeight counts from the terrain's own base. With the terrain at -5 and a sample of 7,
    // the ground is at 2.
    float GroundAt(const Vector3& place) const
    {
        return ground->GetTransform().Position().y + ground->SampleHeight(place);
    }
    // Throws on an unknown name, so a renamed object shows up by name in the test's output instead
    // of as a null reference.
    Vector3 PlaceOf(std::string_view name) const
    {
        const Ref<GameObject> object = application.Scenes().FindByName(name);
        if (!object)
            throw std::runtime_error("there is no " + std::string(name));
        return object->GetTransform().Position();
    }

    Ref<Terrain> ground;
};
// Each TEST_P below runs once per scene, with the scene's name as the suffix of the test.
INSTANTIATE_TEST_SUITE_P(
    Scenes, Island, testing::Values("MainIsland", "Church"), [](const auto& name) { return name.param; });
} // namespace

TEST_P(Island, EveryTreeAndRockIsSaved)
{
    using Game::MinebleFractureObject;
    for (const auto& resource : application.Scenes().FindObjectsOfType<MinebleFractureObject>(true))
        EXPECT_TRUE(resource->GetGameObject().GetComponentInParent<Game::ResourceSaver<MinebleFractureObject>>())
            << resource->Name() << " would be whole again each time";
}

TEST_P(Island, NothingFloatsAndNothingIsBuried)
{
    int things = 0;
    // Compares the box of the first renderer with the ground below the thing's origin. With ground
    // at 2, the bottom may be no higher than 2.05 and the top no lower than 2.08. Things without a
    // renderer are skipped and not counted.
    const auto expectOnGround = [&](const Transform& thing)
    {
        const Ref<Renderer> shown = thing.GetGameObject().GetComponentInChildren<Renderer>(true);
        if (!shown)
            return;
        ++things;
        const Bounds bounds = shown->GetBounds();
        const float height = GroundAt(thing.Position());
        EXPECT_LE(bounds.center.y - bounds.extents.y, height + 0.05f) << thing.Name() << " floats";
        EXPECT_GE(bounds.center.y + bounds.extents.y, height + 0.08f) << thing.Name() << " is buried";
    };
    for (const auto& thing : application.Scenes().FindObjectsOfType<Game::RequiredItemsObject>(true))
        expectOnGround(thing->GetTransform());
    for (const char* group : {"Plants", "Landmarks", "Story places"})
    {
        const Ref<GameObject> found = application.Scenes().FindByName(group);
        if (!found)
            continue; // the church has no such places
        const Transform& all = found->GetTransform();
        for (int i = 0; i < all.ChildCount(); ++i)
            expectOnGround(*all.Child(i));
    }
    // Holds for each scene on its own, so even the church needs more than 300 things with a
    // renderer.
    EXPECT_GT(things, 300);
}

// Switching on a wide zone, as each night does, takes long if it has to check everything inside. On the layer
// "Player Zone" it only checks the player.
TEST_P(Island, WideZonesHoldNobodyButThePlayer)
{
    int zones = 0;
    for (const auto& zone : application.Scenes().FindObjectsOfType<BoxCollider>(true))
    {
        // The collider's size is scaled to the world before its area is measured. A zone of 40 by
        // 30 metres has 1200 and is checked, one of 30 by 30 has 900 and isn't. Its height plays
        // no part.
        const Vector3 size = zone->Size() * zone->GetTransform().LossyScale();
        const std::string& layer = Layers::LayerToName(zone->GetGameObject().Layer());
        if (!zone->IsTrigger() || size.x * size.z < 1000 || layer == "Water")
            continue;
        ++zones;
        EXPECT_EQ(layer, "Player Zone") << zone->GetGameObject().Name();
    }
    EXPECT_GT(zones, 0);
}

TEST_P(Island, ThePlayerCanWalkFromTheStartToEveryLandmark)
{
    const std::vector<std::string_view> island{
        "Arrival/Shelter",
        "Bridge",
        "Gates/Church door/Point",
        "Landmarks/SummitFlag",
        "Landmarks/MineProps",
        "Landmarks/Barrel",
        "Landmarks/Lighthouse",
        "Landmarks/StandingStone1",
        "Landmarks/Signpost at the fork",
        "Landmarks/RuinTower/Weapons in the tower",
        "Landmarks/RuinTemple/Chest in the temple",
        "Landmarks/RuinHut/Food in the hut",
        "Finds/Shovel",
        "Story places/Castle/Skull east",
        "Story places/Fish rack",
        "Story places/Battery/Tent",
        "Story places/Totem",
        "Story places/Vault",
    };
    const std::vector<std::string_view> church{"Gates/Door/Point", "Landmarks/Bench 3", "Landmarks/Grave4"};
    if (const Ref<GameObject> lock = application.Scenes().FindByName("Portal/Lock"))
        lock->SetActive(false); // as the story does
    application.Run(0.1);
    Navigation& navigation = Navigation::Current();
    const Vector3 start = PlaceOf("Arrival/Start");
    // The parameter is compared as a string_view, since two const char pointers would be compared
    // by address.
    for (const std::string_view name : GetParam() == std::string_view("Church") ? church : island)
    {
        // Landmarks are solid, so the path leads to a walkable point within 5 metres of the
        // landmark, not to its centre.
        const std::optional<Vector3> target = navigation.SamplePosition(PlaceOf(name), 5);
        ASSERT_TRUE(target) << name << " stands where nobody can";
        NavMeshPath path;
        EXPECT_TRUE(navigation.CalculatePath(start, *target, path));
        // A path can be found and still end halfway, so the status is checked as well as the
        // result.
        EXPECT_EQ(path.status, NavMeshPath::Status::Complete) << "no way to " << name;
    }
}

TEST_F(CoreScene, CreaturesOfTheIslandAppearOnWalkableGround)
{
    application.Scenes().Load("MainIsland", LoadMode::Additive);
    application.Run(0.1);
    const Vector3 start = application.Scenes().FindByName("Arrival/Start")->GetTransform().Position();
    // A place is lost if there is none, if no path to it is found, or if the path from the start
    // doesn't reach it completely. The order matters: the place is only read once it is known to
    // exist.
    const auto isLost = [&](const std::optional<Vector3>& place)
    {
        NavMeshPath path;
        return !place || !Navigation::Current().CalculatePath(start, *place, path) ||
               path.status != NavMeshPath::Status::Complete;
    };
    // One call would show only one point of a socket, so each is asked 50 times.
    for (const auto& socket : application.Scenes().FindObjectsOfType<Game::Encounters::SpawnPointProvider>())
        for (int attempt = 0; attempt < 50; ++attempt)
            EXPECT_FALSE(isLost(socket->TryGetValidSpawnPoint()))
                << socket->GetTransform().Parent()->GetGameObject().Name();
    const Transform& posts = application.Scenes().FindByName("Creatures")->GetTransform();
    for (int i = 0; i < posts.ChildCount(); ++i)
        for (const Ref<Component>& spawner : posts.Child(i)->GetGameObject().GetComponents<Component>())
        {
            // Written as JSON, any component can be asked for its radii without knowing its class.
            // Those with neither radius are passed over below.
            const JsonDocument data(Json::Write(*spawner));
            const auto herd = static_cast<float>(data.Root()["_radius"].Number());
            const auto single = static_cast<float>(data.Root()["randomPointRadius"].Number());
            if (herd + single == 0)
                continue;
            // The sums work because one of the two radii is expected to be 0. A herd radius of 10
            // gives the arguments 10 and 15, a single radius of 10 gives 10 and 11.
            for (int attempt = 0; attempt < 100; ++attempt)
                EXPECT_FALSE(isLost(
                    Game::SpawnPlace(posts.Child(i)->Position(), herd + single, herd * 1.5f + single * 1.1f).ground))
                    << posts.Child(i)->GetGameObject().Name();
        }
}

// A player arrives through gates, from the dead, and by the way home.
TEST_F(CoreScene, NobodyArrivesInSightOfAnEnemy)
{
    for (const char* const name : {"MainIsland", "Church", "Waterfall", "Mine"})
    {
        application.Scenes().Load(name, LoadMode::Additive);
        application.Run(0.1);
        const std::vector<Post> posts = PostsIn(*application.Scenes().Find(name));
        int arrivals = 0;
        // Checks one arrival point against all posts of the loaded scene. The caller's text names
        // the way in, which both the messages and the exception for the church door use.
        const auto expectPeace = [&](const Ref<Transform>& arrival, const std::string& way)
        {
            if (!arrival)
                return; // this place has no such point
            ++arrivals;
            for (const Post& post : posts)
            {
                const Vector3 view = post.place - arrival->Position();
                const float distance = glm::length(view);
                // The ray starts 1.2 metres above the arrival point and goes no farther than the
                // post. Only terrain and scenery can hide the player, so creatures and triggers
                // don't count as cover.
                const bool isFree = !Physics::Raycast(
                    {arrival->Position() + Math::Up * 1.2f, view}, distance, Layers::MaskOf({"Terrain", "Scenery"}),
                    Triggers::Ignore);
                const bool isShut = way == "Church door" && post.name.starts_with("30/Wolf"); // opens a chapter later
                // One reason is enough: the post is too far off, something stands between, or the
                // door is still shut. A post with a sight of 15 at a distance of 12 passes only by
                // one of the other two.
                EXPECT_TRUE(distance > post.sight || !isFree || isShut)
                    << post.name << " sees who arrives at " << way << " in " << name;
                const bool strolls = post.name.starts_with("Creatures/"); // about under the open sky
                // Cover doesn't help against creatures that wander, so these must be farther away
                // than their reach, whatever stands between.
                EXPECT_TRUE(distance > post.reach || !strolls) << post.name << " is near " << way;
            }
        };
        const SceneManager& scenes = application.Scenes();
        for (const auto& gate : scenes.FindObjectsOfType<Game::EnvironmentSceneLoader>(true))
            expectPeace(gate->PlaceTransform(), gate->Name());
        for (const auto& gate : scenes.FindObjectsOfType<Game::Teleport>(true))
            expectPeace(gate->PlayerSpawnPosition(), gate->GetTransform().Parent()->Name());
        for (const auto& points : scenes.FindObjectsOfType<Game::Models::PlayerRespawnPoints>(true))
        {
            expectPeace(points->InitPlayerPoint(), points->Name());
            expectPeace(points->PointShelter(), points->Name());
            for (const Ref<Transform>& point : points->Points())
                expectPeace(point, points->Name());
        }
        // Arrival points that are null aren't counted, so a scene that has lost its references
        // fails here.
        EXPECT_GE(arrivals, 8) << name;
        // Unloaded before the next one is added, or the search for gates would also find those of
        // the previous scene.
        application.Scenes().Unload(application.Scenes().Find(name));
        application.Run(0.1);
    }
}

// Those of the camps and of the prisoner at the cape. The quest that tells of him begins with the same guards.
TEST_F(WorldTest, GuardsAreThereBeforeThePlayerCanSeeThem)
{
    application.Run(1, slowFrame);
    using Game::OpenWorld::EnemiesCamp::EnemiesCampController;
    for (const auto& camp : application.Scenes().FindObjectsOfType<EnemiesCampController>())
        EXPECT_EQ(camp->AliveEnemiesCount(), 2) << camp->Name();

    const Transform& cage = application.Scenes().FindByName("Story places/Cage")->GetTransform();
    // Looks again at each call: living enemies whose names begin with "zuzado", less than 40
    // metres from the cage. The dead drop out of the result by themselves.
    const auto guards = [&]
    {
        std::vector<Ref<Game::Models::EnemyHealthModel>> found;
        for (const auto& enemy : application.Scenes().FindObjectsOfType<Game::Models::EnemyHealthModel>())
            if (enemy->Name().starts_with("zuzado") && !enemy->IsDead() &&
                Math::Distance(enemy->GetTransform().Position(), cage.Position()) < 40)
                found.push_back(enemy);
        return found;
    };
    auto before = guards();
    ASSERT_EQ(before.size(), 4u);
    // One guard dies before the quest starts and is taken off the expected list. The quest must
    // then neither replace him nor add others.
    before.back()->SetHealth(0); // by an arrow from afar
    before.pop_back();
    const auto quest = Assets::Current().Find<Game::QuestSystem::Data::QuestData>("SideQuests/Rescue");
    Find<Game::Models::SideQuestsModel>()->ActivateQuest(quest);
    application.Run(1, slowFrame);
    // Compares references, so the three must be the very same guards and not fresh ones in their
    // places.
    EXPECT_THAT(guards(), testing::UnorderedElementsAreArray(before));
    // Only the three survivors are killed after the start. The quest has to be complete all the
    // same, so the earlier death must count too.
    for (const auto& guard : before)
        guard->SetHealth(0);
    application.Run(0.2);
    EXPECT_TRUE(Find<Game::Models::SideQuestsModel>()->IsQuestCompleated(quest));
}

// The tiles of the navigation mesh meet at each 16 metres. Agents start right there, on corners of the mesh.
TEST_F(WorldTest, TheGuardsOfTheFirstCampSleepUntilTheyAreStruckOneByOne)
{
    using Game::Models::EnemyHealthModel;
    const auto health = Find<Game::Models::PlayerHealthModel>();
    // Less than 4 metres from the centre of the camp. For ten seconds the guards have to leave the
    // player unhurt even so.
    player->SetPosition({42, 4, -96});
    application.Run(10, slowFrame);
    std::vector<Ref<EnemyHealthModel>> guards;
    for (const Ref<EnemyHealthModel>& enemy : EnemyHealthModel::All())
        if (Math::Distance(enemy->GetTransform().Position(), {45, 3.5f, -98}) < 10)
            guards.push_back(enemy);
    ASSERT_EQ(guards.size(), 2u);
    EXPECT_EQ(health->Health(), health->HealthMax());

    // Taken before the blow, since the sleeper's place is later compared exactly: a single step
    // would fail the test.
    const Vector3 other = guards[1]->GetTransform().Position();
    // The smallest blow will do, but it has to name the player as its source. The struck guard
    // must hurt the player, while the other stays where he lies.
    guards[0]->GetComponent<IDamageable>()->Damage(1, player->GetGameObject());
    application.Run(10, slowFrame);
    EXPECT_LT(health->Health(), health->HealthMax());
    EXPECT_EQ(guards[1]->GetTransform().Position(), other);
}

TEST_F(CoreScene, NobodyStandsStillWhereTilesOfTheMeshMeet)
{
    application.Scenes().Load("MainIsland", LoadMode::Additive);
    application.Run(0.1);
    // Multiplying by this drops the height, so slopes don't count as distance.
    constexpr Vector3 flat(1, 0, 1);
    Navigation& navigation = Navigation::Current();
    // Takes the distance to the nearest multiple of 16. For 33 that is 32, a metre away, so no;
    // 32.0005 lies on the line.
    const auto isOnLine = [](float place) { return std::abs(place - std::round(place / 16) * 16) < 0.001f; };
    struct Trip
    {
        Ref<NavMeshAgent> agent;
        Vector3 goal, place;
    };
    std::vector<Trip> trips;
    // The returned test holds references to both points, so it may only be used while the path
    // they belong to is unchanged. It is called at once, within the same condition.
    const auto isNear = [](const Vector3& start, const Vector3& goal)
    {
        return [&](const Trip& trip) // another agent would be in the way
        { return Math::Distance(trip.place, start) < 2 || Math::Distance(trip.goal, goal) < 2; };
    };
    // A fixed seed gives the same trips in each run, so a failure can be repeated.
    Random random(3);
    for (int i = 0; i < 20'000; ++i)
    {
        // Start and goal lie on opposite sides of the middle, up to 20 metres from it along each
        // axis.
        const Vector3 middle(random.Range(-150.0f, 150.0f), 5, random.Range(-150.0f, 150.0f));
        const Vector3 way(random.Range(-20.0f, 20.0f), 0, random.Range(-20.0f, 20.0f));
        NavMeshPath path;
        navigation.CalculatePath(middle - way, middle + way, path);
        // Only inner corners count, neither the start nor the goal. Written as i + 1 < size, the
        // condition also holds off an empty path, where size - 1 would wrap around to a huge
        // number.
        for (std::size_t i = 1; i + 1 < path.corners.size(); ++i)
            if ((isOnLine(path.corners[i].x) || isOnLine(path.corners[i].z)) &&
                std::ranges::none_of(trips, isNear(path.corners[i], path.corners.back())))
            {
                GameObject& object = GameObject::Make("agent");
                object.GetTransform().SetPosition(path.corners[i]);
                trips.push_back({object.AddComponent<NavMeshAgent>(), path.corners.back(), path.corners[i]});
            }
    }
    // Trips too close to earlier ones are dropped, so this shows that enough of the many attempts
    // remain.
    EXPECT_GT(trips.size(), 400u);
    application.RunFrame();
    for (const Trip& trip : trips)
    {
        trip.agent->speed = 1.3f;
        trip.agent->SetDestination(trip.goal);
    }
    for (int frame = 0; frame < 180; ++frame)
    {
        application.RunFrame(1.0 / 30);
        for (Trip& trip : trips)
        {
            // std::exchange stores the new place and hands back the last one. At 1.3 metres per
            // second a frame covers about 0.04 metres, so half a metre can't be walking.
            const Vector3 before = std::exchange(trip.place, trip.agent->Position());
            EXPECT_LT(Math::Distance(trip.place * flat, before * flat), 0.5f)
                << "a leap from " << before.x << ", " << before.z;
        }
    }
    // After the 6 seconds above, each trip's place stays as it was in the last frame. These 2
    // seconds allow about 2.6 metres of walking, against which the stored place is then compared.
    application.Run(2);
    // An agent passes if it has moved more than half a metre since then or is already within 1.5
    // metres of its goal, where it may rightly stand.
    for (const auto& [agent, goal, place] : trips)
        EXPECT_TRUE(Math::Distance(agent->Position(), place) > 0.5f || agent->RemainingDistance() < 1.5f)
            << place.x << ", " << place.z << " to " << goal.x << ", " << goal.z;
}

TEST_F(CoreScene, WhoeverCrossesTheBridgeStaysOnItsBoards)
{
    application.Scenes().Load("MainIsland", LoadMode::Additive);
    application.Run(0.1);
    std::vector<Ref<NavMeshAgent>> agents;
    for (int i = 0; i < 12; ++i)
    {
        GameObject& object = GameObject::Make("agent");
        // Three columns, one metre between rows. Agent 4 starts at x -75 and z -4.
        object.GetTransform().SetPosition({-76 + i % 3, 2.5f, -static_cast<float>(i)});
        agents.push_back(object.AddComponent<NavMeshAgent>());
    }
    application.RunFrame();
    for (int i = 0; i < 12; ++i)
        agents[static_cast<std::size_t>(i)]->SetDestination({-91 + i, 3, 28});
    int onBoards = 0;
    for (int frame = 0; frame < 360; ++frame)
    {
        application.RunFrame(1.0 / 20);
        for (const Ref<NavMeshAgent>& agent : agents)
        {
            const Vector3 place = agent->Position();
            RaycastHit hit;
            // Looks down from 3 metres above the agent. If the first thing below isn't the bridge,
            // the agent is still on land or has already crossed, and the frame doesn't count for
            // it.
            if (!Physics::Raycast({place + Vector3(0, 3, 0), {0, -1, 0}}, hit) || hit.collider->Name() != "Bridge")
                continue;
            ++onBoards;
            EXPECT_NEAR(place.y, hit.point.y, 0.35f) << place.x << ", " << place.z;
        }
    }
    // Twelve agents over 360 frames give at most 4320 samples. Without this bound the test would
    // also pass if nobody ever set foot on the bridge.
    EXPECT_GT(onBoards, 200);
}

// 54 walks of 25 seconds, straight ahead. Each ends in the sea, when its time is over, in the gate to the church, or
// where the player is stuck and can't get away to the side either.
TEST_F(CoreScene, StraightWalksAreBlockedOnlyByImpassableThings)
{
    application.Scenes().Load("MainIsland", LoadMode::Additive);
    application.Run(0.1);
    const Ref<CharacterController> player = Find<Sundrift::PlayerEventHandler>()->GetComponent<CharacterController>();
    const Ref<Terrain> ground = application.Scenes().FindObjectOfType<Terrain>();
    application.Scenes().FindByName("Creatures")->SetActive(false); // a chicken may stand in the way
    constexpr float frame = 1 / 30.0f, speed = 4.5f;
    constexpr Vector3 flat(1, 0, 1);
    // Walks for one frame, 0.15 metres forward and about 0.17 down, which keeps the player on
    // slopes. It returns how far the player really came, so an obstacle shows as a shorter way
    // than asked for.
    const auto step = [&](float heading)
    {
        const Vector3 from = player->Position();
        player->Move(Math::FromEuler(0, heading, 0) * Vector3(0, -5 * frame, speed * frame));
        return player->Position() - from;
    };
    const Vector3 gate = application.Scenes().FindByName("Gates/Church door")->GetTransform().Position();
    int heldUp = 0;
    for (const char* place : {"Arrival/Start", "Arrival/Shelter", "Gates/Church door/Point"})
        for (float heading = 0; heading < 360; heading += 20)
        {
            Vector3 start = application.Scenes().FindByName(place)->GetTransform().Position();
            // The height comes from the terrain, with a little to spare, so that no walk begins
            // inside the ground.
            start.y = ground->GetTransform().Position().y + ground->SampleHeight(start) + 0.1f;
            player->GetTransform().SetPosition(start);
            float stillFor = 0;
            // Ends after 25 seconds, after a whole second of standing still, or once the player is
            // below -1, in the sea.
            for (float time = 0; time < 25 && stillFor < 1 && player->Position().y > -1; time += frame)
            {
                const Vector3 way = step(heading);
                // Standing still means less than a twentieth of a full step, 0.0075 metres along
                // the ground. One better frame sets the clock back to 0, so slow sliding along a
                // rock doesn't count as being stuck.
                stillFor = std::hypot(way.x, way.z) < 0.05f * speed * frame ? stillFor + frame : 0;
            }
            const Vector3 end = player->Position();
            // Less than a second of standing still means that time or the sea ended the walk. Only
            // the rest are looked at more closely, except in front of the church gate.
            if (stillFor < 1 || Math::Distance(end, gate) < 2)
                continue;
            ++heldUp;
            const Vector3 ahead = Math::FromEuler(0, heading, 0) * Vector3(0, 0, 1);
            // Tries one second to either side, each time from the same spot. An open way would
            // bring the player 3.9 metres ahead at 30 degrees and 2.25 at 60, both beyond the
            // limit, so the test fails where a small detour would have led on.
            for (const float turn : {-60.0f, -30.0f, 30.0f, 60.0f})
            {
                player->GetTransform().SetPosition(end);
                for (float time = 0; time < 1; time += frame)
                    step(heading + turn);
                EXPECT_LT(
                    glm::dot(player->Position() - end, ahead), 1.25f) // enough for a hut whose door is beside the way
                    << "from " << place << " towards " << heading << ", at " << testing::PrintToString(end);
            }
        }
    // Being stopped for good is allowed, but only for a few of the 54 walks.
    EXPECT_LE(heldUp, 4);

    // The player can climb the bank below the way to the summit.
    player->GetTransform().SetPosition({93.2f, 13, 34.4f});
    // Heading 290 points mostly towards smaller x. Four free seconds would lead from 93.2 to about
    // 76, so 84 leaves room for a slow climb.
    for (float time = 0; time < 4; time += frame)
        step(290);
    EXPECT_LT(player->Position().x, 84);

    // The player climbs to the summit from the south, where rock hides the way.
    player->GetTransform().SetPosition({27, 9.7f, 10});
    // The bends have height 0 because the player's place is flattened before it is compared. A
    // bend that isn't reached in 9 seconds is given up and the next one tried, so only the height
    // at the end decides.
    for (const Vector3& bend :
         {Vector3(26, 0, 14), Vector3(28.5f, 0, 18), Vector3(41, 0, 22.5f), Vector3(49, 0, 31), Vector3(54, 0, 54)})
        for (float time = 0; time < 9 && Math::Distance(player->Position() * flat, bend) > 1; time += frame)
        {
            const Vector3 way = bend - player->Position();
            // The heading is worked out anew in each step, since rocks push the player aside. x
            // comes first in atan2 because heading 0 points along z: a way of (3, 0, 0) gives 90.
            step(glm::degrees(std::atan2(way.x, way.z)));
        }
    EXPECT_GT(player->Position().y, 30);
}

// From all around the island, straight to the nearest land. A rock or a wreck may stand in the way.
TEST_F(CoreScene, SwimmersGetAshoreWithoutAJump)
{
    application.Scenes().Load("MainIsland", LoadMode::Additive);
    application.Run(0.1);
    const Ref<CharacterController> player = Find<Sundrift::PlayerEventHandler>()->GetComponent<CharacterController>();
    const Ref<Terrain> ground = application.Scenes().FindObjectOfType<Terrain>();
    const auto heightAt = [&](const Vector3& place)
    { return ground->GetTransform().Position().y + ground->SampleHeight(place); };
    constexpr float afloat = -1.3f, deep = -1.6f, frame = 1 / 20.0f;
    // Moves the body directly, without the player's own controls. The vertical part pulls it back
    // to floating height, so a bank has to be climbed by the collider alone. The swim ends as soon
    // as the ground below is higher than -0.8.
    const auto expectAshore = [&](const Vector3& start, const Vector3& way, float seconds)
    {
        player->GetTransform().SetPosition(start);
        for (float time = 0; time < seconds && heightAt(player->Position()) < -0.8f; time += frame)
            player->Move((way * 2.5f + Vector3(0, afloat - player->Position().y, 0)) * frame);
        EXPECT_GT(heightAt(player->Position()), -0.8f) << start.x << ", " << start.z;
    };
    int swims = 0;
    for (float x = -180; x <= 180; x += 3)
        for (float z = -180; z <= 180; z += 3)
        {
            const Vector3 start(x, afloat, z);
            // Skips land and shallows: a swim starts only where the bottom is at least 0.3 metres
            // below the swimmer.
            if (heightAt(start) > deep)
                continue;
            std::optional<Vector3> way;
            // Takes the first of twelve directions with dry land 4 metres away. Points farther out
            // find none and are skipped.
            for (float turn = 0; turn < 360 && !way; turn += 30)
                if (const Vector3 out = Math::FromEuler(0, turn, 0) * Math::Forward;
                    heightAt(start + out * 4.0f) > 0.2f)
                    way = out;
            RaycastHit thing;
            const int things = Layers::MaskOf({"Default", "Scenery"});
            // Sweeps a ball of half a metre along the way, a metre above the start. Whatever it
            // meets is a rock or a wreck to swim around, not a fault of the shore.
            if (!way || Physics::SphereCast({start + Math::Up, *way}, 0.5f, thing, 5, things, Triggers::Ignore))
                continue;
            ++swims;
            expectAshore(start, *way, 4);
        }
    EXPECT_GT(swims, 20);
    // These swims are given by hand and skip the sweep, since the way out below the planks is just
    // what is tested. 15 seconds are enough for 37.5 metres.
    for (const float z : {-43.5f, -43.0f, -42.5f}) // below the fishers' jetty
        expectAshore({-159.5f, afloat, z}, {1, 0, 0}, 15);
    for (const float x : {6.2f, 7.5f, 8.5f, 9.2f}) // and below the dock
        expectAshore({x, afloat, -145}, {0, 0, 1}, 15);
}

// Places where a player slides in between a rock and a wall that leans over him.
TEST_F(WorldTest, AJumpLeadsOutOfEveryNook)
{
    const std::pair<EnvironmentSceneID, Vector3> nooks[] = {
        {EnvironmentSceneID::Waterfall, {5.907f, 2.266f, -53.623f}}, // behind the stalagmites at the entrance
        {EnvironmentSceneID::Mine, {-20.069f, 14.747f, 10.036f}},    // below the road
    };
    for (const auto& [scene, nook] : nooks)
    {
        scenes->TransitionToEnvironment(scene, true);
        // The player may only be placed once the scene is there, because the nook belongs to it.
        WaitUntilLoaded();
        player->SetPosition(nook);
        Press(Key::W);
        int jumps = 0;
        // Ends once the player is 2 metres away, or with jumps at 60, which the check below takes
        // as being stuck.
        while (Math::Distance(Place(), nook) < 2 && ++jumps < 60)
        {
            // Steps of 100 degrees go 100, 200, 300, 40 and so on, so 18 different headings are
            // tried before one returns.
            player->SetRotation(Math::FromEuler(0, static_cast<float>(jumps) * 100, 0));
            Find<Vantor3D::CameraSettings>()->LookAhead();
            Press(Key::Space);
            application.Run(0.5, slowFrame);
            // The key has to be up for a frame, so that the next press counts as a new jump.
            Release(Key::Space);
            application.RunFrame(slowFrame);
        }
        Release(Key::W);
        EXPECT_LT(jumps, 60) << NameOf(scene);
    }
}

TEST_F(CoreScene, WhoeverSlidesIntoTheCornerOfTheKnightsWalksOutAgain)
{
    application.Scenes().Load("Church", LoadMode::Additive);
    application.Run(0.1);
    const auto player = Find<Sundrift::PlayerEventHandler>();
    const auto body = player->GetComponent<CharacterController>();
    const auto walk = [&](float heading, float seconds)
    {
        constexpr float step = 1 / 60.0f, speed = 5, fall = 2;
        const Vector3 way = Math::FromEuler(0, heading, 0) * Vector3(0, 0, speed);
        for (float time = 0; time < seconds; time += step)
            body->Move((way - Vector3(0, fall, 0)) * step);
        return player->GetTransform().Position();
    };
    const Vector3 crypt = application.Scenes().FindByName("Crypt")->GetTransform().Position();
    // Slides into the corner in two walks of up to 3 metres, first straight, then at 45 degrees.
    // Where the second one ends is the corner to be tested.
    player->SetPosition(crypt + Vector3(34.6f, 3.3f, 14));
    walk(0, 0.6f);
    const Vector3 corner = walk(45, 0.6f);
    float farthest = 0;
    for (float heading = 0; heading < 360; heading += 45)
    {
        player->SetPosition(corner);
        // Each of the eight headings starts from the corner again. A free walk would cover 3.5
        // metres, and it is enough if one heading gets beyond 1.5.
        farthest = std::max(farthest, Math::Distance(walk(heading, 0.7f), corner));
    }
    EXPECT_GT(farthest, 1.5f);
}

TEST_P(Island, EveryKindOfTreeAndRockGivesAllThatItHolds)
{
    // Takes the place of whatever would receive the dropped items. It only adds up their counts
    // and hands back no object.
    struct Hands : Object
    {
        int count = 0;
        Ref<GameObject> Take(Game::Models::DropItemModel::Item item, const Vector3&, bool, bool)
        {
            count += item->Count();
            return {};
        }
    };
    const auto hands = Create<Hands>();
    Find<Game::Models::DropItemModel>()->OnItemDropFloating.Add(hands.get(), &Hands::Take);
    std::map<std::string, Ref<Game::MinebleFractureObject>> kinds; // one of each
    const Transform& plants = application.Scenes().FindByName("Plants")->GetTransform();
    // The kind is the name up to its first space, so "Palm3 7" and "Palm3 12" are both "Palm3",
    // and emplace keeps the first one found. A name without a space is taken whole.
    for (int i = 0; i < plants.ChildCount(); ++i)
        if (const Ref<Game::MinebleFractureObject> found = plants.Child(i)->GetComponent<Game::MinebleFractureObject>())
            kinds.emplace(found->GetGameObject().Name().substr(0, found->GetGameObject().Name().find(' ')), found);
    EXPECT_GE(kinds.size(), 8u);
    for (const auto& [kind, object] : kinds)
    {
        // Read before the first blow, as the total that the dropped items must add up to.
        const float amount = object->Amount();
        hands->count = 0;
        for (int blow = 0; blow < 30 && object->ResourceValue() > 0; ++blow)
        {
            // Both purposes at once, so the same blow works on trees and on rocks.
            object->OnToolHit({}, {}, {{Sundrift::ToolPurpose::CutWood, 1}, {Sundrift::ToolPurpose::BreakRocks, 1}});
            application.RunFrame();
        }
        EXPECT_EQ(object->ResourceValue(), 0) << kind << " stands for ever";
        EXPECT_EQ(static_cast<float>(hands->count), amount) << kind;
    }
    // The log also covers the loading in the constructor, so faults found there are reported here.
    EXPECT_FALSE(log.Contains("data/scenes")) << "a fault in a scene file";
    EXPECT_FALSE(log.Contains("templates/world")) << "a fault in a template";
}

TEST_P(Island, GrassLeavesSticksAndSmallStonesInSight)
{
    Transform& eye = GameObject::Make("Eye").AddComponent<Camera>().GetTransform();
    const Transform& plants = application.Scenes().FindByName("Plants")->GetTransform();
    int around = 0;
    for (int i = 0; i < plants.ChildCount(); ++i)
    {
        const std::string& name = plants.Child(i)->GetGameObject().Name();
        if (!name.starts_with("Sticks ") && !name.starts_with("Stones "))
            continue;
        const Vector3 place = plants.Child(i)->Position();
        // The eye has to look from near each heap, since the test examines what is drawn, not what
        // the scene holds.
        eye.SetPosition(place + Vector3(0, 3, -10));
        // The fourth column of the matrix is the instance's position. Only instances that aren't
        // solid count, within 3 metres of the heap: one at 2 metres passes, one at 1 metre covers
        // the heap and fails.
        for (const Render::Instance& shown : Drawing::Current().Look().world.instances)
            if (const float away = glm::distance(Vector3(shown.matrix[3]), place); !shown.isSolid && away < 3)
            {
                EXPECT_GT(away, 1.2f) << name;
                ++around;
            }
    }
    // If nothing at all grew near the heaps, the check above would never have run.
    EXPECT_GT(around, 0) << "nor do they lie in bald circles";
}

TEST_F(WorldTest, ClosedBuildingsBehindThePlayerDontBlockTheView)
{
    const auto scaffold = [&](const char* house)
    { return application.Scenes().FindByName(house)->GetTransform().Find("Scaffold"); };
    const Ref<Transform> closed[] = {
        application.Scenes().FindByName("Hut of the fishers")->GetTransform(), scaffold("Village/House 1"),
        scaffold("Village/Town hall")};
    for (const Ref<Transform>& thing : closed)
    {
        SCOPED_TRACE(thing->Parent()->Name() + "/" + thing->Name());
        // The scaffolds may be switched off at this point of the story, so each thing is switched
        // on before its collider is measured.
        thing->GetGameObject().SetActive(true);
        // Half the depth of the collider and 0.6 metres more puts the player just outside. He then
        // looks the same way as the building faces, which leaves it between him and the camera.
        const float away = thing->GetGameObject().GetComponent<Collider>()->GetBounds().extents.z + 0.6f;
        player->SetPosition(thing->Position() + thing->Forward() * away + Vector3(0, 0.5f, 0));
        player->SetRotation(thing->Rotation());
        Find<Vantor3D::CameraSettings>()->LookAhead();
        application.Run(1);
        EXPECT_EQ(thing->GetGameObject().GetComponentInChildren<MeshRenderer>()->Vanished(), 1);
    }
}

TEST_F(WorldTest, WhoeverIsInTheLighthouseSeesItsWalls)
{
    const Transform& tower = application.Scenes().FindByName("Landmarks/Lighthouse")->GetTransform();
    player->SetPosition(tower.Position() + Vector3(0, 0.2f, 0));
    // The counterpart to the closed buildings: the camera may be outside the tower at any of the
    // eight headings, yet the walls must stay fully visible.
    for (float heading = 0; heading < 360; heading += 45)
    {
        player->SetRotation(Math::FromEuler(0, heading, 0));
        Find<Vantor3D::CameraSettings>()->LookAhead();
        application.Run(0.5);
        EXPECT_EQ(tower.GetGameObject().GetComponent<MeshRenderer>()->Vanished(), 0) << heading;
    }
}

// Its steps may be on the other side.
TEST_F(WorldTest, ALeapLeadsOutOfTheSeaOntoTheDock)
{
    constexpr float afloat = -1.3f, deck = 0.75f;
    // One leap from each of three sides, with headings that point at the dock. The first tuple
    // sets the type for the two lists after it.
    for (const auto& [x, z, heading] : {std::tuple(2.0f, -143.5f, 90.0f), {8, -150, 0}, {14, -143.5f, 240}})
    {
        player->SetPosition({x, afloat, z});
        player->SetRotation(Math::FromEuler(0, heading, 0));
        Find<Vantor3D::CameraSettings>()->LookAhead();
        Press(Key::W);
        Press(Key::Space);
        for (int frame = 0; frame < 300 && Place().y < deck; ++frame)
            application.RunFrame(slowFrame);
        Release(Key::Space);
        Release(Key::W);
        // With both keys released the player has half a second to come down. This tells standing
        // on the deck from merely passing its height in a leap.
        application.Run(0.5);
        EXPECT_GT(Place().y, deck - 0.1f) << x << ", " << z;
    }
}

TEST_F(WorldTest, ASwimmerBelowTheDockIsSeen)
{
    player->SetPosition({8, -0.6f, -143});
    player->SetRotation(Math::FromEuler(0, 270, 0));
    Find<Vantor3D::CameraSettings>()->LookAhead();
    application.Run(2);
    // Shows that the player is still below the deck. Otherwise the distance of the camera would
    // say nothing about the planks.
    EXPECT_LT(Place().y, 0.5f);
    EXPECT_GT(Math::Distance(Camera::Main()->GetTransform().Position(), Place()), 4) << "its planks hold the eye";
}

// The player stands in front of an object of the island and hits or takes it, without turning the view.
TEST_F(WorldTest, TheRightToolGathersEachResourceOfTheIsland)
{
    struct Row
    {
        std::string kind, tool, item;
        float distance;
    };
    // The distance is for a thing of scale 1 and grows with it. Plants that are simply picked are
    // tried with the pickaxe in hand, which must not get in the way.
    const Row rows[] = {
        {"Leafy1", "tool_hatchet_stone", "Wood", 1.2f},
        {"Palm3", "tool_hatchet_stone", "Wood", 1.2f},
        {"Rock2", "tool_pickaxe_stone", "Stone", 1.6f},
        {"OreRock", "tool_pickaxe_stone", "Metal_Ore", 1.6f},
        {"AppleBush", "tool_pickaxe_stone", "food_apple", 1.3f},
        {"Stones", "tool_pickaxe_stone", "Stone", 0.8f},
        {"Sticks", "tool_pickaxe_stone", "Wood", 1.2f},
        {"Mushrooms", "tool_pickaxe_stone", "food_mushroom", 1.2f},
        {"Coconut", "tool_pickaxe_stone", "food_coconut", 1.6f},
    };
    const Ref<Terrain> ground = application.Scenes().FindObjectOfType<Terrain>();
    const Ref<FreeLookCamera> camera = application.Scenes().FindObjectOfType<FreeLookCamera>();
    const Transform& plants = application.Scenes().FindByName("Plants")->GetTransform();
    application.Scenes().FindByName("Creatures")->SetActive(false); // a creature may stand in the way
    // The player will stand on the side of smaller z. The ground there may differ by less than
    // 0.25 metres over 2 metres, and a ball of 1 metre where the player and the view will be must
    // be empty.
    const auto isFlat = [&](const Vector3& place)
    {
        const float height = ground->SampleHeight(place);
        return std::abs(ground->SampleHeight(place - Vector3(0, 0, 2)) - height) < 0.25f &&
               Physics::OverlapSphere(place + Vector3(0, 1.4f, -2.5f), 1, Layers::Visible).empty();
    };
    for (const Row& row : rows)
    {
        Ref<Transform> thing;
        // Takes the first of its kind with room in front. The space after the kind keeps "Rock2"
        // from also matching a name like "Rock21".
        for (int i = 0; i < plants.ChildCount() && !thing; ++i)
            if (plants.Child(i)->GetGameObject().Name().starts_with(row.kind + " ") &&
                isFlat(plants.Child(i)->Position()))
                thing = plants.Child(i);
        ASSERT_TRUE(thing) << row.kind;
        // Cells count from 0, so cell 1 is the one that the key 2 chooses below.
        Find<Game::Models::HotBarModel>()->ItemsContainer().SetCell(
            1, Find<Game::Models::ItemsDB>()->GetItem(row.tool).Id, 1);
        Press(Key::Digit2);
        application.Run(0.1);
        Release(Key::Digit2);

        // For a Rock2 of scale 1.5 this is 2.4 metres in front, so that larger things are hit at
        // their surface too.
        Vector3 place = thing->Position() - Vector3(0, 0, row.distance * thing->LocalScale().x);
        place.y = ground->GetTransform().Position().y + ground->SampleHeight(place) + 0.1f;
        player->SetPosition(place);
        // No rotation at all, which looks along z, straight at the thing. The camera is turned the
        // same way and snaps there, as the click depends on the view.
        player->SetRotation(Quaternion(1, 0, 0, 0));
        camera->x.value = 0;
        camera->Snap();
        application.Run(0.5);
        const auto count = [&] { return Find<Game::Models::InventoryOperationsModel>()->GetItemCount(row.item); };
        // Counted before the click, because tools and earlier rows may already have left some of
        // the item in the bag.
        const int before = count();
        Click();
        application.Run(4); // the swing, and the bag's flight to the player
        EXPECT_GT(count(), before) << row.item << " from " << thing->GetGameObject().Name();
    }
}
