/*
 * Turns a collider that blocks a place into the text that explains it. The checks run from the
 * most specific reason to the most general, and the first match wins. Tags are read from the
 * collider's own object, components also from its parents.
 */
#include "base/framework/Hindrance.h"

#include "base/framework/PartBehaviour.h"
#include "base/placement/BuildingPiece.h"
#include "base/village/HouseBuilding.h"
#include "core/ids/LocalizationKeyID.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/physics/Collider.h"

LocalizationKeyID WhyInTheWay(const Collider& thing)
{
    const GameObject& object = thing.GetGameObject();
    if (object.Tag() == "Tree")
        return LocalizationKeyID::Why_Tree;
    if (object.Tag() == "Rock")
        return LocalizationKeyID::Why_Rock;
    if (object.GetComponentInParent<NavMeshAgent>())
        return LocalizationKeyID::Why_Somebody;
    // Must come before the test for built things, which accepts a house of every level and would
    // hide the text for a plot.
    const auto house = object.GetComponentInParent<Game::HouseBuilding>();
    if (house && house->Level() == 0)
        return LocalizationKeyID::Why_Plot;
    const bool isBuilt = house || object.GetComponentInParent<Framewright::Runtimes::PartBehaviour>() ||
                         object.GetComponentInParent<Sundrift::Building::BuildingPiece>();
    return isBuilt ? LocalizationKeyID::Why_Built : LocalizationKeyID::Why_Thing;
}
