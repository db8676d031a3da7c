/*
 * Keeps an entity's health in its event hub and reacts when it changes. GenericVitals answers the
 * hub's ChangeHealth attempts: it applies resistance and stores the result, and the hub's change
 * event then leads EntityVitals to the flinch and the cry. Regeneration and damage areas send
 * their changes through the same attempt, so one set of checks covers both. The player's class
 * adds stamina costs, which go to PlayerStaminaModel and not to the hub.
 */
#include "vitals/entity/EntityVitals.h"

#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerRunModel.h"
#include "core/ModelsSystem.h"
#include "engine/animation/Animator.h"
#include "engine/Application.h"
#include "engine/math/Math.h"
#include "engine/physics/CharacterController.h"
#include "engine/physics/Collider.h"
#include "engine/time/Time.h"
#include "engine/ui/Image.h"
#include "vitals/stamina/PlayerStaminaModel.h"
#include "world/time/GameTimeModel.h"

namespace Sundrift
{
REGISTER_TYPE(GenericVitals)
REGISTER_TYPE(EntityVitals)
REGISTER_TYPE(ContructionVitals)
REGISTER_TYPE(PieceVitals)
REGISTER_TYPE(PlayerVitals)
REGISTER_TYPE(DamageArea)

bool StatRegenData::IsPaused() const
{
    return Time::Now() < m_NextRegenTime;
}

float StatRegenData::RegenDelta() const
{
    return m_Speed * Time::DeltaTime();
}

void StatRegenData::Pause()
{
    // Each loss starts the full pause again instead of adding to it: with a pause of 2, losses at
    // 10 s and 11 s hold regeneration back until 13 s.
    m_NextRegenTime = static_cast<float>(Time::Now()) + m_Pause;
}

void StatRegenData::Describe(Fields& fields)
{
    fields("m_Enabled", m_Enabled);
    fields("m_Pause", m_Pause);
    fields("m_Speed", m_Speed);
}

void GenericVitals::Awake()
{
    Entity()->ChangeHealth.SetTryer(this, &GenericVitals::Try_ChangeHealth);
}

void GenericVitals::Start()
{
    Entity()->Health.Set(m_MaxHealth);
}

void GenericVitals::Regenerate()
{
    const float health = Entity()->Health.Value();
    // The dead must not heal back to life. The gain goes through the hub, so the tryer clamps it
    // and updates the image too.
    if (health > 0 && health < m_MaxHealth && m_HealthRegeneration.CanRegenerate())
        Entity()->ChangeHealth.Try(m_HealthRegeneration.RegenDelta());
}

bool GenericVitals::Try_ChangeHealth(HealthEventData data)
{
    const float health = Entity()->Health.Value();
    if (health == 0 || (data.Delta > 0 && health == m_MaxHealth))
        return false;
    // Resistance shrinks losses but not gains: at 0.1, a delta of -20 takes 18, so 100 becomes 82
    // and, with a maximum of 100, the image is filled to 0.82.
    const float delta = data.Delta < 0 ? data.Delta * (1 - m_Resistance) : data.Delta;
    Entity()->Health.Set(std::clamp(health + delta, 0.0f, m_MaxHealth));
    if (hpImage)
        hpImage->SetFillAmount(Entity()->Health.Value() / m_MaxHealth);
    if (delta < 0)
        m_HealthRegeneration.Pause();
    return true;
}

void GenericVitals::Describe(Fields& fields)
{
    fields("m_MaxHealth", m_MaxHealth);
    fields("m_HealthRegeneration", m_HealthRegeneration);
    fields("m_Resistance", m_Resistance);
    fields("hpImage", hpImage);
}

void EntityVitals::OnEnable()
{
    Listen(Entity()->Health.OnChange, &EntityVitals::OnHealthChanged);
}

void EntityVitals::Update()
{
    if (!isNightEnemy || isDay)
        return;
    const auto hour = Core::Model<Game::Models::GameTimeModel>()->Hours();
    // Day runs from 5 up to, but not including, 19.
    if (hour < 5 || hour >= 19)
        return;
    // Set before the routine starts, so that later frames return early and don't start a second
    // one.
    isDay = true;
    StartRoutine(KillSoon());
}

Routine EntityVitals::KillSoon()
{
    // The random wait spreads the deaths over up to 4 seconds, so a group doesn't drop all at
    // once.
    co_await Seconds(Application::Current().GetRandom().Range(0.0f, 4.0f));
    KillEnemy();
}

void EntityVitals::KillEnemy()
{
    // Sets the health directly and not through ChangeHealth, so resistance plays no part.
    Entity()->Health.Set(0);
}

void EntityVitals::KeepQuiet(float seconds)
{
    // The later time wins, so a short silence can't cut a longer one: if the next cry is allowed
    // at 10.6, KeepQuiet(0.05) at 10 leaves it at 10.6.
    m_NextTimeCanScream = std::max(m_NextTimeCanScream, static_cast<float>(Time::Now()) + seconds);
}

void EntityVitals::OnHealthChanged()
{
    const float loss = Entity()->HealthLost();
    if (loss <= 0)
        return;
    if (m_Animator)
    {
        // The amount is set before the trigger, so the flinch starts with this hit's value: a loss
        // of 15 with m_GetHitMax at 30 gives 0.5.
        m_Animator->SetFloat("Get Hit Amount", loss / m_GetHitMax);
        m_Animator->SetTrigger("Get Hit");
    }
    const float now = static_cast<float>(Time::Now());
    if (now <= m_NextTimeCanScream)
        return;
    m_HurtAudio.Play(ItemSelectionMethod::RandomlyButExcludeLast, m_AudioSource);
    m_NextTimeCanScream = now + m_TimeBetweenScreams;
}

void EntityVitals::Describe(Fields& fields)
{
    GenericVitals::Describe(fields);
    fields("m_AudioSource", m_AudioSource);
    fields("m_HurtAudio", m_HurtAudio);
    fields("m_TimeBetweenScreams", m_TimeBetweenScreams);
    fields("m_Animator", m_Animator);
    fields("m_GetHitMax", m_GetHitMax);
    fields("isNightEnemy", isNightEnemy);
}

void PlayerVitals::OnEnable()
{
    // Without this call the player would neither flinch nor cry out.
    EntityVitals::OnEnable();
    Entity()->Land.AddListener(this, &PlayerVitals::OnLand);
}

void PlayerVitals::OnDisable()
{
    Entity()->Land.RemoveListener(this, &PlayerVitals::OnLand);
}

void PlayerVitals::Start()
{
    _characterController = GetComponent<CharacterController>();
    _runModel = Core::Model<Game::Models::PlayerRunModel>();
    _staminaModel = Core::Model<Game::Models::PlayerStaminaModel>();
    // The cast to a reference throws if the hub isn't a PlayerEventHandler.
    dynamic_cast<PlayerEventHandler&>(*Entity()).Jump.OnStart.Add(this, &PlayerVitals::OnJump);
}

void PlayerVitals::ModifyStamina(float delta) const
{
    _staminaModel->AdjustStamina(delta);
}

void PlayerVitals::Update()
{
    // This method replaces EntityVitals::Update, so the player does regenerate and is not subject
    // to the morning check.
    Regenerate();
    if (_runModel->IsRun() && IsRunningAhead())
        ModifyStamina(-m_StaminaDepletionRate * Time::DeltaTime());
    Breathe();
}

bool PlayerVitals::IsRunningAhead() const
{
    const Vector3 velocity = _characterController->Velocity();
    // Running backwards costs nothing, as the dot product is negative, and neither does standing
    // almost still with run held. Moving exactly sideways gives 0 and does cost stamina.
    return glm::length(velocity) > 0.5f && glm::dot(velocity, GetTransform().Forward()) >= 0;
}

void PlayerVitals::Breathe()
{
    const float now = static_cast<float>(Time::Now());
    if (m_StaminaRegeneration.CanRegenerate() || _staminaModel->IsHasStamina() ||
        now - m_LastHeavyBreathTime <= m_BreathingHeavyDuration)
        return;
    m_LastHeavyBreathTime = now;
    m_BreathingHeavyAudio.Play2D();
}

void PlayerVitals::Describe(Fields& fields)
{
    EntityVitals::Describe(fields);
    fields("m_StaminaDepletionRate", m_StaminaDepletionRate);
    fields("m_StaminaRegeneration", m_StaminaRegeneration);
    fields("m_BreathingHeavyAudio", m_BreathingHeavyAudio);
    fields("m_BreathingHeavyDuration", m_BreathingHeavyDuration);
    fields("m_JumpStaminaTake", m_JumpStaminaTake);
}

void DamageArea::OnTriggerStay(Collider& other)
{
    if (!Active)
        return;
    // The collider may sit on a child of the entity, so the hub is looked for up through the
    // parents.
    if (const auto entity = other.GetGameObject().GetComponentInParent<EntityEventHandler>())
        entity->ChangeHealth.Try(-m_DamagePerSecond * Time::DeltaTime());
}
} // namespace Sundrift
