/*
 * Tests the fishing game from the cast to the fish in the player's bag: bites, fights,
 * interruptions, where the float lands and how a zone refills. The fixture lays out ground and
 * water, fixes the wait for a bite at 5 seconds and scripts the draws of a hook, which makes the
 * length of a fight predictable. TakeRod has to come before Cast; Hook casts by itself and notes
 * hookedAt, from which SecondsOfFight measures. Gauge listens to the tension and tells Fight when
 * to pull. The last two tests do without the fixture.
 */
#include "activities/fishing/FishHealthModel.h"
#include "activities/fishing/FishingModel.h"
#include "activities/fishing/FishingViews.h"
#include "activities/fishing/FishingZone.h"
#include "activities/fishing/MiniGameStateModel.h"
#include "base/building/BuildingModeModel.h"
#include "control/combat/DamageReceivers.h"
#include "control/input/PlayerInput.h"
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerMovementModel.h"
#include "control/WorldTest.h"
#include "core/ids/ViewConfigID.h"
#include "engine/camera/Camera.h"
#include "engine/input/Input.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/LineRenderer.h"
#include "engine/text/Format.h"
#include "items/definitions/ItemsDB.h"
#include "items/definitions/SavableItem.h"
#include "items/PlayerItems.h"
#include "ui/Refusals.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/markers/TokensModel.h"

#include <deque>

using namespace Game;
using namespace Game::Models;
using FishingState = FishingModel::FishingState;

namespace
{
// The state of rod and gauge, as the player reads it.
class Gauge : public Object
{
public:
    void Read(float value) { last = std::exchange(tension, value); }
    // Looks 30 readings ahead by extending the latest change, so it reacts before the tension is
    // far from the middle. Risen from 0.39 to 0.4, it would reach 0.7, so no pull is wanted;
    // fallen from 0.41 to 0.4, it would reach 0.1, so one is.
    bool WantsPull() const { return tension + (tension - last) * 30 < 0.5f; }

private:
    float tension = 0.5f, last = 0.5f;
};

// The events that begin and end a pull, with a key, the mouse and a finger.
std::array<std::pair<WindowEvent, WindowEvent>, 3> Hands()
{
    using Kind = WindowEvent::Kind;
    const Vector2 water(500, 400);
    return {
        {{{.kind = Kind::KeyDown, .key = Key::Q}, {.kind = Kind::KeyUp, .key = Key::Q}},
         {{.kind = Kind::MouseDown, .position = water}, {.kind = Kind::MouseUp, .position = water}},
         {{.kind = Kind::FingerDown, .finger = 1, .position = water},
          {.kind = Kind::FingerUp, .finger = 1, .position = water}}}};
}

// The player stands at the edge of deep water with a fishing rod.
class Fishing : public PlayerItems
{
protected:
    Fishing() { GoFishing(); }

