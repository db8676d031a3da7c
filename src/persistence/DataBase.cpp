/*
 * Lets a record describe its id, and collects the ids of immortal records by making the objects of
 * each listed scene and having their components describe themselves to an ImmortalFinder.
 */
#include "persistence/DataBase.h"

#include "engine/Application.h"
#include "engine/object/FieldTape.h"
#include "engine/scene/SceneFiles.h"

namespace Core::Storage
{
namespace
{
// Objects describe themselves to it, and it notes which immortal records they have.
class ImmortalFinder : public FieldTape
{
public:
    std::unordered_set<std::string> ids;
};
} // namespace

void DataBase::Describe(Fields& fields)
{
    fields("_uuid", _uuid);
    if (auto* const finder = dynamic_cast<ImmortalFinder*>(&fields); finder && dynamic_cast<IImmortal*>(this))
        finder->ids.insert(_uuid);
}

std::unordered_set<std::string> ImmortalIds()
{
    ImmortalFinder finder;
    const auto visit = [&](Component& component)
    {
        component.Describe(finder);
        finder.Clear();
        return true;
    };
    SceneFiles scenes(Application::Current().Settings().dataFolder);
    for (const std::string& scene : scenes.List())
    {
        scenes.IsReady(scene); // begins to read it
        // The objects live only for this visit and are destroyed before the next scene is made.
        for (const std::unique_ptr<GameObject>& object : scenes.Make(scene))
            object->ForEachComponent(true, visit);
    }
    // A member isn't moved from by itself on return; without the move the set would be copied.
    return std::move(finder.ids);
}
} // namespace Core::Storage
