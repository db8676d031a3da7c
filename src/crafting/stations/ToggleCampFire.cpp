/*
 * Keeps a fire that players light and put out, and rewards its first lighting. The model holds the
 * saved state: an interaction flips it and then raises OnInteract. The controller listens to that
 * event and reads the state back, so animator, flames and sound follow the record rather than a
 * copy of their own. It also runs once at Start, which shows the state that the model's OnEnable
 * loaded.
 */
#include "control/cursors/CursorViews.h"
#include "control/cursors/TargetCursorController.h"
#include "core/ids/AudioID.h"
#include "core/ModelsSystem.h"
#include "crafting/stations/StationObjects.h"
#include "engine/animation/Animator.h"
#include "items/world/CoinObjectsModel.h"
#include "persistence/DataBase.h"
#include "ui/audio/AudioSystem.h"
#include "world/interactables/IToggleInteractable.h"

namespace Game
{
// A fire that belongs to a place. It can be lit and put out, but nothing cooks on it.
class ToggleCampFireModel : public InteractableObject, public IToggleInteractable
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        bool On = false;
        bool WasSpawned = false;                    // the reward was given
        std::uint64_t NextSpawnBlueprintsTicks = 0; // only kept for saves that contain it
        void Describe(Fields& fields) override
        {
            DataBase::Describe(fields);
            fields("On", On);
            fields("WasSpawned", WasSpawned);
            fields("NextSpawnBlueprintsTicks", NextSpawnBlueprintsTicks);
        }
    };

    void OnEnable() override { Core::Storage::LoadRecord(_data); }
    bool On() const override { return _data->On; }
    void Interact() override
    {
        // The flag is flipped before the event is raised, because the controller's Toggle reads
        // On() to decide what to show.
        _data->WriteData([this] { _data->On = !_data->On; });
        OnInteract();
    }
    bool WasSpawned() const { return _data->WasSpawned; }
    void SetWasSpawned(bool wasSpawned)
    {
        _data->WriteData([&] { _data->WasSpawned = wasSpawned; });
    }
    void Describe(Fields& fields) override { fields("_data", _data); }

private:
    std::shared_ptr<Data> _data = Share<Data>();
};
REGISTER_TYPE(ToggleCampFireModel)
REGISTER_TYPE_AS("ToggleCampFireModel.Data", ToggleCampFireModel::Data)

// Shows the fire, and rewards the player for lighting it for the first time.
class ToggleCampfireController : public Component
{
public:
    void OnEnable() override { Listen(_toggleCampFireModel->OnInteract, &ToggleCampfireController::Toggle); }
    // Nobody has interacted yet, so without this call a fire that was saved as lit would stay dark
    // until the next interaction.
    void Start() override { Toggle(); }
    void OnDisable() override { _sound.Stop(); }
    void Describe(Fields& fields) override
    {
        fields("_toggleCampFireModel", _toggleCampFireModel);
        fields("_campFireObjectView", _campFireObjectView);
        fields("_santaAnimator", _santaAnimator);
        fields("_blueprintsCount", _blueprintsCount);
    }

private:
    // Sets everything from the current state instead of reversing it, so it suits both Start and
    // the event. The reward depends on WasSpawned alone: light, put out and light again gives
    // blueprints once, and a fire that starts lit without the flag gives them too.
    void Toggle()
    {
        const bool isOn = _toggleCampFireModel->On();
        _santaAnimator->SetBool("FireEnabled", isOn);
        _campFireObjectView->IsActiveFire(isOn);
        if (!isOn)
            return _sound.Stop();
        _sound.Play(AudioID::Burning, _toggleCampFireModel->GetTransform());
        if (_toggleCampFireModel->WasSpawned())
            return;
        SpawnBlueprints();
        _toggleCampFireModel->SetWasSpawned(true);
    }
    void SpawnBlueprints() const
    {
        const Vector3 place = GetTransform().Position();
        Core::Model<Models::BlueprintObjectsModel>()->SpawnAtPosition(
            _blueprintsCount, place, place + Vector3(0, 1, 0), 2);
    }

    Ref<ToggleCampFireModel> _toggleCampFireModel;
    Ref<CampFireObjectView> _campFireObjectView;
    Ref<Animator> _santaAnimator; // of the figure beside the fire
    int _blueprintsCount = 5;
    WorkingSound _sound;
};
REGISTER_TYPE(ToggleCampfireController)
} // namespace Game
