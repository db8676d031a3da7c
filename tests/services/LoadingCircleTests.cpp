/*
 * Checks that the loading circle stops the game's time while it is shown, and that closing it
 * brings back the earlier time scale and asks for one connection check. The button to close it
 * must appear only after the wait set in the view model, counted from the latest showing.
 */
#include "core/CoreScene.h"
#include "core/ids/ViewConfigID.h"
#include "services/online/LoadingCircle.h"
#include "services/online/NetworkModel.h"
#include "ui/views/ViewsSystem.h"

using namespace Game::Models;
using namespace Game::Views;

namespace
{
class Counter : public Object
{
public:
    void Count() { ++count; }
    int count = 0;
};
} // namespace

TEST_F(CoreScene, TheLoadingCircleHoldsTimeUntilThePlayerGivesUp)
{
    const Ref<ViewsSystem> views = ViewsSystem::Instance();
    application.RunFrame(0); // the HUD appears, and asks for the circle as well
    Counter checks;
    Find<NetworkModel>()->OnCheckConnection.Add(&checks, &Counter::Count);
    // A scale other than 1 shows that closing restores the old value instead of setting a fixed
    // one.
    Time::SetTimeScale(0.5f);

    const Ref<LoadingCircleView> view = views->Show<LoadingCircleView>(ViewConfigID::LoadingCircle);
    EXPECT_EQ(Time::TimeScale(), 0);
    const float wait = Find<LoadingCircleViewModel>()->ButtonAppearTime();
    // The scale is 0 by now, so the wait has to be counted in unscaled time. The two runs end 0.1
    // seconds before and after the moment.
    application.Run(wait - 0.1f);
    EXPECT_FALSE(view->CloseButton()->IsActiveSelf());
    application.Run(0.2f);
    EXPECT_TRUE(view->CloseButton()->IsActiveSelf());
    view->OnClose();
    EXPECT_EQ(Time::TimeScale(), 0.5f);
    EXPECT_EQ(checks.count, 1);

    // When it is hidden early and shown again, the time until its button appears starts again.
    views->Show<LoadingCircleView>(ViewConfigID::LoadingCircle);
    application.Run(wait - 0.1f);
    views->Hide(view);
    views->Show<LoadingCircleView>(ViewConfigID::LoadingCircle);
    application.Run(0.2f);
    EXPECT_FALSE(view->CloseButton()->IsActiveSelf());
}
