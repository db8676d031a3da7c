#include "engine/physics/CharacterController.h"
#include "engine/physics/Collision.h"
#include "engine/physics/Mesh.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Rigidbody.h"
#include "engine/physics/Terrain.h"

#include "engine/math/Math.h"
#include "engine/navigation/Navigation.h"

#include <gmock/gmock.h>

using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;

namespace
{
constexpr float down = 100;

class PhysicsTest : public testing::Test
{
protected:
    BoxCollider& Box(const char* name, const Vector3& position, const Vector3& size = {1, 1, 1})
    {
        GameObject& object = GameObject::Make(name);
        object.GetTransform().SetPosition(position);
        auto& box = object.AddComponent<BoxCollider>();
        box.SetSize(size);
        return box;
    }
    void Ground() { Box("ground", {0, -0.5f, 0}, {100, 1, 100}); }
    void Step(int steps = 1)
    {
        for (int i = 0; i < steps; ++i)
            application.RunFrame(0.02);
    }
    // The name of the object that a ray from above hits here.
    std::string Below(float x, float z)
    {
        RaycastHit hit;
        return Physics::Raycast({{x, 50, z}, {0, -1, 0}}, hit, down) ? hit.collider->Name() : "nothing";
    }

    Application application{{.isStepped = true}};
};

// Records the contacts that are reported to it.
class Witness : public Component
{
public:
    void OnTriggerEnter(Collider& other) override { Say("enter", other); }
    void OnTriggerStay(Collider&) override { ++stays; }
    void OnTriggerExit(Collider& other) override { Say("exit", other); }
    void OnCollisionEnter(const Collision& collision) override
    {
        Say("hit", *collision.collider);
        last = collision;
    }
    void OnCollisionExit(const Collision& collision) override { Say("part", *collision.collider); }
    void Say(const std::string& what, const Collider& other) { said.push_back(what + " " + other.Name()); }

    std::vector<std::string> said;
    int stays = 0;
    Collision last;
};

Render::MeshData Pyramid() // square foot of 2 x 2, tip 1 m up
{
    Render::MeshData data;
    data.positions = {{-1, 0, -1}, {1, 0, -1}, {1, 0, 1}, {-1, 0, 1}, {0, 1, 0}};
    data.indices = {0, 4, 1, 1, 4, 2, 2, 4, 3, 3, 4, 0};
    return data;
}
} // namespace

TEST_F(PhysicsTest, RaysSeeChangesAtOnce)
{
    EXPECT_EQ(Below(0, 0), "nothing");
    BoxCollider& box = Box("box", {0, 0, 0});
    EXPECT_EQ(Below(0, 0), "box") << "made";
    box.GetTransform().SetPosition({5, 0, 0});
    EXPECT_EQ(Below(0, 0), "nothing") << "moved away";
    EXPECT_EQ(Below(5, 0), "box");
    box.SetEnabled(false);
    EXPECT_EQ(Below(5, 0), "nothing") << "switched off";
    box.SetEnabled(true);
    EXPECT_EQ(Below(5, 0), "box");

    GameObject& parent = GameObject::Make("parent");
    parent.GetTransform().SetPosition({0, 0, 7});
    box.GetTransform().SetParent(parent.GetTransform(), KeepWorld::No);
    EXPECT_EQ(Below(5, 7), "box") << "under another parent";
    parent.GetTransform().SetLocalScale({2, 1, 1});
    EXPECT_EQ(Below(10.9f, 7), "box") << "its parent grew";
    parent.SetActive(false);
    EXPECT_EQ(Below(10, 7), "nothing");
    parent.SetActive(true);
    box.GetGameObject().SetLayer(Layers::IgnoreRaycast);
    EXPECT_EQ(Below(10, 7), "nothing") << "on another layer";
    box.GetGameObject().SetLayer(0);
    DestroyNow(&parent);
    EXPECT_EQ(Below(10, 7), "nothing") << "destroyed";
}

