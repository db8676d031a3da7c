/*
 * Checks that a lever works through a list of steps and keeps its progress over a restart, and
 * that a target acts on its first hit alone. The scene is wired in JSON, and gates are read by
 * whether an object can still be found by name.
 */
#include "world/activators/ObjectsActivator.h"

#include "control/combat/IDamageable.h"
#include "core/CoreScene.h"

using namespace Game;

namespace
{
// A lever that opens three gates, one after the other, and a target that pulls it when it is hit.
class ActivatorTest : public CoreScene
{
protected:
    ActivatorTest() { Build(); }
    void Build()
    {
        // The lever runs "Steps", which passes each pull on to the next gate. The first two steps
        // are also listed for reactivation, so that after a restart the opened gates can be opened
        // again.
        AddObjects(R"([
            {"name": "Lever", "components": [
                {"type": "ObjectsActivator", "_data": {"_uuid": "7a3b5d7f9b1d4f3b8d7f9b1d3f5b7d9f"}, "_activatables": ["Steps"],
                 "useReactivate": true, "_reActivatables": ["Steps/1", "Steps/2"], "_objestsToDisable": ["Lamp"]}]},
            {"name": "Steps", "IncrementalActivatable": {"_activatables": ["Steps/1", "Steps/2", "Steps/3"]}, "children": [
                {"name": "1", "GameObjectActivatable": {"_activatableObjects": ["Gate 1"]}},
                {"name": "2", "GameObjectActivatable": {"_activatableObjects": ["Gate 2"]}},
                {"name": "3", "GameObjectActivatable": {"_activatableObjects": ["Gate 3"]}}]},
            {"name": "Gong", "DamageActivator": {"_onDamaged": [
                {"object": "Gate 3", "method": "SetActive", "value": false}, {"object": "Lamp", "method": "SetActive", "value": true}]}},
            {"name": "Lamp"}, {"name": "Gate 1"}, {"name": "Gate 2"}, {"name": "Gate 3"}])");
        application.Run(0.1);
    }
    // A gate that has been switched off is no longer found by name, so its number is missing:
    // after one pull this gives "23".
    std::string Closed() const
    {
        std::string gates;
        for (const char* gate : {"1", "2", "3"})
            if (application.Scenes().FindByName("Gate " + std::string(gate)))
                gates += gate;
        return gates;
    }
    void Pull() { application.Scenes().FindByName("Lever")->GetComponent<ObjectsActivator>()->Activate(false); }
};
} // namespace

TEST_F(ActivatorTest, ALeverOpensOneGateAfterTheOtherAndIsStillPulledAfterARestart)
{
    EXPECT_EQ(Closed(), "123");
    Pull();
    EXPECT_EQ(Closed(), "23");
    EXPECT_FALSE(application.Scenes().FindByName("Lamp"));
    Pull();
    EXPECT_EQ(Closed(), "3");
    Restart();
    // Builds all gates closed again; the lever must bring back the two pulls by itself.
    Build();
    EXPECT_EQ(Closed(), "3");
    EXPECT_FALSE(application.Scenes().FindByName("Lamp"));
}

TEST_F(ActivatorTest, ATargetReactsToItsFirstHit)
{
    const auto target = application.Scenes().FindByName("Gong")->GetComponent<IDamageable>();
    // Held from the start, because the lamp can't be found by name once it is off.
    const Ref<GameObject> light = application.Scenes().FindByName("Lamp");
    target->Damage(1, {});
    EXPECT_EQ(Closed(), "12");
    // Switched off by hand, so that a second reaction would show by lighting it again.
    light->SetActive(false);
    target->Damage(1, {});
    EXPECT_FALSE(light->IsActiveSelf());
}
