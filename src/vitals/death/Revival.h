#pragma once

// What every way back to life does.
namespace Game::Revival
{
void Refill();     // health, food, water, stamina and warmth
void ResetInput(); // nobody runs on, jumps or aims as before
} // namespace Game::Revival
