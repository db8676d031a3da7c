#include "core/CoreScene.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Terrain.h"
#include "engine/render/Renderer.h"
#include "items/definitions/SavableItem.h"
#include "items/world/DropModels.h"
#include "world/mineables/MineableObject.h"

namespace
{
// The game's own scenes, as designers leave them.
class Island : public CoreScene, public testing::WithParamInterface<const char*>
{
protected:
    Island()
    {
        application.Scenes().Load(GetParam(), LoadMode::Additive);
        application.Run(0.1);
        ground = application.Scenes().FindObjectOfType<Terrain>();
    }
    float GroundAt(const Vector3& place) const
    {
        return ground->GetTransform().Position().y + ground->SampleHeight(place);
    }
    Vector3 PlaceOf(std::string_view name) const
    {
        const Ref<GameObject> object = application.Scenes().FindByName(name);
        if (!object)
            throw std::runtime_error("there is no " + std::string(name));
        return object->GetTransform().Position();
    }

    Ref<Terrain> ground;
};
INSTANTIATE_TEST_SUITE_P(
    Scenes, Island, testing::Values("MainIsland", "Church"), [](const auto& name) { return name.param; });
} // namespace

TEST_P(Island, NothingFloatsAndNothingIsBuried)
{
    int things = 0;
    for (const char* group : {"Plants", "Landmarks"})
    {
        const Transform& all = application.Scenes().FindByName(group)->GetTransform();
        for (int i = 0; i < all.ChildCount(); ++i)
        {
            const GameObject& thing = all.Child(i)->GetGameObject();
            const Ref<Renderer> shown = thing.GetComponent<Renderer>();
            if (!shown)
                continue;
            ++things;
            const Bounds bounds = shown->GetBounds();
            const float height = GroundAt(thing.GetTransform().Position());
            EXPECT_LE(bounds.center.y - bounds.extents.y, height + 0.05f) << thing.Name() << " floats";
            EXPECT_GE(bounds.center.y + bounds.extents.y, height + 0.08f) << thing.Name() << " is buried";
        }
    }
    EXPECT_GT(things, 300);
}

TEST_P(Island, ThePlayerCanWalkFromTheStartToEveryLandmark)
{
    const std::vector<std::string_view> island{
        "Arrival/Shelter",  "Gates/Church door/Point", "Landmarks/SummitFlag",     "Landmarks/MineProps",
        "Landmarks/Barrel", "Landmarks/Lighthouse",    "Landmarks/StandingStone1", "Landmarks/Signpost at the fork",
    };
    const std::vector<std::string_view> church{"Gates/Door/Point", "Landmarks/Bench 3", "Landmarks/Grave4"};
    Navigation& navigation = Navigation::Current();
    const Vector3 start = PlaceOf("Arrival/Start");
    for (const std::string_view name : GetParam() == std::string_view("Church") ? church : island)
    {
        const std::optional<Vector3> target = navigation.SamplePosition(PlaceOf(name), 5);
        ASSERT_TRUE(target) << name << " stands where nobody can";
        NavMeshPath path;
        EXPECT_TRUE(navigation.CalculatePath(start, *target, path));
        EXPECT_EQ(path.status, NavMeshPath::Status::Complete) << "no way to " << name;
    }
}

TEST_P(Island, EveryKindOfTreeAndRockGivesAllThatItHolds)
{
    struct Hands : Object
    {
        int count = 0;
        Ref<GameObject> Take(Game::Models::DropItemModel::Item item, const Vector3&, bool, bool)
        {
            count += item->Count();
            return {};
        }
    };
    const auto hands = Create<Hands>();
    Find<Game::Models::DropItemModel>()->OnItemDropFloating.Add(hands.get(), &Hands::Take);
    std::map<std::string, Ref<Sundrift::MineableObject>> kinds; // one of each
    const Transform& plants = application.Scenes().FindByName("Plants")->GetTransform();
    for (int i = 0; i < plants.ChildCount(); ++i)
        if (const Ref<Sundrift::MineableObject> found = plants.Child(i)->GetComponent<Sundrift::MineableObject>())
            kinds.emplace(found->GetGameObject().Name().substr(0, found->GetGameObject().Name().find(' ')), found);
    EXPECT_GE(kinds.size(), 8u);
    for (const auto& [kind, object] : kinds)
    {
        const float amount = object->Amount();
        hands->count = 0;
        for (int blow = 0; blow < 30 && object; ++blow)
        {
            object->OnToolHit({}, {}, {{Sundrift::ToolPurpose::CutWood, 1}, {Sundrift::ToolPurpose::BreakRocks, 1}});
            application.RunFrame();
        }
        EXPECT_FALSE(object) << kind << " stands for ever";
        EXPECT_EQ(static_cast<float>(hands->count), amount) << kind;
    }
    EXPECT_FALSE(log.Contains("data/scenes")) << "a fault in a scene file";
    EXPECT_FALSE(log.Contains("templates/world")) << "a fault in a template";
}
