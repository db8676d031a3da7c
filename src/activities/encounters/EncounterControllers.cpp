/*
 * Starts encounters in three ways: when the player enters a region, at intervals, and at reserved
 * places once the tutorial is over. The first two run a chain of checks, from a spawn point
 * through an available encounter to a die roll, and call Init only at its end. The third rolls no
 * die: it waits for the navigation and then places encounters in two passes, saved places first.
 * The controllers share EncountersModel, which holds the encounter lists and the dice, and report
 * what happened through EncountersViewModel.
 */
#include "activities/encounters/EncountersModel.h"
#include "control/player/PlayerEventHandler.h"
#include "core/controllers/IController.h"
#include "core/update/CoroutineModel.h"
#include "core/update/UpdateModels.h"
#include "engine/log/Log.h"
#include "engine/navigation/Navigation.h"
#include "engine/object/Injected.h"
#include "story/quests/QuestsModel.h"
#include "story/tutorial/TutorialModel.h"

namespace Game::Controllers
{
using namespace Encounters;
using Core::Controllers::Controller;

// Starts encounters, with some luck, when the player passes from one region into the next.
class LocationEncountersController : public Controller
{
public:
    void Enable() override
    {
        // The die has to exist before the listener below is added, because the handler uses it
        // without a check. Each enabling makes a new one, so whatever the old die had built up is
        // dropped.
        _encountersModel->locationEncounterDice = std::make_shared<ProgressiveSmartDice>(
            _encountersModel->LocationEncounterBaseChance(), _encountersModel->LocationEncounterChanceStep());
        Listen(_encountersModel->OnPlayerEnterZone, &LocationEncountersController::OnNewZoneLoaded);
    }
    // Ends only the encounters of this controller's own list; those of the other two controllers
    // go on.
    void Disable() override { _encountersModel->DeactivateEncounters(_encountersModel->LocationEncounters()); }
    void Destroy() override { Disable(); }

private:
    void OnNewZoneLoaded(const Ref<ISpawnPointProvider>& spawnPointProvider)
    {
        if (!spawnPointProvider)
            return Refuse("Null spawn point");
        const std::optional<Vector3> point = spawnPointProvider->TryGetValidSpawnPoint();
        if (!point)
            return Refuse("Can`t get spawn point");
        // The place is remembered only after it has given a point, so one without a point can be
        // tried again at once. From here on it is used up, even if no encounter is available or
        // the roll fails. Only the latest place counts: for entries A, A, B, A just the second is
        // refused.
        if (std::exchange(_lastSpawnPointProvider, spawnPointProvider) == spawnPointProvider)
            return Refuse("Can`t use same location twice");
        const auto encounter = GetLocationEncounter();
        if (!encounter)
            return Refuse("No encounter avaliable");
        // The roll comes last, so that a refusal above leaves the die as it was.
        const bool isSuccess = _encountersModel->locationEncounterDice->GetRollResult();
        _viewModel->PresentEventMessage("Location dice roll", isSuccess);
        if (isSuccess)
            try
            {
                // An exception from Init stops here: it is logged, the view is still refreshed,
                // and whoever raised the zone event doesn't see it.
                encounter->Init(*point);
            }
            catch (...)
            {
                Refuse("Location encounter init error");
                Log::Exception("Location encounter init error: ");
            }
        _viewModel->Refresh();
    }
    std::shared_ptr<IEncounter> GetLocationEncounter() const
    {
        return EncountersModel::GetRandomAvaliableEncounter(_encountersModel->LocationEncounters());
    }
    void Refuse(std::string_view why) { _viewModel->PresentEventMessage(why, false); }

    Injected<EncountersModel> _encountersModel;
    Injected<EncountersViewModel> _viewModel;
    Ref<ISpawnPointProvider> _lastSpawnPointProvider;
};
REGISTER_TYPE(LocationEncountersController)

// Starts encounters near the player from time to time.
class TimeEncountersController : public Controller
{
public:
    void Enable() override
    {
        // This may find nothing. Enabling goes on all the same, and TryInitTimeEncounter refuses
        // at each attempt.
        _zoneAroundPlayer = _player->GetComponent<ISpawnPointProvider>();
        // The updater calls back into this controller, which owns it, so the captured pointer
        // can't outlive its target. The first attempt has a delay of its own, apart from the
        // interval between later ones.
        _timeEncountersUpdater = std::make_unique<Core::DelayedUpdater>(
            _encountersModel->TimeEncounterUpdateTime(), [this] { TryInitTimeEncounter(); },
            _encountersModel->TimeEncounterFirstUpdateTime());
        _encountersModel->timeEncounterDice = std::make_shared<ProgressiveSmartDice>(
            _encountersModel->TimeEncounterBaseChance(), _encountersModel->TimeEncounterChanceStep());
        // Comes last, because OnUpdate needs the updater and an attempt needs the die.
        Listen(_gameUpdateModel->OnUpdate, &TimeEncountersController::OnUpdate);
    }
    void Disable() override { _encountersModel->DeactivateEncounters(_encountersModel->TimeEncounters()); }
    void Destroy() override { Disable(); }

private:
    void OnUpdate() { _timeEncountersUpdater->Tick(); }

