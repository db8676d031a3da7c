/*
 * Plays changes of scene in the loaded world, through gates and by direct calls, and checks what
 * surrounds them: time, input, the loading view, the player's place and the save. A change raises
 * its events of leaving and stops time, then the scene loads and streams in. After a further pause
 * time and input return, and the events of arrival follow. The tests step into this course with
 * short runs to look at one moment, or wait for its end; a restart in between shows what has
 * already been saved. Other tests break the course, with a damaged scene, a lost save folder or an
 * attack, and check that nothing stays blocked.
 */
#include "base/shelter/ShelterAttackModeModel.h"
#include "control/player/PlayerRespawnPoints.h"
#include "control/scenes/EnvironmentSceneLoader.h"
#include "control/scenes/EnvironmentTransitions.h"
#include "control/WorldTest.h"
#include "core/ids/EnvironmentSceneID.h"
#include "core/ids/ViewConfigID.h"
#include "core/injection/InjectionMapper.h"
#include "engine/animation/TimelineDirector.h"
#include "engine/camera/Camera.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Streaming.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/views/state/ViewsLayerModels.h"
#include "ui/views/ViewsSystem.h"
#include "world/time/GameTimeModel.h"

using namespace Game::Models;
using Game::EnvironmentSceneLoader;
using Game::Providers::EnvironmentTransition;
using testing::ElementsAre;

namespace
{
// Records the events of a change of scene, each with the active scene and the speed of time.
class Diary : public Object
{
public:
    // Keeps a reference to the model, which therefore has to outlive the diary.
    explicit Diary(PlayerScenesModel& scenes) : _scenes(scenes)
    {
        scenes.OnPreEnvironmentChange.Add(this, &Diary::OnPreChange);
        scenes.OnEnvironmentChange.Add(this, &Diary::OnChange);
        scenes.OnPreEnvironmentLoaded.Add(this, &Diary::OnPreLoaded);
        scenes.OnEnvironmentLoaded.Add(this, &Diary::OnLoaded);
    }
    std::vector<std::string> lines;

private:
    void OnPreChange() { Write("leaves "); }
    void OnChange() { Write("goes to "); }
    void OnPreLoaded() { Write("is about to see "); }
    void OnLoaded() { Write("sees "); }
    // The scene is read when the event is raised, so "leaves MainIsland" followed by "goes to
    // Church" also proves that the active scene changes between the two events.
    void Write(const char* what) { lines.push_back(what + std::string(NameOf(_scenes.ActiveEnvironmentSceneID()))); }

    PlayerScenesModel& _scenes;
};
} // namespace

class Travel : public WorldTest
{
protected:
    static Ref<EnvironmentTransition> Named(const char* place)
    {
        return Assets::Current().Find<EnvironmentTransition>(place);
    }
    // The gate of the loaded scene that stands at this place.
    static Ref<EnvironmentSceneLoader> GateAt(const char* place)
    {
        // Gates are matched by the place asset they share with Named, not by object name. The
        // result is empty if the loaded scenes have no such gate.
        for (const auto& gate : SceneManager::Current().FindObjectsOfType<EnvironmentSceneLoader>())
            if (gate->Place() == Named(place))
                return gate;
        return {};
    }
    void WalkThrough(const Ref<EnvironmentSceneLoader>& gate)
    {
        // Sets the player into the gate and then 1.5 metres beyond it, in the gate's own space, so
        // it works however the gate is turned. The short run after each place gives the gate time
        // to notice.
        for (const float z : {0.0f, 1.5f})
        {
            player->SetPosition(gate->GetTransform().TransformPoint({0, 0, z}));
            application.Run(0.05);
        }
    }
    // Walks straight through the gate along its axis, from there to as far on the other side. During an attack on the
    // shelter a gate puts back whom it would take elsewhere.
    bool IsTaken(const Ref<EnvironmentSceneLoader>& gate, float x, float fromZ, Key pace)
    {
        // A negative fromZ starts in front, facing along the gate's z axis; a positive one starts
        // behind, turned by 180 degrees. x shifts the path sideways.
        player->SetPosition(gate->GetTransform().TransformPoint({x, 0.3f, fromZ}));
        player->SetRotation(gate->GetTransform().Rotation() * Math::FromEuler(0, fromZ < 0 ? 0 : 180, 0));
        Find<Vantor3D::CameraSettings>()->LookAhead();
        Press(pace);
        Press(Key::W);
        bool isPutBack = false;
        for (int frame = 0; frame < 120 && !isPutBack; ++frame)
        {
            const Vector3 before = Place();
            application.RunFrame(slowFrame);
            // A jump of more than a metre within one frame is taken as being put back, since
            // walking covers less. The loop gives up after 120 frames.
            isPutBack = glm::distance(Place(), before) > 1;
        }
        // Both keys are released and a frame is run, so the next walk begins without input left
        // over from this one.
        Release(Key::W);
        Release(pace);
        application.RunFrame();
        return isPutBack;
    }
    float DistanceTo(const Ref<Transform>& point) const { return glm::distance(Place(), point->Position()); }
    bool IsInputBlocked() { return Find<ViewsInputModel>()->InputBlocked(); }

