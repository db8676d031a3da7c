/*
 * Plays through the life of the ship that serves as shelter: its purchase and upgrades, the
 * attacks by night, its fall, the things in its hold, and the texts and panels that tell of it. A
 * test of an attack usually sets the clock to day 0, buys the ship with Work, jumps to a later
 * evening with SetTime and then watches the session of the spawner. PlayAnew saves and restarts,
 * which shows what the saved game keeps. A second fixture builds a small store of its own to
 * follow items through a fall or an arrival.
 */
#include "base/attacks/AttackViews.h"
#include "base/attacks/SkeletonSpawnManager.h"
#include "base/attacks/TimeDelayCard.h"
#include "base/building/BuildingHealthModel.h"
#include "base/shelter/ShelterAttackModeModel.h"
#include "base/shelter/ShelterPopupView.h"
#include "base/shelter/SheltersModel.h"
#include "base/shelter/ShelterStateViews.h"
#include "base/shelter/ShelterUpgradeModel.h"
#include "base/village/dock/ConstructionDockModel.h"
#include "control/cameras/CameraSettings.h"
#include "control/combat/IDamageable.h"
#include "control/look/RaycastData.h"
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerRespawnPoints.h"
#include "control/WorldTest.h"
#include "core/controllers/IController.h"
#include "core/ids/EnvironmentSceneID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/LocalizationLanguageID.h"
#include "core/ids/ViewConfigID.h"
#include "core/ids/WorldObjectID.h"
#include "core/injection/InjectionSystem.h"
#include "creatures/health/EnemyHealthModel.h"
#include "creatures/states/Targets.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/text/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/info/Sources.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/world/ItemPickup.h"
#include "items/world/LootObject.h"
#include "persistence/StorageModel.h"
#include "story/quests/data/QuestData.h"
#include "story/quests/notifications/QuestNotificationsModel.h"
#include "story/quests/QuestsModel.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/localization/TooltipModel.h"
#include "ui/messages/NotificationContainerViewModel.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "ui/messages/TimedNotices.h"
#include "ui/Refusals.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/markers/TokensModel.h"
#include "world/objects/DroppedThings.h"
#include "world/objects/WorldObjectCreator.h"
#include "world/time/GameTimeModel.h"

using namespace Game;
using namespace Game::Models;

namespace
{
class Shelter : public WorldTest
{
protected:
    Shelter() { Prepare(); }

    void Prepare()
    {
        // The scene gets a moment to settle before its objects are looked up. Besides the
        // constructor, whoever restarts the game or comes back from another environment has to
        // call this, or the three members still name objects of the earlier scene.
        application.Run(0.3);
        shelters = Find<SheltersModel>();
        ship = (*Find<ShelterModelsProvider>())[ShelterModelID::Ship];
        nights = SceneManager::Current().FindObjectOfType<SkeletonSpawnManager>();
    }
    void PlayAnew()
    {
        // Saving comes first, since changes that aren't saved would be lost with the restart.
        // Prepare comes last, because it searches the scene that has just been loaded.
        Find<Core::Storage::StorageModel>()->SaveChanged();
        Restart();
        WaitUntilLoaded();
        Prepare();
    }
    // Does what the window's button does.
    void Work()
    {
        // The first call buys the ship at level 0 and a later one raises it by one level, as long
        // as the player has what it costs. At the highest level nothing happens and nothing is
        // paid.
        Find<ShelterUpgradeModel>()->StartUpgrade();
        application.Run(0.3); // until the new level is saved and announced
    }
    void SetTime(int day, float hour)
    {
        const auto clock = Find<GameTimeModel>();
        // Days count from 0, so day 1 at 21.05 is one whole day and 21.05 hours after the
        // beginning. The time between is skipped and not played.
        const std::uint64_t ticks =
            static_cast<std::uint64_t>(day) * clock->DayDurationTicks() + clock->GetHourTicks(hour);
        // Both clocks get the same value. A test that wants them to differ sets one of them
        // itself. The two frames let those who read the clock see the new time before the caller
        // checks anything.
        clock->SetTicks(ticks);
        clock->SetEnviroTicks(ticks);
        application.RunFrame();
        application.RunFrame();
    }
    // Bodies count too until they are removed, so after KillAll this number falls only some
    // seconds later.
    int Skeletons() const { return nights->GetTransform().Find("Skeletons")->ChildCount(); }
    void KillAll()
    {
        // The dead stay among the children for a while and are passed over, so nobody is struck
        // twice.
        for (const auto& health : nights->GetGameObject().GetComponentsInChildren<EnemyHealthModel>())
            if (!health->IsDead())
                health->GetGameObject().GetComponentInChildren<IDamageable>()->Damage(1000, {});
    }
    void KeepPlayerAlive() { Find<PlayerHealthModel>()->SetHealth(100); }
    static int Count(const char* item) { return Find<InventoryOperationsModel>()->GetItemCount(item); }
    static void Give(const char* item, int count) { Find<InventoryOperationsModel>()->AddItemToPlayer(item, count); }
    Ref<BuildingHealthModel> Health() const
    {
        // The component is looked up on each call, because the ship can be replaced by an upgrade
        // or a fall, and a kept reference would then name the old one. There has to be a target,
        // so this can't be called before the ship is bought or while it is spared.
        return Find<TargetsModel>()->ShelterTarget()->GetGameObject().GetComponentInParent<BuildingHealthModel>();
    }

    // Where the player gets from a place by walking and jumping, without leaving the ship.
    std::vector<Vector3> PlacesAboard(const Vector3& start) const
    {
        // Neighbouring places are 0.4 apart, and he gets over obstacles up to 1.1 high. The radius
        // and height are those of the body that has to fit, and whatever isn't higher than 2.2
        // counts as off the ship.
        constexpr float step = 0.4f, jump = 1.1f, radius = 0.27f, height = 1.78f, deck = 2.2f;
        constexpr int solid = Layers::Visible | 1 << Layers::PlayerZone;
        const auto isFree = [](const Vector3& foot)
        {
            // The capsule reaches from 0.06 above the foot to 1.78. The small gap keeps the ground
            // he stands on from counting as an obstacle.
            return Physics::OverlapCapsule(
                       foot + Math::Up * (radius + 0.06f), foot + Math::Up * (height - radius), radius, solid,
                       Triggers::Ignore)
                .empty();
        };
        // Places are told apart by cells of 0.4 in x and z and a third of a metre in height. A
        // place at 0.9, 3.4, -0.8 has the key 2, 10, -2, so a floor above it is another place
        // while tiny differences in height aren't.
        std::set<std::tuple<int, int, int>> known;
        std::vector<Vector3> places{start};
        // A breadth-first search whose list is also its queue. It grows while the loop runs, hence
        // the index instead of an iterator and the copy of the place, as push_back can move the
        // elements.
        for (std::size_t i = 0; i < places.size(); ++i)
            for (const auto& [x, z] : {std::pair(step, 0.0f), {-step, 0.0f}, {0.0f, step}, {0.0f, -step}})
            {
                const Vector3 from = places[i], above = from + Vector3(x, jump + radius, z);
                RaycastHit ground;
                // A ball is dropped beside him, with its lowest point at jumping height. On level
                // ground it starts 1.37 above the foot and falls 1.1, and adding the radius gives
                // the same height again. Before a step of 0.5 it falls 0.6, so the new foot is 0.5
                // higher.
                if (!Physics::SphereCast({above, -Math::Up}, radius, ground, 12, solid, Triggers::Ignore))
                    continue;
                const Vector3 to = above - Math::Up * (ground.distance + radius);
                const float top = std::max(from.y, to.y);
                // He has to fit at the new place, and at the higher of both heights over the old
                // and the new one, as if he rose, crossed and came down. The key is entered last:
                // a place that is blocked from one side stays unknown and can still be reached
                // from another.
                if (to.y > deck && isFree(to) && isFree({from.x, top, from.z}) && isFree({to.x, top, to.z}) &&
                    known.emplace(std::lround(to.x / step), std::lround(to.y * 3), std::lround(to.z / step)).second)
                    places.push_back(to);
            }
        return places;
    }

