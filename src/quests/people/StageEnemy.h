#pragma once

class GameObject;

namespace Game::QuestSystem::Map::Extra
{
// How many of the enemies below this object have been killed in its stage, also before the latest start of the game.
int CountFallen(const GameObject& stage);
} // namespace Game::QuestSystem::Map::Extra