    // Runs from the updater's tick and takes the same steps as the location controller, but has no
    // check for a repeated place, since the zone belongs to the player and stays the same object.
    void TryInitTimeEncounter()
    {
        if (!_zoneAroundPlayer)
            return Refuse("No spawn point provider for init soket");
        const std::optional<Vector3> point = _zoneAroundPlayer->TryGetValidSpawnPoint();
        if (!point)
            return Refuse("No valid spawn point for init soket");
        const auto encounter = EncountersModel::GetRandomAvaliableEncounter(_encountersModel->TimeEncounters());
        if (!encounter)
            return Refuse("No avaliable encounter");
        const bool isSuccess = _encountersModel->timeEncounterDice->GetRollResult();
        _viewModel->PresentEventMessage("Location roll result", isSuccess);
        if (isSuccess)
            try
            {
                encounter->Init(*point);
            }
            catch (...)
            {
                Refuse("Time encounter init error");
                Log::Exception("Time encounter init error: ");
            }
        _viewModel->Refresh();
    }
    void Refuse(std::string_view why) { _viewModel->PresentEventMessage(why, false); }

    Injected<EncountersModel> _encountersModel;
    Injected<EncountersViewModel> _viewModel;
    Injected<Sundrift::PlayerEventHandler> _player;
    Injected<Models::GameUpdateModel> _gameUpdateModel;
    Ref<ISpawnPointProvider> _zoneAroundPlayer;
    std::unique_ptr<Core::DelayedUpdater> _timeEncountersUpdater;
};
REGISTER_TYPE(TimeEncountersController)

// Puts each special encounter that can occur on a place: the one it had before, or else a free one.
class SpecialEncountersController : public Controller
{
public:
    void Enable() override
    {
        // With the tutorial complete there may be no further OnComplete to wait for, so the work
        // starts directly.
        if (_tutorialModel->IsComplete())
            Init();
        else
            Listen(_tutorialModel->OnComplete, &SpecialEncountersController::DelayedInit);
    }
    void Disable() override
    {
        // The id is cleared along with the coroutine. If it stayed, SpawnWhenReady would believe
        // that a wait is still running and would do nothing after the next Enable.
        _coroutineModel->BreakeCoroutine(std::exchange(_waiting, 0));
        _encountersModel->DeactivateEncounters(_encountersModel->SpecialEncounters());
    }
    void Destroy() override { Disable(); }

private:
    using Encounters = EncountersModel::SpecialList;

    void DelayedInit()
    {
        // Has to come before Init, which adds a listener for quest stages that a later
        // StopListening would remove as well.
        StopListening();
        Init();
    }
    void Init()
    {
        // A new quest stage may change which encounters can occur, so each one leads to another
        // placing pass, besides the one started right here.
        Listen(_questsModel->OnActivateStage, &SpecialEncountersController::SpawnWhenReady);
        SpawnWhenReady();
    }

    void SpawnWhenReady()
    {
        // Several stages activated during one wait lead to a single pass, which looks at the state
        // at the end of the wait.
        if (_waiting == 0)
            _waiting = _coroutineModel->InitCoroutine(WaitForWays());
    }
    Routine WaitForWays() // the navigation of a new place takes a while to build
    {
        // Waits at least one frame even if the navigation is ready, so that _waiting holds the new
        // id before it is cleared below.
        co_await NextFrame();
        while (!Navigation::Current().IsReady() || Navigation::Current().IsBuilding())
            co_await NextFrame();
        // Cleared before the spawning, so that a stage activated during it can start a new wait
        // instead of being ignored.
        _waiting = 0;
        TrySpawnSpecialEvent();
    }

