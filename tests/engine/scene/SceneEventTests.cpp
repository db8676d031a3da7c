/*
 * Raises one BoundEvent whose calls, bound by object, component and method name, mix working and
 * faulty entries, and checks what Gate records, what is logged and that a listener added in code
 * still runs.
 */
#include "engine/Application.h"
#include "engine/log/Log.h"
#include "engine/scene/SceneEvent.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace
{
class Gate : public Component
{
public:
    static void Methods(MethodList& list)
    {
        list("Open", &Gate::Open);
        list("OpenBy", &Gate::OpenBy);
        list("Jam", &Gate::Jam);
        list("Swap", &Gate::Swap);
        // An event can be listed like a method; calling Ring raises OnRing, which leads to OpenBy.
        list("Ring", &Gate::OnRing);
    }
    void Open() { said.push_back("open"); }
    void OpenBy(float degrees) { said.push_back(std::to_string(static_cast<int>(degrees))); }
    void Jam() { throw std::runtime_error("it is stuck"); }
    void Swap(Ref<GameObject> other) { said.push_back(other->Name()); }

    Event<float> OnRing;
    std::vector<std::string> said;
};
REGISTER_TYPE(Gate)
} // namespace

TEST(SceneEvent, BoundCallsRunInOrderAndAFaultyOneIsOnlySkipped)
{
    Application application({.isStepped = true});
    GameObject& object = GameObject::Make("North");
    Gate& gate = object.AddComponent<Gate>();
    Ref<GameObject> gone = GameObject::Make("Old");
    DestroyNow(gone);

    gate.OnRing.Add(&gate, &Gate::OpenBy);
    BoundEvent<float> event;
    event.Add(&gate, &Gate::OpenBy);
    event.calls = {
        {object, "Gate", "OpenBy", std::int64_t(7)},
        {gone, "Gate", "Open", {}},
        {object, "Gate", "Close", {}},
        {object, "Door", "Open", {}},
        {{}, "Gate", "Open", {}},
        {object, "Gate", "Jam", {}},
        {gate, "", "OpenBy", {}},
        {gate, "", "Ring", std::int64_t(8)},
        {object, "Gate", "Swap", Ref<Object>(object)},
        {object, "Gate", "SetEnabled", false},
        {object, "", "SetActive", false},
    };
    LogCapture log;
    event(30);
    // A call's own value wins (7); without one, OpenBy gets the event's argument (30). The last 30
    // comes from the listener added in code, which runs after the bound calls even though the gate
    // is disabled by then.
    EXPECT_THAT(gate.said, ElementsAre("7", "30", "8", "North", "30"));
    EXPECT_FALSE(gate.IsEnabled());
    EXPECT_FALSE(object.IsActiveSelf());
    // One each for the destroyed object, Close, Door, the empty object and Jam.
    EXPECT_EQ(log.Lines().size(), 5u);
    EXPECT_TRUE(log.Contains("Gate.Close on \"North\" failed: there is no method of this name"));
    EXPECT_TRUE(log.Contains("Gate.Jam on \"North\" failed: it is stuck"));
}
