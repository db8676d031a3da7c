#include "base/village/crew/Crew.h"
#include "core/CoreScene.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneEvent.h"
#include "quests/map/Quest.h"
#include "quests/triggers/QuestTrigger.h"
#include "story/quests/data/QuestData.h"
#include "story/quests/QuestsModel.h"
#include "story/tutorial/TutorialModel.h"
#include "world/markers/TokensModel.h"

#include <set>

using namespace Game;
using namespace Game::QuestSystem;

// Walks the story as it is written, from stage to stage: each leads on, and the player can get to where it does.
TEST_F(CoreScene, EachStageOfTheStoryLeadsOnAndCanBeReached)
{
    std::set<std::pair<std::string, int>> leadsOn;
    std::set<std::string> inTheWorld;
    for (const char* scene : {"MainIsland", "Church"})
    {
        application.Scenes().Load(scene, LoadMode::Additive);
        application.Run(0.1);
        if (const Ref<GameObject> lock = application.Scenes().FindByName("Portal/Lock"))
            lock->SetActive(false); // opened by the story
        application.Run(0.1);
        Navigation& navigation = Navigation::Current();
        const auto start =
            navigation.SamplePosition(application.Scenes().FindByName("Arrival/Start")->GetTransform().Position(), 5);
        const auto& roots = application.Scenes().Find(scene)->Roots();
        const auto found = std::ranges::find_if(roots, [](const auto& root) { return root->Name() == "Quests"; });
        ASSERT_NE(found, roots.end());
        const Transform& quests = (*found)->GetTransform();
        for (int i = 0; i < quests.ChildCount(); ++i)
        {
            const Transform& stages = *quests.Child(i);
            const auto& data = *stages.GetGameObject().GetComponent<Map::Quest>()->Data();
            inTheWorld.insert(data.Name());
            ASSERT_EQ(stages.ChildCount(), static_cast<int>(data.stages.size())) << data.Name() << " in " << scene;
            for (int k = 0; k < stages.ChildCount(); ++k)
            {
                const GameObject& stage = stages.Child(k)->GetGameObject();
                const int number = data.stages[static_cast<std::size_t>(k)].num;
                EXPECT_EQ(stage.Name(), std::to_string(number)) << data.Name() << " in " << scene;
                for (const auto& trigger : stage.GetComponentsInChildren<Map::Triggers::QuestTriggerBase>(true))
                {
                    leadsOn.emplace(data.Name(), number);
                    if (!trigger->GetGameObject().GetComponent<Collider>() || data.Name() == "Waterfall")
                        continue; // it is no place, or one swims there
                    const Vector3 place = trigger->GetTransform().Position();
                    NavMeshPath path;
                    navigation.CalculatePath(*start, navigation.SamplePosition(place, 6).value_or(place), path);
                    ASSERT_FALSE(path.corners.empty());
                    const Vector3 end = path.corners.back();
                    EXPECT_LT(std::hypot(end.x - place.x, end.z - place.z), 3.5f)
                        << "no way to " << data.Name() << ", " << number << ", " << trigger->Name();
                }
            }
        }
        application.Scenes().Unload(application.Scenes().Find(scene));
        application.Run(0.1);
    }

    // The main line: a quest for each level of the ship, which only the last stage of each lets grow.
    int chapter = 0;
    for (Ref<Data::QuestData> quest = Assets::Current().Find<Data::QuestData>("MainQuests/Wreck"); quest;
         quest = quest->NextQuest(), ++chapter)
    {
        EXPECT_TRUE(inTheWorld.contains(quest->Name())) << quest->Name();
        EXPECT_EQ(quest->TargetShipLevel(), std::min(chapter + 1, 11)) << quest->Name();
        for (const Data::StageData& stage : quest->stages)
        {
            const bool isLast = &stage == &quest->stages.back();
            EXPECT_EQ(leadsOn.contains({quest->Name(), stage.num}), !isLast || chapter < 11)
                << quest->Name() << ", " << stage.num;
            EXPECT_EQ(stage.canUpgradeShelter, chapter == 0 || (isLast && chapter < 11))
                << quest->Name() << ", " << stage.num;
        }
    }
    EXPECT_EQ(chapter, 12);
}

TEST_F(CoreScene, AFreedFriendWalksHomeAndArrives)
{
    application.Scenes().Load("MainIsland", LoadMode::Additive);
    application.Run(0.1);
    const auto& roots = application.Scenes().Find("MainIsland")->Roots();
    const auto quests = std::ranges::find_if(roots, [](const auto& root) { return root->Name() == "Quests"; });
    const Ref<GameObject> stage = (*quests)->GetTransform().Find("Rescue/10")->GetGameObject();
    const Transform& friendly = *stage->GetTransform().Find("Friend");
    BoundCall{stage, "NPCSendOnBase", "Send", {}}();
    const auto crew = Find<Models::CrewModel>();
    float walked = 0;
    for (int second = 0; second < 200 && crew->AnyMemberInTravel(); ++second)
    {
        const Vector3 before = friendly.Position();
        application.Run(1);
        walked = glm::distance(friendly.Position(), before);
        ASSERT_TRUE(walked > 1 || !crew->AnyMemberInTravel())
            << "he stands at " << testing::PrintToString(friendly.Position());
    }
    EXPECT_FALSE(crew->AnyMemberInTravel());
}

TEST_F(CoreScene, AStageInTheChurchShowsAWayAlsoToWhoHasNoKey)
{
    Find<Models::TutorialModel>()->CompleteTutorial();
    application.Scenes().Load("Church", LoadMode::Additive);
    application.Run(0.1);
    const auto quests = Find<Models::QuestsModel>();
    const Ref<Data::QuestData> anchor = quests->GetQuest(70);
    for (const Data::StageData& stage : anchor->stages)
    {
        quests->ActivateQuest(anchor, stage.num);
        application.Run(0.5);
        EXPECT_FALSE(Find<Models::TokensModel>()->Tokens().empty()) << stage.num;
    }
}

TEST_F(CoreScene, ThePirateLeapsFartherThanAnybodyStrikesHisPalm)
{
    application.Scenes().Load("MainIsland", LoadMode::Additive);
    application.Run(0.1);
    const auto& roots = application.Scenes().Find("MainIsland")->Roots();
    const auto quests = std::ranges::find_if(roots, [](const auto& root) { return root->Name() == "Quests"; });
    const Ref<Transform> quest = (*quests)->GetTransform().Find("PirateOnTree");
    quest->GetGameObject().SetActive(true);
    quest->Find("30")->GetGameObject().SetActive(true);
    application.Run(2.5);
    constexpr float longestBlow = 3.5f, trunk = 0.5f, player = 0.3f;
    const Vector3 palm = quest->Find("20/Trunk")->Position();
    for (const char* const pirate : {"30/Palm/Jumps", "30/Friend"})
    {
        const Vector3 away = quest->Find(pirate)->Position() - palm;
        EXPECT_GT(std::hypot(away.x, away.z), longestBlow + trunk + player) << pirate;
    }
}
