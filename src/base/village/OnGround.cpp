#include "engine/math/Math.h"
#include "engine/physics/Physics.h"
#include "engine/scene/GameObject.h"

namespace Game
{
// Puts its object onto the ground: a house stays level on a slope, but the things in front of it follow the ground.
class OnGround : public Component
{
public:
    void OnEnable() override
    {
        constexpr float reach = 3;
        Vector3 above = GetTransform().Position();
        above.y = GetTransform().Parent()->Position().y + reach; // the object may have been on other ground before
        RaycastHit ground;
        if (Physics::Raycast({above, -Math::Up}, ground, 2 * reach, Layers::MaskOf({"Terrain"}), Triggers::Ignore))
            GetTransform().SetPosition(ground.point);
    }
};
REGISTER_TYPE(OnGround)
} // namespace Game
