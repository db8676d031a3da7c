/*
 * Builds a detached tree by hand, copies it with Instantiate and checks what the copy shares with
 * its source. References to objects inside the tree must lead to their counterparts in the copy,
 * while those to outside objects stay as they are. Awake counts show when a copy comes to life.
 */
#include "engine/Application.h"
#include "engine/scene/SceneEvent.h"
#include "engine/scene/Template.h"

#include <gmock/gmock.h>

namespace
{
struct TrunkRecord : Object
{
    std::string uuid;
    std::vector<int> rings;
    void Describe(Fields& fields)
    {
        fields("uuid", uuid);
        fields("rings", rings);
    }
};

class Trunk : public Component
{
public:
    void Awake() override { ++awakes; }
    void Describe(Fields& fields) override
    {
        fields("leaves", leaves);
        fields("crown", crown);
        fields("outside", outside);
        fields("record", record);
        fields("onFelled", onFelled);
    }
    static void Methods(MethodList& list) { list("Fell", &Trunk::Fell); }
    void Fell(Ref<GameObject> by) { felledBy = by; }

    Ref<GameObject> leaves;
    Ref<Trunk> crown;
    Ref<GameObject> outside;
    // Held by pointer, so copying the pointer alone would share the record; the test changes the
    // copy's uuid to show that each trunk has its own.
    std::shared_ptr<TrunkRecord> record = Share<TrunkRecord>();
    SceneEvent onFelled;
    Ref<GameObject> felledBy;
    int awakes = 0;
};
REGISTER_TYPE(Trunk)
} // namespace

TEST(Template, ACopyHasItsOwnDataAndReferencesLeadInside)
{
    Application application({.isStepped = true});
    GameObject& axe = GameObject::Make("Axe");
    const auto tree = GameObject::MakeDetached("Tree");
    Trunk& source = tree->AddComponent<Trunk>();
    tree->AddChild(GameObject::MakeDetached("Leaves"));
    GameObject& leaves = tree->GetTransform().Child(0)->GetGameObject();
    leaves.SetActive(false);
    leaves.SetTag("Green");
    leaves.GetTransform().SetLocalPosition({0, 3, 0});
    Trunk& crown = leaves.AddComponent<Trunk>();
    crown.SetEnabled(false);
    source.leaves = leaves;
    source.crown = crown;
    source.outside = axe;
    source.record->uuid = "tree";
    source.record->rings = {1, 2};
    // Both the target and the argument lie inside the tree, so in a copy both have to be
    // redirected.
    source.onFelled.calls = {{source, "", "Fell", Ref<Object>(leaves)}};

    GameObject& parent = GameObject::Make("Wood");
    parent.GetTransform().SetPosition({10, 0, 0});
    GameObject& copy = Instantiate(*tree, {1, 2, 3}, glm::identity<Quaternion>(), parent.GetTransform());
    Trunk& trunk = *copy.GetComponent<Trunk>();
    // The position given to Instantiate is in world space: the parent at x = 10 doesn't shift it.
    EXPECT_EQ(copy.GetTransform().Position(), Vector3(1, 2, 3));
    EXPECT_EQ(trunk.awakes, 1);
    EXPECT_EQ(source.awakes, 0);
    GameObject& copiedLeaves = copy.GetTransform().Child(0)->GetGameObject();
    EXPECT_TRUE(trunk.leaves == Ref(&copiedLeaves));
    EXPECT_TRUE(trunk.crown == copiedLeaves.GetComponent<Trunk>());
    EXPECT_TRUE(trunk.outside == Ref(&axe));
    EXPECT_EQ(trunk.crown->awakes, 0);
    EXPECT_FALSE(trunk.crown->IsEnabled());
    EXPECT_EQ(copiedLeaves.Tag(), "Green");
    // The local offset (0, 3, 0) is kept and added to the copy's (1, 2, 3).
    EXPECT_EQ(copiedLeaves.GetTransform().Position(), Vector3(1, 5, 3));

    trunk.record->uuid = "copy";
    EXPECT_EQ(source.record->uuid, "tree");
    EXPECT_EQ(trunk.record->rings, source.record->rings);
    trunk.onFelled();
    EXPECT_TRUE(trunk.felledBy == Ref(&copiedLeaves));
    EXPECT_FALSE(source.felledBy);

    // Given a component, Instantiate copies its whole object with the children and returns the
    // matching component of the copy.
    Trunk& second = Instantiate(Ref(&trunk));
    EXPECT_EQ(second.record->uuid, "copy");
    EXPECT_TRUE(second.leaves == Ref(second.GetTransform().Child(0)->GetGameObject()));

    // Awake waits for the activation, which leaves time to set up the copy first.
    GameObject& waiting = InstantiateInactive(*tree);
    EXPECT_EQ(waiting.GetComponent<Trunk>()->awakes, 0);
    waiting.SetActive(true);
    EXPECT_EQ(waiting.GetComponent<Trunk>()->awakes, 1);
}
