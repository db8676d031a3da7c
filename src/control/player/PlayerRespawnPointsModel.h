#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// The player's return to one of the scene's points.
class PlayerRespawnPointsModel : public Component
{
public:
    // Whether the player is put there each time a scene was loaded.
    bool RespawnPlayerOnGameStart() const { return _respawnPlayerOnGameStart; }
    void SetRespawnPlayerOnGameStart(bool value) { _respawnPlayerOnGameStart = value; }

    Event<> OnPlayerRespawnedAndChunksAreLoaded;
    void PlayerRespawnedAndChunksAreLoaded() { OnPlayerRespawnedAndChunksAreLoaded(); }

private:
    bool _respawnPlayerOnGameStart = false;
};
} // namespace Game::Models
