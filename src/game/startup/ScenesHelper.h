#pragma once

#include "engine/scene/Scene.h"

// Information about the loaded scenes.
namespace Game::ScenesHelper
{
std::vector<Ref<Scene>> GetLoadedScenes(); // in the order of the requests
Ref<Scene> GetLoadedSceneByName(std::string_view name);
bool IsSceneOpened(std::string_view name); // true even while it is still loading
bool IsSceneOpenedAndLoaded(std::string_view name);
} // namespace Game::ScenesHelper