    void GoFishing()
    {
        // The ground's top lies at y 0 and ends at z 4; the zone covers z 5 to 23, with its centre
        // half a metre below the ground's top. The fixed _uuid gives the zone the same identity
        // when it is laid out again after a restart.
        AddObjects(R"([
            {"layer": "Terrain", "position": [0, -0.5, 0], "BoxCollider": {"size": [40, 1, 8]}},
            {"template": "FishingZone", "position": [0, -0.5, 14], "BoxCollider": {"center": [0, 0, 0], "size": [60, 12, 18]},
             "FishingZone": {"_data": {"_uuid": "11112222333344445555666677778888"}}}])");
        fishing = Find<FishingModel>();
        // Equal bounds leave nothing to chance: a bite comes after 5 seconds, and the waits of 5.2
        // seconds in the tests rely on it.
        fishing->biteMinimalWaitTime = fishing->biteMaximalWaitTime = 5;
        minigame = Find<MiniGameStateModel>();
        zone = application.Scenes().FindObjectOfType<FishingZone>();
        gauge = Share<Gauge>();
        fishing->OnTension.Add(gauge.get(), &Gauge::Read);
        application.Run(2);
    }
    void TakeRod()
    {
        hotBar->GetCell(1).SetItem(Make("tool_fishing_rod"));
        Find<HotBarModel>()->Equp(1);
        application.Run(0.2);
    }
    void Cast()
    {
        Tap(Key::Q);
        // Long enough for the float to land: 0.7 seconds after the tap it is still in the air,
        // after 1.6 it lies in the water. The state is biting from then on, even while no fish has
        // bitten yet.
        application.Run(1.6);
    }
    // A fish of 50 health and the given strength, from 0 to 1.
    void Hook(double strength)
    {
        Cast();
        application.Run(5.2);
        // Scripted right before the tap, so that nothing else uses up the draws. The hook takes
        // two, the second of which sets the strength; the check for draws left over notices if it
        // ever takes fewer.
        application.GetRandom().Script({0.0, strength});
        Tap(Key::Q);
        EXPECT_EQ(application.GetRandom().ScriptedDrawsLeft(), 0u);
        EXPECT_EQ(fishing->State(), FishingState::pulling);
        hookedAt = Time::Now();
    }
    double SecondsOfFight()
    {
        // The limit of 60 seconds keeps an endless fight from hanging the tests. The result is
        // then about 60, and the caller's expectation fails.
        while (fishing->State() == FishingState::pulling && Time::Now() < hookedAt + 60)
            application.RunFrame();
        return Time::Now() - hookedAt;
    }
    // Pulls and lets go in turn, to keep the tension in the middle.
    void Fight()
    {
        bool isHeld = false;
        while (fishing->State() == FishingState::pulling && Time::Now() < hookedAt + 60)
        {
            const bool wants = gauge->WantsPull();
            // The exchange returns the former wish, so a key event is sent only on a change and
            // not at each frame.
            if (std::exchange(isHeld, wants) != wants)
                wants ? Press(Key::Q) : Release(Key::Q);
            application.RunFrame();
        }
        if (isHeld)
            Release(Key::Q);
    }
    bool IsOffered() const { return ViewsSystem()->IsShow(ViewConfigID::FishingInit); }
    static Ref<Views::ViewsSystem> ViewsSystem() { return Views::ViewsSystem::Instance(); }
    int Fish() const { return operations->GetItemCount("food_fish_raw"); }
    // Reads the rod's cell and not the player's hand, so it also works after another cell was
    // equipped.
    float Wear() const { return hotBar->GetCell(1).Item()->GetProperty(ItemProperty::Name::Durability)->Float.Current; }

    Ref<FishingModel> fishing;
    Ref<MiniGameStateModel> minigame;
    Ref<FishingZone> zone;
    double hookedAt = 0;
    std::shared_ptr<Gauge> gauge;
};
} // namespace

TEST_F(Fishing, ACastABiteAFightAndAFish)
{
    EXPECT_FALSE(IsOffered());
    TakeRod();
    EXPECT_TRUE(IsOffered());
    EXPECT_EQ(zone->FishCount(), 2);
    const float wear = Wear();

    Hook(0);
    EXPECT_EQ(Heard("FishBite"), 1);
    EXPECT_TRUE(Find<PlayerMovementModel>()->BlockPlayerMovement());
    EXPECT_FALSE(IsOffered());
    const auto splashes = Heard("PlayerStepWater");
    Fight();
    EXPECT_EQ(fishing->State(), FishingState::reciveFish);
    EXPECT_NEAR(Time::Now() - hookedAt, 5, 0.1);
    EXPECT_GE(Heard("PlayerStepWater"), splashes + 4) << "the fish turns, and leaves the water";
    // The zone loses its fish with the catch, but the player gets it only when the show ends,
    // within the next 3 seconds.
    EXPECT_EQ(zone->FishCount(), 1);
    EXPECT_EQ(Fish(), 0);

    application.Run(3);
    EXPECT_EQ(Fish(), 1);
    EXPECT_EQ(Heard("PickUp"), 1);
    EXPECT_EQ(Wear(), wear - 1);
    EXPECT_FALSE(minigame->IsMinigame());
    EXPECT_FALSE(Find<PlayerMovementModel>()->BlockPlayerMovement());
    EXPECT_TRUE(IsOffered());
}

TEST_F(Fishing, NoMarkerCoversTheFish)
{
    const auto areMarkersShown = [] { return ViewsSystem()->IsShow(ViewConfigID::Tokens); };
    Find<TokensModel>()->ShowToken("where fish are", 0, {0, 0, 14});
    TakeRod();
    EXPECT_TRUE(areMarkersShown());
    Hook(0);
    EXPECT_FALSE(areMarkersShown());
    Fight();
    application.Run(3);
    EXPECT_TRUE(areMarkersShown());
}

