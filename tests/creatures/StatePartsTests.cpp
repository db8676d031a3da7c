/*
 * Tries out the parts from which the behaviour of creatures is put together: timers, hits,
 * targets, colliders, sight and paths. Each test builds one object from JSON, whose parts refer to
 * each other by paths: "." is the object itself, "/" its root and "/Name" a child of that root. A
 * Counter takes the place of an effect, so that a test can read how often it was applied. Timers
 * and colliders change only while the application runs, whereas hits and conditions answer at once
 * when they are called.
 */
#include "control/ControlTest.h"
#include "core/state_machine/Parametrs.h"
#include "core/state_machine/State.h"
#include "creatures/states/Hit.h"
#include "creatures/states/Targets.h"
#include "engine/files/Files.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavMeshAgent.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"

using namespace Core::StateMachine;
using namespace Game::Models;

namespace
{
class Counter : public EffectBase
{
public:
    void Apply() override { ++count; }
    int count = 0;
};
// The JSON in the tests names Counter as a component, which needs this registration.
REGISTER_TYPE(Counter)

class StateParts : public ControlTest, public Object
{
public:
    // The test hooks this to OnKillTarget, so the number counts kills and not single hits.
    void OnHurt(Ref<Game::Target>) { ++hurt; }

protected:
    StateParts() : ControlTest(40) {}
    static int CountOf(const Ref<GameObject>& object, const char* child)
    {
        return object->GetTransform().Find(child)->GetComponent<Counter>()->count;
    }
    int hurt = 0;
};
} // namespace

TEST_F(StateParts, TimersRunWhileTheirConditionsHoldAndThenSetSomethingOff)
{
    const Ref<GameObject> clock =
        AddObjects(R"([{"name": "Clock", "BoolParametr": {}, "IsTrueBoolParametrCondition": {"_boolParametr": "."},
        "children": [
            {"name": "Not", "InverseCondition": {"_condition": "/"}},
            {"name": "Begin", "Counter": {}}, {"name": "End", "Counter": {}}, {"name": "Done", "Counter": {}}, {"name": "Away", "Counter": {}},
            {"name": "Event", "TimerBase": {}, "TimerProcessEvent": {"_durationToApply": 2, "_timer": ".", "_conditionBegin": ["/"],
                "_conditionEnd": ["/Not"], "_beginEffects": ["/Begin"], "_endEffects": ["/End"], "_activateEffects": ["/Done"]}},
            {"name": "Range", "TimerBase": {}, "TargetOutOfRange": {"_outTime": 1, "_targetOutTimer": ".", "_conditionUpdate": ["/"],
                "_conditionReset": ["/Not"], "_activateEffect": "/Away"}}]}])")
            .front();
    const auto flag = clock->GetComponent<Core::States::Parametrs::BoolParametr>();
    const auto counts = [&] {
        return std::vector{
            CountOf(clock, "Begin"), CountOf(clock, "End"), CountOf(clock, "Done"), CountOf(clock, "Away")};
    };
    application.Run(3);
    EXPECT_THAT(counts(), testing::ElementsAre(0, 0, 0, 0));
    flag->SetValue(true);
    application.Run(1.5);
    // After 1.5 seconds the range, which needs 1, has run out once, while the event, which needs
    // 2, has only begun.
    EXPECT_THAT(counts(), testing::ElementsAre(1, 0, 0, 1));
    flag->SetValue(false);
    application.Run(0.1);
    EXPECT_THAT(counts(), testing::ElementsAre(1, 1, 0, 1));
    flag->SetValue(true);
    application.Run(2.1);
    // The event begins with the flag, which makes 2, and again as soon as its 2 seconds are done,
    // which makes 3. The range runs out after 1 and after 2 seconds and so goes from 1 to 3.
    EXPECT_THAT(counts(), testing::ElementsAre(3, 1, 1, 3)) << "it begins again at once";
}

TEST_F(StateParts, AHitIsHeardAndHurtsItsTargetAndAKilledPlayerIsForgottenOnceHeLivesAgain)
{
    const Ref<GameObject> wolf =
        AddObjects(R"([{"name": "Wolf", "TrueCondition": {}, "TargetDetection": {}, "Counter": {},
        "Hit": {"_damage": 60, "_attackCondition": ".", "_targetDetection": ".", "_mouth": "."},
        "TargetIsDie": {"_targetDetection": ".", "_dieTargeteffct": "."}}])")
            .front();
    const auto hit = wolf->GetComponent<Game::StateMachine::Hit>();
    hit->OnKillTarget.Add(this, &StateParts::OnHurt);
    // Without a target this hit goes nowhere. The second one leaves 100 - 60 = 40, and the third
    // takes more than is left and kills.
    hit->DoDamage();
    const auto player = Find<TargetsModel>()->PlayerAsTarget();
    wolf->GetComponent<Game::StateMachine::TargetDetection>()->SetTarget(player);
    hit->DoDamage();
    EXPECT_EQ(Find<PlayerHealthModel>()->Health(), 40);
    EXPECT_EQ(hurt, 0);
    hit->DoDamage();
    EXPECT_EQ(hurt, 1);
    const auto forgets = [&] { return wolf->GetComponent<Counter>()->count; };
    EXPECT_EQ(forgets(), 0);
    Find<PlayerDeathModel>()->Revival();
    EXPECT_EQ(forgets(), 1);
    // The target was dropped at the first revival, so a second one finds nothing to forget.
    Find<PlayerDeathModel>()->Revival();
    EXPECT_EQ(forgets(), 1);
}

