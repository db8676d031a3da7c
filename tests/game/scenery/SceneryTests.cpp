/*
 * Builds the game's scenes and templates, hands their meshes to Solids and reports what hangs in
 * the air or flickers. Check gathers the visible objects through Add, asks for both kinds of
 * fault, and then checks what is hidden at first with the visible pieces around it. The tests
 * differ in what they place and in what they call ground: terrain and sea for scenes, a nearly
 * flat floor for templates, and a ground that carries everything for the joints of houses.
 */
#include "activities/treasure_hunt/GroundDecal.h"
#include "base/framework/PartBehaviour.h"
#include "base/framework/SocketBehaviour.h"
#include "base/shelter/ShelterViews.h"
#include "core/CoreScene.h"
#include "engine/animation/AnimatedComponent.h"
#include "engine/math/Math.h"
#include "engine/physics/Terrain.h"
#include "engine/render/Renderer.h"
#include "engine/render/ShapeMesh.h"
#include "engine/render/Shapes.h"
#include "engine/render/TerrainRenderer.h"
#include "engine/text/Format.h"
#include "game/scenery/Solids.h"
#include "world/objects/WorldObjectModel.h"

#include <glm/gtc/matrix_transform.hpp>

namespace
{
// What players see of the game's own scenes and templates.
class Scenery : public CoreScene
{
protected:
    struct Placed
    {
        Ref<GameObject> object;
        Matrix4 place = Matrix4(1); // beside its own
    };

    // Checks everything below these objects. What is hidden at first is checked among them.
    void Check(const std::vector<Placed>& objects, const Solids::Ground& isInGround, const Solids* around = nullptr)
    {
        Solids solids(isInGround, around);
        // The number that Solids gets for a piece is an index into this list, which is how a fault
        // finds its name.
        std::vector<Thing> things;
        std::vector<Placed> hidden;
        for (const Placed& placed : objects)
            Add(placed, solids, things, hidden);
        const auto at = [](const Vector3& place)
        { return Text::Format(" at {0:F2}, {1:F2}, {2:F2}", place.x, place.y, place.z); };
        for (const auto& [thing, other, place] : solids.FindFloating())
            EXPECT_TRUE(things[thing].isLoose) << things[thing].name << " hangs in the air" << at(place);
        for (const auto& [thing, other, place] : solids.FindFlickering())
            ADD_FAILURE() << things[thing].name << " flickers" << at(place) << ", with a face of "
                          << things[other].name;
        // Each hidden object is checked alone, so two that are never shown together aren't
        // compared with each other. The nested call keeps a pointer to these solids, and an object
        // hidden within a hidden one sees both sets around it.
        for (const Placed& placed : hidden)
            Check({placed}, isInGround, &solids);
        _count += things.size();
    }
    std::size_t Count() const { return _count; } // of the renderers

private:
    struct Thing
    {
        std::string name;
        bool isLoose = false; // moves, or is laid on the ground in the game
    };

    static std::string PathOf(const Transform& place)
    {
        return (place.Parent() ? PathOf(*place.Parent()) + "/" : "") + place.Name();
    }
    static void Add(const Placed& placed, Solids& solids, std::vector<Thing>& things, std::vector<Placed>& hidden)
    {
        const GameObject& object = *placed.object;
        const Transform& place = object.GetTransform();
        for (const Ref<MeshRenderer>& renderer : object.GetComponents<MeshRenderer>())
        {
            const auto add = [&](Render::MeshData piece, const Matrix4& matrix = Matrix4(1))
            {
                // Solids works out normals from the corners and doesn't read these.
                piece.normals.clear();
                Render::MeshData inWorld;
                Render::Append(inWorld, piece, placed.place * place.LocalToWorld() * matrix, renderer->GetColor());
                // The entry for this renderer is pushed only after its pieces, so the present size
                // is already its index. All parts of one renderer share it.
                solids.Add(inWorld, things.size());
            };
            const Ref<Mesh> mesh = renderer->GetMesh();
            // Solids needs convex pieces of one colour, so a mesh made of shapes is added part by
            // part and not as a whole.
            if (const auto* const shapes = dynamic_cast<const ShapeMesh*>(mesh.Get()))
                for (const ShapeMesh::Part& part : shapes->Parts())
                    add(part.Make());
            else if (mesh)
                add(mesh->Data());
            else
            {
                // Without a mesh the bounds stand in: a box scaled to their size and then moved to
                // their centre.
                const Bounds box = renderer->LocalBounds();
                add(Render::MakeShape(Render::MeshId::Box),
                    glm::scale(glm::translate(Matrix4(1), box.center), box.Size()));
            }
            // Anything below an animated object is loose too, while a decal must be on the object
            // itself.
            things.push_back(
                {PathOf(place),
                 object.GetComponentInParent<AnimatedComponent>() || object.GetComponent<Game::GroundDecal>()});
        }
        // Looks at the child's own switch and never at that of the object passed in. That is why a
        // hidden object can be handed to Check and still be taken apart.
        for (int i = 0; i < place.ChildCount(); ++i)
            if (const Placed child{place.Child(i)->GetGameObject(), placed.place}; child.object->IsActiveSelf())
                Add(child, solids, things, hidden);
            else
                hidden.push_back(child);
    }

