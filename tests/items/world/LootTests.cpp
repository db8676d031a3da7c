/*
 * Fills chests by the rules in their JSON and checks what they hold when they are opened, saved,
 * reused, emptied and filled again. Random choices that matter come from scripted draws, and time
 * comes from running frames or from setting the device's clock. Saved contents belong to the
 * chest's uuid, which these tests share, so a second chest with the same uuid takes up where the
 * first one ended unless the storage is cleared.
 */
#include "core/CoreScene.h"
#include "engine/device/Device.h"
#include "engine/render/Outline.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemDatabase.h"
#include "items/definitions/ItemsDB.h"
#include "items/world/LootObject.h"
#include "persistence/StorageModel.h"
#include "ui/views/ViewsSystem.h"

using namespace Game;
using testing::ElementsAre;

namespace
{
class LootTest : public CoreScene
{
protected:
    Ref<LootObject> Chest(const std::string& cells)
    {
        // The fixed uuid makes chests built one after the other the same chest to the storage. The
        // entry "." names the object's own MeshRenderer as its single renderer.
        return AddObjects(
                   R"([{"name": "Chest", "MeshRenderer": {}, "LootObject": {
            "_data": {"_uuid": "5c9c2d0e1f5a4b0d8a3f6e7c8b9a0d1e"}, "isSavable": true, "_renderers": ["."],
            "_cellsSettings": )" +
                   cells + "}}]")
            .front()
            ->GetComponent<LootObject>();
    }
    static std::vector<std::string> Contents(LootObject& chest)
    {
        std::vector<std::string> contents;
        for (const auto& cell : chest.ItemsContainer().Cells())
            contents.push_back(
                cell->IsHasItem() ? std::to_string(cell->Item()->Count()) + " " + cell->Item()->Name() : "");
        return contents;
    }
    std::vector<std::string> Opened(const std::string& cells)
    {
        const Ref<LootObject> chest = Chest(cells);
        chest->SetEnabled(false); // while the window is closed
        chest->Open();
        const auto contents = Contents(*chest);
        DestroyNow(chest->GetGameObject());
        return contents;
    }
};
} // namespace

TEST_F(LootTest, EachCellGetsAnItemByItsRule)
{
    const struct
    {
        // Draws are used in the order of the cells: with {1, 0} the first takes entry 1, Stone
        // with its own count 7, and the second entry 0, Wood, which falls back on the cell's count
        // 3. A count of 99 is cut to 50. An item that is already in the chest isn't given again,
        // so the second wood cell stays empty.
        const char* cells;
        std::vector<Random::Draw> draws;
        std::vector<std::string> contents;
    } cases[] = {
        {R"([{}, {"_generatorType": "ConcreteItem", "_itemName": "no such thing"}])", {}, {"", ""}},
        {R"([{"_generatorType": "ConcreteItem", "_itemName": "Wood", "_countType": "Count", "_count": 99},
             {"_generatorType": "ConcreteItem", "_itemName": "Wood"}])",
         {},
         {"50 Wood", ""}},
        {R"([{"_generatorType": "ConcreteItem", "_itemName": "medical_bandage", "_countType": "PercentOfMaxStack", "_countPercent": 0.25}])",
         {},
         {"2 medical_bandage"}},
        {R"([{"_generatorType": "ConcreteItem", "_itemName": "tool_hook", "_countType": "PercentOfMaxStack", "_countPercent": 0.5}])",
         {},
         {"1 tool_hook"}},
        {R"([{"_generatorType": "ConcreteItem", "_itemName": "Stone", "_countType": "RandomFromRange", "_countMin": 0, "_countMax": 2},
             {"_generatorType": "ConcreteItem", "_itemName": "Wood", "_countType": "RandomFromRange", "_countMin": 0, "_countMax": 2}])",
         {0, 2},
         {"", "2 Wood"}},
        {R"([{"_generatorType": "RandomFromItems", "_countType": "Count", "_count": 3, "_itemSettings": [
                {"item": "Wood"}, {"item": "Stone", "countId": "Count", "count": 7}]},
             {"_generatorType": "RandomFromItems", "_countType": "Count", "_count": 3, "_itemSettings": [
                {"item": "Wood"}, {"item": "Stone", "countId": "Count", "count": 7}]}])",
         {1, 0},
         {"7 Stone", "3 Wood"}},
        {R"([{"_generatorType": "RandomFromCategory", "_categoryName": "Components"},
             {"_generatorType": "RandomFromCategory", "_categoryName": "Components"},
             {"_generatorType": "RandomFromCategories", "_categoryName": "Event,Currency"}])",
         {3, 2, 2},
         {"1 component_gear", "1 component_spring", "1 bottle_with_treasure"}},
        {R"([{"_generatorType": "RandomFromCategories", "_categoryName": "Tools, Weapons"}])",
         {0},
         {"1 tool_hook"}}, // not the bare hand
    };
    for (const auto& [cells, draws, contents] : cases)
    {
        for (const Random::Draw& draw : draws)
            application.GetRandom().Script({draw});
        EXPECT_EQ(Opened(cells), contents) << cells;
        // The cases share one uuid, so contents kept from one case could otherwise turn up in the
        // next.
        Find<Core::Storage::StorageModel>()->ClearAll();
    }
}

