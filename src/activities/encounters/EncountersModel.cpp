/*
 * Turns the configured slots and their saved records into encounters, kept in three lists:
 * location, time and special. On start the listed records are initialised, the lists are built,
 * and the model subscribes to requests for notification producers and to the player's revival. A
 * list can then be drawn from by weight with GetRandomAvaliableEncounter and ended with
 * DeactivateEncounters. Reset ends what is running, resets the records and builds the lists again,
 * in that order. The small view model at the end holds a visibility flag and tells its listeners
 * when it is set.
 */
#include "activities/encounters/EncountersModel.h"

#include "activities/encounters/EncounterFactory.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/device/Device.h"
#include "engine/log/Log.h"
#include "engine/math/Random.h"
#include "ui/localization/LocalizationModel.h"
#include "vitals/death/PlayerDeathModel.h"

namespace Game::Encounters
{
using namespace Analytics;

REGISTER_TYPE(EncountersModel, Order::Model)
REGISTER_TYPE_AS("EncountersModel.Data", EncountersModel::Data)
REGISTER_TYPE(EncountersViewModel, Order::Model)

Ref<EncounterConfig> EncountersModel::Config::config() const
{
    // The && binds tighter than the ?:, so both conditions must hold before the debug settings are
    // chosen.
    return _useDebugConfig && Device::Current().isDevelopmentBuild ? _debugConfig : _config;
}

// The strings are the names the values go under. They are separate from the C++ names, so renaming
// a member here doesn't rename its key.
void EncountersModel::Config::Describe(Fields& fields)
{
    fields("_model", _model);
    fields("_config", _config);
    fields("_debugConfig", _debugConfig);
    fields("_useDebugConfig", _useDebugConfig);
    fields("_init", _init);
}

void EncountersModel::SpecialConfig::Describe(Fields& fields)
{
    fields("_model", _model);
    fields("_config", _config);
    fields("_debugConfig", _debugConfig);
    fields("_useDebugConfig", _useDebugConfig);
    fields("_lootGroup", _lootGroup);
    fields("_icon", _icon);
    fields("_marker", _marker);
    fields("_init", _init);
}

// OnInited and Reset both walk this array, so its order is the order in which records are
// initialised and reset. Special records are passed as their base type, but Reset is virtual, so
// they still run their own version.
std::array<Ref<EncounterBaseModel>, 7> EncountersModel::OrderedModels() const
{
    return {location_Encounter_1._model,    location_Encounter_2._model,
            location_group_1._model,        time_progressiveEncounter_1._model,
            special_bossEncounter_1._model, special_chest_1._model,
            special_chest_2._model};
}

void EncountersModel::OnInited()
{
    // The records come before Build, because Build hands them to the encounters it creates.
    for (const Ref<EncounterBaseModel>& model : OrderedModels())
        model->Init();
    Build();
    const auto notifications = Core::Model<Models::PushNotificationsModel>();
    Listen(notifications->GetPushNotificationProducers, &EncountersModel::GetPushNotificationProducers);
    Listen(Core::Model<Models::PlayerDeathModel>()->OnRevival, &EncountersModel::OnNewLife);
}

// After a death, the enemies of random encounters don't wait for the player.
void EncountersModel::OnNewLife()
{
    // Special encounters are not ended here, so one that has begun stays as it is through a death.
    DeactivateEncounters(_locationEncounters);
    DeactivateEncounters(_timeEncounters);
}

void EncountersModel::Reset()
{
    DeactivateEncounters(_locationEncounters); // Build replaces these objects, so their enemies would stay behind
    DeactivateEncounters(_timeEncounters);
    DeactivateEncounters(_specialEncounters);
    // The records are reset after the encounters are ended and before new ones are built, so the
    // new encounters start from the reset state.
    for (const Ref<EncounterBaseModel>& model : OrderedModels())
        model->Reset();
    Build();
}

void EncountersModel::Build()
{
    using enum EnemyActivityConfig;
    using enum EncounterID;
    // Build also runs from Reset. Without clearing, the second run would add a second copy of each
    // encounter.
    _locationEncounters.clear();
    _timeEncounters.clear();
    _specialEncounters.clear();

    const auto addSimple = [](List& list, const Config& slot, ActivityFactoryPtr activity, AnalyticsPtr analytics)
    {
        // The factory may return null, and such a slot gets no entry. The lists therefore hold no
        // null pointers, and the loops over them don't check for any.
        if (const auto encounter = Factory::GetSimpleEnemyEncounter(
                slot._init, slot.config(), slot._model, std::move(activity), std::move(analytics)))
            list.push_back(encounter);
    };
    const auto data = [](EncounterID id, std::string description, EncounterType type) {
        return std::make_shared<SimpleAnaliticsDataProvider>(EncounterAnaliticsData{id, std::move(description), type});
    };
    const auto addSpecial = [&](std::shared_ptr<ISpecialEncounter> encounter)
    {
        if (encounter)
            _specialEncounters.push_back(std::move(encounter));
    };
    // Returns a function instead of the text, so the string is looked up when it is needed and not
    // during Build. The key is captured by value because the function outlives this call.
    const auto text = [](LocalizationKeyID key)
    { return [key] { return Core::Model<Models::LocalizationModel>()->GetString(key); }; };

    addSimple(
        _locationEncounters, location_Encounter_1,
        std::make_shared<SimpleEnemyActivityFactory>(skeleton_kamikadze, true),
        data(encounter_location_1, "skeleton_kamikadze", EncounterType::location));
    addSimple(
        _locationEncounters, location_Encounter_2, std::make_shared<SimpleEnemyActivityFactory>(archer, true),
        data(encounter_location_2, "archer", EncounterType::location));
    addSimple(
        _locationEncounters, location_group_1,
        std::make_shared<FightingEnemiesActivityFactory>(std::vector{fightingEnemies, fightingEnemies}),
        data(encounter_location_3, "fightingSkeletons x2", EncounterType::location));

    constexpr int timesEach = 5;
    // One object serves as both the activity factory and the analytics provider, so what is
    // reported comes from the same place as the enemies. It also receives the slot's record.
    const auto progress = std::make_shared<ProgressableEnemyActivityFactory>(
        StretchConfigs(
            {skeletonLite_scared, skeletonWarrior_scared, skeletonKamikadze_attacking, skeletonArcher_attacking},
            timesEach),
        time_progressiveEncounter_1._model, encounter_time_1, EncounterType::time);
    addSimple(_timeEncounters, time_progressiveEncounter_1, progress, progress);

    // Guests differ in enemy, texts and slot but share the rest, including the completion text.
    // The analytics type is fixed to special here.
    const auto addGuest = [&](const SpecialConfig& slot, EnemyActivityConfig enemy, EncounterID id,
                              std::string description, LocalizationKeyID message, LocalNotificationID call)
    {
        addSpecial(Factory::GetSpecialEnemyEncounter(
            slot._init, slot.config(), slot._model, std::make_shared<SimpleEnemyActivityFactory>(enemy, false),
            data(id, std::move(description), EncounterType::special), text(message),
            text(LocalizationKeyID::Activity_Completed), call, slot._icon, slot._lootGroup, slot._marker));
    };
    addGuest(
        special_bossEncounter_1, crabBoss, encounter_special_1, "crabBoss",
        LocalizationKeyID::Activity_SpecialEncounter_crabBoss_1, LocalNotificationID::SpecialEncounter_crab);
    addGuest(
        special_chest_1, crabChest, encounter_special_2, "chest_crab_v1",
        LocalizationKeyID::Activity_SpecialEncounter_chestCrab_1, LocalNotificationID::SpecialEncounter_chestCrab);
    // Both chests use the same enemy, message and notification ID. They are told apart by their
    // encounter ID, their description and their own saved record.
    addGuest(
        special_chest_2, crabChest, encounter_special_3, "chest_crab_v2",
        LocalizationKeyID::Activity_SpecialEncounter_chestCrab_1, LocalNotificationID::SpecialEncounter_chestCrab);

    // The points are searched for when the activity asks, not during Build, so the scene that
    // holds them needn't be loaded yet. Without a provider the result is an empty list.
    const auto wayPoints = []
    {
        // Inside this class the bare name means the static method, so the type has to be written
        // with its namespace.
        const Ref<Encounters::BoarWaypontsProvider> points = BoarWaypontsProvider();
        return points ? points->WayPoints() : std::vector<Ref<GameObject>>();
    };
    // This encounter is made without messages, icon, loot group or marker, which is why it doesn't
    // go through addGuest.
    addSpecial(Factory::GetSpecialEnemyEncounter(
        special_movingGroup_1._init, special_movingGroup_1.config(), special_movingGroup_1._model,
        std::make_shared<EnemiesGroupActivityFactory>(std::vector{boar_passive, boar_passive}, wayPoints),
        data(encounter_special_4, "boars(x2)walking", EncounterType::special)));
}

Ref<BoarWaypontsProvider> EncountersModel::BoarWaypontsProvider()
{
    return Application::Current().Scenes().FindObjectOfType<Encounters::BoarWaypontsProvider>();
}

std::shared_ptr<IEncounter> EncountersModel::GetRandomAvaliableEncounter(const List& encounters)
{
    // The two lists grow together, so the index drawn from the weights is also the index of the
    // encounter. An empty list is handled before drawing, as there would be nothing to index.
    List available;
    std::vector<float> weights;
    for (const auto& encounter : encounters)
        if (encounter->CanOccure() && !encounter->IsActive())
        {
            available.push_back(encounter);
            weights.push_back(encounter->chanceWeight());
        }
    return available.empty() ? nullptr : available[Application::Current().GetRandom().Weighted(weights)];
}

void EncountersModel::Deactivate(const List& encounters)
{
    // The try block is inside the loop, so an exception ends one turn and not the whole walk. The
    // logged number is the position in the given list, not an encounter ID.
    for (std::size_t i = 0; i < encounters.size(); ++i)
        try
        {
            encounters[i]->DeInit();
            Log::Info("Despawned " + std::to_string(i));
        }
        catch (...)
        {
            Log::Exception("Error on deactivate in encounter " + std::to_string(i) + ": ");
        }
}

// The list is made anew on each request, so after a Reset it contains the rebuilt encounters and
// not the replaced ones.
std::vector<Ref<Models::IPushNotificationProducer>> EncountersModel::GetPushNotificationProducers()
{
    std::vector<Ref<Models::IPushNotificationProducer>> producers;
    for (const auto& encounter : _specialEncounters)
        producers.emplace_back(encounter.get());
    return producers;
}

std::vector<ActivityLogEnterenceData> EncountersModel::GetActivitiesEnterences()
{
    std::vector<ActivityLogEnterenceData> entries;
    // An encounter is listed if it has an entry to show and has also begun. One without an entry
    // is skipped even while it is activated.
    for (const auto& encounter : _specialEncounters)
        if (const auto entry = encounter->TryGetActivityLogEnterence(); entry && encounter->IsActivated())
            entries.push_back(*entry);
    return entries;
}

void EncountersModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_locationEncountersConfig", _locationEncountersConfig);
    fields("time_EncountersConfig", time_EncountersConfig);
    fields("location_Encounter_1", location_Encounter_1);
    fields("location_Encounter_2", location_Encounter_2);
    fields("location_group_1", location_group_1);
    fields("time_progressiveEncounter_1", time_progressiveEncounter_1);
    fields("special_bossEncounter_1", special_bossEncounter_1);
    fields("special_chest_1", special_chest_1);
    fields("special_chest_2", special_chest_2);
    fields("special_movingGroup_1", special_movingGroup_1);
}

void EncountersViewModel::SetShow(bool isShow)
{
    // The flag is stored before the event, so a listener that asks IsShow gets the new value. The
    // event is also sent when the value stays the same.
    _isShow = isShow;
    OnShowChanged();
}
} // namespace Game::Encounters
