/*
 * Turns a row of points into separate line segments in world space. LocalBounds goes the other way
 * and brings world points back into the object's space.
 */
#include "engine/render/LineRenderer.h"

#include "engine/render/Picture.h"

REGISTER_TYPE(LineRenderer)

Bounds LineRenderer::LocalBounds() const
{
    const auto local = [this](const Vector3& point)
    { return usesWorldSpace ? GetTransform().InverseTransformPoint(point) : point; };
    if (points.empty())
        return {};
    // Begins at the first point, because an empty box at the origin would stretch the bounds to
    // there.
    Bounds bounds{local(points.front()), {}};
    for (const Vector3& point : points)
        bounds.Encapsulate(local(point));
    return bounds;
}

void LineRenderer::Show(Drawing&, Render::World& world)
{
    const auto place = [this](const Vector3& point)
    { return usesWorldSpace ? point : GetTransform().TransformPoint(point); };
    const Color color = ShownColor();
    for (std::size_t i = 1; i < points.size(); ++i)
        world.lines.push_back({place(points[i - 1]), place(points[i]), color, width});
    // Four points give three segments and this closing one. With two points it would only repeat
    // the first segment.
    if (isLoop && points.size() > 2)
        world.lines.push_back({place(points.back()), place(points.front()), color, width});
}

void LineRenderer::Describe(Fields& fields)
{
    Renderer::Describe(fields);
    fields("points", points);
    fields("usesWorldSpace", usesWorldSpace);
    fields("isLoop", isLoop);
    fields("width", width);
}
