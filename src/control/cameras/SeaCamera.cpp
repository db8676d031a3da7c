/*
 * Sets the lowest height of the free-look camera anew in each update, from the water's offset at
 * the main location.
 */
#include "control/player/PlayerMovementModel.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/camera/VirtualCamera.h"

namespace Game::ThirdPerson::Camera
{
// Keeps the camera out of the sea, which nobody sees from below.
class SeaCamera : public Component
{
public:
    void Update() override
    {
        constexpr float aboveWaves = 0.25f;
        const bool isAtSea = Core::Model<Models::PlayerScenesModel>()->PlayerIsOnMainLocation();
        // Minus infinity lies below every height, so it sets no limit. It has to be written, or
        // the sea's limit would stay after the player leaves.
        _freeLook->lowest = isAtSea ? Core::Model<Models::PlayerMovementModel>()->WaterOffset() + aboveWaves
                                    : -std::numeric_limits<float>::infinity();
    }
    void Describe(Fields& fields) override { fields("freeLook", _freeLook); }

private:
    Ref<FreeLookCamera> _freeLook;
};
REGISTER_TYPE(SeaCamera, Order::GameUpdate + 1)
} // namespace Game::ThirdPerson::Camera