    // All three belong to the loaded scene and are set by Prepare.
    Ref<SheltersModel> shelters;
    Ref<ShelterModel> ship;
    Ref<SkeletonSpawnManager> nights;
};
} // namespace

TEST_F(Shelter, IsBoughtAndRaised)
{
    Give("Wood", 60);
    Give("Stone", 10);
    // Only the difference is compared later, so it doesn't matter what the player already owned.
    const int wood = Count("Wood");
    int upgrades = 0;
    // A local class can't use the variables of the function round it, so the counter is handed
    // over as a pointer.
    struct : Object
    {
        int* count = nullptr;
        void Hear(Ref<ShelterModel>) { ++*count; }
    } listener;
    listener.count = &upgrades;
    shelters->OnUpgrade.Add(&listener, &decltype(listener)::Hear);

    EXPECT_FALSE(Find<TargetsModel>()->ShelterTarget());
    SetTime(0, 10);
    Work();
    EXPECT_EQ(shelters->ShelterActive(), ShelterModelID::Ship);
    EXPECT_EQ(ship->Level(), 0);
    EXPECT_EQ(Count("Wood"), wood - 20);
    ASSERT_TRUE(Find<TargetsModel>()->ShelterTarget());

    // The damage is kept as a share: half of the old maximum has to be half of the new one after
    // the upgrade, and also after a restart.
    Health()->SetHealth(Health()->HealthMax() / 2);
    Give("resource_rope", 2);
    Work();
    EXPECT_EQ(ship->Level(), 1);
    // The purchase at level 0 isn't announced as an upgrade, so two calls of Work give one.
    EXPECT_EQ(upgrades, 1);
    EXPECT_FLOAT_EQ(Health()->Health(), Health()->HealthMax() / 2);

    PlayAnew();
    EXPECT_EQ(ship->Level(), 1);
    EXPECT_TRUE(shelters->ShelterModel());
    EXPECT_FLOAT_EQ(Health()->Health(), Health()->HealthMax() / 2);

    ship->SetLevel(ship->LevelMax());
    const int left = Count("Wood");
    Work(); // the ship already has its highest level
    EXPECT_EQ(ship->Level(), ship->LevelMax());
    EXPECT_EQ(Count("Wood"), left);
}

TEST_F(Shelter, ItsNewStairsWallInNoChestOnItsDeck)
{
    Work();
    // Setting the level changes the number alone. The ship on the shore is rebuilt by the call
    // after it.
    ship->SetLevel(6);
    ship->OnBuy(); // shows the level
    application.Run(0.1);
    const Transform& place = application.Scenes().FindByName("Shelter/Look")->GetTransform();
    const GameObject& chest = Find<WorldObjectCreator>()
                                  ->Create(
                                      WorldObjectID::items_box_wooden_small, place.TransformPoint({-1, 3.3f, 0.4f}),
                                      place.Rotation())
                                  .GetGameObject();
    const auto isFree = [&]
    {
        const Bounds body = chest.GetComponent<Collider>()->GetBounds();
        // The one collider allowed at the middle of the chest is its own. A second one means that
        // a part of the ship stands in it.
        return Physics::OverlapSphere(body.center, 0.1f, Layers::Visible, Triggers::Ignore).size() == 1;
    };
    const auto content = [&] { return chest.GetComponent<LootObject>(); };
    content()->Open();
    content()->ItemsContainer().AddItems(ItemsDB::Instance().GetItem("Stone").Id, 5);
    Views::ViewsSystem::Instance()->HideAll();
    application.Run(0.5);
    // The chest has to be free at level 6 already, or the check after the upgrade would say
    // nothing about the stairs.
    ASSERT_TRUE(isFree());
    const Vector3 before = chest.GetTransform().Position();
    ship->Upgrade();
    application.Run(0.5);
    EXPECT_EQ(ship->Level(), 7);
    EXPECT_TRUE(isFree());
    // The chest may be moved out of the way, but it has to stay near the ship and keep its
    // content.
    EXPECT_LT(Math::Distance(chest.GetTransform().Position(), before), 12);
    EXPECT_EQ(content()->ItemsContainer().GetItemsCount(ItemsDB::Instance().GetItem("Stone").Id), 5);
}

TEST_F(Shelter, ItsNewStairsWallInNoBoxThatHoversAndWhatIsOnItsCabinStays)
{
    Work();
    const Transform& look = application.Scenes().FindByName("Shelter/Look")->GetTransform();
    // The rotation and both places are taken as values before the first change of level, so
    // nothing depends on the old look once the ship is rebuilt.
    const Quaternion turn = look.Rotation();
    const Vector3 deck = look.TransformPoint({-1.2f, 4.4f, 0.3f}), cabin = look.TransformPoint({0.6f, 6.5f, -1.2f});
    const auto show = [&](int level)
    {
        ship->SetLevel(level);
        ship->OnBuy();
        application.Run(1);
    };
    const auto put = [&](WorldObjectID kind, const Vector3& place) -> GameObject&
    {
        GameObject& thing = Find<WorldObjectCreator>()->Create(kind, place, turn).GetGameObject();
        application.Run(1);
        return thing;
    };
    for (const WorldObjectID kind :
         {WorldObjectID::Tomb, WorldObjectID::drop_container, WorldObjectID::bag_pickup_floating})
    {
        SCOPED_TRACE(NameOf(kind));
        show(6);
        GameObject& onDeck = put(kind, deck);
        const auto isFree = [&]
        {
            const Vector3 middle = onDeck.GetComponent<Collider>()->GetBounds().center;
            // Unlike the chest above, these things needn't be found by the search themselves, as
            // all_of accepts an empty result. Just a foreign collider at the middle counts as
            // being walled in.
            return std::ranges::all_of(
                Physics::OverlapSphere(middle, 0.1f, Layers::Visible, Triggers::Ignore),
                [&](const Ref<Collider>& found) { return &found->GetGameObject() == &onDeck; });
        };
        EXPECT_TRUE(isFree());
        show(7);
        EXPECT_TRUE(isFree());
        EXPECT_LT(Math::Distance(onDeck.GetTransform().Position(), deck), 12);

        GameObject& onCabin = put(kind, cabin);
        const Vector3 before = onCabin.GetTransform().Position();
        show(8);
        // Level 8 must not move what lies on the cabin at all, hence the exact comparison. On the
        // deck a thing may be shifted by up to 12.
        EXPECT_EQ(onCabin.GetTransform().Position(), before);
        // The next kind is put at the same places, so they have to be empty again.
        Destroy(onDeck);
        Destroy(onCabin);
    }
}

TEST_F(Shelter, TheKeyBesideTheWreckDoesWhatItsSymbolSays)
{
    using enum ViewConfigID;
    const auto shown = [](std::initializer_list<enum ViewConfigID> ids)
    {
        // The names come in the order of the list, each with a space after it. An exact comparison
        // therefore also shows that no second symbol or window is there.
        std::string names;
        for (const auto id : ids)
            if (Views::ViewsSystem::Instance()->IsShow(id))
                names += std::string(NameOf(id)) + " ";
        return names;
    };
    const auto symbols = [&] { return shown({ShelterCursorBuy, OpenLootCursor}); };
    const auto press = [&]
    {
        Tap(Key::E);
        // The windows have to be read between the two keys, since Escape closes them again.
        const std::string windows = shown({ShelterPopup, InventoryLoot});
        Tap(Key::Escape);
        application.Run(0.5);
        return windows;
    };
    // The type is found by its name at run time. The cast to Component then gives access to its
    // place.
    const auto wreck = SceneManager::Current().FindObjectOfType(*Types::Find("ShelterDefaultViewController"));
    player->SetPosition(dynamic_cast<Component&>(*wreck).GetTransform().Position());
    application.Run(0.5);
    EXPECT_EQ(symbols(), "ShelterCursorBuy ");
    EXPECT_EQ(press(), "ShelterPopup ");

    const auto box = AddObjects(
        R"([{"SphereCollider": {"radius": 0.3}, "CursorIdentifier": {"_cursorID": "LootObjectCursor"}, "LootObject": {}}])")
        [0];
    const Transform& eye = Camera::Main()->GetTransform();
    const Vector3 way = Place() + Vector3(0, 1, 0) - eye.Position();
    // The way from the eye to the player's chest is split along the axes of the camera. Leaving
    // out the upward part puts the box at the middle height of the picture, in line with him and
    // 1.2 beyond him, where the view meets it.
    box->GetTransform().SetPosition(
        eye.Position() + eye.Forward() * (glm::dot(way, eye.Forward()) + 1.2f) +
        eye.Right() * glm::dot(way, eye.Right()));
    application.Run(0.1);
    EXPECT_EQ(symbols(), "OpenLootCursor ");
    EXPECT_EQ(press(), "InventoryLoot ");

    Destroy(*box);
    application.Run(0.1);
    EXPECT_EQ(symbols(), "ShelterCursorBuy ");
}

