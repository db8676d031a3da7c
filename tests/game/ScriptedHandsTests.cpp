#include "control/ControlTest.h"
#include "game/ScriptedHands.h"

TEST(ScriptedHands, ADeedThatLacksSomethingIsRefused)
{
    for (const char* deed : {"rest", "fight x", "use", "carry Wood", "stage 10"})
        EXPECT_THROW(Game::ScriptedHands(deed, nullptr), std::invalid_argument) << deed;
}

TEST_F(ControlTest, AScriptFailsOverWhatNeverWasThereAndNotOverWhatIsUsedUp)
{
    std::set<std::string> found;
    const auto fails = [&](const std::string& deed)
    {
        Game::ScriptedHands hands(deed, &found);
        while (hands.Play(0.5f))
            continue;
        return log.Contains("The script can't " + deed);
    };
    for (const char* deed : {"use Quests/Nonsense/x", "hit Rock", "miss Rock"})
        EXPECT_TRUE(fails(deed)) << deed;

    const auto tree = AddObjects(R"([{"name": "Tree"}])").front();
    EXPECT_FALSE(fails("see Tree"));
    DestroyNow(tree);
    for (const char* deed : {"use Tree", "hit Tree", "miss Tree"})
        EXPECT_FALSE(fails(deed)) << deed;
}
