/*
 * Drives a state machine built of scene objects and checks which states it reaches and in what
 * order behaviours begin and end. Noting and Cheer write into said, Switch is a condition turned
 * by hand, and the fixture loads the machine and runs one frame. From Rest, interrupts lead on
 * while A is set, and the end of its behaviour leads to Pause, which waits for B before Work. All
 * tests share said, so it must be cleared before its whole content is compared.
 */
#include "core/CoreScene.h"
#include "core/state_machine/StateProcessor.h"

using namespace Core::StateMachine;
using testing::ElementsAre;

namespace
{
std::vector<std::string> said;

class Noting : public BehaviourBase
{
public:
    void Begin() override { said.push_back(Name() + " begins"); }
    void ForceEnd() override
    {
        said.push_back(Name() + " is ended");
        // Taken for a normal end, this would lead Rest to its next state, Pause, and not where the
        // interrupt goes.
        End(); // must not be reported to anyone
    }
    void Refresh() override { ++refreshes; }
    using BehaviourBase::End;
    int refreshes = 0;
};
REGISTER_TYPE(Noting)

class Switch : public ConditionBase
{
public:
    bool IsTrue() const override { return isOn; }
    bool isOn = false;
};
REGISTER_TYPE(Switch)

class Cheer : public EffectBase
{
public:
    void Apply() override { said.push_back("hurrah"); }
};
REGISTER_TYPE(Cheer)

class StateMachine : public CoreScene
{
protected:
    StateMachine()
    {
        // Work and Play have the priority 5 and Never has 3, all under the same condition, so
        // Never must not be reached. The effect of the first two is the Cheer on the machine
        // itself.
        machine =
            AddObjects(R"([{"name": "Machine", "StateProcessor": {"_firstState": "./Rest"}, "Cheer": {}, "children": [
            {"name": "Rest", "Noting": {}, "State": {"_behaviours": ".", "_next": [{"_state": "/Pause"}], "_interrupts": [
                {"_conditions": ["/A"], "_priority": 5, "_state": "/Work", "_effects": ["/"]},
                {"_conditions": ["/A"], "_priority": 5, "_state": "/Play", "_effects": ["/"]},
                {"_conditions": ["/A"], "_priority": 3, "_state": "/Never"}]}},
            {"name": "Pause", "State": {"_next": [{"_conditions": ["/B"], "_state": "/Work"}]}},
            {"name": "Work", "Noting": {}, "State": {"_behaviours": "."}},
            {"name": "Play", "Noting": {}, "State": {"_behaviours": "."}},
            {"name": "Never", "State": {}}, {"name": "A", "Switch": {}}, {"name": "B", "Switch": {}}]}])")
                .front();
        processor = machine->GetComponent<StateProcessor>();
        application.RunFrame();
    }
    template <class T>
    Ref<T> At(const char* name)
    {
        return machine->GetTransform().Find(name)->GetComponent<T>();
    }

    Ref<GameObject> machine;
    Ref<StateProcessor> processor;
};
} // namespace

TEST_F(StateMachine, TheHighestOpenWayIsTakenAndChanceDecidesAmongEquals)
{
    std::set<std::string> reached;
    // If both ways are equally likely, one of them is missing after 40 rounds with a chance of 2
    // in 2^40, so luck doesn't fail the test in practice.
    for (int i = 0; i < 40; ++i)
    {
        said.clear();
        // Neither Work nor Play has a way on, so each round has to be put back to Rest by hand.
        processor->TransitionTo(At<State>("Rest"));
        const int before = At<Noting>("Work")->refreshes + At<Noting>("Play")->refreshes;
        At<Switch>("A")->isOn = true;
        application.RunFrame();
        At<Switch>("A")->isOn = false;
        const std::string now = processor->State()->Name();
        reached.insert(now);
        // From the second round on, said starts with the end of Work or Play, so only the last
        // four entries are compared.
        EXPECT_THAT(
            std::vector(said.end() - 4, said.end()),
            ElementsAre("Rest begins", "Rest is ended", "hurrah", now + " begins"));
        EXPECT_EQ(At<Noting>("Work")->refreshes + At<Noting>("Play")->refreshes, before + 1) << "in the same frame";
    }
    EXPECT_THAT(reached, ElementsAre("Play", "Work"));
}

TEST_F(StateMachine, ABehaviourThatEndsLeadsOnAndEnablingBeginsAnew)
{
    At<Noting>("Rest")->End();
    // The end moves the machine on at once, before the next frame. Pause then stays as long as B
    // is off.
    EXPECT_EQ(processor->State()->Name(), "Pause");
    application.RunFrame();
    EXPECT_EQ(processor->State()->Name(), "Pause");
    At<Switch>("B")->isOn = true;
    application.RunFrame();
    EXPECT_EQ(processor->State()->Name(), "Work");
    At<Noting>("Work")->End(); // this state has no next one
    At<Noting>("Work")->End();
    EXPECT_EQ(processor->State()->Name(), "Work");

    said.clear();
    machine->SetActive(false);
    machine->SetActive(true);
    // Switching the machine on again starts from _firstState and not from Work, where it stood.
    EXPECT_THAT(said, ElementsAre("Work is ended", "Rest begins"));
    processor->RestoreState(At<State>("Work"));
    // Restoring ends Rest but doesn't begin Work: a "Work begins" would show here.
    EXPECT_THAT(said, ElementsAre("Work is ended", "Rest begins", "Rest is ended"));
}

TEST_F(StateMachine, StatesAtTheTopOfASceneMoveOnAlsoWhileTheyAreLogged)
{
    // These states stand beside the processor and not below it, and the interrupt has no
    // condition, so one frame is enough to reach Wake.
    const auto objects = AddObjects(R"([
        {"name": "Logged", "StateProcessor": {"__loggining": true, "_firstState": "Sleep"}},
        {"name": "Sleep", "Noting": {}, "State": {"_behaviours": ".", "_interrupts": [{"_state": "Wake"}]}},
        {"name": "Wake", "Noting": {}, "State": {"_behaviours": "."}}])");
    application.RunFrame();
    EXPECT_EQ(objects.front()->GetComponent<StateProcessor>()->State()->Name(), "Wake");
}
