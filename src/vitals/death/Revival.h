#pragma once

// The steps that every way back to life shares.
namespace Game::Revival
{
void Refill();     // health, food, water, stamina and warmth; no poison is left
void ResetInput(); // so that the player doesn't go on running, jumping or aiming
} // namespace Game::Revival
