#pragma once

#include "engine/scene/Component.h"

class Transform;

namespace Game
{
class EnvironmentSceneLoader;
}
namespace Game::Providers
{
class EnvironmentTransition;
}

namespace Game::Models
{
// Finds where players arrive in an environment scene. Each of these scenes holds one.
class SceneTransitionsModel : public Component
{
public:
    // The point at the gate of this place, or else the scene's first point. None if the scene has no points.
    Ref<Transform> TransitionPoint(const Ref<Providers::EnvironmentTransition>& destination);
    static Ref<Transform> DefaultPoint();
    void FindEnvironmentLoadersInScene();

    void Describe(Fields& fields) override { fields("environmentSceneLoaders", _environmentSceneLoaders); }

private:
    std::vector<Ref<EnvironmentSceneLoader>> _environmentSceneLoaders;
};
} // namespace Game::Models
