/*
 * Tests when encounters start, stay, end and come back, what they announce and mark, and that
 * their places on the main island keep clear of story ways, enemy posts, treasure digs and camps.
 * EncountersTest looks up the model and waits for navigation; the tests then start encounters
 * themselves or let a restart bring them. SaveAndRestart saves, begins a new run and calls Begin
 * again, so whatever a test uses after it has to be looked up anew. The placement test stands
 * apart: it loads the island and only measures distances.
 */
#include "activities/encounters/EncountersModel.h"
#include "activities/encounters/SpawnPoints.h"
#include "activities/treasure_hunt/TreasureHuntPlace.h"
#include "control/WorldTest.h"
#include "core/ids/EnvironmentSceneID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/IHealth.h"
#include "core/pools/Cachepool.h"
#include "creatures/enemies/EnemyContext.h"
#include "creatures/enemies/EnemyDamageReciver.h"
#include "creatures/Posts.h"
#include "creatures/spawning/EnemiesCamp.h"
#include "engine/device/Device.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "items/world/LootObject.h"
#include "persistence/StorageModel.h"
#include "quests/map/Quest.h"
#include "story/quests/notifications/QuestNotificationsModel.h"
#include "story/quests/QuestsModel.h"
#include "ui/localization/LocalizationModel.h"
#include "world/markers/TokensModel.h"
#include "world/markers/TokenTarget.h"

using namespace Game;
using namespace Game::Encounters;
using testing::ElementsAre;

TEST(SmartDice, StreaksMoveItsChance)
{
    ApplicationSettings settings;
    Application application(settings);
    ProgressiveSmartDice dice(0.5f, 0.25f);
    std::vector<float> chances;
    // Each draw is held against the chance: 0.9 misses 0.5 and lifts it to 0.75, 0.9 misses 0.75
    // and lifts it to 1, 0.5 hits and brings it back to the starting 0.5, and 0.2 hits again and
    // lowers it to 0.25.
    application.GetRandom().Script({0.9, 0.9, 0.5, 0.2});
    for (int i = 0; i < 4; ++i)
    {
        dice.GetRollResult();
        chances.push_back(dice.Chance());
    }
    EXPECT_THAT(chances, ElementsAre(0.75f, 1.0f, 0.5f, 0.25f)); // two failures, two successes
}

namespace
{
class EncountersTest : public WorldTest
{
protected:
    EncountersTest() { Begin(); }

    void Begin()
    {
        model = Find<EncountersModel>();
        WaitForWays();
    }
    void WaitForWays()
    {
        // Waits for 900 frames at most, and goes on without a failure if navigation is still
        // building then. Being ready isn't enough, as a rebuild may be under way. The further
        // second runs in either case.
        for (int i = 0; i < 900 && (!Navigation::Current().IsReady() || Navigation::Current().IsBuilding()); ++i)
            application.RunFrame();
        application.Run(1);
    }
    void SaveAndRestart()
    {
        // Saving comes first, as the new run knows only what was stored.
        Find<Core::Storage::StorageModel>()->SaveChanged();
        Restart();
        WaitUntilLoaded();
        Begin();
    }
    void GoTo(EnvironmentSceneID scene)
    {
        scenes->TransitionToEnvironment(scene, true);
        WaitUntilLoaded();
        WaitForWays();
    }
    static std::vector<Ref<AI::Arborix::EnemyContext>> Alive(std::string_view pool)
    {
        std::vector<Ref<AI::Arborix::EnemyContext>> found;
        // A creature counts if its pool object has the asked name, isn't back in the pool and has
        // no parent. The context may sit below the pool object, so the search goes upwards. A
        // beaten creature can still count until it is pooled.
        for (const auto& context : SceneManager::Current().FindObjectsOfType<AI::Arborix::EnemyContext>())
            if (const auto pooled = context->GetGameObject().GetComponentInParent<Core::Pools::PoolObject>();
                pooled && pooled->poolName == pool && !pooled->isPooled && !pooled->GetTransform().Parent())
                found.push_back(context);
        return found;
    }
    // The messages beside the task within the next seconds.
    std::set<std::string> News()
    {
        // Looks 30 times, half a second apart, so one call takes 15 seconds of game time. The set
        // keeps each text once and in alphabetical order; it tells neither how often nor in which
        // order the messages came. A message shown only between two looks is missed.
        std::set<std::string> news;
        for (int i = 0; i < 30; ++i)
        {
            if (const auto line = Find<Models::QuestNotificationsModel>(); line->IsShown())
                news.insert(line->Message());
            application.Run(0.5);
        }
        news.erase(Find<Models::QuestsModel>()->StageDescription());
        return news;
    }
    static void Hit(const Ref<AI::Arborix::EnemyContext>& enemy, float damage, const Ref<GameObject>& from)
    {
        enemy->GetGameObject().GetComponentInChildren<AI::Arborix::EnemyDamageReciver>(true)->Damage(damage, from);
    }

