#pragma once

#include "core/ids/Ids.h"
#include "core/providers/Provider.h"

class GameObject;

namespace Game::Views
{
struct ViewConfigData;

// The file's name, under data/templates/ui: ViewID::Loom is LoomView.json, ViewID::TaskView is TaskView.json.
std::string ViewTemplateName(ViewID id);
std::string ViewTemplateName(const ViewConfigData& config);
// Throws when there is none yet.
Ref<GameObject> FindViewTemplate(const ViewConfigData& config);

// Where the views of each layer stand. The order of these objects is the order in which layers are drawn.
class LayersProvider : public Core::Providers::Provider<LayerID, Ref<Transform>>
{
};
} // namespace Game::Views
