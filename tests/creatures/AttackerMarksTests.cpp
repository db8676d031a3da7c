#include "control/ControlTest.h"
#include "creatures/enemies/EnemyContext.h"
#include "creatures/health/CreatureHealthBar.h"
#include "creatures/health/EnemyHealthModel.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/scene/Template.h"
#include "engine/ui/Label.h"
#include "vitals/death/DeathViews.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/markers/TokensModel.h"

using namespace Game;
using namespace Game::Models;

namespace
{
// The player stands still and looks ahead, along z.
class AttackerMarks : public ControlTest
{
protected:
    static Ref<GameObject> Make(const char* kind, const Vector3& position)
    {
        return Instantiate(
            Assets::Current().FindTemplate(kind), position, Math::LookRotation(-position * Vector3(1, 0, 1)));
    }
    std::string WordsAfterBlow() // empty if none falls
    {
        const auto health = Find<PlayerHealthModel>();
        const float before = health->Health();
        for (int frame = 0; frame < 900 && health->Health() == before; ++frame)
            application.RunFrame();
        for (const TokenData& token : Find<TokensModel>()->Tokens())
            if (!token.words.empty())
                return token.words;
        return "";
    }
    const Ref<TokensModel> tokens = Find<TokensModel>();
};
} // namespace

TEST_F(AttackerMarks, ShowWhoComesBeforeItStrikes)
{
    for (const char* const kind : {"zombie_base", "crab_normal", "wolf", "skeleton_archer"})
        for (const float side : {-1.0f, 1.0f})
        {
            SCOPED_TRACE(testing::Message() << kind << (side > 0 ? " ahead" : " behind"));
            const Ref<GameObject> enemy = Make(kind, {0, 0, side * 5});
            const auto health = enemy->GetComponent<EnemyHealthModel>();
            bool isMarked = false; // before the first blow
            for (int frame = 0; frame < 300 && Find<PlayerHealthModel>()->Health() == 100; ++frame)
            {
                isMarked = isMarked || tokens->TokensCount() > 0;
                application.RunFrame();
            }
            EXPECT_TRUE(isMarked);
            health->SetHealth(0);
            DestroyNow(enemy);
            application.Run(4);
            EXPECT_EQ(tokens->TokensCount(), 0);
            Find<PlayerHealthModel>()->SetHealth(100);
        }
}

TEST_F(AttackerMarks, WarnOfThoseWhoHaveNotNoticedHimButNotOfThePeaceful)
{
    const struct
    {
        const char* kind;
        bool isPeaceful;
        const char* words; // none if it isn't marked
    } cases[] = {
        {"zombie_base", false, "zombie"},
        {"skeleton_archer", false, "skeleton archer"},
        {"SailorBesieger", true, nullptr}, // fights others of its kind
        {"Neighbour", false, nullptr},
        {"animal_chicken", false, nullptr}};
    for (const auto& [kind, isPeaceful, words] : cases)
    {
        SCOPED_TRACE(kind);
        const Ref<GameObject> creature = Make(kind, {0, 0, 18});
        creature->GetTransform().SetRotation(Math::LookRotation({0, 0, 1}));
        if (isPeaceful)
            creature->GetComponent<AI::Arborix::EnemyContext>()->SetHaveRightToAttackPlayer(false);
        application.Run(0.3);
        ASSERT_EQ(tokens->TokensCount(), words ? 1 : 0);
        if (words)
        {
            EXPECT_EQ(tokens->Tokens().front().words, words);
            EXPECT_EQ(tokens->Config(tokens->Tokens().front()).sprite, "warning");
        }
        DestroyNow(creature);
        application.Run(4);
    }
}

TEST_F(AttackerMarks, TellWhoHasStruckAndHowHard)
{
    const std::pair<const char*, const char*> kinds[] = {
        {"zombie_base", "-12  zombie"},
        {"animal_boar", "-14  boar"}, // has a marker of its own
        {"skeleton_archer", "-12  skeleton archer"},
        {"skeleton_kamikadze", "exploding skeleton"}}; // is no more by then
    for (const auto& [kind, words] : kinds)
    {
        SCOPED_TRACE(kind);
        Find<PlayerHealthModel>()->SetHealth(100);
        const Ref<GameObject> enemy = Make(kind, {0, 0, -5});
        EXPECT_THAT(WordsAfterBlow(), testing::HasSubstr(words));
        DestroyNow(enemy);
        application.Run(4);
        EXPECT_EQ(tokens->TokensCount(), 0);
    }
}

TEST_F(AttackerMarks, ASleeperIsNamedWhileThePlayerLooksAtIt)
{
    const auto post =
        AddObjects(R"([{"Slumber": {}, "position": [0, 0, 1.4], "children": [{"template": "zombie_base"}]}])").front();
    application.Run(1);
    ASSERT_EQ(tokens->TokensCount(), 1);
    EXPECT_EQ(tokens->Tokens().begin()->words, "zombie");
    player->SetPosition({0, 0.05f, -9});
    application.Run(4);
    EXPECT_EQ(tokens->TokensCount(), 0);
}

