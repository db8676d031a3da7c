/*
 * Drives the debug menu inside a running CoreScene, by key and clicks in the first test and by
 * calling entries of DebugActionCollection directly in the rest. The fixture switches on two flags
 * and then waits in Arrive until no scene is loading, so a test body starts with the player in the
 * world. Labels and Choose work on the window and need it to be open, while Do finds an entry by
 * section and name and runs it without the window. Effects are read back from the player's
 * position, the models and the scene.
 */
#include "control/player/PlayerEventHandler.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/CoreScene.h"
#include "core/EditorGameSettings.h"
#include "core/ids/ViewConfigID.h"
#include "debug/menu/DebugActionCollection.h"
#include "engine/device/Device.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollRect.h"
#include "story/quests/QuestsModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/health/PlayerHealthModel.h"

using DebugActions::DebugActionCollection;
using Game::Models::PlayerScenesModel;
using Game::Views::ViewsSystem;
using testing::ElementsAre;

namespace
{
class DebugMenuTest : public CoreScene
{
protected:
    DebugMenuTest() : CoreScene(World::Yes)
    {
        Device::Current().isDevelopmentBuild = true;
        EditorGameSettings::Instance()->debugControllersSettings = true;
        Arrive();
    }
    // Runs at most 600 steps of 0.1, so it gives up after 60 of simulated time. The model is
    // looked up again on each round because it may not exist at first. A failed ASSERT_FALSE
    // leaves just this function, and the caller goes on.
    void Arrive()
    {
        const auto scenes = [] { return Find<PlayerScenesModel>(); };
        for (int i = 0; i < 600 && (!scenes() || scenes()->SceneLoading()); ++i)
            application.Run(0.1);
        ASSERT_FALSE(scenes()->SceneLoading());
    }
    static Vector3 Place() { return Find<Sundrift::PlayerEventHandler>()->GetTransform().Position(); }
    static Ref<Component> Menu()
    {
        const auto& shown = ViewsSystem::Instance()->ActiveViews().at(ViewConfigID::DebugMenuWindow);
        return dynamic_cast<Component&>(*shown.at(0));
    }
    // Reads one label from each child of Content in child order, so ElementsAre also checks the
    // order of the buttons.
    static std::vector<std::string> Labels(const char* panel)
    {
        std::vector<std::string> labels;
        const Ref<Transform> content = Menu()->GetTransform().Find(std::string(panel) + "/Content");
        for (int i = 0; i < content->ChildCount(); ++i)
            labels.push_back(content->Child(i)->GetGameObject().GetComponentInChildren<Label>()->GetText());
        return labels;
    }
    // Clicks the first entry whose whole text equals the label and leaves the loop at once, so no
    // child is touched after the click has had its effect. A missing label fails the test without
    // stopping it.
    void Choose(const char* panel, const std::string& label)
    {
        const Ref<Transform> content = Menu()->GetTransform().Find(std::string(panel) + "/Content");
        for (int i = 0; i < content->ChildCount(); ++i)
            if (content->Child(i)->GetGameObject().GetComponentInChildren<Label>()->GetText() == label)
                return Click(content->Child(i));
        ADD_FAILURE() << "there is no " << label;
    }
    // Runs the first match within the caller's frame. Effects that need time show up after the
    // caller has run the application further.
    static void Do(const std::string& section, const std::string& name)
    {
        for (const auto& page : DebugActionCollection::Instance().Sections())
            if (page->SectionName() == section)
                for (const auto& action : page->Actions())
                    if (action->OperationName() == name)
                        return action->DoAction();
        ADD_FAILURE() << "there is no " << section << ", " << name;
    }
};
constexpr const char* sections = "Panel/Sections";
constexpr const char* actions = "Panel/Actions";
} // namespace

TEST_F(DebugMenuTest, AKeyOpensItsPagesAndAButtonActsAtOnce)
{
    Press(Key::F7);
    application.Run(1);
    EXPECT_THAT(
        Labels(sections), ElementsAre(
                              "World Objects", "Dock", "DebugConfig", "QuestSection", "Teleports", "Scenes", "Items",
                              "AI", "DebugOptions", "Encounters", "Perfomance", "Waterfall", "ToggleObjects", "View",
                              "FrameRate", "Addressables"));
    Choose(sections, "Teleports");
    application.Run(0.1);
    EXPECT_EQ(Labels(actions).size(), 13);
    Choose(actions, "InitPlace 00");
    application.Run(2);
    EXPECT_LT(glm::distance(Place(), Vector3(14, 4.8f, -55)), 1);
    Choose(actions, "Back");
    application.Run(0.1);
    // Back has to lead from the 13 labels of Teleports to the 16 sections listed above.
    EXPECT_EQ(Labels(sections).size(), 16);
    // The key is let go and a frame passes, so that the next press counts as a new one and closes
    // the menu.
    Release(Key::F7);
    application.RunFrame();
    Press(Key::F7);
    application.Run(1);
    EXPECT_FALSE(ViewsSystem::Instance()->IsShow(ViewConfigID::DebugMenuWindow));
}

