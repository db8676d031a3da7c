#include "world/objects/IData.h"

#include "engine/scene/GameObject.h"

namespace Game
{
// For an object that is usually made at run time, but here is part of the scene: its records keep the ids that the
// scene gives them.
class SceneRecords : public Component
{
public:
    void Start() override
    {
        for (const Ref<IData>& data : GetGameObject().GetComponents<IData>())
            data->UUIDInitialize();
    }
};
REGISTER_TYPE(SceneRecords)
} // namespace Game
