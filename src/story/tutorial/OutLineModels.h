#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Whether objects of one kind are outlined to help the player find them.
class OutLineSwitch : public Component
{
public:
    bool IsSelect() const { return _isSelect; }
    void Select()
    {
        if (!std::exchange(_isSelect, true))
            OnSelect();
    }
    void Deselect()
    {
        if (std::exchange(_isSelect, false))
            OnDeselect();
    }
    Event<> OnSelect;
    Event<> OnDeselect;

private:
    bool _isSelect = false;
};

class OutLineBlueBarrelModel : public OutLineSwitch
{
};
class OutLineBanana : public OutLineSwitch
{
};
class OutLineCoconutModel : public OutLineSwitch
{
};
class OutLineBagPickupModel : public OutLineSwitch
{
};
} // namespace Game::Models
