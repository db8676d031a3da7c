#include "game/startup/ScenesHelper.h"

namespace Game::ScenesHelper
{
std::vector<Ref<Scene>> GetLoadedScenes()
{
    std::vector<Ref<Scene>> scenes;
    for (const auto& scene : SceneManager::Current().Scenes())
        scenes.emplace_back(scene);
    return scenes;
}

Ref<Scene> GetLoadedSceneByName(std::string_view name)
{
    return SceneManager::Current().Find(name);
}

bool IsSceneOpened(std::string_view name)
{
    return static_cast<bool>(GetLoadedSceneByName(name));
}

bool IsSceneOpenedAndLoaded(std::string_view name)
{
    const Ref<Scene> scene = GetLoadedSceneByName(name);
    return scene && scene->IsLoaded();
}
} // namespace Game::ScenesHelper
