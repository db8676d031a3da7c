#include "engine/math/Math.h"
#include "engine/physics/Physics.h"
#include "engine/scene/GameObject.h"

namespace Game
{
// Puts its object onto the ground: a house is level on a slope, too, but what stands before it isn't.
class OnGround : public Component
{
public:
    void OnEnable() override
    {
        constexpr float reach = 3;
        Vector3 above = GetTransform().Position();
        above.y = GetTransform().Parent()->Position().y + reach; // it may come from other ground
        RaycastHit ground;
        if (Physics::Raycast({above, -Math::Up}, ground, 2 * reach, Layers::MaskOf({"Terrain"}), Triggers::Ignore))
            GetTransform().SetPosition(ground.point);
    }
};
REGISTER_TYPE(OnGround)
} // namespace Game
