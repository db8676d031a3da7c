/*
 * Plays the player's death from the last blow to the next life and checks what the screens show,
 * what the tombs hold and what outlasts a restart. The base fixture loads a tiny island, kills the
 * player, clicks views by path and turns pockets and tombs into strings to compare. State lives in
 * the models behind Find, so the helpers look them up at each call, which keeps them valid after a
 * restart. One derived fixture kills the game while it writes its files; another fills tombs and
 * opens their popup. Time must run after a death, as the tomb and the Lose view come after a
 * countdown.
 */
#include "base/building/BuildingModeModel.h"
#include "base/shelter/SheltersModel.h"
#include "control/cameras/PlayerCameras.h"
#include "control/combat/DamageReceivers.h"
#include "control/combat/ranged/AimFillView.h"
#include "control/player/PlayerRunModel.h"
#include "control/WorldTest.h"
#include "core/ids/ControllerID.h"
#include "core/ids/ViewConfigID.h"
#include "core/ids/WorldObjectID.h"
#include "crafting/craft/CraftModel.h"
#include "engine/animation/Animator.h"
#include "engine/audio/Audio.h"
#include "engine/camera/Camera.h"
#include "engine/device/ServiceStandIns.h"
#include "engine/files/Json.h"
#include "engine/files/KilledAt.h"
#include "engine/physics/Collider.h"
#include "engine/render/GivingWay.h"
#include "engine/ui/Label.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryEquipmentModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/definitions/SavableItem.h"
#include "items/service/Currencies.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/windows/ItemPopups.h"
#include "items/world/DropModels.h"
#include "items/world/ItemPickup.h"
#include "persistence/StorageModel.h"
#include "services/account/GameSparksModel.h"
#include "services/statistics/StatisticsModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/cold/PlayerWarmModel.h"
#include "vitals/consumption/PlayerBleedingDamagerModel.h"
#include "vitals/consumption/PlayerPoisonDamagerModel.h"
#include "vitals/DamagerModels.h"
#include "vitals/death/DeathViews.h"
#include "vitals/death/LoseViewModel.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/death/tomb/TombModel.h"
#include "vitals/death/tomb/TombPopupView.h"
#include "vitals/food/PlayerFoodModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "vitals/stamina/PlayerStaminaModel.h"
#include "vitals/water/PlayerWaterModel.h"
#include "world/markers/TokensModel.h"
#include "world/objects/WorldObjectsModel.h"
#include "world/time/GameTimeModel.h"

using namespace Game;
using namespace Game::Models;
using namespace Game::Views;
using testing::ElementsAre;
using testing::IsEmpty;

namespace
{
// The floor is 1 thick around y = -0.5, so its top lies at 0 and the start point is 0.05 above it.
// The start's x of 30 is the figure by which tests recognise where a new life begins. The zone
// loader's trigger is 400 wide and the floor 200, so the player is inside the trigger wherever he
// stands on the floor.
constexpr const char* islet = R"([
    {"name": "Mapper", "SceneInjectionMapper": {"objects": [{"object": "Arrival", "component": "PlayerRespawnPoints"}]}},
    {"name": "Arrival", "PlayerRespawnPoints": {"_initPlayerPoint": "./Start"},
     "children": [{"name": "Start", "position": [30, 0.05, 0]}]},
    {"name": "Floor", "layer": "Terrain", "position": [0, -0.5, 0], "BoxCollider": {"size": [200, 1, 200]}},
    {"name": "Zone loader", "layer": "Ignore Raycast",
     "BoxCollider": {"isTrigger": true, "size": [400, 200, 400]}, "TriggerZoneLoader": {"zone": "Zone"}},
    {"name": "Zone", "active": false}
])";

// The player dies and starts new lives on a small flat island.
class Death : public CoreScene
{
protected:
    Death() : CoreScene(World::Yes) { Arrive(); }

    // Loads the island and waits for it. The constructor and the restarts in these tests go
    // through here before they touch the player. It must return void for ASSERT_FALSE, and a
    // failed assertion leaves this function but not its caller.
    void Arrive()
    {
        application.Scenes().SetSource(
            std::make_unique<OwnScenes>(std::map<std::string, std::string>{{"MainIsland", islet}}));
        // Requests get an empty optional instead of a reply, so that no test depends on a network.
        HttpClient::Current().standIn = [](const HttpRequest&) { return std::optional<HttpReply>(); };
        const auto scenes = Find<PlayerScenesModel>();
        // The limit of 600 frames makes a load that never ends fail at the assertion below instead
        // of hanging the run.
        for (int frame = 0; frame < 600 && scenes->SceneLoading(); ++frame)
            application.RunFrame();
        ASSERT_FALSE(scenes->SceneLoading());
        application.Run(0.1);
    }
    // Asks for no save, so the next game starts from what the game has stored by itself. Tests use
    // this to check that an event is written at once.
    void PlayAnew()
    {
        Restart();
        Arrive();
    }
    void SaveAndPlayAnew()
    {
        // The save must come before the restart, which replaces the models that hold the state.
        Find<Core::Storage::StorageModel>()->SaveChanged();
        PlayAnew();
    }

