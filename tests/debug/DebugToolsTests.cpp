/*
 * Tries the developers' tools in a running CoreScene: the time panel, the views for encounters and
 * the treasure hunt, assets created at the start, the benchmark, object pools and a search by
 * name. Many tests click a view that Shown returns and then read a model or a label to see the
 * effect. The fixture sets two flags and lets the game run for a while before the test body. Tests
 * that call Restart set the flags they need again afterwards.
 */
#include "activities/encounters/EncountersModel.h"
#include "activities/treasure_hunt/TreasureHuntModel.h"
#include "control/input/TouchSensitivity.h"
#include "control/look/RaycastData.h"
#include "core/CoreScene.h"
#include "core/EditorGameSettings.h"
#include "core/ids/ViewConfigID.h"
#include "debug/activities/EncountersDebugView.h"
#include "debug/assets/DebugPrefabCreation.h"
#include "debug/editor/GameObjectsUtil.h"
#include "debug/menu/DebugActionCollection.h"
#include "debug/panel/DebugTimeModel.h"
#include "debug/panel/DebugTimeView.h"
#include "debug/testing/ObjectPooling.h"
#include "engine/device/Device.h"
#include "engine/scene/Template.h"
#include "engine/text/Format.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "items/service/Currencies.h"
#include "story/quests/QuestsModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/time/GameTimeModel.h"

using namespace Game::Models;
using Game::Views::ViewsSystem;

namespace
{
class DebugToolsTest : public CoreScene
{
protected:
    DebugToolsTest()
    {
        Device::Current().isDevelopmentBuild = true;
        EditorGameSettings::Instance()->debugControllersSettings = true;
        // Gives the game time to show the DebugTimeInteract button, which several tests click as
        // their first step.
        application.Run(1);
    }
    // Takes the first active view with this id, so the view must be shown before the call. The
    // cast to a reference throws std::bad_cast if the view is no Component.
    static Ref<Component> Shown(ViewConfigID id)
    {
        return dynamic_cast<Component&>(*ViewsSystem::Instance()->ActiveViews().at(id).at(0));
    }
};
} // namespace

TEST_F(DebugToolsTest, ThePanelMovesTheClocksAndCheats)
{
    Click(Shown(ViewConfigID::DebugTimeInteract));
    const Ref<Component> panel = Shown(ViewConfigID::DebugTime);
    auto& view = dynamic_cast<Game::Views::DebugTimeView&>(*panel);
    const auto clock = Find<GameTimeModel>();

    view.SetTime(0.75f);
    // SetTime takes a part of the day: 0.75 of 24 hours is 18.
    EXPECT_NEAR(clock->TimeOfDay(), 18, 0.1);
    // Both clocks are put back to the start, so that the beginning of the day lies before it.
    // SetTime(0) must then stop exactly at StartTicks.
    clock->SetTicks(clock->StartTicks());
    clock->SetEnviroTicks(clock->StartTicks());
    view.SetTime(0); // a time before the game began
    EXPECT_EQ(clock->Ticks(), clock->StartTicks());

    Click(panel, "Time"); // changes both clocks
    EXPECT_NEAR(clock->TimeOfDay(), 12, 0.2);
    EXPECT_NEAR(clock->EnviroTimeOfDay(), clock->TimeOfDay(), 0.1);

    const int coins = Find<CoinsModel>()->Coins();
    Click(panel, "Buttons/AddCoins");
    EXPECT_EQ(Find<CoinsModel>()->Coins(), coins + 750);
    Click(panel, "Buttons/God/Toggle");
    Find<PlayerHealthModel>()->AdjustHealth(-10);
    // Ten points were taken off, yet health must still be at its maximum while god mode is on.
    EXPECT_EQ(Find<PlayerHealthModel>()->HealthCurrent(), Find<PlayerHealthModel>()->HealthMax());
    EXPECT_TRUE(ViewsSystem::Instance()->IsShow(ViewConfigID::GodMode));

    // The panel stays open while the flag changes, so this click still reaches the button. The
    // coins must stay at 750 more than before and not rise to 1500 more.
    Device::Current().isDevelopmentBuild = false;
    Click(panel, "Buttons/AddCoins");
    EXPECT_EQ(Find<CoinsModel>()->Coins(), coins + 750) << "in a player's build";
}

