#pragma once

#include <string>

// Checks of the table of views and their templates, for who makes one. They change nothing.
namespace Game::Views
{
struct ViewsReport
{
    bool isSound = true;
    std::string text; // a line for each view, by layers
};
ViewsReport ReportSafeAreas();
ViewsReport ReportOpenAnimations(); // windows and popups have one, nothing else

// Whether all is sound. The report is presented if asked for, or if something is wrong.
bool ValidateViewsSafeArea(bool showPopup, bool forceShowPopupOnError);
bool ValidateUIOpenAnimations(bool showPopup, bool forceShowPopupOnError);
inline bool TestSaveAreas()
{
    return ValidateViewsSafeArea(true, false);
}
inline bool TestAnimations()
{
    return ValidateUIOpenAnimations(true, false);
}
} // namespace Game::Views