    // The player is also hungry, thirsty, cold and out of breath, to check that a new life starts without any of that.
    void Die()
    {
        Find<PlayerFoodModel>()->AdjustFood(-1000);
        Find<PlayerWaterModel>()->AdjustWater(-1000);
        Find<PlayerWarmModel>()->AdjustWarm(-1000);
        Find<PlayerStaminaModel>()->AdjustStamina(-1000);
        // The kill comes after the other vitals have been lowered, so the player is already in
        // want of everything at the moment of death.
        Find<PlayerHealthModel>()->KillPlayer();
        // Half a second is enough for the death screen to open, which callers click on or inspect
        // next.
        application.Run(0.5);
    }
    // Lets the countdown pass unanswered, with 0.5 s in Die and 12 s here. Callers rely on the
    // Lose view being open afterwards, because PlayAgain clicks on it.
    void DieForGood()
    {
        Die();
        application.Run(12);
    }
    static bool IsAliveAndWell()
    {
        // Taking the lowest of the five vitals lets one comparison cover them all: with food at 94
        // and the rest at 100 the result is false. The limit is 95 and not 100 because the vitals
        // may sink a little while the test lets time run.
        const float least = std::min(
            {Find<PlayerHealthModel>()->HealthCurrent(), Find<PlayerFoodModel>()->FoodCurrent(),
             Find<PlayerWaterModel>()->WaterCurrent(), Find<PlayerWarmModel>()->Warm(),
             Find<PlayerStaminaModel>()->Stamina()});
        // A time scale other than 1 also gives false, so a living player behind a window that
        // stops the game doesn't count as well.
        return least > 95 && !Find<PlayerPoisonDamagerModel>()->IsHasPoison() && Time::TimeScale() == 1;
    }
    static bool IsShown(ViewConfigID id) { return ViewsSystem::Instance()->IsShow(id); }
    // The view must be open. at() throws if the id has no entry, and back() needs a list that
    // isn't empty; of several views with one id, the last is clicked.
    void ClickOn(ViewConfigID id, std::string_view path)
    {
        const auto view = ViewsSystem::Instance()->ActiveViews().at(id).back();
        // The views system hands out an interface, while Click needs the component behind it. The
        // cast throws if the view isn't a component, and the view's own identity goes into the new
        // reference.
        Click(Ref<Component>(&dynamic_cast<Component&>(*view), view.Identity()), path);
    }
    // Needs the Lose view, so a death must have run its full course first, as in DieForGood. The
    // new life has begun when this returns.
    void PlayAgain()
    {
        ClickOn(ViewConfigID::Lose, "Panel/PlayAgain");
        application.Run(0.5);
    }

    // The hot bar is left to PutToolsAway, as the second step clears the inventory alone.
    static void EmptyPockets()
    {
        PutToolsAway();
        Find<InventoryModel>()->ItemsContainer().RemoveAllItems();
    }
    static void Give(const char* item, int count = 1)
    {
        Find<InventoryOperationsModel>()->AddItemToPlayer(item, count);
    }
    // Keeps the order of the list, so an expected string also checks the order. Seven pieces of
    // wood after a spear give "weapon_spear_stone 1, Wood 7", and an empty list gives an empty
    // string.
    static std::string NamesOfItems(const std::vector<std::shared_ptr<SavableItem>>& items)
    {
        std::string names;
        for (const auto& item : items)
            names += (names.empty() ? "" : ", ") + item->Name() + " " + std::to_string(item->Count());
        return names;
    }
    // Lists the inventory before the hot bar. A cell with the hot bar's default item counts as
    // empty, so a player who owns nothing gives an empty string.
    static std::string Pockets()
    {
        std::vector<std::shared_ptr<SavableItem>> items;
        for (ItemsContainer* const container :
             {&Find<InventoryModel>()->ItemsContainer(), &Find<HotBarModel>()->ItemsContainer()})
            for (const auto& cell : container->Cells())
                if (cell->IsHasItem() && cell->Item()->Id != Find<HotBarModel>()->DefaltItemID())
                    items.push_back(cell->Item());
        return NamesOfItems(items);
    }
    // Reads the world's list anew at each call, so tombs made or emptied since the last call are
    // accounted for. Tests rely on its order: the tomb of the later death comes second.
    static std::vector<Ref<TombModel>> Tombs()
    {
        std::vector<Ref<TombModel>> tombs;
        for (const auto& object : Find<WorldObjectsModel>()->SaveableObjectModels[WorldObjectID::Tomb])
            tombs.push_back(object->GetComponent<TombModel>());
        return tombs;
    }
    static Vector3 Place() { return Find<Sundrift::PlayerEventHandler>()->GetTransform().Position(); }
    // Gives nullopt when there is no tomb token. The position is copied, so the result stays
    // usable after the token has moved or gone.
    static std::optional<Vector3> Marker()
    {
        const TokenData* const token = Find<TokensModel>()->Find("Tomb");
        return token ? std::optional(token->position) : std::nullopt;
    }
};
} // namespace

