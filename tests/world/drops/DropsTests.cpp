/*
 * These tests check what comes out of smashed barrels, deleted storage boxes, dug-up places and
 * treasure chests. The fixture hooks itself into two models: floating drops are written down as
 * text in drops, and treasure loot is taken from the list in loot, which a test fills beforehand.
 * A test then strikes, deletes or digs real objects in the running application and compares the
 * records with what lies in the scene. The test of the chest's own loot has to take the loot hook
 * out first.
 */
#include "control/combat/IDamageable.h"
#include "core/CoreScene.h"
#include "core/ids/WorldObjectID.h"
#include "engine/device/Device.h"
#include "items/definitions/ItemsDB.h"
#include "items/world/CoinObjectsModel.h"
#include "items/world/DropModels.h"
#include "items/world/ItemPickup.h"
#include "items/world/LootObject.h"
#include "persistence/StorageModel.h"
#include "services/statistics/StatisticsModel.h"
#include "world/mineables/MineableObjectDiggingPlace.h"
#include "world/objects/WorldObjectCreator.h"
#include "world/treasure/TreasureLootModel.h"

using namespace Game;
using namespace Game::Models;
using testing::ElementsAre;
using testing::IsEmpty;

namespace
{
class DropsTest : public CoreScene, public Object
{
public:
    // Keeps the drop as name and count, so three pieces of Wood become "Wood 3". The empty
    // reference tells the caller that this handler made no object.
    Ref<GameObject> OnDrop(DropItemModel::Item item, const Vector3&, bool, bool)
    {
        drops.push_back(item->Name() + " " + std::to_string(item->Count()));
        return {};
    }
    // The treasure's id is ignored: whoever asks gets fresh items made from loot, and an empty
    // list gives an empty answer.
    TreasureLootModel::Items GiveLoot(TreasureID)
    {
        TreasureLootModel::Items items;
        for (const auto& [name, count] : loot)
            items.push_back(Share<SavableItem>(ItemsDB::Instance().GetItem(name), count));
        return items;
    }

protected:
    DropsTest() { Listen(); }
    void Listen()
    {
        Find<DropItemModel>()->OnItemDropFloating.Add(this, &DropsTest::OnDrop);
        Find<TreasureLootModel>()->OnGetLootItems.Add(this, &DropsTest::GiveLoot);
    }

    // Kept in the order of dropping, which ElementsAre compares as well.
    std::vector<std::string> drops;
    // Item names with their counts. Fill it before anything asks for treasure loot.
    std::vector<std::pair<std::string, int>> loot;
};
} // namespace

TEST_F(DropsTest, ASmashedBarrelGivesJustWhatIsInIt)
{
    loot = {{"coins", 50}, {"blueprints", 2}, {"Wood", 3}};
    const Ref<GameObject> barrel = Find<WorldObjectCreator>()
                                       ->Create(WorldObjectID::loot_container_barrel_red, {5, 0, 5}, {1, 0, 0, 0})
                                       .GetGameObject();
    barrel->GetComponent<IDamageable>()->Damage(15, {});
    EXPECT_THAT(drops, IsEmpty());
    // The first 15 points of damage leave the barrel whole and the second 15 break it. Wood alone
    // goes through the floating drop; the coins and blueprints are thrown as CoinObjects, which
    // are counted below.
    barrel->GetComponent<IDamageable>()->Damage(15, {});
    EXPECT_THAT(drops, ElementsAre("Wood 3"));
    const auto thrown = [&](std::string_view name)
    {
        const auto all = application.Scenes().FindObjectsOfType<CoinObject>();
        return std::ranges::count_if(all, [&](const auto& coin) { return coin->FromName == name; });
    };
    EXPECT_EQ(thrown("RedBarrel"), 50);
    // 50 coins and 2 blueprints make 52 thrown objects, of which 50 bear the barrel's name.
    EXPECT_EQ(application.Scenes().FindObjectsOfType<CoinObject>().size(), 52u);
    EXPECT_EQ(Find<StatisticsModel>()->BarrelsDestroyed(), 1u);
    application.Run(0.1);
    // The reference turns false once the barrel is destroyed. Its broken double takes its place
    // and is gone within the next 11 seconds.
    EXPECT_FALSE(barrel);
    EXPECT_TRUE(application.Scenes().FindByName("BrokenRedBarrel"));
    application.Run(11);
    EXPECT_FALSE(application.Scenes().FindByName("BrokenRedBarrel"));
}

