#include "vitals/death/PlayerDeathHandler.h"

namespace Game
{
REGISTER_TYPE(PlayerDeathHandler)

void PlayerDeathHandler::Awake()
{
    if (!m_Camera)
        return;
    m_CamStartPos = m_Camera->LocalPosition();
    m_CamStartRot = m_Camera->LocalRotation();
}

void PlayerDeathHandler::SetObjectsActive(bool areActive)
{
    for (const Ref<GameObject>& object : m_ObjectsToDisable)
        object->SetActive(areActive);
    for (const auto* components : {&m_BehavioursToDisable, &m_CollidersToDisable})
        for (const Ref<Component>& component : *components)
            component->SetEnabled(areActive);
}

void PlayerDeathHandler::Respawn(float timeImunable)
{
    StartRoutine(EndImmunity(timeImunable));
}

Routine PlayerDeathHandler::EndImmunity(float timeImunable)
{
    if (m_Camera)
    {
        m_Camera->SetLocalPosition(m_CamStartPos);
        m_Camera->SetLocalRotation(m_CamStartRot);
    }
    EnableObjects();
    co_await Seconds(timeImunable);
    Player()->Respawn.Send();
}

void PlayerDeathHandler::Describe(Fields& fields)
{
    fields("m_Camera", m_Camera);
    fields("m_ObjectsToDisable", m_ObjectsToDisable);
    fields("m_BehavioursToDisable", m_BehavioursToDisable);
    fields("m_CollidersToDisable", m_CollidersToDisable);
}
} // namespace Game
