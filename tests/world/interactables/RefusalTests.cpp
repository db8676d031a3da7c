/*
 * Checks the words a player gets when a key press or a click achieves nothing: what the thing
 * wants, that he is too far away, or no words at all. The fixture empties the inventory, puts a
 * tool in his hand where a test needs one, and wraps a deed so that only what is said after it
 * gets compared. Expected texts are looked up by key in the localization model, so a reworded
 * translation breaks no test. Distances, directions and a wall in the small scenes decide which
 * answer is due.
 */
#include "control/cameras/CameraSettings.h"
#include "control/ControlTest.h"
#include "control/cursors/CursorIdentifier.h"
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
        // The result is dropped on purpose: words from before the deed must not pass for its
        // answer.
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
                    // The first click comes without a wait. Each further one lets the game run for
                    // 1 before it, so that two clicks never fall into the same moment.
                    application.Run(i > 0 ? 1 : 0);
                    Click(MouseButton::Left, Screen::Current().Size() / 2.0f);
                }
            });
    }
    void Hold(const char* item)
    {
        // The cell is filled before it is equipped, and both calls have to name the same cell,
        // here 1.
        Find<HotBarModel>()->ItemsContainer().SetCell(1, Find<ItemsDB>()->GetItem(item).Id, 1);
        Find<HotBarModel>()->Equp(1);
    }

    RefusalReader reader;
};
} // namespace

// Puts each thing before the player, who has nothing that it wants.
TEST_F(Refusals, WhatWantsSomethingSaysSoToTheKeyAndToAClick)
{
    // Each fragment is the inside of one JSON object; the loop adds the braces and the brackets. A
    // new case needs a collider on the same object as its CursorIdentifier, as the loop aims at
    // that.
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
    // The puzzle door's trigger settings name this skull. At (30, 0, 30) it is about 42 from the
    // origin, well away from the things being tried.
    AddObjects(R"([{"template": "SkullButton", "name": "Skull", "position": [30, 0, 30]}])");
    for (const auto& [thing, why] : cases)
    {
        SCOPED_TRACE(thing);
        const auto object = AddObjects("[{" + std::string(thing) + "}]")[0];
        const Ref<Collider> part = object->GetComponentInChildren<CursorIdentifier>()->GetComponent<Collider>();
        // Brings the middle of the collider, not the object's origin, to the aimed point as seen
        // from above. With a centre at (0.5, 1, 2) the object goes back by 0.5 along x and 2 along
        // z. The factor 0 leaves the centre's height out; the object is put 1 below the point
        // instead.
        object->GetTransform().SetPosition(
            InView(1.2f) - part->GetBounds().center * Vector3(1, 0, 1) - Vector3(0, 1, 0));
        const std::string expected = Find<LocalizationModel>()->GetString(why);
        EXPECT_EQ(After([&] { Tap(Key::E); }), expected);
        EXPECT_EQ(After([&] { Click(MouseButton::Left, Screen::Current().Size() / 2.0f); }), expected);
        // Otherwise this thing would still be in view and could answer for the next one.
        DestroyNow(object);
    }
}

TEST_F(Refusals, WhoeverStrikesAtASkullFromAfarIsToldToStepCloser)
{
    Hold("weapon_sword_saber");
    // About 5.03 from the origin: the root of 1.5² + 4.8².
    AddObjects(R"([{"template": "SkullButton", "position": [1.5, 0, 4.8]}])");
    EXPECT_EQ(AfterClick(), Find<LocalizationModel>()->GetString(Words::Why_TooFar));
}

TEST_F(Refusals, TheKeyAtASkullSaysThatItWantsABlow)
{
    AddObjects(R"([{"template": "SkullButton", "position": [0, 0, 1.5]}])");
    EXPECT_EQ(After([&] { Tap(Key::E); }), Find<LocalizationModel>()->GetString(Words::Why_SkullSwitch));
}

