/*
 * Tests the bounding sphere of each instance against the picture and the sun's view and sorts it
 * into lists by how it is drawn. It needs the view's matrices, eye and sight, and thus
 * ShadowPass::Prepare before it. Most lists hold indices into world.instances, which must stay as
 * they are until everything is drawn. SortMeshes then orders the solid ones.
 */
#include "engine/render/passes/VisibleInstances.h"

#include "engine/render/passes/WorldView.h"

#include <glm/geometric.hpp>

namespace Render
{

void VisibleInstances::Sort(WorldView& view, const World& world)
{
    for (GpuMesh& mesh : view.meshes)
    {
        mesh.seen.clear();
        mesh.shading.clear();
        mesh.holed.clear();
    }
    water.clear();
    clear.clear();
    outlined.clear();
    opened.clear();
    constexpr float horizonDistance = 125; // metres; small objects aren't drawn farther away
    const Frustum seen(view.viewProjection), sun(view.hasShadows ? view.shadowProjection : view.viewProjection);
    const float fartherDistance = world.detailDistance * 2.3f;
    for (size_t i = 0; i < world.instances.size(); ++i)
    {
        const Instance& instance = world.instances[i];
        // A negative mesh number turns into a huge one here and is skipped as well.
        if (size_t(instance.mesh) >= view.meshes.size() || instance.color.a <= 0)
            continue;
        const auto [center, radius] = view.Around(instance);
        const float away = glm::distance(center, view.eye);
        if (!std::isfinite(away + radius))
            continue; // an instance with a broken matrix can't be seen or sorted
        GpuMesh& own = view.meshes[size_t(instance.mesh)];
        const bool isFar = away - radius > world.detailDistance, isFarther = away - radius > fartherDistance;
        // Distance counts from the near side of the sphere. With a detailDistance of 40 the limits
        // are 40 and 92, so an instance 100 away with a radius of 5 is at 95 and takes the coarser
        // mesh twice over.
        GpuMesh& mesh = isFarther ? view.FarMesh(view.FarMesh(own)) : isFar ? view.FarMesh(own) : own;
        const bool isWater = instance.surface == Surface::Water, isSolid = instance.color.a >= 1 && !isWater;
        // Comes before the test of the picture, since things outside it can still throw shadows
        // into it.
        if (view.hasShadows && isSolid && instance.castsShadow && sun.Touches(center, radius))
            mesh.shading.push_back(WorldView::ToGpu(instance));
        // At 200 metres, anything with a radius below 0.012 * 200 = 2.4 is left out.
        if ((instance.vanished >= 1 && !instance.isClosed) || !seen.Touches(center, radius) ||
            (away > horizonDistance && radius < smallest * away))
            continue;
        if (isWater)
            water.push_back(uint32_t(i));
        else if (!isSolid)
            clear.push_back({away, uint32_t(i)});
        else
        {
            mesh.surface = instance.surface;
            const std::optional<Opening> opening =
                view.sight.Open(instance, {center, radius}, {own.center, own.extents});
            // Small things share one opening and can be drawn together by mesh, while any other
            // opening needs its own values and thus its own call.
            if (opening && opening != Sight::smallThing)
                opened.push_back({uint32_t(i), *opening});
            else
                (opening ? mesh.holed : mesh.seen).push_back(WorldView::ToGpu(instance));
        }
        if (instance.outline.a > 0)
            outlined.push_back(uint32_t(i));
    }
    // Equal distances fall back on the index, or such instances could swap places between pictures
    // and flicker.
    std::sort(
        clear.begin(), clear.end(),
        [](const Far& a, const Far& b) { return a.away != b.away ? a.away > b.away : a.index < b.index; });
    SortMeshes(view);
}

void VisibleInstances::SortMeshes(WorldView& view)
{
    kinds.clear();
    const auto isNearer = [&](const GpuInstance& a, const GpuInstance& b)
    { return glm::distance(Vector3(a.matrix[3]), view.eye) < glm::distance(Vector3(b.matrix[3]), view.eye); };
    for (size_t i = 0; i < view.meshes.size(); ++i)
    {
        GpuMesh& mesh = view.meshes[i];
        if (mesh.seen.empty())
            continue;
        if (mesh.radius > small) // small objects hide little, so their order doesn't matter
            std::sort(mesh.seen.begin(), mesh.seen.end(), isNearer);
        // The first is the nearest only where the list was sorted; for small meshes it is just the
        // first one found.
        const Vector3 nearest(mesh.seen.front().matrix * Vector4(mesh.center, 1));
        kinds.push_back({glm::distance(nearest, view.eye), uint32_t(i)});
    }
    std::sort(kinds.begin(), kinds.end(), [](const Far& a, const Far& b) { return a.away < b.away; });
}

} // namespace Render
