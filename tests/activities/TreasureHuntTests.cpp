/*
 * Plays a treasure hunt from the first wait, through the bottle and the map, to the digging and
 * the loot of the chest. One fixture checks the states and waiting times of the hunt, the other
 * works on the loaded island with the player, his tools and the places to dig. Both keep
 * references that Begin() looks up, so a restart or a change of scene has to end in Begin(). The
 * hunt goes on from saved data, which is why SaveChanged() comes before Restart().
 */
#include "activities/treasure_hunt/TreasureHuntLootChestModel.h"
#include "activities/treasure_hunt/TreasureHuntModel.h"
#include "activities/treasure_hunt/TreasureHuntPlace.h"
#include "control/WorldTest.h"
#include "core/ids/EnvironmentSceneID.h"
#include "core/ids/ViewConfigID.h"
#include "creatures/Posts.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/ItemsDB.h"
#include "items/definitions/SavableItem.h"
#include "persistence/StorageModel.h"
#include "story/EventLootModel.h"
#include "ui/views/ViewsSystem.h"
#include "world/markers/TokensModel.h"

using namespace Game;
using namespace Game::Models;

namespace
{
constexpr const char* marker = "treasurePlace";

class TreasureHunt : public CoreScene
{
protected:
    TreasureHunt() { Begin(); }

    void Begin()
    {
        application.RunFrame(0);
        hunt = Find<TreasureHuntModel>();
    }
    void SaveAndRestart()
    {
        Find<Core::Storage::StorageModel>()->SaveChanged();
        Restart();
        Begin();
    }

    Ref<TreasureHuntModel> hunt;
};

// The player is on the island with a treasure map.
class TreasureDig : public WorldTest
{
protected:
    TreasureDig() { Begin(); }

    // The provider is searched for in the loaded scenes, so places stays empty where there is
    // none, as in the Church. The hunt itself is found in both scenes.
    void Begin()
    {
        hunt = Find<TreasureHuntModel>();
        places = application.Scenes().FindObjectOfType<TreasureHuntPlacesProvider>();
        application.Run(0.2);
    }
    void SaveAndRestart()
    {
        Find<Core::Storage::StorageModel>()->SaveChanged();
        Restart();
        WaitUntilLoaded();
        Begin();
    }
    void GoTo(EnvironmentSceneID scene)
    {
        scenes->TransitionToEnvironment(scene, true);
        WaitUntilLoaded();
        application.Run(1);
        Begin();
    }
    // The tool replaces whatever lay in cell 1, so a second call swaps the held tool. The short
    // run lets the holes react to it.
    void Hold(std::string_view tool)
    {
        const auto hotBar = Find<HotBarModel>();
        hotBar->ItemsContainer().GetCell(1).SetItem(Share<SavableItem>(ItemsDB::Instance().GetItem(tool), 1));
        hotBar->Equp(1);
        application.Run(0.1);
    }
    void WalkToPlace(float away)
    {
        player->SetPosition(Place().GetTransform().Position() + Vector3(away, 3, 0));
        application.Run(0.3);
    }
    // Looked up at each call, because Begin() renews places. Don't call it while places is empty
    // or before the hunt has a current place.
    TreasureHuntPlace& Place() const { return *places->Item(hunt->CurrentPlace()); }
    TreasureHuntDiggingPlace& Hole(int index) const { return *Place().DigPoints().at(static_cast<std::size_t>(index)); }
    // The hit is handed straight to the hole, without a swing or an aim of the player. The frame
    // afterwards lets the result take effect.
    void Dig(int hole)
    {
        Hole(hole).OnToolHit({}, {}, std::vector{Sundrift::ExtractionSetting{Sundrift::ToolPurpose::Dig, 1}});
        application.RunFrame();
    }
    bool IsMarked() { return Find<TokensModel>()->Find(marker) != nullptr; }
    static bool IsShown(ViewConfigID view) { return Views::ViewsSystem::Instance()->IsShow(view); }

    Ref<TreasureHuntModel> hunt;
    Ref<TreasureHuntPlacesProvider> places;
};
} // namespace

TEST_F(TreasureHunt, TheFirstWaitIsAnHourAndGoesOnWhileTheGameIsClosed)
{
    // GetEndOfWaitDate() takes the date that counts as the present. For a date a year back the end
    // moves back too, to about -365 days from now. The hour of waiting is only 0.04 days, which
    // the tolerance of 0.1 covers.
    const DateTime now = hunt->Now();
    EXPECT_EQ(hunt->State(), TreasureHuntState::wait);
    EXPECT_NEAR((hunt->GetEndOfWaitDate(now) - now).TotalMinutes(), 60, 0.1);
    // The clock was a year ahead when the wait began, and was then corrected.
    EXPECT_NEAR((hunt->GetEndOfWaitDate(now - TimeSpan{365 * TimeSpan::TicksPerDay}) - now).TotalDays(), -365, 0.1);

    SaveAndRestart(); // the wait has ended by then
    EXPECT_EQ(hunt->State(), TreasureHuntState::reciveBottle);
    EXPECT_TRUE(Find<EventLootModel>()->HasCustomLoot("bottle_with_treasure"));

    // Taking the bottle moves the hunt on: the loot is withdrawn and the TreasureHuntInit view
    // opens.
    Find<EventLootModel>()->ReceiveLootFromCustom("bottle_with_treasure");
    EXPECT_EQ(hunt->State(), TreasureHuntState::waitActivate);
    EXPECT_FALSE(Find<EventLootModel>()->HasCustomLoot("bottle_with_treasure"));
    EXPECT_TRUE(Views::ViewsSystem::Instance()->IsShow(ViewConfigID::TreasureHuntInit));
    Tap(Key::M); // the map can't be used without a place to dig
    EXPECT_EQ(hunt->State(), TreasureHuntState::waitActivate);
}

