/*
 * Follows world objects from creation through saving, journeys between scenes, damage to the save,
 * deletion and a restart of the game. The fixture registers two small templates by hand, and a
 * chest component with a record of its own shows whether an object's contents return with it. Most
 * tests take the same path: create objects, save, perhaps edit the files in the save folder,
 * restart, then compare the lists that WorldObjectsModel holds. An object's number links these
 * stages, because it stands in the saved list and also decides the start of its records' file
 * names. Templates have to be registered anew after a restart and before loading ends.
 */
#include "control/WorldTest.h"
#include "core/ids/EnvironmentSceneID.h"
#include "core/ids/WorldObjectID.h"
#include "core/IHealth.h"
#include "engine/files/Files.h"
#include "engine/physics/Rigidbody.h"
#include "engine/text/Format.h"
#include "items/definitions/ItemsDB.h"
#include "items/world/CoinObjectsModel.h"
#include "items/world/DropModels.h"
#include "items/world/ItemPickup.h"
#include "persistence/StorageModel.h"
#include "story/quests/MedallionsModel.h"
#include "world/mineables/MineableObject.h"
#include "world/objects/DroppedThings.h"
#include "world/objects/WorldObjectController.h"
#include "world/objects/WorldObjectCreator.h"
#include "world/objects/WorldObjectsModel.h"

#include <set>

using namespace Game;
using namespace Game::Models;
using Core::Storage::StorageModel;
using testing::ElementsAre;

namespace
{
// An object that holds something, and can be broken.
class Chest : public Component, public IData, public IHealth
{
public:
    // The chest's own record, separate from the one in WorldObjectModel, so a numbered box has two
    // files: one name ends in boxId, the other in itemsId.
    class Data : public Core::Storage::DataBase
    {
    public:
        std::string items;
        void Describe(Fields& fields) override
        {
            // The templates give a _uuid inside _data and this class describes just items, so
            // without the base call the record would not read its id.
            DataBase::Describe(fields);
            fields("items", items);
        }
    };
    const std::string& Items() const { return _data->items; }
    void Put(const std::string& items)
    {
        // The assignment runs inside WriteData. The tests rely on a later SaveChanged writing the
        // new items, with no other call in between to report the change.
        _data->WriteData([&] { _data->items = items; });
    }

    Game::Uniques Uniques() const override { return {_data}; }
    // Reads the saved record first, because the curse can only be seen once the items are loaded.
    // A fresh box passes with empty items and gets its curse later through Put, so the throw comes
    // at the next start, when the record already says "a curse".
    void UUIDInitialize() override
    {
        Core::Model<StorageModel>()->TryProcessing(_data);
        if (Items() == "a curse")
            throw std::runtime_error("the chest is cursed");
    }
    void Describe(Fields& fields) override { fields("_data", _data); }

