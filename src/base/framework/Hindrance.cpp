#include "base/framework/Hindrance.h"

#include "base/framework/PartBehaviour.h"
#include "base/placement/BuildingPiece.h"
#include "base/village/HouseBuilding.h"
#include "control/look/ThingName.h"
#include "core/ids/LocalizationKeyID.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/physics/Collider.h"
#include "engine/render/Outline.h"
#include "world/drops/DropsOnDeath.h"

// Has its own type, so that it isn't confused with the outline that an object gets while the player looks at it.
class HindranceOutline : public Outline
{
};
REGISTER_TYPE(HindranceOutline)

namespace
{
// The colliders of a thing may lie beside its looks.
const GameObject& WholeThing(const GameObject& part)
{
    if (const auto piece = part.GetComponentInParent<Sundrift::Building::BuildingPiece>())
        return piece->GetGameObject();
    if (const auto house = part.GetComponentInParent<Game::HouseBuilding>())
        return house->GetGameObject();
    if (const auto look = part.GetComponentInParent<Renderer>())
        return look->GetGameObject();
    return part;
}
} // namespace

void HindranceMark::Show(const Ref<Collider>& thing)
{
    if (thing == _thing && (thing || _outlines.empty())) // a collider may go before its looks do
        return;
    for (const Ref<Outline>& outline : _outlines)
        if (outline)
            Destroy(*outline);
    _outlines.clear();
    _thing = thing;
    if (!thing)
        return;
    for (const Ref<Renderer>& look : WholeThing(thing->GetGameObject()).GetComponentsInChildren<Renderer>())
    {
        _outlines.push_back(look->GetGameObject().AddComponent<HindranceOutline>());
        _outlines.back()->color = _color;
        _outlines.back()->isOnTop = true;
    }
}

LocalizationKeyID WhyInTheWay(const Collider& thing)
{
    const GameObject& object = thing.GetGameObject();
    if (object.Tag() == "Tree")
        return LocalizationKeyID::Why_Tree;
    if (object.Tag() == "Rock")
        return LocalizationKeyID::Why_Rock;
    if (object.GetComponentInParent<NavMeshAgent>())
        return LocalizationKeyID::Why_Somebody;
    const auto house = object.GetComponentInParent<Game::HouseBuilding>();
    if (house && house->Level() == 0)
        return LocalizationKeyID::Why_Plot;
    const bool isBuilt = house || object.GetComponentInParent<Framewright::Runtimes::PartBehaviour>() ||
                         object.GetComponentInParent<Sundrift::Building::BuildingPiece>();
    return isBuilt ? LocalizationKeyID::Why_Built : LocalizationKeyID::Why_Thing;
}

LocalizationKeyID NameInTheWay(const Collider& thing)
{
    using enum LocalizationKeyID;
    const LocalizationKeyID why = WhyInTheWay(thing);
    if (why != Why_Built && why != Why_Thing)
        return None;
    return Game::NameOfThing(thing.GetGameObject());
}

LocalizationKeyID HelpInTheWay(const Collider& thing)
{
    using enum LocalizationKeyID;
    if (WhyInTheWay(thing) == Why_Rock)
        return Why_Stone;
    return thing.GetGameObject().GetComponentInParent<Sundrift::DestroyableObject>() ? Why_Smash_Help : None;
}
