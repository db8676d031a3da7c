#pragma once

namespace Game::Views
{
// At the top of the HUD stand, one below the other: the task, a notice, messages, and the name of a place. Each
// makes room for what is above it. This tells whether there is a notice, of whatever kind.
bool IsNoticeBelowTask();
} // namespace Game::Views