TEST_F(Death, TheTimeRunsOutATombKeepsAllAndANewLifeBegins)
{
    const auto time = Find<GameTimeModel>();
    // The product is formed before the division, as 31 / 10 in whole numbers would be 3. The clock
    // stands at 3.1 days, in the fourth day, hence "4" for all days. This life is set to begin at
    // 1.0, the start of the second day, so it has seen days two, three and four, hence "3".
    time->SetTicks(time->DayDurationTicks() * 31 / 10);
    Find<StatisticsModel>()->SetStartAliveTimeTicks(time->DayDurationTicks());
    for (int kill = 0; kill < 10; ++kill)
        Find<StatisticsModel>()->Kill();
    EmptyPockets();
    Give("Wood", 7);
    Give("weapon_spear_stone");
    const Vector3 place = Place();

    // The poison is there so that IsAliveAndWell, which asks for none, can show after the new
    // start that it ended with the old life.
    Find<PlayerPoisonDamagerModel>()->AddPoison(100, 1);
    Find<PlayerHealthModel>()->KillPlayer();
    application.Run(0.05);
    ASSERT_TRUE(IsShown(ViewConfigID::DeathPlayer));
    EXPECT_FALSE(IsShown(ViewConfigID::HotBar));
    const auto view = application.Scenes().FindObjectOfType<DeathPlayerView>();
    EXPECT_EQ(view->GetTransform().Find("Score/Value")->GetComponent<Label>()->GetText(), "5200");
    const float wait = Find<LoseViewModel>()->ResurrectTimeWait;
    application.SetFocus(false); // the clock stops until the player is back
    application.Run(wait + 1);
    application.SetFocus(true);
    // The time without focus must not count. Of a wait of 10 s, say, 0.05 + 9.9 = 9.95 s have
    // passed here, so there is no tomb yet; one more second makes 10.95 and the tomb must be
    // there.
    application.Run(wait - 0.1);
    EXPECT_THAT(Tombs(), IsEmpty());
    application.Run(1);
    ASSERT_EQ(Tombs().size(), 1u);
    // The spear is listed first although the wood was given first.
    EXPECT_EQ(NamesOfItems(Tombs()[0]->Items()), "weapon_spear_stone 1, Wood 7");
    EXPECT_FALSE(Find<WorldCameraModel>()->WorldCamera == Find<WorldCameraModel>()->DefaultWorldCamera);
    EXPECT_TRUE(Audio::Current().Listener()) << "without ears, all the island is heard as if it were here";
    EXPECT_FALSE(IsShown(ViewConfigID::Tokens));
    application.Run(1);
    ASSERT_TRUE(IsShown(ViewConfigID::Lose));
    const auto days = [this](const std::string& line)
    {
        const Transform& lose = application.Scenes().FindByName("LoseView")->GetTransform();
        return lose.Find("Panel/Life/" + line + "/Value")->GetComponent<Label>()->GetText();
    };
    EXPECT_EQ(days("AllDays"), "4") << "the present day counts";
    EXPECT_EQ(days("Days"), "3") << "each that this life has seen";

    PlayAgain();
    EXPECT_TRUE(IsAliveAndWell());
    EXPECT_EQ(Pockets(), "");
    EXPECT_EQ(Find<HotBarModel>()->EquipCellId(), HotBarModel::HandCellId);
    EXPECT_NEAR(Place().x, 30, 0.5);
    EXPECT_TRUE(Find<WorldCameraModel>()->WorldCamera == Find<WorldCameraModel>()->DefaultWorldCamera);
    ASSERT_TRUE(Marker());
    // The marker is expected 1 above the spot where the player died, not at the new start.
    EXPECT_NEAR(glm::distance(*Marker(), place + Vector3(0, 1, 0)), 0, 0.2);
    EXPECT_TRUE(IsShown(ViewConfigID::Tokens));

    PlayAnew(); // as if the program had been killed
    EXPECT_NEAR(Place().x, 30, 0.5);
}

TEST_F(Death, TheScreenNamesWhoOrWhatItWas)
{
    const Ref<GameObject> player = Find<Sundrift::PlayerEventHandler>()->GetGameObject();
    // The two skeletons serve as the names behind a blow. They are placed 60 and 70 along z, far
    // from the player's start, and the blows are dealt by calling the receiver directly.
    const Ref<GameObject> archer = AddObjects(R"([{"template": "skeleton_archer", "position": [0, 0, 60]}])")[0];
    const Ref<GameObject> bomber = AddObjects(R"([{"template": "skeleton_kamikadze", "position": [0, 0, 70]}])")[0];
    const auto wound = [&](const Ref<GameObject>& by)
    { player->GetComponent<PlayerDamageReceiver>()->Damage(1000, by); };
    const auto starve = []
    {
        // Ends only if each call takes some health. The loop below sets health to 3 first, which
        // keeps the number of calls small.
        while (!Find<PlayerHealthModel>()->IsDead())
            Find<PlayerHungerDamagerModel>()->OnDamage();
    };
    const std::pair<std::function<void()>, const char*> cases[] = {
        {[&] { wound(archer); }, "Killed by: skeleton archer"},
        {[&] { wound({}); }, "Killed by: a fall"},
        {starve, "Killed by: hunger"},
        {[&]
         {
             // The first 60 of 100 leaves 40, so the archer only wounds and the second 60 kills.
             // The screen must name the one who dealt the last blow, not the first.
             Find<PlayerHealthModel>()->SetHealth(100);
             player->GetComponent<PlayerDamageReceiver>()->Damage(60, archer);
             player->GetComponent<PlayerDamageReceiver>()->Damage(60, bomber);
         },
         "Killed by: exploding skeleton"},
    };
    for (const auto& [deed, cause] : cases)
    {
        Find<PlayerHealthModel>()->SetHealth(3);
        deed();
        application.Run(0.5);
        const auto screen = SceneManager::Current().FindObjectOfType<DeathPlayerView>();
        ASSERT_TRUE(screen) << cause;
        EXPECT_EQ(screen->GetTransform().Find("Cause")->GetComponent<Label>()->GetText(), cause);
        // The coins are set anew in each round, so that the paid revival never fails for want of
        // money and the next case starts with a living player.
        Find<CoinsModel>()->SetCoins(1000);
        screen->OnGold();
        application.Run(15); // until he can be wounded again
    }
}

