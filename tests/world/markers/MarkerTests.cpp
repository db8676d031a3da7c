#include "base/building/PlaceButtons.h"
#include "base/shelter/SheltersModel.h"
#include "control/cameras/PlayerCameras.h"
#include "control/cursors/CursorViews.h"
#include "control/cursors/SignPlace.h"
#include "control/player/PlayerEventHandler.h"
#include "control/WorldTest.h"
#include "core/controllers/ControllersSystem.h"
#include "core/CoreScene.h"
#include "core/ids/ControllerID.h"
#include "core/ids/ControllersStateID.h"
#include "core/ids/ViewConfigID.h"
#include "core/injection/InjectionSystem.h"
#include "creatures/health/EnemyHealthModel.h"
#include "engine/camera/Camera.h"
#include "engine/input/Screen.h"
#include "engine/math/Math.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "items/service/InventoryOperationsModel.h"
#include "story/quests/notifications/QuestNotificationsModel.h"
#include "story/quests/QuestsModel.h"
#include "story/quests/SideQuestsModel.h"
#include "ui/hud/ShownPlaces.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "ui/messages/ZoneModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/consumption/ConditionViews.h"
#include "vitals/consumption/PlayerPoisonDamagerModel.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/death/tomb/TombsModel.h"
#include "world/interactables/Teleport.h"
#include "world/markers/TokenController.h"
#include "world/markers/TokensModel.h"
#include "world/markers/TokensView.h"
#include "world/markers/TokensViewWorld.h"
#include "world/objects/WorldObjectsModel.h"

using namespace Core::Controllers;
using namespace Game::Models;
using Game::Views::FindShownPlaces;
using Game::Views::TokenSingle;
using Game::Views::TokensView;
using Game::Views::ViewsSystem;

namespace
{
// The camera stands at the origin and looks north (z).
class MarkersTest : public CoreScene
{
protected:
    MarkersTest()
    {
        Screen::Current().SetSize({1920, 1080});
        const auto eye = AddObjects(R"([{"name": "Eye", "Camera": {}}])").front();
        CoreScene::Find<WorldCameraModel>()->SetCamera(eye->GetComponent<Camera>());
        Enable(ControllerID::TokensController);
    }
    void Enable(ControllerID id) { controllers->ProcessModificator(ControllerProcessingID::AddThese, {id}); }

    struct Shown
    {
        Vector2 position;
        float scale;
        bool hasArrow;
        std::string text;
        Color color;
    };
    // The marker as it is drawn, or nothing if it isn't.
    std::optional<Shown> Find(const std::string& key)
    {
        application.RunFrame();
        const auto view = application.Scenes().FindObjectOfType<TokensView>();
        if (!view)
            return {};
        for (const auto& token : view->GetGameObject().GetComponentsInChildren<TokenSingle>())
            if (token->Key() == key)
            {
                const Transform& place = token->GetTransform();
                return Shown{
                    token->GetComponent<RectTransform>()->AnchoredPosition(), place.LocalScale().x,
                    place.Find("Arrow")->GetGameObject().IsActiveSelf(),
                    place.Find("Text")->GetComponent<Label>()->GetText(),
                    place.Find("Icon")->GetComponent<Image>()->GetColor()};
            }
        return {};
    }
    std::string MarkedAt(const std::string& key)
    {
        const auto found = std::ranges::find(tokens->Tokens(), key, &Game::TokenData::key);
        return found == tokens->Tokens().end() ? "nowhere" : std::to_string(std::lround(found->position.x));
    }

    const Ref<ControllersSystem> controllers = CoreScene::Find<ControllersSystem>();
    const Ref<TokensModel> tokens = CoreScene::Find<TokensModel>();
};
} // namespace

TEST_F(MarkersTest, StayOnTheEdgeWithAnArrowWhileTheirPlaceIsOutOfSight)
{
    tokens->ShowToken("behind", 0, {30, 0, -30}); // its projection falls left of the middle
    tokens->ShowToken("aside", 0, {-100, 0, 10});
    tokens->ShowToken("ahead", 0, {10, 0, 30});
    const auto behind = Find("behind"), aside = Find("aside"), ahead = Find("ahead");
    EXPECT_NEAR(behind->position.x, 1920 - 110, 1);
    EXPECT_LT(behind->position.y, aside->position.y - 48) << "both would be seen at one side, too";
    EXPECT_TRUE(behind->hasArrow);
    EXPECT_NEAR(aside->position.x, 110, 1);
    EXPECT_TRUE(aside->hasArrow);
    EXPECT_GT(ahead->position.x, 960);
    EXPECT_FALSE(ahead->hasArrow);
    EXPECT_EQ(ahead->text, "");
}