TEST_F(PhysicsTest, RaysMeetEveryFormExactly)
{
    auto& mesh = Assets::Current().Add("pyramid", std::make_unique<Mesh>(Pyramid()));
    TerrainData heights;
    heights.size = {2, 4, 2};
    heights.SetHeights(2, {0, 0.5f, 0.5f, 1});

    GameObject& object = GameObject::Make("form");
    object.GetTransform().SetPosition({10, 1, 0});
    object.GetTransform().SetLocalScale({1, 2, 1});
    const auto rayDown = [](float x, float z)
    {
        RaycastHit hit;
        EXPECT_TRUE(Physics::Raycast({{x, 90, z}, {0, -2, 0}}, hit));
        EXPECT_NEAR(hit.point.y, 90 - hit.distance, 1e-4f);
        return hit;
    };
    auto& box = object.AddComponent<BoxCollider>();
    EXPECT_NEAR(rayDown(10.4f, 0).point.y, 2, 1e-4f);
    DestroyNow(&box);

    auto& sphere = object.AddComponent<SphereCollider>();
    EXPECT_NEAR(rayDown(10, 0).point.y, 2, 1e-4f) << "the largest scale counts";
    EXPECT_NEAR(rayDown(10.6f, 0).normal.x, 0.6f, 1e-3f);
    DestroyNow(&sphere);

    auto& capsule = object.AddComponent<CapsuleCollider>();
    EXPECT_NEAR(rayDown(10, 0).point.y, 3, 1e-4f);
    capsule.SetDirection(0);
    EXPECT_NEAR(rayDown(10, 0).point.y, 2, 1e-4f);
    DestroyNow(&capsule);

    auto& triangles = object.AddComponent<MeshCollider>();
    triangles.SetMesh(Ref<Mesh>(dynamic_cast<Mesh*>(&mesh)));
    EXPECT_NEAR(rayDown(10.5f, 0).point.y, 2, 1e-3f);
    EXPECT_EQ(rayDown(10.5f, 0).triangleIndex, 1);
    triangles.SetConvex(true);
    EXPECT_NEAR(rayDown(10.5f, 0).point.y, 2, 5e-3f);
    EXPECT_EQ(rayDown(10.5f, 0).triangleIndex, -1);
    DestroyNow(&triangles);

    auto& ground = object.AddComponent<TerrainCollider>();
    ground.SetData(heights);
    auto& terrain = object.AddComponent<Terrain>();
    terrain.SetData(heights);
    for (const Vector3& place : {Vector3(10.2f, 0, 0.3f), Vector3(11.5f, 0, 1.9f), Vector3(10.1f, 0, 1.8f)})
        EXPECT_NEAR(rayDown(place.x, place.z).point.y, 1 + terrain.SampleHeight(place), 1e-3f);
    EXPECT_FLOAT_EQ(terrain.SampleHeight({12, 0, 2}), 4);
}

TEST_F(PhysicsTest, RayLimitsMasksAndTriggers)
{
    BoxCollider& low = Box("low", {0, 0, 0});
    BoxCollider& water = Box("water", {0, 2, 0});
    water.SetTrigger(true);
    water.GetGameObject().SetLayer(Layers::NameToLayer("Water"));
    const Ray ray{{0, 10, 0}, {0, -1, 0}};
    const int waterMask = Layers::MaskOf({"Water"});

    EXPECT_TRUE(Physics::Raycast(ray, 7.5f));
    EXPECT_FALSE(Physics::Raycast(ray, 7.4f));
    EXPECT_FALSE(Physics::Raycast(ray, 7.6f, Layers::Visible, Triggers::Ignore));
    EXPECT_TRUE(Physics::Raycast(ray, 20, waterMask));
    EXPECT_FALSE(Physics::Raycast(ray, 20, waterMask, Triggers::Ignore));
    EXPECT_FALSE(Physics::Raycast({{0, 10, 0}, {}}, 20)) << "a ray without direction";
    EXPECT_FALSE(Physics::Raycast(ray, 0));
    EXPECT_FALSE(Physics::Raycast({{0, 0, 0}, {1, 0, 0}}, 20, ~waterMask)) << "it starts inside";

    RaycastHit hit;
    EXPECT_TRUE(low.Raycast(ray, hit)) << "a single collider ignores things in front of it";
    EXPECT_FLOAT_EQ(hit.distance, 9.5f);
    EXPECT_EQ(Layers::NameToLayer("water"), -1);
    EXPECT_EQ(Layers::NameToLayer("Socket") != -1, true);
    EXPECT_TRUE(Physics::Raycast(ray, 20, Layers::NameToLayer("no such layer"))) << "-1 means all";
}