TEST_F(Death, AnAccountIsOfferedOnlyWhereAServiceStandsBehindIt)
{
    // The case without a service comes first because it ends with PlayAgain, which gives the
    // second round a life to lose. The other case ends with the account window open.
    for (const bool hasService : {false, true})
    {
        std::string error;
        // Reads the one field into the model that the game already uses, so no restart is needed
        // between the two rounds.
        ASSERT_TRUE(Json::Read(
            hasService ? R"({"_leaderboardId": "best"})" : R"({"_leaderboardId": ""})", *Find<GameSparksModel>(),
            error));
        DieForGood();
        const auto button =
            application.Scenes().FindByName("LoseView")->GetTransform().Find("Panel/Leaderboard/Submit");
        EXPECT_EQ(button->GetGameObject().IsActiveInHierarchy(), hasService);
        // Clicked in both rounds: a hidden button must not open the account window either.
        Click(button);
        application.Run(0.5);
        ASSERT_EQ(IsShown(ViewConfigID::GameSparksAccount), hasService);
        if (!hasService)
            PlayAgain();
    }
}

TEST_F(Death, TheDeadUseNothing)
{
    // The tree stands 1.2 from the start point at x = 30, near enough to be what the player looks
    // at when he dies.
    AddObjects(R"([{"template": "DeadTree", "position": [30, 0, 1.2]}])");
    application.Run(0.1);
    // Building is switched on before the death, so that the check below shows that dying switches
    // it off.
    Find<BuildingModeModel>()->SetBuildingActive(true);
    DieForGood();
    EXPECT_FALSE(Find<BuildingModeModel>()->BuildingActive());
    EXPECT_FALSE(IsShown(ViewConfigID::TombCursor)); // a click would use it
    // The player died where he stood, so his own tomb is at hand when the key is pressed, and
    // still its popup must stay closed.
    Push({.kind = WindowEvent::Kind::KeyDown, .key = Key::E});
    application.RunFrame();
    EXPECT_FALSE(IsShown(ViewConfigID::TombPopup));
    EXPECT_EQ(log.Count(LogLevel::Exception), 0) << "as they look at the tree beside them";
}

TEST_F(Death, TheCameraDoesntDriftIntoACreatureBehindIt)
{
    const Transform& player = Find<Sundrift::PlayerEventHandler>()->GetTransform();
    const Ref<BoxCollider> beast =
        AddObjects(R"([{"name": "Beast", "BoxCollider": {"size": [3, 6, 3]}}])").front()->GetComponent<BoxCollider>();
    // The box is 3 deep and centred 5.5 behind the player, so when he faces along an axis it fills
    // the space from 4 to 7 behind him.
    beast->GetTransform().SetPosition(player.Position() - player.Forward() * 5.5f);
    DieForGood();
    // The camera is checked once a second for ten seconds, as it may still be moving after the
    // Lose view has come up.
    for (int second = 0; second < 10; ++second)
    {
        application.Run(1);
        const Vector3 eye = Find<WorldCameraModel>()->WorldCamera->GetTransform().Position();
        EXPECT_FALSE(beast->GetBounds().Contains(eye)) << second;
    }
}

TEST_F(Death, ADeadPlayerStaysWholeBeforeTheCamera)
{
    const Transform& player = Find<Sundrift::PlayerEventHandler>()->GetTransform();
    const Vector3 head = player.Position() - player.Forward() * 1.7f; // he falls onto his back, towards the camera
    Die();
    const Ref<Camera> camera = Find<WorldCameraModel>()->WorldCamera;
    const Vector3 eye = camera->GetTransform().Position();
    const Render::Sight sight({.hasSubject = true, .subject = camera->subject.value()}, eye);
    // The dot product is the depth of the head along the line of sight. With a sight length of 5
    // and a figure of 2, say, the head must lie deeper than 3, or it would fall into the part of
    // the view before the subject.
    EXPECT_GT(glm::dot(head - eye, sight.Ahead()), sight.Length() - Render::Sight::smallThing.figure);
}

TEST_F(Death, WhoDiesAimingBesideTheWreckFindsTheScreenAsItWasWhenHeGetsUp)
{
    // Writes the open views as one string, so that two moments can be compared at once. An id can
    // keep an entry with an empty list after its views have closed; such entries are left out, or
    // they would look like a difference.
    const auto shown = []
    {
        std::string names;
        for (const auto& [id, views] : ViewsSystem::Instance()->ActiveViews())
            names += views.empty() ? "" : std::string(NameOf(id)) + " ";
        return names;
    };
    const auto isRingShown = [this] { return bool(application.Scenes().FindObjectOfType<AimFillView>()); };
    const auto animator = Find<Sundrift::PlayerEventHandler>()->GetComponent<Animator>();
    // The trigger is moved onto the player, so he stands inside the shelter's zone and its cursor
    // is part of the screen that must come back.
    AddObjects(R"([{"name": "Buy", "layer": "Ignore Raycast", "ShelterDefaultViewController": {},
        "BoxCollider": {"isTrigger": true, "size": [6, 4, 6]}}])")[0]
        ->GetTransform()
        .SetPosition(Place());
    Find<HotBarModel>()->ItemsContainer().SetItem(
        1, Share<SavableItem>(ItemsDB::Instance().GetItem("weapon_bow_hunting"), 1));
    Find<HotBarModel>()->Equp(1);
    application.Run(5);
    const std::string before = shown();
    // The space at the end belongs to the match: it keeps a longer name with the same beginning
    // from passing.
    EXPECT_THAT(before, testing::HasSubstr("AimButton "));
    EXPECT_THAT(before, testing::HasSubstr("ShelterCursorBuy "));
    // The two rounds take the two ways back to life, the tutorial's own screen and the advert on
    // the usual one. Both must restore the same set of views.
    for (const auto& [isTutorial, button] : {std::pair(true, "Resurrect"), {false, "Watch"}})
    {
        SCOPED_TRACE(button);
        Find<TutorialModel>()->SetIsComplete(!isTutorial);
        // Aiming is started directly, without input, so each round dies with the ring on the
        // screen.
        Find<Sundrift::PlayerEventHandler>()->Aim.ForceStart();
        application.Run(0.1);
        EXPECT_TRUE(isRingShown());
        Die();
        EXPECT_FALSE(isRingShown() || IsShown(ViewConfigID::DotCrosshair));
        EXPECT_EQ(animator->GetLayerWeight(animator->GetLayerIndex("Aim Uper Body Layer")), 0) << "his arms have sunk";
        ClickOn(isTutorial ? ViewConfigID::TutorialDeathPlayer : ViewConfigID::DeathPlayer, button);
        // The list in "before" was taken before the rounds touched the tutorial, so its state is
        // put back before the comparison.
        Find<TutorialModel>()->SetIsComplete(true);
        application.Run(5);
        EXPECT_EQ(shown(), before);
    }
}

