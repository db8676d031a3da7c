/*
 * Checks how a worn-out item is mended: over time by RepairingItemsModel, at once by a purchase,
 * or with a click on the view that goes with the hot bar. The tests build an item with Broken,
 * hand it to a model or the popup, let time pass with application.Run and read its properties
 * again. Model and test hold the same object, so a finished repair shows on the test's own
 * pointer. After Restart, models and items are looked up anew instead of using what was fetched
 * before.
 */
#include "core/CoreScene.h"
#include "core/ids/PurchaseID.h"
#include "engine/time/Time.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemsDB.h"
#include "items/repair/RepairingItemsModel.h"
#include "items/repair/RepairViews.h"
#include "items/service/Currencies.h"
#include "items/service/InventoryOperationsModel.h"
#include "persistence/StorageModel.h"
#include "services/purchases/PurchasesModel.h"

using namespace Game;
using namespace Game::Models;
using namespace Game::Views;

namespace
{
// Stands in for an advert or the shop, and answers when the test tells it to.
class SlowShop : public Purchases::PurchaserBase
{
public:
    bool IsCanPurchase() const override { return true; }
    // Keeps just the latest callback, so a second purchase would replace the first. The buyer
    // hears nothing until the test calls answer.
    void Purchase(Purchases::PurchaseCallback callback) override { answer = std::move(callback); }
    Purchases::PurchaseCallback answer;
};
REGISTER_TYPE(SlowShop)

class RepairTest : public CoreScene
{
protected:
    RepairTest() { application.Run(0.1); }

    // Sets current and full values itself, so that the expected numbers don't hang on the
    // definition of the item. Both pairs are {current, full}: durability 0 of 80, and 3 repairs
    // left of 3 unless the caller says otherwise.
    static std::shared_ptr<SavableItem> Broken(float full = 80, int repairs = 3)
    {
        auto axe = Share<SavableItem>(ItemsDB::Instance().GetItem("tool_hatchet_stone"), 1);
        axe->GetProperty("Durability")->Float = {0, full};
        axe->GetProperty("Repair count")->Int = {repairs, 3};
        return axe;
    }
    static float Durability(SavableItem& item) { return item.GetProperty("Durability")->Float.Current; }
    static int RepairsLeft(SavableItem& item) { return item.GetProperty("Repair count")->Int.Current; }
    // The item is set before the popup is shown, and the half second gives the popup time to
    // appear.
    Ref<RepairView> OpenPopup(const std::shared_ptr<SavableItem>& item)
    {
        Find<RepairViewModel>()->SetItem(item);
        Find<InventoryRepairingModel>()->ShowRepairPopup();
        application.Run(0.5);
        return Shown<RepairView>();
    }
    // Gives an empty reference if the scene has no such view, so the result also serves as a check
    // that a popup has closed.
    template <class V>
    static Ref<V> Shown()
    {
        return SceneManager::Current().FindObjectOfType<V>();
    }
    static int Count(std::string_view name) { return Find<InventoryOperationsModel>()->GetItemCount(name); }
};
} // namespace

TEST_F(RepairTest, RepairsRunSideBySideWhileTimeStands)
{
    // A first repair restores four fifths of the full durability, a second one three fifths. So
    // 150.7 gives 120.56, which loses its fraction and becomes 120, while 80 with one of three
    // repairs already used gives 48.
    const auto axe = Broken(150.7f), other = Broken(80, 2);
    axe->GetProperty("Repair time")->Float.Default = 30;
    other->GetProperty("Repair time")->Float.Default = 60;
    const auto repairs = Find<RepairingItemsModel>();
    repairs->AddItem(axe);
    repairs->AddItem(other);
    // Repairs must not depend on the scaled game time. The checks lie half a second around the
    // marks: 29.5 and 30.5 for the axe's 30 seconds, then 60.5 for the other's 60.
    Time::SetTimeScale(0);
    application.Run(29.5);
    EXPECT_EQ(Durability(*axe), 0);
    application.Run(1);
    EXPECT_EQ(Durability(*axe), 120);
    EXPECT_EQ(RepairsLeft(*axe), 2);
    EXPECT_FALSE(repairs->TryFindRepairItemInfo(*axe));
    EXPECT_EQ(Durability(*other), 0);
    application.Run(30);
    EXPECT_EQ(Durability(*other), 48); // each repair restores less
}

