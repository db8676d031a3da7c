/*
 * Gives Game::ScriptedHands deeds written as text and checks what comes of them. The refusal test
 * expects the constructor to throw; the next one plays deeds without stepping the game and
 * searches the log. The others use Do, which plays the hands and then steps the game.
 */
#include "control/ControlTest.h"
#include "core/ids/ViewConfigID.h"
#include "core/IHealth.h"
#include "game/ScriptedHands.h"
#include "quests/puzzles/Triggers.h"
#include "ui/views/ViewsSystem.h"

namespace
{
class ScriptedPlayer : public ControlTest
{
protected:
    // Ends with the script or at the time limit, whichever comes first, and doesn't tell which, so
    // tests check the scene afterwards.
    void Do(
        std::string_view deed, double seconds, const std::function<void()>& inEachFrame = [] {})
    {
        constexpr float frame = 1.0f / 60;
        Game::ScriptedHands hands(deed);
        for (double time = 0; time < seconds && hands.Play(frame); time += frame)
        {
            application.RunFrame(frame);
            inEachFrame();
        }
    }
};
} // namespace

TEST(ScriptedHands, ADeedThatLacksSomethingIsRefused)
{
    for (const char* deed : {"rest", "fight x", "use", "carry Wood", "stage 10"})
        EXPECT_THROW(Game::ScriptedHands(deed, nullptr), std::invalid_argument) << deed;
}

TEST_F(ControlTest, AScriptFailsOverUnknownThingsButNotOverUsedUpOnes)
{
    // Each deed gets new hands, and this set is what is handed on from one to the next.
    std::set<std::string> found;
    const auto fails = [&](const std::string& deed)
    {
        Game::ScriptedHands hands(deed, &found);
        while (hands.Play(0.5f))
            continue;
        // Nothing here clears the log, so the deed is part of the text sought: a failure of "hit
        // Rock" can't count for "hit Tree".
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

TEST_F(ScriptedPlayer, ABlowThatMissesIsStruckAgain)
{
    const auto bell = AddObjects(R"([{
        "name": "Bell", "position": [0, 0, 4], "BoxCollider": {"center": [0, 1, 0], "size": [1, 1.6, 1]},
        "DamageableButtonTrigger": {"buttonTransform": "."}}])")
                          .front();
    bool hasMissed = false;
    Do("hit Bell", 20,
       [&]
       {
           // The order matters: exchange runs only in a frame with a tap, so the bell jumps aside
           // once, and hasMissed proves that a blow was tried.
           if (input->AttackTap() && !std::exchange(hasMissed, true))
               bell->GetTransform().SetPosition({8, 0, 0});
       });
    EXPECT_TRUE(hasMissed);
    EXPECT_TRUE(bell->GetComponent<Game::Puzzles::TriggerBase>()->IsActive());
}

TEST_F(ScriptedPlayer, TakesTheWayHomeThoughAnEnemyIsNear)
{
    AddObjects(
        R"([{"template": "zombie_base", "position": [0, 0, 2], "children": [{"name": "Mind", "active": false}]}])");
    const Ref<Game::Views::ViewsSystem> views = Game::Views::ViewsSystem::Instance();
    views->Show(ViewConfigID::TeleporHomeConfig);
    Do("home", 10);
    EXPECT_FALSE(views->IsShow(ViewConfigID::TeleporHomeConfig));
}

TEST_F(ScriptedPlayer, AnArcherDoesntFleeFromFasterEnemies)
{
    Do("carry hand 1 weapon_bow_hunting 1 medical_bottle_middle 5", 1);
    Tap(Key::Digit2);
    const auto wolves = AddObjects(R"([
        {"template": "wolf", "position": [0, 0, 14]}, {"template": "wolf", "position": [9, 0, 9]}, {"template": "wolf", "position": [-9, 0, 9]}])");
    float farthest = 0;
    // Keeps the greatest distance from the origin, as the place at the end wouldn't show a flight
    // and return.
    Do("shoot 60", 90, [&] { farthest = std::max(farthest, glm::length(Place())); });
    for (const auto& wolf : wolves)
        EXPECT_TRUE(wolf->GetComponent<IHealth>()->IsDead());
    EXPECT_LT(farthest, 40);
}
