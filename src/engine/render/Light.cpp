/*
 * Adds a sun or a lamp to the world that is to be drawn. A sun overwrites the world's only one, so
 * the last shown counts, while lamps are appended to a list.
 */
#include "engine/render/Light.h"

#include "engine/render/Picture.h"
#include "engine/scene/Transform.h"

REGISTER_TYPE(Light)

void Light::Show(Drawing&, Render::World& world)
{
    const Transform& place = GetTransform();
    if (kind == Kind::Sun)
    {
        world.sun.direction = place.Forward();
        world.sun.color = color;
        world.sun.intensity = intensity;
        return;
    }
    // A lamp without intensity shows no halo either.
    if (intensity <= 0)
        return;
    world.lights.push_back({place.Position(), range, color, intensity});
    if (halo > 0)
        world.particles.push_back({place.Position(), halo, {color.r, color.g, color.b, 0.5f}, true});
}

void Light::Describe(Fields& fields)
{
    fields("kind", kind);
    fields("color", color);
    fields("intensity", intensity);
    fields("range", range);
    fields("halo", halo);
}
