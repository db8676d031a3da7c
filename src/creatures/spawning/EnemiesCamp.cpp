/*
 * Runs a camp through its cycle of guards, victory and loot. Start either brings up the group for
 * the present counter or waits out the stored cooldown; the group's enemies are then registered,
 * and the death of the last one leads to the clearing. The model keeps what outlasts a session:
 * the counter, the end of the cooldown and one bit for each chest. The controller reads these to
 * choose the group and the visible chests, so the counter must be raised before the won loot is
 * worked out.
 */
#include "creatures/spawning/EnemiesCamp.h"

#include "core/ids/AudioID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "core/pools/Cachepool.h"
#include "creatures/health/EnemyHealthModel.h"
#include "creatures/spawning/SpawnPlace.h"
#include "engine/log/Log.h"
#include "engine/navigation/Navigation.h"
#include "items/windows/LootCells.h"
#include "items/world/LootObject.h"
#include "ui/audio/AudioSystem.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "ui/messages/ZoneModel.h"
#include "world/time/GameTimeModel.h"

namespace Game::OpenWorld::EnemiesCamp
{
using Models::GameTimeModel;

REGISTER_TYPE(EnemiesCampModel)
REGISTER_TYPE_AS("EnemiesCampModel.Data", EnemiesCampModel::Data)
REGISTER_TYPE(EnemiesCampController)

namespace
{
// A tick is 100 nanoseconds, so 36,000,000,000 ticks are 3600 seconds.
constexpr double ticksPerSecond = 1e7;

// Beyond the end of the list, the last entry is used.
Ref<GameObject> OfLevel(const std::vector<Ref<GameObject>>& levels, int level)
{
    // The callers treat the null result as no group or no loot.
    if (levels.empty())
        return {};
    // With three entries, level 1 gives the second, and level 3 or 7 the third. A negative level
    // gives the last one, too.
    const bool isInside = level >= 0 && level < static_cast<int>(levels.size());
    return isInside ? levels[static_cast<std::size_t>(level)] : levels.back();
}

// Only logs, and the camp carries on. A null entry counts as an error as well, while an empty list
// passes.
void ExpectInactive(const std::vector<Ref<GameObject>>& levels, const char* message)
{
    if (!std::ranges::all_of(levels, [](const auto& level) { return level && !level->IsActiveSelf(); }))
        Log::Error(message);
}
} // namespace

void EnemiesCampModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("isCleared", isCleared);
    fields("counter", counter);
    fields("timeSpawnTicks", timeSpawnTicks);
    fields("lootLeft", lootLeft);
}

void EnemiesCampModel::SetIsCleared(bool isCleared)
{
    _data->WriteData([&] { _data->isCleared = isCleared; });
}

void EnemiesCampModel::SetCounter(int counter)
{
    _data->WriteData([&] { _data->counter = counter; });
}

void EnemiesCampModel::SetTimeSpawnTicks(std::int64_t ticks)
{
    _data->WriteData([&] { _data->timeSpawnTicks = ticks; });
}

void EnemiesCampModel::SetLootLeft(std::size_t chest, bool isLeft)
{
    // The index is a position in the controller's _chests and must stay below the bit width of
    // int. For chest 2 the mask is 4: setting it turns 1 into 5, clearing it turns 5 back into 1.
    const int bit = 1 << chest;
    _data->WriteData([&] { _data->lootLeft = isLeft ? _data->lootLeft | bit : _data->lootLeft & ~bit; });
}

double EnemiesCampModel::SecondsLeft()
{
    const auto time = Core::Model<GameTimeModel>();
    // The adjusted end is stored only if it differs, so asking for the time can write to the
    // record.
    if (const std::int64_t end = time->LimitWait(TimeSpawnTicks(), _durationRespawn); end != TimeSpawnTicks())
        SetTimeSpawnTicks(end);
    return static_cast<double>(TimeSpawnTicks() - time->RealTimeNowTick()) / ticksPerSecond;
}

bool EnemiesCampModel::TryGetEnemiesCooldownTime(float& seconds)
{
    // A wait that ended 5 seconds ago gives -5, which becomes 0 and the result false.
    seconds = static_cast<float>(std::max(SecondsLeft(), 0.0));
    return seconds > 0;
}

