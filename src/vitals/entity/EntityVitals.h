#pragma once

#include "core/player/EntityEventHandler.h"
#include "ui/audio/SoundPlayer.h"

class Animator;
class CharacterController;
class Image;
namespace Game::Models
{
class PlayerRunModel;
class PlayerStaminaModel;
} // namespace Game::Models

// The health of living entities, and of what can be broken like one. It is kept in the entity's event hub.
namespace Sundrift
{
// How a statistic comes back by itself, some time after the last loss.
class StatRegenData
{
public:
    bool Enabled() const { return m_Enabled; }
    bool IsPaused() const;
    bool CanRegenerate() const { return m_Enabled && !IsPaused(); }
    float RegenDelta() const; // of this frame
    void Pause();
    void Describe(Fields& fields);

private:
    bool m_Enabled = true;
    float m_Pause = 2;  // seconds
    float m_Speed = 10; // a second
    float m_NextRegenTime = 0;
};

// Answers the hub's attempts to change the health, and lets it come back.
class GenericVitals : public EntityBehaviour
{
public:
    float MaxHealth() const { return m_MaxHealth; }
    // Refuses changes to the dead, and gains of who has all.
    virtual bool Try_ChangeHealth(HealthEventData data);

    void Awake() override;
    void Start() override;
    void Update() override { Regenerate(); }
    void Describe(Fields& fields) override;

protected:
    void Regenerate();

private:
    float m_MaxHealth = 100;
    StatRegenData m_HealthRegeneration;
    float m_Resistance = 0.1f; // the share of each loss that isn't felt
    Ref<Image> hpImage;        // may be none
};

// Cries out and flinches when it is hurt, and its health doesn't come back. What belongs to the night dies in the
// morning.
class EntityVitals : public GenericVitals
{
public:
    void KillEnemy();

    void OnEnable() override;
    void Update() override;
    void Describe(Fields& fields) override;

protected:
    void KeepQuiet(float seconds); // somebody else tells of the pain

private:
    void OnHealthChanged();
    Routine KillSoon();

    Ref<AudioSource> m_AudioSource;
    SoundPlayer m_HurtAudio;
    float m_TimeBetweenScreams = 1;
    Ref<Animator> m_Animator; // may be none
    float m_GetHitMax = 30;   // a loss that makes it flinch as much as it can
    float m_NextTimeCanScream = 0;
    bool isNightEnemy = false;
    bool isDay = false; // its last one has come
};

class ContructionVitals : public EntityVitals
{
};
class PieceVitals : public EntityVitals
{
};

// The player's breath: running and jumping cost stamina.
class PlayerVitals : public EntityVitals
{
public:
    void ModifyStamina(float delta) const;

    void OnEnable() override;
    void OnDisable() override;
    void Start() override;
    void Update() override;
    void Describe(Fields& fields) override;

private:
    void OnLand(float) { KeepQuiet(0.05f); } // PlayerLandController cries out if it hurts
    void OnJump() { ModifyStamina(-m_JumpStaminaTake); }
    bool IsRunningAhead() const;
    void Breathe();

    float m_StaminaDepletionRate = 30;   // a second
    StatRegenData m_StaminaRegeneration; // who has it doesn't breathe heavily
    SoundPlayer m_BreathingHeavyAudio;
    float m_BreathingHeavyDuration = 11;
    float m_JumpStaminaTake = 15;
    float m_LastHeavyBreathTime = 0;
    Ref<CharacterController> _characterController;
    Ref<Game::Models::PlayerRunModel> _runModel;
    Ref<Game::Models::PlayerStaminaModel> _staminaModel;
};

// Hurts who stays in it while it is switched on.
class DamageArea : public Component
{
public:
    bool Active = false;

    void OnTriggerStay(Collider& other) override;
    void Describe(Fields& fields) override { fields("m_DamagePerSecond", m_DamagePerSecond); }

private:
    float m_DamagePerSecond = 10;
};
} // namespace Sundrift
