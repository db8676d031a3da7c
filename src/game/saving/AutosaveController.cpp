/*
 * Decides when changed records are written, while StorageModel does the writing. Three paths lead
 * there: game events call SaveChanged, a timer in OnUpdate calls WriteChanged, and SaveByHour
 * calls SaveChanged for players without a shelter. SaveChanged also completes a pending upgrade of
 * the ship after the write, which the timer's path does not. Enable and Disable go through the
 * same event list, so subscriptions match.
 */
#include "base/attacks/StartNightInfoModel.h"
#include "base/shelter/SheltersModel.h"
#include "base/village/HouseBuildingViewModel.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/controllers/IController.h"
#include "core/update/UpdateModels.h"
#include "creatures/AnimalsModel.h"
#include "engine/log/Log.h"
#include "engine/object/Injected.h"
#include "persistence/autosave/AutosaveModel.h"
#include "persistence/space/EnoughSpaceModel.h"
#include "persistence/StorageModel.h"
#include "story/tutorial/TutorialModel.h"
#include "world/time/GameTimeModel.h"

namespace Game::Controllers
{
using namespace Models;
using Core::Storage::StorageModel;

// Saves changed records: regularly while there is room on the device, at once after important events, and at certain
// hours of the day for players without a shelter.
class AutosaveController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        ForEachEvent([](auto& model, auto event, auto* self, auto method) { (*model.*event).Add(self, method); });
        // The shelter events tell of later changes only, so the present state is read once here.
        UpdateShelter();
    }
    void Disable() override
    {
        ForEachEvent([](auto& model, auto event, auto* self, auto method) { model.Remove(event, self, method); });
    }

private:
    // Calls `call` with each event and its handler, to add or remove them all.
    template <class Call>
    void ForEachEvent(Call call)
    {
        using Self = AutosaveController;
        // An event added to this list is subscribed and removed without further code. Each
        // handler's parameters must fit its event.
        const Ref<ShelterModel> ship = Ship();
        call(_storageModel, &StorageModel::OnSaveChanged, this, &Self::OnSaveChanged);
        call(_gameUpdateModel, &GameUpdateModel::OnUpdate, this, &Self::OnUpdate);

        call(_tutorialModel, &TutorialModel::OnStepChanged, this, &Self::SaveChanged);
        call(_tutorialModel, &TutorialModel::OnComplete, this, &Self::SaveChanged);
        call(_playerScenesModel, &PlayerScenesModel::OnEnvironmentChange, this, &Self::SaveChanged);
        call(_playerScenesModel, &PlayerScenesModel::OnEnvironmentLoaded, this, &Self::SaveChanged);
        call(_startNightInfoModel, &StartNightInfoModel::OnStartNight, this, &Self::SaveChanged);
        call(_startNightInfoModel, &StartNightInfoModel::OnEndNight, this, &Self::SaveChanged);
        call(_houseBuildingViewModel, &HouseBuildingViewModel::OnUpgradeClicked, this, &Self::SaveChanged);
        call(_animalsModel, &AnimalsModel::OnTargetKillAnimal, this, &Self::OnKillAnimal);

        // The ship has buy and upgrade events of its own, besides those that SheltersModel raises
        // for shelters.
        call(ship, &ShelterModel::OnBuy, this, &Self::SaveChanged);
        call(ship, &ShelterModel::OnPreUpgrade, this, &Self::OnPreUpgrade);
        call(_sheltersModel, &SheltersModel::OnBuy, this, &Self::OnBuyShelter);
        call(_sheltersModel, &SheltersModel::OnDeath, this, &Self::OnShelterDeath);
    }

    Ref<ShelterModel> Ship() const
    {
        // Gives an empty reference when there is no provider, which SaveChanged checks for.
        return _shelterModelsProvider ? (*_shelterModelsProvider)[ShelterModelID::Ship] : Ref<ShelterModel>();
    }
    void UpdateShelter() { _hasShelter = _sheltersModel->ShelterActive() != ShelterModelID::None; }
    void OnBuyShelter(Ref<ShelterModel>) { _hasShelter = true; }
    void OnShelterDeath(Ref<ShelterModel>) { _hasShelter = false; }

    // Answers the storage model's event by informing the autosave model. It starts no write of
    // records itself, unlike SaveChanged.
    void OnSaveChanged() { _autosaveModel->Save(); }

    void SaveChanged()
    {
        WriteChanged();
        // The write comes before Upgraded, so the records are stored as they were before the
        // upgrade is completed. As WriteChanged catches its exceptions, a failed write doesn't
        // hold up the upgrade.
        if (const Ref<ShelterModel> ship = Ship(); ship && ship->IsChangeLevel())
            ship->Upgraded();
    }
    // A failure must not stop the sender of the event or the frame.
    void WriteChanged()
    {
        try
        {
            _storageModel->SaveChanged();
        }
        catch (...)
        {
            Log::Exception("Error on save Changed ");
        }
    }
    void OnPreUpgrade()
    {
        // The flag has to be set before saving, because SaveChanged looks at it after the write to
        // decide whether to call Upgraded.
        Ship()->SetIsChangeLevel(true);
        SaveChanged();
    }
    void OnKillAnimal(Ref<Target>, AnimalID animal)
    {
        // Kills of other animals are left to the next regular save.
        if (animal == AnimalID::Boar || animal == AnimalID::Bear || animal == AnimalID::Wolf)
            SaveChanged();
    }

    void OnUpdate()
    {
        _tickChanged += Time::DeltaTime();
        if (_tickChanged >= _autosaveModel->SaveInterval())
        {
            // Starts again even if there is no room, so the next attempt comes a full interval
            // later and not in the next frame.
            _tickChanged = 0;
            // Just the regular save asks for room. Saves after events and by the hour are
            // attempted regardless.
            if (_enoughSpaceModel->HasEnoughSpace())
                WriteChanged();
        }
        if (!_hasShelter)
            SaveByHour();
    }
    // Saves once in each of the listed hours.
    void SaveByHour()
    {
        // Cuts off the fraction, so 6.75 still belongs to hour 6.
        const auto hour = static_cast<int>(_gameTimeModel->Hours());
        if (hour == _lastSavedHour)
            return;
        // Forgets the saved hour as soon as another one begins. If 6 is the only listed hour, it
        // is saved at 6, forgotten at 7 and saved again at 6 the next day. Without this, the next
        // day's 6 would look already saved.
        _lastSavedHour = -1;
        if (std::ranges::count(_autosaveModel->SaveHours(), hour) == 0)
            return;
        _lastSavedHour = hour;
        SaveChanged();
    }

    Injected<ShelterModelsProvider> _shelterModelsProvider;
    Injected<StartNightInfoModel> _startNightInfoModel;
    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<AutosaveModel> _autosaveModel;
    Injected<SheltersModel> _sheltersModel;
    Injected<GameTimeModel> _gameTimeModel;
    Injected<StorageModel> _storageModel;
    Injected<AnimalsModel> _animalsModel;
    Injected<PlayerScenesModel> _playerScenesModel;
    Injected<TutorialModel> _tutorialModel;
    Injected<EnoughSpaceModel> _enoughSpaceModel;
    Injected<HouseBuildingViewModel> _houseBuildingViewModel;

    // Time since the last interval ended, whether or not that one wrote anything.
    float _tickChanged = 0;
    int _lastSavedHour = -1; // -1: that hour has passed
    // Kept up to date by the shelter events, so that OnUpdate needn't ask the model in each frame.
    bool _hasShelter = false;
};
REGISTER_TYPE(AutosaveController)
} // namespace Game::Controllers