void EnemiesCampModel::SetCleared()
{
    SetIsCleared(true);
    SetCounter(Counter() + 1);
    // Counter and end of the wait are written before the events below, so listeners already read
    // the new values.
    SetTimeSpawnTicks(Core::Model<GameTimeModel>()->EndOfWait(_durationRespawn));
    OnIsClearedChanged();
    _onZoneCleared();
}

void EnemiesCampModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_onZoneCleared", _onZoneCleared);
    fields("_durationRespawn", _durationRespawn);
}

void EnemiesCampController::Awake()
{
    campModel = GetComponent<EnemiesCampModel>();
    campModel->Init();
    ExpectInactive(enemiesSpawnGroups, "Error. Disable all spawn levels at start");
    ExpectInactive(lootLevels, "Error. Disable all loot spawners at start");
    // The search includes inactive chests, as the loot is off at this time. The resulting order
    // gives each chest its bit in lootLeft, so reordering levels or chests makes stored bits refer
    // to other chests.
    for (const Ref<GameObject>& loot : lootLevels)
        for (const Ref<LootObject>& chest : loot->GetComponentsInChildren<LootObject>(true))
            _chests.push_back(chest);
}

void EnemiesCampController::OnEnable()
{
    for (const Ref<LootObject>& chest : _chests)
    {
        Listen(chest->OnOpen, &EnemiesCampController::OnOpenChest);
        Listen(chest->OnClose, &EnemiesCampController::OnCloseChest);
    }
}

void EnemiesCampController::PlayerEnterArea()
{
    // Only the first entry announces the zone, since campActive isn't reset here.
    if (!std::exchange(campActive, true))
        Core::Model<Models::ZoneModel>()->PlayerEnterZone(zoneName);
}

// The guards are there from the start, so that nobody sees them come.
void EnemiesCampController::Start()
{
    float seconds = 0;
    if (!campModel->TryGetEnemiesCooldownTime(seconds))
        return SpawnEnemies();
    ShowLoot(false); // the player may have left without taking it
    StartRoutine(SpawnEnemiesDelayed(seconds));
}

Routine EnemiesCampController::SpawnEnemiesDelayed(float seconds)
{
    co_await RealSeconds(seconds);
    // Once the cooldown is over, this checks again each second until nobody would see the guards
    // appear.
    while (IsSeenToCome(GetTransform().Position()))
        co_await RealSeconds(1);
    SpawnEnemies();
}

void EnemiesCampController::SpawnEnemies()
{
    ShowLoot(true);
    // The counter of victories serves as level: 0 picks the first group, 1 the second.
    spawnersGroup = OfLevel(enemiesSpawnGroups, campModel->Counter());
    if (!spawnersGroup)
        return;
    // Must come before the registration, whose search doesn't ask for inactive objects.
    spawnersGroup->SetActive(true);
    StartRoutine(RegisterEnemies());
}

Routine EnemiesCampController::RegisterEnemies()
{
    while (!Navigation::Current().IsReady()) // the guards wait for it, too
        co_await NextFrame();
    // Gives the spawners time to create their animals. An enemy that appears after the search
    // below isn't listed, and its death doesn't count towards the clearing.
    co_await RealSeconds(k_registerEnemiesDelay);
    for (const auto& enemy : spawnersGroup->GetComponentsInChildren<Models::EnemyHealthModel>())
    {
        if (enemy->IsDead())
            continue;
        enemy->OnDeath.Add(this, &EnemiesCampController::OnEnemyDeath);
        enemies.push_back(enemy);
    }
}

void EnemiesCampController::OnEnemyDeath()
{
    // Dead enemies are removed, as their pooled objects may soon live again elsewhere.
    const auto isDead = [this](const Ref<Models::EnemyHealthModel>& enemy)
    {
        // An empty reference counts as dead, so an enemy that has vanished doesn't hold up the
        // victory.
        if (enemy && !enemy->IsDead())
            return false;
        enemy.Remove(&Models::EnemyHealthModel::OnDeath, this, &EnemiesCampController::OnEnemyDeath);
        return true;
    };
    // If the last two are dead at the first call, it removes both and starts the handler; the
    // second call removes nothing, so the camp isn't cleared twice.
    if (std::erase_if(enemies, isDead) > 0 && enemies.empty())
        StartRoutine(CampeClearedHandler());
}