TEST_F(LootTest, ItemsTakenFromAChestStayTaken)
{
    const std::string cells = R"([{"_generatorType": "ConcreteItem", "_itemName": "Wood"},
                                  {"_generatorType": "ConcreteItem", "_itemName": "Stone"}])";
    Ref<LootObject> chest = Chest(cells);
    chest->SetEnabled(false);
    chest->Open();
    // From here the storage has both items. The removal that follows isn't written yet when the
    // chest is reset, and it must still count on the next opening.
    Find<Core::Storage::StorageModel>()->SaveChanged();
    chest->ItemsContainer().ClearCell(0);
    chest->ResetObject(); // reused from its pool before the change was written
    chest->Open();
    EXPECT_THAT(Contents(*chest), ElementsAre("", "1 Stone"));

    // Now the removal is written, and a newly built chest must read it instead of filling itself
    // by its rules again.
    Find<Core::Storage::StorageModel>()->SaveChanged();
    DestroyNow(chest->GetGameObject());
    chest = Chest(cells);
    chest->SetEnabled(false);
    chest->Open();
    EXPECT_THAT(Contents(*chest), ElementsAre("", "1 Stone"));
}

TEST_F(LootTest, AnEmptyChestLosesItsOutline)
{
    const Ref<LootObject> chest = Chest(R"([{"_generatorType": "ConcreteItem", "_itemName": "Wood"}])");
    GameObject& object = chest->GetGameObject();
    object.AddComponent<Outline>();
    chest->SetEnabled(false);
    chest->Open();
    chest->Close();
    // There is still wood inside, so closing keeps the renderer. Once the cell is cleared, closing
    // drops it together with the outline.
    EXPECT_EQ(chest->GetRenderers().size(), 1u);
    chest->ItemsContainer().ClearCell(0);
    chest->Close();
    application.RunFrame();
    EXPECT_TRUE(chest->GetRenderers().empty());
    EXPECT_FALSE(object.GetComponent<Outline>());
    chest->ResetObject();
    EXPECT_EQ(chest->GetRenderers().size(), 1u);
}

