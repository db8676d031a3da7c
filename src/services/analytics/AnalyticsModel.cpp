/*
 * Turns an event id and a list of values into a call of the first analytics service. The public
 * send methods differ only in the event name and the service method they choose; all end in the
 * static Send, which takes the parameter names from EventsParameters and pairs them with the
 * values by position. That last step catches what is thrown, so callers see no failure. Sending
 * doesn't consult EnableAnalytics, so callers have to ask it first.
 */
#include "services/analytics/AnalyticsModel.h"

#include "core/EditorGameSettings.h"
#include "core/Order.h"
#include "engine/device/Device.h"
#include "engine/device/Services.h"
#include "engine/log/Log.h"

namespace Game::Models
{
REGISTER_TYPE(AnalyticsModel, Order::Model)
REGISTER_TYPE_AS("AnalyticsModel.Data", AnalyticsModel::Data)

void AnalyticsModel::Data::SetHasShown(bool hasShown)
{
    WriteData([&] { HasShown = hasShown; });
}

void AnalyticsModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("HasShown", HasShown);
}

void AnalyticsModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_addedResourceNames", _addedResourceNames);
    fields("_countGlobalDays", _countGlobalDays);
    fields("_countShelterGlobalDays", _countShelterGlobalDays);
}

// The order of the names is a contract with the callers, since values are matched by index:
// swapping two names here would send values under the wrong name. An event without parameters
// still needs an entry with an empty list, because an id that isn't found is logged instead of
// sent. The table is built on the first call and then shared.
const std::map<AnalyticEventID, AnalyticsModel::ParameterNames>& AnalyticsModel::EventsParameters()
{
    using enum AnalyticEventID;
    static const std::map<AnalyticEventID, ParameterNames> parameters{
        {GameSessionStart, {}},
        {ItemsCrafted, {PARAM_ITEM_ID}},
        {ItemsCraftedGlobalDays, {PARAM_ITEM_ID}},
        {BuyShelter, {SHELTER_ID, GLOBAL_DAYS}},
        {DeathShelter, {SHELTER_ID, SHELTER_LEVEL, PARAM_ENEMY_ID, SHELTER_LIFETIME}},
        {ItemUnlocked, {PARAM_ITEM_ID, BLUEPRINT_ID, BLUEPRINT_COST}},
        {BuildItem, {PARAM_ITEM_ID}},
        {CoinsSpend, {PURCHASE_ID, COIN_COST}},
        {CoinsSink, {PURCHASE_ID}},
        {WatchRevardedVideo, {PURCHASE_ID}},
        {ShelterDeath, {SHELTER_ID, SHELTER_LEVEL}},
        {PlayerDeath, {LAST_DAMAGE, PLAYER_LIFETIME}},
        {GameReset, {}},
        {GamePlayAgain, {}},
        {KillEnemy, {PARAM_ENEMY_ID}},
        {KillAnimal, {KILL_ANIMAL}},
        {GetResourcesGlobalDays, {RESOURCES_ID}},
        {ShelterLifeDays, {DAY}},
        {GlobalDays, {DAY}},
        {FirstProgression, {PROGRESS}},
        {FirstInteractionUI, {INTERACTION}},
        {UpdateShelterLevel01, {SHELTER_LEVEL, GLOBAL_DAYS, SHELTER_LIFETIME}},
        {UpdateShelterLevel02, {SHELTER_LEVEL, GLOBAL_DAYS, SHELTER_LIFETIME}},
        {PressButtonStart, {}},
        {Get_IAP_Tier01, {GLOBAL_DAYS, WORLD_TIME}},
        {Get_IAP_Tier02, {GLOBAL_DAYS, WORLD_TIME}},
        {Get_IAP_Tier03, {GLOBAL_DAYS, WORLD_TIME}},
        {Get_IAP_Tier04, {GLOBAL_DAYS, WORLD_TIME}},
        {Get_IAP_Tier05, {GLOBAL_DAYS, WORLD_TIME}},
        {Get_IAP_Tier06, {GLOBAL_DAYS, WORLD_TIME}},
        {GetBlueprint, {COUNT}},
        {Unlock_, {GLOBAL_DAYS, WORLD_TIME}},
        {Mission_Started, {}},
        {Mission_Completed, {GLOBAL_DAYS}},
        {Mission_Failed, {TASKS_COMPLETED}},
        {NotEnoughCoins, {PURCHASE_ID}},
        {GetEventsMission, {MISSION_ID}},
        {SpawnObjectInZero, {WORLD_OBJECT_ID}},
        {TutorialStep, {STEP}},
        {NotEnoughStorageSpace, {}},
        {NotEnoughStorageSpaceCritical, {}},
        {_PromoInapPurchase, {GLOBAL_DAYS, WORLD_TIME}}};
    return parameters;
}

