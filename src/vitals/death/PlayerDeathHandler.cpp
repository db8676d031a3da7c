/*
 * Changes the player's figure, camera and score as a death goes through its stages. PreDeath lays
 * the figure down while the death can still be undone, Death counts it and Bury hides the figure.
 * Respawn reverses all that is visible through SetObjectsActive, the one switch for both
 * directions. The camera's local pose, saved in Awake, is what Respawn returns it to.
 */
#include "vitals/death/PlayerDeathHandler.h"

#include "core/ids/AudioID.h"
#include "core/ModelsSystem.h"
#include "engine/animation/Animator.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/physics/CharacterController.h"
#include "engine/physics/Physics.h"
#include "services/statistics/StatisticsModel.h"
#include "ui/audio/AudioSystem.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/death/PlayerProfileModel.h"
#include "world/objects/Lying.h"
#include "world/time/GameTimeModel.h"

namespace Game
{
using namespace Models;

REGISTER_TYPE(PlayerDeathHandler)

void PlayerDeathHandler::Awake()
{
    if (!m_Camera)
        return;
    m_CamStartPos = m_Camera->LocalPosition();
    m_CamStartRot = m_Camera->LocalRotation();
}

void PlayerDeathHandler::TutorialDeath()
{
    // A death in the tutorial neither counts nor changes the score, and the camera stays where it
    // is.
    Fall();
}

void PlayerDeathHandler::PreDeath()
{
    WriteScore();
    Fall();
    LayCameraDown();
}

void PlayerDeathHandler::Death()
{
    Core::Model<PlayerDeathModel>()->UpdateDeathCounter();
    // Replaces the score from PreDeath, as time or kills may have been added since.
    WriteScore();
}

void PlayerDeathHandler::Bury()
{
    for (const Ref<GameObject>& part : _figure)
        part->SetActive(false);
}

void PlayerDeathHandler::Fall()
{
    Core::Model<AudioSystem>()->PlayOnce(AudioID::PlayerDeath);
    m_DeathAudio.Play(ItemSelectionMethod::Randomly, m_AudioSource);
    if (const auto body = GetComponent<CharacterController>())
        body->Move({0, 0, 0});
    DisableObjects();
}

void PlayerDeathHandler::LayCameraDown()
{
    RaycastHit hit;
    // The ray starts 1 above the player's position and is 1.5 long, so it finds ground down to 0.5
    // below it. If it hits nothing, as in a high fall, the camera is left alone.
    const Ray down{GetTransform().Position() + Vector3(0, 1, 0), {0, -1, 0}};
    if (!m_Camera || !Physics::Raycast(down, hit, 1.5f, Layers::All, Triggers::Ignore))
        return;
    m_Camera->SetPosition(hit.point + Vector3(0, 0.1f, 0));
    m_Camera->SetRotation(Math::FromEuler(-30, Application::Current().GetRandom().Range(-180.0f, 180.0f), 0));
}

float PlayerDeathHandler::CalculatePlayerScore() const
{
    const auto time = Core::Model<GameTimeModel>();
    const auto statistics = Core::Model<StatisticsModel>();
    // Limited to the present, since an unsigned difference below zero would become an enormous
    // age.
    const std::uint64_t alive = time->Ticks() - std::min(time->Ticks(), statistics->StartAliveTimeTicks());
    const auto upToAYear = [](std::uint64_t days) { return static_cast<float>(std::min<std::uint64_t>(days, 365)); };
    // With Days at 4, a life of 2 days and 7 kills, this is (4 + 1) * 100 * (2 + 7 + 1) = 5000.
    // Days stop counting at 365, but kills have no limit.
    return (upToAYear(time->Days()) + 1) * 100 *
           (upToAYear(time->GetDays(alive)) + static_cast<float>(statistics->KilledAll()) + 1);
}

void PlayerDeathHandler::WriteScore() const
{
    // The limit of 2e9 lies below the largest 32-bit int, because converting a float beyond that
    // range is undefined.
    Core::Model<PlayerProfileModel>()->SetPlayerScore(static_cast<int>(std::min(CalculatePlayerScore(), 2e9f)));
}

void PlayerDeathHandler::SetObjectsActive(bool areActive)
{
    // The figure's parts are switched on here but never off, so the body stays in sight after a
    // fall and reappears if Bury has hidden it.
    for (const Ref<GameObject>& object : m_ObjectsToDisable)
        object->SetActive(areActive);
    for (const auto* components : {&m_BehavioursToDisable, &m_CollidersToDisable})
        for (const Ref<Component>& component : *components)
            component->SetEnabled(areActive);
    if (areActive)
        for (const Ref<GameObject>& part : _figure)
            part->SetActive(true);
    // Without an animator the Lying component is skipped too.
    if (!_animator)
        return;
    if (const auto lying = GetComponent<Lying>())
        areActive ? lying->GetUp() : lying->LieDown();
    // The dead figure is animated in unscaled time, or the fall would freeze while game time
    // stands still.
    _animator->SetUnscaled(!areActive);
    _animator->SetBool("isDead", !areActive);
}

void PlayerDeathHandler::Respawn(float timeImunable)
{
    StartRoutine(EndImmunity(timeImunable));
}

Routine PlayerDeathHandler::EndImmunity(float timeImunable)
{
    // Everything above the wait undoes the death at once; only the Respawn message is delayed.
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
    fields("m_AudioSource", m_AudioSource);
    fields("m_DeathAudio", m_DeathAudio);
    fields("_animator", _animator);
    fields("_figure", _figure);
    fields("m_ObjectsToDisable", m_ObjectsToDisable);
    fields("m_BehavioursToDisable", m_BehavioursToDisable);
    fields("m_CollidersToDisable", m_CollidersToDisable);
}
} // namespace Game
