#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

NAMED_ENUM(AnimalID, None, Boar, Bear, Chicken, Wolf, Kraken)

namespace Game
{
class Target; // what creatures can aim at, such as the player

namespace Models
{
// Tells who killed which animal.
class AnimalsModel : public Component
{
public:
    void TargetKillAnimal(Ref<Target> target, AnimalID animal) { OnTargetKillAnimal(target, animal); }
    Event<Ref<Target>, AnimalID> OnTargetKillAnimal;
};
} // namespace Models
} // namespace Game
