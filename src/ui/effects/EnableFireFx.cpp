/*
 * Stops a fire's particles and fades its sound to volume 0 when IsBurning reports a change.
 * StopFire doesn't read the value. Start's forced write can reach it only if OnEnable has
 * subscribed it by then.
 */
#include "core/player/HubValues.h"
#include "engine/render/ParticleSystem.h"
#include "ui/audio/AudioUtils.h"

namespace Game
{
// Puts a fire out and fades its sound.
class EnableFireFx : public Component
{
public:
    Sundrift::ChangedValue<bool> IsBurning;

    void OnEnable() override { Listen(IsBurning.OnChange, &EnableFireFx::StopFire); }
    void Start() override { IsBurning.SetForce(false); }
    void Describe(Fields& fields) override
    {
        fields("m_Fire", m_Fire);
        fields("m_FireSource", m_FireSource);
    }

private:
    void StopFire()
    {
        m_Fire->Stop();
        Sundrift::GameController::Audio()->LerpVolumeOverTime(m_FireSource, 0, 3);
    }

    Ref<ParticleSystem> m_Fire;
    Ref<AudioSource> m_FireSource;
};
REGISTER_TYPE(EnableFireFx)
} // namespace Game
