#pragma once

#include "core/ids/Ids.h"
#include "core/providers/Provider.h"

class GameObject;

namespace Game::Views
{
struct ViewConfigData;

// The name of the file in data/templates/ui: ViewID::Loom is LoomView.json, ViewID::TaskView is TaskView.json.
std::string ViewTemplateName(ViewID id);
std::string ViewTemplateName(const ViewConfigData& config);
// Throws if there is no such template yet.
Ref<GameObject> FindViewTemplate(const ViewConfigData& config);

// The parents of the views of each layer. The order of these objects is the order in which layers are drawn.
class LayersProvider : public Core::Providers::Provider<LayerID, Ref<Transform>>
{
};
} // namespace Game::Views
