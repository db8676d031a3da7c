/*
 * Checks what worn equipment does for the player: it raises the limits of health and stamina,
 * wears down with hits and revivals, and stops helping once broken. Wear() puts a piece into its
 * slot, and the tests then act through the damage receiver or the death model and read the health
 * model or the piece itself.
 */
#include "control/combat/DamageReceivers.h"
#include "control/ControlTest.h"
#include "items/containers/InventoryEquipmentModel.h"
#include "items/definitions/ItemsDB.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "vitals/stamina/PlayerStaminaModel.h"

using namespace Game;
using namespace Game::Models;

namespace
{
class EquipmentTest : public ControlTest
{
protected:
    // The slot comes from the item's own category. Durability is set before the piece is put on,
    // and the returned pointer shares the worn item, so a test can still read it after it was
    // removed.
    std::shared_ptr<SavableItem> Wear(const char* name, float durability = 50)
    {
        const auto item = Share<SavableItem>(ItemsDB::Instance().GetItem(name), 1);
        item->GetProperty(ItemProperty::Name::Durability)->Float = {durability, 50};
        const auto model = Find<InventoryEquipmentModel>();
        model->ItemsContainer().SetItem(
            model->GetSlotIdByCategory(item->GetProperty(ItemProperty::Name::EquipmentCategory)->EquipmentCategory),
            item);
        return item;
    }
    static float Durability(SavableItem& item)
    {
        return item.GetProperty(ItemProperty::Name::Durability)->Float.Current;
    }
    void Hit() { player->GetComponent<PlayerDamageReceiver>()->OnTakeDamage(1, {}); }
};
} // namespace

TEST_F(EquipmentTest, WornEquipmentHelpsUntilItBreaks)
{
    const auto health = Find<PlayerHealthModel>();
    const auto head = Wear("equipment_sailor_head");
    const auto chest = Wear("equipment_sailor_chest", 1);
    EXPECT_EQ(health->HealthMax(), 110);
    EXPECT_EQ(Find<PlayerStaminaModel>()->StaminaMax(), 110);
    // The third piece adds 20 for the whole set to the 110 from before.
    Wear("equipment_sailor_shoes");
    EXPECT_EQ(health->HealthMax(), 130); // the set is complete

    // The scripted number makes the hit fall on the chest piece, whose single point of durability
    // is used up. Its own 10 and the 20 of the set go together, so 130 becomes 100.
    application.GetRandom().Script({1});
    Hit();
    EXPECT_TRUE(chest->IsBroken());
    EXPECT_EQ(Durability(*head), 50);
    EXPECT_EQ(health->HealthMax(), 100);
}

TEST_F(EquipmentTest, ARevivalWearsEachPieceAndRemovesIrreparableOnes)
{
    const auto head = Wear("equipment_sailor_head", 10), chest = Wear("equipment_sailor_chest");
    const auto shoes = Wear("equipment_sailor_shoes");
    head->GetProperty(ItemProperty::Name::RepairCount)->Int.Current = 0;
    // The first step of a revival costs nothing. Revival() itself takes 15 from the pieces, so 10
    // becomes -5, not zero, and 50 becomes 35. The head piece, with no repairs left, is then taken
    // off.
    Find<PlayerDeathModel>()->PrelimRevival();
    EXPECT_EQ(Durability(*head), 10);
    Find<PlayerDeathModel>()->Revival();
    EXPECT_FLOAT_EQ(Durability(*head), -5);
    EXPECT_EQ(Durability(*chest), 35);
    EXPECT_EQ(Durability(*shoes), 35);
    EXPECT_EQ(Find<InventoryEquipmentModel>()->GetAllEquipedItems().size(), 2u);
}