TEST_F(PhysicsTest, ResultsGoByDistanceThenByAge)
{
    std::vector<std::string> names;
    for (const char* name : {"a", "b", "c", "d", "e", "f"})
        Box(name, {0, 0, 0});
    Box("near", {0, 0, -3});
    std::array<RaycastHit, 3> hits;
    const Ray ray{{0, 0, -10}, {0, 0, 1}};
    ASSERT_EQ(Physics::RaycastAll(ray, hits), 3u);
    for (const RaycastHit& hit : hits)
        names.push_back(hit.collider->Name());
    EXPECT_THAT(names, ElementsAre("near", "a", "b"));
    EXPECT_EQ(Physics::RaycastAll(ray).size(), 7u);
    RaycastHit first;
    Physics::Raycast({{0, 10, 0}, {0, -1, 0}}, first);
    EXPECT_EQ(first.collider->Name(), "a");

    names.clear();
    std::array<Ref<Collider>, 3> found;
    ASSERT_EQ(Physics::OverlapSphere({0, 0, 0}, 5, found), 3u);
    for (const auto& collider : found)
        names.push_back(collider->Name());
    EXPECT_THAT(names, ElementsAre("a", "b", "c"));
}

TEST_F(PhysicsTest, OverlapsFindWhatTouchesTheFormAndNothingElse)
{
    Box("box", {0, 0, 0});
    EXPECT_EQ(Physics::OverlapSphere({1.4f, 0, 0}, 1).size(), 1u);
    EXPECT_THAT(Physics::OverlapSphere({1.3f, 1.3f, 0}, 1), IsEmpty()) << "past the edge, though its bounds overlap";
    EXPECT_EQ(Physics::OverlapCapsule({0, -5, 0}, {0, 5, 0}, 0.2f).size(), 1u);
    EXPECT_THAT(Physics::OverlapCapsule({2, -5, 0}, {2, 5, 0}, 1.4f), IsEmpty());
    EXPECT_THAT(Physics::OverlapBox({1.6f, 0, 0}, {1, 1, 1}), IsEmpty());
    EXPECT_EQ(Physics::OverlapBox({1.6f, 0, 0}, {1, 1, 1}, Math::FromEuler(0, 45, 0)).size(), 1u);
    RaycastHit hit;
    ASSERT_TRUE(Physics::SphereCast({{-5, 0.9f, 0}, {1, 0, 0}}, 0.5f, hit));
    EXPECT_NEAR(hit.distance, 4.2f, 0.01f);
}

TEST_F(PhysicsTest, AFigureWalksClimbsIsStoppedFallsAndEntersAZone)
{
    Ground();
    // Along z: a ramp up to 2 m, a floor, three steps up, a platform that ends in a ledge.
    BoxCollider& ramp = Box("ramp", {0, 0, 0}, {4, 1, 20});
    const float angle = 20;
    ramp.GetTransform().SetRotation(Math::FromEuler(-angle, 0, 0));
    const float rise = 2, length = rise / std::tan(glm::radians(angle));
    const Vector3 up = ramp.GetTransform().Up(), along = ramp.GetTransform().Forward();
    ramp.GetTransform().SetPosition(Vector3(0, rise, 2 + length) - up * 0.5f - along * 10.0f);
    Box("floor", {0, 1, 2 + length + 2}, {4, 2, 4});
    for (int i = 1; i <= 3; ++i)
        Box("stair", {0, rise + 0.1f * static_cast<float>(i), 2 + length + 4 + 0.4f * static_cast<float>(i - 1) + 2},
            {4, 0.2f * static_cast<float>(i), 4 - 0.0f});
    const float edge = 2 + length + 4 + 0.8f + 4;
    BoxCollider& zone = Box("zone", {0, 1, edge + 4}, {4, 2, 2});
    zone.SetTrigger(true);
    auto& witness = zone.GetGameObject().AddComponent<Witness>();
    Box("wall", {0, 2, edge + 10}, {10, 4, 1});

    GameObject& figure = GameObject::Make("figure");
    auto& controller = figure.AddComponent<CharacterController>();
    controller.SetRadius(0.4f);
    controller.SetHeight(1.8f);
    controller.SetCenter({0, 0.9f, 0});
    figure.GetTransform().SetPosition({0, 0.02f, 0});

    float highest = 0, fall = 0;
    int flags = 0, inAir = 0, stepsInside = 0;
    bool wasGroundedOnRamp = true;
    for (int i = 0; i < 600; ++i)
    {
        fall = controller.IsGrounded() ? 0.1f : fall + 0.004f;
        flags = controller.Move({0, -fall, 0.08f});
        const Vector3 position = figure.GetTransform().Position();
        highest = std::max(highest, position.y);
        inAir += !controller.IsGrounded();
        if (position.z < edge - 1 && i > 0)
            wasGroundedOnRamp = wasGroundedOnRamp && controller.IsGrounded();
        const int stays = witness.stays;
        Step();
        stepsInside += witness.stays - stays;
        EXPECT_LE(witness.stays - stays, 1) << "once each physics step";
    }
    const Vector3 end = figure.GetTransform().Position();
    EXPECT_NEAR(highest, rise + 0.6f, 0.05f) << "up the ramp and the stair";
    EXPECT_TRUE(wasGroundedOnRamp);
    EXPECT_GT(inAir, 5) << "off the ledge";
    EXPECT_NEAR(end.y, 0, 0.05f);
    EXPECT_NEAR(end.z, edge + 9.5f - 0.4f, 0.05f) << "stopped by the wall";
    EXPECT_EQ(flags, CollisionFlags::Sides | CollisionFlags::Below);
    EXPECT_NEAR(controller.Velocity().z, 0, 0.01f);
    EXPECT_THAT(witness.said, ElementsAre("enter figure", "exit figure"));
    EXPECT_NEAR(stepsInside, 2.8f / 0.08f - 1, 3);

    // Setting the position works like a teleport.
    controller.Move({});
    figure.GetTransform().SetPosition({20, 5, 20});
    Step(3);
    EXPECT_EQ(figure.GetTransform().Position(), Vector3(20, 5, 20));
    EXPECT_EQ(Below(20, 20), "figure");
}