    Ref<EncountersModel> model;
};

// Where the story leads the player, metre by metre: to each place of a quest from the one before, and from the ship.
std::map<std::string, std::vector<Vector3>> StoryWays(const Scene& island)
{
    Navigation& navigation = Navigation::Current();
    const Vector3 home = SceneManager::Current().FindByName("Arrival/Start")->GetTransform().Position();
    std::map<std::string, std::vector<Vector3>> ways;
    const auto walk = [&](const Vector3& from, const Vector3& to, std::vector<Vector3>& way)
    {
        // Both ends are moved to a walkable point within 6 metres. If either has none, the path
        // stays empty, the loop below doesn't run and the way gets no points.
        NavMeshPath path;
        const auto start = navigation.SamplePosition(from, 6), end = navigation.SamplePosition(to, 6);
        if (start && end)
            navigation.CalculatePath(*start, *end, path);
        // Adds points less than a metre apart: the share grows by 1 / (distance + 1), so corners 3
        // metres apart give steps of 0.25 and points at 0, 0.75, 1.5 and 2.25 metres. The path's
        // last corner is left out. The added 1 also keeps the division valid when two corners
        // coincide.
        for (std::size_t i = 1; i < path.corners.size(); ++i)
            for (float share = 0; share < 1; share += 1 / (Math::Distance(path.corners[i], path.corners[i - 1]) + 1))
                way.push_back(glm::mix(path.corners[i - 1], path.corners[i], share));
    };
    for (const auto& root : island.Roots())
        for (const auto& quest : root->GetComponentsInChildren<QuestSystem::Map::Quest>(true))
        {
            Vector3 last = home;
            for (const auto& mark : quest->GetGameObject().GetComponentsInChildren<TokenTarget>(true))
            {
                const Vector3 place = mark->GetTransform().Position();
                // Two ways lead to each mark, since the player may come straight from home instead
                // of from the mark before. For a quest's first mark both are the same, which only
                // repeats points.
                for (const Vector3& from : {last, home})
                    walk(from, place, ways[quest->Name()]);
                last = place;
            }
        }
    return ways;
}
} // namespace

