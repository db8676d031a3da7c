#pragma once

#include "core/ids/Ids.h"
#include "core/providers/Provider.h"
#include "creatures/spawning/Initable.h"

namespace Game
{
// The template of each enemy.
class EnemiesProvider : public Core::Providers::ProviderScriptable<EnemyID, Ref<Initable>>
{
};
} // namespace Game