TEST_F(RepairTest, ARepairGoesOnAfterARestartWhereverTheItemLies)
{
    ItemsContainer& inventory = Find<InventoryModel>()->ItemsContainer();
    inventory.RemoveAllItems();
    Find<Core::Storage::StorageModel>()->SaveChanged();
    const auto axe = Broken();
    inventory.SetItem(2, axe);
    Find<RepairingItemsModel>()->AddItem(axe); // takes 20 seconds
    application.Run(15);
    // The hot bar gets a copy, not the same object, so the repair can't be found again by the
    // item's address or by its old cell.
    inventory.SetItem(2, nullptr);
    Find<HotBarModel>()->ItemsContainer().SetItem(3, Share<SavableItem>(*axe)); // as if it had lain on the ground
    Find<Core::Storage::StorageModel>()->SaveChanged();
    Restart();
    application.Run(0.1);

    const std::shared_ptr<SavableItem> item = Find<HotBarModel>()->ItemsContainer().GetItem(3);
    const auto repair = Find<RepairingItemsModel>()->TryFindRepairItemInfo(*item);
    ASSERT_TRUE(repair);
    EXPECT_EQ(repair->AllTime, 20);
    // 20 seconds less the 15 that ran before the restart leave 5. The margin allows for the short
    // run after it.
    EXPECT_NEAR(repair->RemainingTime, 5, 0.2);
    application.Run(5.2);
    EXPECT_EQ(Durability(*item), 64);
    EXPECT_EQ(RepairsLeft(*item), 1) << "of the two that its kind has since the restart";
    // The time left belongs to a running repair, so a mended item must not keep the property.
    EXPECT_FALSE(item->HasProperty(ItemProperty::Name::RepairTimeLeft));
}

TEST_F(RepairTest, AnItemOfAnOldSaveGetsTheNewPropertiesOfItsKind)
{
    ItemsContainer& inventory = Find<InventoryModel>()->ItemsContainer();
    const auto axe = Broken();
    // Durability keeps its 0, so the item must still be broken after loading, while the missing
    // count comes from its kind: 2, not the 3 that Broken had set.
    std::erase_if(axe->CurrentPropertyValues, [](const auto& value) { return value->Name.starts_with("Repair"); });
    inventory.SetItem(2, axe);
    Find<Core::Storage::StorageModel>()->SaveChanged();
    Restart();
    application.Run(0.1);
    SavableItem& item = *Find<InventoryModel>()->ItemsContainer().GetItem(2);
    EXPECT_TRUE(item.IsBroken());
    EXPECT_EQ(RepairsLeft(item), 2);
}

TEST_F(RepairTest, MaterialsAreTakenOnlyIfAllAreThere)
{
    const auto axe = Broken();
    Find<InventoryModel>()->ItemsContainer().RemoveAllItems();
    Find<InventoryOperationsModel>()->AddItemToPlayer("Wood", 5); // it needs 0.3 of 6 wood and 4 stone
    Ref<RepairView> popup = OpenPopup(axe);
    Click(popup, "Panel/Materials/Inactive");
    // Called directly as well as clicking the inactive part: by neither way may the wood be taken
    // while the stone is lacking.
    popup->RepairWatch();
    EXPECT_EQ(Count("Wood"), 5);
    popup->Close();
    application.Run(0.5);

    // 0.3 of 6 wood is 1.8 and 0.3 of 4 stone is 1.2, and both are rounded up to 2. That leaves 3
    // of the 5 wood and uses up the stone exactly.
    Find<InventoryOperationsModel>()->AddItemToPlayer("Stone", 2);
    popup = OpenPopup(axe);
    Click(popup, "Panel/Materials/Button");
    EXPECT_EQ(Count("Wood"), 3);
    EXPECT_EQ(Count("Stone"), 0);
    // Paying with materials starts a timed repair instead of mending at once, and the popup then
    // closes by itself.
    EXPECT_TRUE(Find<RepairingItemsModel>()->TryFindRepairItemInfo(*axe));
    application.Run(0.5);
    EXPECT_FALSE(Shown<RepairView>());
}

TEST_F(RepairTest, ALatePurchaseMendsTheItemItWasMadeFor)
{
    const Ref<SlowShop> shop = AddObjects(R"([{"SlowShop": {}}])").front()->GetComponent<SlowShop>();
    Find<PurchasesModel>()->PurchasersProvider()->Set(PurchaseID::RepairItemLowGold01, shop);
    const auto first = Broken(), second = Broken();
    Ref<RepairView> popup = OpenPopup(first);
    Click(popup, "Panel/AtOnce/Button");
    popup->Close();
    application.Run(0.5);
    // The popup now holds another item while the first purchase is still unanswered. The answer
    // must reach the item that the purchase began with, and must not close the popup of the
    // second.
    popup = OpenPopup(second);
    shop->answer(PurchaseResult::Successfully);
    EXPECT_EQ(Durability(*first), 64);
    EXPECT_EQ(Durability(*second), 0);
    application.Run(0.5);
    EXPECT_TRUE(Shown<RepairView>());
}

TEST_F(RepairTest, ABrokenToolInHandIsMendedFromTheHotBar)
{
    Find<CoinsModel>()->Adjust(100);
    const auto hotBar = Find<HotBarModel>();
    const auto axe = Broken();
    hotBar->ItemsContainer().SetItem(2, axe);
    hotBar->Equp(2);
    application.Run(0.1);
    ASSERT_TRUE(Shown<HotRepairingView>());
    Click(Shown<HotRepairingView>());
    EXPECT_EQ(Durability(*axe), 64);
    EXPECT_FALSE(Shown<HotRepairingView>());

    // The durability is the same as before, so it is the used-up repairs alone that must keep the
    // offer away.
    hotBar->ItemsContainer().SetItem(2, Broken(80, 0)); // this item can't be repaired again
    hotBar->Equp(2);
    EXPECT_FALSE(Shown<HotRepairingView>());
}
