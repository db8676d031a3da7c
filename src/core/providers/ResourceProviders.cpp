#include "core/providers/ResourceProviders.h"

namespace Game::Providers
{
REGISTER_TYPE(MaterialsProvider)
REGISTER_TYPE(PrefabsProvider)
REGISTER_TYPE(SpritesProvider)
} // namespace Game::Providers