TEST_F(MarkersTest, StandAtTheSideToWhichOneTurnsToSeeTheirPlace)
{
    Transform& eye = CoreScene::Find<WorldCameraModel>()->WorldCamera->GetTransform();
    tokens->ShowToken("one", 0, {0, 0, 30});
    for (const float pitch : {-10.0f, 15.0f, 35.0f})
        for (const Vector3& place : {Vector3(0, -2, 6), {0, 8, 30}, {0, -30, 150}})
        {
            tokens->UpdateToken("one", place);
            for (float heading = 60; heading <= 300; heading += 5)
            {
                eye.SetRotation(Math::FromEuler(pitch, heading, 0));
                const auto shown = Find("one");
                if (std::abs(heading - 180) > 10)
                {
                    ASSERT_NEAR(shown->position.x, heading < 180 ? 110 : 1810, 1) << heading << ", " << pitch;
                }
            }
        }

    // A hand that shakes while the place is right behind.
    eye.SetRotation(Math::FromEuler(0, 165, 0));
    Find("one");
    for (const float heading : {178.0f, 183.0f, 179.0f, 186.0f})
    {
        eye.SetRotation(Math::FromEuler(0, heading, 0));
        EXPECT_NEAR(Find("one")->position.x, 110, 1) << heading;
    }
}

TEST_F(MarkersTest, CoverNeitherWarningsNorTheSignOfWhatCanBeUsed)
{
    CoreScene::Find<PlayerPoisonDamagerModel>()->AddPoison(10, 1);
    tokens->ShowToken("aside", 0, {-30, 0, 0});
    tokens->ShowToken("seen", 0, {-26, 0, 30});
    application.Run(0.6);
    const auto warning = application.Scenes().FindObjectOfType<Game::Views::PoisoningView>();
    const Rect place = warning->GetComponent<RectTransform>()->WorldRect();
    EXPECT_NEAR(Find("aside")->position.x, 110, 1) << "it stays at the edge";
    EXPECT_LE(Find("aside")->position.y, place.y - 48);
    for (float height = -10; height <= 20; height += 2)
    {
        tokens->UpdateToken("seen", {-26, height, 30});
        const Vector2 middle = Find("seen")->position;
        EXPECT_FALSE(place.Overlaps({middle.x - 48, middle.y - 48, 96, 96})) << height;
    }

    const auto cursor = ViewsSystem::Instance()->Show(ViewConfigID::OpenLootCursor);
    const Rect sign = dynamic_cast<const Component&>(*cursor).GetComponent<RectTransform>()->WorldRect();
    const Ray ray = CoreScene::Find<WorldCameraModel>()->WorldCamera->ScreenRay(sign.Center());
    tokens->ShowToken("under it", 0, ray.direction * 9.0f);
    application.Run(0.3);
    const auto shown = Find("under it");
    EXPECT_FALSE(shown->hasArrow);
    EXPECT_NEAR(shown->position.x, sign.Center().x, 1);
    EXPECT_GE(shown->position.y - 48 * shown->scale, sign.Max().y - 1);
}

TEST_F(MarkersTest, StandBelowMessagesThatWouldCoverThem)
{
    tokens->ShowToken("one", 0, {0, 5.6f, 20});
    const float usual = Find("one")->position.y;
    CoreScene::Find<SpesialMessagesModel>()->Refuse("warning", "Too far away", "Step closer.");
    application.Run(0.5);
    const auto view = ViewsSystem::Instance()->ActiveViews().at(ViewConfigID::RefusalConfig).at(0);
    const Rect card = dynamic_cast<const Component&>(*view).GetComponent<RectTransform>()->WorldRect();
    ASSERT_GT(usual, card.y) << "it would be covered";
    EXPECT_LE(Find("one")->position.y, card.y);
    application.Run(6);
    EXPECT_NEAR(Find("one")->position.y, usual, 1);
}

TEST_F(WorldTest, NoMarkerStandsWhereThePlayerAims)
{
    Find<InventoryOperationsModel>()->AddItemToPlayer("weapon_bow_hunting", 1);
    Find<InventoryOperationsModel>()->TryEquipItem("weapon_bow_hunting");
    Find<TokensModel>()->ShowToken("aimed at", 0, {});
    const auto isSeen = [&]
    {
        application.Run(0.5); // the view moves when he aims
        const Transform& eye = Find<WorldCameraModel>()->WorldCamera->GetTransform();
        Find<TokensModel>()->UpdateToken("aimed at", eye.Position() + eye.Forward() * 30.0f);
        application.RunFrame();
        const auto markers = application.Scenes().FindObjectsOfType<TokenSingle>();
        const auto found = std::ranges::find(markers, "aimed at", [](const auto& marker) { return marker->Key(); });
        return found != markers.end() && (*found)->GetTransform().LocalScale().x > 0;
    };
    EXPECT_TRUE(isSeen());
    player->Aim.ForceStart();
    EXPECT_FALSE(isSeen());
    player->Aim.ForceStop();
    EXPECT_TRUE(isSeen());
}

TEST_F(MarkersTest, StandWhereTheirPlaceIsSeenAlsoFarFromTheMiddle)
{
    const Ref<Camera> eye = CoreScene::Find<WorldCameraModel>()->WorldCamera;
    const auto standsThere = [&](const Vector2& screen)
    {
        const Ray ray = eye->ScreenRay(screen);
        tokens->UpdateToken("one", ray.origin + ray.direction * 30.0f);
        application.Run(0.3);
        const auto shown = Find("one");
        return !shown->hasArrow && glm::distance(shown->position, screen) < 1;
    };
    tokens->ShowToken("one", 0, {0, 0, 30});
    for (const Vector2& screen : {Vector2(130, 540), {1790, 540}, {600, 300}, {300, 800}, {1700, 850}, {960, 220}})
        EXPECT_TRUE(standsThere(screen)) << screen.x << ", " << screen.y;
    for (const float height : {690.0f, 760.0f, 850.0f})
        EXPECT_FALSE(standsThere({1800, height})) << "under the button to build, at " << height;
    EXPECT_FALSE(standsThere({40, 540})) << "under the edge";
    EXPECT_FALSE(Find("one")->hasArrow) << "it can be seen";
}

