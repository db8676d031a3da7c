#pragma once

#include "control/look/RaycastData.h"
#include "world/objects/IData.h"

namespace Game
{
// Something that disappears when it is taken, and isn't saved.
class StuffPickup : public InteractableObject, public IData
{
public:
    void PickUp();

    Game::Uniques Uniques() const override { return {}; }
    void UUIDInitialize() override { OnDataInitialize(); }
    void Describe(Fields& fields) override { fields("_root", _root); }

private:
    Ref<Transform> _root;
};
} // namespace Game