    const float pause = scenes->PauseTimeAfterSceneLoaded;
};

TEST_F(Travel, ThroughTheGateToTheChurchAndBack)
{
    EXPECT_TRUE(IsThere("MainIsland"));
    EXPECT_EQ(Time::TimeScale(), 1);
    EXPECT_EQ(log.Count(LogLevel::Error) + log.Count(LogLevel::Exception), 0);
    Diary diary(*scenes);

    WalkThrough(GateAt("Places/Church door"));
    EXPECT_THAT(diary.lines, ElementsAre("leaves MainIsland", "goes to Church"));
    EXPECT_EQ(Time::TimeScale(), 0);
    EXPECT_TRUE(IsInputBlocked());
    EXPECT_TRUE(Find<Game::Views::ViewsSystem>()->IsShow(ViewConfigID::ScenesTransition));
    // Frames go on while time stands still, so loading is awaited frame by frame.
    while (!IsThere("Church"))
        application.RunFrame();
    EXPECT_FALSE(IsThere("MainIsland"));
    // The player arrives at the gate on the other side, which is found by its own place asset.
    EXPECT_LT(DistanceTo(GateAt("Places/Church")->PlaceTransform()), 0.1f);

    application.RunFrame();
    const Vector3 view = Camera::Main()->GetTransform().Forward();
    EXPECT_GT(glm::dot(view, player->GetTransform().Forward()), 0.8f) << "the player looks into the church";

    // Looks at both sides of the pause's end: 0.07 seconds before it time still stands, and 0.2
    // seconds later it runs.
    application.Run(pause - 0.07);
    EXPECT_EQ(Time::TimeScale(), 0);
    application.Run(0.2);
    EXPECT_EQ(Time::TimeScale(), 1);
    EXPECT_FALSE(IsInputBlocked());
    // Time and input come back before the arrival is announced; the last two events follow within
    // the next half second.
    EXPECT_EQ(diary.lines.size(), 2u);
    application.Run(0.5);
    EXPECT_THAT(
        diary.lines, ElementsAre("leaves MainIsland", "goes to Church", "is about to see Church", "sees Church"));
    EXPECT_FALSE(Find<Game::Views::ViewsSystem>()->IsShow(ViewConfigID::ScenesTransition));

    WalkThrough(GateAt("Places/Church"));
    WaitUntilLoaded();
    EXPECT_TRUE(IsThere("MainIsland"));
    EXPECT_LT(DistanceTo(GateAt("Places/Church door")->PlaceTransform()), 3);
    EXPECT_EQ(log.Count(LogLevel::Error) + log.Count(LogLevel::Exception), 0);
}

