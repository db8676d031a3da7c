#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// What goes on in the window of a village house.
class HouseBuildingViewModel : public Component
{
public:
    void BuildClick() { OnUpgradeClicked(); }
    Event<> OnUpgradeClicked;
};
} // namespace Game::Models