TEST_F(Fishing, TheArmStaysUpWhenTheFloatLands)
{
    TakeRod();
    Tap(Key::Q);
    // Stops short of the 1.6 seconds that Cast runs, so that the 40 frames take in the landing.
    // The state checked at the end confirms that the float lies in the water by then.
    application.Run(1.4);
    const Ref<Transform> hand = application.Scenes().FindByName("RightArm")->GetTransform().Find("Forearm/Hand");
    const float height = hand->Position().y;
    for (int frame = 0; frame < 40; ++frame)
    {
        application.RunFrame();
        ASSERT_NEAR(hand->Position().y, height, 0.1f) << "frame " << frame;
    }
    EXPECT_EQ(fishing->State(), FishingState::biting);
}

TEST_F(Fishing, FromADockTheFloatLandsBeyondItAndTheLineLiesOverItsEdge)
{
    // The boards reach from z 3 to z 11, hence the 11 that the float has to pass.
    AddObjects(R"([{"layer": "Scenery", "position": [0, -0.1, 7], "BoxCollider": {"size": [6, 0.2, 8]}}])");
    const auto passesBoards = [this]
    {
        // Each piece between two neighbouring points gets a ray of its own length, so a hit on any
        // of them means that the drawn line cuts through something solid.
        const auto& points = application.Scenes().FindObjectOfType<LineRenderer>()->points;
        for (std::size_t i = 1; i < points.size(); ++i)
            if (const Vector3 way = points[i] - points[i - 1];
                Physics::Raycast({points[i - 1], way}, glm::length(way), fishing->FishingBottomMask, Triggers::Ignore))
                return true;
        return false;
    };
    TakeRod();
    Cast();
    EXPECT_EQ(fishing->State(), FishingState::biting);
    EXPECT_GT(fishing->FishingPoint().z, 11);
    // These 50 steps of 0.1 seconds and the 0.2 after them make up the 5.2 seconds until the bite,
    // with the line watched all along. Nobody pulls in the fight that follows, so the fish is lost
    // and the last loop ends.
    for (int i = 0; i < 50; ++i)
    {
        application.Run(0.1);
        EXPECT_FALSE(passesBoards()) << i;
    }
    application.Run(0.2);
    Tap(Key::Q);
    EXPECT_EQ(fishing->State(), FishingState::pulling);
    for (; fishing->State() == FishingState::pulling; application.Run(0.1))
        EXPECT_FALSE(passesBoards());
}

TEST_F(Fishing, TheFloatLandsWhereABarrelOnTheDockDoesntHideIt)
{
    // The barrel spans x -0.4 to 1.2 and z 9.6 to 10.4 near the end of the dock, right in the way
    // of a look straight ahead.
    AddObjects(R"([
        {"layer": "Scenery", "position": [0, -0.1, 7], "BoxCollider": {"size": [6, 0.2, 8]}},
        {"position": [0.4, 0.25, 10], "BoxCollider": {"size": [1.6, 0.5, 0.8]}}])");
    TakeRod();
    Cast();
    ASSERT_EQ(fishing->State(), FishingState::biting);
    const Vector3 eye = Camera::Main()->GetTransform().Position();
    const Vector3 sight = fishing->FishingPoint() - eye;
    RaycastHit hit;
    // The name is read only if the expectation fails, and then the ray has hit something.
    EXPECT_FALSE(Physics::Raycast({eye, sight}, hit, glm::length(sight), Layers::Visible, Triggers::Ignore))
        << hit.collider->GetGameObject().Name();
}

TEST_F(Fishing, WaterIsDeepEnoughFromItsLeastDepthOn)
{
    TakeRod();
    const float surface = zone->GetTransform().Position().y;
    zone->GetComponent<BoxCollider>()->SetSize({60, 3.2f, 18}); // as on the island
    // The least depth lies between 0.7 and 0.9. The bed is 1 high, so its centre belongs half a
    // metre below its top: for depth 0.9 under a surface at -0.5, the centre is at -1.9 and the
    // top at -1.4.
    for (const auto& [depth, isFished] : {std::pair(0.9f, true), {0.7f, false}})
    {
        const auto bed = AddObjects(Text::Format(
            R"([{{"layer": "Terrain", "position": [0, {0}, 24], "BoxCollider": {{"size": [60, 1, 40]}}}}])",
            surface - depth - 0.5f));
        Cast();
        EXPECT_EQ(fishing->State() == FishingState::biting, isFished) << depth;
        DestroyNow(bed.front());
        Find<Sundrift::PlayerEventHandler>()->OnPlaced(); // ends the attempt
        application.Run(0.5);
    }
}

