/*
 * Brings the player's vital values and controls back to a usable state. Each function looks its
 * models up at the moment of the call and keeps nothing in between, so the two don't depend on
 * each other. Neither touches the death state itself, which is left to the caller.
 */
#include "vitals/death/Revival.h"

#include "control/input/JoystickModel.h"
#include "control/input/TouchpadModel.h"
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerRunModel.h"
#include "core/ModelsSystem.h"
#include "vitals/cold/PlayerWarmModel.h"
#include "vitals/consumption/PlayerPoisonDamagerModel.h"
#include "vitals/food/PlayerFoodModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "vitals/stamina/PlayerStaminaModel.h"
#include "vitals/water/PlayerWaterModel.h"

namespace Game::Revival
{
using namespace Models;

void Refill()
{
    Core::Model<PlayerHealthModel>()->RefillHealth();
    Core::Model<PlayerFoodModel>()->RefillFood();
    Core::Model<PlayerWaterModel>()->RefillWater();
    Core::Model<PlayerStaminaModel>()->RefillStamina();
    const auto warm = Core::Model<PlayerWarmModel>(); // else a player who froze to death would freeze again
    warm->AdjustWarm(warm->MaxWarm());
    Core::Model<PlayerPoisonDamagerModel>()->AddAntidote();
}

void ResetInput()
{
    Core::Model<JoystickModel>()->SetDefaultAxes();
    Core::Model<TouchpadModel>()->SetDefaultAxes();
    Core::Model<PlayerRunModel>()->RunStop();
    Core::Model<PlayerRunModel>()->RunTogglePassive();
    const auto player = Core::Model<Sundrift::PlayerEventHandler>();
    // Jump and Aim belong to the player's event handler and not to the input models above, so
    // resetting the axes alone wouldn't end them.
    player->Jump.ForceStop();
    player->Aim.ForceStop();
}
} // namespace Game::Revival
