/*
 * Registers three config tables and a shared number as types; their lookups are inherited or
 * inline.
 */
#include "core/providers/ResourceProviders.h"

#include "core/providers/ValueProvider.h"

namespace Game::Providers
{
REGISTER_TYPE(MaterialsProvider)
REGISTER_TYPE(PrefabsProvider)
REGISTER_TYPE(SpritesProvider)
} // namespace Game::Providers

namespace SO_Variables_General
{
REGISTER_TYPE(FloatVariable)
} // namespace SO_Variables_General