TEST_F(Fishing, BuildingEndsACastWhileTheFloatFlies)
{
    const auto building = Find<BuildingModeModel>();
    TakeRod();
    Tap(Key::Q);
    application.Run(0.7);
    Tap(Key::B);
    EXPECT_TRUE(building->BuildingActive());
    // Together with the 0.7 seconds before, this is longer than a flight, so a float that had gone
    // on flying would have landed by now.
    application.Run(1.5);
    EXPECT_FALSE(minigame->IsMinigame());
    EXPECT_FALSE(IsOffered());
    Tap(Key::B);
    EXPECT_TRUE(IsOffered());

    Cast();
    EXPECT_TRUE(minigame->IsMinigame());
}

TEST_F(Fishing, NeverPullingLosesTheFishAndAlwaysPullingTheLine)
{
    TakeRod();
    // Without any pull, a weak fish is lost after 1.83 seconds and a strong one after 2.58. The
    // second list is for pulling without a pause: 1.83 seconds again with a weak fish, but only
    // 1.49 with a strong one.
    for (const auto& [strength, seconds] : {std::pair(0.0, 1.83), std::pair(1.0, 2.58)})
    {
        Hook(strength);
        EXPECT_NEAR(SecondsOfFight(), seconds, 0.06);
        application.Run(1);
    }
    for (const auto& [strength, seconds] : {std::pair(0.0, 1.83), std::pair(1.0, 1.49)})
    {
        Hook(strength);
        Press(Key::Q);
        EXPECT_NEAR(SecondsOfFight(), seconds, 0.06);
        Release(Key::Q);
        application.Run(1);
    }
    EXPECT_EQ(Fish(), 0);
    EXPECT_FALSE(minigame->IsMinigame());
}

// Follows the hint beside the gauge, with the slow reactions of a beginner.
TEST_F(Fishing, FollowingTheNeedleCatchesTheFish)
{
    constexpr std::size_t framesToReact = 12;
    TakeRod();
    double strength = 0;
    for (const auto& [down, up] : Hands())
    {
        SCOPED_TRACE(strength);
        zone->SetFishCount(3);
        Hook(strength);
        strength += 0.5;
        const Ref<Transform> needle =
            application.Scenes().FindObjectOfType<Views::UI_FishingSlider>()->GetTransform().Find("Needle");
        float angle = needle->LocalEulerAngles().z;
        // Delays each sight by 12 frames: the new one goes in at the back, and the one from 12
        // frames ago comes out at the front. As it is filled with false, the player doesn't pull
        // during the first 12 frames.
        std::deque<bool> seen(framesToReact, false);
        bool isHeld = false;
        while (fishing->State() == FishingState::pulling && Time::Now() < hookedAt + 60)
        {
            const float before = std::exchange(angle, needle->LocalEulerAngles().z);
            // The remainder brings the change into the range from -180 to 180, so a turn across
            // zero counts correctly: from 359 to 1 the difference is -358, which becomes 2 and is
            // counter-clockwise.
            seen.push_back(std::remainder(angle - before, 360.0f) > 0); // counter-clockwise
            const bool wants = seen.front();
            seen.pop_front();
            if (std::exchange(isHeld, wants) != wants)
                Push(wants ? down : up);
            application.RunFrame();
        }
        EXPECT_EQ(fishing->State(), FishingState::reciveFish);
        if (isHeld)
            Push(up);
        application.Run(4);
    }
}

TEST_F(Fishing, HoldingOnAfterTheHookPulls)
{
    TakeRod();
    for (const auto& [down, up] : Hands())
    {
        SCOPED_TRACE(static_cast<int>(down.kind));
        Cast();
        application.Run(5.2);
        application.GetRandom().Script({0.0, 1.0});
        // Hook can't be used here, since its Tap lets go again. The press that sets the hook is
        // held and has to pull as well, so the fight takes the same 1.49 seconds as with a
        // separate press.
        Push(down);
        application.RunFrame();
        hookedAt = Time::Now();
        EXPECT_NEAR(SecondsOfFight(), 1.49, 0.06);
        Push(up);
        application.Run(1);
    }
}

TEST_F(Fishing, AHookBeforeTheBiteIsLost)
{
    TakeRod();
    Cast();
    EXPECT_EQ(fishing->State(), FishingState::biting);
    application.Run(2);
    Tap(Key::Q);
    EXPECT_EQ(fishing->State(), FishingState::none);
    EXPECT_FALSE(minigame->IsMinigame());
}

