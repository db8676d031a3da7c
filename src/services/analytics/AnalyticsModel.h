#pragma once

#include "engine/device/Analytics.h"
#include "engine/object/Event.h"
#include "engine/scene/Component.h"
#include "persistence/DataBase.h"
#include "services/analytics/AnalyticEventID.h"

enum class WorldObjectID : int;

NAMED_ENUM(FirstProgressionProgressID, FirstStrart, FirstShelter, FirstNightAttackCompleted, FirstShelterUpdate)
NAMED_ENUM(
    FirstInteractionUIProgressID, OpenInventory, OpenCraft, Attack, Jump, Run, SelectHotbar, OpenSettings, OpenStore,
    Joystick, Touchpad, Tomb)

namespace Game::Models
{
// The value of a parameter. An enumeration is sent by its name.
struct AnalyticsArgument : AnalyticsValue
{
    template <class T>
    AnalyticsArgument(const T& value) : AnalyticsValue(Convert(value))
    {
    }

private:
    template <class T>
    static AnalyticsValue Convert(const T& value)
    {
        if constexpr (NamedEnum<T>)
            return std::string(NameOf(value));
        else if constexpr (std::is_unsigned_v<T>)
            return std::uint64_t(value);
        else if constexpr (std::is_integral_v<T>)
            return std::int64_t(value);
        else if constexpr (std::is_floating_point_v<T>)
            return value;
        else
            return std::string(value);
    }
};
using AnalyticsArguments = std::vector<AnalyticsArgument>;

// Reports events, and knows the names of their parameters:
//     _analyticsModel->Send(AnalyticEventID::CoinsSpend, {PurchaseID::TeleportGold, 15});
// The values are given in the order of the parameters. Reporting never fails: wrong values are logged and dropped.
class AnalyticsModel : public Component
{
public:
    // If this record exists, the game was started before.
    class Data : public Core::Storage::DataBase
    {
    public:
        bool HasShown = false;
        void SetHasShown(bool hasShown);
        void Describe(Fields& fields) override;
    };

    // Whether this is a player, who is always reported, or a developer who wants to be. Ask before reporting an action.
    static bool EnableAnalytics();

    static std::string GetEventName(AnalyticEventID id) { return std::string(NameOf(id)); }
    // "Tier01_Started" for tier 0.
    static std::string GetTierEventName(AnalyticEventID id, std::uint8_t tier);

    void Send(AnalyticEventID id, const AnalyticsArguments& args = {}) const;
    // Sends the event under another name, with the parameters of the id.
    void Send(const std::string& eventName, AnalyticEventID id, const AnalyticsArguments& args = {}) const;
    void SendWithPostfix(AnalyticEventID id, std::string_view postfix, const AnalyticsArguments& args = {}) const;
    void SendWithPostfix(AnalyticEventID id, std::uint64_t postfix, const AnalyticsArguments& args = {}) const
    {
        SendWithPostfix(id, std::to_string(postfix), args);
    }
    // Sends the event as one of the player's first interactions.
    void SendFirst(AnalyticEventID id, const AnalyticsArguments& args = {}) const;

    // Reports an object that appeared at the world's origin, which is nearly always a mistake.
    void SendSpawnObjectInZero(WorldObjectID id) { OnObjectSpawn(id); }
    Event<WorldObjectID> OnObjectSpawn;

    // The names of an event's parameters; empty for an event without any.
    using ParameterNames = std::vector<std::string_view>;
    static const std::map<AnalyticEventID, ParameterNames>& EventsParameters();

    const std::shared_ptr<Data>& _Data() const { return _data; }
    // Limits of the reports: the items whose gathering is reported, and the number of days in a game and in a shelter.
    const std::vector<std::string>& AddedResourcesNames() const { return _addedResourceNames; }
    std::uint64_t CountGlobalDays() const { return _countGlobalDays; }
    std::uint64_t CountShelterGlobalDays() const { return _countShelterGlobalDays; }

    static inline bool DevToDevAnalyticsInited = false; // the second analytics service has started

    void Describe(Fields& fields) override;

    static constexpr const char* NONE_GROUP = "None";
    static constexpr const char* COIN_CURRENCY = "Coins";
    static constexpr const char* BLUEPRINT_CURRENCY = "Blueprints";
    static constexpr const char* HUNGER_DEATH_REASON = "Hunger";
    static constexpr const char* THIRST_DEATH_REASON = "Thirst";
    static constexpr const char* COLD_DEATH_REASON = "Cold";
    static constexpr const char* UNKNOWN_TIER_ID = "UnknownTierId";

    static constexpr const char* PARAM_ITEM_ID = "ItemID";
    static constexpr const char* PARAM_ENEMY_ID = "EnemyID";
    static constexpr const char* PARAM_PURCHASE_ID = "PurchaseID";
    static constexpr const char* PARAM_DEATH_REASON = "DeathReason";
    static constexpr const char* PARAM_WORLD_TIME = "WorldTime";
    static constexpr const char* PARAM_COUNT = "Count";
    static constexpr const char* PARAM_WORLD_OBJECT_ID = "WorldObjectID";
    static constexpr const char* PARAM_FROM = "From";
    static constexpr const char* PARAM_TYPE = "Type";
    static constexpr const char* PARAM_LEVEL = "Level";
    static constexpr const char* PARAM_NAME = "Name";

    static constexpr const char* SHELTER_ID = "ShelterID";
    static constexpr const char* GLOBAL_DAYS = "GlobalDays";
    static constexpr const char* SHELTER_LEVEL = "ShelterLevel";
    static constexpr const char* SHELTER_LIFETIME = "ShelterLifeTime";
    static constexpr const char* BLUEPRINT_ID = "BlueprintID";
    static constexpr const char* BLUEPRINT_COST = "BlueprintCost";
    static constexpr const char* PURCHASE_ID = "PurchaseID";
    static constexpr const char* COIN_COST = "CoinCost";
    static constexpr const char* LAST_DAMAGE = "LastDamage";
    static constexpr const char* PLAYER_LIFETIME = "PlayerLifeTime";
    static constexpr const char* KILL_ANIMAL = "KillAnimal";
    static constexpr const char* RESOURCES_ID = "ResourcesID";
    static constexpr const char* DAY = "Day";
    static constexpr const char* PROGRESS = "Progress";
    static constexpr const char* INTERACTION = "Interaction";
    static constexpr const char* COUNT = "Count";
    static constexpr const char* WORLD_TIME = "WorldTime";
    static constexpr const char* TASKS_COMPLETED = "TasksCompleted";
    static constexpr const char* MISSION_ID = "MissionID";
    static constexpr const char* WORLD_OBJECT_ID = "WorldObjectID";
    static constexpr const char* STEP = "Step";

private:
    using Operation = void (AnalyticsA::*)(const std::string&, const std::optional<AnalyticsParameters>&);
    static void Send(
        const std::string& eventName, Operation operation, AnalyticEventID id, const AnalyticsArguments& args);

    std::shared_ptr<Data> _data = Share<Data>();
    std::vector<std::string> _addedResourceNames;
    std::uint64_t _countGlobalDays = 0;
    std::uint64_t _countShelterGlobalDays = 0;
};
} // namespace Game::Models
