#pragma once

#include "engine/object/Enumeration.h"
#include "engine/render/Material.h"
#include "engine/render/Shown.h"

// Clouds, stars or the moon: without the layer the sky has none. How much of them is seen tells its material, "_Alpha"
// of stars and moon, the alpha of "_ColorAdd" of clouds.
class SkyLayer : public Shown
{
public:
    NAMED_ENUM_IN_CLASS(Kind, Clouds, Stars, Moon)

    Kind kind = Kind::Clouds;
    Ref<Material> material;

    void Show(Drawing& drawing, Render::World& world) override;
    void Describe(Fields& fields) override;
};