TEST_F(Fishing, InterruptionsEndTheAttemptButABeatenFishIsGiven)
{
    TakeRod();
    Cast();
    Find<HotBarModel>()->Equp(0);
    EXPECT_EQ(fishing->State(), FishingState::none);
    EXPECT_FALSE(minigame->IsMinigame());

    Find<HotBarModel>()->Equp(1);
    application.Run(0.2);
    Hook(0);
    Find<PlayerHealthModel>()->KillPlayer();
    EXPECT_EQ(fishing->State(), FishingState::none);
    EXPECT_FALSE(minigame->IsMinigame());
    EXPECT_FALSE(IsOffered());
}

TEST_F(Fishing, TheFirstWoundFreesThePlayerAtEachStage)
{
    const auto player = Find<Sundrift::PlayerEventHandler>();
    const auto health = Find<PlayerHealthModel>();
    TakeRod();
    const std::pair<const char*, std::function<void()>> stages[] = {
        {"the float flies",
         [&]
         {
             Tap(Key::Q);
             application.Run(0.7);
         }},
        {"waiting", [&] { Cast(); }},
        {"a fish bites",
         [&]
         {
             Cast();
             application.Run(5.2);
         }},
        {"pulling",
         [&]
         {
             Hook(0);
             Press(Key::Q);
             application.Run(0.3);
         }},
        {"caught", [&]
         {
             Hook(0);
             Fight();
         }}};
    for (const auto& [stage, reach] : stages)
    {
        SCOPED_TRACE(stage);
        // Each stage costs health and may cost a fish, so both are refilled to keep the stages
        // independent of each other.
        health->RefillHealth();
        zone->SetFishCount(3);
        const int fish = Fish();
        reach();
        const FishingState state = fishing->State();
        health->AdjustHealth(-5); // as hunger, cold and poison do
        application.RunFrame();
        EXPECT_EQ(fishing->State(), state);

        player->GetComponent<PlayerDamageReceiver>()->Damage(10, {});
        EXPECT_EQ(fishing->State(), FishingState::none);
        EXPECT_EQ(Fish() - fish, state == FishingState::reciveFish) << "a beaten fish is the player's";
        // The stage of pulling leaves the key down, and it has to be up before the late tap.
        Release(Key::Q);
        Tap(Key::Q); // too late for the fish
        Press(Key::W);
        for (int frame = 0; frame < 120; ++frame)
        {
            // The input has to come through at each of the 120 frames, so that a delayed step of
            // the ended attempt can't take it away again unnoticed.
            application.RunFrame();
            ASSERT_EQ(PlayerInput::Instance()->MoveInput(), Vector2(0, 1)) << frame;
        }
        Release(Key::W);
        for (const auto view : {ViewConfigID::FishingBiting, ViewConfigID::FishingPulling, ViewConfigID::MiniGameExit})
            EXPECT_FALSE(ViewsSystem()->IsShow(view));
        application.Run(2);
        EXPECT_EQ(fishing->State(), FishingState::none);
        EXPECT_TRUE(IsOffered());
    }
}

TEST_F(Fishing, ABeatenFishIsGivenOnceWhateverInterruptsItsShow)
{
    TakeRod();
    const std::pair<const char*, std::function<void()>> interruptions[] = {
        {"the rod is put away", [] { Find<HotBarModel>()->Equp(0); }},
        {"a bite", [] { Find<Sundrift::PlayerEventHandler>()->GetComponent<PlayerDamageReceiver>()->Damage(10, {}); }},
        {"building", [&] { Tap(Key::B); }}};
    for (const auto& [what, interrupt] : interruptions)
    {
        SCOPED_TRACE(what);
        zone->SetFishCount(3);
        const int fish = Fish();
        const float wear = Wear();
        Hook(0);
        Fight();
        Tap(Key::Escape); // the player stops fishing, but still gets the fish
        EXPECT_EQ(fishing->State(), FishingState::reciveFish);
        interrupt();
        // The interruption itself has to hand over the fish. The 4 seconds after it show that the
        // end of the show neither gives a second one nor wears the rod twice.
        EXPECT_EQ(Fish(), fish + 1);
        application.Run(4);
        EXPECT_EQ(Fish(), fish + 1);
        EXPECT_EQ(Wear(), wear - 1);
        Find<HotBarModel>()->Equp(1);
        application.Run(0.2);
    }
}

