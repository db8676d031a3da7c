/*
 * Makes the TerrainManager that woke last reachable through one static reference, which is empty
 * until the first Awake, and notes the scene's terrain at that moment.
 */
#include "base/framework/TerrainManager.h"

#include "engine/physics/Terrain.h"
#include "engine/scene/Scene.h"

namespace Framewright::Runtimes
{
REGISTER_TYPE(TerrainManager)

namespace
{
Ref<TerrainManager>& Manager()
{
    static Ref<TerrainManager> manager;
    return manager;
}
} // namespace

Ref<TerrainManager> TerrainManager::Instance()
{
    return Manager();
}

void TerrainManager::Awake()
{
    Manager() = this;
    ActiveTerrain = SceneManager::Current().FindObjectOfType<Terrain>();
}
} // namespace Framewright::Runtimes