TEST_F(PhysicsTest, StepsAndSlopesThatAreTooHighStopAFigure)
{
    Ground();
    Box("low", {0, 0.1f, 3}, {2, 0.2f, 2});
    Box("high", {5, 0.25f, 3}, {2, 0.5f, 2});
    BoxCollider& cliff = Box("cliff", {10, 0, 6}, {2, 1, 20});
    cliff.GetTransform().SetRotation(Math::FromEuler(-60, 0, 0));
    auto& controller = GameObject::Make("figure").AddComponent<CharacterController>();
    const auto heightAfterWalk = [&](float x)
    {
        controller.GetTransform().SetPosition({x, 1.02f, 0});
        for (int i = 0; i < 40; ++i)
            controller.Move({0, -0.1f, 0.08f});
        return controller.Position().y - 1;
    };
    EXPECT_NEAR(heightAfterWalk(0), 0.22f, 0.02f);
    EXPECT_NEAR(heightAfterWalk(5), 0.02f, 0.02f);
    EXPECT_NEAR(heightAfterWalk(10), 0.02f, 0.1f);

    // Below this lintel the figure has room to stand, but not to step up.
    Box("lintel", {15, 2.6f, 1.6f}, {2, 1, 0.3f});
    heightAfterWalk(15);
    EXPECT_NEAR(controller.Position().z, 3.2f, 0.05f);
    Box("low lintel", {20, 2.4f, 1.6f}, {2, 1, 0.3f});
    heightAfterWalk(20);
    EXPECT_LT(controller.Position().z, 1.6f);
}

TEST_F(PhysicsTest, AFigureGetsRoundNarrowThingsAndStandsOnNoCliff)
{
    Ground();
    Box("pillar", {0, 1, 3}, {1, 2, 1});
    Box("wall", {10, 1, 3}, {9, 2, 1});
    BoxCollider& cliff = Box("cliff", {20, 0, 0}, {4, 1, 30});
    cliff.GetTransform().SetRotation(Math::FromEuler(-60, 0, 0));
    auto& controller = GameObject::Make("figure").AddComponent<CharacterController>();
    const auto walk = [&](const Vector3& from)
    {
        controller.GetTransform().SetPosition(from);
        for (int i = 0; i < 120; ++i)
            controller.Move({0, -0.1f, 0.08f});
        return controller.Position();
    };
    EXPECT_NEAR(walk({0, 1.02f, 0}).z, 2, 0.05f);
    controller.SetSidestep(1.2f);
    EXPECT_GT(walk({0, 1.02f, 0}).z, 6);
    EXPECT_NEAR(walk({10, 1.02f, 0}).z, 2, 0.05f);
    EXPECT_NEAR(walk({10, 1.02f, 0}).x, 10, 0.01f) << "it doesn't creep along a wall";

    controller.GetTransform().SetPosition({20, 12, 4});
    bool wasGrounded = false;
    for (int i = 0; i < 60; ++i)
    {
        controller.Move({0, -0.1f, 0});
        wasGrounded = wasGrounded || controller.IsGrounded();
    }
    EXPECT_FALSE(wasGrounded);
    EXPECT_LT(controller.Position().y, 8);
}