// As a fire at the player's feet, with the bar below and news at the side.
TEST_F(MarkersTest, StandAsNearAsTheyCanToWhatTheEdgeOfThePictureShowsAndPointThere)
{
    const Ref<Camera> camera = CoreScene::Find<WorldCameraModel>()->WorldCamera;
    tokens->ShowToken("fire", 0, {});
    for (const Vector2& place : {Vector2(30, 40), Vector2(960, 20), Vector2(1890, 60), Vector2(20, 1000)})
    {
        tokens->UpdateToken("fire", camera->ScreenRay(place).direction * 5.0f);
        application.Run(1);
        const auto shown = Find("fire");
        ASSERT_TRUE(shown->hasArrow);
        EXPECT_LT(glm::distance(shown->position, place), 260) << place.x << ", " << place.y;
        for (const auto& token : application.Scenes().FindObjectsOfType<TokenSingle>())
            if (token->Key() == "fire")
            {
                const Vector3 up = token->GetTransform().Find("Arrow")->Up();
                EXPECT_GT(glm::dot(Vector2(up), glm::normalize(place - shown->position)), 0.99f);
            }
    }
}

TEST_F(MarkersTest, OfOneKindDontCoverEachOther)
{
    tokens->ShowToken("far", 0, {0.5f, 0, 41});
    tokens->ShowToken("near", 0, {3, 0, 40});
    tokens->ShowToken("other kind", 5, {3, 0, 41});
    EXPECT_GT(Find("far")->scale, 0);
    tokens->UpdateToken("far", {3.2f, 0, 41});
    EXPECT_EQ(Find("far")->scale, 0);
    EXPECT_GT(Find("near")->scale, 0);
    EXPECT_GT(Find("other kind")->scale, 0);
}

TEST_F(MarkersTest, OfDifferentKindsStandSideBySideAtTheEdge)
{
    const std::array kinds{0, 5, 9, 7, 8};
    for (const int kind : kinds)
        tokens->ShowToken(std::to_string(kind), kind, {30.0f + static_cast<float>(kind), 0, 1});
    for (const float height : {0.0f, 60.0f, -60.0f}) // aside, above, below
    {
        for (const int kind : kinds)
            tokens->UpdateToken(std::to_string(kind), {height == 0 ? 30 + kind : kind, height, height == 0 ? 1 : 9});
        application.Run(1);
        for (const int one : kinds)
            for (const int other : kinds)
            {
                const auto a = Find(std::to_string(one)), b = Find(std::to_string(other));
                const Vector2 way = glm::abs(a->position - b->position);
                EXPECT_TRUE(one == other || std::max(way.x, way.y) >= 48 * (a->scale + b->scale))
                    << one << " and " << other << " at " << height;
                EXPECT_TRUE(a->position.y > 48 && a->position.y < 1080 - 48) << one << " at " << height;
            }
    }
}

TEST_F(MarkersTest, LeaveTheSignOfWhatCanBeUsedBesideItsThing)
{
    const auto view = ViewsSystem::Instance()->Show(ViewConfigID::OpenLootCursor);
    const auto box = dynamic_cast<Game::Views::CursorViewExtended&>(*view).GetComponent<RectTransform>();
    const Vector2 usual = box->WorldRect().Center();
    const Ref<Camera> camera = CoreScene::Find<WorldCameraModel>()->WorldCamera;
    const Vector3 player(-0.4f, -0.5f, 4);
    Game::Views::SignPlace place;
    place.Begin(box);
    for (const Vector3& at : {Vector3(0, 0, 5), {-1.4f, -0.6f, 5}, {1.5f, -0.5f, 5}, {0.1f, -1.2f, 4}, {0, 1, 5}})
    {
        for (int frame = 0; frame < 60; ++frame, application.RunFrame())
            place.Follow({at, {0.2f, 0.2f, 0.2f}}, player, *camera);
        const Vector2 thing = camera->WorldToScreen(at), stands = box->WorldRect().Center();
        const bool isAtDot = at.x == 0 && at.y == 0;
        EXPECT_TRUE(!isAtDot || stands == usual);
        EXPECT_LT(glm::distance(stands, thing), 190) << at.x << ", " << at.y;
        EXPECT_GT(glm::distance(stands, thing), 80) << "it covers the thing at " << at.x << ", " << at.y;
        EXPECT_GT(std::abs(stands.x - camera->WorldToScreen(player).x), 48) << "it covers the player";
    }
    for (int frame = 0; frame < 60; ++frame, application.RunFrame())
        place.Follow({{-6, -1.5f, 2}, {4, 0.5f, 4}}, player, *camera); // a building site from his left to his back
    EXPECT_LT(box->WorldRect().Center().x, camera->WorldToScreen(player).x) << "it is where the site isn't";
    float least = 1920, most = 0; // while the thing is right before him and his hand shakes
    for (int frame = 0; frame < 90; ++frame, application.RunFrame())
    {
        const float shake = frame % 20 < 10 ? 0.03f : -0.03f;
        place.Follow({{player.x * 1.25f + shake, -0.8f, 5}, {0.1f, 0.1f, 0.1f}}, player, *camera);
        least = std::min(least, frame > 30 ? box->WorldRect().x : least);
        most = std::max(most, frame > 30 ? box->WorldRect().x : most);
    }
    EXPECT_LT(most - least, 30) << "it swings from one side of him to the other";
    place.End();
    EXPECT_EQ(box->WorldRect().Center(), usual) << "the next one is shown there";
}

