#include "control/player/PlayerEventHandler.h"
#include "core/extensions/Extensions.h"
#include "core/ModelsSystem.h"
#include "core/update/UpdateModels.h"
#include "engine/math/Math.h"
#include "engine/render/Renderer.h"

namespace Game
{
// Decoration that is there only while the player is near.
class ObjectsLODGroup : public Component
{
public:
    void OnEnable() override
    {
        Listen(Core::ModelsSystem::Instance()->Get<Models::GameUpdateModel>()->OnUpdate, &ObjectsLODGroup::OnUpdate);
    }
    void Describe(Fields& fields) override
    {
        fields("maxDistance", _maxDistance);
        fields("objects", _objects);
        fields("renderers", _renderers);
    }

private:
    void OnUpdate()
    {
        const auto player = Core::ModelsSystem::Instance()->Get<Sundrift::PlayerEventHandler>();
        const Vector3 way = player->GetTransform().Position() - GetTransform().Position();
        const bool isNear = Math::SqrMagnitude(way) <= _maxDistance * _maxDistance;
        if (std::exchange(_objectsEnabled, isNear) == isNear)
            return;
        for (const Ref<GameObject>& object : _objects)
            Extensions::TrySetActive(object, isNear);
        for (const Ref<Renderer>& renderer : _renderers)
            if (renderer)
                renderer->SetEnabled(isNear);
    }

    float _maxDistance = 50;
    std::vector<Ref<GameObject>> _objects;
    std::vector<Ref<Renderer>> _renderers;
    bool _objectsEnabled = true;
};
REGISTER_TYPE(ObjectsLODGroup)
} // namespace Game
