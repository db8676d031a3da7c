#include "ui/views/ViewsValidation.h"

#include "core/CoreScene.h"
#include "persistence/space/EnoughSpaceModel.h"

using namespace Game::Views;

// A window without one pops up at once; a part of the HUD with one would grow at every change.
TEST_F(CoreScene, WindowsAndPopupsAloneOpenWithAnAnimation)
{
    const ViewsReport report = ReportOpenAnimations();
    std::string wrong;
    std::istringstream lines(report.text);
    for (std::string line; std::getline(lines, line);)
        if (line.starts_with("- "))
            wrong += line + "\n";
    EXPECT_EQ(wrong, "");
    EXPECT_EQ(ValidateUIOpenAnimations(false, true), report.isSound);
}

TEST_F(CoreScene, ViewsOfTheHudStandInTheSafeArea)
{
    const std::string report = ReportSafeAreas().text;
    EXPECT_NE(report.find("=======Base Layer=======\n"), report.npos);
    EXPECT_NE(report.find("+ PlayerStatusView has Safe Area on Base"), report.npos);
}
