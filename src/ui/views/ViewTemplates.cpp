#include "ui/views/ViewTemplates.h"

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

Ref<GameObject> FindViewTemplate(ViewID id)
{
    return Assets::Current().FindTemplate(ViewTemplateName(id));
}
} // namespace Game::Views
