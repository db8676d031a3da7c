/*
 * Gives the player two rewards: coins from the shelter, checked on each game update, and an item
 * when an attack finishes. It keeps no state; the time of the last payment lives in the saved data
 * of SheltersModel, so loading a game doesn't pay the same morning twice.
 */
#include "base/shelter/ShelterAttackModeModel.h"
#include "base/shelter/SheltersModel.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "core/update/UpdateModels.h"
#include "items/definitions/ItemsDB.h"
#include "items/world/CoinObjectsModel.h"
#include "items/world/ItemPickup.h"
#include "world/time/GameTimeModel.h"

namespace Game
{
using namespace Models;

// Each morning the shelter pays coins to the player. Coins for missed mornings are lost.
class SheltersController : public Component
{
public:
    void OnEnable() override
    {
        Listen(Core::Model<GameUpdateModel>()->OnUpdate, &SheltersController::PayCoins);
        Listen(Core::Model<ShelterAttackModeModel>()->OnAttackModeFinish, &SheltersController::GiveReward);
    }

private:
    static constexpr int timeInHoursToSpawnCoins = 7;

    void PayCoins()
    {
        const auto shelters = Core::Model<SheltersModel>();
        const Ref<ShelterModel>& shelter = shelters->ShelterModel();
        if (shelters->ShelterActive() == ShelterModelID::None || !shelter || !shelter->SpawnConins())
            return;
        const auto clock = Core::Model<GameTimeModel>();
        // If the last payment was on day 4, nothing happens on day 5 at hour 6, and the coins come
        // from hour 7. Afterwards day 5 is no longer later than the stored day, so further updates
        // stop here.
        if (clock->EnviroHours() < timeInHoursToSpawnCoins ||
            clock->EnviroDays() <= clock->GetDays(shelters->TimeLastGetCoins()))
            return;
        // Stores hour 7 of today, not the present moment: a payment on day 5 at hour 15 is kept as
        // day 5, hour 7.
        shelters->SetTimeLastGetCoins(
            clock->EnviroDays() * clock->DayDurationTicks() + clock->GetHourTicks(timeInHoursToSpawnCoins));
        const Vector3 place = shelter->CoinsDropPosition()->Position();
        Core::Model<CoinObjectsModel>()->SpawnAtPosition(
            shelter->CoinsCurrent(), place, place + Vector3(0, 1, 0), 2, "Shelter");
    }

    // The reward for an attack that was beaten off.
    void GiveReward()
    {
        const Transform& player = Core::Model<Sundrift::PlayerEventHandler>()->GetTransform();
        // The bottle is placed in the world, 2 units in front of the player, not in the inventory.
        PutIntoWorld(
            Share<SavableItem>(ItemsDB::Instance().GetItem("medical_bottle_middle"), 1),
            player.Position() + player.Forward() * 2.0f);
    }
};
REGISTER_TYPE(SheltersController)
} // namespace Game