TEST_F(TreasureDig, NoCreatureWaitsWhereATreasureLies)
{
    for (const char* const posts : {"Creatures", "Encounters/Sockets"})
    {
        // Only direct children are measured, so a creature nested in a further group would count
        // at the position of its group.
        const Transform& all = application.Scenes().FindByName(posts)->GetTransform();
        for (int i = 0; i < all.ChildCount(); ++i)
            for (int place = 0; place < places->Count(); ++place)
                EXPECT_GT(glm::distance(all.Child(i)->Position(), places->Item(place)->GetTransform().Position()), 10)
                    << posts << ", " << all.Child(i)->GetGameObject().Name();
    }
    // Here the limit is the reach of the post itself: one that reaches 15 units must stand more
    // than 15 from each place.
    for (const Post& post : PostsIn(*application.Scenes().Find("MainIsland")))
        for (int place = 0; place < places->Count(); ++place)
            EXPECT_GT(Math::Distance(post.place, places->Item(place)->GetTransform().Position()), post.reach)
                << post.name << " sees who digs " << places->Item(place)->Name();
}

TEST_F(TreasureDig, FromTheMapToTheChestThroughARestartAndACave)
{
    EXPECT_GE(places->Count(), 5);
    // Skips the wait and the bottle. With places in the scene, the key that did nothing in the
    // other fixture now starts the digging.
    hunt->StartWaitActivateMode();
    Tap(Key::M);
    application.Run(0.2);
    ASSERT_EQ(hunt->State(), TreasureHuntState::digging);
    EXPECT_TRUE(IsMarked());

    // First another tool, then the shovel at the same spot: 12 units are near enough to remove the
    // marker, but the hole appears only with the shovel.
    Hold("tool_hook");
    WalkToPlace(12);
    EXPECT_FALSE(IsMarked());
    EXPECT_FALSE(Hole(0).GetGameObject().IsActiveInHierarchy());
    Hold("tool_shovel");
    EXPECT_TRUE(Hole(0).GetGameObject().IsActiveInHierarchy());

    // The empty hole is the next one, wrapping round: with 5 holes and the treasure in hole 4 it
    // is (4 + 1) % 5 = 0. A place needs at least two holes for this.
    const int treasure = hunt->CurrentHole();
    const int empty = (treasure + 1) % static_cast<int>(Place().DigPoints().size());
    Dig(empty);
    EXPECT_TRUE(hunt->IsHoleUsed(empty));
    EXPECT_EQ(hunt->State(), TreasureHuntState::digging);

    const int place = hunt->CurrentPlace();
    SaveAndRestart();
    GoTo(EnvironmentSceneID::Church);
    EXPECT_FALSE(places);
    EXPECT_FALSE(IsMarked());
    GoTo(EnvironmentSceneID::MainIsland);
    EXPECT_EQ(std::pair(hunt->CurrentPlace(), hunt->CurrentHole()), std::pair(place, treasure));
    EXPECT_TRUE(hunt->IsHoleUsed(empty));

    WalkToPlace(2);
    Dig(treasure);
    EXPECT_TRUE(application.Scenes().FindByName("DugUpTreasure/Chest"));
    // The count of sounds starts anew with a restart, so the 0 further down means that old loot
    // doesn't play the sound again.
    EXPECT_EQ(Heard("CountFinal"), 1);
    EXPECT_EQ(hunt->State(), TreasureHuntState::wait);
    // After a found treasure the wait is 20 hours, not one. The tolerance of 0.01 hours is 36
    // seconds.
    EXPECT_NEAR((hunt->GetEndOfWaitDate(hunt->Now()) - hunt->Now()).TotalHours(), 20, 0.01);
    application.Run(0.5);
    EXPECT_TRUE(IsShown(ViewConfigID::TreasureHuntLootPopup));

    // Loot that wasn't taken is kept when the game is closed.
    SaveAndRestart();
    EXPECT_FALSE(Find<TreasureHuntLootChestModel>()->LootItems().empty());
    application.Run(1);
    EXPECT_TRUE(IsShown(ViewConfigID::TreasureHuntLootPopup));
    EXPECT_EQ(Heard("CountFinal"), 0);
    Tap(Key::Escape); // doesn't close it, as there is no chest to open it from again
    EXPECT_TRUE(IsShown(ViewConfigID::TreasureHuntLootPopup));
    // The refused key must not open the settings behind the popup either.
    EXPECT_FALSE(IsShown(ViewConfigID::Settings));
}