// Guests wait at sockets until they are beaten, and strangers come at portals. Whoever follows the story, fights
// somebody or digs for a treasure meets neither.
TEST_F(CoreScene, EncountersWaitApartFromTheStorysWaysAndFromOtherTrouble)
{
    application.Scenes().Load("MainIsland", LoadMode::Additive);
    application.Run(0.2);
    const Ref<Scene> island = application.Scenes().Find("MainIsland");
    std::vector<Post> guests;
    for (const auto& provider :
         application.Scenes().FindObjectOfType<SpecialEncounterSpawnPointProvider>()->GetFreeSokets())
        guests.push_back(
            PostOf("crab_boss", dynamic_cast<const Component&>(*provider))); // sees farther than the others
    // Without this minimum, a provider with few or no free sockets would let the loops below pass
    // with hardly anything checked.
    ASSERT_GE(guests.size(), 12u);

    // Here the reach of the enemy's post counts, as it would join the fight. The next two checks
    // use the guest's reach, which is that of a crab_boss at every socket.
    for (const Post& guest : guests)
        for (const Post& post : PostsIn(*island))
            EXPECT_GT(Math::Distance(guest.place, post.place), post.reach) << post.name << " joins at " << guest.name;
    for (const auto& treasure : application.Scenes().FindObjectsOfType<TreasureHuntPlace>())
        for (const Post& guest : guests)
            EXPECT_GT(Math::Distance(guest.place, treasure->GetTransform().Position()), guest.reach)
                << guest.name << " sees who digs " << treasure->Name();
    for (const auto& [name, way] : StoryWays(*island))
        for (const Post& guest : guests)
            EXPECT_TRUE(std::ranges::none_of(
                way, [&](const Vector3& place) { return Math::Distance(guest.place, place) <= guest.reach; }))
                << guest.name << " sees the way to " << name;

    for (const auto& portal : application.Scenes().FindObjectsOfType<EncounterPortal>())
        for (const auto& camp : application.Scenes().FindObjectsOfType<OpenWorld::EnemiesCamp::EnemiesCampController>())
            for (const Ref<SpawnPointProvider>& end :
                 portal->GetGameObject().GetComponentsInChildren<SpawnPointProvider>())
                EXPECT_GT(
                    Math::Distance(end->GetTransform().Position(), camp->GetTransform().Position()),
                    camp->GetComponent<SphereCollider>()->Radius())
                    << camp->Name() << " wakes at portal " << portal->Name();
}

TEST_F(EncountersTest, ADuelTurnsOnAnIntruder)
{
    const auto duel = model->LocationEncounters().at(2);
    duel->Init(Place() + Vector3(20, 0, 0));
    EXPECT_TRUE(duel->IsActive());
    const auto fighters = Alive("skeleton_warrior");
    ASSERT_EQ(fighters.size(), 2u);
    const auto wants = [&](std::size_t who) { return fighters[who]->AttackPlayer(); };
    // Exactly one fighter goes for the player at first. The other still holds back after 0.45
    // seconds and has joined after 0.55, so the delay has to lie between the two.
    const bool firstJoins = wants(0) != wants(1);
    EXPECT_TRUE(firstJoins);
    application.Run(0.45);
    EXPECT_NE(wants(0), wants(1));
    application.Run(0.1);
    EXPECT_TRUE(wants(0) && wants(1));

    // One point of damage to one fighter takes the right to attack from both at once; both have it
    // back 0.15 seconds later.
    Hit(fighters[0], 1, player->GetGameObject());
    EXPECT_FALSE(fighters[0]->HaveRightToAttackPlayer() || fighters[1]->HaveRightToAttackPlayer());
    application.Run(0.15);
    EXPECT_TRUE(fighters[0]->HaveRightToAttackPlayer() && fighters[1]->HaveRightToAttackPlayer());

    duel->DeInit(); // gone at once, and no loot
    EXPECT_TRUE(Alive("skeleton_warrior").empty());
    EXPECT_FALSE(duel->IsActive());
    EXPECT_TRUE(duel->isCooldown());
    EXPECT_FALSE(duel->CanOccure());
    EXPECT_EQ(log.Count(LogLevel::Exception), 0);
}

TEST_F(EncountersTest, NoEncounterStopsANewcomerOnTheWayToTheVillage)
{
    const auto passEveryPortal = [this]
    {
        // Every portal is entered three times, so the first expectation also covers repeated
        // visits. The second needs just one encounter that is active at the end.
        for (int round = 0; round < 3; ++round)
            for (const auto& portal : application.Scenes().FindObjectsOfType<EncounterPortal>())
                portal->OnPlayerEnterZone();
        return std::ranges::any_of(model->LocationEncounters(), &IEncounter::IsActive);
    };
    EXPECT_FALSE(passEveryPortal());
    const auto quests = Find<Models::QuestsModel>();
    quests->ActivateQuest(quests->GetQuest(20), 10);
    EXPECT_TRUE(passEveryPortal());
}