TEST_F(MarkersTest, OfCreaturesHangAboveThem)
{
    constexpr int prey = 10, enemy = 9;
    for (const int kind : {prey, enemy})
        for (const float distance : {6.0f, 15.0f, 40.0f})
        {
            tokens->ShowToken("creature", kind, {0, 0, distance});
            const float place = 540, half = 48 * Find("creature")->scale;
            EXPECT_GT(Find("creature")->position.y - half, place) << kind << " at " << distance << " m";
            tokens->HideToken("creature");
        }
}

TEST_F(MarkersTest, KeepClearOfTheButtonsToBuildAndAim)
{
    const auto views = ViewsSystem::Instance();
    const auto icons = std::make_shared<Game::Views::PlaceButtonData>("place", "check");
    tokens->ShowToken("one", 0, {0, 0, 30});
    using enum ViewConfigID;
    for (const ViewConfigID id :
         {PlaceButton, PlacePartButton, RotateButton, RotatePartButton, AimButton, BuildingSwitchButton})
    {
        const auto view = id == AimButton || id == BuildingSwitchButton ? views->Show(id) : views->Show(id, icons);
        application.Run(0.5);
        const Rect button = dynamic_cast<const Component&>(*view).GetComponent<RectTransform>()->WorldRect();
        for (float heading = 0; heading < 360; heading += 5)
            for (const float height : {-60.0f, -20.0f, -5.0f, 0.0f})
            {
                tokens->UpdateToken("one", Math::FromEuler(0, heading, 0) * Vector3(0, height, 30));
                application.Run(0.25);
                const Vector2 place = Find("one")->position;
                const Vector2 nearest = glm::clamp(place, button.Min(), button.Max());
                ASSERT_GT(glm::distance(place, nearest), 48) << NameOf(id) << ", heading " << heading << ", " << height;
            }
        views->Hide(view);
        application.Run(0.5);
    }
    tokens->UpdateToken("one", {30, 0, 0});
    application.Run(0.3);
    EXPECT_NEAR(Find("one")->position.x, 1920 - 110, 1) << "there is room again";
}

TEST_F(MarkersTest, ShrinkWithTheDistanceAndTellItInTheMiddle)
{
    tokens->ShowToken("middle", 0, {0, 0, 120.4f});
    tokens->ShowToken("far", 0, {100, 0, std::sqrt(460.0f * 460 - 100 * 100)});
    tokens->ShowToken("too far", 0, {100, 0, 950});
    const auto middle = Find("middle"), far = Find("far");
    EXPECT_EQ(middle->text, "120 m");
    EXPECT_EQ(middle->scale, 1);
    EXPECT_NEAR(far->scale, 0.5, 0.001);
    EXPECT_EQ(Find("too far")->scale, 0);
    tokens->UpdateToken("far", {900 + 5, 0, 0});
    EXPECT_GT(Find("far")->scale, 0) << "it vanished because the player turned to it";
}

class Errand : public Object, public Game::ISideTask
{
public:
    explicit Errand(std::string words) : _words(std::move(words)) {}
    bool IsAside() const override { return !isStorys; }
    std::string Words() const override { return _words; }
    bool isStorys = false;

private:
    std::string _words;
};

TEST_F(MarkersTest, ThoseBesideTheStoryLookDifferentAndTellWhatTheyAreAbout)
{
    Errand pirate("A pirate"), crab("A crab");
    // The marker's shape, and its words.
    const auto look = [&](const std::string& key)
    {
        Find(key);
        for (const auto& token : application.Scenes().FindObjectsOfType<TokenSingle>())
            if (token->Key() == key)
            {
                const auto part = [&](const char* name)
                { return Ref(token->GetTransform().Find(name)->GetGameObject()); };
                EXPECT_NE(part("Plate")->IsActiveSelf(), part("Side plate")->IsActiveSelf());
                return std::string(part("Plate")->IsActiveSelf() ? "round" : "square") +
                       (part("Words")->IsActiveSelf() ? ": " + part("Words/Text")->GetComponent<Label>()->GetText()
                                                      : "");
            }
        return std::string("none");
    };
    tokens->ShowToken("story", 0, {0, 0, 10});
    tokens->ShowToken("pirate", 0, {30, 0, 100}, Ref<Game::ISideTask>(pirate));
    EXPECT_EQ(look("story"), "round");
    CoreScene::Find<QuestNotificationsModel>()->SetTaskRead(false);
    application.Run(3);
    EXPECT_EQ(look("pirate"), "square") << "the task and the words at the button are to be read first";
    CoreScene::Find<QuestNotificationsModel>()->SetTaskRead(true);
    application.Run(7);
    EXPECT_EQ(look("pirate"), "square") << "the words at the building button";
    application.Run(2);
    EXPECT_EQ(look("pirate"), "square: A pirate") << "it is new";
    tokens->ShowToken("crab", 0, {-4, 0, 12}, Ref<Game::ISideTask>(crab));
    application.Run(10);
    EXPECT_EQ(look("pirate"), "square");
    EXPECT_EQ(look("crab"), "square: A crab") << "it is near";
    tokens->UpdateToken("crab", {-12, 0, -4});
    EXPECT_EQ(look("crab"), "square: A crab") << "so it says at the edge, too, who is there";
    tokens->UpdateToken("crab", {-4, 0, 12});
    tokens->UpdateToken("pirate", {0, 0, 100});
    EXPECT_EQ(look("pirate"), "square: A pirate") << "it is looked at";
    EXPECT_EQ(look("crab"), "square") << "texts don't cover each other";
    pirate.isStorys = true;
    EXPECT_EQ(look("pirate"), "round");
    EXPECT_EQ(look("crab"), "square: A crab");

    const auto news = CoreScene::Find<QuestNotificationsModel>();
    news->Show("A crab", "star", true);
    EXPECT_EQ(look("crab"), "square") << "the news say the same";
    news->Hide();
    EXPECT_EQ(look("crab"), "square: A crab");
}

