#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

// Also the names of the coins they drop.
NAMED_ENUM(AnimalID, None, Boar, Bear, Chicken, Wolf, Kraken)

namespace Game
{
class Target; // what creatures can aim at, such as the player

namespace Models
{
// Tells who killed which animal, and whom animals killed.
class AnimalsModel : public Component
{
public:
    void AnimalKillTarget(AnimalID animal, const Ref<Target>& target) { OnAnimalKillTarget(animal, target); }
    void TargetKillAnimal(const Ref<Target>& target, AnimalID animal) { OnTargetKillAnimal(target, animal); }
    Event<AnimalID, Ref<Target>> OnAnimalKillTarget;
    Event<Ref<Target>, AnimalID> OnTargetKillAnimal;
};
} // namespace Models
} // namespace Game
