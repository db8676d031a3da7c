/*
 * Checks the markers that point the player to places: where they stand on the screen, how large
 * they are, what they tell, which covers which, and which place they lead to. Tests put tokens
 * into the model under a key, let a frame run so that the view draws them, and read the drawn
 * marker back by the same key. Some tests switch on controllers that set tokens themselves, or
 * load whole scenes and activate quests to see the real markers. A frame has to pass between a
 * change in the model and a look at the view, unless the view is updated by hand.
 */
#include "base/building/PlaceButtons.h"
#include "base/shelter/SheltersModel.h"
#include "control/cameras/PlayerCameras.h"
#include "control/cursors/CursorViews.h"
#include "control/player/PlayerEventHandler.h"
#include "control/WorldTest.h"
#include "core/controllers/ControllersSystem.h"
#include "core/CoreScene.h"
#include "core/ids/ControllerID.h"
#include "core/ids/ControllersStateID.h"
#include "core/ids/ViewConfigID.h"
#include "core/injection/InjectionSystem.h"
#include "engine/camera/Camera.h"
#include "engine/input/Screen.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "story/quests/QuestsModel.h"
#include "story/quests/SideQuestsModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/death/tomb/TombsModel.h"
#include "world/markers/TokenController.h"
#include "world/markers/TokensModel.h"
#include "world/markers/TokensView.h"
#include "world/markers/TokensViewWorld.h"
#include "world/markers/TokenTarget.h"
#include "world/objects/WorldObjectsModel.h"

using namespace Core::Controllers;
using namespace Game::Models;
using Game::Views::TokenSingle;
using Game::Views::TokensView;
using Game::Views::ViewsSystem;

namespace
{
// Stands in for a side quest. Whether it is beside the story is worked out at each call from a
// public flag, so a test can flip the flag while the marker is shown and expect its look to
// follow.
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

// The camera stands at the origin and looks north (z).
class MarkersTest : public CoreScene
{
protected:
    MarkersTest()
    {
        // The pixel numbers in the tests rest on this size: the middle is at (960, 540), and 1920
        // - 260 is a place near the right edge.
        Screen::Current().SetSize({1920, 1080});
        const auto eye = AddObjects(R"([{"name": "Eye", "Camera": {}}])").front();
        CoreScene::Find<WorldCameraModel>()->SetCamera(eye->GetComponent<Camera>());
        Enable(ControllerID::TokensController);
    }
    void Enable(ControllerID id) { controllers->ProcessModificator(ControllerProcessingID::AddThese, {id}); }