    bool IsDead() const override { return _health <= 0; }
    float Health() const override { return _health; }
    float HealthMax() const override { return 10; }
    void AdjustHealth(float adjustment) override { SetHealth(_health + adjustment); }
    // Health is not clamped, and OnDeath is called on each change that leaves it at zero or less.
    // From 10, an adjustment of -10 gives 0, which already counts as dead.
    void SetHealth(float health) override
    {
        _health = health;
        if (IsDead())
            OnDeath();
    }

private:
    std::shared_ptr<Data> _data = Share<Data>();
    // Left out of Describe, so it is neither read nor saved: a chest that is loaded again starts
    // with 10.
    float _health = 10;
};
REGISTER_TYPE(Chest)
REGISTER_TYPE_AS("Test.Chest.Data", Chest::Data)

constexpr const char* boxId = "0b9f7c2e5d1843a6b7e0c4d8f1a25369";
// The ids of box, chest and wall are repeated as _uuid values in AddTemplates and must be changed
// in both places. A test builds a file name by putting the digits for the object's number in
// front, such as 47 for number 1.
constexpr const char* itemsId = "1c8e6b3d4f2a4795a8d1b5e9c0f36274";
constexpr const char* wallId = "2d7f5a4c3e1b4684b9c2a6f8d1e47385";
// Belongs to no template written here; the test of dropped bags uses it to find the timer records
// of Bag_Pickup objects.
constexpr const char* timerId = "e4ab71c34a004c888e2d3c8e654f0d2d";

class WorldObjectsTest : public WorldTest
{
protected:
    // The log is emptied after the templates are registered, so tests that count its lines or
    // exceptions start from nothing.
    WorldObjectsTest()
    {
        AddTemplates();
        log.Clear();
    }
    static void AddTemplates()
    {
        // A "." refers to the object that has the component. The box also has WorldObjectDeath,
        // which the wall lacks; the test of deleted objects relies on a box at zero health losing
        // its files without a further call.
        AddTemplate("items_box_wooden_small", R"({
            "name": "Box", "WorldObjectModel": {"_data": {"_uuid": "0b9f7c2e5d1843a6b7e0c4d8f1a25369"},
            "_worldObjectID": "items_box_wooden_small"}, "WorldObjectController": {"_worldObjectModel": "."},
            "WorldObjectDeath": {"_worldObjectModel": "."},
            "Chest": {"_data": {"_uuid": "1c8e6b3d4f2a4795a8d1b5e9c0f36274"}}
        })");
        // The scale of 2 is what the test of placed objects expects to find on the wall after a
        // restart, since Create is given no scale there.
        AddTemplate("construction_wood_wall_solid", R"({
            "name": "Wall", "scale": [2, 2, 2], "WorldObjectModel": {"_data": {"_uuid": "2d7f5a4c3e1b4684b9c2a6f8d1e47385"},
            "_worldObjectID": "construction_wood_wall_solid"}, "WorldObjectController": {"_worldObjectModel": "."}
        })");
    }
    static void AddTemplate(const char* name, const std::string& text)
    {
        // The reader works on a list of objects, so the single one is wrapped in brackets and then
        // taken from the front of the result.
        const JsonDocument document("[" + text + "]");
        Assets::Current().AddTemplate(name, std::move(ObjectReader("test").Read(document.Root()).front()));
    }
    void RestartGame()
    {
        // The order matters: loading builds the saved boxes again, so their templates have to be
        // registered before the wait and after the restart.
        Restart();
        AddTemplates();
        WaitUntilLoaded();
    }
    void GoTo(EnvironmentSceneID id)
    {
        scenes->TransitionToEnvironment(id, false);
        WaitUntilLoaded();
    }

    WorldObjectModel& Box(const Vector3& position, const std::string& items = {})
    {
        WorldObjectModel& box = Find<WorldObjectCreator>()->Create(
            WorldObjectID::items_box_wooden_small, position, glm::identity<Quaternion>());
        // Put is skipped for empty text, so such a box shows whatever its record holds after
        // creation. The test of the killed game needs this to notice leftovers of an older box.
        if (!items.empty())
            box.GetComponent<Chest>()->Put(items);
        return box;
    }
    // All boxes in the world, each as "number: items at x".
    static std::vector<std::string> Boxes()
    {
        std::vector<std::string> boxes;
        // Positions are rounded to the nearest whole number, so a box at x = 24.9 is listed "at
        // 25" and slight movement does not upset a comparison. The order is that of the model's
        // list, which the tests compare as well.
        for (const auto& box : Find<WorldObjectsModel>()->SaveableObjectModels[WorldObjectID::items_box_wooden_small])
            boxes.push_back(
                std::to_string(box->ID) + ": " + box->GetComponent<Chest>()->Items() + " at " +
                std::to_string(static_cast<int>(std::lround(box->GetTransform().Position().x))));
        return boxes;
    }
    void Save() { Find<StorageModel>()->SaveChanged(); }
    bool HasFile(const std::string& name) const { return std::filesystem::exists(saveFolder / name); }
    std::string ListFile() const
    {
        // The list of numbered objects is a record too, and its UUID is its file name.
        return (saveFolder / Find<WorldObjectsModel>()->RegularSaveData()->UUID()).string();
    }
};
} // namespace