TEST_F(PhysicsTest, AFigureStepsUpOntoAFloorButNotOntoACrateOrThroughAWall)
{
    Ground();
    for (const float x : {0.0f, 10.0f, 20.0f})
        Box("floor", {x, 0.3f, 3}, {3, 0.7f, 3}).GetGameObject().SetTag(x == 10 ? "Crate" : "Construction");
    Box("wall", {20, 1.5f, 1.6f}, {3, 2, 0.2f});
    auto& controller = GameObject::Make("figure").AddComponent<CharacterController>();
    controller.SetClimb(0.8f, "Construction");
    const auto walk = [&](float x, float aside = 0)
    {
        controller.GetTransform().SetPosition({x, 1.02f, 0});
        float highest = 0;
        for (int i = 0; i < 40; ++i)
        {
            const float before = controller.Position().y;
            controller.Move({aside, -0.1f, 0.08f});
            highest = std::max(highest, controller.Position().y - before);
        }
        EXPECT_LT(highest, 0.4f) << "nobody is thrown up";
        return controller.Position() - Vector3(x, 1, 0);
    };
    EXPECT_NEAR(walk(0).y, 0.67f, 0.03f);
    EXPECT_NEAR(walk(0).z, 3, 0.5f);
    EXPECT_NEAR(walk(0, 0.04f).y, 0.67f, 0.03f) << "at a slant";
    EXPECT_LT(walk(0, 0.3f).y, 0.1f) << "past its edge";
    EXPECT_LT(walk(10).z, 1.1f);
    EXPECT_LT(walk(20).z, 1.1f);
    EXPECT_LT(walk(20).y, 0.1f);
}

TEST_F(PhysicsTest, AZoneForThePlayerIgnoresOtherBodies)
{
    BoxCollider& zone = Box("zone", {0, 1, 0}, {10, 10, 10});
    zone.SetTrigger(true);
    zone.GetGameObject().SetLayer(Layers::PlayerZone);
    auto& witness = zone.GetGameObject().AddComponent<Witness>();
    for (const auto& [name, layer] : {std::pair("player", Layers::IgnoreRaycast), std::pair("boar", 0)})
    {
        BoxCollider& box = Box(name, {0, 1, 0});
        box.GetGameObject().SetLayer(layer);
        box.GetGameObject().AddComponent<Rigidbody>().SetKinematic(true);
    }
    Step(2);
    EXPECT_THAT(witness.said, ElementsAre("enter player"));
    EXPECT_EQ(Below(4, 4), "nothing") << "it is in nobody's way";
}

TEST_F(PhysicsTest, TriggersTellBodiesThatComeGoOrAreThereWhenSwitchedOn)
{
    BoxCollider& zone = Box("zone", {0, 0, 0}, {4, 4, 4});
    zone.SetTrigger(true);
    auto& witness = zone.GetGameObject().AddComponent<Witness>();
    Box("pillar", {0, 0, 0});
    BoxCollider& crate = Box("crate", {0, 0, 0});
    auto& body = crate.GetGameObject().AddComponent<Rigidbody>();
    body.SetKinematic(true);
    auto& other = crate.GetGameObject().AddComponent<Witness>();

    Step();
    EXPECT_THAT(witness.said, ElementsAre("enter crate")) << "the pillar stands still and sets nothing off";
    EXPECT_THAT(other.said, ElementsAre("enter zone"));
    EXPECT_EQ(witness.stays, 0);
    Step(200); // everything is asleep by then
    EXPECT_EQ(witness.stays, 200);

    witness.said.clear();
    zone.SetEnabled(false);
    Step(2);
    EXPECT_THAT(witness.said, IsEmpty()) << "no exit";
    zone.SetEnabled(true);
    Step(2);
    zone.SetEnabled(false);
    zone.SetEnabled(true);
    Step(2);
    EXPECT_THAT(witness.said, ElementsAre("enter crate", "enter crate"));
    crate.GetTransform().SetPosition({50, 0, 0});
    Step(2);
    EXPECT_EQ(witness.said.back(), "exit crate");
    application.GetClock().timeScale = 0;
    crate.GetTransform().SetPosition({});
    Step(5);
    EXPECT_EQ(witness.said.size(), 3u) << "physics stands still";
}

