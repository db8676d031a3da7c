#include "control/cameras/CameraSettings.h"
#include "control/ControlTest.h"
#include "control/cursors/CursorIdentifier.h"
#include "control/cursors/TooFar.h"
#include "core/ids/LocalizationKeyID.h"
#include "engine/math/Math.h"
#include "engine/render/Drawing.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/world/DropModels.h"
#include "items/world/PickUpsModel.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/Refusals.h"
#include "ui/views/state/ViewsStateModel.h"
#include "ui/views/ViewsSystem.h"

using namespace Game;
using namespace Game::Models;
using Words = LocalizationKeyID;

namespace
{
class Refusals : public ControlTest
{
protected:
    Refusals() { Find<InventoryModel>()->ItemsContainer().RemoveAllItems(); }
    // What the player reads after he has done something.
    std::string After(const std::function<void()>& deed)
    {
        application.Run(6); // until he may be told the same again
        reader.Last();
        deed();
        application.Run(1); // a blow takes a moment
        return reader.Last();
    }
    std::string AfterClick(int clicks = 1)
    {
        return After(
            [&]
            {
                for (int i = 0; i < clicks; ++i)
                {
                    application.Run(i > 0 ? 1 : 0);
                    Click(MouseButton::Left, Screen::Current().Size() / 2.0f);
                }
            });
    }
    void Hold(const char* item)
    {
        Find<HotBarModel>()->ItemsContainer().SetCell(1, Find<ItemsDB>()->GetItem(item).Id, 1);
        Find<HotBarModel>()->Equp(1);
    }

    RefusalReader reader;
};
} // namespace

// Puts each thing before the player, who has nothing that it wants.
TEST_F(Refusals, WhatWantsSomethingSaysSoToTheKeyAndToAClick)
{
    const std::pair<const char*, Words> cases[] = {
        {R"("template": "DiggingPlace")", Words::Why_Dig},
        {R"("template": "PuzzleDoor", "TriggeredDoorWithChest": {"triggerSettings": [{"trigger": "Skull"}]})",
         Words::Why_Skulls},
        {R"("template": "Grating")", Words::Why_Lever},
        {R"("template": "MineEntrance")", Words::Why_Story},
        {R"("template": "ChurchPortal")", Words::Quest_Item_ChurchKey},
        {R"("template": "WaterfallEntrance")", Words::weapon_bomb_DisplayName},
        {R"("BoxCollider": {}, "CursorIdentifier": {"_cursorID": "ItemsRelatedInteractableCursor"},
            "RequiredItemsObject": {"_ignorSave": true, "requiredItems": [{"Name": "resource_powder", "Amount": 2}]})",
         Words::resource_powder_DisplayName},
    };
    AddObjects(R"([{"template": "SkullButton", "name": "Skull", "position": [30, 0, 30]}])");
    for (const auto& [thing, why] : cases)
    {
        SCOPED_TRACE(thing);
        const auto object = AddObjects("[{" + std::string(thing) + "}]")[0];
        const Ref<Collider> part = object->GetComponentInChildren<CursorIdentifier>()->GetComponent<Collider>();
        object->GetTransform().SetPosition(
            InView(1.2f) - part->GetBounds().center * Vector3(1, 0, 1) - Vector3(0, 1, 0));
        const std::string expected = Find<LocalizationModel>()->GetString(why);
        EXPECT_EQ(After([&] { Tap(Key::E); }), expected);
        EXPECT_EQ(After([&] { Click(MouseButton::Left, Screen::Current().Size() / 2.0f); }), expected);
        DestroyNow(object);
    }
}

TEST_F(Refusals, EachPressInVainTellsOfAnotherMissingItem)
{
    Find<InventoryOperationsModel>()->AddItemToPlayer("resource_rope", 3);
    const auto fire =
        AddObjects(R"([{"BoxCollider": {}, "CursorIdentifier": {"_cursorID": "ItemsRelatedInteractableCursor"},
        "RequiredItemsObject": {"_ignorSave": true, "requiredItems": [
            {"Name": "resource_cloth", "Amount": 1}, {"Name": "resource_rope", "Amount": 3},
            {"Name": "resource_animal_fat", "Amount": 2}]}}])")[0];
    fire->GetTransform().SetPosition(InView(1.2f) - Vector3(0, 1, 0));
    std::string told;
    for (int i = 0; i < 3; ++i)
        told += After([&] { Tap(Key::E); }) + ", ";
    EXPECT_EQ(told, "Cloth, Animal fat, Cloth, ");
}