TEST_F(MarkersTest, OneBesideTheStoryAppearsWhenItMayTellWhatItLeadsTo)
{
    Errand portal("Portal: Old town");
    const auto isShown = [&]
    {
        application.Run(2);
        const auto markers = application.Scenes().FindObjectsOfType<TokenSingle>();
        return markers.size() == 1 && markers.front()->GetTransform().LocalScale().x > 0;
    };
    const auto news = CoreScene::Find<QuestNotificationsModel>();
    news->SetTaskRead(false);
    tokens->ShowToken("portal", 0, {40, 0, 100}, Ref<Game::ISideTask>(portal));
    EXPECT_FALSE(isShown()) << "a new task is to be read first";
    news->SetTaskRead(true);
    application.Run(8); // the words at the building button
    EXPECT_TRUE(isShown());
    news->SetTaskRead(false);
    EXPECT_TRUE(isShown()) << "it stays";
}

// However he turns meanwhile: the one next to the middle changes each second.
TEST_F(MarkersTest, EachNewOneTellsSoonAndLongEnoughToBeRead)
{
    Errand pirate("A pirate"), crab("A crab"), door("A door");
    tokens->ShowToken("pirate", 0, {-40, 0, 100}, Ref<Game::ISideTask>(pirate));
    tokens->ShowToken("crab", 0, {60, 0, 100}, Ref<Game::ISideTask>(crab));
    tokens->ShowToken("door", 0, {40, 0, 100}, Ref<Game::ISideTask>(door));
    CoreScene::Find<QuestNotificationsModel>()->SetTaskRead(true);
    application.Run(8);                           // the words at the building button
    std::map<std::string, std::vector<int>> told; // in which seconds
    for (int second = 0; second < 20; ++second)
    {
        tokens->UpdateToken("pirate", {second % 2 == 0 ? -40 : -20, 0, 100});
        tokens->UpdateToken("crab", {second % 3 == 0 ? 15 : 60, 0, 100});
        application.Run(1);
        for (const auto& token : application.Scenes().FindObjectsOfType<TokenSingle>())
            if (const auto words = token->GetTransform().Find("Words"); words->GetGameObject().IsActiveSelf())
                told[token->Key()].push_back(second);
    }
    for (const char* const marker : {"pirate", "crab", "door"})
    {
        ASSERT_GE(told[marker].size(), 5u) << marker;
        EXPECT_EQ(told[marker].back() - told[marker].front() + 1, int(told[marker].size())) << "with a gap: " << marker;
    }
}

// Wherever two markers stand, among a task, its news, a refusal, the name of a place and the words of a button.
TEST_F(MarkersTest, TheirWordsAndAllOthersOnTheScreenCanBeRead)
{
    const auto views = ViewsSystem::Instance();
    application.Run(1); // with all buttons
    CoreScene::Find<QuestNotificationsModel>()->Show("Find the wreck", "flag");
    CoreScene::Find<QuestNotificationsModel>()->Show("A crab!", "star", true);
    tokens->ShowToken("one", 0, {});
    tokens->ShowToken("other", 0, {});
    for (const char* const key : {"one", "other"})
        tokens->SetWords(key, "There's a pirate up in a palm tree. Hit the trunk");
    int told = 0, places = 0;
    for (const Vector2& size : {Vector2(960, 540), Vector2(2340, 1080)})
    {
        Screen::Current().SetSize(size);
        CoreScene::Find<ZoneModel>()->PlayerEnterZone(std::to_string(size.x));
        CoreScene::Find<SpesialMessagesModel>()->Refuse("warning", std::to_string(size.x), "Step closer.");
        for (float x = -20; x <= 20; x += 1.3f)
            for (float y = -8; y <= 12; y += 1.1f)
            {
                tokens->UpdateToken("one", {x, y, 20});
                tokens->UpdateToken("other", {x + 2, y + 0.5f, 20});
                application.RunFrame();
                std::vector<Rect> others, words;
                FindShownPlaces(*application.Scenes().FindObjectOfType<TokensView>(), others);
                for (const auto& token : application.Scenes().FindObjectsOfType<TokenSingle>())
                    if (const auto box = token->GetTransform().Find("Words"); box->GetGameObject().IsActiveSelf())
                        words.push_back(box->GetComponent<RectTransform>()->WorldRect());
                for (std::size_t i = 0; i < words.size(); ++i)
                {
                    const auto covers = [&](const Rect& other) { return other.Overlaps(words[i]); };
                    ASSERT_TRUE(std::ranges::none_of(others, covers)) << size.x << ": " << x << ", " << y;
                    ASSERT_FALSE(std::any_of(words.begin(), words.begin() + static_cast<int>(i), covers));
                }
                told += static_cast<int>(words.size());
                places += 2;
            }
    }
    EXPECT_GT(told, places * 0.9f) << "they are hidden although there is room";
}

