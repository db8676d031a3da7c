/*
 * Schedules one call by name when the object wakes; that call detaches the children if asked to,
 * then destroys the object.
 */
#include "core/player/ObjectDestructor.h"

#include "engine/scene/GameObject.h"

namespace Sundrift
{
REGISTER_TYPE(ObjectDestructor)

void ObjectDestructor::Awake()
{
    Invoke("DestroyObject", m_TimeOut);
}

void ObjectDestructor::DestroyObject()
{
    // Child 0 is taken each time because every detached child shortens the list.
    if (m_DetachChildren)
        while (GetTransform().ChildCount() > 0)
            GetTransform().Child(0)->SetParent({});
    Destroy(GetGameObject());
}

void ObjectDestructor::Describe(Fields& fields)
{
    fields("m_TimeOut", m_TimeOut);
    fields("m_DetachChildren", m_DetachChildren);
}

void ObjectDestructor::Methods(MethodList& list)
{
    Component::Methods(list);
    list("DestroyObject", &ObjectDestructor::DestroyObject);
}
} // namespace Sundrift
