#pragma once

#include "activities/encounters/SpecialEncounter.h"

// Builds encounters. If `init` is false, the result is none.
namespace Game::Encounters::Factory
{
std::shared_ptr<EncounterBase> GetSimpleEncounter(Ref<EncounterConfig> config, Ref<IEncounterStorage> storage);

std::shared_ptr<IEncounter> GetSimpleEnemyEncounter(
    bool init, Ref<EncounterConfig> config, Ref<IEncounterStorage> storage, ActivityFactoryPtr activityFactory,
    AnalyticsPtr analiticsDataProvider);

std::shared_ptr<ISpecialEncounter> GetSpecialEnemyEncounter(
    bool init, Ref<EncounterConfig> config, Ref<SpecialEncounterModel> storage, ActivityFactoryPtr activityFactory,
    AnalyticsPtr analiticsDataProvider);

// With notices, an entry in the activity log, a reward, a notification for players who are away, and a marker.
std::shared_ptr<ISpecialEncounter> GetSpecialEnemyEncounter(
    bool init, Ref<EncounterConfig> config, Ref<SpecialEncounterModel> storage, ActivityFactoryPtr activityFactory,
    AnalyticsPtr analiticsDataProvider, std::function<std::string()> initNotification,
    std::function<std::string()> winNotification, LocalNotificationID pushNotificationID, const std::string& icon,
    LootGroupID lootGroupID, Ref<GameObject> marker);
} // namespace Game::Encounters::Factory

namespace Game::Encounters
{
// Each victory makes the next enemy harder. After the end of the list, a random one of it comes.
class ProgressableEnemyActivityFactory : public ISceneActivityFactory, public Analytics::IEncounterAnaliticsDataProvider
{
public:
    ProgressableEnemyActivityFactory(
        std::vector<EnemyActivityConfig> list, Ref<IEncounterStorage> counter, Analytics::EncounterID id,
        Analytics::EncounterType type)
        : configs(std::move(list)),
          storage(std::move(counter)),
          encounterID(id),
          encounterType(type)
    {
    }
    std::shared_ptr<ISceneActivity> GetActivity() override;
    Analytics::EncounterAnaliticsData GetData() const override;
    EnemyActivityConfig GetConfig() const;

private:
    std::vector<EnemyActivityConfig> configs;
    Ref<IEncounterStorage> storage;
    Analytics::EncounterID encounterID;
    Analytics::EncounterType encounterType;
    EnemyActivityConfig lastUsedConfig{};
};

// Repeats each entry so many times in a row.
std::vector<EnemyActivityConfig> StretchConfigs(const std::vector<EnemyActivityConfig>& configs, int count);
} // namespace Game::Encounters
