/*
 * Calls the run model directly, without keys, to check that a run switched on by the toggle
 * survives a stop until stamina is used up.
 */
#include "control/ControlTest.h"
#include "control/player/PlayerRunModel.h"
#include "vitals/stamina/PlayerStaminaModel.h"

using Game::Models::PlayerRunModel;

TEST_F(ControlTest, RunningGoesOnByItselfUntilThePlayerIsOutOfBreath)
{
    class Ear : public Object
    {
    public:
        void Hear() { ++count; }
        int count = 0;
    } ear;
    const Ref<PlayerRunModel> run = Find<PlayerRunModel>();
    run->OnChangeIsRun.Add(&ear, &Ear::Hear);
    run->RunStart();
    run->RunStart();
    // The second start changes nothing and raises no event.
    EXPECT_EQ(ear.count, 1);
    run->RunToggleActive();
    run->RunStop();
    application.RunFrame();
    EXPECT_TRUE(run->IsRun());
    // Two more changes, off and on again, since the toggle outlasts the stop.
    EXPECT_EQ(ear.count, 3);

    const Ref<Game::Models::PlayerStaminaModel> stamina = Find<Game::Models::PlayerStaminaModel>();
    stamina->AdjustStamina(-stamina->Stamina());
    // Without stamina the stop clears the toggle too, so nothing restarts the run in the following
    // second.
    run->RunStop();
    EXPECT_FALSE(run->IsRunToggle());
    application.Run(1);
    EXPECT_FALSE(run->IsRun());
}