bool AnalyticsModel::EnableAnalytics()
{
    // Outside development builds the first test decides, and the editor settings aren't read.
    return !Device::Current().isDevelopmentBuild || EditorGameSettings::Instance()->enableAnalitics;
}

std::string AnalyticsModel::GetTierEventName(AnalyticEventID id, std::uint8_t tier)
{
    const char* const format = id == AnalyticEventID::Mission_Started     ? "Tier{0:00}_Started"
                               : id == AnalyticEventID::Mission_Completed ? "Tier{0:00}_Completed"
                               : id == AnalyticEventID::Mission_Failed    ? "Tier{0:00}_Failed"
                                                                          : nullptr;
    // Tiers count from 0 but are reported from 1, so tier 9 with Mission_Completed gives
    // "Tier10_Completed". The sum is an int, so even tier 255 doesn't wrap. Ids other than the
    // three above give UNKNOWN_TIER_ID.
    return format ? Text::Format(format, tier + 1) : UNKNOWN_TIER_ID;
}

void AnalyticsModel::Send(AnalyticEventID id, const AnalyticsArguments& args) const
{
    Send(GetEventName(id), id, args);
}

void AnalyticsModel::Send(const std::string& eventName, AnalyticEventID id, const AnalyticsArguments& args) const
{
    Send(eventName, &AnalyticsA::Custom, id, args);
}

void AnalyticsModel::SendWithPostfix(AnalyticEventID id, std::string_view postfix, const AnalyticsArguments& args) const
{
    // Only the name changes; the id still picks the parameters. Unlock_ with the postfix "Axe" is
    // sent as "Unlock_Axe" with GlobalDays and WorldTime.
    Send(GetEventName(id).append(postfix), id, args);
}

void AnalyticsModel::SendFirst(AnalyticEventID id, const AnalyticsArguments& args) const
{
    Send(GetEventName(id), &AnalyticsA::FirstInteraction, id, args);
}

// The try block spans the whole body, and eventName can still be used in the handler because it is
// a parameter. The handler doesn't rethrow, so the method returns normally after logging.
void AnalyticsModel::Send(
    const std::string& eventName, Operation operation, AnalyticEventID id, const AnalyticsArguments& args)
try
{
    const ParameterNames& names = EventsParameters().at(id);
    std::optional<AnalyticsParameters> parameters;
    // An event without parameters passes an empty optional, not an empty list.
    if (!names.empty())
        parameters.emplace();
    // CoinsSpend with {TeleportGold, 15} becomes PurchaseID = TeleportGold and CoinCost = 15. With
    // one value, args.at(1) throws before the service is called, so no partial event goes out.
    // Values beyond the names are ignored.
    for (std::size_t i = 0; i < names.size(); ++i)
        parameters->emplace_back(names[i], args.at(i));
    (*Services::Current().analyticsA.*operation)(eventName, parameters);
}
catch (...)
{
    Log::Exception("The event " + eventName + " could not be reported: ");
}
} // namespace Game::Models
