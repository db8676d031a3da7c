#pragma once

#include "engine/scene/Component.h"

class Terrain;

namespace Framewright::Runtimes
{
// Knows the landscape that is built on, where only terrain counts as ground.
class TerrainManager : public Component
{
public:
    static Ref<TerrainManager> Instance(); // none where other things count as ground, too

    Ref<Terrain> ActiveTerrain;

    void Awake() override;
};
} // namespace Framewright::Runtimes