    struct Shown
    {
        // The values are copied, so markers read in different frames can be compared after the
        // view has moved on.
        Vector2 position;
        float scale;
        bool hasArrow;
        std::string text;
        Color color;
    };
    // The marker as it is drawn, or nothing if it isn't.
    std::optional<Shown> Find(const std::string& key)
    {
        // Draws what the test has just changed in the model. This Find also hides the template of
        // the same name in CoreScene, which is why services are fetched with CoreScene:: in this
        // fixture.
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
    // Tells the x of the token's place in the world, rounded, or "nowhere" if the model has no
    // such key. It asks the model and runs no frame, so the caller must run one after moving
    // anything.
    std::string MarkedAt(const std::string& key)
    {
        const auto found = std::ranges::find(tokens->Tokens(), key, &Game::TokenData::key);
        return found == tokens->Tokens().end() ? "nowhere" : std::to_string(std::lround(found->position.x));
    }

    // Set before the constructor's body runs, which needs it already for Enable.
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
    // The marker keeps 260 pixels from the right edge, the side on which its place really lies,
    // and sits at half the height.
    EXPECT_NEAR(behind->position.x, 1920 - 260, 1);
    EXPECT_NEAR(behind->position.y, 540, 1);
    EXPECT_TRUE(behind->hasArrow);
    // The left margin is wider than the right one, 500 against 260.
    EXPECT_NEAR(aside->position.x, 500, 1) << "it covers no warnings";
    EXPECT_TRUE(aside->hasArrow);
    EXPECT_GT(ahead->position.x, 960);
    EXPECT_FALSE(ahead->hasArrow);
    EXPECT_EQ(ahead->text, "");
}

TEST_F(MarkersTest, ThoseOfTheLessonsPreyLeaveItInSight)
{
    application.Scenes().Load("MainIsland", LoadMode::Additive);
    application.Run(0.1);
    const Transform& lessons = application.Scenes().FindByName("Tutorial")->GetTransform();
    for (const char* const name : {"Rabbit", "Wolf"})
    {
        const GameObject& prey = lessons.Find(name)->GetGameObject();
        const auto mark = prey.GetComponentInChildren<Game::TokenTarget>(true);
        const auto body = prey.GetComponentInChildren<CapsuleCollider>(true);
        // The highest point of the upright capsule: a centre at 0.5 and a height of 1 give 1.
        const float top = body->Center().y + body->Height() / 2;
        for (const float distance : {6.0f, 15.0f, 25.0f})
        {
            // Subtracting the top puts the camera level with the top of the prey, which then falls
            // on the middle line of the screen at 540. What is left of y is the height of the mark
            // above the animal.
            tokens->ShowToken("prey", mark->TokenConfigId, {0, mark->GetTransform().LocalPosition().y - top, distance});
            const auto shown = Find("prey");
            // 48 is half a marker at full scale, so this is its lower edge: at a scale of 0.5 it
            // lies 24 pixels below the centre. Above 540 it covers nothing of the animal.
            EXPECT_GT(shown->position.y - 48 * shown->scale, 540) << name << " at " << distance << " m";
            // The same key is shown again at the next distance, and a key that still exists is
            // refused with a log message.
            tokens->HideToken("prey");
        }
    }
}

TEST_F(MarkersTest, ThoseOfEnemiesHideNoOtherOfTheStory)
{
    application.Scenes().Load("MainIsland", LoadMode::Additive);
    application.Run(0.1);
    const auto quests = CoreScene::Find<QuestsModel>();
    const auto camera = CoreScene::Find<WorldCameraModel>()->WorldCamera;
    // A marker counts as an enemy's by the sprite in its config. The key must still be in the
    // model, as the result of the search is dereferenced unchecked.
    const auto isOfEnemy = [&](const Ref<TokenSingle>& marker)
    { return tokens->Config(*tokens->Find(marker->Key())).sprite == "warning"; };
    const auto placeOf = [](const Ref<TokenSingle>& marker)
    { return marker->GetComponent<RectTransform>()->AnchoredPosition(); };
    // Follows the chain from quest 0 until there is no next one, and tries each stage on the way.
    for (auto quest = quests->GetQuest(0); quest; quest = quest->NextQuest())
        for (const auto& stage : quest->stages)
        {
            quests->ActivateQuest(quest, stage.num);
            application.RunFrame();
            const auto markers = application.Scenes().FindObjectsOfType<TokenSingle>();
            for (const auto& marker : markers)
            {
                constexpr int views = 150; // 25 places all over the island, with 6 headings each
                int hidden = 0;
                // The second condition skips the whole loop for an enemy's own marker; hidden then
                // stays 0 and the check below passes.
                for (int view = 0; view < views && !isOfEnemy(marker); ++view)
                {
                    // The view number is taken apart into x, z and heading. For 37 they are 37 % 5
                    // - 2 = 0, 37 / 5 % 5 - 2 = 0 and 37 / 25 = 1, so the camera stands in the
                    // middle and looks 60 degrees round.
                    const Vector3 place(60 * (view % 5 - 2), 6, 60 * (view / 5 % 5 - 2));
                    camera->GetTransform().SetPosition(place);
                    camera->GetTransform().SetRotation(Math::FromEuler(10, static_cast<float>(60 * (view / 25)), 0));
                    // Updates the view directly instead of running a frame, so the game doesn't
                    // move on and the list of markers taken above stays good for all the views.
                    application.Scenes().FindObjectOfType<TokensView>()->UpdateTokens(*tokens, *camera);
                    hidden += std::ranges::any_of(
                        markers,
                        [&](const auto& other)
                        {
                            // A marker counts as hidden when its centre lies within the disc of an
                            // enemy's marker, whose radius shrinks with its scale.
                            const float radius = 48 * other->GetTransform().LocalScale().x;
                            return isOfEnemy(other) && glm::distance(placeOf(other), placeOf(marker)) < radius;
                        });
                }
                // Fewer than 30 of the 150 views may hide it.
                EXPECT_LT(hidden, views / 5) << quest->Name() << ", " << stage.num; // near its guards it may be
            }
        }
}

TEST_F(MarkersTest, KeepClearOfTheButtonsToBuildAndAim)
{
    const auto views = ViewsSystem::Instance();
    const auto icons = std::make_shared<Game::Views::PlaceButtonData>("place", "check");
    tokens->ShowToken("one", 0, {0, 0, 30});
    for (const ViewConfigID id : {ViewConfigID::PlaceButton, ViewConfigID::PlacePartButton, ViewConfigID::AimButton})
    {
        // The two buttons for building get their icon data; the one for aiming is shown without
        // any.
        const auto view = id == ViewConfigID::AimButton ? views->Show(id) : views->Show(id, icons);
        application.Run(0.5);
        const Rect button = dynamic_cast<const Component&>(*view).GetComponent<RectTransform>()->WorldRect();
        for (float heading = 0; heading < 360; heading += 5)
            for (const float height : {-60.0f, -20.0f, -5.0f, 0.0f})
            {
                // Goes round the camera in steps of 5 degrees, at four heights from level to far
                // below, so the marker is tried both in sight and at the edge of the screen.
                tokens->UpdateToken("one", Math::FromEuler(0, heading, 0) * Vector3(0, height, 30));
                const Vector2 place = Find("one")->position;
                // The point of the button nearest to the marker's centre. With a button from (900,
                // 100) to (1000, 200) and a marker at (1060, 150) it is (1000, 150), 60 away,
                // which passes. A centre inside the button gives 0 and fails.
                const Vector2 nearest = glm::clamp(place, button.Min(), button.Max());
                ASSERT_GT(glm::distance(place, nearest), 48) << NameOf(id) << ", heading " << heading << ", " << height;
            }
        views->Hide(view);
        application.Run(0.5);
    }
    // With the buttons gone, a place straight to the right gets the usual margin back.
    tokens->UpdateToken("one", {30, 0, 0});
    EXPECT_NEAR(Find("one")->position.x, 1920 - 260, 1) << "there is room again";
}

TEST_F(MarkersTest, ShrinkWithTheDistanceAndTellItInTheMiddle)
{
    tokens->ShowToken("middle", 0, {0, 0, 120.4f});
    // The root makes the whole distance exactly 460, although the place is 100 to the side and so
    // out of the middle. At that distance the marker has half its size.
    tokens->ShowToken("far", 0, {100, 0, std::sqrt(460.0f * 460 - 100 * 100)});
    tokens->ShowToken("too far", 0, {100, 0, 950});
    const auto middle = Find("middle"), far = Find("far");
    EXPECT_EQ(middle->text, "120 m");
    EXPECT_EQ(middle->scale, 1);
    EXPECT_NEAR(far->scale, 0.5, 0.001);
    // About 955 away. The marker is still found but has shrunk to nothing, so a scale of 0 is not
    // the same as being hidden.
    EXPECT_EQ(Find("too far")->scale, 0);
}

TEST_F(MarkersTest, ThoseBesideTheStoryLookDifferentAndTellWhatTheyAreAbout)
{
    Errand pirate("A pirate"), crab("A crab");
    // The marker's shape, and its words.
    const auto look = [&](const std::string& key)
    {
        // Called only for the frame it runs; the result isn't needed.
        Find(key);
        for (const auto& token : application.Scenes().FindObjectsOfType<TokenSingle>())
            if (token->Key() == key)
            {
                const auto part = [&](const char* name)
                { return Ref(token->GetTransform().Find(name)->GetGameObject()); };
                // Exactly one of the two plates may be on, or the shape would be unclear.
                EXPECT_NE(part("Plate")->IsActiveSelf(), part("Side plate")->IsActiveSelf());
                return std::string(part("Plate")->IsActiveSelf() ? "round" : "square") +
                       (part("Words")->IsActiveSelf() ? ": " + part("Words/Text")->GetComponent<Label>()->GetText()
                                                      : "");
            }
        return std::string("none");
    };
    tokens->ShowToken("story", 0, {0, 0, 10});
    tokens->ShowToken("pirate", 0, {30, 0, 100}, Ref<Game::ISideTask>(pirate));
    tokens->ShowToken("crab", 0, {-4, 0, 12}, Ref<Game::ISideTask>(crab));
    EXPECT_EQ(look("story"), "round");
    EXPECT_EQ(look("pirate"), "square");
    EXPECT_EQ(look("crab"), "square: A crab") << "it is near";
    tokens->UpdateToken("pirate", {0, 0, 100});
    EXPECT_EQ(look("pirate"), "square: A pirate") << "it is looked at";
    // The crab is as near as before, but the pirate in the middle now has the words.
    EXPECT_EQ(look("crab"), "square") << "texts don't cover each other";
    // Once the pirate belongs to the story its marker loses its words, and the crab's come back.
    pirate.isStorys = true;
    EXPECT_EQ(look("pirate"), "round");
    EXPECT_EQ(look("crab"), "square: A crab");

    const auto task = dynamic_cast<const Component&>(*ViewsSystem::Instance()->Show(ViewConfigID::TaskViewConfig))
                          .GetComponent<RectTransform>();
    // The comma moves the crab's marker first and then looks at it, which runs the frame that the
    // body measures. The marker climbs by 0.05 a step until it gives up its words.
    for (float height = 0; tokens->UpdateToken("crab", {0, height, 12}), look("crab") != "square"; height += 0.05f)
        for (const auto& token : application.Scenes().FindObjectsOfType<TokenSingle>())
            if (token->Key() == "crab")
            {
                // While the words are shown their upper edge must not pass the lower edge of the
                // task. They have to vanish before they would be covered, not after.
                ASSERT_LE(
                    token->GetTransform().Find("Words")->GetComponent<RectTransform>()->WorldRect().Max().y,
                    task->WorldRect().Min().y)
                    << "the task covers them at a height of " << height;
            }
}

TEST_F(MarkersTest, TheNearerHidesTheFartherButNoWordsAndWhatIsBesideTheStoryHidesNone)
{
    const auto order = [&] // from the back to the front
    {
        std::string keys;
        application.RunFrame();
        const auto view = application.Scenes().FindObjectOfType<TokensView>();
        // The order of the children is the order of drawing, so the last key in the string lies on
        // top.
        for (const auto& token : view->GetGameObject().GetComponentsInChildren<TokenSingle>())
            keys += token->Key() + " ";
        return keys;
    };
    Errand errand("An errand"), other("Another");
    tokens->ShowToken("grave", 0, {0, 0, 30});
    tokens->ShowToken("task", 0, {0, 0, 60});
    tokens->ShowToken("errand", 0, {-15, 0, 0}, Ref<Game::ISideTask>(errand));
    for (int i = 0; i < 30; ++i) // more often than there are markers to draw
    {
        // The errand is the nearest, at 15, yet it lies at the back because it is beside the
        // story. Of the other two the grave at 30 covers the task at 60.
        ASSERT_EQ(order(), "errand task grave ");
        // Taking the grave out and putting it back changes the order in which the tokens were
        // added; the order of drawing must not follow that.
        tokens->HideToken("grave");
        tokens->ShowToken("grave", 0, {0, 0, 30});
    }
    tokens->ShowToken("enemy", 0, {0, 0, 90});
    tokens->SetWords("enemy", "A crab");
    // At 90 the enemy is the farthest, but its words bring it to the front.
    EXPECT_EQ(order(), "errand task grave enemy ");
    CoreScene::Find<WorldCameraModel>()->WorldCamera->GetTransform().SetPosition({0, 0, 50});
    // Seen from z = 50 the task is 10 away and the grave 20, so these two change places.
    EXPECT_EQ(order(), "errand grave task enemy ");
    tokens->SetWords("enemy", "");
    errand.isStorys = true;
    // Now distance alone counts: the errand at about 52, the enemy at 40, the grave at 20, the
    // task at 10.
    EXPECT_EQ(order(), "errand enemy grave task ");

    errand.isStorys = false;
    tokens->UpdateToken("errand", {0, 0, 70});
    tokens->ShowToken("other", 0, {0, 0, 70}, Ref<Game::ISideTask>(other));
    // Which of the two comes first is left open; it only has to be the same in the next frame.
    const std::string last = order();
    EXPECT_EQ(order(), last) << "two at one place don't take turns";
}

TEST_F(MarkersTest, TheirLayerIsOpenWhileThereAreAny)
{
    const auto views = ViewsSystem::Instance();
    // Makes the keys "0" to "24", of which the first 24 get a marker.
    for (int i = 0; i < 25; ++i)
        tokens->ShowToken(std::to_string(i), 0, {0, 0, 50});
    tokens->ShowToken("1", 5, {9, 9, 9});
    EXPECT_TRUE(log.Contains("Token 1 exist"));
    EXPECT_TRUE(Find("23"));
    EXPECT_FALSE(Find("24")); // one more than fit
    tokens->HideToken("3");
    // A place that falls free is not handed to a token that was turned away before. It has to be
    // hidden and shown anew to get one.
    EXPECT_FALSE(Find("24"));
    tokens->HideToken("24");
    tokens->ShowToken("24", 0, {0, 0, 50});
    EXPECT_TRUE(Find("24"));

    views->HideAll(); // as when the player dies
    // Taken away while the layer is closed, this one must not come back when the layer opens
    // again.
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
        {"name": "Tree", "position": [5, 0, 0], "MinebleElement": {"outLineMinableObjectID": "Tree"}}
    ])");
    Enable(ControllerID::TokenMineableStoneController);
    Enable(ControllerID::TokenMineableTreeController);
    const auto player = CoreScene::Find<Sundrift::PlayerEventHandler>();
    player->GetTransform().SetPosition({0, 0, 0});
    application.RunFrame();
    // Both stones are 10 away, and the one added first keeps the marker.
    EXPECT_EQ(MarkedAt("toeken_stone"), "10");
    EXPECT_EQ(MarkedAt("toeken_tree"), "5");
    player->GetTransform().SetPosition({-3, 0, 0});
    application.RunFrame();
    // From x = -3 the stones are 13 and 7 away, so the marker has to move over.
    EXPECT_EQ(MarkedAt("toeken_stone"), "-10");

