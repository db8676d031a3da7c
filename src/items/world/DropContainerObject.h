#pragma once

#include "items/world/CoinObject.h"

namespace Game
{
class LootObject;
class WorldObjectModel;
} // namespace Game

namespace Sundrift
{
// A box with items that the player couldn't carry. It flies to its place, and disappears when it was emptied.
class DropContainerObject : public Component
{
public:
    // Comes to rest at most randomizePosition metres from the start, along x and z.
    void Place(const Vector3& animateFromPosition, float randomizePosition);
    const Vector3& containerPosition() const { return boxPosition; }

    void OnEnable() override;
    void Update() override;
    void Describe(Fields& fields) override;

private:
    void OnClose();
    void OnMoved();

    LayerMask SampleLayerMask;
    Game::CoinBodyAnimator Animator;
    Ref<Game::WorldObjectModel> worldObjectModel;
    Ref<Game::LootObject> lootObject;
    float objectRadius = 0.125f;
    Vector3 boxPosition;
};
} // namespace Sundrift