TEST_F(DebugToolsTest, TheClocksGoOnIfThePanelIsClosedWhileItsSliderIsHeld)
{
    const Ref<Component> button = Shown(ViewConfigID::DebugTimeInteract);
    Click(button);
    // The drag is begun and never ended, so closing the panel has to undo whatever the drag did to
    // the clocks.
    dynamic_cast<Game::Views::DebugTimeView&>(*Shown(ViewConfigID::DebugTime)).BeginDrag();
    Click(button);
    ASSERT_FALSE(ViewsSystem::Instance()->IsShow(ViewConfigID::DebugTime));
    Click(button);
    const auto clock = Find<GameTimeModel>();
    // Both names share one auto, which compiles only while the two getters return the same type.
    const auto ticks = clock->Ticks(), enviroTicks = clock->EnviroTicks();
    application.Run(1);
    EXPECT_GT(clock->Ticks(), ticks);
    EXPECT_GT(clock->EnviroTicks(), enviroTicks);
}

TEST_F(DebugToolsTest, ThePanelCanBeUsedAbovePopups)
{
    Click(Shown(ViewConfigID::DebugTimeInteract));
    application.RunFrame();
    // The panel is looked up on each call, so the second rectangle belongs to the panel shown
    // after the action has run and Settings has opened.
    const auto place = [] { return Shown(ViewConfigID::DebugTime)->GetComponent<RectTransform>()->WorldRect(); };
    const Rect before = place();
    // The entry is searched for by name in all sections, so it may move to another one without
    // breaking the test.
    for (const auto& page : DebugActions::DebugActionCollection::Instance().Sections())
        for (const auto& action : page->Actions())
            if (action->OperationName() == "debug buttons on top")
                action->DoAction();
    ViewsSystem::Instance()->Show(ViewConfigID::Settings);
    application.Run(0.5);
    EXPECT_EQ(place(), before);
    const int coins = Find<CoinsModel>()->Coins();
    // The click must reach the button although Settings was opened after the panel.
    Click(Shown(ViewConfigID::DebugTime), "Buttons/AddCoins");
    EXPECT_EQ(Find<CoinsModel>()->Coins(), coins + 750);
}

TEST_F(DebugToolsTest, ToolsAreHiddenFromPlayers)
{
    Restart(); // a player's build with a save made by a developer
    // This setting is on again, so it is the kind of build alone that must keep the tools hidden.
    EditorGameSettings::Instance()->debugControllersSettings = true;
    application.Run(1);
    for (const auto id : {ViewConfigID::DebugTimeInteract, ViewConfigID::SaveInfo})
        EXPECT_FALSE(ViewsSystem::Instance()->IsShow(id));
    Press(Key::F7);
    application.Run(1);
    EXPECT_FALSE(ViewsSystem::Instance()->IsShow(ViewConfigID::DebugMenuWindow));
}

TEST_F(DebugToolsTest, ToolsOfTheStartAreKnownByName)
{
    const auto model = Find<DebugPrefabCreationModel>();
    model->SetConfig({"Benchmark", true});
    // An unknown name is reported in the log and must leave the earlier choice as it was:
    // Benchmark still has to appear after the restart.
    model->SetConfig({"nothing", true});
    // Looks at the last line of the log, so nothing else may be logged after the failed call.
    EXPECT_EQ(log.Lines().back().text, "Cant find match in configs");
    Restart();
    Device::Current().isDevelopmentBuild = true;
    EditorGameSettings::Instance()->debugControllersSettings = true;
    application.Run(1);
    EXPECT_TRUE(application.Scenes().FindByName("Benchmark"));
    const auto& assets = EditorGameSettings::Instance()->settings.DebugAssets();
    EXPECT_THROW(assets->GetPrefab("nothing"), std::runtime_error);
    for (const DebugAsset& asset : assets->List())
        EXPECT_TRUE(asset.Prefab()) << asset.debugAssetName;
}