TEST_F(WorldObjectsTest, TwoThingsDroppedOnTheIslandLieThereAfterAVisitToTheChurchAndARestart)
{
    // Returns the item after dropping it, so the caller can still change it. The durability of 17
    // is set after the drop and yet expected in the bag, so the bag must hold this same item, not
    // an earlier copy.
    const auto drop = [](const char* name, int count)
    {
        const auto item = Share<SavableItem>(ItemsDB::Instance().GetItem(name), count);
        Find<DropItemModel>()->DropItem(item);
        return item;
    };
    drop("tool_hatchet_stone", 1)->GetProperty(ItemProperty::Name::Durability)->SetValue(ItemProperty::Float{17, 80});
    player->SetPosition(Place() + Vector3(2, 0.5f, 0));
    drop("Wood", 7);
    player->SetPosition(Place() + Vector3(5, 0.5f, 0)); // looking at the items would pick them up again
    // Gives the bags time to fall and come to rest; their places are recorded next and must match
    // to within 0.02 after the restart.
    application.Run(4);

    struct Bag
    {
        std::string what;
        Vector3 place;
        Quaternion rotation;
    };
    const auto lying = []
    {
        std::vector<Bag> bags;
        for (const auto& bag : SceneManager::Current().FindObjectsOfType<ItemPickup>())
        {
            if (bag->GetComponent<WorldObjectModel>()->WorldObjectCreationType() != WorldObjectCreationType::World)
                continue; // one of the island's own finds
            const SavableItem& item = *bag->ItemToAdd();
            // An item without durability gives an empty reference, which is written as 0. That is
            // why the wood reads "2: 7 Wood, 0".
            const Ref<ItemProperty::Value> durability = item.GetProperty(ItemProperty::Name::Durability);
            bags.push_back(
                {Text::Format(
                     "{0}: {1} {2}, {3}", bag->GetComponent<WorldObjectModel>()->ID, item.Count(), item.Name(),
                     durability ? durability->Float.Current : 0),
                 bag->GetTransform().Position(), bag->GetTransform().Rotation()});
        }
        return bags;
    };
    const std::vector<Bag> before = lying();
    ASSERT_EQ(before.size(), 2u);
    EXPECT_EQ(before[0].what, "1: 1 tool_hatchet_stone, 17");
    EXPECT_EQ(before[1].what, "2: 7 Wood, 0");

    GoTo(EnvironmentSceneID::Church);
    // The bags belong to the island, so nothing dropped may lie in the church. The save is made
    // from here, which means the island's bags have to be kept while their scene is not loaded.
    EXPECT_TRUE(lying().empty());
    Save();
    RestartGame();
    GoTo(EnvironmentSceneID::MainIsland);
    const std::vector<Bag> after = lying();
    ASSERT_EQ(after.size(), 2u);
    for (std::size_t i = 0; i < 2; ++i)
    {
        EXPECT_EQ(after[i].what, before[i].what);
        EXPECT_LT(glm::distance(after[i].place, before[i].place), 0.02f);
        // A quaternion and its negative describe the same rotation, so the sign of the dot product
        // is dropped. A value above 0.9999 allows a turn of roughly 1.6 degrees.
        EXPECT_GT(std::abs(glm::dot(after[i].rotation, before[i].rotation)), 0.9999f);
    }
}

