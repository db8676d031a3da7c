#pragma once

#include "core/ids/ResourceIDs.h"
#include "core/providers/Provider.h"

class GameObject;
class Material;
class Sprite;

namespace Game::Providers
{
class MaterialsProvider : public Core::Providers::ProviderScriptable<MaterialID, Ref<Material>>
{
};
// Templates to be instantiated.
class PrefabsProvider : public Core::Providers::ProviderScriptable<PrefabID, Ref<GameObject>>
{
};
class SpritesProvider : public Core::Providers::ProviderScriptable<SpriteID, Ref<Sprite>>
{
};
} // namespace Game::Providers