TEST_F(Travel, AGateTakesWhoeverWalksInAtItsFrontAndNobodyAtItsBack)
{
    for (const char* place : {"Places/Church door", "Places/Church"})
    {
        const Ref<EnvironmentSceneLoader> gate = GateAt(place);
        // During an attack the gate puts the player back instead of changing the scene, so the
        // same gate can be tried 20 times: five paths, two paces and two sides.
        Find<ShelterAttackModeModel>()->StartAttackMode();
        for (const Key pace : {Key::LeftControl, Key::LeftShift})
            for (const float x : {-1.2f, -0.6f, 0.0f, 0.6f, 1.2f})
            {
                EXPECT_TRUE(IsTaken(gate, x, -3, pace)) << place << " at " << x;
                EXPECT_FALSE(IsTaken(gate, x, 3, pace)) << place << " from behind at " << x;
                const Vector3 end = gate->GetTransform().InverseTransformPoint(Place());
                // After a walk from behind, the player must either still be behind the gate or
                // have passed beside it, more than 1.7 metres from its middle.
                EXPECT_TRUE(end.z > 0 || std::abs(end.x) > 1.7f) << place << " is open behind, at " << x;
            }
        Find<ShelterAttackModeModel>()->FinishAttackMode();
        // GateAt sees only loaded scenes, so the church has to be there before the second round
        // looks for its gate.
        scenes->TransitionToEnvironment(EnvironmentSceneID::Church, Named("Places/Church"));
        WaitUntilLoaded();
    }
}

TEST_F(Travel, TimeStandsStillUntilTheSceneHasStreamedIn)
{
    auto source = std::make_unique<OwnScenes>(std::map<std::string, std::string>{
        {"Church", R"([{"name": "Mapper", "SceneInjectionMapper": {}},
                       {"name": "Nave_Area_1", "StreamingSector": {"size": [900, 900, 900], "scene": "Nave"}}])"},
        {"Nave", R"([{"name": "Altar"}])"}});
    // Holds back the nave, a sector of the church that is streamed in separately. Its size of 900
    // puts the arriving player inside it.
    source->slow = "Nave";
    // The reference stays valid after the move below, as only the ownership passes on and the
    // object stays where it is.
    OwnScenes& own = *source;
    application.Scenes().SetSource(std::move(source));
    scenes->TransitionToEnvironment(EnvironmentSceneID::Church, true);
    application.Run(5);
    EXPECT_TRUE(IsThere("Church"));
    // Five seconds are far from enough: the church itself is there, but time waits for its sector.
    EXPECT_EQ(Time::TimeScale(), 0);
    own.slow.clear();
    // The pause counts from the moment the nave may load, not from the arrival of the church.
    application.Run(pause - 0.05);
    EXPECT_EQ(Time::TimeScale(), 0);
    application.Run(0.2);
    EXPECT_EQ(Time::TimeScale(), 1);
    WaitUntilLoaded();

    scenes->TransitionToEnvironment(EnvironmentSceneID::MainIsland, true);
    WaitUntilLoaded();
    // A streamed sector has to go together with the scene that asked for it.
    EXPECT_FALSE(application.Scenes().Find("Nave"));

    own.slow = "Nave";
    // Without waiting for the sectors, time runs again after the pause although the nave is still
    // held back.
    scenes->WaitForChunksOnLoad = false;
    scenes->TransitionToEnvironment(EnvironmentSceneID::Church, true);
    application.Run(pause + 1);
    EXPECT_TRUE(IsThere("Church"));
    EXPECT_FALSE(IsThere("Nave"));
    EXPECT_EQ(Time::TimeScale(), 1);
}

