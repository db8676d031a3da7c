/*
 * Checks that the time in the game is counted for each day of the internet's clock, survives a
 * restart and doesn't announce changes too often. The fixture sets the day, application.Run lets
 * seconds pass, and the single test is one sequence in which each check builds on the seconds left
 * by the one before.
 */
#include "services/statistics/TimeInGameModel.h"

#include "core/CoreScene.h"
#include "engine/device/Device.h"
#include "services/online/RealTimeModel.h"

using Game::Models::TimeInGameModel;

namespace
{
class TimeInGameTest : public CoreScene
{
protected:
    static void Today(int year, int month, int day, int hour = 12)
    {
        Find<Game::Models::RealTimeModel>()->SetInternetTime(
            *DateTime::From(year, month, day, hour), Device::Current().UtcNow());
    }
    static int Seconds() { return Find<TimeInGameModel>()->Seconds(); }
};

// Counts how often the model's data is announced as changed.
class Writes : public Object
{
public:
    explicit Writes(TimeInGameModel& model) { model.dataBase->OnDataChanged.Add(this, &Writes::Count); }
    int count = 0;

private:
    void Count(Core::Storage::IUnique&, Core::Storage::DataBase::SaveTime) { ++count; }
};
} // namespace

TEST_F(TimeInGameTest, EachDayOfTheServerCountsAnew)
{
    Today(2030, 12, 31);
    application.Run(60);
    EXPECT_NEAR(Seconds(), 60, 1);
    application.SetFocus(false);
    application.Run(30);
    application.SetFocus(true);
    Restart();
    Today(2030, 12, 31, 20);
    application.Run(5);
    // 60 seconds before the restart and 5 after it; the 30 without focus are left out.
    EXPECT_NEAR(Seconds(), 65, 2) << "away from the game no time counts, and none is lost";

    Writes writes(*Find<TimeInGameModel>());
    application.Run(20);
    EXPECT_LE(writes.count, 3);

    Today(2031, 1, 1);
    application.Run(5);
    EXPECT_NEAR(Seconds(), 5, 1);
    // An earlier day starts from zero just as a later one does: 3 seconds are expected, not 8.
    Today(2030, 6, 1); // the date was saved while the clock was wrong
    application.Run(3);
    EXPECT_NEAR(Seconds(), 3, 1);
}
