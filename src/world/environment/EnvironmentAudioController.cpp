/*
 * Plays a day or a night sound while the player stands in a trigger zone. The trigger's events
 * keep _isInside current, and both entering and a change between day and night lead to Play, which
 * picks the sound from the time model's present state. Leaving the zone stops the audio thread.
 */
#include "core/extensions/Extensions.h"
#include "core/ids/AudioID.h"
#include "core/ModelsSystem.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Layers.h"
#include "ui/audio/EnvironmentOnceAudioThread.h"
#include "world/activators/ColliderTriggerModel.h"
#include "world/environment/EnvironmentTime.h"

namespace Game
{
// A zone that plays one sound by day and another by night while the player is inside.
class EnvironmentAudioController : public Component
{
public:
    void Awake() override { _thread = GetComponent<EnvironmentOnceAudioThread>(); }
    void OnEnable() override
    {
        Listen(_colliderTriggerModel->OnEnteredTrigger, &EnvironmentAudioController::OnEntered);
        Listen(_colliderTriggerModel->OnExitedTrigger, &EnvironmentAudioController::OnExited);
        _environmentTimeModel = Core::Model<Models::EnvironmentTimeModel>();
        Listen(_environmentTimeModel->OnDayTimeChanged, &EnvironmentAudioController::OnDayTimeChanged);
    }
    // After the zone is enabled again, a change of day stays silent until the player's entry is
    // reported anew.
    void OnDisable() override { _isInside = false; }
    void Describe(Fields& fields) override
    {
        fields("_colliderTriggerModel", _colliderTriggerModel);
        fields("daySound", _daySound);
        fields("nightSound", _nightSound);
        fields("_playerLayer", _playerLayer);
    }

private:
    bool IsPlayer(const Collider& other) const
    {
        // The trigger reports other colliders too, so both handlers filter by the layer of the
        // object that carries the collider.
        return Extensions::InsideLayerMask(other.GetGameObject(), _playerLayer);
    }
    void OnEntered(Collider& other)
    {
        if (!IsPlayer(other))
            return;
        _isInside = true;
        Play();
    }
    void OnExited(Collider& other)
    {
        if (!IsPlayer(other))
            return;
        _isInside = false;
        _thread->StopAudio();
    }
    // A change while the player is outside needs no record, as Play reads the time of day on
    // entry.
    void OnDayTimeChanged()
    {
        if (_isInside)
            Play();
    }
    void Play() { _thread->PlayOnce(_environmentTimeModel->IsDayTime() ? _daySound : _nightSound); }

    Ref<ColliderTriggerModel> _colliderTriggerModel;
    AudioID _daySound = AudioID::None;
    AudioID _nightSound = AudioID::None;
    LayerMask _playerLayer;
    Ref<EnvironmentOnceAudioThread> _thread;
    Ref<Models::EnvironmentTimeModel> _environmentTimeModel;
    bool _isInside = false;
};
REGISTER_TYPE(EnvironmentAudioController)
} // namespace Game
