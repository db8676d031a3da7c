/*
 * Checks which colliders count as ground in each SupportType mode. The test sets up a terrain and
 * four boxes along x, drops a ray on each one, and compares IsSupport for the collider that was
 * hit with a table of expected answers. The objects share one scene, so their x positions must
 * stay apart and agree with the table.
 */
#include "base/framework/SupportType.h"
#include "engine/physics/Collider.h"
#include "engine/physics/GroundMarkers.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Terrain.h"
#include "engine/scene/GameObject.h"

#include <gtest/gtest.h>

using namespace Framewright::Runtimes;

TEST(SupportTypeTest, AMarkedColliderUnderAPartIsGround)
{
    Application application{{.isStepped = true}};
    TerrainData data;
    data.size = {10, 1, 10};
    data.SetHeights(2, {0, 0, 0, 0});
    GameObject::Make("terrain").AddComponent<TerrainCollider>().SetData(data);
    const auto makeBox = [](const char* name, float x, Ref<Transform> parent = {}) -> GameObject&
    {
        GameObject& object = parent ? GameObject::Make(name, *parent) : GameObject::Make(name);
        object.AddComponent<BoxCollider>();
        object.GetTransform().SetPosition({x, 0, 5});
        return object;
    };
    makeBox("crate", 20);
    GameObject& rock = makeBox("rock", 30);
    rock.AddComponent<SurfaceMarker>();
    makeBox("moss", 40, rock.GetTransform());
    GameObject& blocks = GameObject::Make("blocks");
    blocks.AddComponent<VoxelTerrainMarker>();
    makeBox("block", 50, blocks.GetTransform());

    struct Case
    {
        const char* name;
        float x;
        // Indexed by the numeric value of the mode, so the order must follow the enumerators; at()
        // throws for a value above 3.
        std::array<bool, 4> isGround; // All, Terrain, VoxelTerrain, Surface
    };
    // An empty list makes all four answers false. Moss shows that a SurfaceMarker does not reach
    // down to children, while block shows that a VoxelTerrainMarker on the parent does.
    for (const auto& [name, x, isGround] : {
             Case{"terrain", 5, {true, true, false, false}},
             Case{"crate", 20, {}},
             Case{"rock", 30, {false, false, false, true}},
             Case{"moss", 40, {}},
             Case{"block", 50, {false, false, true, false}},
         })
    {
        RaycastHit hit;
        ASSERT_TRUE(Physics::Raycast({{x, 9, 5}, {0, -1, 0}}, hit)) << name;
        EXPECT_EQ(hit.collider->Name(), name);
        for (const auto& [value, mode] : NamesOf(SupportType()))
            EXPECT_EQ(IsSupport(*hit.collider, static_cast<SupportType>(value)), isGround.at(std::size_t(value)))
                << name << " in mode " << mode;
    }
}
