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

// The health of living entities, and of objects that can be broken. It is kept in the entity's event hub.
namespace Sundrift
{
// How a statistic regenerates some time after the last loss.
class StatRegenData
{
public:
    bool Enabled() const { return m_Enabled; }
    bool IsPaused() const;
    bool CanRegenerate() const { return m_Enabled && !IsPaused(); }
    float RegenDelta() const; // the gain of this frame
    void Pause();
    void Describe(Fields& fields);

private:
    bool m_Enabled = true;
    float m_Pause = 2;  // seconds
    float m_Speed = 10; // a second
    float m_NextRegenTime = 0;
};

// Handles the hub's attempts to change the health, and regenerates it.
class GenericVitals : public EntityBehaviour
{
public:
    float MaxHealth() const { return m_MaxHealth; }
    // Refuses to change the health of the dead, or to raise health that is full.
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
    float m_Resistance = 0.1f; // the share of each loss that is ignored
    Ref<Image> hpImage;        // may be none
};

// Cries out and flinches when the entity is hurt, and doesn't regenerate its health. Kills creatures of the night in
// the morning.
class EntityVitals : public GenericVitals
{
public:
    void KillEnemy();

    void OnEnable() override;
    void Update() override;
    void Describe(Fields& fields) override;

protected:
    void KeepQuiet(float seconds); // for when another component makes the sound

private:
    void OnHealthChanged();
    Routine KillSoon();

    Ref<AudioSource> m_AudioSource;
    SoundPlayer m_HurtAudio;
    float m_TimeBetweenScreams = 1;
    Ref<Animator> m_Animator; // may be none
    float m_GetHitMax = 30;   // a loss of this size makes it flinch as much as possible
    float m_NextTimeCanScream = 0;
    bool isNightEnemy = false;
    bool isDay = false; // the creature of the night is about to die
};

class ContructionVitals : public EntityVitals
{
};
class PieceVitals : public EntityVitals
{
};

// The player's health and breath: running and jumping cost stamina.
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
    void OnLand(float) { KeepQuiet(0.05f); } // PlayerLandController cries out if the landing hurts
    void OnJump() { ModifyStamina(-m_JumpStaminaTake); }
    bool IsRunningAhead() const;
    void Breathe();

    float m_StaminaDepletionRate = 30;   // a second
    StatRegenData m_StaminaRegeneration; // no heavy breathing while it can regenerate
    SoundPlayer m_BreathingHeavyAudio;
    float m_BreathingHeavyDuration = 11;
    float m_JumpStaminaTake = 15;
    float m_LastHeavyBreathTime = 0;
    Ref<CharacterController> _characterController;
    Ref<Game::Models::PlayerRunModel> _runModel;
    Ref<Game::Models::PlayerStaminaModel> _staminaModel;
};

// Hurts entities that stay in its trigger while it is active.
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