    const auto coconut = AddObjects(R"([{"name": "Coconut", "WorldObjectModel": {"_worldObjectID": "food_coconut"}}])");
    CoreScene::Find<WorldObjectsModel>()->AddSavable(coconut[0]->GetComponent<Game::WorldObjectModel>());
    application.RunFrame();
    // A coconut in the world takes the marker off the tree, even though the tree is still there.
    EXPECT_EQ(MarkedAt("toeken_tree"), "nowhere");
    controllers->ProcessModificator(ControllerProcessingID::RemoveThese, {ControllerID::TokenMineableStoneController});
    // The stone's marker goes with its controller, and the tree's was gone already.
    EXPECT_EQ(tokens->TokensCount(), 0);
}

TEST_F(MarkersTest, CanStandInTheWorldAlwaysAsLargeOnTheScreen)
{
    const auto controller = Create<Game::Controllers::TokenController>();
    // The controller is made by hand here, so it must get its dependencies before it is asked for
    // a token.
    CoreScene::Find<Core::InjectionSystem>()->Inject(*controller);
    const Ref<Camera> eye = CoreScene::Find<WorldCameraModel>()->WorldCamera;
    const auto show = [&](const std::string& key, const Vector3& position)
    {
        // The token has to be in the model before a marker is shown for its key.
        tokens->ShowToken(key, 0, position);
        const auto token = controller->GetToken();
        token->Show(key, eye, tokens);
        application.RunFrame();
        return token;
    };
    const auto pixels = [&](const auto& token)
    {
        // Projects the foot of the marker and a point higher by its scale; the difference is its
        // height on the screen in pixels.
        const Transform& place = token->GetTransform().Find("Place")->GetTransform();
        return eye->WorldToScreen(place.Position() + place.Up() * place.LocalScale().y).y -
               eye->WorldToScreen(place.Position()).y;
    };
    const auto middle = show("middle", {0, 0, 50.4f});
    EXPECT_EQ(middle->GetGameObject().GetComponentInChildren<TextRenderer>()->GetText(), "50m");
    EXPECT_NEAR(pixels(middle), 100, 0.5);
    // At 460 it has half its height, as the flat markers have half their scale there.
    EXPECT_NEAR(pixels(show("far", {100, 0, std::sqrt(460.0f * 460 - 100 * 100)})), 50, 0.5);

    const auto behind = show("behind", {30, 0, -30});
    // A place behind the camera is shown 28 degrees off the line of sight, on the side where it
    // lies.
    EXPECT_NEAR(Math::Angle({0, 0, 1}, behind->TokenPosition()), 28, 0.1);
    EXPECT_GT(behind->TokenPosition().x, 0);
    EXPECT_TRUE(behind->GetTransform().Find("Place/Arrow")->GetGameObject().IsActiveSelf());

    middle->Hide();
    const auto other = show("other", {0, 0, 9});
    EXPECT_NE(other, middle); // the fourth of the first four
    // Only after four different markers have been handed out does the hidden one come round again.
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
    // Asks the model where a marker for this place should stand for someone at the given eye
    // position.
    const auto lead = [](const Vector3& place, const Vector3& eye)
    { return Find<TokensModel>()->Lead({.key = "", .position = place}, eye); };
    for (const Vector3& church : above)
        for (const Vector3& crypt : below)
        {
            // Each of the nine pairs is tried both ways. From the other side the marker stands
            // within 3 of the stairs' end.
            EXPECT_LT(Math::Distance(lead(church, crypt), up), 3);
            EXPECT_LT(Math::Distance(lead(crypt, church), down), 3);
            // On the same side the marker stands exactly at its own place, with no detour by the
            // stairs.
            EXPECT_EQ(lead(church, above[0]), church);
            EXPECT_EQ(lead(crypt, below[0]), crypt);
        }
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
        // The stage is set before the side quest itself is activated.
        sideQuests->ActivateStage(side(name), stage);
        sideQuests->ActivateQuest(side(name));
    }
    Find<SheltersModel>()->AddBuyed(ShelterModelID::Ship);
    Find<TombsModel>()->CreateTomb();
    application.Run(0.5);
    const auto drawn = application.Scenes().FindObjectsOfType<TokenSingle>().size();
    // Without a lower bound the next check would also pass with no markers at all.
    EXPECT_GE(drawn, 16u);
    // As many are drawn as the model holds, so none was left out for want of room.
    EXPECT_EQ(drawn, Find<TokensModel>()->Tokens().size());
}
