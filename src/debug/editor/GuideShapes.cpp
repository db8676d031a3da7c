/*
 * Draws the outline of the object's own collider, so that its zone can be seen in the scene.
 */
#include "engine/physics/Collider.h"
#include "engine/render/Gizmos.h"
#include "engine/scene/GameObject.h"

// Marks for people who build scenes. F9 shows and hides them.

class ZoneGizmosDrawer : public Component, public IDrawsGizmos
{
public:
    NAMED_ENUM_IN_CLASS(ZoneType, None, Sphere, Box)

    ZoneType TypeZone() const
    {
        // A sphere goes before a box if the object has both. OnDrawGizmos tests in the same order,
        // so the reported type matches the drawn shape.
        return GetComponent<SphereCollider>() ? ZoneType::Sphere
               : GetComponent<BoxCollider>()  ? ZoneType::Box
                                              : ZoneType::None;
    }
    void OnDrawGizmos(Gizmos& gizmos) override
    {
        const Transform& place = GetTransform();
        // Without either collider nothing is drawn. The box's size is in local units and is
        // multiplied by the object's scale: an edge of 2 under a scale of 3 is drawn 6 long.
        if (const auto sphere = GetComponent<SphereCollider>())
            gizmos.DrawWireSphere(place.TransformPoint(sphere->Center()), place.Rotation(), sphere->Radius());
        else if (const auto box = GetComponent<BoxCollider>())
            gizmos.DrawWireCube(
                place.TransformPoint(box->Center()), place.Rotation(), box->Size() * place.LossyScale());
    }
};
REGISTER_TYPE(ZoneGizmosDrawer)

class ArrowGizmosDrawer : public Component
{
};
REGISTER_TYPE(ArrowGizmosDrawer)
class DrawGoastMesh : public Component
{
};
REGISTER_TYPE(DrawGoastMesh)