TEST_F(Travel, AGameThatEndsOnTheWayGoesOnAtTheDestination)
{
    scenes->TransitionToEnvironment(EnvironmentSceneID::Church, Named("Places/Church"));
    // Ends the game just after leaving, so the destination must be in the save before the arrival.
    application.Run(0.05);
    Restart();
    WaitUntilLoaded();
    EXPECT_TRUE(IsThere("Church"));
    EXPECT_LT(DistanceTo(GateAt("Places/Church")->PlaceTransform()), 0.5f);

    // The first start must not use up the saved destination, or this one would lose the way.
    Restart(); // before anything else was saved
    WaitUntilLoaded();
    EXPECT_LT(DistanceTo(GateAt("Places/Church")->PlaceTransform()), 1.5f);

    // A place without a number isn't saved, so a restart uses the scene's own start.
    scenes->TransitionToEnvironment(EnvironmentSceneID::MainIsland, Named("Places/Church"));
    Restart();
    WaitUntilLoaded();
    EXPECT_TRUE(IsThere("MainIsland"));
    const auto points = application.Scenes().FindObjectOfType<PlayerRespawnPoints>();
    EXPECT_LT(DistanceTo(points->InitPlayerPoint()), 3);
}

TEST_F(Travel, ASceneThatPlaysOnArrivalHoldsTheInterfaceToItsEnd)
{
    const Ref<CinematicModel> scene = Find<CinematicModel>();
    scenes->TransitionToEnvironment(EnvironmentSceneID::Church, Named("Places/Church"));
    // A cinematic that ends during loading must not free the input that the loading view still
    // holds. The second one lasts beyond the loading, so the input then hangs on it alone.
    scene->StartCinematic();
    scene->EndCinematic();
    EXPECT_TRUE(IsInputBlocked()) << "the loading view still covers the screen";
    scene->StartCinematic();
    WaitUntilLoaded();
    EXPECT_TRUE(IsInputBlocked());
    // Escape would open the settings if the input were free.
    Tap(Key::Escape);
    EXPECT_FALSE(Find<Game::Views::ViewsSystem>()->IsShow(ViewConfigID::Settings));
    scene->EndCinematic();
    EXPECT_FALSE(IsInputBlocked());
}

TEST_F(Travel, LeavingDuringACutsceneGivesTheControlsBack)
{
    // The director belongs to the scene being left, so the cutscene can't be relied on to end and
    // free the input itself.
    application.Scenes().FindByName("Story places/Beacon is lit")->GetComponent<TimelineDirector>()->Play();
    application.Run(0.5);
    EXPECT_TRUE(IsInputBlocked());
    scenes->TransitionToEnvironment(EnvironmentSceneID::Church, Named("Places/Church"));
    WaitUntilLoaded();
    EXPECT_FALSE(IsInputBlocked());
}

TEST_F(Travel, APlaceThatIsMissingIsNotEntered)
{
    Diary diary(*scenes);
    const Vector3 before = Place();
    struct Ear : Object
    {
        int departures = 0;
        void Hear() { ++departures; }
    };
    const auto ear = Create<Ear>();
    const Ref<EnvironmentSceneLoader> gate = GateAt("Places/Church door");
    gate->OnPreLoadNextEnvironment.Add(ear.get(), &Ear::Hear);
    gate->LoadEnvironmentScene(EnvironmentSceneID::GamePlayTestScene_POI);
    // The refusal comes before the first event, so listeners don't prepare for a journey that
    // doesn't happen.
    EXPECT_EQ(ear->departures, 0);
    EXPECT_TRUE(log.Contains("can't go to GamePlayTestScene_POI"));
    EXPECT_THAT(diary.lines, testing::IsEmpty());
    application.Run(0.5);
    EXPECT_EQ(Time::TimeScale(), 1);
    EXPECT_LT(glm::distance(Place(), before), 0.5f);
    // The restart shows that the refused destination wasn't saved either.
    Restart();
    WaitUntilLoaded();
    EXPECT_TRUE(IsThere("MainIsland"));
}

TEST_F(Travel, AnArrowThroughAGateTakesNobodyAlong)
{
    const Transform& gate = GateAt("Places/Church door")->GetTransform();
    const Ref<GameObject> arrow = AddObjects(R"([{"template": "Arrow"}])").front();
    // Takes the arrow from the front to the back, the way that would take a player along.
    for (const float z : {-2.0f, 0.0f, 2.0f})
    {
        arrow->GetTransform().SetPosition(gate.TransformPoint({0, 1, z}));
        application.Run(0.05);
    }
    EXPECT_EQ(scenes->ActiveEnvironmentSceneID(), EnvironmentSceneID::MainIsland);
}

