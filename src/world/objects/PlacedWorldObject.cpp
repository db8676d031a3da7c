#include "core/ModelsSystem.h"
#include "world/objects/WorldObjectsModel.h"

namespace Game
{
// Stands beside the WorldObjectModel of something that is part of its scene: it is known like the things of spawners,
// so that it is found by its kind.
class PlacedWorldObject : public Component
{
public:
    void Start() override { Core::Model<Models::WorldObjectsModel>()->AddSpawned(GetComponent<WorldObjectModel>()); }
};
REGISTER_TYPE(PlacedWorldObject)
} // namespace Game
