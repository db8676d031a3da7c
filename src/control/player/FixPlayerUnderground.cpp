/*
 * Lifts a player who has ended up below the terrain back onto it, after the player's start-up,
 * after a respawn and after an environment load. The controller casts a ray down to the player
 * from high above, against the layers that the model lists, and a hit means that ground lies
 * overhead. The move goes through the player's SetPosition, which also clears a running impact and
 * saves nothing.
 */
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerRespawnPointsModel.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/controllers/IController.h"
#include "core/Order.h"
#include "engine/math/Math.h"
#include "engine/object/Injected.h"
#include "engine/physics/Layers.h"
#include "engine/physics/Physics.h"

namespace Game::Models
{
class FixPlayerUndergroundModel : public Component
{
public:
    LayerMask GroundLayerMask() const { return _groundLayerMask; }
    void Describe(Fields& fields) override { fields("_groundLayerMask", _groundLayerMask); }

private:
    LayerMask _groundLayerMask; // ground that has nothing to stand on below it: no roofs, no bridges
};
REGISTER_TYPE(FixPlayerUndergroundModel, Order::Model)
} // namespace Game::Models

namespace Game::Controllers
{
using namespace Models;

// Puts the player back onto the ground when found below it.
class FixPlayerUndergroundController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        using Self = FixPlayerUndergroundController;
        Listen(_playerEventHandler->OnInited, &Self::Fix);
        Listen(_playerRespawnPointsModel->OnPlayerRespawnedAndChunksAreLoaded, &Self::Fix);
        Listen(_playerScenesModel->OnEnvironmentLoaded, &Self::Fix);
    }

private:
    static constexpr float extraHight = 1;
    static constexpr float sky = 1000; // metres above the player

    void Fix()
    {
        const Vector3 player = _playerEventHandler->GetTransform().Position();
        RaycastHit ground;
        // The ray ends at the player, so ground below the player is out of its reach and someone
        // standing above it isn't moved. With the player at height -20 it runs from 980 to -20;
        // ground at 5 is hit, and the player goes to 6.
        if (Physics::Raycast(
                Ray(player + Math::Up * sky, -Math::Up), ground, sky, _fixPlayerUndergroundModel->GroundLayerMask()))
            _playerEventHandler->SetPosition({player.x, ground.point.y + extraHight, player.z});
    }

    Injected<PlayerRespawnPointsModel> _playerRespawnPointsModel;
    Injected<PlayerScenesModel> _playerScenesModel;
    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
    Injected<FixPlayerUndergroundModel> _fixPlayerUndergroundModel;
};
REGISTER_TYPE(FixPlayerUndergroundController)
} // namespace Game::Controllers