TEST_F(Shelter, TheWindowFollowsThePlayersItems)
{
    // What he has at the start is taken away, so the counts in the window are exactly 20 and 3.
    Find<InventoryOperationsModel>()->RemoveItemFromPlayer("Stone", Count("Stone"));
    Find<InventoryOperationsModel>()->RemoveItemFromPlayer("Wood", Count("Wood"));
    Give("Wood", 20);
    Give("Stone", 3);
    const auto view = Views::ViewsSystem::Instance()->Show<Views::ShelterPopupView>(ViewConfigID::ShelterPopup);
    application.Run(0.5);
    const auto button = view->GetTransform().Find("Panel/Content/Build");
    const auto stone = view->GetTransform().Find("Panel/Content/Wanted/Cells/2/Text")->GetComponent<Label>();
    EXPECT_THAT(stone->GetText(), testing::HasSubstr("3/8"));
    const auto about = view->GetTransform().Find("Panel/Content/Wanted/About")->GetComponent<Label>();
    EXPECT_THAT(about->PlainText(), testing::StartsWith("Wood\n"));
    RefusalReader reader;
    Click(button);
    // Five stones are missing, so the first click is refused with the name of the missing material
    // and nothing is bought.
    EXPECT_EQ(reader.Last(), "Stone");
    Give("Stone", 5);
    application.RunFrame();
    // The open window has to show the new count by itself, without being closed and opened again.
    EXPECT_THAT(stone->GetText(), testing::HasSubstr("8/8"));
    Click(button);
    application.Run(0.5);
    EXPECT_TRUE(shelters->IsBuyed(ShelterModelID::Ship));
    EXPECT_EQ(Count("Stone"), 0);
    EXPECT_FALSE(Views::ViewsSystem::Instance()->IsShow(ViewConfigID::ShelterPopup));
    const auto isOfButton = [](const PlayedSound& sound) { return sound.clip->Name().ends_with("Button"); };
    // The refused click sounds as well as the one that buys.
    EXPECT_EQ(std::ranges::count_if(Audio::Current().Sounds(), isOfButton), 2);
}

TEST_F(Shelter, ItsFirstTaskNamesThePriceInEveryLanguage)
{
    for (const auto& [language, name] : NamesOf(LocalizationLanguageID()))
    {
        if (language == 0)
            continue;
        Find<LocalizationModel>()->SetLanguage(static_cast<LocalizationLanguageID>(language));
        const std::string task = Find<LocalizationModel>()->GetString(LocalizationKeyID::Quest_00_20);
        // The numbers in the texts are compared with the price itself, so whoever changes the
        // price has to change the task in all languages.
        for (const ShelterCost& cost : ship->CostBuy().Costs)
            EXPECT_THAT(task, testing::HasSubstr(std::to_string(cost.Count))) << name;
    }
}

TEST_F(Shelter, TheTaskNamesOneMissingThingAfterAnotherAndThenTheTableIsMarked)
{
    const auto quests = Find<QuestsModel>();
    const auto line = Find<QuestNotificationsModel>();
    const Vector3 table = application.Scenes().FindByName("Shelter/Bench")->GetTransform().Position();
    const auto isMarked = [&]
    {
        // Other places may have a hammer as well, so it has to lie within 4 of the ship's table.
        const auto isHammer = [&](const TokenData& token)
        { return Find<TokensModel>()->Config(token).sprite == "hammer" && Math::Distance(token.position, table) < 4; };
        return std::ranges::any_of(Find<TokensModel>()->Tokens(), isHammer);
    };
    const auto getAll = [&](const ShelterCosts& price)
    {
        application.Run(6); // he reads the task first
        EXPECT_FALSE(isMarked());
        // The line names the first thing in the order of the price that is still missing. For 20
        // pieces it reads 0/20, then 1/20 after the first, and the other 19 bring up the next
        // thing. Between them the table must not be marked yet.
        for (const auto& [name, count] : price.Costs)
        {
            const ItemData& item = ItemsDB::Instance().GetItem(name);
            std::string source;
            ASSERT_TRUE(Find<TooltipModel>()->TryGetLocalizedItemTooltipText(name, source)) << name;
            const std::string words =
                Find<LocalizationModel>()->GetString(item.DisplayNameKeyID) + " {0}/{1}. " + source;
            EXPECT_EQ(line->Message(), Text::Format(words, 0, count));
            Give(name.c_str(), 1);
            EXPECT_EQ(line->Message(), Text::Format(words, 1, count));
            EXPECT_FALSE(isMarked()) << name;
            Give(name.c_str(), count - 1);
        }
        // With everything in his pockets the line goes back to the words of the task, and the
        // table gets its mark.
        EXPECT_EQ(line->Message(), quests->StageDescription());
        EXPECT_TRUE(isMarked()) << line->Message();
    };
    // Both containers count as his pockets. They are emptied so that each material begins at 0.
    for (ItemsContainer* const pockets :
         {&Find<InventoryModel>()->ItemsContainer(), &Find<HotBarModel>()->ItemsContainer()})
        pockets->RemoveAllItems();
    quests->ActivateQuest(quests->GetQuest(0), 20);
    application.Run(6);
    EXPECT_FALSE(isMarked());
    Find<ConstructionDockModel>()->SetDockBuilded(false); // as before the lessons are over
    Give("Wood", 20);
    Give("Stone", 8);
    // The price alone isn't enough. The mark appears when the dock has been built, too.
    EXPECT_FALSE(isMarked()) << "there is no ship yet";
    Find<ConstructionDockModel>()->BuildDock();
    EXPECT_TRUE(isMarked());
    Work();
    // The chapters have the numbers 0, 10, 20 and so on, and each ends with one upgrade. The level
    // therefore equals the chapter whenever the loop begins anew, and the last chapter leads from
    // level 10 to 11.
    for (int chapter = 0; chapter < 11; ++chapter)
    {
        SCOPED_TRACE(chapter);
        EXPECT_EQ(ship->Level(), chapter);
        const auto quest = quests->GetQuest(10 * chapter);
        // The last stage is the one that asks for the material, so the earlier ones are skipped.
        quests->ActivateQuest(quest, quest->stages.back().num);
        getAll(ship->CostUpgradeCurrent());
        Work();
    }
}

TEST_F(Shelter, TheTasksLineHasRoomForWhatIsMissingInEveryLanguage)
{
    const Ref<Views::IView> view = Views::ViewsSystem::Instance()->Show(ViewConfigID::QuestObjective);
    const auto line = dynamic_cast<Component&>(*view).GetTransform().Find("Body/Text")->GetComponent<Label>();
    for (const auto& [language, name] : NamesOf(LocalizationLanguageID()))
        for (int level = 0; language != 0 && level < ship->LevelMax(); ++level)
        {
            Find<LocalizationModel>()->SetLanguage(static_cast<LocalizationLanguageID>(language));
            ship->SetLevel(level);
            for (const auto& [item, count] : ship->CostUpgradeCurrent().Costs)
            {
                // A price of 8 becomes 108, which makes the text at least three digits long in its
                // number. The height of the wrapped text then has to fit the label.
                line->SetText(TellMissing({{item, 100 + count}})); // with the longest numbers there can be
                EXPECT_LE(line->TextSize().y, line->GetComponent<RectTransform>()->LocalRect().height)
                    << name << ": " << line->GetText();
            }
        }
}