TEST_F(WorldObjectsTest, CoinsAndStumpsDoNotTravelWithThePlayer)
{
    // Taken before anything is spawned, as the scene in which the coin is expected to lie.
    const Ref<Scene> island = SceneManager::Current().Find("MainIsland");
    Find<CoinObjectsModel>()->SpawnAtPosition(1, Place(), Place() + Vector3(9, 1, 0), 0, "");
    const auto tree = AddObjects(
        R"([{"name": "Tree", "MineableTree": {"_amountResources": 1, "m_DestroyedObject": "Stump", "_root": "."}}])");
    tree.front()->GetComponent<Sundrift::MineableTree>()->DestroyObject();
    EXPECT_EQ(SceneManager::Current().FindObjectOfType<CoinObject>()->GetGameObject().GetScene(), island);
    // What is a root of the CoreScene would not be unloaded with the island, so the stump left by
    // the tree must not end up there.
    for (const auto& root : SceneManager::Current().Find("CoreScene")->Roots())
        EXPECT_NE(root->Name(), "Stump");
}

TEST_F(WorldObjectsTest, PlacedObjectsComeBackAfterAJourneyAndARestart)
{
    Box({10, 0, 5}, "an axe");
    WorldObjectModel& second = Box({20, 1, 0}, "wood");
    WorldObjectModel& wall = Find<WorldObjectCreator>()->Create(
        WorldObjectID::construction_wood_wall_solid, {3, 0, 3}, glm::angleAxis(glm::radians(90.0f), Vector3(0, 1, 0)));
    // Boxes 1 and 2 share one count, while the wall starts again at 1 because constructions have
    // another.
    EXPECT_EQ(second.ID, 2);
    EXPECT_EQ(wall.ID, 1) << "constructions are numbered on their own";
    // Number 2 appears as 48 at the start of the record's name, although UUIDPrefix still returns
    // 2.
    EXPECT_EQ(second.Data()->UUID(), std::string("48") + boxId);
    EXPECT_EQ(second.Data()->UUIDPrefix(), 2);
    // Moved after its creation from x = 20 to 25. The final list must show 25, so the place has to
    // be read from the transform when the island is left, not remembered from Create.
    second.GetTransform().SetPosition({25, 1, 0}); // as if it had been pushed

    GoTo(EnvironmentSceneID::Church);
    EXPECT_THAT(Boxes(), ElementsAre());
    // Gets number 3 although the church has no other box: the count runs on across scenes.
    Box({40, 0, 0}, "a candle");
    Save();
    // The first box stands on the island, which is no longer loaded, and its contents must be
    // written all the same.
    EXPECT_TRUE(HasFile(std::string("47") + itemsId));
    RestartGame();
    // The game resumes in the church, where it was saved, so just the candle is there until the
    // player travels.
    EXPECT_THAT(Boxes(), ElementsAre("3: a candle at 40"));

    GoTo(EnvironmentSceneID::MainIsland);
    EXPECT_THAT(Boxes(), ElementsAre("1: an axe at 10", "2: wood at 25"));
    const auto walls = Find<WorldObjectsModel>()->SaveableObjectModels[WorldObjectID::construction_wood_wall_solid];
    ASSERT_EQ(walls.size(), 1u);
    const Transform& place = walls[0]->GetTransform();
    EXPECT_EQ(walls[0]->Data()->UUID(), std::string("47") + wallId);
    EXPECT_NEAR(place.EulerAngles().y, 90, 0.01f);
    EXPECT_EQ(place.LocalScale(), Vector3(2, 2, 2));
    EXPECT_EQ(place.Parent()->Name(), "WorldObjects");
    EXPECT_EQ(place.GetGameObject().GetScene()->Name(), "MainIsland");
    // The count continues after the restart: numbers 1 to 3 are taken by the axe, the wood and the
    // candle, whichever scene they are in.
    EXPECT_EQ(Box({0, 5, 0}).ID, 4);
    EXPECT_EQ(log.Count(LogLevel::Exception), 0);
}

