#pragma once

#include "control/player/PlayerEventHandler.h"

namespace Game
{
// What a death switches off on the player, and a revival on again.
class PlayerDeathHandler : public Sundrift::PlayerBehaviour
{
public:
    void DisableObjects() { SetObjectsActive(false); }
    void EnableObjects() { SetObjectsActive(true); }
    // Back to life at once; the player's Respawn message comes after so many seconds of game time.
    void Respawn(float timeImunable);

    void Awake() override;
    void Describe(Fields& fields) override;

private:
    void SetObjectsActive(bool areActive);
    Routine EndImmunity(float timeImunable);

    Ref<Transform> m_Camera; // falls over; may be none
    std::vector<Ref<GameObject>> m_ObjectsToDisable;
    std::vector<Ref<Component>> m_BehavioursToDisable;
    std::vector<Ref<Component>> m_CollidersToDisable;
    Vector3 m_CamStartPos;
    Quaternion m_CamStartRot;
};
} // namespace Game