TEST_F(Shelter, TheWindowTellsHowToGetEachMaterial)
{
    std::string text;
    // The task's line is made from these hints as well, so a material without one would leave both
    // the window and the line without an answer.
    for (const ShelterCosts& price : ship->CostUpgrades())
        for (const ShelterCost& cost : price.Costs)
            EXPECT_TRUE(Find<TooltipModel>()->TryGetLocalizedItemTooltipText(cost.Name, text)) << cost.Name;
}

TEST_F(Shelter, ACardCountsDownToTheNightsAttack)
{
    SetTime(0, 10);
    Work();
    const auto notices = Find<NotificationContainerViewModel>();
    SetTime(1, 17.5f);
    EXPECT_FALSE(notices->IsHasCurrent());
    SetTime(1, 19.5f);
    ASSERT_TRUE(notices->IsHasCurrent());
    application.Run(1);
    const auto time = [&]
    {
        const auto card = application.Scenes().FindObjectOfType<Views::ObjectiveTimeDelayView>();
        return card->GetTransform().Find("Body/Time")->GetComponent<Label>()->GetText();
    };
    // The time is that of the game in hours and minutes. From 19:30 to 21:00 it is 1:30, and the
    // second that has passed takes off a part of a minute, which shows as 01:29.
    EXPECT_EQ(time(), "01:29");
    const Ref<GameObject> icon = application.Scenes().FindByName("AttackDelayStatusView");
    ASSERT_TRUE(icon);
    EXPECT_EQ(icon->GetTransform().Find("Text")->GetComponent<Label>()->GetText(), time());
    application.Run(4.5f);
    EXPECT_FALSE(notices->IsHasCurrent());

    // This attack is due at half past midnight. From 19:30 that is 5 hours less a few frames, so
    // the difference has to be counted across the change of day.
    notices->Show(
        PriorityID::TierObjectives, ViewConfigID::ObjectiveTimeDelay,
        Share<Views::ObjectiveTimeDelayViewControllerData>("", 0.5f, 5.0f));
    application.Run(1);
    SetTime(1, 19.5f);
    EXPECT_EQ(time(), "04:59") << "over midnight";
    // The card stays for 5 seconds, and those during the film don't count. One second before it
    // and three after it leave the card up, and two more end it.
    Find<CinematicModel>()->SetCinematicStarted(true);
    application.Run(10);
    Find<CinematicModel>()->SetCinematicStarted(false);
    application.Run(3);
    EXPECT_TRUE(notices->IsHasCurrent()) << "nobody has seen it yet";
    application.Run(2);
    EXPECT_FALSE(notices->IsHasCurrent());
}

TEST_F(Shelter, TheNightsAttackIsAnnouncedOnceThoughThePlayerVisitsACave)
{
    SetTime(0, 10);
    Work();
    const auto notices = Find<NotificationContainerViewModel>();
    for (const int day : {1, 2})
    {
        SetTime(day, 12);
        SetTime(day, 19.5f);
        EXPECT_TRUE(notices->IsHasCurrent()) << day;
        // The card has to be gone before the journey, so that one seen afterwards could only be a
        // second announcement.
        application.Run(6);
        for (const auto place : {EnvironmentSceneID::Waterfall, EnvironmentSceneID::MainIsland})
        {
            scenes->TransitionToEnvironment(place, true);
            WaitUntilLoaded();
            application.Run(1);
            EXPECT_FALSE(notices->IsHasCurrent()) << day;
        }
        // The small sign of the delay is not the card: it stays until the attack begins, and it
        // has to be there again after the journey.
        EXPECT_TRUE(application.Scenes().FindByName("AttackDelayStatusView")) << "it is still on its way";
    }
}

TEST_F(Shelter, ThePanelOfAnAttackFollowsItWithoutItsSigns)
{
    SetTime(0, 10);
    Work();
    // The controller is made by the name of its type. Its dependencies have to be injected before
    // it is enabled and started, as these calls may already use them.
    const auto made = Types::Find("ObjectiveAttackProcessController")->make();
    Find<Core::InjectionSystem>()->Inject(*made);
    auto& controller = dynamic_cast<Core::Controllers::IController&>(*made);
    controller.Enable();
    controller.Start();
    const auto isShown = [] { return Views::ViewsSystem::Instance()->IsShow(ViewConfigID::ObjectiveAttackProcess); };
    EXPECT_FALSE(isShown());
    // The spawner's own handlers are called directly, so no evening has to be waited for.
    nights->OnSessionStarted();
    EXPECT_TRUE(isShown());
    nights->OnDisableSpawn(); // there is no session
    application.RunFrame();
    application.RunFrame();
    EXPECT_FALSE(isShown());
    nights->OnSessionStarted();
    // Disabling the controller has to take its panel away even while a session is going on.
    controller.Disable();
    EXPECT_FALSE(isShown());
}

TEST_F(Shelter, ThePanelFollowsAShelterThatIsRebuilt)
{
    SetTime(0, 10);
    Work();
    const auto panel =
        Views::ViewsSystem::Instance()->Show<Views::ObjectiveAttackProcessView>(ViewConfigID::ObjectiveAttackProcess);
    const auto text = panel->GetTransform().Find("Body/Health/Text")->GetComponent<Label>();
    Health()->SetHealth(10);
    EXPECT_THAT(text->GetText(), testing::StartsWith("10 / "));
    // At zero the ship is rebuilt with a new health component. Health() then finds the new one,
    // and the panel has to have changed over to it as well to show 20.
    Health()->SetHealth(0);
    application.Run(0.1);
    Health()->SetHealth(20);
    EXPECT_THAT(text->GetText(), testing::StartsWith("20 / "));

    const auto bar = Views::ViewsSystem::Instance()->Show<Views::ShelterHealthBarView>(ViewConfigID::ShelterHealthBar);
    // This reference is taken beforehand, because Health() goes through the target, and a spared
    // shelter is no target.
    const Ref<BuildingHealthModel> health = Health();
    Find<TargetsModel>()->SpareShelter(true); // as the nights do once the ship has fallen
    health->SetHealth(0);
    application.Run(0.1);
    // The ship is whole again although it is spared: 200 is its full health at this level, and the
    // bar is filled.
    EXPECT_THAT(text->GetText(), testing::StartsWith("200 / "));
    EXPECT_FLOAT_EQ(bar->GetTransform().Find("Body/Fill")->GetComponent<Image>()->FillAmount(), 1);
}

TEST_F(Shelter, ItsPanelIsSeenBesideThatOfTheTownHall)
{
    const auto views = Views::ViewsSystem::Instance();
    const auto placeOf = [](const Ref<Views::IView>& view)
    {
        const GameObject& panel = dynamic_cast<Component&>(*view).GetGameObject();
        return panel.GetTransform().Find("Body")->GetComponent<RectTransform>()->WorldRect();
    };
    SetTime(0, 10);
    Work();
    for (const bool isShipFirst : {true, false})
    {
        std::array panels{ViewConfigID::ObjectiveAttackProcess, ViewConfigID::ShelterAttackModeConfig};
        std::array<Ref<Views::IView>, 2> shown;
        // Index 0 stays the ship's panel and index 1 the town hall's. Only the order in which they
        // are shown changes, and it must not decide which one is above.
        for (const std::size_t i : {isShipFirst ? 0u : 1u, isShipFirst ? 1u : 0u})
        {
            shown[i] = views->Show(panels[i]);
            application.Run(1);
        }
        const Rect above = placeOf(shown[0]);
        EXPECT_FALSE(above.Overlaps(placeOf(shown[1])));

        const auto notices = Find<NotificationContainerViewModel>();
        notices->Show(
            PriorityID::Wave, ViewConfigID::AttackSessionCompleted,
            Share<Views::AttackSessionCompletedControllerData>("The next wave", 9.0f));
        application.Run(1);
        const Ref<Views::IView> notice = SceneManager::Current().FindObjectOfType<Views::AttackSessionCompleteView>();
        const std::array<Rect, 3> column{placeOf(notice), placeOf(shown[0]), placeOf(shown[1])};
        // Comparing each with the next, and the last with the first, covers all three pairs.
        for (const std::size_t i : {0u, 1u, 2u})
            EXPECT_FALSE(column[i].Overlaps(column[(i + 1) % 3])) << i;
        notices->EndCurrent();
        application.Run(1);
        // The notice may push the panels down while it is shown. Once it has ended the ship's
        // panel is back at its place, and when that one is hidden the other moves up into it.
        EXPECT_EQ(placeOf(shown[0]), above);
        views->Hide(shown[0]);
        application.Run(1);
        EXPECT_EQ(placeOf(shown[1]), above);
        views->Hide(shown[1]);
        application.Run(1);
    }

    const Ref<Views::IView> panel = views->Show(ViewConfigID::ObjectiveAttackProcess);
    Find<SpesialMessagesModel>()->Refuse("warning", "Too far away");
    // The call of at throws if the refusal isn't shown, so the test can't pass without a message
    // to compare.
    const Ref<Views::IView> message = views->ActiveViews().at(ViewConfigID::RefusalConfig).at(0);
    const auto card = dynamic_cast<Component&>(*message).GetComponent<RectTransform>();
    EXPECT_FALSE(card->WorldRect().Overlaps(placeOf(panel)));
}