TEST_F(Death, AnAdvertBringsThePlayerBackWithEverythingUntilOnlyCoinsDo)
{
    EmptyPockets();
    Give("Wood", 7);
    const std::string pockets = Pockets();
    const Vector3 place = Place();
    // Bleeding and poison are set once, before the first death. The revivals below must clear
    // them, as a player who still had poison would fail IsAliveAndWell in the first round.
    Find<PlayerBleedingDamagerModel>()->SetBleeding(true);
    Find<PlayerPoisonDamagerModel>()->AddPoison(100, 1);
    const auto lose = Find<LoseViewModel>();
    // Uses up the number of adverts after which coins are needed, which is why the second half of
    // the test pays.
    for (int i = 0; i < lose->WatchCountToResurrectGold; ++i)
    {
        Die();
        // Counted after the death, so that just the sounds of the revival are compared.
        const auto heard = Heard("Health");
        ClickOn(ViewConfigID::DeathPlayer, "Watch");
        application.Run(1);
        ASSERT_TRUE(IsAliveAndWell());
        EXPECT_EQ(Heard("Health"), heard + 1);
    }
    EXPECT_EQ(Pockets(), pockets);
    EXPECT_LT(glm::distance(Place(), place), 0.1);
    EXPECT_FALSE(Find<PlayerBleedingDamagerModel>()->IsBleeding());
    EXPECT_FALSE(lose->ShouldCreateTomb());
    // The last revival was a second ago, so the protection that follows it must still hold.
    EXPECT_TRUE(Find<PlayerDeathModel>()->IsImmunable());

    Find<CoinsModel>()->SetCoins(5);
    Die();
    ClickOn(ViewConfigID::DeathPlayer, "Gold/Button"); // too few coins: the store opens, and the countdown pauses
    // 20 s is longer than the 12 s after which other tests find the Lose view, so a countdown that
    // ran on behind the store would have ended this life.
    application.Run(20);
    ASSERT_TRUE(IsShown(ViewConfigID::Purchases));
    ClickOn(ViewConfigID::Purchases, "Panel/Content/Tiers/Tier01/Button/Active");
    application.Run(0.5);
    ClickOn(ViewConfigID::Purchases, "Panel/CloseButton");
    application.Run(1);
    // The death screen isn't clicked again: once the store is closed, the revival asked for before
    // must go through by itself.
    EXPECT_TRUE(IsAliveAndWell());
    // The coins bought are added to the 5 and the price of the revival is taken off, which leaves
    // 25. The bandage below comes with the paid revival; the adverts added nothing.
    EXPECT_EQ(Find<CoinsModel>()->Coins(), 25);
    EXPECT_EQ(Pockets(), pockets + ", medical_bandage 1");
    EXPECT_THAT(Tombs(), IsEmpty());
}

TEST_F(Death, QuittingOnTheDeathScreenIsFinalAndLeavesOneTomb)
{
    EmptyPockets();
    Give("Wood", 7);
    Die();
    SaveAndPlayAnew();
    EXPECT_EQ(Time::TimeScale(), 0);
    // The restart came in the middle of the countdown, yet the tomb exists already: coming back to
    // the game doesn't offer the revival again.
    EXPECT_EQ(Tombs().size(), 1u);
    PlayAnew(); // all of it was saved at once
    ASSERT_TRUE(IsShown(ViewConfigID::Lose));
    ASSERT_EQ(Tombs().size(), 1u);
    EXPECT_EQ(NamesOfItems(Tombs()[0]->Items()), "Wood 7");
    PlayAgain();
    EXPECT_EQ(Pockets(), "");

    // Switching the rules off and on must not make a second tomb either.
    Die();
    // The first life's tomb still stands, so the count after this must be 2, one for each death; a
    // tomb made again by the restarted controller would make it 3.
    const auto controllers = Find<Core::Controllers::ControllersSystem>();
    controllers->Deactivation(ControllerID::LoseController);
    controllers->Activation(ControllerID::LoseController);
    controllers->Startup(ControllerID::LoseController);
    application.Run(15);
    EXPECT_EQ(Tombs().size(), 2u);
    PlayAgain();
    EXPECT_TRUE(IsAliveAndWell());
}