namespace
{
// Destroys whatever it touches, itself, or both.
class Destroyer : public Component
{
public:
    void OnTriggerEnter(Collider& other) override
    {
        ++calls;
        if (killsOther)
            DestroyNow(&other.GetGameObject());
        if (killsSelf)
            DestroyNow(&GetGameObject());
    }
    static inline int calls = 0;
    bool killsOther = true;
    bool killsSelf = false;
};
} // namespace

TEST_F(PhysicsTest, ThingsMayBeDestroyedInsideContactCallbacks)
{
    for (const auto& [killsOther, killsSelf] : {std::pair(true, false), {false, true}, {true, true}})
    {
        Destroyer::calls = 0;
        BoxCollider& zone = Box("zone", {0, 0, 0}, {8, 8, 8});
        zone.SetTrigger(true);
        auto& destroyer = zone.GetGameObject().AddComponent<Destroyer>();
        destroyer.killsOther = killsOther;
        destroyer.killsSelf = killsSelf;
        zone.GetGameObject().AddComponent<Witness>();
        std::vector<Ref<GameObject>> crates;
        for (int i = 0; i < 3; ++i)
        {
            BoxCollider& crate = Box("crate", {static_cast<float>(i), 0, 0});
            crate.GetGameObject().AddComponent<Rigidbody>();
            crate.GetGameObject().AddComponent<Witness>();
            crates.emplace_back(crate.GetGameObject());
        }
        const Ref<GameObject> zoneObject = zone.GetGameObject();
        Step(3);
        EXPECT_EQ(Destroyer::calls, killsSelf ? 1 : 3);
        EXPECT_EQ(bool(zoneObject), !killsSelf);
        int left = 0;
        for (const auto& crate : crates)
            if (crate)
            {
                ++left;
                DestroyNow(crate);
            }
        EXPECT_EQ(left, !killsOther ? 3 : killsSelf ? 2 : 0);
        if (zoneObject)
            DestroyNow(zoneObject);
    }
}

TEST_F(PhysicsTest, BodiesFallRestSleepAndWakeWhenTheirSupportGoes)
{
    Ground();
    BoxCollider& table = Box("table", {0, 0.5f, 0}, {2, 1, 2});
    BoxCollider& crate = Box("crate", {0, 3, 0});
    auto& body = crate.GetGameObject().AddComponent<Rigidbody>();
    auto& witness = crate.GetGameObject().AddComponent<Witness>();
    Step(300);
    EXPECT_NEAR(crate.GetTransform().Position().y, 1.5f, 0.02f);
    EXPECT_TRUE(body.IsSleeping());
    EXPECT_THAT(witness.said, ElementsAre("hit table"));
    EXPECT_NEAR(witness.last.relativeVelocity.y, std::sqrt(2 * 9.81f * 1.5f), 0.3f);

    DestroyNow(&table.GetGameObject());
    Step(100);
    EXPECT_NEAR(crate.GetTransform().Position().y, 0.5f, 0.02f);

    crate.GetTransform().SetPosition({10, 20, 0});
    Step();
    EXPECT_NEAR(crate.GetTransform().Position().y, 20, 0.1f) << "a new pose survives the step";
    EXPECT_NEAR(crate.GetTransform().Position().x, 10, 1e-3f);
}

TEST_F(PhysicsTest, ForcesActByTheirMode)
{
    BoxCollider& crate = Box("crate", {0, 0, 0});
    auto& body = crate.GetGameObject().AddComponent<Rigidbody>();
    body.SetMass(2);
    body.SetUseGravity(false);
    const auto speedAfter = [&](ForceMode mode)
    {
        body.SetVelocity({});
        body.AddForce({0, 0, 10}, mode);
        Step();
        return body.Velocity().z;
    };
    EXPECT_NEAR(speedAfter(ForceMode::Force), 0.1f, 1e-4f);
    EXPECT_NEAR(speedAfter(ForceMode::Acceleration), 0.2f, 1e-4f);
    EXPECT_NEAR(speedAfter(ForceMode::Impulse), 5, 1e-4f);
    EXPECT_NEAR(speedAfter(ForceMode::VelocityChange), 10, 1e-4f);
    body.SetDrag(5);
    EXPECT_NEAR(speedAfter(ForceMode::VelocityChange), 9, 1e-3f);
    body.SetDrag(0);

    body.SetVelocity({});
    body.AddForceAtPosition({0, 0, 4}, body.WorldCenterOfMass() + Vector3(0.5f, 0, 0), ForceMode::Impulse);
    EXPECT_NEAR(body.AngularVelocity().y, -6, 0.01f) << "4 * 0.5 / (2 / 6)";
    EXPECT_NEAR(body.Velocity().z, 2, 1e-4f);

    body.SetConstraints(BodyConstraints::FreezeAll);
    const Vector3 before = crate.GetTransform().Position();
    Step(10);
    EXPECT_EQ(crate.GetTransform().Position(), before) << "an arrow that sticks";
}