TEST_F(Travel, ADamagedPlaceLeadsToTheHomeScene)
{
    // Remembered to check that a failed journey restores the size of the region to load.
    const Vector3 region = Find<RegionLoader>()->LoadSize();
    // The text breaks off after "[{", so the scene is found but can't be parsed.
    application.Scenes().SetSource(std::make_unique<OwnScenes>(std::map<std::string, std::string>{{"Church", "[{"}}));
    scenes->TransitionToEnvironment(EnvironmentSceneID::Church, Named("Places/Church"));
    WaitUntilLoaded();
    EXPECT_TRUE(log.Contains("Can't load the scene \"Church\""));
    EXPECT_EQ(Find<RegionLoader>()->LoadSize(), region);
    EXPECT_TRUE(IsThere("MainIsland"));
    EXPECT_EQ(scenes->ActiveEnvironmentSceneID(), EnvironmentSceneID::MainIsland);
    // Whatever the departure stopped must run again after the failure: time, the time of day and
    // the input.
    EXPECT_EQ(Time::TimeScale(), 1);
    EXPECT_FALSE(Find<GameTimeModel>()->IsEnviroTimePaused());
    EXPECT_FALSE(IsInputBlocked());
}

TEST_F(Travel, WhoWasSavedBelowTheGroundWakesOnTopOfIt)
{
    RaycastHit ground;
    // Looks down from 100 metres up and hits only the terrain, as the mask has just that layer's
    // bit. The rest of the test needs this point, hence the assertion.
    ASSERT_TRUE(Physics::Raycast(
        Ray(Place() + Vector3(60, 100, 60), -Math::Up), ground, Physics::Endless, 1 << Layers::Terrain));
    const Vector3 camp = ground.point;
    const auto wakeAt = [&](const Vector3& place)
    {
        player->SetPosition(place);
        // Saved without a frame in between, so physics can't move the player out of the ground
        // first.
        player->SaveCurrentPlayerPosition();
        Restart();
        WaitUntilLoaded();
        application.Run(1);
    };
    for (const float depth : {1.0f, 3.0f, 50.0f})
    {
        wakeAt(camp - Math::Up * depth);
        EXPECT_LT(glm::distance(Place(), camp), 1) << depth;
    }
    wakeAt(camp + Vector3(9000, 0, 0)); // there is no ground at all
    // With no ground to be lifted onto, the player goes to the initial point.
    EXPECT_LT(DistanceTo(application.Scenes().FindObjectOfType<PlayerRespawnPoints>()->InitPlayerPoint()), 3);
}

TEST_F(Travel, TheLoadingViewGoesEvenIfNothingCanBeSaved)
{
    const std::filesystem::path away = saveFolder.string() + " away";
    // With the folder moved away, saving fails during the whole journey. It gets its name back
    // before the checks.
    std::filesystem::rename(saveFolder, away);
    scenes->TransitionToEnvironment(EnvironmentSceneID::Church, Named("Places/Church"));
    WaitUntilLoaded();
    std::filesystem::rename(away, saveFolder);
    EXPECT_TRUE(IsThere("Church"));
    EXPECT_FALSE(IsInputBlocked());
    const auto views = Find<Game::Views::ViewsSystem>();
    EXPECT_FALSE(views->IsShow(ViewConfigID::ScenesTransition));
    EXPECT_TRUE(views->IsShow(ViewConfigID::NoSpaceForSavePopup)); // the popup tells why
}

