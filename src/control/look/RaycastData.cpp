#include "control/look/RaycastData.h"

#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"

REGISTER_TYPE(InteractableObject)
REGISTER_TYPE(IOutlineTarget)
REGISTER_TYPE(OutlineTarget)

void Sundrift::RaycastData::SetData(const RaycastHit& hitInfo, const Ray& ray)
{
    _hitInfo = hitInfo;
    _cameraRay = ray;
    _hitObject = hitInfo.collider->GetGameObject();
    _interactableObject = _hitObject->GetComponent<::InteractableObject>();
    if (_interactableObject && !_interactableObject->IsEnabled())
        _interactableObject = nullptr;
}

void OutlineTarget::Describe(Fields& fields)
{
    fields("_color", _color);
    fields("_renderers", _renderers);
    fields("_isUseWeaponRange", _isUseWeaponRange);
}
