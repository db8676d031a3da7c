/*
 * Gives the player's region loader the load size that belongs to the active environment scene. Two
 * events lead to the same step: the controller asks the config provider for the scene's entry,
 * gets the default if there is none, and passes its size on. Enable only subscribes, so the first
 * size is set by the first event.
 */
#include "world/environment/ChunkLoaders.h"

#include "control/scenes/PlayerScenesModel.h"
#include "control/scenes/UnloadUnusedAssets.h"
#include "core/controllers/IController.h"
#include "core/Order.h"
#include "engine/log/Log.h"
#include "engine/object/Injected.h"
#include "engine/scene/Streaming.h"
#include "engine/text/Format.h"

namespace Game
{
using Models::ChunksLoadersModel;
using Models::PlayerScenesModel;
using Models::UnloadUnusedAssetsModel;

namespace Providers
{
REGISTER_TYPE(ChunkLoadersConfig)
REGISTER_TYPE(ChunkLoadersConfigVariable)
REGISTER_TYPE(ChunkLoadersConfigProvider)
REGISTER_TYPE(ChunkLoadersProvider, Order::Model)

Ref<ChunkLoadersConfig> ChunkLoadersConfigProvider::Item(EnvironmentSceneID id) const
{
    // Asked before indexing, so that a scene without an entry gets the default and leaves a line
    // in the log.
    if (_data.Contains(id))
        return _data[id];
    Log::Info(Text::Format("{0} not found. Default key value is used", NameOf(id)));
    return _defaultConfig;
}

void ChunkLoadersConfigProvider::Describe(Fields& fields)
{
    // The table _data comes from the base class, so the base has to describe its part too.
    ProviderScriptable::Describe(fields);
    fields("_defaultConfig", _defaultConfig);
}
} // namespace Providers

namespace Models
{
REGISTER_TYPE(ChunksLoadersModel, Order::Model)
}

namespace Controllers
{
// Sets the size of the player's region loader after each change of scene, and whenever the table of sizes changes.
class ChunksLoadersController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        // SetChunkLoaderSize keeps no state and reads the scene and its config afresh, so the
        // events may come in any order and repeatedly.
        Listen(_unloadUnusedAssetsModel->OnUnusedSceneAssetsUnloaded, &ChunksLoadersController::SetChunkLoaderSize);
        Listen(_chunksLoadersModel->OnChunkLoadersConfigChanged, &ChunksLoadersController::SetChunkLoaderSize);
    }

private:
    void SetChunkLoaderSize()
    {
        // With no provider there is no loader to resize, and the event is skipped; the next one
        // tries again.
        if (_chunkLoadersProvider)
            _chunkLoadersProvider->RegionLoader()->SetLoadSize(
                (*_chunkLoadersConfigProvider)[_playerScenesModel->ActiveEnvironmentSceneID()]->LoadSize());
    }

    Injected<Providers::ChunkLoadersConfigProvider, Again> _chunkLoadersConfigProvider;
    Injected<Providers::ChunkLoadersProvider> _chunkLoadersProvider;
    Injected<PlayerScenesModel> _playerScenesModel;
    Injected<UnloadUnusedAssetsModel> _unloadUnusedAssetsModel;
    Injected<ChunksLoadersModel> _chunksLoadersModel;
};
REGISTER_TYPE(ChunksLoadersController)
} // namespace Controllers
} // namespace Game
