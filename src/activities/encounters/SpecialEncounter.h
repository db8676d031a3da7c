#pragma once

#include "activities/encounters/Encounter.h"
#include "services/notifications/LocalNotificationsModel.h"
#include "ui/hud/ActivitiesLog.h"
#include "world/markers/SideTask.h"
#include "world/treasure/TreasureLootModel.h"

namespace Game::Encounters
{
class IInGameNotification
{
public:
    virtual ~IInGameNotification() = default;
    virtual void Show() = 0;
};

class ScreenTopNotification : public IInGameNotification
{
public:
    ScreenTopNotification(std::function<std::string()> message, std::string icon)
        : Message(std::move(message)),
          icon(std::move(icon))
    {
    }
    void Show() override;

private:
    std::function<std::string()> Message; // called when shown, for the present language
    std::string icon;
};

class SpecialInGameNotificaiton : public IInGameNotification
{
public:
    explicit SpecialInGameNotificaiton(std::string text) : message(std::move(text)) {}
    void Show() override;

private:
    std::string message;
};

class IRewardDrop
{
public:
    virtual ~IRewardDrop() = default;
    virtual void Drop(const Vector3& dropPoint) = 0;
};

// A chest with half the items of a loot group, rounded up.
class RewardDrop : public IRewardDrop
{
public:
    using Items = std::vector<std::shared_ptr<SavableItem>>;

    explicit RewardDrop(LootGroupID group) : lootGroupID(group) {}
    void Drop(const Vector3& dropPoint) override;
    void TestDrop(); // drops it at the player's feet
    Items GetItems() const;
    static Items GetItemsByConfig(std::vector<ItemConfig> entries);

private:
    LootGroupID lootGroupID;
};

// The marker over a creature that was announced. It tells the same words.
class GuestMark : public Component, public ISideTask
{
public:
    std::function<std::string()> Message;
    bool IsAside() const override { return true; }
    std::string Words() const override { return Message(); }
};

class ISpecialEncounter : public IEncounter,
                          public Models::IPushNotificationProducer,
                          public IActivityLogEnterenceProducer
{
public:
    virtual bool IsActivated() const = 0; // begun, perhaps before the game was last closed, but not won yet
    virtual void SaveSpawnerIndex(int index) = 0;
    virtual std::optional<int> TryGetSpawnerIndex() const = 0;
};

// An encounter that waits at its place until the player wins it, however often the game is closed.
class SpecialEncounter : public EncounterAround<ISpecialEncounter>
{
public:
    struct Parts // only the first three are required
    {
        Ref<SpecialEncounterModel> specialEncounterModel;
        ActivityFactoryPtr sceneActivityFactory;
        AnalyticsPtr analiticsDataProvider;
        std::shared_ptr<IInGameNotification> startEventNotification, winNotification;
        std::optional<ActivityLogEnterenceData> activitiLogData;
        std::shared_ptr<IRewardDrop> rewardDrop;
        std::optional<enum LocalNotificationID> LocalNotificationID;
        Ref<GameObject> marker; // a template with a GuestMark
    };
    SpecialEncounter(std::shared_ptr<EncounterBase> eventBase, Parts parts);

    void Init(const Vector3& spawnPoint) override;
    void DeInit() override;
    void Compleate() override { Base().Compleate(); }

    bool IsActivated() const override { return _parts.specialEncounterModel->IsActivated(); }
    void SaveSpawnerIndex(int index) override { _parts.specialEncounterModel->SetSpawnPointIndex(index); }
    std::optional<int> TryGetSpawnerIndex() const override;
    std::optional<enum LocalNotificationID> LocalNotificationID() const override { return _parts.LocalNotificationID; }
    bool canSendPushNotifications() const override { return true; }
    float cooldownSeconds() const override { return cooldown(); }
    bool isLocked() const override { return !IsUnlocked(); }
    std::optional<ActivityLogEnterenceData> TryGetActivityLogEnterence() override { return _parts.activitiLogData; }

private:
    void Activate();
    void OnWon();
    void OnFarAway();
    void Mark();
    void Unmark();

    Parts _parts;
    std::shared_ptr<ISceneActivity> sceneActivity;
    Ref<GameObject> _marker;
    bool initedInTutorial;
};
} // namespace Game::Encounters