TEST_F(DebugToolsTest, AFingerTurnsTheViewAsFarAsTheBenchmarkSays)
{
    const auto touchpad = application.Scenes().FindObjectOfType<TouchSensitivity>(true);
    const GameObject& benchmark = Instantiate(Assets::Current().FindTemplate("Benchmark"));
    // Types like a user: the click gives the field the focus, the text arrives as a window event,
    // a frame handles it and Enter confirms it. The field is emptied first, or the new text would
    // be joined to the old.
    const auto enter = [&](const char* text)
    {
        const Ref<Transform> field = benchmark.GetTransform().Find("Panel/Touch");
        field->GetComponent<InputField>()->SetText("");
        Click(field);
        Push({.kind = WindowEvent::Kind::Text, .text = text});
        application.RunFrame();
        Tap(Key::Enter);
        return touchpad->Sensitivity();
    };
    // 0.25 has an exact float value, so it can be compared without a tolerance.
    EXPECT_EQ(enter("0.25"), 0.25f);
    // The text has to be a number as a whole. The leading 0.5 must not be taken, and the value
    // entered before stays.
    EXPECT_EQ(enter("0.5-"), 0.25f) << "no number";
}

TEST_F(DebugToolsTest, EncountersAreShownWithTheirDiceAndWhatHappenedLast)
{
    using namespace Game::Encounters::ViewControllerData;
    const auto data = Share<EncountersViewControllerData>();
    const auto update = [&]
    {
        data->SetData(
            {{"location 0 Crab: chance 2", "cooldown: 0h:1m:5s", ViewState::notAvaliable}}, {}, {},
            {"location dice rolls", 0.5f, std::nullopt, 0}, {"time dice rolls", 1, true, 2});
    };
    // The data is filled before the view opens, so its first text can already be complete.
    update();
    ViewsSystem::Instance()->Show(ViewConfigID::EncountersDebugConfig, data);
    const auto text = [](const char* path)
    { return Shown(ViewConfigID::EncountersDebugConfig)->GetTransform().Find(path)->GetComponent<Label>()->GetText(); };
    // The state notAvaliable colours the row red, a missing last check is written as None, and a
    // whole number such as 1 has no decimals.
    EXPECT_EQ(
        text("Status"), "Location encounters\nlocation dice rolls\nChance: 0.5\nLast check: None\nDice Rolls Combo: 0\n"
                        "<color=red>location 0 Crab: chance 2 cooldown: 0h:1m:5s</color>\n\n"
                        "Time encounters\ntime dice rolls\nChance: 1\nLast check: true\nDice Rolls Combo: 2\n\n"
                        "Special encounters\n");
    data->PresentEventMessage("rolled", true);
    EXPECT_EQ(text("Events"), "Events:\n<color=green>rolled</color>\n");
    // Messages fade by the number of updates and not by time, as no frame is run here. After four
    // updates the message must be gone.
    for (int i = 0; i < 4; ++i)
        update();
    EXPECT_EQ(text("Events"), "Events:\n");
}

TEST_F(DebugToolsTest, TheHuntForTheTreasureGoesOnByButtons)
{
    const auto hunt = Find<TreasureHuntModel>();
    ASSERT_EQ(hunt->State(), TreasureHuntState::wait);
    // Debug mode alone brings up the view. The states then go from wait to reciveBottle, to
    // waitActivate and, after digging, back to wait.
    hunt->SetIsDebug(true);
    const Ref<Component> view = Shown(ViewConfigID::HuntDebug);
    const auto status = [&] { return view->GetTransform().Find("Status")->GetComponent<Label>()->GetText(); };
    EXPECT_EQ(status(), "Status: wait");
    application.Run(0.1);
    Click(view, "StartReciveMode");
    EXPECT_EQ(status(), "Status: reciveBottle");
    application.Run(0.5); // until the next button has taken its place
    Click(view, "AddBottle");
    EXPECT_EQ(status(), "Status: waitActivate");
    // Digging is started on the model itself, and the pause after it lets the button for its end
    // appear.
    hunt->StartDigMode();
    application.Run(0.5);
    Click(view, "EndDigMode");
    EXPECT_EQ(status(), "Status: wait");
    hunt->SetIsDebug(false);
    EXPECT_FALSE(ViewsSystem::Instance()->IsShow(ViewConfigID::HuntDebug));
    hunt->StartReciveBottleMode(); // must also work while the view is hidden
}