TEST_F(Shelter, ANewLifeBeginsBesideTheFiresAndTheAttackersWays)
{
    const Vector3 place = SceneManager::Current().FindObjectOfType<PlayerRespawnPoints>()->PointShelter()->Position();
    SetTime(0, 10);
    Work();
    const Vector3 ship = Find<TargetsModel>()->ShelterTarget()->GetTransform().Position();
    const Transform& night = nights->GetTransform();
    for (const char* const fire : {"Fires/East", "Fires/North", "Fires/West"})
        EXPECT_GT(Math::Distance(night.Find(fire)->Position(), place), 4) << fire; // the camera is nearer than that
    for (const char* const point : {"Points/East", "Points/North", "Points/West"})
    {
        const Vector3 way = Math::Normalize(night.Find(point)->Position() - ship);
        // This is the point nearest to the new life on the way from the ship to where attackers
        // rise. If he begins 5 along the way and 6 beside it, the distance is 6. If he is behind
        // the ship, the value is held at 0 and the distance to the ship itself counts.
        const float along = std::max(glm::dot(place - ship, way), 0.0f);
        EXPECT_GT(Math::Distance(ship + way * along, place), 4) << point;
    }
}

TEST_F(Shelter, SkeletonsComeInTheNightAfterTheNext)
{
    EXPECT_EQ(Heard("EnemyIdle"), 0) << "the island's own speak while it loads";
    SetTime(0, 10);
    Work();
    // In the evening of the day of purchase nobody comes yet.
    SetTime(0, 21.2f);
    application.Run(5);
    EXPECT_FALSE(nights->IsSessionStarted());

    SetTime(1, 20.98f);
    EXPECT_FALSE(nights->IsSessionStarted());
    // From 20.98 to 21 it is 1.2 minutes of the game, or about 2 seconds, so the attack begins
    // within the 4.
    application.Run(4); // a minute of the game takes 1.7 s
    ASSERT_TRUE(nights->IsSessionStarted());
    application.Run(5);
    EXPECT_EQ(Skeletons(), 2);
    EXPECT_EQ(nights->SpawnedWaveEnemies(), 2);
    EXPECT_EQ(Heard("EnemyIdle"), 2) << "they rise in silence";

    KeepPlayerAlive();
    // Just over half a minute of the game is left until 7, when the session ends by itself.
    SetTime(2, 6.99f);
    EXPECT_TRUE(nights->IsSessionStarted());
    const int before = Skeletons();
    ASSERT_GT(before, 1);
    // The loop stops at the very frame in which the session ends. The first skeleton disappears in
    // that same frame, so the countdown begins at one less than before.
    for (int frame = 0; frame < 200 && nights->IsSessionStarted(); ++frame)
        application.RunFrame();
    for (int left = before - 1; left >= 0; --left) // one disappears each frame
    {
        EXPECT_EQ(Skeletons(), left);
        application.RunFrame();
    }
    EXPECT_FALSE(nights->IsSessionStarted());
    EXPECT_EQ(nights->SpawnedWaveEnemies(), 0);
}

TEST_F(Shelter, SkeletonsDontRiseInsideBuildingsOnTheirPoints)
{
    std::vector<Vector3> homes;
    for (const char* const name : {"East", "North", "West"})
    {
        // Each point gets a floor, a wall at its edge and a roof, so whoever rose at the point
        // itself would be in a building.
        homes.push_back(nights->GetTransform().Find("Points")->Find(name)->Position());
        for (const auto& [part, place] :
             {std::pair(WorldObjectID::construction_wood_foundation_square, Vector3()),
              {WorldObjectID::construction_wood_wall_solid, Vector3(0, 0.3f, 1.5f)},
              {WorldObjectID::construction_wood_roof_square, Vector3(0, 3.1f, 0)}})
            Find<WorldObjectCreator>()->Create(part, homes.back() + place, glm::identity<Quaternion>());
    }
    SetTime(0, 10);
    Work();
    // A later night brings more attackers than the two of the first, so there are enough of them
    // to try the blocked points.
    SetTime(6, 21.05f);
    for (int second = 0; second < 12; ++second)
    {
        application.Run(1);
        for (const auto& skeleton : nights->GetGameObject().GetComponentsInChildren<EnemyHealthModel>())
            for (const Vector3& home : homes)
                EXPECT_GT(Math::Distance(skeleton->GetTransform().Position(), home), 1.5f);
    }
    EXPECT_GT(Skeletons(), 3);
}

TEST_F(Shelter, ANightIsHeldWhenAllAreKilled)
{
    SetTime(0, 10);
    Work();
    SetTime(1, 21.05f);
    // Killing calls the next wave, so this is repeated each second until the session ends. A
    // minute is the limit, so that a session without an end fails instead of hanging.
    for (int second = 0; second < 60 && nights->IsSessionStarted(); ++second)
    {
        application.Run(1);
        KeepPlayerAlive();
        KillAll();
    }
    EXPECT_FALSE(nights->IsSessionStarted());
    // The count belongs to the session and begins anew with its end.
    EXPECT_EQ(nights->KilledEnemiesPerSession(), 0);
    application.Run(10);
    EXPECT_FALSE(nights->IsSessionStarted()); // there is only one session each night

    SetTime(2, 21.05f);
    EXPECT_TRUE(nights->IsSessionStarted());
    // The first night has the number 0.
    EXPECT_EQ(nights->SessionId(), 1);
}

// Whoever is told so meets no attacker for the rest of the night, also after a restart.
TEST_F(Shelter, NobodyComesOnceAnAttackIsOver)
{
    SetTime(0, 10);
    Work();
    for (const int day : {1, 3})
    {
        SCOPED_TRACE(day);
        SetTime(day, 21.05f);
        ASSERT_TRUE(nights->IsSessionStarted());
        for (int sweep = 0; sweep < 20 && nights->IsSessionStarted(); ++sweep)
        {
            KeepPlayerAlive();
            application.Run(5);
            KillAll(); // several by one stroke
        }
        EXPECT_FALSE(nights->IsSessionStarted());
        // After 4 seconds the bodies have been removed as well, so any child that is left would be
        // a new attacker.
        application.Run(4);
        EXPECT_EQ(Skeletons(), 0);
    }
    // It is still the same night after the restart, and the session that was won must not begin
    // again.
    PlayAnew();
    EXPECT_FALSE(nights->IsSessionStarted());

    SetTime(4, 21.05f);
    ASSERT_TRUE(nights->IsSessionStarted());
    // The fall ends this night's attack, and the saved game has to know it. The next evening is a
    // new one.
    Health()->SetHealth(0);
    PlayAnew();
    EXPECT_FALSE(nights->IsSessionStarted()) << "the ship has fallen";
    SetTime(5, 21.05f);
    EXPECT_TRUE(nights->IsSessionStarted());
}