TEST_F(PhysicsTest, CollidersBelowABodyAreItsFormAndIgnoredPairsPass)
{
    Ground();
    GameObject& table = GameObject::Make("table");
    table.GetTransform().SetPosition({0, 3, 0});
    auto& body = table.AddComponent<Rigidbody>();
    std::vector<Ref<BoxCollider>> legs;
    for (const float x : {-1.0f, 1.0f})
    {
        GameObject& leg = GameObject::Make("leg", table.GetTransform());
        leg.GetTransform().SetLocalPosition({x, -0.5f, 0});
        legs.emplace_back(leg.AddComponent<BoxCollider>());
        legs.back()->SetSize({0.2f, 1, 1});
    }
    auto& witness = table.AddComponent<Witness>();
    Step(200);
    EXPECT_NEAR(table.GetTransform().Position().y, 1, 0.03f);
    EXPECT_THAT(witness.said, Each("hit ground"));
    EXPECT_EQ(witness.said.size(), 2u) << "each leg";
    EXPECT_EQ(legs[0]->AttachedBody().Get(), &body);
    EXPECT_NEAR(body.WorldCenterOfMass().y, table.GetTransform().Position().y - 0.5f, 1e-3f);

    DestroyNow(legs[1]);
    legs[0]->GetTransform().SetParent({});
    EXPECT_FALSE(legs[0]->AttachedBody());
    table.SetActive(false);

    BoxCollider& shell = Box("shell", {0, 3, 5});
    BoxCollider& wall = Box("wall", {0, 1, 5});
    shell.GetGameObject().AddComponent<Rigidbody>();
    Physics::IgnoreCollision(shell, wall);
    Step(100);
    EXPECT_NEAR(shell.GetTransform().Position().y, 0.5f, 0.02f);
    Physics::IgnoreCollision(shell, wall, false);
    shell.GetTransform().SetPosition({0, 3, 5});
    Step(100);
    EXPECT_NEAR(shell.GetTransform().Position().y, 2, 0.02f);
}

TEST_F(PhysicsTest, ABodyFallsThroughAnIgnoredSupportAndOthersStand)
{
    Ground();
    BoxCollider& shelf = Box("shelf", {0, 2, 0});
    BoxCollider& arrow = Box("arrow", {0, 3.1f, 0});
    arrow.GetGameObject().AddComponent<Rigidbody>();
    Step(300);
    struct : Object
    {
        void Read(Collider& collider) { read.push_back(collider.Name()); }
        std::vector<std::string> read;
    } map; // navigation listens like this, and reading the ground again is expensive for it
    Physics::Current().OnStandingChanged.Add(&map, &decltype(map)::Read);
    Physics::IgnoreCollision(shelf, arrow);
    Step(100);
    EXPECT_NEAR(arrow.GetTransform().Position().y, 0.5f, 0.02f);
    EXPECT_EQ(Below(0, 0), "shelf");
    EXPECT_THAT(map.read, IsEmpty());
}

TEST_F(PhysicsTest, KinematicBodiesPushAndFastOnesDontTunnel)
{
    BoxCollider& lift = Box("lift", {0, 0, 0}, {3, 1, 3});
    lift.GetGameObject().AddComponent<Rigidbody>().SetKinematic(true);
    BoxCollider& crate = Box("crate", {0, 1, 0});
    crate.GetGameObject().AddComponent<Rigidbody>();
    for (int i = 0; i < 100; ++i)
    {
        lift.GetTransform().Translate({0, 0.02f, 0});
        Step();
    }
    EXPECT_NEAR(crate.GetTransform().Position().y, 3, 0.05f);

    Box("thin", {20, 0, 5}, {10, 10, 0.1f});
    BoxCollider& bullet = Box("bullet", {20, 0, 0}, {0.2f, 0.2f, 0.2f});
    auto& body = bullet.GetGameObject().AddComponent<Rigidbody>();
    body.SetUseGravity(false);
    body.SetVelocity({0, 0, 150});
    Step(10);
    EXPECT_LT(bullet.GetTransform().Position().z, 5);
}

