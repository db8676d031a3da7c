/*
 * Runs a special encounter from its appearance to its reward. Init spawns the activity, puts a
 * marker on its creature, sets the saved activated flag and announces the encounter. It can then
 * end in three ways: DeInit and OnFarAway take it out of the world but leave the flag set, while
 * OnWon clears the flag, reports the win and drops the loot. The notification and reward classes
 * are optional parts that the encounter calls at these moments.
 */
#include "activities/encounters/SpecialEncounter.h"

#include "activities/encounters/EncounterEvents.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "creatures/health/CreatureHealthBar.h"
#include "engine/math/Random.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/definitions/SavableItem.h"
#include "items/world/DropModels.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/messages/MessageRecords.h"
#include "ui/messages/NotificationsModel.h"
#include "ui/messages/SpesialMessagesModel.h"

namespace Game::Encounters
{
REGISTER_TYPE(GuestMark)

void ScreenTopNotification::Show()
{
    const auto notifications = Core::Model<Models::NotificationsModel>();
    // The text is worked out once for the comparison, but the notification below receives the
    // Message function itself.
    const auto saysTheSame = [text = Message()](const InGameNotificationData& waiting)
    { return waiting.message() == text; };
    if (std::ranges::none_of(notifications->notificationDatas, saysTheSame)) // two encounters have the same message
        notifications->SendNotification({Message, icon}, false);
}

void SpecialInGameNotificaiton::Show()
{
    const std::string& icon = Models::ItemsDB::Instance().GetItem("tool_fishing_rod").Icon;
    Core::Model<Models::SpesialMessagesModel>()->RecivedItem(
        std::make_shared<RecivedItemMessageData>(icon, message, ""));
}

void RewardDrop::Drop(const Vector3& dropPoint)
{
    // A group of None means an encounter without loot, so no container is made.
    if (lootGroupID != LootGroupID::None)
        Core::Model<Models::DropContainerModel>()->DropContainer(dropPoint, 0, GetItems(), false);
}

void RewardDrop::TestDrop()
{
    Drop(Core::Model<Sundrift::PlayerEventHandler>()->GetTransform().Position());
}

RewardDrop::Items RewardDrop::GetItems() const
{
    return GetItemsByConfig(
        (*Core::Model<Models::TreasureLootModel>()->TreasureLootGroupProvider())[lootGroupID].items);
}

// Takes the entries by value, because chosen ones are erased and the loot configuration must stay
// whole. Erasing also means that an entry isn't drawn twice.
RewardDrop::Items RewardDrop::GetItemsByConfig(std::vector<ItemConfig> entries)
{
    Random& random = Application::Current().GetRandom();
    Items items;
    // Five entries give three draws, four give two, and a single one is always drawn.
    for (std::size_t i = 0; i < entries.size(); ++i) // the list shrinks, so this takes half of it, rounded up
    {
        const auto chosen = entries.begin() + random.Range(0, static_cast<int>(entries.size()));
        // Copied before the erase, which makes the iterator invalid.
        const ItemConfig entry = *chosen;
        entries.erase(chosen);
        // An unknown name has used up its draw, so the drop is then one item smaller.
        if (const Ref<const ItemData> item = Models::ItemsDB::Instance().TryGetItem(entry.name))
            items.push_back(Share<SavableItem>(*item, random.RangeInclusive(entry.countMin, entry.countMax)));
    }
    return items;
}

// The state of the tutorial is read once, here. Completing it later doesn't change how this object
// behaves.
SpecialEncounter::SpecialEncounter(std::shared_ptr<EncounterBase> eventBase, Parts parts)
    : EncounterAround(std::move(eventBase)),
      _parts(std::move(parts)),
      initedInTutorial(!Core::Model<Models::TutorialModel>()->IsComplete())
{
}

void SpecialEncounter::Init(const Vector3& spawnPoint)
{
    if (initedInTutorial)
        return Activate(); // the enemies come when the game is started again
    const std::shared_ptr<ISceneActivity> activity = _parts.sceneActivityFactory->GetActivity();
    // The listeners are added before Spawn, so that an event raised during spawning isn't missed.
    activity->OnCompleated.Add(this, &SpecialEncounter::OnWon);
    activity->OnFarAwayDespawned.Add(this, &SpecialEncounter::OnFarAway);
    activity->Spawn(spawnPoint);
    // Stored before Mark, which asks it for the creature.
    sceneActivity = activity;
    Mark();
    Activate();
    Base().Init(spawnPoint);
    // TakeNews stands first, so the news is used up even if there is no notification to show.
    if (_parts.specialEncounterModel->TakeNews() && _parts.startEventNotification)
        _parts.startEventNotification->Show();
}

void SpecialEncounter::Activate()
{
    // An encounter that comes back after a despawn still has its flag set, so its start isn't
    // reported a second time.
    if (IsActivated())
        return;
    _parts.specialEncounterModel->SetIsActivated(true);
    EncounterEvents::Instance()->SendEncounterInitEvent({_parts.analiticsDataProvider->GetData()});
}

void SpecialEncounter::DeInit()
{
    if (!IsActive() || !sceneActivity)
        return;
    Unmark(); // before its creature goes back to the pool
    sceneActivity->Despawn();
    Base().Unload();
}

void SpecialEncounter::Mark()
{
    const Ref<GameObject> creature = sceneActivity->Creature();
    if (!_parts.marker || !creature)
        return;
    // A slot with a marker also needs log data, as its message is read here without a check.
    _marker = Controllers::PutAboveHealthBar(_parts.marker, *creature);
    _marker->GetComponent<GuestMark>()->Message = _parts.activitiLogData->Message;
}

void SpecialEncounter::Unmark()
{
    // The field is emptied before the marker is destroyed, so a repeated call does nothing.
    if (const auto marker = std::exchange(_marker, nullptr))
        Destroy(*marker);
}

void SpecialEncounter::OnFarAway()
{
    Unmark();
    Base().Unload();
}

void SpecialEncounter::OnWon()
{
    Unmark();
    // The flag is cleared before the event is sent, so listeners find the encounter already
    // finished. Without the flag no win is reported, but the notification and reward still follow.
    if (IsActivated())
    {
        _parts.specialEncounterModel->SetIsActivated(false);
        EncounterEvents::Instance()->SendEncounterCompleateEvent({_parts.analiticsDataProvider->GetData()});
    }
    if (_parts.winNotification)
        _parts.winNotification->Show();
    if (_parts.rewardDrop)
        _parts.rewardDrop->Drop(sceneActivity->position());
    Base().Compleate();
}

std::optional<int> SpecialEncounter::TryGetSpawnerIndex() const
{
    // Index 0 is a real place, so having none is expressed by an empty optional.
    return IsActivated() ? std::optional(_parts.specialEncounterModel->SpawnPointIndex()) : std::nullopt;
}
} // namespace Game::Encounters
