#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Tells, during a change of environment, that the old scene has gone and the new one may come.
class UnloadUnusedAssetsModel : public Component
{
public:
    Event<> OnUnusedSceneAssetsUnloaded;
    void SetUnusedSceneAssetsUnloaded() { OnUnusedSceneAssetsUnloaded(); }
};
} // namespace Game::Models