TEST_F(MarkersTest, TheWordsOfOneInAColumnStandBesideItAndNotAtAnother)
{
    for (int i = 0; i < 5; ++i)
        tokens->ShowToken(std::to_string(i), i, {-12, 0, -4});
    for (int i = 0; i < 5; ++i)
    {
        const std::string key = std::to_string(i);
        tokens->SetWords(key, "Planed wood");
        application.Run(1);
        std::map<float, std::string> byWay; // how far above or below the words each marker stands
        float height = 0;
        for (const auto& token : application.Scenes().FindObjectsOfType<TokenSingle>())
            if (const auto box = token->GetTransform().Find("Words"); box->GetGameObject().IsActiveSelf())
                height = box->GetComponent<RectTransform>()->WorldRect().Center().y;
        for (const auto& token : application.Scenes().FindObjectsOfType<TokenSingle>())
            byWay[std::abs(token->GetTransform().Position().y - height)] = token->Key();
        EXPECT_EQ(byWay.begin()->second, key);
        tokens->SetWords(key, "");
    }
}

TEST_F(MarkersTest, WordsThatHadToStandFarFromTheirMarkerComeBackToIt)
{
    const auto wayOfWords = [&]
    {
        application.Run(1);
        for (const auto& token : application.Scenes().FindObjectsOfType<TokenSingle>())
            if (const auto box = token->GetTransform().Find("Words"); box->GetGameObject().IsActiveSelf())
                return std::abs(
                    box->GetComponent<RectTransform>()->WorldRect().Center().y - token->GetTransform().Position().y);
        return -1.0f;
    };
    tokens->ShowToken("one", 0, {-5, 0, 20});
    tokens->SetWords("one", "Planed wood");
    const float usual = wayOfWords();
    tokens->HideToken("one");
    for (int i = 1; i <= 3; ++i)
        tokens->ShowToken(std::to_string(i), i, {-3.1f, 1.8f * static_cast<float>(i - 2), 20});
    tokens->ShowToken("one", 0, {-5, 0, 20});
    tokens->SetWords("one", "Planed wood");
    EXPECT_GT(wayOfWords(), usual + 10);
    for (int i = 1; i <= 3; ++i)
        tokens->HideToken(std::to_string(i));
    EXPECT_NEAR(wayOfWords(), usual, 1);
}

TEST_F(MarkersTest, TheirLayerIsOpenWhileThereAreAny)
{
    const auto views = ViewsSystem::Instance();
    for (int i = 0; i < 25; ++i)
        tokens->ShowToken(std::to_string(i), 0, {0, 0, 50});
    tokens->ShowToken("1", 5, {9, 9, 9});
    EXPECT_TRUE(log.Contains("Token 1 exist"));
    EXPECT_TRUE(Find("23"));
    EXPECT_FALSE(Find("24")); // one more than fit
    tokens->HideToken("3");
    EXPECT_FALSE(Find("24"));
    tokens->HideToken("24");
    tokens->ShowToken("24", 0, {0, 0, 50});
    EXPECT_TRUE(Find("24"));

    views->HideAll(); // as when the player dies
    tokens->HideToken("4");
    CoreScene::Find<PlayerDeathModel>()->Revival();
    EXPECT_TRUE(Find("5"));
    EXPECT_FALSE(Find("4"));
    tokens->HideAll();
    EXPECT_FALSE(views->IsShow(ViewConfigID::Tokens));
}

TEST_F(MarkersTest, AMarkerStaysOnTheNearestStoneOrTree)
{
    AddObjects(R"([
        {"name": "First", "position": [10, 0, 0], "MinebleElement": {"outLineMinableObjectID": "Stone"}},
        {"name": "Same distance", "position": [-10, 0, 0], "MinebleElement": {"outLineMinableObjectID": "Stone"}},
        {"name": "In the sea", "position": [2, -1, 0], "MinebleElement": {"outLineMinableObjectID": "Stone"}},
        {"name": "Tree", "position": [5, 0, 0], "MinebleElement": {"outLineMinableObjectID": "Tree"}}
    ])");
    Enable(ControllerID::TokenMineableStoneController);
    Enable(ControllerID::TokenMineableTreeController);
    const auto player = CoreScene::Find<Sundrift::PlayerEventHandler>();
    player->GetTransform().SetPosition({0, 0, 0});
    application.RunFrame();
    EXPECT_EQ(MarkedAt("toeken_stone"), "10");
    EXPECT_EQ(MarkedAt("toeken_tree"), "5");
    player->GetTransform().SetPosition({-3, 0, 0});
    application.RunFrame();
    EXPECT_EQ(MarkedAt("toeken_stone"), "-10");

    const auto coconut = AddObjects(R"([{"name": "Coconut", "WorldObjectModel": {"_worldObjectID": "food_coconut"}}])");
    CoreScene::Find<WorldObjectsModel>()->AddSavable(coconut[0]->GetComponent<Game::WorldObjectModel>());
    application.RunFrame();
    EXPECT_EQ(MarkedAt("toeken_tree"), "nowhere");
    controllers->ProcessModificator(ControllerProcessingID::RemoveThese, {ControllerID::TokenMineableStoneController});
    EXPECT_EQ(tokens->TokensCount(), 0);
}