TEST_F(Refusals, WhatIsTooFarAwayIsOutlinedForAMoment)
{
    AddObjects(R"([{"template": "CampFire", "position": [0.3, 0, 5.7]}])");
    const auto outlines = [] { return Drawing::Current().Outlines().size(); };
    EXPECT_EQ(After([&] { Tap(Key::E); }), Find<LocalizationModel>()->GetString(Words::Why_TooFar));
    EXPECT_GT(outlines(), 0u);
    application.Run(2);
    EXPECT_EQ(outlines(), 0u);
}

TEST_F(Refusals, NobodyIsToldToStepCloserThroughAWall)
{
    const auto fire = AddObjects(R"([{"template": "CampFire", "position": [0.3, 0, 5.7]}])").front();
    const std::pair<float, Words> widths[] = {
        {5, Words::Why_Lever}, {0.5f, Words::Why_TooFar}}; // he walks round a post
    for (const auto& [width, why] : widths)
    {
        const auto wall = AddObjects(R"([{"position": [0, 1, 1.2], "BoxCollider": {}}])").front();
        wall->GetComponent<BoxCollider>()->SetSize({width, 2, 0.3f});
        EXPECT_EQ(
            After([&] { TellTooFar(*fire->GetComponentInChildren<Collider>()); }),
            Find<LocalizationModel>()->GetString(why));
        DestroyNow(wall);
    }
}

TEST_F(Refusals, ABagThatLiesFartherAsideComesBeforeTheTreeAhead)
{
    const auto tree = AddObjects(R"([{"template": "Pine", "position": [0.3, 0, 1.8]}])").front();
    const auto answer = [&] { return After([&] { Tap(Key::E); }); };
    EXPECT_EQ(answer(), Find<LocalizationModel>()->GetString(Words::Why_Wood));
    const auto bag = AddObjects(R"([{"template": "bag_pickup_floating", "position": [-3.2, 0.5, 2]}])").front();
    EXPECT_EQ(answer(), "");
    EXPECT_LT(glm::length((Place() - bag->GetTransform().Position()) * Vector3(1, 0, 1)), 3) << "he goes there";
}

// The first is what he looks at, or past; the second is what he means.
TEST_F(Refusals, TheKeyMeansWhatItIsForRatherThanWhatItNeverUses)
{
    constexpr const char* plot = R"("template": "Tools", "position": [4, 0, -2.5], "rotation": [0, -90, 0])";
    constexpr const char* porch =
        R"("template": "TownHall", "position": [5.2, 0, -3], "rotation": [0, -60, 0], "HouseBuilding": {"data": {"level": 1}},
            "children": [{"name": "1/Yard/Neighbour", "active": false}])";
    struct
    {
        const char *first, *second;
        Words answer; // or None, if a window opens
    } const cases[] = {
        {R"("template": "Palm1", "position": [0.9, 0, 1.8])", R"("template": "CampFire", "position": [3.4, 0, 1.7])",
         Words::None},
        {R"("template": "Palm1", "position": [0.6, 0, 1.8])", R"("template": "CampFire", "position": [3.4, 0, 1.7])",
         Words::Why_Wood},
        {R"("template": "Palm1", "position": [0.9, 0, 1.8])", R"("template": "CampFire", "position": [0.5, 0, -2.2])",
         Words::Why_Behind},
        {R"("template": "Palm1", "position": [0, 0, 1.8])",
         R"("template": "CampFire", "position": [0.5, 0, -2.2], "TokenTarget": {})", Words::None},
        {R"("template": "Barrel", "position": [-0.9, 0, 0.4])",
         R"("template": "loot_container_barrel", "position": [0.3, 0, -0.9])", Words::Why_Smash},
        {R"("template": "CampFire", "position": [0.3, 0, 4.5])",
         R"("template": "Villager", "position": [-1.2, 0, 2.4], "NPCContext": {"_haveTasks": false})", Words::None},
        {R"("template": "CampFire", "position": [1.4, 0, 3.9])",
         R"("template": "DiggingPlace", "position": [0, 0, -0.8])", Words::Why_Dig},
        {plot, R"("position": [0, 0, 40])", Words::Why_AtSide},
        {porch, R"("position": [0, 0, 40])", Words::Why_AtSide},
        {plot, R"("template": "loot_container_barrel", "position": [-1.2, 0, -1.4])", Words::Why_Smash},
    };
    for (const auto& [first, second, answer] : cases)
    {
        SCOPED_TRACE(second);
        const auto things = AddObjects("[{" + std::string(first) + "}, {" + second + "}]");
        EXPECT_EQ(
            After([&] { Tap(Key::E); }), answer == Words::None ? "" : Find<LocalizationModel>()->GetString(answer));
        EXPECT_EQ(Find<ViewsStateModel>()->WindowOrPopupOpened(), answer == Words::None);
        Views::ViewsSystem::Instance()->HideAll();
        for (const auto& thing : things)
            DestroyNow(thing);
        player->SetPosition({0, 0.05f, 0}); // he may have gone to what he meant
    }
}