Routine EnemiesCampController::CampeClearedHandler()
{
    // Raises the counter, so from here on the level just beaten is Counter() - 1: after the first
    // victory the counter is 1 and the loot is level 0.
    campModel->SetCleared();
    if (const Ref<GameObject> loot = OfLevel(lootLevels, campModel->Counter() - 1))
        for (std::size_t i = 0; i < _chests.size(); ++i)
            if (_chests[i]->GetTransform().IsChildOf(loot->GetTransform()))
                campModel->SetLootLeft(i, true);
    ShowLoot(false);
    AudioSystem::Instance()->PlayOnce(AudioID::WaveDefeate);
    const auto texts = Core::Model<Models::LocalizationModel>();
    Core::Model<Models::SpesialMessagesModel>()->RecivedItem(
        Share<RecivedItemMessageData>(victoryIcon, texts->GetString(LocalizationKeyID::Message_CampCleared), ""));
    co_await EndOfFrame(); // the last enemy still has to drop its coins
    for (const auto& fallen : spawnersGroup->GetComponentsInChildren<Core::Pools::PoolObject>())
        fallen->GetTransform().SetParent(GetTransform()); // the bodies stay for a while, and disappear by themselves
    // Follows the change of parent above, as bodies still inside a group would be switched off
    // with it.
    for (const Ref<GameObject>& group : enemiesSpawnGroups)
        group->SetActive(false);
}

// Chests that the player has won stay until he has emptied them, even if new guards have come. Until then, the last
// ones stay in any case.
void EnemiesCampController::ShowLoot(bool hasGuards)
{
    // Null while guards are present or before the first victory; then the loop below switches all
    // levels off.
    const Ref<GameObject> last =
        hasGuards || campModel->Counter() == 0 ? nullptr : OfLevel(lootLevels, campModel->Counter() - 1);
    for (const Ref<GameObject>& loot : lootLevels)
        loot->SetActive(loot == last);
    // A chest with its bit set switches its level on again. If level 0 holds chests 0 and 1 and
    // only bit 1 is set, new guards leave chest 1 visible and chest 0 hidden. The chest has to be
    // a direct child of its level, because its parent is what gets compared and activated.
    for (std::size_t i = 0; i < _chests.size(); ++i)
    {
        GameObject& chest = _chests[i]->GetGameObject();
        GameObject& loot = chest.GetTransform().Parent()->GetGameObject();
        chest.SetActive(campModel->IsLootLeft(i) || last == &loot);
        if (campModel->IsLootLeft(i))
            loot.SetActive(true);
    }
}

void EnemiesCampController::OnOpenChest()
{
    const auto isOpen = [](const Ref<LootObject>& chest) { return static_cast<bool>(chest->InventoryLootView()); };
    // The event doesn't say which chest was opened, so the one with a view is searched. If none
    // has one, the index equals the size, which OnCloseChest rejects.
    _openChest = static_cast<std::size_t>(std::ranges::find_if(_chests, isOpen) - _chests.begin());
}

// The player can't take what is in locked cells.
void EnemiesCampController::OnCloseChest()
{
    if (_openChest >= _chests.size())
        return;
    LootObject& chest = *_chests[_openChest];
    const auto& cells = chest.ItemsContainer().Cells();
    // With 12 cells of which 8 are open, only the first 8 decide; an item in the ninth doesn't
    // keep the chest.
    const auto open = std::span(cells).first(std::min(cells.size(), static_cast<std::size_t>(CountOpenCells(chest))));
    // Clears only the bit; the chest itself stays visible until ShowLoot runs again.
    if (std::ranges::none_of(open, [](const auto& cell) { return cell->IsHasItem(); }))
        campModel->SetLootLeft(_openChest, false);
}

void EnemiesCampController::OnDisable()
{
    for (const auto& enemy : enemies)
        enemy.Remove(&Models::EnemyHealthModel::OnDeath, this, &EnemiesCampController::OnEnemyDeath);
    StopAllRoutines();
}

void EnemiesCampController::Describe(Fields& fields)
{
    fields("zoneName", zoneName);
    fields("enemiesSpawnGroups", enemiesSpawnGroups);
    fields("lootLevels", lootLevels);
    fields("victoryIcon", victoryIcon);
}

void EnemiesCampController::Methods(MethodList& list)
{
    Component::Methods(list);
    list("PlayerEnterArea", &EnemiesCampController::PlayerEnterArea);
}
} // namespace Game::OpenWorld::EnemiesCamp
