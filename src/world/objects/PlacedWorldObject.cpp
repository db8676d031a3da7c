#include "core/ModelsSystem.h"
#include "world/objects/WorldObjectsModel.h"

namespace Game
{
// Sits beside the WorldObjectModel of an object that is part of its scene, and registers it as spawners register
// theirs, so that others can find it by its kind.
class PlacedWorldObject : public Component
{
public:
    void Start() override { Core::Model<Models::WorldObjectsModel>()->AddSpawned(GetComponent<WorldObjectModel>()); }
};
REGISTER_TYPE(PlacedWorldObject)
} // namespace Game