TEST_F(Refusals, WhoeverStrikesSomebodyWithABombIsToldWhatItIsFor)
{
    Hold("weapon_bomb_small");
    AddObjects(R"([{"template": "animal_chicken", "position": [0, 0, 1.2]}])");
    EXPECT_EQ(AfterClick(), Find<LocalizationModel>()->GetString(Words::Why_Bomb));
}

TEST_F(Refusals, WhoeverDigsInBareGroundIsToldWhereToDig)
{
    Hold("tool_shovel");
    EXPECT_EQ(AfterClick(), Find<LocalizationModel>()->GetString(Words::tool_shovel_DisplayName));
}

TEST_F(Refusals, WhoeverStrikesAtASkullFromAfarIsToldToStepCloser)
{
    Hold("weapon_sword_saber");
    AddObjects(R"([{"template": "SkullButton", "position": [1.5, 0, 4.8]}])");
    EXPECT_EQ(AfterClick(), Find<LocalizationModel>()->GetString(Words::Why_TooFar));
}

TEST_F(Refusals, TheKeyAtASkullSaysThatItWantsABlow)
{
    AddObjects(R"([{"template": "SkullButton", "position": [0, 0, 1.5]}])");
    EXPECT_EQ(After([&] { Tap(Key::E); }), Find<LocalizationModel>()->GetString(Words::Why_SkullSwitch));
}

TEST_F(Refusals, BlowsAtATreeOrRockAcrossAGladeSayThatItIsTooFarAway)
{
    const std::string tooFar = Find<LocalizationModel>()->GetString(Words::Why_TooFar);
    Hold("tool_hatchet_stone");
    const auto tree = AddObjects(R"([{"template": "Pine", "position": [0.8, 0, 7]}])").front();
    EXPECT_EQ(AfterClick(), "") << "he may only be swinging it";
    EXPECT_EQ(AfterClick(2), tooFar);
    DestroyNow(tree);

    // A task wants the rock. He stands on a building site, which has its sign.
    Hold("tool_pickaxe_stone");
    AddObjects(R"([{"template": "Tools", "rotation": [0, 180, 0]},
        {"template": "Rock1", "position": [0.8, 0, 6], "TokenTarget": {}}])");
    EXPECT_EQ(AfterClick(), tooFar);
}

TEST_F(Refusals, ABlowOfAnAxeBesideARockIsForTheTrunkThatATaskWantsStruck)
{
    Hold("tool_hatchet_stone");
    AddObjects(R"([{"template": "Rock1", "position": [-1.5, 0, -0.9]}])");
    EXPECT_EQ(AfterClick(), Find<LocalizationModel>()->GetString(Words::Why_NotAiming));
    AddObjects(R"([{"position": [2.2, 0, 6], "TokenTarget": {}, "DamageableButtonTrigger": {},
        "CapsuleCollider": {"center": [0, 1.4, 0], "radius": 0.8, "height": 3}}])");
    EXPECT_EQ(AfterClick(), Find<LocalizationModel>()->GetString(Words::Why_TooFar));
}

TEST_F(Refusals, WhatIsUnderTheDotButTooFarAwayIsToldBeforeWhatStandsAside)
{
    Hold("tool_hatchet_stone");
    AddObjects(R"([{"template": "BananaPlant", "position": [-1.1, 0, 0.8]}])");
    EXPECT_EQ(AfterClick(), "E: Take");
    AddObjects(R"([{"template": "Rock2", "position": [0.2, 0, 4], "scale": [2, 2, 2]}])");
    EXPECT_EQ(AfterClick(), Find<LocalizationModel>()->GetString(Words::Why_TooFar));
}