TEST_F(WorldObjectsTest, OneBadEntryKeepsNothingElseFromComingBack)
{
    // The curse does no harm yet, since Put runs after the chest was initialized. The three boxes
    // get the numbers 1, 2 and 3.
    for (const char* items : {"rope", "a curse", "stone"})
        Box({10, 0, 0}, items);
    Save();
    std::string list = Files::Read(ListFile());
    // The list is edited as plain text, so this must match the saved JSON to the letter, spaces
    // included. The first added entry has the unknown kind 999 with number 7.
    const std::string good = R"("WorldObjects":[)";
    // The save has a kind from a later version, a number that two objects share, and lists without the names of scenes.
    list.replace(list.find(good), good.size(), good + R"({"WorldObjectID":999,"Ids":[7],"Environments":[1]},)");
    const std::string end = R"(]}],"Index":3)";
    // Shows the whole list if its ending has another form; without this check, replace would throw
    // on the failed search and say less.
    ASSERT_NE(list.find(end), std::string::npos) << list;
    // Number 3 is already the stone box's and is refused for the second object. Number 8 is free,
    // so one bag comes back, although the entry names no scenes.
    list.replace(list.find(end), end.size(), R"(]},{"WorldObjectID":22,"Ids":[3,8]}],"Index":3)");
    Files::Write(ListFile(), list);

    RestartGame();
    EXPECT_THAT(Boxes(), ElementsAre("1: rope at 10", "3: stone at 10"));
    const auto& bags = Find<WorldObjectsModel>()->SaveableObjectModels[WorldObjectID::Bag_Pickup];
    ASSERT_EQ(bags.size(), 1u);
    EXPECT_EQ(bags[0]->ID, 8) << "saved without a scene";
    EXPECT_TRUE(log.Contains("The number 3 was saved for two world objects"));
    EXPECT_TRUE(log.Contains("Error with initialization of worldobjects: 7null @ref"));
    EXPECT_TRUE(log.Contains("Error with initialization of worldobjects: 2"));
    EXPECT_TRUE(log.Contains("the chest is cursed"));
    // Rope and stone make two. The cursed chest threw when its component already existed, so the
    // whole object has to be removed again.
    EXPECT_EQ(application.Scenes().FindObjectsOfType<Chest>(true).size(), 2u) << "nothing half-made stays";

    // The failed object stays in the save, and comes back when it can be loaded.
    EXPECT_EQ(Box({50, 0, 0}, "new").ID, 9);
    // The new box got 9, one more than the bag's 8, even though the list said "Index":3. Taking 4
    // and counting on would in time have reached numbers in use.
    Save();
    const std::string cursed = (saveFolder / (std::string("48") + itemsId)).string();
    std::string file = Files::Read(cursed);
    // Replaces the 7 characters of "a curse", so the chest no longer throws when number 2 is
    // loaded again.
    file.replace(file.find("a curse"), 7, "a cure");
    Files::Write(cursed, file);
    RestartGame();
    EXPECT_THAT(Boxes(), ElementsAre("1: rope at 10", "2: a cure at 10", "3: stone at 10", "9: new at 50"));
}

TEST_F(WorldObjectsTest, WildNumbersAreRefusedAndKeptAside)
{
    for (const char* items : {"rope", "stone"})
        Box({10, 0, 0}, items);
    Save();
    // Changes the first match in a file whose name starts with the number. The content has to be
    // searched too, because a box has two files with the same start. If nothing matches, FAIL
    // marks the test as failed but leaves just this helper.
    const auto damage = [&](const char* number, const std::string& what, const std::string& by)
    {
        std::string file;
        for (const auto& entry : std::filesystem::directory_iterator(saveFolder))
            if (entry.path().filename().string().starts_with(number) && entry.is_regular_file())
                if (file = Files::Read(entry.path()); file.find(what) != file.npos)
                {
                    file.replace(file.find(what), what.size(), by);
                    Files::Write(entry.path(), file);
                    return;
                }
        FAIL() << what;
    };
    damage("47", R"("Scale":{"x":1.0)", R"("Scale":{"x":1e9)");
    damage("48", R"("Position":{"x":10.0)", R"("Position":{"x":-1e30)");
    RestartGame();
    const auto boxes = Boxes();
    // Both boxes keep their numbers although one of the records of each was refused. The second
    // one's place is not compared, because its saved position is the value that was spoiled.
    ASSERT_EQ(boxes.size(), 2u);
    EXPECT_EQ(boxes[0], "1: rope at 10");
    // One file is set aside for each of the two spoiled records. The empty braces make a default
    // directory iterator, which marks the end.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(saveFolder / "damaged"), {}), 2);
    EXPECT_TRUE(log.Contains("a place that makes no sense"));
}