TEST_F(Death, TheOfferOfMoreRoomWaitsForTheRevival)
{
    ItemsContainer& inventory = Find<InventoryModel>()->ItemsContainer();
    for (ItemsContainer* const container : {&inventory, &Find<HotBarModel>()->ItemsContainer()})
        for (int cell = 1; cell < container->CountCells(); ++cell)
            container->SetCell(cell, ItemsDB::Instance().GetItem("tool_hatchet").Id, 1);
    inventory.SetCell(0, ItemsDB::Instance().GetItem("tool_hatchet").Id, 1);
    Find<CraftModel>()->TryAddItem(ItemsDB::Instance().GetItem("component_nails"));
    application.Run(5);
    Die();
    application.Run(6); // until the animation has ended
    // Asked for during the death screen, the popup must be held back and not lost: it opens after
    // the revival without a second request.
    Find<FullInventoryModel>()->ShowFullPopup();
    application.Run(0.1);
    EXPECT_FALSE(IsShown(ViewConfigID::InventoryIsFillPopup));
    ClickOn(ViewConfigID::DeathPlayer, "Watch");
    application.Run(1);
    ASSERT_TRUE(IsShown(ViewConfigID::InventoryIsFillPopup));
    // This is why IsAliveAndWell isn't used here, as it asks for a time scale of 1.
    EXPECT_EQ(Time::TimeScale(), 0) << "nobody bites him while he reads";

    Find<PlayerDeathModel>()->ImmunitetProcess(100);
    DieForGood();
    PlayAgain();
    EXPECT_TRUE(IsAliveAndWell());
    // The hatchets stayed behind with the old life, so the nails that had found no room now fit,
    // and the offer of more room has no more reason to appear.
    EXPECT_EQ(Pockets(), "component_nails 5");
    EXPECT_FALSE(IsShown(ViewConfigID::InventoryIsFillPopup));
}

TEST_F(Death, PurchasesWaitWhereTheNextLifeBegins)
{
    DieForGood();
    ServiceStandIns::Current().store.Deliver("island.pack.survival");
    // While the player is dead the pack must be held back, since a crate set down now would lie at
    // the place of the death.
    EXPECT_EQ(Find<WorldObjectsModel>()->SaveableObjectModels[WorldObjectID::drop_container].size(), 0u);
    PlayAgain();
    const auto& crates = Find<WorldObjectsModel>()->SaveableObjectModels[WorldObjectID::drop_container];
    ASSERT_FALSE(crates.empty());
    EXPECT_LT(glm::distance(crates[0]->GetTransform().Position(), Place()), 3);
}

TEST_F(Death, WithoutATombThePlayerKeepsTheirThings)
{
    // With the tombs' controller off nothing can take the things over, so they must stay in the
    // pockets and not vanish.
    Find<Core::Controllers::ControllersSystem>()->Deactivation(ControllerID::TombsController);
    EmptyPockets();
    Give("Wood", 7);
    DieForGood();
    PlayAgain();
    EXPECT_TRUE(IsAliveAndWell());
    EXPECT_EQ(Pockets(), "Wood 7");
}

TEST_F(Death, InTheTutorialThePlayerTriesAgainOnce)
{
    Find<TutorialModel>()->SetIsComplete(false);
    Give("Wood", 7);
    const std::string pockets = Pockets();
    Die();
    Find<Core::Storage::StorageModel>()->SaveChanged();
    // Cleared before the restart, so that the next game starts with the tutorial still open and
    // shows the tutorial's death screen again.
    skipsTutorial = false;
    Restart();
    Arrive();
    ASSERT_TRUE(IsShown(ViewConfigID::TutorialDeathPlayer));
    application.Run(0.5);
    ClickOn(ViewConfigID::TutorialDeathPlayer, "Resurrect");
    application.Run(1);
    EXPECT_EQ(Time::TimeScale(), 0) << "the game still asks for his name";
    // The window that asks for the name holds the time at 0, so it is hidden before
    // IsAliveAndWell, which needs 1.
    ViewsSystem::Instance()->Hide(ViewsSystem::Instance()->ActiveViews().at(ViewConfigID::GameSparksStart).back());
    application.Run(0.5);
    EXPECT_TRUE(IsAliveAndWell());
    EXPECT_EQ(Pockets(), pockets);
    // The death in the tutorial isn't counted. The one after it gets the ordinary screen, as the
    // second try is given once.
    EXPECT_EQ(Find<PlayerDeathModel>()->DeathCount(), 0);
    Die();
    EXPECT_TRUE(IsShown(ViewConfigID::DeathPlayer));
}

