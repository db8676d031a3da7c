/*
 * Checks how Injected members get their references, from what a loaded scene links or from a
 * search, and what is logged when nothing is found. Asking gathers members of several kinds,
 * Wisher is a component whose member nobody fills, and the island is a scene object that links its
 * own SpawnPoints through a mapper. The tests run on the core scene of their fixture.
 */
#include "core/CoreScene.h"

#include "core/injection/InjectionMapper.h"

using namespace Core;

namespace
{
class SpawnPoints : public Component
{
};
REGISTER_TYPE(SpawnPoints)
class Gate : public Component
{
};
REGISTER_TYPE_AS("InjectedGate", Gate)

struct Asking : Object
{
    // Has the same type as the next member, but the mark lets it follow scenes that come and go.
    Injected<SpawnPoints, Again> following;
    Injected<SpawnPoints> first;
    Injected<Gate> gate;
    Injected<InjectionModel> model;
};
REGISTER_TYPE_AS("InjectionAsking", Asking)

class Wisher : public Component
{
    Injected<Gate> _gate;
};
REGISTER_TYPE_AS("InjectionWisher", Wisher)

constexpr const char* island = R"([
    {"name": "Island", "components": [{"type": "SpawnPoints"}, {"type": "SceneInjectionMapper", "objects": [
        {"object": "Island", "component": "SpawnPoints"}]}]}
])";
} // namespace

using InjectionTest = CoreScene;

TEST_F(InjectionTest, MembersMarkedAgainFollowTheEnvironmentSceneAndTheOthersKeepWhatTheyGot)
{
    const Ref<InjectionSystem> injector = Find<InjectionSystem>();
    const auto asking = Create<Asking>();
    injector->Inject(*asking);
    EXPECT_EQ(asking->model, Find<InjectionModel>());
    EXPECT_FALSE(asking->following);
    EXPECT_FALSE(asking->model->SceneDependenciesInjected());

    // The second visit shows that the link is made anew after the first scene object has gone.
    for (int visit = 0; visit < 2; ++visit)
    {
        const Ref<GameObject> scene = AddObjects(island).front();
        // Filled by the loading alone, without another call of Inject.
        EXPECT_EQ(asking->following, scene->GetComponent<SpawnPoints>());
        // It was injected before there were any SpawnPoints, and it isn't looked at again.
        EXPECT_FALSE(asking->first);
        EXPECT_TRUE(asking->model->SceneDependenciesInjected());
        DestroyNow(scene);
        EXPECT_FALSE(injector->GetLink<SpawnPoints>());
    }
}

TEST_F(InjectionTest, UnlinkedComponentsAreSearchedForAgainOnlyWhenGone)
{
    const Ref<InjectionSystem> injector = Find<InjectionSystem>();
    const Ref<GameObject> object = GameObject::Make("gate");
    const Ref<Gate> gate = object->AddComponent<Gate>();
    EXPECT_EQ(injector->GetLink<Gate>(), gate);
    DestroyNow(object);
    const Ref<Gate> next = GameObject::Make("next").AddComponent<Gate>();
    EXPECT_EQ(injector->GetLink<Gate>(), next);

    EXPECT_FALSE(injector->GetLink<SpawnPoints>());
    GameObject::Make("late").AddComponent<SpawnPoints>();
    EXPECT_FALSE(injector->GetLink<SpawnPoints>()) << "that there was none is remembered";
}

TEST_F(InjectionTest, AMissingDependencyIsReportedOnce)
{
    const auto asking = Create<Asking>();
    log.Clear();
    for (int i = 0; i < 2; ++i)
        Find<InjectionSystem>()->Inject(*asking);
    EXPECT_TRUE(log.Contains("InjectionAsking works without what it needs: there is no InjectedGate"));
    // The two are for SpawnPoints, needed by first, and for Gate. The second Inject repeats
    // neither.
    EXPECT_EQ(log.Count(LogLevel::Error), 2) << "one for each class; those marked Again may come later";
}

TEST_F(InjectionTest, AComponentThatNobodyInjectsIsReported)
{
    AddObjects(R"([{"name": "Well", "InjectionWisher": {}}])");
    EXPECT_TRUE(log.Contains("InjectionWisher has Injected members"));
}

TEST_F(InjectionTest, TheRegistryBelongsToTheLoadedScene)
{
    const Ref<ModelsSystem> before = ModelsSystem::Instance();
    LoadCoreScene();
    // The reference turns empty when its scene is replaced, so nothing can go on using the old
    // registry through it.
    EXPECT_FALSE(before);
    EXPECT_TRUE(ModelsSystem::Instance());
    EXPECT_EQ(application.Scenes().FindObjectOfType<ModelsSystem>(), ModelsSystem::Instance());
}
