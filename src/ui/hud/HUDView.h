#pragma once

#include "ui/views/ViewBase.h"

class CanvasGroup;

namespace Game::Models
{
// Whether the HUD as a whole is visible.
class HUDViewModel : public Component
{
public:
    bool IsShow() const { return _isShow; }
    bool IsShowAimButton() const { return _isShowAimButton; }
    void SetShow(bool isShown);
    void SetShowAimButton(bool isShown);

    Event<> OnShowChanged;
    Event<> OnShowAimButtonChanged;

private:
    bool _isShow = true;
    bool _isShowAimButton = false;
};
} // namespace Game::Models

namespace Game::Views
{
// The root of the HUD. Hiding it here only makes it invisible: everything below it keeps running.
class HUDView : public Component
{
public:
    void Show(bool isShown);
    void ShowAimButton(bool isShown);
    void Describe(Fields& fields) override;

private:
    Ref<CanvasGroup> _canvas;
    Ref<CanvasGroup> _extraCanvas; // may be none
    Ref<GameObject> _aimButton;    // may be none
};
} // namespace Game::Views
