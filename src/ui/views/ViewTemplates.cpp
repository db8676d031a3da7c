/*
 * Works out the name of the template that a view is made from, and fetches it from the assets.
 */
#include "ui/views/ViewTemplates.h"

#include "core/ids/ViewID.h"
#include "ui/views/ViewsMapper.h"

namespace Game::Views
{
REGISTER_TYPE(LayersProvider)

std::string ViewTemplateName(ViewID id)
{
    std::string name(NameOf(id));
    if (!name.ends_with("View"))
        name += "View";
    return name;
}

std::string ViewTemplateName(const ViewConfigData& config)
{
    // The template's id goes before the class name, so CoastLootPopup and DeadManLootPopup share
    // one template.
    return config.ViewID == ViewID::None ? config.View : ViewTemplateName(config.ViewID);
}

Ref<GameObject> FindViewTemplate(const ViewConfigData& config)
{
    return Assets::Current().FindTemplate(ViewTemplateName(config));
}
} // namespace Game::Views