TEST_F(Refusals, WhoeverGoesOnClickingAfterABarrelHasBrokenIsToldNothing)
{
    Hold("weapon_sword_saber");
    const auto barrel = AddObjects(R"([{"template": "loot_container_barrel", "position": [0, 0, 1.2]}])").front();
    application.Run(6);
    reader.Last();
    // Nothing is read between the blows, so the reading after the loop also covers the clicks that
    // come after the barrel broke.
    for (int blow = 0; blow < 4; ++blow)
    {
        Click(MouseButton::Left, Screen::Current().Size() / 2.0f);
        application.Run(0.7);
    }
    // Either way of being gone will do: the reference has become empty, or the object is merely
    // switched off.
    EXPECT_FALSE(barrel && barrel->IsActiveInHierarchy());
    EXPECT_EQ(reader.Last(), "");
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
            // Turning the offset keeps the distance and only moves the trunk off the middle: 5.2
            // at 25 degrees gives about (2.2, 0, 4.7).
            trunk->GetTransform().SetPosition(Math::FromEuler(0, aside, 0) * Vector3(0, 0, distance));
            EXPECT_EQ(AfterClick(2), Find<LocalizationModel>()->GetString(Words::Why_TooFar))
                << distance << " " << aside;
        }
    trunk->GetTransform().SetPosition({0, 0, 1.5f});
    EXPECT_EQ(After([&] { Tap(Key::E); }), Find<LocalizationModel>()->GetString(Words::Why_Smash));
}

TEST_F(Refusals, AnXAtHisFeetAsksForAShovelThoughTheDotIsOnATree)
{
    Hold("weapon_sword_saber");
    // The X is 1 away and the pine about 4, so the nearer thing has to answer although the click
    // goes to the middle of the screen.
    AddObjects(
        R"([{"template": "Pine", "position": [0.5, 0, 4]}, {"template": "DiggingPlace", "position": [0, 0, 1]}])");
    EXPECT_EQ(
        After([&] { Click(MouseButton::Left, Screen::Current().Size() / 2.0f); }),
        Find<LocalizationModel>()->GetString(Words::Why_Dig));
}

TEST_F(Refusals, WhoeverHoldsTheShovelTooFarFromAnXIsToldSoByAnyPress)
{
    Hold("tool_shovel");
    const auto cross = AddObjects(R"([{"template": "DiggingPlace", "position": [1.5, 0, 3]}])").front();
    EXPECT_EQ(After([&] { Tap(Key::E); }), Find<LocalizationModel>()->GetString(Words::Why_TooFar));
    // The key was tried at about 3.35 from the origin; the click is tried at about 5.03.
    cross->GetTransform().SetPosition({1.5f, 0, 4.8f});
    EXPECT_EQ(AfterClick(), Find<LocalizationModel>()->GetString(Words::Why_TooFar));
}

TEST_F(Refusals, TheKeyAtATreeSaysNothingOfTheBushAtHisBack)
{
    // The bush is the nearer of the two, about 2.4 against 3.3 for the birch, but it lies at
    // negative z. A choice by distance alone would name the wrong one.
    AddObjects(
        R"([{"template": "Birch", "position": [0.7, 0, 3.2]}, {"template": "AppleBush", "position": [0.6, 0, -2.3]}])");
    EXPECT_EQ(After([&] { Tap(Key::E); }), Find<LocalizationModel>()->GetString(Words::Why_Wood));
}

TEST_F(Refusals, NothingIsSaidOfWhatIsBehindAWall)
{
    Hold("tool_hatchet_stone");
    // The wall fills z from 2.9 to 3.1 and is 8 wide, so it covers things put at z = 4.
    AddObjects(R"([{"layer": "Scenery", "BoxCollider": {"center": [0, 1.5, 3], "size": [8, 3, 0.2]}}])");
    for (const char* const thing : {"Pine", "OreRock", "items_box_wooden_large", "loot_container_barrel"})
    {
        const auto hidden = AddObjects(R"([{"template": ")" + std::string(thing) + "\"}]").front();
        hidden->GetTransform().SetPosition({0, 0, 4});
        EXPECT_EQ(AfterClick(), "") << thing;
        EXPECT_EQ(After([&] { Tap(Key::E); }), "") << thing;
        DestroyNow(hidden);
    }
}
