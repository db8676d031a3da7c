#pragma once

#include "core/ids/LayerID.h"
#include "core/ids/ViewID.h"
#include "core/providers/Provider.h"

class GameObject;

namespace Game::Views
{
// The file's name, under data/templates/ui: ViewID::Loom is LoomView.json, ViewID::TaskView is TaskView.json.
std::string ViewTemplateName(ViewID id);
// Throws when there is none yet.
Ref<GameObject> FindViewTemplate(ViewID id);

// Where the views of each layer stand. The order of these objects is the order in which layers are drawn.
class LayersProvider : public Core::Providers::Provider<LayerID, Ref<Transform>>
{
};
} // namespace Game::Views
