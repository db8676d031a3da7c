#include "vitals/death/Revival.h"

#include "control/input/JoystickModel.h"
#include "control/input/TouchpadModel.h"
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerRunModel.h"
#include "core/ModelsSystem.h"
#include "vitals/cold/PlayerWarmModel.h"
#include "vitals/food/PlayerFoodModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "vitals/stamina/PlayerStaminaModel.h"
#include "vitals/water/PlayerWaterModel.h"

namespace Game::Revival
{
using namespace Models;

void Refill()
{
    const auto models = Core::ModelsSystem::Instance();
    models->Get<PlayerHealthModel>()->RefillHealth();
    models->Get<PlayerFoodModel>()->RefillFood();
    models->Get<PlayerWaterModel>()->RefillWater();
    models->Get<PlayerStaminaModel>()->RefillStamina();
    const auto warm = models->Get<PlayerWarmModel>(); // or who froze to death would freeze again
    warm->AdjustWarm(warm->MaxWarm());
}

void ResetInput()
{
    const auto models = Core::ModelsSystem::Instance();
    models->Get<JoystickModel>()->SetDefaultAxes();
    models->Get<TouchpadModel>()->SetDefaultAxes();
    models->Get<PlayerRunModel>()->RunStop();
    models->Get<PlayerRunModel>()->RunTogglePassive();
    const auto player = models->Get<Sundrift::PlayerEventHandler>();
    player->Jump.ForceStop();
    player->Aim.ForceStop();
}
} // namespace Game::Revival
