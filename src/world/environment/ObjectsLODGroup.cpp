/*
 * Switches listed objects and renderers on or off by the player's distance from this object. Each
 * game update works out the wanted state and touches the lists only if it differs from the last
 * one. KeepAwake overrides the distance until the component is disabled.
 */
#include "world/environment/ObjectsLODGroup.h"

#include "control/player/PlayerEventHandler.h"
#include "core/extensions/Extensions.h"
#include "core/ModelsSystem.h"
#include "core/update/UpdateModels.h"
#include "engine/math/Math.h"
#include "engine/render/Renderer.h"

namespace Game
{
REGISTER_TYPE(ObjectsLODGroup)

void ObjectsLODGroup::KeepAwake(GameObject& object)
{
    const auto group = object.GetComponent<ObjectsLODGroup>();
    if (!group)
        return;
    group->_isKeptAwake = true;
    // Takes effect at once; a disabled group keeps the flag and acts on it after it is enabled.
    if (group->IsActiveAndEnabled())
        group->OnUpdate();
}

void ObjectsLODGroup::OnEnable()
{
    Listen(Core::Model<Models::GameUpdateModel>()->OnUpdate, &ObjectsLODGroup::OnUpdate);
}

void ObjectsLODGroup::OnDisable()
{
    _isKeptAwake = false;
}

void ObjectsLODGroup::OnUpdate()
{
    const auto player = Core::Model<Sundrift::PlayerEventHandler>();
    const Vector3 way = player->GetTransform().Position() - GetTransform().Position();
    // Squares spare the root: 50 becomes 2500, and a player exactly at the limit still counts as
    // near.
    const bool isAwake = _isKeptAwake || Math::SqrMagnitude(way) <= _maxDistance * _maxDistance;
    // The state starts as true, so objects are expected to be switched on at first.
    if (std::exchange(_objectsEnabled, isAwake) == isAwake)
        return;
    for (const Ref<GameObject>& object : _objects)
        Extensions::TrySetActive(object, isAwake);
    for (const Ref<Renderer>& renderer : _renderers)
        if (renderer)
            renderer->SetEnabled(isAwake);
}

void ObjectsLODGroup::Describe(Fields& fields)
{
    fields("maxDistance", _maxDistance);
    fields("objects", _objects);
    fields("renderers", _renderers);
}
} // namespace Game
