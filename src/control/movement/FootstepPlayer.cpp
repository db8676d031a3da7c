/*
 * Turns the way gone into step sounds: each physics step adds speed times time to a distance, and
 * once that reaches the length for the present way of moving, a step falls due and the count
 * starts again. Jumps and landings come as events instead. The physics step also keeps track of
 * whether the player is in the sea, which the landing handler reads so as to add no wading sound
 * there. A flag set when he is placed keeps the next landing silent, unless a step or a jump comes
 * first.
 */
#include "control/movement/CharacterLocomotion.h"
#include "control/movement/PlayerLandModel.h"
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerMovementModel.h"
#include "control/player/PlayerRunModel.h"
#include "core/ids/AudioID.h"
#include "core/ModelsSystem.h"
#include "core/pools/Cachepool.h"
#include "engine/physics/CharacterController.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/audio/AudioSystem.h"
#include "world/environment/CoreEnvironmentModel.h"

namespace Sundrift
{
using Game::AudioSystem;
using namespace Game::Models;

// The sounds of the player's feet: a step after each stretch of way, other ones in shallow water and while swimming,
// jumps, landings, and the splash of a fall into the sea.
class FootstepPlayer : public PlayerBehaviour
{
public:
    void OnEnable() override
    {
        _movementModel = Core::Model<PlayerMovementModel>();
        _runModel = Core::Model<PlayerRunModel>();
        _environmentModel = Core::Model<CoreEnvironmentModel>();
        _tutorialModel = Core::Model<TutorialModel>();
        Listen(_movementModel->OnChangeMovementID, &FootstepPlayer::ResetDistance);
        Listen(_locomotion->OnJump, &FootstepPlayer::OnJump);
        Listen(Core::Model<PlayerLandModel>()->OnLand, &FootstepPlayer::OnLand);
        Listen(Player()->OnPlaced, &FootstepPlayer::OnPlaced);
    }
    void Start() override { ResetDistance(); }
    void FixedUpdate() override
    {
        // Comes before the early returns so that _isInSea stays current in the air too, where a
        // fall into the sea has to be noticed.
        LookForSplash();
        // In the air over land no way is counted, but a swimmer needn't be grounded and still has
        // to be heard.
        if (!_characterController->IsGrounded() && IsOnGround())
            return;
        _accumulatedDistance += glm::length(_characterController->Velocity()) * Time::DeltaTime();
        if (_accumulatedDistance < StepLength())
            return;
        PlayFootstep();
        _accumulatedDistance = 0;
        _isPutThere = false;
    }
    void Describe(Fields& fields) override
    {
        fields("_playerCharacterController", _characterController);
        fields("CharacterLocomotion", _locomotion);
        fields("_waterFootLevelOffset", _waterFootLevelOffset);
        fields("_groundStepIds", _groundStepIds);
        fields("_waterStepIds", _waterStepIds);
        fields("_waterSwimIds", _waterSwimIds);
        fields("m_WalkStepLength", m_WalkStepLength);
        fields("m_RunStepLength", m_RunStepLength);
        fields("m_SwimStepLength", m_SwimStepLength);
    }

private:
    bool IsOnGround() const { return _movementModel->MovementID() == PlayerMovementID::Ground; }
    float StepLength() const
    {
        if (!IsOnGround())
            return m_SwimStepLength;
        return _runModel->IsRun() ? m_RunStepLength : m_WalkStepLength;
    }
    // For walking, with the default of 1.7, this gives 1.53, so 0.17 metres are left to the first
    // step.
    void ResetDistance() { _accumulatedDistance = 0.9f * StepLength(); } // the first step sounds soon

    void PlayFootstep() const
    {
        if (_tutorialModel->IsTutorialNow() && _tutorialModel->FirstStepNotBegin())
            return;
        // Swimming is asked first, since IsWading only compares heights.
        PlayAny(!IsOnGround() ? _waterSwimIds : IsWading() ? _waterStepIds : _groundStepIds);
    }
    static void PlayAny(const std::vector<AudioID>& ids)
    {
        if (ids.empty())
            return;
        const int index = Application::Current().GetRandom().Range(0, static_cast<int>(ids.size()));
        AudioSystem::Instance()->PlayOnce(ids[static_cast<std::size_t>(index)]);
    }
    // How far the sea reaches up from the feet; it is flat.
    float Depth() const
    {
        return _movementModel->WaterLevel() + _waterFootLevelOffset - _characterController->Position().y;
    }
    // With a water level of 10 and an offset of 1, feet at 10.4 are 0.6 deep and wade; at 10 or
    // lower they don't. An offset of 0 leaves no depth for wading.
    bool IsWading() const { return _environmentModel->WaterActive && Depth() >= 0 && Depth() < _waterFootLevelOffset; }
    void OnPlaced() { _isPutThere = true; }
    void OnJump()
    {
        _isPutThere = false;
        AudioSystem::Instance()->PlayOnce(AudioID::PlayerJump, GetTransform().Position());
    }
    void OnLand()
    {
        // The exchange stands first so that each landing uses up the flag, even a slow one.
        // Velocity.y is negative in a fall: -5 is heard, -2 isn't.
        if (std::exchange(_isPutThere, false) || -Core::Model<PlayerLandModel>()->Velocity.y < heardFall)
            return; // from a step, or from the height at which a load puts the player
        if (!IsWading())
            AudioSystem::Instance()->PlayOnce(AudioID::PlayerLanding, GetTransform().Position());
        else if (!_isInSea)
            PlayAny(_waterStepIds);
    }
    // Who falls into the sea makes a splash, unlike who wades in.
    void LookForSplash()
    {
        constexpr float knees = 0.4f;
        const bool isInSea = _environmentModel->WaterActive && Depth() > knees;
        // The exchange stands first so that every call stores the new state. Only the change from
        // out to in can splash, so who wades in slowly gets none by sinking faster later, until he
        // has been out again.
        if (std::exchange(_isInSea, isInSea) || !isInSea || -_characterController->Velocity().y < heardFall)
            return;
        const Vector3 surface = GetTransform().Position() + Vector3(0, Depth(), 0);
        if (const auto pools = Core::Pools::Cachepool::Instance())
            pools->GetObjectFromPool("SeaSplash", surface, glm::identity<Quaternion>(), {});
    }

    static constexpr float heardFall = 3; // metres a second

    Ref<CharacterController> _characterController;
    Ref<CharacterLocomotion> _locomotion;
    float _waterFootLevelOffset = 0; // above the height at which it swims
    std::vector<AudioID> _groundStepIds, _waterStepIds, _waterSwimIds;
    float m_WalkStepLength = 1.7f;
    float m_RunStepLength = 2;
    float m_SwimStepLength = 4;

    float _accumulatedDistance = 0;
    // Starts true so that a player who begins in the sea doesn't count as just falling in.
    bool _isInSea = true;    // up to the knees
    bool _isPutThere = true; // hasn't moved since
    Ref<PlayerMovementModel> _movementModel;
    Ref<PlayerRunModel> _runModel;
    Ref<CoreEnvironmentModel> _environmentModel;
    Ref<TutorialModel> _tutorialModel;
};
REGISTER_TYPE(FootstepPlayer)
} // namespace Sundrift
