/*
 * Checks when the game is written to disk: at intervals, at once after important events and at
 * certain hours of game time, and what the player is told when that fails. The tests change the
 * running game, let time pass and then compare three things: the count of OnSave, the health found
 * in storage, and the warning popup.
 */
#include "base/shelter/SheltersModel.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/CoreScene.h"
#include "core/ids/ViewConfigID.h"
#include "creatures/AnimalsModel.h"
#include "engine/device/Device.h"
#include "items/service/Currencies.h"
#include "persistence/autosave/AutosaveModel.h"
#include "persistence/StorageModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/time/GameTimeModel.h"

using namespace Game::Models;

class Autosave : public CoreScene
{
protected:
    Autosave()
    {
        application.Run(1);
        Find<PlayerScenesModel>()->EnvironmentLoaded();                                      // play has begun
        Find<GameTimeModel>()->SetTicks(Find<GameTimeModel>()->DayDurationTicks() * 8 / 24); // no autosave is due
        // Writes what the start itself has changed. This comes before the counter is attached, so
        // the tests count from zero.
        Find<Core::Storage::StorageModel>()->SaveChanged();
        Find<AutosaveModel>()->OnSave.Add(&counter, &Counter::Count);
    }

    struct Counter : Object
    {
        void Count() { ++saves; }
        int saves = 0;
    };
    Counter counter;
    // Closes the warning, and returns whether there was one.
    static bool CloseWarning()
    {
        const auto views = Game::Views::ViewsSystem::Instance();
        const auto open = views->ActiveViews().find(ViewConfigID::NoSpaceForSavePopup);
        if (open == views->ActiveViews().end() || open->second.empty())
            return false;
        views->Hide(open->second.front());
        return true;
    }
    // The health that the next start would find.
    static float SavedHealth()
    {
        PlayerHealthModel::Data saved;
        saved.SetUUID("player_health");
        // Loads into a separate object, so the running model keeps its own health.
        Find<Core::Storage::StorageModel>()->TryLoad(saved);
        return saved.Base;
    }
};

TEST_F(Autosave, WritesChangesEveryFortySecondsWhileThereIsRoom)
{
    Find<PlayerHealthModel>()->SetHealth(40);
    application.Run(30);
    EXPECT_EQ(SavedHealth(), 100);
    // Together 41 seconds, just past the interval. The limit of 60 lies between the old health of
    // 100 and the new 40, so it tells them apart without the exact value.
    application.Run(11);
    EXPECT_LT(SavedHealth(), 60);
    EXPECT_EQ(counter.saves, 1);

    Device::Current().freeMegabytes = 50;
    application.Run(41);
    EXPECT_EQ(counter.saves, 1);
}

TEST_F(Autosave, WritesAtOnceAfterImportantEvents)
{
    Find<PlayerHealthModel>()->SetHealth(40);
    Find<AnimalsModel>()->TargetKillAnimal({}, AnimalID::Chicken);
    EXPECT_EQ(SavedHealth(), 100);
    // The chicken before it caused no write, the boar does. With the tutorial step that makes two
    // saves.
    Find<AnimalsModel>()->TargetKillAnimal({}, AnimalID::Boar);
    EXPECT_LT(SavedHealth(), 60);
    Find<TutorialModel>()->SetStep(3);
    EXPECT_EQ(counter.saves, 2);
}

TEST_F(Autosave, AnnouncesAnUpgradeOnceItIsOnDisk)
{
    const Ref<ShelterModel> ship = (*Find<ShelterModelsProvider>())[ShelterModelID::Ship];
    Counter upgrades;
    ship->OnUpgrade.Add(&upgrades, &Counter::Count);
    ship->OnPreUpgrade();
    EXPECT_EQ(upgrades.saves, 1);
    EXPECT_EQ(counter.saves, 1);
    EXPECT_FALSE(ship->IsChangeLevel());
}

TEST_F(Autosave, WritesOnceInEachListedHourWithoutAShelter)
{
    const Ref<GameTimeModel> clock = Find<GameTimeModel>();
    const std::uint64_t hour = clock->DayDurationTicks() / 24;
    // The fixture left the clock at 8. Noon saves, 13 doesn't, and 36 is 24 + 12, noon of the next
    // day, which saves again.
    clock->SetTicks(hour * 12);
    application.Run(1);
    EXPECT_EQ(counter.saves, 1);
    clock->SetTicks(hour * 13);
    application.Run(1);
    clock->SetTicks(hour * 36);
    application.Run(1);
    EXPECT_EQ(counter.saves, 2);

    Find<SheltersModel>()->OnBuy(Find<SheltersModel>()->Find(ShelterModelID::Ship));
    // This is 18 o'clock on the second day, now with a shelter.
    clock->SetTicks(hour * 42);
    application.Run(1);
    EXPECT_EQ(counter.saves, 2);
}

// The save folder is missing, so nothing can be written although the disk has room.
TEST_F(Autosave, TheGameGoesOnWhenNothingCanBeWrittenAndSaysSoOnce)
{
    const std::filesystem::path away = saveFolder.string() + " away";
    // A rename keeps the contents, so the same folder can be put back below.
    std::filesystem::rename(saveFolder, away);
    Find<CoinsModel>()->SetCoins(7);
    EXPECT_EQ(Find<CoinsModel>()->Coins(), 7);
    Find<PlayerHealthModel>()->SetHealth(40);
    Find<TutorialModel>()->SetStep(3);
    EXPECT_EQ(counter.saves, 0);
    EXPECT_TRUE(CloseWarning());
    // The timer tries again and fails again, but the player has already been told.
    application.Run(41);
    EXPECT_FALSE(CloseWarning());

    std::filesystem::rename(away, saveFolder);
    application.Run(41);
    EXPECT_EQ(counter.saves, 1);
    // The coins were set while the folder was away, so this shows that the later save still
    // included them.
    Restart();
    EXPECT_EQ(Find<CoinsModel>()->Coins(), 7);
    EXPECT_LT(Find<PlayerHealthModel>()->HealthCurrent(), 60);
}

TEST_F(Autosave, LittleSpaceIsToldAgainOnlyAfterThereWasEnough)
{
    Device::Current().freeMegabytes = 50;
    application.Run(41);
    EXPECT_TRUE(CloseWarning());
    application.Run(41);
    EXPECT_FALSE(CloseWarning());
    // One interval with enough room ends the shortage, so the next drop to 50 is news again.
    Device::Current().freeMegabytes = 500;
    application.Run(41);
    Device::Current().freeMegabytes = 50;
    application.Run(41);
    EXPECT_TRUE(CloseWarning());
}
