#pragma once

#include "ui/views/ViewBase.h"

namespace Game::Views
{
// Shows an icon for three seconds when an action failed because there is no connection.
class InternetErrorView : public ViewBase
{
public:
    // May be called from anywhere. Does nothing while the icon is shown.
    static void InternetErrorMessage() { OnShowError(); }

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override { fields("errorIcon", _errorIcon); }

private:
    void ShowError();
    Routine ShowIcon();

    static Event<> OnShowError;
    Ref<GameObject> _errorIcon;
    bool _isShowing = false;
};
} // namespace Game::Views
