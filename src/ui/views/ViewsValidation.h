#pragma once

#include <string>

// Checks of the table of views and their templates, for developers who add views. They change nothing.
namespace Game::Views
{
struct ViewsReport
{
    bool isSound = true;
    std::string text; // a line for each view, by layers
};
ViewsReport ReportSafeAreas();
ViewsReport ReportOpenAnimations(); // only windows and popups must have one

// Return whether everything is right. They present the report if asked for, or if something is wrong.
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