TEST_F(WorldObjectsTest, DeletedObjectsAreForgottenWithTheirFiles)
{
    WorldObjectModel& broken = Box({10, 0, 0}, "rope");
    WorldObjectModel& hidden = Box({20, 0, 0}, "stone");
    Save();
    // Brings the health from 10 to exactly 0, so the chest dies; the records must go without a
    // call to Delete.
    broken.GetComponent<Chest>()->AdjustHealth(-10);
    // The second box goes the other way: it is inactive when it is deleted, and its records must
    // be removed even so.
    hidden.GetGameObject().SetActive(false);
    hidden.Delete();
    Destroy(hidden.GetGameObject());
    Save();
    for (const char* number : {"47", "48"})
        for (const char* id : {boxId, itemsId})
            EXPECT_FALSE(HasFile(number + std::string(id)));
    // A frame is run before the search, so that destruction which waits for the frame has
    // happened.
    application.RunFrame();
    EXPECT_FALSE(application.Scenes().FindObjectOfType<Chest>(true));
    RestartGame();
    EXPECT_THAT(Boxes(), ElementsAre());
    // Numbers 1 and 2 are not given out again, even though their objects and files are gone.
    EXPECT_EQ(Box({10, 0, 0}).ID, 3);
}

// The game was killed after it wrote an object's record, but before the list that holds its number.
TEST_F(WorldObjectsTest, ANewObjectTakesNothingFromOneThatAKilledGameLeftBehind)
{
    Box({10, 0, 0}, "rope");
    Save();
    // The box's own records stay in the folder, but nothing lists number 1 any more.
    std::filesystem::remove(ListFile());
    RestartGame();
    // This box gets number 1 again and with it the file names of the old one. It is created
    // without items, so any "rope" in the list below would have come from the leftover record.
    Box({30, 0, 0});
    EXPECT_THAT(Boxes(), ElementsAre("1:  at 30"));
    // The second round shows that the leftover was also replaced on disk, not just ignored while
    // this game ran.
    Save();
    RestartGame();
    EXPECT_THAT(Boxes(), ElementsAre("1:  at 30"));
}

TEST_F(WorldObjectsTest, SpawnedObjectsAreNamedAfterTheirSpawnerAndNotListed)
{
    const auto spawn = [this]() -> WorldObjectModel&
    {
        return Find<WorldObjectCreator>()->CreateAsSpawnable(
            WorldObjectID::items_box_wooden_small, {5, 0, 5}, glm::identity<Quaternion>(), {1, 1, 1},
            WorldObjectCreator::SpawnedBy("cave3"));
    };
    spawn().GetComponent<Chest>()->Put("gold");
    EXPECT_THAT(Boxes(), ElementsAre());
    Save();
    // A spawned object has no number in its file name; the spawner's name follows the id instead.
    // The same spawner therefore finds the same record after a restart.
    EXPECT_TRUE(HasFile(itemsId + std::string(".cave3")));
    RestartGame();
    WorldObjectModel& again = spawn();
    EXPECT_EQ(again.GetComponent<Chest>()->Items(), "gold");
    // Zero stands for an object without a number; counted ones start at 1.
    EXPECT_EQ(again.ID, 0);
    // A reference to the model's own map, so the size read after Delete is the current one.
    const auto& spawned = Find<WorldObjectsModel>()->CreatedWorldObjectsModels;
    EXPECT_EQ(spawned.at(WorldObjectID::items_box_wooden_small).size(), 1u);
    again.Delete();
    EXPECT_EQ(spawned.at(WorldObjectID::items_box_wooden_small).size(), 0u);
    Save();
    EXPECT_FALSE(HasFile(itemsId + std::string(".cave3")));
}

