/*
 * Stands a camera at points spread over the ground of four places at night, turns it in steps of 6
 * degrees and compares how bright the lamps chosen before and after each step make the same point.
 * Standpoints supplies the places and Brightness turns a choice of lamps into a value for the eye.
 * Counters make sure that enough points were compared and that some were really lit by lamps.
 */
#include "control/WorldTest.h"
#include "core/ids/EnvironmentSceneID.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Terrain.h"
#include "engine/render/Drawing.h"
#include "engine/render/Lamps.h"
#include "world/time/GameTimeModel.h"

#include <glm/geometric.hpp>

using namespace Game::Models;

namespace
{
// Places all over the ground where one can stand.
std::vector<Vector3> Standpoints(float apart)
{
    // The grid starts half a step in from the edge of each terrain, so with 40 apart the first
    // points are at 20, 60 and 100.
    std::vector<Vector3> places;
    for (const Ref<Terrain>& ground : SceneManager::Current().FindObjectsOfType<Terrain>())
        for (float x = apart / 2; x < ground->Data()->size.x; x += apart)
            for (float z = apart / 2; z < ground->Data()->size.z; z += apart)
            {
                Vector3 place = ground->GetTransform().Position() + Vector3(x, 0, z);
                place.y += ground->SampleHeight(place);
                // A point counts only if the navigation mesh has a spot within 1 of it, and only
                // if that spot lies above height 0.
                if (const auto found = Navigation::Current().SamplePosition(place, 1); found && found->y > 0)
                    places.push_back(*found);
            }
    return places;
}

// What the lamps make of a white thing there, 0..255.
float Brightness(const Render::Lamps& lamps, const Vector3& place, const Color& ambient)
{
    // Light is summed as squares and the root is taken at the end. An ambient of 0.5 gives 0.25, a
    // lamp adding 0.11 makes 0.36, and the result goes from 127.5 to 153.
    float light = ambient.g * ambient.g;
    const Render::Lamps::Lit lit = lamps.Pick(lamps.Reaching({place, Vector3(0)}));
    for (std::size_t i = 0; i < static_cast<std::size_t>(lit.count); ++i)
    {
        // The fourth component scales distance to 0..1. With 0.1 there, a lamp 5 away has a fade
        // of 0.5 and adds a quarter of its colour.
        const float fade = 1 - Math::Distance(Vector3(lit.places[i]), place) * lit.places[i].w;
        light += fade * fade * lit.colors[i].g;
    }
    return 255 * std::sqrt(light);
}
} // namespace

// The camera turns on the spot, in small steps. What it sees both before and after a step must look the same.
TEST_F(WorldTest, NoLampGoesOnOrOffInSightAsOneTurns)
{
    const auto time = Find<GameTimeModel>();
    time->SetEnviroTicks(time->DayDurationTicks() * 3 + time->GetHourTicks(23.5f));
    for (const auto& [id, apart] :
         {std::pair(EnvironmentSceneID::MainIsland, 40.0f),
          {EnvironmentSceneID::Waterfall, 16.0f},
          {EnvironmentSceneID::Mine, 16.0f},
          {EnvironmentSceneID::Church, 16.0f}})
    {
        if (!scenes->PlayerOnLocation(id))
            scenes->TransitionToEnvironment(id, true);
        WaitUntilLoaded();
        application.Run(0.5);
        auto& camera = GameObject::Make("Eye").AddComponent<Camera>();
        camera.depth = 100;
        const Render::World world = Drawing::Current().Look().world;
        std::size_t seen = 0, lit = 0;
        for (const Vector3& place : Standpoints(apart))
        {
            camera.GetTransform().SetPosition(place + Math::Up * 2.2f);
            // Made anew for each place, so the first heading has nothing to be compared with and
            // only fills them.
            Render::Lamps before, now;
            std::optional<Render::Frustum> viewBefore;
            for (float heading = 0; heading <= 360; heading += 6)
            {
                camera.GetTransform().SetRotation(Math::FromEuler(5, heading, 0));
                const Matrix4 view = camera.Projection() * camera.WorldToCamera();
                now.Choose(world.lights, {.end = 0}, view, camera.GetTransform().Position());
                for (const Vector2& at :
                     {Vector2(0.2f, 0.3f), {0.5f, 0.3f}, {0.8f, 0.3f}, {0.35f, 0.6f}, {0.65f, 0.6f}})
                {
                    RaycastHit hit;
                    // A point is skipped if the ray hits nothing within 60 or if the point was out
                    // of view before the step, since a lamp may change where nobody was looking.
                    // The test for an empty viewBefore must come before its use.
                    if (!Physics::Raycast(camera.ViewportRay(at), hit, 60, Layers::Visible, Triggers::Ignore) ||
                        !viewBefore || viewBefore->Outside(hit.point) > 0)
                        continue;
                    ++seen;
                    const float brightness = Brightness(now, hit.point, world.ambientSky);
                    // Counts points that lamps raise by more than 5 over the ambient light alone.
                    // In a place without lamps the comparison below would hold trivially.
                    lit += brightness > Brightness({}, hit.point, world.ambientSky) + 5;
                    EXPECT_NEAR(brightness, Brightness(before, hit.point, world.ambientSky), 6)
                        << NameOf(id) << ", " << hit.point.x << ", " << hit.point.y << ", " << hit.point.z
                        << ", seen from " << place.x << ", " << place.z << " towards " << heading;
                }
                // The choice and the view of this heading become the ones that the next heading is
                // compared with.
                std::swap(before, now);
                viewBefore.emplace(view);
            }
        }
        EXPECT_GT(seen, 1000u);
        EXPECT_GT(lit, 20u) << NameOf(id);
        DestroyNow(Ref<Object>(camera.GetGameObject()));
    }
}
