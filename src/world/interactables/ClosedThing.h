#pragma once

#include "control/look/RaycastData.h"
#include "core/ids/Ids.h"

namespace Game
{
// A thing that can't be used until the player has done something else. The cursor shows it as if an item were missing.
// When he tries to use it nevertheless, it tells him what to do.
class ClosedThing : public InteractableObject
{
public:
    const std::string& GetItemIcon() const { return _itemIcon; }
    virtual bool Avaliable() const { return true; } // otherwise it is over, and there is no cursor
    virtual bool CanUse() const { return false; }
    virtual void Use() {}
    LocalizationKeyID Words() const { return _why; } // beside its icon, or None
    virtual void TellWhy() const;

    void Describe(Fields& fields) override;

protected:
    LocalizationKeyID _why{}, _help{}; // none: the story will lead him there

private:
    std::string _itemIcon;
};
} // namespace Game