TEST_F(DropsTest, AStorageBoxSpillsItsContentsWhichStay)
{
    const auto box = AddObjects(R"([{"name": "Box", "components": [
        {"type": "WorldObjectModel"},
        {"type": "LootObject", "_data": {"_uuid": "box"}},
        {"type": "LootObjectDeathBoxDropper", "_lootObject": "."}]}])")
                         .front();
    auto& container = box->GetComponent<LootObject>()->ItemsContainer();
    for (const char* item : {"Wood", "Stone"})
        container.AddCell(Share<SavableItem>(ItemsDB::Instance().GetItem(item), 4));
    box->GetComponent<WorldObjectModel>()->Delete();
    // The two cells remain in the container but have been emptied, so nothing is held twice, in
    // the box and in the bags.
    EXPECT_EQ(container.GetEmptyCellsCount(), 2);
    const auto bags = application.Scenes().FindObjectsOfType<ItemPickup>();
    ASSERT_EQ(bags.size(), 2u);
    EXPECT_EQ(bags[0]->ItemToAdd()->Count(), 4);
    // More than 21 minutes in frames of one second: the spilled bags must outlast them.
    application.Run(1300, 1);
    EXPECT_TRUE(bags[0]);
}

TEST_F(DropsTest, TheThirdBlowDigsUpAllAndTheRestIsHiddenForAQuarterOfAnHour)
{
    const auto place = []
    {
        // The fixed _uuid is what ties the place built after the restart to the state saved by the
        // first one.
        return AddObjects(
                   R"([{"name": "Places", "MinebleDiggingPlaceSever": {"data": {"_uuid": "digging"}}, "children": [
            {"template": "DiggingPlace", "name": "Place", "MineableObjectDiggingPlace": {"_dropItmesSettings": [
                {"_generatorType": "ConcreteItem", "_itemName": "Wood", "_countType": "Count", "_count": 2},
                {"_generatorType": "ConcreteItem", "_itemName": "nothing"},
                {"_generatorType": "ConcreteItem", "_itemName": "Stone"}]}}]}])")
            .front()
            ->GetComponentInChildren<MineableObjectDiggingPlace>();
    };
    const auto isShown = [](const auto& dug)
    { return dug->GetTransform().Find("Mound")->GetGameObject().IsActiveSelf(); };
    const std::vector<Sundrift::ExtractionSetting> shovel{{Sundrift::ToolPurpose::Dig, 1}};
    auto spot = place();
    spot->OnToolHit({}, {}, shovel);
    spot->OnToolHit({}, {}, shovel);
    EXPECT_THAT(drops, IsEmpty());
    EXPECT_TRUE(isShown(spot));
    spot->OnToolHit({}, {}, shovel);
    // The entry named "nothing" yields no drop, and Stone, which gives no count, drops once.
    EXPECT_THAT(drops, ElementsAre("Wood 2", "Stone 1"));
    EXPECT_FALSE(isShown(spot));

    Find<Core::Storage::StorageModel>()->SaveChanged();
    // 840 seconds pass while the game is closed and 61 more are played below, 901 in all, just
    // over the 900 of a quarter of an hour. Before those 61 the mound must still be hidden.
    const DateTime then = Device::Current().UtcNow() + TimeSpan::FromSeconds(840);
    Restart();
    Device::Current().SetUtcNow(then);
    spot = place();
    EXPECT_FALSE(isShown(spot));
    application.Run(61, 1);
    EXPECT_TRUE(isShown(spot));
    EXPECT_EQ(spot->Amount(), 3);
}

TEST_F(DropsTest, ATreasureHoldsNothingTwiceAndItsWheelsRollThroughWhatItCouldHold)
{
    application.Run(0.1);
    // With the hook gone the model draws its own loot, which is what this test is about.
    Find<TreasureLootModel>()->OnGetLootItems.Remove(this, &DropsTest::GiveLoot);
    const auto model = Find<TreasureLootModel>();
    for (int i = 0; i < 50; ++i)
    {
        std::set<std::string> names;
        const auto items = model->GetLootItems(TreasureID::TreasureChest);
        // The insertion reports false for a name already in the set, so a second item of the same
        // name fails here.
        for (const auto& item : items)
            EXPECT_TRUE(names.insert(item->Name()).second);
        ASSERT_EQ(items.size(), 4u);
        EXPECT_EQ(model->GetLootItems(TreasureID::BlueBarrel).at(0)->Name(), "coins");
        // The wheel of cell 3 has to show the item that was won exactly once among at least five,
        // or it could seem to stop at the wrong one.
        const auto strip = model->GetSpinItemsList(TreasureID::TreasureChest, 3, items[3]);
        EXPECT_GE(strip.size(), 5u);
        EXPECT_EQ(std::ranges::count(strip, items[3]->Name(), &SavableItem::Name), 1);
        // The names in the last argument are excluded from the new draw.
        const auto other = model->GetCellRespinLootItem(TreasureID::TreasureChest, 3, {items[3]->Name()});
        EXPECT_NE(other->Name(), items[3]->Name());
    }
    EXPECT_TRUE(model->IsCellSpecial(TreasureID::TreasureChest, 3));
    EXPECT_FALSE(model->IsCellSpecial(TreasureID::TreasureChest, 4));
}
