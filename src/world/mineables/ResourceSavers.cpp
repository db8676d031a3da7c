/*
 * Ties the general ResourceSaver to two kinds of resources by turning each one's amount and
 * respawn moment into a SavedResource and back. The saver calls Adopt in Awake, Load when it is
 * enabled, and StateOf when the storage packs its data or the saver is disabled.
 */
#include "world/mineables/MineableObjectDiggingPlace.h"
#include "world/mineables/MinebleFractureObject.h"
#include "world/mineables/ResourceSaver.h"

namespace Game
{
class MinebleFractureObjectSever : public ResourceSaver<MinebleFractureObject>
{
    // Otherwise the resource's own OnEnable would fill it up, regardless of the state that Load
    // restores.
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

class MinebleDiggingPlaceSever : public ResourceSaver<MineableObjectDiggingPlace>
{
    SavedResource StateOf(const MineableObjectDiggingPlace& place) const override
    {
        return {place.Amount(), place.TimeSpawnTicks()};
    }
    void Load(MineableObjectDiggingPlace& place, const SavedResource& saved) const override
    {
        place.LoadDataFromSave(saved.resourceValue, saved.timeSpawnTicks);
    }
};
REGISTER_TYPE(MinebleDiggingPlaceSever)
REGISTER_TYPE_AS("MinebleDiggingPlaceSever.Data", MinebleDiggingPlaceSever::Data)
} // namespace Game
