#pragma once

#include "engine/scene/Scene.h"

// Questions about the scenes that are there.
namespace Game::ScenesHelper
{
std::vector<Ref<Scene>> GetLoadedScenes(); // in the order they were asked for
Ref<Scene> GetLoadedSceneByName(std::string_view name);
bool IsSceneOpened(std::string_view name); // also while it is loading
bool IsSceneOpenedAndLoaded(std::string_view name);
} // namespace Game::ScenesHelper