    // Encounters activated earlier go first, to get their old places back before others can take
    // them. Those that fail head the second list. For example, with A and B activated and C not,
    // if only A gets its place, the second pass tries B and then C at free places.
    void TrySpawnSpecialEvent()
    {
        const auto countActivated = [this]
        { return std::ranges::count_if(_encountersModel->SpecialEncounters(), &ISpecialEncounter::IsActivated); };
        const auto before = countActivated();
        Encounters activated, others;
        for (const auto& encounter : _encountersModel->SpecialEncounters())
            (encounter->IsActivated() ? activated : others).push_back(encounter);
        Encounters homeless = TryInitSpecialEncounter(activated, false);
        homeless.insert(homeless.end(), others.begin(), others.end());
        TryInitSpecialEncounter(homeless, true);
        // Only the number is compared: going from one activated encounter to two is reported,
        // while putting an activated one back in its place is not.
        if (countActivated() != before)
            _encountersModel->AvaliableActivitiesCountUpdated();
    }

    // Returns the encounters that found no place.
    Encounters TryInitSpecialEncounter(const Encounters& encounters, bool useNewSoket)
    {
        Encounters failed;
        // An encounter that can't occur or is already active is skipped and doesn't count as
        // failed, so the second pass doesn't get it from the first.
        for (const auto& encounter : encounters)
            if (encounter->CanOccure() && !encounter->IsActive() && !TryInit(encounter, useNewSoket))
                failed.push_back(encounter);
        _viewModel->Refresh();
        return failed;
    }

    // False means that there was no place or no point, which sends an activated encounter on to
    // the second pass. After an exception from Init the result is true, so the encounter isn't
    // tried elsewhere in the same round.
    bool TryInit(const std::shared_ptr<ISpecialEncounter>& encounter, bool useNewSoket)
    {
        const auto socket = FindSocket(*encounter, useNewSoket);
        if (!socket)
            return Refuse("Can`t get valid spawn point provider");
        const std::optional<Vector3> point = socket->provider->TryGetValidSpawnPoint();
        if (!point)
            return Refuse("Can`t get valid spawn point");
        try
        {
            encounter->Init(*point);
            // Saved only after Init has returned; if Init throws, the earlier index stays.
            encounter->SaveSpawnerIndex(socket->index);
            // Init may return without making the encounter active. The place then stays free, as
            // no deactivation would follow to release it.
            if (encounter->IsActive())
                Occupy(*encounter, socket->provider);
        }
        catch (...)
        {
            Refuse("Error on special event init");
            Log::Exception("SpecialEncountersError: ");
        }
        return true;
    }

    std::optional<SpecialEncounterSpawnPointProvider::Socket> FindSocket(
        const ISpecialEncounter& encounter, bool useNewSoket) const
    {
        if (!_specialEncounterSoketProvider)
            return {};
        // A free place is taken if the caller asks for one or if the encounter has no saved index.
        // A saved index that leads to no provider gives none here, and the second pass then looks
        // for a free place.
        const std::optional<int> saved = useNewSoket ? std::nullopt : encounter.TryGetSpawnerIndex();
        if (!saved)
            return _specialEncounterSoketProvider->TryGetSoket();
        const Ref<ISpawnPointProvider> provider = _specialEncounterSoketProvider->TryGetSoketByIndex(*saved);
        return provider ? std::optional(SpecialEncounterSpawnPointProvider::Socket{provider, *saved}) : std::nullopt;
    }

    void Occupy(ISpecialEncounter& encounter, const Ref<ISpawnPointProvider>& socket)
    {
        _specialEncounterSoketProvider->SetBusy(socket);
        // The action may run after this controller is gone, so it captures what it needs and not
        // the controller itself. The provider is tested when the action runs, because it may have
        // disappeared by then. The place is released before the listeners hear of the change.
        encounter.AddActionOnDeactivate(
            [sockets = Ref<SpecialEncounterSpawnPointProvider>(_specialEncounterSoketProvider), socket,
             model = _encountersModel.Get()]
            {
                if (sockets)
                    sockets->UnSetBusy(socket);
                model->AvaliableActivitiesCountUpdated();
            });
    }

    bool Refuse(std::string_view why)
    {
        _viewModel->PresentEventMessage(why, false);
        return false;
    }

    Injected<EncountersModel> _encountersModel;
    Injected<EncountersViewModel> _viewModel;
    Injected<Models::TutorialModel> _tutorialModel;
    Injected<Models::QuestsModel> _questsModel;
    Injected<Models::CoroutineModel> _coroutineModel;
    Injected<SpecialEncounterSpawnPointProvider, Again> _specialEncounterSoketProvider;
    // The id of the coroutine that waits for the navigation, or 0 if none does.
    int _waiting = 0;
};
REGISTER_TYPE(SpecialEncountersController)
} // namespace Game::Controllers