TEST_F(MarkersTest, CanStandInTheWorldAlwaysAsLargeOnTheScreen)
{
    const auto controller = Create<Game::Controllers::TokenController>();
    CoreScene::Find<Core::InjectionSystem>()->Inject(*controller);
    const Ref<Camera> eye = CoreScene::Find<WorldCameraModel>()->WorldCamera;
    const auto show = [&](const std::string& key, const Vector3& position)
    {
        tokens->ShowToken(key, 0, position);
        const auto token = controller->GetToken();
        token->Show(key, eye, tokens);
        application.RunFrame();
        return token;
    };
    const auto pixels = [&](const auto& token)
    {
        const Transform& place = token->GetTransform().Find("Place")->GetTransform();
        return eye->WorldToScreen(place.Position() + place.Up() * place.LocalScale().y).y -
               eye->WorldToScreen(place.Position()).y;
    };
    const auto middle = show("middle", {0, 0, 50.4f});
    EXPECT_EQ(middle->GetGameObject().GetComponentInChildren<TextRenderer>()->GetText(), "50m");
    EXPECT_NEAR(pixels(middle), 100, 0.5);
    EXPECT_NEAR(pixels(show("far", {100, 0, std::sqrt(460.0f * 460 - 100 * 100)})), 50, 0.5);

    const auto behind = show("behind", {30, 0, -30});
    EXPECT_NEAR(Math::Angle({0, 0, 1}, behind->TokenPosition()), 28, 0.1);
    EXPECT_GT(behind->TokenPosition().x, 0);
    EXPECT_TRUE(behind->GetTransform().Find("Place/Arrow")->GetGameObject().IsActiveSelf());

    middle->Hide();
    const auto other = show("other", {0, 0, 9});
    EXPECT_NE(other, middle); // the fourth of the first four
    EXPECT_EQ(controller->GetToken(), middle);
}

TEST_F(CoreScene, MarkersOfTheChurchLeadOutOfTheCryptByItsStairsAndThoseOfTheCryptDownThem)
{
    application.Scenes().Load("Church", LoadMode::Additive);
    application.Run(0.1);
    const auto placeOf = [this](const char* name)
    { return application.Scenes().FindByName(name)->GetTransform().Position(); };
    const Vector3 up = placeOf("Crypt/Gates/CryptWayBack"), down = placeOf("CryptEntrance");
    const Vector3 above[] = {placeOf("Gates/Door"), placeOf("Landmarks/Grave4"), {0, 30, -60}};
    const Vector3 below[] = {placeOf("Crypt/Gates/CryptExit"), placeOf("Crypt/Finds/Chest: bishop"), {300, 12, 0}};
    const auto lead = [](const Vector3& place, const Vector3& eye)
    { return Find<TokensModel>()->Lead({.key = "", .position = place}, eye); };
    for (const Vector3& church : above)
        for (const Vector3& crypt : below)
        {
            EXPECT_LT(Math::Distance(lead(church, crypt), up), 3);
            EXPECT_LT(Math::Distance(lead(crypt, church), down), 3);
            EXPECT_EQ(lead(church, above[0]), church);
            EXPECT_EQ(lead(crypt, below[0]), crypt);
        }
}

TEST_F(WorldTest, MarkersLeadThroughTheStoneRingsOnceTheyAreAwake)
{
    const auto ring = [this](const char* name)
    { return application.Scenes().FindByName(name)->GetComponentInChildren<Game::Teleport>(); };
    const auto atShelter = ring("Stone ring at the shelter"), inWest = ring("Stone ring in the west");
    const Vector3 village{4, 3, -60}, oldTown{-70, 4, 80}, waterfall{-21, 1, 37};
    const auto lead = [](const Vector3& place, const Vector3& eye)
    { return Find<TokensModel>()->Lead({.key = "", .position = place}, eye); };
    EXPECT_EQ(lead(village, oldTown), village);
    atShelter->Use();
    EXPECT_LT(Math::Distance(lead(village, oldTown), inWest->GetTransform().Position()), 3);
    EXPECT_LT(Math::Distance(lead(oldTown, village), atShelter->GetTransform().Position()), 3);
    const Vector3 castle{98, 9, 5}, edgeOfTown{-40, 4, 90};
    EXPECT_LT(Math::Distance(lead(castle, edgeOfTown), inWest->GetTransform().Position()), 3)
        << "the straight way crosses the mountain";
    EXPECT_EQ(lead(waterfall, oldTown), waterfall) << "the straight way is shorter";
    EXPECT_EQ(lead(inWest->GetTransform().Position(), village), inWest->GetTransform().Position());

    constexpr int place = 0, guard = 20;
    player->SetPosition(inWest->GetTransform().Position() + Vector3(0, 1, 8));
    Find<TokensModel>()->ShowToken("place", place, village);
    Find<TokensModel>()->ShowToken("guard", guard, village);
    application.Run(1);
    const auto isShown = [this](std::string_view key)
    {
        const auto markers = application.Scenes().FindObjectsOfType<TokenSingle>();
        const auto found = std::ranges::find(markers, key, [](const auto& marker) { return marker->Key(); });
        return found != markers.end() && (*found)->GetTransform().LocalScale().x > 0;
    };
    EXPECT_TRUE(isShown("place"));
    EXPECT_FALSE(isShown("guard")) << "he is far away";
}

