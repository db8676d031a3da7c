#include "control/look/RaycastData.h"

#include "control/look/SeenParts.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "world/mineables/RestorableObject.h"

REGISTER_TYPE(InteractableObject)
REGISTER_TYPE(IOutlineTarget)
REGISTER_TYPE(OutlineTarget)

namespace
{
// The slopes of stairs and roofs are objects of their own.
Ref<GameObject> WholePart(GameObject& thing)
{
    const auto whole = thing.Tag() == "Construction" ? thing.GetComponentInParent<RestorableObject>() : nullptr;
    return whole ? whole->GetGameObject() : thing;
}
} // namespace

void Sundrift::RaycastData::SetData(const RaycastHit& hitInfo, const Ray& ray)
{
    _hitInfo = hitInfo;
    _cameraRay = ray;
    _hitObject = WholePart(hitInfo.collider->GetGameObject());
    _interactableObject = _hitObject->GetComponent<::InteractableObject>();
    if (_interactableObject && !_interactableObject->IsEnabled())
        _interactableObject = nullptr;
}

const std::vector<Ref<Renderer>>& OutlineTarget::GetRenderers()
{
    if (_renderers.empty())
        _renderers = Game::SeenParts(*this);
    return _renderers;
}

void OutlineTarget::Describe(Fields& fields)
{
    fields("_color", _color);
    fields("_renderers", _renderers);
    fields("_isUseWeaponRange", _isUseWeaponRange);
}