TEST_F(EncountersTest, UnbeatenBoarsStayThroughARestartAndAJourney)
{
    SaveAndRestart(); // there are no encounters on the day of the tutorial
    ASSERT_EQ(Alive("boar").size(), 2u);
    // The boars may move about, so up to 40 metres from this place still count as home.
    const Vector3 home = Alive("boar")[0]->GetTransform().Position();
    const auto isHome = [&]
    { return Alive("boar").size() == 2 && Math::Distance(Alive("boar")[0]->GetTransform().Position(), home) < 40; };
    SaveAndRestart();
    EXPECT_TRUE(isHome());
    GoTo(EnvironmentSceneID::Church);
    EXPECT_TRUE(Alive("boar").empty());
    GoTo(EnvironmentSceneID::MainIsland);
    EXPECT_TRUE(isHome());

    const auto boars = model->SpecialEncounters().at(3);
    EXPECT_TRUE(boars->IsActivated());
    for (const auto& boar : Alive("boar"))
        Hit(boar, 10000, player->GetGameObject());
    application.Run(5);
    EXPECT_FALSE(boars->IsActivated());
    EXPECT_TRUE(boars->isCooldown());
    SaveAndRestart();
    EXPECT_TRUE(Alive("boar").empty());
    // Moves the last spawn far into the past, so that the cooldown is over when the next run
    // starts. The change has to be saved to reach that run, which SaveAndRestart does.
    for (const auto& saved : application.Scenes().FindObjectsOfType<SpecialEncounterModel>())
        saved->SetLastSpawnTimeTicks(1); // long ago
    SaveAndRestart();
    EXPECT_EQ(Alive("boar").size(), 2u);
    model->Reset();
    EXPECT_TRUE(Alive("boar").empty());
}

TEST_F(EncountersTest, AClockThatWasSetBackMakesNobodyWaitLonger)
{
    const auto duel = model->LocationEncounters().at(2);
    const auto turnClock = [](double hours)
    { Device::Current().SetUtcNow(Device::Current().UtcNow() + TimeSpan::FromSeconds(hours * 3600)); };
    // The duel ends ten days ahead of the clock that is set afterwards. Counting plainly from that
    // time would keep it waiting for 240 hours more, yet half an hour must be enough.
    turnClock(24 * 10);
    duel->Init(Place() + Vector3(20, 0, 0));
    duel->DeInit();
    turnClock(-24 * 10);
    EXPECT_TRUE(duel->isCooldown());
    turnClock(0.5);
    EXPECT_FALSE(duel->isCooldown());
}

TEST_F(EncountersTest, AKingLeavesHisTreasure)
{
    SaveAndRestart();
    const auto chests = [&] { return application.Scenes().FindObjectsOfType<LootObject>().size(); };
    const auto before = chests();
    const auto king = model->SpecialEncounters().at(0);
    king->Init(Place() + Vector3(15, 0, 0));
    const auto crabs = Alive("crab_boss");
    ASSERT_EQ(crabs.size(), 1u);
    Hit(crabs[0], 100000, player->GetGameObject());
    application.Run(2);
    EXPECT_GT(chests(), before);
    EXPECT_FALSE(king->IsActivated());
    EXPECT_TRUE(king->isCooldown());
}

