/*
 * Resolves a ray's hit to the object that the player looks at and its enabled usable component,
 * and gathers the renderers that get an outline.
 */
#include "control/look/RaycastData.h"

#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "world/mineables/RestorableObject.h"

REGISTER_TYPE(InteractableObject)
REGISTER_TYPE(IOutlineTarget)
REGISTER_TYPE(OutlineTarget)

void Sundrift::RaycastData::SetData(const RaycastHit& hitInfo, const Ray& ray)
{
    // The hit must have a collider, since its object is read at once. Without a restorable parent,
    // a built part stands for itself.
    _hitInfo = hitInfo;
    _cameraRay = ray;
    _hitObject = hitInfo.collider->GetGameObject();
    const bool isBuilt = _hitObject->Tag() == "Construction"; // slopes of stairs and roofs are objects of their own
    if (const auto part = isBuilt ? _hitObject->GetComponentInParent<RestorableObject>() : nullptr)
        _hitObject = part->GetGameObject();
    _interactableObject = _hitObject->GetComponent<::InteractableObject>();
    if (_interactableObject && !_interactableObject->IsEnabled())
        _interactableObject = nullptr;
}

const std::vector<Ref<Renderer>>& OutlineTarget::GetRenderers()
{
    // Once any are found, the list is kept, so renderers that are added below it later aren't
    // noticed.
    if (_renderers.empty())
        _renderers = GetGameObject().GetComponentsInChildren<Renderer>();
    return _renderers;
}

void OutlineTarget::Describe(Fields& fields)
{
    fields("_color", _color);
    fields("_renderers", _renderers);
    fields("_isUseWeaponRange", _isUseWeaponRange);
}
