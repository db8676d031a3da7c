/*
 * Picks the arrival point for a transition: the place of the loader that matches the destination,
 * with the scene's initial respawn point as the fallback.
 */
#include "control/scenes/SceneTransitionsModel.h"

#include "control/player/PlayerRespawnPoints.h"
#include "control/scenes/EnvironmentSceneLoader.h"
#include "control/scenes/EnvironmentTransitions.h"
#include "engine/scene/Scene.h"

namespace Game::Models
{
REGISTER_TYPE(SceneTransitionsModel)

Ref<Transform> SceneTransitionsModel::TransitionPoint(const Ref<Providers::EnvironmentTransition>& destination)
{
    if (destination)
    {
        // Refreshed at each lookup, so the search runs over the loaders that are in the scene now.
        FindEnvironmentLoadersInScene();
        for (const Ref<EnvironmentSceneLoader>& loader : _environmentSceneLoaders)
            if (loader->Place() == destination)
            {
                if (const Ref<Transform> point = loader->PlaceTransform())
                    return point;
                // The first loader of this place decides. If it has no point, later ones are not
                // tried and the default is used.
                break;
            }
    }
    return DefaultPoint();
}

Ref<Transform> SceneTransitionsModel::DefaultPoint()
{
    const auto points = SceneManager::Current().FindObjectOfType<PlayerRespawnPoints>();
    return points ? points->InitPlayerPoint() : nullptr;
}

void SceneTransitionsModel::FindEnvironmentLoadersInScene()
{
    _environmentSceneLoaders = SceneManager::Current().FindObjectsOfType<EnvironmentSceneLoader>();
}
} // namespace Game::Models
