#pragma once

#include "core/ids/Ids.h"
#include "core/providers/Provider.h"

class GameObject;

namespace Game::Providers
{
// Names of materials.
class MaterialsProvider : public Core::Providers::ProviderScriptable<MaterialID, std::string>
{
};
// Templates to be instantiated.
class PrefabsProvider : public Core::Providers::ProviderScriptable<PrefabID, Ref<GameObject>>
{
};
// Names of icons.
class SpritesProvider : public Core::Providers::ProviderScriptable<SpriteID, std::string>
{
};
} // namespace Game::Providers