TEST_F(Fishing, AWindowThatClosesDoesntLetTheFisherGo)
{
    TakeRod();
    Cast();
    const auto window = ViewsSystem()->Show(ViewConfigID::Settings);
    ViewsSystem()->Hide(window);
    application.Run(1);
    EXPECT_TRUE(minigame->IsMinigame());
    EXPECT_TRUE(Find<PlayerMovementModel>()->BlockPlayerMovement());
    Tap(Key::Escape);
    EXPECT_FALSE(minigame->IsMinigame());
    EXPECT_FALSE(ViewsSystem()->IsShow(ViewConfigID::Settings));
}

TEST_F(Fishing, AnEmptiedZoneTakesNoCastUntilOneFishIsBack)
{
    TakeRod();
    zone->SetFishCount(0);
    Cast();
    EXPECT_EQ(fishing->State(), FishingState::none);
    application.Run(20);
    EXPECT_EQ(zone->FishCount(), 1);

    zone->SetFishCount(0);
    SaveAndRestart();
    // The layout and the fixture's members have to be set up again for the new run. The zone may
    // then have at most 20 seconds left to wait.
    GoFishing();
    EXPECT_LE(zone->TimeForNextSpawn(), 20);
    application.Run(20);
    EXPECT_GE(zone->FishCount(), 1);
}

// The rod's text says to cast where fish leap.
TEST_F(WorldTest, FishLeapWhereACastFromTheShoreReachesThem)
{
    const auto hotBar = Find<HotBarModel>();
    hotBar->ItemsContainer().GetCell(1).SetItem(Share<SavableItem>(ItemsDB::Instance().GetItem("tool_fishing_rod"), 1));
    hotBar->Equp(1);
    const auto fishing = Find<FishingModel>();
    const auto isReachedFrom = [&](const Vector3& place, const Vector3& leap)
    {
        RaycastHit ground;
        // The ray starts 6 metres above the place and ends at its height. A spot without ground in
        // that range, or with ground above 2.5, is passed over before the player is moved.
        if (!Physics::Raycast(
                {place + Math::Up * 6.0f, -Math::Up}, ground, 6, fishing->FishingBottomMask, Triggers::Ignore) ||
            ground.point.y > 2.5f)
            return false;
        player->SetPosition(ground.point);
        player->SetRotation(Math::LookRotation((leap - place) * Vector3(1, 0, 1)));
        Find<Vantor3D::CameraSettings>()->LookAhead();
        Find<PlayerHealthModel>()->RefillHealth();
        application.Run(0.5);
        Tap(Key::Q);
        application.Run(1.7);
        const bool isFishing = fishing->State() != FishingState::none;
        Find<MiniGameStateModel>()->SetIsMinigame(false);
        application.Run(0.3);
        return isFishing;
    };
    const auto jumpers = application.Scenes().FindObjectsOfType<FishingZoneJumper>();
    EXPECT_EQ(jumpers.size(), 4u);
    for (const auto& jumper : jumpers)
    {
        const Vector3 leap = jumper->GetTransform().Position();
        bool isReached = false;
        // Tries up to 36 places, 12 directions at each of 5, 7 and 9 metres, and stops at the
        // first from which a cast succeeds.
        for (float away = 5; away <= 9 && !isReached; away += 2)
            for (float angle = 0; angle < 360 && !isReached; angle += 30)
                isReached = isReachedFrom(leap + Math::AngleAxis(angle, Math::Up) * Math::Forward * away, leap);
        EXPECT_TRUE(isReached) << jumper->GetTransform().Parent()->Name();
    }
}

TEST_F(CoreScene, TheSplashOfALeapingFishStaysOnTheWater)
{
    constexpr float sea = 5;
    const Transform& zone =
        AddObjects(R"([{"template": "FishingZone", "position": [0, 5, 0]}])").front()->GetTransform();
    const Ref<Transform> leap = zone.Find("Jumper/Jump");
    float highest = 0;
    for (int frame = 0; frame < 240; ++frame)
    {
        application.RunFrame();
        if (!leap->GetGameObject().IsActiveSelf())
            continue;
        highest = std::max(highest, leap->Position().y - sea);
        EXPECT_NEAR(leap->Find("Splash")->Position().y, sea, 0.15f);
    }
    // This also fails if no leap was seen in the 240 frames, when the loop would have checked
    // nothing.
    EXPECT_GT(highest, 0.8f);
}