TEST_F(Travel, OnlyAnArrivalPlacesThePlayer)
{
    scenes->TransitionToEnvironment(EnvironmentSceneID::Church, Named("Places/Church"));
    while (!IsThere("Church"))
        application.RunFrame();
    // Two metres from the place of arrival, so being placed a second time would show.
    const Vector3 elsewhere = Place() + Vector3(2, 0, 0);
    player->SetPosition(elsewhere);
    Find<Core::InjectionModel>()->SetSceneDependenciesInjected(); // as when a part of the scene is streamed in
    EXPECT_EQ(Place(), elsewhere);
}

TEST_F(Travel, AStartOutsideAllZonesGoesOnAfterAWhile)
{
    Restart();
    // The source is replaced right after the restart, before any frame can load the real island.
    // This one has a mapper but no zone that could hold the player.
    application.Scenes().SetSource(std::make_unique<OwnScenes>(
        std::map<std::string, std::string>{{"MainIsland", R"([{"name": "Mapper", "SceneInjectionMapper": {}}])"}}));
    player = Find<Sundrift::PlayerEventHandler>();
    // Fetched by hand, as it is used here before WaitUntilLoaded has run.
    scenes = Find<PlayerScenesModel>();
    // After four seconds the game still waits for a zone; later it gives up, says so in the log
    // and goes on.
    application.Run(4);
    EXPECT_TRUE(scenes->SceneLoading());
    WaitUntilLoaded();
    EXPECT_TRUE(log.Contains("outside all zones"));
}

TEST_F(Travel, AWindowThatOpensOnTheWayHoldsNoArrivalUp)
{
    Restart();
    application.Run(0.1);
    const auto views = Find<Game::Views::ViewsSystem>();
    const auto window = views->Show(ViewConfigID::NoSpaceForSavePopup);
    WaitUntilLoaded();
    EXPECT_FALSE(log.Contains("outside all zones"));
    // The arrival is over, and now only the window holds time. Hiding it lets time run at once,
    // without another frame.
    EXPECT_EQ(Time::TimeScale(), 0);
    views->Hide(window);
    EXPECT_EQ(Time::TimeScale(), 1);
}

TEST_F(Travel, NobodyLeavesDuringAnAttackOnTheShelter)
{
    Diary diary(*scenes);
    const Ref<EnvironmentSceneLoader> gate = GateAt("Places/Church door");
    Find<ShelterAttackModeModel>()->StartAttackMode();
    WalkThrough(gate);
    EXPECT_THAT(diary.lines, testing::IsEmpty());
    // The gate has put the player back at its own place, and no event was raised.
    EXPECT_LT(DistanceTo(gate->PlaceTransform()), 1);
    application.Run(0.5);

    Find<ShelterAttackModeModel>()->FinishAttackMode();
    // The same gate works after the attack, so a refusal leaves nothing behind in it.
    WalkThrough(gate);
    EXPECT_THAT(diary.lines, ElementsAre("leaves MainIsland", "goes to Church"));
}

TEST_F(Travel, ThePlayerStandsWhereTheyStoodWhenTheGameWasSaved)
{
    const auto points = application.Scenes().FindObjectOfType<PlayerRespawnPoints>();
    const Vector3 place = points->InitPlayerPoint()->Position() + Vector3(4, 1, 3);
    player->SetPosition(place);
    application.Run(0.5); // until the player has landed
    const Vector3 stood = Place();
    player->SaveCurrentPlayerPosition();
    // Moves on after saving, so the restart has to return to the saved place and not to the last
    // one.
    player->SetPosition(place + Vector3(9, 0, 0));
    Restart();
    WaitUntilLoaded();
    EXPECT_LT(glm::distance(Place(), stood), 0.6f);

    player->SetPosition({900, 20, 900}); // beyond the end of the sea
    player->SaveCurrentPlayerPosition();
    Restart();
    WaitUntilLoaded();
    // Fetched anew, because the restart replaced the scene that held the earlier points.
    const auto start = application.Scenes().FindObjectOfType<PlayerRespawnPoints>()->InitPlayerPoint();
    EXPECT_LT(glm::distance(Place(), start->Position()), 1.5f);
}
