/*
 * Checks that the popup about construction holds the player back until its news has been read. The
 * single test shows the popup, lets simulated time pass, presses the news button and then the
 * begin button, and reads the outcome from the view system and the building model.
 */
#include "core/ids/ViewConfigID.h"
#include "tutorial/lessons/ConstructionLessonViews.h"

#include "base/building/ConstructionTest.h"
#include "engine/ui/Selectable.h"
#include "ui/views/ViewsSystem.h"

using namespace Game::Models;

namespace
{
class ConstructionLessons : public ConstructionTest
{
};
} // namespace

TEST_F(ConstructionLessons, NewsAboutBuildingAreReadBeforeItBegins)
{
    const auto views = Game::Views::ViewsSystem::Instance();
    const auto building = Find<BuildingModeModel>();
    const auto popup = views->Show<Game::Views::ConstructionInfoPopupView>(ViewConfigID::ConstructionInfoPopupView);
    application.Run(0.2);
    const auto child = [&](const char* path) -> GameObject&
    { return popup->GetTransform().Find(path)->GetGameObject(); };
    const Ref<Button> begin = child("Panel/Buttons/BuildingButton").GetComponent<Button>();
    const GameObject& ok = child("News/Buttons/OkButton/Active");
    EXPECT_FALSE(begin->IsInteractable());
    EXPECT_FALSE(ok.IsActiveInHierarchy());
    // The news button is still hidden after the first 0.2 seconds and has to appear within the
    // next five.
    application.Run(5);
    EXPECT_TRUE(ok.IsActiveInHierarchy());
    ok.GetComponent<Button>()->OnClick();
    EXPECT_FALSE(ok.IsActiveInHierarchy());
    EXPECT_TRUE(begin->IsInteractable());
    begin->OnClick();
    EXPECT_TRUE(building->BuildingActive());
    EXPECT_FALSE(views->IsShow(ViewConfigID::ConstructionInfoPopupView));
}