TEST_F(AttackerMarks, SayWhoIsAfraidOfThePlayer)
{
    for (const bool isAfraid : {true, false})
    {
        const Ref<GameObject> sailor = Make("SailorBesieger", {0, 0, 8});
        sailor->GetComponent<AI::Arborix::EnemyContext>()->SetAfraidPlayer(isAfraid);
        const auto legs = sailor->GetComponent<NavMeshAgent>();
        legs->SetEnabled(false);
        legs->SetVelocity({0, 0, 1.2f});
        application.Run(0.5);
        EXPECT_EQ(tokens->TokensCount(), 0) << "he only strolls about";
        legs->SetVelocity({0, 0, 3});
        application.Run(0.2);
        ASSERT_EQ(tokens->TokensCount(), isAfraid ? 1 : 0);
        if (isAfraid)
        {
            EXPECT_EQ(tokens->Tokens().front().words, "skeleton: afraid of you. Let it run");
            AddObjects(R"([{"layer": "Scenery", "position": [0, 0, 5], "BoxCollider": {"size": [12, 8, 0.2]}}])");
            application.Run(1.5);
            EXPECT_EQ(tokens->TokensCount(), 0) << "nobody is in sight";
        }
        DestroyNow(sailor);
        application.Run(2);
        EXPECT_EQ(tokens->TokensCount(), 0);
    }
}

TEST_F(AttackerMarks, NobodyIsToldToLetAThiefRunWhomATaskMarks)
{
    const Ref<GameObject> thief = Make("crab_normal_chestbody", {0, 0, 8});
    Controllers::PutAboveHealthBar(Assets::Current().FindTemplate("EnemyMark"), *thief);
    thief->GetComponent<AI::Arborix::EnemyContext>()->SetAfraidPlayer(true);
    const auto legs = thief->GetComponent<NavMeshAgent>();
    legs->SetEnabled(false);
    legs->SetVelocity({0, 0, 3});
    application.Run(0.3);
    ASSERT_EQ(tokens->TokensCount(), 1);
    EXPECT_EQ(tokens->Tokens().front().words, "");
}

TEST_F(AttackerMarks, ABeastsMarkerWarnsInRedOnlyOnceItAttacks)
{
    for (const char* const kind : {"boar", "animal_bear"})
        for (const auto& [away, isRed] : {std::pair(13.0f, false), {5.0f, true}})
        {
            const Ref<GameObject> beast = Make(kind, {0, 0, away});
            application.Run(away > 10 ? 0.5 : 4);
            ASSERT_EQ(tokens->TokensCount(), 1) << kind;
            const TokenData& token = tokens->Tokens().front();
            EXPECT_EQ(tokens->Config(token).sprite == "warning", isRed) << kind << " " << away;
            EXPECT_EQ(token.words.find("attacks if you come closer") == std::string::npos, isRed) << token.words;
            DestroyNow(beast);
            application.Run(2);
            Find<PlayerHealthModel>()->SetHealth(100);
        }
}

TEST_F(AttackerMarks, ABeastSaysThatItAttacksAlsoWhileAnotherFoeIsNamed)
{
    const Ref<GameObject> zombie = Make("zombie_base", {-5, 0, 18});
    zombie->GetTransform().SetRotation(Math::LookRotation({0, 0, 1}));
    application.Run(0.3);
    for (const float side : {2.0f, 5.0f})
        Make("boar", {side, 0, 13})->GetTransform().SetRotation(Math::LookRotation({0, 0, 1}));
    application.Run(0.5);
    std::vector<std::string> told;
    for (const TokenData& token : tokens->Tokens())
        if (!token.words.empty())
            told.push_back(token.words);
    EXPECT_THAT(told, testing::UnorderedElementsAre("zombie", "boar: attacks if you come closer"));
}

TEST_F(AttackerMarks, TheDeadAreToldThatTheyWereSurprised)
{
    for (const float side : {1.0f, -1.0f})
    {
        Find<PlayerHealthModel>()->SetHealth(1);
        const Ref<GameObject> zombie = Make("zombie_base", {0, 0, side * 2});
        EXPECT_NE(WordsAfterBlow(), "");
        application.Run(0.5);
        const auto screen = SceneManager::Current().FindObjectOfType<Views::DeathPlayerView>();
        ASSERT_TRUE(screen);
        const std::string advice = screen->GetTransform().Find("Advice")->GetComponent<Label>()->GetText();
        EXPECT_EQ(advice.find("from behind") != std::string::npos, side < 0) << advice;
        screen->OnGold();
        application.Run(15);
        DestroyNow(zombie);
    }
}