TEST_F(Refusals, WhoeverGoesOnClickingAfterABarrelHasBrokenIsToldNothing)
{
    Hold("weapon_sword_saber");
    const auto barrel = AddObjects(R"([{"template": "loot_container_barrel", "position": [0, 0, 1.2]}])").front();
    application.Run(6);
    reader.Last();
    for (int blow = 0; blow < 4; ++blow)
    {
        Click(MouseButton::Left, Screen::Current().Size() / 2.0f);
        application.Run(0.7);
    }
    EXPECT_FALSE(barrel && barrel->IsActiveInHierarchy());
    EXPECT_EQ(reader.Last(), "");
}

TEST_F(Refusals, WhoeverPressesTheKeyWhileSomethingFliesToHimIsToldNothing)
{
    AddObjects(R"([{"template": "Pine", "position": [0, 0, 1.5]}])");
    for (const double seconds : {0.1, 0.4, 0.8})
    {
        const auto press = [&]
        {
            const auto rope = Share<SavableItem>(Find<ItemsDB>()->GetItem("resource_rope"), 1);
            Find<DropItemModel>()->DropItemFloating(rope, {0, 1, 2}, true, true);
            application.Run(seconds);
            Tap(Key::E);
        };
        EXPECT_EQ(After(press), "") << seconds;
    }
}

// As the palm with the pirate.
TEST_F(Refusals, WhatIsToBeStruckSaysHowOnlyWithinReachOfTheBlow)
{
    Hold("tool_hook");
    const auto trunk =
        AddObjects(R"([{"name": "Trunk", "BoxCollider": {"size": [1, 3, 1]}, "DamageableButtonTrigger": {},
        "Remark": {"_icon": "hammer", "_why": "Why_Smash"}}])")
            .front();
    for (const float distance : {5.2f, 5.4f})
        for (const float aside : {0.0f, 25.0f})
        {
            trunk->GetTransform().SetPosition(Math::FromEuler(0, aside, 0) * Vector3(0, 0, distance));
            EXPECT_EQ(AfterClick(2), Find<LocalizationModel>()->GetString(Words::Why_TooFar))
                << distance << " " << aside;
        }
    trunk->GetTransform().SetPosition({0, 0, 1.5f});
    EXPECT_EQ(After([&] { Tap(Key::E); }), Find<LocalizationModel>()->GetString(Words::Why_Smash));
}

TEST_F(Refusals, ATreeBetweenHimAndTheCameraAsksHimToTurnAround)
{
    Hold("tool_hatchet_stone");
    EXPECT_EQ(AfterClick(), "");
    AddObjects(R"([{"template": "Pine", "position": [0.6, 0, -3]}])");
    EXPECT_EQ(AfterClick(), Find<LocalizationModel>()->GetString(Words::Why_Behind));
}

TEST_F(Refusals, WhoeverHoldsASpearIsToldOfWhatATaskWantsAndNotOfTheTreeAtHisBack)
{
    Hold("weapon_spear_stone");
    AddObjects(R"([{"template": "Pine", "position": [0.6, 0, -3]}])");
    EXPECT_EQ(AfterClick(2), "");
    AddObjects(R"([{"name": "Trunk", "position": [1.5, 0, 7.5], "BoxCollider": {"size": [1, 3, 1]},
        "DamageableButtonTrigger": {}, "TokenTarget": {}}])");
    EXPECT_EQ(AfterClick(2), Find<LocalizationModel>()->GetString(Words::Why_TooFar));
}

TEST_F(Refusals, ABlowAtPreyThatIsTooFarAwaySaysNothingOfTheTreeBesideIt)
{
    Hold("tool_hook_water");
    const auto answer = [&] { return AfterClick(); };
    const auto tree = AddObjects(R"([{"template": "Pine", "position": [-1.3, 0, 1]}])").front();
    EXPECT_EQ(answer(), Find<LocalizationModel>()->GetString(Words::Why_Wood));
    const auto prey = AddObjects(R"([{"template": "animal_chicken", "position": [0.5, 0, 4]}])").front();
    const auto answerNearPrey = [&]
    {
        return After(
            [&]
            {
                prey->GetTransform().SetPosition({0.5f, 0, 4});
                Click(MouseButton::Left, Screen::Current().Size() / 2.0f);
            });
    };
    EXPECT_EQ(answerNearPrey(), Find<LocalizationModel>()->GetString(Words::Why_TooFar));
    tree->GetTransform().SetPosition({0, 0, 1.5f});
    EXPECT_EQ(answerNearPrey(), Find<LocalizationModel>()->GetString(Words::Why_Wood)) << "it stands before him";
}

