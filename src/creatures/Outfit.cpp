/*
 * Dresses figures by giving the renderer of each named joint a mesh and a colour, and finds which
 * joint a ray meets. Both walk the parts of the outfit last worn, so a figure without one can't be
 * hit by Raycast.
 */
#include "creatures/Outfit.h"

#include "engine/log/Log.h"
#include "engine/math/Cut.h"
#include "engine/physics/Mesh.h"
#include "engine/render/Renderer.h"

namespace Game
{

REGISTER_TYPE(Outfit)
REGISTER_TYPE(FigureOutfit)

void Outfit::Part::Describe(Fields& fields)
{
    fields("joint", joint);
    fields("mesh", mesh);
    fields("color", color);
}

void Outfit::Describe(Fields& fields)
{
    fields("parts", _parts);
}

void FigureOutfit::Wear(Ref<Outfit> outfit)
{
    _outfit = std::move(outfit);
    if (!_outfit)
        return;
    for (const Outfit::Part& part : _outfit->Parts())
    {
        const Ref<Transform> joint = GetTransform().Find(part.joint);
        const Ref<MeshRenderer> skin = joint ? joint->GetComponent<MeshRenderer>() : Ref<MeshRenderer>();
        if (!skin)
        {
            Log::Error(
                "\"" + GetGameObject().Name() + "\" can't wear " + _outfit->Name() + ": it has no " + part.joint);
            continue;
        }
        skin->SetMesh(part.mesh);
        // The joint's own colour is stored only the first time, since later the renderer holds a
        // tinted one. With a red of 0.5, an outfit of 0.8 shows 0.4, and a following one of 1
        // shows 0.5, not 0.4.
        const Color& tint = _tints.try_emplace(part.joint, skin->GetColor()).first->second;
        skin->SetColor({part.color.r * tint.r, part.color.g * tint.g, part.color.b * tint.b, part.color.a * tint.a});
    }
}

std::optional<FigureOutfit::Touch> FigureOutfit::Raycast(const Ray& ray) const
{
    std::optional<Touch> nearest;
    if (!_outfit)
        return nearest;
    for (const Outfit::Part& part : _outfit->Parts())
    {
        const Ref<Transform> place = GetTransform().Find(part.joint);
        const Ref<MeshRenderer> skin = place ? place->GetComponent<MeshRenderer>() : nullptr;
        if (!skin || !skin->IsActiveAndEnabled())
            continue;
        // The direction isn't normalized after the change to the joint's space, so distances found
        // on differently scaled joints stay comparable along the one world ray.
        const Ray way{place->InverseTransformPoint(ray.origin), place->InverseTransformVector(ray.direction)};
        if (const auto inside = Cut(skin->LocalBounds(), way);
            inside && (!nearest || inside->first < nearest->distance))
            nearest = {inside->first, place};
    }
    return nearest;
}

void FigureOutfit::Awake()
{
    Wear(_outfit);
}

void FigureOutfit::Describe(Fields& fields)
{
    fields("_outfit", _outfit);
}

} // namespace Game
