#pragma once

#include "ui/views/ViewBase.h"

namespace Game::Views
{
// Shows an icon for three seconds when something failed for want of a connection.
class InternetErrorView : public ViewBase
{
public:
    // From anywhere in the game. Nothing while the icon shows.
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
