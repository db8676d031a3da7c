/*
 * Stores the state of the kraken and of its cutscene, and announces changes through events.
 * Setters that raise an event write the data first, so listeners read the new state. The
 * controller loads the saved record, fills in the starting health when the kraken is woken, and
 * marks it as killed when a kill by the player is reported.
 */
#include "creatures/kraken/FirstKrakenModel.h"

#include "core/controllers/IController.h"
#include "core/Order.h"
#include "creatures/AnimalsModel.h"
#include "creatures/Target.h"
#include "engine/scene/GameEvent.h"
#include "persistence/StorageModel.h"

namespace Game
{
namespace Models
{
REGISTER_TYPE(FirstKrakenModel, Order::Model)
REGISTER_TYPE_AS("FirstKrakenModel.Data", FirstKrakenModel::Data)
REGISTER_TYPE(CutsceneKrakenModel, Order::Model)

void FirstKrakenModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("Active", Active);
    fields("WasInited", WasInited);
    fields("Health", Health);
    fields("MaxHealth", MaxHealth);
}

void FirstKrakenModel::SetKrakenActive()
{
    _data->WriteData([this] { _data->WasInited = true; });
    _data->WriteData([this] { _data->Active = true; });
    // The order matters: FirstKrakenController answers the first event by setting the health to
    // HealthOnStart, so listeners of OnKrakenActivate already find it filled in.
    OnKrakenPreActivate();
    OnKrakenActivate();
}

void FirstKrakenModel::SetKrakenKilled()
{
    _data->WriteData([this] { _data->Active = false; });
    OnKrakenWasKilled();
}

void FirstKrakenModel::SetKrakenHealth(float health)
{
    _data->WriteData([&] { _data->Health = health; });
    OnKrakenHealthChanged(health);
}

void FirstKrakenModel::SetKrakenMaxHealth(float health)
{
    _data->WriteData([&] { _data->MaxHealth = health; });
}

void FirstKrakenModel::ResetData()
{
    // Health and MaxHealth keep their values, and no event is raised.
    _data->WriteData([this] { _data->Active = _data->WasInited = false; });
}

void FirstKrakenModel::Describe(Fields& fields)
{
    fields("_krakenConfig", _krakenConfig);
    fields("_data", _data);
}

void CutsceneKrakenModel::SetShown(bool isShown)
{
    // Hiding raises nothing, and the event may be left unset.
    if (isShown && _gameEventSceneShown)
        _gameEventSceneShown->Raise();
}

void CutsceneKrakenModel::Describe(Fields& fields)
{
    fields("_activatorLayer", _activatorLayer);
    fields("_sceneName", _sceneName);
    fields("_gameEventSceneShown", _gameEventSceneShown);
    fields("_storageModel", _storageModel);
}
} // namespace Models

namespace Controllers
{
// Gives the kraken its health when it is woken, and remembers if the player has killed it.
class FirstKrakenController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        // The record is requested before the handlers that write to it are attached.
        Core::Storage::LoadRecord(_firstKrakenModel->FirstKrakenData());
        Listen(_animalsModel->OnTargetKillAnimal, &FirstKrakenController::OnTargetKillAnimal);
        Listen(_firstKrakenModel->OnKrakenPreActivate, &FirstKrakenController::OnKrakenPreActivate);
    }

private:
    void OnTargetKillAnimal(Ref<Target> target, AnimalID animal)
    {
        // A kill without a target, or by a target other than the player, isn't recorded, and the
        // kraken stays active.
        if (target && animal == AnimalID::Kraken && target->ID() == TargetID::Player)
            _firstKrakenModel->SetKrakenKilled();
    }
    void OnKrakenPreActivate() { _firstKrakenModel->SetKrakenHealth(_firstKrakenModel->HealthOnStart()); }

    Injected<Models::FirstKrakenModel> _firstKrakenModel;
    Injected<Models::AnimalsModel> _animalsModel;
};
REGISTER_TYPE(FirstKrakenController)
} // namespace Controllers
} // namespace Game
