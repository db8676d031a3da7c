/*
 * Runs the reports on opening animations and safe areas over the game's views and looks for lines
 * that they must contain.
 */
#include "ui/views/ViewsValidation.h"

#include "core/CoreScene.h"

using namespace Game::Views;

TEST_F(CoreScene, WindowsOpenWithAnAnimation)
{
    const ViewsReport report = ReportOpenAnimations();
    EXPECT_NE(report.text.find("+ Loom has OpenAnimation component"), report.text.npos);
    // Both ways of asking must come to the same verdict.
    EXPECT_EQ(ValidateUIOpenAnimations(false, true), report.isSound);
}

TEST_F(CoreScene, ViewsOfTheHudStandInTheSafeArea)
{
    const std::string report = ReportSafeAreas().text;
    EXPECT_NE(report.find("=======Base Layer=======\n"), report.npos);
    EXPECT_NE(report.find("+ PlayerStatusView has Safe Area on Base"), report.npos);
}