    std::size_t _count = 0;
};
class SceneryOf : public Scenery, public testing::WithParamInterface<const char*>
{
};
// The scene names become parts of the test names, for which GoogleTest allows only letters, digits
// and underscores.
INSTANTIATE_TEST_SUITE_P(
    Scenes, SceneryOf, testing::Values("MainIsland", "Church", "Waterfall", "Mine"),
    [](const auto& name) { return name.param; });
} // namespace

TEST_P(SceneryOf, HasNothingThatHangsInTheAirOrFlickers)
{
    SceneFiles files(application.Settings().dataFolder);
    while (!files.IsReady(GetParam()))
        std::this_thread::yield();
    // These pointers own the objects, so they must live until the check is done.
    const std::vector<std::unique_ptr<GameObject>> roots = files.Make(GetParam()); // as written: none of them awakes
    std::vector<Placed> objects;
    struct Ground
    {
        Vector3 corner;
        Ref<TerrainData> data;
        bool isRoof = false;
    };
    std::vector<Ground> grounds;
    for (const auto& root : roots)
    {
        objects.push_back({*root});
        for (const auto& ground : root->GetComponentsInChildren<TerrainRenderer>(true))
            grounds.push_back(
                {ground->GetTransform().Position(), ground->GetComponent<Terrain>()->Data(), ground->IsRoof()});
    }
    Check(
        objects,
        [&](const Vector3& place, float gap)
        {
            const auto holds = [&](const Ground& ground)
            {
                const Vector3 inside = place - ground.corner;
                const float above = inside.y - ground.data->HeightAt(inside.x, inside.z);
                // A place beside the terrain is never held by it. A roof is solid above its
                // surface, so the sign turns: at a height of 4 and a gap of 0.02, a corner at 3.99
                // touches a roof, and one at 3.9 doesn't.
                return std::min(inside.x, inside.z) > 0 && inside.x < ground.data->size.x &&
                       inside.z < ground.data->size.z && (ground.isRoof ? -above : above) < gap;
            };
            return place.y < gap || std::ranges::any_of(grounds, holds); // the sea carries boats
        });
    // An empty scene would pass without this.
    EXPECT_GT(Count(), 100u);
}

// All that players build, put down and open, and each level of the ship. Bases of templates have no mesh of their own.
TEST_F(Scenery, OfTemplatesNeitherHangsInTheAirNorFlickers)
{
    int count = 0;
    for (const auto& file :
         std::filesystem::recursive_directory_iterator(application.Settings().dataFolder / "templates"))
    {
        if (!file.is_regular_file() || file.path().string().find("/ui/") != std::string::npos)
            continue;
        const std::string name = file.path().stem().string();
        const Ref<GameObject> object = Assets::Current().FindTemplate(name);
        if (!object->GetComponent<Game::WorldObjectModel>() && !object->GetComponent<Game::Views::ShelterLevelView>())
            continue;
        const Ref<MeshRenderer> shown = object->GetComponentInChildren<MeshRenderer>(true);
        if (!shown || !shown->GetMesh())
            continue;
        ++count;
        SCOPED_TRACE(name);
        constexpr float uneven = 0.03f; // as the ground is below them
        // The search for floating things asks with a gap of 0.02, so a template may begin up to
        // 0.05 above zero.
        Check({{object}}, [](const Vector3& place, float gap) { return place.y < gap + uneven; });
    }
    EXPECT_GT(count, 60);
}

TEST_F(Scenery, PartsOfHousesDontFlickerWhereTheyMeet)
{
    using Framewright::Runtimes::PartOffset;
    using Framewright::Runtimes::SocketBehaviour;
    int count = 0;
    for (const auto& file :
         std::filesystem::directory_iterator(application.Settings().dataFolder / "templates/building/parts"))
    {
        const Ref<GameObject> part = Assets::Current().FindTemplate(file.path().stem().string());
        for (const auto& socket : part->GetComponentsInChildren<SocketBehaviour>(true))
            for (const PartOffset& offset : socket->PartOffsets())
            {
                ++count;
                const Ref<GameObject> other = offset.Part->GetGameObject();
                SCOPED_TRACE(part->Name() + "/" + socket->Name() + " with " + other->Name());
                // Read from the right: the other part is turned, moved by its offset and then
                // taken to the socket. Add puts this in front of the part's own place.
                const Matrix4 there = glm::translate(socket->GetTransform().LocalToWorld(), offset.Position) *
                                      glm::mat4_cast(Math::FromEuler(offset.Rotation));
                // The search for floating things asks with a gap above zero and finds everything
                // carried. Faces are asked with zero and stay visible, except those that look
                // down: they are asked with a view height and count as hidden.
                Check({{part}, {other, there}}, [](const Vector3&, float gap) { return gap > 0; }); // carries all
            }
    }
    EXPECT_GT(count, 100);
}
