/*
 * Checks that blows on a mineable object turn into loot in whole units, that the object ends when
 * it is used up, and that it is full again when it is reused. The fixture listens to the floating
 * drops and notes each stack as text such as "Wood 3". Hit empties that list, strikes, and runs
 * one frame before it returns the list, so drops that came later would be missed.
 */
#include "world/mineables/MineableObject.h"

#include "core/CoreScene.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "items/definitions/SavableItem.h"
#include "items/windows/ItemPopups.h"
#include "items/world/DropModels.h"
#include "services/statistics/StatisticsModel.h"
#include "world/mineables/ResourcesExtractionModel.h"

using namespace Sundrift;
using namespace Game::Models;
using testing::ElementsAre;
using testing::IsEmpty;

namespace
{
class MineableObjectTest : public CoreScene, public Object
{
protected:
    MineableObjectTest() { Find<DropItemModel>()->OnItemDropFloating.Add(this, &MineableObjectTest::OnDrop); }
    Ref<GameObject> OnDrop(DropItemModel::Item item, const Vector3&, bool, bool)
    {
        _drops.push_back(item->Name() + " " + std::to_string(item->Count()));
        return {};
    }
    // The loot of the next blow.
    std::vector<std::string> Hit(const Ref<MineableObject>& object, const std::vector<ExtractionSetting>& tool)
    {
        _drops.clear();
        object->OnToolHit({}, {}, tool);
        application.RunFrame();
        return _drops;
    }

private:
    std::vector<std::string> _drops;
};

constexpr ExtractionSetting Axe{ToolPurpose::CutWood, 3};
constexpr ExtractionSetting Pickaxe{ToolPurpose::BreakRocks, 1};
} // namespace

TEST_F(MineableObjectTest, GivesWhatItLosesInWholeUnitsUntilOnlyAStumpIsLeft)
{
    const auto root = AddObjects(R"([{"name": "Tree", "position": [5, 0, 0], "rotation": [0, 90, 0],
        "MineableTree": {
            "_root": ".", "m_Loot": {"m_ItemName": "Wood"}, "_amountResources": 10,
            "m_DestroyedObject": "Rock1", "_offsetObjectDestroyed": [0, 0, 1]}}])")
                          .front();
    const Ref<MineableObject> tree = root->GetComponent<MineableObject>();
    EXPECT_THAT(Hit(tree, {Pickaxe}), IsEmpty());
    EXPECT_EQ(tree->Amount(), 10);
    // Ten units are 3 + 3 + 3 + 1, yet the last blow also gives a full 3, which is why twelve are
    // counted below.
    for (int blow = 1; blow <= 4; ++blow)
    {
        ASSERT_TRUE(root);
        // The pickaxe doesn't fit wood and is passed over, the axe gives its 3, and the setting of
        // 100 after it adds nothing: the first that fits is used.
        EXPECT_THAT(Hit(tree, {Pickaxe, Axe, {ToolPurpose::CutWood, 100}}), ElementsAre("Wood 3"));
    }
    EXPECT_FALSE(root);
    EXPECT_EQ(Find<StatisticsModel>()->GatheredResources(), 12u);
    // The offset of 1 m along z is turned with the tree by 90 degrees about y, so it points along
    // x: 5 + 1 = 6.
    const auto remains = Physics::OverlapSphere({6, 0, 0}, 0.1f);
    ASSERT_EQ(remains.size(), 1u);
    EXPECT_EQ(remains.front()->GetGameObject().Tag(), "Rock");
    EXPECT_NEAR(Math::Distance(remains.front()->GetTransform().Position(), {6, 0, 0}), 0, 0.001);
}

TEST_F(MineableObjectTest, GivesNothingForPartsOfAUnitAndStacksForMany)
{
    const auto objects = AddObjects(R"([
        {"name": "Small", "MineableStone": {"_toolPurpose": "BreakRocks", "m_Loot": {"m_ItemName": "Stone"}, "_amountResources": 1}},
        {"name": "Huge", "MineableStone": {"_toolPurpose": "BreakRocks", "m_Loot": {"m_ItemName": "Stone"}, "_amountResources": 200}}
    ])");
    const auto small = objects[0]->GetComponent<MineableObject>();
    const std::vector<ExtractionSetting> weak{{ToolPurpose::BreakRocks, 0.4f}};
    // Parts of a unit add up over the blows: 0.4, 0.8, then 1.2, of which one whole unit is given.
    EXPECT_THAT(Hit(small, weak), IsEmpty());
    EXPECT_THAT(Hit(small, weak), IsEmpty());
    EXPECT_THAT(Hit(small, weak), ElementsAre("Stone 1"));

    const auto huge = objects[1]->GetComponent<MineableObject>();
    // The modifier multiplies the rate, 1 * 120, and the loot is split into stacks of at most 50.
    Find<ResourcesExtractionModel>()->SetModifier(ToolPurpose::BreakRocks, 120);
    EXPECT_THAT(Hit(huge, {Pickaxe}), ElementsAre("Stone 50", "Stone 50", "Stone 20"));
    Find<ResourcesExtractionModel>()->RemoveModifier(ToolPurpose::BreakRocks);
    EXPECT_THAT(Hit(huge, {Pickaxe}), ElementsAre("Stone 1"));
}

TEST_F(MineableObjectTest, OnACreatureIsFullAgainWhenThePoolGivesItOut)
{
    const auto creature = AddObjects(R"([{"name": "Boar", "components": [
        {"type": "ObjectResetter"},
        {"type": "MineableEnemy", "_root": ".", "m_Loot": {"m_ItemName": "Wood"}, "_intialAmountResources": 3}]}])")
                              .front();
    const auto body = creature->GetComponent<MineableObject>();
    // One blow of 3 takes all there is and switches the creature off instead of destroying it;
    // switching it on must be enough to fill it again.
    for (int life = 1; life <= 2; ++life)
    {
        EXPECT_THAT(Hit(body, {Axe}), ElementsAre("Wood 3"));
        EXPECT_FALSE(creature->IsActiveSelf());
        creature->SetActive(true);
    }
}

TEST_F(MineableObjectTest, CanOfferALargerBag)
{
    application.Run(0.5);
    const auto rock = AddObjects(R"([{"name": "Rock", "MineableObject": {}}])")[0]->GetComponent<MineableObject>();
    const auto popups = [this]
    { return application.Scenes().FindObjectsOfType<Game::Views::InventoryIsFillPopupView>().size(); };
    EXPECT_EQ(popups(), 0u);
    // Asking twice in a frame must open one popup, not two.
    rock->OfferMoreSpace();
    rock->OfferMoreSpace();
    application.RunFrame();
    EXPECT_EQ(popups(), 1u);
}
