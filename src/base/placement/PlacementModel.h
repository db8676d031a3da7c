#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game
{
class ItemData;
}

namespace Game::Models
{
class HotBarModel;

// Tells quests and statistics which item the player put down.
class PlacementModel : public Component
{
public:
    void PlaceItem(int itemId) { OnPlaceItem(itemId); }
    Event<int> OnPlaceItem;
};

// How far the rotate button has turned what the player is about to put down, in degrees.
class RotateBuildablePreviewModel : public Component
{
public:
    float RotateAngle() const { return _rotateAngle; } // degrees for each press
    float RotateAngleStart() const { return _rotateAngleStart; }
    void Rotate();
    void Reset() { RotationAngleCurrent = _rotateAngleStart; }
    float RotationAngleCurrent = 0;

    void Describe(Fields& fields) override;

private:
    float _rotateAngle = 90;
    float _rotateAngleStart = 0;
};

// The item in the player's hand if it can be put down; else none.
Ref<const ItemData> HeldPlaceable(HotBarModel& hotBar);
// Whether the player can put it down now: he doesn't swim, build, or move a house.
bool CanPutDown();
} // namespace Game::Models
