#pragma once

#include "engine/object/Enumeration.h"
#include "engine/render/Material.h"
#include "engine/render/Shown.h"

// Clouds, stars or the moon; the sky has only those with a layer. Its material says how visible they are: by "_Alpha"
// for stars and moon, by the alpha of "_ColorAdd" for clouds.
class SkyLayer : public Shown
{
public:
    NAMED_ENUM_IN_CLASS(Kind, Clouds, Stars, Moon)

    Kind kind = Kind::Clouds;
    Ref<Material> material;

    void Show(Drawing& drawing, Render::World& world) override;
    void Describe(Fields& fields) override;
};
