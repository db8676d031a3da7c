/*
 * Brings stations to life in the world. A controller takes the station's model and view from its
 * own object, passes frame time to the model once it is loaded, and answers the model's events. A
 * change of the working state goes through ShowState, which sets both the view and the sound,
 * while results without room go to LeaveInWorld. A separate component spills the contents when the
 * station dies. Awake must find the model and view before OnEnable listens to them.
 */
#include "crafting/stations/StationObjects.h"

#include "core/ids/AudioID.h"
#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "crafting/stations/Stations.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/render/ParticleSystem.h"
#include "items/definitions/ItemData.h"
#include "items/world/ItemPickup.h"
#include "ui/audio/AudioSystem.h"
#include "world/environment/Firelight.h"
#include "world/time/GameUnscaledTimeModel.h"

namespace Game
{

REGISTER_TYPE(StationObjectView)
REGISTER_TYPE(FurnaceObjectView)
REGISTER_TYPE(CampFireObjectView)
REGISTER_TYPE(LoomObjectView)
REGISTER_TYPE(StationDeathBoxDroper)

void StationObjectView::Describe(Fields& fields)
{
    fields("ContainerAudio", _containerAudio);
    fields("DropItemSpawnPoint", _dropItemSpawnPoint);
    fields("_renderers", _renderers);
}

void FurnaceObjectView::IsActiveFire(bool isActive)
{
    isActive ? PlayFireEffect() : StopFireEffect();
    IsActiveLigthFire(isActive);
    if (_warmth)
        _warmth->SetActive(isActive);
}

void FurnaceObjectView::PlayFireEffect()
{
    _fire->Play();
}

void FurnaceObjectView::StopFireEffect()
{
    _fire->Stop();
}

void FurnaceObjectView::IsActiveLigthFire(bool isActive)
{
    _light->Toggle(isActive);
}

void FurnaceObjectView::Describe(Fields& fields)
{
    StationObjectView::Describe(fields);
    fields("_fire", _fire);
    fields("_light", _light);
    fields("_warmth", _warmth);
}

void CampFireObjectView::IsActiveFire(bool isActive)
{
    // The shared fire, light and warmth are switched first. A fire that goes out is then cleared
    // too, so no flames linger, while the embers are started in both cases and glow even at a
    // campfire that was never lit.
    FurnaceObjectView::IsActiveFire(isActive);
    if (!isActive)
        _fire->StopAndClear();
    _embers->Play();
}

void CampFireObjectView::IsActiveHalo(bool isActive)
{
    if (_halo)
        _halo->SetActive(isActive);
}

void CampFireObjectView::Describe(Fields& fields)
{
    FurnaceObjectView::Describe(fields);
    fields("_halo", _halo);
    fields("_embers", _embers);
}

void LoomObjectView::IsActive(bool isActive)
{
    _animator->SetBool(_weavingParameter, isActive);
}

void LoomObjectView::Describe(Fields& fields)
{
    StationObjectView::Describe(fields);
    fields("_animator", _animator);
    fields("_weavingParameter", _weavingParameter);
}

void WorkingSound::Play(AudioID audioID, const Ref<Transform>& place)
{
    // The audio is created at the first call and reused afterwards, so the ID and place given
    // later have no effect: after a first call with Burning, a call with Loom would still play
    // Burning.
    if (!_audio)
    {
        _audio = AudioSystem::Instance()->CreateAudio(audioID);
        // The local position is relative to the parent, so it is zeroed only after the parent is
        // set.
        _audio->AudioSource->GetTransform().SetParent(place);
        _audio->AudioSource->GetTransform().SetLocalPosition({0, 0, 0});
    }
    _audio->AudioSource->Play();
}

void WorkingSound::Stop()
{
    // ShowState and OnDisable may call this before anything was played, when there is no audio
    // yet.
    if (_audio && _audio->AudioSource)
        _audio->AudioSource->Stop();
}

void StationObjectController::Awake()
{
    _model = GetComponent<StationModel>();
    _view = GetComponent<StationObjectView>();
}

void StationObjectController::OnEnable()
{
    Listen(_model->OnChangeWorking(), &StationObjectController::ShowState);
    Listen(_model->OnDrop, &StationObjectController::DropItem);
    // The events tell only of later changes, so the present state is shown once here.
    ShowState();
}

void StationObjectController::Update()
{
    if (_model->IsLoaded())
        _model->OnUpdate(DeltaTime());
}

float StationObjectController::DeltaTime() const
{
    return Core::Model<Models::GameUnscaledTimeModel>()->DeltaTime();
}

void StationObjectController::ShowState()
{
    _view->IsActive(_model->IsWorking());
    if (_model->IsWorking())
        _sound.Play(Sound(), _view->ContainerAudio());
    else
        _sound.Stop();
}

void StationObjectController::DropItem(const std::shared_ptr<SavableItem>& item)
{
    LeaveInWorld(item, _view->DropItemSpawnPoint()->Position(), GetGameObject());
}

class CampFireObjectController : public StationObjectController
{
public:
    void OnEnable() override
    {
        StationObjectController::OnEnable();
        // The cast to a reference throws if the model is of another kind, so this controller
        // belongs only on campfires.
        Listen(dynamic_cast<CampFireModel&>(*Model()).OnCook, &CampFireObjectController::OnCookCampFireHandler);
    }

private:
    void OnCookCampFireHandler(const std::string& itemName, int count)
    {
        // Passing it to the group lets listeners hear of cooking without knowing the single
        // campfires.
        Core::Model<Models::CampFiresModel>()->CookItem(itemName, count);
    }
};
REGISTER_TYPE(CampFireObjectController)

class FurnaceObjectController : public StationObjectController
{
    float DeltaTime() const override { return Time::UnscaledDeltaTime(); } // a furnace also burns through a long pause
};
REGISTER_TYPE(FurnaceObjectController)

class LoomObjectController : public StationObjectController
{
    AudioID Sound() const override { return AudioID::Loom; }
};
REGISTER_TYPE(LoomObjectController)

void StationDeathBoxDroper::OnEnable()
{
    // Looked up once among the parents and kept when the component is enabled again.
    if (!_health)
        _health = GetGameObject().GetComponentInParent<IHealth>();
    Listen(_health->OnDeath, &StationDeathBoxDroper::OnDeath);
}

void StationDeathBoxDroper::OnDeath()
{
    Spill(GetComponent<StationModel>()->ItemsContainer(), GetTransform().Position(), GetGameObject());
    AudioSystem::Instance()->PlayOnce(_destroySound);
}

void StationDeathBoxDroper::Describe(Fields& fields)
{
    fields("_destroySound", _destroySound);
}
} // namespace Game
