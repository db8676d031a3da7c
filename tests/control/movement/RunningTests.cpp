/*
 * Drives the player with key presses and stepped time, and checks how running changes speed,
 * stamina, the screen button and the sounds of steps. The fixture turns two running records into
 * measurements: the player's place before and after a run gives the way covered, and the list of
 * played sounds, read on from a remembered index, gives the steps since the last call. Both count
 * from the moment of the call, so the tests first let a new pace settle and often call Steps once
 * just to drop the sounds of that time.
 */
#include "control/ControlTest.h"
#include "control/player/PlayerMovementModel.h"
#include "control/player/PlayerRunModel.h"
#include "core/ids/ViewConfigID.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/ui/Image.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/stamina/PlayerStaminaModel.h"

using namespace Game::Models;

namespace
{
class Running : public ControlTest
{
protected:
    // How many metres the player advances in so many seconds.
    float Way(double seconds)
    {
        // Measured in a straight line between the two places, so a turn on the way would make the
        // result smaller than the path walked.
        const Vector3 from = Place();
        application.Run(seconds);
        return glm::distance(from, Place());
    }
    // The sounds of steps since the last call, without their numbers.
    std::vector<std::string> Steps()
    {
        std::vector<std::string> steps;
        const std::vector<PlayedSound>& sounds = Audio::Current().Sounds();
        // Starts where the last call ended. A matching name must also contain "Player", as substr
        // throws if the start is npos. The length leaves out the last two characters:
        // "PlayerFootstep_3" would become "PlayerFootstep", so that all variants of a sound
        // compare equal.
        for (std::size_t i = _heard; i < sounds.size(); ++i)
            if (const std::string name = sounds[i].clip->Name();
                name.find("Step") != name.npos || name.find("step") != name.npos || name.find("Swim") != name.npos)
                steps.push_back(name.substr(name.find("Player"), name.size() - name.find("Player") - 2));
        _heard = sounds.size();
        return steps;
    }

    Ref<PlayerRunModel> run = Find<PlayerRunModel>();
    Ref<PlayerStaminaModel> stamina = Find<PlayerStaminaModel>();

private:
    std::size_t _heard = 0;
};
} // namespace

TEST_F(Running, TheKeyMakesThePlayerFasterUntilTheyAreOutOfBreath)
{
    Press(Key::W);
    application.Run(1);
    // The baseline is taken after a second of walking, so that the start from standing doesn't
    // lower it.
    const float usual = Way(1);
    EXPECT_EQ(stamina->Stamina(), 100);
    Press(Key::LeftShift);
    application.Run(1);
    EXPECT_GT(Way(1), 1.25f * usual);
    // Two seconds of running, one in Run and one in Way, cost about 10 of the 100 points.
    EXPECT_NEAR(stamina->Stamina(), 90, 1);
    Release(Key::LeftShift);
    application.Run(2);
    EXPECT_NEAR(Way(1), usual, 0.1f);
    EXPECT_EQ(stamina->Stamina(), 100);

    Press(Key::LeftShift);
    application.Run(1);
    // AdjustStamina takes a difference, so this leaves exactly 1: at 95 it adds -94. The rest is
    // used up within the next second, after which stamina rises again although the key is down.
    stamina->AdjustStamina(1 - stamina->Stamina());
    application.Run(1);
    EXPECT_FALSE(run->IsRun()); // the key is still held
    EXPECT_GT(stamina->Stamina(), 1);
    // Running starts again only with a new press, and the frame between release and press lets the
    // game see the key as up.
    Release(Key::LeftShift);
    application.RunFrame();
    Press(Key::LeftShift);
    application.RunFrame();
    EXPECT_TRUE(run->IsRun());
}

TEST_F(Running, OnTheScreenAButtonSwitchesItOnAndStandingOff)
{
    const auto views = [](ViewConfigID id) { return Game::Views::ViewsSystem::Instance()->ActiveViews().at(id); };
    // The hidden button is still listed among the active views; at() would throw if it weren't.
    const Ref<Component> button(&dynamic_cast<Component&>(*views(ViewConfigID::RunButton).at(0)));
    Click(button); // hidden while the player uses keys
    EXPECT_FALSE(run->IsRun());
    input->SetMobileInput(true);
    application.RunFrame();
    Press(Key::W);
    Click(button);
    EXPECT_EQ(button->GetComponent<Image>()->Sprite(), "button-on");
    application.Run(3);
    EXPECT_TRUE(run->IsRun());
    Click(button);
    EXPECT_FALSE(run->IsRun());
    Click(button);
    // The button's run outlasts one second of standing but not two and a half, so the limit lies
    // between the two.
    Release(Key::W);
    application.Run(1);
    EXPECT_TRUE(run->IsRun()); // only a short rest
    application.Run(1.5);
    EXPECT_FALSE(run->IsRun() || run->IsRunToggle());
    EXPECT_EQ(button->GetComponent<Image>()->Sprite(), "button-off");
}

TEST_F(Running, EachStepIsHeardAsTheGroundIs)
{
    Press(Key::W);
    application.Run(1);
    Steps();
    float way = Way(4);
    std::vector<std::string> steps = Steps();
    // One step for each 1.7 metres: a way of 17 metres gives 10 steps, and 8 to 12 pass. The
    // margin covers the parts of a step at both ends.
    EXPECT_NEAR(static_cast<float>(steps.size()), way / 1.7f, 2);
    EXPECT_EQ(std::ranges::count(steps, "PlayerFootstep"), steps.size());

    Press(Key::LeftShift);
    application.Run(1);
    Steps();
    way = Way(4);
    // Running steps are longer, 2 metres each.
    EXPECT_NEAR(static_cast<float>(Steps().size()), way / 2, 2);
    Release(Key::LeftShift);

    const Ref<PlayerMovementModel> movement = Find<PlayerMovementModel>();
    // Subtracting the initial level makes the sum of level and offset 0.3 - 1.05 = -0.75, whatever
    // level the scene starts with.
    movement->ChangeWaterOffset(0.3f - 1.05f - movement->InitWaterLevel()); // up to the knees
    application.Run(0.5);
    Steps();
    application.Run(2);
    steps = Steps();
    EXPECT_GT(steps.size(), 3u);
    EXPECT_EQ(std::ranges::count(steps, "PlayerStepWater"), steps.size());

    // Here the sum is 3, deep enough that every sound must be one of swimming.
    movement->ChangeWaterOffset(3 - movement->InitWaterLevel());
    application.Run(2);
    Steps();
    application.Run(3);
    steps = Steps();
    EXPECT_GT(steps.size(), 1u);
    EXPECT_EQ(std::ranges::count(steps, "PlayerSwim"), steps.size());

    movement->ChangeWaterOffset(-5);
    // Puts the tutorial back to its first step. W has been down since the start of the test, so
    // the silence doesn't come from a released key.
    const Ref<TutorialModel> tutorial = Find<TutorialModel>();
    tutorial->SetIsStart(true);
    tutorial->SetIsComplete(false);
    tutorial->SetStep(0);
    application.Run(1);
    Steps();
    application.Run(2);
    EXPECT_TRUE(Steps().empty()); // before the first lesson
}
