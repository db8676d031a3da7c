#pragma once

#include "control/player/PlayerEventHandler.h"
#include "ui/audio/SoundPlayer.h"

class Animator;
class AudioSource;

namespace Game
{
// What a death does to the player's figure, and a revival undoes. The figure falls while time stands still.
class PlayerDeathHandler : public Sundrift::PlayerBehaviour
{
public:
    void TutorialDeath();
    void PreDeath(); // it may still be undone
    void Death();    // it is final
    void Bury();     // until the player respawns, nothing is to be seen of the figure
    // The longer and bloodier a life in an old world, the higher.
    float CalculatePlayerScore() const;

    void DisableObjects() { SetObjectsActive(false); }
    void EnableObjects() { SetObjectsActive(true); }
    // Back to life at once; the player's Respawn message comes after so many seconds of game time.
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
