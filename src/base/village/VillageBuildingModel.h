#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// The player's village: how many live in it, and how many of them its houses keep busy.
class VillageBuildingModel : public Component
{
public:
    int AllCitizensCount() const { return _allCitizensCount; }
    int BusyCitizensCount() const { return _busyCitizensCount; }
    int FreeCitizensCount() const { return _allCitizensCount - _busyCitizensCount; } // below 0 if houses want too many
    void SetCitizensCount(int all, int busy);

    Event<> OnCitizensCountChanged;

private:
    int _allCitizensCount = 0;
    int _busyCitizensCount = 0;
};
} // namespace Game::Models
