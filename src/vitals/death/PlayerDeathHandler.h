#pragma once

#include "control/player/PlayerEventHandler.h"
#include "ui/audio/SoundPlayer.h"

class Animator;
class AudioSource;

namespace Game
{
// Applies a death to the player's figure, and undoes it at a revival. The figure falls while time stands still.
class PlayerDeathHandler : public Sundrift::PlayerBehaviour
{
public:
    void TutorialDeath();
    void PreDeath(); // may still be undone
    void Death();    // final
    void Bury();     // hides the figure until the player respawns
    // Rises with the age of the world, the length of the life and the number of kills.
    float CalculatePlayerScore() const;

    void DisableObjects() { SetObjectsActive(false); }
    void EnableObjects() { SetObjectsActive(true); }
    // Brings the player back to life at once; the Respawn message follows after so many seconds of game time.
    void Respawn(float timeImunable);

    void Awake() override;
    void Describe(Fields& fields) override;

private:
    void Fall();
    void LayCameraDown();
    void WriteScore() const;
    void SetObjectsActive(bool areActive);
    Routine EndImmunity(float timeImunable);

    Ref<Transform> m_Camera; // falls over; may be none
    Ref<AudioSource> m_AudioSource;
    Sundrift::SoundPlayer m_DeathAudio;
    Ref<Animator> _animator;
    std::vector<Ref<GameObject>> _figure;
    std::vector<Ref<GameObject>> m_ObjectsToDisable;
    std::vector<Ref<Component>> m_BehavioursToDisable;
    std::vector<Ref<Component>> m_CollidersToDisable;
    Vector3 m_CamStartPos;
    Quaternion m_CamStartRot;
};
} // namespace Game
