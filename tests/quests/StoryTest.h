/*
 * Builds a small game for tests of the story and starts it again on demand. The constructor runs
 * BeginScene, which describes the quests, loads the scene and finds the player and the models. A
 * test then calls AddQuests once to create the stage objects under root; At and There need that
 * root. PlayAnew and Kill go through the same two steps after a restart, with or without saving
 * first, so the shared references are renewed there.
 */
#pragma once

#include "control/player/PlayerEventHandler.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/CoreScene.h"
#include "engine/physics/Collider.h"
#include "persistence/StorageModel.h"
#include "story/quests/QuestsModel.h"
#include "story/quests/SideQuestsModel.h"

// A game with its own short story: the quest First with the stages 10, 20 and 30, then Second, and the side quest
// Errand. The player stands on a wide floor. A restart brings back the objects that a test puts into the stages.
class StoryTest : public CoreScene
{
protected:
    using QuestData = Game::QuestSystem::Data::QuestData;
    static constexpr const char* nothing = R"({"name": "Nothing"})";

    StoryTest() { BeginScene(); }
    // The objects in the stages 10, 20 and 30 of the quest First and of Errand.
    struct Stages
    {
        // A test that sets one of these arrays has to write all three entries. In {part, nothing,
        // nothing} the defaults no longer apply, and an entry left out would be an empty string
        // instead of the Nothing object.
        std::string first[3] = {nothing, nothing, nothing}, errand[3] = {nothing, nothing, nothing};
    };
    void AddQuests(const Stages& stages)
    {
        // PlayAnew() and Kill() pass _stages itself, in which case this assigns it to itself and
        // changes nothing.
        _stages = stages;
        const auto write = [](const std::string(&contents)[3])
        {
            std::string text;
            // For i = 1 this adds a comma and then an object named Stage 20 with contents[1] as
            // its children. An entry may hold several objects, separated by commas.
            for (int i = 0; i < 3; ++i)
                text += (i ? ", " : "") + (R"({"name": "Stage )" + std::to_string(10 * (i + 1))) +
                        R"(", "QuestStage": {}, "children": [)" + contents[i] + "]}";
            return text;
        };
        root = AddObjects(
                   R"([{"name": "Quests", "QuestsRoot": {}, "children": [
                       {"name": "First", "Quest": {"quest": "First"}, "children": [)" +
                   write(stages.first) + R"(]},
                       {"name": "Second", "Quest": {"quest": "Second"}, "children": [{"name": "Stage 10", "QuestStage": {}}]},
                       {"name": "Errand", "Quest": {"quest": "Errand"}, "children": [)" +
                   write(stages.errand) + "]}]}]")
                   .front();
        application.Run(0.1);
    }
    void PlayAnew() { PlayAnew(_stages); }
    void PlayAnew(const Stages& stages)
    {
        Find<Core::Storage::StorageModel>()->SaveChanged();
        Kill(stages);
    }
    void Kill() { Kill(_stages); } // nothing more is saved
    void Kill(const Stages& stages)
    {
        // The restart comes first, since BeginScene and AddQuests fill the new game. References
        // that a test took from a model before this point belong to the old one and must be found
        // again.
        Restart();
        BeginScene();
        AddQuests(stages);
    }

    // The path starts below root, as in "First/Stage 10/Part", and must exist, because the result
    // of Find is used unchecked.
    Ref<GameObject> At(std::string_view path) const { return root->GetTransform().Find(path)->GetGameObject(); }
    // All active stages, like "First/Stage 10, ".
    std::string There() const
    {
        std::string there;
        for (const Ref<GameObject>& quest : ChildrenOf(*root))
            for (const Ref<GameObject>& stage : ChildrenOf(*quest))
                if (stage->IsActiveInHierarchy())
                    there += quest->Name() + "/" + stage->Name() + ", ";
        return there;
    }
    void WalkTo(const Vector3& place)
    {
        // Sets him down there without a walk, slightly above the floor, and gives the game 0.2
        // seconds to notice.
        player->SetPosition(place + Vector3(0, 0.05f, 0));
        application.Run(0.2);
    }
    static Ref<QuestData> Quest(std::string_view name) { return Assets::Current().Find<QuestData>(name); }

    Ref<Sundrift::PlayerEventHandler> player;
    Ref<Game::Models::QuestsModel> quests;
    Ref<Game::Models::SideQuestsModel> sideQuests;
    Ref<GameObject> root;

private:
    static std::vector<Ref<GameObject>> ChildrenOf(const GameObject& object)
    {
        std::vector<Ref<GameObject>> children;
        for (int i = 0; i < object.GetTransform().ChildCount(); ++i)
            children.emplace_back(object.GetTransform().Child(i)->GetGameObject());
        return children;
    }
    template <class T>
    static void Change(T& asset, std::string_view text)
    {
        std::string error;
        Json::Read(
            text, [&](Fields& fields) { asset.Describe(fields); }, error);
        EXPECT_EQ(error, "");
    }
    void BeginScene()
    {
        // The three assets exist before one of them is described, so that First can name Second as
        // its next quest and the providers can list them.
        for (const char* const name : {"Second", "First", "Errand"})
            Assets::Current().FindOrMake<QuestData>(name);
        Change(
            *Quest("Second"), R"({"targetShipLevel": 2, "stages": [{"num": 10, "description": "The second quest"}]})");
        Change(
            *Quest("First"),
            R"({"nextQuest": "Second", "targetShipLevel": 1, "questItemData": "MainQuests/ChurchKeyItem", "stages": [
            {"num": 10, "description": "Go"}, {"num": 20, "description": "Search"}, {"num": 30, "description": "Build", "canUpgradeShelter": true}]})");
        Change(*Quest("Errand"), R"({"stages": [
            {"num": 10, "showPopup": false}, {"num": 20, "description": "An errand"}, {"num": 30, "description": "The errand is done"}]})");
        Change(
            *Assets::Current().Find<Game::Providers::MainQuestsProvider>("MainQuestsProvider"),
            R"({"_map": {"0": "First", "10": "Second"}})");
        Change(
            *Assets::Current().Find<Game::Providers::SideQuestsProvider>("SideQuestsProvider"),
            R"({"_map": {"0": "Errand"}})");
        LoadCoreScene(); // loaded again, with these quests
        // The floor is 1 thick and its middle lies at -0.5, so its top is at height 0.
        AddObjects(R"([
            {"name": "Floor", "position": [0, -0.5, 0], "BoxCollider": {"size": [400, 1, 400]}},
            {"name": "Mapper", "SceneInjectionMapper": {}}])");
        player = Find<Sundrift::PlayerEventHandler>();
        quests = Find<Game::Models::QuestsModel>();
        sideQuests = Find<Game::Models::SideQuestsModel>();
        player->SetPosition({0, 0.05f, 0});
        application.Run(0.5);
        const auto isErrand = [&](const auto& progress) { return progress.questData == Quest("Errand"); };
        // After a restart the saved progress may already hold Errand. It is then left alone;
        // setting it to 10 again would undo the stage that the test had reached.
        if (std::ranges::none_of(sideQuests->GetProgress(), isErrand))
            sideQuests->SetProgress({{.questData = Quest("Errand"), .stage = 10}});
        PutToolsAway();
    }

    Stages _stages;
};