// The player is too far away to defend the ship.
TEST_F(Shelter, ItsAttackersComeHoweverFarAwayThePlayerIsAndItFallsOnce)
{
    SetTime(0, 10);
    Work();
    SetTime(1, 21.05f);
    player->SetPosition({14, 5.3f, 67}); // 200 metres away
    const auto isHurt = [&] { return Health()->Health() < Health()->HealthMax(); };
    // The loop ends at the first damage. The limit leaves the skeletons time for the way, while
    // the player is healed each second so that his death can't disturb the test.
    for (int second = 0; second < 90 && !isHurt(); ++second)
    {
        application.Run(1);
        KeepPlayerAlive();
    }
    ASSERT_TRUE(isHurt());
    const auto isPanelShown = []
    { return Views::ViewsSystem::Instance()->IsShow(ViewConfigID::ObjectiveAttackProcess); };
    EXPECT_TRUE(isPanelShown());
    // The next blow then fells the ship, which saves the time of a whole siege.
    Health()->SetHealth(1);
    const auto isTarget = [] { return static_cast<bool>(Find<TargetsModel>()->ShelterTarget()); };
    for (int second = 0; second < 20 && isTarget(); ++second)
        application.Run(1);
    EXPECT_FALSE(isTarget()) << "it fell";
    application.Run(5);
    EXPECT_FALSE(isPanelShown());
    const Transform& skeletons = *nights->GetTransform().Find("Skeletons");
    std::vector<Vector3> places;
    for (int i = 0; i < skeletons.ChildCount(); ++i)
        places.push_back(skeletons.Child(i)->Position());
    std::vector<float> farthest(places.size());
    for (int second = 0; second < 10; ++second)
    {
        application.Run(1);
        // The places are compared by index, so the number must not change. It also shows that
        // nobody new comes after the fall.
        ASSERT_EQ(skeletons.ChildCount(), static_cast<int>(places.size()));
        // The greatest distance from the place at the fall is kept for each, as one who walks
        // about may be back where he was at the last second.
        for (std::size_t i = 0; i < places.size(); ++i)
            farthest[i] =
                std::max(farthest[i], Math::Distance(skeletons.Child(static_cast<int>(i))->Position(), places[i]));
    }
    EXPECT_THAT(farthest, testing::Each(testing::Gt(0.5f))) << "they walk about";
    Find<PlayerDeathModel>()->OnRevivalPrelim();
    application.Run(1);
    // A new life of the player neither ends the session nor brings the panel back.
    EXPECT_TRUE(nights->IsSessionStarted());
    EXPECT_FALSE(isPanelShown()) << "it counts on";
    SetTime(2, 7.1f);
    EXPECT_TRUE(isTarget()) << "the next night is another one";
    EXPECT_FLOAT_EQ(Health()->Health(), Health()->HealthMax());
}

TEST_F(Shelter, IsOnlyAttackedWhereItIs)
{
    SetTime(0, 10);
    Work();
    SetTime(1, 21.05f);
    // The way through Shelter() instead of the target gives the health even while the ship can't
    // be attacked.
    const auto health = [] { return Find<TargetsModel>()->Shelter()->GetGameObject().GetComponentInParent<IHealth>(); };
    const auto isHurtWithin = [&](double seconds)
    {
        const float before = health()->Health();
        // The loop ends early at the first loss, and otherwise after the given time. Half a second
        // is one step.
        for (double time = 0; time < seconds && health()->Health() >= before; time += 0.5)
        {
            application.Run(0.5);
            KeepPlayerAlive();
        }
        return health()->Health() < before;
    };
    const auto sea = Assets::Current().Find<QuestSystem::Data::QuestData>("MainQuests/Sea");
    Find<QuestsModel>()->ActivateQuest(sea, 20); // the ship is ready to leave
    const Vector3 faraway(14, 5.3f, 67);
    player->SetPosition(faraway);
    ASSERT_TRUE(isHurtWithin(90));
    // Stepping on this place starts the voyage, during which the ship isn't at the shore.
    player->SetPosition(SceneManager::Current().FindByName("Dock's end")->GetTransform().Position());
    application.Run(0.5);
    ASSERT_TRUE(Find<CinematicModel>()->CinematicStarted());
    // The session goes on meanwhile, yet nobody may harm a ship that is away. When the film is
    // over the attack has to go on as before.
    EXPECT_FALSE(isHurtWithin(16));
    EXPECT_TRUE(Find<CinematicModel>()->CinematicStarted());
    application.Run(1);
    EXPECT_FALSE(Find<CinematicModel>()->CinematicStarted()) << "it is home";
    player->SetPosition(faraway);
    EXPECT_TRUE(isHurtWithin(30));
}

// Attackers get wherever the player can go on it.
TEST_F(Shelter, HasADeckThatIsNoRefuge)
{
    SetTime(0, 10);
    Work();
    for (int level = 0; level <= ship->LevelMax(); ++level)
    {
        SCOPED_TRACE(level);
        // Starting the chapter gives the ship the level that belongs to it, without any payment.
        Find<QuestsModel>()->ActivateQuest(Find<QuestsModel>()->GetQuest(10 * level), 10);
        ASSERT_EQ(ship->Level(), level);
        application.Run(2); // until the navigation mesh is ready
        const Transform& gangway = SceneManager::Current().FindByName("Gangway")->GetTransform();
        // On the gangway's own axis the deck is at negative x and the shore at positive x.
        const Vector3 deck = gangway.TransformPoint({-2.8f, 0, 0}), shore = gangway.TransformPoint({2.6f, 0, 0});
        const auto canBeStruck = [&]
        {
            NavMeshPath path;
            // The result of the call is ignored, because a way that ends beside him is enough: an
            // attacker strikes from up to 1.7 away. A player on a crate or rail may stand off the
            // mesh and still be within reach.
            Navigation::Current().CalculatePath({shore.x, 1, shore.z}, Place(), path);
            return !path.corners.empty() && Math::Distance(path.corners.back(), Place()) < 1.7f;
        };
        player->SetPosition({shore.x, 1.5f, shore.z});
        application.Run(0.5);
        // The second round shows that he can come aboard again after having left.
        for (int round = 0; round < 2; ++round)
        {
            EXPECT_TRUE(WalkTo(deck.x, deck.z));
            EXPECT_NEAR(Place().y, 3.4f, 0.1f);
            EXPECT_TRUE(canBeStruck());
            EXPECT_TRUE(WalkTo(shore.x, shore.z));
            EXPECT_LT(Place().y, 1.5f);
        }
        EXPECT_TRUE(WalkTo(deck.x, deck.z));
        // The corner at the other end changes its side with each level, so both sides are tried
        // without doubling the time.
        for (const Vector3& corner : {Vector3(0, 0, 3), Vector3(level % 2 == 0 ? 1.3f : -1.3f, 0, -2)})
        {
            const Vector3 place = gangway.Parent()->TransformPoint(corner);
            Press(Key::Space); // he jumps as far as he gets
            // Things on deck may stop him before the corner, so whether he arrives doesn't matter.
            // Wherever he ends up he has to be within reach.
            static_cast<void>(WalkTo(place.x, place.z));
            Release(Key::Space);
            application.Run(0.5);
            EXPECT_TRUE(canBeStruck());
        }
        player->SetPosition({shore.x, 1.5f, shore.z});
        application.Run(0.5);
        if (level < 2)
            continue; // this level has no rail yet
        EXPECT_TRUE(WalkTo(deck.x, deck.z));
        const Vector3 overboard = gangway.Parent()->TransformPoint({-3, 0, 0});
        // The rail has to hold him back on the way over the side.
        EXPECT_FALSE(WalkTo(overboard.x, overboard.z));
        const Vector3 mast = gangway.Parent()->Find("Mast")->Position();
        const Vector3 barrel = gangway.Parent()->TransformPoint({-0.6f, 0, 2.4f});
        for (const Vector3& solid : {mast, barrel})
        {
            EXPECT_TRUE(WalkTo(solid.x, solid.z)); // until he is before it
            Press(Key::W);
            for (int i = 0; i < 20; ++i)
            {
                application.RunFrame();
                // Multiplying by 1, 0, 1 drops the height, so the distance is measured on the
                // ground. He must not get into the mast or barrel while he keeps walking for 20
                // frames.
                EXPECT_GT(Math::Distance(Place() * Vector3(1, 0, 1), solid * Vector3(1, 0, 1)), 0.4f);
            }
            Release(Key::W);
            EXPECT_TRUE(canBeStruck());
        }
        if (level < 7)
            continue; // nor stairs to the wheel
        // The first two points bring him to the foot of the stairs and the third leads up along
        // them, from 3.4 on the deck to 5.5 at the wheel.
        for (const auto& [x, z] : {std::pair(0.0f, 1.5f), {-0.66f, 1.5f}, {-0.66f, -1.5f}})
        {
            const Vector3 place = gangway.Parent()->TransformPoint({x, 0, z});
            EXPECT_TRUE(WalkTo(place.x, place.z));
        }
        EXPECT_NEAR(Place().y, 5.5f, 0.1f);
        EXPECT_TRUE(canBeStruck());
    }
}

