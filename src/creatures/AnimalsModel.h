#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

// These are also the names of the coins that the animals drop.
NAMED_ENUM(AnimalID, None, Boar, Bear, Chicken, Wolf, Kraken)

namespace Game
{
class Target; // something that creatures can aim at, such as the player

namespace Models
{
// Reports who has killed which animal, and what animals have killed.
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
