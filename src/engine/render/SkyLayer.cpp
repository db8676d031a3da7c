/*
 * Copies how visible the clouds, stars or moon are from the layer's material into the sky of the
 * picture; without a material it changes nothing.
 */
#include "engine/render/SkyLayer.h"

#include "engine/render/Picture.h"

REGISTER_TYPE(SkyLayer)

void SkyLayer::Show(Drawing&, Render::World& world)
{
    if (!material)
        return;
    const ShaderValues& values = material->values;
    switch (kind)
    {
    // Of two layers of the same kind, the one shown last wins.
    case Kind::Clouds:
        world.sky.cloudColor = values.GetColor("_ColorAdd");
        world.sky.clouds = world.sky.cloudColor.a;
        break;
    case Kind::Stars:
        world.sky.stars = values.GetFloat("_Alpha");
        break;
    case Kind::Moon:
        world.sky.moon = values.GetFloat("_Alpha");
        break;
    }
}

void SkyLayer::Describe(Fields& fields)
{
    fields("kind", kind);
    fields("material", material);
}