// A record's name is a number directly followed by the id, so names are only unique if all ids have the same length.
// The two families number their objects in the same way, so they must not share ids.
TEST_F(WorldObjectsTest, EveryTemplateHasRecordsOfItsOwn)
{
    // Remembers for each record id whether the first template that used it was a construction.
    std::map<std::string, bool> isOfConstruction;
    for (const auto& [number, name] : NamesOf(WorldObjectID()))
    {
        const auto kind = static_cast<WorldObjectID>(number);
        if (kind == WorldObjectID::None || kind == WorldObjectID::deleted)
            continue;
        const Ref<WorldObjectModel> source = (*Find<WorldObjectsProvider>())[kind];
        EXPECT_EQ(source->WorldObjectID(), kind) << name;
        EXPECT_TRUE(source->GetComponent<WorldObjectController>()) << name;
        std::set<std::string> ids;
        for (const auto& record : source->AllRecords())
        {
            const std::string& id = record->UUID();
            // With 32 characters for each id, the digits in front can be told apart from it: a
            // name of 34 characters has a two-digit start.
            EXPECT_TRUE(id.size() == 32 && id.find_first_not_of("0123456789abcdef") == std::string::npos) << name << id;
            EXPECT_TRUE(ids.insert(id).second) << name << " has two records " << id;
            const bool isConstruction = WorldObjectsModel::IsConstructionItem(kind);
            // emplace keeps the first entry and returns it, so a later template with the same id
            // is compared with the first. Two kinds of one family may share an id, because they
            // share a count. A box 1 and a wall 1 with the same id would both claim the file 47
            // plus that id.
            EXPECT_EQ(isOfConstruction.emplace(id, isConstruction).first->second, isConstruction) << name;
        }
    }
}

TEST_F(WorldObjectsTest, AKindWithoutTemplateIsLoggedOnce)
{
    log.Clear();
    // The position and rotation are left empty, since the missing template has to stop the call
    // before it can matter.
    const auto create = [] { Find<WorldObjectCreator>()->Create(WorldObjectID::deleted, {}, {}); };
    EXPECT_THROW(create(), std::out_of_range);
    EXPECT_EQ(log.Lines().size(), 1u);
    // It throws again on the second try, but the log stays at one line, so a spawner that keeps
    // trying would not flood it.
    EXPECT_THROW(create(), std::out_of_range);
    EXPECT_EQ(log.Lines().size(), 1u);
    EXPECT_EQ(Box({5, 0, 0}).ID, 1) << "no number is lost";
}

