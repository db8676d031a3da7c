/*
 * Checks that behaviours named only by a string in the data do what is expected of them. Each type
 * is put on a fresh creature, begun and refreshed until it reports its end, and then the
 * creature's place, heading, found point or animation speed is compared with the outcome listed
 * for that type. The checks read what the last call of Do left in the fixture, so Do has to come
 * first and the creature is destroyed only after them.
 */
#include "control/ControlTest.h"
#include "core/state_machine/Parametrs.h"
#include "core/state_machine/State.h"
#include "engine/animation/Animator.h"
#include "engine/math/Math.h"

namespace
{
// A creature ten metres from the player along both x and z, whose tree has a single task.
class NamedMoves : public ControlTest, public Object
{
protected:
    NamedMoves() : ControlTest(80)
    {
        std::string error;
        // Made before any creature, whose model asks for "Legs" by name. Speed starts at 1, so
        // that a 0 later on shows that a behaviour has set it.
        EXPECT_TRUE(Json::Read(
            R"({"parameters": [{"name": "Speed", "value": 1}, {"name": "Move", "kind": "Trigger"}],
                "layers": [{"name": "Base", "states": [{"name": "Idle"}]}]})",
            Assets::Current().FindOrMake<AnimatorController>("Legs"), error))
            << error;
    }

    void Do(const std::string& type)
    {
        // One description serves all types, so it holds the references and distances for the whole
        // table. The creature must stay first, ahead of the post.
        creature = AddObjects(
                       R"([{"name": "Creature", "position": [10, 0, 10], "components": [{"type": "NavMeshAgent"},
            {"type": "Movement", "_navMeshAgent": "."}, {"type": "PositionParametr"}, {"type": "TargetProvider"},
            {"type": "TransformProvider", "_target": "Post"}],
            "children": [{"name": "Model", "Animator": {"controller": "Legs"}},
            {"name": "Deed", "components": [{"type": ")" +
                       type + R"(", "_root": "/", "_movement": "/", "_animator": "/Model", "_target": "/",
            "_targetPosition": "/", "_targetPost": "/", "_stopDistance": 1, "_reachDistance": 0.4}]}]}, {"name": "Post", "position": [20, 0, 10]}])")
                       .front();
        point = creature->GetComponent<Core::States::Parametrs::PositionParametr>();
        // 0.6 is also more than the _reachDistance of 0.4: a move that counted height against it
        // would never arrive.
        point->Position = {0, 0.6f, 10}; // higher than its feet will ever be
        const auto deed = creature->GetComponentInChildren<Core::StateMachine::BehaviourBase>();
        ASSERT_TRUE(deed);
        // Left true by the type before, which would end the loop below at once.
        isDone = false;
        // Added before Begin, so that a behaviour that ends within Begin is noticed too.
        deed->OnEnd.Add(this, &NamedMoves::OnEnd);
        application.RunFrame();
        deed->Begin();
        // The limit turns a behaviour that never ends into a failure instead of a hang.
        for (int frame = 0; frame < 900 && !isDone; ++frame)
        {
            application.RunFrame();
            deed->Refresh();
        }
        EXPECT_TRUE(isDone);
    }
    void OnEnd(Ref<Core::StateMachine::BehaviourBase>) { isDone = true; }

    Ref<GameObject> creature;
    Ref<Core::States::Parametrs::PositionParametr> point;
    bool isDone = false;
};
} // namespace

TEST_F(NamedMoves, LeadWhereTheyShould)
{
    enum class Does
    {
        TurnToPlayer,
        TurnToPoint,
        GoToPlayer,
        GoToPoint,
        GoToPost,
        FindNear, // a point within ten metres
        FindAway, // … that isn't nearer to the player
        FindAwayFromPost,
        Rest
    };
    using enum Does;
    // A new type needs only a row here, as long as one of the outcomes fits it.
    const std::pair<const char*, Does> cases[] = {
        {"Wolf::RotateToTarget", TurnToPlayer},
        {"Boar::RotateToTarget", TurnToPlayer},
        {"Bear::RotateToTarget", TurnToPlayer},
        {"Skeleton::RotateToTarget", TurnToPlayer},
        {"Bear::RotateToPoint", TurnToPoint},
        {"Chicken::RotateToPoint", TurnToPoint},
        {"Zombie::RunToTargetZombieSound", GoToPlayer},
        {"Zombie::RunToTransform", GoToPost},
        {"Boar::WalkToPoint", GoToPoint},
        {"Bear::WalkToPoint", GoToPoint},
        {"Chicken::WalkToPoint", GoToPoint},
        {"Boar::PointDetect", FindNear},
        {"Bear::PointDetect", FindNear},
        {"Bear::PointDetectSoundBear", FindNear},
        {"Boar::PointDetectAwayFromTarget", FindAway},
        {"Wolf::PointDetectAwayFromTarget", FindAwayFromPost},
        {"Zombie::StopMoving", Rest},
        {"Zombie::StopMovingZombieSound", Rest},
        {"Skeleton::StopMoving", Rest},
    };
    for (const auto& [type, does] : cases)
    {
        // Puts the type's name into each failure, including those inside Do.
        SCOPED_TRACE(type);
        Do(type);
        const Transform& body = creature->GetTransform();
        // These repeat the places given in Do, with the goal brought down to the ground, and have
        // to change with them.
        const Vector3 start(10, 0, 10), post(20, 0, 10), goal(0, 0, 10);
        // Height is dropped, so only the turn on the ground counts.
        const auto angleTo = [&](const Vector3& place)
        { return Math::Angle(body.Forward(), (place - body.Position()) * Vector3(1, 0, 1)); };
        switch (does)
        {
        case TurnToPlayer:
            EXPECT_LT(angleTo(Place()), 6);
            break;
        case TurnToPoint:
            EXPECT_LT(angleTo(goal), 6);
            break;
        case GoToPlayer:
            // Leaves a little room beyond the _stopDistance of 1.
            EXPECT_LT(Math::Distance(body.Position(), Place()), 1.3f);
            break;
        case GoToPoint:
            EXPECT_LT(Math::Distance(body.Position(), goal), 1.3f);
            break;
        case GoToPost:
            EXPECT_LT(Math::Distance(body.Position(), post), 1.3f);
            break;
        case FindNear:
        case FindAway:
            EXPECT_NEAR(Math::Distance(point->Position, start), 10, 0.5f);
            // Positive when the point lies on the far side of the creature from the player. With
            // the player at the origin, (20, 0, 10) gives 100 and passes, while (0, 0, 10) gives
            // -100 and fails; a point straight to the side gives about 0, which the margin lets
            // through.
            EXPECT_TRUE(does == FindNear || glm::dot(point->Position - start, start - Place()) >= -0.5f);
            break;
        case FindAwayFromPost:
            // Measured from the post, not from the creature. The point set in Do is 20 away from
            // it, so leaving it alone fails.
            EXPECT_NEAR(Math::Distance(point->Position, post), 10, 0.5f);
            break;
        case Rest:
            EXPECT_EQ(creature->GetComponentInChildren<Animator>()->GetFloat("Speed"), 0);
            break;
        }
        DestroyNow(creature);
    }
}
