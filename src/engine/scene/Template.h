#pragma once

#include "engine/object/FieldTape.h"
#include "engine/scene/GameObject.h"

// Copies of templates, or of objects of a scene, with all children, components and their data. References between
// copied objects lead to the copies; all others stay.

// An active copy is awake and enabled when the call returns. It has the same place under the parent as its source.
GameObject& Instantiate(Ref<GameObject> source, Ref<Transform> parent = {});
// Puts the copy at this place in the world.
GameObject& Instantiate(
    Ref<GameObject> source, const Vector3& position, const Quaternion& rotation, Ref<Transform> parent = {});
// For a copy that is to be placed and filled first; then call SetActive(true).
GameObject& InstantiateInactive(Ref<GameObject> source, Ref<Transform> parent = {});

// Copies the component's whole object and returns the copy's component.
Component& InstantiateWith(const Component& component, Ref<Transform> parent);
template <class T>
requires std::is_base_of_v<Component, T> T& Instantiate(Ref<T> component, Ref<Transform> parent = {})
{
    return static_cast<T&>(InstantiateWith(*component, parent));
}