TEST_F(StateParts, TheKindThatTheDocumentShowsComesToLife)
{
    const std::string document = Files::Read(PROJECT_FOLDER "/docs/creatures.md");
    // The 4 skips the fence and its line break. The first fence that is directly followed by a
    // line break must therefore open the JSON of the kind, which ends at the next fence. The
    // brackets added below make it the array that AddObjects takes.
    const std::size_t begin = document.find("```\n") + 4;
    log.Clear();
    const Ref<GameObject> boar =
        AddObjects("[" + document.substr(begin, document.find("```", begin) - begin) + "]").front();
    application.Run(0.2);
    for (const auto& line : log.Lines())
        EXPECT_NE(line.text.find("resolve host"), line.text.npos) << line.text; // the machine has no network
    EXPECT_GT(boar->GetComponentInChildren<IHealth>()->Health(), 100);
}

TEST_F(StateParts, ABodyGrowsSlowlyWhenItStandsUpAndShrinksAgain)
{
    const auto bear =
        AddObjects(R"([{"name": "Bear", "BoolParametr": {}, "IsTrueBoolParametrCondition": {"_boolParametr": "."},
        "SphereCollider": {"radius": 1, "center": [0.5, 1, 2]}, "ChangeCollider": {"_is2Legs": ".", "_sphereCollider": ".",
            "_size2Legs": 2, "_zPos2Legs": 0, "_size4Legs": 1, "_zPos4Legs": 2, "_changeSpeed": 1}}])")
            .front();
    const auto body = bear->GetComponent<SphereCollider>();
    const auto stand = bear->GetComponent<Core::States::Parametrs::BoolParametr>();
    application.Run(0.5);
    EXPECT_EQ(body->Radius(), 1);
    stand->SetValue(true);
    application.Run(0.5);
    // Radius and z both move by 1 in a second: 1 + 0.5 = 1.5 and 2 - 0.5 = 1.5. The radius needs 1
    // second for its whole way and z needs 2, so after 2.5 seconds both must have stopped exactly
    // at their ends.
    EXPECT_NEAR(body->Radius(), 1.5f, 0.05f);
    EXPECT_NEAR(body->Center().z, 1.5f, 0.05f);
    application.Run(2);
    EXPECT_EQ(body->Radius(), 2);
    EXPECT_EQ(body->Center(), Vector3(0.5f, 1, 0));
    stand->SetValue(false);
    application.Run(2.5);
    EXPECT_EQ(body->Radius(), 1);
    EXPECT_EQ(body->Center(), Vector3(0.5f, 1, 2));
}

TEST_F(StateParts, APlaceIsSeenInFrontOnlyHoweverHighItLies)
{
    const auto eye = AddObjects(R"([{"name": "Eye", "Skeleton::RunToPosition": {},
        "PositionInFieldOfViewCondition": {"_root": ".", "_position": ".", "_fieldOfView": 90}}])")
                         .front(); // its target is the middle of the world
    const auto sees = [&](float degrees)
    {
        // The eye keeps looking along +z while it is moved around the origin, so at 0 degrees its
        // target is straight ahead and at 180 behind it. A field of 90 degrees reaches 45 to each
        // side, hence 44 and 46. The target also lies 30 below at a distance of 10, more than 70
        // degrees down, and that must not count.
        eye->GetTransform().SetPosition(Math::FromEuler(0, degrees, 0) * Vector3(0, 30, -10));
        return eye->GetComponent<ConditionBase>()->IsTrue();
    };
    EXPECT_TRUE(sees(44));
    EXPECT_TRUE(sees(-44));
    EXPECT_FALSE(sees(46));
    EXPECT_FALSE(sees(180));
}

TEST_F(StateParts, WhetherTheWayLeadsToTheTarget)
{
    const auto wolf = AddObjects(R"([{"name": "Wolf", "position": [9, 0, 9], "components": [{"type": "NavMeshAgent"},
        {"type": "TargetProvider"}, {"type": "CanTargetReachCondition", "_navMeshAgent": ".", "_target": ".", "_distance": 2}]}])")
                          .front();
    const auto agent = wolf->GetComponent<NavMeshAgent>();
    const auto reaches = wolf->GetComponent<ConditionBase>();
    EXPECT_TRUE(reaches->IsTrue()) << "it has no way yet";
    // It matters where the way ends, not where the wolf is, who is still about 12 metres from the
    // origin. The way to x = 0 ends within the _distance of 2 from the target, the one to x = -15
    // doesn't.
    for (const auto& [x, isThere] : {std::pair(0.0f, true), {-15.0f, false}})
    {
        agent->SetDestination({x, 0, 0});
        application.Run(0.2);
        ASSERT_TRUE(agent->HasPath());
        EXPECT_EQ(reaches->IsTrue(), isThere);
    }
    wolf->GetComponent<Game::StateMachine::TargetProvider>()->SetTargetID(TargetID::None);
    EXPECT_FALSE(reaches->IsTrue());
}