TEST_F(Refusals, AnXAtHisFeetAsksForAShovelThoughTheDotIsOnATree)
{
    Hold("weapon_sword_saber");
    AddObjects(
        R"([{"template": "Pine", "position": [0.5, 0, 4]}, {"template": "DiggingPlace", "position": [0, 0, 1]}])");
    EXPECT_EQ(
        After([&] { Click(MouseButton::Left, Screen::Current().Size() / 2.0f); }),
        Find<LocalizationModel>()->GetString(Words::Why_Dig));
}

TEST_F(Refusals, WhoeverSwingsHisToolAboutIsToldNothingUntilHeStrikesAgain)
{
    Hold("tool_hook");
    Push({.kind = WindowEvent::Kind::MouseMove, .position = {640, 360}, .movement = {0, -100}}); // up to the walls
    for (const char* const thing : {
             R"("template": "Palm1", "position": [2.9, 0, 3.9])",
             R"("template": "defense_wall_wood_middle", "position": [0.5, 0, 8])",
         })
    {
        SCOPED_TRACE(thing);
        const auto object = AddObjects("[{" + std::string(thing) + "}]").front();
        EXPECT_EQ(AfterClick(), "");
        Click(MouseButton::Left, Screen::Current().Size() / 2.0f);
        application.Run(1);
        EXPECT_EQ(reader.Last(), Find<LocalizationModel>()->GetString(Words::Why_TooFar));
        DestroyNow(object);
    }
}

TEST_F(Refusals, WhoeverHoldsTheShovelTooFarFromAnXIsToldSoByAnyPress)
{
    Hold("tool_shovel");
    const auto cross = AddObjects(R"([{"template": "DiggingPlace", "position": [1.5, 0, 3]}])").front();
    EXPECT_EQ(After([&] { Tap(Key::E); }), Find<LocalizationModel>()->GetString(Words::Why_TooFar));
    cross->GetTransform().SetPosition({1.5f, 0, 4.8f});
    EXPECT_EQ(AfterClick(), Find<LocalizationModel>()->GetString(Words::Why_TooFar));
}

TEST_F(Refusals, WhatHasNoSecondUseNamesItsKey)
{
    AddObjects(R"([{"template": "AppleBush", "position": [0.3, 0, 1.4]}])");
    EXPECT_EQ(After([&] { Tap(Key::F); }), "E: Take");
}

// The first blow may be for nothing.
TEST_F(Refusals, WhoeverGoesOnStrikingAtSceneryReadsThatThereIsNothing)
{
    Hold("tool_hatchet_stone");
    AddObjects(R"([{"layer": "Scenery", "BoxCollider": {"size": [1, 4, 1]}, "position": [0.3, 1, 1.9]}])");
    EXPECT_EQ(AfterClick(), "");
    EXPECT_EQ(AfterClick(2), Find<LocalizationModel>()->GetString(Words::Why_Empty));
    EXPECT_NE(After([&] { Tap(Key::E); }), "");
}

// Nobody pays by a click that was meant for something else.
TEST_F(Refusals, AClickAtWhatHeCanPayForNamesTheKey)
{
    Find<InventoryOperationsModel>()->AddItemToPlayer("resource_rope", 3);
    const auto fire =
        AddObjects(R"([{"BoxCollider": {}, "CursorIdentifier": {"_cursorID": "ItemsRelatedInteractableCursor"},
        "RequiredItemsObject": {"_ignorSave": true, "requiredItems": [{"Name": "resource_rope", "Amount": 3}]}}])")[0];
    fire->GetTransform().SetPosition(InView(1.2f) - Vector3(0, 1, 0));
    EXPECT_EQ(AfterClick(), "E: Use");
    EXPECT_EQ(Find<InventoryOperationsModel>()->GetItemCount("resource_rope"), 3);
}

TEST_F(Refusals, TheKeyAtATreeSaysNothingOfTheBushAtHisBack)
{
    AddObjects(
        R"([{"template": "Birch", "position": [0.7, 0, 3.2]}, {"template": "AppleBush", "position": [0.6, 0, -2.3]}])");
    EXPECT_EQ(After([&] { Tap(Key::E); }), Find<LocalizationModel>()->GetString(Words::Why_Wood));
}