TEST_F(Shelter, AttackersReachEveryPlaceOnIt)
{
    SetTime(0, 10);
    Work();
    // The search over all places takes long, so a few levels stand for the rest.
    for (const int level : {1, 3, 9, 11})
    {
        Find<QuestsModel>()->ActivateQuest(Find<QuestsModel>()->GetQuest(10 * level), 10);
        application.Run(2); // until the navigation mesh is ready
        const Transform& gangway = SceneManager::Current().FindByName("Gangway")->GetTransform();
        const Vector3 shore = gangway.TransformPoint({2.6f, 0, 0});
        player->SetPosition({shore.x, 1.5f, shore.z});
        application.RunFrame();
        const std::vector<Vector3> places = PlacesAboard(gangway.TransformPoint({-2.8f, 0.1f, 0}));
        // A search that ended near its start would leave the loop below with hardly anything to
        // check, and the test would pass for the wrong reason.
        EXPECT_GT(places.size(), 100u);
        for (const Vector3& place : places)
        {
            // The message gives the place in the ship's own axes, where it can be found on the
            // deck whatever way the ship is turned.
            const Vector3 spot = gangway.Parent()->InverseTransformPoint(place);
            NavMeshPath path;
            Navigation::Current().CalculatePath({shore.x, 1, shore.z}, place, path);
            EXPECT_TRUE(!path.corners.empty() && Math::Distance(path.corners.back(), place) < 1.7f)
                << "level " << level << " at " << spot.x << ", " << spot.z;
        }
    }
}

TEST_F(Shelter, ItsHoldOpensWithoutLookingDown)
{
    SetTime(0, 10);
    Work();
    const Transform& hold = Health()->GetGameObject().GetComponentInChildren<LootObject>()->GetTransform();
    for (const float side : {-1, 1})
    {
        // He stands on either side of the hold, one unit of its own axis away, and turns to it.
        // The height is dropped from the direction, so his body stays upright and the view level.
        const Vector3 place = hold.TransformPoint({0, 0.1f, side});
        player->SetPosition(place);
        player->SetRotation(Math::LookRotation((hold.Position() - place) * Vector3(1, 0, 1)));
        Find<Vantor3D::CameraSettings>()->LookAhead();
        application.Run(0.5);
        const auto seen = player->RaycastData.Value();
        ASSERT_TRUE(seen) << side;
        EXPECT_EQ(seen->HitObject().Get(), &hold.GetGameObject()) << side;
    }
}

TEST_F(Shelter, ItemsInItsHoldLieOnTheShoreAfterItsFall)
{
    SetTime(0, 10);
    Work();
    // It is looked up on each call, since the upgrade and the restart below replace the object.
    const auto hold = [&] { return Health()->GetGameObject().GetComponentInChildren<LootObject>(); };
    hold()->Open();
    for (int i = 0; i < 12; ++i)
        hold()->ItemsContainer().SetCell(i, ItemsDB::Instance().GetItem("Wood").Id, 7);
    // One of the twelve stacks of wood is replaced, so eleven stacks and one sabre have to be
    // found, which makes 12.
    hold()->ItemsContainer().SetCell(5, ItemsDB::Instance().GetItem("weapon_sword_saber").Id, 1);
    Views::ViewsSystem::Instance()->Hide(hold()->InventoryLootView());
    ship->Upgrade();
    application.Run(0.2);
    // The content has to pass on to the hold of the upgraded ship before the fall is tried.
    hold()->LoadData();
    EXPECT_EQ(hold()->ItemsContainer().GetItem(0)->Count(), 7);
    Find<Sundrift::PlayerEventHandler>()->SetRotation(Math::FromEuler(0, 180, 0)); // or he takes what he looks at
    Find<Vantor3D::CameraSettings>()->LookAhead();
    Health()->SetHealth(0);
    application.Run(3);
    const auto count = [&]
    {
        int items = 0;
        for (const auto& thing : SceneManager::Current().FindObjectsOfType<ItemPickup>())
        {
            const Vector3 place = thing->GetTransform().Position();
            const std::string name = thing->IsHasItem() ? thing->ItemToAdd()->Name() : "";
            // The island may have things of its own lying about, so only the sabre and wood in
            // stacks of 7 are counted.
            if (name != "weapon_sword_saber" && (name != "Wood" || thing->ItemToAdd()->Count() != 7))
                continue;
            EXPECT_GT(place.y, 0) << "not in the sea";
            EXPECT_FALSE(thing->GetComponent<DestroyItemTimeDelay>()) << "a player who was far away finds it, too";
            NavMeshPath path;
            // A way has to lead to the thing from a place on land, and a partial one isn't enough:
            // the player has to be able to fetch it.
            EXPECT_TRUE(Navigation::Current().CalculatePath({-7, 0.7f, -128}, place, path));
            EXPECT_EQ(path.status, NavMeshPath::Status::Complete);
            ++items;
        }
        return items;
    };
    EXPECT_EQ(count(), 12);
    PlayAnew();
    EXPECT_EQ(count(), 12);
    hold()->LoadData();
    // After the restart the things lie on the shore and the hold is empty, so they aren't there
    // twice.
    EXPECT_EQ(hold()->ItemsContainer().GetEmptyCellsCount(), 12);
}

TEST_F(Shelter, AGameThatIsClosedDuringAnAttackEndsQuietly)
{
    SetTime(0, 10);
    Work();
    SetTime(1, 21.05f);
    application.Run(5);
    ASSERT_EQ(Skeletons(), 2);
    KillAll(); // which would call the next ones
    // The game is closed while the next wave is still due. Whatever is waiting for it must end
    // without an exception.
    Close();
    EXPECT_EQ(log.Count(LogLevel::Exception), 0);
}

TEST_F(Shelter, TheNightGoesOnAfterAVisitToTheCaves)
{
    SetTime(0, 10);
    Work();
    SetTime(1, 21.05f);
    const auto panel = [&]
    {
        // Each call lets the attack go on for a while and returns the view that exists then, since
        // the one from before the journey is gone.
        application.Run(9);
        KeepPlayerAlive();
        EXPECT_TRUE(Views::ViewsSystem::Instance()->IsShow(ViewConfigID::ObjectiveAttackProcess));
        return SceneManager::Current().FindObjectOfType<Views::ObjectiveAttackProcessView>();
    };
    panel();
    for (const auto place : {EnvironmentSceneID::Waterfall, EnvironmentSceneID::MainIsland})
    {
        scenes->TransitionToEnvironment(place, false);
        WaitUntilLoaded();
    }
    // The journey has loaded the island anew, so the spawner that KillAll uses has to be fetched
    // again.
    Prepare();
    const auto enemies = panel()->GetTransform().Find("Body/Enemies/Text")->GetComponent<Label>();
    const std::string before = enemies->GetText();
    KillAll();
    application.Run(8); // until the bodies are gone
    // The number has to follow the kills made after the return, which shows that the panel listens
    // to the new spawner.
    EXPECT_NE(enemies->GetText(), before);
    EXPECT_EQ(log.Count(LogLevel::Exception), 0);
}

