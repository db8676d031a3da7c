#pragma once

#include "core/providers/Provider.h"
#include "creatures/AnimalsModel.h"
#include "creatures/spawning/Initable.h"

namespace Game
{
// The template of each animal.
class AnimalsProvider : public Core::Providers::ProviderScriptable<AnimalID, Ref<Initable>>
{
};
} // namespace Game