TEST_F(DebugToolsTest, AKeyShowsTheEncountersAsTheyAre)
{
    const auto quests = Find<QuestsModel>();
    quests->ActivateQuest(quests->GetQuest(20), 10); // the portals have no encounters in earlier quests
    Press(Key::F6);
    application.Run(0.1);
    // Letting go of the key here makes the later press a new one, which closes the view.
    Release(Key::F6);
    const auto encounters = Find<Game::Encounters::EncountersModel>();
    const auto& known = encounters->LocationEncounters();
    ASSERT_FALSE(known.empty());
    const auto status = []
    {
        const Ref<Component> view = Shown(ViewConfigID::EncountersDebugConfig);
        return view->GetTransform().Find("Status")->GetComponent<Label>()->GetText();
    };
    const std::size_t last = known.size() - 1;
    // Rows are numbered from 0, so with three known encounters this one starts with "location 2
    // EnemyEncounter".
    const std::string row =
        "location " + Text::ToString(last) + " EnemyEncounter: chance " + Text::ToString(known[last]->chanceWeight());
    // "green>" is the end of the colour tag, so colour and row are checked in one piece of text.
    EXPECT_THAT(status(), testing::HasSubstr("green>" + row));
    // The list is a reference into the model, so this changes the encounter that the view reads.
    // The wait afterwards gives the view time to refresh.
    known[last]->Init({0, 0, 0});
    application.Run(0.6);
    EXPECT_THAT(status(), testing::HasSubstr("yellow>" + row));
    Press(Key::F6);
    application.Run(0.1);
    EXPECT_FALSE(ViewsSystem::Instance()->IsShow(ViewConfigID::EncountersDebugConfig));
}

TEST_F(DebugToolsTest, APoolLendsTheLongestUnusedObjectAndGrows)
{
    AddObjects(R"([{"name": "Pools", "components": [{"type": "Test.PoolManager", "_poolers": [
        {"_settings": {"id": "Monstera", "prefab": "Benchmark", "initSize": 2}}]}]}])");
    ::Test::ObjectPooling::ObjectPooler* pooler = nullptr;
    const auto pools = ::Test::ObjectPooling::PoolManager::Instance();
    // The scene above sets up a pool for Monstera alone, so asking for Grass must return false.
    EXPECT_FALSE(pools->TryGetPooler(::Test::ObjectPooling::PoolID::Grass, pooler));
    ASSERT_TRUE(pools->TryGetPooler(::Test::ObjectPooling::PoolID::Monstera, pooler));
    const auto rent = [&] { return pooler->Rent({1, 2, 3}, Quaternion(1, 0, 0, 0), {2, 2, 2}); };
    const auto first = rent(), second = rent();
    // The second object is returned first and has then been unused for longer, so it is the next
    // to be lent.
    pooler->Return(second);
    pooler->Return(first);
    EXPECT_FALSE(first->IsActiveSelf());
    EXPECT_EQ(rent(), second);
    rent();
    // The two pooled objects are out again after the call before, so this one makes the pool grow
    // from 2 to 3.
    rent();
    EXPECT_EQ(pooler->Settings().currentSize, 3);
}

TEST_F(DebugToolsTest, ObjectsAreFoundByPiecesOfTheirNames)
{
    using CustomeEditorTools::GameObjectsUtil;
    const auto root = AddObjects(R"([{"name": "Root tree", "children": [
        {"name": "Old tree", "children": [{"name": "Bird on a tree"}]}, {"name": "Stone"}]}])")[0];
    const std::string pieces[] = {"tree", "on"};
    // A name must contain all pieces: "Stone" has "on" but no "tree", "Old tree" has no "on", and
    // just "Bird on a tree" has both.
    ASSERT_EQ(GameObjectsUtil::GetObjectsByFilter(root, pieces).size(), 1u);
    // No pieces means no restriction. There are four objects with the root, and both calls return
    // three of them.
    EXPECT_EQ(GameObjectsUtil::GetObjectsByFilter(root, {}).size(), 3u);
    EXPECT_EQ(GameObjectsUtil::GetChildsAndParrent(root).size(), 3u);
}