TEST_F(EncountersTest, GuestsAreAnnouncedAfterTheTaskAndMarkedUntilTheyAreBeaten)
{
    SaveAndRestart();
    const auto marked = [&]
    {
        application.Run(0.1);
        // Multisets of x, rounded to whole metres, let markers and guests be compared without
        // pairing them one by one; two at the same x still count as two.
        std::multiset<long> places;
        for (const TokenData& token : Find<Models::TokensModel>()->Tokens())
            if (token.IsAside())
                places.insert(std::lround(token.position.x));
        return places;
    };
    const auto guests = [&]
    {
        std::multiset<long> places;
        for (const char* const kind : {"crab_boss", "crab_normal_chestbody"})
            for (const auto& guest : Alive(kind))
                if (!guest->GetGameObject().GetComponentInChildren<IHealth>(true)->IsDead())
                    places.insert(std::lround(guest->GetTransform().Position().x));
        return places;
    };
    const auto quests = Find<Models::QuestsModel>();
    const auto line = Find<Models::QuestNotificationsModel>();
    quests->ActivateQuest(Assets::Current().Find<QuestSystem::Data::QuestData>("MainQuests/Flag"), 10);
    // For 4.8 seconds after the quest begins, the line must show the task alone. The index in the
    // message tells at which tenth of a second it didn't.
    for (int i = 0; i < 48; ++i, application.Run(0.1))
        ASSERT_EQ(line->Message(), quests->StageDescription()) << i;
    EXPECT_EQ(guests().size(), 3u);
    EXPECT_EQ(marked(), guests());
    for (const auto& crab : Alive("crab_normal_chestbody"))
        Hit(crab, 100000, player->GetGameObject());
    EXPECT_EQ(marked(), guests());
    EXPECT_EQ(marked().size(), 1u);
    const std::string crabs =
        Find<Models::LocalizationModel>()->GetString(LocalizationKeyID::Activity_SpecialEncounter_chestCrab_1);
    EXPECT_EQ(News().count(crabs), 0u) << "they are beaten already";

    GoTo(EnvironmentSceneID::Church);
    EXPECT_THAT(marked(), testing::IsEmpty());
    GoTo(EnvironmentSceneID::MainIsland);
    EXPECT_EQ(marked().size(), 1u);
    SaveAndRestart();
    EXPECT_EQ(marked().size(), 1u);
}

TEST_F(EncountersTest, OnlyNewArrivalsAreAnnounced)
{
    const auto quests = Find<Models::QuestsModel>();
    quests->ActivateQuest(Assets::Current().Find<QuestSystem::Data::QuestData>("MainQuests/Flag"), 10);
    application.Run(1);
    // Activation alone brings no creature: the encounter is already activated on the first day,
    // though no crab_boss stands there yet.
    EXPECT_TRUE(model->SpecialEncounters().front()->IsActivated());
    EXPECT_TRUE(Alive("crab_boss").empty()) << "on the day of the tutorial";
    SaveAndRestart();
    EXPECT_EQ(Alive("crab_normal_chestbody").size(), 2u);
    const auto texts = Find<Models::LocalizationModel>();
    // These are compared with the sorted set from News, so they have to stand here in the
    // alphabetical order of their texts.
    const auto areNews = ElementsAre( // one after another, and only once for both crabs with chests
        texts->GetString(LocalizationKeyID::Activity_SpecialEncounter_chestCrab_1),
        texts->GetString(LocalizationKeyID::Activity_SpecialEncounter_crabBoss_1));
    EXPECT_THAT(News(), areNews);
    SaveAndRestart();
    EXPECT_THAT(News(), testing::IsEmpty());

    GoTo(EnvironmentSceneID::Church);
    for (const auto& saved : application.Scenes().FindObjectsOfType<SpecialEncounterModel>())
        saved->Reset(); // as if they had been beaten long ago
    GoTo(EnvironmentSceneID::MainIsland);
    EXPECT_THAT(News(), areNews);

    model->Reset();
    // The quests found at the start of the test belong to the run before the restarts, so the
    // model is looked up again.
    Find<Models::QuestsModel>()->SetStage();
    EXPECT_THAT(News(), areNews);
}