TEST_F(WorldTest, WhoeverIsToLightTheLighthouseIsLedToABearUntilHeHasItsFat)
{
    const auto quests = Find<QuestsModel>();
    quests->ActivateQuest(quests->GetQuest(50), 20);
    application.Run(0.3);
    const auto post = application.Scenes().FindByName("Bear in the north");
    const auto bear = post->GetComponentInChildren<EnemyHealthModel>();
    ASSERT_TRUE(bear);
    bear->GetTransform().SetPosition(bear->GetTransform().Position() + Vector3(12, 0, 0));
    application.RunFrame();
    const auto isLed = [&]
    {
        return std::ranges::any_of(
            Find<TokensModel>()->Tokens(),
            [&](const Game::TokenData& token) {
                return token.words == "Animal fat" &&
                       Math::Distance(token.position, bear->GetTransform().Position()) < 4;
            });
    };
    EXPECT_TRUE(isLed());
    Find<InventoryOperationsModel>()->AddItemToPlayer("resource_animal_fat", 2);
    EXPECT_FALSE(isLed());
    Find<InventoryOperationsModel>()->RemoveItemFromPlayer("resource_animal_fat", 1);
    EXPECT_TRUE(isLed());
    quests->ActivateQuest(quests->GetQuest(50), 30);
    application.Run(0.3);
    EXPECT_FALSE(isLed());
}

// The tenth chapter has the most markers at once. If the player dies there, the tomb has one as well.
TEST_F(WorldTest, EachOfTheMostMarkersThereCanBeIsDrawn)
{
    const auto quests = Find<QuestsModel>();
    const auto sideQuests = Find<SideQuestsModel>();
    const auto side = [](const char* name)
    { return Assets::Current().Find<Game::QuestSystem::Data::QuestData>(std::string("SideQuests/") + name); };
    quests->ActivateQuest(quests->GetQuest(100), 10);
    const std::pair<const char*, int> beside[] = {
        {"Waterfall", 50}, {"Fish", 40}, {"PirateOnTree", 20}, {"RealFish", 30}, {"Rescue", 10}};
    for (const auto& [name, stage] : beside)
    {
        sideQuests->ActivateStage(side(name), stage);
        sideQuests->ActivateQuest(side(name));
    }
    Find<SheltersModel>()->AddBuyed(ShelterModelID::Ship);
    Find<TombsModel>()->CreateTomb();
    application.Run(0.5);
    const auto drawn = application.Scenes().FindObjectsOfType<TokenSingle>().size();
    EXPECT_GE(drawn, 16u);
    EXPECT_EQ(drawn, Find<TokensModel>()->Tokens().size());
}

TEST_F(MarkersTest, TellWhatTheyLeadToAgainToThoseWhoMissedIt)
{
    Errand ship("The ship"), crab("A crab");
    const auto words = [&](const std::string& key)
    {
        for (const auto& token : application.Scenes().FindObjectsOfType<TokenSingle>())
            if (token->Key() == key && token->GetTransform().Find("Words")->GetGameObject().IsActiveSelf())
                return true;
        return false;
    };
    const auto secondsUntilTold = [&](const std::string& key)
    {
        int seconds = 0;
        for (; seconds < 100 && !words(key); ++seconds)
            application.Run(1);
        return seconds;
    };
    const Vector3 aside(-100, 0, 10), ahead(10, 20, 100), near(0, 0, 10);
    constexpr int anchor = 18; // which is only shown from afar
    CoreScene::Find<QuestNotificationsModel>()->SetTaskRead(false);
    tokens->ShowToken("ship", anchor, aside, Ref<Game::ISideTask>(ship));
    tokens->ShowToken("crab", 0, {100, 0, 10}, Ref<Game::ISideTask>(crab));
    EXPECT_LE(secondsUntilTold("ship"), 20) << "there is always something else to read";
    EXPECT_LE(secondsUntilTold("crab"), 20);
    application.Run(15);
    EXPECT_FALSE(words("ship") || words("crab"));
    EXPECT_LE(secondsUntilTold("ship"), 45) << "he was busy";

    CoreScene::Find<QuestNotificationsModel>()->SetTaskRead(true);
    application.Run(200);
    EXPECT_EQ(secondsUntilTold("ship"), 100) << "he knows it by now";
    tokens->UpdateToken("ship", ahead);
    EXPECT_LE(secondsUntilTold("ship"), 2) << "it comes into view";
    application.Run(30);
    EXPECT_FALSE(words("ship"));
    tokens->UpdateToken("ship", near);
    application.Run(30);
    tokens->UpdateToken("ship", aside);
    EXPECT_LE(secondsUntilTold("ship"), 2) << "it was gone, and is back";
}