TEST_F(LootTest, AnEmptiedCellIsFilledAgainWhileThePlayerWatchesOrIsAway)
{
    const auto open = [this]
    {
        const auto chest = AddObjects(R"([{"name": "Chest", "components": [
            {"type": "LootObject", "_data": {"_uuid": "5c9c2d0e1f5a4b0d8a3f6e7c8b9a0d1e"}, "isSavable": true, "_cellsSettings": [
                {"_generatorType": "ConcreteItem", "_itemName": "Wood"}, {"_generatorType": "ConcreteItem", "_itemName": "Stone"}]},
            {"type": "LootRespawnObject", "_data": {"_uuid": "6c9c2d0e1f5a4b0d8a3f6e7c8b9a0d1e"}, "_lootObject": ".", "_intervalRespawn": 600}]}])")
                               .front()
                               ->GetComponent<LootObject>();
        chest->Open();
        return chest;
    };
    const auto close = [](const Ref<LootObject>& chest)
    { Views::ViewsSystem::Instance()->Hide(chest->InventoryLootView()); };
    const auto wait = [this](float seconds)
    {
        Find<Core::Storage::StorageModel>()->SaveChanged();
        // The moment is reckoned before the restart and set after it, so the new run begins the
        // given seconds later.
        const DateTime then = Device::Current().UtcNow() + TimeSpan::FromSeconds(seconds);
        Restart();
        Device::Current().SetUtcNow(then);
    };
    auto chest = open();
    chest->ItemsContainer().ClearCell(0);
    // The interval is 600 seconds: after 590 the cell is still empty, and with 11 more, 601 in
    // all, the wood is back though the window is open.
    application.Run(590, 1);
    EXPECT_THAT(Contents(*chest), ElementsAre("", "1 Stone"));
    application.Run(11, 1);
    EXPECT_THAT(Contents(*chest), ElementsAre("1 Wood", "1 Stone"));

    chest->ItemsContainer().ClearCell(1);
    close(chest);
    wait(300);
    chest = open();
    EXPECT_THAT(Contents(*chest), ElementsAre("1 Wood", ""));
    close(chest);
    // 300 and 301 seconds make 601, so looking into the chest in between must not start the wait
    // again.
    wait(301);
    EXPECT_THAT(Contents(*open()), ElementsAre("1 Wood", "1 Stone"));
}

TEST_F(LootTest, ACellThatCameBackEmptyWaitsAndOneWithoutAChoiceDoesNot)
{
    const auto chest = AddObjects(R"([{"name": "Chest", "components": [
        {"type": "LootObject", "_data": {"_uuid": "5c9c2d0e1f5a4b0d8a3f6e7c8b9a0d1e"}, "_cellsSettings": [
            {"_generatorType": "ConcreteItem", "_itemName": "Wood", "_countType": "RandomFromRange", "_countMin": 0, "_countMax": 2},
            {"_generatorType": "ConcreteItem", "_itemName": "Stone"}, {"_generatorType": "ConcreteItem", "_itemName": "Stone"}]},
        {"type": "LootRespawnObject", "_data": {"_uuid": "6c9c2d0e1f5a4b0d8a3f6e7c8b9a0d1e"}, "_lootObject": ".", "_intervalRespawn": 600}]}])")
                           .front()
                           ->GetComponent<LootObject>();
    const auto lookInto = [&](bool takesStone = false)
    {
        chest->Open();
        const auto contents = Contents(*chest);
        // The contents were copied before this, so the list returned still shows the stone that is
        // taken.
        if (takesStone)
            chest->ItemsContainer().ClearCell(1);
        Views::ViewsSystem::Instance()->Hide(chest->InventoryLootView());
        application.Run(0.5);
        return contents;
    };
    // As it is filled, as it is opened for the first time, and when its time has come.
    application.GetRandom().Script({0, 0, 2});
    EXPECT_THAT(lookInto(), ElementsAre("", "1 Stone", ""));
    EXPECT_THAT(lookInto(true), ElementsAre("", "1 Stone", ""));
    // With the first stone gone, cell 2 gets its own by the next opening, without the wait. Cell 1
    // stays empty even after 601 seconds, since the stone is now in cell 2.
    EXPECT_THAT(lookInto(), ElementsAre("", "", "1 Stone"));
    Device::Current().SetUtcNow(Device::Current().UtcNow() + TimeSpan::FromSeconds(601));
    EXPECT_THAT(lookInto(), ElementsAre("2 Wood", "", "1 Stone"));
}
