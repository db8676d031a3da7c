#include "control/look/Workable.h"

#include "engine/scene/GameObject.h"
#include "world/drops/DropsOnDeath.h"
#include "world/mineables/MineableObject.h"

bool Game::IsBarrel(GameObject& thing)
{
    return bool(thing.GetComponent<Sundrift::DestroyableObject>());
}

bool Game::IsBuried(GameObject& thing)
{
    const auto place = thing.GetComponent<Sundrift::MineableObject>();
    return place && place->RequiredToolPurpose() == Sundrift::ToolPurpose::Dig;
}