TEST_F(PhysicsTest, ABodyStuckInTheGroundLeavesItNoFasterThanItMay)
{
    Ground();
    BoxCollider& crate = Box("crate", {0, -0.4f, 0});
    auto& body = crate.GetGameObject().AddComponent<Rigidbody>();
    body.SetMaxDepenetrationVelocity(1);
    float fastest = 0, before = -0.4f;
    for (int i = 0; i < 200; ++i)
    {
        Step();
        const float height = crate.GetTransform().Position().y;
        fastest = std::max(fastest, (height - before) / 0.02f);
        before = height;
    }
    EXPECT_NEAR(before, 0.5f, 0.05f);
    EXPECT_LT(fastest, 1.3f);
}

TEST_F(PhysicsTest, AgentsWalkOnCollidersAndRoundThem)
{
    Ground();
    Box("wall", {0, 1, 0}, {10, 2, 1});
    Box("zone", {0, 1, 3}, {40, 2, 1}).SetTrigger(true);
    NavMeshPath path;
    ASSERT_TRUE(Navigation::Current().CalculatePath({0, 0, -5}, {0, 0, 5}, path));
    EXPECT_EQ(path.status, NavMeshPath::Status::Complete);
    EXPECT_GT(path.corners.size(), 2u);
}

// Creates, moves, joins, switches and destroys things in random order: nothing may be left behind or used after its
// destruction.
TEST_F(PhysicsTest, ARestlessWorldStaysSound)
{
    Ground();
    Random random(11);
    std::vector<Ref<GameObject>> objects;
    for (int i = 0; i < 4000; ++i)
    {
        const int act = objects.size() < 5 ? 0 : random.Range(0, 14);
        if (act <= 1)
        {
            GameObject& object = GameObject::Make("thing");
            object.GetTransform().SetPosition(random.InsideUnitSphere() * 4.0f);
            objects.emplace_back(object);
            if (random.Chance(0.3f))
                object.AddComponent<Rigidbody>();
            if (random.Chance(0.1f))
                object.AddComponent<CharacterController>();
            else if (random.Chance(0.5f))
                object.AddComponent<SphereCollider>().SetTrigger(random.Chance(0.4f));
            else
                object.AddComponent<BoxCollider>().SetTrigger(random.Chance(0.4f));
        }
        const Ref<GameObject> object = random.Element(objects);
        const Ref<GameObject> other = random.Element(objects);
        if (!object)
        {
            std::erase_if(objects, [](const auto& known) { return !known; });
            continue;
        }
        const Ref<Collider> collider = object->GetComponent<Collider>();
        const Ref<Rigidbody> body = object->GetComponent<Rigidbody>();
        if (act == 2)
            DestroyNow(object);
        else if (act == 3 && other && !other->GetTransform().IsChildOf(object->GetTransform()))
            object->GetTransform().SetParent(other->GetTransform());
        else if (act == 4)
            object->GetTransform().SetParent({});
        else if (act == 5)
            object->SetActive(!object->IsActiveSelf());
        else if (act == 6 && collider)
            collider->SetEnabled(!collider->IsEnabled());
        else if (act == 7 && body)
            body->SetKinematic(!body->IsKinematic());
        else if (act == 8 && body)
            DestroyNow(body);
        else if (act == 9 && collider && other && other->GetComponent<Collider>())
            Physics::IgnoreCollision(*collider, *other->GetComponent<Collider>(), random.Chance(0.7f));
        else if (act == 10)
            object->GetTransform().SetLocalScale(Vector3(1, 1, 1) * random.Range(0.5f, 1.5f));
        else if (act == 11 && collider)
            DestroyNow(collider);
        else if (act == 12)
            Physics::OverlapSphere({}, 3);
        else if (act == 13)
            Step();
    }
    for (const Ref<GameObject>& object : objects)
        if (object)
            DestroyNow(object);
    for (const RaycastHit& hit : Physics::RaycastAll({{0, 50, 0}, {0, -1, 0}}))
        EXPECT_EQ(hit.collider->Name(), "ground");
    Step(2);
}
