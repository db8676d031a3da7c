/*
 * Places creatures around a player who stands still and checks which of them get a token, with
 * what words and sprite, and when it goes away. Each test creates its creatures, runs some frames
 * and reads the tokens model, where a hostile creature shows as a warning and a calm one as a paw.
 * The tests with several cases remove each creature before the next, because they count all tokens
 * and not just those of one creature.
 */
#include "control/ControlTest.h"
#include "core/ids/LocalizationLanguageID.h"
#include "creatures/enemies/EnemyContext.h"
#include "creatures/health/CreatureHealthBar.h"
#include "creatures/health/EnemyHealthModel.h"
#include "engine/math/Math.h"
#include "engine/scene/Template.h"
#include "ui/localization/LocalizationModel.h"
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
    // Turns the creature towards the origin, where the player stands, and leaves out the height so
    // that it stays upright: at {0, 0, 5} it faces {0, 0, -5}. The position must lie away from the
    // origin on the ground, or no direction is left.
    static Ref<GameObject> Make(const char* kind, const Vector3& position)
    {
        return Instantiate(
            Assets::Current().FindTemplate(kind), position, Math::LookRotation(-position * Vector3(1, 0, 1)));
    }
    const Ref<TokensModel> tokens = Find<TokensModel>();
};
} // namespace

TEST_F(AttackerMarks, ShowWhoComesBeforeItStrikes)
{
    for (const char* const kind : {"zombie_base", "crab_normal", "wolf", "skeleton_archer", "boar"})
        for (const float side : {-1.0f, 1.0f})
        {
            SCOPED_TRACE(testing::Message() << kind << (side > 0 ? " ahead" : " behind"));
            const Ref<GameObject> enemy = Make(kind, {0, 0, side * 5});
            bool isMarked = false; // before the first blow
            // Ends with the first lost health or after 300 frames. The mark is read before each
            // frame runs, so one that appears only together with the blow does not count.
            for (int frame = 0; frame < 300 && Find<PlayerHealthModel>()->Health() == 100; ++frame)
            {
                isMarked = isMarked || tokens->TokensCount() > 0;
                application.RunFrame();
            }
            EXPECT_TRUE(isMarked);
            enemy->GetComponent<EnemyHealthModel>()->SetHealth(0);
            application.Run(0.1);
            EXPECT_EQ(tokens->TokensCount(), 0);
            DestroyNow(enemy);
            // The loop above runs only while the health is exactly 100, so the next pass needs it
            // restored.
            Find<PlayerHealthModel>()->SetHealth(100);
        }
}

// Each stands there calmly, and the player looks at it.
TEST_F(AttackerMarks, NameTheFoeAtTheDotAndTellWhetherItAttacks)
{
    const auto peaceful = [](const GameObject& creature)
    { creature.GetComponent<AI::Arborix::EnemyContext>()->SetHaveRightToAttackPlayer(false); };
    const auto afraid = [](const GameObject& creature)
    { creature.GetComponent<AI::Arborix::EnemyContext>()->SetAfraidPlayer(true); };
    // Words of null mean that no token is expected. The last two fields have defaults, so unmarked
    // creatures need just a kind, and a null function leaves the creature as it is.
    const struct
    {
        const char* kind;
        const char* words; // none if it isn't marked
        const char* sprite = "";
        void (*calm)(const GameObject&) = nullptr;
    } cases[] = {
        {"zombie_base", "zombie", "warning"},
        {"skeleton_archer", "skeleton archer", "warning"},
        {"animal_bear", "bear", "warning"},
        {"SailorBesieger", "skeleton", "paw", peaceful}, // fights others of its kind
        {"SailorBesieger", "skeleton", "paw", afraid},
        {"Neighbour", nullptr},
        {"animal_chicken", nullptr}};
    for (const auto& [kind, words, sprite, calm] : cases)
    {
        SCOPED_TRACE(kind);
        const Ref<GameObject> creature = Make(kind, {0, 0, 18});
        // Make has turned it towards the player; this turns it away again, so that it is marked
        // for being looked at and not for coming at him.
        creature->GetTransform().SetRotation(Math::LookRotation({0, 0, 1}));
        if (calm)
            calm(*creature);
        application.Run(0.3);
        ASSERT_EQ(tokens->TokensCount(), words ? 1 : 0);
        if (words)
        {
            EXPECT_EQ(tokens->Tokens().front().words, words);
            EXPECT_EQ(tokens->Config(tokens->Tokens().front()).sprite, sprite);
        }
        // This is about 27 degrees off the line of sight, so being visible is not enough to keep
        // the name.
        creature->GetTransform().SetPosition({8, 0, 16}); // still in the picture
        application.Run(0.3);
        EXPECT_EQ(tokens->TokensCount(), 0);
        DestroyNow(creature);
    }
}

TEST_F(AttackerMarks, ASleeperIsNamedWhileThePlayerLooksAtIt)
{
    AddObjects(R"([{"Slumber": {}, "position": [0, 0, 1.4], "children": [{"template": "zombie_base"}]}])");
    application.Run(1);
    ASSERT_EQ(tokens->TokensCount(), 1);
    EXPECT_EQ(tokens->Tokens().front().words, "zombie");
    EXPECT_EQ(tokens->Config(tokens->Tokens().front()).sprite, "paw");
    // The token already exists when the language changes, so its words have to be renewed while it
    // is shown; the German word differs only in its capital.
    Find<LocalizationModel>()->SetLanguage(LocalizationLanguageID::German);
    application.RunFrame();
    EXPECT_EQ(tokens->Tokens().front().words, "Zombie");
    // The player steps past the sleeper at z = 1.4 and still looks along z, so it is now behind
    // him.
    player->SetPosition({0, 0.05f, 3});
    application.Run(1);
    EXPECT_EQ(tokens->TokensCount(), 0);
}

TEST_F(AttackerMarks, WhomATaskMarksHasNoSecondSign)
{
    const Ref<GameObject> guard = Make("zombie_base", {0, 0, 8});
    // The mark is attached before the first frame, so the guard, which faces the player and would
    // earn a sign by itself, must not add a second.
    Controllers::PutAboveHealthBar(Assets::Current().FindTemplate("EnemyMark"), *guard);
    application.Run(0.3);
    EXPECT_EQ(tokens->TokensCount(), 1);
}
