#include "core/ids/WorldObjectID.h"
#include "core/ModelsSystem.h"
#include "world/objects/WorldObjectCreator.h"

namespace Game
{
// Puts a world object into its scene each time the scene is loaded. The object's state is saved.
class WorldObjectSpawner : public Component
{
public:
    const std::string& Id() const { return _id; }
    enum WorldObjectID WorldObjectID() const { return _worldObjectID; }
    const Ref<Transform>& Container() const { return _container; }
    const Ref<WorldObjectModel>& Instance() const { return _instance; }

    void Start() override
    {
        const Transform& place = _container ? *_container : GetTransform();
        _instance = Core::Model<WorldObjectCreator>()->CreateAsSpawnable(
            _worldObjectID, place.Position(), place.Rotation(), place.LocalScale(), WorldObjectCreator::SpawnedBy(_id),
            GetTransform());
        _instance->GetTransform().SetParent(_container);
    }
    void Describe(Fields& fields) override
    {
        fields("_id", _id);
        fields("_worldObjectID", _worldObjectID);
        fields("_container", _container);
    }

private:
    std::string _id;
    enum WorldObjectID _worldObjectID = WorldObjectID::None;
    Ref<Transform> _container; // the object's parent; none: it stands at the spawner, without a parent
    Ref<WorldObjectModel> _instance;
};
REGISTER_TYPE(WorldObjectSpawner)
} // namespace Game
