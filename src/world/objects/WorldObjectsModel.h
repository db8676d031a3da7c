#pragma once

#include "core/events/UniqueAction.h"
#include "core/ids/WorldObjectID.h"
#include "engine/scene/Component.h"

namespace Game
{
class WorldObjectModel;
}

namespace Game::Models
{
// The objects that the game put into the world, by kind.
class WorldObjectsModel : public Component
{
    Core::UniqueAction<WorldObjectID, Ref<WorldObjectModel>> _onAdd;

public:
    Core::IUniqueEvent<WorldObjectID, Ref<WorldObjectModel>>& OnAdd = _onAdd;
    void AddSavable(WorldObjectID id, const Ref<WorldObjectModel>& object) { _onAdd.Invoke(id, object); }
};
} // namespace Game::Models
