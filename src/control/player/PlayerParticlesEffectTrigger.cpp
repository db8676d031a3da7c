/*
 * Plays particles at the player's position for as long as the player is inside the trigger.
 * Entering and leaving set or clear the remembered player, and each game update moves the
 * particles to it.
 */
#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "core/update/UpdateModels.h"
#include "engine/physics/Collider.h"
#include "engine/render/ParticleSystem.h"

namespace Game
{
// Surrounds the player with particles while it is in a zone.
class PlayerParticlesEffectTrigger : public Component
{
public:
    void OnEnable() override
    {
        Listen(Core::Model<Models::GameUpdateModel>()->OnUpdate, &PlayerParticlesEffectTrigger::OnUpdate);
    }
    // A zone switched off with the player inside stops its particles and forgets the player,
    // rather than waiting for an exit.
    void OnDisable() override { SetActive(nullptr); }
    void OnTriggerEnter(Collider& other) override
    {
        // Colliders without the player component on their object are ignored, here and on leaving.
        if (const auto player = other.GetComponent<Sundrift::PlayerEventHandler>())
            SetActive(player);
    }
    void OnTriggerExit(Collider& other) override
    {
        if (other.GetComponent<Sundrift::PlayerEventHandler>())
            SetActive(nullptr);
    }
    void Describe(Fields& fields) override { fields("particles", _particles); }

private:
    void SetActive(const Ref<Sundrift::PlayerEventHandler>& player)
    {
        _player = player;
        if (!_particles)
            return;
        if (player)
            _particles->Play();
        else
            _particles->Stop();
    }
    void OnUpdate()
    {
        if (_player)
            _particles->GetTransform().SetPosition(_player->GetTransform().Position());
    }

    Ref<ParticleSystem> _particles;
    Ref<Sundrift::PlayerEventHandler> _player; // while it is in the zone
};
REGISTER_TYPE(PlayerParticlesEffectTrigger)
} // namespace Game
