#pragma once

#include "core/ids/EnvironmentSceneID.h"
#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// The environment scene in which the player is, and the moves from one to another.
class PlayerScenesModel : public Component
{
public:
    EnvironmentSceneID ActiveEnvironmentSceneID() const { return _activeEnvironmentSceneID; }

    Event<> OnPreEnvironmentChange; // a move begins; the old scene is still there
    Event<> OnEnvironmentChange;    // the new scene is set, the old one is about to go
    Event<> OnPreEnvironmentLoaded; // the new scene is there, just before everyone is told
    Event<> OnEnvironmentLoaded;

private:
    EnvironmentSceneID _activeEnvironmentSceneID = EnvironmentSceneID::MainIsland;
};
} // namespace Game::Models