namespace
{
class KilledWhileDead : public Death
{
protected:
    // Plays the steps after a death again and again, and kills the game at every fourth change of a file, as each one
    // would take minutes. Each game must have one of the outcomes; the last is that of a game that isn't killed.
    void ExpectOutcomes(const std::function<void()>& play, const std::vector<std::string>& outcomes)
    {
        int change = 0;
        // The kills fall at changes 1, 5, 9 and so on. A round in which the game gets through to
        // its end before the chosen change is the last one, and a failure stops the loop early.
        for (bool isKilled = true; isKilled && !HasFailure(); change += 4)
        {
            SCOPED_TRACE("killed at change " + std::to_string(change));
            // The game must be closed before its folder is removed, or it could write into the
            // folder again and the round wouldn't start from nothing.
            Close();
            std::filesystem::remove_all(saveFolder);
            isKilled = KilledAt(
                change + 1, DiskChange::Name,
                [&](const auto& watch)
                {
                    PlayAnew();
                    TakeAdvertsAway();
                    EmptyPockets();
                    Give("Wood", 7);
                    Find<CoinsModel>()->SetCoins(50);
                    Die();
                    Find<Core::Storage::StorageModel>()->SaveChanged();
                    // Called after the death has been saved, so that the kill falls into the steps
                    // under test and not into the preparation.
                    watch();
                    play();
                    application.Run(0.5);
                    // Closing is part of the watched stretch, so a kill can also hit what the game
                    // writes as it ends.
                    Close();
                });
            // Starts from whatever the files held at the kill; the outcome is read from this new
            // game.
            PlayAnew();
            const std::string outcome = Outcome();
            EXPECT_THAT(outcomes, testing::Contains(outcome));
            EXPECT_TRUE(isKilled || outcome == outcomes.back()) << outcome;
        }
        // Guards against a test that kills nothing. Rounds at 0 and 4 leave the counter at 8, so a
        // third round is needed, which means that the kills at changes 1 and 5 both happened.
        EXPECT_GT(change, 8);
    }

private:
    // Describes the game in one string. A dead player is taken on into the next life, so the
    // pockets at the end show whether things were doubled: wood in the tomb and also in the
    // pockets would read "1 tombs, Wood 7, then Wood 7". As this changes the game, it is called
    // once per round.
    std::string Outcome()
    {
        if (IsAliveAndWell())
            return "alive with " + std::to_string(Find<CoinsModel>()->Coins()) + " coins and " + Pockets();
        application.Run(2);
        std::string text = std::to_string(Tombs().size()) + " tombs";
        for (const auto& tomb : Tombs())
            text += ", " + NamesOfItems(tomb->Items());
        PlayAgain();
        return text + ", then " + Pockets();
    }
};
} // namespace

TEST_F(KilledWhileDead, APaidRevivalLosesAndDoublesNothing)
{
    // Either the payment never took hold and the wood lies in the tomb, or it did in full: 50
    // coins less 30 leaves 20, with the wood and the bandage in the pockets. Coins gone without a
    // revival, or a revival without a price, match neither string.
    ExpectOutcomes(
        [this] { ClickOn(ViewConfigID::DeathPlayer, "Gold/Button"); },
        {"1 tombs, Wood 7, then ", "alive with 20 coins and Wood 7, medical_bandage 1"});
}

TEST_F(KilledWhileDead, WaitingLeavesOneTomb)
{
    // With a single outcome allowed, a kill at whatever moment must lead to the same end as no
    // kill.
    ExpectOutcomes([this] { application.Run(12); }, {"1 tombs, Wood 7, then "});
}

namespace
{
class Tomb : public Death
{
protected:
    // Makes a tomb that contains only this.
    void Bury(const char* item, int count)
    {
        EmptyPockets();
        Give(item, count);
        DieForGood();
        PlayAgain();
    }
    // Shows the popup directly, so the player need not stand at the tomb or press a key.
    void Open(const Ref<TombModel>& tomb)
    {
        ViewsSystem::Instance()->Show(ViewConfigID::TombPopup, Share<TombPopupData>(tomb));
        application.Run(0.5);
    }
    // Joins the labels in the order in which the popup holds them, so "Ship; Level 3" also checks
    // that the two stand next to each other. The popup must be open.
    static std::string Texts()
    {
        const auto popup = ViewsSystem::Instance()->ActiveViews().at(ViewConfigID::TombPopup).back();
        std::string texts;
        for (const Ref<Label>& label :
             dynamic_cast<Component&>(*popup).GetGameObject().GetComponentsInChildren<Label>())
            texts += label->PlainText() + "; ";
        return texts;
    }
};
} // namespace

TEST_F(Tomb, GivesBackWhatFitsAndTheMarkerMovesToTheNextOne)
{
    Bury("Wood", 3);
    // Moved 50 away from the start, so that the x of the marker tells the two tombs apart.
    Find<Sundrift::PlayerEventHandler>()->SetPosition({-20, 0.05f, 0});
    application.Run(12); // until the player can be hurt again
    Bury("weapon_arrow", 30);
    ASSERT_EQ(Tombs().size(), 2u);
    EXPECT_NEAR(Marker()->x, -20, 0.5);

    const auto fill = [](ItemsContainer& container, int free)
    {
        for (int cell = 1; cell < container.CountCells() - free; ++cell)
            container.SetCell(cell, ItemsDB::Instance().GetItem("tool_hatchet").Id, 1);
    };
    ItemsContainer& inventory = Find<InventoryModel>()->ItemsContainer();
    fill(inventory, 0);
    fill(Find<HotBarModel>()->ItemsContainer(), 0);
    inventory.SetCell(0, ItemsDB::Instance().GetItem("weapon_arrow").Id, 1);
    // Leaves room for exactly 20 arrows in the one stack that isn't a hatchet. Of the 30 in the
    // tomb 20 fit, so 10 stay there and the popup about the full inventory opens.
    inventory.GetItem(0)->SetCount(inventory.GetItem(0)->ItemData->StackSize - 20);
    Open(Tombs()[1]);
    ClickOn(ViewConfigID::TombPopup, "Panel/Content/Things/TakeWatch");
    EXPECT_EQ(NamesOfItems(Tombs()[1]->Items()), "weapon_arrow 10");
    EXPECT_TRUE(IsShown(ViewConfigID::InventoryIsFillPopup));

    // Closes the tomb's popup and the one about the full inventory, so that the next click meets a
    // newly opened tomb.
    ViewsSystem::Instance()->HideAll();
    inventory.ClearCell(1);
    Open(Tombs()[1]);
    ClickOn(ViewConfigID::TombPopup, "Panel/Content/Things/TakeWatch");
    application.Run(0.1);
    ASSERT_EQ(Tombs().size(), 1u);
    EXPECT_FALSE(IsShown(ViewConfigID::TombPopup));
    // The emptied tomb is gone and the marker must point to the first one, near x = 30, instead of
    // -20.
    EXPECT_GT(Marker()->x, -5);
    EXPECT_EQ(inventory.GetItem(1)->Count(), 10);
}