TEST_F(WorldObjectsTest, ADroppedBagLastsItsTimeOfPlay)
{
    const auto drop = []
    {
        WorldObjectModel& bag =
            Find<WorldObjectCreator>()->Create(WorldObjectID::Bag_Pickup, {9, 0, 0}, glm::identity<Quaternion>());
        // The bag may lie for 120 seconds. The times below add up to this: 50 before the restart,
        // then 69.5 make 119.5, and one more second makes 120.5.
        bag.GetComponent<DestroyItemTimeDelay>()->SetWaitingTime(120);
        return Ref<WorldObjectModel>(bag);
    };
    drop();
    const Ref<WorldObjectModel> kept = drop();
    application.Run(50, 0.1);
    // Stops the timer of the second bag for good. This has to be saved, or the bag would get its
    // timer back from the template after the restart.
    kept->GetComponent<DestroyItemTimeDelay>()->RemoveComponentAndSaveIt();
    GoTo(EnvironmentSceneID::Church);
    Save();
    RestartGame();
    GoTo(EnvironmentSceneID::MainIsland);

    const auto& bags = Find<WorldObjectsModel>()->SaveableObjectModels[WorldObjectID::Bag_Pickup];
    ASSERT_EQ(bags.size(), 2u);
    // At time scale 0 the 100 seconds that follow must not count; if they did, the first bag would
    // be gone before the check.
    Time::SetTimeScale(0);
    application.Run(100, 0.1);
    Time::SetTimeScale(1);
    application.Run(69.5, 0.1);
    EXPECT_EQ(bags.size(), 2u);
    application.Run(1, 0.1);
    ASSERT_EQ(bags.size(), 1u);
    EXPECT_EQ(bags[0]->ID, 2);
    // Longer than the full 120 seconds, so a timer that had merely started afresh on the kept bag
    // would show.
    application.Run(200, 0.1);
    ASSERT_EQ(bags.size(), 1u);
    Save();
    EXPECT_FALSE(HasFile(std::string("47") + timerId));
    // The kept bag still needs its timer record, which holds the news that the timer was removed.
    // It goes when the bag itself is deleted.
    EXPECT_TRUE(HasFile(std::string("48") + timerId));
    bags[0]->Delete();
    Save();
    EXPECT_FALSE(HasFile(std::string("48") + timerId));
}

TEST_F(WorldObjectsTest, ADroppedThingStopsSimulatingAfterAFullWait)
{
    const auto thing = AddObjects(R"([{
        "name": "Thing", "position": [0, 50, 0], "Rigidbody": {}, "SphereCollider": {},
        "DisablePhysicsAfterTime": {"_disableDelay": 2, "_rigidbody": "."}
    }])")[0];
    const auto body = thing->GetComponent<Rigidbody>();
    application.Run(1.5, 0.1);
    // Switching the thing off and on starts the wait of 2 seconds again. After another 1.5
    // seconds, 3 in all, the body still moves; 0.7 more make 2.2 since the switch, and it stops.
    thing->SetActive(false);
    thing->SetActive(true);
    application.Run(1.5, 0.1);
    EXPECT_FALSE(body->IsKinematic());
    application.Run(0.7, 0.1);
    EXPECT_TRUE(body->IsKinematic());
}

TEST_F(WorldObjectsTest, AnObjectCreatedAtTheOriginIsReported)
{
    // A box at x = 1 is far enough from the origin. The next one has all three coordinates between
    // -1 and 1 and is reported, so the check covers the surroundings of the origin and not just
    // exact zeros.
    Box({1, 0, 0});
    EXPECT_FALSE(log.Contains("Null coorditane"));
    Box({0.5f, -0.9f, 0.2f});
    EXPECT_TRUE(log.Contains("Null coorditane spawn items_box_wooden_small"));
}

TEST_F(WorldObjectsTest, ADecorationShowsOnceEnoughMedallionsAreFound)
{
    const auto medallions = Find<MedallionsModel>();
    medallions->SetCollected("cave");
    const auto statue = AddObjects(R"([{
        "name": "Statue", "UnlockableDecoration": {"_medalionsNeeded": 2, "_view": "./View"},
        "children": [{"name": "View"}]
    }])")[0]
                            ->GetTransform()
                            .Find("View");
    const auto isShown = [&] { return statue->GetGameObject().IsActiveSelf(); };
    // The statue was added after the environment had loaded, so this is called by hand to let the
    // decoration react.
    Find<PlayerScenesModel>()->OnEnvironmentLoaded();
    // The same medallion a second time must not count as two; "tower" is the second different one
    // and reaches the 2 needed.
    medallions->SetCollected("cave");
    EXPECT_FALSE(isShown());
    medallions->SetCollected("tower");
    EXPECT_TRUE(isShown());
}
