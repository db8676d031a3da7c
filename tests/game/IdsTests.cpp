/*
 * Checks that ids agree with what they stand for: record ids in scene files are unique within a
 * place, and named ids lead to a class, template, object or item. One helper runs through the
 * names of an id type and keeps those that a lookup refuses. A tape walks through objects and
 * notes who holds which "_uuid". The tests compare whole sets, so a failure lists every culprit at
 * once.
 */
#include "core/controllers/ControllersSystem.h"
#include "core/CoreScene.h"
#include "core/ids/ControllerID.h"
#include "core/ids/ItemIDs.h"
#include "core/ids/ResourceIDs.h"
#include "core/ids/WorldObjectID.h"
#include "core/providers/ResourceProviders.h"
#include "engine/object/FieldTape.h"
#include "items/definitions/ItemDatabase.h"
#include "ui/views/ViewsMapper.h"
#include "ui/views/ViewTemplates.h"
#include "world/objects/WorldObjectCreator.h"

using namespace Game;

namespace
{
class IdsTest : public CoreScene
{
protected:
    IdsTest() : CoreScene(World::Yes) {}

    // The names of all ids that `find` doesn't know.
    template <class Id>
    static std::set<std::string, std::less<>> Missing(const std::function<bool(Id)>& find)
    {
        std::set<std::string, std::less<>> missing;
        for (const auto& [number, name] : NamesOf(Id()))
            if (number != 0)
                try
                {
                    // A lookup may refuse an id by returning false or by throwing. Both count as
                    // missing, and the loop goes on to the next name.
                    if (!find(static_cast<Id>(number)))
                        missing.emplace(name);
                }
                catch (const std::exception&)
                {
                    missing.emplace(name);
                }
        return missing;
    }
};

// Collects the ids of records from all fields that objects describe.
class RecordIds : public FieldTape
{
public:
    // Depth first: the object's own components, then its children. _place has to be set before
    // Describe, because Value reads it while the component describes itself.
    void Visit(const GameObject& object)
    {
        for (const auto& component : object.Components())
        {
            _place = object.Name() + ", " + Types::Of(*component).name;
            component->Describe(*this);
            Clear();
        }
        for (int i = 0; i < object.GetTransform().ChildCount(); ++i)
            Visit(object.GetTransform().Child(i)->GetGameObject());
    }

    // Maps an id to one entry per occurrence, so two equal ids within a single component also give
    // two holders.
    std::map<std::string, std::vector<std::string>> places;

private:
    void Value(const char* name, std::string& value) override
    {
        FieldTape::Value(name, value);
        // Empty ids are left out, or all records without one would seem to share it.
        if (name && std::string_view(name) == "_uuid" && !value.empty())
            places[value].push_back(_place);
    }

    std::string _place;
};
} // namespace

// Objects made from the same template also need different ids.
TEST_F(CoreScene, NoTwoRecordsOfAPlaceHaveOneId)
{
    SceneFiles scenes(application.Settings().dataFolder);
    for (const char* const place : {"MainIsland", "Church", "Mine", "Waterfall"})
    {
        // The tape is new for each place, so an id may occur in both the Church and the Mine, but
        // not in a place and CoreScene.
        RecordIds ids;
        for (const char* const scene : {"CoreScene", place})
        {
            scenes.IsReady(scene);
            for (const auto& object : scenes.Make(scene))
                ids.Visit(*object);
        }
        // Without this an empty map would pass the loop below.
        EXPECT_GT(ids.places.size(), 100u);
        for (const auto& [id, holders] : ids.places)
            EXPECT_THAT(holders, testing::SizeIs(1)) << id << " in " << place;
    }
}

TEST_F(IdsTest, LeadToWhatTheyName)
{
    using testing::IsEmpty;
    const auto controllers = Find<Core::Controllers::ControllersSystem>();
    EXPECT_THAT(Missing<ControllerID>([&](ControllerID id) { return controllers->HasClass(id); }), IsEmpty());

    std::set<std::string> views;
    for (const Views::ViewConfigData& view : Views::ViewTable())
    {
        // A view may do without a controller, but one that is named has to be a known type.
        if (!view.Controller.empty() && !Types::Find(view.Controller))
            views.insert(view.Controller);
        try
        {
            Views::FindViewTemplate(view);
        }
        catch (const std::exception&)
        {
            views.insert(view.View);
        }
    }
    EXPECT_THAT(views, IsEmpty());

    const auto objects = Find<WorldObjectsProvider>();
    // The list must match exactly: the test also fails if "deleted" gets an object.
    EXPECT_THAT(
        Missing<WorldObjectID>([&](WorldObjectID id) { return bool((*objects)[id]); }),
        testing::ElementsAre("deleted"));
    const auto things = Find<Providers::PrefabsProvider>();
    EXPECT_THAT(Missing<PrefabID>([&](PrefabID id) { return bool((*things)[id]); }), IsEmpty());

    // Weapon ids have no provider to ask, so those that items carry are collected first.
    std::set<PlayerWeaponID> held;
    for (const Ref<ItemCategory>& category : Assets::Current().Find<ItemDatabase>("ItemDatabase")->Categories)
        for (const auto& item : category->Items)
            if (const ItemProperty::Value* const weapon = item->GetProperty("PlayerWeaponID"))
                held.insert(weapon->PlayerWeaponID);
    EXPECT_THAT(Missing<PlayerWeaponID>([&](PlayerWeaponID id) { return held.contains(id); }), IsEmpty());
}