TEST_F(Tomb, GivesToolsBackFirstAndIntoTheHotBar)
{
    EmptyPockets();
    Give("Wood", 3);
    Give("tool_hatchet", 1);
    DieForGood();
    PlayAgain();
    // Makes sure that the cells checked below can be filled by the tomb alone.
    EmptyPockets();
    Open(Tombs()[0]);
    ClickOn(ViewConfigID::TombPopup, "Panel/Content/Things/TakeWatch");
    EXPECT_EQ(Find<HotBarModel>()->ItemsContainer().GetItem(1)->Name(), "tool_hatchet");
    EXPECT_EQ(Find<InventoryModel>()->ItemsContainer().GetItem(0)->Name(), "Wood");
}

TEST_F(Tomb, TellsOfTheShelterThatThePlayerHad)
{
    Find<SheltersModel>()->SetShelterActive(ShelterModelID::Ship);
    // Levels count from 0 in the model and from 1 on the screen, so 2 is shown as "Level 3".
    Find<SheltersModel>()->Find(ShelterModelID::Ship)->SetLevel(2);
    DieForGood();
    PlayAgain();
    const auto heard = Heard("WindowOpen");
    Open(Tombs()[0]);
    EXPECT_EQ(Heard("WindowOpen"), heard + 1);
    EXPECT_THAT(Texts(), testing::HasSubstr("Ship; Level 3"));
    EXPECT_THAT(Texts(), testing::HasSubstr("Bonus – Bandage"));
}

TEST_F(Tomb, CountsTheThingsThatHaveNoCell)
{
    EmptyPockets();
    for (int i = 0; i < 8; ++i)
        Give("tool_hatchet", 1);
    DieForGood();
    PlayAgain();
    Open(Tombs()[0]);
    // The hatchets don't stack: eight of them are eight items in the tomb, not one with a count of
    // 8.
    EXPECT_EQ(Tombs()[0]->Items().size(), 8u);
    EXPECT_THAT(Texts(), testing::HasSubstr("+0; "));
    EXPECT_THAT(Texts(), testing::HasSubstr("Take your things; "));
}

TEST_F(Tomb, SkipsAnItemThatIsGoneAndKeepsTheRest)
{
    EmptyPockets();
    Give("Stone", 2);
    Give("Wood", 3);
    DieForGood();
    // Stands for a save that names an item the game no longer has. The shelter below gets an
    // unknown id as well, which must not keep the popup from opening.
    Tombs()[0]->Items()[0]->Id = 99999;
    TombModel::Data life = Tombs()[0]->Life();
    life.ShelterID = static_cast<ShelterModelID>(99999);
    Tombs()[0]->Initialize(Tombs()[0]->Items(), life);
    // The bad ids take effect when the tomb is read back: the item must be left out and its number
    // logged, and the other item kept.
    SaveAndPlayAnew();
    EXPECT_EQ(Tombs()[0]->Items().size(), 1u);
    EXPECT_TRUE(log.Contains("99999"));
    PlayAgain();
    Open(Tombs()[0]);
    EXPECT_TRUE(IsShown(ViewConfigID::TombPopup));
}

// Items from a tomb, from the ground and from the equipment.
TEST_F(Tomb, ItemsOfAnOldSaveGetTheNewPropertiesOfTheirKind)
{
    const auto makeOld = [](const char* name)
    {
        const auto item = Share<SavableItem>(ItemsDB::Instance().GetItem(name), 1);
        // Checked before the property is removed; without it the checks after the restart would
        // say nothing about this kind of item.
        EXPECT_TRUE(item->HasProperty(ItemProperty::Name::RepairCount)) << name;
        std::erase_if(
            item->CurrentPropertyValues,
            [](const auto& value) { return value->Name == ItemProperty::Name::RepairCount; });
        return item;
    };
    EmptyPockets();
    // The three items take three ways through the save: the hatchet goes into the tomb, the shoes
    // stay in the equipment and the sword lies on the ground. Each must get the missing property
    // back when it is loaded.
    Find<InventoryModel>()->ItemsContainer().SetItem(0, makeOld("tool_hatchet"));
    Find<InventoryEquipmentModel>()->ItemsContainer().SetItem(2, makeOld("equipment_sailor_shoes"));
    Find<DropItemModel>()->DropItem(makeOld("weapon_sword_saber"), {}, true);
    DieForGood();
    SaveAndPlayAnew();
    const auto canBeRepaired = [](const std::shared_ptr<SavableItem>& item)
    { return item->HasProperty(ItemProperty::Name::RepairCount); };
    EXPECT_TRUE(canBeRepaired(Tombs().at(0)->Items().at(0)));
    EXPECT_TRUE(canBeRepaired(Find<InventoryEquipmentModel>()->ItemsContainer().GetItem(2)));
    EXPECT_TRUE(canBeRepaired(application.Scenes().FindObjectOfType<ItemPickup>()->ItemToAdd()));
}
