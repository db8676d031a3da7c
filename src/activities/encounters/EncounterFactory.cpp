/*
 * Assembles encounters in layers and chooses their enemies. A plain Encounter, made from a config
 * and its storage, is wrapped in an EnemyEncounter or a SpecialEncounter, which adds the source of
 * activities and the analytics. ProgressableEnemyActivityFactory serves as both of these: it picks
 * an enemy by the number of completions in the storage and remembers it for the analytics.
 */
#include "activities/encounters/EncounterFactory.h"

#include "engine/Application.h"
#include "engine/math/Random.h"

namespace Game::Encounters
{
std::shared_ptr<EncounterBase> Factory::GetSimpleEncounter(Ref<EncounterConfig> config, Ref<IEncounterStorage> storage)
{
    return Share<Encounter>(std::move(config), std::move(storage));
}

std::shared_ptr<IEncounter> Factory::GetSimpleEnemyEncounter(
    bool init, Ref<EncounterConfig> config, Ref<IEncounterStorage> storage, ActivityFactoryPtr activityFactory,
    AnalyticsPtr analiticsDataProvider)
{
    if (!init)
        return {};
    return Share<EnemyEncounter>(
        GetSimpleEncounter(std::move(config), std::move(storage)), std::move(activityFactory),
        std::move(analiticsDataProvider));
}

std::shared_ptr<ISpecialEncounter> Factory::GetSpecialEnemyEncounter(
    bool init, Ref<EncounterConfig> config, Ref<SpecialEncounterModel> storage, ActivityFactoryPtr activityFactory,
    AnalyticsPtr analiticsDataProvider)
{
    if (!init)
        return {};
    // The storage is copied and not moved, because the inner encounter and the special one have to
    // work on the same model. The parts not named here keep their defaults.
    return Share<SpecialEncounter>(
        GetSimpleEncounter(std::move(config), storage), SpecialEncounter::Parts{
                                                            .specialEncounterModel = storage,
                                                            .sceneActivityFactory = std::move(activityFactory),
                                                            .analiticsDataProvider = std::move(analiticsDataProvider)});
}

std::shared_ptr<ISpecialEncounter> Factory::GetSpecialEnemyEncounter(
    bool init, Ref<EncounterConfig> config, Ref<SpecialEncounterModel> storage, ActivityFactoryPtr activityFactory,
    AnalyticsPtr analiticsDataProvider, std::function<std::string()> initNotification,
    std::function<std::string()> winNotification, LocalNotificationID pushNotificationID, const std::string& icon,
    LootGroupID lootGroupID, Ref<GameObject> marker)
{
    if (!init)
        return {};
    // Holds copies, since it runs when the notice is shown, long after this function has returned.
    // The text function is needed once more below for the activity log, so it isn't moved either.
    const auto news = [storage, initNotification]
    { return storage->IsActivated() ? initNotification() : std::string(); }; // it may be beaten before this is shown
    return Share<SpecialEncounter>(
        GetSimpleEncounter(std::move(config), storage),
        SpecialEncounter::Parts{
            .specialEncounterModel = storage,
            .sceneActivityFactory = std::move(activityFactory),
            .analiticsDataProvider = std::move(analiticsDataProvider),
            .startEventNotification = std::make_shared<ScreenTopNotification>(news, icon),
            .winNotification = std::make_shared<ScreenTopNotification>(std::move(winNotification), icon),
            .activitiLogData = ActivityLogEnterenceData{initNotification, icon},
            .rewardDrop = std::make_shared<RewardDrop>(lootGroupID),
            .LocalNotificationID = pushNotificationID,
            .marker = std::move(marker)});
}

EnemyActivityConfig ProgressableEnemyActivityFactory::GetConfig() const
{
    const auto won = static_cast<std::size_t>(storage->CompletionCounter());
    // With three entries, 0, 1 and 2 completions give the first, second and third, and from 3 on
    // it is a random one. A negative counter turns into a huge number and also ends in the random
    // branch. The list needs at least one entry, or there is nothing to draw from.
    return won < configs.size() ? configs[won] : Application::Current().GetRandom().Element(configs);
}

std::shared_ptr<ISceneActivity> ProgressableEnemyActivityFactory::GetActivity()
{
    // Stored because a second GetConfig could draw another random entry. GetData reports this
    // value, so it describes the current enemy only after GetActivity has run.
    lastUsedConfig = GetConfig();
    // For a config outside the table value() throws, so no activity is made without an enemy.
    return Share<EnemyEncounterActivity>(EnemyConfigFactory::GetConfig(lastUsedConfig).value(), true);
}

Analytics::EncounterAnaliticsData ProgressableEnemyActivityFactory::GetData() const
{
    return {encounterID, "progressive_" + std::string(NameOf(lastUsedConfig)), encounterType};
}

// For the entries A, B and a count of 2 the result is A, A, B, B, so in a progressive list each
// enemy has to be beaten twice. Zero or a negative count gives an empty list; without the max a
// negative one would become an enormous size.
std::vector<EnemyActivityConfig> StretchConfigs(const std::vector<EnemyActivityConfig>& configs, int count)
{
    std::vector<EnemyActivityConfig> stretched;
    for (const EnemyActivityConfig config : configs)
        stretched.insert(stretched.end(), static_cast<std::size_t>(std::max(count, 0)), config);
    return stretched;
}
} // namespace Game::Encounters