TEST_F(DebugMenuTest, LeadsToStagesBetweenTheTens)
{
    const auto quests = Find<Game::Models::QuestsModel>();
    Do("QuestSection", "Quest80");
    // The expected stage is ten times the number in the name: "Stage 1.4" gives 14 and "Stage 2"
    // gives 20.
    for (const auto& [name, stage] : {std::pair("Stage 1.4", 14), std::pair("Stage 2", 20)})
    {
        Do("QuestSection", name);
        EXPECT_EQ(quests->ActiveStage(), stage);
    }
}

class DebugMenuIn : public DebugMenuTest, public testing::WithParamInterface<const char*>
{
};
// The parameter becomes part of the test's name, so values must be unique and made of letters and
// digits.
INSTANTIATE_TEST_SUITE_P(
    Scenes, DebugMenuIn, testing::Values("MainIsland", "Waterfall"), [](const auto& name) { return name.param; });

// Runs all entries of a page except those that restart the game. Switches are pressed twice, to leave the world whole.
TEST_P(DebugMenuIn, EveryEntryWorksAndNobodyFallsOutOfTheWorld)
{
    Do("Scenes", std::string("Go to: ") + GetParam());
    Arrive();
    for (const auto& section : DebugActionCollection::Instance().Sections())
        for (const auto& action : section->Actions())
        {
            const std::string name = action->OperationName();
            SCOPED_TRACE(section->SectionName() + ", " + name);
            if (name == "FullRestart" || name.starts_with("Restart"))
                continue;
            // Entries of ToggleObjects, such as "Trees", are switches without the word in their
            // names, so the section is checked too.
            const bool isSwitch = name.starts_with("Switch") || section->SectionName() == "ToggleObjects";
            for (int press = 0; press < (isSwitch ? 2 : 1); ++press)
            {
                EXPECT_NO_THROW(action->DoAction());
                application.Run(0.1);
                // An entry may have started to load a scene, and the player's place is read after
                // that has ended.
                Arrive();
            }
            // Stops at the first entry after which the player is too low, and the trace above
            // names it.
            ASSERT_GT(Place().y, -5);
        }
    application.Run(3);
    // The ray starts 1 above the player and is 3 long, so ground must lie no more than 2 below his
    // position.
    EXPECT_TRUE(
        Physics::Raycast({Place() + Vector3(0, 1, 0), Vector3(0, -1, 0)}, 3, Layers::Visible, Triggers::Ignore));
}

TEST_F(DebugMenuTest, TheWorldGoesAndComesBackWithinFourSeconds)
{
    const Vector3 before = Place();
    const auto tree = [&] { return application.Scenes().FindByName("Leafy1 1")->GetComponentInChildren<Renderer>(); };
    Do("World Objects", "Test layers");
    application.Run(0.3);
    EXPECT_FALSE(tree()->IsEnabled());
    EXPECT_FALSE(application.Scenes().FindByName("Creatures"));
    Do("World Objects", "Test layers"); // again, while the first test is still running
    // By now 4.5 have passed since the first call and 4.2 since the second, so a test that began
    // anew with the second call must be over as well.
    application.Run(4.2);
    EXPECT_TRUE(tree()->IsEnabled());
    EXPECT_TRUE(application.Scenes().FindByName("Creatures"));
    EXPECT_LT(glm::distance(Place(), before), 0.1);
    EXPECT_FALSE(EditorGameSettings::Instance()->IsPerformanceTest());
}

TEST_F(DebugMenuTest, FlightEndsOnTheGroundAndAHiddenThingComesBackAlsoByNewButtons)
{
    const Vector3 before = Place();
    Do("DebugOptions", "Switch  FlyCam");
    Press(Key::W);
    application.Run(0.5);
    Release(Key::W);
    EXPECT_GT(glm::distance(Place(), before), 10);
    // The player is put far below the world before the flight ends, so switching it off has to
    // bring him back near the start and not let him drop from where he is.
    Find<Sundrift::PlayerEventHandler>()->SetPosition({0, -500, 0});
    Do("DebugOptions", "Switch  FlyCam");
    application.Run(1);
    EXPECT_LT(glm::distance(Place(), before), 1);

    Do("ToggleObjects", "Trees");
    EXPECT_FALSE(application.Scenes().FindByName("Trees"));
    // The object can't be found by name at this point, and the same entry must still bring it
    // back.
    Do("ToggleObjects", "Trees");
    EXPECT_TRUE(application.Scenes().FindByName("Trees"));
}