TEST_F(Shelter, CountsNightsWhereOnlyOneClockRuns)
{
    const auto clock = Find<GameTimeModel>();
    SetTime(0, 10);
    // The ship is bought on day 5 by one clock and on day 0 by the other. Both are then set to the
    // evening of day 1, which still has to be the first night, number 0.
    clock->SetTicks(clock->Ticks() + 5 * clock->DayDurationTicks()); // as if spent in a place where only the clock runs
    Work();
    SetTime(1, 21.05f);
    EXPECT_EQ(nights->SessionId(), 0);
}

TEST_F(Shelter, PaysOnceInTheMorning)
{
    SetTime(0, 10);
    Work();
    const std::uint64_t day = Find<GameTimeModel>()->DayDurationTicks();
    SetTime(1, 6.98f);
    EXPECT_EQ(shelters->TimeLastGetCoins(), 0u);
    SetTime(1, 7);
    EXPECT_EQ(shelters->TimeLastGetCoins(), day + Find<GameTimeModel>()->GetHourTicks(7));
    SetTime(4, 9); // three missed days are one payment
    // What is stored is 7 o'clock of that day and not the 9 o'clock at which it was noticed.
    EXPECT_EQ(shelters->TimeLastGetCoins(), 4 * day + Find<GameTimeModel>()->GetHourTicks(7));
}

TEST_F(Shelter, IsStillThePlayersWhenTheSaveNamesAnUnknownOne)
{
    Work();
    // No shelter has this number. PlayAnew saves it, and on loading the game has to fall back to
    // the ship that was bought.
    shelters->SetShelterActive(static_cast<ShelterModelID>(9));
    PlayAnew();
    EXPECT_EQ(shelters->ShelterActive(), ShelterModelID::Ship);
    EXPECT_TRUE(shelters->ShelterModel());
    EXPECT_EQ(log.Count(LogLevel::Exception), 0);
}

TEST_F(Shelter, StandsAgainWhenItFalls)
{
    SetTime(0, 10);
    Work();
    Health()->SetHealth(0);
    application.Run(0.2);
    // The fallen ship is a target again at once and whole, and the restart must not bring back the
    // zero.
    ASSERT_TRUE(Health());
    EXPECT_FLOAT_EQ(Health()->Health(), Health()->HealthMax());
    EXPECT_EQ(shelters->ShelterActive(), ShelterModelID::Ship);
    PlayAnew();
    EXPECT_FLOAT_EQ(Health()->Health(), Health()->HealthMax());
}

namespace
{
// Stores of a shelter and of an older one. Each contains two kinds of items, and none has been opened since the game
// began.
class ShelterStores : public Shelter
{
protected:
    ShelterStores()
    {
        // The first store is filled just to get its content into the saved game. PlayAnew then
        // removes the object, and a store that Place makes later has the same identifier and finds
        // the items when it loads its data.
        Put(Place("ShelterDeathBoxDroper", "_lootObject"));
        PlayAnew();
    }
    static Ref<GameObject> Place(std::string_view droper, std::string_view field)
    {
        // The two kinds of store differ in the component that hands out the items and in the name
        // of its field, which are filled in at {0} and {1}. Doubled braces stand for single ones.
        // At a height of 300 nothing else is near enough to be counted.
        return AddObjects(Text::Format(
                              R"([{{"name": "Store", "position": [0, 300, 0], "components": [
            {{"type": "BuildingHealthModel", "_data": {{"_uuid": "store_health", "Health": 10}}, "_healthMax": 10}},
            {{"type": "LootObject", "_data": {{"_uuid": "store"}}, "isSavable": true}},
            {{"type": "{0}", "{1}": "."}}]}}])",
                              droper, field))
            .front();
    }
    static void Put(const Ref<GameObject>& store)
    {
        const auto loot = store->GetComponent<LootObject>();
        // The data is loaded before cells are added. With 4 pieces of each of two kinds the store
        // holds 8.
        loot->LoadData();
        for (const char* item : {"Wood", "Stone"})
            loot->ItemsContainer().AddCell(Share<SavableItem>(ItemsDB::Instance().GetItem(item), 4));
    }
    // Counts the items near the store, both on the ground and in containers.
    static int CountAround(const Ref<GameObject>& store)
    {
        const auto isNear = [&](const Component& thing)
        { return glm::distance(thing.GetTransform().Position(), store->GetTransform().Position()) < 5; };
        int count = 0;
        for (const auto& thing : SceneManager::Current().FindObjectsOfType<ItemPickup>())
            if (thing->ItemToAdd() && isNear(*thing))
                count += thing->ItemToAdd()->Count();
        for (const auto& loot : SceneManager::Current().FindObjectsOfType<LootObject>())
            if (isNear(*loot))
                for (const auto& cell : loot->ItemsContainer().Cells())
                    count += cell->IsHasItem() ? cell->Item()->Count() : 0;
        return count;
    }
};
} // namespace

TEST_F(ShelterStores, AFallenShelterGivesBackWhatItHeld)
{
    shelters->SetShelter(ship);
    const auto store = Place("ShelterDeathBoxDroper", "_lootObject");
    ASSERT_EQ(CountAround(store), 0); // the store isn't loaded yet
    // Its health reaches zero twice, but the items may be given out once: 8 and not 16.
    for (int i = 0; i < 2; ++i)
        store->GetComponent<BuildingHealthModel>()->SetHealth(0);
    EXPECT_EQ(CountAround(store), 8);
    PlayAnew();
    const auto again = Place("ShelterDeathBoxDroper", "_lootObject");
    again->GetComponent<LootObject>()->LoadData();
    // Both cells are still there but empty, so the saved game gives nothing back a second time.
    EXPECT_EQ(again->GetComponent<LootObject>()->ItemsContainer().GetEmptyCellsCount(), 2);
}

TEST_F(ShelterStores, ItemsOfAnOlderShelterAreHandedOutOnArrival)
{
    const auto store = Place("OldShelterItemsDroper", "lootObject");
    // The second arrival must find nothing left to hand out.
    for (int i = 0; i < 2; ++i)
        scenes->OnEnvironmentLoaded();
    EXPECT_EQ(CountAround(store), 8);
    EXPECT_EQ(store->GetComponent<LootObject>()->ItemsContainer().GetEmptyCellsCount(), 2);
}

// The game shows these views only when a scene or a feature asks for them.
TEST_F(Shelter, ViewsTellOfItsHealthAndAskForItsAttack)
{
    const auto views = Views::ViewsSystem::Instance();
    SetTime(0, 10);
    Work();
    const auto bar = views->Show<Views::ShelterHealthBarView>(ViewConfigID::ShelterHealthBar);
    const auto fill = bar->GetTransform().Find("Body/Fill")->GetComponent<Image>();
    Health()->SetHealth(Health()->HealthMax() / 4);
    application.RunFrame();
    EXPECT_FLOAT_EQ(fill->FillAmount(), 0.25f);
    Health()->SetHealth(0); // the ship is restored at once
    application.Run(0.1);
    EXPECT_FLOAT_EQ(fill->FillAmount(), 1);

    const auto attack = Find<ShelterAttackModeModel>();
    int starts = 0;
    struct : Object
    {
        int* count = nullptr;
        void Hear() { ++*count; }
    } listener;
    listener.count = &starts;
    attack->OnAttackModeStart.Add(&listener, &decltype(listener)::Hear);
    // Cancel comes first. The count is still 0 when the second window opens, so it has started
    // nothing, and the single start at the end is due to Ok.
    for (const char* button : {"Cancel", "Ok"})
    {
        const auto popup = views->Show<Views::ProtectShelterPopupView>(ViewConfigID::ProtectShelterPopupConfig);
        application.Run(0.5);
        EXPECT_EQ(starts, 0);
        Click(popup->GetTransform().Find(std::string("Panel/Buttons/") + button));
        application.Run(0.5);
        EXPECT_FALSE(views->IsShow(ViewConfigID::ProtectShelterPopupConfig));
    }
    EXPECT_EQ(starts, 1);
}
