#include "core/Order.h"
#include "engine/scene/GameObject.h"

namespace Game
{
// Keeps its object hanging straight down, however its parent turns.
class Upright : public Component
{
public:
    void LateUpdate() override { GetTransform().SetEulerAngles({0, GetTransform().Parent()->EulerAngles().y, 0}); }
};
REGISTER_TYPE(Upright, Order::GameUpdate)
} // namespace Game
