#include "world/mineables/MinebleFractureObject.h"
#include "world/mineables/ResourceSaver.h"

namespace Game
{
class MinebleFractureObjectSever : public ResourceSaver<MinebleFractureObject>
{
    void Adopt(MinebleFractureObject& resource) const override { resource.SetAutoInit(false); }
    SavedResource StateOf(const MinebleFractureObject& resource) const override
    {
        return {resource.ResourceValue(), resource.TimeSpawnTicks()};
    }
    void Load(MinebleFractureObject& resource, const SavedResource& saved) const override
    {
        resource.Init(saved.resourceValue, saved.timeSpawnTicks);
    }
};
REGISTER_TYPE(MinebleFractureObjectSever)
REGISTER_TYPE_AS("MinebleFractureObjectSever.Data", MinebleFractureObjectSever::Data)
} // namespace Game
