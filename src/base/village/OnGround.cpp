#include "engine/math/Math.h"
#include "engine/physics/Physics.h"
#include "engine/scene/GameObject.h"

namespace Game
{
// Puts its object onto the ground: a house is level on a slope, too, but what stands before it isn't. A saved house comes
// to its place only after it was made.
class OnGround : public Component
{
public:
    void OnEnable() override { FindGround(); }
    void Start() override { FindGround(); }

private:
    void FindGround()
    {
        constexpr float reach = 3;
        Vector3 place = GetTransform().Position();
        place.y = GetTransform().Parent()->Position().y + reach;
        RaycastHit ground;
        if (Physics::Raycast({place, -Math::Up}, ground, 2 * reach, Layers::MaskOf({"Terrain"}), Triggers::Ignore))
            GetTransform().SetPosition(ground.point);
    }
};
REGISTER_TYPE(OnGround)
} // namespace Game
